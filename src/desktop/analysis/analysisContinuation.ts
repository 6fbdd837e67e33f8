import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { requestId as uuid } from "@/projects/projectFields";
import type { DesktopTaskReceipt } from "../execution/desktopReceipts";

/** Under which budget an analysis that had stopped part-way goes on. */
export const analysisContinuation = v.strictObject({
  requestId: uuid,
  taskId: uuid,
  jobId: uuid,
  previousBudgetId: uuid,
  budgetId: uuid,
});
export type AnalysisContinuation = v.InferOutput<typeof analysisContinuation>;

interface ContinuedTask {
  teamId: number;
  requestId: string;
  draftRequestId?: string;
  budgetId: string;
  capabilityId?: string | null;
  job?: { id?: unknown };
  analysisContinuation?: unknown;
}

const unproven = "当前预算缺少原解析的已核验继续回执";
const readContinuation = reader(analysisContinuation, unproven);

/** The receipt that belongs to a task: that of another budget once the task proves that it has moved there. */
export function continuationTaskRecord(
  task: ContinuedTask,
  receipt: DesktopTaskReceipt,
): DesktopTaskReceipt {
  const isSame =
    task.teamId === receipt.teamId &&
    task.requestId === receipt.requestId &&
    task.draftRequestId === receipt.draftRequestId;
  demand(isSame, "原解析任务与保存的提交不一致");
  if (task.budgetId === receipt.budgetId) return receipt;
  demand(task.capabilityId === "intelligent_analysis", unproven);
  const { taskId, jobId, previousBudgetId, budgetId } = readContinuation(task.analysisContinuation);
  const isProven =
    taskId === receipt.requestId &&
    jobId === task.job?.id &&
    budgetId === task.budgetId &&
    budgetId !== previousBudgetId;
  demand(isProven, unproven);
  return { ...receipt, budgetId };
}
