import { type Missing, undrawable } from "../../words/canDraw";
import type { Telling, Word } from "../../words/readWish";
import { type Beat, beatsOf } from "./beats";
import { readScreenplay } from "./screenplay";

/**
 * The same without those clauses that nobody can draw, if they only add something to what a film shows: "她打开礼物，
 * 惊喜地捂住嘴". The first stays, whom it is about, and half of it.
 */
function withoutDetails(telling: Telling): Telling | undefined {
  const clauses = [...telling.text.matchAll(/[^，。！？；\n]+/g)];
  let left = telling;
  for (let most = clauses.length / 2; ; most--) {
    const missing = undrawable(left);
    if (!missing) return left;
    const at = clauses.findLastIndex(({ index }) => index <= missing.at);
    const from = clauses[at]?.index ?? 0,
      to = clauses[at + 1]?.index ?? telling.text.length;
    const isLeft = (word: Word) => word.at < from || word.at >= to;
    if (!missing.isSide || most < 1 || at < 1 || (left.head && !isLeft(left.head)))
      return undefined;
    const deeds = left.deeds.filter(({ act }) => isLeft(act));
    left = { ...left, words: left.words.filter(isLeft), deeds };
  }
}

/** What nobody can draw is left out of a story that goes on without it. */
export function playable(beats: readonly Beat[]): readonly Beat[] {
  const left = beats.flatMap((beat) => {
    const telling = beat.line ? beat.telling : withoutDetails(beat.telling);
    return telling ? { ...beat, telling } : [];
  });
  return left.length > 0 ? left : beats;
}

/** Faster than so many characters a second nobody is understood, and between two lines there is a breath. */
const fastest = 8;
const breath = 0.5;

/** How long the lines of a script take at least, in seconds. */
export const secondsToSay = (script: string): number =>
  readScreenplay(script)
    .shots.flatMap(({ lines }) => lines.filter(({ isWritten }) => !isWritten))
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
  const missing = beats.map(({ telling }) =>
    withoutDetails(telling) ? undefined : undrawable(telling),
  );
  const found = missing.filter((one) => one !== undefined);
  return missing[0] ?? (found.length * 2 >= beats.length ? found[0] : undefined);
}
