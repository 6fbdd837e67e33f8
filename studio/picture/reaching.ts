import type { Build, Pose } from "../figures/body";
import { add, between, less, put, turned, type Vec } from "../renderer/space";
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
