import { cut } from "../../../../studio/studio";
import { numberOf } from "../../../texts/numbers";
import { readLists, rewriter } from "./lists";

/** What can be said for the beginning of a text, and what is left of that. */
type Reading = [said: string, rest: string];

/**
 * "{地方}" stands for one of the list of that name, "{物}" for any thing that has a name, and "{数}" for a number; "{数2}"
 * is another one.
 */
const place = /(\{[^}]+\})/;

const nameIn = (part: string) => part.replace(/[{}\d]/g, "");

/** What a thing is called on the other side, if that is sure. */
type NameOf = (word: string) => string | undefined;

/** The things that a text can begin with. */
const thingsIn = (text: string) =>
  [4, 3, 2].flatMap((size) => {
    const [piece, other] = cut(text.slice(0, size));
    const isThing = /^n/.test(piece?.tag ?? "") && piece?.meaning?.kind !== "person";
    return piece?.text.length === size && !other && isThing ? piece.text : [];
  });

/**
 * "# 事 事单 事了 事过 事着" stands above verbs in five forms and "# 样 样们" above things, one and many: a row has only
 * what doesn't follow from its first by "# 变了" and the like. "{吃~}" in them is "{吃}" or "{吃了}".
 */
const formsIn = (named: ReadonlyMap<string, string[]>) =>
  [...named].flatMap(([heading, rows]) =>
    heading.split(" ").map((name, at, [first = ""]): [string, string[][]] => {
      const sign = name.slice(first.length);
      const change = rewriter(named.get(`变${sign}`) ?? []);
      const readRow = (row: string) => {
        const [one = "", ...others] = row.replaceAll("~", sign).split("|");
        return [one, others[at] ?? change(others[0] ?? one)];
      };
      return [name, rows.map(readRow)];
    }),
  );

/** What is to be read, cut at its places, and what is said for it. */
type Phrase = { parts: string[]; said: string };

/** Says a text by the lists of one side; nothing where they don't have all of it. */
function sayBy(lists: ReadonlyMap<string, Phrase[]>, whole: string, nameOf?: NameOf) {
  const known = new Map<string, Map<string, string>>();

  /** By what is left of the text; what the list has first is said. */
  function readings(text: string, list: string): Map<string, string> {
    const key = `${list}${text.length}`;
    const before = known.get(key);
    if (before) return before;
    const found = new Map<string, string>();
    // Rows that begin with their own list go on from what the rows above them have found.
    known.set(key, found);
    const add = ([said, rest]: Reading) => found.has(rest) || found.set(rest, said);
    for (const { parts, said } of lists.get(list) ?? []) fill(said, parts, text).map(add);
    const [number] = /^[\d.一二两三四五六七八九十百千万]+/.exec(text) ?? [];
    for (const word of list === "物" && nameOf ? thingsIn(text) : []) {
      const name = nameOf?.(word);
      if (name) add([name, text.slice(word.length)]);
    }
    if (list === "数" && number) add([String(numberOf(number)), text.slice(number.length)]);
    return found;
  }

  function fill(said: string, [part, ...others]: string[], whole: string): Reading[] {
    if (part === undefined) return [[said, whole]];
    // A comma may stand anywhere, but clauses are only joined where there is one.
    const text = part.startsWith("，") ? whole : whole.replace(/^，/, "");
    if (!part.startsWith("{"))
      return text.startsWith(part) ? fill(said, others, text.slice(part.length)) : [];
    const longestFirst = [...readings(text, nameIn(part))].sort(
      ([one], [other]) => one.length - other.length,
    );
    return longestFirst.flatMap(([rest, each]) => {
      const told = said.replace(part, () => each);
      return fill(told, others, rest);
    });
  }

  return readings(whole, "整句").get("");
}

/**
 * Reads a list of pairs such as "我想去{地方}|I'd like to go to {地方}", and says a text of the one side as the other has
 * it. Both are read as "# 读法" says: what is written in two ways counts as one.
 */
export function phrasesIn(file: string) {
  const { lists, rewriterOf } = readLists(file);
  const rewriting = rewriterOf("读法");
  const plain = (text: string) => rewriting(text.toLowerCase()).trim();
  const named = formsIn(lists);
  const read = (from = "", said = ""): Phrase => ({
    parts: plain(from).split(place).filter(Boolean),
    said,
  });
  // What leaves something open can only be said the other way.
  const isWhole = ({ parts, said }: Phrase) =>
    said.split(place).every((part) => !part.startsWith("{") || parts.includes(part));
  const sideOf = (side: 0 | 1) => {
    const phrase = (pair: string[]) => read(pair[side], pair[1 - side]);
    return new Map(named.map(([name, pairs]) => [name, pairs.map(phrase).filter(isWhole)]));
  };
  const sides = [sideOf(0), sideOf(1)] as const;
  return (text: string, side: 0 | 1, nameOf?: NameOf) => sayBy(sides[side], plain(text), nameOf);
}
