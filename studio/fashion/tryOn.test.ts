/*
 * Dresses models through tryOn and judges the result by single dots of the picture, while canWear
 * is asked for its refusals. Garments are drawn flat and encoded first, so that they also come in
 * as photos do. Models take three ways: a described one is drawn as a mannequin, a photo that
 * carries its recipe is painted again, and one without a recipe is itself dressed. Colours are
 * mostly compared by the gap between two channels, which leaves room for light and folds.
 */
import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { drawGarments } from "./flat";
import { drawMannequin } from "./mannequin";
import { drawModel } from "./model";
import { withRecipe } from "./recipe";
import type { Garment } from "./sewing/cloth";
import { canWear, tryOn } from "./tryOn";

beforeAll(openTestEyes);

/**
 * Places such as 150, 110 for the chest are dots of a picture of this size, so another size would
 * move them off what they test. The photos of 450 by 600 have the same shape, 1.5 times as large.
 */
const size = { width: 300, height: 400 };
const model = { text: "年轻男士，白色T恤，黑色长裤，影棚", seed: 5, ...size };
/**
 * Flat, this colour has 208 of red and 32 of green and blue, a gap of 176; the tests ask for more
 * than 80, so shaded cloth still passes.
 */
const red: Garment = { kind: "top", neck: "round", sleeve: 0.32, length: 64, colour: "#d02020" };
const photoOf = async (garments: Garment[]) =>
  drawGarments({ garments, width: 450, height: 600 }).encode("png");

/** Red, green and blue at a place, 0 to 255. */
const toneAt = (picture: Awaited<ReturnType<typeof tryOn>>, x: number, y: number) => [
  ...picture.getContext("2d").getImageData(x, y, 1, 1).data.subarray(0, 3),
];

test("a model of the catalog is the mannequin that wears the clothes, from a photo or not", async () => {
  // The first wears its own clothes and is what the others are held against. The same top then
  // comes once as measures to be sewn, and once as a photo in which it has to be found.
  const [first, ...others] = [
    drawMannequin(model),
    await tryOn({ model, clothes: [[red]], kept: [] }),
    await tryOn({ model, clothes: [{ photo: await photoOf([red]) }], kept: [] }),
  ];
  for (const worn of others) {
    const chest = toneAt(worn, 150, 110);
    expect(chest[0]! - chest[1]!).toBeGreaterThan(80);
    // All else is where it was: the wall, their own trousers and no head.
    for (const [x, y] of [
      [5, 20],
      [125, 300],
      [150, 10],
    ] as const)
      expect(toneAt(worn, x, y)).toEqual(toneAt(first, x, y));
  }
});

test("both pieces of a photographed set are worn, also white cloth on light ground", async () => {
  // All three channels are high here, so little but shading parts this cloth from a light ground.
  // The model's own top is black in this test, or white on the chest would prove nothing.
  const white: Garment = { ...red, colour: "#f3efe6" };
  const shorts: Garment = { kind: "trousers", length: 50, hem: 13, colour: "#2050c0" };
  const photo = await photoOf([white, shorts]);
  const worn = await tryOn({
    model: { ...model, text: "年轻男士，黑色T恤，影棚" },
    clothes: [{ photo }],
    kept: [],
  });
  const [chest, leg] = [toneAt(worn, 150, 110), toneAt(worn, 130, 200)];
  expect(Math.min(...chest)).toBeGreaterThan(150);
  // The blue of the shorts is 192 and their red 32, so 160 shrinks to no less than 60 in the
  // shade.
  expect(leg[2]! - leg[0]!).toBeGreaterThan(60);
});

test("short shorts from a photo are worn as such, below the top that a model keeps on", async () => {
  const photo = await photoOf([{ kind: "trousers", length: 36, hem: 13, colour: "#d02020" }]);
  const worn = await tryOn({ model, clothes: [{ photo }], kept: ["top"] });
  // These shorts are 14 shorter than those of the set above, and are looked for higher up, at 180
  // instead of 200.
  const [chest, hip] = [toneAt(worn, 150, 110), toneAt(worn, 130, 180)];
  expect(chest[0]! - chest[1]!).toBeLessThan(40);
  expect(hip[0]! - hip[1]!).toBeGreaterThan(80);
});

test("whoever was painted before is dressed as exactly", async () => {
  const painted = await drawModel(model).encode("jpeg", 90);
  // With the recipe in the file, tryOn finds the model again and draws it anew in the red top,
  // instead of changing the dots of the photo.
  const photo = withRecipe(painted, model);
  expect((await loadImage(Buffer.from(photo))).width).toBe(size.width);
  const worn = await tryOn({ model: { photo }, clothes: [[red]], kept: [] });
  const chest = toneAt(worn, 150, 165);
  expect(chest[0]! - chest[1]!).toBeGreaterThan(80);
});

/** Someone from a photo of several, by the part of it that shows them. */
async function someoneFrom([left, top, width, height]: readonly [number, number, number, number]) {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const group = await loadImage(join(folder, "demo", "sample6.jpg"));
  const canvas = createCanvas(240, (240 * height * group.height) / (width * group.width));
  // The part becomes 240 dots wide and the whole group is scaled alike. With a left of 0.5 and a
  // width of 0.27 the group is about 889 wide and starts at −444, so the canvas cuts off whatever
  // lies outside the part.
  const size = 240 / (width * group.width);
  canvas
    .getContext("2d")
    .drawImage(
      group,
      -left * group.width * size,
      -top * group.height * size,
      group.width * size,
      group.height * size,
    );
  return canvas;
}

/** A photo of someone painted, which tells nothing of how they were. */
const photoWith = (top: string) =>
  drawModel({ text: `年轻男士，${top}，黑色长裤，影棚`, seed: 5, width: 450, height: 600 }).encode(
    "png",
  );

test("someone on a photo keeps their face and arms, and wears what was chosen where the old top was", async () => {
  const photo = await photoWith("蓝色T恤");
  const worn = await tryOn({ model: { photo }, clothes: [[red]], kept: [] });
  const before = createCanvas(450, 600);
  before.getContext("2d").drawImage(await loadImage(photo), 0, 0);
  // These dots lie outside the new top and must be equal to the last value, so nothing there may
  // be drawn again, not even in nearly the same colour.
  for (const [x, y] of [
    [222, 150],
    [150, 310],
    [222, 420],
  ] as const)
    expect(toneAt(worn, x, y)).toEqual(toneAt(before, x, y));
  for (const y of [230, 320]) {
    const chest = toneAt(worn, 222, y);
    // Red is held against blue, not green, because the old top was blue: wherever it still showed,
    // the gap would be below zero.
    expect(chest[0]! - chest[2]!).toBeGreaterThan(80);
  }
});

test("long sleeves on a photo can't become short ones: nobody knows the arms", async () => {
  const photo = await photoWith("绿色长袖T恤");
  // The red top has sleeves of 0.32, which would bare arms that the photo shows only under cloth.
  const wish = { model: { photo }, clothes: [[red]], kept: [] };
  await expect(canWear(wish)).rejects.toThrow("袖子");
});

test("below a short dress nobody on a photo keeps their trousers on", async () => {
  const dress: Garment = { ...red, kind: "dress", length: 90, hem: 38 };
  const wish = { model: { photo: await photoWith("蓝色T恤") }, clothes: [[dress]], kept: [] };
  await expect(canWear(wish)).rejects.toThrow("下身");
});

async function photoOfBall() {
  const ball = createCanvas(400, 400);
  const pen = ball.getContext("2d");
  pen.fillStyle = "#eee";
  pen.fillRect(0, 0, 400, 400);
  pen.fillStyle = "#2a60c0";
  // An angle of 7 is more than a full turn, so the circle closes.
  pen.arc(200, 200, 120, 0, 7);
  pen.fill();
  return ball.encode("png");
}

test("all that speaks against the photos is told at once, before there is a price", async () => {
  const photo = await (await someoneFrom([0.5, 0.03, 0.27, 0.97])).encode("png");
  const wish = { model: { photo }, clothes: [{ photo: await photoOfBall() }], kept: [] };
  // The pattern wants both messages in one error, the clothes first. That holds because canWear
  // looks at the model even when the clothes have failed, and joins the refusals in the order of
  // its list.
  await expect(canWear(wish)).rejects.toThrow(/没有找到服装.*没有正对镜头/);
});

test("what nobody could wear is refused", async () => {
  const wish = { model, kept: [] };
  // Two tops make two pieces that aren't lower ones, where one is allowed.
  await expect(canWear({ ...wish, clothes: [[red], [red]] })).rejects.toThrow("同一个位置");
  // Keeping the top takes away the only piece, so nothing would be left to put on.
  await expect(canWear({ ...wish, clothes: [[red]], kept: ["top"] })).rejects.toThrow("模特保护");
});
