import { range } from "../../renderer/curves";
import { apart, disc, type Pen, straight } from "../../renderer/paint";
import type { Random } from "../../renderer/random";
import { blended } from "../ink";
import { crescent, flowers, leaf, type Shape, spot } from "./shapes";

/** How far a round sheet reaches from its middle, and the free space within its border. */
const EDGE = 0.94;
export const WITHIN = 0.83 * EDGE;

interface Border {
  paper: Shape;
  cuts: Shape;
}

/** So many shapes in a ring, each looking outwards. */
function ring(
  pen: Pen,
  far: number,
  count: number,
  size: (shape: Shape) => number,
  shapes: readonly Shape[],
) {
  for (const index of range(count)) {
    const way = (index / count) * Math.PI * 2;
    const shape = shapes[index % shapes.length]!;
    const place = [
      Math.cos(way) * far,
      Math.sin(way) * far,
      size(shape),
      way + Math.PI / 2,
    ] as const;
    apart(pen, place, () => shape(pen));
  }
}

const point: Shape = (pen) => straight(pen, "#000")`-0.75 0.3, 0 -1, 0.75 0.3`;

const rows: readonly { count: number; shapes: readonly Shape[] }[] = [
  { count: 32, shapes: [flowers[0]!, spot] },
  { count: 40, shapes: [flowers[2]!] },
  { count: 48, shapes: [crescent] },
  { count: 40, shapes: [leaf, spot] },
  { count: 32, shapes: [flowers[1]!, leaf] },
];

export function borderFor(random: Random): Border {
  const { count, shapes } = random.pick(rows);
  const isToothed = random.chance(0.5);
  return {
    paper: (pen) => {
      disc(pen, 0, 0, EDGE, "#000");
      if (isToothed) ring(pen, EDGE, 2 * count, () => 0.05, [point]);
      else ring(pen, EDGE, count, () => 0.055, [spot]);
      blended(pen, "destination-out", 1, () => disc(pen, 0, 0, WITHIN));
    },
    cuts: (pen) => {
      ring(pen, (EDGE + WITHIN) / 2, count, (shape) => (shape === spot ? 0.022 : 0.052), shapes);
      if (!isToothed) ring(pen, EDGE, count, () => 0.022, [spot]);
    },
  };
}
