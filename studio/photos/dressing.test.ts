import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { blank } from "../renderer/paint";
import { canPortray, drawPortrait } from "./portrait";
import { findAllFaces } from "./sight";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

test("whoever wears silk has their hair up, and their face stays one", async () => {
  const photo = paint(readBrief("女生 长发 裙 白色 花海 白天 写真", 3), 600, 800);
  const portrait = await drawPortrait({
    text: "女生 汉服 竹 清晨",
    layout: "picture",
    photo: photo.toBuffer("image/png"),
    seed: 1,
    width: 300,
    height: 400,
  });
  expect(findAllFaces(portrait)).toHaveLength(1);
});

test("on papers someone wears the suit of the example, and a shirt that closes around the neck", async () => {
  const photo = paint(readBrief("女生 长发 裙 白色 花海 白天 写真", 3), 600, 800);
  const portrait = await drawPortrait({
    text: "女生 西装 红底",
    layout: "card",
    photo: photo.toBuffer("image/png"),
    seed: 1,
    width: 300,
    height: 400,
  });
  const lightAt = (x: number, y: number) =>
    Math.max(...portrait.getContext("2d").getImageData(x, y, 1, 1).data.slice(0, 3));
  const [red = 0, green = 0] = portrait.getContext("2d").getImageData(8, 8, 1, 1).data;
  expect([red > 180, green < 60]).toEqual([true, true]);
  expect([lightAt(60, 392) < 90, lightAt(150, 380) > 180, lightAt(240, 392) < 90]).toEqual([
    true,
    true,
    true,
  ]);
});

test("a face that would be blurred is refused before it has a price", async () => {
  const photo = paint(readBrief("女生 棚拍 特写", 3), 150, 200).toBuffer("image/png");
  await expect(canPortray({ photo, layout: "card", text: "女生 西装 红底" })).rejects.toThrow(
    "太小",
  );
});

test.each([
  ["who wears dark glasses", "女生 墨镜 棚拍 特写", 0, "墨镜"],
  ["whose head leans", "女生 棚拍 特写", 0.4, "歪"],
  ["without colours", "女生 棚拍 特写", 0, "黑白"],
])("nobody %s gets a photo for papers", async (_who, look, lean, hint) => {
  const pen = blank(600, 800);
  if (hint === "黑白") pen.filter = "grayscale(1)";
  pen.translate(300, 400);
  pen.rotate(lean);
  pen.drawImage(paint(readBrief(look, 3), 900, 1200), -450, -600);
  const photo = pen.canvas.toBuffer("image/png");
  await expect(canPortray({ photo, layout: "card", text: "女生 西装 红底" })).rejects.toThrow(hint);
});

test("whom the clothes of an example don't fit stays in their own, where it allows that", async () => {
  const pen = blank(600, 800);
  pen.fillStyle = "#dde";
  pen.fillRect(0, 0, 600, 800);
  pen.translate(300, 400);
  pen.rotate(0.4);
  pen.drawImage(paint(readBrief("女生 棚拍 写真", 3), 900, 1200), -450, -600);
  const photo = pen.canvas.toBuffer("image/png");
  const wish = { photo, layout: "petals", text: "姑娘 汉服 樱花 黄昏" } as const;
  await expect(canPortray(wish)).rejects.toThrow("歪");
  await expect(canPortray({ ...wish, keepsClothes: true })).resolves.toBe(true);
});

test("examples with pets take pets, and nobody else", async () => {
  const [cat, woman] = ["橘猫 棚拍 特写", "女生 棚拍 特写"].map((text) =>
    paint(readBrief(text, 3), 450, 600).toBuffer("image/png"),
  ) as [Buffer, Buffer];
  const [forCats, forWomen] = ["猫 铃铛 花园 白天", "女生 西装 红底"] as const;
  const layout = "picture";
  await expect(canPortray({ photo: cat, layout, text: forCats })).resolves.toBe(true);
  await expect(canPortray({ photo: woman, layout, text: forCats })).rejects.toThrow("宠物");
  await expect(canPortray({ photo: cat, layout, text: forWomen })).rejects.toThrow("正脸");
  // It wears a scarf in place of the pullover.
  await expect(canPortray({ photo: cat, layout, text: "橘猫 毛衣 室内" })).resolves.toBe(true);
});
