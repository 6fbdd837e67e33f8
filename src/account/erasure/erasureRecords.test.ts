/*
 * Feeds hand-made records to the readers and ordering rules for erasing an account, with the
 * expected message or verdict beside each case. A valid plan, state, receipt and pair of results
 * serve as bases, and the tables spread small changes over them, so a row shows just what makes it
 * pass or fail. An empty message in a table means that the value is accepted. The spreads are
 * shallow: a row that changes something nested has to rebuild the whole nested object.
 */
import {
  type ErasureReceipt,
  type ErasureResult,
  type ErasureState,
  erasureOptions,
  erasurePlan,
  erasureReceipt,
  erasureResult,
  erasureResultForward,
  erasureSecret,
  erasureState,
  erasureStateForward,
} from "./erasureRecords";

const requestId = "3c4d9f1e-8a5b-4c7d-9e2f-1a2b3c4d5e6f";
const sendId = "4d5e0a2f-9b6c-4d8e-8f30-2b3c4d5e6f70";
const snapshot = "a".repeat(64);
const policyVersion = "2026-12-01";

const text = "按规定保存。\n到期删除。";
/**
 * Eligible goes with an empty list of blockers; the reader refuses a plan where the two disagree.
 */
const plan = {
  accountId: "ta1",
  snapshot,
  eligible: true,
  blockers: [],
  policyVersion,
  ownedTeamCount: 1,
  privateFileCount: 2,
  protectedTeamFileCount: 0,
  retention: { financial: text, security: text, backups: text, providers: text },
};
const blocker = { kind: "shared_team", message: "团队还有其他成员" };
/**
 * Both fields change together here. The table below also changes each one alone, and both of those
 * are refused.
 */
const blocked = { ...plan, eligible: false, blockers: [blocker] };

test.each<[object, string]>([
  [{}, ""],
  [blocked, ""],
  [{ snapshot: "A".repeat(64) }, "注销范围不属于当前账号"],
  [{ accountId: "ta2" }, "注销范围不属于当前账号"],
  [{ policyVersion: "2026-12" }, "注销范围不属于当前账号"],
  [{ blockers: [{ ...blocker, kind: "Team" }] }, "注销业务核对信息无法验证"],
  [{ blockers: [blocker] }, "注销资格与业务核对信息不一致"],
  [{ eligible: false }, "注销资格与业务核对信息不一致"],
  [{ retention: { ...plan.retention, backups: " " } }, "账号数据处置规则无法核验"],
  [{ retention: { ...plan.retention, backups: "a\u000b" } }, "账号数据处置规则无法核验"],
])("a plan with %j", (changes, message) => {
  const value = { ...plan, ...changes };
  // The extra field has to vanish: the result is compared with the value that lacks it.
  const read = () => erasurePlan({ ...value, more: 1 }, "ta1");
  if (message) expect(read).toThrow(message);
  else expect(read()).toEqual(value);
});

const options = { accountId: "ta1", available: true, canVerifyPhone: false, phoneMasked: "", plan };

// A number is required only when the phone can be verified, but one that is given must be well
// formed either way: "126****0123" fails since the second digit must be 3 to 9. A null request
// reads as none.
test.each<[object, boolean]>([
  [{ activeRequest: null }, true],
  [{ canVerifyPhone: true }, false],
  [{ canVerifyPhone: true, phoneMasked: "136****0123" }, true],
  [{ phoneMasked: "126****0123" }, false],
])("options with %j", (changes, isValid) => {
  const read = () => erasureOptions({ ...options, ...changes }, "ta1");
  if (isValid) expect(read().activeRequest).toBeUndefined();
  else expect(read).toThrow("账号注销验证信息无法核验");
});

const receipt: ErasureReceipt = {
  version: 1,
  accountId: "ta1",
  requestId,
  secret: "s".repeat(43),
  snapshot,
  policyVersion,
  action: "review",
};
const send = {
  requestId: sendId,
  delivery: "accepted",
  retryAt: 60,
  codeExpiresAt: 90,
  attemptsLeft: 5,
} as const;
const state: ErasureState = {
  accountId: "ta1",
  requestId,
  stage: "verify_phone",
  sessionMatches: true,
  expiresAt: 100,
  verifiedUntil: 0,
  phoneMasked: "136****0123",
  plan,
  send,
};

// The base expires at 100, so a verification until 100 passes and one until 101 fails, as does a
// code that lives until 101. Confirming needs a verification above 0. A send of null still counts
// as a send and is refused, and so is a send on a cancelled request.
test.each<[object, string]>([
  [{ requestId: requestId.toUpperCase() }, ""],
  [{ stage: "confirm", verifiedUntil: 100 }, ""],
  [{ stage: "confirm" }, "原注销范围或本人验证无法核验"],
  [{ verifiedUntil: 101 }, "原注销状态不属于当前账号或请求"],
  [{ requestId: sendId }, "原注销状态不属于当前账号或请求"],
  [{ plan: { ...plan, snapshot: "b".repeat(64) } }, "原注销范围或本人验证无法核验"],
  [{ stage: "cancelled" }, "注销短信受理状态无法核验"],
  [{ send: null }, "注销短信受理状态无法核验"],
  [{ send: { ...send, attemptsLeft: 6 } }, "注销短信受理状态无法核验"],
  [{ send: { ...send, codeExpiresAt: 101 } }, "注销短信受理状态无法核验"],
])("a state with %j", (changes, message) => {
  const read = () => erasureState({ ...state, ...changes }, "ta1", receipt);
  // The id comes last because the reader lowercases it, so the row in capitals expects the
  // lowercase form too.
  if (message) expect(read).toThrow(message);
  else expect(read()).toEqual({ ...state, ...changes, requestId });
});

test("an ended request has neither plan nor number", () => {
  // The send is removed since a closed request may not carry one. The plan and number stay in the
  // input, and the reader leaves them out.
  const { send: _, ...ended } = { ...state, stage: "cancelled" };
  expect(Object.keys(erasureState(ended, "ta1"))).toEqual([
    "accountId",
    "requestId",
    "stage",
    "sessionMatches",
    "expiresAt",
    "verifiedUntil",
  ]);
});

const open: ErasureResult = { requestId, stage: "confirm", createdAt: 1 };
const gone: ErasureResult = {
  requestId,
  stage: "submitted",
  createdAt: 1,
  deletionState: "local_pending",
  startedAt: 2,
  updatedAt: 3,
};

// Unlike a state, a result keeps its id as written, so capitals don't match the receipt. An open
// result may have no deletion fields at all, and a submitted one needs them in order: created 1,
// started 2, updated 3.
test.each<[object, string]>([
  [open, ""],
  [gone, ""],
  [{ ...open, requestId: requestId.toUpperCase() }, "原注销结果无法核验，请保留回执"],
  [{ ...open, deletionState: "complete" }, "原注销结果无法核验，请保留回执"],
  [{ ...gone, deletionState: undefined }, "注销清理结果仍待核对"],
  [{ ...gone, updatedAt: 1 }, "注销清理结果仍待核对"],
])("a result that reads %j", (value, message) => {
  const read = () => erasureResult(value, receipt);
  if (message) expect(read).toThrow(message);
  else expect(read()).toEqual(value);
});

// Once closed, a request keeps its stage, though a different request may replace it. Within one
// send, the retry time may not fall from 60 to 59, nor the attempts rise from 4 to 5.
test.each<[Partial<ErasureState>, Partial<ErasureState>, boolean]>([
  [{}, { stage: "confirm" }, true],
  [{ stage: "confirm" }, {}, false],
  [{ stage: "cancelled" }, { stage: "submitted" }, false],
  [{ stage: "cancelled" }, { requestId: sendId }, true],
  [{}, { send: { ...send, retryAt: 59 } }, false],
  [{}, { send: { ...send, delivery: "sending" } }, false],
  [{ send: { ...send, attemptsLeft: 4 } }, {}, false],
  [{ send: { ...send, delivery: "sending" } }, { send: { ...send, delivery: "unknown" } }, true],
])("from a state with %j to one with %j", (held, next, isForward) => {
  expect(erasureStateForward({ ...state, ...held }, { ...state, ...next })).toBe(isForward);
});

// Cleaning up moves from "local_pending" on to "complete", never back to "objects_pending", and
// its update time may not fall from 3 to 2.
test.each<[ErasureResult, ErasureResult, boolean]>([
  [open, gone, true],
  [gone, open, false],
  [open, { ...open, stage: "verify_phone" }, false],
  [open, { ...open, createdAt: 2 }, false],
  [gone, { ...gone, deletionState: "complete", updatedAt: 4 }, true],
  [gone, { ...gone, deletionState: "objects_pending", updatedAt: 4 }, false],
  [gone, { ...gone, deletionState: "complete", updatedAt: 2 }, false],
  [{ ...open, stage: "expired" }, { ...open, stage: "cancelled" }, false],
])("from result %j to %j", (held, next, isForward) => {
  expect(erasureResultForward(held, next)).toBe(isForward);
});

test("a receipt's secret is 32 bytes in the alphabet of addresses", () => {
  // The bytes run from 255 down to 38 without wrapping. The leading 255 makes the first six bits
  // 63, which gives "_", a character that plain base64 lacks.
  const bytes = Uint8Array.from({ length: 32 }, (_, index) => 255 - index * 7);
  expect(erasureSecret(bytes)).toBe(Buffer.from(bytes).toString("base64url"));
  expect(() => erasureSecret(bytes.slice(1))).toThrow("注销恢复凭据长度无效");
  expect(erasureReceipt(JSON.stringify(receipt))).toEqual(receipt);
  expect(() => erasureReceipt("{")).toThrow("原注销回执无法核验，请保留本机记录");
});
