import { createCanvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { cutFigure, findFace } from "./sight";
import { openTestEyes } from "./testing/openTestEyes";

beforeAll(openTestEyes);

test("finds the person on a picture, and where they look from", () => {
  const picture = paint(readBrief("汉服女写真 竹林", 45), 300, 400);
  const figure = cutFigure(picture);
  const { data } = figure?.picture.getContext("2d").getImageData(0, 0, 300, 400) ?? { data: [] };
  const cover = (x: number, y: number) => data[(y * 300 + x) * 4 + 3];
  expect([cover(10, 10), cover(290, 60), cover(150, 160), cover(150, 380)]).toEqual([
    0, 0, 255, 255,
  ]);
  const { eyes, mouth } = findFace(picture) ?? { eyes: [0, 0], mouth: [0, 0] };
  // Portraits have their eyes in the middle, 38% down.
  expect([Math.abs(eyes[0] - 150) < 30, Math.abs(eyes[1] - 152) < 12]).toEqual([true, true]);
  expect(mouth[1] - eyes[1]).toBeGreaterThan(30);
});

test("sees nobody where nobody is", () => {
  const wall = createCanvas(200, 200);
  const pen = wall.getContext("2d");
  pen.fillStyle = "#8899aa";
  pen.fillRect(0, 0, 200, 200);
  expect([cutFigure(wall), findFace(wall)]).toEqual([undefined, undefined]);
});
