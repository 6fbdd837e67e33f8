import * as v from "valibot";
import { quoteToken, reader, uuid } from "@/core/records";
import { idNumber, type Operations } from "../operations";
import { refusalOf, refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { adoptPictures } from "./adoptPictures";
import { type Family, toolOf } from "./family";
import type { WorkParts } from "./making";
import type { Desk } from "./offers";
import { createTasks, demandOwn } from "./tasks";

const team = { teamId: idNumber };
const readOrder = reader(v.looseObject(team), "请选择团队和功能");
const readSubmit = reader(
  v.object({ ...team, requestId: v.optional(uuid), quoteToken }),
  "提交内容无法读取，请重新获取报价",
);
const readFreeOrder = reader(v.looseObject({ ...team, requestId: uuid }), "请求编号无效");
const named = v.object({ requestId: v.string() });
const readRequest = reader(v.object({ ...team, requestId: uuid }), "请求编号无效");

/** Phones then know that nothing has come of their request. */
function notApplied(error: unknown): never {
  const refusal = refusalOf(error);
  if (refusal) refuse(refusal.status, refusal.message, "not_applied");
  throw error;
}

interface Parts extends WorkParts {
  teams: Teams;
}

/** What members of a team pay for, with every tool. Gives the tasks by the path of their tools. */
export function addWork(operations: Operations, families: Family[], { teams, ...parts }: Parts) {
  const { database, quotes, store } = parts;
  adoptPictures(database);

  function open(family: Family) {
    const add =
      (method: "get" | "post"): Desk["get"] =>
      (path, read, act) =>
        operations[method](
          `${family.path}${family.joint ?? "/"}${path}`,
          read,
          (input, account) => {
            teams.memberOf(account.id, input.teamId);
            return act(input, account);
          },
        );
    const [get, post] = [add("get"), add("post")];
    const tasks = createTasks(family, parts);

    /** What was ordered before is for who ordered it. */
    const ownOnly =
      (add: Desk["get"]): Desk["get"] =>
      (path, read, act) =>
        add(path, read, (input, account) => {
          if (v.is(named, input)) demandOwn(store, account, input.teamId, input.requestId);
          return act(input, account);
        });
    const desk = {
      get: ownOnly(get),
      post: ownOnly(post),
      tasks,
      toolOf: (fields: object) => toolOf(family, fields),
    };

    desk.post("quote", readOrder, ({ teamId, ...order }, account) => {
      teams.demandCreator(account.id, teamId);
      return quotes.quote(family, account, teamId, order);
    });

    if (family.isFree)
      post("submit", readFreeOrder, async ({ teamId, requestId, ...order }, account) => {
        teams.demandCreator(account.id, teamId);
        const { quoteToken } = tasks.isKnown(teamId, requestId)
          ? { quoteToken: "" }
          : await quotes.quote(family, account, teamId, order).catch(notApplied);
        return tasks.submit(account, teamId, requestId, quoteToken);
      });
    else
      post("submit", readSubmit, ({ teamId, requestId, quoteToken }, account) => {
        teams.demandCreator(account.id, teamId);
        const id = requestId ?? quotes.requestIdOf(quoteToken);
        return tasks.submit(account, teamId, id, quoteToken);
      });

    desk.get("requests/:requestId", readRequest, ({ teamId, requestId }) =>
      tasks.read(teamId, requestId),
    );
    for (const offer of family.offers) offer(desk);
    return tasks;
  }

  return new Map(families.map((family) => [family.path, open(family)]));
}
