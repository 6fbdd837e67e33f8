import { FOOT, sizeOf } from "../../animals/pets";
import { createBody, type Pose, seatOf } from "../../figures/body";
import { buildOf } from "../../figures/person";
import { add, between, grow, type Place, setAt, turned, within } from "../../renderer/space";
import { holdOf } from "../../things/holding";
import type { Board, Member } from "../arrangement";
import type { Figure } from "../subject";
import { inFront } from "./beside";
import { basketOf } from "./furnish";
import { lyingOn } from "./poseOf";

/** Where an animal is that isn't on the floor beside them. */
export function petAt(
  { hasBasket, isPetUp, hugs, pose, near, pet = "dog", friends = [], laid = [] }: Figure,
  first: Member,
  { facing = 0, grip, tool }: Pose,
  row: number,
  board?: Board,
): Place | undefined {
  const size = sizeOf(pet);
  if (hasBasket)
    return within(basketOf(first), setAt([0, -FOOT * 0.5 - 0.2, 0], 0.3 - facing, 0, 0, 0.5));
  if (board && (isPetUp || pose === "groom")) {
    const { place, top, wide = 2 } = board;
    const x = pose === "groom" ? -1.9 : wide - 0.8;
    return within(place, setAt([x, -top - FOOT * size, 0], 0, 0, 0, size));
  }
  // At the end of their sofa.
  const seat = seatOf(first.build, first.pose) + 0.6;
  if (isPetUp && near === "sofa") return setAt([row + 3, seat - FOOT * size, 0.2], 0, 0, 0, size);
  // They have room behind their trough; where hens or cows are fed the dog is elsewhere.
  const ahead = tool ? 4.4 + (friends.length + 0.8) * size : 2.3;
  const isFed = ![near, ...laid].some((name) => name?.startsWith("beast"));
  if (grip === "ground" && isFed)
    return inFront({ facing }, first.build.soleY - FOOT * size, ahead, size);
  return hugs ? inArms(first) : undefined;
}

/** Between the hands of who has it in their arms. */
function inArms({ build, pose }: Member): Place {
  const { arms } = createBody(build, pose);
  const reach = build.arm / 3.4,
    size = Math.max(0.45, 0.6 * reach);
  const [x, y, z] = add(between(arms[0][2], arms[1][2], 0.5), grow([0.3, -0.76, -0.5], reach));
  // Of who sits it is on the lap, and not between the knees.
  const high = Math.min(y, seatOf(build, pose) - 0.35 - FOOT * size);
  const { facing = 0 } = pose;
  const held = setAt([x, high, z], -facing, 0, 0, size);
  return within(lyingOn(pose, build), within(turned(facing), held));
}

/** On the floor beside them. */
export function onFloor(figure: Figure, own: Pose, row: number): Place {
  const { person, pet = "dog", near, friends = [] } = figure;
  const way = isHiddenAtRight(figure, own) ? -1 : 1;
  const size = sizeOf(pet);
  const floor = buildOf(person).soleY - FOOT * size;
  // Before whoever sits at the end of a table it is seen, and near.
  if (own.at === "table" && row > 0) return setAt([row + 1.6, floor, 3.6], 0, 0, 0, size);
  const ahead = near === "sofa" ? 4 : 0.6;
  const aside = row + roomFor(own, row === 0) + friends.length * size;
  return setAt([way * aside, floor, ahead], 0, 0, 0, size);
}

/** Whether their table, what they push or the bag in their hand would be before it. */
const isHiddenAtRight = ({ beside, holds }: Figure, { at, grip, brings, facing = 0 }: Pose) =>
  !beside &&
  ((facing > 0 && (at !== undefined || /push|ground/.test(grip ?? ""))) ||
    (holds !== undefined && !brings && holdOf(holds).grip === "hang"));

/** How much room somebody needs at their side. */
function roomFor({ on, at, feet, grip, brings }: Pose, isAlone: boolean): number {
  if (on === "mount" || on === "deck") return 5.8;
  if (on === "bed" || on === "ground" || (at === "counter" && isAlone)) return 7;
  if (brings === "teaBush") return 5;
  if (on || at) return 3.6;
  // Whoever runs takes long steps, and a broom needs room.
  return feet[0][2] < -2 || grip === "long" ? 4.4 : 2.4;
}
