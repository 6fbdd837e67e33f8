import { type Build, type Care, handOf, type Pose, same, seatOf } from "../../figures/body";
import { buildOf, isChild, type Person } from "../../figures/person";
import { poses } from "../../figures/poses";
import { add, here, moved, type Vec, within } from "../../renderer/space";
import { holdOf } from "../../things/holding";
import { great, type ThingName } from "../../things/things";
import type { Member, Sitting } from "../arrangement";
import { type Doing, isAboard } from "../doing";
import type { Figure } from "../subject";
import { besideThem, halfOf, isAtEnd, isAtTable, isOnBench, isUnderOne } from "./beside";
import { poseOf, SHADE } from "./poseOf";

/** How far the head of a child is below that of whoever does their hair. */
const HAIR = 3.1;
/** How far up the back of a dinosaur is. */
const HIGH = 4.5;
/** Where the other hand holds something. */
const SECOND: Vec = [0.12, 0.52, 0.5];
/** The same for what is above them. */
const ABOVE: Vec = [0.3, 0.2, 0.5];
export const isAloft = (thing: ThingName) => /^umbrella|[🪁🎈]/u.test(thing);

const gripOf = (thing?: ThingName) => thing && holdOf(thing).grip;

/** What everyone has: a drink where they drink, and a bicycle of their own. */
function sharedIn(figure: Figure, isSmall: boolean): Partial<Doing> {
  const { pose, holds, also, near } = figure;
  const { isShared, isMet, on }: Pose = poses[pose](0);
  // Who fight have a sword each, and two have one umbrella.
  if (pose === "lunge") return { holds };
  if (isUnderOne(figure) || (holds === "umbrella" && isSmall)) return on !== "seat" ? { near } : {};
  // Of two who hold hands one carries the bag, or the basket on their back.
  const [own, other] = pose === "join" ? [holds === "pannier" ? undefined : holds] : [holds, also];
  return isShared && !isMet ? { holds: own, also: other, ...(on !== "seat" && { near }) } : {};
}

/** Whoever is cared for has the necklace, the pen or the tea then. */
const isTheirs = ({ does }: Care, thing?: ThingName) =>
  /write|meet/.test(does ?? "") || gripOf(thing) === "neck";

/** What the first of them has to do. */
function firstDoing(figure: Figure, own: Pose): Partial<Doing> {
  const { pose, holds, beside = [] } = figure;
  // "给女朋友戴项链": she has it then.
  if (own.tends && isTheirs(own.tends, holds)) return {};
  // Of a child and a grown-up who hold hands, the child has the satchel.
  const isChilds = pose === "join" && holds === "toy 🎒" && beside.some(({ age }) => isChild(age));
  if (isChilds) return { ...figure, holds: undefined };
  // What they have is in the hand that is free.
  const isFree =
    pose === "join" && holds !== undefined && /fist|hang|drag/.test(gripOf(holds) ?? "");
  return isFree ? { ...figure, holds: undefined, also: holds } : figure;
}

/** What several are doing together, and where they are for it. */
interface Gathering {
  figure: Figure;
  /** How the first of them is. */
  own: Pose;
  turn: number;
  sitting: Sitting;
}

interface Part {
  doing: Partial<Doing>;
  usual: Pose;
}

/** What somebody else does: what they are told to, the same as the first, or nothing. */
function companion(index: number, { figure, own, turn }: Gathering): Part {
  const told = figure.acts?.[index - 1];
  const isSmall = isChild(figure.beside?.[index - 1]?.age ?? "man") && !isChild(figure.person.age);
  // Two embrace, and others look on.
  if (own.isMet && index > 1 && !figure.acts) return { doing: {}, usual: poses.rest(-0.6) };
  if (figure.pose === "bathe") return { doing: {}, usual: poses.meditate(0) };
  if (figure.takes) return { doing: figure.takes, usual: isAboard(figure) ? carried(own) : own };
  // Whoever pushes somebody looks where they go.
  if (told?.pose === "shove")
    return { doing: told, usual: { ...poses.shove(0), facing: -Math.abs(own.facing ?? 0) } };
  // Whoever is at a sofa sits on it.
  const legs = told?.legs ?? (figure.near === "sofa" && own.on === "seat" ? "sit" : undefined);
  const usual =
    told?.pose && poseOf({ ...told, pose: told.pose, legs, near: told.near ?? figure.near }, turn);
  const isFree = !usual || told?.pose === "rest" || usual.at || usual.on;
  if (own.tends && (index === 1 || own.tends.does === "rest") && isFree) {
    const { does = "sit" } = own.tends;
    const doing = isTheirs(own.tends, figure.holds) ? { holds: figure.holds } : {};
    return { doing, usual: { ...poses[does](0), facing: own.tends.turn } };
  }
  return { doing: told ?? sharedIn(figure, isSmall), usual: usual || alike(figure, own) };
}

/** In the same car or boat, with nothing to do. */
const carried = (own: Pose): Pose => ({
  ...own,
  hips: poses.row(0).hips,
  hands: poses.sit(0).hands,
  // Legs would come through the bonnet of a car.
  feet: own.on === "deck" ? own.feet : same([0.2, 1, 4.6]),
  on: "deck",
  grip: undefined,
  tool: undefined,
});

function alike({ pose, acts }: Figure, own: Pose): Pose {
  if (own.isShared && !acts) return own;
  // Whoever is read to doesn't read, but sits there too.
  if (acts && own.on === "seat" && !own.at) return poses.sit(0);
  // Others run for the ball, or jump for it.
  if (pose === "kick") return poses.run(1);
  if (pose === "dunk") return { ...own, grip: undefined, brings: undefined };
  // Whoever is given something holds out their hands.
  return pose === "give"
    ? { ...own, hands: same([-0.02, 0.5, 0.52]), grip: undefined }
    : poses.rest(own.isMet ? -0.6 : 0.6);
}

/** How far one of them is turned to the others. */
function facingOf(index: number, { doing, usual }: Part, { figure, own, sitting }: Gathering) {
  const { facing } = usual;
  if (own.tends) return facing;
  if (sitting) return sitting === "around" && (index === 0 || isAtEnd(index, figure)) ? 1 : 0;
  // Whoever only looks on is turned to those who do something.
  const isIdle = doing.pose === "rest" ? !usual.on : !doing.pose;
  if (figure.acts && isIdle) return index > 0 ? -0.8 : 0.8;
  if (figure.pose === "tug" && index >= halfOf(figure)) return -(facing ?? 0);
  if (!figure.acts || !facing || figure.pose === "give" || doing.pose === "shove") return facing;
  // Whoever kneels or gives something does so before the others, and who works has room for it.
  const isToward = /^(?:kneel|give|feed)$/.test(doing.pose ?? "");
  return Math.abs(facing) * (index > 0 === isToward ? -1 : 1);
}

/** A pose for the limbs of somebody: those of children are short, and long clothes leave no room for large steps. */
function fitted(
  { age, costume }: Person,
  { soleY }: Build,
  { doing, usual }: Part,
  isOwn: boolean,
) {
  const isSmall = isChild(age);
  const [x, low, z] = usual.hips.move;
  const hips = { ...usual.hips, move: [x, low > 2 ? (soleY * low) / 9.9 : low, z] } as const;
  const isBound = /hanfu|fairy|qipao|gown|robe|sarong/.test(costume);
  // Those who walk or run together all take the steps of the first.
  const isFree = !usual.on && !usual.at && (isOwn || !usual.isShared);
  const isSitting = /seat|swing/.test(usual.on ?? "");
  const stride = isSmall && isSitting ? 0.7 : (isSmall || isBound) && isFree ? 0.6 : 1;
  const [back, ahead] = usual.feet.map(
    ([side, y, ahead]): Vec => [side, y * stride, ahead * stride],
  );
  const { also } = doing;
  const [left, right] = usual.hands;
  const isInHand = also !== undefined && gripOf(also) !== "neck";
  // The heads of children are as broad as their shoulders, and behind no stick.
  const isBroad = isSmall && doing.holds === "umbrella" && right === SHADE;
  const hands = [
    isInHand ? (isAloft(also) ? ABOVE : SECOND) : left,
    isBroad ? add(right, [0.4, 0, 0]) : right,
  ] as const;
  return { ...usual, hips, feet: [back!, ahead!] as const, hands };
}

/** How far somebody is moved down, so that their hands or heads are where the others have them. */
function liftOf(one: Person, index: number, pose: Pose, { figure, own, sitting }: Gathering) {
  const { person, near } = figure;
  const [build, first] = [buildOf(one), buildOf(person)];
  const floor = build.soleY - first.soleY;
  const isSmall = isChild(one.age);
  // Before a hairdresser a child sits so high that their head is below the other's.
  const isOnChair =
    index > 0 &&
    own.tends &&
    pose.on === "seat" &&
    own.hips.move[1] < 2 &&
    !isChild(person.age) &&
    (isSmall || own.tends.of !== "feet");
  if (isOnChair) return (isSmall ? HAIR : 2.4) + floor - pose.hips.move[1];
  if (pose.on === "seat" && (near === "sofa" || isOnBench(figure, own)))
    return seatOf(first, own) - seatOf(build, pose) + floor;
  // A small one sits so high that their hands are on the table too, and swims at the same height.
  const isCounter = own.at === "counter" && pose.at === "counter";
  const isSeated = sitting !== undefined && isAtTable(index, figure);
  const isLifted = isSeated || isCounter || own.on === "water";
  // Whoever raises a glass there has a hand on it all the same.
  const { hands } = isSeated ? poses.meet(0) : pose;
  return isLifted ? handOf(first, own) - handOf(build, { ...pose, hands }) + floor : 0;
}

/** One of them, the first at the left. */
export function memberAt(one: Person, index: number, gathering: Gathering): Member {
  const { figure, own, sitting } = gathering;
  const part =
    index === 0 ? { doing: firstDoing(figure, own), usual: own } : companion(index, gathering);
  const { doing, usual } = part;
  const build = buildOf(one);
  const isApart = figure.acts !== undefined;
  const pose = { ...fitted(one, build, part, isApart), facing: facingOf(index, part, gathering) };
  const standing = index === 0 ? here : besideThem(one, index - 1, figure, own, sitting);
  const { near } = figure.takes ? figure : doing;
  const high = pose.on === "mount" && great.test(near ?? "") ? HIGH : 0;
  const place = within(moved(0, liftOf(one, index, pose, gathering) - high), standing);
  const isAcross = sitting === "around" && isAtEnd(index, figure);
  const isTurned = index > 0 && (isAcross || (!isApart && own.isMet));
  // The ladder that they are on stands nowhere else, nor does what they carry.
  const isTheirs = usual.on === "ladder" || figure.pose === "haul";
  const had = isTheirs ? { ...doing, near: undefined } : doing;
  return { person: one, build, place, pose, way: isTurned ? -1 : 1, doing: had };
}
