/*
 * Checks the receipt store against an entry held in memory: which steps it accepts in which order,
 * and that it notices a write that did not last. One receipt is taken from creation through
 * sending and closing to removal, with a refused step tried at each point.
 */
import { createErasureReceiptStore } from "./erasureReceipts";
import type { ErasureReceipt, ErasureResult } from "./erasureRecords";

const requestId = "3c4d9f1e-8a5b-4c7d-9e2f-1a2b3c4d5e6f";
const sendId = "4d5e0a2f-9b6c-4d8e-8f30-2b3c4d5e6f70";
const receipt: ErasureReceipt = {
  version: 1,
  accountId: "ta1",
  requestId,
  secret: "s".repeat(43),
  snapshot: "a".repeat(64),
  policyVersion: "2026-12-01",
  action: "review",
};
/**
 * Differs in the secret alone, so the refusals show that a matching request id is not enough.
 */
const other = { ...receipt, secret: "t".repeat(43) };
const changed = "本机原注销回执已变化，请重新核对";
const ended = (stage: "cancelled" | "confirm"): ErasureResult => ({
  requestId,
  stage,
  createdAt: 1,
});

/**
 * Save decides what is really kept; returning null stands for a write that is lost without an
 * error.
 */
function newStore(save = (text: string | null) => text) {
  let stored: string | null = null;
  return createErasureReceiptStore({
    get: async () => stored,
    set: async (text) => {
      stored = save(text);
    },
    remove: async () => {
      stored = null;
    },
  });
}

test("a receipt only moves on, until its end is known", async () => {
  const store = newStore();
  await expect(store.action(receipt, "confirm")).rejects.toThrow(changed);
  await expect(store.create({ ...receipt, action: "confirm" })).rejects.toThrow("初始注销回执");
  await store.create(receipt);
  await expect(store.create(other)).rejects.toThrow("本机已有注销结果待核对，请先查看原回执");
  // Given in capitals, yet read back below in small letters.
  await store.send(receipt, sendId.toUpperCase());
  await expect(store.send(receipt, requestId)).rejects.toThrow("不能更换编号");
  // Acknowledging another id leaves the pending one in place.
  await store.acknowledgeSend(receipt, requestId);
  expect((await store.read())?.sendRequestId).toBe(sendId);
  await store.acknowledgeSend(receipt, sendId);
  await store.action(receipt, "cancel");
  await expect(store.action(receipt, "confirm")).rejects.toThrow("原注销操作已进入后续步骤");
  await expect(store.send(receipt, sendId)).rejects.toThrow("不能重新发短信");
  // Creating it again returns the stored copy, which has moved on to cancel, not the caller's.
  expect(await store.create(receipt)).toEqual({ ...receipt, action: "cancel" });
  await expect(store.clear(receipt, ended("confirm"))).rejects.toThrow("请保留恢复回执");
  await expect(store.clear(other, ended("cancelled"))).rejects.toThrow("不能被旧结果移除");
  await store.clear(receipt, ended("cancelled"));
  // Removing twice is fine: nothing is left to remove.
  await store.clear(receipt, ended("cancelled"));
  expect(await store.read()).toBeNull();
});

test("a receipt that was not really saved stops the step", async () => {
  const store = newStore(() => null);
  await expect(store.create(receipt)).rejects.toThrow("无法确认注销回执已安全保存，尚未发起新操作");
});
