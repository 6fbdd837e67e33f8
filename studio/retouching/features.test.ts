import { dirname, join } from "node:path";
import { createCanvas, loadImage } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { findAllFaces } from "../photos/sight";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { spareFaces } from "./features";

test("of the damage on eyes only a scratch across them is left", async () => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const photo = createCanvas(700, 498);
  const group = await loadImage(join(folder, "demo/sample6.jpg"));
  photo.getContext("2d").drawImage(group, 1340, 180, 500, 356, 0, 0, 700, 498);
  await openTestEyes();
  withOpenCv((cv, keep) => {
    const damage = keep(cv.Mat.zeros(498, 700, cv.CV_8U));
    const [white, eyes] = [new cv.Scalar(255), [new cv.Point(280, 271), new cv.Point(409, 297)]];
    for (const place of [...eyes, new cv.Point(340, 150)])
      cv.ellipse(damage, place, new cv.Size(32, 12), 0, 0, 360, white, cv.FILLED);
    cv.line(damage, new cv.Point(409, 0), new cv.Point(409, 497), white, 5);
    spareFaces(cv, keep, photo, damage, findAllFaces(photo));
    const isDamaged = (x: number, y: number) => damage.ucharAt(y, x) > 0;
    expect([280, 385, 409, 433].map((x) => isDamaged(x, x === 280 ? 271 : 297))).toEqual([
      false,
      false,
      true,
      false,
    ]);
    expect([isDamaged(340, 150), isDamaged(409, 100)]).toEqual([true, true]);
  });
});
