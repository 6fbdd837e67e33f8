import type { Piece } from "../../studio/studio";
import { refuse } from "../refusal";
import { saysMore } from "./added";
import { adviceFor } from "./advice";
import { type Book, wordsOf } from "./book";
import { formsFor, type Match, matchesFor, passingIn } from "./choose";
import { createDice } from "./dice";
import { type Asked, type Draft, newDraft, type Options, type Task } from "./draft";
import { isBeside, missedBy, unsaidIn } from "./fit";
import { isQuote, known, type Place, partFor, readPlace } from "./places";
import { isOnTopic, tellsAll, toldIn } from "./told";
import { clauseIn, clausesOf, isOfOthers, unwantedIn, type Wish, withPronoun } from "./wish";

/** What can't be written; the message says what to add. */
export class Unwritable extends Error {}

/** Chance decides the same for the same wish, so that its versions can be told apart. */
const chanceOf = ({ text }: Wish) =>
  Array.from(text).reduce((sum, sign) => Math.imul(sum, 31) + sign.charCodeAt(0), 0);

const mostVersions = 3;

/** Writes what a book has for a wish: one of a few versions that differ in most of what they say. */
export function writeFrom(book: Book, wish: Wish, options: Options): string {
  const dice = createDice(chanceOf(wish));
  const [refusal] = matchesFor(book, "不写", wish, dice);
  if (refusal) refuse(400, refusal.entry.text);
  // Of "老公没了" only what happened is bad news, and that comes last.
  const badNews = matchesFor(book, "坏消息", wish, dice).flatMap(({ words }) => words.slice(-1));
  const unwanted = matchesFor(book, "不搭", wish, createDice(0))
    .flatMap(({ entry }) => entry.text.split("、"))
    .filter((word) => !wish.text.includes(word))
    .concat(unwantedIn(wish));
  const passing = passingIn(book, wish);
  const task: Task = { ...options, book, wish, dice, badNews, unwanted, passing, known: new Set() };
  const first = writeBest(task);
  if (first instanceof Unwritable) throw first;
  const texts = [first.text];
  const wanted = options.seed % mostVersions;
  while (texts.length <= wanted) {
    const next = writeBest(task);
    // What speaks of less of the wish is no version of it.
    if (next instanceof Unwritable || next.spoken < first.spoken * 0.8) break;
    if (!texts.every((text) => saysMore(next.text, text, wish.text))) break;
    texts.push(next.text);
  }
  return withPronoun(texts[wanted % texts.length] ?? first.text, wish);
}

/** The forms that suit a wish; of those that suit it best, what no other version has said comes first. */
function formsIn(task: Task): Set<Match> {
  const { book, wish, dice, known } = task;
  const forms = formsFor(book, "格式", wish, dice).filter((form) => suits(task, "格式", form));
  const isNew = ({ entry }: Match) =>
    entry.heading === forms[0]?.entry.heading && !known.has(entry.text);
  return new Set([...forms.filter(isNew), ...forms]);
}

/** Takes the first form that can be filled and leaves out nothing that was told; or says why none can. */
function writeBest(task: Task) {
  const attempts: Attempt[] = [];
  const forms = [...formsIn(task)];
  const fits = wordsOf(task.book, "要贴切");
  // What suits a wish less is written where nothing suits it better.
  const tries = (fits[0] ? fits : [""]).flatMap((fit) => forms.map((form) => ({ fit, form })));
  for (const { fit, form } of tries) {
    const asked = { ...task, fit };
    const first = writeOut(asked, form, []);
    // What has missed the point is written once more, with what speaks of that first.
    const attempt = first.missed.length > 0 ? writeOut(asked, form, first.missed) : first;
    const { text, draft } = attempt;
    if (text) {
      for (const said of draft.used) task.known.add(said);
      return { text, spoken: draft.spoken.size };
    }
    attempts.push(attempt);
  }
  return new Unwritable(reasonFor(task, attempts));
}

type Attempt = ReturnType<typeof writeOut>;

/** What its user can write or add, which the book knows; named is the clause that no text takes up. */
function reasonFor({ book, wish }: Task, attempts: Attempt[]): string {
  const [strange] = attempts.flatMap(({ missed }) => missed);
  const clauses = clausesOf(wish.text);
  const clause = clauses.find((each) => strange && each.includes(strange.text)) ?? clauses[0];
  const { unsaid = [] } = attempts.find((each) => each.unsaid.length > 0) ?? {};
  return adviceFor(book, wish, unsaid.join("、") || clause);
}

/** Fills one form; or tells what it has to say and doesn't, or what of the wish it misses. */
function writeOut(task: Asked, form: Match, point: Piece[]) {
  const { entry } = form;
  const draft = newDraft(task, form, point);
  draft.told = toldIn(draft, entry);
  const text = fill(draft, entry.text);
  // What fits anybody says nothing to whoever has told nothing.
  const isMeant = draft.given || draft.told.length > 0 || draft.spoken.size > 0 || isOnTopic(entry);
  if (!text || !isMeant || !tellsAll(draft, text)) return { draft, unsaid: [], missed: [] };
  const unsaid = unsaidIn(draft, text);
  const missed = unsaid.length > 0 ? [] : missedBy(draft);
  return { text: unsaid[0] || missed[0] ? undefined : text, draft, unsaid, missed };
}

/**
 * To bad news nothing is said that was meant for others, of a woman nothing that was written of a man, and of a
 * kindergarten nothing about marks.
 */
function suits(task: Task, part: string, match: Match): boolean {
  const { book, wish, badNews, passing } = task;
  const { entry, words } = match;
  if (wordsOf(book, "讲正题").includes(part) && isBeside(match, wish)) return false;
  const needed = entry.text.replace(/^～ .*/gm, "") + words.join();
  if (isOfOthers(entry.text, wish) || isUnwanted(task, needed)) return false;
  if (passing.includes(words[0] ?? "")) return false;
  if (badNews.length === 0 || !wordsOf(book, "看心情").includes(part)) return true;
  return entry.about.flat().some((word) => badNews.includes(word));
}

const isUnwanted = ({ unwanted }: Task, text: string) =>
  unwanted.some((word) => text.includes(word));

/** What a part has for a wish, or for a clause of it, the best first. */
function fitting(draft: Draft, part: string, wish = draft.wish): Match[] {
  const { book, dice, used, known, headings, point } = draft;
  const matches = matchesFor(book, part, wish, dice).filter(
    (match) => suits(draft, part, match) && !used.has(match.entry.text),
  );
  const isKnown = ({ entry }: Match) => known.has(entry.text);
  const others = matches.filter(isKnown);
  /** What speaks of the same as another version did, and not of something beside it. */
  const isMeant = ({ at, words, breadth }: Match) =>
    others.some(
      (other) =>
        other.at.some((sign) => at.includes(sign)) &&
        (other.words[0] !== words[0] || other.breadth >= breadth),
    );
  const isPoint = ({ at }: Match) =>
    wish === draft.wish && point.some((piece) => at.includes(piece.at));
  // A chorus goes with its verses.
  const isBound = wordsOf(book, "同一处").includes(part);
  const rankOf = (each: Match) =>
    (isBound && headings.has(each.entry.heading) ? 4 : 0) +
    (isPoint(each) ? 2 : 0) +
    (isMeant(each) ? 1 : 0);
  return matches
    .map((each) => (isKnown(each) ? { ...each, weight: -1 } : each))
    .sort((one, other) => rankOf(other) - rankOf(one) || other.weight - one.weight);
}

/** Says the best that a part has, or the next that can be filled, to what begins there in the wish. */
function say(draft: Draft, matches: Match[], from = 0): string | undefined {
  for (const { entry, at, words } of matches) {
    if (draft.used.has(entry.text)) continue;
    draft.used.add(entry.text);
    draft.named = words;
    const text = fill(draft, entry.text);
    if (!text) continue;
    draft.said += text.length;
    if (words.some(Boolean)) {
      draft.meant += text.length;
      draft.headings.add(entry.heading);
    }
    for (const sign of at) draft.spoken.add(from + sign);
    return text;
  }
  return undefined;
}

/** A text with all its places filled; nothing where one of them can't be. */
function fill(draft: Draft, text: string): string | undefined {
  const lines = text.split("\n").filter((line) => !isUnwanted(draft, line));
  const paragraphs = roomy(lines, draft)
    .join("\n")
    .split(/\n{2,}/)
    .map((paragraph) => fillParagraph(draft, paragraph.split("\n")));
  if (paragraphs.some((lines) => !lines)) return undefined;
  return paragraphs
    .flatMap((lines) => (lines && lines.length > 0 ? lines.join("\n") : []))
    .join("\n\n")
    .trim();
}

/** A heading goes with the last line below it. */
function fillParagraph(draft: Draft, written: string[]): string[] | undefined {
  const lines = written.map((line) => ({ isOpen: line.includes("{"), said: linesOf(draft, line) }));
  if (lines.some(({ said }) => !said)) return undefined;
  const below = lines.filter(({ isOpen }) => isOpen);
  const isHeaded = below.length > 0 && lines.length - below.length < 2;
  const isEmpty = isHeaded && below.every(({ said }) => said?.length === 0);
  return isEmpty ? [] : lines.flatMap(({ said }) => numbered(said ?? []));
}

/** Lines that were one, and begin with a "1.", count on. */
const numbered = (lines: string[]) =>
  lines.map((line, index) => line.replace(/^1(?=\. )/, String(index + 1)));

/** Of the lines that may be left out as many stay as there is room for. */
function roomy(lines: string[], { dice, room }: Draft): string[] {
  const spares = lines.flatMap((line, at) => (line.startsWith("～ ") ? at : []));
  const kept = new Set(dice.shuffled(spares).slice(0, Math.round(spares.length * room)));
  return lines
    .filter((line, at) => !line.startsWith("～ ") || kept.has(at))
    .map((line) => line.replace(/^～ /, ""));
}

/** A line with several things for its place stands there for each of them. */
function linesOf(draft: Draft, line: string): string[] | undefined {
  const [, before = "", name = "", after = ""] = /^([^{]*)\{([^{}]+)\}(.*)$/s.exec(line) ?? [];
  if (!name) return [line];
  const values = valuesOf(draft, readPlace(name));
  if (values.length === 0) return name.endsWith("？") ? [] : undefined;
  const lines = values.map((value) => linesOf(draft, after)?.map((rest) => before + value + rest));
  return lines.some((each) => !each) ? undefined : lines.flatMap((each) => each ?? []);
}

const countOf = ({ fewest, most }: Place, { room }: Options) =>
  Math.round(fewest + (most - fewest) * room);

/** Verses that a text asks for one after the other follow each other as the book has them. */
function inTurn({ form, reached }: Draft, { name }: Place, equals: Match[]): Match[] {
  if (form.split(new RegExp(`\\{${name}[}？]`)).length < 3) return equals.slice(0, 1);
  const last = reached.get(name) ?? -1;
  const [next = equals[0]] = equals
    .slice(0, last < 0 ? 2 : undefined)
    .filter(({ entry }) => entry.position > last)
    .sort((one, other) => one.entry.position - other.entry.position);
  if (next) reached.set(name, next.entry.position);
  return next ? [next] : [];
}

/** What a place in a text stands for; nothing where nothing is known. */
function valuesOf(draft: Draft, place: Place): string[] {
  const { wish, given, last } = draft;
  const ready = given?.[place.name] ?? known[place.name]?.(draft, place);
  if (ready) return isQuote(place) ? answered(draft, [...ready], place) : [...ready];
  const part = partFor(draft, place.of);
  const matches = fitting(draft, place.name, part === "" ? wish : clauseIn(wish, part));
  const chosen = chosenFor(draft, place, matches);
  const others = matches.filter((match) => !chosen.includes(match));
  const from = wish.text.indexOf(part);
  const spoken = new Set(draft.spoken);
  const said = chosen.flatMap((match) => say(draft, [match, ...others], from) ?? []);
  // A tip about cabbage is no dish of it.
  if (wordsOf(draft.book, "顺带").includes(place.name)) draft.spoken = spoken;
  last.set(place.name, said);
  return said;
}

/** As many as a place has room for, in the order in which they are said. */
function chosenFor(draft: Draft, place: Place, matches: Match[]): Match[] {
  // A programme goes as its user has written it, all else as the book has it.
  const isProgramme = wordsOf(draft.book, "照次序").includes(place.name);
  const placeOf = ({ at, entry }: Match) => (isProgramme ? Math.min(...at) : entry.position);
  const equals = matches.filter(({ weight }) => weight === matches[0]?.weight);
  // What fits less only fills up what is needed.
  const most = isProgramme ? place.most : Math.max(place.fewest, equals.length);
  const count = Math.min(countOf(place, draft), most);
  if (count === 1) return inTurn(draft, place, equals);
  // What is said of an umbrella doesn't mix with what is said of the bag that it fits into.
  const headings = matches.map(({ entry }) => entry.heading);
  const rankOf = ({ entry }: Match) => headings.indexOf(entry.heading);
  return [...matches]
    .sort((one, other) => rankOf(one) - rankOf(other))
    .slice(0, count)
    .sort((one, other) => placeOf(one) - placeOf(other));
}

/** What the user has said, with what the book says to its clauses: first to those of which it has most to say. */
function answered(draft: Draft, said: string[], place: Place): string[] {
  const { wish } = draft;
  const isList = place.name === "要点";
  if (said.length > 0) draft.isTold = true;
  if (!place.answer) return isList || said.length === 0 ? said : [said.join("")];
  const answersTo = (clause: string) =>
    fitting(draft, place.answer, clauseIn(wish, clause, wish.around));
  const chosen = said
    .flatMap(clausesOf)
    .map((clause) => ({ clause, matches: answersTo(clause) }))
    .sort((one, other) => (other.matches[0]?.weight ?? 0) - (one.matches[0]?.weight ?? 0))
    .slice(0, countOf(place, draft));
  const answer = (text: string, clause: string) => {
    const { matches = [] } = chosen.find((each) => each.clause === clause) ?? {};
    // Its first sign may be a "我" that the user left out.
    const remark = say(draft, matches, wish.text.indexOf(clause.slice(1)) - 1);
    if (!remark) return text;
    if (!remark.startsWith("，")) return text + (isList ? "\n　→ " : "") + remark;
    return isList ? text + remark : goOn(text, clause, remark);
  };
  return said.map((sentence) => clausesOf(sentence).reduce(answer, sentence));
}

/** "，…" belongs to its clause, and ends the sentence there. */
function goOn(text: string, clause: string, remark: string): string {
  const end = text.indexOf(clause) + clause.length;
  return `${text.slice(0, end)}${remark}。${text.slice(end).replace(/^[，。；！,;!]/, "")}`;
}
