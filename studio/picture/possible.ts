import { cut, type Piece } from "../words/cut";
import { readWish } from "../words/readWish";
import { isAct, isAlive, isGoods, isNear } from "../words/roles";
import type { Missing } from "./canDraw";

/** What a wish asks for in vain, all of it by name, and what is left of the wish where that can be drawn. */
export interface Refusal extends Missing {
  rest?: string | undefined;
}

type Find = (wish: string) => Missing | undefined;

/** So often something else may be missing, too. */
const MOST = 4;

const isToward = ({ tag }: Piece) => tag === "p";

/** The clause around a place of a wish, and where it begins. */
function clauseAt(wish: string, at: number) {
  const [before = ""] = /[^，。；！？\n]*$/.exec(wish.slice(0, at)) ?? [];
  const from = at - before.length;
  const [clause = ""] = /^[^，。；！？\n]*/.exec(wish.slice(from)) ?? [];
  return { from, clause, pieces: cut(clause), own: at - from };
}

const without = (text: string, from: number, to = text.length) =>
  text.slice(0, from) + text.slice(to);

/** "女孩在走廊里跳绳" without where that is. */
function withoutPlace(wish: string, at: number): string | undefined {
  const { from, pieces, own } = clauseAt(wish, at);
  const start = pieces.findLast((piece) => piece.at < own && isToward(piece));
  const end = pieces.find((piece) => piece.at > own && isNear(piece));
  return start && end && without(wish, from + start.at, from + end.at + end.text.length);
}

/** "两个茶杯放在竹席上" without what is done there. */
function withoutDeed(wish: string, at: number): string | undefined {
  const { from, clause, pieces, own } = clauseAt(wish, at);
  const isTold = (piece: Piece) => isAct(piece) || isToward(piece) || piece.tag === "d";
  const last = pieces.findLastIndex((piece) => piece.at <= own && isTold(piece));
  const who = pieces.findLastIndex((piece, index) => index < last && !isTold(piece));
  const next = who >= 0 && !isNear(pieces[who]) && pieces[who + 1];
  return next ? without(wish, from + next.at, from + clause.length) : undefined;
}

/** A wish without the whole clause. Its opening tells what it is about. */
function withoutClause(wish: string, at: number): string | undefined {
  const before = /^.*[，。；！？\n]/s.exec(wish.slice(0, at))?.[0];
  const after = wish.slice(at).replace(/^[^，。；！？\n]*[，。；！？\n]?/, "");
  return before && `${before}${after}`.replace(/[，。；\s]+$/, "");
}

/** The names of all that is missing, one thing after the other, and the wish that remains. */
function reduced(
  wish: string,
  { at, name }: Missing,
  find: Find,
  tries = MOST,
): { names: string[]; rest?: string | undefined } {
  const shorter = [withoutPlace, withoutDeed].flatMap((less) => less(wish, at) ?? []);
  const rest = shorter.find((one) => !find(one)) ?? withoutClause(wish, at);
  const next = rest && find(rest);
  if (!next) return { names: [name], rest };
  const more = tries > 0 ? reduced(rest, next, find, tries - 1) : { names: [next.name] };
  return { ...more, names: [name, ...more.names] };
}

/** Finds all that a wish asks for in vain, and the nearest wish that can be drawn. */
export function refusalOf(wish: string, find: Find): Refusal | undefined {
  const first = find(wish);
  if (!first) return undefined;
  const { names, rest } = reduced(wish, first, find);
  // A place by itself is less than anybody asked for.
  const isAbout = rest && readWish(rest).words.some((word) => isAlive(word) || isGoods(word));
  const all = new Set(names.flatMap((name) => name.split("、")));
  return { ...first, name: [...all].join("、"), rest: isAbout ? rest : undefined };
}
