import * as v from "valibot";
import { mediaReadDelay } from "@/core/net/mediaFailures";
import { demand, expectedId, text, uuid, wholeNumber } from "@/core/records";

const taskStatus = v.picklist([
  "preparing",
  "processing",
  "completed",
  "failed",
  "unconfirmed",
  "cancelled",
]);
export const archiveStatus = v.picklist([
  "pending",
  "copying",
  "retry",
  "ready",
  "removed",
  "unavailable",
]);

/** What every record of a picture or video task says. */
export const taskFields = (teamId: number, requestId?: string) => ({
  teamId: v.literal(teamId),
  requestId: expectedId(requestId),
  id: v.nullable(uuid),
  status: taskStatus,
  canCancel: v.boolean(),
  notSubmitted: v.boolean(),
  createdAt: wholeNumber(1),
  message: v.fallback(text(500), ""),
});

export interface TaskState {
  requestId: string;
  id: string | null;
  status: v.InferOutput<typeof taskStatus>;
  canCancel: boolean;
  notSubmitted: boolean;
  archive?: { status: v.InferOutput<typeof archiveStatus>; canRetry: boolean };
}

/** Whether the fields agree: a task that ran has an id, and only a finished one has a result. */
export function isConsistent(task: TaskState, hasResult: boolean): boolean {
  const { id, status, canCancel, notSubmitted } = task;
  if (hasResult !== (status === "completed")) return false;
  if (id !== null) {
    return !canCancel && !notSubmitted && status !== "preparing" && status !== "cancelled";
  }
  if (status === "preparing") return true;
  return (status === "failed" || status === "cancelled") && notSubmitted && !canCancel;
}

/** A task as far as one reading of it is compared with the next. */
interface Standing {
  requestId: string;
  id?: string | null;
  status: string;
  /** How much there is of a result that is made in parts. */
  segmentsReady?: number;
  file?: { id: number };
}

const ends = ["completed", "ready", "removed", "failed", "cancelled"];

export const isFinal = ({ status }: { status: string }) => ends.includes(status);

const isRemoval = (known: Standing, fresh: Standing) =>
  known.status === "ready" && fresh.status === "removed";

const takesBack = (known: Standing, fresh: Standing) =>
  isFinal(known) && known.status !== fresh.status && !isRemoval(known, fresh);

/** Whether one reading can follow the other: an end is never taken back, and a task never becomes another. */
export function canFollow(known: Standing, fresh: Standing): boolean {
  const isSame = known.requestId === fresh.requestId && (!known.id || known.id === fresh.id);
  const isSameFile = !known.file || !fresh.file || known.file.id === fresh.file.id;
  const isOnward =
    fresh.status === "removed" || (known.segmentsReady ?? 0) <= (fresh.segmentsReady ?? 0);
  return isSame && isSameFile && isOnward && !takesBack(known, fresh);
}

/**
 * The reading to keep, for tools that pass over one that steps back. Some take a reading without an id for
 * the same task.
 */
export function newest<Task extends Standing>(
  known: Task | undefined,
  fresh: Task,
  otherTask: string,
  { idMayBeMissing = false } = {},
): Task {
  if (known?.requestId !== fresh.requestId) return fresh;
  const isSame = !known.id || known.id === fresh.id || (idMayBeMissing && !fresh.id);
  demand(isSame, otherTask);
  return takesBack(known, fresh) ? known : fresh;
}

/** Whether a task is that of the request which the receipt names. */
export const isOfReceipt = (
  task: { requestId: string; id?: string | null },
  receipt: { requestId: string; id?: string },
) => task.requestId === receipt.requestId && (!receipt.id || task.id === receipt.id);

interface Moving {
  status: string;
  archive?: TaskState["archive"];
}

/** Whether the task, or the saving of its result, goes on by itself. */
export function isMoving({ status, archive }: Moving): boolean {
  if (status !== "completed") return ["preparing", "processing", "save_pending"].includes(status);
  return !!archive && !archive.canRetry && ["pending", "copying"].includes(archive.status);
}

/** Whether nothing more can be done for the result: it is in the team's library, gone from it, or lost. */
export const isSaved = ({ status, archive }: TaskState) =>
  status !== "completed" ||
  archive?.status === "ready" ||
  archive?.status === "removed" ||
  (archive?.status === "unavailable" && !archive.canRetry);

/** Reads again every so often while the task goes on; after a failure the user has to ask. */
export const readEvery =
  <Task>(interval: number, goesOn: (task: Task) => boolean) =>
  (task: Task | undefined, failures: number) =>
    task && failures === 0 && goesOn(task) ? interval : undefined;

/** For tasks whose result is saved in the team's library: they are followed until it is there. */
export const untilSaved = (words: { unfinished: string; unsaved: string }) => ({
  nextRead: readEvery<TaskState>(1800, isMoving),
  release(_receipt: unknown, task?: TaskState) {
    demand(task && isFinal(task), words.unfinished);
    demand(isSaved(task), words.unsaved);
  },
});

/** Goes on after a failure too: in 5, 15 and 30 seconds, then only when the user asks. */
export function readPatiently(task: TaskState | undefined, failures: number): number | undefined {
  const isWaiting = task ? isMoving(task) && task.archive?.status !== "pending" : failures > 0;
  if (!isWaiting) return undefined;
  return failures > 0 ? mediaReadDelay(failures) : 1800;
}
