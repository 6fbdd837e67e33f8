import type { Vec } from "./space";

/** What is made of rows of numbers that are written like a path. */
export type Written<Made> = (text: TemplateStringsArray, ...numbers: number[]) => Made;

/** The rows themselves. */
export const read = (text: TemplateStringsArray, numbers: readonly number[]) =>
  String.raw({ raw: text }, ...numbers)
    .split(",")
    .map((place) => place.trim().split(/\s+/).map(Number));

/** Places on a plane, written like a path: dots`0 -1.2, 0.4 -1`. */
export const dots: Written<(readonly [number, number])[]> = (text, ...numbers) =>
  read(text, numbers).map(([x = 0, y = 0]) => [x, y]);

/** Places in space, written like a path. */
export const vecs: Written<Vec[]> = (text, ...numbers) =>
  read(text, numbers).map(([x = 0, y = 0, z = 0]) => [x, y, z]);

/** 0, 1, 2 and so on, for `count` pieces that are alike. */
export const range = (count: number) => Array.from({ length: count }, (_, index) => index);

type Curve = (at: number) => number;

/** A smooth curve through knots, each written as its place and its value, places rising. */
export const curve: Written<Curve> = (...path) => through(dots(...path));

export function through(knots: readonly (readonly [number, number])[]): Curve {
  let lastAt = Number.NaN;
  let last = 0;
  return (at) => {
    // A sheet asks for the same place all along a row.
    if (at === lastAt) return last;
    let index = 0;
    while (index < knots.length - 2 && at > knots[index + 1]![0]) index++;
    const from = knots[index]!;
    const to = knots[index + 1]!;
    const before = knots[index - 1] ?? from;
    const after = knots[index + 2] ?? to;
    const width = to[0] - from[0];
    const t = Math.min(1, Math.max(0, (at - from[0]) / width));
    const leave = ((to[1] - before[1]) / (to[0] - before[0])) * width;
    const arrive = ((after[1] - from[1]) / (after[0] - from[0])) * width;
    lastAt = at;
    last =
      (2 * t ** 3 - 3 * t ** 2 + 1) * from[1] +
      (t ** 3 - 2 * t ** 2 + t) * leave +
      (3 * t ** 2 - 2 * t ** 3) * to[1] +
      (t ** 3 - t ** 2) * arrive;
    return last;
  };
}

export const bump = (distance: number, width: number) =>
  Math.exp(-(distance * distance) / (width * width));

/** Of some numbers the one in the middle of their order. */
export const middleOf = (values: readonly number[]) =>
  values.toSorted((one, other) => one - other)[values.length >> 1] ?? 0;

/** Numbers at even distances. */
export const steps = (from: number, to: number, apart: number) =>
  Array.from({ length: Math.max(1, Math.ceil((to - from) / apart)) }, (_, at) => from + at * apart);

export function smooth(from: number, to: number, at: number): number {
  const t = Math.min(1, Math.max(0, (at - from) / (to - from)));
  return t * t * (3 - 2 * t);
}

/** Closes a tube's end with a round cap over the last `part` of it. */
export const rounded = (at: number, part = 0.2) =>
  Math.sqrt(Math.max(0, 1 - Math.max(0, (at - 1 + part) / part) ** 2));
