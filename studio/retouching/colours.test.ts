/*
 * Checks on a drawn square of dark cloth with a blue label that the cloth is kept right up to its
 * edges and the label is left out.
 */
import { createCanvas } from "@napi-rs/canvas";
import { openEyes } from "../photos/openCv";
import { plainOn } from "./colours";

beforeAll(openEyes);

test("dark cloth is one colour up to its hem, without the label on it", () => {
  const pen = createCanvas(60, 60).getContext("2d");
  for (const [colour, from, size] of [
    ["#e8d5b5", 0, 60],
    ["#36221e", 10, 40],
    ["#22d", 25, 8],
  ] as const) {
    pen.fillStyle = colour;
    pen.fillRect(from, from, size, size);
  }
  const isCloth = (at: number) => at >= 10 && at < 50;
  const cloth = new Float32Array(60 * 60).map((_, dot) =>
    isCloth(dot % 60) && isCloth(Math.floor(dot / 60)) ? 1 : 0,
  );
  const found = plainOn(pen.canvas, cloth)!;
  // Steps of 61 in rows of 60 go down the diagonal, so 28 falls on the label and 49 on the last
  // dot of cloth.
  expect([10, 20, 28, 49, 55].map((at) => found[at * 61])).toEqual([1, 1, 0, 1, 0]);
});
