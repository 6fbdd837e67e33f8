/*
 * Reads a pending film again and gives calls to the video service their time limits.
 * `queryOriginalVideo` prefers the task, and falls back to the request when the task can't be read
 * for a passing reason. Each good reply goes through the caller's `accept`, which may run twice in
 * one query. The function returns nothing: it ends quietly or throws what the user should be told.
 */
import {
  mediaPollDeadline,
  RequestError,
  requestForAccount,
  type ServiceReply,
} from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { isFinal } from "@/paid/taskStates";
import type { VideoTask } from "./videoTask";

const taskId = "[0-9a-f-]{36}";
/**
 * Anchored at both ends, so a path with a query string is not a slow post.
 */
const slowPosts = new RegExp(`^mobile/video/(?:quote|submit|tasks/${taskId}/archive)$`);

export const videoRequestTimeout = (path: string, body?: unknown): number =>
  body === undefined
    ? (mediaPollDeadline(path) ?? 30_000)
    : slowPosts.test(path)
      ? 120_000
      : 30_000;

/** A call of the video service, for the account that is signed in. */
export const requestVideo = (accountId: string, path: string, body?: unknown) =>
  requestForAccount(accountId, path, body, videoRequestTimeout(path, body));

interface Pending {
  requestId: string;
  teamId: number;
  id?: string | null;
}

type Read = (path: string) => Promise<ServiceReply>;
type Accept = (value: unknown) => Promise<VideoTask>;

const statusOf = (error: unknown) => (error instanceof RequestError ? error.status : undefined);

/** The service is there, but what makes the films is out of reach. */
const isMakerAway = (error: unknown): error is RequestError =>
  error instanceof RequestError &&
  error.status >= 500 &&
  error.message === "生成服务暂不可用，请保留原回执重试查询";

/**
 * A refusal is an answer that asking elsewhere won't change, such as 404. Timeouts (408), rate
 * limits (429) and errors without a status don't count, so they still lead to the fallback.
 */
function isRefusal(error: unknown): boolean {
  const status = statusOf(error);
  return status !== undefined && status < 500 && status !== 408 && status !== 429;
}

const unread = ({ status }: RequestError) =>
  new RequestError("暂时读不到原提交回执，视频结果待核对", status);

/** Reads a pending film again: by its task, or by its request while the task is out of reach. */
export async function queryOriginalVideo(receipt: Pending, read: Read, accept: Accept) {
  const scope = `teamId=${receipt.teamId}`;
  const readRequest = () => read(`mobile/video/requests/${receipt.requestId}?${scope}`);
  let { id } = receipt;
  if (!id) {
    const reply = await readRequest().catch((error: unknown) => {
      throw isMakerAway(error) ? unread(error) : error;
    });
    // Accepted before the task is read, so the reading is kept even if the next call fails.
    // Without a task id there is nothing more to ask for.
    const task = await accept(reply.value);
    if (!task.id || isFinal(task)) return;
    id = task.id;
  }
  // Set only when the id came from the request's reply just now. For an id from the receipt,
  // `sameTask` lets every reply through and the comparison is left to `accept`.
  const known = receipt.id ? undefined : id;
  const take = (reply: ServiceReply) => accept(sameTask(reply.value, known));

  // Both handlers go into one `then`, so an error from `accept` leaves the function at once and is
  // not taken for an unreachable task. The error is wrapped in an object to tell it from the
  // `undefined` of a good read.
  const unreachable = await read(`mobile/video/tasks/${id}?${scope}`).then(
    async (reply) => void (await take(reply)),
    (error: unknown) => ({ error }),
  );
  if (!unreachable) return;
  const { error } = unreachable;
  if (isRefusal(error)) throw error;
  // With both reads failed, a refusal of the request counts first, then a plain 5xx of the task,
  // then the request's own error. A 500 for the task and the maker's 503 for the request thus give
  // the 500.
  const reply = await readRequest().catch((second: unknown) => {
    if (isRefusal(second)) throw second;
    const isBroken = (statusOf(error) ?? 0) >= 500 && !isMakerAway(error);
    if (isBroken) throw error;
    throw isMakerAway(second) ? unread(second) : second;
  });
  // A reading that isn't final is kept too, but the error is still thrown, so that the user learns
  // that the state may be behind.
  if (isFinal(await take(reply))) return;
  throw isMakerAway(error)
    ? new RequestError("已查到提交记录，本次查询未取得模型的最新结果", error.status)
    : error;
}

/** Refuses another task than the one that the request has just named. */
function sameTask(value: unknown, id: string | undefined): unknown {
  const isSame =
    id === undefined ||
    (typeof value === "object" && value !== null && "id" in value && value.id === id);
  demand(isSame, "原提交返回了不同视频任务");
  return value;
}
