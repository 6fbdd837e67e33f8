import type { TaskReading } from "../../orders/taskReadings";

/** How the film of an avatar stands, in the words of phones. */
function statusOf({ status, archive, task }: TaskReading) {
  if (status === "preparing") return "processing";
  if (status !== "completed") return status;
  // Some work ends, and is paid for, before there is a film.
  if (task.type === null) return "failed";
  const isSettled = archive?.status === "ready" || archive?.status === "removed";
  return isSettled ? archive.status : "save_pending";
}

/** What phones are told of every film. */
export function filmRecord(profileId: number, reading: TaskReading) {
  const { task, quote, archive, done } = reading;
  const { teamId, requestId, createdAt } = task;
  const status = statusOf(reading);
  const progress = status === "processing" && done ? `已完成 ${Math.round(done * 100)}%` : "";
  return {
    profileId,
    teamId,
    requestId,
    status,
    inFlight: status === "processing",
    createdAt,
    message: status === "failed" ? task.message : archive?.message || progress,
    billingReview: false,
    ...quote?.record,
    ...(archive?.file && { file: archive.file.record }),
  };
}
