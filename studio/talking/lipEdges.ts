import type { Opening } from "../photos/marks";
import { luma, type Pixels } from "../renderer/pixels";
import { middleOf, steps } from "../renderer/sculpt";
import { between, COLUMNS, calm, type Edges, edgesOf, meeting, sideOf, trimmed } from "./edges";
import { type Place, seenAt } from "./place";

export interface Lips extends Edges {
  /** Teeth or the inside can be seen already. */
  isOpen: boolean;
}

/** How much of its light a colour lacks at least: nothing for greys. */
function tintOf(dot: number): number {
  const colours = [dot & 255, (dot >>> 8) & 255, (dot >>> 16) & 255];
  return 1 - Math.min(...colours) / Math.max(1, ...colours);
}

/** Looks for the very edges of the lips, near to where they were found. */
export function lipsOn(pixels: Pixels, place: Place, opening: Opening): Lips {
  const found = edgesOf(opening, place);
  const { left, right, upper, lower } = found;
  const look = (a: number, b: number) => seenAt(pixels, place, a, b);
  const skin = [
    look(left - 0.12, -0.12),
    look(right + 0.12, -0.12),
    look((left + right) / 2, 0.42),
  ];
  const light = middleOf(skin.map(luma)),
    tint = middleOf(skin.map(tintOf));
  if (middleOf(Array.from(upper, (top, column) => lower[column]! - top)) < 0.08) {
    const seam = seamOn(pixels, place, found);
    const isDark = (column: number) =>
      luma(look(sideOf(found, column), seam[column]!)) < 0.8 * light;
    return { ...trimmed({ left, right, upper: seam, lower: seam }, isDark), isOpen: false };
  }
  const isInside = (dot: number) =>
    luma(dot) < 0.52 * light || (luma(dot) > 0.75 * light && tintOf(dot) < 0.68 * tint);
  const wide = between(found, left - 0.08, right + 0.08);
  const inside = Array.from(wide.upper, (top, column) =>
    steps(top - 0.05, wide.lower[column]! + 0.1, 1 / place.unit).filter((b) =>
      isInside(look(sideOf(wide, column), b)),
    ),
  );
  const drawn = {
    ...wide,
    upper: wide.upper.map((usual, column) => inside[column]![0] ?? usual),
    lower: wide.lower.map((usual, column) => inside[column]!.at(-1) ?? usual),
  };
  // In paintings the inside is one plain form; on photos the lines that were found are surer.
  const edges = isEven(drawn) ? trimmed(drawn, (column) => inside[column]!.length > 1) : found;
  return { ...meeting(edges), isOpen: true };
}

/** Whether both lines run without jumps. */
const isEven = ({ upper, lower }: Edges) =>
  [upper, lower].every((line) => {
    const smoother = calm(line, 5);
    return calm(line, 1).every((edge, column) => Math.abs(edge - smoother[column]!) < 0.03);
  });

/** Lips that are shut meet in a shade: the darkest way from corner to corner. */
function seamOn(pixels: Pixels, place: Place, edges: Edges): Float32Array {
  const { upper, lower } = edges;
  const heights = steps(Math.min(...upper) - 0.05, Math.max(...lower) + 0.1, 1 / place.unit);
  /** What the best way to each height costs, column by column. A step up or down costs a little. */
  const costs: number[][] = [];
  const step = 4;
  for (let column = 0; column <= COLUMNS; column++) {
    const a = sideOf(edges, column),
      middle = (upper[column]! + lower[column]!) / 2;
    const before = costs.at(-1);
    const way = (row: number) => before?.[row] ?? (before ? Number.POSITIVE_INFINITY : 0);
    costs.push(
      heights.map((b, row) => {
        const own = luma(seenAt(pixels, place, a, b)) + 120 * Math.abs(b - middle);
        return own + Math.min(way(row), way(row - 1) + step, way(row + 1) + step);
      }),
    );
  }
  let row = costs[COLUMNS]!.indexOf(Math.min(...costs[COLUMNS]!));
  const line = new Float32Array(COLUMNS + 1);
  for (let column = COLUMNS; column >= 0; column--) {
    const cost = costs[column]!;
    for (const next of [row - 1, row + 1]) if (cost[next]! + step < cost[row]!) row = next;
    line[column] = heights[row]!;
  }
  return calm(line, 2);
}
