/*
 * Paints two layers of a landscape: a still canvas of hills, wider than asked for, and a moving
 * sky that covers whatever is on the pen, so it has to come before the rest.
 */
import { range } from "../../renderer/curves";
import { blank, type Dot, disc, fall, flow, type Pen } from "../../renderer/paint";
import { fly, pieces } from "./pieces";

/** Green hills, one before the other, with flowers on them. */
export function meadow(width: number, height: number) {
  const pen = blank(1.2 * width, height);
  const wide = pen.canvas.width;
  for (const [index, colour] of ["#8fcf9a", "#6dbb5c", "#4c9f3f"].entries()) {
    // Goes from back to front, at 0.52, 0.65 and 0.78 of the height, so that a nearer hill hides
    // the foot of the one behind.
    const top = height * (0.52 + 0.13 * index);
    const line = range(9).map(
      (step): Dot => [(step / 8) * wide, top + 0.045 * height * Math.sin(step * 1.3 + index * 2.2)],
    );
    const hill = flow(line);
    hill.lineTo(wide, height);
    hill.lineTo(0, height);
    pen.fillStyle = fall(pen, top, height, colour, "#2f7f35");
    pen.fill(hill);
    for (const { x, y, size } of pieces(160, 40 + index)) {
      const low = top + 0.06 * height + y * 0.5 * height;
      const far = (0.002 + 0.003 * index) * height * size;
      // The size picks the colour too: 0.71 gives 28, and 28 % 4 is the first.
      pen.fillStyle = ["#fff7d6", "#ffd84d", "#ff9db4", "#d9f59a"][Math.floor(size * 40) % 4]!;
      disc(pen, x * wide, low, far);
    }
  }
  return pen.canvas;
}

/** A blue sky with clouds that drift. */
export function sky(pen: Pen, beat: number) {
  const { width, height } = pen.canvas;
  pen.fillStyle = fall(pen, 0, height, "#4aa3ea", "#bfe4fb");
  pen.fillRect(0, 0, width, height);
  fly(pen, beat, { signs: "☁", count: 7, to: "left", wide: 0.6, pace: 0.015 });
}
