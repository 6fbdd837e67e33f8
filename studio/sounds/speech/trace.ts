import { createFourier, createWindow, likeness } from "../fourier";
import type { Sound } from "../sound";
import { SPOKEN_PITCH, SPOKEN_RATE } from "./pronounce";

const SIZE = 1024;
/** Steps in a second, and the number of tones that each step is described by. */
export const STEPS = 200,
  TONES = SIZE / 2 + 1;
/** Hertz from one tone to the next. */
export const TONE_WIDTH = SPOKEN_RATE / SIZE;

/** What the mouth does while it speaks, freed of the pitch that it speaks with. */
export type Trace = {
  count: number;
  /** For each step how loud each tone is, as the logarithm of its strength. */
  tones: Float32Array;
  /** For each step how much of it is voice, and not breath: 0 to 1. */
  voiced: Float32Array;
};

const fourier = createFourier(SIZE);

export function traceMouth(sound: Sound): Trace {
  const count = Math.ceil((sound.length / SPOKEN_RATE) * STEPS) + 1;
  const tones = new Float32Array(count * TONES),
    voiced = new Float32Array(count);
  const period = SPOKEN_RATE / SPOKEN_PITCH,
    reach = Math.round(period * 1.5);
  const window = createWindow(2 * reach);
  const power = window.reduce((sum, part) => sum + part * part, 0);
  const dull = dampen(sound);
  const real = new Float64Array(SIZE),
    sums = new Float64Array(TONES + 1);
  for (let step = 0; step < count; step++) {
    const middle = Math.round((step * SPOKEN_RATE) / STEPS);
    real.fill(0);
    for (let at = 0; at < window.length; at++)
      real[at] = (sound[middle - reach + at] ?? 0) * window[at]!;
    const imaginary = fourier(real);
    for (let tone = 0; tone < TONES; tone++)
      sums[tone + 1] = sums[tone]! + (real[tone]! ** 2 + imaginary[tone]! ** 2) / power;
    for (let tone = 0; tone < TONES; tone++)
      tones[step * TONES + tone] = 0.5 * Math.log(average(sums, tone) + 1e-10);
    voiced[step] = voiceAt(dull, middle, Math.round(period));
  }
  return { count, tones, voiced };
}

/** Over the width of one harmonic, so that none of them shows. */
function average(sums: Float64Array, tone: number): number {
  const half = SPOKEN_PITCH / TONE_WIDTH / 2;
  const low = Math.max(0, tone + 0.5 - half),
    high = Math.min(TONES, tone + 0.5 + half);
  return (sumTo(sums, high) - sumTo(sums, low)) / (high - low);
}

function sumTo(sums: Float64Array, place: number): number {
  const whole = Math.min(TONES - 1, Math.floor(place));
  return sums[whole]! + (sums[whole + 1]! - sums[whole]!) * (place - whole);
}

/** Voice repeats itself with each period, breath doesn't. The period wavers a little. */
function voiceAt(dull: Sound, middle: number, period: number): number {
  let best = 0;
  const waver = Math.ceil(period * 0.04),
    start = middle - Math.round(1.5 * period);
  for (let lag = period - waver; lag <= period + waver; lag += 2)
    best = Math.max(best, likeness(dull, start, 2 * period, lag, 2));
  return Math.max(0, Math.min(1, (best - 0.7) / 0.2));
}

/** Without its high tones, which change too quickly to be compared. */
function dampen(sound: Sound): Sound {
  let first = 0,
    second = 0;
  return sound.map((value) => {
    first += (value - first) * 0.8;
    second += (first - second) * 0.8;
    return second;
  });
}
