import { openDictionary } from "./dictionary";
import { byPieces, chineseOf, type Joint, misread } from "./phrases";

/** What describes food and drinks on menus, and dictionaries take otherwise. */
const known: Record<string, string | undefined> = {
  fried: "炒",
  grilled: "烤",
  roast: "烤",
  steamed: "蒸",
  boiled: "煮",
  iced: "冰",
  hot: "热",
  fresh: "新鲜",
  house: "招牌",
  double: "双",
  small: "小",
  large: "大",
};

const units: Record<string, string | undefined> = {
  g: "克",
  kg: "千克",
  ml: "毫升",
  l: "升",
  cm: "厘米",
  m: "米",
  km: "公里",
  days: "天",
  months: "个月",
  years: "年",
  hours: "小时",
  minutes: "分钟",
  min: "分钟",
  people: "人",
  persons: "人",
  pcs: "件",
};

/** How a line begins, and what stands for it. */
const beginnings: readonly Joint[] = [
  [/^no /, "禁止"],
  [/^(?:please )?do not /, "请勿"],
  [/^beware of (?:the )?/, "小心"],
  [/^(?:mind|watch) (?:the |your )/, "小心"],
  [/^free /, "免费"],
  [/^with /, "含"],
  [/^for /, "适用于"],
];

const joints: readonly Joint[] = [
  [/:\s/, "："],
  [/\s[-–—~]\s|(?<=day|\d) to |(?<=\d)[-–—~](?=\d)/, "至"],
  [/, /, "、"],
  [/ (?:&|and) /, "和"],
  [/ or /, "或"],
  [/ with /, "配"],
];

/** Says in Chinese what stands on a sign or a menu; nothing where that would be guesswork. */
export function toChinese(written: string): string | undefined {
  const text = written.toLowerCase().replace(/^[^\p{L}\p{N}$€£]+|[^\p{L}\p{N}]+$/gu, "");
  return (
    chineseOf(text) ??
    amount(text) ??
    byPieces(text, joints, toChinese) ??
    begun(text) ??
    byWords(text) ??
    (text.split(" ").every(isWord) ? undefined : misread(text, () => false))
  );
}

/** Figures, times, prices and amounts: "75 ml". */
function amount(text: string): string | undefined {
  if (/^[$€£]?\d[\d\s.:+-]*(?:[ap]m)?$/.test(text)) return text;
  const [, count, unit] = text.match(/^(\d[\d.]*) ?([a-z]+)$/) ?? [];
  return count && units[unit!] && `${count}${units[unit!]}`;
}

function begun(text: string): string | undefined {
  const beginning = beginnings.find(([start]) => start.test(text));
  const rest = beginning && toChinese(text.replace(beginning[0], ""));
  return rest && `${beginning[1]}${rest}`;
}

function byWords(text: string): string | undefined {
  const words = text
    .replace(/[^\w\s'.:-]/g, " ")
    .split(/\s+/)
    .filter(Boolean);
  // A sentence is more than its words.
  if (words.length === 0 || words.length > 5) return undefined;
  const said: string[] = [];
  for (let start = 0; start < words.length; ) {
    const end = [...words.keys()]
      .map((index) => words.length - index)
      .find((last) => last > start && meaningOf(words.slice(start, last).join(" ")));
    if (!end) return undefined;
    said.push(meaningOf(words.slice(start, end).join(" "))!);
    start = end;
  }
  return said.join("");
}

/** Words that only hold others together. */
const small =
  /^(?:an?|the|of|at|in|on|to|and|or|for|with|by|from|is|are|be|all|not|no|you|your|we|our|i|it|this|that|here|there|only|please|under|over|before|after|when|if|until|as)$/;

const isWord = (word: string) => small.test(word) || meaningOf(word) !== undefined;

function meaningOf(word: string): string | undefined {
  if (/^\d[\d.:]*$/.test(word)) return word;
  if (small.test(word)) return undefined;
  const { chinese } = openDictionary();
  return (
    known[word] ??
    chineseOf(word) ??
    chinese.get(word) ??
    chinese.get(`to ${word}`) ??
    chinese.get(word.replace(/s$/, ""))
  );
}
