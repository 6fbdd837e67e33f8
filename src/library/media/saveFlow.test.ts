import { startPhone } from "@/platform/testing/phone";
import { newService, newSession, openApp, signedInDevice } from "../testing/member";
import { uploadPicture } from "../testing/uploadPicture";

const service = newService();

async function start() {
  const device = signedInDevice(service, await newSession(service));
  startPhone(device);
  const member = await openApp();
  const { createSaveFlow } = await import("./saveFlow");
  const { changeForeground } = await import("@/platform/testing/foreground");
  const { recoverNativeCache } = await import("@/core/media/nativeCache");
  const file = await uploadPicture(device, member);
  const saving = createSaveFlow(member.accountId);
  const close = saving.open();
  return { device, file, saving, close, changeForeground, recoverNativeCache };
}

test("a file is handed to the phone once, under its own name, and no copy stays", async () => {
  const { device, file, saving } = await start();
  await Promise.all([saving.save(file, "photos"), saving.save(file, "photos")]);
  expect(saving.store.getState()).toMatchObject({ notice: "已添加到系统相册。", error: "" });
  expect([device.handedOver, device.files.size]).toEqual([["春.png"], 0]);
});

test("a file that was renamed without its ending gets it back, or the album would refuse it", async () => {
  const { device, file, saving } = await start();
  await saving.save({ ...file, name: "春 v1.0" }, "photos");
  expect(device.handedOver).toEqual(["春 v1.0.png"]);
});

test("a shared file stays for an hour, for the app that got it to read", async () => {
  const { device, file, saving, recoverNativeCache } = await start();
  await saving.save({ ...file, name: "春/夏:秋.png" }, "share");
  expect(saving.store.getState()).toMatchObject({ notice: "已打开系统导出面板。", error: "" });
  const address = [...device.files.keys()].join();
  expect(decodeURIComponent(address.split("/").at(-1) ?? "")).toBe("春_夏_秋.png");
  await recoverNativeCache();
  expect(device.files.size).toBe(1);
  jest.advanceTimersByTime(3600_000);
  await recoverNativeCache();
  expect(device.files.size).toBe(0);
});

test("nothing is handed over behind the user's back", async () => {
  const { device, file, saving, close, changeForeground } = await start();
  await saving.save({ ...file, status: "pending" }, "share");
  expect(saving.store.getState().error).toBe("原文件尚未就绪");
  changeForeground(false);
  await saving.save(file, "share");
  expect(saving.store.getState().error).toBe("请回到应用后重新选择保存。");
  changeForeground(true);
  const left = saving.save(file, "share");
  close();
  await left;
  expect([device.handedOver, device.files.size]).toEqual([[], 0]);
});
