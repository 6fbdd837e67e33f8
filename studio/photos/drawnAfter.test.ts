import { createCanvas, loadImage } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { drawAfter, isDrawable } from "./drawnAfter";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

const photoOf = (text: string) =>
  loadImage(paint(readBrief(text, 3), 450, 600).toBuffer("image/png"));

test.each([
  ["画成动漫头像，背景换成海边，发型别变", true],
  ["穿上汉服站在竹林里，送给我妈当生日礼物", true],
  ["她在弹钢琴的油画", "「弹钢琴」"],
  ["画成漫画，怀里抱着一只橘猫", "「怀里抱着一只橘猫」"],
  ["画成油画，上面写着“生日快乐”", "生日快乐"],
])("of somebody on a photo “%s” is drawn whole or refused by name", async (wish, outcome) => {
  const photo = await photoOf("女生 长发 裙 棚拍 写真");
  const ask = () => isDrawable(photo, wish);
  if (outcome === true) expect(ask()).toBe(true);
  else expect(ask).toThrow(String(outcome));
});

test("a photo of a thing is drawn as it is, and lends its colours to everything else", async () => {
  const photo = await photoOf("一个红苹果");
  expect(isDrawable(photo, "画成水彩画")).toBe(true);
  expect(isDrawable(photo, "海边的一座灯塔")).toBe(false);
});

test("whoever is on a photo stands before the wall that words name", async () => {
  const photo = await photoOf("女生 长发 裙 棚拍 写真");
  const wish = { text: "卡通头像，蓝色背景", seed: 1, width: 300, height: 400 };
  const drawing = createCanvas(300, 400);
  const pen = drawing.getContext("2d");
  pen.drawImage(drawAfter(photo, { ...wish, look: "clear" }), 0, 0);
  const toneAt = (x: number, y: number) => [...pen.getImageData(x, y, 1, 1).data];
  const [wall, cheek] = [toneAt(12, 40), toneAt(150, 185)];
  expect(wall[2]! - wall[0]!).toBeGreaterThan(30);
  expect(cheek[0]! - cheek[2]!).toBeGreaterThan(20);
});

test("a thing that is wider than the drawing is seen from end to end", async () => {
  const photo = createCanvas(600, 200);
  const brush = photo.getContext("2d");
  brush.fillStyle = "#c22";
  brush.fillRect(30, 60, 540, 80);
  const wish = { text: "画成水彩画", seed: 1, width: 300, height: 400, look: "clear" } as const;
  const image = await loadImage(photo.toBuffer("image/png"));
  const drawing = drawAfter(image, wish).getContext("2d");
  const greenAt = (x: number) => drawing.getImageData(x, 200, 1, 1).data[1]!;
  expect([5, 25, 275, 295].map((x) => greenAt(x) > 150)).toEqual([true, false, false, true]);
});
