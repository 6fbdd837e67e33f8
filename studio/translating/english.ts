import { cut } from "../words/cut";
import { openDictionary } from "./dictionary";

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
  鲜榨: "freshly squeezed",
  自制: "homemade",
  招牌: "signature",
  特色: "special",
  今日: "today's",
};

/** What the dictionary doesn't know, or tells at length. */
const known: Record<string, string | undefined> = {
  欢迎光临: "Welcome",
  凉菜: "Cold Dishes",
  热菜: "Hot Dishes",
  家常菜: "Home-style Dishes",
  禁止停车: "No Parking",
  禁止入内: "No Entry",
  闲人免进: "Staff Only",
  营业中: "Open",
  休息中: "Closed",
  元: "yuan",
  安全出口: "Emergency exit",
  紧急出口: "Emergency exit",
  一楼: "1F",
  二楼: "2F",
  三楼: "3F",
  青椒: "green pepper",
  扬州炒饭: "Yangzhou fried rice",
  夫妻肺片: "Sliced beef in chili sauce",
  鱼香肉丝: "Yuxiang shredded pork",
  土豆: "potato",
  酸梅汤: "sour plum drink",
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
  份: "portion",
  杯: "cup",
  瓶: "bottle",
  店: "shop",
};

/** Words that only hold others together. */
const small = /^(?:[的了和与及请在是有不把被也都我你他她它这那]|[我你他她]们|不.+)$/;

/** Says in English what stands on a sign or a menu; nothing where that would be guesswork. */
export function toEnglish(written: string): string | undefined {
  // The reader takes one for the other in heavy type.
  const text = written.replace(/莱(?=[单品谱])/g, "菜");
  const whole = meaningOf(text);
  if (whole) return titled(whole.replace(/^to /, ""));
  const words = divide(text);
  // "小心地滑 请勿吸烟"
  if (words?.every((word) => word.length > 3))
    return words.map((word) => titled(meaningOf(word)!)).join(". ");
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

const meaningOf = (word: string) => known[word] ?? openDictionary().english.get(word);

/** Words that describe something, and then its name. */
function plain(words: readonly string[]): string | undefined {
  const last = words.at(-1);
  if (!last || !(known[last] || /^n/.test(cut(last).at(-1)?.tag ?? ""))) return undefined;
  const told = words.map((word) => cooking[word] ?? meaningOf(word));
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
      if (!before || !(cooking[word] || /^[\w.%-]+$/.test(word) || meaningOf(word))) continue;
      if (!best[end] || before.length + 1 < best[end]!.length) best[end] = [...before, word];
    }
  }
  return best[text.length];
}

const titled = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);
