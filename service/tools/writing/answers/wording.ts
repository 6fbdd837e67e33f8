import { cut } from "../../../../studio/studio";
import type { Dice } from "../../../texts/dice";
import type { Given } from "../../../texts/draft";
import { listsIn, pairsIn } from "./lists";

const [wordy = [], better = [], other = []] = listsIn("wording.txt").map((list) =>
  pairsIn(list, " "),
);

interface Mended {
  text: string;
  changes: string[];
}

/** Exchanges words of a list, each place once. What has several better words is given one of them. */
function exchange({ text, changes }: Mended, words: [string, string][], dice: Dice): Mended {
  const found: string[] = [];
  let mended = "";
  for (let at = 0; at < text.length; ) {
    // "不是很好" says the contrary of "很好".
    const isDenied = /(?:不是?|没有?)$/.test(text.slice(0, at));
    const pair = isDenied ? undefined : words.find(([plain]) => text.startsWith(plain, at));
    const [plain, choice] = pair ?? [text.charAt(at), text.charAt(at)];
    const word = pair ? dice.pick(choice.split("|")) : choice;
    if (word !== plain) found.push(word ? `“${plain}”改为“${word}”` : `去掉“${plain}”`);
    mended += word;
    at += plain.length;
  }
  return { text: mended, changes: [...changes, ...found] };
}

/** "办的好" is heard as "办得好". */
function mendSigns({ text, changes }: Mended): Mended {
  const pieces = cut(text);
  const found: string[] = [];
  const mended = pieces.map(({ text: sign }, index) => {
    const [before, after] = [pieces[index - 1], pieces[index + 1]];
    const isHow = sign === "的" && before?.tag.startsWith("v") && /^[ad]/.test(after?.tag ?? "");
    if (isHow) found.push(`“${before?.text}的${after?.text}”改为“${before?.text}得${after?.text}”`);
    return isHow ? "得" : sign;
  });
  return { text: mended.join(""), changes: [...changes, ...found] };
}

/** Who says a thing twice means it once, and a text that begins with an idle word can do without. */
function tighten({ text, changes }: Mended): Mended {
  const twice = /([\p{Script=Han}]{2,4})\1/gu;
  const idle =
    /(?<=^|[，。！？])(?:我觉得(?![很非特不太])|说实话|其实|就是说|反正|那个|然后呢?)，?(?=\p{Script=Han}{3})/gu;
  const found = [
    ...[...text.matchAll(twice)].map(([whole, once]) => `“${whole}”改为“${once}”`),
    ...[...text.matchAll(idle)].map(([word]) => `去掉“${word}”`),
  ];
  const short = text.replace(twice, "$1").replace(idle, "");
  const whole = /[。！？”]$/.test(short) ? short : `${short}。`;
  return { text: whole, changes: [...changes, ...found] };
}

/** "因为下雨的原因" is "因为下雨"; "因为家里的原因" stays, or it would name no reason. */
function shortenCauses({ text, changes }: Mended): Mended {
  const found: string[] = [];
  const short = text.replace(
    /因为([^，。因]{2,12})的原因，?(?:所以|因此)?/g,
    (whole, cause: string) => {
      const isTold = cut(cause).some(({ tag }) => /^[va]/.test(tag));
      const mended = isTold ? `因为${cause}，所以` : `因为${cause}的原因，`;
      if (mended !== whole) found.push(`“${whole}”改为“${mended}”`);
      return mended;
    },
  );
  return { text: short, changes: [...changes, ...found] };
}

const pauses: { from: RegExp; to: string; change: string }[] = [
  { from: /，然后(?:就)?(?=我|他|她|它|大家)/g, to: "。", change: "在“然后”那里断开，分成两句" },
  {
    from: /(?<=[\p{Script=Han}]{4})(?=因为|但是|可是|所以|结果|而且)/gu,
    to: "，",
    change: "在转折和原因前面加上逗号",
  },
];

/** Long sentences get the marks at which one draws breath. */
const breathe = (start: Mended) =>
  pauses.reduce(({ text, changes }, { from, to, change }) => {
    const paused = text.replace(from, to);
    return { text: paused, changes: paused === text ? changes : [...changes, change] };
  }, start);

/** Nothing where too little would change to be worth its price: fewer than one place in so many signs. */
function mend(
  text: string,
  words: [string, string][],
  dice: Dice,
  signs: number,
): Mended | undefined {
  const start = shortenCauses(breathe({ text: text.trim(), changes: [] }));
  // What is left of one idle phrase can be a part of another.
  const short = exchange(exchange(start, wordy, dice), wordy, dice);
  const mended = mendSigns(tighten(exchange(short, words, dice)));
  const least = Math.min(6, Math.max(2, text.length / signs));
  return mended.changes.length < least ? undefined : mended;
}

export function polish(text: string, dice: Dice): Given | undefined {
  const mended = mend(text, better, dice, 40);
  return mended && { 新文: [mended.text], 改动: [...new Set(mended.changes)].slice(0, 8) };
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
