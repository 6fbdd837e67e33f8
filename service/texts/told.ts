import { cut, type Piece } from "../../studio/studio";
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
  readWish,
  sentencesOf,
  stepsIn,
  thingsIn,
  tradeOf,
  type Wish,
} from "./wish";

/** Says what there is to say of a topic that the user only names. */
export const isOnTopic = ({ text }: Entry) => text.includes("{讲题");

const isCovered = ({ covered }: Draft, { at, text }: Piece) =>
  Array.from(text).some((_, sign) => covered.has(at + sign));

/** Who is quoted is quoted in full. */
export const tellsAll = ({ told, isTold, quoted }: Draft, text: string) =>
  !isTold ||
  told
    .flatMap(clausesOf)
    .flatMap(stepsIn)
    .every((step) => text.includes(step) || quoted.includes(plainTitle(step)));

/** Words that say little, or only what the text is anyway. */
export const lightIn = (book: Book) =>
  ["轻词", "场合", "文体"].flatMap((part) => wordsOf(book, part));

/** Nobody cooks the guests, the feast, or what there is none of; what isn't known may be food. */
const foodIn = (wish: Wish) =>
  thingsIn(wish).filter(
    ({ text, meaning }) =>
      (!meaning || /^(?:food|animal)$/.test(meaning.kind)) && placeOf(text, wish) !== undefined,
  );

/** The words that a text has to speak of, and doesn't. */
export function unsaidIn(draft: Draft, text: string): string[] {
  const { book, wish, quoted } = draft;
  const light = lightIn(book);
  const [wanted] = wordsOf(book, "要讲到");
  if (wanted === "随意") return [];
  const namedIn = { 动词: matterIn, 吃的: foodIn }[wanted ?? ""] ?? thingsIn;
  const said = quoted.reduce((rest, quote) => rest.replaceAll(quote, ""), text);
  const start = wish.text.indexOf(aboutOf(wish.text, light)[0] ?? "");
  return namedIn(wish)
    .filter((piece) => piece.at >= start && !light.includes(piece.text) && !isCovered(draft, piece))
    .flatMap((piece) => (said.includes(piece.text) ? [] : piece.text));
}

/** The user's sentences, without clauses that only name the occasion or the topic of the form. */
export function toldIn(draft: Draft, form: Entry): string[] {
  const { book, wish, dice } = draft;
  const occasions = wordsOf(book, "场合");
  const light = new Set([...wordsOf(book, "轻词"), ...occasions]);
  const [topic] = isOnTopic(form) ? matchesFor(book, "讲题", wish, dice) : [];
  const isSaid = (piece: Piece) =>
    light.has(piece.text) || isCovered(draft, piece) || topic?.at.includes(piece.at);
  /** "竞选班长演讲稿" only says what is to be written, "我是新郎的爸爸" who speaks, and "领导，" to whom, as the form does. */
  const isOccasion = (clause: string) => {
    const from = wish.text.indexOf(clause);
    const isWithin = (at: number) => at >= from && at < from + clause.length;
    const isNamed =
      /^(?:我[是当]|作为|代表)/.test(clause) ||
      occasions.some((word) => clause.includes(word)) ||
      topic?.at.some(isWithin) ||
      (clause !== wish.text &&
        cut(clause).every(({ text, meaning }) => meaning?.kind === "person" && light.has(text)));
    return isNamed && matterIn(wish).every((piece) => !isWithin(piece.at) || isSaid(piece));
  };
  // "给经理汇报涨价的事" says what the report is about.
  const isHeaded = /要点：题头|原话：全/.test(form.text);
  /** "给帮我找回钱包的司机写感谢信" tells what for, and "给学校写封感谢信" nothing. */
  const withoutOrder = (clause: string) => {
    // Who speaks is said only where they tell of themselves.
    if (clause !== wish.text && tradeOf(clause) && !form.text.includes("{我说")) {
      speakOf(draft, [clause]);
      return "";
    }
    const told = toldPart(clause);
    if (told === clause) return clause;
    speakOf(draft, told ? clause.split(told) : [clause]);
    return isHeaded || (told.length > 3 && !isOnlyNamed(told)) ? told : "";
  };
  return sentencesOf(wish.text).flatMap((sentence) => {
    const told = partsOf(sentence)
      .flatMap(({ said, mark }) => {
        const clause = withoutOrder(said);
        const start = wordsOf(book, "去掉").find((word) => clause.startsWith(word)) ?? "";
        return clause === "" || isOccasion(clause) ? [] : clause.slice(start.length) + mark;
      })
      .join("")
      .trim()
      .replace(/[，,；;：:]$/, "");
    if (told === "") return [];
    return /[。！!？?”]$/.test(told) ? told : `${told}。`;
  });
}

/** What stands in the text in the user's words leaves nothing out. */
export function own(draft: Draft, values: string[]): string[] {
  if (values.length > 0) draft.isTold = true;
  return speakOf(draft, values);
}

/** The user's sentences, without a work that stands above as the title; where they may be left out, without any title. */
export function sentencesFor(draft: Draft, isSpare: boolean): string[] {
  const { told, quoted } = draft;
  const isTitle = (clause: string) => quoted.includes(plainTitle(clause));
  const isWork = (clause: string) => isTitle(clause) && plainTitle(clause) !== clause;
  const sentences = told.filter((each) => !(isSpare && isTitle(each.replace(/。$/, ""))));
  return own(draft, sentences).flatMap((sentence) => {
    const [first = ""] = clausesOf(sentence);
    return isWork(first) ? sentence.slice(first.length + 1) || [] : sentence;
  });
}

export function speakOf({ covered, wish }: Draft, values: string[]): string[] {
  for (const clause of values.flatMap(clausesOf))
    for (let sign = 0; sign < clause.length; sign += 1)
      covered.add(wish.text.indexOf(clause) + sign);
  return values;
}

export function quote({ quoted }: Draft, title: string): string[] {
  quoted.push(title);
  return [title];
}

/** "食堂打饭的阿姨" only says who it is. */
function isSomebody(clause: string): boolean {
  const [, who = ""] = /^[^了]{2,}的([^的]{1,5})$/.exec(clause) ?? [];
  return peopleIn(readWish(who)).some(({ text }) => who.endsWith(text));
}

/** What the part 归类 of its book calls a clause. */
export const kindOf = ({ book, wish, dice }: Draft, clause: string) =>
  matchesFor(book, "归类", clauseIn(wish, clause), dice)[0]?.entry.text ?? "其他";

/** The clauses of the wish, of one kind if the place asks for it. "所以" goes on with the one before. */
export function pointsIn(draft: Draft, kind: string): string[] {
  const { book, told, quoted } = draft;
  const links = wordsOf(book, "接着说");
  const open = wordsOf(book, "没说完");
  const points: string[] = [];
  for (const clause of told.flatMap(clausesOf).flatMap(stepsIn)) {
    const isLinked =
      links.some((word) => clause.startsWith(word)) ||
      open.some((word) => points.at(-1)?.endsWith(word));
    points.push(isLinked && points.length > 0 ? `${points.pop()}，${clause}` : clause);
  }
  // What stands above as a title isn't said again.
  const titles = speakOf(
    draft,
    points.filter((point) => quoted.includes(plainTitle(point))),
  );
  const isNamed = (point: string) =>
    !/[\d了]/.test(point) && wordsOf(book, "题头").some((end) => point.endsWith(end));
  const isHead = (point: string) =>
    (point === points[0] && (isOnlyNamed(point) || isSomebody(point))) ||
    (points.indexOf(point) < 2 && isNamed(point));
  const isMeant = (point: string) => (isHead(point) ? "题头" : kindOf(draft, point)) === kind;
  return points.filter((point) => !titles.includes(point) && (!kind || isMeant(point)));
}

/** In signs. */
const longestTitle = 20;

/** Books put their own marks around a title. "昨晚看了《海街来信》" is about the film. */
const plainTitle = (text: string) => text.replace(/^[^《》]{0,8}《([^《》]+)》$/, "$1");

/** What the text is about. */
export function titleOf({ book, wish, named }: Draft): string {
  const [speaker = wish.text, ...others] = aboutOf(wish.text, lightIn(book));
  const trade = tradeOf(speaker) || /^我是(.{1,5})$/.exec(speaker)?.[1];
  const [start = trade ?? speaker, next] = trade ? others : [speaker, ...others];
  // "我当上组长以后" isn't the whole of it.
  const isOpen = next && wordsOf(book, "没说完").some((word) => start.endsWith(word));
  const first = isOpen ? `${start}，${next}` : start;
  const [word] = named.filter(Boolean);
  return first.length > longestTitle && word ? word : plainTitle(toldPart(first) || first);
}

/** The same with its hook, which often lies in what follows: "开店半年，亏了六万". */
export const wholeTitle = ({ wish }: Draft) =>
  clausesOf(wish.text).reduce((title, clause) =>
    toldPart(clause) && title.length + clause.length <= longestTitle
      ? `${title}，${clause}`
      : title,
  );

/** Whoever a text was chosen for plays in it, before anybody else; who tells of themselves only without such. */
export function heroOf(draft: Draft, usual: string): Piece | undefined {
  const { wish, named } = draft;
  const people = peopleIn(wish);
  const isMeant = ({ text }: Piece) =>
    named.some((word) => word !== "" && (text.includes(word) || word.includes(text)));
  const hero =
    (usual && people.find(isMeant)) ||
    people.find(({ text }) => text !== "我") ||
    (usual ? undefined : (people[0] ?? thingsIn(wish).at(-1)));
  if (hero) speakOf(draft, [hero.text]);
  return hero;
}
