import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { demandHair } from "./hair";

beforeAll(openTestEyes);

/** One of some friends on a photo. */
async function friendOn(photo: number, left: number, top: number, width: number, height: number) {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const picture = createCanvas(width, height);
  const friends = await loadImage(join(folder, `demo/sample${photo}.jpg`));
  picture.getContext("2d").drawImage(friends, -left, -top);
  return picture;
}

test("long hair over shoulders is told from skin and clothes", async () => {
  const hair = demandHair(await friendOn(6, 80, 280, 480, 900));
  const shareAt = (x: number, y: number) => hair[y * 480 + x]!;
  expect(Math.min(shareAt(126, 306), shareAt(180, 500), shareAt(410, 420))).toBeGreaterThan(0.7);
  expect(Math.max(shareAt(270, 240), shareAt(342, 792))).toBeLessThan(0.1);
});

test("hair of which a tail would keep its colour is refused", async () => {
  const friend = await friendOn(3, 780, 120, 520, 800);
  expect(() => demandHair(friend)).toThrow("分不清楚");
});
