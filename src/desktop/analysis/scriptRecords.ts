/*
 * Reads the two records of a correction to a script: the request as the phone keeps it, and the
 * service's answer to it. The answer is read against its own request and scope, so one that
 * belongs to another task or mode is refused. The script flow hands both readers to its task
 * operation.
 */
import * as v from "valibot";
import { demand, type RecordOf, reader } from "@/core/records";
import { analysisScriptChange, readAnalysisScriptReceipt } from "./analysisRecords";
import type { AnalysisTaskScope } from "./analysisTask";
import { answerFields, nothingSecret, requestFields, same } from "./taskRequest";

/** What the phone wants of a script: to read it, or to change the title or one scene. */
export function readAnalysisScriptPending(value: unknown, scope: AnalysisTaskScope) {
  // The check refuses a read that carries a change. A save without one gets past it, and is left
  // to `analysisScriptChange` below.
  const { change, ...pending } = reader(
    v.pipe(
      v.strictObject({
        ...requestFields(scope),
        mode: v.picklist(["read", "save"]),
        change: v.optional(v.unknown()),
      }),
      v.check(({ mode, change }) => mode === "save" || change === undefined),
    ),
    "原脚本操作记录无效",
  )(value);
  // For a read this spreads `false`, so its record has no `change` key.
  return { ...pending, ...(pending.mode === "save" && { change: analysisScriptChange(change) }) };
}
type AnalysisScriptPending = RecordOf<typeof readAnalysisScriptPending>;

/** How that stands, and the script as the desktop client has it. */
export function readAnalysisScriptResponse(
  value: unknown,
  scope: AnalysisTaskScope,
  operation: AnalysisScriptPending,
) {
  // The request is read again first, so that the answer is held against checked values.
  const sent = readAnalysisScriptPending(operation, scope);
  const { teamId, taskId, draftRequestId, budgetId, jobId, identity } = scope;
  const { status, computerOnline, task } = reader(
    v.object({
      ...answerFields(sent),
      mode: v.literal(sent.mode),
      status: v.string(),
      task: v.looseObject({
        ...nothingSecret,
        teamId: v.literal(teamId),
        requestId: v.literal(taskId),
        draftRequestId: v.literal(draftRequestId),
        budgetId: v.literal(budgetId),
        job: v.looseObject({ id: same(jobId) }),
        status: v.literal("analysis_ready"),
        archived: v.literal(false),
      }),
    }),
    "脚本回执不属于原任务",
  )(value);
  // Returns before the receipt is read, so a pending answer has no document.
  if (status === "pending") return { status, task, computerOnline } as const;
  const { document, ...receipt } = readAnalysisScriptReceipt(value, sent.requestId, identity);
  // A read may end in "ready" alone, while a save can also end in, say, "conflict".
  demand(sent.mode === "save" || receipt.status === "ready", "原脚本读取未完成");
  return { status: receipt.status, document, task, computerOnline };
}
export type AnalysisScriptAnswer = RecordOf<typeof readAnalysisScriptResponse>;
