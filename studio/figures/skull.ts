import { curve, range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Part } from "../renderer/sculpt";
import { between, grow, unit, type Vec } from "../renderer/space";

const CENTRE: Vec = [0, -0.12, -0.05];
const SIZE: Vec = [0.725, 0.885, 0.87];

/** From a ball of the size 1 to the skull, lifted by `out`. */
const onSkull = ([x, y, z]: Vec, out: number): Vec => [
  CENTRE[0] + SIZE[0] * x * (1 + out),
  CENTRE[1] + SIZE[1] * y * (1 + out),
  CENTRE[2] + SIZE[2] * z * (1 + out),
];

const fromSkull = ([x, y, z]: Vec): Vec => [
  (x - CENTRE[0]) / SIZE[0],
  (y - CENTRE[1]) / SIZE[1],
  (z - CENTRE[2]) / SIZE[2],
];

/** A point over the skull: `around` is 0 in front, `up` is π/2 at the crown. */
export function over(around: number, up: number, out: number): Vec {
  const level = Math.cos(up);
  return onSkull([level * Math.sin(around), -Math.sin(up), level * Math.cos(around)], out);
}

/** A point over the skull on the way from one point to another. */
export const arc = (from: Vec, to: Vec, share: number, out: number) =>
  onSkull(unit(between(fromSkull(from), fromSkull(to), share)), out);

/** Hair under a hat lies flat on the skull, down to the rim. */
export function pressed({ sheet, ...part }: Part): Part {
  const points = sheet.points.slice();
  for (let at = 0; at < points.length; at += 3) {
    const point = fromSkull([points[at]!, points[at + 1]!, points[at + 2]!]);
    const far = Math.hypot(...point);
    const room = 1.02 + smooth(-0.55, -0.2, point[1]);
    if (far > room) points.set(onSkull(grow(point, room / far), 0), at);
  }
  return { ...part, sheet: { ...sheet, points } };
}

/** How far down the hair grows, by the angle around the head. */
export const hairline = curve`0 0.54, 0.4 0.565, 0.75 0.405, 1.2 -0.15, 1.75 -0.5, 2.2 -0.8, 3.2 -0.86`;

/** The same where it has become thin in front and at the temples. */
export const receding = curve`0 0.7, 0.3 0.84, 0.6 0.94, 0.9 0.5, 1.2 -0.05, 1.75 -0.5, 2.2 -0.8, 3.2 -0.86`;

/** The edge of the hair in front, as x and y on the face. */
export const edgeOf = (line: typeof hairline) =>
  range(25).map((step): Dot => {
    const around = (step / 12 - 1) * 1.25;
    const [x, y] = over(around, line(Math.abs(around)), 0);
    return [x, y];
  });

/** Away from the head and, below it, away from the neck. */
export const outward = ([x, y, z]: Vec) => unit([x, Math.min(0, y - CENTRE[1]), z + 0.12]);
