/*
 * Checks that the wind takes part of a figure early and nearly all of it late, by counting pixels
 * with an alpha over 60.
 */
import { perform } from "../../films/acting";
import { readBrief } from "../../picture/brief";
import { createScatter } from "./scatter";

test("a figure that goes with the wind is gone in the end", () => {
  const figure = perform(readBrief("美女 裙 全身", 2), { play: "muse" }, 48, 64)?.(0, 0);
  if (!figure) throw new Error("nobody is there");
  const scatter = createScatter(figure, 1);
  const covered = (gone: number) =>
    scatter(figure, gone)
      .data()
      .filter((value, at) => at % 4 === 3 && value > 60).length;
  const whole = covered(0);
  expect(covered(0.4)).toBeLessThan(whole);
  // The last petal leaves by 0.84 and fades within 0.75, so by 1.59 none is left.
  expect(covered(1.8)).toBeLessThan(whole * 0.05);
});
