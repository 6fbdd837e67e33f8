/*
 * Checks the receipt storage against a simulated device, whose key-value store the tests fill and
 * inspect directly. A new device is connected before each test, so nothing stored carries over.
 * The cases cover repeated and competing receipts, the older key, unreadable text, templates, and
 * writes whose answer leaves the outcome uncertain.
 */
import { createDevice, type Device } from "@/platform/testing/device";
import { connect } from "@/platform/testing/link";
import { imageReceiptScope, imageReceipts } from "./drawingReceipts";
import type { ImageReceipt } from "./drawingTask";

const { read, create, remember, clear } = imageReceipts;
const account = "ta10000001";
const teamId = 7;
const plain = imageReceiptScope(account, teamId);
const ofTemplate = imageReceiptScope(account, teamId, 95001);
const legacy = `tarvo.mobile.image-receipt.v1:${account}:${teamId}`;
const own = `${legacy}:drawing`;
const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const receipt: ImageReceipt = {
  teamId,
  requestId: "6f1c1f0e-3f52-4a57-9d0e-1f2a3b4c5d6e",
  quoteToken: "t",
  form: { modelId: "m1", prompt: "橘猫", styleId: 1057, proportionId: 1034, referenceMode: 2 },
};
/**
 * Differs from `receipt` only in the last character of the request id, which is enough to make it
 * another drawing.
 */
const other = { ...receipt, requestId: "6f1c1f0e-3f52-4a57-9d0e-1f2a3b4c5d6f" };

let device: Device;
beforeEach(() => {
  device = createDevice(() => new Response());
  connect(device);
});

test("one drawing is kept at a time, until its own receipt clears it", async () => {
  expect(await create(plain, receipt)).toEqual(receipt);
  expect(await create(plain, receipt)).toEqual(receipt);
  await expect(create(plain, other)).rejects.toThrow("该模板已有图片任务，请先核对原任务");
  expect(await remember(plain, receipt, id)).toEqual({ ...receipt, id });
  // The id noted just before stays: a second, different task id for the same receipt is refused.
  await expect(remember(plain, receipt, other.requestId)).rejects.toThrow("原图片提交回执已变化");
  await expect(clear(plain, other)).rejects.toThrow("原图片回执已经更新，请重新核对");
  expect([...device.storage.keys()]).toEqual([own]);
  await clear(plain, receipt);
  expect([await read(plain), device.storage.size]).toEqual([undefined, 0]);
});

test("a receipt of the first version is found, noted and cleared where it lies", async () => {
  device.storage.set(legacy, JSON.stringify(receipt));
  expect(await read(ofTemplate)).toBe(undefined);
  expect(await read(plain)).toEqual(receipt);
  await remember(plain, receipt, id);
  expect(JSON.parse(device.storage.get(legacy) ?? "")).toEqual({ ...receipt, id });
  // With a matching receipt under both keys there is no telling which one counts, so even a read
  // fails until one is gone.
  device.storage.set(own, JSON.stringify(other));
  await expect(read(plain)).rejects.toThrow("该模板有两条绘图回执待核对");
  device.storage.delete(own);
  await clear(plain, receipt);
  expect(device.storage.size).toBe(0);
});

test.each(["{}", "not json"])("what can't be read is never replaced: %s", async (text) => {
  device.storage.set(own, text);
  await expect(create(plain, receipt)).rejects.toThrow("原图片提交回执无效，已暂停新提交");
  expect(device.storage.get(own)).toBe(text);
});

test("a receipt lies where its template says", async () => {
  // The form names no template, so the scope of template 95001 refuses it.
  await expect(create(ofTemplate, receipt)).rejects.toThrow("图片报价与当前模板不一致");
  device.storage.set(`${legacy}:template-95001`, JSON.stringify(receipt));
  await expect(read(ofTemplate)).rejects.toThrow("绘图回执与当前模板不同");
});

test.each([
  ["lost", false],
  ["reply lost", true],
] as const)(
  "when the answer to a write is %s, what the device holds decides",
  async (kind, held) => {
    await create(plain, receipt);
    // The undisturbed run above serves to find the position of the write among the device's calls;
    // the second device then fails at that same position.
    const at = device.calls.findIndex(({ name }) => name === `write ${own}`);
    device = createDevice(() => new Response(), { at, kind });
    connect(device);
    const created = create(plain, receipt);
    await (held ? expect(created).resolves.toEqual(receipt) : expect(created).rejects.toThrow());
    expect(device.storage.has(own)).toBe(held);
  },
);
