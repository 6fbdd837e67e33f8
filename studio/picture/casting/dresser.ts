import type { CostumeName } from "../../clothes/costumes";
import { isMale } from "../../figures/person";
import type { Random } from "../../renderer/random";
import type { Word } from "../../words/readWish";
import { type Doing, isSeated } from "../doing";
import { dressUp, isWintry } from "../wardrobe";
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
export function dresserOf(
  { words, first, others, baby }: Party,
  doing: Partial<Doing>,
  random: Random,
) {
  const all = [first, ...others, ...(baby ? [baby] : [])];
  const women = all.filter(({ age }) => !isMale(age));
  const isOld = all.some(({ names }) =>
    names.some(({ draws }) => /hanfu|fairy/.test(draws.costume ?? "")),
  );
  const sits = isSeated(doing);
  const warm: readonly CostumeName[] = sits ? ["knit", "shirt"] : ["knit", "hoodie"];
  const light: readonly CostumeName[] = ["tee", "shirt"];
  const isMild = random.chance(0.5) && !words.some(isWintry);
  const usual = isOld ? (["hanfu"] as const) : isMild ? light : warm;
  // What one wears at the sea is nothing to sit in.
  const clothes = sits ? words.filter(({ kind }) => kind !== "place") : words;
  const each = others.length > 0 ? eachIn(clothes) : [];
  return (one: Named, index = -1) => {
    const costume = others.length > 0 || sits ? random.pick(usual) : undefined;
    // "爸爸和两个女儿，一个短头发一个扎马尾" tells of the girls.
    const place = women.length > 1 ? women.indexOf(one) : -1;
    const own = place < 0 ? index + 1 : place;
    const isOthers = (word: Word) => each.some((part, at) => at !== own && part.includes(word));
    return dressUp(
      clothes.filter((word) => !isOthers(word)),
      random,
      one,
      costume,
      own,
    );
  };
}
