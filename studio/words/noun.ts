import { cut, type Piece } from "./cut";
import { textOf } from "./roles";

/** So long names are said in one go, in characters. */
const LONGEST = 10,
  LONGEST_WHOLE = 12,
  LONGEST_START = 6;

const question = /怎[么样]|为什么|为何|如何|什么|多少|(.)不\1|是否/;
/** Words that make a sentence of what they stand in. */
const tells = ({ text, tag }: Piece) =>
  /^(?:[rdpcy]|u[lzg])/.test(tag) ||
  question.test(text) ||
  /^[很太真最更想要去会能有是让]$/.test(text);

/**
 * The name of what a phrase is about, which can stand wherever a noun can: the phrase itself, its noun without
 * what describes it, or what a sentence begins with. Nothing where a sentence has none.
 */
export function nounIn(phrase: string): string | undefined {
  const pieces = cut(phrase);
  const last = pieces.findLastIndex(({ text }) => text === "的");
  const own = pieces.slice(last + 1),
    name = textOf(own);
  const isName = own.length === 1 || name.length <= 3 || (!own.some(tells) && endsWithNoun(own));
  if (name && name.length <= LONGEST && isName && !question.test(phrase)) {
    const [first, second] = pieces;
    const isDone = last > 0 && first?.tag === "v" && second?.text !== "的";
    return phrase.length <= LONGEST_WHOLE && !isDone ? phrase : name;
  }
  const begin = pieces.slice(0, pieces.findIndex(tells));
  const start = textOf(begin);
  const isThing =
    /^(?:n|s|l|vn|$)/.test(begin.at(-1)?.tag ?? "v") &&
    begin.every(({ meaning, tag }) => meaning?.kind !== "person" && tag !== "t");
  if (start.length > 1 && start.length <= LONGEST_START && isThing) return nounIn(start);
}

function endsWithNoun(pieces: readonly Piece[]): boolean {
  const [before, end] = pieces.slice(-2);
  const isCount = end?.tag === "q" && before?.tag === "m";
  return !isCount && /^(?:[nslzbvxqt]|eng|$)/.test(end?.tag ?? "");
}
