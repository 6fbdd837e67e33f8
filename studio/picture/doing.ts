import type { Pose } from "../figures/body";
import type { Person } from "../figures/person";
import { type PoseName, poses } from "../figures/poses";
import type { Random } from "../renderer/random";
import { type Grip, holdOf } from "../things/holding";
import { isBig, isVehicle, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { drawn } from "../words/seen";

/** What someone does, and what they have for it. */
export interface Doing {
  pose: PoseName;
  /** They do it sitting, or on the way. */
  legs?: Legs;
  holds?: ThingName;
  /** In their other hand. */
  also?: ThingName;
  /** Too large to be held: it stands there, or carries them. */
  near?: ThingName;
  /** What else there is: on a table before them, on the ground, or further off. */
  laid?: readonly ThingName[];
}

/** What people do with a thing that has a use of its own. */
// biome-ignore format: a short table
const habits: Partial<Record<ThingName, PoseName>> = {
  laptop: "type", rod: "fish", "toy 🥁": "drum", "toy 🪁": "wave", "toy 🎈": "wave",
  "toy 🥂": "toast", "toy 🏆": "toast", "toy 🎤": "sing", "toy 🔭": "shoot", "toy 🛹": "board",
};

/** Who does this has their hands free for something else. */
const legs = ["rock", "sit", "squat", "run", "walk"] as const;
export type Legs = (typeof legs)[number];

/** How someone is who only has a thing. */
// biome-ignore format: a short table
const postures: Record<Grip, PoseName> = {
  fist: "show", both: "carry", table: "carry", hang: "dangle", long: "sweep", strap: "strum",
  chin: "fiddle", mouth: "blow", open: "read", oar: "row", back: "wear", blade: "guard",
  rod: "fish", rope: "skip", push: "push", foot: "kick", keys: "play",
};

/** Someone may do this and something else that says more. */
const vague = /^(?:lie|walk|show|bite|chat|speak|sing|aside|lowered)$/;

/** What words tell of one person, or of all who are there. */
export function doingOf(words: readonly Word[], isAlone: boolean): Partial<Doing> {
  const told = words.flatMap(({ draws: { pose } }) => pose ?? []);
  const isOnSofa = words.some(
    ({ draws: { thing }, isBeside }) => thing === "sofa" && !isBeside && !told.includes("walk"),
  );
  const below = isOnSofa ? "sit" : legs.find((name) => told.includes(name));
  const others = told.filter((pose) => pose !== below);
  const act =
    others.find((pose) => !vague.test(pose)) ?? others.find((pose) => pose === "bite") ?? others[0];
  const things = thingsIn(words, below === "sit");
  const near = things.find(({ thing }) => isBig(thing))?.thing;
  const isAboard = words.some(
    ({ text, part, what, isBeside, draws: { thing } }) =>
      (part === "where" && thing === near && !isBeside) || isDriven(text, what),
  );
  const ride = near && rideOn(near, act, isAboard);
  const first = isBusy(ride ?? act) ? undefined : things.find(canHold)?.thing;
  const holds = first ?? (act === "bite" ? "toy 🍚" : undefined);
  const pose = ride ?? poseWith(act, holds, isAlone, words) ?? below;
  const seen = new Map(things.map(({ thing, count }) => [thing, count]));
  const rest = [...seen].flatMap(([thing, count]) =>
    Array.from({ length: thing === near || thing === holds ? count - 1 : count }, () => thing),
  );
  // Whoever walks or runs has no table for it.
  const isOnTheWay = below === "walk" || below === "run" || rest.length === 1;
  const isFree = isOnTheWay && pose && !isTwoHanded(pose);
  const also = isFree ? rest.find((thing) => /fist|hang/.test(holdOf(thing).grip)) : undefined;
  const laid = rest.filter((thing) => thing !== also);
  return {
    ...(pose && { pose }),
    ...(below && below !== pose && { legs: below }),
    ...(holds && { holds }),
    ...(also && { also }),
    ...(near && { near: ride === "drive" && near === "car" ? "cabrio" : near }),
    ...(laid.length > 0 && { laid: laid.slice(0, 3) }),
  };
}

/** "开" is said of flowers too. */
export const isDriven = (act: string, what?: Word) =>
  /^开着?$/.test(act) && what?.draws.thing !== undefined && isVehicle(what.draws.thing);

/** Whoever rides sits on it, whoever drives in it. */
function rideOn(near: ThingName, act: PoseName | undefined, isAboard: boolean) {
  if (
    act !== "ride" &&
    act !== "drive" &&
    act !== "row" &&
    !(isAboard && (isVehicle(near) || near === "toy 🦽"))
  )
    return;
  if (near === "toy 🦽") return "roll";
  if (/[⛵🛶🚤]/u.test(near)) return "row";
  if (/^beast|[🚲🏍🛵🛴🚀]/u.test(near)) return "ride";
  // A bus or a plane would hide whoever is in it.
  return /^car|[🚜🛺]/u.test(near) ? "drive" : undefined;
}

/** The same act looks different with a bowl than with an apple. */
function poseWith(
  act: PoseName | undefined,
  holds: ThingName | undefined,
  isAlone: boolean,
  words: readonly Word[],
): PoseName | undefined {
  // There is nothing that carries them.
  if (/^(?:ride|drive|row)$/.test(act ?? "")) return undefined;
  const grip = holds && holdOf(holds).grip;
  if (act === "bite") return grip === "table" ? "dine" : "bite";
  if (act === "chat" && isAlone) return holds ? "show" : "speak";
  if (act === "speak" && !isAlone) return "chat";
  if (act === "chat" && /cafe|restaurant|kitchen/.test(drawn(words, "room") ?? "")) return "meet";
  if (act && act !== "show" && !(act === "hug" && holds)) return act;
  const usual = holds && habits[holds];
  if (usual) return usual;
  return grip ? postures[grip] : act;
}

const isTwoHanded = (name: PoseName) =>
  !/^(?:show|dangle|call|bite|selfie|sing|wave|toast)$/.test(name);

/** Whoever does this has no hand free. */
const isBusy = (name: PoseName | undefined) =>
  name !== undefined && /^(?:stretch|embrace|kiss|join|ride|drive|play|pray|swim|surf)$/.test(name);

/** A phone or camera that someone uses is in their hand, whatever else there is. */
const isInUse = ({ kind, draws }: Word) => kind === "act" && draws.thing !== undefined;
/** Tools of a trade make room for what is named beside them. */
const orderOf = (word: Word) =>
  word.kind === "person" || word.draws.pose === "sing" ? 1 : isInUse(word) ? -1 : 0;

interface Named {
  thing: ThingName;
  /** It is where they are, and not with them. */
  isThere: boolean;
  count: number;
}

const canHold = ({ thing, isThere }: Named) => !isThere && !isBig(thing) && !/[🔥🧱]/u.test(thing);

function thingsIn(words: readonly Word[], sits: boolean): Named[] {
  const isPhoned = words.some(({ kind, draws }) => kind === "thing" && draws.thing === "phone");
  return (
    words
      // Whoever takes pictures with a phone needs no other one, and no camera.
      .filter((word) => !(isPhoned && /phone|[📷]/u.test(word.draws.thing ?? "") && isInUse(word)))
      .toSorted((one, other) => orderOf(one) - orderOf(other))
      .flatMap((word) => {
        // Who sells flowers has some.
        const isBunch =
          /花$/.test(word.text) && words.some(({ what, draws }) => what === word && !draws.isPlain);
        const { thing = isBunch ? "bouquet" : undefined } = word.draws;
        // Whoever sits has a seat, and what is worn isn't held.
        return thing && !/[🎧👟👠🥾]/u.test(thing) && !(sits && thing === "toy 🪑")
          ? [{ thing, isThere: word.kind === "place", count: Math.min(3, word.count) }]
          : [];
      })
  );
}

/** Whether all of someone has to be seen to tell what they do. */
export function isSeenWhole(name: PoseName): boolean {
  const { on, at, brings, grip, feet }: Pose = poses[name](0);
  return (
    Boolean(on || at || brings || /long|rope|foot|rod|push/.test(grip ?? "")) ||
    name === "join" ||
    feet.some(([x, y, z]) => x > 1.2 || y > 0.4 || Math.abs(z) > 1)
  );
}

/** How someone could stand who does nothing, has nothing and nobody beside them. */
export function idle({ age, costume }: Person, isWhole: boolean, random: Random): PoseName {
  if (/hanfu|fairy/.test(costume))
    return random.pick(isWhole ? ["clasp", "wave", "show"] : ["rest", "clasp"]);
  if (isWhole) return random.pick(["walk", "hip", "wave"]);
  return random.pick(age === "man" ? ["crossed", "hip"] : ["hip", "wave", "think"]);
}
