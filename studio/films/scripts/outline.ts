import type { Role } from "../../words/people";
import { type Beat, isSpoken, readScript } from "./beats";

/** A part of a script as its film will tell it. */
export interface Part {
  /** What is seen, in the words of the script. */
  seen: string;
  /** Who is told to do something there. */
  cast: readonly Role[];
  said: string;
  /** Who is seen saying it. */
  speaker?: Role;
  /** What is to be read. */
  titles: readonly string[];
}

/** What a script has seen, said and written, one after the other. */
export const outlineOf = (script: string): Part[] =>
  readScript(script).beats.map((beat) => {
    const { text, roles, line, titles = [] } = beat;
    const isTheirs = isSpoken(beat);
    return {
      seen: isTheirs ? "" : text.replace(/[，。；\s]+$/, ""),
      cast: isTheirs ? [] : roles,
      said: line?.words ?? "",
      ...(isTheirs && { speaker: roles[0] }),
      titles,
    };
  });

/** Faster than so many characters a second nobody is understood, slower nobody speaks. */
const FASTEST = 8,
  SLOWEST = 4;
/** So long a breath between two lines takes, in seconds. */
const BREATH = 0.5;
/** Less than this nobody can take in. */
export const shortest = 1.2;
/** So long something can be looked at from all sides that happens without a word. */
const ENOUGH = 15;

/** How long a line takes at that speed, if there is one. */
function secondsToSay({ line }: Beat, speed: number): number {
  const signs = line?.words.replace(/[^\p{L}\p{N}]/gu, "").length;
  return signs ? signs / speed + BREATH : 0;
}

const sum = (all: readonly number[]) => all.reduce((one, other) => one + other, 0);

/** How long it takes at least to show and say all that a script tells, in seconds. */
export const secondsToTell = (script: string): number =>
  sum(
    readScript(script).beats.map((beat) =>
      Math.max(secondsToSay(beat, FASTEST) || shortest, (beat.titles?.length ?? 0) * shortest),
    ),
  );

/** The longest film that a script fills; photos can be looked at as long as their owner likes. */
export const secondsToFill = (script: string, hasPhotos = false): number =>
  sum(
    readScript(script).beats.map((beat) => {
      const said = secondsToSay(beat, SLOWEST);
      return said ? Math.max(4, 2 * said) : hasPhotos ? Number.POSITIVE_INFINITY : ENOUGH;
    }),
  );
