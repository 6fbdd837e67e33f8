import type { Book } from "./book";
import type { Dice } from "./dice";
import type { Wish } from "./wish";

/** What was worked out from a wish, by the names of the places where it stands. */
export type Given = Readonly<Record<string, readonly string[]>>;

export interface Options {
  seed: number;
  /** How much is said of what may be left out: from 0 to 1. */
  room: number;
  given?: Given;
}

/** A text that is being written. */
export interface Draft extends Options {
  book: Book;
  wish: Wish;
  dice: Dice;
  /** Each text is said once. */
  used: Set<string>;
  /** What each part has said last; a chorus comes again. */
  last: Map<string, string[]>;
  /** The signs of the wish that the text speaks of. */
  covered: Set<number>;
  /** Those that asked for one of its texts. */
  spoken: Set<number>;
  /** How much the book has said, in signs, and how much of it was meant for such a wish, not for anybody. */
  said: number;
  meant: number;
  /** The words that asked for the text that is being filled. */
  named: string[];
  /** What of the wish is only quoted, as a title. */
  quoted: string[];
  /** The user's sentences that the form doesn't say by itself. */
  told: string[];
  /** Whether any of them stands in the text. */
  isTold: boolean;
  /** The words of the wish that tell bad news. */
  badNews: string[];
}
