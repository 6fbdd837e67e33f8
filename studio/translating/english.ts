import { cut } from "../words/cut";
import { openDictionary } from "./dictionary";
import { isOfHealth, isThingOrPlace } from "./goods";
import { byPieces, englishOf, type Joint, misread, wordsIn } from "./phrases";

/** How something is cooked, and how that is said before its name. */
const { english: cooking } = wordsIn("cooking");
/** What the dictionary doesn't know, or tells at length. */
const { english: known } = wordsIn("Chinese");
const { english: units } = wordsIn("amounts");

const joints: readonly Joint[] = [
  [/(?<!\d{3})[-–—~至到]/, " - "],
  [/(?<!\d)[:：]|(?<=^\p{Script=Han}{2,})(?=\d)/u, ": "],
  [/[、，,。;；!！\s]/, ", "],
  [/[和与及]/, " and "],
  // "洗手间在二楼"
  [/在(?=.楼$)/, " on "],
];

/** Words that only hold others together. */
const small = /^(?:[的了和与及请在是有不把被也都我你他她它这那]|[我你他她]们|不.+)$/;

/** What the reader takes for others in heavy type. */
const slips: readonly (readonly [slip: RegExp, meant: string])[] = [
  [/莱(?=[单品谱])/g, "菜"],
  [/草[莲苺]/g, "草莓"],
  [/[洗浄](?=含量)/g, "净"],
  // "防止" and "停止" say something else.
  [/^[^防停终阻]止(?=[吸停入通拍])/, "禁止"],
];

/** Says in English what stands on a sign or a menu; nothing where that would be guesswork. */
export function toEnglish(written: string): string | undefined {
  const text = slips
    .reduce((read, [slip, meant]) => read.replace(slip, meant), written)
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, "");
  return (
    englishOf(text) ??
    amount(text) ??
    order(text) ??
    byWords(text) ??
    byPieces(text, joints, toEnglish) ??
    misread(text, isWord)
  );
}

/** Two signs that mean something together were hardly misread. */
const isWord = (at: number, text: string) =>
  [at - 1, at].some((start) => {
    const pair = text.slice(Math.max(0, start), start + 2);
    return pair.length === 2 && openDictionary().english.has(pair);
  });

/** "三折叠手机" and "三折页" are no offers. */
const discount =
  /^(?:全场)?([一二三四五六七八九])([一二三四五六七八九])?折(起售?)?(?:优惠|特惠|特卖|促销|活动)?$/;

/** Figures, times and amounts: "100克", "上午9:00". */
function amount(text: string): string | undefined {
  if (/^[\x20-\x7e：]+$/.test(text)) return text;
  const [, day, hour] = text.match(/^(上午|早上|中午|下午|晚上)(\d+[:：]\d\d)$/) ?? [];
  if (hour) return `${hour} ${/^[上早]/.test(day!) ? "AM" : "PM"}`;
  const [, tens, ones, isMost] = text.match(discount) ?? [];
  const off = tens && 100 - 10 * figure(tens) - (ones ? figure(ones) : 0);
  if (off) return `${isMost ? "Up to " : ""}${off}% off`;
  const [, paid, given] = text.match(/^买([一二两三四五\d])送([一二两三四五\d])$/) ?? [];
  if (paid) return `Buy ${figure(paid)} get ${figure(given!)} free`;
  const [, least, less] = text.match(/^满(\d+)元?减(\d+)元?$/) ?? [];
  if (least) return `Spend ¥${least}, save ¥${less}`;
  const [, count, unit] = text.match(/^(\d[\d.]*)(\D+)$/) ?? [];
  if (unit === "元") return `¥${count}`;
  return count && units.get(unit!) && `${count} ${units.get(unit!)}`;
}

const figure = (sign: string) =>
  /\d/.test(sign) ? Number(sign) : "零一二三四五六七八九".indexOf(sign.replace("两", "二"));

/** What someone is told to do or to leave: "禁止钓鱼", "小心火车", "周一休息". */
function order(text: string): string | undefined {
  const [, day] = text.match(/^(?:本[店馆])?每?([周星].+|节假日)(?:休息|闭馆|打烊|不营业)$/) ?? [];
  const closed = day && englishOf(day);
  if (closed) return `Closed on ${closed.replace(/s?$/, "s")}`;
  // "周一至周五休息"
  const days = day && toEnglish(day);
  if (days) return `Closed: ${days}`;
  const [, thing = ""] = text.match(/^(?:禁止|严禁|请勿)携?带(.+?)(?:入内|进入|入场|上车)?$/) ?? [];
  const carried = meaningOf(thing);
  if (carried) return `No ${carried}`;
  const [, sort, what = ""] = text.match(/^(禁止|严禁|请勿|不准|小心|当心|谨防)(.{2,4})$/) ?? [];
  const told = sort && meaningOf(what);
  if (!told) return undefined;
  if (/[心防]$/.test(sort)) return /^to /.test(told) ? undefined : `Beware of ${told}`;
  return /^to /.test(told) ? told.replace(/^to /, "Do not ") : `No ${told}`;
}

/** Only names of food and goods are no more than their words. */
function byWords(text: string): string | undefined {
  if (isOfHealth(text)) return undefined;
  const whole = meaningOf(text);
  if (whole && (known.get(text) || isName(text))) return titled(whole);
  const words = divide(text);
  // "小心地滑 请勿吸烟"
  if (words?.every((word) => word.length > 3 && englishOf(word)))
    return words.map((word) => titled(englishOf(word)!)).join(". ");
  // A sentence is more than its words.
  if (!words || words.length > 5 || words.some((word) => small.test(word))) return undefined;
  const method = words.findIndex(
    (word, index) => cooking.get(word) && (index > 0 || words.length > 1),
  );
  if (method > 0) {
    // "西红柿炒鸡蛋"
    const beside = plain(words.slice(0, method)),
      main = plain(words.slice(method + 1));
    if (beside && main) return titled(`${cooking.get(words[method]!)} ${main} with ${beside}`);
  }
  const all = plain(words);
  return all && titled(all);
}

const meaningOf = (word: string) =>
  known.get(word) ?? englishOf(word)?.toLowerCase() ?? openDictionary().english.get(word);

const isName = (word: string) =>
  cut(word)
    .slice(-1)
    .every(({ tag, meaning }) => /^n/.test(tag) || meaning?.kind === "food");

/** Whether a word of a name has one meaning: dishes have, and of others what leads back to the word. */
function isSure(word: string): boolean {
  if (known.get(word) || /^[\w.%-]+$/.test(word)) return true;
  const isFood = cut(word).every(({ meaning }) => meaning?.kind === "food");
  return (
    isFood ||
    (isThingOrPlace(word) && openDictionary().chinese.get(meaningOf(word)!.toLowerCase()) === word)
  );
}

/** Words that describe something, and then its name. */
function plain(words: readonly string[]): string | undefined {
  const last = words.at(-1);
  if (!last || !(known.get(last) || isName(last))) return undefined;
  // What is cooked is food, whatever else it is called.
  const isDish = words.some((word) => cooking.get(word));
  const told = words.map(
    (word) => cooking.get(word) ?? (isDish || isSure(word) ? meaningOf(word) : undefined),
  );
  if (told.some((word) => !word || /^to /.test(word))) return undefined;
  return told.join(" ");
}

/** Cuts a text into as few known words as it goes. */
function divide(text: string): string[] | undefined {
  const best: (string[] | undefined)[] = [[]];
  for (let end = 1; end <= text.length; end++) {
    for (let start = Math.max(0, end - 8); start < end; start++) {
      const before = best[start],
        word = text.slice(start, end);
      // What stands before a colon is said by itself.
      if (
        !before ||
        /[:：]/.test(word) ||
        !(cooking.get(word) || /^[\w.%-]+$/.test(word) || meaningOf(word))
      )
        continue;
      if (!best[end] || before.length + 1 < best[end]!.length) best[end] = [...before, word];
    }
  }
  return best[text.length];
}

const titled = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
