import type { Piece } from "./cut/dictionary";
import type { Kind } from "./meanings";
import { near } from "./placeWords";

/** What pieces of a text say together. */
export const textOf = (pieces: readonly Pick<Piece, "text">[]) =>
  pieces.map(({ text }) => text).join("");

type Sort = { kind?: Kind | undefined };

export const isAlive = (one?: Sort) => /person|animal/.test(one?.kind ?? "");
export const isGoods = (one?: Sort) => /^(?:thing|food|plant|clothing)$/.test(one?.kind ?? "");

export const isAct = (piece?: Piece) =>
  piece?.meaning ? /^(?:act|feat)$/.test(piece.meaning.kind) : /^v/.test(piece?.tag ?? "");

export const isNoun = ({ meaning, tag, text }: Piece) =>
  meaning
    ? !/act|feat|feeling/.test(meaning.kind)
    : /^[nl]/.test(tag) || (tag === "i" && text.length < 4);

export const describes = ({ tag, meaning, text }: Piece) =>
  (meaning?.kind !== "act" && /^(?:a|m|q|b|z|i)/.test(tag)) ||
  /^(?:colour|feeling|weather)$/.test(meaning?.kind ?? "") ||
  /^[着了过]$/.test(text);

/** "新鲜的" between a basket and what is in it. */
export const isTold = (piece: Piece) => piece.text === "的" || describes(piece);

export const pronoun = /^[他她它]$/;

/** Behind these stands who gets something, or for whom it is done: "给", "递给". */
export const receiving = /给$|^(?:为|替|帮|适合)$/;

/** What whoever gets something does with it. */
export const using = /^[吃喝看穿玩听用尝]$/;

export const isNear = (piece?: Piece) =>
  near.test(piece?.text ?? "") ||
  /.[上里下中边旁处]$|^(?:枝头|墙头|[身背]后|[身面眼跟]前|对面)$/.test(piece?.text ?? "");

/** The last word of what is told of a noun before it: "猫" in "抱着猫的女孩". A colour tells nothing. */
export function toldBefore(clause: readonly Piece[], index: number): Piece | undefined {
  const sign = clause.findLastIndex((piece, at) => at < index && !describes(piece));
  // "烤好的饼干" was baked.
  const last = clause[/^[好完熟]$/.test(clause[sign - 1]?.text ?? "") ? sign - 2 : sign - 1];
  const isTold = last && !describes(last) && !/^[我你他她它]们?$/.test(last.text);
  return clause[sign]?.text === "的" && isTold ? last : undefined;
}
