import { cut } from "../../../../studio/studio";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { listsIn, pairsIn } from "./lists";

const [wordy = [], better = [], other = []] = listsIn("wording.txt").map((list) =>
  pairsIn(list, " "),
);

type Change = [from: string, to: string];

interface Mended {
  text: string;
  changes: Change[];
}

/** Exchanges words of a list, each place once. What has several better words is given one of them. */
function exchange({ text, changes }: Mended, words: [string, string][], dice: Dice): Mended {
  const found: Change[] = [];
  let mended = "";
  for (let at = 0; at < text.length; ) {
    // "不是很好" says the contrary of "很好".
    const isDenied = /(?:不是?|没有?)$/.test(text.slice(0, at));
    const pair = isDenied ? undefined : words.find(([plain]) => text.startsWith(plain, at));
    const [plain, choice] = pair ?? [text.charAt(at), text.charAt(at)];
    const word = pair ? dice.pick(choice.split("|")) : choice;
    if (word !== plain) found.push([plain, word]);
    mended += word;
    at += plain.length;
  }
  return { text: mended, changes: [...changes, ...found] };
}

/** "办的好" is heard as "办得好". */
function mendSigns({ text, changes }: Mended): Mended {
  // A number stands there alone too: "25", "25岁".
  const pieces = cut(text).filter(({ at }, index, all) => all[index + 1]?.at !== at);
  const found: Change[] = [];
  const mended = pieces.map(({ text: sign }, index) => {
    const [before, after] = [pieces[index - 1], pieces[index + 1]];
    const isHow = sign === "的" && before?.tag.startsWith("v") && /^[ad]/.test(after?.tag ?? "");
    if (isHow) found.push([`${before?.text}的`, `${before?.text}得`]);
    return isHow ? "得" : sign;
  });
  return { text: mended.join(""), changes: [...changes, ...found] };
}

/** What is mended wherever it stands, and with what; the last are idle words that begin a sentence. */
const mendings: [sign: RegExp, mend: (whole: string, part: string, next: string) => string][] = [
  // "大概五分钟左右", "出现停电的情况", "由于…，所以", "明天停水，明天带水": each says a thing twice.
  [/(?:大概|大约|差不多)(?:就|要|需要)?([^，。]{1,6})左右/g, (_, amount) => `大约${amount}`],
  [/([今明后昨]天)([^。今明后昨]{2,}?)\1/g, (_, day, next) => day + next],
  [/出现([^，。了]{2,6})的(?:情况|现象|问题)/g, (_, trouble) => trouble],
  // "因为下雨的原因" is "因为下雨"; "因为家里的原因" stays, or it would name no reason.
  [
    /(因为|由于)([^，。因]{2,14})的(?:原因|缘故)，?(?:所以|因此)?(?:(?:导致|造成)了?)?/g,
    (whole, link, cause) =>
      cut(cause).some(({ tag }) => /^[va]/.test(tag))
        ? `${link}${cause}，${link === "因为" ? "所以" : ""}`
        : whole,
  ],
  [/由于([^。]{2,40}?)，(?:所以|因此)/g, (_, cause) => `由于${cause}，`],
  [/，然后(?:就)?(?=我|他|她|它|大家)/g, () => "。"],
  [/，还有(?:就是)?，?(?=[^，。]{1,8}(?:[也会要请不]|可以))/g, () => "。另外，"],
  [/([\p{Script=Han}]{2,4})\1/gu, (_, once) => once],
  [/(?<=[\p{Script=Han}]{4})(?:但是|可是|所以|结果|而且)/gu, (word) => `，${word}`],
  [
    /(?<=^|[，。！？])(?:我觉得(?![很非特不太])|说实话|其实|就是说|反正|那个|然后(?:呢|的话)?)，?(?=\p{Script=Han}{3})/gu,
    () => "",
  ],
];

const mendAll = (start: Mended) =>
  mendings.reduce(({ text, changes }, [sign, mend]) => {
    const found: Change[] = [];
    const mended = text.replace(sign, (whole: string, part: string, next: string) => {
      const word = mend(whole, part, next);
      if (word !== whole) found.push([whole, word]);
      return word;
    });
    return { text: mended, changes: [...changes, ...found] };
  }, start);

/** Nothing where too little would change to be worth its price: fewer than one place in so many signs. */
function mend(text: string, words: typeof better, dice: Dice, signs: number): Mended | undefined {
  const whole = text.trim().replace(/(?<![。！？”])$/, "。");
  const start = mendAll({ text: whole, changes: [] });
  // What is left of one idle phrase can be a part of another.
  const short = exchange(exchange(start, wordy, dice), wordy, dice);
  const mended = mendSigns(exchange(short, words, dice));
  const least = Math.min(6, Math.max(2, text.length / signs));
  return mended.changes.length < least ? undefined : mended;
}

export function polish(text: string, dice: Dice): Given | undefined {
  const mended = mend(text, better, dice, 40);
  // Steps between the two texts say nothing to whoever reads them.
  const changes = mended?.changes
    .filter(([from, to]) => text.includes(from) && mended.text.includes(to))
    .map(([from, to]) => (to ? `“${from}”改为“${to}”` : `去掉“${from}”`));
  return mended && { 新文: [mended.text], 改动: [...new Set(changes)].slice(0, 8) };
}

const sums = /^(?:因此|所以|最后|总之|希望|但是?|不过)，?/;

/** One version to read, one with a thought a line, and one that begins with its end. */
export function rewrite(text: string, dice: Dice): Given | undefined {
  const mended = mend(text, [...better, ...other], dice, 26);
  const clauses = mended?.text.split(/[，。！？；\n]+/).filter(Boolean) ?? [];
  if (!mended || clauses.length < 3) return undefined;
  const last = clauses.at(-1) ?? "";
  const isTurned = sums.test(last);
  return {
    新文: [mended.text],
    分行: clauses,
    倒叙: isTurned ? [`${last.replace(sums, "")}。${clauses.slice(0, -1).join("，")}。`] : [],
  };
}
