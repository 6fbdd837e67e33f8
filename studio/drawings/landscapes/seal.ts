import { css, hex } from "../../renderer/colour";
import type { Dot } from "../../renderer/paint";
import { board, writeDown } from "../../renderer/shapes";
import type { Scroll } from "./scroll";

const cinnabar = css(hex("#b5301f"), 0.92);

/** What old seals say of mountains and a quiet mind. */
const mottos = ["清远", "澄怀", "云起", "听泉", "山静"];

export function stampSeal(
  { pen, random, paper, unit }: Pick<Scroll, "pen" | "random" | "paper" | "unit">,
  [x, y]: Dot,
) {
  const size = 0.02 * unit;
  pen.save();
  // Type has no parts of a dot.
  pen.resetTransform();
  pen.translate(x * unit, y * unit);
  pen.fillStyle = cinnabar;
  board(pen, [-size * 0.72, -size * 1.25], [size * 1.44, size * 2.5], size * 0.14);
  const colour = css(paper);
  writeDown({ pen }, random.pick(mottos), 0, -size * 1.06, {
    size,
    face: "brush",
    weight: 400,
    colour,
  });
  pen.restore();
}
