import { type Build, type Care, createBody, type Pose } from "../figures/body";
import type { Dot } from "../renderer/paint";
import { add, between, grow, less, type Place, put, turned, type Vec } from "../renderer/space";
import type { Member } from "./arrangement";

/** Where a point of somebody's upright body is. */
const onBody = ({ place, pose, way }: Member, point: Vec) =>
  put(place, put(turned((pose.facing ?? 0) * way), point));

/** The same seen from them. */
const seenBy = ({ place, pose, way }: Member, point: Vec) =>
  put(turned(-(pose.facing ?? 0) * way), less(point, put(place, [0, 0, 0])));

const wristOf = (build: Build, pose: Pose, side: Side) => createBody(build, pose).arms[side][2];

/** The hand at the left of whoever stands upright, or at the right. */
type Side = 0 | 1;

/** A pose with one wrist at a point of the picture, or as near as the arm is long. */
function reaching(member: Member, side: Side, point: Vec, pose = member.pose): Pose {
  const { build } = member;
  const target = seenBy({ ...member, pose }, point);
  let own = pose;
  // Each turn of the back moves the shoulder, so it comes nearer step by step.
  for (let step = 0; step < 5; step++) {
    const [x, y, z] = grow(less(target, wristOf(build, own, side)), 0.9 / build.arm);
    const hands = [...own.hands] as [Vec, Vec];
    hands[side] = add(hands[side], [side === 0 ? -x : x, y, z]);
    own = { ...own, hands };
  }
  return own;
}

/** All who stand next to each other, from the left. */
function neighbours(members: readonly Member[]) {
  const row = members.toSorted((one, other) => one.place[9] - other.place[9]);
  return row.slice(1).map((right, index) => [row[index]!, right] as const);
}

/** Each has an arm around whoever is next. */
export function linkArms(members: Member[]) {
  const shoulder = ({ place, build, pose }: Member, side: number) =>
    put(place, add(pose.hips.move, [side * build.shoulderX * 0.9, build.shoulderY - 0.1, -0.4]));
  for (const [left, right] of neighbours(members)) {
    left.pose = { ...reaching(left, 1, shoulder(right, 1)), isJoined: true };
    right.pose = { ...reaching(right, 0, shoulder(left, -1)), isJoined: true };
  }
}

/** Each hand reaches for that of whoever is next. */
export function joinHands(members: Member[]) {
  for (const [left, right] of neighbours(members)) {
    const [from, to] = [left, right].map(({ build, place, pose }, side) => {
      const { shoulderX, shoulderY, arm } = build;
      const shoulder: Vec = [side === 0 ? shoulderX : -shoulderX, shoulderY, 0];
      const [x, y] = put(place, add(pose.hips.move, shoulder));
      return [x, y + arm * (side === 0 ? 0.85 : 0.75)] as const;
    }) as [Dot, Dot];
    const middle: Vec = [(from[0] + to[0]) / 2, Math.min(from[1], to[1]), 0.9];
    left.pose = { ...reaching(left, 1, middle), isJoined: true };
    right.pose = { ...reaching(right, 0, middle), isJoined: true };
  }
}

/** Two who face each other reach out with the hands that one sees. */
export function shakeHands([first, other]: Member[]) {
  if (!first || !other) return;
  const high = ({ build, place, pose }: Member) =>
    put(place, add(pose.hips.move, [0, build.shoulderY, 0]))[1];
  const middle = between(put(first.place, [0, 0, 0]), put(other.place, [0, 0, 0]), 0.5);
  const target: Vec = [middle[0], Math.max(high(first), high(other)) + 1.5, 0.9];
  first.pose = reaching(first, 0, target);
  other.pose = reaching(other, 1, target);
}

/** Whoever cares for somebody has their hands there. */
export function tend(first: Member, other: Member, { of, hands }: Care) {
  if (!hands) return;
  const { head, legs } = createBody(other.build, other.pose);
  const [left, right] = legs;
  const from = of === "feet" ? between(left[2], right[2], 0.5) : put(head, [0, 0, 0]);
  const [one, two] = hands.map((hand) => onBody(other, add(from, hand))) as [Vec, Vec];
  first.pose = reaching(first, 1, two, reaching(first, 0, one));
}

/** All turn their heads to what they are told to see, and their bodies a little. */
export function lookAt(members: readonly Member[], point: Vec) {
  for (const member of members) {
    const { build, pose, way } = member;
    const eyes = put(createBody(build, pose).head, [0, 0, 0]);
    const [aside, down, ahead] = less(seenBy(member, point), eyes);
    const yaw = Math.max(-1.2, Math.min(1.2, Math.atan2(aside, ahead)));
    const pitch = Math.max(-0.45, Math.min(0.3, -Math.atan2(down, Math.hypot(aside, ahead))));
    const facing = (pose.facing ?? 0) + (yaw / 2) * way;
    member.pose = { ...pose, facing, head: [yaw / 2, pitch, 0], isWatching: true };
  }
}

/** The handle of a pot that is tipped over its cup. */
const HANDLE: Vec = [1.55, -2.4, 0.1];

/** Nothing pours itself: who of them is nearest to the pot has a hand on it. */
export function pour(members: readonly Member[], pot: Place) {
  const handle = put(pot, HANDLE);
  const farOf = ({ place }: Member) => Math.abs(place[9] - handle[0]);
  const [nearest] = members.toSorted((one, other) => farOf(one) - farOf(other));
  if (nearest) nearest.pose = { ...reaching(nearest, 1, handle), grips: [false, true] };
}

/** Where a hand is at work, and how much of the way there it has gone. */
export interface Touch {
  point: Vec;
  reach: number;
}

/** The tip of what is in a hand, from the wrist. */
const TIP: Vec = [-0.12, 0.32, 0.42];

/** Where that tip is as long as they do nothing with it. */
export const tipOf = (member: Member) =>
  onBody(member, add(createBody(member.build, member.pose).arms[1][2], TIP));

/** Where a point of somebody's head is. */
export const onHead = (member: Member, point: Vec) =>
  onBody(member, put(createBody(member.build, member.pose).head, point));

/** The right hand goes where it is at work. Where an arm is too short, the body goes a little with it. */
export function touching(member: Member, pose: Pose, { point, reach }: Touch): Pose {
  const { build } = member;
  const tip = add(wristOf(build, pose, 1), TIP);
  const target = onBody(
    { ...member, pose },
    less(between(tip, seenBy({ ...member, pose }, point), reach), TIP),
  );
  const own = reaching(member, 1, target, pose);
  const gap = less(seenBy({ ...member, pose }, target), wristOf(build, own, 1));
  const lean = grow(gap, Math.min(1, 0.8 / (Math.hypot(...gap) || 1)));
  return { ...own, hips: { ...own.hips, move: add(own.hips.move, lean) } };
}
