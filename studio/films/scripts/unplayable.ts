import type { Brief } from "../../picture/brief";
import { type Missing, undrawable } from "../../words/canDraw";
import { seenIn } from "../../words/seen";
import { type Beat, beatsOf } from "./beats";
import { createCast } from "./cast";
import { readScreenplay } from "./screenplay";

/** Faster than so many characters a second nobody is understood, and between two lines there is a breath. */
const fastest = 8;
const breath = 0.5;

/** Less than this nobody can take in. */
export const shortest = 1.2;

/** How long it takes at least to show and say all that a script tells, in seconds. */
export function secondsToTell(script: string): number {
  const { scene, shots } = readScreenplay(script);
  return beatsOf(scene, shots).reduce((sum, { line, titles = [] }) => {
    const signs = line?.words.replace(/[^\p{L}\p{N}]/gu, "").length;
    return sum + Math.max(signs ? signs / fastest + breath : shortest, titles.length * shortest);
  }, 0);
}

/** Someone who is told of, but has no room on the picture. */
function absent({ roles, line }: Beat, { subject }: Brief): Missing | undefined {
  const people = roles.filter(({ age }) => age !== "animal");
  const [first, other] = people;
  if (!first || line) return undefined;
  const { beside = [], baby } = subject.kind === "person" ? subject : {};
  const count = subject.kind === "person" ? 1 + beside.length + (baby ? 1 : 0) : 0;
  const { name, word } = other ?? first;
  return count < people.length ? { name, at: word.at, kind: "person", isSide: true } : undefined;
}

/** A place that is named, where the picture shows none that is. */
function misplaced({ telling }: Beat, { setting, room, land = [] }: Brief): Missing | undefined {
  const places = seenIn(telling).filter(({ kind, draws }) => kind === "place" && draws.setting);
  const isThere = places.some(
    ({ draws }) =>
      (draws.setting === setting && (!draws.room || draws.room === room)) ||
      draws.land?.some((name) => land.includes(name)),
  );
  const [first] = places;
  return first && !isThere ? { name: first.text, at: first.at, kind: "place" } : undefined;
}

/** What a film would lack of its script, by the pictures that it would show. */
export function unplayable(script: string): Missing | undefined {
  const { scene, whole, shots } = readScreenplay(script);
  const pictureOf = createCast({ seed: 1, script }, whole);
  const missing = beatsOf(scene, shots).map((beat) => {
    const brief = pictureOf(beat);
    return undrawable(beat.telling, brief) ?? absent(beat, brief) ?? misplaced(beat, brief);
  });
  // "下班高峰，" shows nothing by itself, and needn't where something else does.
  const isNothing = missing.every((one) => one !== undefined);
  return missing.find((one) => one && (isNothing || one.kind !== "idea"));
}
