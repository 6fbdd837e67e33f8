import { middleOf } from "../renderer/curves";
import { family } from "../renderer/fonts";
import type { Pen } from "../renderer/paint";
import { differ, type Pixels } from "../renderer/pixels";
import type { Writing } from "./textOn";

/** Other words for what stands somewhere. */
export interface Lettering {
  writing: Writing;
  words: string;
}

/** Where words go, in one row or two. */
export interface Line {
  align: "center" | "left" | "right";
  x: number;
  y: number;
  fall: number;
  rows: string[];
  size: number;
  /** How high the line was before. */
  high: number;
}

/** From one row to the next, in parts of their size. */
export const apart = 1.1;

export const fontOf = (words: string, size: number) => `600 ${size}px ${family("sans", words)}`;

/** Finds room for words where others stood, clear of all that stands beside, above and below. */
export function place(
  pen: Pen,
  pixels: Pixels,
  { writing, words }: Lettering,
  all: readonly Writing[],
): Line {
  const { top, foot, fall } = writing;
  const others = all.filter((other) => other !== writing);
  const own = highOf(writing);
  const high = middleOf(all.map(highOf).filter((other) => Math.abs(other / own - 1) < 0.2));
  const align = alignOf(writing, others, high);
  const x = edgesOf(writing)[align];
  const wide = widthAt(x, align, writing, others, high, groundAround(pixels, writing, high));
  const tall = Math.min(
    2.4 * high,
    ...others
      .filter((other) => other.left < writing.right && other.right > writing.left)
      .map((other) => Math.abs(other.top + other.foot - top - foot) / 2),
  );
  const sizeOf = (rows: readonly string[]) => {
    pen.font = fontOf(words, 100);
    const widest = Math.max(...rows.map((row) => pen.measureText(row).width)) / 100;
    return Math.min(high, wide / widest, tall / apart / rows.length);
  };
  const [one, two] = [[words], halves(words)];
  const rows = sizeOf(two) > 1.3 * sizeOf(one) ? two : one;
  return { align, x, y: (top + foot) / 2, fall, rows, size: sizeOf(rows), high };
}

/** How high a line is. Chinese signs fill it, letters only as far as they reach up and down. */
function highOf({ text, top, foot }: Writing): number {
  if (/\p{Script=Han}/u.test(text)) return (foot - top) / 0.92;
  const up = /[A-Z\dbdfhklt]/.test(text) ? 0.73 : 0.53,
    down = /[gjpqy]/.test(text) ? 0.2 : 0;
  return (foot - top) / (up + down);
}

const edgesOf = ({ left, right }: Writing) => ({ center: (left + right) / 2, left, right });

/** Lines stand one below the other, most by their middles or by one of their ends. */
function alignOf(writing: Writing, others: readonly Writing[], high: number): Line["align"] {
  const own = edgesOf(writing);
  const alike = (align: Line["align"]) =>
    others.filter((other) => Math.abs(edgesOf(other)[align] - own[align]) < high / 2).length;
  // Prices stand beside their dishes, in a column of their own.
  const beside = others.filter(({ top, foot }) => top < writing.foot && foot > writing.top);
  const isFirst = beside.some(({ left }) => left > writing.right),
    isLast = beside.some(({ right }) => right < writing.left);
  const usual = isFirst ? "left" : isLast ? "right" : "center";
  return ([usual, "center", "left", "right"] as const).reduce((best, next) =>
    alike(next) > alike(best) ? next : best,
  );
}

/** How far the ground of a line goes on to both sides: to the edge of its sign, but for a margin. */
function groundAround(
  { data, width, height }: Pixels,
  { left, right, top, foot, fall }: Writing,
  high: number,
): [least: number, most: number] {
  const colourAt = (x: number) => {
    const y = Math.round((top + foot) / 2 + fall * (x - (left + right) / 2));
    return data[Math.min(height - 1, Math.max(0, y)) * width + x]!;
  };
  const step = Math.max(1, Math.round(high / 4));
  const end = (from: number, way: number) => {
    let x = Math.min(width - 1, Math.max(0, from));
    while (x + way >= 0 && x + way < width && differ(colourAt(x), colourAt(x + way)) < 40) x += way;
    return x;
  };
  return [end(left, -step) + high / 2, end(right, step) - high / 2];
}

/** How wide a line may get from a place. */
function widthAt(
  x: number,
  align: Line["align"],
  { left, top, right, foot }: Writing,
  others: readonly Writing[],
  high: number,
  [start, end]: readonly [number, number],
): number {
  const beside = others.filter((other) => other.top < foot && other.foot > top);
  const least = Math.max(
    Math.min(left, start),
    ...beside.map((other) => other.right + high / 2).filter((place) => place < left),
  );
  const most = Math.min(
    Math.max(right, end),
    ...beside.map((other) => other.left - high / 2).filter((place) => place > right),
  );
  return { left: most - x, right: x - least, center: 2 * Math.min(x - least, most - x) }[align];
}

/** Cuts a long line at the space that is next to its middle. */
function halves(words: string): string[] {
  const spaces = [...words.matchAll(/ /g)].map(({ index }) => index);
  const far = (space: number) => Math.abs(space - words.length / 2);
  const [middle] = spaces.sort((one, other) => far(one) - far(other));
  return middle ? [words.slice(0, middle), words.slice(middle + 1)] : [words];
}
