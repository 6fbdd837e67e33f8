import { cut } from "../words/cut";
import { openDictionary } from "./dictionary";
import { isOfHealth, isThingOrPlace } from "./goods";
import { byPieces, englishOf, type Joint, misread } from "./phrases";

/** How something is cooked, and how that is said before its name. */
const cooking: Record<string, string | undefined> = {
  炒: "stir-fried",
  爆炒: "quick-fried",
  小炒: "stir-fried",
  干煸: "dry-fried",
  蒸: "steamed",
  清蒸: "steamed",
  粉蒸: "steamed rice-flour",
  烤: "roast",
  炸: "deep-fried",
  煎: "pan-fried",
  香煎: "pan-fried",
  煮: "boiled",
  水煮: "Sichuan boiled",
  白灼: "blanched",
  红烧: "braised",
  烧: "braised",
  焖: "braised",
  黄焖: "braised",
  炖: "stewed",
  清炖: "stewed",
  卤: "marinated",
  凉拌: "cold tossed",
  拌: "tossed",
  蒜蓉: "garlic",
  蒜泥: "garlic",
  糖醋: "sweet and sour",
  酸辣: "hot and sour",
  麻辣: "spicy",
  香辣: "spicy",
  椒盐: "salt and pepper",
  葱爆: "scallion-fried",
  葱油: "scallion oil",
  铁板: "sizzling",
  干锅: "dry pot",
  手撕: "hand-torn",
  冰镇: "iced",
  冰: "iced",
  热: "hot",
  鲜榨: "freshly squeezed",
  自制: "homemade",
  招牌: "signature",
  特色: "special",
  今日: "today's",
};

/** What the dictionary doesn't know, or tells at length. */
const known: Record<string, string | undefined> = {
  青椒: "green pepper",
  土豆: "potato",
  西红柿: "tomato",
  番茄: "tomato",
  蛋: "egg",
  肉: "pork",
  丁: "cubes",
  块: "chunks",
  片: "slices",
  丝: "shreds",
  汤: "soup",
  面: "noodles",
  饭: "rice",
  粥: "congee",
  店: "shop",
  宠物: "pets",
  面料: "fabric",
  新鲜: "fresh",
  真皮: "leather",
  木头: "wooden",
  女式: "women's",
  男式: "men's",
  女士: "women's",
  男士: "men's",
};

/** How amounts are told. */
const units: Record<string, string | undefined> = {
  克: "g",
  千克: "kg",
  公斤: "kg",
  毫升: "ml",
  升: "L",
  米: "m",
  厘米: "cm",
  公里: "km",
  天: "days",
  个月: "months",
  月: "months",
  年: "years",
  小时: "hours",
  分钟: "minutes",
  人: "people",
  份: "portions",
  杯: "cups",
  瓶: "bottles",
  盒: "boxes",
  片: "pieces",
  个: "pieces",
};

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
  return count && units[unit!] && `${count} ${units[unit!]}`;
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
  if (whole && (known[text] || isName(text))) return titled(whole);
  const words = divide(text);
  // "小心地滑 请勿吸烟"
  if (words?.every((word) => word.length > 3 && englishOf(word)))
    return words.map((word) => titled(englishOf(word)!)).join(". ");
  // A sentence is more than its words.
  if (!words || words.length > 5 || words.some((word) => small.test(word))) return undefined;
  const method = words.findIndex((word, index) => cooking[word] && (index > 0 || words.length > 1));
  if (method > 0) {
    // "西红柿炒鸡蛋"
    const beside = plain(words.slice(0, method)),
      main = plain(words.slice(method + 1));
    if (beside && main) return titled(`${cooking[words[method]!]} ${main} with ${beside}`);
  }
  const all = plain(words);
  return all && titled(all);
}

const meaningOf = (word: string) =>
  known[word] ?? englishOf(word)?.toLowerCase() ?? openDictionary().english.get(word);

const isName = (word: string) =>
  cut(word)
    .slice(-1)
    .every(({ tag, meaning }) => /^n/.test(tag) || meaning?.kind === "food");

/** Whether a word of a name has one meaning: dishes have, and of others what leads back to the word. */
function isSure(word: string): boolean {
  if (known[word] || /^[\w.%-]+$/.test(word)) return true;
  const isFood = cut(word).every(({ meaning }) => meaning?.kind === "food");
  return (
    isFood ||
    (isThingOrPlace(word) && openDictionary().chinese.get(meaningOf(word)!.toLowerCase()) === word)
  );
}

/** Words that describe something, and then its name. */
function plain(words: readonly string[]): string | undefined {
  const last = words.at(-1);
  if (!last || !(known[last] || isName(last))) return undefined;
  // What is cooked is food, whatever else it is called.
  const isDish = words.some((word) => cooking[word]);
  const told = words.map(
    (word) => cooking[word] ?? (isDish || isSure(word) ? meaningOf(word) : undefined),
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
        !(cooking[word] || /^[\w.%-]+$/.test(word) || meaningOf(word))
      )
        continue;
      if (!best[end] || before.length + 1 < best[end]!.length) best[end] = [...before, word];
    }
  }
  return best[text.length];
}

const titled = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
