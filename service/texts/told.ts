import type { Piece } from "../../studio/studio";
import { type Book, type Entry, wordsOf } from "./book";
import { matchesFor } from "./choose";
import type { Draft } from "./draft";
import {
  clausesOf,
  isOnlyNamed,
  matterIn,
  peopleIn,
  readWish,
  sentencesOf,
  stepsIn,
  thingsIn,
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

/** The things of the wish, but for words that say little. */
export function namedIn({ book, wish }: Draft): string[] {
  const light = lightIn(book);
  const names = thingsIn(wish).map(({ text }) => text);
  return [...new Set(names)].filter((name) => !light.includes(name));
}

/** The words that a text has to speak of, and doesn't. */
export function unsaidIn(draft: Draft, text: string): string[] {
  const { book, wish, quoted } = draft;
  const light = new Set(lightIn(book));
  const [wanted] = wordsOf(book, "要讲到");
  if (wanted === "随意") return [];
  const named = wanted === "动词" ? matterIn(wish) : thingsIn(wish);
  const said = quoted.reduce((rest, quote) => rest.replaceAll(quote, ""), text);
  return named
    .filter((piece) => !light.has(piece.text) && !isCovered(draft, piece))
    .flatMap((piece) => (said.includes(piece.text) ? [] : piece.text));
}

/** "给学校写封感谢信": what follows is what the text says. */
const isOrder =
  /^(?:我?[想要]+|请|帮我?|麻烦)*(?:[给向为][^，。]{1,10})?写(?:一?[个封份张篇条]|几句)([^，。]{0,8})[，。：]?$/;

/** The user's sentences, without clauses that only name the occasion or the topic of the form. */
export function toldIn(draft: Draft, form: Entry): string[] {
  const { book, wish, dice } = draft;
  const occasions = wordsOf(book, "场合");
  const light = new Set([...wordsOf(book, "轻词"), ...occasions]);
  const isAskedFor = (clause: string) => {
    const [, kind = ""] = isOrder.exec(clause) ?? [];
    return (
      kind !== "" &&
      occasions.some((word) => kind.includes(word) || word.startsWith(kind.slice(0, 2)))
    );
  };
  /** "竞选班长演讲稿" only says what is to be written. */
  const isKind = (clause: string) =>
    wordsOf(book, "文体").some((kind) => clause.replace(/[，,：:；;。]$/, "").endsWith(kind)) ||
    isAskedFor(clause);
  const [topic] = isOnTopic(form) ? matchesFor(book, "讲题", wish, dice) : [];
  const isSaid = (piece: Piece) =>
    light.has(piece.text) || isCovered(draft, piece) || topic?.at.includes(piece.at);
  const isOccasion = (clause: string) => {
    const from = wish.text.indexOf(clause);
    const isWithin = ({ at }: Piece) => at >= from && at < from + clause.length;
    const isNamed =
      occasions.some((word) => clause.includes(word)) ||
      topic?.at.some((at) => at >= from && at < from + clause.length);
    return isKind(clause) || (isNamed && matterIn(wish).filter(isWithin).every(isSaid));
  };
  /** "装路灯的申请", "毕业典礼邀请函": the form says what it is. */
  const withoutKind = (clause: string) => {
    const [, told = clause, end = "", mark = ""] =
      /^(.{4,})的([^的，,：:；;。]+)([，,：:；;。]?)$/.exec(clause) ?? [];
    if (occasions.includes(end)) return told + mark;
    const kind =
      occasions.find((word) => clause.replace(/[，,：:；;。]$/, "").endsWith(word)) ?? "";
    const named = clause.slice(0, clause.lastIndexOf(kind));
    const rest = clause.slice(named.length + kind.length);
    return kind && named.length > 3 && isOnlyNamed(named) ? named + rest : clause;
  };
  /** "给帮我找回钱包的司机写感谢信" tells what for. */
  const withDeed = (clause: string) => {
    const [, deed = "", mark = ""] =
      /^给([帮教救送照陪替][^，。]{3,})的[^的，。]{1,6}写[^，。]{0,8}([，。]?)$/.exec(clause) ?? [];
    return deed ? `您${deed}${mark}` : clause;
  };
  return sentencesOf(wish.text).flatMap((sentence) => {
    const clauses = sentence
      .split(/(?<=[，,：:；;])/)
      .map(withDeed)
      .filter((clause) => !isOccasion(clause));
    const told = clauses
      .map(withoutKind)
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

/** The user's sentences; where they may be left out, without what already stands above as the title. */
export function sentencesFor(draft: Draft, isSpare: boolean): string[] {
  const { told, quoted } = draft;
  const isTitle = (sentence: string) => quoted.includes(plainTitle(sentence.replace(/。$/, "")));
  return own(draft, isSpare ? told.filter((sentence) => !isTitle(sentence)) : told);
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

/** The clauses of the wish, of one kind if the place asks for it. "所以" goes on with the one before. */
export function pointsIn(draft: Draft, kind: string): string[] {
  const { book, dice, told, quoted } = draft;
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
  const kindOf = (point: string) =>
    point === points[0] && (isOnlyNamed(point) || isSomebody(point))
      ? "题头"
      : (matchesFor(book, "归类", readWish(point), dice)[0]?.entry.text ?? "其他");
  return points.filter((point) => !titles.includes(point) && (!kind || kindOf(point) === kind));
}

/** In signs. */
const longestTitle = 20;

/** Books put their own marks around a title. "昨晚看了《海街来信》" is about the film. */
const plainTitle = (text: string) =>
  text.replace(/^(?:[^《》]{0,8}看[完了过]{0,2})?《([^《》]+)》$/, "$1");

export function titleOf({ wish, named }: Draft): string {
  const [first = wish.text] = clausesOf(wish.text);
  const [word] = named.filter(Boolean);
  return first.length > longestTitle && word ? word : plainTitle(first);
}

/** Whoever a text was chosen for plays in it, before anybody else; who tells of themselves only without such. */
export function heroOf(draft: Draft, usual: string): Piece | undefined {
  const { wish, named } = draft;
  const people = peopleIn(wish);
  const isMeant = ({ text }: Piece) =>
    named.some((word) => word !== "" && (text.includes(word) || word.includes(text)));
  const other = people.find(({ text }) => text !== "我");
  const hero =
    (usual && people.find(isMeant)) ||
    other ||
    (usual ? undefined : (people[0] ?? thingsIn(wish).at(-1)));
  if (hero) speakOf(draft, [hero.text]);
  return hero;
}
