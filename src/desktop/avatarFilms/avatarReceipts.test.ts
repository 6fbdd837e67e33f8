/*
 * Checks who may replace or clear the one stored request, and that a refused one leaves nothing
 * behind. Each test opens a new device, saves through the module and reads the id back through it.
 */
import { randomUUID } from "node:crypto";
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import type { AvatarRequest } from "./avatarRecords";

/**
 * The key that `avatarReceipts` builds for account "a" and team 1.
 */
const key = "tarvo.mobile.avatar-composition.v1:a:1";
const newRequest = (): AvatarRequest => ({
  teamId: 1,
  requestId: randomUUID(),
  action: "catalogue",
});
const [first, second, third] = [newRequest(), newRequest(), newRequest()];

async function open() {
  startPhone(createDevice(() => new Response("{}")));
  const receipts = await import("./avatarReceipts");
  const stored = async () => (await receipts.readAvatarReceipt(key, 1)).record?.requestId;
  return { ...receipts, stored };
}

test("only the request that is known makes room for another", async () => {
  const { saveAvatarReceipt, clearAvatarReceipt, stored } = await open();
  const changed = "原分身操作已变化，请重新进入核对";
  // Nothing is stored yet, so a caller that names a request to replace is behind the times.
  await expect(saveAvatarReceipt(key, first, second.requestId)).rejects.toThrow(
    "原分身记录已关闭，请重新进入核对",
  );
  await saveAvatarReceipt(key, first);
  await expect(saveAvatarReceipt(key, second)).rejects.toThrow(changed);
  // Both name the first request. Once the second has taken its place, the third finds another id
  // than the one it names.
  const [taken, late] = await Promise.allSettled([
    saveAvatarReceipt(key, second, first.requestId),
    saveAvatarReceipt(key, third, first.requestId),
  ]);
  expect(taken.status).toBe("fulfilled");
  expect(late).toMatchObject({ reason: new Error(changed) });
  await expect(clearAvatarReceipt(key, first)).rejects.toThrow("原分身记录已变化，请重新进入核对");
  expect(await stored()).toBe(second.requestId);
  await clearAvatarReceipt(key, second);
  // Clearing what is already gone passes.
  await clearAvatarReceipt(key, second);
  expect(await stored()).toBe(undefined);
});

test("what can't be read again is never stored", async () => {
  const { saveAvatarReceipt, stored } = await open();
  // One character more than the 180 that a project id may have.
  const wrong: AvatarRequest = { ...first, projectId: "长".repeat(181) };
  await expect(saveAvatarReceipt(key, wrong)).rejects.toThrow("原分身方案记录无效");
  expect(await stored()).toBe(undefined);
});
