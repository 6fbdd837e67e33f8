import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { picture } from "./testing/member";

const most = 10 * 1024 * 1024;

function pictureOf(size: number): Uint8Array<ArrayBuffer> {
  const content = new Uint8Array(size);
  content.set(picture());
  return content;
}

async function start(device = createDevice(() => new Response("{}"))) {
  startPhone(device);
  const { session } = await import("@/core/session/session");
  session.accountId = "acct7";
  const { chooseReferenceImage } = await import("./chooseReferenceImage");
  const { recoverNativeCache, eraseNativeCache } = await import("@/core/media/nativeCache");
  return { device, chooseReferenceImage, recoverNativeCache, eraseNativeCache };
}

async function choose(
  offers: { name: string; type: string; size?: number }[],
  source: "camera" | "library" = "library",
  limit?: number,
) {
  const { device, chooseReferenceImage } = await start();
  for (const { name, type, size = 100 } of offers) {
    device.offers.push({ name, type, content: pictureOf(size) });
  }
  return chooseReferenceImage(source, limit);
}

const png = { name: "春.png", type: "image/png" };
const wrong = "图片支持jpg/png格式，文件大小不超过10M";

test.each([
  [{ name: "春.HEIC", type: "image/jpeg" }, "春.jpg"],
  [{ name: "春.1.png", type: "image/png" }, "春.1.png"],
  [{ ...png, size: most }, "春.png"],
])("%o is taken", async (offer, name) => {
  const { assets } = await choose([offer]);
  expect(assets).toEqual([expect.objectContaining({ name, imageWidth: 64, imageHeight: 64 })]);
});

test.each([
  { ...png, size: most + 1 },
  { name: "春.heic", type: "image/heic" },
])("%o is refused, with all that was picked beside it", async (offer) => {
  await expect(choose([png, offer], "library", 3)).rejects.toThrow(wrong);
});

test("the camera gives one picture whatever the limit, and picking can be cancelled", async () => {
  expect((await choose([png, png], "camera", 3)).assets).toHaveLength(1);
  expect(await choose([])).toEqual({ canceled: true, assets: null });
});

test("a chosen picture stays for as long as the app runs, and no longer than its account", async () => {
  const { device, chooseReferenceImage, recoverNativeCache } = await start();
  const offer = { ...png, content: pictureOf(100) };
  device.offers.push(offer, { ...offer, type: "image/heic" }, offer);
  await chooseReferenceImage("library");
  await expect(chooseReferenceImage("library")).rejects.toThrow(wrong);
  await recoverNativeCache();
  expect(device.files.size).toBe(1);

  const next = await start(device);
  await next.recoverNativeCache();
  expect(device.files.size).toBe(0);
  await next.chooseReferenceImage("library");
  await next.eraseNativeCache("acct7");
  expect(device.files.size).toBe(0);
});
