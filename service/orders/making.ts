import { randomUUID } from "node:crypto";
import { createReadStream } from "node:fs";
import type { Database } from "../database";
import type { Faults } from "../faults";
import type { Library } from "../library/library";
import { type MediaStore, worksOf } from "../mediaStore";
import { refusalOf, refuse } from "../refusal";
import type { Wallet } from "../teams/wallet";
import { type Family, type Result, toolNamed } from "./family";
import type { Quotes } from "./quotes";
import { saving } from "./taskReadings";
import type { Task, TaskStore } from "./taskStore";
import type { Words } from "./words";
import { createWorkNames } from "./workNames";

export interface WorkParts {
  database: Database;
  faults: Faults;
  library: Library;
  media: MediaStore;
  quotes: Quotes;
  store: TaskStore;
  wallet: Wallet;
  now(): number;
}

/** Phones see something being made for at least so long, and one whose maker is silent for longer. */
const usualWork = 1500;
const silence = 30_000;
/** What could not be finished is tried again this often: most phones can only ask and wait for it. */
const round = 60_000;

/** Makes what was ordered: hands each task to its maker, charges for it, and saves the result. */
export function createMaking(family: Family, words: Words, parts: WorkParts) {
  const { path, tools, answersWithResult, savesOnRequest } = family;
  const shortestWork = answersWithResult ? 0 : usualWork;
  const { database, faults, library, media, quotes, store, wallet, now } = parts;
  const { fileNameOf } = createWorkNames(parts);
  const underway = new Map<string, Promise<void>>();
  /** By the studio's name for the task. */
  const progress = new Map<Task["id"], number>();

  /** The work goes on by itself, whether or not a phone asks for it. */
  function begin(task: Task): Promise<void> {
    if (task.saveProblem) store.change(task, { saveProblem: "" });
    const delay = task.preparedAt - now();
    // A timer may come a moment early, and then there is another.
    if (delay > 0) setTimeout(() => begin(task), delay).unref();
    return goOn(task);
  }

  /**
   * Takes a task as far as it can go now. Its maker has it before this returns; what takes longer is
   * done once, however many ask.
   */
  function goOn({ teamId, requestId }: Task): Promise<void> {
    const key = `${teamId} ${requestId}`;
    const running = underway.get(key);
    if (running) return running;
    const current = () => store.find(teamId, requestId);
    const going = carryOut(current)
      // The next one who asks tries again.
      .catch(console.error)
      .finally(() => underway.delete(key));
    underway.set(key, going);
    return going;
  }

  async function carryOut(current: () => Task | undefined) {
    const begun = current();
    if (begun && !begun.end && !begun.id && now() >= begun.preparedAt) handOver(begun);
    const taken = current();
    if (taken?.id && !taken.end) await make(taken);
    const made = current();
    if (made?.savingAt && made.fileId === null && !made.saveProblem) await save(made);
  }

  function fail(task: Task, message: string) {
    database.whole(() => {
      store.change(task, { end: "failed", message });
      wallet.giveBack(task.teamId, task.requestId);
    });
  }

  const quoteOf = ({ quoteToken }: Task) =>
    (quoteToken && quotes.find(quoteToken)) || refuse(409, "原报价不存在，请重新获取报价");

  function handOver(task: Task) {
    const items = quoteOf(task).fileIds.map((id) => library.items.read(task.teamId, id));
    if (!items.every(library.items.isOpen)) return fail(task, words.fileGone);
    const fault = faults.take("POST", "studio/pictures");
    if (fault?.kind === "lost" || fault?.kind === "status") return fail(task, words.unavailable);
    const isHeard = fault?.kind !== "reply-lost";
    const delay = isHeard ? shortestWork + (fault?.delayMs ?? 0) : silence;
    store.change(task, { id: randomUUID(), isHeard: Number(isHeard), toldAt: now() + delay });
  }

  async function make(task: Task) {
    const { teamId, requestId } = task;
    const result = await resultOf(task).catch((error: unknown) => {
      const refusal = refusalOf(error);
      if (!refusal) console.error(error);
      fail(task, refusal ? `生成失败：${refusal.message}` : words.broken);
    });
    progress.delete(task.id);
    if (!result || result.isResting) return;
    const { file, text = "", points } = result;
    const arrival = file && (await media.receive([file.content]));
    database.whole(() => {
      const content = arrival ? media.keep(arrival, worksOf(teamId)) : "";
      // Who waited for the result gets it with its copy.
      const savingFrom = task.toldAt - (answersWithResult ? saving : 0);
      const savingAt = file && !savesOnRequest ? savingFrom : null;
      store.change(task, { end: "completed", text, type: file?.type ?? null, content, savingAt });
      wallet.charge(teamId, requestId, points);
    });
  }

  async function resultOf(task: Task): Promise<Result> {
    const tool = toolNamed(tools, task.tool) ?? refuse(409, "此功能已停止服务。");
    const order = await quotes.orderOf(family, tool, task, quoteOf(task).request);
    return order.make(task.seed, (done) => progress.set(task.id, done));
  }

  /** The request's id goes with the copy, so the library gets it once. */
  async function save(task: Task) {
    const { teamId, requestId, content } = task;
    try {
      if (faults.take("POST", "studio/save")) refuse(503, "团队素材暂时无法保存，请稍后重试。");
      const { record } = await library.add(teamId, {
        name: fileNameOf(task, family),
        content: createReadStream(media.pathOf(content)),
        requestId: `work ${requestId}`,
      });
      store.change(task, { fileId: record.id, saveProblem: "" });
    } catch (error) {
      const refusal = refusalOf(error);
      if (!refusal) console.error(error);
      store.change(task, { saveProblem: refusal?.message ?? words.unsaved });
    }
  }

  const takeUp = () => store.unfinished(path).forEach(begin);
  takeUp();
  setInterval(takeUp, round).unref();

  /** How much of a task is done, 0 to 1, as far as its maker tells. */
  const doneOf = ({ id }: Task) => progress.get(id);

  return { begin, goOn, doneOf };
}
