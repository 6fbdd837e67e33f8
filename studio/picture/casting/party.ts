import type { Creature } from "../../animals/pets";
import { isChild } from "../../figures/person";
import type { PoseName } from "../../figures/poses";
import type { Random } from "../../renderer/random";
import { holdOf } from "../../things/holding";
import type { Word } from "../../words/readWish";
import { drawn } from "../../words/seen";
import { type Doing, doingOf, isAboard } from "../doing";
import { bearerIn, carryingIn } from "../doing/carrying";
import { animalsIn } from "./creatures";
import { isGetter, type Named } from "./people";
import { actsOf, pushIn } from "./whoDoesWhat";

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
const isPets = ({ draws, by, what, of }: Word) =>
  Boolean(draws.lies && (by ?? what ?? of)?.draws.animal);

/** An animal has something in its mouth. */
const isFetching = ({ text, by, what }: Word) =>
  /^[叼衔咬]/.test(text) && by?.draws.animal !== undefined && what?.draws.thing !== undefined;

/** What they only do together. Whoever is held on a bicycle goes on riding. */
function mutualIn(poses: readonly PoseName[]): PoseName | undefined {
  const isJoined = poses.includes("join") && poses.every((pose) => /join|walk/.test(pose));
  return poses.find((pose) => /^(?:embrace|kiss)$/.test(pose)) ?? (isJoined ? "join" : undefined);
}

const isYounger = ({ draws }: Word) => draws.isBaby === true;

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
    // Who plays with something needs both hands, and who learns to walk their feet.
    (names.some(({ draws }) => draws.isBaby) &&
      !words.some(({ by, draws }) => draws.thing || (draws.play && by && names.includes(by)))));

/** Who are taught sit at their desks. */
export const isLesson = ({ words, others }: Party) =>
  others.length > 0 &&
  words.some(
    ({ text, draws, what }) =>
      draws.pose === "speak" && (/课/.test(text) || (text === "教" && (what?.count ?? 0) > 1)),
  );

/** What the first of them does, or all. */
export function togetherOf(party: Party, sleeps: boolean, random: Random) {
  const { words, first, others, baby, pet, fetched, own, met } = party;
  const isGroup = others.length > 0;
  const theirs = ((met ? undefined : own[0]) ?? words).filter(
    (word) =>
      !(pet && isPets(word)) &&
      word !== fetched &&
      (first.species || word.kind !== "act" || word.by?.kind !== "animal"),
  );
  const doing: Partial<Doing> = {
    ...doingOf(theirs, !isGroup),
    ...(met && { pose: met }),
    ...(sleeps && !carryingIn(words) && { pose: baby ? "hug" : bedIn(words) }),
  };
  // Nobody pushes a pram with a child in their arms, or swings their arms as they walk.
  if (baby && doing.pose === "push") Object.assign(doing, { pose: "hug", holds: undefined });
  if (baby && doing.pose === "embrace") doing.pose = "hug";
  // Who holds an animal may stand or sit.
  const isFree = words.every(({ text }) => !text.startsWith("站")) && !doing.legs && !doing.near;
  if (pet && !isGroup && isFree && doing.pose === "hug" && random.chance(0.4)) doing.legs = "sit";
  // A meal for all of them stands on a table, and so does the cake that they are around.
  const isOnTheWay = words.some(({ text }) => /^[买卖端拿送提拎搬扛]/.test(text));
  const isFood = words.some(({ kind }) => kind === "food");
  if (isGroup && doing.pose === "carry" && isServing(doing) && isFood && !isOnTheWay)
    doing.pose = "dine";
  const isCake = doing.pose === "bite" && doing.holds && holdOf(doing.holds).grip === "both";
  if (isGroup && isCake)
    Object.assign(doing, { pose: "meet", laid: [doing.holds], holds: undefined });
  // Those who make dumplings together have one table.
  const isSelling = words.some(({ draws }) => /market|shop|street/.test(draws.setting ?? ""));
  if (isGroup && doing.pose === "craft" && !isSelling) doing.legs ??= "sit";
  // Knees are in the way of those who sit face to face.
  if (/embrace|kiss/.test(doing.pose ?? "") && doing.legs === "sit") doing.pose = "link";
  return isLesson(party) ? { ...doing, pose: "point" as const } : doing;
}

export const isServing = ({ holds }: Partial<Doing>) =>
  holds !== undefined && holdOf(holds).grip === "table";

/** Away from home there is only a seat to sleep on, or a table where words say so. */
function bedIn(words: readonly Word[]): PoseName {
  if (drawn(words, "pose") === "doze") return "doze";
  const isAtHome = ({ kind, part, draws }: Word) =>
    kind === "place"
      ? /bedroom|living|window/.test(draws.room ?? "")
      : part !== "where" || kind !== "plant";
  return words.every(isAtHome) ? "sleep" : "nod";
}

/** What each of the others does, if it isn't the same. */
export function actsBeside(party: Party, doing: Doing): readonly Partial<Doing>[] | undefined {
  const { others, own, met } = party;
  if (isLesson(party)) return others.map(() => ({ pose: "write" }));
  // Both embrace, however they got there.
  if (own.length === 0 || met || /embrace|kiss/.test(doing.pose)) return undefined;
  const push = pushIn(party.words);
  const acts = own.slice(1).map((acts, index): Partial<Doing> => {
    if (push && acts[0] === push) return { pose: "shove" };
    if (acts[0] && acts[0] === own[0]?.[0]) return { ...doing, laid: undefined };
    // What somebody holds out is for those beside them.
    if (acts[0]) return doingOf(acts, !acts.some(({ draws }) => draws.pose === "give"));
    return isGetter(others[index]!) ? {} : { pose: "rest" };
  });
  // Whoever raises a glass at a meal does so from their seat.
  const all = [doing, ...acts];
  if (all.some(({ pose }) => /^(?:dine|meet)$/.test(pose ?? "")))
    for (const one of all) if (/^(?:toast|bite|clap)$/.test(one.pose ?? "")) one.legs = "meet";
  return acts;
}

/** Whoever is told to sit does all else from their seat. */
const areBusyThere = (acts: readonly Word[]) =>
  acts.some(({ kind, draws }) => kind === "act" && draws.pose) &&
  acts.every(({ draws }) => draws.pose !== "sit");

/** What the second of them has who rides with the first: "骑车送儿子上学". In a car or a boat are all of them. */
export function takenBy({ words, others, own }: Party, doing: Partial<Doing>) {
  const isTaken = ({ text, what }: Word) =>
    /^后[座面]/.test(text) || (/^[带载送驮搭接]/.test(text) && what?.kind === "person");
  if (others.length === 0 || pushIn(words)) return undefined;
  // Whoever waves from behind a car isn't in it.
  const isOut = doing.pose === "drive" && own.slice(1).some(areBusyThere);
  const isIn = doing.pose === "ride" ? words.some(isTaken) : isAboard(doing) && !isOut;
  if (!isIn) return undefined;
  const { holds } = own[1] ? doingOf(own[1], true) : {};
  return holds && holdOf(holds).grip === "back" ? { holds } : {};
}
