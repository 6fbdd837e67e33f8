import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { drawModel } from "../fashion/model";
import { openPhoto } from "../photos/openPhoto";
import { findFace } from "../photos/sight";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { blank, boxes, copyOf, meanOf, type Pen } from "../renderer/paint";
import type { ActName } from "./acts";
import { canPerform } from "./canPerform";
import { momentOf } from "./performance";
import { createScene, type Scene } from "./scene";
import { tricks } from "./tricks/tricks";

beforeAll(openTestEyes);

const photoOf = (...shown: string[]) => {
  const canvas = createCanvas(360 * shown.length, 480);
  const pen = canvas.getContext("2d");
  shown.forEach((text, at) => {
    pen.drawImage(paint(readBrief(text, 3), 360, 480), 360 * at, 0);
  });
  return canvas.toBuffer("image/png");
};

const order = (act: ActName, ...shown: string[]) => ({
  act,
  text: "女生 卫衣 室内 全身",
  seed: 5,
  seconds: 4,
  width: 240,
  height: 320,
  photos: [photoOf(...shown)],
});

test("who shows half of their body dances where the photo was taken", async () => {
  const shown = { ...order("sway", "女生 裙 红色 半身"), way: 0 };
  const photo = copyOf(await openPhoto(shown.photos[0]!), 320);
  const moments = await Promise.all([0.5, 1.5].map((second) => momentOf(shown, second)));
  const [first, later] = moments.map((moment) => findFace(moment)!.eyes[0]);
  expect(Math.abs(first! - later!)).toBeGreaterThan(5);
  // Another place is farther than 40.
  for (const moment of moments) expect(farness(moment, photo)).toBeLessThan(38);
});

/** How much redder than blue the middle of a film is, so far down. */
function rednessAt(picture: Canvas, y: number): number {
  const [red, , blue] = meanOf(picture, 100, y - 6, 40, 6);
  return red - blue;
}

test("a pet dances with its own body", async () => {
  const shown = order("march", "橘猫 白天 室内 全身");
  const moments = await Promise.all([0.5, 1].map((second) => momentOf(shown, second)));
  // It is orange from its ears down to its paws.
  for (const moment of moments)
    for (const y of [110, 250]) expect(rednessAt(moment, y)).toBeGreaterThan(0.05);
  expect(farness(moments[0]!, moments[1]!)).toBeGreaterThan(1);
});

test("who was cut out is filmed on white", async () => {
  const { photos, ...shown } = order("squeeze", "女生 特写");
  const pen = createCanvas(360, 480).getContext("2d");
  pen.ellipse(180, 260, 130, 220, 0, 0, 2 * Math.PI);
  pen.clip();
  pen.drawImage(await openPhoto(photos[0]!), 0, 0);
  const moment = await momentOf({ ...shown, photos: [pen.canvas.toBuffer("image/png")] }, 2);
  for (const light of meanOf(moment, 0, 310, 10, 10)) expect(light).toBeGreaterThan(0.9);
});

test("a dance shows what its title tells of, and can be danced in other ways", async () => {
  const shown = { ...order("sway", "女生 裙 红色 半身"), way: 1 };
  const plain = await momentOf(shown, 3);
  for (const change of [{ title: "新年红包舞" }, { way: 2 }])
    expect(farness(await momentOf({ ...shown, ...change }, 3), plain)).toBeGreaterThan(0.5);
});

test("hands that aren't seen dance no dance of hands", async () => {
  const shown = { ...order("hearts", "小伙 特写"), title: "比心舞" };
  await expect(canPerform(shown)).rejects.toThrow("双手自然垂在身体两侧");
});

test("both hands of a model can dance, unless one is in a pocket or lies on the body", async () => {
  const model = drawModel({
    text: "年轻女子，长发，彩色连衣裙，影棚",
    seed: 22,
    width: 768,
    height: 1024,
  });
  const shown = { ...order("hearts", "小伙 特写"), title: "比心舞" };
  const danceWith = (cover: (pen: Pen) => void) => {
    const photo = copyOf(model);
    cover(photo.getContext("2d"));
    return canPerform({ ...shown, photos: [photo.toBuffer("image/png")] });
  };
  expect(await danceWith(() => {})).toBe(true);
  const pocket = (pen: Pen) => boxes(pen, "#1c2a4a")`480 545 70 90`;
  const skirt = (pen: Pen) => boxes(pen, "#c96f36")`440 370 62 260`;
  for (const cover of [pocket, skirt])
    await expect(danceWith(cover)).rejects.toThrow("双手自然垂在身体两侧");
});

/** How far two pictures are apart, from 0 to 255. */
function farness(one: Canvas, other: Canvas): number {
  const [first, second] = [one, other].map((picture) => copyOf(picture, 60).data());
  return first!.reduce((sum, value, at) => sum + Math.abs(value - second![at]!), 0) / first!.length;
}

describe("effects", () => {
  const size = { width: 240, height: 320, seconds: 6 };
  let scene: Scene;
  beforeAll(() => {
    scene = createScene(paint(readBrief("女生 室内 特写", 3), size.width, size.height), size);
  });

  test.each(Object.entries(tricks))("%s begins as the photo is, and changes it", (_, { play }) => {
    const pen = blank(size.width, size.height);
    const show = play(scene);
    show(pen, 0);
    const before = farness(pen.canvas, scene.photo);
    show(pen, 7);
    expect(before).toBeLessThan(4);
    expect(farness(pen.canvas, scene.photo)).toBeGreaterThan(before + 4);
  });
});

const person = "小伙 特写",
  /** Nothing shines in its eyes, as on most photos. */
  pet = "橘猫 室内 夜 特写",
  noFace = "照片里没有看到清晰的正脸";

test.each<[ActName, string[], string]>([
  ["hop", [person], ""],
  ["together", [pet], "宠物没法牵手"],
  ["sing", [person], ""],
  ["hop", ["雪山"], noFace],
  ["sing", ["咖啡"], noFace],
  ["grimace", ["草原"], noFace],
  ["hop", [pet], ""],
  ["sing", [pet], ""],
  ["muscles", [pet], ""],
  ["hop", ["女生 棚拍 特写", "小伙 棚拍 特写"], "请换一张单人照片"],
])("whether the photo can %s: %s", async (act, shown, refusal) => {
  const answer = canPerform(order(act, ...shown));
  if (refusal !== "") await expect(answer).rejects.toThrow(refusal);
  else expect(await answer).toBe(true);
});
