import type { Sound } from "../sounds/sound";

/** Steps in a second at which a mouth is told apart. */
const STEPS = 100;

/** How far a mouth stands open at any second of what it says, 0 to 1. */
export function lipsOf(sound: Sound, rate: number): (time: number) => number {
  const heard = levels(sound, rate);
  const ordered = heard.toSorted();
  const loud = ordered[Math.floor(ordered.length * 0.95)] ?? 0;
  // Near silence moves no lips, and a mouth takes a moment to open and longer to close.
  const quiet = Math.max(1e-3, loud * 0.06);
  let open = 0;
  const opened = heard.map((level) => {
    const wanted = Math.min(1, Math.max(0, (level - quiet) / (loud - quiet || 1))) ** 0.6;
    open += (wanted - open) * (wanted > open ? 0.35 : 0.22);
    return open;
  });
  return (time) => opened[Math.round(time * STEPS)] ?? 0;
}

/** How loud vowels are at each step. Hissing is spoken through the teeth, so it hardly counts. */
function levels(sound: Sound, rate: number): Float32Array {
  const step = rate / STEPS;
  const result = new Float32Array(Math.ceil(sound.length / step));
  // Voices are lowest near 100 Hz, and vowels end where hissing begins.
  const slow = 1 - Math.exp((-2 * Math.PI * 120) / rate),
    fast = 1 - Math.exp((-2 * Math.PI * 1800) / rate);
  let low = 0,
    high = 0;
  for (let at = 0; at < sound.length; at++) {
    low += (sound[at]! - low) * slow;
    high += (sound[at]! - high) * fast;
    result[Math.floor(at / step)]! += (high - low) ** 2 / step;
  }
  return result.map(Math.sqrt);
}
