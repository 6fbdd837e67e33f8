import type { Path2D } from "@napi-rs/canvas";
import { type Colour, css } from "../../renderer/colour";
import { range, through } from "../../renderer/curves";
import type { Dot, Pen } from "../../renderer/paint";
import type { Random } from "../../renderer/random";
import { blended } from "../ink";

/** What a landscape is painted on. Lengths are parts of the root of its area: a pine is as large on each format. */
export interface Scroll {
  pen: Pen;
  random: Random;
  wide: number;
  high: number;
  /** So many dots are one length. */
  unit: number;
  paper: Colour;
  ink: Colour;
  /** What mountains are coloured with, above and at their feet. */
  pigments: readonly [Colour, Colour];
}

/** A way through some dots, from 0 to 1. */
export function wayThrough(dots: readonly Dot[]): (part: number) => Dot {
  const across = through(dots.map(([x], index) => [index, x]));
  const down = through(dots.map(([, y], index) => [index, y]));
  const last = dots.length - 1;
  return (part) => [across(part * last), down(part * last)];
}

/** A place so far beside a way. */
export function beside(way: (part: number) => Dot, part: number, far: number): Dot {
  const [x, y] = way(part);
  const [ahead, behind] = [way(Math.min(1, part + 0.02)), way(Math.max(0, part - 0.02))];
  const turn = Math.atan2(ahead[1] - behind[1], ahead[0] - behind[0]);
  return [x - Math.sin(turn) * far, y + Math.cos(turn) * far];
}

/** How broad a stroke is on its way: pressed down, and lifted again. */
const pressed = (part: number) => 0.25 + 0.75 * Math.sin(Math.PI * Math.min(1, part + 0.12) ** 0.8);

/** One stroke of the brush, never quite even. */
export function brush(
  { pen, random, ink }: Pick<Scroll, "pen" | "random" | "ink">,
  dots: readonly Dot[],
  broad: number,
  { dark = 1, colour = ink, press = pressed, rough = 0.14 } = {},
) {
  const way = wayThrough(dots);
  const count = dots.length * 9;
  const sides = range(count + 1).map((index) => {
    const part = index / count;
    const half = (broad / 2) * Math.max(0, press(part)) * random.between(1 - rough, 1 + rough);
    return [beside(way, part, -half), beside(way, part, half)] as const;
  });
  pen.fillStyle = css(colour, dark);
  pen.beginPath();
  for (const [left] of sides) pen.lineTo(...left);
  for (const [, right] of sides.reverse()) pen.lineTo(...right);
  pen.fill();
}

/** What small things are drawn with, whose parts hide each other. */
export type Inks = readonly [ink: string, paper: string];
export const inksOf = ({ ink, paper }: Scroll): Inks => [css(ink, 0.92), css(paper)];

/** A form in thin ink with its outline, which nothing behind it shines through. */
export function wash(pen: Pen, shape: Path2D, [ink, paper]: Inks, depth: number, broad = 0.02) {
  pen.fillStyle = paper;
  pen.fill(shape);
  pen.fillStyle = pen.strokeStyle = ink;
  blended(pen, "source-over", depth, () => pen.fill(shape));
  pen.lineWidth = broad;
  pen.stroke(shape);
}
