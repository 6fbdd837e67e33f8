import * as v from "valibot";
import { RequestError } from "@/core/net/accountClient";
import { mediaFailureReason } from "@/core/net/mediaFailures";
import { demand, reader } from "@/core/records";
import type { VideoOrigin } from "@/films/localVideoOrigins";
import type { Read } from "./requestWorkPage";
import { isOpenWork, isUuid, type WorkPage, type WorkRecord } from "./workRecords";

/** Finds the request behind a film that only this phone remembers. */
type OriginLookup = (workId: string) => Promise<VideoOrigin | undefined>;

interface WorkTaskCheck {
  row: WorkRecord;
  /** The task has ended well: its row has to be read again. */
  refreshWork?: true;
}

/** Whether there is a cloud task behind a work that can tell more than its row does. */
export function hasOriginalMediaTask(work: WorkRecord): boolean {
  const { source, id, mediaKind, status, message } = work;
  const isPicture = mediaKind === "image";
  if (source !== "cloud-generation" || !isUuid(id) || (mediaKind && !isPicture)) return false;
  const flag = isPicture ? work.originalImage : work.originalVideo;
  if (status === "failed") return flag === true && !message;
  return isOpenWork(work) && flag !== false;
}

/** A row as a list first shows it, while its task is asked. */
export function workListSnapshot(work: WorkRecord): WorkRecord {
  const { status, source = "cloud-generation" } = work;
  if (status !== "failed" && hasOriginalMediaTask(work))
    return { ...work, statusNote: "正在核对原任务" };
  return status === "processing" && source === "cloud-generation"
    ? { ...work, statusNote: "已提交，最新状态待核对" }
    : work;
}

const identity = ["teamId", "id", "model", "mediaKind", "createdAt", "source"] as const;

/** The row to keep: what has ended does not begin again. */
export function mergeTaskStatus(known: WorkRecord | undefined, fresh: WorkRecord): WorkRecord {
  const isSame = known && identity.every((field) => known[field] === fresh[field]);
  if (!isSame || isOpenWork(known)) return fresh;
  if (isOpenWork(fresh)) return known;
  const isKnownBetter = known.status === "failed" && fresh.status === "failed" && !fresh.message;
  return isKnownBetter && known.message ? { ...fresh, message: known.message } : fresh;
}

const statusOf = (error: unknown) => (error instanceof RequestError ? error.status : undefined);

/** The session or the team is no longer what the list was read for. */
export const isRefusal = (error: unknown) => [401, 403, 409].includes(statusOf(error) ?? 0);

/** The answer may be another one later. */
function isPassing(error: unknown): boolean {
  const status = statusOf(error) ?? 500;
  return status >= 500 || status === 408 || status === 429;
}

const modelGone = "模型服务返回「模型不存在或暂未开放」，原任务最终状态待确认";
const saysModelGone = (error: unknown) =>
  error instanceof RequestError && error.status === 503 && error.message === modelGone;

const anyUuid = v.custom<string>(isUuid);
const readTask = reader(
  v.object({
    id: v.string(),
    teamId: v.number(),
    requestId: anyUuid,
    status: v.string(),
    input: v.optional(v.object({ model: v.optional(v.unknown()) })),
    providerStatusVerified: v.optional(v.unknown()),
  }),
  "任务身份不一致",
);
const hasPicture = v.object({ imageUrl: v.unknown() });

/** Reads what the service says of a work's task, and refuses another one's. */
function taskOf(value: unknown, work: WorkRecord, requestId?: string) {
  const task = readTask(value);
  const isSame =
    task.id === work.id &&
    task.teamId === work.teamId &&
    (!requestId || task.requestId === requestId) &&
    (task.input || requestId ? task.input?.model === work.model : true) &&
    (work.mediaKind !== "image" || v.is(hasPicture, value));
  demand(isSame, "任务身份不一致");
  return task;
}

const ownRequest = (work: WorkRecord) =>
  work.mediaKind === "image" ? work.imageRequestId : work.requestId;

function pathsOf({ mediaKind, id, teamId }: WorkRecord) {
  const path = mediaKind === "image" ? "mobile/image" : "mobile/video";
  return {
    task: `${path}/tasks/${id}?teamId=${teamId}`,
    requestPath: (requestId: string) => `${path}/requests/${requestId}?teamId=${teamId}`,
  };
}

/** Looks for the reason of a failure, which its row lacks. */
async function explainFailure(work: WorkRecord, read: Read): Promise<WorkRecord> {
  const { task, requestPath } = pathsOf(work);
  const requestId = ownRequest(work);
  try {
    const { value } = await read(requestId ? requestPath(requestId) : task);
    const message = mediaFailureReason(value);
    const { input } = taskOf(value, work, requestId);
    const { statusNote: _, ...row } = work;
    return message && input?.model === work.model ? { ...row, message } : work;
  } catch (error) {
    if (isRefusal(error)) throw error;
    return work;
  }
}

/** The request under which a task can be read while it can't be by its own id. */
async function requestBehind(work: WorkRecord, lookup?: OriginLookup) {
  const { id, teamId, mediaKind, originalImage, originalVideo } = work;
  const requestId = ownRequest(work);
  if (mediaKind === "image") return originalImage ? requestId : undefined;
  if (requestId) return originalVideo ? requestId : undefined;
  const origin = await lookup?.(id);
  return origin?.id === id && origin.teamId === teamId ? origin.requestId : undefined;
}

interface TaskReading {
  /** Nothing could be read, but that much is known. */
  note?: string;
  value?: unknown;
  /** The request under which it was read. */
  requestId?: string;
}

async function readOpenTask(
  work: WorkRecord,
  read: Read,
  lookup?: OriginLookup,
): Promise<TaskReading> {
  const { task, requestPath } = pathsOf(work);
  try {
    return { value: (await read(task)).value };
  } catch (error) {
    if (!isPassing(error)) throw error;
    const note = saysModelGone(error) ? modelGone : undefined;
    const requestId = await requestBehind(work, lookup);
    if (!isUuid(requestId)) {
      if (note) return { note };
      throw error;
    }
    try {
      return { note, requestId, value: (await read(requestPath(requestId))).value };
    } catch (second) {
      if (note && isPassing(second)) return { note };
      throw second;
    }
  }
}

async function checkOpenTask(
  work: WorkRecord,
  read: Read,
  lookup?: OriginLookup,
): Promise<WorkTaskCheck> {
  const { note, value, requestId } = await readOpenTask(work, read, lookup);
  if (value === undefined) return { row: { ...work, statusNote: note } };
  const task = taskOf(value, work, requestId ?? ownRequest(work));
  const isFilm =
    !work.mediaKind &&
    !work.requestId &&
    (requestId || work.originalVideo) &&
    task.input?.model === work.model;
  const row = { ...work, ...(isFilm && { originalVideo: true, requestId: task.requestId }) };
  if (task.status === "failed") {
    const { statusNote: _, message: _old, ...failed } = row;
    const message = mediaFailureReason(value);
    return { row: { ...failed, status: "failed", ...(message && { message }) } };
  }
  if (task.status === "completed")
    return { row: { ...row, statusNote: "已生成，正在读取作品" }, refreshWork: true };
  if (task.status !== "processing") return { row: { ...row, statusNote: note ?? "结果待核对" } };
  const isVerified = !requestId && task.providerStatusVerified === true;
  const { statusNote: _, ...running } = row;
  const statusNote = note ?? (isVerified ? undefined : "已提交，最新状态待核对");
  return { row: { ...running, status: "processing", ...(statusNote && { statusNote }) } };
}

/** Asks the task behind a work how it stands. Only a refusal of the account or team is thrown. */
async function checkMessageTask(
  work: WorkRecord,
  read: Read,
  lookup?: OriginLookup,
): Promise<WorkTaskCheck> {
  if (!hasOriginalMediaTask(work)) return { row: work };
  if (work.status === "failed") return { row: await explainFailure(work, read) };
  try {
    return await checkOpenTask(work, read, lookup);
  } catch (error) {
    if (isRefusal(error)) throw error;
    return { row: { ...work, statusNote: "最新状态待核对" } };
  }
}

/**
 * Asks the tasks of a page's works how they stand, two at a time, and reads the page again when one has
 * ended well. Nothing is reported once nobody wants it.
 */
export async function reconcileWorkTasks(
  works: WorkRecord[],
  read: Read,
  readPage: () => Promise<WorkPage>,
  isWanted: () => boolean,
  report: (row: WorkRecord) => void,
  lookup?: OriginLookup,
): Promise<void> {
  const queue = works.filter(hasOriginalMediaTask);
  const finished: string[] = [];
  async function work() {
    for (let next = queue.shift(); next && isWanted(); next = queue.shift()) {
      const { row, refreshWork } = await checkMessageTask(next, read, lookup);
      if (!isWanted()) return;
      report(row);
      if (refreshWork) finished.push(row.id);
    }
  }
  await Promise.all([work(), work()]);
  if (finished.length === 0 || !isWanted()) return;
  const { items } = await readPage().catch((error: unknown) => {
    if (isRefusal(error)) throw error;
    return { items: [] };
  });
  if (!isWanted()) return;
  for (const id of finished) {
    const saved = items.find((row) => row.id === id);
    const known = works.find((row) => row.id === id);
    if (saved?.status === "completed" || saved?.status === "removed") report(saved);
    else if (known) report({ ...known, statusNote: "已生成，作品记录待同步" });
  }
}
