import type { Random } from "../renderer/random";
import { type Level, reach } from "./gaps";

/** What it costs to take something for a dot from another: the columns and rows of both. */
export type Cost = (x: number, y: number, fromX: number, fromY: number) => number;

export const anywhere = ({ isGap, whole }: Level, random: Random) =>
  new Int32Array(isGap.length).map(() => anyOf(whole, random));

const anyOf = (dots: Int32Array, random: Random) => dots[Math.floor(random.next() * dots.length)]!;

/** Takes the places over to a larger copy, and what they showed. */
export function enlarge(
  { level: small, places }: { level: Level; places: Int32Array },
  level: Level,
  random: Random,
): Int32Array {
  const { width, height, isWhole, whole, torn } = level;
  const size = width / small.width;
  const larger = new Int32Array(width * height);
  for (const dot of torn) {
    const x = dot % width,
      y = (dot - x) / width;
    const column = inside(Math.floor(x / size), small.width),
      row = inside(Math.floor(y / size), small.height);
    const from = places[row * small.width + column]!;
    const fromX = from % small.width,
      fromY = (from - fromX) / small.width;
    const place =
      inside(Math.round(x + (fromX - column) * size), width) +
      width * inside(Math.round(y + (fromY - row) * size), height);
    larger[dot] = isWhole[place] ? place : anyOf(whole, random);
  }
  mix(level, larger, new Float32Array(torn.length).fill(1));
  return larger;
}

/** Squares around the outermost dots would lie outside. */
export const inside = (value: number, size: number) =>
  Math.min(size - 1 - reach, Math.max(reach, value));

/**
 * Looks for places that show the same as what surrounds each dot; tells how well they fit. Dots outside of the
 * gaps count `known` times.
 */
export function search(
  { width, height, colours, isGap, torn, isWhole, whole }: Level,
  places: Int32Array,
  cost: Cost,
  known: number,
  random: Random,
  isForward: boolean,
): Float32Array {
  const misfits = new Float32Array(torn.length);
  /** How far two squares are apart; more than `most` need not be known exactly. */
  function compare(dot: number, from: number, most: number): number {
    const x = dot % width,
      fromX = from % width;
    let sum = cost(x, (dot - x) / width, fromX, (from - fromX) / width);
    for (let row = -reach; row <= reach && sum < most; row++) {
      const way = 3 * (from - dot);
      for (let at = dot + row * width - reach, end = at + 2 * reach; at <= end; at++) {
        const red = colours[3 * at]! - colours[3 * at + way]!,
          green = colours[3 * at + 1]! - colours[3 * at + 1 + way]!,
          blue = colours[3 * at + 2]! - colours[3 * at + 2 + way]!;
        sum += (isGap[at] ? 1 : known) * (red * red + green * green + blue * blue);
      }
    }
    return sum;
  }
  const step = isForward ? 1 : -1;
  for (let count = 0; count < torn.length; count++) {
    const index = isForward ? count : torn.length - 1 - count;
    const dot = torn[index]!;
    let best = places[dot]!,
      least = compare(dot, best, Number.POSITIVE_INFINITY);
    const consider = (from: number) => {
      if (!isWhole[from]) return;
      const misfit = compare(dot, from, least);
      if (misfit < least) [best, least] = [from, misfit];
    };
    // What fits the dots beside it goes on here.
    if (places[dot - step]) consider(places[dot - step]! + step);
    if (places[dot - step * width]) consider(places[dot - step * width]! + step * width);
    for (let far = Math.max(width, height) / 2; far >= 1; far /= 2) {
      const x = best % width,
        y = (best - x) / width;
      consider(
        inside(Math.round(x + random.between(-far, far)), width) +
          width * inside(Math.round(y + random.between(-far, far)), height),
      );
    }
    if (least > 2e5) consider(anyOf(whole, random));
    places[dot] = best;
    misfits[index] = least;
  }
  return misfits;
}

/** What the squares over each dot show there, the best fitting before all. */
function shown({ width, colours, isGap, torn }: Level, places: Int32Array, misfits: Float32Array) {
  const sums = new Float32Array(colours.length),
    shares = new Float32Array(isGap.length);
  for (const [index, dot] of torn.entries()) {
    const share = 1 / (misfits[index]! + 300);
    const way = places[dot]! - dot;
    for (let row = -reach; row <= reach; row++) {
      const start = dot + row * width - reach;
      for (let at = start; at <= start + 2 * reach; at++) {
        shares[at]! += share;
        for (let part = 0; part < 3; part++)
          sums[at * 3 + part]! += share * colours[(at + way) * 3 + part]!;
      }
    }
  }
  return sums.map((sum, at) => sum / shares[Math.floor(at / 3)]!);
}

export function mix(level: Level, places: Int32Array, misfits: Float32Array) {
  const { colours, isGap } = level;
  const made = shown(level, places, misfits);
  for (let at = 0; at < made.length; at++)
    if (isGap[Math.floor(at / 3)] && made[at]! >= 0) colours[at] = made[at]!;
}
