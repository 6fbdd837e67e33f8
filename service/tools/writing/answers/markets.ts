import type { Given } from "../../../texts/draft";
import { listsIn } from "./lists";

const [residents = [], trades = []] = listsIn("markets.txt");
/** In ten thousands, by the last census. */
const cities = new Map(
  [...residents.join(" ").matchAll(/(\S+) (\d+)/g)].map(([, city = "", count]) => [
    city,
    Number(count),
  ]),
);
const groups = trades.map((row) => {
  const [words = "", told = ""] = row.split(" = ");
  const [who = "", ...amounts] = told.split(" ");
  const [part = 0, times = 0, price = 0] = amounts.map(Number);
  return { words: words.split("、"), who, part, times, price };
});

/** In ten thousands. */
const say = (amount: number) =>
  amount >= 10_000 ? `${(amount / 10_000).toFixed(1)}亿` : `${Math.round(amount)}万`;

/** How many would pay for something, before anybody has asked them. */
const paying = 0.2;

/** Reckons a market from its people; nothing where nobody knows how many there are, or who would buy. */
export function reckonMarket(text: string): Given | undefined {
  const group = groups.find(({ words }) => words.some((word) => text.includes(word)));
  const city = [...cities.keys()].find((name) => text.includes(name));
  const own = /(\d+)万人/.exec(text)?.[1];
  const people = own ? Number(own) : cities.get(city ?? "");
  if (!group || !people) return undefined;
  const { who, part, times, price } = group;
  const buyers = people * part * paying;
  const size = buyers * times * price;
  const told = {
    城市: city ?? "当地",
    人口: say(people),
    谁: who,
    比例: String(Math.round(part * 100)),
    人群: say(people * part),
    客人: say(buyers),
    次数: String(times),
    价格: String(price),
    规模: say(size),
    一半: say(size / 2),
    少三成: say(size * 0.7),
    多两成: say(size * 1.2),
  };
  return Object.fromEntries(Object.entries(told).map(([name, value]) => [name, [value]]));
}
