import type { Piece } from "../../studio/studio";
import { type Book, type Entry, wordsOf } from "./book";
import { matchesFor } from "./choose";
import type { Draft } from "./draft";
import { toldPart } from "./instructions";
import {
  aboutOf,
  clauseIn,
  clausesOf,
  isOnlyNamed,
  matterIn,
  partsOf,
  peopleIn,
  placeOf,
  sentencesOf,
  thingsIn,
  tradeOf,
  type Wish,
} from "./wish";

/** Says what there is to say of a topic that the user only names. */
export const isOnTopic = ({ text }: Entry) => text.includes("{讲题");

/** Words that say little, or only what the text is anyway. */
export const lightIn = (book: Book) =>
  ["轻词", "场合", "文体"].flatMap((part) => wordsOf(book, part));

/** Books put their own marks around a title. "昨晚看了《海街来信》" is about the film. */
const plainTitle = (text: string) => text.replace(/^[^《》]{0,8}《([^《》]+)》$/, "$1");

/** What stands above as a title isn't said again. */
const isTitle = ({ titles }: Draft, clause: string) => titles.includes(plainTitle(clause));

/** A point of a list doesn't begin with "但是". */
function pointOf({ book }: Draft, clause: string): string {
  const start = wordsOf(book, "去掉").find((word) => clause.startsWith(word)) ?? "";
  return clause.slice(start.length);
}

/** Who is quoted is quoted in full. */
export const tellsAll = (draft: Draft, text: string) =>
  !draft.isTold ||
  draft.told
    .flatMap(clausesOf)
    .every((clause) => text.includes(pointOf(draft, clause)) || isTitle(draft, clause));

/** Nobody cooks the guests, the feast, or what there is none of; what isn't known may be food. */
const foodIn = (wish: Wish) =>
  thingsIn(wish).filter(
    ({ text, meaning }) =>
      (!meaning || /^(?:food|animal)$/.test(meaning.kind)) && placeOf(text, wish) !== undefined,
  );

/** Whether a text of the book was chosen for this word, or for a part of it. */
export const isSpoken = ({ spoken }: Draft, { at, text }: Piece) =>
  Array.from(text).some((_, sign) => spoken.has(at + sign));

const matterFor: Record<string, typeof foodIn | undefined> = { 吃的: foodIn, 动词: matterIn };

/** What its book has a text speak of, and it doesn't: the food, or all that the user tells. */
export function unsaidIn(draft: Draft, text: string): string[] {
  const { book, wish, told } = draft;
  const [wanted = ""] = wordsOf(book, "要讲到");
  const light = lightIn(book);
  return (matterFor[wanted]?.(wish) ?? [])
    .filter((piece) => !light.includes(piece.text) && !isSpoken(draft, piece))
    .map((piece) => piece.text)
    .filter((word) => told.join("").includes(word) && !text.includes(word));
}

/** "竞选班长演讲稿" only says what is to be written, and "领导，" to whom, as the form does. */
function isOccasion(draft: Draft, clause: string, topic: readonly number[]): boolean {
  const { book, wish } = draft;
  const light = lightIn(book);
  const from = wish.text.indexOf(clause);
  const isWithin = ({ at }: Piece) => at >= from && at < from + clause.length;
  const pieces = wish.pieces.filter(isWithin);
  const isNamed =
    wordsOf(book, "场合").some((word) => clause.includes(word)) ||
    pieces.some(({ at }) => topic.includes(at)) ||
    (clause !== wish.text && pieces.every(({ meaning }) => meaning?.kind === "person"));
  const isSaid = (piece: Piece) =>
    light.includes(piece.text) || isSpoken(draft, piece) || topic.includes(piece.at);
  return isNamed && matterIn(wish).filter(isWithin).every(isSaid);
}

/** "给帮我找回钱包的司机写感谢信" tells what for, "给学校写封感谢信" nothing, and "给经理汇报涨价的事" what a report is about. */
function newsIn(clause: string, form: Entry): string {
  const told = toldPart(clause);
  const isHeaded = /要点：题头|原话：全/.test(form.text);
  return told === clause || isHeaded || (told.length > 3 && !isOnlyNamed(told)) ? told : "";
}

/** The user's sentences, without clauses that only name the occasion or the topic of the form, or who speaks. */
export function toldIn(draft: Draft, form: Entry): string[] {
  const { book, wish, dice } = draft;
  const [topic] = isOnTopic(form) ? matchesFor(book, "讲题", wish, dice) : [];
  return sentencesOf(wish.text).flatMap((sentence) => {
    const clauses = partsOf(sentence).flatMap(({ said, mark }) => {
      const news = said !== wish.text && tradeOf(said) ? "" : newsIn(said, form);
      return news && !isOccasion(draft, news, topic?.at ?? []) ? news + mark : [];
    });
    const told = clauses
      .join("")
      .trim()
      .replace(/[，,；;：:]$/, "");
    if (told === "") return [];
    return /[。！!？?”]$/.test(told) ? told : `${told}。`;
  });
}

/** The user's sentences, without a work that stands above as the title; where they may be left out, without any title. */
export const sentencesFor = (draft: Draft, isSpare: boolean) =>
  draft.told.flatMap((sentence) => {
    if (isSpare && isTitle(draft, sentence.replace(/。$/, ""))) return [];
    const [first = ""] = clausesOf(sentence);
    const isWork = isTitle(draft, first) && plainTitle(first) !== first;
    return isWork ? sentence.slice(first.length + 1) || [] : sentence;
  });

/** What the part 归类 of its book calls a clause. */
export const kindOf = ({ book, wish, dice }: Draft, clause: string) =>
  matchesFor(book, "归类", clauseIn(wish, clause), dice)[0]?.entry.text ?? "其他";

/** The clauses of the wish, of one kind if the place asks for it. "所以" goes on with the one before. */
export function pointsIn(draft: Draft, kind: string): string[] {
  const { book, told } = draft;
  const links = wordsOf(book, "接着说");
  const heads = wordsOf(book, "题头");
  const points: string[] = [];
  for (const clause of told.flatMap(clausesOf)) {
    const isLinked = points.length > 0 && links.some((word) => clause.startsWith(word));
    points.push(isLinked ? `${points.pop()}，${clause}` : clause);
  }
  const isHead = (point: string, at: number) =>
    (at === 0 && isOnlyNamed(point)) ||
    (at < 2 && !/[\d了]/.test(point) && heads.some((end) => point.endsWith(end)));
  const kindAt = (point: string, at: number) => (isHead(point, at) ? "题头" : kindOf(draft, point));
  return points
    .filter((point, at) => !isTitle(draft, point) && (!kind || kindAt(point, at) === kind))
    .map((point) => pointOf(draft, point));
}

/** In signs. */
const longestTitle = 20;

/** What the text is about. */
export function titleOf({ book, wish }: Draft): string {
  const [first = wish.text, next] = aboutOf(wish.text, lightIn(book));
  const trade = tradeOf(first);
  const title = trade ? (next ?? trade) : first;
  return plainTitle(toldPart(title) || title);
}

/** The same with its hook, which often lies in what follows: "开店半年，亏了六万". */
export const wholeTitle = ({ wish }: Draft) =>
  clausesOf(wish.text).reduce((title, clause) =>
    toldPart(clause) && title.length + clause.length <= longestTitle
      ? `${title}，${clause}`
      : title,
  );

/** Who plays in a text beside whoever tells it. */
export const heroIn = (wish: Wish) => peopleIn(wish).find(({ text }) => text !== "我")?.text;
