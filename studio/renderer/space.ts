import { range } from "./curves";
import type { Part } from "./sculpt";

/** x to the right, y down, z towards the viewer. */
export type Vec = readonly [number, number, number];

// biome-ignore format: three rows of a turn, and a move
/** Turns, then moves. */
export type Place = readonly [
  number, number, number,
  number, number, number,
  number, number, number,
  number, number, number,
];

export const moved = (x: number, y: number, z = 0): Place => [1, 0, 0, 0, 1, 0, 0, 0, 1, x, y, z];
export const here = moved(0, 0);

/** So many times as wide, as high and as deep. */
// biome-ignore format: as a place is written
export const stretched = (x: number, y: number, z: number): Place => [x, 0, 0, 0, y, 0, 0, 0, z, 0, 0, 0];

/** yaw turns to the right, pitch looks down, roll leans clockwise; in radians. */
export function turned(yaw: number, pitch = 0, roll = 0, size = 1): Place {
  const [cy, sy] = [Math.cos(yaw), Math.sin(yaw)],
    [cp, sp] = [Math.cos(pitch), Math.sin(pitch)],
    [cr, sr] = [Math.cos(roll) * size, Math.sin(roll) * size];
  const aside: Place = [cy, 0, sy, 0, 1, 0, -sy, 0, cy, 0, 0, 0],
    down: Place = [1, 0, 0, 0, cp, -sp, 0, sp, cp, 0, 0, 0],
    around: Place = [cr, -sr, 0, sr, cr, 0, 0, 0, size, 0, 0, 0];
  return within(around, within(down, aside));
}

/** First `inner`, then `outer`. */
export function within(outer: Place, inner: Place): Place {
  const [ax, bx, cx, ay, by, cy, az, bz, cz, ...move] = inner;
  const way = (x: number, y: number, z: number) =>
    less(put(outer, [x, y, z]), put(outer, [0, 0, 0]));
  const [a, b, c] = [way(ax, ay, az), way(bx, by, bz), way(cx, cy, cz)] as const;
  return [a[0], b[0], c[0], a[1], b[1], c[1], a[2], b[2], c[2], ...put(outer, move)];
}

/** Turned where it is, then moved to a place. */
export const setAt = (
  place: readonly [number, number, number?],
  ...turn: Parameters<typeof turned>
): Place => within(moved(...place), turned(...turn));

export const put = (
  [ax, bx, cx, ay, by, cy, az, bz, cz, mx, my, mz]: Place,
  [x, y, z]: Vec,
): Vec => [
  ax * x + bx * y + cx * z + mx,
  ay * x + by * y + cy * z + my,
  az * x + bz * y + cz * z + mz,
];

/** Moves parts together, as one thing. */
export const placed = (parts: readonly Part[], place: Place): Part[] =>
  parts.map((part) => ({ ...part, place: part.place ? within(place, part.place) : place }));

/** A place around an upright axis, at an angle from the front. */
export const orbit = (turn: number, wide: number, y: number, deep = wide): Vec => [
  wide * Math.sin(turn),
  y,
  deep * Math.cos(turn),
];

/** Turns about a point that stays where it is. */
export const about = (pivot: Vec, turn: Place) =>
  within(moved(...pivot), within(turn, moved(...grow(pivot, -1))));

export const add = (a: Vec, b: Vec): Vec => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const less = (a: Vec, b: Vec): Vec => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const grow = (a: Vec, by: number): Vec => [a[0] * by, a[1] * by, a[2] * by];
export const dot = (a: Vec, b: Vec) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];

export const cross = (a: Vec, b: Vec): Vec => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

export const between = (a: Vec, b: Vec, part: number): Vec => add(a, grow(less(b, a), part));

export function unit(a: Vec): Vec {
  return grow(a, 1 / (Math.hypot(...a) || 1));
}

/** A closed line: a point for each angle, once around. */
export const loop = (point: (turn: number) => Vec): Vec[] =>
  range(33).map((step) => point((step / 16) * Math.PI));

/** The point at `at`, 0 to 1, of a smooth line through points. */
export function along(path: readonly Vec[], at: number): Vec {
  const place = Math.min(0.9999, Math.max(0, at)) * (path.length - 1);
  const index = Math.floor(place),
    t = place - index;
  const a = path[Math.max(0, index - 1)]!,
    b = path[index]!,
    c = path[index + 1]!,
    d = path[Math.min(path.length - 1, index + 2)]!;
  const part = (axis: 0 | 1 | 2) => {
    const [before, from, to, after] = [a[axis], b[axis], c[axis], d[axis]];
    const bend = 2 * before - 5 * from + 4 * to - after + t * (3 * from - before - 3 * to + after);
    return from + 0.5 * t * (to - before + t * bend);
  };
  return [part(0), part(1), part(2)];
}
