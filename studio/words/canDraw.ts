import { isLarge } from "../things/things";
import type { Kind } from "./meanings";
import type { Telling, Word } from "./readWish";

/** What nobody can draw, and what it is: a place, a feat, or who or what a wish is about. */
export interface Missing {
  name: string;
  kind?: Kind;
}

/** Of a crowd only the place can be seen. */
const isDrawn = ({ kind, draws }: Word) =>
  (kind === "person" && !draws.isView) ||
  kind === "act" ||
  (kind !== "person" && Object.keys(draws).length > 0);

/** People can't fly, and ride only what is there. */
function isDone({ draws }: Word, words: readonly Word[]): boolean {
  if (draws.isAfloat)
    return !words.some(({ kind, part }) => kind === "person" && part === "subject");
  if (draws.pose === "ride") return words.some(({ draws: { thing } }) => thing && isLarge(thing));
  return true;
}

/** What a picture can't do without when its first clause names it. */
const needed = new Set<Kind | undefined>(["animal", "thing", "place", "feat"]);

/**
 * What carries a wish and can't be drawn: whom or what it is about, or what the first clause tells of where
 * that is and what it does. What else lies somewhere in the picture may be missing.
 */
export function undrawable({ text, head, words }: Telling): Missing | undefined {
  const [first = ""] = /^[^，。；！？\n]*/.exec(text.slice(head?.at ?? 0)) ?? [];
  const end = (head?.at ?? 0) + first.length;
  const told = words.filter(({ at, part, isDenied }) => at < end && part !== "like" && !isDenied);
  const missing = told.find(
    (word) =>
      !(isDrawn(word) && isDone(word, words)) &&
      needed.has(word.kind) &&
      (word.part !== "of" || word.kind === "feat"),
  );
  const carrying = head && !isDrawn(head) && !isReplaced(head, words) ? head : missing;
  if (!carrying) return undefined;
  const whom =
    carrying.kind === "feat"
      ? words.find(({ at, part }) => at > carrying.at && part === "object")?.text
      : "";
  return { name: `${carrying.text}${whom ?? ""}`, kind: carrying.kind };
}

/** A word that nobody knows may stand beside others that can be seen, and an idea beside anything. */
function isReplaced({ kind }: Word, words: readonly Word[]): boolean {
  const seen = words.filter((word) => isDrawn(word) && word.kind !== "act" && !word.isDenied);
  if (kind === "idea")
    return seen.some((word) => word.kind !== "feeling" && word.kind !== "colour");
  if (kind !== undefined && kind !== "person") return false;
  return seen.some(
    ({ kind, part }) =>
      (part === "subject" || part === "object") &&
      /person|animal|plant|food|thing|place/.test(kind ?? ""),
  );
}
