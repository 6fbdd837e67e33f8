import type { Marks, Opening } from "../photos/marks";
import { middleOf, smooth, steps } from "../renderer/curves";
import { luma, type Pixels, partsOf } from "../renderer/pixels";
import {
  between,
  COLUMNS,
  calm,
  columnAt,
  type Edges,
  edgesOf,
  meeting,
  sideOf,
  trimmed,
} from "./edges";
import { type Place, seenAt } from "./place";

export interface Lips extends Edges {
  /** Teeth or the inside can be seen already. */
  isOpen: boolean;
  hasTeeth?: boolean;
}

/** How much of its light a colour lacks at least: nothing for greys. */
const tintOf = (dot: number) => 1 - Math.min(...partsOf(dot)) / Math.max(1, ...partsOf(dot));

/** Looks for the very edges of the lips, near to where they were found. */
export function lipsOn(pixels: Pixels, place: Place, { mouth, lips }: Marks): Lips {
  const found = edgesOf(mouth, place);
  const { left, right, upper, lower } = found;
  const look = (a: number, b: number) => seenAt(pixels, place, a, b);
  const cheeks = [left - 0.12, right + 0.12].map((a) => look(a, -0.12));
  const skin = [...cheeks, look((left + right) / 2, 0.42)];
  const light = middleOf(skin.map(luma)),
    pale = middleOf(skin.map(paleOf)),
    tint = middleOf(skin.map(tintOf));
  const smile = smileOn(look, found, edgesOf(outlineOf(lips), place), { light, pale });
  if (smile) return { ...meeting(smile), isOpen: true, hasTeeth: true };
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

/** How pale a colour is: white things are, lips and the dark between them aren't. */
const paleOf = (dot: number) => Math.min(...partsOf(dot));

const outlineOf = (lips: Marks["lips"]): Opening => [
  lips.slice(0, 11),
  [lips[0]!, ...lips.slice(11).reverse(), lips[10]!],
];

/** The edges of teeth, which are paler than lips and skin; nothing if none are seen. */
function smileOn(
  look: (a: number, b: number) => number,
  found: Edges,
  outline: Edges,
  skin: { light: number; pale: number },
): Edges | undefined {
  const seen = Array.from(found.upper, (_, column) => {
    const a = sideOf(found, column),
      at = columnAt(outline, a);
    const levels = steps(outline.upper[at]! + 0.025, outline.lower[at]! - 0.025, 0.01);
    const pale = levels.map((b) => paleOf(look(a, b)));
    const most = Math.max(...pale);
    const peak = pale.indexOf(most);
    const isLip = (side: readonly number[]) => {
      const edge = (most + Math.min(...side)) / 2;
      return (value: number) => value < edge;
    };
    const above = pale.slice(0, peak + 1),
      below = pale.slice(peak);
    const end = below.findIndex(isLip(below));
    return {
      most,
      light: luma(look(a, levels[peak]!)),
      seam: Math.min(...above),
      lip: Math.min(...below),
      last: pale.at(-1)!,
      top: levels[above.findLastIndex(isLip(above)) + 1] ?? 0,
      foot: levels[end < 0 ? levels.length - 1 : peak + end] ?? 0,
    };
  });
  const inner = seen.slice(COLUMNS / 4, (COLUMNS * 3) / 4);
  const usual = (part: "most" | "light" | "seam" | "lip" | "last") =>
    middleOf(inner.map((one) => one[part]));
  const bright = usual("most"),
    lip = usual("lip");
  const isPale = bright > 1.15 * skin.pale && usual("light") > 1.06 * skin.light;
  // Above shut lips there is a dark seam, above teeth there is a lip.
  if (!isPale || bright < 1.35 * lip || usual("seam") < 0.6 * lip) return undefined;
  // The lines that were found have the right form and corners, but often run beside the edges.
  const line = (side: "top" | "foot", usual: Float32Array, more = 0) => {
    const off = more + middleOf(inner.map((one, at) => one[side] - usual[at + COLUMNS / 4]!));
    return usual.map((edge, column) => {
      const aside = Math.abs((2 * column) / COLUMNS - 1);
      return edge + off * smooth(1, 0.6, aside);
    });
  };
  // Some teeth are longer than most: their ends mustn't stay on the lower lip.
  const ends = line("foot", found.lower, 0.012);
  // Below the teeth of a laugh it is dark, down to the lip.
  const laughs = lip < 0.4 * usual("last");
  const lower = laughs ? ends.map((end, at) => Math.max(end, found.lower[at]!)) : ends;
  return { ...found, upper: line("top", found.upper), lower };
}

/** Whether both lines run without jumps. */
const isEven = ({ upper, lower }: Edges) =>
  [upper, lower].every((line) => {
    const smoother = calm(line, 5);
    return calm(line, 1).every((edge, column) => Math.abs(edge - smoother[column]!) < 0.03);
  });

/** Lips that are shut meet in a shade: the darkest way from corner to corner. */
export function seamOn(pixels: Pixels, place: Place, edges: Edges): Float32Array {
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
