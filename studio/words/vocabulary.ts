import { readFileSync } from "node:fs";
import { join } from "node:path";
import { rowsIn } from "./lists";
import { type Draws, kinds, type Meaning } from "./meanings";

/** What is told by several names. */
const several = /^(?:people|land|friends)$/;

/**
 * What the studio draws for the words of a row: "pose bite, thing toy 🍷". Nobody can draw what stands behind
 * "nothing". A test sees that what rows name is known.
 */
const drawsOf = (row: string): Draws =>
  Object.fromEntries(
    (row === "nothing" ? [] : row.split(", ")).map((part) => {
      const [name = "", ...names] = part.split(" ");
      const value = names.join(" ");
      return [name, several.test(name) ? names : value ? Number(value) || value : true];
    }),
  );

/** "*水果" stands for some of all kinds, and so does "几种水果". */
const formsOf = (word: string) =>
  word.startsWith("*")
    ? ["", "几种", "各种", "多种", "几样"].map((some) => some + word.slice(1))
    : [word];

/** Words as they stand, and by how they end: "…犬" stands for itself and for every longer word that ends so. */
const whole = new Map<string, Meaning>();
const endings = new Map<string, Meaning>();
for (const kind of kinds) {
  const text = readFileSync(join(__dirname, `vocabulary/${kind}.txt`), "utf8");
  for (const [row, words] of rowsIn(text.split("\n"))) {
    const meaning = { kind, draws: drawsOf(row) };
    for (const word of words.flatMap(formsOf))
      if (word.startsWith("…")) endings.set(word.slice(1), meaning);
      else whole.set(word, meaning);
  }
}

/** Every word that a dictionary has to know, so that it is never cut in two. */
export const known = [...whole.keys(), ...endings.keys()].filter((word) => word.length > 1);

/** Whether a word is known as it stands, and not only by how it ends. */
export const isListed = (word: string) => whole.has(word);

/** With what things end, though it is no word by itself: "帽". */
const tails = new Set(
  [...whole].flatMap(([word, { kind }]) =>
    word.length > 1 && /thing|clothing/.test(kind) ? word.slice(-1) : [],
  ),
);
export const isTail = (sign: string) => tails.has(sign) && !whole.has(sign);

/** What a word means, or the end of one: "人" is anybody, but "病人" someone. */
export const meaningOf = (word: string, isEnd = false) =>
  isEnd ? (endings.get(word) ?? whole.get(word)) : (whole.get(word) ?? endings.get(word));

/** Where in a word the longest ending begins that tells what it is: "竹椅" is a chair. */
export function endingOf(word: string): number | undefined {
  const ends = (at: number) =>
    endings.has(word.slice(at)) || (at < word.length - 1 && whole.has(word.slice(at)));
  const at = [...word].findIndex((_, index) => index > 0 && ends(index));
  return at > 0 ? at : undefined;
}
