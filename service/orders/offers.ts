import * as v from "valibot";
import { type Reader, reader, uuid } from "@/core/records";
import type { Account } from "../account/accounts";
import { idNumber } from "../operations";
import type { Tool } from "./family";
import type { Tasks } from "./tasks";

/** Something that phones can ask for on the path of a family. */
export type Offer = (desk: Desk) => void;

/** The operations below the path of a family, for members of the team that the input names. */
export interface Desk {
  get: AddOperation;
  post: AddOperation;
  tasks: Tasks;
  /** The tool that a request names. */
  toolOf(fields: object): Tool;
}

type AddOperation = <Input extends { teamId: number }>(
  path: string,
  read: Reader<Input>,
  act: (input: Input, account: Account) => unknown,
) => void;

const team = { teamId: idNumber };
const readTeam = reader(v.looseObject(team), "请选择团队");
const readRequest = reader(v.looseObject({ ...team, requestId: uuid }), "请求编号无效");
const readTask = reader(v.object({ ...team, id: uuid }), "任务编号无效");
const readPage = reader(v.looseObject({ ...team, page: v.optional(idNumber, 1) }), "记录页码无效");
const readHidden = reader(
  v.looseObject({ ...team, requestIds: v.pipe(v.array(uuid), v.maxLength(100)) }),
  "请选择要删除的记录",
);

/** What a tool, or all of them, can be asked for. */
export const catalogue =
  (tell: (tool: Tool) => object): Offer =>
  ({ get, toolOf }) =>
    get("models", readTeam, ({ teamId, ...fields }) => {
      const tool = toolOf(fields);
      return { ...tool.name, teamId, ...tell(tool) };
    });

export const models = (items: object[]) => catalogue(() => ({ items }));

/** Closes a request that has not begun. */
export const closing =
  (action: "cancel" | "finish" | "end"): Offer =>
  ({ post, tasks, toolOf }) =>
    post(`requests/:requestId/${action}`, readRequest, (input, account) => {
      const { teamId, requestId, ...fields } = input;
      return tasks.close(account, teamId, requestId, toolOf(fields));
    });

/** Reads tasks by ids of their own, and saves results again that could not be saved. */
export const taskIds: Offer = ({ get, post, tasks }) => {
  get("tasks/:id", readTask, ({ teamId, id }, account) => tasks.readById(account, teamId, id));
  post("tasks/:id/archive", readTask, ({ teamId, id }, account) =>
    tasks.archive(account, teamId, id),
  );
};

/** What a member made with a tool, in pages; where `unnamed` is "all", also with any tool. */
export const history =
  (path: "tasks" | "requests", unnamed: "first" | "all" = "first"): Offer =>
  ({ get, tasks, toolOf }) =>
    get(path, readPage, ({ teamId, page, ...fields }, account) => {
      const { name } = toolOf(fields);
      const isOfAll = unnamed === "all" && Object.keys(name).length === 0;
      const works = tasks.list(account, teamId, isOfAll ? undefined : name, page);
      return { ...name, teamId, page, ...works };
    });

/** Takes rows out of the history. Phones check what the answer says of them. */
export const hiding =
  (path: "history/hide" | "history-hide", told = inOrder): Offer =>
  ({ post, tasks, toolOf }) =>
    post(path, readHidden, ({ teamId, requestIds, ...fields }, account) => {
      const { name } = toolOf(fields);
      tasks.hide(account, teamId, requestIds);
      return { ...name, teamId, ...told(requestIds) };
    });

const inOrder = (requestIds: string[]): object => ({
  removedFromHistory: true,
  requestIds: [...requestIds].sort(),
});
