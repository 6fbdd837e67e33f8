import { createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "../easel";

const easel = createEasel(3);
afterAll(() => easel.close());

const size = { width: 300, height: 400 };
const paint = (text: string) => easel.draw({ kind: "picture", text, seed: 7, ...size });
const train = (photo: Uint8Array, strength: number) =>
  easel.draw({ kind: "train", photo, isWoman: false, strength });

async function dotsOf(file: Buffer, top: number, high: number) {
  const pen = createCanvas(size.width, size.height).getContext("2d");
  pen.drawImage(await loadImage(file), 0, 0);
  return pen.getImageData(0, top, size.width, high).data;
}

/** How far two pictures are apart on average, within some of their rows. */
async function change(one: Buffer, other: Buffer, top: number, high: number) {
  const [old, fresh] = await Promise.all([dotsOf(one, top, high), dotsOf(other, top, high)]);
  return old.reduce((sum, value, at) => sum + Math.abs(value - fresh[at]!), 0) / old.length;
}

test("a body gets stronger as wished, and the head stays as it was", async () => {
  const photo = await paint("小伙 运动背心 棚拍 半身");
  const [some, much] = await Promise.all([train(photo, 0.25), train(photo, 1)]);
  const [ofHead, ofBody] = [await change(photo, much, 0, 120), await change(photo, much, 140, 160)];
  expect(ofHead).toBeLessThan(1.5);
  expect(ofBody).toBeGreaterThan(5 * ofHead);
  expect(ofBody).toBeGreaterThan(2 * (await change(photo, some, 140, 160)));
});

test("who was cut out trains on white", async () => {
  const photo = await paint("小伙 运动背心 棚拍 半身");
  const cut = await easel.draw({ kind: "retouch", photo, change: { kind: "cutout" } });
  expect(Math.min(...(await dotsOf(await train(cut, 0.5), 0, 1)))).toBeGreaterThan(240);
});

test("a photo without anyone on it is refused in words for the user, also before it has a price", async () => {
  const photo = await paint("香水新品 棚拍");
  const nobody = "照片中没有找到清晰的人物，请换一张能看清身体的照片";
  await expect(train(photo, 1)).rejects.toThrow(nobody);
  await expect(easel.draw({ kind: "trainable", photo })).rejects.toThrow(nobody);
  await expect(
    easel.draw({ kind: "portrayable", photo, layout: "picture", text: "女生" }),
  ).rejects.toThrow("没有看到清晰的正脸");
});
