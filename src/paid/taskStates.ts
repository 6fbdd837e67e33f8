import * as v from "valibot";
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

export const isFinal = ({ status }: TaskState) =>
  status === "completed" || status === "failed" || status === "cancelled";

/**
 * The reading to keep: a final state never steps back, and a task never becomes another one. Some
 * tools take a reading without an id for the same task.
 */
export function newest<Task extends TaskState>(
  known: Task | undefined,
  fresh: Task,
  otherTask: string,
  { idMayBeMissing = false } = {},
): Task {
  if (known?.requestId !== fresh.requestId) return fresh;
  const isSame = !known.id || known.id === fresh.id || (idMayBeMissing && !fresh.id);
  demand(isSame, otherTask);
  return isFinal(known) && known.status !== fresh.status ? known : fresh;
}

/** Whether the task, or the saving of its result, goes on by itself. */
export function isMoving({ status, archive }: TaskState): boolean {
  if (status !== "completed") return status === "preparing" || status === "processing";
  return !!archive && !archive.canRetry && ["pending", "copying"].includes(archive.status);
}

/** A finished task may be left behind once its result is in the team's library, or gone from it. */
export function demandSaved(
  task: TaskState | undefined,
  words: { unfinished: string; unsaved: string },
) {
  demand(task && isFinal(task), words.unfinished);
  const isSafe = task.archive?.status === "ready" || task.archive?.status === "removed";
  demand(task.status !== "completed" || isSafe, words.unsaved);
}

/** Reads again every so often while the task goes on; after a failure the user has to ask. */
export const readEvery =
  <Task>(interval: number, goesOn: (task: Task) => boolean) =>
  (task: Task | undefined, failed: boolean) =>
    task && !failed && goesOn(task) ? interval : undefined;
