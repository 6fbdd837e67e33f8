import { join } from "node:path";
import type { Cooked } from "../../things/cooked";
import { listsIn, rowsIn } from "../lists";
import type { Meaning } from "../meanings";
import { textOf } from "../roles";
import { isListed, meaningOf } from "../vocabulary";
import type { Piece } from "./dictionary";

const lists = listsIn(join(__dirname, "../vocabulary/dishes.txt"));

/** The words of a list, each with what its row begins with. */
const wordsOf = (list: string) =>
  new Map(
    rowsIn(lists.get(list) ?? []).flatMap(([as, words]) =>
      words.map((word) => [word, as] as const),
    ),
  );

const [foods, ways, vessels, told] = [
  wordsOf("food"),
  wordsOf("way"),
  wordsOf("vessel"),
  wordsOf("told"),
];
const longest = 5;

/** What is in a dish, how it was made and what it is in, if its name tells all of that: "铁锅炖大鹅". */
function partsOf(name: string) {
  const found = { foods: [] as string[], ways: [] as string[], vessels: [] as string[] };
  for (let at = 0; at < name.length; ) {
    const word = [longest, 4, 3, 2, 1]
      .map((long) => name.slice(at, at + long))
      .find((one) => [foods, ways, vessels, told].some((list) => list.has(one)));
    if (!word) return undefined;
    const [food, way, vessel] = [foods, ways, vessels].map((list) => list.get(word));
    if (food) found.foods.push(food);
    else if (way) found.ways.push(way);
    else if (vessel) found.vessels.push(vessel);
    at += word.length;
  }
  return found;
}

/** What is eaten under such a name; nothing where that tells of no dish, or of more than anybody knows. */
export function dishOf(name: string): Meaning | undefined {
  const { foods = [], ways = [], vessels = [] } = partsOf(name) ?? {};
  // "番茄牛腩" is cooked, too.
  const isCooked =
    ways.length + vessels.length > 0 || (foods.length > 1 && /[丝丁片腩柳块鸡蛋]$/.test(name));
  if (foods.length === 0 || !isCooked) return undefined;
  const [way = "#ecdcae", ...more] = ways;
  const sauce = [way, ...more].find((one) => !one.startsWith("#ecdcae")) ?? way;
  // "大碗牛肉面" are noodles, which have their bowl anyway.
  const vessel = vessels.find((one) => one !== "bowl") ?? vessels[0] ?? "plate";
  const thing: Cooked = `cooked ${vessel} ${sauce} ${[...new Set(foods)].join(" ")}`;
  return { kind: "food", draws: { thing } };
}

const inBowls = /^cooked (?:soup|noodles|rice|porridge)/;

/** The same dish in what else words tell that it is in: "砂锅里". */
export const servedIn = (dish: Cooked, vessel: string): Cooked =>
  vessels.has(vessel) && !(inBowls.test(dish) && vessels.get(vessel) === "bowl")
    ? `cooked ${vessels.get(vessel)}${dish.replace(/^cooked \w+/, "")}`
    : dish;

/** So many pieces of a text are one dish at most: "小鸡", "炖", "蘑菇". */
const MOST = 5;

const isVerb = (text: string) => ways.has(text) && text.length === 1;

/** How many pieces from one on are one dish; none where they aren't. */
function countFrom(pieces: readonly Piece[], at: number): number {
  const isDish = (many: number) =>
    at + many <= pieces.length &&
    // "番茄鸡蛋面" are noodles.
    !/^[面粉饭饼粥]/.test(pieces[at + many]?.text ?? "") &&
    dishOf(textOf(pieces.slice(at, at + many))) !== undefined;
  const many = [MOST, 4, 3, 2, 1].find(isDish) ?? 0;
  return many === 1 && isListed(pieces[at]!.text) ? 0 : many;
}

/** The pieces of a text, dishes in one. Where somebody is there who cooks, the verb is theirs: "奶奶炖鸡汤". */
export function withDishes(pieces: readonly Piece[]): Piece[] {
  const isAnyone = pieces.some(({ meaning }) => meaning?.kind === "person");
  const whole: Piece[] = [];
  for (let at = 0; at < pieces.length; at++) {
    const piece = pieces[at]!;
    const count = countFrom(pieces, at);
    const text = textOf(pieces.slice(at, at + count));
    const [verb = "", rest] = [text.charAt(0), text.slice(1)];
    const isDone = isVerb(verb) && isAnyone;
    if (count === 0 || (isDone && piece.text === verb)) whole.push(piece);
    else if (isDone)
      whole.push(
        { text: verb, at: piece.at, tag: "v", meaning: meaningOf(verb) },
        { text: rest, at: piece.at + 1, tag: "n", meaning: dishOf(rest) ?? meaningOf(rest) },
      );
    else whole.push({ text, at: piece.at, tag: "n", meaning: dishOf(text) });
    if (count > 0 && !(isDone && piece.text === verb)) at += count - 1;
  }
  return whole;
}
