import { createFourier, createWindow, likeness } from "../fourier";
import type { Sound } from "../sound";
import { countFormants, HEIGHTS } from "./formants";
import { BANDS } from "./voice";

/** What a voice sounds like, whatever it says and however high. */
export type Timbre = {
  /** How loud each band is on average, in decibels. */
  bands: Float32Array;
  /** How often a formant stands at each height. */
  formants: Float32Array;
  /** How much of its high tones comes back with the next period; the rest is breath. */
  clear: number;
};

const SIZE = 512,
  HALF = SIZE / 2;
const fourier = createFourier(SIZE);
const window = createWindow(SIZE);

/** Listens where there is a pitch; `pitches` has one for each hundredth of a second. */
export function timbreOf(sound: Sound, rate: number, pitches: Float32Array): Timbre {
  const bands = new Float32Array(BANDS.length),
    formants = new Float32Array(HEIGHTS);
  // High tones are weak in every voice; here they count as much.
  const edges = sound.map((value, at) => value - 0.95 * (sound[at - 1] ?? 0));
  const sharp = edges.map((value, at) => value - (edges[at - 1] ?? 0));
  let count = 0,
    clear = 0;
  for (let step = 0; step < pitches.length; step += 2) {
    const pitch = pitches[step]!,
      start = (step * rate) / 100;
    if (pitch === 0 || start + SIZE > sound.length) continue;
    count++;
    clear += comesBack(sharp, start, Math.round(rate / pitch));
    const power = powerOf(edges.subarray(start, start + SIZE));
    const whole = decibels(power.reduce((sum, one) => sum + one, 0));
    for (const band of BANDS.keys())
      bands[band]! += decibels(loudIn(power, band, rate / SIZE)) - whole;
    countFormants(formants, power, rate);
  }
  return { bands: bands.map((loud) => loud / count), formants, clear: clear / count };
}

const decibels = (power: number) => 10 * Math.log10(power + 1e-9);

function powerOf(moment: Sound): Float64Array {
  const real = Float64Array.from(moment, (value, at) => value * window[at]!);
  const imaginary = fourier(real);
  return real.subarray(0, HALF + 1).map((one, tone) => one ** 2 + imaginary[tone]! ** 2 + 1e-9);
}

/** Tones count the less the farther they are from the middle of the band. */
function loudIn(power: Float64Array, band: number, width: number): number {
  const low = BANDS[band - 1] ?? 60,
    middle = BANDS[band]!,
    high = BANDS[band + 1] ?? 7900;
  let sum = 0,
    weights = 0;
  for (let tone = Math.ceil(low / width); tone * width < high; tone++) {
    const hertz = tone * width;
    const weight = Math.min((hertz - low) / (middle - low), (high - hertz) / (high - middle));
    sum += weight * power[tone]!;
    weights += weight;
  }
  return sum / weights;
}

/** How much alike two periods are. The pitch may be a little off. */
const comesBack = (sound: Sound, start: number, period: number) =>
  Math.max(0, ...[-2, -1, 0, 1, 2].map((off) => likeness(sound, start, 2 * period, period + off)));
