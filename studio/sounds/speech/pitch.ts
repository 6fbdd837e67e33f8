import { likeness } from "../fourier";
import type { Sound } from "../sound";

/** Values in a second that are enough to hear a pitch by. */
export const PITCH_RATE = 8000;
const LOWEST = 55,
  HIGHEST = 520;
const STEP = PITCH_RATE / 100,
  SPAN = 240;

/** The pitch of a sound a hundred times a second, in hertz; 0 where there is none. */
export function pitchesOf(sound: Sound): Float32Array {
  const shortest = Math.floor(PITCH_RATE / HIGHEST),
    longest = Math.ceil(PITCH_RATE / LOWEST);
  const count = Math.max(0, Math.floor((sound.length - SPAN - longest) / STEP));
  const alike = new Float64Array(longest + 2);
  return Float32Array.from({ length: count }, (_, step) => {
    const start = step * STEP;
    let own = 0;
    for (let at = start; at < start + SPAN; at++) own += sound[at]! ** 2;
    if (own / SPAN < 1e-5) return 0;
    let best = 0;
    for (let lag = shortest - 1; lag <= longest; lag++) {
      alike[lag] = likeness(sound, start, SPAN, lag);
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
      return PITCH_RATE / (lag + aside);
    }
    return 0;
  });
}
