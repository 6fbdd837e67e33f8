import { readScriptReceipt } from "./scriptTask";

const requestId = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const owner = { teamId: 7, profileId: 405 };
const cost = { model: "qwen-plus", topic: "外卖员的秘密", points: 2, bucket: "basic" };
const quote = { ...owner, ...cost, pricingVersion: "1", expiresAt: 1, quoteToken: "q" };
const receipt = { ...owner, requestId, quote };
const read = (change: object) => readScriptReceipt(JSON.stringify({ ...receipt, ...change }), 7);

test("what the phone has stored of a script is read as it was written", () => {
  expect(JSON.stringify(read({}))).toBe(JSON.stringify(receipt));
});

const otherOwner = "原文案不属于当前团队或功能";

test.each<[object, string]>([
  [{ teamId: 8, requestId: "" }, otherOwner],
  [{ requestId: requestId.toUpperCase() }, "原文案请求编号无效"],
  [{ requestId: undefined }, "原文案请求编号无效"],
  [{ templateId: 1 }, "原文案回执不属于当前模板"],
  [{ quote: { ...quote, teamId: 8 } }, otherOwner],
  [{ quote: { ...quote, topic: " 外卖员的秘密" } }, "文案报价与本次输入不一致"],
])("a receipt with %j is refused: %s", (change, message) => {
  expect(() => read(change)).toThrow(message);
});
