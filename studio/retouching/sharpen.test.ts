import { dirname, join } from "node:path";
import { loadImage } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { withOpenCv } from "../photos/openCv";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank, copyOf, meanOf } from "../renderer/paint";
import { clearer, sharpen } from "./sharpen";

beforeAll(openTestEyes);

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

test("a photo keeps its colours while OpenCV gets more memory", () => {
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

test("nobody pays for clear blinds behind faces that stay soft", async () => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const soft = async (photo: number) => {
    const friends = copyOf(await loadImage(join(folder, `demo/sample${photo}.jpg`)), 700);
    const pen = blank(friends.width, friends.height);
    pen.filter = "blur(1px)";
    pen.drawImage(friends, 0, 0);
    return pen.canvas;
  };
  const [sofa, blinds] = [await soft(2), await soft(6)];
  expect(clearer(sofa).width).toBe(1400);
  expect(() => clearer(blinds)).toThrow("看不出差别");
});
