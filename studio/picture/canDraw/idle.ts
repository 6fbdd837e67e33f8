import { readWish, type Telling, type Word } from "../../words/readWish";
import { type Brief, readBrief } from "../brief";
import { isSummary } from "../casting/still";
import { isTable } from "../scene";
import type { Plan } from "./plan";

/** What one looks for wherever it is named; what a thing is made of, or where a place is, only tells of another. */
const visible = /^(?:animal|plant|food|thing|clothing|hair|place|weather)$/;
const isVisible = ({ kind = "act", part, draws }: Word) =>
  visible.test(kind) &&
  Object.keys(draws).length > 0 &&
  !(part === "of" && /thing|place/.test(kind));

const written = (brief: Brief) =>
  JSON.stringify(brief, (name, value) =>
    name === "called" ? undefined : value instanceof Map ? [...value] : value,
  );

/** Tells of a word whether the picture has nothing of what it names, and would be the same without it. */
export function idleOn(brief: Brief, { marks }: Plan, { text, words }: Telling) {
  const whole = written(brief);
  const isThere = ({ kind, draws }: Word) =>
    Object.values(draws)
      .flat()
      .some(
        (name) =>
          typeof name !== "string" ||
          whole.includes(`"${name}"`) ||
          // Every street has its doors, but nobody sits before one.
          (kind !== "place" && marks.has(name)),
      );
  // "墙边" is somewhere in the village that was named before.
  const isPlaced = words.some((word) => word.kind === "place" && !isTable(word) && isThere(word));
  return (word: Word): boolean => {
    const { at, text: own, kind } = word;
    if (!isVisible(word) || isThere(word) || isSummary(word, words)) return false;
    if (kind === "place" && isPlaced) return false;
    const rest = text.slice(0, at) + " ".repeat(own.length) + text.slice(at + own.length);
    return written(readBrief({ ...readWish(rest), text }, brief.seed)) === whole;
  };
}
