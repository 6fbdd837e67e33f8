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

/** What an English word becomes by the sign of its list: "吃单" eats, "吃了" ate, "吃过" eaten, "吃着" eating, "杯们" cups. */
function changed(word: string, sign: string, exceptions: readonly string[]): string {
  const [, ...others] = exceptions.find((row) => row.startsWith(`${word}|`))?.split("|") ?? [];
  const other = others["单了过着".indexOf(sign)] ?? (sign === "们" ? others[0] : undefined);
  if (other) return other;
  if (/[单们]/.test(sign))
    return `${word.replace(/(?<=[^aeiou])y$/, "ie").replace(/(?<=s|x|z|ch|sh)$/, "e")}s`;
  const stem = word.replace(/^([^aeiou]*[aeiou]([bdglmnprt]))$/, "$1$2").replace(/(?<!e)e$/, "");
  return sign === "着" ? `${stem}ing` : `${stem.replace(/(?<=[^aeiou])y$/, "i")}ed`;
}

/**
 * "# 事 事单 事了 事过 事着" stands above verbs in five forms and "# 样 样们" above things, one and many: a row has only
 * what doesn't follow from its first. "{吃~}" in them is "{吃}" or "{吃了}".
 */
const formsIn =
  (exceptions: readonly string[]) =>
  ([heading, rows]: [string, string[]]) =>
    heading.split(" ").map((name, at, names): [string, string[][]] => {
      const sign = name.slice(names[0]?.length);
      const word = sign === "们" ? /(?<![^ ])[^ {}]+(?= of |$)/ : names.length > 2 && sign ? /^[^ {]+/ : /^$/;
      const change = (first: string) =>
        first.replace(word, (verb) => verb && changed(verb, sign, exceptions));
      return [
        name,
        rows.map((row) => {
          const [one = "", ...others] = row.replaceAll("~", sign).split("|");
          return [one, others[at] ?? change(others[0] ?? one)];
        }),
      ];
    });

/** Reads a list of pairs such as "我想去{地方}|I'd like to go to {地方}", and says a text of the one side as the other has it. */
export function phrasesIn(file: string, plain: (text: string) => string) {
  const named = namedListsIn(file);
  const lists = [...named].flatMap(formsIn(named.get("变化") ?? []));
  // What is to be read is cut at its places.
  const read = (from = "", said = "") => ({
    parts: plain(from).split(place).filter(Boolean),
    said,
  });
  const sides = [0, 1].map((side) => {
    const phrase = (pair: string[]) => read(pair[side], pair[1 - side]);
    // What leaves something open can only be said the other way.
    const isWhole = ({ parts, said }: ReturnType<typeof read>) =>
      said.split(place).every((part) => !part.startsWith("{") || parts.includes(part));
    return new Map(lists.map(([name, pairs]) => [name, pairs.map(phrase).filter(isWhole)]));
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
