import { type Build, builds, createBody, type Pose, standing } from "../figures/body";
import { direction, distance } from "../photos/joints";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { less, put, type Vec } from "../renderer/space";
import type { Arm } from "./dancers";

export const plus = ([x, y]: Dot, [across, down]: Dot, by = 1): Dot => [
  x + across * by,
  y + down * by,
];
export const way = (from: Dot, to: Dot): Dot => [to[0] - from[0], to[1] - from[1]];
export const long = ([x, y]: Dot) => Math.hypot(x, y);
const angleOf = ([x, y]: Dot) => Math.atan2(y, x);
export const atMost = (most: number, value: number) => Math.max(-most, Math.min(most, value));

/** Turns a place around another one. */
export function around([x, y]: Dot, angle: number, [across, down]: Dot): Dot {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const [a, b] = [across - x, down - y];
  return [x + a * cos - b * sin, y + a * sin + b * cos];
}

/** Tells how far along a bone a dot lies, 0 at its start and 1 at its end, and how far beside it. */
export function besideBone(from: Dot, to: Dot): (dot: Dot) => Dot {
  const long = distance(from, to);
  const [across, down] = direction(from, to);
  return ([x, y]) => {
    const [a, b] = [x - from[0], y - from[1]];
    return [(a * across + b * down) / long, b * across - a * down];
  };
}

/** The shorter way round. */
const wrapped = (angle: number) => angle - Math.round(angle / (2 * Math.PI)) * 2 * Math.PI;

/** How an arm is held as it is seen: the direction of its upper half, and how its lower half turns from there. */
interface Held {
  upper: number;
  bend: number;
}

function heldAs(shoulder: Dot, elbow: Dot, wrist: Dot): Held {
  // What points to the viewer hardly has a direction: it hangs.
  const toward = (from: Dot, to: Dot) => angleOf(plus(way(from, to), [0, 0.25]));
  const upper = toward(shoulder, elbow);
  return { upper, bend: wrapped(toward(elbow, wrist) - upper) };
}

/** How far the lower half of an arm on a photo turns at its elbow, as far as the upper one can't follow a pose. */
export function bendOf({ side, joints }: Arm, { arms }: Bearing) {
  const still = heldAs(...joints);
  const { upper, bend } = arms[side < 0 ? 0 : 1]!;
  const up = wrapped(side * (still.upper - upper) - 1.2) + 1.2;
  return side * bentBy(side * wrapped(bend - still.bend - side * up));
}

/** How far an arm is raised: the higher a pose has its hand, the farther, but always to above the elbow. */
const raisedAs = ({ upper, bend }: Held) =>
  0.75 + 0.25 * smooth(1.9, 0.4, Math.sin(upper) + Math.sin(upper + bend));

/** So far a forearm goes before the body, and away from it: a photo has no arm that could be seen to turn there. */
const BEFORE = 2.6,
  AWAY = 0.12;

/** Softly less than a pose asks for. What is folded altogether hangs, or it would jump from one side to the other. */
function bentBy(far: number): number {
  const most = far > 0 ? BEFORE : AWAY;
  return most * Math.tanh(far / most) * smooth(Math.PI, 2.6, Math.abs(far));
}

const build: Build = builds.woman;
const flat = ([x, y]: Vec): Dot => [x, y];

/** A painted figure in a pose, as it is seen from the front. */
function frontOf(pose: Pose) {
  const body = createBody(build, pose);
  const at = (x: number, y: number) => flat(body.trunk([x, y, 0]));
  const toward = (point: Vec) => flat(less(put(body.head, point), put(body.head, [0, 0, 0])));
  return {
    hip: at(0, build.hipY),
    trunk: angleOf(way(at(0, build.shoulderY), at(0, build.waistY))),
    crown: angleOf(toward([0, 1, 0])),
    look: toward([0, 0, 1]),
    shoulders: body.arms.map(([shoulder]) => shoulder[1] - at(0, build.shoulderY)[1]),
    arms: body.arms.map(([shoulder, elbow, hand]) =>
      heldAs(flat(shoulder), flat(elbow), flat(hand)),
    ),
  };
}

const still = frontOf(standing);

/** How someone on a photo holds themselves, compared to how they stood there. Turns go clockwise. */
export interface Bearing {
  /** Their hips move so far aside and down, in the measure of painted figures. */
  shift: Dot;
  /** Both are told as they are seen, not from the chest to the head. */
  chest: number;
  head: number;
  /** Where the face looks: to the right, and down. */
  look: Dot;
  /** How far the chest turns to the right, in radians. */
  turn: number;
  /** How far each shoulder goes down, the one on the left of the picture first. */
  shoulders: readonly number[];
  /** The same order. */
  arms: readonly Held[];
  /** How far arms are raised that hang free on the photo, from 0 to 1. */
  raised: readonly number[];
  /** How far each foot goes to the right and up, in the same order and the measure of painted figures. */
  feet: readonly Dot[];
}

/** Takes over a pose, as far as a photo bears it: farther, the cloth of a sleeve or a neck would seem to stretch. */
export function takeOver(pose: Pose): Bearing {
  const now = frontOf(pose);
  const [aside, down] = way(still.hip, now.hip);
  // Who lifts a foot stands on the other one.
  const [left, right] = pose.feet.map(([, height]) => height) as [number, number];
  return {
    shift: [atMost(0.85, aside + 0.3 * (left - right)), 0.8 * down],
    chest: atMost(0.22, 1.2 * wrapped(now.trunk - still.trunk)),
    head: 1.5 * wrapped(now.crown - still.crown),
    turn: atMost(
      0.45,
      0.6 * (pose.hips.turn[0] + pose.chest[0]) + 0.45 * Math.sin(pose.facing ?? 0),
    ),
    look: [atMost(0.45, now.look[0] + 0.5 * Math.sin(pose.facing ?? 0)), atMost(0.3, now.look[1])],
    shoulders: now.shoulders.map((height, side) => atMost(0.3, height - still.shoulders[side]!)),
    arms: now.arms,
    raised: now.arms.map(raisedAs),
    feet: pose.feet.map(([, up]): Dot => [0, Math.max(0, atMost(0.5, up))]),
  };
}
