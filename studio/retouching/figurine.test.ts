import { createCanvas } from "@napi-rs/canvas";
import { asFigurine } from "./figurine";

/** Somebody who was cut out before, with arms that reach so far to both sides. */
function figure(reach: number) {
  const pen = createCanvas(300, 400).getContext("2d");
  pen.fillStyle = "#a63";
  pen.fillRect(110, 60, 80, 340);
  pen.fillRect(150 - reach, 120, 2 * reach, 100);
  return pen.canvas;
}

test("nobody becomes a figurine whose arms the photo cuts off", () => {
  expect(() => asFigurine(figure(120))).not.toThrow();
  expect(() => asFigurine(figure(150))).toThrow("切掉");
});
