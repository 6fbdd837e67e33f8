import type { Entry } from "../../texts/book";
import type { Dice } from "../../texts/dice";
import { taleBook } from "./books";
import type { Theme } from "./theme";
import { overlaps, type Words, wordsFor } from "./themeWords";

/** A tale for a theme; its places are still open. */
export interface Tale {
  text: string;
  /** What the theme says that it was chosen by. */
  words: readonly Words[];
  /** What the theme says for its places. */
  places: Readonly<Record<string, string>>;
  /** Each of its parts has lines that were written for the theme's words. */
  isMade?: boolean;
}

/** Gives a part of a tale to what the theme names for it. */
function play(tale: Tale, part: string, named: readonly Words[], lines = ""): Tale {
  const [word] = named;
  return {
    text: lines
      .split("\n")
      .reduce((told, line, at) => told.replaceAll(`{${part}${at + 1}}`, line), tale.text),
    words: [...tale.words, ...named],
    places: {
      ...tale.places,
      [part]: word?.text ?? "",
      [`${part}…`]: word?.open ?? "",
      [`${part}＋`]: word?.phrase ?? "",
    },
  };
}

const untold = (text: string): Tale => ({ text, words: [], places: {} });

/** Whom a tale names where its theme names nobody: "{名：小熊}". */
export const usual = (text: string, place: string) =>
  new RegExp(`\\{${place}：([^{}]+)\\}`).exec(text)?.[1];

/** Whoever can play a part: what the theme names for it, or anybody where it may be left open: "难处？". */
function playersFor(book: string, part: string, theme: Theme, dice: Dice) {
  const name = part.replace("？", "");
  const entries = taleBook(book).get(name) ?? [];
  const named = entries.flatMap((entry) => {
    const words = wordsFor(theme, entry);
    return words ? [{ name, entry, words }] : [];
  });
  if (name === part) return named;
  // Nobody meets themselves.
  const { hero } = theme;
  const isHero = (friend = "") => friend !== "" && hero?.text.includes(friend);
  const others = entries.filter(({ text }) => !isHero(usual(text, "友")));
  const met = named.filter(
    ({ entry, words }) =>
      !usual(entry.text, "友") || !hero || !words.some((word) => overlaps(word, hero)),
  );
  return [...met, { name, entry: dice.pick(others), words: [] }];
}

/** Some parts only have to be named. */
const linesOf = ({ text }: Entry) => (text === "无" ? "" : text);

/** All tales that are made of parts which the theme names. */
function castings(book: string, plot: Entry, theme: Theme, dice: Dice): Tale[] {
  return plot.about.flat().reduce<Tale[]>(
    (tales, part) => {
      const players = playersFor(book, part, theme, dice);
      return tales.flatMap((tale) =>
        players
          // One word can't play two parts.
          .filter(
            ({ words }) => !words.some((word) => tale.words.some((one) => overlaps(one, word))),
          )
          .map(({ name, entry, words }) => play(tale, name, words, linesOf(entry))),
      );
    },
    [untold(plot.text)],
  );
}

/** How much of a theme a tale was chosen by. What any word can stand for counts little. */
export const weightOf = ({ words, isMade }: Tale) =>
  words.reduce((sum, { text, open: any }) => sum + text.length - any.length, 0) +
  (isMade ? 0.5 : 0);

/** The tales of a book that speak of a theme. */
export function talesFor(book: string, section: string, theme: Theme, dice: Dice): Tale[] {
  const whole = (taleBook(book).get(section) ?? []).flatMap((entry) => {
    const words = wordsFor(theme, entry);
    return words ? [play(untold(entry.text), "词", words)] : [];
  });
  const plots = section === "故事" ? (taleBook(book).get("拼成的故事") ?? []) : [];
  return [
    ...whole,
    ...plots
      .flatMap((plot) => castings(book, plot, theme, dice))
      .map((tale) => ({ ...tale, isMade: true })),
  ];
}
