import type { Piece } from "../cut/dictionary";
import { isAct, isNear, isNoun, textOf } from "../roles";
import type { Word } from "../telling";

/** "还" and "正" stand between. */
const placeBefore = (clause: readonly Piece[], at: number) =>
  clause.findLastIndex((piece, place) => place < at && !/^[还也都正]在?$/.test(piece.text));

/** What a noun is on, in or under: "墙上" of "墙上挂着一幅画" and of "墙上的画", "车筐里" of "猫坐在车筐里". */
export function spotOf(clause: readonly Piece[], index: number): string | undefined {
  const above = spotBefore(clause, index);
  const end = above >= 0 ? above : spotBehind(clause, index);
  if (end < 0) return undefined;
  const from = clause.findLastIndex((piece, at) => at < end && !isNoun(piece)) + 1;
  return textOf(clause.slice(from, end + 1));
}

/** "墙上的画" and "墙上一幅画" hang there, and "墙上贴着孩子们的画" too. */
function spotBefore(clause: readonly Piece[], index: number): number {
  const isThere = (piece: Piece, at: number) =>
    isAct(piece) ||
    (/^(?:的|[一两二三四五六七八九十几]\S)$/.test(piece.text) && isNear(clause[at - 1]));
  const told = clause.findLastIndex(
    (piece, at) => at < index && isThere(piece, at) && isNear(clause[placeBefore(clause, at)]),
  );
  return told < 0 ? -1 : placeBefore(clause, told);
}

function spotBehind(clause: readonly Piece[], index: number): number {
  const moved = clause.findIndex((piece, at) => at > index && /[在进到]$/.test(piece.text));
  // "妈妈把蛋糕放在桌上" tells where the cake is, and not where she is.
  const isOther = clause.slice(index, moved).some(({ text }) => /^[把将]$/.test(text));
  return moved < 0 || isOther ? -1 : clause.findIndex((piece, at) => at > moved && isNear(piece));
}

/** "墙上贴着福字" and "墙上挂着一幅画": nobody is there who sticks or paints. */
export function hungAt(
  clause: readonly Piece[],
  index: number,
  own?: Word,
): Pick<Word, "draws" | "spot"> | undefined {
  const { text, meaning } = clause[index]!;
  const before = clause[index - 1];
  const thing = meaning?.kind === "act" ? meaning.draws.thing : undefined;
  if (thing && !own && /[着满]/.test(text) && isNear(before))
    return { draws: { thing }, spot: before?.text };
  const spot = /画$|全家福|照片?$|合影$/.test(text) ? spotOf(clause, index) : undefined;
  // "客厅里挂着一幅画": on its wall.
  const hangs = /[里中内]$/.test(spot ?? "") && clause.some((piece) => piece.text === "挂着");
  return hangs || spot?.includes("墙")
    ? { draws: { thing: "toy 🖼" }, spot: hangs ? "墙上" : spot }
    : undefined;
}
