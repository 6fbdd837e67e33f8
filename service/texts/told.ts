import { cut, type Piece } from "../../studio/studio";
import { type Book, type Entry, wordsOf } from "./book";
import { matchesFor } from "./choose";
import { type Draft, isSpoken } from "./draft";
import { toldPart } from "./instructions";
import { clausesOf, isDeed, isOnlyNamed, matterIn, partsOf, sentencesOf, tradeOf } from "./wish";

/** Says what there is to say of a topic that the user only names. */
export const isOnTopic = ({ text }: Entry) => text.includes("{讲题");

/** Words that say little, or only what the text is anyway. */
export const lightIn = (book: Book) =>
  ["轻词", "场合", "文体"].flatMap((part) => wordsOf(book, part));

/** Books put their own marks around a title. "昨晚看了《海街来信》" is about the film. */
export const plainTitle = (text: string) => text.replace(/^[^《》]{0,8}《([^《》]+)》$/, "$1");

/** What stands above as a title isn't said again. */
export const isTitle = ({ titles }: Draft, clause: string) => titles.includes(plainTitle(clause));

/** A point of a list doesn't begin with "但是". */
export function pointOf({ book }: Draft, clause: string): string {
  const start = wordsOf(book, "去掉").find((word) => clause.startsWith(word)) ?? "";
  return clause.slice(start.length);
}

/** "在厂里干了32年" leaves out who did: whoever speaks. So may "儿子" in "儿子上课说话". */
export function inOwnVoice({ book }: Draft, sentence: string): string {
  const [first] = cut(sentence);
  const own = sentence.replace(/^我(?!们)/, "");
  const speaker = wordsOf(book, "本人").find((name) => own.startsWith(name));
  if (speaker && !own.includes("我")) return own.replace(speaker, "我");
  const isOpen = first && !sentence.includes("我") && (/^[vdp]/.test(first.tag) || isDeed(first));
  return isOpen ? `我${sentence}` : sentence;
}

/** Who is quoted is quoted in full. */
export const tellsAll = (draft: Draft, text: string) =>
  !draft.isTold ||
  draft.told.flatMap(clausesOf).every((clause) => {
    const said = [pointOf(draft, clause), inOwnVoice(draft, clause)];
    return isTitle(draft, clause) || said.some((each) => text.includes(each));
  });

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
    const told = clauses.join("").replace(/^\s+|[，,；;：:]?\s*$/g, "");
    if (told === "") return [];
    return /[。！!？?”]$/.test(told) ? told : `${told}。`;
  });
}
