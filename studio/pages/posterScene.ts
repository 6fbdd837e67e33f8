import { isAlive, isSeen } from "../picture/done";
import { cut, type Piece } from "../words/cut";
import { readWish, type Word } from "../words/readWish";
import { meaningOf } from "../words/vocabulary";
import { type Part, textsOf } from "./partsOf";

/** Tells that something is announced. */
const HORN = "喇叭";
/** What nobody is to do isn't shown. */
const forbidding = /^(?:禁止|严禁|请勿|不准)|通知|公告/;

const wordsIn = (text: string) => readWish(withGoods(text)).words;

/** Whether a text names what a poster could show, and not only when, or before what. */
const isShown = (text: string) =>
  !/背景|底$|色调/.test(text) &&
  wordsIn(text).some(
    (word) =>
      !word.isDenied &&
      !/colour|hour|season|weather|style/.test(word.kind ?? "") &&
      (isSeen(word) || word.draws.pose),
  );

/** A colour of nothing else is that of the ground: "背景用黑色", "粉色温柔风". */
function asGround(text: string): string {
  const { words } = readWish(text);
  const colour = words.find(
    ({ kind, draws, isDenied }) => kind === "colour" && draws.tint !== undefined && !isDenied,
  );
  const others = words.filter(({ kind, text }) => kind !== "colour" && text !== "背景");
  const isAlone = others.every(({ kind, draws }) => kind === "feeling" || !isDrawnBy(draws));
  return colour && isAlone ? `${colour.text}背景` : text;
}
const isDrawnBy = ({ isPlain, ...draws }: Word["draws"]) => Object.keys(draws).length > 0;

/** What the painter was told to show. */
export const seenOn = (parts: readonly Part[]) => textsOf(parts, "seen").map(asGround).join("，");

/** What a poster shows: what the painter was told, and otherwise the first that its words name. */
export function sceneWith(parts: readonly Part[]) {
  const seen = textsOf(parts, "seen").map(asGround);
  const isTold = seen.some(isShown);
  const [title] = textsOf(parts, "title");
  const [about = title ?? ""] = textsOf(parts, "about");
  const offers = textsOf(parts, "offer");
  // Who has lost a cat or needs a cook tells about them.
  const sought = /[寻招聘丢]/.test(about)
    ? textsOf(parts, "title", "line").filter((text) => wordsIn(text).some(isAlive))
    : [];
  const sold = [...textsOf(parts, "goods").map((text) => asSoldBy(about, text)), ...offers];
  const goods = [sold.flatMap(goodsIn), goodsIn(withGoods(about))];
  const listed = goods.map((names) => [...new Set(names)].slice(0, 3).join("、"));
  const all = [...sought, ...listed, about, ...textsOf(parts, "goods", "line", "note")];
  const named = forbidding.test(about) ? HORN : all.find(isShown);
  // Of all pets one sees those that are named.
  const pet = offers.flatMap((text) => readWish(text).words).find(({ kind }) => kind === "animal");
  const subject = withGoods(named ?? title ?? (isTold ? "" : HORN))
    .replace("宠物", pet?.text ?? "宠物")
    // One sees the feast, and not how happy it is.
    .replace(/快乐$/, "");
  const looks = textsOf(parts, "order").join("，");
  return isTold
    ? { scene: seen.join("，"), otherwise: subject, looks }
    : { scene: [subject, ...seen].join("，"), otherwise: "", looks };
}

/** What one can buy and see; a ticket is only what it is paid with. */
const isGoods = (word: Word) =>
  /^(?:food|thing|plant|clothing)$/.test(word.kind ?? "") &&
  isSeen(word) &&
  !word.draws.isPlain &&
  word.draws.thing !== "toy 🎫";

/** What is sold: "苹果4元一斤". */
function goodsIn(text: string): string[] {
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
  const own = wordsIn(shop).find(isGoods);
  return known && own && end < text.length ? text.slice(0, end) + own.text : text;
}

const withGoods = (text: string) =>
  cut(text)
    // "60岁" comes after its number, which it holds.
    .filter(({ at }, index, pieces) => pieces[index + 1]?.at !== at)
    .map(soldIn)
    .join("");

/** Of a shop one sees what it has: of "理发店" someone with scissors. */
function soldIn({ text, meaning }: Piece): string {
  const goods = text.slice(0, -1);
  const { thing, pose, animal } = meaningOf(goods)?.draws ?? {};
  const isShop = meaning?.kind === "place" && /(?<!^[酒饭])[店馆铺坊房园]$/.test(text);
  return isShop && (thing || pose || animal) ? `${goods}，` : text;
}
