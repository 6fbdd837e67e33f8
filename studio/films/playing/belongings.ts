import { readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import type { Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { seenIn } from "../../words/seen";
import { isGift } from "../scripts/context";

const modern = /^(?:apron|suit|shirt|doctor|sport|hoodie)$/;

/** Whoever cooks, or has the tools of their trade, is no guest there. */
const isAtWork = ({ kind, draws: { pose, thing, costume } }: Word) =>
  kind === "act"
    ? pose === "cook" || /^(?:wok|grill|oven|kneading|dumplings|cutting)$/.test(thing ?? "")
    : kind === "person" && thing !== undefined && !costume;

/** Where a story plays, and when. */
type Times = { isOld: boolean; isTale: boolean; room: string };

/** What is told, and what people wear for it. */
export function dressed(telling: Telling, roles: readonly Role[], { isOld, isTale, room }: Times) {
  const { words, deeds } = telling;
  const wearing = (own: string) => ({ ...telling, words: [...words, ...readWish(own).words] });
  const seen = seenIn(telling).filter(({ draws }) => draws.costume);
  // Nobody sells fruit in their best suit, or stands in their own shop in it.
  const isShop = /shop|market|restaurant|tavern|cafe|salon/.test(room);
  for (const word of words) {
    const isSeller =
      (isShop && /老板|店长/.test(word.text)) ||
      deeds.some(({ who, what }) => who === word && what?.kind === "food");
    if (word.draws.costume === "suit" && isSeller) word.draws = { ...word.draws, costume: "apron" };
  }
  if (!isOld && seen.every(({ kind }) => kind !== "clothing")) {
    if (words.some(isAtWork)) return wearing("围裙");
    // Nobody rides in a long skirt.
    if (words.some(({ draws }) => draws.pose === "ride")) return wearing("T恤");
  }
  const isTold = seen.some(
    ({ kind, draws }) =>
      /clothing|act/.test(kind ?? "") ||
      // Long ago nobody wore what sellers wear today.
      (kind === "person" && !(isOld && modern.test(draws.costume ?? ""))),
  );
  const isAnimal = roles.every(({ age }) => age === "animal");
  if (isTold || (isAnimal && !isTale)) return telling;
  return wearing(isAnimal ? "T恤" : isOld ? "汉服" : "");
}

/** So somebody has it in their hands from then on: "撑着伞", "买了一束花". */
const hasInHand = /^(?:[撑打提抱背拿举捧端握拎扛挎牵拄叼]着|[买挑选摘捡采][了下到]?$)/;

/** What needs empty hands. */
const handy = /^(?:dab|despair|clap|pray|cover|embrace|kiss|lift|dunk)$/;

/** What each has in their hands from one picture to the next, unless that keeps them from what they do there. */
export function createHands() {
  const hands = new Map<Role | undefined, readonly Word[]>();
  return (telling: Telling, [role, other]: readonly Role[], seed: number): Telling => {
    const { deeds, words } = telling;
    const coloursOf = (what: Word) =>
      words.filter((word) => word.kind === "colour" && word.of === what);
    const held = deeds.findLast(
      ({ act, what = act }) => what.draws.thing || (what.draws.animal && hasInHand.test(act.text)),
    );
    if (held) {
      const { act, what = act } = held;
      const isKept = hasInHand.test(act.text);
      hands.set(role, isKept ? [...new Set([...coloursOf(what), act, what])] : []);
    }
    const gift = deeds.find(({ act, what }) => act.draws.pose === "give" && what)?.what;
    if (gift && isGift(gift) && other)
      hands.set(other, [
        ...readWish(`拿着${gift.isHeap ? "一篮" : ""}${gift.text}`).words,
        ...coloursOf(gift),
      ]);
    const isBusy = deeds.some(
      ({ act: { draws } }) => draws.sleeps || draws.play === "run" || handy.test(draws.pose ?? ""),
    );
    const had = held || isBusy ? [] : (hands.get(role) ?? []);
    if (had.length === 0 || had.some(({ text }) => words.some((word) => word.text === text)))
      return telling;
    const whole = { ...telling, words: [...words, ...had] };
    return undrawable(telling, readBrief(whole, seed)) ? telling : whole;
  };
}
