import { createPeople } from "../../words/people";
import { type Deed, readWish } from "../../words/readWish";
import { otherThan } from "./doers";
import type { Shot } from "./screenplay";

/** A shot with one deed, or none. */
interface Moment extends Shot {
  /** Who does it, where only the moment before says so. */
  doer: string;
  /** The one that it is a part of. */
  shot: Shot;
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
    // "坐在沙发上" needs its place, and "穿红裙的女孩" only tells who she is.
    const isWhole = end <= act.at && !/[在到进]$/.test(text.slice(0, end));
    return isWhole && !/的|[，。！？；\n]./.test(text.slice(end, act.at + act.text.length + 1))
      ? end
      : [];
  });
  return [...new Set([0, ...clauses, ...within])].sort((one, other) => one - other);
}

/** All that shots tell, one deed after the other; what is said comes after them. */
export function momentsOf(shots: readonly Shot[]): Moment[] {
  const people = createPeople(shots.map(({ text }) => text).join(""));
  return shots.flatMap((shot) => {
    const { text, lines } = shot;
    const { deeds } = readWish(text);
    const starts = startsIn(text, deeds);
    // What was done before may be over when they speak of it.
    const spoken = { shot, doer: "", text: "", lines };
    const told = starts.map((start, index) => {
      const end = starts[index + 1] ?? text.length;
      const at = deeds.findIndex(({ act }) => act.at >= start && act.at < end);
      const { who, what, act } = deeds[at] ?? {};
      const called = who?.text === "人" ? "两个人" : (who?.text ?? "");
      const doer = who && who.at < start ? people.named(called) : "";
      const own = doer + text.slice(start, end);
      const named = people.named(own);
      // "妈妈等她": nobody waits for herself.
      const isSelf = named.split(called).length > own.split(called).length;
      const other = (sign: string) => otherThan(called, sign, people.latest());
      const told = (isSelf && called ? own.replace(/[他她]/g, other) : named).slice(doer.length);
      people.rolesIn(people.read(doer + told));
      // "煮了面给妈妈吃", "抱着姥姥亲了一口": what they had is still there.
      const isGoingOn = start > 0 && !/\P{L}/u.test(text[start - 1]!) && !what;
      const isSame = isGoingOn && /^(?:bite|dine|embrace|kiss)$/.test(act?.draws.pose ?? "");
      const had = isSame && deeds.slice(0, at).findLast((deed) => deed.what)?.what;
      const isGiven = isSame && who !== undefined && told.startsWith(`给${who.text}`);
      return {
        shot,
        doer,
        text: (isGiven ? `，${told.slice(1)}` : told).replace(/(?=\P{L}*$)/u, had ? had.text : ""),
        lines: [],
      };
    });
    return lines.length > 0 ? [...told, spoken] : told;
  });
}

/** Some of them as shots again, the first of which says who is there. */
export const asShots = (moments: readonly Moment[]): Shot[] =>
  [...new Set(moments.map(({ shot }) => shot))].map((shot, index) => {
    const own = moments.filter((moment) => moment.shot === shot);
    const text = own.map((moment) => moment.text).join("");
    return {
      text: (index === 0 ? own[0]!.doer : "") + text.replace(/^，/, ""),
      lines: own.flatMap(({ lines }) => lines),
    };
  });
