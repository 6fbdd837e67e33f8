import type { Piece } from "../../studio/studio";
import type { Book } from "./book";
import type { Match } from "./choose";
import type { Dice } from "./dice";
import type { Wish } from "./wish";

/** What was worked out from a wish, by the names of the places where it stands. */
export type Given = Readonly<Record<string, readonly string[]>>;

export interface Options {
  seed: number;
  /** How much is said of what may be left out: from 0 to 1. */
  room: number;
  given?: Given;
  /** What else is known of the wish, such as the manner that was chosen. */
  around?: string;
}

/** What all forms of a wish have in common. */
export interface Task extends Options {
  book: Book;
  wish: Wish;
  dice: Dice;
  /** The words of the wish that tell bad news. */
  badNews: string[];
  /** What nobody wants to read of there: what they have denied, or what doesn't belong to them. */
  unwanted: string[];
  /** Its words of other trades than its own, which ask for nothing. */
  passing: string[];
  /** What other versions have said. */
  known: Set<string>;
}

/** How strictly a text is held to its wish: one of the words of 要贴切, or none. */
export type Asked = Task & { fit: string };

/** A text that is being written: nothing yet but its form, and why that was chosen. */
export const newDraft = (task: Asked, { entry, at, words }: Match, point: Piece[]) => ({
  ...task,
  /** What it has to speak of first. */
  point,
  /** Each text is said once. */
  used: new Set([entry.text]),
  /** What each part has said last; a chorus comes again. */
  last: new Map<string, string[]>(),
  /** The text that is written out, and how far its verses have come in the book. */
  form: entry.text,
  reached: new Map<string, number>(),
  /** The signs of the wish that asked for one of its texts. */
  spoken: new Set(at),
  /** What stands below a heading belongs together. */
  headings: new Set<number>(),
  /** How much the book has said, in signs, and how much of it was meant for such a wish, not for anybody. */
  said: 0,
  meant: 0,
  /** The words that asked for the text that is being filled. */
  named: words,
  /** What of the wish stands there as a title. */
  titles: [] as string[],
  /** The user's sentences that the form doesn't say by itself. */
  told: [] as string[],
  /** Whether any of them stands in the text. */
  isTold: false,
});

export type Draft = ReturnType<typeof newDraft>;

/** Whether a text of the book was chosen for this word, or for a part of it. */
export const isSpoken = ({ spoken }: Draft, { at, text }: Piece) =>
  Array.from(text).some((_, sign) => spoken.has(at + sign));
