import type { Draws, Kind } from "./meanings";
import { readWish, type Telling, type Word } from "./readWish";

const apart = new Set<Kind | undefined>(["animal", "plant", "food", "thing", "place", undefined]);

/** The words of a telling that a picture of it shows: of a bamboo chair no bamboo, nor what it is only like. */
export const seenIn = ({ words }: Telling): Word[] =>
  words.filter(
    ({ isDenied, part, kind, draws, of }) =>
      !isDenied &&
      // A picture "像赛博朋克" has its light.
      (part !== "like" || kind === "hour") &&
      !(part === "for" && !/^(?:person|animal|thing|plant|food)$/.test(kind ?? "")) &&
      // "滑板少年" has a skateboard, and "厨房台面" is in the kitchen.
      !(
        part === "of" &&
        apart.has(kind) &&
        !draws.mood &&
        !(/^(?:thing|food)$/.test(kind ?? "") && of?.kind === "person") &&
        // What is in a box, or sold at a stall, is seen there.
        !/[🎁🥡]/u.test(of?.draws.thing ?? "") &&
        !/(?:[摊铺店]|套餐|拼盘|盖浇?饭|集市|市集)$/.test(of?.text ?? "") &&
        !(draws.room && of?.draws.setting === "room" && !of.draws.room) &&
        // So is "客厅地毯上".
        !(kind === "place" && of?.draws.isPlain)
      ),
  );

/** What words say of one part of a picture. Those of the kinds that are named count first. */
export function drawn<Part extends keyof Draws>(
  words: readonly Word[],
  part: Part,
  ...kinds: Kind[]
): Draws[Part] | undefined {
  const telling = words.filter(({ draws }) => draws[part] !== undefined);
  const first = kinds.flatMap((kind) => telling.find((word) => word.kind === kind) ?? [])[0];
  return (first ?? telling[0])?.draws[part];
}

/** Whether a text names someone or something to look at, and not only "people", a place or what is worn. */
export const namesSubject = (wish: string | Telling): boolean =>
  seenIn(typeof wish === "string" ? readWish(wish) : wish).some(
    ({ kind, draws: { people, animal, thing } }) => people || animal || (thing && kind !== "act"),
  );

/** Whether a text plays in old times; one princess in a long story is not enough. */
export function isOldTimes(text: string): boolean {
  const old = readWish(text).words.filter(({ draws: { costume = "" } }) =>
    /hanfu|armour|fairy|cloak/.test(costume),
  );
  return old.length > text.length / 300;
}
