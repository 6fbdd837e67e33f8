import { refuse } from "../../refusal";
import { bookOf } from "../../texts/bookTexts";
import { matchesFor } from "../../texts/choose";
import { createDice } from "../../texts/dice";
import type { Options } from "../../texts/draft";
import { readWish } from "../../texts/wish";
import { Unwritable, writeFrom } from "../../texts/write";

/** Writes what a book of scripts has for a topic, in one of the manners that it knows. */
export function writeScript(title: string, topic: string, manner: string, options: Options) {
  try {
    return writeFrom(bookOf(title), readWish(topic, manner), options);
  } catch (error) {
    if (error instanceof Unwritable) refuse(400, error.message);
    throw error;
  }
}

/** What a book calls something that comes up again and again in a script. */
export const nameFrom = (title: string, part: string, topic: string, seed: number) =>
  matchesFor(bookOf(title), part, readWish(topic), createDice(seed))[0]?.entry.text ?? "";
