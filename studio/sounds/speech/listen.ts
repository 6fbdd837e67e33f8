import type { Sound } from "../sound";
import { PITCH_RATE, pitchesOf } from "./pitch";
import { type Timbre, timbreOf } from "./timbre";

/** Values in a second that are enough for all that tells voices apart. */
export const HEARD_RATE = 2 * PITCH_RATE;

export type Heard = {
  /** Its middle, in hertz. */
  pitch: number;
  /** How far it moves, in semitones. */
  range: number;
  /** Syllables in a second. */
  pace: number;
  timbre: Timbre;
};

/** What there is to tell of whoever speaks in a sound; nothing where nobody does. */
export function listen(sound: Sound): Heard | undefined {
  const low = Float32Array.from(
    { length: sound.length >> 1 },
    (_, at) => (sound[2 * at]! + sound[2 * at + 1]!) / 2,
  );
  const pitches = pitchesOf(low);
  const heard = pitches.filter((pitch) => pitch > 0).sort();
  // Half a second of voice at least, or there is nobody to tell of.
  if (heard.length < 50 || isMusic(low, pitches)) return;
  const at = (part: number) => heard[Math.floor(part * (heard.length - 1))]!;
  return {
    pitch: at(0.5),
    range: 12 * Math.log2(at(0.85) / at(0.15)),
    pace: syllablesIn(low),
    timbre: timbreOf(sound, HEARD_RATE, pitches),
  };
}

/** Whoever speaks glides from tone to tone and rests between words. Instruments and singers hold their notes. */
function isMusic(sound: Sound, pitches: Float32Array): boolean {
  return heldIn(pitches) > 0.45 || quietIn(sound) < 0.2;
}

/** How far a voice may waver, as a part of its pitch, and still hold its note. */
const WAVER = 2 ** 0.04;

/** How much of what has a pitch stays on it for an eighth of a second. */
function heldIn(pitches: Float32Array): number {
  let held = 0,
    voiced = 0,
    long = 0,
    lowest = 0,
    highest = 0;
  for (const pitch of pitches) {
    if (pitch > 0) voiced++;
    [lowest, highest] = [Math.min(lowest, pitch), Math.max(highest, pitch)];
    if (pitch > 0 && highest < WAVER * lowest) {
      long++;
      continue;
    }
    // Another note begins, or nobody sings.
    if (long > 12) held += long;
    [long, lowest, highest] = [pitch > 0 ? 1 : 0, pitch, pitch];
  }
  return held / Math.max(1, voiced);
}

/** How much of a sound is half as loud as the second around it, or less. */
function quietIn(sound: Sound): number {
  const moments = Array.from({ length: Math.floor(sound.length / 160) }, (_, at) =>
    Math.sqrt(sound.subarray(at * 160, at * 160 + 160).reduce((sum, one) => sum + one ** 2, 0)),
  );
  const quiet = moments.filter((loud, at) => {
    const around = moments.slice(Math.max(0, at - 25), at + 25);
    return loud < around.reduce((sum, one) => sum + one, 0) / around.length / 2;
  });
  return quiet.length / Math.max(1, moments.length);
}

/** Syllables in a second of speech, without its pauses: each is a hill of loudness. */
function syllablesIn(sound: Sound): number {
  let smooth = 0;
  const heights: number[] = [];
  for (let at = 0; at < sound.length; at++) {
    smooth += (Math.abs(sound[at]!) - smooth) * 0.0035;
    if (at % (PITCH_RATE / 100) === 0) heights.push(smooth);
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
