import type { Canvas } from "@napi-rs/canvas";
import { findFace } from "../photos/sight";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import type { ActName } from "./acts";
import { canPerform, momentOf } from "./performance";

beforeAll(openTestEyes);

const order = (act: ActName, shown: string) => ({
  act,
  text: "女生 卫衣 室内 全身",
  seed: 5,
  seconds: 4,
  width: 240,
  height: 320,
  photos: [paint(readBrief(shown, 3), 360, 480).toBuffer("image/png")],
});

function lightAt(picture: Canvas, x: number, y: number): number {
  const [red = 0, green = 0, blue = 0] = picture.getContext("2d").getImageData(x, y, 1, 1).data;
  return (red + green + blue) / 3;
}

test("whoever is on a photo dances with their own face", async () => {
  const [girl, old] = [order("hop", "女生 特写"), order("hop", "爷爷 特写")];
  const standing = await momentOf(girl, 0),
    other = await momentOf(old, 0);
  const [x = 0, y = 0] = findFace(standing)?.eyes ?? [];
  // Both jump alike, but only one of them has white hair.
  expect(findFace(await momentOf(girl, 0.25))?.eyes[1]).toBeLessThan(y - 6);
  expect(Math.abs((findFace(other)?.eyes[1] ?? 0) - y)).toBeLessThan(6);
  expect(lightAt(other, x, y - 22) - lightAt(standing, x, y - 22)).toBeGreaterThan(40);
});

const person = "小伙 特写",
  /** Nothing shines in its eyes, as on most photos. */
  pet = "橘猫 室内 夜 特写";

test.each<[ActName, string, boolean]>([
  ["hop", person, true],
  ["sing", person, true],
  ["hop", "雪山", false],
  ["sing", "咖啡", false],
  ["grimace", "草原", false],
  ["hop", pet, true],
  ["sing", pet, true],
  ["muscles", pet, true],
])("whether the photo can %s: %s, %s", async (act, shown, can) => {
  const answer = canPerform(order(act, shown));
  if (can) expect(await answer).toBe(true);
  else await expect(answer).rejects.toThrow("照片里没有看到清晰的正脸");
});
