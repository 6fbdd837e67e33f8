/*
 * Checks the readers of quotes, receipts, call states and tickets. Each part starts from a good
 * record and changes one field at a time, often to a value just past a limit, so a refusal points
 * to that field.
 */
import {
  readRealtimeQuote,
  readRealtimeReceipt,
  readRealtimeTask,
  readRealtimeTicket,
} from "./callTask";

const id = "11111111-1111-4111-8111-111111111111";
const callId = "22222222-2222-4222-8222-222222222222";
const model = "qwen-audio-3.1-realtime-plus";
const owner = { accountId: "lin", teamId: 7 };

/**
 * The reader doesn't name `discount`, yet it must survive: a quote is passed on with its extra
 * fields.
 */
const quote = {
  ...{ ...owner, model, region: "cn-beijing", points: 12.345, bucket: "basic" },
  ...{ kind: "reservation-budget", maximumSessionSeconds: 300, expiresAt: 9 },
  ...{ quoteToken: "q", message: "", discount: 1 },
};

test("a quote stays as it came", () => {
  expect(readRealtimeQuote(quote, "lin", 7)).toEqual(quote);
});

// 12.3456 has a fourth decimal, 0.5 is below the smallest budget of 1, and 10,000.001 is just
// above the largest.
test.each([
  { points: 12.3456 },
  { points: 0.5 },
  { points: 10_000.001 },
  { region: "us-east-1" },
  { message: undefined },
  { teamId: "7" },
  { maximumSessionSeconds: 600 },
])("a quote with %j is refused", (change) => {
  expect(() => readRealtimeQuote({ ...quote, ...change }, "lin", 7)).toThrow(
    "实时语音原账号、预算或模型报价不一致",
  );
});

const stored = { ...owner, requestId: id, quoteToken: "q", model, points: 30 };
const receipt = readRealtimeReceipt(JSON.stringify({ ...stored, old: 1 }), "lin", 7);

// Compared as text because `toEqual` ignores the order of fields. The unnamed `old` is dropped on
// the way.
test("a receipt is rebuilt in its own order", () => {
  expect(JSON.stringify(receipt)).toBe(JSON.stringify(stored));
});

// `id` may be missing, as in `stored`, but not empty or null. `replace` changes just the first
// digit, to a capital A.
test.each([
  "{",
  JSON.stringify({ ...stored, id: "" }),
  JSON.stringify({ ...stored, id: null }),
  JSON.stringify({ ...stored, requestId: id.replace("1", "A") }),
  JSON.stringify({ ...stored, accountId: "zhou" }),
])("the receipt %s is refused", (text) => {
  expect(() => readRealtimeReceipt(text, "lin", 7)).toThrow("原实时语音回执归属或预算无效");
});

/**
 * The 30 reserved points match the receipt, as they must in each reply.
 */
const accepted = {
  ...{ ...owner, requestId: id, callId, state: "accepted", bucket: "basic", reservedPoints: 30 },
  ...{ points: 0, settlementStatus: "reserved", message: "", createdAt: 1, updatedAt: 5 },
};
const ended = { ...accepted, state: "ended", settlementStatus: "settled", updatedAt: 8 };
const fields = "原通话编号、预算或结算回执不同";
const settlement = "原通话终态与退款结算不一致";

// 30.001 exceeds the reserved 30, and an update at 0 would precede the creation at 1. The
// settlement cases have valid fields that contradict each other.
test.each([
  [{ points: 30.001 }, fields],
  [{ updatedAt: 0 }, fields],
  [{ message: "长".repeat(2001) }, fields],
  [{ state: "ended", settlementStatus: "review" }, settlement],
  [{ state: "cancelled", settlementStatus: "settled" }, settlement],
  [{ callId: id }, "原通话受理编号已变化"],
])("a call with %j is refused", (change, message) => {
  const known = readRealtimeTask(accepted, receipt);
  // An empty message is left out altogether, not kept as an empty text.
  expect(known).not.toHaveProperty("message");
  expect(() => readRealtimeTask({ ...accepted, ...change }, receipt, known)).toThrow(message);
});

test("a call that has ended stays so, and an older reply changes nothing", () => {
  const over = readRealtimeTask(ended, receipt, readRealtimeTask(accepted, receipt));
  expect(over.state).toBe("ended");
  // At 9 this is newer than the end at 8, and still can't take it back. The accepted state from 5
  // is simply older. `toBe` demands the known object itself.
  const review = { ...accepted, state: "review", updatedAt: 9 };
  expect(readRealtimeTask(review, receipt, over)).toBe(over);
  expect(readRealtimeTask(accepted, receipt, over)).toBe(over);
});

/**
 * Ten times four characters plus three make the 43 that a ticket needs; the case with a further
 * "d" has 44.
 */
const protocols = ["tarvo-realtime-v1", `ticket-${"a_-9".repeat(10)}abc`];
const ticket = {
  ...{ ...owner, requestId: id, path: "/api/account/mobile/realtime/stream" },
  ...{ expiresAt: 31_100, protocols },
};

// With the service's time at 100, a ticket may run out at 31,100 at the latest. One millisecond
// more is too long, and 100 itself is already over.
test.each([
  [{}, true],
  [{ expiresAt: 100 }, false],
  [{ expiresAt: 31_101 }, false],
  [{ protocols: [protocols[0], `${protocols[1]}d`] }, false],
  [{ protocols: [...protocols, "more"] }, false],
  [{ path: "/api/account/mobile/realtime/other" }, false],
])("whether a ticket with %j opens a call: %s", (change, isGood) => {
  const read = () => readRealtimeTicket({ ...ticket, ...change }, receipt, 100);
  if (isGood) expect(read()).toEqual({ path: ticket.path, protocols });
  else expect(read).toThrow("原通话短时连接凭证无效");
});
