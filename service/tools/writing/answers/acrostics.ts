import { refuse } from "../../../refusal";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { listsIn } from "./lists";

const title = "藏头诗祝福语";
/** All verses, and how users say what is to be hidden, or whom it is for. */
const [lines = [], exact = [], named = []] = listsIn("acrostics.txt");
const saidIn = (text: string, patterns: readonly string[]) =>
  patterns.flatMap((pattern) => new RegExp(pattern, "u").exec(text)?.[1] ?? [])[0];

/** Hides whom it is for and what they are wished at the beginnings of the lines, or the very words that were asked for. */
export function writeAcrostic(text: string, dice: Dice): Given {
  const wish = readWish(text);
  const words = saidIn(text, exact);
  const person = wish.pieces.find(({ text, meaning }) => text[1] && meaning?.kind === "person");
  const name = saidIn(text, named) ?? person?.text;
  const [blessing] = matchesFor(bookOf(title), "贺词", wish, dice);
  const hidden = words ? [words] : [name, blessing?.entry.text].flatMap((part) => part ?? []);
  const said: string[] = [];
  const [first = [], second] = hidden.map((part) =>
    [...part].map((sign, index) => {
      const isNew = (line: string) => line.startsWith(sign) && !said.includes(line);
      const found = dice.shuffled(lines).filter(isNew);
      const verse = found.find((line) => line.at(-1) !== said.at(-1)?.at(-1)) ?? found[0];
      if (!verse) refuse(400, `还没有“${sign}”字开头的句子。${adviceIn(title)}`);
      said.push(verse);
      return verse + (index % 2 === 1 || index === part.length - 1 ? "。" : "，");
    }),
  );
  return { 藏字: [hidden.join("，")], 诗句: second ? [...first, "", ...second] : first };
}
