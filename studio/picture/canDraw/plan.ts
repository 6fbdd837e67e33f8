import type { Pose } from "../../figures/body";
import { type Age, isMale } from "../../figures/person";
import { poses as ways } from "../../figures/poses";
import { houses } from "../../places/houses";
import { indoors } from "../../places/indoors";
import { shownAt } from "../../places/settings";
import { holdOf } from "../../things/holding";
import { isBig, type ThingName } from "../../things/things";
import type { Word } from "../../words/readWish";
import type { Brief } from "../brief";
import { type Doing, isSeated } from "../doing";
import { peopleOn, type Subject } from "../subject";

/** What else there is wherever a picture has the first of these. */
// biome-ignore format: a short table
const implied: readonly (readonly [string, ...string[]])[] = [
  ["toy 🛶", "toy ⛵", "toy 🚤"], ["boats", "sails"], ["volume", "book"], ["can", "thermos"],
  ["toy 🎂", "candle"], ["sofa", "pillow"], ["toy 🍵", "tea"], ["pouring", "tea", "cup"], ["carton", "toy 📦"], ["basket", "toy 🧺"],
  ["headphones", "toy 🎧"], ["scarf", "kerchief"], ["hardhat", "helmet"], ["fireman", "helmet"], ["armour", "cloak"], ["apron", "shirt"],
  // Behind a window there are trees, above the moon stars, and lanterns in old streets.
  ["window", "tree", "leafy"], ["moon", "stars"], ["galaxy", "stars"], ["mars", "stars"],
  ["alley", "lamps", "street"], ["shopfront", "street"], ["street", "alley", "shopfront", "doorway", "bricks"],
];

/** Everyone has shoes on, and is seen whole where they are told of. */
const shoes = [..."👟👠👞🥾👢"].map((shoe) => `toy ${shoe}`);

/** What is around everybody: the place with its parts, its weather, and what it has anyway. */
function around({ setting, land = [], room, subject, ...rest }: Brief) {
  const isShop = setting === "shopfront" || room === "shop";
  const isBuilt = [setting, ...land].some((name) => name in houses || name in indoors);
  return [
    ...[setting, room, ...land, rest.outside, rest.weather, rest.falls, shownAt(setting)],
    isShop && rest.sells,
    rest.isGlazed && "window",
    rest.hasTable && subject.kind === "thing" && "table",
    // Every house has its doors and walls.
    ...(isBuilt ? ["doorway", "bricks"] : []),
  ];
}

/** The animals that are there by themselves. */
function petsOn(subject: Subject): string[] {
  if (subject.kind === "animal") return [subject.animal, ...(subject.friends ?? [])];
  return subject.kind === "person" && subject.pet ? [subject.pet, ...(subject.friends ?? [])] : [];
}

/** All that a picture will show. */
export function planOf(brief: Brief) {
  const { subject, hung = [] } = brief;
  const isPeopled = subject.kind === "person";
  const doings: Partial<Doing>[] = isPeopled
    ? [subject, ...(subject.acts ?? []), subject.takes ?? {}]
    : [];
  const everyone = [...peopleOn(subject), ...(isPeopled && subject.baby ? [subject.baby] : [])];
  const people = everyone.filter(({ species }) => !species);
  const animals = [...everyone.flatMap(({ species }) => species ?? []), ...petsOn(subject)];
  // Behind what stands on a table one sees no wall.
  const walls = subject.kind === "thing" ? [] : hung;
  const all = [...doings.flatMap(hadIn), ...shownBy(subject), ...walls];
  const poses = new Set<string>(doings.flatMap(posesIn));
  if (isPeopled) {
    if (subject.baby || subject.hugs) poses.add("hug");
    if (subject.isAway) poses.add("away");
    if (subject.dozes || subject.baby) poses.add("sleep");
  }
  const marks = new Set<string>(
    [
      ...[...all, ...around(brief), ...doings.map(({ inside }) => inside)],
      ...everyone.flatMap((one) => [one.costume, one.headwear, one.glasses && "glasses"]),
      ...(isPeopled ? [...shoes, subject.scarf && "scarf"] : []),
      ...(subject.kind === "animal" ? [subject.hat, subject.outfit, subject.on] : []),
      subject.kind === "garment" && subject.costume,
      // Nobody pushes a car alone, and whoever sits has a seat.
      poses.has("push") && "car",
      ...(doings.some(isSeated) ? ["toy 🪑", "toy 🪨"] : []),
    ].flatMap((mark) => mark || []),
  );
  for (const [mark, ...others] of implied)
    if (marks.has(mark)) for (const other of others) marks.add(other);
  // Beside women nobody looks at the hair of men.
  const women = people.filter(({ age }) => !isMale(age));
  const hair = (women.length > 0 ? women : people).map((one) => one.hair);
  return {
    subject,
    people: people.length,
    ages: people.map(({ age }) => age),
    animals,
    marks,
    all,
    poses,
    hair,
  };
}
export type Plan = ReturnType<typeof planOf>;

export const posesIn = ({ pose, legs, isLookingUp, isAside }: Partial<Doing>) =>
  [pose, legs, isLookingUp && "upward", isAside && "aside"].flatMap((own) => own || []);

/** What whoever a word names does on a picture; all that is done there where nobody has an act of their own. */
export function doingsOf(by: Word | undefined, { subject }: Plan): Partial<Doing>[] {
  if (subject.kind !== "person") return [];
  const all = [subject, ...(subject.acts ?? [])];
  const own = by ? (subject.called?.findIndex((names) => names.includes(by)) ?? -1) : -1;
  return subject.acts && all[own] ? [all[own]] : [...all, subject.takes ?? {}];
}

/** Whether somebody rides, drives or swings. */
export const isCarried = ({ poses }: Plan) => /ride|drive|row|rock/.test([...poses].join());

/** Whether people would only stand or sit beside a thing that they are told to be on or in. */
export const isTooLarge = (thing: ThingName | undefined, plan: Plan) =>
  thing !== undefined &&
  plan.people > 0 &&
  isBig(thing) &&
  !/sofa|[🪑🛏🦽🪨]/u.test(thing) &&
  !isCarried(plan);

export const isAnyoneOn = ({ people, animals, all }: Plan) =>
  people + animals.length > 0 || all.some((name) => name.startsWith("beast"));

/** What someone has in their hands, on their back, or rides. */
export function heldIn({ pose, holds, also, near, inside }: Partial<Doing>): ThingName[] {
  const { brings }: Pose = ways[pose ?? "rest"](0);
  // Whoever rows or rides has their hands full.
  const isFree =
    !/^(?:row|ride|drive)$/.test(pose ?? "") || holdOf(holds ?? "sofa").grip === "back";
  return [brings, isFree && holds, also, near === "cabrio" ? "car" : near, inside].flatMap(
    (one) => one || [],
  );
}

/** What someone has, and what lies or stands around them. */
const hadIn = (doing: Partial<Doing>) => [
  ...heldIn({ ...doing, inside: undefined }),
  // There is one at each end of a pole.
  ...(doing.pose === "yoke" && doing.holds ? [doing.holds] : []),
  ...(doing.laid ?? []),
];

/** What there is that nobody has. */
function shownBy(subject: Subject): ThingName[] {
  if (subject.kind === "thing") return [subject.thing, ...(subject.others ?? [])];
  if (subject.kind === "person")
    return [subject.perched ?? [], subject.flying ?? [], subject.fetched ?? []].flat();
  if (subject.kind !== "animal") return [];
  const { beside = [], under, on = "" } = subject;
  return [beside, seats[on] ?? [], under ?? []].flat();
}
const seats: Record<string, ThingName> = { sofa: "sofa", bench: "toy 🪑", rock: "toy 🪨" };

/** Children and grandparents are told from others at once. */
export const stageOf = (age?: Age) =>
  /grand/.test(age ?? "") ? "old" : /boy|girl/.test(age ?? "") ? "young" : "grown";
