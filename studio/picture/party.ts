import type { Creature } from "../animals/pets";
import { isChild } from "../figures/person";
import type { PoseName } from "../figures/poses";
import type { Word } from "../words/readWish";
import { bearerIn, carryingIn } from "./carrying";
import { animalsIn } from "./creatures";
import type { Named } from "./people";
import { actsOf } from "./whoDoesWhat";

/** Who is on a picture, and what is told of them. */
export interface Party {
  words: readonly Word[];
  first: Named;
  others: readonly Named[];
  /** In the arms of the first. */
  baby?: Named;
  pet?: Creature;
  friends: readonly Creature[];
  /** It brings something in its mouth. */
  fetched?: Word | undefined;
  /** It sleeps at their feet. */
  dozes: boolean;
  /** What each of them does, where that isn't the same, and what they only do together. */
  own: readonly Word[][];
  met?: PoseName;
}

/** Whom words put on a picture, and who of them is with whom. */
export function partyOf(
  words: readonly Word[],
  [first, ...all]: readonly [Named, ...Named[]],
): Party {
  // Children carry only who is smaller.
  const baby = all.find(
    (one) => isCarried(one, words) && (!isChild(first.age) || one.names.some(isYounger)),
  );
  const others = all.filter((one) => one !== baby);
  const [pet, ...friends] = first.species ? [] : animalsIn(words);
  const own = actsOf([first, ...others], words);
  return {
    words,
    first,
    others,
    baby,
    pet,
    friends,
    // "小狗叼着球跑回主人身边": the ball is nobody else's.
    fetched: pet && words.find(isFetching)?.what,
    dozes: pet !== undefined && words.some(isPets),
    own,
    met: mutualIn(own.flat().flatMap(({ draws }) => draws.pose ?? [])),
  };
}

/** "脚边趴着一只猫" tells of the cat. */
export const isPets = ({ draws, by, what, of }: Word) =>
  Boolean(draws.lies && (by ?? what ?? of)?.draws.animal);

/** An animal has something in its mouth. */
const isFetching = ({ text, by, what }: Word) =>
  /^[叼衔咬]/.test(text) && by?.draws.animal !== undefined && what?.draws.thing !== undefined;

/** What they only do together. Whoever is held on a bicycle goes on riding. */
function mutualIn(poses: readonly PoseName[]): PoseName | undefined {
  const isJoined = poses.includes("join") && poses.every((pose) => /join|walk/.test(pose));
  return poses.find((pose) => /^(?:embrace|kiss)$/.test(pose)) ?? (isJoined ? "join" : undefined);
}

const isYounger = ({ text, draws }: Word) => draws.isBaby || /弟弟|妹妹|娃/.test(text);

/** Whom someone has in their arms. */
const isCarried = ({ age, species, names }: Named, words: readonly Word[]) =>
  !species &&
  (isChild(age) || carryingIn(words) === "bear") &&
  (words.some(
    ({ draws, by, what }) =>
      draws.pose === "hug" &&
      !/thing|food|animal/.test(what?.kind ?? "") &&
      !(by && what && names.includes(by)),
  ) ||
    carryingIn(words) !== undefined ||
    bearerIn(words) !== undefined ||
    // Who plays with something needs both hands.
    (names.some(({ draws }) => draws.isBaby) && !words.some(({ draws }) => draws.thing)));

/** Who are taught sit at their desks. */
export const isLesson = ({ words, others }: Party) =>
  others.length > 0 &&
  words.some(
    ({ text, draws, what }) =>
      draws.pose === "speak" && (/课/.test(text) || (text === "教" && (what?.count ?? 0) > 1)),
  );
