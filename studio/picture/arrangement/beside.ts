import type { Pose } from "../../figures/body";
import { buildOf, isChild, type Person } from "../../figures/person";
import { type PoseName, poses } from "../../figures/poses";
import { moved, type Place, put, setAt, turned, within } from "../../renderer/space";
import type { Sitting } from "../arrangement";
import { isSeated } from "../doing";
import type { Figure } from "../subject";
import { isClose } from "../subject";
import { ACROSS } from "./furnish";

/** How far apart people stand. */
export const ASIDE = 2.5;

/** Those who stand beside the first; children stand before grown-ups, unless there is only one of each. */
const rowOf = ({ person, pose, legs, beside = [] }: Figure) =>
  beside.length > 1 &&
  !isSeated({ pose, legs }) &&
  (poses[pose](0) as Pose).grip !== "ground" &&
  !isChild(person.age) &&
  !(poses[pose](0) as Pose).at &&
  !(poses[pose](0) as Pose).isMet
    ? beside.filter((one) => !isChild(one.age))
    : beside;

/** On the floor before someone, looking at the viewer. */
export const inFront = (
  { facing = 0 }: Pick<Pose, "facing">,
  y: number,
  ahead: number,
  size = 1,
): Place => within(turned(facing), setAt([0, y, ahead], -facing, 0, 0, size));

/** How many of them pull at the left end of a rope. */
export const halfOf = ({ beside = [], acts }: Figure) =>
  Math.ceil(((acts?.filter(({ pose }) => pose === "tug") ?? beside).length + 1) / 2);

/** How far apart they are who do this. */
export const gaps: Partial<Record<PoseName, number>> = {
  embrace: 1.7,
  kiss: 1.35,
  chat: 3.4,
  shake: 3.6,
  haul: 8,
  selfie: 4.4,
  give: 3.4,
  ride: 5,
  drive: 5,
  salute: 3.4,
  lunge: 6.4,
  dance: 4.4,
  join: 3.2,
  kick: 5.8,
  raise: 3.6,
  pick: 4.2,
  wave: 3.6,
  run: 4.2,
  plant: 5.6,
};

/** Someone on the same floor: in a row to the right of the first, or before it. */
export function besideThem(
  one: Person,
  index: number,
  figure: Figure,
  own: Pose,
  sitting: Sitting,
) {
  const { shot, person, beside = [], pose, acts, near, isAway } = figure;
  const floor = buildOf(person).soleY - buildOf(one).soleY;
  if (sitting === "across") return moved(ACROSS, floor);
  // One rides behind them, and a child before them on the bar.
  if (figure.takes && index < 2) {
    const high = buildOf(person).hipY - buildOf(one).hipY;
    return moved(...put(turned(own.facing ?? 0), [0, high - 0.3, index === 0 ? -1.9 : 1.5]));
  }
  if (pose === "bathe") return inFront(own, floor, 2.3);
  if (pose === "tug")
    return moved((index + 1) * 2.8 + (index + 1 < halfOf(figure) ? 0 : 4.6), floor, 0);
  if (acts?.[index]?.pose === "shove") return behindRider(own, floor, pose === "roll" ? 5.2 : 3);
  // Nobody stands in a bed.
  if (acts && own.on === "bed") return moved(2.4 * index - 2, floor, -3.6);
  if (own.tends && index === 0) {
    const [x, , z] = own.tends.at;
    // A child would be hidden behind a grown-up.
    return moved(floor < -1 && !isChild(one.age) ? Math.max(x, 2) : x, floor, z);
  }
  // What someone pushes needs all of the room before them.
  if (own.grip === "push")
    return moved((own.facing ?? 0) > 0 ? -3.4 * (index + 1) : 3.4 * (index + 1), floor, -0.4);
  const usual = own.on && near !== "sofa" ? 4 : isChild(one.age) ? ASIDE + 0.4 : ASIDE;
  const apart = near === "sofa" && own.on ? 3.2 : 5.6;
  // What a child gets from a grown-up would be before its face.
  const isHigh = pose === "give" && floor > 2;
  // Nobody stands where a fishing rod is.
  const aside = isClose(shot)
    ? 1.85
    : own.grip === "rod"
      ? 8.4
      : acts
        ? apart
        : isHigh
          ? 5.2
          : (gaps[pose] ?? usual);
  const row = rowOf(figure);
  const place = row.indexOf(one);
  // Those who only look on stand close to each other.
  const next = (own.isShared && !own.isMet) || acts ? aside : ASIDE + 0.6;
  if (place >= 0) return moved(aside + next * place, floor, own.isMet ? 0 : -0.35);
  const before = beside.length - row.length;
  const middle = (row.length * aside) / 2;
  return moved(middle + (index - row.length - (before - 1) / 2) * 2.2, floor, isAway ? -1.2 : 1.2);
}

/** Behind whoever is pushed, and a little further off than they are. */
const behindRider = ({ facing = 0 }: Pose, floor: number, far: number): Place =>
  moved(...put(turned(-Math.abs(facing)), [-0.9, floor, -far]));
