import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { listsIn } from "./lists";

const [lines = []] = listsIn("acrostics.txt");

/** "给王芳写一首藏头诗": what isn't to be hidden. */
const order = /^(?:请|帮我)*(?:给(.+?))?写一?[首个]?(?:关于)?|^送给.*|的?藏头诗?是?/g;
const marks = /[，。：！？\s]+/;

/** Hides the user's characters at the beginnings of the lines; nothing where one of them begins none. */
export function writeAcrostic(text: string, dice: Dice): Given | undefined {
  const quoted = /[“"「《]([^”"」》]+)[”"」》]/.exec(text)?.[1];
  const clauses = text.split(marks).map((clause) => clause.replace(order, "$1"));
  const hidden = quoted ?? clauses.find((clause) => clause.length > 1) ?? "";
  const letters: string[] = hidden.match(/\p{Script=Han}/gu) ?? [];
  if (letters.length < 2 || letters.length > 8) return undefined;
  const verses: string[] = [];
  for (const letter of letters) {
    const found = dice
      .shuffled(lines)
      .filter((line) => line.startsWith(letter) && !verses.includes(line));
    const isNew = (line: string) => line.at(-1) !== verses.at(-1)?.at(-1);
    const verse = found.find(isNew) ?? found[0];
    if (!verse) return undefined;
    verses.push(verse);
  }
  const isLast = (index: number) => index % 2 === 1 || index === verses.length - 1;
  return {
    藏字: [letters.join("")],
    诗句: verses.map((verse, index) => verse + (isLast(index) ? "。" : "，")),
  };
}
