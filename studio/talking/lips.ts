import type { Sound } from "../sounds/sound";
import type { Shape } from "./mouth";

/** Steps in a second at which a mouth is told apart. */
const STEPS = 100;

/** How a mouth stands at any second of what it says. */
export function lipsOf(sound: Sound, rate: number): (time: number) => Shape {
  // An "m" hums below 400 Hz, and vowels end where hissing begins: it is spoken through the teeth.
  const opened = openings(levels(sound, rate, 450, 1800));
  const widths = wideness(levels(sound, rate, 250, 900), levels(sound, rate, 1500, 3200));
  return (time) => {
    const step = Math.round(time * STEPS);
    return { open: opened[step] ?? 0, wide: widths[step] ?? 0 };
  };
}

function openings(heard: Float32Array): Float32Array {
  const loud = heard.toSorted()[Math.floor(heard.length * 0.95)] ?? 0;
  // Near silence moves no lips, and a mouth takes a moment to open and longer to close.
  const quiet = Math.max(1e-3, loud * 0.06);
  let open = 0;
  return heard.map((level) => {
    const wanted = Math.min(1, Math.max(0, (level - quiet) / (loud - quiet || 1))) ** 0.6;
    open += (wanted - open) * (wanted > open ? 0.35 : 0.22);
    return open;
  });
}

/** An "i" is bright and spoken with wide lips, a "u" is dark and round. */
function wideness(dark: Float32Array, bright: Float32Array): Float32Array {
  const loud = dark.reduce((most, level) => Math.max(most, level), 1e-3);
  const shares = dark.map((level, step) => bright[step]! / (level + bright[step]! + loud * 0.02));
  const voiced = shares.filter((_, step) => dark[step]! > loud * 0.1).sort();
  const low = voiced[Math.floor(voiced.length * 0.1)] ?? 0,
    high = voiced[Math.floor(voiced.length * 0.9)] ?? 1;
  let wide = 0;
  return shares.map((share, step) => {
    const place = Math.min(1, Math.max(0, (share - low) / (high - low || 1)));
    const wanted = dark[step]! > loud * 0.05 ? 2 * place - 1 : 0;
    wide += (wanted - wide) * 0.12;
    return wide;
  });
}

/** How loud a sound is at each step between two pitches. */
function levels(sound: Sound, rate: number, lowest: number, highest: number): Float32Array {
  const step = rate / STEPS;
  const result = new Float32Array(Math.ceil(sound.length / step));
  const slow = 1 - Math.exp((-2 * Math.PI * lowest) / rate),
    fast = 1 - Math.exp((-2 * Math.PI * highest) / rate);
  let low = 0,
    high = 0;
  for (let at = 0; at < sound.length; at++) {
    low += (sound[at]! - low) * slow;
    high += (sound[at]! - high) * fast;
    result[Math.floor(at / step)]! += (high - low) ** 2 / step;
  }
  return result.map(Math.sqrt);
}
