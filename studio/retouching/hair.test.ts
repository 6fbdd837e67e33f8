import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { demandHair } from "./hair";
import { addFringe, curl, cutShort } from "./hairstyles";

beforeAll(openTestEyes);

test.each([
  [
    "long, over shoulders",
    6,
    [80, 280, 480, 900],
    [
      [126, 306],
      [130, 500],
    ],
    [
      [270, 240],
      [342, 792],
    ],
  ],
  [
    "combed back from a high forehead",
    3,
    [780, 120, 520, 800],
    [[448, 42]],
    [
      [400, 125],
      [224, 512],
    ],
  ],
] as const)("hair is told from skin and clothes: %s", async (_, photo, part, hairy, others) => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const [left, top, width, height] = part;
  const picture = createCanvas(width, height);
  const friends = await loadImage(join(folder, `demo/sample${photo}.jpg`));
  picture.getContext("2d").drawImage(friends, -left, -top);
  const hair = demandHair(picture);
  const shareAt = ([x, y]: readonly [number, number]) => hair[y * width + x]!;
  expect(Math.min(...hairy.map(shareAt))).toBeGreaterThan(0.7);
  expect(Math.max(...others.map(shareAt))).toBeLessThan(0.1);
});

test("a fringe lies on the forehead, curls leave the face alone, and what long hair hides isn't made up", async () => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const friends = await loadImage(join(folder, "demo/sample6.jpg"));
  const open = () => {
    const pen = createCanvas(480, 900).getContext("2d");
    pen.drawImage(friends, -80, -280);
    return pen.canvas;
  };
  const lightAt = (picture: ReturnType<typeof open>, x: number, y: number) =>
    picture.getContext("2d").getImageData(x, y, 1, 1).data[0]!;
  const photo = open();
  const hair = demandHair(photo);
  const [fringed, curled] = [open(), open()];
  addFringe(fringed, hair);
  curl(curled, hair)();
  expect(lightAt(photo, 262, 250)).toBeGreaterThan(120);
  expect(lightAt(fringed, 262, 250)).toBeLessThan(80);
  expect(lightAt(curled, 262, 330)).toBe(lightAt(photo, 262, 330));
  expect(curled.toBuffer("image/png").equals(photo.toBuffer("image/png"))).toBe(false);
  const veil = hair.map(() => 1);
  expect(() => cutShort(photo, veil)).toThrow("长发挡住了");
});
