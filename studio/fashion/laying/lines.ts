import { between, direction, distance } from "../../photos/joints";
import { middleOf, range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { type Cloth, edgeFrom, type Reach } from "./cloth";

/** Goes across a garment on its photo. */
export type Line = readonly [left: Dot, right: Dot];

export const middle = ([left, right]: Line) => between(left, right);

/** A place in a row of values, between two of them. */
function valuesAt<Value>(values: readonly Value[], part: number): [Value, Value, number] {
  const at = Math.min(1, Math.max(0, part)) * (values.length - 1);
  const first = Math.min(values.length - 2, Math.floor(at));
  return [values[first]!, values[first + 1]!, at - first];
}

/** A line between others, that lie in even steps. */
export function lineAt(lines: readonly Line[], part: number): Line {
  const [one, next, share] = valuesAt(lines, part);
  return [between(one[0], next[0], share), between(one[1], next[1], share)];
}

export function valueAt(values: readonly number[], part: number): number {
  const [one, next, share] = valuesAt(values, part);
  return one + (next - one) * share;
}

/** Lines from edge to edge of the cloth, between two of which the ends are known. */
export function linesBetween(
  cloth: Cloth,
  first: Line,
  last: Line,
  many: number,
  reach: Reach,
): Line[] {
  const rough = range(many + 1).map((at) => lineAt([first, last], at / many));
  const [left, right] = ([0, 1] as const).map((side) =>
    evened(
      rough.map((line) =>
        edgeFrom(cloth, line[side], direction(line[side === 0 ? 1 : 0], line[side]), reach),
      ),
    ),
  );
  return rough.map((line, at) => {
    const long = distance(...line) || 1;
    return [
      between(line[0], line[1], -left![at]! / long),
      between(line[1], line[0], -right![at]! / long),
    ];
  });
}

/** The same without notches of folds and threads. Where an edge is hidden, it goes on between where it was seen. */
export function evened(values: readonly (number | undefined)[]): number[] {
  const near = (list: readonly number[], at: number, reach: number) =>
    list.slice(Math.max(0, at - reach), at + reach + 1);
  const calm = filled(values).map((_, at, list) => middleOf(near(list, at, 3)));
  return calm.map((_, at) => {
    const around = near(calm, at, 2);
    return around.reduce((sum, value) => sum + value, 0) / around.length;
  });
}

/** At both ends it goes back to nothing. */
function filled(values: readonly (number | undefined)[]): number[] {
  const known: (readonly [at: number, value: number])[] = [
    [-1, 0],
    ...values.flatMap((value, at) => (value === undefined ? [] : [[at, value] as const])),
    [values.length, 0],
  ];
  return values.map((value, at) => {
    if (value !== undefined) return value;
    const next = known.findIndex(([place]) => place > at);
    const [[before, one], [after, other]] = [known[next - 1]!, known[next]!];
    return one + ((other - one) * (at - before)) / (after - before);
  });
}
