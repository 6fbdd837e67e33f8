import { range } from "../../renderer/curves";
import { apart, type Dot, type Pen, straight } from "../../renderer/paint";
import type { Random } from "../../renderer/random";
import { blended } from "../ink";
import { crescent, flowers, leaf, type Shape, spot } from "./shapes";

/** How far the edge of a sheet is from its middle, by the way one looks. */
type Outline = (way: number) => number;

const outlines: readonly Outline[] = [
  () => 1,
  /** A square with soft corners. */
  (way) => 0.86 * (Math.abs(Math.cos(way)) ** 9 + Math.abs(Math.sin(way)) ** 9) ** (-1 / 9),
  /** A blossom of eight. */
  (way) => 0.93 + 0.07 * Math.sqrt(Math.abs(Math.sin(way * 4))),
];

/** So much of the way from its middle to its edge is free within a border. */
const INNER = 0.83;
const TURN = Math.PI * 2;
const FINE = 1440;

export interface Border {
  /** How far the free space within reaches. */
  reach: Outline;
  paper: Shape;
  cuts: Shape;
}

const dotAt = (outline: Outline, way: number, size: number): Dot => [
  Math.cos(way) * outline(way) * size,
  Math.sin(way) * outline(way) * size,
];

/** Even steps along a line around the middle, each with the way outwards. */
function stepsOn(outline: Outline, size: number, count: number) {
  const ring = range(FINE + 1).map((step) => dotAt(outline, (step / FINE) * TURN, size));
  const lengths = ring.map(([x, y], index) => {
    const [left, top] = ring[Math.max(0, index - 1)]!;
    return Math.hypot(x - left, y - top);
  });
  const whole = lengths.reduce((sum, long) => sum + long, 0);
  let gone = 0;
  return ring.flatMap((dot, index) => {
    const before = Math.floor((gone / whole) * count);
    gone += lengths[index]!;
    if (Math.floor((gone / whole) * count + 1e-6) === before || index === 0) return [];
    const [ahead, down] = ring[(index + 2) % FINE]!;
    const [behind, up] = ring[(index - 2 + FINE) % FINE]!;
    return [[...dot, Math.atan2(down - up, ahead - behind)] as const];
  });
}

function fillWithin(pen: Pen, outline: Outline, size: number) {
  pen.beginPath();
  for (const step of range(FINE)) pen.lineTo(...dotAt(outline, (step / FINE) * TURN, size));
  pen.closePath();
  pen.fill();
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
  const outline = random.pick(outlines);
  const { count, shapes } = random.pick(rows);
  const isToothed = random.chance(0.5);
  const size = 0.94;
  const middle = (size * (1 + INNER)) / 2;
  const along = stepsOn(outline, middle, count);
  const edge = stepsOn(outline, size, isToothed ? 2 * count : count);
  return {
    reach: (way) => outline(way) * size * INNER,
    paper: (pen) => {
      fillWithin(pen, outline, size);
      for (const [x, y, way] of edge)
        apart(pen, [x, y, isToothed ? 0.05 : 0.055, way], () => (isToothed ? point : spot)(pen));
      blended(pen, "destination-out", 1, () => fillWithin(pen, outline, size * INNER));
    },
    cuts: (pen) => {
      along.forEach(([x, y, way], index) => {
        const shape = shapes[index % shapes.length]!;
        apart(pen, [x, y, shape === spot ? 0.022 : 0.052, way], () => shape(pen));
      });
      for (const [x, y, way] of isToothed ? [] : edge)
        apart(pen, [x, y, 0.022, way], () => spot(pen));
    },
  };
}
