import * as v from "valibot";
import type { EntryTarget } from "@/core/entryCheck";
import { quoteToken, reader, uuid } from "@/core/records";
import type { Account } from "../account/accounts";
import { idNumber, type Operations } from "../operations";
import { refusalOf, refuse } from "../refusal";
import { type Family, toolOf } from "./family";
import type { Desk } from "./offers";
import { createProofs } from "./proofs";
import { createTasks, demandOwn } from "./tasks";
import type { ToolParts, ToolRow } from "./toolRow";

const team = { teamId: idNumber };
const readOrder = reader(v.looseObject(team), "请选择团队和功能");
const readSubmit = reader(
  v.object({ ...team, requestId: v.optional(uuid), quoteToken }),
  "提交内容无法读取，请重新获取报价",
);
const readProof = reader(
  v.object({ quoteToken, isOther: v.optional(v.boolean(), false) }),
  "小样暂时没有取到",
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

const usualEntries: EntryTarget[] = ["AIGC"];
const isFamily = (row: ToolRow): row is Family => typeof row !== "function";

/** What members of a team can do with the tools. Gives the families, which make works. */
export function addWork(operations: Operations, rows: ToolRow[], parts: ToolParts): Family[] {
  const { quotes, store, teams } = parts;

  function open(family: Family) {
    const { entries = usualEntries } = family;

    /** Of an order that never came, a refusal says that nothing has come of it. */
    const demandBuyer = (account: Account, teamId: number, requestId: string) =>
      teams.demandEntry(
        account.id,
        teamId,
        entries,
        store.find(teamId, requestId) ? undefined : "not_applied",
      );

    const add =
      (method: "get" | "post"): Desk["get"] =>
      (path, read, act) =>
        operations[method](
          `${family.path}${family.joint ?? "/"}${path}`,
          read,
          (input, account) => {
            // Whoever submits is asked about where it is known whether their order came.
            if (path !== "submit") teams.memberOf(account.id, input.teamId);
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
      teams.demandEntry(account.id, teamId, entries);
      return quotes.quote(family, account, teamId, order);
    });

    if (family.isFree)
      post("submit", readFreeOrder, async ({ teamId, requestId, ...order }, account) => {
        demandBuyer(account, teamId, requestId);
        const { quoteToken } = tasks.isKnown(teamId, requestId)
          ? { quoteToken: "" }
          : await quotes.quote(family, account, teamId, order).catch(notApplied);
        return tasks.submit(account, teamId, requestId, quoteToken);
      });
    else
      post("submit", readSubmit, ({ teamId, requestId, quoteToken }, account) => {
        const id = requestId ?? quotes.requestIdOf(quoteToken);
        demandBuyer(account, teamId, id);
        return tasks.submit(account, teamId, id, quoteToken);
      });

    desk.get("requests/:requestId", readRequest, ({ teamId, requestId }) =>
      tasks.read(teamId, requestId),
    );
    for (const offer of family.offers) offer(desk);
    return tasks;
  }

  const families = rows.filter(isFamily);
  const proofOf = createProofs(parts);
  operations.post("mobile/proof", readProof, ({ quoteToken, isOther }, { id }) => {
    const quote = quotes.find(quoteToken);
    const family = families.find(({ path }) => path === quote?.path);
    const isOpen = quote?.accountId === id && !quotes.isExpired(quote);
    if (!isOpen || !family) refuse(409, "报价已失效，请重新报价");
    teams.demandEntry(id, quote.teamId, family.entries ?? usualEntries);
    return proofOf(family, quote, isOther);
  });
  const tasks = new Map(families.map((family) => [family.path, open(family)]));
  const tasksOf = (path: string) => {
    const found = tasks.get(path);
    if (!found) throw new Error(`No tool answers at ${path}`);
    return found;
  };
  for (const row of rows) if (!isFamily(row)) row(operations, tasksOf);
  return families;
}
