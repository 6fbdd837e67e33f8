import { createDevice } from "@/platform/testing/device";
import { startPhone } from "@/platform/testing/phone";
import { picture } from "./testing/member";

const most = 10 * 1024 * 1024;

function pictureOf(size: number): Uint8Array<ArrayBuffer> {
  const content = new Uint8Array(size);
  content.set(picture());
  return content;
}

async function choose(
  offers: { name: string; type: string; size?: number }[],
  source: "camera" | "library" = "library",
  limit?: number,
) {
  const device = createDevice(() => new Response("{}"));
  for (const { name, type, size = 100 } of offers) {
    device.offers.push({ name, type, content: pictureOf(size) });
  }
  startPhone(device);
  const { chooseReferenceImage } = await import("./chooseReferenceImage");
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
  expect(assets).toEqual([expect.objectContaining({ name, imageWidth: 1, imageHeight: 1 })]);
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
