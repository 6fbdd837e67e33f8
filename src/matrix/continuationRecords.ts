import * as v from "valibot";
import { absent, demand, type RecordOf, reader, sameJson, wholeNumber } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { line } from "./matrixInput";
import { mostAttempts, readMatrixTask, type SubmittedMatrixTask } from "./matrixTask";

const isUntaken = ({ status }: { status: string }) => status === "queued" || status === "stopped";

/** Whether a stopped batch has videos that the computer never took up, and nothing is in doubt. */
export const canPlanMatrixContinuation = (task: SubmittedMatrixTask): boolean =>
  task.stopRequested &&
  task.batchId !== undefined &&
  task.items.some(isUntaken) &&
  !task.items.some(({ status }) => status === "uploading" || status === "unknown");

/** One of the two steps: to ask what is left, and to agree to that. */
export const readMatrixContinuePending = (value: unknown, task: SubmittedMatrixTask) => {
  const step = { teamId: v.literal(task.teamId), taskId: v.literal(task.requestId), requestId };
  return reader(
    v.variant("kind", [
      v.object({ ...step, kind: v.literal("plan"), planId: absent }),
      v.object({ ...step, kind: v.literal("continue"), planId: requestId }),
    ]),
    "原继续记录不属于此团队任务",
  )(value);
};
export type MatrixContinuePending = RecordOf<typeof readMatrixContinuePending>;

const statuses = {
  plan: ["pending", "ready", "unconfirmed", "not_started", "stopped"],
  continue: ["pending", "applied", "unconfirmed", "not_started", "stopped"],
} as const;

const readMessage = reader(v.object({ message: v.optional(line(), "") }), "原继续说明无效");

const readPlan = (value: unknown, { batchId, items }: SubmittedMatrixTask) => {
  const targets = v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(items.length));
  const plan = reader(
    v.object({
      batchId: v.pipe(
        wholeNumber(1),
        v.check((id) => id === batchId),
      ),
      targets,
      delivery: v.literal("immediate"),
      expiresAt: wholeNumber(1),
    }),
    "继续计划无效",
  )(value);
  let last = -1;
  const readTarget = reader(
    v.pipe(
      v.object({
        id: v.string(),
        assetId: v.string(),
        accountId: v.string(),
        attempt: wholeNumber(0, mostAttempts),
      }),
      v.check(({ id, assetId, accountId }) => {
        const place = items.findIndex((item) => item.id === id);
        const item = items[place];
        const isNext = place > last;
        last = place;
        return isNext && item?.assetId === assetId && item.accountId === accountId;
      }),
    ),
    "原继续视频或账号分配已变化",
  );
  return { ...plan, targets: plan.targets.map(readTarget) };
};

/** What became of a step. Sent again, it may have got another id. */
export function readMatrixContinueValue(
  value: unknown,
  known: SubmittedMatrixTask,
  sent: MatrixContinuePending,
  isSubmit: boolean,
) {
  const head = reader(
    v.object({
      teamId: v.literal(known.teamId),
      taskId: v.literal(known.requestId),
      requestId: v.pipe(
        requestId,
        v.check((id) => isSubmit || id === sent.requestId),
      ),
      kind: v.literal(sent.kind),
      planId: sent.kind === "plan" ? v.optional(v.unknown()) : v.literal(sent.planId),
      status: v.picklist(statuses[sent.kind]),
      computerOnline: v.optional(v.unknown()),
      task: v.optional(v.unknown()),
      plan: v.optional(v.unknown()),
    }),
    "原继续回执与确认不一致",
  )(value);
  const { status } = head;
  const { message } = readMessage(value);
  const task = readMatrixTask(head.task, known.teamId, known);
  const noVersion = "原继续回执缺少对应任务版本";
  demand(!task.notSubmitted && task.requestId === known.requestId, noVersion);
  const isStopped = task.stopRequested || task.grantId !== sent.requestId;
  const isTaken =
    task.grantId === head.requestId || task.controlVersion > (known.controlVersion ?? 0);
  const isShown = (status !== "stopped" || isStopped) && (status !== "applied" || isTaken);
  demand(isShown, noVersion);
  demand(head.plan === undefined || sent.kind === "plan", "继续计划无效");
  const plan = head.plan === undefined ? undefined : readPlan(head.plan, known);
  if (status === "ready") {
    const left = task.items
      .filter(isUntaken)
      .map(({ id, assetId, accountId, attempt = 0 }) => ({ id, assetId, accountId, attempt }));
    const isWhole = task.stopRequested && sameJson(plan?.targets, left);
    demand(isWhole, "原电脑尚未提供当前全部未领取条目的继续计划");
  }
  return {
    pending: readMatrixContinuePending({ ...sent, requestId: head.requestId }, known),
    status,
    computerOnline: head.computerOnline !== false,
    message,
    task,
    plan,
  };
}

export type MatrixContinueValue = RecordOf<typeof readMatrixContinueValue>;
