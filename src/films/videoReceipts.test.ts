/*
 * Runs the receipt storage on a simulated phone: a pending film blocks another, an old receipt
 * moves to its tool's key, and a film left in history can still be traced to its request.
 */
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { ids, teamId, videoInput, videoTask } from "./testing/videoFixtures";
import type { VideoReceipt } from "./videoReceipt";

/**
 * It has no form, which fits a scope without a template: both template ids are undefined.
 */
const receipt: VideoReceipt = {
  teamId,
  requestId: ids.request,
  quoteToken: "token",
  profileId: 302,
  binding: videoInput,
};
/**
 * Written out in full, so that a change to the key format shows up here.
 */
const oldKey = "tarvo.mobile.video-receipt.v1:me:7";

/**
 * The modules are imported after startPhone, so that the simulated device is in place before they
 * are used.
 */
async function start() {
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  const { createVideoReceiptStorage } = await import("./videoReceipts");
  const { videoFormReceiptScope } = await import("./videoReceiptScope");
  const videoReceipts = createVideoReceiptStorage(() => ({}));
  const { localVideoOriginLookup } = await import("./localVideoOrigins");
  const scopeOf = (profileId: number) => videoFormReceiptScope("me", teamId, profileId);
  return { device, videoReceipts, localVideoOriginLookup, scopeOf, scope: scopeOf(302) };
}

test("another film is refused while one is pending", async () => {
  const { videoReceipts, scope } = await start();
  await videoReceipts.create(scope, receipt);
  // Creating the same receipt again is no conflict and gives back the stored one.
  expect(await videoReceipts.create(scope, receipt)).toEqual(receipt);
  const other = { ...receipt, requestId: ids.otherRequest };
  await expect(videoReceipts.create(scope, other)).rejects.toThrow("当前入口已有视频任务");
  await expect(videoReceipts.clear(scope, ids.otherRequest)).rejects.toThrow("回执已经更新");
  await videoReceipts.clear(scope, ids.request);
  expect(await videoReceipts.read(scope)).toBeUndefined();
});

test("a receipt of the oldest kind moves to its tool once, and never comes back", async () => {
  const { device, videoReceipts, scope, scopeOf } = await start();
  const old = JSON.stringify(receipt);
  device.storage.set(oldKey, old);
  // Another tool finds nothing and leaves the old receipt where it is.
  expect(await videoReceipts.read(scopeOf(405))).toBeUndefined();
  expect(await videoReceipts.read(scope)).toEqual(receipt);
  expect(device.storage.has(oldKey)).toBe(false);
  await videoReceipts.clear(scope, ids.request);
  // The old text returns as if it had never been removed, but the marker from the move keeps it
  // from being taken up again.
  device.storage.set(oldKey, old);
  expect(await videoReceipts.read(scope)).toBeUndefined();
});

test("a film that is still being made can be left, and its request found again", async () => {
  const { videoReceipts, localVideoOriginLookup, scope } = await start();
  await videoReceipts.create(scope, receipt);
  await videoReceipts.remember(scope, receipt, ids.task);
  const task = { ...videoTask, input: videoInput };
  const failed = videoReceipts.leaveInHistory(scope, task, () => Promise.reject(new Error("满了")));
  // The failure comes after the origin is noted and before the receipt is removed, so the receipt
  // is still there and a second attempt succeeds.
  await expect(failed).rejects.toThrow("满了");
  expect(await videoReceipts.read(scope)).toMatchObject({ id: ids.task });
  await videoReceipts.leaveInHistory(scope, task);
  expect(await videoReceipts.read(scope)).toBeUndefined();
  // The stored list holds only request and film ids; 302 is taken from the key it lies under.
  const origin = await localVideoOriginLookup("me", teamId)(ids.task);
  expect(origin).toEqual({ id: ids.task, requestId: ids.request, teamId, profileId: 302 });
});
