import { isSeen } from "../picture/canDraw/isDone";
import { cut, type Piece } from "../words/cut";
import { readWish, type Word } from "../words/readWish";
import { soldAt } from "../words/soldAt";
import { type Part, textsOf } from "./partsOf";
import { priced } from "./posterLists";

/** What somebody sells: what has a price, or else what their shop is called after. */
export function goodsOf(parts: readonly Part[], about: string): string | undefined {
  // "手工水饺，韭菜鸡蛋18元" sells dumplings, whatever is in them.
  const told = textsOf(parts, "line", "note");
  const own = namesOf(goodsIn(withGoods(about)), told);
  const fresh = namesOf([about, ...textsOf(parts, "line", "goods")].flatMap(newIn), told);
  if (fresh) return fresh;
  if (own && goodsIn(about).length > 0) return own;
  const wares = waresOf(parts).map((text) => asSoldBy(about, text));
  const sold = [...wares, ...textsOf(parts, "offer")].flatMap(soldAs);
  return namesOf(sold, told) ?? own;
}

/** What a shop has had only since today is what it puts a poster up for: "冬天新上羊肉汤". */
const newIn = (text: string) => goodsIn(/(?:新[上到出推]|上新|推出)(.+)/.exec(text)?.[1] ?? "");

/** Colours that belong to nothing else in a text. */
export const coloursIn = (text: string) =>
  readWish(text).words.filter(
    ({ kind, draws, of }) => kind === "colour" && draws.tint !== undefined && !(of && isGoods(of)),
  );

/** Up to four goods that don't look alike. */
function namesOf(goods: readonly string[], told: readonly string[]): string | undefined {
  const [name, ...others] = unlike(goods).slice(0, 4);
  // Clothes sell themselves better than whoever wears them.
  const isWorn = name && readWish(name).words.some(({ draws }) => draws.costume);
  if (isWorn) return `${name}挂在衣架上`;
  if (!name || others.length > 0) return name && [name, ...others].join("、");
  return isHeaped(name) ? `一筐${name}` : inColours(name, told);
}

/** A few fruits would be lost on a sheet, and a basket full of them fills it. */
const isHeaped = (name: string) =>
  readWish(name).words.some(
    ({ text, draws: { thing = "" } }) =>
      text === name &&
      /^(?:toy [🍅🍇🍈🍊🍋🍌🍍🍎🍏🍐🍑🍒🍠🌽🥔🥕🥚🥝🥭]|fruits |spikes )/u.test(thing),
  );

/** "鲜肉包" and "豆沙包" look alike, and one of them is enough. */
function unlike(names: readonly string[]): string[] {
  const looks = names.map((name) => readWish(name).words.find(isGoods)?.draws.thing ?? name);
  return names.filter((name, index) => {
    const isFirst = looks.indexOf(looks[index]!) === index;
    return isFirst || readWish(name).words.some(({ kind }) => kind === "colour");
  });
}

/** Of "肉馅饼8元" the meat is no name, and one doesn't see with what a discount is got. */
function soldAs(text: string): string[] {
  const [, name = ""] = priced.exec(text) ?? [];
  if (text.endsWith("免费")) return [];
  // What comes as a present isn't what it is about.
  return goodsIn(text.replace(/送.*/, "")).filter(
    (one) => (name === "" || name.endsWith(one)) && !/[证卡券票餐]$/.test(one),
  );
}

/** Goods in the colours that stand elsewhere: "多肉送邻居，红色和绿色两种". */
function inColours(name: string, told: readonly string[]): string {
  if (readWish(name).words.some(({ kind }) => kind === "colour")) return name;
  const colours = told.map(coloursIn).find(({ length }) => length > 0);
  return colours?.map(({ text }) => `${text}${name}`).join("、") ?? name;
}

/** What has a price, or stands by itself: "提拉米苏", "红烧鱼、炒青菜". */
const waresOf = (parts: readonly Part[]) => [
  ...textsOf(parts, "goods"),
  ...textsOf(parts, "line")
    .flatMap((text) => text.split("、"))
    .filter((text) =>
      readWish(text).words.some((word) => word.kind === "food" && word.text === text),
    ),
];

/** Whether nobody draws what is sold as it is called: "杨枝甘露", and "白桃乌龙", which are no peaches. */
export const isMisleading = (parts: readonly Part[], about: string) =>
  [about, ...waresOf(parts)].some(isUnlike);

function isUnlike(text: string): boolean {
  const pieces = cut(text);
  return readWish(text).words.some((word) => {
    if (word.kind !== "food") return false;
    const next = pieces.find(({ at }) => at === word.at + word.text.length);
    return !isSeen(word) || next?.meaning?.kind === "animal";
  });
}

/** A ticket is only what something is paid with, and an invitation the poster itself. */
export const isPaper = ({ draws }: Word) => /[🎫💌]/u.test(String(draws.thing));

/** What one can buy and see. */
const isGoods = (word: Word) =>
  /^(?:food|thing|plant|clothing)$/.test(word.kind ?? "") &&
  isSeen(word) &&
  !word.draws.isPlain &&
  !isPaper(word);

/** What is sold: "苹果4元一斤". */
export function goodsIn(text: string): string[] {
  const { words } = readWish(text);
  const goods = words.filter((word) => isGoods(word) && !(word.of && isGoods(word.of)));
  return goods.map((word) => {
    const tint = words.find(({ kind, of }) => kind === "colour" && of === word);
    return text.slice((tint ?? word).at, word.at + word.text.length);
  });
}

/** Shops have names of their own for their goods: "草莓奶盖" of a tea shop is its tea with strawberries. */
function asSoldBy(shop: string, text: string): string {
  const known = readWish(text).words.findLast(isGoods);
  const end = known ? known.at + known.text.length : 0;
  const own = readWish(withGoods(shop)).words.find(isGoods);
  return known && own && end < text.length ? text.slice(0, end) + own.text : text;
}

/** What a text is about, with the goods of each shop in the place of its name. */
export const withGoods = (text: string) =>
  cut(text)
    // "60岁" comes after its number, which it holds.
    .filter(({ at }, index, pieces) => pieces[index + 1]?.at !== at)
    .map(soldIn)
    .join("");

/** Of a shop one sees what it has: of "饺子馆" its dumplings. */
function soldIn({ text, meaning }: Piece): string {
  const { thing, pose, animal } = soldAt(text);
  const isShop =
    (meaning?.kind ?? "place") === "place" && /(?<!^[酒饭])[店馆铺摊坊房园]$/.test(text);
  return isShop && (thing || pose || animal) ? `${text.slice(0, -1)}，` : text;
}
