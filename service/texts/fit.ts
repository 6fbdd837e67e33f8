import type { Piece } from "../../studio/studio";
import { wordsOf } from "./book";
import type { Draft } from "./draft";
import { lightIn } from "./told";
import { clausesIn, clausesOf, isAsking, isOnlyNamed, textOf, type Wish } from "./wish";

/** Names, numbers and hours are told by the user, and no book can speak of them. */
const isMatter = ({ text, tag, meaning }: Piece) =>
  meaning?.kind !== "hour" &&
  (meaning ? !/^[mrdpcft]/.test(tag) : /^(?:n(?![rst])|[asilzbj]|v.|$)/.test(tag)) &&
  (text.length > 1 || /^n/.test(tag));

/** What a clause is about: what is done or asked for before who does it. */
function pointOf(clause: Piece[], light: ReadonlySet<string>): Piece[] {
  // What something is called says nothing of it.
  const name = clause.findIndex(({ text }) => /^(?:名?叫|店名)$/.test(text));
  const matter = (name < 0 ? clause : clause.slice(0, name)).filter(
    (piece, index) =>
      isMatter(piece) && !light.has(piece.text) && !/\d$/.test(clause[index - 1]?.text ?? ""),
  );
  return matter.filter(({ meaning }, at) => meaning?.kind !== "person" || at === matter.length - 1);
}

/** What a book has written itself, without what its user did. */
const ownWordsOf = (text: string, wish: Wish) =>
  clausesOf(wish.text)
    .filter((clause) => clause.length > 3)
    .sort((one, other) => other.length - one.length)
    .reduce((rest, clause) => rest.replaceAll(clause, ""), text);

/** What of the remarks on the user's clauses has to be meant for them. */
const leastMeant = 0.25;

/** How much of what a wish names may have nothing to do with its text. */
const mostStrange = 0.74;

/** What a text that misses the point of its wish leaves aside; nothing of one that takes it up. */
export function missedBy(draft: Draft, text: string): Piece[] {
  const { book, wish, spoken, said, meant, given, isTold } = draft;
  const [wanted] = given ? [] : wordsOf(book, "要贴切");
  if (!wanted) return [];
  if (wanted === "接话") return meant < said * leastMeant ? (clausesIn(wish)[0] ?? []) : [];
  const own = ownWordsOf(text, wish);
  const isAsked = (piece: Piece) =>
    Array.from(piece.text).some((_, sign) => spoken.has(piece.at + sign));
  const isSaid = (piece: Piece) => own.includes(piece.text) || isAsked(piece);
  const light = new Set(lightIn(book));
  const points = clausesIn(wish)
    .map((clause) => ({ clause, point: pointOf(clause, light) }))
    .filter(({ clause, point }) => point.length > 0 || clause.some(isAsked));
  const named = points.flatMap(({ point }) => point);
  const others = named.filter((piece) => !isAsked(piece));
  // What is said to the user's own sentences has to fit them more closely.
  const isStrange = others.length > (isTold ? 1 : 2);
  if (isStrange && others.length > named.length * mostStrange) return others;
  if (wanted !== "是") return [];
  const asked = points.filter(({ clause }) => isAsking(textOf(clause)));
  const missed = (asked.length > 0 ? asked : points.slice(0, 1)).filter(({ clause, point }) => {
    // "老板让我干三个人的活" names nobody but the boss, and is about the work.
    if (point.every(({ meaning }) => meaning?.kind === "person")) return !clause.some(isAsked);
    /** "学校后门的砂锅米线" is about noodles, and about nothing else. */
    const least = isOnlyNamed(textOf(clause)) ? 1 : 0.5;
    const last = [...point.slice(-1), ...clause.slice(-1)];
    return !last.some(isSaid) && point.filter(isSaid).length < point.length * least;
  });
  return missed.flatMap(({ point }) => point.filter((piece) => !isSaid(piece)));
}
