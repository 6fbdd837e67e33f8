import { openDictionary } from "./dictionary";

/** What signs say shortly, and dictionaries at length or otherwise. */
const known: Record<string, string | undefined> = {
  exit: "出口",
  "way out": "出口",
  entrance: "入口",
  "emergency exit": "安全出口",
  "no entry": "禁止入内",
  "no parking": "禁止停车",
  "no smoking": "禁止吸烟",
  parking: "停车",
  "car park": "停车场",
  "car parks": "停车场",
  open: "营业中",
  closed: "休息中",
  push: "推",
  pull: "拉",
  stop: "停",
  notice: "注意",
  warning: "警告",
  caution: "小心",
  welcome: "欢迎光临",
  toilets: "洗手间",
  restroom: "洗手间",
  restrooms: "洗手间",
  "staff only": "员工专用",
  sale: "特价",
  sports: "体育",
  centre: "中心",
  books: "书",
  street: "街",
  road: "路",
  menu: "菜单",
  fried: "炒",
  grilled: "烤",
  roast: "烤",
  steamed: "蒸",
  boiled: "煮",
  iced: "冰",
  hot: "热",
  fresh: "新鲜",
  house: "招牌",
  rice: "米饭",
  "fried rice": "炒饭",
  salad: "沙拉",
  chicken: "鸡肉",
  fish: "鱼",
  soup: "汤",
  double: "双",
  copy: "复印",
};

/** Says in Chinese what stands on a sign or a menu; nothing where that would be guesswork. */
export function toChinese(text: string): string | undefined {
  const words = text
    .toLowerCase()
    .replace(/[^\w\s'-]/g, " ")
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
  /^(?:an?|the|of|at|in|on|to|and|or|for|with|by|from|is|are|be|all|not|no|you|we|i|it)$/;

function meaningOf(word: string): string | undefined {
  if (/^\d+$/.test(word)) return word;
  if (small.test(word)) return undefined;
  const { chinese } = openDictionary();
  return (
    known[word] ??
    chinese.get(word) ??
    chinese.get(`to ${word}`) ??
    chinese.get(word.replace(/s$/, ""))
  );
}
