import { type Book, type Entry, wordsOf } from "./book";
import { formsFor, type Match, matchesFor, weightOf } from "./choose";
import { createDice } from "./dice";
import type { Draft, Options } from "./draft";
import { missedBy } from "./fit";
import {
  heroOf,
  isOnTopic,
  namedIn,
  own,
  pointsIn,
  quote,
  sentencesFor,
  speakOf,
  tellsAll,
  titleOf,
  toldIn,
  unsaidIn,
} from "./told";
import { clausesOf, pronounFor, readWish, unwantedIn, type Wish, withSpeaker } from "./wish";

/** What can't be written; the message says what to add. */
export class Unwritable extends Error {}

const tooLoose = (missed: string) =>
  `关于“${missed}”还写不贴切，不收您的点数。请换个平常的说法，把最要紧的人、东西或事写在最前面。`;

/** Writes what a book has for a wish: in the first form that can be filled and leaves out nothing that was named. */
export function writeFrom(book: Book, wish: Wish, options: Options): string {
  const dice = createDice(options.seed);
  const [refusal] = matchesFor(book, "不写", wish, dice);
  if (refusal) throw new Unwritable(refusal.entry.text);
  const badNews = matchesFor(book, "坏消息", wish, dice).flatMap(({ words }) => words);
  let missing: string[] = [];
  for (const { entry, at, words } of formsFor(book, "格式", wish, dice)) {
    if (!suits({ book, badNews }, "格式", entry)) continue;
    const draft: Draft = {
      ...options,
      book,
      wish,
      dice,
      badNews,
      named: words,
      covered: new Set(at),
      spoken: new Set(at),
      said: 0,
      meant: 0,
      used: new Set(),
      last: new Map(),
      quoted: [],
      told: [],
      isTold: false,
    };
    draft.told = toldIn(draft, entry);
    // What fits anybody says nothing to whoever has told nothing.
    if (draft.told.length === 0 && at.length === 0 && !isOnTopic(entry)) continue;
    const text = fill(draft, entry.text);
    if (!text || !tellsAll(draft, text)) continue;
    const unsaid = unsaidIn(draft, text);
    if (unsaid.length === 0) {
      const missed = wordsOf(book, "要贴切").length > 0 ? missedBy(draft) : [];
      if (missed.length > 0) throw new Unwritable(tooLoose(missed.join("、")));
      return text;
    }
    if (missing.length === 0) missing = unsaid;
  }
  const [advice] = formsFor(book, "请补充", wish, dice);
  const named = missing.join("、") || clausesOf(wish.text)[0] || wish.text;
  throw new Unwritable(advice?.entry.text.replaceAll("{没讲到}", named) ?? "请再写两三句细节。");
}

/** To bad news nothing is said that was meant for others. */
function suits(
  { book, badNews }: Pick<Draft, "book" | "badNews">,
  part: string,
  { about }: Entry,
): boolean {
  if (badNews.length === 0 || !wordsOf(book, "看心情").includes(part)) return true;
  return about.some((group) => group.some((word) => badNews.includes(word)));
}

function fitting(draft: Draft, part: string, wish = draft.wish): Match[] {
  const unwanted = unwantedIn(draft.wish);
  return matchesFor(draft.book, part, wish, draft.dice).filter(
    ({ entry }) =>
      suits(draft, part, entry) &&
      !draft.used.has(entry.text) &&
      !unwanted.some((word) => entry.text.includes(word)),
  );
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
    if (words.some(Boolean)) draft.meant += text.length;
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

/** A heading goes with the last line below it. */
function fillParagraph(draft: Draft, written: string[]): string[] | undefined {
  const lines = written.map((line) => ({ isOpen: line.includes("{"), said: linesOf(draft, line) }));
  if (lines.some(({ said }) => !said)) return undefined;
  const open = lines.filter(({ isOpen }) => isOpen);
  const isHeaded = open.length > 0 && lines.length - open.length < 2;
  const isEmpty = isHeaded && open.every(({ said }) => said?.length === 0);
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

interface Place {
  name: string;
  of: string;
  answer: string;
  fewest: number;
  most: number;
  /** Whether it may stay empty. */
  isSpare: boolean;
}

function readPlace(written: string): Place {
  const [, name = "", of = "", answer = "", fewest = 1, most = fewest] =
    /^([^：＋×？]+)(?:：([^＋×？]+))?(?:＋([^×？]+))?(?:×(\d+)(?:-(\d+))?)?？?$/.exec(written) ??
    [];
  const isSpare = written.endsWith("？");
  return { name, of, answer, fewest: Number(fewest), most: Number(most), isSpare };
}

const countOf = ({ fewest, most }: Place, { room }: Options) =>
  Math.round(fewest + (most - fewest) * room);

/** "三十", of "当了三十年老师". */
const amount = /[\d一二两三四五六七八九十百半]+(?=个?(?:周?年|岁|月|天))/;

/** What the writer of a book can ask for beside its parts. */
const known: Record<string, ((draft: Draft, place: Place) => string[]) | undefined> = {
  原话: (draft, place) => answered(draft, sentencesFor(draft, place.isSpare), place, ""),
  我说: (draft, place) =>
    answered(draft, sentencesFor(draft, place.isSpare).map(withSpeaker), place, ""),
  要点: (draft, place) => answered(draft, own(draft, pointsIn(draft, place.of)), place, "\n　→ "),
  东西: (draft, place) => answered(draft, speakOf(draft, namedIn(draft)), place, "\n　→ "),
  又: ({ last }, { of }) => last.get(of) ?? [],
  题目: (draft) => quote(draft, titleOf(draft)),
  词: ({ book, wish, dice, named }, { of }) => {
    const [best] = of ? matchesFor(book, of, wish, dice) : [];
    return (best?.words ?? named).filter(Boolean).slice(0, 1);
  },
  数: ({ wish }) => amount.exec(wish.text)?.slice(0, 1) ?? [],
  名: (draft, { of }) => [heroOf(draft, of)?.text ?? of].filter(Boolean),
  他: (draft, { of }) => {
    const hero = heroOf(draft, of) ?? readWish(of).pieces[0];
    return hero ? [pronounFor(hero, draft.wish)] : [];
  },
};

/** What a place in a text stands for; nothing where nothing is known. */
function valuesOf(draft: Draft, place: Place): string[] {
  const given = draft.given?.[place.name];
  if (given) return [...given];
  const own = known[place.name];
  if (own) return own(draft, place);
  const matches = fitting(draft, place.name);
  // What is for anybody is said only where nothing fits better.
  const isMeant = matches[0] && matches[0].entry.about.length > 0;
  const meant = isMeant ? matches.filter(({ entry }) => entry.about.length > 0) : matches;
  const equals = meant.filter((match) => weightOf(match) === weightOf(meant[0] ?? match));
  // A programme goes as its user has written it, all else as the book has it.
  const isProgramme = wordsOf(draft.book, "照次序").includes(place.name);
  // What fits less only fills up what is needed.
  const most = isProgramme ? place.most : Math.max(place.fewest, equals.length);
  const count = Math.min(countOf(place, draft), most);
  const placeIn = ({ at, entry }: Match) => (isProgramme ? Math.min(...at) : entry.position);
  const inOrder = meant.slice(0, count).sort((one, other) => placeIn(one) - placeIn(other));
  const others = meant.slice(count);
  const said = inOrder.flatMap((match) => say(draft, [match, ...others]) ?? []);
  draft.last.set(place.name, said);
  return said;
}

/** What the user has said, with what the book says to its clauses: first to those of which it has most to say. */
function answered(draft: Draft, said: string[], place: Place, between: string): string[] {
  if (!place.answer) return between === "" && said.length > 0 ? [said.join("")] : said;
  const replies = said
    .flatMap((sentence) => clausesOf(sentence).map((clause) => ({ sentence, clause })))
    .map(({ sentence, clause }) => {
      const matches = fitting(draft, place.answer, readWish(clause, draft.wish.around));
      return { sentence, clause, matches, weight: matches[0] ? weightOf(matches[0]) : 0 };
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
