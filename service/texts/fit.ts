import type { Piece } from "../../studio/studio";
import { wordsOf } from "./book";
import { type Draft, isSpoken } from "./draft";
import { lightIn } from "./told";
import { clausesIn, isAsking, matterIn, placeOf, textOf, thingsIn, type Wish } from "./wish";

/** Names and numbers are told by the user, and no book can speak of them. */
const isMatter = ({ text, tag, meaning }: Piece) =>
  (meaning ? !/^(?:ns|[mrdpcft])/.test(tag) : /^(?:n(?![rst])|[asilzbj]|v.|$)/.test(tag)) &&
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

/** How much of what a wish names may have nothing to do with its text. */
const mostStrange = 0.74;

/** "妈妈" in "我对妈妈发了脾气"; in "他是木匠" nobody else comes in. */
const isSomebody = ({ text, tag, meaning }: Piece, at: number, clause: Piece[]) =>
  meaning?.kind === "person" &&
  tag !== "r" &&
  !text.endsWith("人") &&
  clause[at - 1]?.text !== "是";

/** Whether a text takes up the topic that its user names first, and quotes the rest, which tells of nobody else. */
function isQuotedOnTopic(draft: Draft, light: readonly string[]): boolean {
  const isAsked = (piece: Piece) => isSpoken(draft, piece);
  const [topic = [], ...rest] = clausesIn(draft.wish);
  const others = rest.flatMap((clause) => clause.filter(isSomebody));
  const isTopic = topic.some(isAsked) && pointOf(topic, light).every(isAsked);
  return draft.isTold && isTopic && others.every(isAsked);
}

/** What a text that misses the point of its wish leaves aside; nothing of one that takes it up. */
export function missedBy(draft: Draft): Piece[] {
  const { book, wish, spoken, said, meant, given, isOffered } = draft;
  // What only puts the user's own words in order misses nothing.
  const [wanted] = given || said === 0 ? [] : wordsOf(book, "要贴切");
  if (!wanted) return [];
  if (wanted === "接话") return meant < said * leastMeant ? (clausesIn(wish)[0] ?? []) : [];
  const isAsked = (piece: Piece) => isSpoken(draft, piece);
  const light = lightIn(book);
  if (isQuotedOnTopic(draft, light)) return [];
  const clauses = clausesIn(wish)
    .map((clause) => ({ text: textOf(clause), point: pointOf(clause, light) }))
    .filter(({ point }) => point.length > 0);
  const named = clauses.flatMap(({ point }) => point);
  const others = named.filter((piece) => !isAsked(piece));
  const asking = clauses.filter(({ text }) => isAsking(text));
  const main = asking.length > 0 ? asking : clauses.slice(0, 1);
  // Whatever a heading says only in passing is no reason for a text.
  const isFaint =
    spoken.size < wish.text.length * leastAsked &&
    !main.some(({ point }) => point.slice(-1).some(isAsked));
  const isStrange = others.length > 2 && others.length > named.length * mostStrange;
  const isPartial =
    (isOffered || wanted === "全") && main.some(({ point }) => !point.every(isAsked));
  return isFaint || isStrange || isPartial ? others : [];
}

/** Nobody cooks the guests, the feast, or what there is none of; what isn't known may be food. */
const foodIn = (wish: Wish) =>
  thingsIn(wish).filter(
    ({ text, meaning }) =>
      (!meaning || /^(?:food|animal)$/.test(meaning.kind)) && placeOf(text, wish) !== undefined,
  );

const matterFor: Record<string, typeof foodIn | undefined> = { 吃的: foodIn, 动词: matterIn };

/** What its book has a text speak of, and it doesn't: the food, or all that the user tells. */
export function unsaidIn(draft: Draft, text: string): string[] {
  const { book, wish, told } = draft;
  const [wanted = ""] = wordsOf(book, "要讲到");
  const light = lightIn(book);
  return (matterFor[wanted]?.(wish) ?? [])
    .filter(({ tag, text }) => tag !== "r" && !light.includes(text))
    .filter((piece) => !isSpoken(draft, piece))
    .map((piece) => piece.text)
    .filter((word) => told.join("").includes(word) && !text.includes(word));
}
