import { readBrief } from "../../picture/brief";
import { undrawable } from "../../picture/canDraw";
import { isBig } from "../../things/things";
import type { Role } from "../../words/people";
import { readWish, type Telling, type Word } from "../../words/readWish";
import { isGoods } from "./beats";

/** So somebody has it in their hands from then on: "撑着伞", "买了一束花". */
const hasInHand = /^(?:[撑打提抱背拿举捧端握拎扛挎牵拄叼]着|[买挑选摘捡采][了下到]?$)/;

/** What can pass from hand to hand. */
const isGift = (word: Word) => isGoods(word) && !isBig(word.draws.thing!);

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
      hands.set(other, [...readWish(`拿着${gift.text}`).words, ...coloursOf(gift)]);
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
