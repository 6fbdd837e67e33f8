import { type Missing, undrawable } from "../../words/canDraw";
import { type Beat, beatsOf } from "./beats";
import { readScreenplay } from "./screenplay";

/** What nobody can draw is left out of a story that goes on without it. */
export function playable(beats: readonly Beat[]): readonly Beat[] {
  const left = beats.filter(({ line, telling }) => line || !undrawable(telling));
  return left.length > 0 ? left : beats;
}

/** Faster than so many characters a second nobody is understood, and between two lines there is a breath. */
const fastest = 8;
const breath = 0.5;

/** How long the lines of a script take at least, in seconds. */
export const secondsToSay = (script: string): number =>
  readScreenplay(script)
    .shots.flatMap(({ lines }) => lines)
    .reduce(
      (sum, { words }) => sum + words.replace(/[^\p{L}\p{N}]/gu, "").length / fastest + breath,
      0,
    );

/**
 * What a film can't do without and nobody can draw: it begins with it, or half of its shots are about it. Where
 * people speak, they are what counts.
 */
export function unplayable(script: string): Missing | undefined {
  const { scene, shots } = readScreenplay(script);
  const beats = beatsOf(scene, shots);
  if (beats.some(({ line }) => line)) return undefined;
  const missing = beats.map(({ telling }) => undrawable(telling));
  const found = missing.filter((one) => one !== undefined);
  return missing[0] ?? (found.length * 2 >= beats.length ? found[0] : undefined);
}
