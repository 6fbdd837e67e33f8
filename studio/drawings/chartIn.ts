import { readFileSync } from "node:fs";
import { join } from "node:path";
import { purposesIn } from "../words/purposes";
import { readWish } from "../words/readWish";

/** A sheet of small pictures with words below: the steps of something, or cards to learn from. */
export interface Chart {
  title: string;
  items: readonly string[];
  /** They follow one another. */
  isOrdered: boolean;
}

const rowsOf = (name: string) => readFileSync(join(__dirname, name), "utf8").trim().split("\n");

/** What is done or felt has a sign that everybody knows. */
const signs = new Map(
  rowsOf("chartSigns.txt").flatMap((row) => {
    const [sign = "", ...words] = row.trim().split(" ");
    return words.map((word) => [word, sign] as const);
  }),
);

/** What belongs to a chart whose wish names only its subject. */
const lists = rowsOf("chartLists.txt").map((row) => {
  const [names = "", items = ""] = row.split("=");
  return { names: new RegExp(names), items: items.split(" ") };
});

const number = "[一二三四五六七八九十\\d]+";
const ordered = new RegExp(`步骤|流程|顺序|作息|${number}步`);
/** "洗手步骤图", "水果识字卡", "四季图". */
const chart = new RegExp(
  `(?:${ordered.source}|识字|认知|认识|情绪|心情|四季|生肖|五官)[^，。；：:\\n]{0,3}?(?:图|卡片?|表)|(?:步骤|流程|顺序)[：:]`,
);
const captioned = /每[^，。；]{0,6}[写标配印][^，。；]{0,3}[字名]/;
/** What only tells how many there are, or what is written where. */
const told = new RegExp(
  `^(?:一?共|总共|分)?(?:成|为)?${number}[步个张格种]|[写标配印][^，。；]{0,3}[字名]`,
);
const LONGEST = 8,
  MOST = 16;

/** The longest list in a text; each of its parts is short, and tells what is seen. */
function listIn(text: string): string[] {
  const purposes = purposesIn(text).flatMap((one) => (one.text.includes("、") ? [] : [one.text]));
  const isItem = (item: string) =>
    item !== "" &&
    item.length <= LONGEST &&
    ![chart, told].some((other) => other.test(item)) &&
    purposes.every((purpose) => !purpose.includes(item));
  const groups = text
    .split(/[：:。；\n]/)
    .flatMap((part) => [part.split("、"), part.split(/[，,、]/)]);
  const numbered = text.split(/\d+[.．、)）]|第.步[：:]?/).slice(1);
  const all = [...groups, numbered].map((group) =>
    group.map((item) => item.replace(/^(?:然后|最后|先|再)|[\s，,。；]/g, "")).filter(isItem),
  );
  return all.sort((one, other) => other.length - one.length)[0] ?? [];
}

/** What a chart is called in its wish: "洗手步骤图" of "给小朋友做一张洗手步骤图". */
const titleIn = (text: string) =>
  (/^[^，。；：:\n]*?(?:图|卡片?|表|(?=[：:]))/.exec(text)?.[0] ?? "")
    .replace(
      /^(?:请|帮我|给.{1,6}?(?=画|做|制|设|生|来))*(?:画|做|制作|设计|生成|来)?(?:[一1]?[张个幅份套])?/,
      "",
    )
    .slice(0, 12);

/** As many as words tell, where they tell it. */
function usualFor(text: string): readonly string[] {
  const fitting = lists.filter(({ names }) => names.test(text));
  const [, count] = new RegExp(`(${number})步`).exec(text) ?? [];
  const found = count ? fitting.find(({ items }) => items.length === numberOf(count)) : fitting[0];
  return found?.items ?? [];
}
const numberOf = (text: string) => Number(text) || 1 + "一二三四五六七八九十".indexOf(text);

/** The chart that a wish asks for, without anything on it if nobody told; nothing for all other wishes. */
export function chartIn(text: string): Chart | undefined {
  const isChart = chart.test(text);
  if (!isChart && !captioned.test(text)) return undefined;
  const own = listIn(text);
  const items = own.length > (isChart ? 1 : 2) ? own : isChart ? usualFor(text) : [];
  if (items.length === 0 && !ordered.test(text)) return undefined;
  return { title: titleIn(text), items: items.slice(0, MOST), isOrdered: ordered.test(text) };
}

/** The sign of something, by its name or by the longest part of it that has one. */
export function signOf(item: string): string | undefined {
  const own = signs.get(item);
  if (own) return own;
  const { words } = readWish(item);
  const named = words.map(({ draws: { thing = "" } }) => /^(?:toy|beast) (\S+)$/.exec(thing)?.[1]);
  const [sign] = named.filter(Boolean);
  if (sign && words.length === 1) return sign;
  const parts = [...signs.keys()].filter((word) => word.length > 1 && item.includes(word));
  return signs.get(parts.sort((one, other) => other.length - one.length)[0] ?? "") ?? sign;
}
