import { blank, copyOf } from "../renderer/paint";
import { once } from "./once";

test("a photo is looked at once, also by its copies, and again after it was painted over", () => {
  const looks: string[] = [];
  const look = once((photo, what: string) => looks.push(`${photo.width} ${what}`));
  const pen = blank(4, 3);
  expect([look(pen.canvas, "face"), look(copyOf(pen.canvas), "face")]).toEqual([1, 1]);
  look(pen.canvas, "hair");
  pen.fillRect(0, 0, 1, 1);
  look(pen.canvas, "face");
  look(blank(3, 4).canvas, "face");
  expect(looks).toEqual(["4 face", "4 hair", "4 face", "3 face"]);
});

test("only the newest photos are remembered", () => {
  let looks = 0;
  const look = once(() => ++looks);
  const photos = [1, 2, 3, 4].map((width) => blank(width, 1).canvas);
  for (const photo of [...photos, photos[3]!, photos[0]!]) look(photo);
  expect(looks).toBe(5);
});
