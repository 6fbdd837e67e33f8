import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { demandHair } from "./hair";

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
