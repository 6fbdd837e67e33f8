/*
 * Checks the two guards around a purchase: readCheckout, which decides whether a stored record can
 * be used, and checkCheckoutOrder, which compares an order with that record. Both work from one
 * valid checkout, and the refusal cases change it or its matching order a little at a time.
 */
import type { BillingOrder } from "./billingRecords";
import { checkCheckoutOrder, readCheckout } from "./checkout";

const quote = "a".repeat(64);
/**
 * The first test compares JSON text, so the keys must stand in the order of the schema in
 * checkout.ts.
 */
const checkout = {
  teamId: 7,
  requestId: "3f0c9a52-6a5e-4c1b-9d1f-0d4b0a3f6c11",
  productIds: ["points"],
  productQuotes: { points: quote },
  acceptedRules: true as const,
  expectedTotal: 1900,
};
const read = (change: object) => readCheckout(JSON.stringify({ ...checkout, ...change }), 7);
const unreadable = "本地订单回执无效，请先核对订单列表";

// teamId is moved to the end and a foreign field added; reading restores the order and drops the
// extra. The second half tries the limits: twenty products and a total of 0 are accepted.
test("a stored purchase comes back in the order in which it is sent", () => {
  const { teamId, ...rest } = checkout;
  const stored = JSON.stringify({ ...rest, teamId, from: "elsewhere" });
  expect(JSON.stringify(readCheckout(stored, 7))).toBe(JSON.stringify(checkout));
  const many = Array.from({ length: 20 }, (_, index) => `p${index}`);
  const productQuotes = Object.fromEntries(many.map((id) => [id, quote]));
  expect(read({ productIds: many, productQuotes, expectedTotal: 0 }).productIds).toHaveLength(20);
});

// "toString" exists on every plain object by inheritance, so that row passes only if quotes are
// looked up as own properties.
test.each([
  ["of another team", { teamId: 8 }],
  ["with a short id", { requestId: "3f0c9a52-6a5e-4" }],
  ["without products", { productIds: [] }],
  ["with a product twice", { productIds: ["points", "points"] }],
  ["without a quote", { productIds: ["points", "toString"] }],
  ["with a quote in capitals", { productQuotes: { points: "A".repeat(64) } }],
  ["without consent", { acceptedRules: false }],
  ["for half a fen", { expectedTotal: 0.5 }],
])("a stored purchase %s is refused", (_, change) => {
  expect(() => read(change)).toThrow(unreadable);
});

/**
 * Fits the checkout above: TR with 28 hex digits, the same 1900, and one "points" item.
 */
const order: BillingOrder = {
  id: `TR${"0a".repeat(14)}`,
  status: "pending",
  items: [{ id: "points", title: "普通算力", quantity: 1 }],
  amountFen: 1900,
  createdAt: 1,
  expiresAt: 2,
  codeUrl: "",
  fulfilledAt: null,
};
const [item] = order.items;

// The short number has 13 × 2 + 1 = 27 digits, one too few. For "none" the change is undefined,
// which makes the order itself undefined.
test.each([
  ["none", undefined],
  ["a short number", { id: `TR${"0a".repeat(13)}0` }],
  ["capitals in its number", { id: `TR${"0A".repeat(14)}` }],
  ["another sum", { amountFen: 1901 }],
  ["something more", { items: [...order.items, { id: "gift", title: "", quantity: 1 }] }],
  ["two of it", { items: [{ id: "points", title: "", quantity: 2 }] }],
  ["something else", { items: [{ ...item, id: "gift", title: "", quantity: 1 }] }],
])("an order with %s is not the one that was agreed to", (_, change) => {
  // The unchanged order must pass first, so that the refusal below can only come from the change.
  expect(() => checkCheckoutOrder(order, checkout)).not.toThrow();
  const other = change && { ...order, ...change };
  expect(() => checkCheckoutOrder(other, checkout)).toThrow("原订单商品或金额与确认内容不一致");
});
