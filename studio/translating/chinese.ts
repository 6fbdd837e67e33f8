import { openDictionary } from "./dictionary";
import { isFood, isOfHealth, isThingOrPlace, maybeEaten } from "./goods";
import { byPieces, chineseOf, type Joint, misread, wordsIn } from "./phrases";

/** What describes food and drinks on menus, and dictionaries take otherwise. */
const { chinese: known, english: describing } = wordsIn("English");
const { chinese: units } = wordsIn("amounts");

const weekdays = "monday tuesday wednesday thursday friday saturday sunday".split(" ");

const numbers: Record<string, number | undefined> = { one: 1, two: 2, three: 3 };

const figure = (word: string) => "零一二三四五六七八九".charAt(numbers[word] ?? Number(word));

/** How a line begins, and what stands for it. */
const beginnings: readonly Joint[] = [
  [/^no /, "禁止"],
  [/^(?:please )?do not /, "请勿"],
  [/^beware of (?:the )?/, "小心"],
  [/^(?:mind|watch) (?:the |your )/, "小心"],
  [/^free /, "免费"],
  [/^with /, "含"],
  [/^avoid /, "避免"],
  [/^add /, "加"],
  [/^(?:only )?use /, "使用"],
  [/^from (?=\d)/, "从"],
  [/^before (?=\d)/, "早于"],
  [/^for /, "适用于"],
  [/^open (?=\d)/, "营业时间"],
  [/^all /, "所有", isThingOrPlace],
  [/^up to (?=\d+% off$)/, "低至"],
];

const joints: readonly Joint[] = [
  [/[.!] (?=[a-z])/, "，"],
  [/:\s/, "："],
  [/\s[-–—~]\s|(?<=day|\d|[ap]m) to |(?<=day|\d|[ap]m)[-–—~](?=\d|\w+day)/, "至"],
  [/, /, "、"],
  [/ (?:&|and) /, "和"],
  [/ or /, "或"],
  [/ (?:with|on(?! the)) /, "配", isFood],
  [/ on the (?=\d\w\w floor$)/, "在"],
];

/** Says in Chinese what stands on a sign or a menu; nothing where that would be guesswork. */
export function toChinese(written: string): string | undefined {
  const text = written
    .toLowerCase()
    .replace(/^(?:an?|the) /, "")
    // "Sun cream" isn't for Sundays.
    .replace(
      /(?<=[-–&] ?)\b[a-z]{3}\b|\b[a-z]{3}\b(?=\s?[-–&\d])/g,
      (word) => weekdays.find((day) => day.startsWith(word)) ?? word,
    )
    .replace(/^closed (?:on )?(\w+day)s?$/, "$1 closed")
    .replace(/^[^\p{L}\p{N}$€£]+|[^\p{L}\p{N}]+$/gu, "")
    // "Open daily from 8 am to 6 pm"
    .replace(/ from (?=\d)/, " ")
    // The reader overlooks narrow gaps.
    .replace(/(?<=[a-z]{3})(?=\d)/g, " ")
    // "5-7 pm"
    .replace(/(?<=\b\d\d?)(?=\s?[-–~]\s?\d\d? ?([ap]m))/g, "$1");
  return (
    chineseOf(text) ??
    amount(text) ??
    byPieces(text, joints, toChinese) ??
    begun(text) ??
    byWords(text) ??
    (text.split(" ").every(isWord) ? undefined : misread(text, () => false))
  );
}

/** Figures, times, prices, offers and amounts: "75 ml". */
function amount(text: string): string | undefined {
  const [, hour, minutes, half] = text.match(/^(\d\d?)(:\d\d)? ?([ap])m$/) ?? [];
  if (hour) return `${partOfDay(Number(hour) % 12, half === "p")}${hour}${minutes ?? "点"}`;
  const [, off] = text.match(/^(\d\d?)% off$/) ?? [];
  if (off) return `${(100 - Number(off)) / 10}折`;
  const [, floor] = text.match(/^(\d\d?)(?:st|nd|rd|th) floor$/) ?? [];
  if (floor) return `${floor}楼`;
  const [, paid, given] = text.match(/^buy (\d|one|two|three) get (\d|one|two) free$/) ?? [];
  if (paid) return `买${figure(paid)}送${figure(given!)}`;
  if (/^[$€£]?\d[\d\s.:+-]*(?:[ap]m)?$/.test(text)) return text;
  const [, count, unit] = text.match(/^(\d[\d.]*) ?([a-z]+)$/) ?? [];
  return count && units.get(unit!) && `${count}${units.get(unit!)}`;
}

function partOfDay(hour: number, isLate: boolean): string {
  if (isLate) return hour === 0 ? "中午" : hour < 6 ? "下午" : "晚上";
  return hour < 5 ? "凌晨" : "上午";
}

function begun(text: string): string | undefined {
  const [start, said, isFit = () => true] = beginnings.find(([start]) => start.test(text)) ?? [];
  const rest = start && toChinese(text.replace(start, ""));
  return rest && isFit(rest) ? `${said}${rest}` : undefined;
}

/** Only names of food and goods are no more than their words. */
function byWords(text: string): string | undefined {
  // What something is for says which of its meanings it has: "cream for dry skin".
  if (isOfHealth(text) || / for /.test(text)) return undefined;
  const words = text
    .replace(/[^\w\s'.:$€£-]/g, " ")
    .split(/\s+/)
    .filter(Boolean);
  // A sentence is more than its words.
  if (words.length === 0 || words.length > 5) return undefined;
  const parts: string[] = [];
  for (let start = 0; start < words.length; ) {
    const end = [...words.keys()]
      .map((index) => words.length - index)
      .find((last) => last > start && nameOf(words.slice(start, last).join(" ")));
    if (!end) return undefined;
    parts.push(words.slice(start, end).join(" "));
    start = end;
  }
  const said = parts.map((part) => nameOf(part)!);
  return isClear(said, parts.every(sureOf)) ? said.join("") : undefined;
}

/** Beside another name a word may mean something else: "table wine", "date cake", "corner shop", "dogs welcome". */
function isClear(said: readonly string[], isSure: boolean): boolean {
  const names = said.filter((word) => !/\d/.test(word));
  const isEaten = (word: string) => describing.has(word) || maybeEaten(word);
  return names.length < 2 || (isFood(said.join("")) ? names.every(isEaten) : isSure);
}

/** What menus and signs say so. */
const sureOf = (word: string) =>
  known.get(word) ?? known.get(word.replace(/s$/, "")) ?? chineseOf(word) ?? amount(word);

/** What a word means beside others, unless it may as well be something that is done: "watch", "welcome". */
function nameOf(word: string): string | undefined {
  const meaning = meaningOf(word);
  if (!meaning || sureOf(word)) return meaning;
  // "Of the day" is no dish, and what one sign says in one is hardly said at all.
  if (word.includes(" "))
    return small.test(word.split(" ")[0]!) || meaning.length < 2 ? undefined : meaning;
  const isDone = openDictionary().chinese.has(`to ${word.replace(/s$/, "")}`);
  return !isDone && !isOtherwiseName(word, meaning) && isThingOrPlace(meaning)
    ? meaning
    : undefined;
}

/** Whether only the capital letter tells a name from something else: "Turkey" is eaten too. */
function isOtherwiseName(word: string, meaning: string): boolean {
  const { english } = openDictionary();
  return /^[A-Z]/.test(english.get(meaning) ?? "") && [...english.values()].includes(word);
}

/** Words that only hold others together. */
const small =
  /^(?:an?|the|of|at|in|on|to|and|or|for|with|by|from|is|are|be|all|not|no|you|your|we|our|i|it|this|that|here|there|only|please|under|over|before|after|when|if|until|as)$/;

const isWord = (word: string) => small.test(word) || meaningOf(word) !== undefined;

function meaningOf(word: string): string | undefined {
  if (/^[$€£]?\d/.test(word)) return amount(word);
  if (small.test(word)) return undefined;
  const { chinese } = openDictionary();
  const single = word.replace(/s$/, "");
  return (
    known.get(word) ??
    known.get(single) ??
    chineseOf(word) ??
    chinese.get(word) ??
    chinese.get(`to ${word}`) ??
    chinese.get(single)
  );
}
