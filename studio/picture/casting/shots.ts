import type { Pose } from "../../figures/body";
import { isChild } from "../../figures/person";
import { poses } from "../../figures/poses";
import type { Random } from "../../renderer/random";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { isOnTable } from "../arrangement/furnish";
import { type Doing, doingOf, isSeenWhole } from "../doing";
import { isClose, type Shot } from "../subject";
import { isOnFeet } from "../wardrobe";
import { isLesson, isServing, type Party } from "./party";

/** Whether there is more to see of them than their faces and hands. */
export function needsRoom(party: Party, doing: Partial<Doing>): boolean {
  const { first, others, own, dozes } = party;
  const isAtTable = (poses[doing.pose ?? "rest"](0) as Pose).tends !== undefined;
  return (
    dozes ||
    doing.isLookingUp ||
    others.length > 2 ||
    isLesson(party) ||
    isSeenWide(doing) ||
    (others.length > 0 && isAtTable) ||
    own.slice(1).some((acts) => isSeenWide(doingOf(acts, true))) ||
    // Of a child beside a grown-up there would be only a head, unless both are at a table.
    (!isServing(doing) && others.some(({ age }) => isChild(age) !== isChild(first.age)))
  );
}

/** Whoever looks at the sea or a blackboard sees what the picture shows, and turns their back to the viewer. */
export function isWatching(
  { kind, text, draws: own }: Word,
  index: number,
  words: readonly Word[],
): boolean {
  const { kind: sort = "", part, draws = {} } = words[index + 1] ?? {};
  return (
    kind === "act" &&
    !own.thing &&
    /^(?:看|望|赏|观|眺|欣赏)/.test(text) &&
    /^(?:hour|weather|place)$/.test(sort) &&
    (draws.land ?? draws.mood ?? (part !== "where" && draws.room)) !== undefined
  );
}

/** Above heads, on the ground or far to the side there is more to see. */
const isSeenWide = ({ pose, legs, holds, near, laid = [] }: Partial<Doing>) =>
  (pose && isSeenWhole(pose)) ||
  legs !== undefined ||
  near !== undefined ||
  /^umbrella|[🪁🎈]/u.test(holds ?? "") ||
  !laid.every(isOnTable);

/** Of a face from near one sees neither clothes nor a place. */
export function shotOf(
  words: readonly Word[],
  random: Random,
  isWide: boolean,
  isOpen: boolean,
): Shot {
  const named = drawn(words, "shot", "view");
  if (named) return isWide && isClose(named) ? "half" : named;
  // Nobody sees shoes beside a face.
  if (words.some((word) => isOnFeet(word, words))) return "full";
  if (isWide || !isOpen) return isWide ? "full" : random.pick(["half", "half", "full"] as const);
  const isMuch = ({ kind, draws }: Word) => /clothing|place/.test(kind ?? "") && !draws.isPlain;
  const shots = ["half", "full", ...(words.some(isMuch) ? ["half"] : ["close", "close"])] as const;
  return random.pick<Shot>(shots as readonly Shot[]);
}
