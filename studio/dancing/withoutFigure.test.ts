import { blank, meanOf } from "../renderer/paint";
import { withoutFigure } from "./withoutFigure";

test("what is beside a figure goes on behind it", () => {
  const [photo, figure] = [blank(120, 60), blank(120, 60)];
  for (const [colour, x, wide] of [["#f00", 0, 40] as const, ["#00f", 40, 80] as const]) {
    photo.fillStyle = colour;
    photo.fillRect(x, 0, wide, 60);
  }
  photo.fillStyle = "#0f0";
  for (const pen of [photo, figure]) pen.fillRect(50, 10, 30, 50);
  const seen = withoutFigure(photo.canvas, figure.canvas);
  // Near its left edge the red is seen again, as far behind that edge as it is before it.
  const [red, ,] = meanOf(seen, 64, 40, 1, 1);
  const [, green, blue] = meanOf(seen, 54, 40, 1, 1);
  expect(red).toBeGreaterThan(0.8);
  expect(blue).toBeGreaterThan(0.8);
  expect(green).toBeLessThan(0.1);
});
