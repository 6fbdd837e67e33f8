import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { listsIn } from "./lists";

const [lines = []] = listsIn("acrostics.txt");

/** "给王芳写一首藏头诗": what isn't to be hidden. */
const order = /^(?:请|帮我)*(?:给(.+?))?写一?[首个]?(?:关于)?|^送给.*|的?藏头诗?是?/g;
const marks = /[，。：！？\s]+/;
/** "《秋天》", "四句就用 建国师傅", "师傅叫王建国", "把王芳两个字藏进去": the very words to hide. */
const exact =
  /[“"「《]([^”"」》]+)[”"」》]|就?用[，\s]*(\p{Script=Han}{2,8})(?=[，。\s]|$)|叫(\p{Script=Han}{2,4})(?=[，。\s]|$)|把(\p{Script=Han}{2,8}?)[这两三四五六]+个?字/u;

/** Hides the user's characters at the beginnings of the lines; nothing where one of them begins none. */
export function writeAcrostic(text: string, dice: Dice): Given | undefined {
  const quoted = exact.exec(text)?.slice(1).find(Boolean);
  const clauses = text.split(marks).map((clause) => clause.replace(order, "$1"));
  const asked = quoted ?? clauses.find((clause) => clause.length > 1) ?? "";
  // "祝外婆八十岁生日快乐" is too long without need.
  const hidden = asked.length > 8 ? asked.replace(/^祝|[一二三四五六七八九十]+岁/g, "") : asked;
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
