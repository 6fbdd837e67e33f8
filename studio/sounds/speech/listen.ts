import type { Sound } from "../sound";
import type { Voice } from "./voice";

/** Values in a second that are enough to hear a pitch by. */
export const HEARD_RATE = 8000;
const LOWEST = 55,
  HIGHEST = 520;
const STEP = HEARD_RATE / 100,
  SPAN = 240;

/** The pitch of a sound a hundred times a second, in hertz; 0 where there is none. */
function pitchesOf(sound: Sound): Float32Array {
  const shortest = Math.floor(HEARD_RATE / HIGHEST),
    longest = Math.ceil(HEARD_RATE / LOWEST);
  const count = Math.max(0, Math.floor((sound.length - SPAN - longest) / STEP));
  const alike = new Float64Array(longest + 2);
  return Float32Array.from({ length: count }, (_, step) => {
    const start = step * STEP;
    let own = 0;
    for (let at = start; at < start + SPAN; at++) own += sound[at]! ** 2;
    if (own / SPAN < 1e-5) return 0;
    let best = 0;
    for (let lag = shortest - 1; lag <= longest; lag++) {
      let product = 0,
        other = 1e-9;
      for (let at = start; at < start + SPAN; at++) {
        product += sound[at]! * sound[at + lag]!;
        other += sound[at + lag]! ** 2;
      }
      alike[lag] = product / Math.sqrt(own * other);
      best = Math.max(best, alike[lag]!);
    }
    if (best < 0.5) return 0;
    // Twice the period is as much alike: the first one that is nearly as good counts.
    for (let lag = shortest; lag < longest; lag++) {
      const here = alike[lag]!,
        before = alike[lag - 1]!,
        after = alike[lag + 1]!;
      if (here < best * 0.96 || here < before || here < after) continue;
      const aside = (before - after) / (2 * (before - 2 * here + after) || 1);
      return HEARD_RATE / (lag + aside);
    }
    return 0;
  });
}

/** The voice that resembles what is heard in a recording, sampled at `HEARD_RATE`. */
export function listen(sound: Sound): Voice | undefined {
  const pitches = pitchesOf(sound);
  const heard = pitches.filter((pitch) => pitch > 0).sort();
  // Half a second of voice at least, or there is nobody to resemble.
  if (heard.length < 50) return;
  const at = (part: number) => heard[Math.floor(part * (heard.length - 1))]!;
  const pitch = at(0.5);
  const spread = 12 * Math.log2(at(0.85) / at(0.15));
  const tilt = tiltOf(sound);
  return {
    pitch,
    range: clamp(spread / USUAL.spread, 0.5, 1.8),
    pace: clamp((1.22 * syllablesIn(sound)) / USUAL.syllables, 0.85, 1.6),
    throat: clamp(1 + 0.19 * Math.log2(pitch / 118), 0.88, 1.32),
    breath: 0.2,
    rough: 0.04,
    bright: clamp((tilt - USUAL.tilt) / 2, -2, 2),
  };
}

/** What is measured of the studio's own voices. */
const USUAL = { spread: 10.8, syllables: 5.35, tilt: -9.5 };

const clamp = (value: number, least: number, most: number) =>
  Math.max(least, Math.min(most, value));

/** Syllables in a second of speech, without its pauses: each is a hill of loudness. */
function syllablesIn(sound: Sound): number {
  let smooth = 0;
  const heights: number[] = [];
  for (let at = 0; at < sound.length; at++) {
    smooth += (Math.abs(sound[at]!) - smooth) * 0.0035;
    if (at % STEP === 0) heights.push(smooth);
  }
  const loud = [...heights].sort((one, other) => one - other)[Math.floor(heights.length * 0.9)]!;
  const spoken = heights.filter((height) => height > loud * 0.15).length / 100;
  let hills = 0,
    isRising = false,
    last = 0;
  for (const height of heights) {
    if (isRising ? height > last : height < last) last = height;
    else if (isRising && height < last * 0.8) {
      hills++;
      isRising = false;
      last = height;
    } else if (!isRising && height > last * 1.25 && height > loud * 0.2) {
      isRising = true;
      last = height;
    }
  }
  return hills / Math.max(0.5, spoken);
}

/** How much weaker high tones are than low ones, in decibels. */
function tiltOf(sound: Sound): number {
  let low = 0,
    lows = 0,
    highs = 0;
  for (const value of sound) {
    low += (value - low) * 0.55;
    lows += low ** 2;
    highs += (value - low) ** 2;
  }
  return 10 * Math.log10((highs + 1e-9) / (lows + 1e-9));
}
