import type { Canvas } from "@napi-rs/canvas";
import { differ, pixelsOf } from "../renderer/pixels";

/**
 * Decides what belongs to a subject where a guess isn't sure. All values go from 0 to 1: the guess holds as far
 * as it is sure, and spreads as far as the colours stay alike.
 */
export function settle(picture: Canvas, guess: Float32Array): Float32Array {
  const { data, width } = pixelsOf(picture);
  const usual = usualOf(data, width, spread(data, width, guess));
  const agreed = guess.map((share, dot) => shareOf(oddsOf(share) + oddsOf(usual[dot]!, 0.06)));
  return spread(data, width, agreed);
}

/** In odds, what several know of the same can be added up. Nothing is surer than `doubt` allows. */
export function oddsOf(share: number, doubt = 0.005): number {
  const fair = Math.min(1 - doubt, Math.max(doubt, share));
  return Math.log(fair / (1 - fair));
}
export const shareOf = (odds: number) => 1 / (1 + Math.exp(-odds));

/** How far a value spreads over one colour, and how much colours may differ for it. */
const reach = 16,
  calm = 9;
const alike = Float32Array.from({ length: 766 }, (_, apart) => Math.exp(-apart / calm));

/** Carries what is sure over to what isn't, along rows and columns in turn. */
function spread(data: Uint32Array, width: number, guess: Float32Array): Float32Array {
  const height = data.length / width;
  const trust = guess.map((share) => (2 * share - 1) ** 2 + 1e-4);
  const value = guess.map((share, dot) => share * trust[dot]!);
  const links = new Float32Array(Math.max(width, height));
  /** Finds the values between which neighbours pull, from the first to the last and back again. */
  const settleLine = (start: number, step: number, count: number, pull: number) => {
    let [before, link] = [0, 0];
    for (let index = 0, dot = start; index < count; index++, dot += step) {
      const next = index < count - 1 ? pull * alike[differ(data[dot]!, data[dot + step]!)]! : 0;
      const all = 1 + before + next - before * link;
      link = next / all;
      links[index] = link;
      const last = index > 0 ? dot - step : dot;
      value[dot] = (value[dot]! + before * value[last]!) / all;
      trust[dot] = (trust[dot]! + before * trust[last]!) / all;
      before = next;
    }
    for (let index = count - 2, dot = start + index * step; index >= 0; index--, dot -= step) {
      value[dot]! += links[index]! * value[dot + step]!;
      trust[dot]! += links[index]! * trust[dot + step]!;
    }
  };
  for (const share of [0.76, 0.19, 0.05]) {
    const pull = 2 * share * reach ** 2;
    for (let row = 0; row < height; row++) settleLine(row * width, 1, width, pull);
    for (let column = 0; column < width; column++) settleLine(column, width, height, pull);
  }
  return value.map((sum, dot) => sum / trust[dot]!);
}

/** Colours are counted in so many steps, and in so many parts of the longer side. */
const shades = 12,
  parts = 10;

/** How much of what has the same colour hereabouts belongs to the subject. */
function usualOf(data: Uint32Array, width: number, guess: Float32Array): Float32Array {
  const height = data.length / width;
  const side = Math.max(width, height) / parts;
  const [wide, high] = [Math.ceil(width / side) + 1, Math.ceil(height / side) + 1];
  const shade = (value: number) => Math.floor(((value & 255) * shades) / 256);
  const places = new Int32Array(data).map((colour, dot) => {
    const [x, y] = [Math.round((dot % width) / side), Math.round(Math.floor(dot / width) / side)];
    const tint = shade(colour) + shades * (shade(colour >>> 8) + shades * shade(colour >>> 16));
    return tint + shades ** 3 * (x + wide * y);
  });
  const all = new Float32Array(shades ** 3 * wide * high),
    own = new Float32Array(all.length);
  for (const [dot, share] of guess.entries()) {
    const sure = (2 * share - 1) ** 4;
    all[places[dot]!]! += sure;
    own[places[dot]!]! += sure * share;
  }
  for (const counts of [all, own]) {
    let step = 1;
    for (const size of [shades, shades, shades, wide, high]) {
      soften(counts, step, size);
      // Farther across places than across colours.
      if (step >= shades ** 3) soften(counts, step, size);
      step *= size;
    }
  }
  return guess.map((_, dot) => (own[places[dot]!]! + 0.025) / (all[places[dot]!]! + 0.05));
}

/** Shares counts with their neighbours along one side of a grid. */
function soften(counts: Float32Array, step: number, size: number) {
  for (let row = 0; row < counts.length; row += step * size)
    for (let start = row; start < row + step; start++) {
      let before = 0;
      for (let index = 0, at = start; index < size; index++, at += step) {
        const now = counts[at]!;
        const next = index < size - 1 ? counts[at + step]! : 0;
        counts[at] = (before + 2 * now + next) / 4;
        before = now;
      }
    }
}
