import type { Piece } from "../../studio/studio";
import { wordsOf } from "./book";
import type { Draft } from "./draft";
import { lightIn } from "./told";
import { matterIn } from "./wish";

/** Below this, most texts could have been written for anybody; much above it, good ones would be refused too. */
const leastFit = 0.25;

/** What follows the first clause is mostly said by the user's own words. */
const passing = 0.25;

/**
 * What a text that hardly fits its wish leaves aside; nothing of one that fits. It fits as far as its own words were
 * meant for such a wish, and as the wish is about what they speak of.
 */
export function missedBy({ book, wish, spoken, said, meant }: Draft): string[] {
  const light = new Set(lightIn(book));
  const first = wish.text.search(/[，。；！？、\n]|$/);
  const isSpoken = ({ at, text }: Piece) =>
    Array.from(text).some((_, sign) => spoken.has(at + sign));
  const named = new Set(matterIn(wish));
  const matter = wish.pieces.filter(
    (piece) => !light.has(piece.text) && (named.has(piece) || isSpoken(piece)),
  );
  const weigh = (pieces: Piece[]) =>
    pieces.reduce((sum, { at }) => sum + (at < first ? 1 : passing), 0);
  const spokenOf = matter.length > 0 ? weigh(matter.filter(isSpoken)) / weigh(matter) : 1;
  const written = said > 0 ? meant / said : 1;
  // Who is praised, or what was bought, is named by the user, and each remark answers another clause.
  const isAnswer = wordsOf(book, "要贴切").includes("接话");
  if ((isAnswer ? 1 : spokenOf) * written >= leastFit) return [];
  const missed = matter.filter((piece) => piece.text.length > 1 && !isSpoken(piece));
  return missed.length > 0
    ? missed.slice(0, 3).map(({ text }) => text)
    : [wish.text.slice(0, first)];
}
