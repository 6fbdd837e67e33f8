/*
 * Carries a picture task through three stages: handing over, painting and saving. `goOn` starts
 * `carryOut` once for each task at a time, and `carryOut` reads the task from the store before
 * each stage, so what is stored decides what comes next. A task can thus be taken up again in the
 * middle, for example when it is paid but has no file yet. Failing gives the points back, and a
 * finished picture charges them.
 */
import { randomUUID } from "node:crypto";
import { createReadStream } from "node:fs";
import { readFile } from "node:fs/promises";
import * as v from "valibot";
import type { Database } from "../database";
import type { Faults } from "../faults";
import type { Library } from "../library/library";
import type { MediaStore } from "../mediaStore";
import { Refusal, refuse } from "../refusal";
import type { Painter } from "../studio/easel";
import type { Wallet } from "../wallet";
import type { ImageQuotes } from "./imageQuotes";
import type { ImageOrder } from "./imageTool";
import { toolNamed } from "./imageTools";
import type { Task, TaskStore } from "./taskStore";

export interface ImageWorkParts {
  database: Database;
  faults: Faults;
  library: Library;
  media: MediaStore;
  painter: Painter;
  quotes: ImageQuotes;
  store: TaskStore;
  wallet: Wallet;
  now(): number;
}

/** Phones see a picture being made for at least so long, and one whose maker is silent for longer. */
const shortestWork = 1500;
const silence = 30_000;

const readFileIds = v.parser(v.array(v.number()));
/**
 * Has no `g` flag, so `test` keeps no position between prompts.
 */
const unwanted = /色情|裸体|血腥|虐杀|毒品|赌博/;

/** Makes the pictures: hands each task to the studio, charges for it, and saves the result. */
export function createImageWork(parts: ImageWorkParts) {
  const { database, faults, library, media, painter, quotes, store, wallet, now } = parts;
  // The runs of this process, by team and request. An entry goes when its run ends, well or badly.
  const underway = new Map<string, Promise<void>>();

  /**
   * Takes a task as far as it can go now. The studio has it before this returns; what takes longer is
   * done once, however many ask.
   */
  function goOn({ teamId, requestId }: Task): Promise<void> {
    const key = `${teamId} ${requestId}`;
    const running = underway.get(key);
    if (running) return running;
    const current = () => store.find(teamId, requestId);
    // An async function runs at once up to its first `await`, so `handOver` is done when this call
    // returns. The `catch` comes before the `finally`, so those who wait for the promise see no
    // rejection from the work.
    const going = carryOut(current)
      // The next one who asks tries again.
      .catch(console.error)
      .finally(() => underway.delete(key));
    underway.set(key, going);
    return going;
  }

  async function carryOut(current: () => Task | undefined) {
    const begun = current();
    // A task that has ended, has an id or is not yet due is left alone. An early call does
    // nothing, so the caller has to come again.
    if (begun && !begun.end && !begun.id && now() >= begun.preparedAt) handOver(begun);
    const taken = current();
    if (taken?.id && !taken.end) await make(taken);
    const made = current();
    // A noted `saveProblem` stops further saving until someone clears it.
    if (made?.end === "completed" && made.fileId === null && !made.saveProblem) await save(made);
  }

  // A task without a token and one whose quote is gone are refused alike.
  const quoteOf = ({ quoteToken }: Task) =>
    (quoteToken && quotes.find(quoteToken)) || refuse(409, "原报价不存在，请重新获取报价");

  // The end and the refund go into one `whole`, so that they belong together.
  function fail(task: Task, message: string) {
    database.whole(() => {
      store.change(task, { end: "failed", message });
      wallet.giveBack(task.teamId, task.requestId);
    });
  }

  function handOver(task: Task) {
    const files = readFileIds(JSON.parse(quoteOf(task).files));
    const items = files.map((id) => library.items.read(task.teamId, id));
    // Pictures may have been deleted since the quote. The task then ends without an id, and
    // `carryOut` skips the painting.
    if (!items.every(library.items.isOpen))
      return fail(task, "参考图片已被删除，请重新选图后生成。");
    const fault = faults.take("POST", "studio/pictures");
    if (fault?.kind === "lost" || fault?.kind === "status")
      return fail(task, "图片生成服务暂时不可用，请稍后重试。");
    const isHeard = fault?.kind !== "reply-lost";
    // A delay fault of 3000 makes this 1500 + 3000 = 4500 ms. After a lost reply it is 30 seconds,
    // though the painting starts at once all the same.
    const delay = isHeard ? shortestWork + (fault?.delayMs ?? 0) : silence;
    // The id marks the task as handed over, so a later run goes on to `make` and doesn't come here
    // again.
    store.change(task, { id: randomUUID(), isHeard: Number(isHeard), toldAt: now() + delay });
  }

  async function make(task: Task) {
    const { teamId, requestId } = task;
    // After a failure `fail` has ended the task and `picture` is undefined, which ends `make`
    // below. A refusal's own words reach the user; other errors are logged and get a general text.
    const picture = await paint(task).catch((error: unknown) => {
      if (!(error instanceof Refusal)) console.error(error);
      fail(task, error instanceof Refusal ? `生成失败：${error.message}` : broken);
    });
    if (!picture) return;
    // Awaited before `whole`, whose callback has no `await`. If this throws, the task keeps its id
    // and has no end, so the next run paints again.
    const arrival = await media.receive([picture]);
    database.whole(() => {
      const key = media.keep(arrival, `pictures of team ${teamId}`);
      store.change(task, { end: "completed", picture: key });
      wallet.charge(teamId, requestId);
    });
  }

  async function paint(task: Task): Promise<Uint8Array> {
    const { prompt, references, paint } = await orderOf(task);
    // Checked before any file is read or the painter is called.
    if (unwanted.test(prompt)) refuse(400, "描述含有不支持生成的内容，请修改后重新生成。");
    // `Promise.all` keeps the order of the references, on which `paint` relies.
    const contents = await Promise.all(references.map(({ path }) => readFile(path)));
    return painter.draw(paint(task.seed, contents));
  }

  // Builds the order anew from the stored request, so the tool's checks run again. What has been
  // withdrawn since the quote can still be refused here, and `make` turns that into a failed task.
  async function orderOf(task: Task): Promise<ImageOrder> {
    const tool = toolNamed(task.tool) ?? refuse(409, "此功能已停止服务。");
    const request: unknown = JSON.parse(quoteOf(task).request);
    return quotes.orderOf(tool, task.teamId, request);
  }

  /** The request's id goes with the copy, so the library gets it once. */
  async function save(task: Task) {
    const { teamId, requestId, picture } = task;
    try {
      // A fault of whatever kind refuses the save here; its delay and status are not used.
      if (faults.take("POST", "studio/save")) refuse(503, "团队素材暂时无法保存，请稍后重试。");
      const { record } = await library.add(teamId, {
        name: `${toolNamed(task.tool)?.title}-${timeOf(task)}.jpg`,
        content: createReadStream(media.pathOf(picture)),
        requestId: `picture ${requestId}`,
      });
      store.change(task, { fileId: record.id, saveProblem: "" });
    } catch (error) {
      if (!(error instanceof Refusal)) console.error(error);
      // The picture stays completed and paid; only the copy is missing, and the text tells why.
      store.change(task, { saveProblem: error instanceof Refusal ? error.message : unsaved });
    }
  }

  return { goOn };
}

/** The time in China, as "20261222-185330". */
const timeOf = ({ createdAt }: Task) =>
  new Date(createdAt + 8 * 3600_000)
    .toISOString()
    .replace(/[-:]|\..*/g, "")
    .replace("T", "-");

/**
 * For errors that are not refusals, whose own messages go to the log instead.
 */
const unsaved = "图片暂时无法保存到团队素材，请稍后重试。";
const broken = "生成失败：画面未能完成，算力已退回，请稍后重试。";
