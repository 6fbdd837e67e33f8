import type { Pose } from "../figures/body";
import type { Age } from "../figures/person";
import { type PoseName, poses as ways } from "../figures/poses";
import { shownAt } from "../places/settings";
import type { ThingName } from "../things/things";
import type { Brief } from "./brief";
import type { Doing } from "./doing";

/** All that a picture will show. */
export function planOf({
  subject,
  setting,
  land = [],
  room,
  isGlazed,
  hung = [],
  pond = [],
  outside,
}: Brief) {
  const things = new Set<ThingName>(),
    all: ThingName[] = [],
    aside = new Set<ThingName>(),
    poses = new Set<PoseName | undefined>(),
    animals: string[] = [],
    worn = new Set<string | undefined | true>();
  const add = ({ pose, holds, also, near, laid = [], legs, inside }: Partial<Doing>) => {
    const { brings }: Pose = ways[pose ?? "rest"](0);
    for (const thing of [brings, holds, also, near === "cabrio" ? "car" : near, ...laid])
      if (thing) all.push(thing);
    for (const thing of laid) if (thing !== holds && thing !== also) aside.add(thing);
    if (inside) things.add(inside);
    // Nobody pushes a car alone.
    if (pose === "push") things.add("car");
    for (const thing of all) things.add(thing);
    // A boat is a boat, with a sail or an oar.
    if (things.has("toy 🛶")) for (const boat of ["toy ⛵", "toy 🚤"] as const) things.add(boat);
    // Nobody rides on nothing.
    for (const name of [pose === "ride" && !near ? undefined : pose, legs]) poses.add(name);
  };
  let people = 0;
  if (subject.kind === "person") {
    const {
      person,
      beside = [],
      baby,
      pet,
      friends = [],
      acts = [],
      takes = {},
      hugs,
      dozes,
      isAway,
      perched = [],
      flying = [],
      fetched,
    } = subject;
    for (const doing of [subject, ...acts, takes]) add(doing);
    all.push(...perched, ...flying, ...(fetched ? [fetched] : []));
    for (const one of [person, ...beside, ...(baby ? [baby] : [])]) {
      if (one.species) animals.push(one.species);
      else people++;
      for (const piece of [one.costume, one.headwear, one.glasses]) worn.add(piece);
    }
    if (worn.has("headphones")) things.add("toy 🎧");
    if (worn.has("hardhat") || worn.has("fireman")) worn.add("helmet");
    if (pet) animals.push(pet, ...friends);
    if (baby || hugs) poses.add("hug");
    if (isAway) poses.add("away");
    if (dozes || baby) poses.add("sleep");
  }
  if (subject.kind === "animal") {
    const { animal, friends = [], beside = [], hat, outfit, lies, sleeps, on, under } = subject;
    animals.push(animal, ...friends);
    all.push(...beside, ...(on === "sofa" ? [on] : []), ...(under ? [under] : []));
    for (const piece of [hat, outfit]) worn.add(piece);
    if (lies || sleeps) poses.add("sleep");
    if (subject.holds === "mouth") poses.add("bite");
  }
  if (subject.kind === "thing")
    all.push(subject.thing, ...(subject.others ?? []), ...(subject.around ?? []));
  all.push(...hung, ...pond);
  for (const thing of all) things.add(thing);
  if (things.has("volume")) things.add("book");
  if (things.has("can")) things.add("thermos");
  if (things.has("toy 🎂")) things.add("candle");
  if (things.has("toy 🍵")) things.add("tea");
  // Animals sit in them.
  if (things.has("carton")) things.add("toy 📦");
  if (things.has("basket")) things.add("toy 🧺");
  if (subject.kind === "garment") worn.add(subject.costume);
  const places = new Set<string | undefined>([setting, room, ...land]);
  if (worn.has("armour")) worn.add("cloak");
  if (worn.has("scarf")) things.add("kerchief");
  if (isGlazed) places.add("window");
  // Behind a window there are trees, unless something else grows there.
  if (isGlazed || room === "window") for (const name of ["tree", "leafy"]) places.add(name);
  if (outside) places.add(outside);
  if (subject.kind === "animal" && subject.on) places.add(subject.on);
  // Words for boats tell of sails too.
  if (places.has("boats")) places.add("sails");
  const shown = shownAt(setting);
  if (shown) things.add(shown);
  const ages =
    people > 0 &&
    animals.length === 0 &&
    subject.kind === "person" &&
    [subject.person, ...(subject.beside ?? []), ...(subject.baby ? [subject.baby] : [])].map(
      ({ age }) => stageOf(age),
    );
  return { subject, people, ages, animals, things, all, aside, poses, worn, places };
}
export type Plan = ReturnType<typeof planOf>;

/** Children and grandparents are told from others at once. */
export const stageOf = (age?: Age) =>
  /grand/.test(age ?? "") ? "old" : /boy|girl/.test(age ?? "") ? "young" : "grown";
