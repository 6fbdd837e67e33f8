import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

test("one paid operation at a time, with one task, cleared by its owner only", async () => {
  startPhone(createDevice(() => new Response("{}")));
  const { operationReceipts } = await import("./operationReceipts");
  const key = "tarvo.mobile.portrait-receipt.v1:a1:12";
  const receipts = operationReceipts(key, "写真", (text) => JSON.parse(text));
  const receipt = { requestId: "r1", quoteToken: "q1", form: { text: "猫" } };
  await receipts.create(receipt);
  expect(await receipts.create({ ...receipt, form: {} })).toEqual(receipt);
  const other = receipts.create({ ...receipt, quoteToken: "q2" });
  await expect(other).rejects.toThrow("已有写真操作待核对，请重新进入查看原记录");
  expect(await receipts.remember({ ...receipt, requestId: "r2" }, "t1")).toBeUndefined();
  expect(await receipts.remember(receipt, "t1")).toEqual({ ...receipt, id: "t1" });
  await expect(receipts.remember(receipt, "t2")).rejects.toThrow("原写真提交返回了不同任务");
  const clearing = receipts.clear({ ...receipt, requestId: "r2" });
  await expect(clearing).rejects.toThrow("写真回执已经更新");
  await receipts.clear(receipt);
  expect(await receipts.read()).toBeUndefined();
});
