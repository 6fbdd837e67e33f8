import { type Build, createBody, type Pose } from "../figures/body";
import { add, between, grow, less, put, turned, type Vec } from "../renderer/space";
import type { Member } from "./arrangement";

/** Each hand reaches for that of whoever is next. */
export function joinHands(members: Member[]) {
  const shoulder = ({ place, build }: Member, side: number): Vec =>
    put(place, [side * build.shoulderX, build.shoulderY + 0.06, -0.12]);
  members.slice(1).forEach((right, index) => {
    const left = members[index]!;
    const [from, to] = [shoulder(left, 1), shoulder(right, -1)];
    const low = Math.min(from[1] + left.build.arm * 0.8, to[1] + right.build.arm * 0.7);
    const middle = (from[0] + to[0]) / 2;
    const reach = ([x, y]: Vec, side: number, { arm }: Build): Vec => [
      (side * (middle - x)) / arm,
      (low - y) / arm,
      0.3,
    ];
    const [own, next] = [reach(from, 1, left.build), reach(to, -1, right.build)];
    left.pose = { ...left.pose, hands: [left.pose.hands[0], own], isJoined: true };
    right.pose = { ...right.pose, hands: [next, right.pose.hands[1]], isJoined: true };
  });
}

/** Where a hand has to be on its arm to reach a point of the picture. */
function reachFor({ build, place, pose, way }: Member, side: 1 | -1, target: Vec): Vec {
  const { shoulderX, shoulderY, arm } = build;
  const from = put(turned(-(pose.facing ?? 0) * way), less(target, put(place, [0, 0, 0])));
  const [x, y, z] = less(from, [side * shoulderX, shoulderY + 0.06, -0.12]);
  return [(side * x) / arm, y / arm, z / arm];
}

/** Two who face each other reach out with the hands that one sees. */
export function shakeHands([first, other]: Member[]) {
  if (!first || !other) return;
  const high = ({ build, place }: Member) => put(place, [0, build.shoulderY, 0])[1];
  const middle = between(put(first.place, [0, 0, 0]), put(other.place, [0, 0, 0]), 0.5);
  const target: Vec = [middle[0], Math.max(high(first), high(other)) + 1.5, 0.9];
  first.pose = { ...first.pose, hands: [reachFor(first, -1, target), first.pose.hands[1]] };
  other.pose = { ...other.pose, hands: [other.pose.hands[0], reachFor(other, 1, target)] };
}

/** The hands of one who does something to another. */
export function tending(
  { build, place, pose }: Member,
  other: Member,
  [left, right]: Pose["hands"],
) {
  const { shoulderX, shoulderY, arm } = build;
  const [low] = [other.pose.hips.move];
  // Whoever stands there has their arms as high as others their heads.
  const [, high] = put(other.place, low);
  const down = pose.tends && pose.tends.at[0] > 1 ? Math.max(0, 2.4 + pose.hips.move[1] - high) : 0;
  const reach = (target: Vec, side: number): Vec => {
    const shoulder = add(put(place, [side * shoulderX, shoulderY + 0.06, -0.12]), pose.hips.move);
    const [x, y, z] = less(put(other.place, add(low, add(target, [0, down, 0]))), shoulder);
    return [(side * x) / arm, y / arm, z / arm];
  };
  return [reach(left, -1), reach(right, 1)] as const;
}

/** Where a hand is at work, and how much of the way there it has gone. */
export interface Touch {
  point: Vec;
  reach: number;
}

/** The tip of what is in a hand, from the wrist. */
const TIP: Vec = [-0.12, 0.32, 0.42];

/** Where a point of somebody's upright body is. */
const onBody = ({ place, pose, way }: Member, point: Vec) =>
  put(place, put(turned((pose.facing ?? 0) * way), point));

/** Where that tip is as long as they do nothing with it. */
export const tipOf = (member: Member) =>
  onBody(member, add(createBody(member.build, member.pose).arms[1][2], TIP));

/** Where a point of somebody's head is. */
export const onHead = (member: Member, point: Vec) =>
  onBody(member, put(createBody(member.build, member.pose).head, point));

/** The right hand goes where it is at work. */
export function touching({ build, place, way }: Member, pose: Pose, { point, reach }: Touch): Pose {
  const stood = put(turned(-(pose.facing ?? 0) * way), less(point, put(place, [0, 0, 0])));
  const [left] = pose.hands;
  let [, right] = pose.hands;
  const wrist = () => createBody(build, { ...pose, hands: [left, right] }).arms[1][2];
  const target = between(wrist(), less(stood, TIP), reach);
  // Each turn of the back moves the shoulder, so it comes nearer step by step.
  for (let step = 0; step < 4; step++)
    right = add(right, grow(less(target, wrist()), 0.9 / build.arm));
  // Where an arm is too short, the body goes a little with it.
  const gap = less(target, wrist());
  const lean = grow(gap, Math.min(1, 0.8 / (Math.hypot(...gap) || 1)));
  const hips = { ...pose.hips, move: add(pose.hips.move, lean) };
  return { ...pose, hips, hands: [left, right] };
}
