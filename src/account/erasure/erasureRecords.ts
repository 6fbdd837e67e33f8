import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { demand, label, type RecordOf, reader, sha256, wholeNumber } from "@/core/records";

const requestId = v.pipe(v.custom<string>(cacheUuid), v.toLowerCase());
const time = wholeNumber(1);
const policyVersion = v.pipe(label(160), v.minLength(8));
const maskedPhone = v.pipe(v.string(), v.regex(/^1[3-9]\d\*{4}\d{4}$/));

/** Several paragraphs to read. */
const prose = v.pipe(
  v.string(),
  v.maxLength(10_000),
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
  v.regex(/^[^\u0000-\u0008\u000b\u000c\u000e-\u001f\u007f]*$/),
  v.check((text) => text.trim() !== ""),
);

const notOwnPlan = "注销范围不属于当前账号";
const readPlan = reader(
  v.object({
    accountId: v.string(),
    /** Names exactly this plan; the phone sends it back with what it agrees to. */
    snapshot: sha256,
    eligible: v.boolean(),
    blockers: v.array(v.unknown()),
    policyVersion,
    ownedTeamCount: wholeNumber(),
    privateFileCount: wholeNumber(),
    protectedTeamFileCount: wholeNumber(),
    retention: v.nonNullish(v.unknown()),
  }),
  notOwnPlan,
);

const readBlockers = reader(
  v.array(
    v.object({
      kind: v.pipe(v.string(), v.regex(/^[a-z_]{1,60}$/)),
      message: label(500),
      teamId: v.optional(wholeNumber(1)),
      name: v.optional(label(200)),
    }),
  ),
  "注销业务核对信息无法验证",
);

const readRetention = reader(
  v.object({ financial: prose, security: prose, backups: prose, providers: prose }),
  "账号数据处置规则无法核验",
);

/** What the erasure of an account will do, as the user reviews it. */
export type ErasurePlan = ReturnType<typeof erasurePlan>;

export function erasurePlan(value: unknown, accountId: string) {
  const plan = readPlan(value);
  demand(plan.accountId === accountId, notOwnPlan);
  const blockers = readBlockers(plan.blockers);
  demand(plan.eligible === (blockers.length === 0), "注销资格与业务核对信息不一致");
  return { ...plan, blockers, retention: readRetention(plan.retention) };
}

const badOptions = "账号注销验证信息无法核验";
const readOptions = reader(
  v.object({
    accountId: v.string(),
    available: v.boolean(),
    /** The account has a number that can receive the code. */
    canVerifyPhone: v.boolean(),
    phoneMasked: v.union([v.literal(""), maskedPhone]),
    plan: v.unknown(),
    activeRequest: v.optional(v.unknown()),
  }),
  badOptions,
);

export interface ErasureOptions extends Omit<ReturnType<typeof readOptions>, "plan"> {
  plan: ErasurePlan;
  /** A request that is still open, begun earlier or on another phone. */
  activeRequest?: ErasureState;
}

export function erasureOptions(value: unknown, accountId: string): ErasureOptions {
  const { activeRequest, ...options } = readOptions(value);
  const isComplete = !options.canVerifyPhone || options.phoneMasked !== "";
  demand(options.accountId === accountId && isComplete, badOptions);
  return {
    ...options,
    plan: erasurePlan(options.plan, accountId),
    ...(activeRequest ? { activeRequest: erasureState(activeRequest, accountId) } : {}),
  };
}

const pendingStages = ["verify_phone", "confirm"] as const;
const closedStages = ["cancelled", "expired", "superseded"] as const;
const stages = [...pendingStages, ...closedStages, "submitted"] as const;
type Stage = (typeof stages)[number];

/** The request can still go on to the erasure. */
export const erasurePending = (stage: Stage) => pendingStages.some((pending) => pending === stage);

const notOwnState = "原注销状态不属于当前账号或请求";
const readState = reader(
  v.pipe(
    v.object({
      accountId: v.string(),
      requestId,
      stage: v.picklist(stages),
      /** The request belongs to the session that asks. */
      sessionMatches: v.boolean(),
      expiresAt: time,
      /** Until when the verification of the phone counts; 0 before it. */
      verifiedUntil: wholeNumber(),
    }),
    v.check(({ verifiedUntil, expiresAt }) => verifiedUntil <= expiresAt),
  ),
  notOwnState,
);

const readMask = reader(v.object({ phoneMasked: maskedPhone }), "原注销范围或本人验证无法核验");

const badSend = "注销短信受理状态无法核验";
const readSend = reader(
  v.object({
    requestId,
    delivery: v.picklist(["sending", "accepted", "unknown"]),
    retryAt: time,
    codeExpiresAt: wholeNumber(),
    attemptsLeft: wholeNumber(0, 5),
  }),
  badSend,
);

/** One request to erase an account. Only an open one carries its plan, number and last code. */
export interface ErasureState extends ReturnType<typeof readState> {
  phoneMasked?: string;
  plan?: ErasurePlan;
  send?: ReturnType<typeof readSend>;
}

export function erasureState(
  value: unknown,
  accountId: string,
  receipt?: ErasureReceipt,
): ErasureState {
  const state = readState(value);
  const isOwn = state.accountId === accountId;
  demand(isOwn && (!receipt || state.requestId === receipt.requestId), notOwnState);
  const isPending = erasurePending(state.stage);
  const review = isPending ? readReview(value, state, receipt) : {};
  if (!v.is(v.looseObject({ send: v.unknown() }), value)) return { ...state, ...review };
  const send = readSend(value.send);
  const isInTime = send.codeExpiresAt <= state.expiresAt;
  const hasCode = state.stage !== "verify_phone" || send.codeExpiresAt > 0;
  demand(isPending && isInTime && hasCode, badSend);
  return { ...state, ...review, send };
}

function readReview(value: unknown, state: ErasureState, receipt?: ErasureReceipt) {
  const plan = erasurePlan(v.parse(v.looseObject({}), value).plan, state.accountId);
  const { phoneMasked } = readMask(value);
  const isReviewed =
    !receipt ||
    (plan.snapshot === receipt.snapshot && plan.policyVersion === receipt.policyVersion);
  const isVerified = state.stage !== "confirm" || state.verifiedUntil > 0;
  demand(isReviewed && isVerified, "原注销范围或本人验证无法核验");
  return { phoneMasked, plan };
}

const deletionStates = [
  "objects_pending",
  "local_pending",
  "providers_pending",
  "complete",
] as const;

const outcome = { requestId: v.string(), createdAt: time };
const badResult = "原注销结果无法核验，请保留回执";
const readResult = reader(
  v.variant("stage", [
    v.strictObject({ ...outcome, stage: v.picklist([...pendingStages, ...closedStages]) }),
    v.strictObject({
      ...outcome,
      stage: v.literal("submitted"),
      deletionState: v.optional(v.unknown()),
      startedAt: v.optional(v.unknown()),
      updatedAt: v.optional(v.unknown()),
    }),
  ]),
  badResult,
);

const badDeletion = "注销清理结果仍待核对";
const readDeletion = reader(
  v.object({ deletionState: v.picklist(deletionStates), startedAt: time, updatedAt: time }),
  badDeletion,
);

type OpenOrClosed = Exclude<ReturnType<typeof readResult>, { stage: "submitted" }>;
interface Submitted extends ReturnType<typeof readDeletion> {
  requestId: string;
  createdAt: number;
  stage: "submitted";
}

/** What became of a request, as the service tells whoever holds its receipt. */
export type ErasureResult = OpenOrClosed | Submitted;

export function erasureResult(value: unknown, receipt: ErasureReceipt): ErasureResult {
  const result = readResult(value);
  demand(result.requestId === receipt.requestId, badResult);
  if (result.stage !== "submitted") return result;
  const deletion = readDeletion(result);
  const isOrdered =
    result.createdAt <= deletion.startedAt && deletion.startedAt <= deletion.updatedAt;
  demand(isOrdered, badDeletion);
  return { ...result, ...deletion };
}

/** A step may follow those before it, and never the reverse. */
export const erasureActionOrder = { review: 0, confirm: 1, cancel: 2, submitted: 3 };
export type ErasureAction = keyof typeof erasureActionOrder;

const receiptFields = v.object({
  version: v.literal(1),
  accountId: label(200),
  requestId,
  /** Proves that the caller holds the receipt. It goes nowhere but into the receipt header. */
  secret: v.pipe(v.string(), v.regex(/^[\w-]{43}$/)),
  snapshot: sha256,
  policyVersion,
  /** The last step that the phone committed to. */
  action: v.picklist(["review", "confirm", "cancel", "submitted"]),
  /** A code was asked for, and the service has not said yet that it knows. */
  sendRequestId: v.optional(requestId),
});

/** Takes the receipt or its stored text. */
export const erasureReceipt = reader(
  v.union([v.pipe(v.string(), v.parseJson(), receiptFields), receiptFields]),
  "原注销回执无法核验，请保留本机记录",
);

/** What the phone keeps of a request, from before it is made until its outcome is final. */
export type ErasureReceipt = RecordOf<typeof erasureReceipt>;

/** The same request; how far it has come doesn't count. */
export const sameErasureReceipt = (one: ErasureReceipt, other: ErasureReceipt) =>
  one.accountId === other.accountId &&
  one.requestId === other.requestId &&
  one.secret === other.secret &&
  one.snapshot === other.snapshot &&
  one.policyVersion === other.policyVersion;

/** Whether a state just read may take the place of the one held. */
export function erasureStateForward(held: ErasureState | undefined, next: ErasureState): boolean {
  if (held?.requestId !== next.requestId) return true;
  if (!erasurePending(held.stage)) return next.stage === held.stage;
  if (held.stage !== next.stage) return next.stage !== "verify_phone";
  if (!held.send || !next.send) return true;
  if (next.send.retryAt < held.send.retryAt) return false;
  if (next.send.requestId !== held.send.requestId) return true;
  const isUnsent = next.send.delivery === "sending" && held.send.delivery !== "sending";
  return !isUnsent && next.send.attemptsLeft <= held.send.attemptsLeft;
}

/** Whether a result just read may take the place of the one held. */
export function erasureResultForward(
  held: ErasureResult | undefined,
  next: ErasureResult,
): boolean {
  if (held?.requestId !== next.requestId) return true;
  if (next.createdAt !== held.createdAt) return false;
  if (erasurePending(held.stage)) return held.stage !== "confirm" || next.stage !== "verify_phone";
  if (held.stage !== "submitted" || next.stage !== "submitted") return next.stage === held.stage;
  const place = ({ deletionState }: Submitted) => deletionStates.indexOf(deletionState);
  return (
    next.startedAt === held.startedAt &&
    next.updatedAt >= held.updatedAt &&
    place(next) >= place(held)
  );
}

/** The phone may drop its receipt: nothing more will happen to the request. */
export const erasureCanForget = (result: ErasureResult) =>
  result.stage === "submitted"
    ? result.deletionState === "complete"
    : !erasurePending(result.stage);

const base64url = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

/** Writes 32 random bytes as the 43 characters of a receipt's secret. */
export function erasureSecret(bytes: Uint8Array): string {
  demand(bytes.length === 32, "注销恢复凭据长度无效");
  const bits = Array.from(bytes, (byte) => byte.toString(2).padStart(8, "0")).join("");
  return `${bits}00`.replace(/.{6}/g, (six) => base64url.charAt(Number.parseInt(six, 2)));
}
