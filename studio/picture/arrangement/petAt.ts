import { FOOT } from "../../animals/pets";
import { createBody, type Pose, seatOf } from "../../figures/body";
import { buildOf } from "../../figures/person";
import { add, between, grow, type Place, setAt, turned, within } from "../../renderer/space";
import { holdOf } from "../../things/holding";
import type { Board, Member } from "../arrangement";
import { type Figure, isClose } from "../subject";
import { inFront } from "./beside";
import { basketOf, lyingOn } from "./furnish";

/** Where an animal is that isn't on the floor beside them. */
export function petAt(
  { hasBasket, isPetUp, hugs, pose }: Figure,
  first: Member,
  { facing = 0, grip, tool }: Pose,
  board?: Board,
): Place | undefined {
  if (hasBasket)
    return within(basketOf(first), setAt([0, -FOOT * 0.5 - 0.2, 0], 0.3 - facing, 0, 0, 0.5));
  if (board && ((isPetUp && !hugs) || pose === "groom")) {
    const { place, top, wide = 2 } = board;
    const [x, size] = pose === "groom" ? [-1.9, 0.7] : [wide - 0.8, 0.62];
    return within(place, setAt([x, -top - FOOT * size, 0], 0, 0, 0, size));
  }
  if (grip === "ground")
    return inFront({ facing }, first.build.soleY - 2.5, tool ? 4.4 : 2.3, 0.66);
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

/** On the floor beside them, or beside their faces. */
export function onFloor(figure: Figure, own: Pose, row: number, hasTable: boolean): Place {
  const { person, shot, pet, near } = figure;
  const way = isHiddenAtRight(figure, own) ? -1 : 1;
  if (isClose(shot)) return setAt([1.5, 1.3 + own.hips.move[1], 0.5], 0, 0, 0, 0.72);
  if (shot === "half")
    return setAt([way * (row + 1.95), hasTable ? 2.4 : 3.5, hasTable ? 0 : 1], 0, 0, 0, 1.05);
  const size = /^(?:chick|hamster)$/.test(pet ?? "") ? 0.5 : 0.9;
  const floor = buildOf(person).soleY - FOOT * size;
  // The end of a long table would hide it.
  const ahead = near === "sofa" || (own.at === "table" && row > 0) ? 4 : 0.6;
  return setAt([way * (row + roomFor(own, row === 0)), floor, ahead], 0, 0, 0, size);
}

/** Whether their table, what they push or the bag in their hand would be before it. */
const isHiddenAtRight = ({ beside, holds }: Figure, { at, grip, brings, facing = 0 }: Pose) =>
  !beside &&
  ((facing > 0 && (at !== undefined || grip === "push")) ||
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
