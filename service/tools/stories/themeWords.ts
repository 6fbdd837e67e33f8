import type { Piece } from "../../../studio/studio";
import type { Entry } from "../../texts/book";
import { kinds } from "../../texts/choose";
import type { Theme } from "./theme";

/** Some words of a theme. */
export interface Words {
  at: number;
  text: string;
  /** What stands there for the "…" of a heading. */
  open: string;
  /** The same with the words of the other groups, and all between them: "运西瓜". */
  phrase?: string;
}

export type Span = Pick<Words, "at" | "text">;
export const overlaps = (one: Span, other: Span) =>
  other.at < one.at + one.text.length && one.at < other.at + other.text.length;

const plain = (word: string) => word.replace(/[.*+?^${}()|[\]\\]/g, "\\$&");

/** "不爱…的小熊": what stands for the dots ends where the theme does, or before "的"; for "……" it goes on to the end. */
function patternOf(word: string): RegExp {
  const parts = word.split(/…+/).map(plain);
  const begin = word.startsWith("…") ? "^" : "";
  return word.includes("……")
    ? new RegExp(`${parts.join("([^，]+)")}(?=，|$)`)
    : new RegExp(`${begin}${parts.join("([^，的]+?)")}(?=的|，|$)`);
}

/** Where a theme says a word, and not only parts of two others: "雪" in "大雪", and in no "雪人", nor "面" in "对面". */
function placeOf(word: string, { text, pieces }: Theme): number {
  const isWord = (at: number) =>
    pieces.some(
      (piece) =>
        (piece.at + piece.text.length === at + word.length && piece.tag !== "f") ||
        (piece.at === at && (word.length > 1 || !piece.tag.startsWith("n"))),
    );
  let at = text.indexOf(word);
  while (at >= 0 && !isWord(at)) at = text.indexOf(word, at + 1);
  return at;
}

/** Whoever names a "路灯" wants no other lamp. */
function wholeWord(word: string, at: number, { pieces }: Theme) {
  const isWhole = (piece: Piece) =>
    piece.at <= at &&
    piece.at + piece.text.length === at + word.length &&
    /^(?:thing|place|clothing|food)$/.test(piece.meaning?.kind ?? "");
  return pieces.find(isWhole) ?? { at, text: word };
}

/** "父亲的军大衣" is about it, whatever it is. */
function ownedIn({ pieces }: Theme, kind: string): Words | undefined {
  const [owner, sign, thing] = pieces.slice(-3);
  const isOwned = /^(?:person|animal)$/.test(owner?.meaning?.kind ?? "") && sign?.text === "的";
  return thing?.meaning && isOwned && kind === thing.meaning.kind
    ? { at: thing.at, text: thing.text, open: thing.text }
    : undefined;
}

/** Where a theme says a word of a heading. */
function wordIn(theme: Theme, word: string): Words | undefined {
  if (word === "〈做的事〉") return theme.deed;
  const kind = kinds[word];
  if (kind) return ownedIn(theme, kind);
  if (!word.includes("…")) {
    const at = placeOf(word, theme);
    return at < 0 ? undefined : { ...wholeWord(word, at, theme), open: "" };
  }
  const found = patternOf(word).exec(theme.text);
  const isWord = found && theme.pieces.some(({ at }) => at === found.index);
  return isWord ? { at: found.index, text: found[0], open: found.slice(1).join("") } : undefined;
}

/** What a theme says of each group of a heading, the fullest word first, if it speaks of all of them. */
export function wordsFor(theme: Theme, { about, not }: Entry): Words[] | undefined {
  if (not.some((word) => wordIn(theme, word))) return undefined;
  const found = about.map((group) =>
    group
      .flatMap((word) => wordIn(theme, word) ?? [])
      .sort((one, other) => other.text.length - one.text.length),
  );
  const best = found.flatMap(([words]) => words ?? []);
  if (best.length < about.length) return undefined;
  const from = Math.min(...best.map(({ at }) => at));
  const to = Math.max(...best.map(({ at, text }) => at + text.length));
  return found.flat().map((words) => ({ ...words, phrase: theme.text.slice(from, to) }));
}
