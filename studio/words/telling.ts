import type { Draws, Kind } from "./meanings";

/** A word of a wish that tells something. */
export interface Word {
  /** As it stands in the wish, and where. */ text: string;
  at: number;
  /** Nouns that the studio has never heard of have none. */
  kind?: Kind;
  /** What the studio draws for it; nobody can draw a word without anything. */
  draws: Draws;
  /** How many of them there are: 2 for "两只猫". */
  count: number;
  /** A basket is full of them: "一筐苹果". */
  isHeap?: true;
  /** Not more than "一个". */
  isOne?: true;
  /** It is not to be seen: "不要人物", "没有云". */
  isDenied: boolean;
  /**
   * The part that it has in its clause: whom or what it tells of, what is done to, where that is, what is
   * only likened to it or gets it, or what describes the word after it.
   */
  part: "subject" | "object" | "where" | "like" | "for" | "of";
  /** What a colour or another word of the same clause describes. */
  of?: Word;
  /** Something else is there, and not on or in it. */
  isBeside?: true;
  /** What it is on, in or under: "墙上", "车筐里". */
  spot?: string;
  /** Named beside others: "医生和护士". */
  isAlso?: true;
  /** Who does it, what it is done to, and for whom, where this is an act. */
  by?: Word;
  what?: Word;
  whom?: Word;
}

/** Who does what, and for whom or to whom: "女孩抱着猫", "妈妈把糖递给女儿", "给女儿扎辫子". */
export interface Deed {
  who?: Word;
  act: Word;
  what?: Word;
  whom?: Word;
}

/** What a wish tells, word by word. */
export interface Telling {
  text: string;
  words: Word[];
  /** The noun that the wish is about; "秋天" if it names nothing but an hour, a season or a place. */
  head?: Word;
  deeds: Deed[];
}

/** What can stand before the eyes by itself. */
export const bodies = new Set<Kind | undefined>([
  "person",
  "animal",
  "plant",
  "food",
  "thing",
  undefined,
]);

export const isSubject = ({ part, kind, isDenied }: Word) =>
  part === "subject" && !isDenied && bodies.has(kind);

/** So many are a herd, a queue or a group of friends. */
export const HERD = 4;
