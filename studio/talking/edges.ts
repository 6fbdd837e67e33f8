import type { Opening } from "../photos/marks";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { onFace, type Place } from "./place";

/** The edges of an opening in the measure of its face, at even steps from corner to corner. */
export interface Edges {
  left: number;
  right: number;
  upper: Float32Array;
  lower: Float32Array;
}

export const COLUMNS = 64;

/** How far to the side a column is. */
export const sideOf = ({ left, right }: Pick<Edges, "left" | "right">, column: number) =>
  left + ((right - left) * column) / COLUMNS;

/** The column that is nearest to a place. */
export const columnAt = ({ left, right }: Edges, a: number) =>
  Math.round(Math.min(1, Math.max(0, (a - left) / (right - left))) * COLUMNS);

const columns = (value: (column: number) => number) =>
  Float32Array.from({ length: COLUMNS + 1 }, (_, column) => value(column));

export function edgesOf(opening: Opening, place: Place): Edges {
  const [upper, lower] = opening.map((line) => line.map((dot) => onFace(place, dot)));
  return joined(upper!, lower!);
}

/** Two lines of dots that share their ends. */
export function joined(upper: readonly Dot[], lower: readonly Dot[]): Edges {
  const ends = { left: upper[0]![0], right: upper.at(-1)![0] };
  const along = (line: readonly Dot[]) =>
    columns((column) => {
      const a = sideOf(ends, column);
      const next = line.findIndex((dot) => dot[0] >= a);
      const [from, to] = [line[Math.max(0, next - 1)]!, line.at(next)!];
      const part = Math.min(1, Math.max(0, (a - from[0]) / (to[0] - from[0] || 1)));
      return from[1] + (to[1] - from[1]) * part;
    });
  return { ...ends, upper: along(upper), lower: along(lower) };
}

/** The same lines between other ends; beyond the old ones they go on as they ended. */
export function between(edges: Edges, left: number, right: number): Edges {
  const along = (line: Float32Array) =>
    columns((column) => line[columnAt(edges, sideOf({ left, right }, column))]!);
  return { left, right, upper: along(edges.upper), lower: along(edges.lower) };
}

/** Leaves out what lies beyond the first and the last column that belong to the opening. */
export function trimmed(edges: Edges, isPart: (column: number) => boolean): Edges {
  const parts = Array.from(edges.upper, (_, column) => column).filter(isPart);
  const first = Math.min(COLUMNS / 4, parts[0] ?? 0),
    last = Math.max((COLUMNS * 3) / 4, parts.at(-1) ?? COLUMNS);
  return between(edges, sideOf(edges, first), sideOf(edges, last));
}

/** The lines come together in the corners. */
export function meeting({ left, right, upper, lower }: Edges): Edges {
  const join = (line: Float32Array) =>
    line.map((edge, column) => {
      const away = Math.min(column, COLUMNS - column) / COLUMNS;
      const middle = (upper[column]! + lower[column]!) / 2;
      return middle + (edge - middle) * smooth(0, 0.12, away);
    });
  return { left, right, upper: join(upper), lower: join(lower) };
}

/** Evens out a line. */
export const calm = (line: Float32Array, reach: number) =>
  line.map((_, at) => {
    const around = line.subarray(Math.max(0, at - reach), at + reach + 1);
    return around.reduce((sum, value) => sum + value, 0) / around.length;
  });
