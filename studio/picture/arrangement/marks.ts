import { type Build, createBody, type Pose } from "../../figures/body";
import { white } from "../../renderer/colour";
import { vecs } from "../../renderer/curves";
import { createRandom } from "../../renderer/random";
import { type Place, put, turned, type Vec, within } from "../../renderer/space";
import { holdOf, reachOf } from "../../things/holding";
import { isOnWheels, shapeThing, type ThingName } from "../../things/things";
import type { Arrangement, Board, Item, Member } from "../arrangement";
import type { Figure } from "../subject";
import { ASIDE, gaps } from "./beside";
import { isAloft } from "./memberAt";
import { lyingOn } from "./poseOf";

/** What is seen of the ground below those who don't stand on it. */
function footing(
  { on, at, hips, feet }: Pose,
  { soleY, hipY }: Build,
  isAway = false,
): Vec[] | undefined {
  if (on === "bed" || on === "ground")
    return vecs`${-soleY * 0.64} ${soleY} 0, ${soleY * 0.64} ${soleY} 0`;
  // Crossed legs are nearer than the rest.
  if (!on && !at && hips.move[1] > 0.42 * soleY && !isAway && feet[0][2] < 2)
    return vecs`-3 ${soleY + 0.9} 0, 3 ${soleY + 0.9} 0`;
  if (on === "boat") return vecs`-4 ${soleY + 0.8} 0, 4 ${soleY + 0.8} 0`;
  if (on === "water") return vecs`-3 ${hipY + 1.6} 0, 3 ${hipY + 1.6} 0`;
  return on === "seat" || at ? vecs`-2 ${soleY} 0, 2 ${soleY} 0` : undefined;
}

/** Where the head, the hands and the feet of someone are. */
function joints({ build, pose, place, way, doing }: Member, isAway?: boolean) {
  const { head, arms, legs } = createBody(build, pose);
  const whole = within(place, within(turned((pose.facing ?? 0) * way), lyingOn(pose, build)));
  const on = (point: Vec) => put(whole, point);
  // A sword reaches further than what else one holds.
  const far = doing.holds ? (holdOf(doing.holds).grip === "blade" ? 2.2 : 0.8) : 0;
  return {
    face: on([head[9], head[10], head[11]]),
    crown: vecs`-1 -1.3 -0.2, 1 -1.3 -0.2`.map((point) => on(put(head, point))),
    // With what they hold.
    hands: arms.flatMap(([, , [x, y, z]]) => [
      on([x, y, z]),
      on([x + Math.sign(x) * far, y - (doing.holds && y < 0 ? 1.5 : 0.8), z]),
    ]),
    feet:
      footing(pose, build, isAway)?.map((point) => put(place, point)) ??
      legs.map(([, , [x, , z]]) => on([x, build.soleY, z])),
  };
}

const at = (place: Place, points: readonly Vec[]) => points.map((point) => put(place, point));

/** How far a thing reaches; of what grows, hangs or is sat on, nobody has to see all. */
function reachFor(name: ThingName) {
  const isWhole = /^beast|^hoop$/.test(name) || isOnWheels(name);
  const making = { main: white, accent: white, random: createRandom(1) };
  return isWhole ? reachOf(shapeThing(name, making)) : { left: -1.3, right: 1.3, top: -2.6 };
}

/** What lies and stands around; what is far away is behind them. */
const thingsAround = (items: readonly Item[]) =>
  items
    .filter(({ place }) => place[11] > -10)
    .flatMap(({ name, place }) => {
      const { left, right, top } = reachFor(name);
      return at(place, vecs`${left} 0 0, ${right} 0 0, ${left} ${top} 0, ${right} ${top} 0`);
    });

/** A table at their side is seen, too, and any where an animal is below. */
const tablesAside = (boards: readonly Board[], isAlone: boolean, hasPet: boolean) =>
  boards
    .filter(({ place: { 9: x } }) => hasPet || x < -4 || (isAlone && Math.abs(x) > 1))
    .flatMap(({ name, place, wide = name === "counter" ? 4.4 : 2, top }) =>
      at(place, vecs`${-wide} ${-top} 0, ${wide} 0 0`),
    );

/** What one of them uses: a ball, a piano, or what they ride. */
function usedBy({ pose, doing, place, way }: Member, figure: Figure, ground: number): Vec[] {
  const { grip, on = "", facing = 0 } = pose;
  const ahead = within(place, turned(facing * way));
  const soleY = ground - place[10];
  if (grip === "shoulder") return at(ahead, vecs`-1 -1 ${-0.35 * soleY}`);
  if (grip === "foot") return at(ahead, vecs`0 ${soleY - 2} 5.6`);
  if (grip === "keys") return at(ahead, vecs`0 ${soleY} 6, 0 ${soleY - 7} 6`);
  // The bicycle of a child is small.
  return (doing.near ?? figure.near) && /mount|deck|boat/.test(on)
    ? at(place, vecs`${-0.57 * soleY} ${soleY} 0, ${0.57 * soleY} ${soleY} 0`)
    : [];
}

/** What the first of them is at, before them or above. */
function workOf({ pose, build: { soleY } }: Member, figure: Figure, count: number): Vec[] {
  const { holds, also } = figure;
  const { grip, facing = 0 } = pose;
  const ahead = turned(facing);
  const isHigh = [holds, also].some((thing) => thing && isAloft(thing));
  const sky = isHigh ? vecs`-1.6 -4 0, 3.4 ${holds?.endsWith("🪁") ? -6 : -4} 0` : [];
  if (grip === "push") return [...at(ahead, vecs`0 ${soleY} 9, 0 ${soleY - 6} 5`), ...sky];
  if (grip !== "ground") return sky;
  const wide = pose.isShared ? (gaps[figure.pose] ?? ASIDE) * (count - 1) : 0;
  const low = at(ahead, vecs`0 ${soleY + 0.1} -2, 0 ${soleY + 0.5} 4.4`);
  return [...low, ...low.map(([x, y, z]): Vec => [x + wide, y, z]), ...sky];
}

/** All points that are to be seen on a picture, and the middles of the faces. */
export function marksOf({ members, items, boards, pet, tilt }: Arrangement, figure: Figure) {
  const { pose, baby } = figure;
  const people = members.map((member) => joints(member, figure.isAway));
  const isAbove = baby && /shoulder|hoist/.test(pose);
  const seen = (points: readonly Vec[]) => at(tilt, points);
  return {
    faces: seen(people.map(({ face }) => face)),
    heads: seen([
      ...people.flatMap(({ crown }) => crown),
      ...(isAbove ? vecs`0 ${pose === "hoist" ? -4.6 : -4} 0` : []),
    ]),
    bodies: seen([
      ...people.flatMap(({ hands }) => hands),
      ...thingsAround(items),
      ...tablesAside(boards, members.length === 1, pet !== undefined),
      ...(pet ? at(pet, vecs`-1.4 -1.2 0, 2.2 -1.2 0, -1.4 2.8 0, 2.2 2.8 0`) : []),
      ...workOf(members[0], figure, members.length),
      ...members.flatMap((member) => usedBy(member, figure, members[0].build.soleY)),
    ]),
    feet: seen(people.flatMap(({ feet }) => feet)),
  };
}
