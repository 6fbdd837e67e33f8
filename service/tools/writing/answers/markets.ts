import type { Given } from "../../../texts/draft";
import { pairsIn, readLists } from "./lists";

const { rowsOf } = readLists("markets.txt");
/** In ten thousands, by the last census. */
const cities = new Map(pairsIn(rowsOf("人口"), " "));
const groups = pairsIn(rowsOf("生意"), " = ").map(([words, told]) => {
  const [who = "", ...amounts] = told.split(" ");
  const [part = 0, times = 0, price = 0] = amounts.map(Number);
  return { words: words.split("、"), who, part, times, price };
});

/** In ten thousands. */
function say(amount: number): string {
  if (amount >= 10_000) return `${(amount / 10_000).toFixed(1)}亿`;
  if (amount >= 1) return `${Number(amount.toFixed(amount < 10 ? 1 : 0))}万`;
  return String(Math.round(amount * 10_000));
}

const household = 2.6;
/** "县城人口30万", "我们大学2万学生" and "小区1200户", in ten thousands; "我们5个人" are no market. */
function peopleIn(text: string): number | undefined {
  const [, count, unit, who] =
    /(?<!\d)(\d{3,}|[\d.]+(?=万))(万?)(?:(?<=人口约?[\d.]+万?)|[多名个]?(人|户|学生|居民))/.exec(
      text,
    ) ?? [];
  return count ? (Number(count) * (who === "户" ? household : 1)) / (unit ? 1 : 10_000) : undefined;
}

/** How many would pay for something, before anybody has asked them. */
const paying = 0.2;

/** Reckons a market from its people; nothing where nobody knows how many there are, or who would buy. */
export function reckonMarket(text: string): Given | undefined {
  const group = groups.find(({ words }) => words.some((word) => text.includes(word)));
  const city = [...cities.keys()].find((name) => text.includes(name));
  const people = peopleIn(text) ?? Number(cities.get(city ?? "") ?? 0);
  if (!group || !people) return undefined;
  const { who, part, times } = group;
  // "一单2元"
  const price = Number(/一[单次份杯碗位](\d+)/.exec(text)?.[1] ?? group.price);
  const buyers = people * part * paying;
  const size = buyers * times * price;
  return {
    城市: [city ?? "当地"],
    人口: [say(people)],
    谁: [who],
    比例: [String(Number((part * 100).toFixed(1)))],
    人群: [say(people * part)],
    客人: [say(buyers)],
    次数: [String(times)],
    价格: [String(price)],
    规模: [say(size)],
    一半: [say(size / 2)],
    少三成: [say(size * 0.7)],
    多两成: [say(size * 1.2)],
  };
}
