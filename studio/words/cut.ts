import { look, type Piece } from "./cut/dictionary";
import { withDishes } from "./cut/dishes";
import { explain } from "./cut/explain";
import { withHours } from "./cut/hours";
import { joined } from "./cut/joined";
import { asServed } from "./cut/portions";
import type { Meaning } from "./meanings";
import { numberOf } from "./readClause/counts";

export type { Piece } from "./cut/dictionary";
export { numberOf } from "./readClause/counts";

/** People whom a text calls by names of their own. */
export type Names = ReadonlyMap<string, Meaning>;

/** Cuts a text into its words, each with what the studio knows of it. */
export function cut(text: string, names: Names = new Map()): Piece[] {
  const parts =
    names.size > 0 ? text.split(new RegExp(`(${[...names.keys()].join("|")})`)) : [text];
  const words = parts.flatMap((part) => (names.has(part) ? { word: part, tag: "nr" } : look(part)));
  let at = 0;
  const pieces = words.flatMap(({ word, tag }) => {
    const piece = { text: word, at, tag };
    at += word.length;
    const meaning = names.get(word);
    return meaning ? { ...piece, meaning } : explain(piece);
  });
  return joined(withHours(withDishes(pieces)))
    .map(withYears)
    .map(asServed);
}

/** "七十岁" tells how old someone is, and so does "我妈七十多了". */
function withYears(piece: Piece, index: number, pieces: readonly Piece[]): Piece {
  const { text: before, at, tag } = pieces[index - 1] ?? piece;
  // "20多岁" is cut in two.
  const [, whole = before] = /^((?![多来几]岁).+)岁$/.exec(piece.text) ?? [];
  const text = whole === before && !tag.startsWith("m") ? "" : whole;
  const isTold =
    piece.text === "了" && /[^岁]$/.test(before) && pieces[index - 2]?.meaning?.kind === "person";
  if (!(piece.text.endsWith("岁") || isTold) || text === "") return piece;
  return {
    ...piece,
    at: text === before ? at : piece.at,
    text: `${text}岁`,
    // "一个五岁" tells of one who is five.
    meaning: { kind: "body", draws: { years: numberOf(text.replace(/^.*[个名位]/, "")) } },
  };
}
