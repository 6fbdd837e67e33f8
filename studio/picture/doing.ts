import type { Pose } from "../figures/body";
import type { Person } from "../figures/person";
import { type PoseName, poses } from "../figures/poses";
import type { Random } from "../renderer/random";
import { holdOf } from "../things/holding";
import { isBig, isVehicle, type ThingName } from "../things/things";
import type { Word } from "../words/readWish";
import { actIn, type Legs } from "./doing/actIn";
import { type Belonging, belongingsIn, canHold, heavy, isBrought } from "./doing/belongings";
import { carryingIn, openIn, rideOn } from "./doing/carrying";
import { poseWith, vague } from "./doing/poseWith";
import { isAt } from "./spots";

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
  /** It is told to be at their feet or beside them. */
  isLow?: boolean;
  /** They are seen from the side. */
  isAside?: boolean;
  /** What they are told to look at. */
  sees?: ThingName | "pet";
  /** Whatever they do, they look up. */
  isLookingUp?: boolean;
  /** What the basket in their hands is full of. */
  inside?: ThingName;
}

/** Nobody pushes a car alone, and over the edge of an open boat one sees no hands. */
const afoot: Partial<Record<ThingName, ThingName>> = { car: "toy 🛵", "toy 🛶": "toy ⛵" };
const pushedAs = (name: ThingName) =>
  afoot[name] ?? (holdOf(name).grip === "push" ? name : "toy 🛒");

/** What words tell of one person, or of all who are there. */
export function doingOf(words: readonly Word[], isAlone: boolean): Partial<Doing> {
  const pushed = words.find(({ text }) => text.startsWith("推"))?.what?.draws.thing;
  if (pushed && (isVehicle(pushed) || (isAlone && holdOf(pushed).grip === "push")))
    return { pose: "push", holds: pushedAs(pushed) };
  const { act, below: told } = actIn(words);
  // Whoever lies on somebody's back is carried, and nobody queues alone.
  const isNone = told === "lie" ? carryingIn(words) : told === "queue" && isAlone;
  const below = isNone ? undefined : told;
  const things = belongingsIn(words, below === "sit");
  // Whoever rides drives the sheep before them.
  const mount = words.find(({ draws }) => draws.pose === "ride");
  const ridden = mount?.draws.thing ?? mount?.what?.draws.thing;
  const near =
    ridden ?? things.find(({ thing }) => isBig(thing) && !isBrought(thing, words))?.thing;
  const ride = near && rideOn(near, ridden ? "ride" : act, words);
  // What is too large for one takes two.
  if (act === "carry" && near && !ride)
    return isAlone ? {} : { pose: "haul", near, ...(below === "walk" && { legs: below }) };
  const free = things.filter((one) => canHold(one, act ?? below, words));
  // Whoever pushes a pram has no hand free for a bag, and nobody needs one for a necklace.
  const first = isBusy(ride ?? act)
    ? free.find(({ thing }) => /neck|back/.test(holdOf(thing).grip))
    : (free.find(({ thing }) => thing === pushed) ?? free[0]);
  const shade = free.find(({ thing }) => thing === "umbrella");
  const taken = inUse(act, things, words) ?? (shade ?? first)?.thing ?? mealIn(act, words);
  // Nobody reads the books in their arms.
  const holds = taken === "book" && act === "hug" ? "volume" : taken;
  const inside = things.find(({ thing }) => thing === holds)?.inside;
  // Whoever is in a boat may do anything there but stand.
  const isAfloat = ride === "row" && act !== undefined && !vague.test(act) && !/row|push/.test(act);
  const pose =
    near === "piano" && below === "sit"
      ? "play"
      : ((isAfloat ? act : ride) ?? poseWith(act, holds, isAlone, words) ?? below);
  // Nobody lies before an easel, or queues at a table.
  const isElsewhere = /lie|queue/.test(below ?? "") && pose !== undefined && isBound(pose);
  const own = below === pose || isElsewhere ? undefined : below;
  const legs = isUpright({ pose, legs: below, near }, words) ? "rest" : isAfloat ? "row" : own;
  const counts = new Map(things.map(({ thing, count }) => [thing, count]));
  const rest = [...counts].flatMap(([thing, count]) => {
    // At both ends of a pole there is as much.
    const used = thing === taken && act === "yoke" ? count : 1;
    return Array<ThingName>(thing === near || thing === taken ? count - used : count).fill(thing);
  });
  const also = secondOf(rest, things, { pose, holds }, below);
  const [sees] = words.flatMap((word) => seenBy(word) ?? []);
  const laid = laidBy({ holds, also, near: ride && near }, rest);
  return {
    ...(pose && { pose }),
    ...(legs && { legs }),
    ...(holds && { holds }),
    ...(inside && { inside }),
    ...(also && { also }),
    ...(near && { near: openIn(ride, near) }),
    ...(sees && { sees }),
    ...((words.some(isAside) || sees?.startsWith("beast")) && { isLow: true }),
    ...(words.some(({ draws }) => draws.pose === "upward") && { isLookingUp: true }),
    ...(laid.length > 0 && { laid: laid.slice(0, ride && !words.some(isWithRider) ? 1 : 4) }),
  };
}

/** What an act is to look at. */
function seenBy({ text, what }: Word): Doing["sees"] {
  if (!/^(?:看|望|瞧|盯|观|欣?赏)/.test(text)) return undefined;
  return what?.draws.animal ? "pet" : what?.draws.thing;
}

/** Whether someone stands who would sit otherwise; a boat is moved with a pole by whoever stands in it. */
function isUpright({ pose, legs, near }: Partial<Doing>, words: readonly Word[]): boolean {
  const says = (sign: string) => words.some(({ text }) => text.startsWith(sign));
  if (!pose || legs || near) return pose === "row" && says("撑");
  return (poses[pose](0) as Pose).on === "seat" && says("站");
}

/** What hangs around their neck or on their back, or what their other hand has. */
function secondOf(
  rest: readonly ThingName[],
  things: readonly Belonging[],
  { pose, holds }: Partial<Doing>,
  below: Legs | undefined,
): ThingName | undefined {
  const worn = rest.find((name) => name !== holds && /neck|back/.test(holdOf(name).grip));
  // Whoever walks or runs has no table for it.
  const isOnTheWay = below === "walk" || below === "run" || rest.length === 1;
  if (worn || !isOnTheWay || !pose || !oneHanded.test(pose)) return worn;
  const isThere = (name: ThingName) => things.some((one) => one.isThere && one.thing === name);
  return rest.find(
    (name) => !heavy.test(name) && /fist|hang|drag/.test(holdOf(name).grip) && !isThere(name),
  );
}

/** Whoever has the first needs no other of the second: tea comes from one pot, and what people buy is in a cart. */
const spares: readonly (readonly [RegExp, RegExp])[] = [
  [/./, /^toy 🎤$/u],
  [/^toy 🎂$/u, /^candle$/],
  [/^toy 🛒$/u, /./],
  [/^pouring$/, /^tea$/],
  [/^buns$/, /^soup$/],
  [/^can$/, /^thermos$/],
];

/** What lies or stands around them; nobody rides two bicycles. */
function laidBy({ holds, also, near }: Partial<Doing>, rest: readonly ThingName[]) {
  const isSpare = (thing: ThingName) =>
    thing === also ||
    thing === near ||
    spares.some(([own, other]) => own.test(holds ?? "") && other.test(thing));
  return oneOfEach(rest.filter((thing) => !isSpare(thing)));
}

const isBound = (name: PoseName) => {
  const { at, brings }: Pose = poses[name](0);
  return (at ?? brings) !== undefined;
};

const oneHanded = /^(?:show|lips|dangle|call|bite|selfie|sing|wave|toast|lead|join)$/;

/** Who cooks has a pan, and what is fried lies beside it; who leads an animal has it on a leash. */
function inUse(act: PoseName | undefined, things: readonly Belonging[], words: readonly Word[]) {
  if (act === "join" && words.some(({ what }) => what?.kind === "animal")) return "leash";
  if (act === "selfie") return things.find(({ thing }) => thing === "phone")?.thing;
  if (act === "sweep") return things.find(({ thing }) => holdOf(thing).grip === "long")?.thing;
  if (act !== "cook") return undefined;
  // What is steamed has its own basket.
  const pan =
    things.find(({ thing }) => thing === "buns")?.thing ??
    things.find(({ thing }) => /^(?:wok|fryer|friedEgg|soup|grill|oven)$/.test(thing))?.thing;
  const does = (sign: string) => words.some(({ text }) => text.startsWith(sign));
  return pan ?? (does("烤") ? "grill" : does("炸") ? "fryer" : "wok");
}

/** Nobody eats or drinks nothing. */
function mealIn(act: PoseName | undefined, words: readonly Word[]): ThingName | undefined {
  if (act !== "bite" || words.some(({ text }) => /^[闻嗅]/.test(text))) return undefined;
  return words.some(({ text }) => /^[喝饮品]/.test(text)) ? "toy 🥤" : "toy 🍚";
}

/** Whoever does this has no hand free. */
const isBusy = (name: PoseName | undefined) =>
  name !== undefined &&
  /^(?:picnic|stretch|muffle|salute|embrace|kiss|join|ride|drive|play|pray|swim|surf)$/.test(name);

/** One of each comes before more of them. */
export const oneOfEach = <Name>(all: readonly Name[]) => [
  ...new Set(all),
  ...all.filter((name, index) => all.indexOf(name) < index),
];

/** In the basket of a bicycle, or an animal beside it. */
const isWithRider = (word: Word) => isAt("basket")(word) || word.draws.thing?.startsWith("beast");

const isAside = ({ spot = "", draws }: Word) =>
  draws.thing && /(?:[旁边]|地[上下]|脚下)$/.test(spot);

/** Whether there is room for others in what carries them. */
export const isAboard = ({ pose, legs }: Partial<Doing>) => /drive|row/.test(`${pose} ${legs}`);

export const isSeated = ({ pose = "rest", legs }: Partial<Doing>) =>
  /^(?:sit|meditate|lounge)$/.test(legs ?? "") ||
  /seat|ground|rug/.test((poses[pose](0) as Pose).on ?? "");

/** Whether all of someone has to be seen to tell what they do. */
export function isSeenWhole(name: PoseName): boolean {
  const { on, at, brings, grip, feet }: Pose = poses[name](0);
  return (
    Boolean(
      on || at === "table" || brings || /long|rope|foot|rod|push|drag|ground|yoke/.test(grip ?? ""),
    ) ||
    /^(?:join|dance|squat|tie|chop)$/.test(name) ||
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
