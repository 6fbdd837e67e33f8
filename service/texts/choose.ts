import { type Book, type Entry, wordsOf } from "./book";
import type { Dice } from "./dice";
import { peopleIn, placeOf, thingsIn, type Wish } from "./wish";

/** An entry of a book that a wish speaks of. */
export interface Match {
  entry: Entry;
  /** Where the wish says its words. */
  at: number[];
  /** The word that it says of each group; empty where that is only known around it. */
  words: string[];
  /** "秋天的操场" is about a playground, "小猫来店里蹭饭" about a cat. */
  isHead: boolean;
  /** "兰州拉面，牛肉给得多" is about noodles. */
  isFirst: boolean;
}

const mark = /^[，。；！？、\n]/;
const heads = new WeakMap<Wish, Set<number>>();

/** The last signs of what each clause is about: who does something in it, or what it names last. A mere step of a plot is about what happens. */
function headsIn(wish: Wish): Set<number> {
  const known = heads.get(wish);
  if (known) return known;
  const someone = new Set(peopleIn(wish).map(({ at, text }) => at + text.length - 1));
  const found = new Set<number>();
  let [actor, last]: (number | undefined)[] = [];
  let isDone = false;
  for (const piece of [...wish.pieces, undefined]) {
    if (!piece || mark.test(piece.text)) {
      const head = isDone && wish.around ? actor : last;
      if (head !== undefined) found.add(head);
      [actor, last, isDone] = [undefined, undefined, false];
      continue;
    }
    last = piece.at + piece.text.length - 1;
    // "给婴儿买的鞋" is about shoes.
    if (piece.text === "的") [actor, isDone] = [undefined, false];
    else if (/^v/.test(piece.tag) && actor !== undefined) isDone = true;
    else if (someone.has(last) && !isDone) actor = last;
  }
  heads.set(wish, found);
  return found;
}

function match(entry: Entry, wish: Wish): Match | undefined {
  // A single sign is a part of too many words: of “说得少”, for one.
  const isKnown = (word: string) => word.length > 1 && wish.around.includes(word);
  if (entry.not.some((word) => isKnown(word) || placeOf(word, wish) !== undefined))
    return undefined;
  const at: number[] = [];
  const words: string[] = [];
  for (const group of entry.about) {
    const said = group.filter((word) => placeOf(word, wish) !== undefined);
    if (said.length === 0 && !group.some(isKnown)) return undefined;
    for (const word of said)
      for (let sign = 0; sign < word.length; sign += 1) at.push((placeOf(word, wish) ?? 0) + sign);
    words.push(said.sort((one, other) => other.length - one.length)[0] ?? "");
  }
  const isHead = at.some((sign) => headsIn(wish).has(sign));
  const isFirst = at.some((sign) => !/[，。；！？、\n]/.test(wish.text.slice(0, sign)));
  return { entry, at, words, isHead, isFirst };
}

/** How much of a wish an entry speaks of: several things before one thing in several words. */
export const weightOf = ({ entry, at, words, isHead, isFirst }: Match) =>
  3 * words.filter(Boolean).length +
  (isHead ? 0.5 : 0) +
  (isFirst ? 0.4 : 0) +
  new Set(at).size / 10 +
  entry.about.length / 100;

/** What a part of a book has for a wish. What speaks of most of it comes first, then chance decides. */
export function matchesFor(book: Book, part: string, wish: Wish, dice: Dice): Match[] {
  const found = (book.get(part) ?? []).flatMap((entry) => match(entry, wish) ?? []);
  const light = wordsOf(book, "轻词");
  const things = thingsIn(wish).flatMap(({ text }) => (light.includes(text) ? [] : text));
  /** Of equals that is better which itself names what the wish does. */
  const echo = ({ text }: Entry) => things.filter((thing) => text.includes(thing)).length / 1000;
  return dice
    .shuffled(found)
    .map((each) => ({ each, weight: weightOf(each) + echo(each.entry) }))
    .sort((one, other) => other.weight - one.weight)
    .map(({ each }) => each);
}

/** The same, but of several headings that fit equally the first in the book is tried first. */
export const formsFor = (book: Book, part: string, wish: Wish, dice: Dice) =>
  matchesFor(book, part, wish, dice).sort(
    (one, other) => weightOf(other) - weightOf(one) || one.entry.heading - other.entry.heading,
  );
