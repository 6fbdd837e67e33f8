import { setTimeout as wait } from "node:timers/promises";
import type { Account } from "../account/accounts";
import { refusalOf, refuse } from "../refusal";
import type { Teams } from "../teams/teams";
import { type Family, type Tool, toolNamed } from "./family";
import { createMaking, type WorkParts } from "./making";
import type { Quote } from "./quotes";
import { createTaskReadings, saving, usualRecord } from "./taskReadings";
import type { Task, TaskStore } from "./taskStore";
import { wordsOf } from "./words";

export type Tasks = ReturnType<typeof createTasks>;

/** While its files are being prepared, a request can still be cancelled. */
const preparation = 1500;
/** Who asks for a result or its copy when it is due gets it, but waits no longer than this. */
const usualPatience = 8000;
const shortPatience = 300;

/** Members see and touch their own orders only. */
export function demandOwn({ find }: TaskStore, { id }: Account, teamId: number, requestId: string) {
  const task = find(teamId, requestId);
  if (task && task.accountId !== id) refuse(409, "该请求编号属于其他成员，请重新获取报价");
}

/** From the order that a phone confirmed to the result, for the tools of one path. */
export function createTasks(family: Family, parts: WorkParts & { teams: Teams }) {
  const { path, tools, noun, failsUnpaid, recordOf: tell = usualRecord } = family;
  const { answersWithResult = false, takesLong, unsentRecord, waitsToBegin, isFree } = family;
  const patience = takesLong ? shortPatience : usualPatience;
  const { database, quotes, store, teams, wallet, now } = parts;
  const words = wordsOf(family);
  const readingOf = createTaskReadings(parts, words);
  const { begin, goOn, doneOf } = createMaking(family, words, parts);

  const latest = (task: Task) => store.find(task.teamId, task.requestId) ?? task;
  const recordOf = (task: Task): object => tell({ ...readingOf(latest(task)), done: doneOf(task) });

  /** Colleagues are told how far a result is, not what its maker wished for. */
  function recordFor({ id }: Account, known: Task): object {
    const task = latest(known);
    if (task.accountId === id) return recordOf(task);
    return tell({ ...readingOf(task), quote: undefined, task: { ...task, tool: "{}" } });
  }

  function find(account: Account, teamId: number, requestId: string): Task | undefined {
    demandOwn(store, account, teamId, requestId);
    const task = store.find(teamId, requestId);
    return !task || task.path === path ? task : refuse(409, words.taken);
  }

  /** However often a request comes, it is one result and one charge. */
  async function submit(account: Account, teamId: number, requestId: string, quoteToken: string) {
    const known = find(account, teamId, requestId);
    const isSame = isFree || !known?.quoteToken || known.quoteToken === quoteToken;
    if (!isSame) refuse(409, words.taken);
    if (known) {
      family.resume?.(known);
      if (answersWithResult) await goOn(known);
      return recordOf(known);
    }
    const quote = quotes.own(account, teamId, path, quoteToken);
    try {
      const task = pay(requestId, quote);
      const going = begin(task);
      if (answersWithResult) await going;
      return recordOf(task);
    } catch (error) {
      const refusal = refusalOf(error);
      if (!failsUnpaid || !refusal) throw error;
      return recordOf(fail(requestId, quote, refusal.message));
    }
  }

  const pay = (requestId: string, quote: Quote) =>
    database.whole(() => {
      const { teamId, accountId, token, tool, prices } = quote;
      if (quotes.isExpired(quote)) refuse(409, words.expired, "not_applied");
      if (store.isPaid(token)) refuse(409, words.used, "not_applied");
      const label = toolNamed(tools, tool)?.title ?? noun;
      for (const price of prices) wallet.reserve({ teamId, requestId, accountId, label, ...price });
      return add(requestId, quote);
    });

  const fail = (requestId: string, quote: Quote, message: string) =>
    database.whole(() => {
      const task = add(requestId, quote);
      store.change(task, { end: "failed", message });
      return task;
    });

  const isPrepared = (fileIds: number[]) =>
    answersWithResult || (fileIds.length === 0 && !waitsToBegin);

  const add = (requestId: string, { teamId, accountId, tool, token, fileIds, seed }: Quote) =>
    store.add({
      teamId,
      requestId,
      accountId,
      path,
      tool,
      quoteToken: token,
      seed,
      preparedAt: now() + (isPrepared(fileIds) ? 0 : preparation),
    });

  async function read(task: Task | undefined) {
    if (!task) refuse(404, words.unknown);
    // Where asking is all that phones can do, it also tries to save the result again.
    const going = answersWithResult ? begin(task) : goOn(task);
    const { id, end, toldAt, savingAt, fileId } = latest(task);
    const isSaving = savingAt !== null && fileId === null;
    const isDue = now() >= (isSaving ? savingAt + saving : toldAt);
    if (id !== null && (!end || isSaving) && isDue)
      await Promise.race([going, wait(patience, undefined, { ref: false })]);
    return recordOf(task);
  }

  /** A request that never arrived is closed as well, so that it can't run when it comes late. */
  function close(account: Account, teamId: number, requestId: string, { name }: Tool) {
    const known = find(account, teamId, requestId);
    if (known?.id || known?.end) return recordOf(known);
    const unsent = { teamId, requestId, accountId: account.id, path, tool: JSON.stringify(name) };
    const task = database.whole(() => {
      const open = known ?? store.add({ ...unsent, quoteToken: null, seed: 0, preparedAt: now() });
      store.change(open, { end: "cancelled" });
      wallet.giveBack(teamId, requestId);
      return open;
    });
    return recordOf(task);
  }

  const ofPath = (task?: Task) => (task?.path === path ? task : undefined);

  /** Members find their own tasks, and what colleagues have made but perhaps not saved. */
  function findById(account: Account, teamId: number, id: string): Task | undefined {
    const task = ofPath(store.findById(teamId, id));
    const isOfTeam = family.savesOnRequest && task?.end === "completed";
    return task?.accountId === account.id || isOfTeam ? task : undefined;
  }

  /** Saves a result that could not be saved by itself, or that nobody wanted saved until now. */
  async function archive(task: Task) {
    if (task.end !== "completed" || !task.type) refuse(409, words.unfinished);
    if (task.savingAt === null) store.change(task, { savingAt: now() });
    await begin(latest(task));
    return recordOf(task);
  }

  /** Without the name of a tool, all that was made on this path. */
  function list(account: Account, teamId: number, name: Tool["name"] | undefined, page: number) {
    const scope = {
      teamId,
      accountId: account.id,
      path,
      ...(name && { tool: JSON.stringify(name) }),
    };
    const { tasks, hasMore } = store.list(scope, page);
    return { items: tasks.map(recordOf), hasMore };
  }

  function hide(account: Account, teamId: number, requestIds: string[]) {
    const tasks = requestIds.map((requestId) => find(account, teamId, requestId));
    database.whole(() => {
      for (const task of tasks) if (task) store.hide(task);
    });
  }

  /** The same for whoever knows the task by its request alone. Nothing happens to one that goes on by itself. */
  function saveAgain(teamId: number, requestId: string) {
    const task = ofPath(store.find(teamId, requestId));
    return task?.id && task.saveProblem ? archive(task) : read(task);
  }

  return {
    submit,
    saveAgain,
    isKnown: (teamId: number, requestId: string) =>
      ofPath(store.find(teamId, requestId)) !== undefined,
    async read(teamId: number, requestId: string) {
      const task = ofPath(store.find(teamId, requestId));
      return task || !unsentRecord ? read(task) : unsentRecord({ teamId, requestId });
    },
    async readById(account: Account, teamId: number, id: string) {
      const task = findById(account, teamId, id) ?? refuse(404, words.unknown);
      await read(task);
      return recordFor(account, task);
    },
    close,
    async archive(account: Account, teamId: number, id: string) {
      const task = findById(account, teamId, id) ?? refuse(409, words.unfinished);
      if (task.accountId !== account.id) teams.demandCreator(account.id, teamId);
      await archive(task);
      return recordFor(account, task);
    },
    list,
    hide,
  };
}
