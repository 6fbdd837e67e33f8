import type { Piece } from "../../studio/studio";
import { wordsOf } from "./book";
import type { Match } from "./choose";
import { type Draft, isSpoken } from "./draft";
import { lightIn } from "./told";
import {
  clausesIn,
  isAsking,
  isDeed,
  matterIn,
  placeOf,
  textOf,
  thingsIn,
  unwantedIn,
  type Wish,
} from "./wish";

/** Names and numbers are told by the user, and no book can speak of them; of a feast or a season it can. */
const isMatter = ({ text, tag, meaning }: Piece) =>
  (meaning
    ? !/^(?:ns|[mrdpcf]|t hour)/.test(`${tag} ${meaning.kind}`)
    : /^(?:n(?![rst])|[asilzbj]|v.|$)/.test(tag)) &&
  (text.length > 1 || /^n/.test(tag));

/** What a clause is about: what is done or asked for before who does it. */
function pointOf(clause: Piece[], light: readonly string[]): Piece[] {
  const matter = clause.filter((piece) => isMatter(piece) && !light.includes(piece.text));
  return matter.filter(({ meaning }, at) => meaning?.kind !== "person" || at === matter.length - 1);
}

/** What of the remarks on the user's clauses has to be meant for them. */
const leastMeant = 0.25;

/** How much of the signs of a wish headings have to ask for, if they don't name what it comes to. */
const leastAsked = 0.3;

/** What the questions of a wish are about; a bare "怎么办" asks about the clause before. */
function questionsIn(wish: Wish, points: Piece[][]): Piece[] | undefined {
  const asking = clausesIn(wish).flatMap((clause, at) => (isAsking(textOf(clause)) ? at : []));
  if (asking.length === 0) return undefined;
  return asking.flatMap((at) => points.slice(0, at + 1).findLast(({ length }) => length > 0) ?? []);
}

/** How many signs of a wish say something. */
const contentOf = ({ pieces }: Wish, light: readonly string[]) =>
  textOf(pieces.filter(({ text, tag }) => !light.includes(text) && !/^[xupcymrq]/.test(tag)))
    .length;

/** "还能用吗": how to clean a pot or open a tin says nothing of whether it is still safe. */
const doubt =
  /(?:还能|可以|(?<!不)能)[用吃喝开骑坐]了?(?=吗|[？?])|能不能[用吃喝开骑坐]|要不要紧|安全(?=吗)/;

/** Whether something is safe is only answered where a heading asks that. */
function doubtsIn(draft: Draft): Piece[] {
  const asked = doubt.exec(draft.wish.text);
  if (!asked) return [];
  const end = asked.index + asked[0].length;
  const doubts = draft.wish.pieces.filter(({ at }) => at >= asked.index && at < end);
  // A heading for all that asks "能不能" doesn't ask "能不能用".
  return doubts.slice(-1).some((piece) => isSpoken(draft, piece)) ? [] : doubts;
}

/** What a text that misses the point of its wish leaves aside; nothing of one that takes it up. */
export function missedBy(draft: Draft): Piece[] {
  const { book, wish, fit, badNews, spoken, said, meant, given, isTold, form } = draft;
  const isAsked = (piece: Piece) => isSpoken(draft, piece);
  // What only puts the user's own words in order misses nothing, but is the last choice.
  const isLast = fit === wordsOf(book, "要贴切").at(-1);
  if (!fit || given || (said === 0 && isLast)) return [];
  // Whoever can't sleep because their father is ill needs a word about him.
  const grave = wish.pieces.filter((piece) => isDeed(piece) && badNews.includes(piece.text));
  if (fit === "不限") return grave.some(isAsked) ? [] : grave;
  if (fit === "接话") return meant < said * leastMeant ? (clausesIn(wish)[0] ?? []) : [];
  const doubts = doubtsIn(draft);
  if (doubts.length > 0) return doubts;
  const light = lightIn(book);
  const points = clausesIn(wish).map((clause) => pointOf(clause, light));
  const main = questionsIn(wish, points) ?? points.find(({ length }) => length > 0) ?? [];
  const deeds = main.filter(isDeed);
  // What is done, or what it comes to.
  const isCore = deeds.some(isAsked) || main.slice(-1).some(isAsked);
  // Whatever a heading says only in passing is no reason for a text.
  const isSlight = fit === "主" || spoken.size < contentOf(wish, light) * leastAsked;
  const isFaint = !isCore && isSlight;
  const isPartial = fit === "全" && !main.every(isAsked);
  // Whoever writes about running by a river doesn't ask for a river, nor for a talk on rivers; who is quoted has said
  // it.
  const isUndone = deeds.length > 0 && !deeds.some(isAsked);
  const isStray = !isTold && (isUndone || form.includes("{讲题"));
  return isFaint || isPartial || isStray ? points.flat().filter((each) => !isAsked(each)) : [];
}

const isGoods = ({ meaning }: Piece) => /^(?:food|thing|clothing)$/.test(meaning?.kind ?? "");

/** What a wish names in passing: what somebody only has, or a single word once it has begun with them. */
export function isBeside({ at, words }: Match, wish: Wish): boolean {
  const [beginning = []] = clausesIn(wish);
  const named = beginning.filter((piece) =>
    Array.from(piece.text).some((_, sign) => at.includes(piece.at + sign)),
  );
  const isOfSomebody = beginning.some(({ meaning }) => meaning?.kind === "person");
  if (named.length > 0) return isOfSomebody && named.every(isGoods);
  const goods = textOf(wish.pieces.filter(isGoods));
  const told = words.filter((word) => word.length > 1 && !goods.includes(word));
  return told.length < (isOfSomebody ? 2 : 1);
}

/** Nobody cooks the guests, the feast, or what there is none of; what isn't known may be food. */
const foodIn = (wish: Wish) =>
  thingsIn(wish).filter(
    ({ text, meaning }) =>
      (!meaning || /^(?:food|animal)$/.test(meaning.kind)) &&
      placeOf(text, wish) !== undefined &&
      !unwantedIn(wish).some((word) => word.includes(text)),
  );

const matterFor: Record<string, typeof foodIn | undefined> = { 吃的: foodIn, 动词: matterIn };

/** What its book has a text speak of, and it doesn't: the food, or all that the user tells. */
export function unsaidIn(draft: Draft, text: string): string[] {
  const { book, wish, told } = draft;
  const [wanted = ""] = wordsOf(book, "要讲到");
  const light = lightIn(book);
  return (matterFor[wanted]?.(wish) ?? [])
    .filter((each) => each.tag !== "r" && !light.includes(each.text) && !isSpoken(draft, each))
    .map((piece) => piece.text)
    .filter((word) => told.join("").includes(word) && !text.includes(word));
}
