import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { listsIn } from "./lists";

const [known = [], endings = []] = listsIn("acrostics.txt");
const lines = new Map(known.map((line) => [line.charAt(0), line]));

/** Hides the user's characters at the beginnings of the lines. */
export function writeAcrostic(text: string, dice: Dice): Given | undefined {
  const quoted = /[“"「《]([^”"」》]+)[”"」》]/.exec(text)?.[1];
  const letters: string[] = (quoted ?? text).match(/\p{Script=Han}/gu) ?? [];
  if (letters.length < 2 || letters.length > 8) return undefined;
  const rest = dice.shuffled(endings);
  const verses = letters.map(
    (letter, index) =>
      (letters.indexOf(letter) === index && lines.get(letter)) ||
      letter + rest[index % rest.length],
  );
  const isLast = (index: number) => index % 2 === 1 || index === verses.length - 1;
  return {
    藏字: [letters.join("")],
    诗句: verses.map((verse, index) => verse + (isLast(index) ? "。" : "，")),
  };
}
