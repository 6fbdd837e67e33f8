import type { PoseName } from "../../figures/poses";
import { heapsOf, isBig, isVehicle, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";
import { isOnFeet } from "../wardrobe";

/** What words put into somebody's hands, or around them. */
export interface Belonging {
  thing: ThingName;
  /** It is where they are, and not with them. */
  isThere: boolean;
  count: number;
  inside?: ThingName;
}

/** A phone or camera that someone uses is in their hand, whatever else there is. */
const isInUse = ({ kind, draws }: Word) => kind === "act" && draws.thing !== undefined;

export const isRidden = ({ kind, draws: { thing } }: Word) =>
  kind === "thing" && thing !== undefined && isVehicle(thing);

/** Tools of a trade make room for what is named beside them. */
function orderOf(word: Word, words: readonly Word[]): number {
  if (words.some(({ text, what }) => what === word && /^[提拎拿抱捧举端握]/.test(text))) return -2;
  if (word.kind === "person" || word.draws.pose === "sing") return 1;
  return isInUse(word) ? -1 : 0;
}

/** Whether a thing is only told by the way, where another one says what somebody has. */
function isSpare(word: Word, words: readonly Word[]): boolean {
  const { kind, by, draws } = word;
  const has = (thing: string) =>
    words.some((one) => one.kind === "thing" && one.draws.thing === thing);
  if (kind === "act")
    return (
      // "刚煮好的汤圆" need no pot.
      by?.kind === "food" ||
      // Who pumps up a bicycle needs no car, though tyres are mostly those of cars.
      (draws.thing === "car" && words.some(isRidden)) ||
      // Whoever takes pictures with a phone needs no other one, and no camera.
      (/phone|[📷]/u.test(draws.thing ?? "") && has("phone")) ||
      // Who delivers has the bag that they are told to have, and no parcel.
      (draws.thing === "toy 📦" &&
        !draws.pose &&
        words.some(({ what }) => what?.draws.thing && !isRidden(what)))
    );
  // Whoever does something, or has something else, leaves the other tools of their trade.
  if (kind === "person")
    return words.some((one) => isInUse(one) || (one.kind === "act" && one.what?.draws.thing));
  // The candles of a birthday are on its cake.
  if (draws.thing === "candle") return words.some((one) => one.draws.thing === "toy 🎂");
  // On Father's Day nobody has to have a present who does something else.
  return (
    kind === "occasion" &&
    words.some(
      (one) =>
        one.draws.pose || (one.kind === "thing" && one.draws.thing && one.draws.thing !== "candle"),
    )
  );
}

const isUsed = (word: Word, words: readonly Word[]) =>
  words.some(({ what, draws }) => what === word && draws.pose);

/** What belongs to a place or a feast, or was put somewhere: "桌上摆着月饼和柚子". */
const isPut = (word: Word, words: readonly Word[]) =>
  isApartFrom(word, words) ||
  (!isUsed(word, words) &&
    (word.kind === "place" ||
      // A hedgehog that is told of walks by itself.
      (word.kind === "animal" && /subject|for/.test(word.part)) ||
      words.some(
        ({ text, at }) =>
          /^(?:摆|挂|放[着在满]?$|(?:桌子?|餐桌|茶几|柜台|地)上$)/.test(text) &&
          at < word.at &&
          word.at - at < 8,
      )));

/** It runs before them, or they only look at it. */
const isApartFrom = (word: Word, words: readonly Word[]) =>
  word.kind === "animal" &&
  words.some(({ text, what }) => what === word && /^[追赶看望]/.test(text));

/** What can be held of what grows. */
const bunches = [
  ["竿", "pole"],
  ["花", "bouquet"],
  ["竹", "bamboo"],
] as const;

/** What somebody has of what a word tells. */
function thingOf(word: Word, words: readonly Word[]): ThingName | undefined {
  // Who sells flowers has some.
  const isTheirs =
    word.kind !== "animal" && words.some(({ what, draws }) => what === word && !draws.isPlain);
  const bunch = isTheirs ? bunches.find(([sign]) => word.text.includes(sign))?.[1] : undefined;
  const { thing = bunch } = word.draws;
  const isCup = words.some(({ what, text }) => what === word && /^[捧端喝握]/.test(text));
  return thing === "tea" && isCup ? "toy 🍵" : thing;
}

/** An animal brings it, and nobody wears it. */
const isFetched = (word: Word, words: readonly Word[]) =>
  words.some(({ what, by }) => what === word && by?.kind === "animal");

export const belongingsIn = (words: readonly Word[], sits: boolean): Belonging[] =>
  words
    .filter((word) => !isSpare(word, words))
    .toSorted((one, other) => orderOf(one, words) - orderOf(other, words))
    .flatMap((word) => {
      const own = thingOf(word, words);
      const isFull = own === "toy 🧺" && words.some(({ isHeap }) => isHeap);
      // Whoever sits has a seat, and what is worn isn't held.
      const isWorn = /earrings|bangle|🎧/u.test(own ?? "") && !isFetched(word, words);
      if (!own || isFull || isWorn || isOnFeet(word, words)) return [];
      const isTaken = sits || (word.part === "where" && !word.isBeside);
      if (isTaken && /[🪑🪨]/u.test(own)) return [];
      const isThere = isPut(word, words);
      return word.isHeap
        ? { thing: "basket", isThere, inside: own, count: 1 }
        : { thing: own, isThere, count: heapsOf(own, Math.min(3, word.count)) };
    });

/** A chair is carried by whoever gives it away or brings it. */
export const isBrought = (thing: ThingName, words: readonly Word[]) =>
  /🪑/u.test(thing) &&
  words.some(
    ({ what, draws: { pose = "" } }) => what?.draws.thing === thing && /give|carry|show/.test(pose),
  );

export const heavy = /^(?:oven|espresso|cooker|blender|tower|rover|projector|sewer)$|[🔥🧱🖥🖨]/u;

/** Who feeds hens has none in their arms, and an umbrella that someone makes stands before them. */
const isApart = (act: PoseName | undefined, thing: ThingName) =>
  (/feed|squat/.test(act ?? "") && thing.startsWith("beast")) ||
  (act === "craft" && thing === "umbrella");

export const canHold = (
  { thing, isThere }: Belonging,
  act: PoseName | undefined,
  words: readonly Word[],
) =>
  !isApart(act, thing) &&
  ((!isThere && !isBig(thing) && (act === "carry" || !heavy.test(thing))) ||
    isBrought(thing, words));
