import { cut, type Piece } from "../words/cut";
import { punctuated } from "../words/punctuated";
import { readWish } from "../words/readWish";
import { isAct, isAlive, isGoods, isNear, isNoun, textOf } from "../words/roles";
import type { Missing } from "./canDraw";

/** What a wish asks for in vain, all of it by name, and what is left of the wish where that can be drawn. */
export interface Refusal extends Missing {
  rest?: string | undefined;
}

type Find = (wish: string) => Missing | undefined;

/** So often something else may be missing, too. */
const MOST = 4;

const isToward = (piece: Piece) => /^[pd]/.test(piece.tag) && !isNear(piece);
const isJoining = ({ text }: Piece) => /^[、和与跟]$/.test(text);
const isNamed = (piece: Piece) => isNoun(piece) || isNear(piece);

/** "穿" of "穿红裙的女孩" only tells who she is. */
function isAside(clause: readonly Piece[], index: number): boolean {
  const rest = clause.slice(index + 1);
  const end = rest.findIndex((piece) => isAct(piece) || isToward(piece) || piece.text === "的");
  const last = rest[end - 1];
  return rest[end]?.text === "的" && (!last || (isNoun(last) && last.meaning?.kind !== "colour"));
}

/** A clause, one thing after the other: who, where, for whom, and what they do. */
function phrasesOf(clause: readonly Piece[]): Piece[][] {
  const phrases: Piece[][] = [[]];
  for (const [index, piece] of clause.entries()) {
    const phrase = phrases.at(-1)!;
    const isNext = (isAct(piece) || isToward(piece)) && !isAside(clause, index);
    const isWhole = phrase.some(isNamed) || (isAct(piece) && isAct(phrase.at(-1)));
    if (isNext && isWhole) phrases.push([piece]);
    else phrase.push(piece);
  }
  return phrases;
}

/** "桌上有油条、豆浆和粽子" without one of them. */
function withoutItem(phrase: readonly Piece[], at: number): Piece[] | undefined {
  const before = phrase.findLastIndex((piece) => piece.at < at && isJoining(piece));
  const next = phrase.findIndex((piece) => piece.at > at && isJoining(piece));
  if (before >= 0) return phrase.toSpliced(before, (next < 0 ? phrase.length : next) - before);
  const from = 1 + phrase.findLastIndex((one) => one.at <= at && (isAct(one) || isNear(one)));
  return next < 0 || phrase[from]!.at > at ? undefined : phrase.toSpliced(from, next + 1 - from);
}

/** "卖豆腐的大爷推着小车" without what he sells, and "一只蓝眼睛的猫" without its eyes. */
function withoutTold(phrase: readonly Piece[], at: number): Piece[] | undefined {
  const end = phrase.findIndex((piece) => piece.at >= at && piece.text === "的");
  const act = phrase.findLastIndex((piece) => piece.at <= at && isAct(piece));
  const first = act < 0 ? phrase.findIndex(({ tag }) => !/^[mq]/.test(tag)) : act;
  // "会飞的猫"
  const start = /^[会能在正]$/.test(phrase[first - 1]?.text ?? "") ? first - 1 : first;
  // "盯着刚做好的蛋糕" tells what is done to it.
  const isNext = start > 0 && isNoun(phrase[start - 1]!);
  const isTold = end > start && !isNext && !phrase.slice(first + 1, end).some(isAct);
  return isTold ? phrase.toSpliced(start, end + 1 - start) : undefined;
}

/** Whether a clause can end so: "渔民在船上", but not "牙医给病人". */
const isEnd = ([first, ...others]: readonly Piece[], index: number) =>
  index === 0 ||
  !isToward(first!) ||
  (first!.text === "在" && others.some(isNamed) && !others.some(isToward));

/** "女孩在走廊里跳绳" without where that is, and "宇航员在月球上插旗" without what he does there. */
function withoutPhrase(phrases: readonly Piece[][], index: number): Piece[][] | undefined {
  const [place, there = [], ...others] = phrases;
  const isThere = isNear(place?.at(-1)) && /[着有]$/.test(there[0]?.text ?? "");
  // "沙发上放着两个抱枕" is about them.
  if (index === 0) return isThere && there[1] ? [there.slice(1), ...others] : undefined;
  const [sign] = phrases[index]!;
  const isGoingOn = sign?.text === "在" && /(?<!着)$/.test(phrases[index + 1]?.[0]?.text ?? "着");
  const rest = phrases.with(index, isGoingOn ? [sign] : []).filter((phrase) => phrase.length > 0);
  const told = rest.slice(0, 1 + rest.findLastIndex(isEnd));
  return told.length === 1 && isNear(told[0]!.at(-1)) ? undefined : told;
}

/** These stand before whom something is done to, or what is done. */
const binding = /^(?:[把将被给对向从往能会想要]|可以)$/;

/** What is left of a clause with what stands behind it, if both can be said: "男人，站在树下" is one sentence. */
function joined(rest: string, after: string, isFirst: boolean): string | undefined {
  const pieces = cut(rest);
  const [who, ...others] = pieces;
  const bound = pieces.slice(pieces.findLastIndex(({ text }) => binding.test(text)));
  const isTorn = binding.test(bound[0]?.text ?? "") && !bound.some(isAct);
  // "女儿书" is what remains of "女儿踮着脚够书架上的书".
  const isCutOff =
    rest.length < 2 ||
    pieces.at(-1)?.meaning?.kind === "body" ||
    (isAlive(who?.meaning) && isGoods(others[0]?.meaning));
  // "小的背上" tells nothing of who was on it.
  const isLeftOver = isNear(pieces.at(-1)) && !pieces.some((one) => isAct(one) || isToward(one));
  if (isTorn || isCutOff || isLeftOver) return undefined;
  const isBare = others.length === 0 && isAlive(who?.meaning) && !(isFirst && after === "");
  if (!isBare) return rest + after;
  return isAct(cut(after.slice(1))[0]) ? rest + after.slice(1) : undefined;
}

/** All ways to leave out what stands at a place, those first that leave out least. */
function shorter(wish: string, { at, kind, name }: Missing): string[] {
  // "航拍大草原" is about the meadow.
  if (kind === "view")
    return [(wish.slice(0, at) + wish.slice(at + name.length)).replace(/^[的，]+|[，。]+$/g, "")];
  const before = wish.slice(0, at).replace(/[^，。；！？\n]*$/, "");
  const [clause = "", after = ""] = /^([^，。；！？\n]*)(.*)$/s
    .exec(wish.slice(before.length))!
    .slice(1);
  const here = at - before.length;
  const phrases = phrasesOf(cut(clause));
  const found = phrases.findLastIndex(([first]) => first && first.at <= here);
  const index = Math.max(0, found);
  const less = [withoutItem, withoutTold].flatMap((without) => {
    const rest = without(phrases[index] ?? [], here);
    return rest ? [phrases.with(index, rest)] : [];
  });
  const ways = [...less, withoutPhrase(phrases, index) ?? []].flatMap(
    (rest) => joined(textOf(rest.flat()), after, before === "") ?? [],
  );
  // Its opening tells what a wish is about.
  return [...ways, ...(before ? [after.slice(1)] : [])].map((rest) =>
    `${before}${rest}`.replace(/[的，。；\s]+$/, ""),
  );
}

const withoutClause = (wish: string, at: number) => {
  const before = wish.slice(0, at).replace(/[^，。；！？\n]*$/, "");
  return before + wish.slice(before.length).replace(/^[^，。；！？\n]*[，。；！？\n]?/, "");
};

/** The names of all that is missing, one thing after the other, and the wish that remains. */
function reduced(wish: string, missing: Missing, find: Find, tries = MOST): Reduced {
  const { name } = missing;
  const ways = shorter(wish, missing);
  const rest = ways.find((one) => !find(one)) ?? ways[0];
  // Nobody wants to hear of what comes later only then.
  const left = rest ?? withoutClause(wish, missing.at);
  const next = left && find(left);
  if (!next) return { names: [name], rest };
  const more = tries > 0 ? reduced(left, next, find, tries - 1) : { names: [next.name] };
  return { names: [name, ...more.names], rest: rest && more.rest };
}
type Reduced = { names: string[]; rest?: string | undefined };

/** Finds all that a wish asks for in vain, and the nearest wish that can be drawn. */
export function refusalOf(typed: string, find: Find): Refusal | undefined {
  const wish = punctuated(typed);
  const first = find(wish);
  if (!first) return undefined;
  const { names, rest } = reduced(wish, first, find);
  const missing = new Set(names.flatMap((name) => name.split("、")).filter(Boolean));
  const isSeenSo = first.kind === "view" && missing.size === 1;
  return {
    ...first,
    name: [...missing].join("、"),
    rest: rest && (isSeenSo || isMeant(rest, wish, missing)) ? rest : undefined,
  };
}

/** Whether a wish is still what somebody wanted: all are there whom it names, and half of what there was to see. */
function isMeant(rest: string, wish: string, missing: ReadonlySet<string>): boolean {
  const [left = [], all = []] = [rest, wish].map((text) =>
    readWish(text).words.filter(
      ({ kind, draws }) => kind && !draws.isPlain && Object.keys(draws).length > 0,
    ),
  );
  const lost = all.filter(({ text }) => !left.some((word) => word.text === text));
  return (
    ![...missing].some((name) => rest.includes(name)) &&
    left.some((word) => isAlive(word) || isGoods(word)) &&
    lost.every(
      (word) =>
        !isAlive(word) ||
        /^[我你他她]/.test(word.text) ||
        [...missing].some((name) => name.includes(word.text)),
    ) &&
    left.length >= all.length / 2
  );
}
