/*
 * Turns replies and stored text into checked quotes, receipts, call states and tickets, or throws.
 * The receipt is the measure for what follows: states and tickets must name its account, team and
 * request, and a state its reserved points too. `readRealtimeTask` also weighs a new state against
 * the known one, so late replies can't turn a call back.
 */
import * as v from "valibot";
import {
  bucket,
  demand,
  expectedId,
  type RecordOf,
  reader,
  text,
  uuid,
  wholeNumber,
} from "@/core/records";
import { receiptReader, taskId } from "@/paid/receiptReader";
import { longestCall, realtimeModel, socketPath, socketProtocol } from "./callTool";

/**
 * Allows at most three decimals: 12.345 gives 12,345 thousandths and passes, while 12.3456 gives
 * 12,345.6, which is 0.4 from a whole number. The small tolerance is there because such products
 * are rarely exact in binary.
 */
const points = v.pipe(
  v.number(),
  v.finite(),
  v.minValue(0),
  v.maxValue(10_000),
  v.check((value) => Math.abs(value * 1000 - Math.round(value * 1000)) < 1e-6),
);
/**
 * A budget of nothing can't be agreed to, though a call may well cost 0 points.
 */
const budget = v.pipe(points, v.minValue(1));
const basic = v.pipe(bucket, v.literal("basic"));
const quoteToken = v.pipe(text(12_000), v.minLength(1));

const ownerFields = (accountId: string, teamId: number) => ({
  accountId: v.literal(accountId),
  teamId: v.literal(teamId),
});

/** The budget of one call. */
export const readRealtimeQuote = (reply: unknown, accountId: string, teamId: number) =>
  reader(
    v.looseObject({
      ...ownerFields(accountId, teamId),
      model: v.literal(realtimeModel),
      region: v.picklist(["cn-beijing", "ap-southeast-1"]),
      points: budget,
      bucket: basic,
      kind: v.literal("reservation-budget"),
      maximumSessionSeconds: v.literal(longestCall),
      expiresAt: wholeNumber(),
      quoteToken,
      message: v.string(),
    }),
    "实时语音原账号、预算或模型报价不一致",
  )(reply);

export type RealtimeQuote = RecordOf<typeof readRealtimeQuote>;

/** What the phone keeps of a call from before it is submitted until it is settled. */
export const readRealtimeReceipt = (stored: string, accountId: string, teamId: number) =>
  receiptReader(
    {
      ...ownerFields(accountId, teamId),
      requestId: uuid,
      quoteToken,
      model: v.literal(realtimeModel),
      points: budget,
      id: taskId,
    },
    "原实时语音回执归属或预算无效",
  )(stored);

export type RealtimeReceipt = RecordOf<typeof readRealtimeReceipt>;

/**
 * Ties a reply to the one request of the receipt, so the answer to another call of the same team
 * is refused.
 */
const requestFields = ({ accountId, teamId, requestId }: RealtimeReceipt) => ({
  ...ownerFields(accountId, teamId),
  requestId: v.literal(requestId),
});

/**
 * Judges a reply by itself, before it is compared with a known state. The cost can't exceed the
 * reserved points, the update can't precede the creation, and an empty message is dropped so that
 * `message` is either absent or has text.
 */
const readState = (reply: unknown, receipt: RealtimeReceipt) =>
  reader(
    v.pipe(
      v.object({
        ...requestFields(receipt),
        callId: expectedId(receipt.id),
        state: v.picklist([
          "accepted",
          "opening",
          "unconfirmed",
          "ended",
          "review",
          "failed",
          "cancelled",
        ]),
        bucket: basic,
        reservedPoints: v.literal(receipt.points),
        points: v.pipe(points, v.maxValue(receipt.points)),
        settlementStatus: v.picklist(["reserved", "settled", "review", "refunded"]),
        message: v.optional(text(2000)),
        createdAt: wholeNumber(),
        updatedAt: wholeNumber(),
      }),
      v.check(({ createdAt, updatedAt }) => updatedAt >= createdAt),
      v.transform(({ message, createdAt, updatedAt, ...state }) => ({
        ...state,
        ...(message && { message }),
        createdAt,
        updatedAt,
      })),
    ),
    "原通话编号、预算或结算回执不同",
  )(reply);

export type RealtimeTask = RecordOf<typeof readState>;

/** How a call that is over must have been settled. */
const settlements: { [state in RealtimeTask["state"]]?: RealtimeTask["settlementStatus"] } = {
  ended: "settled",
  failed: "refunded",
  cancelled: "refunded",
};

/**
 * A state without an entry in `settlements` is still open, so "review" and "unconfirmed" count as
 * unfinished.
 */
export const isOver = ({ state }: RealtimeTask) => settlements[state] !== undefined;

/** The state of a call. What was known before stays when the reply is older, or takes back an end. */
export function readRealtimeTask(
  reply: unknown,
  receipt: RealtimeReceipt,
  known?: RealtimeTask,
): RealtimeTask {
  const task = readState(reply, receipt);
  // An open state passes with whatever settlement it has. A final one needs its own: "ended" with
  // "settled" passes, "ended" with "refunded" is refused.
  const isSettled = !isOver(task) || task.settlementStatus === settlements[task.state];
  demand(isSettled, "原通话终态与退款结算不一致");
  if (!known) return task;
  // Checked before the age, so a reply about a different call throws even if it is older, where it
  // would otherwise be skipped silently.
  const isSame = task.callId === known.callId && task.createdAt === known.createdAt;
  demand(isSame, "原通话受理编号已变化");
  // Replies of equal age aren't late, so the newly read one is taken.
  const isLate = task.updatedAt < known.updatedAt;
  // With a known end at 8, a "review" at 9 is ignored, but another "ended" at 9 replaces it.
  return isLate || (isOver(known) && task.state !== known.state) ? known : task;
}

/** A ticket may be valid for so many milliseconds. */
const ticketLife = 31_000;

/** What opens the socket of a call, once and soon. It is never stored. */
export const readRealtimeTicket = (reply: unknown, receipt: RealtimeReceipt, serverTime: number) =>
  reader(
    v.pipe(
      v.object({
        ...requestFields(receipt),
        path: v.literal(socketPath),
        expiresAt: v.pipe(
          wholeNumber(),
          v.check((time) => time > serverTime && time <= serverTime + ticketLife),
        ),
        protocols: v.strictTuple([
          v.literal(socketProtocol),
          v.pipe(v.string(), v.regex(/^ticket-[\w-]{43}$/)),
        ]),
      }),
      v.transform(({ path, protocols }) => ({ path, protocols })),
    ),
    "原通话短时连接凭证无效",
  )(reply);

/**
 * Holds just the path and the protocols: the expiry is checked on reading and then dropped, so a
 * ticket has to be used at once.
 */
export type RealtimeTicket = RecordOf<typeof readRealtimeTicket>;
