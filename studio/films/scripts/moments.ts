import { createPeople } from "../../words/people";
import { type Deed, readWish } from "../../words/readWish";
import type { Shot } from "./screenplay";

/** A shot with one deed, or none. */
interface Moment extends Shot {
  /** Who does it, where only the moment before says so. */
  doer: string;
}

/** "听着" and "睡了" belong together. */
function endOf({ act, what }: Deed, text: string): number {
  const last = what && what.at > act.at ? what : act;
  const end = last.at + last.text.length;
  return end + /^[着了过到起]*/.exec(text.slice(end))![0].length;
}

/** Where something else begins: at a clause, or right after a deed: "煮了一碗面｜给妈妈吃". */
function startsIn(text: string, deeds: readonly Deed[]): number[] {
  const clauses = [...text.matchAll(/[，。！？；\n]+(?=\p{L})/gu)].map(
    ({ 0: mark, index }) => index + mark.length,
  );
  const within = deeds.slice(1).flatMap(({ act }, index) => {
    const end = endOf(deeds[index]!, text);
    // "穿红裙的女孩" only tells who she is.
    return end <= act.at && !/^的|[，。！？；\n]/.test(text.slice(end, act.at + 1)) ? end : [];
  });
  return [...new Set([0, ...clauses, ...within])].sort((one, other) => one - other);
}

/** All that shots tell, one deed after the other; what is said comes after them. */
export function momentsOf(shots: readonly Shot[]): Moment[] {
  const people = createPeople(shots.map(({ text }) => text).join(""));
  return shots.flatMap(({ text, lines }) => {
    const { deeds } = readWish(text);
    const starts = startsIn(text, deeds);
    return starts.map((start, index) => {
      const end = starts[index + 1] ?? text.length;
      const own = deeds.findIndex(({ act }) => act.at >= start && act.at < end);
      const { who, what } = deeds[own] ?? {};
      const doer = who && who.at < start ? who.text : "";
      const told = people.named(doer + text.slice(start, end)).slice(doer.length);
      people.rolesIn(people.read(doer + told));
      // Whoever is given something to eat eats that.
      const isServed = who !== undefined && told.startsWith(`给${who.text}`) && !what;
      const served = isServed ? (deeds[own - 1]?.what?.text ?? "") : "";
      return {
        doer,
        text: told.replace(/(?=\P{L}*$)/u, served),
        lines: index === starts.length - 1 ? lines : [],
      };
    });
  });
}

/** Some moments as shots of their own, which say who is there. */
export const asShots = (moments: readonly Moment[]): Shot[] =>
  moments.map(({ doer, text, lines }, index) => ({
    text: index === 0 ? doer + text.replace(/^给(?=\p{L}+[吃喝])/u, "") : text,
    lines,
  }));
