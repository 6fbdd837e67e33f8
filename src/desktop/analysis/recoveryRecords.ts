import * as v from "valibot";
import { reader } from "@/core/records";
import type { DesktopTask } from "../execution/desktopTask";
import { readAnalysisRecovery, readMobileAnalysisResult } from "./analysisRecords";
import { answerFields, nothingSecret, requestFields, same, type TaskRequest } from "./taskRequest";

/** A search for what a broken analysis has found all the same. */
export const readAnalysisRecoveryPending = (
  value: unknown,
  { teamId, requestId: taskId }: DesktopTask,
): TaskRequest =>
  reader(v.strictObject(requestFields({ teamId, taskId })), "本地解析核对记录无效")(value);

const readFound = reader(
  v.object({
    status: v.literal("analysis_ready"),
    archived: v.literal(false),
    files: v.optional(v.pipe(v.array(v.unknown()), v.maxLength(0))),
    job: v.object({ analysis: v.optional(v.unknown()) }),
  }),
  "原解析脚本尚未核验",
);

/** What the search has come to. */
export function readAnalysisRecoveryResponse(
  value: unknown,
  known: DesktopTask,
  pending: TaskRequest,
) {
  const sent = readAnalysisRecoveryPending(pending, known);
  const { status, computerOnline, task } = reader(
    v.object({
      ...answerFields(sent),
      status: v.string(),
      task: v.looseObject({
        ...nothingSecret,
        teamId: v.literal(known.teamId),
        requestId: v.literal(known.requestId),
        capabilityId: v.literal("intelligent_analysis"),
        budgetId: v.literal(known.budgetId),
        draftRequestId: same(known.draftRequestId),
      }),
    }),
    "原解析核对回执不属于此任务",
  )(value);
  if (status === "pending") {
    const message = "正在核对原解析，没有重新提交";
    return {
      receipt: { requestId: sent.requestId, status, message },
      task,
      computerOnline,
    } as const;
  }
  const receipt = readAnalysisRecovery(value, sent.requestId);
  if (receipt.status === "ready") readMobileAnalysisResult(readFound(task).job.analysis);
  return { receipt, task, computerOnline };
}
