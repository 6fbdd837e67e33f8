import type { Piece } from "../../studio/studio";
import { saysMore } from "./added";
import { type Book, type Entry, wordsOf } from "./book";
import { formsFor, type Match, matchesFor } from "./choose";
import { createDice } from "./dice";
import { type Draft, newDraft, type Options, type Task } from "./draft";
import { missedBy } from "./fit";
import { inContract } from "./numbers";
import {
  heroOf,
  isOnTopic,
  kindOf,
  lightIn,
  own,
  pointsIn,
  quote,
  sentencesFor,
  tellsAll,
  titleOf,
  toldIn,
  unsaidIn,
  wholeTitle,
} from "./told";
import {
  aboutOf,
  clauseIn,
  clausesOf,
  isOfOthers,
  pronounFor,
  readWish,
  unwantedIn,
  type Wish,
  withPronoun,
  withSpeaker,
} from "./wish";

/** What can't be written; the message says what to add. */
export class Unwritable extends Error {}

/** Names the clause that no text takes up. */
const tooLoose = ({ text }: Piece, wish: Wish) =>
  `“${clausesOf(wish.text).find((clause) => clause.includes(text)) ?? text}”还写不贴切，不收您的点数。`;

/** Chance decides the same for the same wish, so that its versions can be told apart. */
const chanceOf = ({ text }: Wish) =>
  Array.from(text).reduce((sum, sign) => Math.imul(sum, 31) + sign.charCodeAt(0), 0);

const mostVersions = 3;

/** Writes what a book has for a wish: one of a few versions that differ in most of what they say. */
export function writeFrom(book: Book, wish: Wish, options: Options): string {
  const dice = createDice(chanceOf(wish));
  const [refusal] = matchesFor(book, "不写", wish, dice);
  if (refusal) throw new Unwritable(refusal.entry.text);
  const badNews = matchesFor(book, "坏消息", wish, dice).flatMap(({ words }) => words);
  const task: Task = { ...options, book, wish, dice, badNews, known: new Set() };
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

/** Takes the first form that can be filled and leaves out nothing that was named; or says why none can. */
function writeBest(task: Task) {
  const { book, wish, dice, known } = task;
  let missing: string[] = [];
  let loose: Piece[] = [];
  const forms = formsFor(book, "格式", wish, dice);
  const others = forms.filter(
    ({ entry }) => entry.heading === forms[0]?.entry.heading && !known.has(entry.text),
  );
  for (const form of new Set([...others, ...forms])) {
    if (!suits(task, "格式", form.entry)) continue;
    const { unsaid, missed, ...written } = writeOut(task, form, []);
    // What has missed the point is written once more, with what speaks of that first.
    const { text, draft } = missed.length > 0 ? writeOut(task, form, missed) : written;
    if (text) {
      for (const said of draft.used) known.add(said);
      return { text, spoken: draft.spoken.size };
    }
    if (missing.length === 0) missing = unsaid;
    if (loose.length === 0) loose = missed;
  }
  const [strange] = loose;
  if (strange) return new Unwritable(tooLoose(strange, wish));
  const [advice] = formsFor(book, "请补充", wish, dice);
  const named = missing.join("、") || clausesOf(wish.text)[0] || wish.text;
  return new Unwritable(advice?.entry.text.replaceAll("{没讲到}", named) ?? "请再写两三句细节。");
}

/** Fills one form, or tells what was named and isn't said, and what the wish is about and the text is not. */
function writeOut(task: Task, form: Match, point: Piece[]) {
  const { entry } = form;
  const draft = newDraft(task, form, point);
  draft.told = toldIn(draft, entry);
  const text = fill(draft, entry.text);
  // What fits anybody says nothing to whoever has told nothing.
  const isMeant = draft.given || draft.told.length > 0 || draft.spoken.size > 0 || isOnTopic(entry);
  if (!text || !isMeant || !tellsAll(draft, text)) return { draft, unsaid: [], missed: [] };
  const unsaid = unsaidIn(draft, text);
  const missed = unsaid.length > 0 ? [] : missedBy(draft);
  const isWhole = unsaid.length + missed.length === 0;
  return { text: isWhole ? text : undefined, draft, unsaid, missed };
}

/** To bad news nothing is said that was meant for others, and of a woman nothing that was written of a man. */
function suits({ book, wish, badNews }: Task, part: string, { about, text }: Entry): boolean {
  if (isOfOthers(text, wish)) return false;
  if (badNews.length === 0 || !wordsOf(book, "看心情").includes(part)) return true;
  return about.some((group) => group.some((word) => badNews.includes(word)));
}

function fitting(draft: Draft, part: string, wish = draft.wish): Match[] {
  const unwanted = unwantedIn(draft.wish);
  const isPoint = ({ at }: Match) =>
    wish === draft.wish &&
    draft.point.some((piece) =>
      at.some((sign) => sign >= piece.at && sign < piece.at + piece.text.length),
    );
  const matches = matchesFor(draft.book, part, wish, draft.dice).filter(
    ({ entry, words }) =>
      suits(draft, part, entry) &&
      !draft.used.has(entry.text) &&
      !unwanted.some((word) => entry.text.includes(word) || words.includes(word)),
  );
  const isKnown = ({ entry }: Match) => draft.known.has(entry.text);
  const known = matches.filter(isKnown);
  /** What speaks of the same as another version did, and not of something beside it. */
  const isMeant = ({ at, words, breadth }: Match) =>
    known.length === 0 ||
    known.some(
      (other) =>
        other.at.some((sign) => at.includes(sign)) &&
        (other.words[0] !== words[0] || other.breadth >= breadth),
    );
  const fallsIn = ({ entry }: Match) => Number(draft.headings.has(entry.heading));
  // A chorus goes with its verses.
  const isBound = wordsOf(draft.book, "同一处").includes(part);
  const rankOf = (each: Match) =>
    (isBound && !fallsIn(each) ? 4 : 0) + (isPoint(each) ? 0 : 2) + (isMeant(each) ? 0 : 1);
  return matches
    .map((each) => (isKnown(each) ? { ...each, weight: -1 } : each))
    .sort(
      (one, other) =>
        rankOf(one) - rankOf(other) || other.weight - one.weight || fallsIn(other) - fallsIn(one),
    );
}

/** Says the best that a part has, or the next that can be filled, to what begins there in the wish. */
function say(draft: Draft, matches: Match[], from = 0): string | undefined {
  for (const { entry, at, words } of matches) {
    if (draft.used.has(entry.text)) continue;
    const used = [...draft.used, entry.text];
    draft.used.add(entry.text);
    draft.named = words;
    const text = fill(draft, entry.text);
    if (!text) {
      // What it has said by then is free again.
      draft.used = new Set(used);
      continue;
    }
    draft.said += text.length;
    if (words.some(Boolean)) {
      draft.meant += text.length;
      draft.headings.add(entry.heading);
    }
    for (const sign of at) {
      draft.covered.add(from + sign);
      draft.spoken.add(from + sign);
    }
    return text;
  }
  return undefined;
}

/** A text with all its places filled; nothing where one of them can't be. */
function fill(draft: Draft, text: string): string | undefined {
  const paragraphs = roomy(text.split("\n"), draft)
    .join("\n")
    .split(/\n{2,}/)
    .map((paragraph) => fillParagraph(draft, paragraph.split("\n")));
  if (paragraphs.some((lines) => !lines)) return undefined;
  return paragraphs
    .flatMap((lines) => (lines && lines.length > 0 ? lines.join("\n") : []))
    .join("\n\n")
    .trim();
}

/** What announces other lines. */
const isHeading = (line: string) => /[：】👇]$/u.test(line);

/** A heading goes with the last line below it. */
function fillParagraph(draft: Draft, written: string[]): string[] | undefined {
  const lines = written.map((line) => ({ isOpen: line.includes("{"), said: linesOf(draft, line) }));
  if (lines.some(({ said }) => !said)) return undefined;
  const below = lines.filter(({ isOpen, said }) => isOpen && !isHeading(said?.at(-1) ?? ""));
  const isHeaded = below.length > 0 && lines.length - below.length < 2;
  const isEmpty = isHeaded && below.every(({ said }) => said?.length === 0);
  return isEmpty ? [] : lines.flatMap(({ said }) => numbered(said ?? []));
}

/** Lines that were one, and begin with a "1.", count on. */
const numbered = (lines: string[]) =>
  lines.map((line, index) => line.replace(/^1(?=\. )/, String(index + 1)));

const spare = "～ ";

/** Of the lines that may be left out as many stay as there is room for. */
function roomy(lines: string[], { dice, room }: Draft): string[] {
  const spares = lines.flatMap((line, at) => (line.startsWith(spare) ? at : []));
  const kept = new Set(dice.shuffled(spares).slice(0, Math.round(spares.length * room)));
  return lines.flatMap((line, at) => {
    if (!line.startsWith(spare)) return line;
    return kept.has(at) ? line.slice(spare.length) : [];
  });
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

/** "{要点：问题＋回应×2-5？}": whether it may stay empty stands at the end. */
function readPlace(written: string) {
  const [, name = "", of = "", answer = "", fewest = 1, most = fewest] =
    /^([^：＋×？]+)(?:：([^＋×？]+))?(?:＋([^×？]+))?(?:×(\d+)(?:-(\d+))?)?？?$/.exec(written) ??
    [];
  const isSpare = written.endsWith("？");
  return { name, of, answer, fewest: Number(fewest), most: Number(most), isSpare };
}

type Place = ReturnType<typeof readPlace>;

const countOf = ({ fewest, most }: Place, { room }: Options) =>
  Math.round(fewest + (most - fewest) * room);

/** "三十", of "当了三十年老师". */
const amount = /[\d一二两三四五六七八九十百半]+(?=个?(?:周?年|岁|月|天))/;

/** What the writer of a book can ask for beside its parts. */
const known: Record<string, ((draft: Draft, place: Place) => string[]) | undefined> = {
  原话: (draft, place) => answered(draft, sentencesFor(draft, place.isSpare), place, ""),
  我说: (draft, place) => {
    const said = sentencesFor(draft, place.isSpare).map((each) => withSpeaker(each, draft.wish));
    return answered(draft, said, place, "");
  },
  要点: (draft, place) => answered(draft, own(draft, pointsIn(draft, place.of)), place, "\n　→ "),
  又: ({ last }, { of }) => last.get(of) ?? [],
  题目: (draft, { of }) => quote(draft, of === "全" ? wholeTitle(draft) : titleOf(draft)),
  词: ({ book, wish, dice, named }, { of }) => {
    const [best] = of ? matchesFor(book, of, wish, dice) : [];
    return (best?.words ?? named).filter(Boolean).slice(0, 1);
  },
  金额: ({ named }) => named.flatMap(inContract).slice(0, 1),
  数: ({ wish }) => amount.exec(wish.text)?.slice(0, 1) ?? [],
  名: (draft, { of }) => [heroOf(draft, of)?.text ?? of].filter(Boolean),
  他: (draft, { of }) => {
    const hero = heroOf(draft, of) ?? readWish(of).pieces[0];
    return hero ? [pronounFor(hero, draft.wish)] : [];
  },
};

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

/** What of the wish a place is filled for: its title, or its first clause of a kind; nothing for the whole. */
function partFor(draft: Draft, of: string): string {
  const { text } = draft.wish;
  if (of === "题目") return aboutOf(text, lightIn(draft.book))[0] ?? "";
  return (of && clausesOf(text).find((clause) => kindOf(draft, clause) === of)) || "";
}

/** What a place in a text stands for; nothing where nothing is known. */
function valuesOf(draft: Draft, place: Place): string[] {
  const given = draft.given?.[place.name] ?? known[place.name]?.(draft, place);
  if (given) return [...given];
  const part = partFor(draft, place.of);
  const matches = fitting(draft, place.name, part === "" ? draft.wish : readWish(part));
  // What is for anybody is said only where nothing fits better.
  const isMeant = matches[0] && matches[0].entry.about.length > 0;
  const meant = isMeant ? matches.filter(({ entry }) => entry.about.length > 0) : matches;
  const equals = meant.filter((match) => match.weight === meant[0]?.weight);
  // What is said of an umbrella doesn't mix with what is said of the bag that it fits into.
  const headings = meant.map(({ entry }) => entry.heading);
  const rankOf = ({ entry }: Match) => headings.indexOf(entry.heading);
  // A programme goes as its user has written it, all else as the book has it.
  const isProgramme = wordsOf(draft.book, "照次序").includes(place.name);
  // What fits less only fills up what is needed.
  const most = isProgramme ? place.most : Math.max(place.fewest, equals.length);
  const count = Math.min(countOf(place, draft), most);
  const placeIn = ({ at, entry }: Match) => (isProgramme ? Math.min(...at) : entry.position);
  const together = [...meant].sort((one, other) => rankOf(one) - rankOf(other));
  const chosen = count === 1 ? inTurn(draft, place, equals) : together.slice(0, count);
  const inOrder = chosen.sort((one, other) => placeIn(one) - placeIn(other));
  const others = meant.filter((match) => !chosen.includes(match));
  const from = draft.wish.text.indexOf(part);
  const said = inOrder.flatMap((match) => say(draft, [match, ...others], from) ?? []);
  draft.last.set(place.name, said);
  return said;
}

/** What the user has said, with what the book says to its clauses: first to those of which it has most to say. */
function answered(draft: Draft, said: string[], place: Place, between: string): string[] {
  if (!place.answer) return between === "" && said.length > 0 ? [said.join("")] : said;
  const replies = said
    .flatMap((sentence) => clausesOf(sentence).map((clause) => ({ sentence, clause })))
    .map(({ sentence, clause }) => {
      const matches = fitting(draft, place.answer, clauseIn(draft.wish, clause, draft.wish.around));
      return { sentence, clause, matches, weight: matches[0]?.weight ?? 0 };
    })
    .sort((one, other) => other.weight - one.weight)
    .slice(0, countOf(place, draft));
  return said.map((sentence) =>
    replies
      .filter((reply) => reply.sentence === sentence)
      .reduce((text, { clause, matches }) => {
        // Its first sign may be a "我" that the user left out.
        const answer = say(draft, matches, draft.wish.text.indexOf(clause.slice(1)) - 1);
        if (!answer) return text;
        if (!answer.startsWith("，")) return text + (text === sentence ? between : "") + answer;
        return between === "" ? goOn(draft, text, clause, answer) : text + answer;
      }, sentence),
  );
}

/** "，…" belongs to its clause, and ends the sentence there, unless the next clause needs it. */
function goOn({ book }: Draft, text: string, clause: string, answer: string): string {
  const end = text.indexOf(clause) + clause.length;
  const rest = text.slice(end).replace(/^[，。；！,;!]/, "");
  const isLinked = wordsOf(book, "接着说").some((word) => rest.startsWith(word));
  return isLinked ? text : `${text.slice(0, end)}${answer}。${rest}`;
}
