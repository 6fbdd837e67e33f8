import { fruit } from "../../things/sorts";
import type { Piece } from "../cut/dictionary";
import { near } from "../placeWords";
import { describes, isAct, isTold, toldBefore } from "../roles";
import { HERD, type Word } from "../telling";

/** So many are seen of what a vessel is full of. */
const SOME = 3;

/** How many there are of a noun, as far as the words before it tell. */
export function countsOf(
  clause: readonly Piece[],
  index: number,
): Pick<Word, "count" | "isHeap" | "isOne"> {
  const count = countBefore(clause, index);
  return {
    count,
    ...(isInBasket(clause, index) && { isHeap: true }),
    ...(count === 1 && isSingle(clause, index) && { isOne: true }),
  };
}

function countBefore(clause: readonly Piece[], index: number): number {
  const { text, meaning } = clause[index]!;
  // "羊群", "驼队" and "同事们" are as many as "一群羊".
  if (/.[群们队]$/.test(text)) return HERD;
  // "八十大寿" is one.
  if (meaning?.kind === "occasion") return 1;
  const vessel = clause.findLastIndex((piece, at) => at < index && !isTold(piece));
  if (isFull(clause, vessel)) return SOME;
  const { text: number = "" } =
    clause.findLast((_, at) => isNumber(clause, at, index)) ?? numberBehind(clause, index) ?? {};
  if (/[群队排]|^(?:很多|许多|不少|好多|众多|无数)/.test(number)) return HERD;
  if (number.startsWith("几") || isHeaped(clause, index)) return SOME;
  // "一对灯笼"
  if (number === "一对" && /^(?:animal|thing)$/.test(meaning?.kind ?? "")) return 2;
  return Math.max(1, numberOf(number));
}

/** "冰啤酒两瓶" */
const numberBehind = (clause: readonly Piece[], index: number): Piece | undefined =>
  clause.slice(index + 1).every(({ tag, meaning }) => !meaning && /^[mq]/.test(tag))
    ? clause[index + 1]
    : undefined;

/** Whether a piece tells how many there are of a noun. Floors and numbers of houses count nothing seen there. */
function isNumber(clause: readonly Piece[], at: number, index: number): boolean {
  const { text, tag, meaning, at: place } = clause[at]!;
  return (
    at < index &&
    !meaning &&
    tag.startsWith("m") &&
    // "20岁" tells no number of people.
    clause[at + 1]?.at !== place &&
    !/[层号楼年月日点寸折元米度代]$/.test(text) &&
    isCounted(clause, at + 1, index)
  );
}

/** A basket full of them, or as many as one sees of it. Of "一袋薯片" one plate is enough. */
function isHeaped(clause: readonly Piece[], index: number): boolean {
  const { thing = "" } = clause[index]?.meaning?.draws ?? {};
  const heap = fruit.test(thing) ? /^(?:一堆|一?[篮筐袋箱盘碟盆])$/ : /^(?:一堆|一?[篮筐袋箱])$/;
  return (
    !thing.includes("#") &&
    clause.slice(0, index).some(({ text }) => heap.test(text) || /^(?:堆[着满]?|摆满)$/.test(text))
  );
}

/** Whether a vessel is told to be full of what is named next: "一篮子苹果". */
export function isFull(clause: readonly Piece[], index: number): boolean {
  const next = clause.slice(index + 1).find((piece) => !isTold(piece));
  return (
    /^[一两几]/.test(clause[index - 1]?.text ?? "") &&
    /[🧺🏺🪣📦]/u.test(clause[index]?.meaning?.draws.thing ?? "") &&
    /^(?:food|plant)$/.test(next?.meaning?.kind ?? "")
  );
}

/** "一筐苹果", "一篮子橘子"; what a field is full of is shown so, too: "大棚里种满了西红柿". */
function isInBasket(clause: readonly Piece[], index: number): boolean {
  const { kind, draws } = clause[index]?.meaning ?? {};
  const before = clause.slice(0, index).map(({ text }) => text);
  const says = (words: RegExp) => before.some((text) => words.test(text));
  if (kind !== "food") return false;
  if (!draws?.thing?.startsWith("toy")) return isLoose.test(draws?.thing ?? "") && says(bag);
  // "篮子里的苹果" are told by where they are.
  const isNamed = says(/^(?:篮子|竹篮|竹筐|箩筐|背篓)$/) && !says(near);
  return isNamed || says(/^[种长]满/) || says(/^[一二两三四五几满]?[筐篮篓袋兜箱]$/);
}

/** Bits that are on a plate elsewhere: "一袋芒果干". */
const isLoose = /^(?:slices|balls|lumps|sticks|seeds|discs|cubes) #/;
const bag = /^[一二两三四五几]?[大小]?[袋包]$/;

const isSingle = (clause: readonly Piece[], index: number) =>
  clause
    .slice(0, index)
    .some(
      ({ text }, at) =>
        /^一?[个只颗块片粒根枚艘条辆]$/.test(text) && isCounted(clause, at + 1, index),
    );

/** Whether a number before `from` counts this noun: of "两个穿校服的女生" the girls are two, not what they wear. */
function isCounted(clause: readonly Piece[], from: number, index: number): boolean {
  const between = clause.slice(from, index);
  // "两个陶瓷碗", "一排木蜂箱"
  const isOf = ({ meaning, tag }: Piece) =>
    clause[index]?.meaning?.kind === "thing" &&
    (meaning ? meaning.kind === "thing" : tag.startsWith("n"));
  if (between.every((piece) => isTold(piece) || isOf(piece))) return true;
  const first = between.find(({ tag }) => !tag.startsWith("q"));
  // "三杯不同口味的奶茶"
  if (first && describes(first) && between.at(-1)?.text === "的" && !between.some(isAct))
    return true;
  return isAct(first) && toldBefore(clause, index) !== undefined;
}

const digits = "零一二三四五六七八九";

/** The value of a number below a hundred, in figures or as it is said: "两", "二十五". */
export function numberOf(text: string): number {
  const [, tens, ones = ""] = /^(.?)十(.?)/.exec(text) ?? [];
  const value = (sign: string) => Math.max(0, digits.indexOf(sign));
  if (tens !== undefined) return 10 * (value(tens) || 1) + (ones ? value(ones) : 0);
  return Number.parseInt(text, 10) || (text.startsWith("两") ? 2 : value(text.charAt(0)));
}
