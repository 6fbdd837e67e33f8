import { Jieba } from "@node-rs/jieba";
import { dict } from "@node-rs/jieba/dict";
import type { Meaning } from "../meanings";
import hidden from "../unseen.json";
import { known } from "../vocabulary";

/** What can only be thought or said: 19,000 words by what a dictionary tells of them. */
export const unseen = new Set(hidden.flatMap((line) => line.split(" ")));

/** A piece of a text with its part of speech, as dictionaries call it: "n…" nouns, "v…" verbs. */
export interface Piece {
  text: string;
  at: number;
  tag: string;
  meaning?: Meaning;
}

let jieba: Jieba | undefined;

/** "一大束" is a number with its measure word, which no dictionary knows. */
const bunches = [..."一两几"].flatMap((number) =>
  [..."大小"].flatMap((size) => [..."束捧把朵枝"].map((unit) => `${number}${size}${unit} 500 m`)),
);

function open(): Jieba {
  const opened = Jieba.withDict(dict);
  // Rare enough to stay within longer words, and far more usual than their signs one by one.
  // In "老公开心地笑" nothing is public.
  const words = [...known.map((word) => `${word} 500`), ...bunches, "老公 20000 n", "来岁 2000 m"];
  opened.loadDict(Buffer.from(words.join("\n")));
  return opened;
}

/** A number ends with its measure word: "一个包" is one bag. */
const counted = /^(.个)(.)$/;

/** The words of a text as a dictionary knows them, with their parts of speech. */
export function look(text: string): { word: string; tag: string }[] {
  jieba ??= open();
  return jieba.tag(text, false).flatMap((found) => {
    const [, number, noun] = (found.tag === "m" && counted.exec(found.word)) || [];
    return number && noun ? [{ word: number, tag: "m" }, ...look(noun)] : found;
  });
}
