import type { Pose } from "../../figures/body";
import { buildOf, isChild, type Person } from "../../figures/person";
import { type PoseName, poses } from "../../figures/poses";
import { moved, type Place, put, setAt, turned, within } from "../../renderer/space";
import { great } from "../../things/things";
import type { Sitting } from "../arrangement";
import { type Doing, isAboard, isSeated, isSeenWhole } from "../doing";
import { type Figure, isClose } from "../subject";
import { ACROSS } from "./furnish";

/** How far apart people stand. */
export const ASIDE = 2.5;

/** Those who stand beside the first; children stand before grown-ups, unless there is only one of each. */
function rowOf({ person, pose, legs, beside = [] }: Figure) {
  const { at, grip, isMet }: Pose = poses[pose](0);
  const isBusy = at || isMet || grip === "ground" || isSeated({ pose, legs });
  if (isBusy || beside.length < 2 || isChild(person.age)) return beside;
  return beside.filter((one) => !isChild(one.age));
}

/** On the floor before someone, looking at the viewer. */
export const inFront = (
  { facing = 0 }: Pick<Pose, "facing">,
  y: number,
  ahead: number,
  size = 1,
): Place => within(turned(facing), setAt([0, y, ahead], -facing, 0, 0, size));

/** How many hands away someone is: a child walks between its parents, and children at either hand of one. */
function stepsTo(one: Person, { person, beside = [] }: Figure): number {
  const isLike = ({ age }: Person) => isChild(age) === isChild(person.age);
  const others = beside.filter((next) => !isLike(next));
  const next = [...others, ...beside.filter(isLike)].indexOf(one) + 1;
  if (others.length < beside.length) return next;
  return (next % 2 === 0 ? -1 : 1) * Math.ceil(next / 2);
}

/** How many of them pull at the left end of a rope. */
export const halfOf = ({ beside = [], acts }: Figure) =>
  Math.ceil(((acts?.filter(({ pose }) => pose === "tug") ?? beside).length + 1) / 2);

/** How far apart they are who do this. */
// biome-ignore format: a short table
export const gaps: Partial<Record<PoseName, number>> = {
  embrace: 1.7, link: 2.9, kiss: 1.35, chat: 3.4, shake: 3.6, haul: 8, selfie: 4.4, give: 3.4,
  sweep: 4.8, swing: 6, ride: 5, drive: 5, salute: 3.4, lunge: 6.4, dance: 4.4, join: 3.9, kick: 5.8, raise: 3.6,
  feed: 8.6, pick: 4.2, gather: 4.2, wave: 3.6, run: 4.2, plant: 5.6, rinse: 3, bubble: 5, heave: 4.4, dunk: 4.4,
};

/** Whether one of them is at the table of the first. */
export function isAtTable(index: number, { acts }: Figure): boolean {
  const { pose = "rest", legs } = acts?.[index - 1] ?? { pose: "meet" };
  return index === 0 || legs === "meet" || (poses[pose](0) as Pose).at === "table";
}

/** Who sits at the right end of a table: the last of them. */
export const isAtEnd = (index: number, figure: Figure) =>
  index === (figure.beside ?? []).findLastIndex((_, other) => isAtTable(other + 1, figure)) + 1;

/** At one table: the first and the last at its ends, all others behind it, whether they sit or look on. */
function placeAtTable(index: number, figure: Figure, floor: number): Place {
  const { person, beside = [] } = figure;
  // Arms of children are short.
  const isSmall = [person, ...beside].every(({ age }) => isChild(age));
  const across = isSmall ? 0.75 * ACROSS : ACROSS;
  if (isAtEnd(index + 1, figure))
    return moved(across + SEAT * Math.max(0, beside.length - 2), floor);
  const isBeforeLast = figure.beside?.some(
    (_, other) => other < index && isAtEnd(other + 1, figure),
  );
  return moved(across / 2 + SEAT * (isBeforeLast ? index - 1 : index), floor, -2.5);
}
/** How far apart they sit behind it. */
const SEAT = 3.1;

/** Where somebody has to be for what is done: in a boat, behind a swing, at a rope. */
function placeToHelp(
  one: Person,
  index: number,
  figure: Figure,
  own: Pose,
  floor: number,
): Place | undefined {
  const { person, beside = [], pose, acts } = figure;
  const { facing = 0, on, tends, grip } = own;
  if (figure.takes && index < 2) {
    const high = buildOf(person).hipY - buildOf(one).hipY;
    // One rides behind them, and a child before them on the bar; a car has a second seat, and a boat two more benches.
    if (on === "deck") return moved(...put(turned(facing), [seatIn(own), high, -0.6]));
    const [up, behind, ahead] = isAboard(figure) ? [0, -3.2, 3.2] : [0.3, -1.9, 1.5];
    return moved(...put(turned(facing), [0, high - up, index === 0 ? behind : ahead]));
  }
  if (pose === "bathe") return inFront(own, floor, 2.3);
  if (pose === "tug")
    return moved((index + 1) * 2.8 + (index + 1 < halfOf(figure) ? 0 : 4.6), floor, 0);
  if (acts?.[index]?.pose === "shove") return behindRider(own, floor, pose === "roll" ? 5.2 : 3);
  // Nobody stands in a bed.
  if (acts && on === "bed") return moved(2.4 * index - 2, floor, -3.6);
  if (tends) {
    const [x, , z] = tends.at;
    // A child would be hidden behind a grown-up.
    const far = floor < -1 && !isChild(one.age) ? Math.min(x, -2.4) : x;
    return moved(far - 2.8 * index, floor, z + 0.4 * index);
  }
  if (pose === "join" && beside.length > 1) return moved(2.7 * stepsTo(one, figure), floor);
  // What someone pushes needs all of the room before them.
  return grip === "push" ? moved((facing > 0 ? -3.4 : 3.4) * (index + 1), floor, -0.4) : undefined;
}

/** Someone on the same floor: where they are needed, in a row to the right of the first, or before it. */
export function besideThem(
  one: Person,
  index: number,
  figure: Figure,
  own: Pose,
  sitting: Sitting,
) {
  const { person, beside = [], acts, isAway } = figure;
  const floor = buildOf(person).soleY - buildOf(one).soleY;
  if (sitting === "around") return placeAtTable(index, figure, floor);
  const needed = placeToHelp(one, index, figure, own, floor);
  if (needed) return needed;
  if (isOnBench(figure, own))
    return moved(...put(turned(own.facing ?? 0), [BENCH * (index + 1), floor, 0]));
  const aside = apartOf(one, figure, own, floor);
  const row = rowOf(figure);
  const place = row.indexOf(one);
  // Those who only look on stand close to each other.
  const isIdle = !(own.isShared && !own.isMet) && !acts && own.grip !== "foot";
  const next = isIdle ? ASIDE + 0.6 : Math.min(aside, 4.6);
  if (place >= 0) return moved(aside + next * place, floor, own.isMet ? 0 : -0.35);
  const before = beside.length - row.length;
  const middle = (row.length * aside) / 2;
  // Of who has nobody else beside them two children would hide all.
  const apart = row.length === 0 && before === 2 ? 3.8 : 2.2;
  const steps = index - row.length - (before - 1) / 2;
  return moved(middle + steps * apart, floor, isAway ? -1.2 : 1.2);
}

/** Whether all of them sit side by side on one bench. */
export const isOnBench = (
  { beside, acts, near }: Figure,
  { on, at, tends, isMet, grip, facing = 0 }: Pose,
) =>
  beside !== undefined &&
  on === "seat" &&
  Math.abs(facing) < 0.8 &&
  !(acts || at || tends || isMet || /ground|keys/.test(grip ?? "") || near === "sofa");
const BENCH = 2.9;

/** Whoever sits at a table of their own has it at their other side. */
function isWide({ pose = "rest" }: Partial<Doing>): boolean {
  const { at }: Pose = poses[pose](0);
  return at === "counter" || (isSeenWhole(pose) && at !== "table");
}

/** Whether two are below the umbrella of the first. */
export const isUnderOne = ({ holds, beside, acts }: Figure) =>
  holds === "umbrella" && beside?.length === 1 && !acts;

/** How far somebody is from the first. */
function apartOf({ age }: Person, figure: Figure, own: Pose, floor: number): number {
  const { shot, pose, acts, near } = figure;
  if (isClose(shot) || isUnderOne(figure)) return isChild(age) ? 2.3 : 1.85;
  // Nobody stands where a fishing rod is.
  if (own.grip === "rod") return 8.4;
  if (acts && near === "sofa" && own.on) return 3.2;
  const riders = [figure, ...(acts ?? [])].filter((one) => one.pose === "ride");
  if (riders.some((one) => great.test(one.near ?? ""))) return 8;
  if (acts) return [figure, ...acts].some(isWide) ? 5.6 : 3.6;
  // What a child gets from a grown-up would be before its face.
  if (pose === "give" && floor > 2) return 5.2;
  // Whoever sits there has their back further behind.
  if (pose === "backs") return 1.7 - 1.6 * own.hips.move[2];
  return gaps[pose] ?? (own.on && near !== "sofa" ? 4 : isChild(age) ? ASIDE + 0.4 : ASIDE);
}

/** How far the other seat of a car is to the side of the driver's: nearer to the viewer. */
export const seatIn = ({ facing = 0 }: Pick<Pose, "facing">) => -1.9 * Math.sign(facing);

/** Behind whoever is pushed, and a little further off than they are. */
const behindRider = ({ facing = 0 }: Pose, floor: number, far: number): Place =>
  moved(...put(turned(-Math.abs(facing)), [-0.9, floor, -far]));
