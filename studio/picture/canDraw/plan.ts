import type { Pose } from "../../figures/body";
import { type Age, isMale } from "../../figures/person";
import { poses as ways } from "../../figures/poses";
import { shownAt } from "../../places/settings";
import type { ThingName } from "../../things/things";
import type { Brief } from "../brief";
import type { Doing } from "../doing";
import type { Subject } from "../subject";

/** What else a picture has that shows the first of these. */
const implied: readonly (readonly [ThingName, ...ThingName[]])[] = [
  // A boat is a boat, with a sail or an oar.
  ["toy 🛶", "toy ⛵", "toy 🚤"],
  ["volume", "book"],
  ["can", "thermos"],
  ["toy 🎂", "candle"],
  ["toy 🍵", "tea"],
  // Animals sit in them.
  ["carton", "toy 📦"],
  ["basket", "toy 🧺"],
];

/** All that a picture will show. */
export function planOf({ subject, setting, land = [], room, hung = [], ...rest }: Brief) {
  const isPeopled = subject.kind === "person";
  const doings: Partial<Doing>[] = isPeopled
    ? [subject, ...(subject.acts ?? []), subject.takes ?? {}]
    : [];
  const all = [...doings.flatMap(hadIn), ...shownBy(subject), ...hung];
  const aside = new Set(
    doings.flatMap(({ holds, also, laid = [] }) =>
      laid.filter((thing) => thing !== holds && thing !== also),
    ),
  );
  const everyone = isPeopled
    ? [subject.person, ...(subject.beside ?? []), ...(subject.baby ? [subject.baby] : [])]
    : [];
  const people = everyone.filter(({ species }) => !species).length;
  const animals: string[] = everyone.flatMap(({ species }) => species ?? []);
  const worn = new Set<string | undefined | true>(
    everyone.flatMap(({ costume, headwear, glasses }) => [costume, headwear, glasses]),
  );
  // Beside women nobody looks at the hair of men.
  const heads = everyone.filter(({ species }) => !species);
  const women = heads.filter(({ age }) => !isMale(age));
  const hair = (women.length > 0 ? women : heads).map((one) => one.hair);
  const places = new Set<string | undefined>([setting, room, ...land, rest.outside]);
  const poses = new Set(doings.flatMap(({ pose, legs }) => [pose, legs]));
  if (isPeopled) {
    if (subject.pet) animals.push(subject.pet, ...(subject.friends ?? []));
    if (subject.baby || subject.hugs) poses.add("hug");
    if (subject.isAway) poses.add("away");
    if (subject.dozes || subject.baby) poses.add("sleep");
  }
  if (subject.kind === "animal") {
    animals.push(subject.animal, ...(subject.friends ?? []));
    worn.add(subject.hat).add(subject.outfit);
    places.add(subject.on);
    if (subject.lies || subject.sleeps) poses.add("sleep");
    if (subject.holds === "mouth") poses.add("bite");
  }
  if (subject.kind === "garment") worn.add(subject.costume);
  if (worn.has("hardhat") || worn.has("fireman")) worn.add("helmet");
  if (worn.has("armour")) worn.add("cloak");
  const things = new Set([...all, ...doings.flatMap(({ inside }) => inside ?? [])]);
  // Nobody pushes a car alone.
  if (doings.some(({ pose }) => pose === "push")) things.add("car");
  if (worn.has("headphones")) things.add("toy 🎧");
  if (worn.has("scarf")) things.add("kerchief");
  for (const [thing, ...others] of implied)
    if (things.has(thing)) for (const other of others) things.add(other);
  const isShop = setting === "shopfront" || room === "shop";
  for (const shown of [shownAt(setting), isShop && rest.sells]) if (shown) things.add(shown);
  if (rest.hasTable && subject.kind === "thing") places.add("table");
  if (rest.isGlazed) places.add("window");
  // Behind a window there are trees, unless something else grows there.
  if (rest.isGlazed || room === "window") places.add("tree").add("leafy");
  // Words for boats tell of sails too.
  if (places.has("boats")) places.add("sails");
  const ages = people > 0 && animals.length === 0 && everyone.map(({ age }) => age);
  return { subject, people, ages, animals, things, all, aside, poses, worn, hair, places };
}
export type Plan = ReturnType<typeof planOf>;

/** Whether somebody rides, drives or swings. */
export const isCarried = ({ poses }: Plan) => /ride|drive|row|rock/.test([...poses].join());

export const isAnyoneOn = ({ people, animals, all }: Plan) =>
  people + animals.length > 0 || all.some((name) => name.startsWith("beast"));

/** What someone has in their hands and around them. */
export function hadIn({ pose, holds, also, near, laid = [] }: Partial<Doing>): ThingName[] {
  const { brings }: Pose = ways[pose ?? "rest"](0);
  const own = [brings, holds, also, near === "cabrio" ? "car" : near, ...laid];
  return own.flatMap((thing) => thing ?? []);
}

/** What there is that nobody has. */
function shownBy(subject: Subject): ThingName[] {
  if (subject.kind === "thing") return [subject.thing, ...(subject.others ?? [])];
  if (subject.kind === "person")
    return [subject.perched ?? [], subject.flying ?? [], subject.fetched ?? []].flat();
  if (subject.kind !== "animal") return [];
  const { beside = [], under, on = "" } = subject;
  return [beside, seats[on] ?? [], under ?? []].flat();
}
const seats: Record<string, ThingName> = { sofa: "sofa", bench: "toy 🪑" };

/** Children and grandparents are told from others at once. */
export const stageOf = (age?: Age) =>
  /grand/.test(age ?? "") ? "old" : /boy|girl/.test(age ?? "") ? "young" : "grown";
