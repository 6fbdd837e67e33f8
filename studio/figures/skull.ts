import type { Dot } from "../renderer/paint";
import { curve, type Vec } from "../renderer/sculpt";

const CENTRE: Vec = [0, -0.12, -0.05];
const SIZE: Vec = [0.725, 0.885, 0.87];

/** A point over the skull: `around` is 0 in front, `up` is π/2 at the crown. */
export function over(around: number, up: number, out: number): Vec {
  const level = Math.cos(up) * (1 + out);
  return [
    CENTRE[0] + SIZE[0] * level * Math.sin(around),
    CENTRE[1] - SIZE[1] * Math.sin(up) * (1 + out),
    CENTRE[2] + SIZE[2] * level * Math.cos(around),
  ];
}

/** A point over the skull on the way from one point to another. */
export function arc(from: Vec, to: Vec, share: number, out: number): Vec {
  const straight = ([0, 1, 2] as const).map(
    (axis) =>
      ((from[axis] - CENTRE[axis]) * (1 - share) + (to[axis] - CENTRE[axis]) * share) / SIZE[axis],
  );
  const size = (1 + out) / (Math.hypot(...straight) || 1);
  return [
    CENTRE[0] + straight[0]! * size * SIZE[0],
    CENTRE[1] + straight[1]! * size * SIZE[1],
    CENTRE[2] + straight[2]! * size * SIZE[2],
  ];
}

/** How far down the hair grows, by the angle around the head. */
export const hairline = curve(
  [0, 0.53],
  [0.4, 0.57],
  [0.75, 0.4],
  [1.0, 0.1],
  [1.2, -0.16],
  [1.45, -0.2],
  [1.75, -0.5],
  [2.2, -0.8],
  [3.2, -0.86],
);

/** The edge of the hair in front, as x and y on the face. */
export const hairEdge: readonly Dot[] = Array.from({ length: 25 }, (_, step) => {
  const around = ((step / 24) * 2 - 1) * 1.25;
  const [x, y] = over(around, hairline(Math.abs(around)), 0);
  return [x, y];
});

/** Away from the head and, below it, away from the neck. */
export const outward = ([x, y, z]: Vec): Vec => {
  const out: Vec = [x, Math.min(0, y - CENTRE[1]), z + 0.12];
  const length = Math.hypot(...out) || 1;
  return [out[0] / length, out[1] / length, out[2] / length];
};

/** A point over the skull by the way across it, 0 in the middle, and the way back, π/2 at the crown. */
export const across = (aside: number, back: number, out: number): Vec => [
  CENTRE[0] + SIZE[0] * Math.sin(aside) * (1 + out),
  CENTRE[1] - SIZE[1] * Math.cos(aside) * Math.sin(back) * (1 + out),
  CENTRE[2] + SIZE[2] * Math.cos(aside) * Math.cos(back) * (1 + out),
];
