import { dirname, join } from "node:path";
import { loadImage } from "@napi-rs/canvas";
import { sizeOf } from "../photos/sight";
import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank, meanOf, oval } from "../renderer/paint";
import { facesOn, placeOn, smooth } from "./faces";

beforeAll(openTestEyes);

test("a pimple goes, and the eyes beside it stay as dark as they were", async () => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const pen = blank(480, 500);
  pen.drawImage(await loadImage(join(folder, "demo/sample6.jpg")), -80, -280);
  const photo = pen.canvas;
  const [face] = facesOn(photo);
  const size = sizeOf(face!);
  const lightAt = (aside: number, below: number) => {
    const [x, y] = placeOn(face!, aside, below);
    return meanOf(photo, x - 1, y - 1, 3, 3)[1];
  };
  const cheek = lightAt(0.6, 0.5);
  pen.fillStyle = "#7a3a30";
  oval(pen, ...placeOn(face!, 0.6, 0.5), 0.05 * size, 0.05 * size);
  const eye = lightAt(0.48, 0);
  smooth(photo)();
  expect(lightAt(0.6, 0.5)).toBeGreaterThan(0.85 * cheek);
  expect(lightAt(0.48, 0)).toBeLessThan(1.1 * eye);
});
