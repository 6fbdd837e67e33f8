import { createCanvas } from "@napi-rs/canvas";
import { blank, meanOf } from "../renderer/paint";
import type { Dancer } from "./dancers";
import { backdropOf } from "./ground";

test("the lines of a wall don't end where somebody stood before it", () => {
  const photo = createCanvas(400, 600);
  const pen = photo.getContext("2d");
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 400, 600);
  pen.fillStyle = "#222";
  for (let y = 0; y < 600; y += 30) pen.fillRect(0, y, 400, 15);
  const cut = blank(400, 600);
  cut.fillRect(120, 100, 160, 500);
  const reach = { left: 120, right: 280, top: 100, foot: 600 };
  const dancer = { photo, picture: cut.canvas, reach, ground: 900 } as Dancer;
  const wall = backdropOf(dancer);
  const lights = Array.from({ length: 8 }, (_, at) => meanOf(wall, 20, 200 + 15 * at, 30, 4)[0]!);
  expect(Math.max(...lights) - Math.min(...lights)).toBeLessThan(0.1);
});
