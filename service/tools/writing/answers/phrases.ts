import { cut } from "../../../../studio/studio";
import { numberOf } from "../../../texts/numbers";
import { namedListsIn } from "./lists";

/** What can be said for the beginning of a text, and what is left of that. */
type Reading = [said: string, rest: string];

/** "{地方}" stands for one of the list of that name, "{物}" for any thing, and "{数}" for a number; "{数2}" is another one. */
const place = /(\{[^}]+\})/;

const nameIn = (part: string) => part.replace(/[{}\d]/g, "");

/** The things that a text can begin with. */
const thingsIn = (text: string) =>
  [4, 3, 2].flatMap((size) => {
    const [piece, other] = cut(text.slice(0, size));
    const isThing = /^n/.test(piece?.tag ?? "") && piece?.meaning?.kind !== "person";
    return piece?.text.length === size && !other && isThing ? piece.text : [];
  });

/** "# 事 事了" stands above rows in two forms, "买票|buy a ticket|bought a ticket"; "{吃~}" in them is "{吃}" or "{吃了}". */
const formsIn = ([heading, rows]: [string, string[]]) =>
  heading.split(" ").map((name, at, [first = ""]): [string, string[][]] => [
    name,
    rows.map((row) => {
      const [one = "", ...others] = row.replaceAll("~", name.slice(first.length)).split("|");
      return [one, others[at] ?? others[0] ?? one];
    }),
  ]);

/** Reads a list of pairs such as "我想去{地方}|I'd like to go to {地方}", and says a text of the one side as the other has it. */
export function phrasesIn(file: string, plain: (text: string) => string) {
  const lists = [...namedListsIn(file)].flatMap(formsIn);
  // What is to be read is cut at its places.
  const read = (from = "", said = "") => ({
    parts: plain(from).split(place).filter(Boolean),
    said,
  });
  const sides = [0, 1].map((side) => {
    const phrase = (pair: string[]) => read(pair[side], pair[1 - side]);
    return new Map(lists.map(([name, pairs]) => [name, pairs.map(phrase)]));
  });

  return (text: string, side: 0 | 1): string | undefined => {
    const known = new Map<string, Map<string, string>>();

    /** By what is left of the text; what the list has first is said. */
    function readings(text: string, list: string): Map<string, string> {
      const key = `${list}${text.length}`;
      const before = known.get(key);
      if (before) return before;
      const found = new Map<string, string>();
      const add = ([said, rest]: Reading) => found.has(rest) || found.set(rest, said);
      for (const { parts, said } of sides[side]?.get(list) ?? []) fill(said, parts, text).map(add);
      const [number] = /^[\d.一二两三四五六七八九十百千万]+/.exec(text) ?? [];
      if (list === "物") for (const word of thingsIn(text)) add([word, text.slice(word.length)]);
      if (list === "数" && number) add([String(numberOf(number)), text.slice(number.length)]);
      known.set(key, found);
      return found;
    }

    function fill(said: string, [part, ...others]: string[], whole: string): Reading[] {
      if (part === undefined) return [[said, whole]];
      // A comma may stand anywhere, but clauses are only joined where there is one.
      const text = part.startsWith("，") ? whole : whole.replace(/^，/, "");
      if (!part.startsWith("{"))
        return text.startsWith(part) ? fill(said, others, text.slice(part.length)) : [];
      return [...readings(text, nameIn(part))].flatMap(([rest, each]) => {
        const told = said.replace(part, () => each);
        return fill(told, others, rest);
      });
    }

    return readings(plain(text), "整句").get("");
  };
}
