import * as v from "valibot";
import { demand, type RecordOf, reader, sameJson, wholeNumber } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { accountOf, line, type MatrixInput, matrixInput, numericId } from "./matrixInput";

export const matrixStates = {
  preparing: "等待电脑核对",
  queued: "等待发布",
  running: "发布处理中",
  accepted: "平台已受理",
  partial: "部分条目待处理",
  failed: "未完成",
  unknown: "结果待核对",
  stopped: "已停止",
};
export const matrixItemStates = {
  queued: "等待发布",
  uploading: "上传处理中",
  accepted: "平台已受理",
  failed: "失败",
  unknown: "结果待核对",
  stopped: "已停止",
};

const keysOf = <Table extends object>(table: Table) =>
  v.pipe(
    v.string(),
    v.check((key) => Object.hasOwn(table, key)),
    v.transform((key) => key as keyof Table),
  );

/** How often one video is sent at most. */
export const mostAttempts = 50;

const readControl = reader(
  v.pipe(
    v.object({
      controlVersion: v.optional(wholeNumber(), 0),
      /** The continuation that the computer works under. */
      grantId: v.optional(requestId),
    }),
    v.check(({ grantId, controlVersion }) => grantId === undefined || controlVersion >= 1),
  ),
  "矩阵继续控制版本无效",
);

const readReceipt = (platform: string, item: unknown) => {
  const isOnDouyin = platform === "douyin";
  const postId = line(180);
  return reader(
    v.object({
      receiptKind: v.literal(isOnDouyin ? "creation" : "submission"),
      receiptAt: wholeNumber(1),
      postId: isOnDouyin
        ? v.pipe(postId, v.minLength(1))
        : v.fallback(v.optional(postId), undefined),
    }),
    "已受理状态缺少平台回执",
  )(item);
};

const readDelivery = reader(
  v.object({ delivery: v.optional(v.picklist(["immediate", "scheduled", "draft"])) }),
  "平台发送方式无效",
);

const noRetry = "原失败重试资格无效";
const readAttempt = reader(
  v.object({
    attempt: v.optional(wholeNumber(0, mostAttempts)),
    retryable: v.optional(v.boolean()),
  }),
  noRetry,
);

/** One video, sent to one account. */
function readItem(value: unknown, place: number, input: MatrixInput, mayRetry: boolean) {
  const { publishPlatform } = input.parameters;
  const item = reader(
    v.object({
      id: numericId,
      assetId: v.pipe(v.string(), v.literal(input.assetIds[place] ?? "")),
      accountId: v.pipe(v.string(), v.literal(accountOf(input, place) ?? "")),
      platform: v.pipe(v.string(), v.literal(publishPlatform)),
      status: keysOf(matrixItemStates),
      message: line(),
    }),
    "矩阵条目与原视频及账号顺序不一致",
  )(value);
  const receipt: Partial<ReturnType<typeof readReceipt>> =
    item.status === "accepted" ? readReceipt(publishPlatform, value) : {};
  const delivery = readDelivery(value);
  const tries = readAttempt(value);
  const { attempt = mostAttempts, retryable } = tries;
  const isRetryable = mayRetry && item.status === "failed" && attempt < mostAttempts;
  demand(!retryable || isRetryable, noRetry);
  return { ...item, ...tries, ...receipt, ...delivery };
}

interface MatrixExpected {
  draftRequestId: string;
  input: MatrixInput;
}

/** What a publishing is at the moment; or, where it was stopped before it began, that alone. */
export function readMatrixTask(value: unknown, teamId: number, expected?: MatrixExpected) {
  const { items: rows, ...head } = reader(
    v.object({
      teamId: v.literal(teamId),
      requestId,
      draftRequestId: v.pipe(
        requestId,
        v.check((id) => !expected || id === expected.draftRequestId),
      ),
      status: keysOf(matrixStates),
      stopRequested: v.boolean(),
      items: v.array(v.unknown()),
      notSubmitted: v.optional(v.unknown()),
      retryReady: v.optional(v.unknown()),
      input: v.optional(v.unknown()),
    }),
    "矩阵任务回执不属于原团队或原方案",
  )(value);
  if (head.notSubmitted === true) return stopReceipt(head, rows.length);
  const control = readControl(value);
  const input = matrixInput(head.input);
  const otherInput = "矩阵原配置或批次已变化";
  const task = reader(
    v.object({
      projectId: v.literal(input.projectId),
      title: line(100),
      message: line(),
      createdAt: wholeNumber(1),
      batchId: v.optional(wholeNumber(1)),
    }),
    otherInput,
  )(value);
  const isExpected = !expected || sameJson(input, expected.input);
  // The computer makes the batch and all its items at once.
  const isWhole = rows.length === (task.batchId === undefined ? 0 : input.assetIds.length);
  demand(isExpected && isWhole, otherInput);
  const retryReady = head.retryReady === true;
  const isInDoubt = rows.some((row) => v.is(v.object({ status: v.literal("unknown") }), row));
  const known = new Set<string>();
  const items = rows.map((row, place) => {
    const item = readItem(row, place, input, retryReady && !isInDoubt);
    demand(!known.has(item.id), "矩阵条目与原视频及账号顺序不一致");
    known.add(item.id);
    return item;
  });
  const isAccepted = items.length > 0 && items.every(({ status }) => status === "accepted");
  demand(head.status !== "accepted" || isAccepted, "矩阵整体状态与条目不一致");
  const { requestId: id, draftRequestId, status, stopRequested } = head;
  const notSubmitted = false as const;
  return {
    ...{ teamId, requestId: id, draftRequestId, ...task, input, status, stopRequested },
    ...{ notSubmitted, retryReady, items, ...control },
  };
}

interface StoppedHead {
  teamId: number;
  requestId: string;
  draftRequestId: string;
  status: string;
  stopRequested: boolean;
}

function stopReceipt(head: StoppedHead, count: number) {
  const { teamId, requestId, draftRequestId, status, stopRequested } = head;
  demand(status === "stopped" && stopRequested && count === 0, "矩阵停止回执无效");
  const items: ReturnType<typeof readItem>[] = [];
  return {
    teamId,
    requestId,
    draftRequestId,
    title: "原发布确认",
    status: "stopped" as const,
    stopRequested,
    notSubmitted: true as const,
    message: "原方案已停止，未提交发布",
    items,
  };
}

export type MatrixTask = RecordOf<typeof readMatrixTask>;
export type MatrixItem = MatrixTask["items"][number];
/** One that has begun, with all that it is about. */
export type SubmittedMatrixTask = Extract<MatrixTask, { notSubmitted: false }>;

const controlOf = (task: MatrixTask) =>
  task.notSubmitted ? { version: 0 } : { version: task.controlVersion, grantId: task.grantId };

/** Whether an item was tried more often, or was accepted, in the copy that is known. */
const isAhead = (known: MatrixItem, fresh?: MatrixItem) =>
  (known.attempt ?? 0) > (fresh?.attempt ?? 0) ||
  (known.status === "accepted" && fresh?.status !== "accepted");

/** The newer of two copies: what was accepted or tried again never steps back. */
export function matrixLatestTask(known: MatrixTask | undefined, fresh: MatrixTask): MatrixTask {
  if (known?.requestId !== fresh.requestId) return fresh;
  const [old, next] = [controlOf(known), controlOf(fresh)];
  if (old.version > next.version) return known;
  if (old.version === next.version && old.grantId !== next.grantId) return known;
  const isBehind = known.items.some((item) =>
    isAhead(
      item,
      fresh.items.find(({ id }) => id === item.id),
    ),
  );
  return isBehind ? known : fresh;
}

const moving: MatrixTask["status"][] = ["preparing", "queued", "running"];
/** The computer has yet to do something for it. */
export const isMoving = ({ stopRequested, status }: MatrixTask) =>
  !stopRequested && moving.includes(status);

/** Another plan may be made: this one was told to stop, or is done. */
export const matrixCanLeave = (task?: MatrixTask): boolean =>
  task !== undefined && (task.stopRequested || task.status === "accepted");
