import { randomInt } from "node:crypto";
import { setTimeout as wait } from "node:timers/promises";
import type { Account } from "../accounts";
import { refuse } from "../refusal";
import { toolNamed } from "./imageTools";
import { createImageWork, type ImageWorkParts } from "./imageWork";
import type { Task } from "./taskStore";

/** While its references are being prepared, a request can still be cancelled. */
const preparation = 1500;
/** Phones see a finished picture being saved for so long. */
const saving = 1000;
/** Who asks for a picture or its copy when it is due gets it, but waits no longer than this. */
const patience = 8000;
/** What could not be finished is tried again this often, also when nobody asks any more. */
const round = 5 * 60_000;

/** From the order that a phone confirmed to the picture in the team's library. */
export function createImageTasks(parts: ImageWorkParts) {
  const { database, library, media, quotes, store, wallet, now } = parts;
  const { goOn } = createImageWork(parts);
  const takeUp = () => store.unfinished().forEach(begin);
  takeUp();
  setInterval(takeUp, round).unref();

  /** The work goes on by itself, whether or not a phone asks for it. */
  function begin(task: Task): Promise<void> {
    if (task.saveProblem) store.change(task, { saveProblem: "" });
    const delay = task.preparedAt - now();
    // A timer may come a moment early, and then there is another.
    if (delay > 0) setTimeout(() => begin(task), delay).unref();
    return goOn(task);
  }

  function find(account: Account, teamId: number, requestId: string): Task | undefined {
    const task = store.find(teamId, requestId);
    const isOurs = !task || task.accountId === account.id;
    return isOurs ? task : refuse(409, "该请求编号属于其他成员，请重新获取报价");
  }

  const latest = (task: Task) => store.find(task.teamId, task.requestId) ?? task;

  /** However often a request comes, it is one picture and one charge. */
  function submit(account: Account, teamId: number, requestId: string, quoteToken: string) {
    const known = find(account, teamId, requestId);
    const isSame = !known?.quoteToken || known.quoteToken === quoteToken;
    if (!isSame) refuse(409, "该请求编号已用于另一张图片，请重新获取报价");
    if (known) return recordOf(known);
    const { tool, bucket, points, files } = quotes.payable(account, teamId, quoteToken);
    if (store.isPaid(quoteToken))
      refuse(409, "此报价已经使用，请关闭此操作后重新报价", "not_applied");
    const delay = files === "[]" ? 0 : preparation;
    const task = database.whole(() => {
      const label = toolNamed(tool)?.title ?? "图片生成";
      wallet.reserve({ teamId, requestId, accountId: account.id, bucket, points, label });
      const order = { teamId, requestId, accountId: account.id, tool, quoteToken };
      return store.add({ ...order, seed: randomInt(2 ** 31), preparedAt: now() + delay });
    });
    begin(task);
    return recordOf(latest(task));
  }

  async function read(task: Task | undefined) {
    if (!task) refuse(404, "尚未查到原提交");
    const going = goOn(task);
    const { id, end, toldAt, fileId } = latest(task);
    const isUnfinished = id !== null && (!end || (end === "completed" && fileId === null));
    const isDue = now() >= (end ? toldAt + saving : toldAt);
    if (isUnfinished && isDue)
      await Promise.race([going, wait(patience, undefined, { ref: false })]);
    return recordOf(latest(task));
  }

  /** A request that never arrived is closed as well, so that it can't run when it comes late. */
  function cancel(account: Account, teamId: number, requestId: string, tool: string) {
    const known = find(account, teamId, requestId);
    if (known?.id || known?.end) return recordOf(known);
    const unsent = { teamId, requestId, accountId: account.id, tool, quoteToken: null, seed: 0 };
    const task = database.whole(() => {
      const open = known ?? store.add({ ...unsent, preparedAt: now() });
      store.change(open, { end: "cancelled" });
      wallet.giveBack(teamId, requestId);
      return open;
    });
    return recordOf(latest(task));
  }

  /** Saves a picture that could not be saved by itself. */
  async function archive(account: Account, teamId: number, id: string) {
    const task = findById(account, teamId, id);
    if (task?.end !== "completed") refuse(409, "图片尚未生成完成，请稍后再保存");
    await begin(task);
    return recordOf(latest(task));
  }

  function findById(account: Account, teamId: number, id: string): Task | undefined {
    const task = store.findById(teamId, id);
    return task?.accountId === account.id ? task : undefined;
  }

  function list(account: Account, teamId: number, tool: string, page: number) {
    const { tasks, hasMore } = store.list({ teamId, accountId: account.id, tool }, page);
    return { items: tasks.map(recordOf), hasMore };
  }

  function hide(account: Account, teamId: number, requestIds: string[]) {
    const tasks = requestIds.map((requestId) => find(account, teamId, requestId));
    database.whole(() => {
      for (const task of tasks) if (task) store.hide(task);
    });
  }

  /** A task as phones get it, as it stands at this moment. */
  function recordOf(task: Task): object {
    const { teamId, requestId, id, createdAt, message, quoteToken } = task;
    const status = statusOf(task);
    const quote = quoteToken ? quotes.find(quoteToken) : undefined;
    const isDone = status === "completed";
    return {
      ...JSON.parse(task.tool),
      teamId,
      requestId,
      id,
      status,
      ...(status === "processing" && { providerStatusVerified: true }),
      imageUrl: isDone ? media.link(task.picture, "image/jpeg").url : null,
      canCancel: status === "preparing",
      notSubmitted: id === null && status !== "preparing",
      createdAt,
      message: status === "failed" ? message : "",
      ...(isDone && { archive: archiveOf(task) }),
      ...(quote && JSON.parse(quote.record)),
    };
  }

  function statusOf({ id, end, toldAt, isHeard }: Task) {
    if (end && now() >= toldAt) return end;
    if (id === null) return "preparing";
    return isHeard ? "processing" : "unconfirmed";
  }

  function archiveOf({ teamId, fileId, toldAt, saveProblem }: Task) {
    if (saveProblem) return { status: "retry", canRetry: true, message: saveProblem };
    if (fileId === null || now() < toldAt + saving)
      return { status: "copying", canRetry: false, message: "正在保存到团队素材" };
    const item = library.items.read(teamId, fileId);
    if (!library.items.isOpen(item))
      return { status: "removed", canRetry: false, message: "图片已从团队素材中删除" };
    const { record: file } = library.file(teamId, fileId);
    return { status: "ready", canRetry: false, message: "", file };
  }

  return {
    submit,
    read: (account: Account, teamId: number, requestId: string) =>
      read(find(account, teamId, requestId)),
    readById: (account: Account, teamId: number, id: string) => read(findById(account, teamId, id)),
    cancel,
    archive,
    list,
    hide,
  };
}
