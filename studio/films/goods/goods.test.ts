import { drawGarments } from "../../fashion/flat";
import { isCovered } from "../../fashion/piece";
import { openTestEyes } from "../../photos/testing/openTestEyes";
import { blank, boxes, disc, meanOf } from "../../renderer/paint";
import { write } from "../../renderer/shapes";
import { readWish } from "../../words/readWish";
import { looksAt, shadeBelow } from "./counter";
import { goodsOn, isLoose, isWhole, soldIn } from "./goods";
import { threeOf } from "./piles";
import { settled, turned } from "./settled";

beforeAll(openTestEyes);

test("clothes are seen with their hood, on a mannequin, and from near at both ends", () => {
  const hoodie = {
    kind: "top",
    neck: "hood",
    sleeve: 1,
    length: 70,
    front: "zip",
    colour: "#3a5f9a",
  } as const;
  const goods = goodsOn(drawGarments({ garments: [hoodie], width: 600, height: 800 }));
  expect(looksAt(goods, false)).toEqual(["whole", "worn", "near", "hem"]);
  const { width, height } = goods.picture;
  expect(isCovered(goods.picture, width / 2, 0.06 * height)).toBe(true);
});

test("what nobody calls clothes hangs nowhere, whatever its outline", () => {
  const shirt = { kind: "top", neck: "round", sleeve: 0.3, length: 70, colour: "#3a5f9a" } as const;
  const photo = drawGarments({ garments: [shirt], width: 600, height: 800 });
  expect(goodsOn(photo, soldIn(readWish("汽车").words)).way).not.toBe("hangs");
});

test("what was cut out stands by itself, however near its picture ends", () => {
  const pen = blank(360, 360);
  disc(pen, 180, 180, 180, "#f4f4f4");
  expect(goodsOn(pen.canvas).way).toBe("stands");
});

test("a screen throws its shadow where its foot stands, not where its rim hangs", () => {
  const screen = blank(300, 200);
  boxes(screen, "#222")`0 0 300 170`;
  boxes(screen, "#222")`110 170 80 30`;
  const pen = blank(600, 400);
  boxes(pen, "#fff")`0 0 600 400`;
  shadeBelow(pen, screen.canvas, [150, 100, 300, 200]);
  const [[rim], [foot]] = [
    meanOf(pen.canvas, 160, 268, 40, 6),
    meanOf(pen.canvas, 280, 296, 40, 6),
  ];
  expect(rim).toBeGreaterThan(foot + 0.2);
});

/** A round fruit, or a pack with its name on it. */
function photoOf(name: string) {
  const pen = blank(500, 500);
  boxes(pen, "#fff")`0 0 500 500`;
  disc(pen, 250, 250, 180, "#c0202a");
  write({ pen }, name, 250, 250, { size: 80, weight: 700, colour: "#fff", align: "center" });
  return pen.canvas;
}

test.each([
  ["百香果", "", true],
  ["百香果水", "百香果水", false],
  ["酸奶", "", false],
])("%s, with “%s” on it, lies in crates: %s", async (called, name, lies) => {
  expect(await isLoose(photoOf(name), soldIn(readWish(called).words))).toBe(lies);
});

test.each([
  [150, true],
  [210, false],
])("a carton that was cut out from %s on is whole: %s", (top, whole) => {
  const photo = blank(500, 700);
  boxes(photo, "#eee")`0 0 500 700`;
  const carton = blank(500, 700);
  for (const pen of [photo, carton]) boxes(pen, "#d63a2a")`230 150 50 60`;
  for (const pen of [photo, carton]) boxes(pen, "#3f9a3a")`150 210 200 380`;
  carton.clearRect(0, 0, 500, top);
  const figure = { picture: carton.canvas, left: 150, right: 350, top, foot: 590 };
  expect(isWhole(photo.canvas, figure)).toBe(whole);
});

/** Red on its left, and blue on its right. */
function pack() {
  const pen = blank(200, 300);
  boxes(pen, "#f00")`0 0 100 300`;
  boxes(pen, "#00f")`100 0 100 300`;
  return pen.canvas;
}

test("several of them are no mirror writing", () => {
  const group = threeOf(pack());
  const [red, , blue] = meanOf(group, 0, group.height / 2, 8, 8);
  expect(red).toBeGreaterThan(blue);
});

test.each([-0.25, 0.12, 1])("what lies askew by %s rests on one of its sides", (turn) => {
  const { width, height } = settled(turned(pack(), turn));
  expect(Math.max(width, height) / Math.min(width, height)).toBeCloseTo(1.5, 1);
});
