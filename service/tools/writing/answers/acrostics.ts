import { refuse } from "../../../refusal";
import { adviceIn, bookOf } from "../../../texts/bookTexts";
import { matchesFor } from "../../../texts/choose";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { readWish } from "../../../texts/wish";
import { readLists } from "./lists";

const title = "藏头诗祝福语";
const { rowsOf } = readLists("acrostics.txt");
/** What users say of the words that are to be hidden, or of whom it is for. */
const saidIn = (text: string, list: string) =>
  rowsOf(list).flatMap((pattern) =>
    Array.from(text.matchAll(new RegExp(pattern, "gu")), ([, said]) => said ?? []).flat(),
  );

/** Hides whom it is for and what they are wished at the beginnings of the lines, or the very words asked for. */
export function writeAcrostic(text: string, dice: Dice): Given {
  const wish = readWish(text);
  const [words] = saidIn(text, "要藏的字");
  const person = wish.pieces.find(({ text, meaning }) => text[1] && meaning?.kind === "person");
  const [name = person?.text] = saidIn(text, "名字");
  // A couple is named in full: "女儿陈小雨，女婿李伟".
  const names = [...new Set([name, ...saidIn(text, "另一位的名字")])].slice(0, 2);
  const [blessing] = matchesFor(bookOf(title), "贺词", wish, dice);
  const hidden = words ? [words] : [...names, blessing?.entry.text].flatMap((part) => part ?? []);
  // What suits whom it is for comes first.
  const lines = matchesFor(bookOf(title), "诗句", wish, dice).map(({ entry }) => entry.text);
  const said: string[] = [];
  const verses = hidden.map((part) =>
    [...part].map((sign, index) => {
      const found = lines.filter((line) => line.startsWith(sign) && !said.includes(line));
      const verse = found.find((line) => line.at(-1) !== said.at(-1)?.at(-1)) ?? found[0];
      if (!verse) refuse(400, `还没有“${sign}”字开头的句子。${adviceIn(title, text)}`);
      said.push(verse);
      return verse + (index % 2 === 1 || index === part.length - 1 ? "。" : "，");
    }),
  );
  return {
    藏字: [hidden.join("，")],
    诗句: verses.flatMap((verse, at) => (at ? ["", ...verse] : verse)),
  };
}
