import { isMale } from "../../figures/person";
import type { Random } from "../../renderer/random";
import type { Word } from "../../words/readWish";
import { dressUp } from "../wardrobe";
import type { Party } from "./party";
import type { Named } from "./people";

/** What is told of one after the other: "一个扎马尾，一个戴草帽". */
function eachIn(words: readonly Word[]): Word[][] {
  const starts = words.filter(
    ({ isOne, kind }) => isOne && /^(?:hair|clothing|act)$/.test(kind ?? ""),
  );
  const parts = starts.map(({ at }, index) => {
    const end = Math.min(starts[index + 1]?.at ?? at + 8, at + 8);
    return words.filter((word) => word.at >= at && word.at < end);
  });
  // "一个戴草帽的女孩" tells of her alone.
  const isOwn = parts.every((part) => !part.some(({ kind }) => /person|animal/.test(kind ?? "")));
  return parts.length > 1 && isOwn ? parts : [];
}

/** Dresses a group for the same weather, but not all alike. */
export function dresserOf({ words, first, others, baby }: Party, random: Random) {
  const all = [first, ...others, ...(baby ? [baby] : [])];
  const women = all.filter(({ age }) => !isMale(age));
  const isOld = all.some(({ names }) =>
    names.some(({ draws }) => /hanfu|fairy/.test(draws.costume ?? "")),
  );
  const each = others.length > 0 ? eachIn(words) : [];
  return (one: Named, index = -1) => {
    // "爸爸和两个女儿，一个短头发一个扎马尾" tells of the girls.
    const place = women.length > 1 ? women.indexOf(one) : -1;
    const own = place < 0 ? index + 1 : place;
    const isOthers = (word: Word) => each.some((part, at) => at !== own && part.includes(word));
    return dressUp(
      words.filter((word) => !isOthers(word)),
      random,
      one,
      isOld ? "hanfu" : undefined,
      own,
    );
  };
}
