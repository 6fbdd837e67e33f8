import { type Build, builds, createBody, type Limb, type Pose, standing } from "../figures/body";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { less, put, type Vec } from "../renderer/space";

/** Three joints, from the trunk outwards. */
export type Chain = readonly [Dot, Dot, Dot];

/** Where the joints of someone are on a photo; the left side of the picture comes first. */
export interface Joints {
  /** The middle of the face, and how far it is from the eyes to the mouth. */
  face: Dot;
  size: number;
  neck: Dot;
  waist: Dot;
  arms: readonly Chain[];
  /** Arms of which nothing can be seen. */
  hidden: readonly boolean[];
  legs: readonly Chain[];
  /** So many dots are one in the measure of painted figures. */
  unit: number;
}

export const plus = ([x, y]: Dot, [across, down]: Dot, by = 1): Dot => [
  x + across * by,
  y + down * by,
];
export const way = (from: Dot, to: Dot): Dot => [to[0] - from[0], to[1] - from[1]];
export const long = ([x, y]: Dot) => Math.hypot(x, y);
const angleOf = ([x, y]: Dot) => Math.atan2(y, x);
const atMost = (most: number, value: number) => Math.max(-most, Math.min(most, value));

/** Turns a place around another one. */
export function around([x, y]: Dot, angle: number, [across, down]: Dot): Dot {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const [a, b] = [across - x, down - y];
  return [x + a * cos - b * sin, y + a * sin + b * cos];
}

/** The shorter way round. */
export const wrapped = (angle: number) => angle - Math.round(angle / (2 * Math.PI)) * 2 * Math.PI;

const build: Build = builds.woman;
const flat = ([x, y]: Vec): Dot => [x, y];

/** A painted figure in a pose, as it is seen from the front. */
function frontOf(pose: Pose) {
  const body = createBody(build, pose);
  const at = (x: number, y: number) => flat(body.trunk([x, y, 0]));
  const toward = (point: Vec) => flat(less(put(body.head, point), put(body.head, [0, 0, 0])));
  const hand = ([shoulder, , wrist]: Limb): Vec => less(wrist, shoulder);
  return {
    hip: at(0, build.hipY),
    hips: angleOf(way(at(-0.3, build.hipY), at(0.3, build.hipY))),
    trunk: angleOf(way(at(0, build.shoulderY), at(0, build.waistY))),
    crown: angleOf(toward([0, 1, 0])),
    look: toward([0, 0, 1]),
    yaw: pose.chest[0] + pose.hips.turn[0],
    lifts: body.arms.map(([shoulder]) => shoulder[1] - at(0, build.shoulderY)[1]),
    hands: body.arms.map(hand),
    feet: body.legs.map(([, , ankle]) => flat(ankle)),
  };
}

const still = frontOf(standing);

/** How someone on a photo holds themselves, compared to how they stood there. Turns go clockwise. */
export interface Bearing {
  /** All of them moves so far, in dots. */
  shift: Dot;
  hips: number;
  chest: number;
  head: number;
  /** Where the face looks, and where the chest is turned: to the right, and down. */
  look: Dot;
  yaw: number;
  /** How far each shoulder goes down, in dots. */
  lifts: readonly number[];
  /** The joints of each limb, from the trunk outwards. */
  arms: readonly (readonly number[])[];
  legs: readonly (readonly number[])[];
}

/** Takes over a pose, as far as a flat picture bears it. Arms that can't bend only swing a little. */
export function takeOver(joints: Joints, pose: Pose, bends: readonly boolean[] = []): Bearing {
  const { waist, unit, legs } = joints;
  const now = frontOf(pose);
  const [aside, down] = way(still.hip, now.hip);
  const turned = Math.sin(pose.facing ?? 0);
  const shift: Dot = [1.15 * aside * unit, (0.65 * down - 0.1) * unit];
  const hips = 0.9 * wrapped(now.hips - still.hips);
  const lean = atMost(0.4, 1.2 * wrapped(now.trunk - still.trunk));
  const crown = atMost(0.4, 1.3 * wrapped(now.crown - still.crown));
  return {
    shift,
    hips,
    chest: lean - hips,
    head: crown - lean,
    look: plus(now.look, [0.5 * turned, 0]),
    yaw: now.yaw + turned,
    lifts: joints.arms.map((_, side) => (now.lifts[side]! - still.lifts[side]!) * unit),
    arms: joints.arms.map((arm, side) => {
      const [upper, lower] = bendArm(arm, side, now.hands[side]!);
      return bends[side] ? [upper - lean, lower - upper] : [atMost(0.3, 0.3 * upper), 0];
    }),
    legs: legs.map((leg, side) => {
      const root = plus(around(waist, hips, leg[0]), shift);
      const [across, up] = way(still.feet[side]!, now.feet[side]!);
      const step: Dot = [across, 1.5 * up];
      const [thigh, shin] = bendLeg(leg, side, root, plus(leg[2], step, unit));
      return [thigh - hips, shin - thigh, -0.8 * shin];
    }),
  };
}

/** The directions of two bones that reach for a place. Their joint goes to one side, and they stay as long as they are. */
function reach(upper: number, lower: number, to: Dot, pole: Dot): [Dot, Dot] {
  const whole = upper + lower;
  const far = Math.min(long(to), 0.998 * whole) || 1;
  const [x, y] = [to[0] / (long(to) || 1), to[1] / (long(to) || 1)];
  const toPole = -y * pole[0] + x * pole[1];
  const side = Math.sign(toPole) || 1;
  // A limb that points where its joint would go is stretched: so it never snaps to the other side.
  const straight = far + (0.998 * whole - far) * smooth(0.35, 0, Math.abs(toPole));
  const middle = (upper ** 2 - lower ** 2 + straight ** 2) / (2 * straight);
  const out = side * Math.sqrt(Math.max(0, upper ** 2 - middle ** 2));
  const joint: Dot = [x * middle - y * out, y * middle + x * out];
  return [joint, way(joint, [x * straight, y * straight])];
}

/** Arms go from across the chest downwards, outwards and up; this is how far they have come, the same for both sides. */
function liftOf([x, y]: Dot, side: number): number {
  const angle = Math.atan2(y, side ? x : -x);
  return angle < -2.7 ? angle + 2 * Math.PI : angle;
}

/** How far the bones of an arm turn, so that its hand goes where that of a painted figure is. */
function bendArm([shoulder, elbow, wrist]: Chain, side: number, hand: Vec): [number, number] {
  const out = side ? 1 : -1;
  const [upper, lower] = [way(shoulder, elbow), way(elbow, wrist)];
  const whole = long(upper) + long(lower);
  const [x, y] = [hand[0] / build.arm, hand[1] / build.arm];
  // What points to the viewer is held out a little instead: a flat arm can't get shorter.
  const flatness = Math.max(0, 1 - Math.hypot(x, y) / 0.6);
  const to: Dot = [(x + 0.35 * out * flatness) * whole, (y - 0.25 * flatness) * whole];
  const [one, other] = reach(long(upper), long(lower), to, [0.9 * out, 0.44]);
  const turn = (liftOf(one, side) - liftOf(upper, side)) * out;
  const fold = wrapped(angleOf(other) - angleOf(one) - angleOf(lower) + angleOf(upper));
  return [turn, turn + fold];
}

/** Feet stand where they are put, and knees bend outwards. */
function bendLeg([hip, knee, ankle]: Chain, side: number, root: Dot, end: Dot): [number, number] {
  const [thigh, shin] = [way(hip, knee), way(knee, ankle)];
  const [one, other] = reach(long(thigh), long(shin), way(root, end), [side ? 1 : -1, 0]);
  return [wrapped(angleOf(one) - angleOf(thigh)), wrapped(angleOf(other) - angleOf(shin))];
}

/** From a place to the nearest one of a bone. */
export function toBone(at: Dot, from: Dot, to: Dot): number {
  const bone = way(from, to),
    own = way(from, at);
  const part = (own[0] * bone[0] + own[1] * bone[1]) / (long(bone) ** 2 || 1);
  return long(way(at, plus(from, bone, Math.max(0, Math.min(1, part)))));
}
