import { smooth } from "../renderer/curves";
import { add, between, grow, type Vec } from "../renderer/space";
import type { Pose, Sides } from "./body";
import { dances, type PoseName, poses } from "./poses";

const bothBetween = (from: Pose["hands"], to: Pose["hands"], part: number) =>
  [between(from[0], to[0], part), between(from[1], to[1], part)] as const;

export function blend(from: Pose, to: Pose, part: number): Pose {
  const { facing: start = 0 } = from,
    { facing: end = 0 } = to;
  return {
    hips: {
      move: between(from.hips.move, to.hips.move, part),
      turn: between(from.hips.turn, to.hips.turn, part),
    },
    chest: between(from.chest, to.chest, part),
    head: between(from.head, to.head, part),
    hands: bothBetween(from.hands, to.hands, part),
    feet: bothBetween(from.feet, to.feet, part),
    facing: start + (end - start) * part,
  };
}

/** How somebody is at a second of what they do; the pose is that of a picture of it. */
type Motion = (pose: Pose, time: number) => Pose;

/** From 0 to 1 and back in so many seconds. */
export const swing = (seconds: number, time: number) =>
  0.5 - 0.5 * Math.cos((time / seconds) * 2 * Math.PI);

/** Hands go so far from where a picture shows them, again and again, and all of the body a little with them. */
function hands(seconds: number, waysAt: (far: number) => Sides): Motion {
  return (pose, time) => {
    // Nobody works like a clock.
    const far = swing(seconds, time + 0.1 * Math.sin(0.9 * time));
    const [left, right] = waysAt(far);
    const lean = 0.16 * (far - 0.5);
    return {
      ...pose,
      chest: add(pose.chest, [lean, -0.5 * Math.abs(lean), 0.3 * lean]),
      head: add(pose.head, [0, 0.4 * lean, 0]),
      hands: [add(pose.hands[0], left), add(pose.hands[1], right)],
    };
  };
}

const still: Vec = [0, 0, 0];
const right = (seconds: number, ...way: Vec) => hands(seconds, (far) => [still, grow(way, far)]);
const both = (seconds: number, ...way: Vec) =>
  hands(seconds, (far) => [grow(way, far), grow(way, far)]);
const inTurn = (seconds: number, ...way: Vec) =>
  hands(seconds, (far) => [grow(way, 1 - far), grow(way, far)]);

/** Goes there from another stance, stays for a while, and comes back. */
const reached =
  (seconds: number, from: PoseName = "rest"): Motion =>
  (pose, time) => {
    const now = time % seconds;
    const far = smooth(0.2, RAISED, now) - smooth(seconds - 0.7, seconds, now);
    const { hips, feet, hands, chest, head } = blend(poses[from](0), pose, far);
    // Whoever sits does so all the time.
    return { ...pose, hands, chest, head, ...(!pose.on && { hips, feet }) };
  };
/** So many seconds after its beginning a hand is where it was to go. */
export const RAISED = 0.9;

/** From one side to the other, as slowly as they like. */
const aside =
  (seconds: number): Motion =>
  (pose, time) => {
    const mirror = ([x, y, z]: Vec): Vec => [-x, y, -z];
    const other = {
      ...pose,
      hands: [pose.hands[1], pose.hands[0]] as const,
      feet: [pose.feet[1], pose.feet[0]] as const,
      chest: mirror(pose.chest),
      head: mirror(pose.head),
      facing: -(pose.facing ?? 0),
    };
    return { ...pose, ...blend(pose, other, smooth(0.2, 0.8, swing(seconds, time))) };
  };

/** From one leg to the other, with somebody in their arms or on a board. */
const rocking: Motion = (pose, time) => {
  const way = Math.sin(1.9 * time);
  const { move, turn } = pose.hips;
  return {
    ...pose,
    hips: { move: add(move, [0.3 * way, 0, 0]), turn: add(turn, [0.12 * way, 0, 0]) },
    chest: add(pose.chest, [0.1 * way, 0, 0.09 * way]),
  };
};

/** So many seconds one kick, one leap, one throw or one apple comes after the other. */
export const KICK = 1.5,
  LEAP = 0.9,
  THROW = 2.8,
  PICK = 2.6;

/** All that is done alike. */
const alike = (motion: Motion, names: string) =>
  Object.fromEntries(names.split(" ").map((name) => [name, motion]));

/** What people do who are seen doing it; all others look about. */
const motions: Partial<Record<string, Motion>> = {
  dance: (pose, time) => ({ ...pose, ...dances.sway.pose(2 * time) }),
  ...alike(aside(4.5), "lunge stretch ballet"),
  ...alike(reached(KICK), "kick splash leap"),
  ...alike(reached(THROW, "carry"), "dunk lift"),
  ...alike(reached(THROW), "raise cover"),
  ...alike(
    reached(4),
    "salute thumb victory heart point hush muffle pray despair open think clasp hip upward lowered",
  ),
  skip(pose, time) {
    const { hips, feet } = blend(pose, poses.rest(0), swing(LEAP, time));
    return { ...pose, hips, feet };
  },
  ...alike(rocking, "hug embrace kiss join link tug haul hide ski skate surf board"),
  ...alike(inTurn(1.3, 0.05, -0.4, 0.05), "swim climb"),
  call: (pose, time) => ({
    ...pose,
    head: add(pose.head, [0.14 * Math.sin(1.3 * time), 0.1 * Math.sin(2.6 * time), 0]),
  }),
  rock: (pose, time) => ({ ...pose, head: add(pose.head, [0, 0.12 * Math.sin(2.1 * time), 0]) }),
  // Into the basket at their feet
  pick: right(PICK, -0.4, 1.5, 0.25),
  swing: right(1.3, -0.75, 0.7, 0.1),
  chop: both(1.3, 0, 1, 0.5),
  wave: right(0.7, 0.34, 0.06, 0),
  bounce: right(0.7, 0, -0.16, 0),
  ...alike(both(2.4, 0.02, -0.05, 0), "blow bubble"),
  clap: both(0.5, 0.24, 0, 0),
  mend: right(0.7, 0.05, -0.34, -0.05),
  knock: right(0.5, 0, 0, -0.22),
  feed: right(1.4, 0.1, -0.3, 0.2),
  // Down through hair, fur or strings
  ...alike(right(1.4, 0.04, 0.36, 0.04), "comb groom pat spoon"),
  ...alike(right(0.5, 0.02, 0.2, 0), "strum"),
  // To the mouth and back, or from there to a bowl
  bite: right(2.8, -0.06, -0.34, -0.08),
  dine: right(2.6, 0.05, 0.36, 0.14),
  ...alike(right(2.4, 0.05, -0.22, 0.08), "toast water gather hang show carry dangle"),
  // To and fro, finely or with all their strength
  ...alike(right(0.6, 0.12, -0.04, 0), "write lips palm shake shave treat fiddle bow"),
  ...alike(
    right(1.1, 0.12, -0.14, 0.06),
    "cook repair study selfie chalk serve guide aim push shove",
  ),
  ...alike(inTurn(0.6, 0.1, -0.08, 0), "type play pluck"),
  ...alike(inTurn(0.5, 0, -0.3, 0), "drum"),
  ...alike(inTurn(1, 0.05, -0.2, 0.06), "craft rinse stitch wash footbath bathe plant rub dab tie"),
  ...alike(both(3.2, 0.05, -0.2, 0), "fish read shoot kneel"),
  ...alike(both(1.8, 0, -0.06, -0.32), "row punt"),
  sweep: hands(1.5, (far) => [
    [-0.3 * far, 0, 0],
    [0.3 * far, 0, 0],
  ]),
};

/** Whether one sees what is done so, and not only that somebody is there. */
export const isMoving = (name: PoseName) => name in motions;

/** Somebody who does what they are told to, at a second of it. */
export function busyPose(name: PoseName, pose: Pose, time: number): Pose {
  const motion = motions[name] ?? (pose.isMet || pose.tends ? undefined : attentive);
  return motion ? { ...motion(pose, time), isOwn: true } : pose;
}

/** Looks about, now with more weight on one leg and now on the other. */
function attentive(pose: Pose, time: number): Pose {
  const look = Math.sin(0.9 * time) ** 3;
  return {
    ...pose,
    chest: add(pose.chest, [0.05 * look, 0, 0.02 * look]),
    head: add(pose.head, [0.16 * look, 0.03 * Math.sin(0.6 * time), -0.04 * look]),
  };
}
