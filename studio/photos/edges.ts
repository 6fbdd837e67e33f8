import type { Canvas } from "@napi-rs/canvas";
import type { Colour } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { luma, type Pixels, partsOf, pixelsOf } from "../renderer/pixels";
import { meansOf } from "./means";

/**
 * Each colour behind an edge with each in front of it: the one behind, the way from there to the other in red, green
 * and blue, and the square of that way.
 */
type Pairs = Float32Array;

/** What is covered so little isn't there, and what is covered so much is all there: nobody is a little see-through. */
const none = 0.12,
  solid = 0.9;
/** Colours make no more of a dot than so many times what was seen there: blinds and bars behind hair look like it. */
const most = 1.5;
/** How much the same colour varies, in the light and in the shade: in squares, all three parts together. */
const noise = 1500;

/** Lets colours correct the edge of a cover: between curls, around hairs and along sleeves. */
export function trimmed(picture: Canvas, seen: Float32Array): Float32Array {
  const cover = seen.map((share) => Math.min(1, Math.max(0, (share - none) / (solid - none))));
  const pixels = pixelsOf(picture);
  const { data, width, height } = pixels;
  const reach = Math.max(3, Math.round(Math.max(width, height) / 55));
  const near = meansOf(cover, width, height, reach),
    close = meansOf(cover, width, height, Math.ceil(reach / 3));
  const pairsAt = pairsOn(pixels, close, reach);
  return cover.map((share, dot) => {
    if (near[dot]! > 0.995 || close[dot]! < 0.01) return share;
    // Farther in, what looks like the ground is a pattern, or white teeth.
    const doubt = 0.15 * (1 - smooth(0.9, 0.995, near[dot]!)) + 0.001;
    const found = likely(data[dot]!, share, doubt, pairsAt(dot));
    return Math.max(0, (Math.min(found, most * seen[dot]!) - 0.06) / 0.94);
  });
}

/** Finds the colours on both sides of an edge, for each square of a picture when it is first asked for. */
function pairsOn(pixels: Pixels, close: Float32Array, side: number): (dot: number) => Pairs {
  const { width } = pixels;
  const columns = Math.ceil(width / side);
  const fronts = samplesOf(pixels, side, (dot) => close[dot]! > 0.97),
    backs = samplesOf(pixels, side, (dot) => close[dot]! < 0.03);
  const known = new Map<number, Pairs>();
  return (dot) => {
    const column = Math.floor((dot % width) / side),
      row = Math.floor(dot / width / side);
    const place = row * columns + column;
    const pairs =
      known.get(place) ??
      pairsOf(around(fronts, columns, column, row), around(backs, columns, column, row));
    known.set(place, pairs);
    return pairs;
  };
}

const pairsOf = (fronts: Colour[], backs: Colour[]): Pairs =>
  Float32Array.of(
    ...backs.flatMap((back) =>
      fronts.flatMap((front) => {
        const [x, y, z] = [front[0] - back[0], front[1] - back[1], front[2] - back[2]];
        return [...back, x, y, z, x * x + y * y + z * z];
      }),
    ),
  );

/** The dark, the middle and the bright colour of what counts in each square of a picture. */
function samplesOf(
  { data, width, height }: Pixels,
  side: number,
  counts: (dot: number) => boolean,
): Colour[][] {
  const columns = Math.ceil(width / side);
  const squares = Array.from({ length: columns * Math.ceil(height / side) }, (): number[] => []);
  for (let y = 0; y < height; y += 2)
    for (let x = 0; x < width; x += 2) {
      const dot = y * width + x;
      if (counts(dot))
        squares[Math.floor(y / side) * columns + Math.floor(x / side)]!.push(data[dot]!);
    }
  return squares.map((dots) => {
    if (dots.length < 3) return [];
    dots.sort((one, other) => luma(one) - luma(other));
    const third = dots.length / 3;
    return [0, 1, 2].map((part) => meanOf(dots.slice(part * third, (part + 1) * third)));
  });
}

function meanOf(dots: number[]): Colour {
  const sum = (shift: number) => dots.reduce((all, dot) => all + ((dot >>> shift) & 255), 0);
  return [sum(0) / dots.length, sum(8) / dots.length, sum(16) / dots.length];
}

/** Some colours from the squares that are nearest to one. */
function around(samples: Colour[][], columns: number, column: number, row: number): Colour[] {
  const found: Colour[] = [];
  for (let far = 0; far < 12 && found.length < 12; far++)
    for (let y = row - far; y <= row + far; y++)
      for (let x = column - far; x <= column + far; x++) {
        const isNext = Math.max(Math.abs(y - row), Math.abs(x - column)) === far;
        if (isNext && x >= 0 && x < columns) found.push(...(samples[y * columns + x] ?? []));
      }
  return found.slice(0, 24);
}

/**
 * How much of a dot is in front: each pair of colours tells which mixture of them comes nearest to it, and counts
 * as much as that fits the colour and what was seen before.
 */
function likely(colour: number, share: number, doubt: number, pairs: Pairs): number {
  const [red, green, blue] = partsOf(colour);
  // If no pair fits, all stays as it was.
  let all = 0.001,
    sum = all * share;
  for (let at = 0; at < pairs.length; at += 7) {
    const r = red - pairs[at]!,
      g = green - pairs[at + 1]!,
      b = blue - pairs[at + 2]!,
      x = pairs[at + 3]!,
      y = pairs[at + 4]!,
      z = pairs[at + 5]!;
    const mixed =
      ((r * x + g * y + b * z) / noise + share / doubt) / (pairs[at + 6]! / noise + 1 / doubt);
    const part = Math.min(1, Math.max(0, mixed));
    const apart = (r - part * x) ** 2 + (g - part * y) ** 2 + (b - part * z) ** 2;
    const misfit = apart / noise + (part - share) ** 2 / doubt;
    // Most fit so badly that they don't count.
    if (misfit > 30) continue;
    const fits = Math.exp(-misfit / 2);
    all += fits;
    sum += fits * part;
  }
  return sum / all;
}
