import { createCanvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { cutFigure } from "./figure";
import { findFace } from "./sight";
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

test("cuts out all of those who stand side by side", () => {
  const one = paint(readBrief("汉服女写真 竹林", 45), 300, 400);
  const pair = createCanvas(600, 400);
  for (const x of [0, 300]) pair.getContext("2d").drawImage(one, x, 0);
  const pen = cutFigure(pair)?.picture.getContext("2d");
  const cover = (x: number, y: number) => pen?.getImageData(x, y, 1, 1).data[3];
  expect([cover(150, 160), cover(450, 160), cover(150, 380), cover(450, 380)]).toEqual([
    255, 255, 255, 255,
  ]);
  expect([cover(10, 10), cover(590, 10)]).toEqual([0, 0]);
});

test("cuts a pale thing out of pale ground, without its shadow", () => {
  const photo = createCanvas(600, 600);
  const pen = photo.getContext("2d");
  pen.fillStyle = "#f4f3f1";
  pen.fillRect(0, 0, 600, 600);
  pen.filter = "blur(16px)";
  pen.fillStyle = "rgba(0,0,0,0.3)";
  pen.fillRect(180, 430, 240, 30);
  pen.filter = "none";
  pen.fillStyle = "#e2d9cc";
  pen.fillRect(200, 180, 200, 240);
  const cut = cutFigure(photo)?.picture.getContext("2d");
  const cover = (x: number, y: number) => cut?.getImageData(x, y, 1, 1).data[3];
  expect([cover(300, 300), cover(210, 190), cover(390, 410)]).toEqual([255, 255, 255]);
  expect([cover(100, 300), cover(300, 470)]).toEqual([0, 0]);
});

test("sees nobody where nobody is", () => {
  const wall = createCanvas(200, 200);
  const pen = wall.getContext("2d");
  pen.fillStyle = "#8899aa";
  pen.fillRect(0, 0, 200, 200);
  expect([cutFigure(wall), findFace(wall)]).toEqual([undefined, undefined]);
});
