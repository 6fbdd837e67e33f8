/*
 * Erases an account on a simulated phone while one of its downloads is still at work, and that
 * work clears the session as it ends. The clean-up and the download both have to finish, and the
 * data of the other account has to survive.
 */
import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";

test("work that ends with a change of the session doesn't hold the clean-up up", async () => {
  const device = createDevice(() => new Response("{}"));
  startPhone(device);
  // These modules are imported after startPhone, so that they load with the simulated device in
  // place.
  const { nativeCache } = await import("@/core/media/nativeCache");
  const { clearSession } = await import("@/core/session/session");
  const { accountStorage } = await import("@/core/storage/accountStorage");
  const { phoneReceiptKey } = await import("@/core/storage/accountKeys");
  const { clearErasedAccountLocalData, recoverErasedAccountLocalData } = await import(
    "./erasedAccounts"
  );
  await accountStorage.setItem("tarvo.mobile.video-form.v1:ta1:1", "draft");
  device.secrets.set(phoneReceiptKey("ta1"), "{}");
  device.secrets.set(phoneReceiptKey("ta2"), "{}");
  const { id } = await nativeCache().reserveDownload("ta1", "mp4");
  const cancelling = new AbortController();
  const isCancelled = new Promise((resolve) => {
    cancelling.signal.addEventListener("abort", resolve);
  });
  const download = nativeCache().use(
    "ta1",
    id,
    async () => {
      // The work holds on until it is aborted and then clears the session, which puts the session
      // change in the middle of the clean-up.
      await isCancelled;
      await clearSession();
    },
    () => cancelling.abort(),
  );
  // Attached before the clean-up starts, so that the rejection is already handled when it comes.
  const ended = expect(download).rejects.toThrow("原账号已注销");
  await new Promise(setImmediate);
  await clearErasedAccountLocalData("ta1");
  await ended;
  await recoverErasedAccountLocalData();
  expect([...device.secrets.keys()]).toEqual([phoneReceiptKey("ta2")]);
  expect([...device.storage.values()].some((text) => text.includes("draft"))).toBe(false);
});
