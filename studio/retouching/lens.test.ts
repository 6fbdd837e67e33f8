import { createCanvas } from "@napi-rs/canvas";
import { outOfFocus } from "./lens";

test("out of focus a lamp becomes a bright disc, and what is in focus stays", () => {
  const pen = createCanvas(60, 60).getContext("2d");
  pen.fillStyle = "#000";
  pen.fillRect(0, 0, 60, 60);
  pen.fillStyle = "#fff";
  pen.fillRect(29, 19, 3, 3);
  pen.fillStyle = "#f00";
  pen.fillRect(30, 50, 1, 1);
  const seen = outOfFocus(pen.canvas, (_, y) => (y < 40 ? 6 : 0), 40).getContext("2d");
  const dotAt = (x: number, y: number) => [...seen.getImageData(x, y, 1, 1).data.slice(0, 3)];
  const [middle, rim, beyond] = [dotAt(30, 20), dotAt(34, 20), dotAt(41, 20)];
  expect(middle[0]).toBeGreaterThan(200);
  expect(rim).toEqual(middle);
  expect(beyond).toEqual([0, 0, 0]);
  expect([dotAt(30, 50), dotAt(31, 50)]).toEqual([
    [255, 0, 0],
    [0, 0, 0],
  ]);
});
