import type { Mat } from "@techstark/opencv-js";
import { openEyes, withOpenCv } from "../photos/openCv";
import { blank, meanOf } from "../renderer/paint";
import { sharpen } from "./sharpen";

const full: Mat[] = [];
afterAll(() => {
  for (const mat of full) mat.delete();
});

/** Leaves less room in the memory of OpenCV; tells how large that is. */
const take = (rows: number) =>
  withOpenCv((cv) => {
    const mat = new cv.Mat(rows, 1000, cv.CV_32F);
    full.push(mat);
    return mat.data32F.buffer.byteLength;
  });

test("a photo keeps its colours while OpenCV gets more memory", async () => {
  await openEyes();
  const pen = blank(900, 700);
  pen.fillStyle = "#c08040";
  pen.fillRect(0, 0, 900, 700);
  pen.fillStyle = "#204060";
  pen.fillRect(300, 200, 300, 300);
  const colourOf = () => Math.min(...meanOf(sharpen(pen.canvas), 20, 20, 100, 100));
  const before = take(26_000);
  let after = before;
  while (after === before) {
    expect(colourOf()).toBeGreaterThan(0.02);
    after = take(700);
  }
}, 60_000);
