import { savedStatus, type TaskReading } from "./taskReadings";

/** For phones that know by the status alone how far the saving is. */
function statusOf(reading: TaskReading) {
  const { status, task } = reading;
  if (status === "preparing") return "processing";
  if (status !== "completed") return status;
  // Some work ends, and is paid for, before there is a file.
  if (task.type === null) return "failed";
  return savedStatus(reading);
}

/** What they are told of a task. */
export function savedRecord(profileId: number, reading: TaskReading) {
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
