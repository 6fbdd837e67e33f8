import * as v from "valibot";
import { absent, amount, demand, type RecordOf, reader, text, wholeNumber } from "@/core/records";
import { requestId as uuid } from "@/projects/projectFields";
import type { DesktopTask } from "../execution/desktopTask";
import { answerFields, nothingSecret, requestFields, same } from "./taskRequest";

const quoteToken = text(5000);

/** One of the two steps: to ask how far an analysis had come, and to let it go on from there. */
export function readContinuationPending(
  value: unknown,
  { teamId, requestId: taskId }: DesktopTask,
) {
  const fields = requestFields({ teamId, taskId });
  return reader(
    v.variant("kind", [
      v.strictObject({ ...fields, kind: v.literal("inspect") }),
      v.strictObject({ ...fields, kind: v.literal("start"), inspectionId: uuid, quoteToken }),
    ]),
    "原解析继续记录无效，已暂停新的提交",
  )(value);
}
type AnalysisContinuationPending = RecordOf<typeof readContinuationPending>;

const noOther = { ...nothingSecret, scopeHash: absent };

const readInspection = reader(
  v.optional(
    v.strictObject({
      status: v.picklist(["failed", "cancelled", "waiting", "ready", "missing", "unconfirmed"]),
    }),
  ),
  "原检查点状态无效",
);

/** How a step stands, and the task as it is by now. */
export function readContinuationResponse(
  value: unknown,
  known: DesktopTask,
  operation: AnalysisContinuationPending,
) {
  const sent = readContinuationPending(operation, known);
  const { status, budgetId, nativeAccepted, nativeStatus, computerOnline, ...reply } = reader(
    v.pipe(
      v.object({
        ...answerFields(sent),
        ...noOther,
        kind: v.literal(sent.kind),
        status: v.picklist([
          "pending",
          "inspected",
          "prepared",
          "accepted",
          "not_started",
          "unconfirmed",
          "stopped",
        ]),
        previousBudgetId: uuid,
        budgetId: v.optional(uuid),
        nativeAccepted: v.boolean(),
        nativeStatus: v.optional(v.picklist(["accepted", "not_started"])),
        inspection: v.optional(v.unknown()),
        task: v.optional(v.unknown()),
      }),
      v.check(
        ({ nativeAccepted, nativeStatus }) => nativeAccepted === (nativeStatus === "accepted"),
      ),
    ),
    "原解析继续回执格式无效",
  )(value);
  const task = reader(
    v.looseObject({
      teamId: v.literal(known.teamId),
      requestId: v.literal(known.requestId),
      draftRequestId: same(known.draftRequestId),
      job: v.looseObject({ id: same(known.job?.id) }),
      capabilityId: v.literal("intelligent_analysis"),
      budgetId: uuid,
    }),
    "继续回执返回了其他原解析任务",
  )(reply.task);
  const inspection = readInspection(reply.inspection)?.status;
  const isInspected = sent.kind === "start" || status !== "inspected" || inspection !== undefined;
  const isMoved = sent.kind === "inspect" || !nativeAccepted || budgetId === task.budgetId;
  demand(isInspected && isMoved, "原解析继续状态尚未核实");
  return {
    status,
    inspection,
    /** There is a new budget. */
    budgetIssued: budgetId !== undefined,
    /** The desktop client has gone on. */
    nativeAccepted,
    /** What it has answered, if anything. */
    nativeStatus,
    computerOnline,
    task,
  };
}
export type AnalysisContinuationReply = RecordOf<typeof readContinuationResponse>;

/** What an analysis may come to if it goes on. The ceilings hold what was spent before. */
export const readContinuationQuote = (
  value: unknown,
  { teamId, requestId: taskId }: DesktopTask,
  inspectionId: string,
) =>
  reader(
    v.pipe(
      v.object({
        ...noOther,
        sourceBudgetId: absent,
        teamId: v.literal(teamId),
        taskId: v.literal(taskId),
        inspectionId: v.literal(inspectionId),
        kind: v.literal("usage-ceiling"),
        quoteToken,
        previousBudgetId: uuid,
        basicMaxPoints: amount,
        aigcMaxPoints: amount,
        basicUsedPoints: amount,
        aigcUsedPoints: amount,
        basicBalance: amount,
        aigcBalance: amount,
        unconfirmedCalls: wholeNumber(),
        expiresAt: amount,
      }),
      v.check(
        ({ basicMaxPoints, basicUsedPoints, aigcMaxPoints, aigcUsedPoints }) =>
          basicMaxPoints >= basicUsedPoints && aigcMaxPoints >= aigcUsedPoints,
      ),
    ),
    "继续解析预算核验格式无效",
  )(value);
export type AnalysisContinuationQuote = RecordOf<typeof readContinuationQuote>;

/** What is known of the latest step. */
interface Stand {
  pending?: AnalysisContinuationPending;
  outcome?: AnalysisContinuationReply;
}

/** The analysis had come somewhere, and can go on from there. */
export const canGoOn = ({ pending, outcome }: Stand): boolean =>
  pending?.kind === "inspect" &&
  outcome?.status === "inspected" &&
  (outcome.inspection === "failed" || outcome.inspection === "cancelled");

/** Nothing is open any more, so it can be asked anew how far a stopped analysis had come. */
export function canInspect({ pending, outcome }: Stand): boolean {
  if (!pending) return true;
  if (outcome?.status === "stopped")
    return (
      pending.kind === "inspect" || !outcome.budgetIssued || outcome.nativeStatus !== undefined
    );
  if (pending.kind === "start") return outcome?.nativeAccepted === true;
  return outcome?.status === "inspected" && !canGoOn({ pending, outcome });
}
