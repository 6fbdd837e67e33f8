/*
 * Draws a sheet, a shade and a dark coat as plain squares, and checks that only the coat stays in
 * the cut.
 */
import { openTestEyes } from "../photos/testing/openTestEyes";
import { blank, copyOf } from "../renderer/paint";
import { isCovered } from "./piece";
import { withoutShade } from "./shade";

beforeAll(openTestEyes);

test("the shade of a dark coat on a sheet isn't cut out with it", () => {
  const photo = blank(200, 200);
  for (const [colour, left, top, side] of [
    ["#d8d2cc", 0, 0, 200],
    ["#4a3c34", 60, 60, 90],
    ["#1c2228", 60, 56, 88],
  ] as const) {
    photo.fillStyle = colour;
    photo.fillRect(left, top, side, side);
  }
  const cut = copyOf(photo.canvas);
  const pen = cut.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  // The cut holds coat and shade together: the coat ends at x 148 and y 144, the shade at 150,
  // leaving strips 2 and 6 wide.
  pen.fillRect(60, 56, 90, 94);
  const coat = withoutShade(cut, photo.canvas);
  expect([isCovered(coat, 100, 100), isCovered(coat, 64, 60)]).toEqual([true, true]);
  expect([isCovered(coat, 100, 148), isCovered(coat, 149, 100)]).toEqual([false, false]);
});
