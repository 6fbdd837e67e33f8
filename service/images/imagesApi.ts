import * as v from "valibot";
import { quoteToken, reader, uuid } from "@/core/records";
import type { Account } from "../accounts";
import type { Database } from "../database";
import type { Faults } from "../faults";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import { idNumber, type Operations } from "../operations";
import { refuse } from "../refusal";
import type { Painter } from "../studio/easel";
import type { Teams } from "../teams";
import type { Wallet } from "../wallet";
import { imageModels } from "./imageModels";
import { createImageQuotes } from "./imageQuotes";
import { createImageTasks } from "./imageTasks";
import { toolName, toolNamed } from "./imageTools";
import { createTaskStore } from "./taskStore";

const team = { teamId: idNumber };
const tool = { profileId: v.optional(idNumber), purpose: v.optional(v.string()) };

const readTeam = reader(v.object(team), "请选择团队");
const readOrder = reader(v.looseObject({ ...team, ...tool }), "请选择团队和功能");
const readSubmit = reader(
  v.object({ ...team, requestId: uuid, quoteToken }),
  "提交内容无法读取，请重新获取报价",
);
const readRequest = reader(v.object({ ...team, ...tool, requestId: uuid }), "请求编号无效");
const readTask = reader(v.object({ ...team, id: uuid }), "任务编号无效");
const readPage = reader(
  v.object({ ...team, ...tool, page: v.optional(idNumber, 1) }),
  "记录页码无效",
);
const readHidden = reader(
  v.object({ ...team, ...tool, requestIds: v.pipe(v.array(uuid), v.maxLength(100)) }),
  "请选择要删除的记录",
);

interface Parts {
  database: Database;
  faults: Faults;
  library: Library;
  media: MediaStore;
  painter: Painter;
  teams: Teams;
  wallet: Wallet;
  now(): number;
}

/** The pictures that members of a team pay for, in every picture tool. */
export function addImages({ get, post }: Operations, { teams, ...parts }: Parts) {
  const { database, library, painter, now } = parts;
  const quotes = createImageQuotes(database, library, painter, now);
  const store = createTaskStore(database, now);
  const tasks = createImageTasks({ ...parts, quotes, store });

  const member = ({ id }: Account, teamId: number) => teams.memberOf(id, teamId);

  function creator(account: Account, teamId: number) {
    const { isOwner, canCreate } = member(account, teamId);
    if (!isOwner && !canCreate) refuse(403, "当前团队未授予创作权限，请联系团队管理员");
  }

  get("mobile/image/models", readTeam, ({ teamId }, account) => {
    member(account, teamId);
    return { teamId, items: imageModels };
  });

  post("mobile/image/quote", readOrder, ({ teamId, ...order }, account) => {
    creator(account, teamId);
    const tool = toolNamed(toolName(order)) ?? refuse(404, "此功能暂未开放");
    return quotes.quote(tool, account, teamId, order);
  });

  post("mobile/image/submit", readSubmit, ({ teamId, requestId, quoteToken }, account) => {
    creator(account, teamId);
    return tasks.submit(account, teamId, requestId, quoteToken);
  });

  get("mobile/image/requests/:requestId", readRequest, ({ teamId, requestId }, account) => {
    member(account, teamId);
    return tasks.read(account, teamId, requestId);
  });

  post("mobile/image/requests/:requestId/cancel", readRequest, (request, account) => {
    const { teamId, requestId } = request;
    member(account, teamId);
    return tasks.cancel(account, teamId, requestId, toolName(request));
  });

  get("mobile/image/tasks/:id", readTask, ({ teamId, id }, account) => {
    member(account, teamId);
    return tasks.readById(account, teamId, id);
  });

  post("mobile/image/tasks/:id/archive", readTask, ({ teamId, id }, account) => {
    member(account, teamId);
    return tasks.archive(account, teamId, id);
  });

  get("mobile/image/tasks", readPage, ({ teamId, page, ...name }, account) => {
    member(account, teamId);
    return { teamId, page, ...tasks.list(account, teamId, toolName(name), page) };
  });

  post("mobile/image/history/hide", readHidden, ({ teamId, profileId, requestIds }, account) => {
    member(account, teamId);
    tasks.hide(account, teamId, requestIds);
    return { teamId, profileId, removedFromHistory: true, requestIds: [...requestIds].sort() };
  });
}
