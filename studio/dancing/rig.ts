import { type Build, builds, createBody, type Limb, type Pose, standing } from "../figures/body";
import type { Dot } from "../renderer/paint";
import { less, put, type Vec } from "../renderer/sculpt";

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
  /** Only of those who are seen down to their feet. */
  legs: readonly Chain[];
  /** So many dots are one in the measure of painted figures. */
  unit: number;
  /** So far, in this measure, someone can move up whose photo ends below them. */
  room: number;
}

/** Where a place of the photo goes: `x` by the first two, `y` by the next ones. */
export type Way = readonly [number, number, number, number, number, number];

export const go = ([a, b, x, c, d, y]: Way, [across, down]: Dot): Dot => [
  a * across + b * down + x,
  c * across + d * down + y,
];

/** The same way for all places, so that `from` comes to `to`. */
const bring = (
  from: Dot,
  to: Dot,
  [a, b, c, d]: readonly [number, number, number, number],
): Way => [
  ...([a, b, to[0] - a * from[0] - b * from[1]] as const),
  ...([c, d, to[1] - c * from[0] - d * from[1]] as const),
];

/** Turns what is around a place. */
export function turn(from: Dot, to: Dot, angle: number, wide = 1): Way {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return bring(from, to, [wide * cos, -sin, wide * sin, cos]);
}

export const plus = ([x, y]: Dot, [across, down]: Dot, by = 1): Dot => [
  x + across * by,
  y + down * by,
];
export const way = (from: Dot, to: Dot): Dot => [to[0] - from[0], to[1] - from[1]];
export const long = ([x, y]: Dot) => Math.hypot(x, y);
/** From a place to the nearest one of a bone. */
export function toBone(at: Dot, from: Dot, to: Dot): number {
  const bone = way(from, to),
    own = way(from, at);
  const part = (own[0] * bone[0] + own[1] * bone[1]) / (long(bone) ** 2 || 1);
  return long(way(at, plus(from, bone, Math.max(0, Math.min(1, part)))));
}

const angleOf = ([x, y]: Dot) => Math.atan2(y, x);
const atMost = (most: number, value: number) => Math.max(-most, Math.min(most, value));
const rotated = ([x, y]: Dot, angle: number): Dot => [
  x * Math.cos(angle) - y * Math.sin(angle),
  x * Math.sin(angle) + y * Math.cos(angle),
];

/** From one direction to another, the shorter way round. */
function between(from: Dot, to: Dot): number {
  const angle = angleOf(to) - angleOf(from);
  return angle - Math.round(angle / (2 * Math.PI)) * 2 * Math.PI;
}

/** Brings a bone to other places. It may get shorter, but no thinner. */
export function stretch(from: Dot, to: Dot, newFrom: Dot, newTo: Dot, thick = 1): Way {
  const [old, now] = [way(from, to), way(newFrom, newTo)];
  const [x, y] = [old[0] / (long(old) || 1), old[1] / (long(old) || 1)],
    [u, v] = [now[0] / (long(now) || 1), now[1] / (long(now) || 1)];
  const share = long(now) / (long(old) || 1);
  return bring(from, newFrom, [
    share * u * x + thick * v * y,
    share * u * y - thick * v * x,
    share * v * x - thick * u * y,
    share * v * y + thick * u * x,
  ]);
}

/** What grows on a photo grows less than on painted figures. */
const grown = (size: number) => 1 + 0.4 * (size - 1);

const build = builds.woman;
const flat = ([x, y]: Vec): Dot => [x, y];

/** A painted figure in a pose, as it is seen from the front. */
function frontOf(pose: Pose) {
  const body = createBody(build, pose);
  const at = (x: number, y: number) => flat(body.trunk([x, y, 0]));
  const toward = (point: Vec) => flat(less(put(body.head, point), put(body.head, [0, 0, 0])));
  const chain = ([one, two, three]: Limb): Chain => [flat(one), flat(two), flat(three)];
  return {
    hip: at(0, build.hipY),
    hips: way(at(-0.3, build.hipY), at(0.3, build.hipY)),
    trunk: way(at(0, build.waistY), at(0, build.shoulderY)),
    neck: at(0, build.shoulderY),
    crown: toward([0, -1, 0]),
    look: toward([0, 0, 1]),
    yaw: pose.chest[0] + pose.hips.turn[0] + Math.sin(pose.facing ?? 0),
    arms: body.arms.map(chain),
    legs: body.legs.map(chain),
  };
}

const still = frontOf(standing);
type Front = typeof still;

/** How each part of someone on a photo is moved. */
export interface Moves {
  head: Way;
  /** Where the face looks: to the right, and down. */
  look: Dot;
  chest: Way;
  hips: Way;
  /** Upper and lower arms. */
  arms: readonly Way[][];
  /** Thighs, shins and feet. */
  legs: readonly Way[][];
  /** All of them leaves the ground so far. */
  hop: number;
}

/** Takes over a pose, as far as a flat picture bears it. Arms that aren't free go along with the trunk. */
export function takeOver(
  joints: Joints,
  pose: Pose,
  isFree: readonly boolean[],
  { broad = 1, waist: belly = 1, arms: thick = 1 }: Partial<Build>,
): Moves {
  const { neck, waist, unit, legs, room } = joints;
  const now = frontOf(pose);
  const [aside, down] = way(still.hip, now.hip);
  const isWhole = legs.length > 0,
    isPet = joints.arms.length === 0;
  // Whoever has no feet on the picture stays about where they are.
  const shift: Dot = isWhole
    ? [atMost(0.8, aside), atMost(0.9, down)]
    : [isPet ? 0.2 * aside : atMost(1.6 * room, 0.6 * aside), isPet ? Math.max(0, 0.6 * down) : 0];
  const tilt = 0.8 * between(still.hips, now.hips);
  const hips = turn(waist, plus(waist, shift, unit), tilt, grown(belly));
  const middle = plus(neck, way(neck, waist), 0.55);
  const lively = isWhole ? 1 : 1.5;
  const lean = atMost(isWhole ? 0.3 : 0.07 + 0.4 * room, lively * between(still.trunk, now.trunk));
  const wide = grown(broad) * (1 - 0.16 * Math.min(1, Math.abs(now.yaw)));
  const chest = turn(middle, go(hips, middle), lean, wide);
  return {
    head: turn(neck, go(chest, neck), atMost(0.35, lively * between(still.crown, now.crown))),
    look: plus(now.look, [0.4 * Math.sin(pose.facing ?? 0), 0]),
    chest,
    hips,
    arms: joints.arms.map((arm, side) =>
      moveArm(arm, side, now, { chest, unit, thick: grown(thick), isFree: isFree[side] }),
    ),
    legs: legs.map((leg, side) => moveLeg(leg, side, now, { hips, unit })),
    hop:
      unit *
      (isWhole
        ? 0
        : isPet
          ? atMost(0.9, Math.min(0, down))
          : Math.max(-room, Math.min(0.4 * room, 0.8 * down - 0.15))),
  };
}

interface Shoulders {
  chest: Way;
  unit: number;
  thick: number;
  isFree: boolean | undefined;
}

function moveArm([shoulder, elbow, wrist]: Chain, side: number, now: Front, on: Shoulders): Way[] {
  const { chest, unit, thick, isFree } = on;
  const old = still.arms[side]!,
    goal = now.arms[side]!;
  const lift = way(way(still.neck, old[0]), way(now.neck, goal[0]));
  const root = plus(go(chest, shoulder), lift, 0.5 * unit);
  if (!isFree) {
    const up = plus(root, [0, -0.3 * unit * raised(old, goal)]);
    // The elbow goes out, and the hand stays where it is.
    const out = 0.5 * unit * atMost(0.7, way(way(old[0], old[1]), way(goal[0], goal[1]))[0]);
    const bend = plus(go(chest, elbow), [out, 0]);
    return [
      stretch(shoulder, elbow, up, bend, thick),
      stretch(elbow, wrist, bend, go(chest, wrist)),
    ];
  }
  const swing = (start: Dot, from: Dot, to: Dot, [one, other]: readonly [Dot, Dot]): Dot => {
    const aim = way(one, other);
    // What points to the viewer looks shorter.
    const share = Math.max(0.75, Math.min(1, (2 * long(aim)) / build.arm + 0.1));
    const own = way(from, to);
    return plus(start, rotated(own, atMost(1.5, between(own, aim))), share);
  };
  const bend = swing(root, shoulder, elbow, [goal[0], goal[1]]),
    hand = swing(bend, elbow, wrist, [goal[1], goal[2]]);
  return [
    stretch(shoulder, elbow, root, bend, thick),
    stretch(elbow, wrist, bend, hand, (1 + thick) / 2),
  ];
}

/** How far an arm goes up, compared to one that hangs. */
const raised = (old: Chain, now: Chain) =>
  (way(old[0], old[2])[1] - way(now[0], now[2])[1]) / build.arm;

function moveLeg(
  [hip, knee, ankle]: Chain,
  side: number,
  now: Front,
  on: { hips: Way; unit: number },
): Way[] {
  const { hips, unit } = on;
  const [aside, down] = way(still.legs[side]![2], now.legs[side]![2]);
  const root = go(hips, hip),
    end = plus(ankle, [atMost(1, aside), atMost(1.6, down)], unit);
  const part = long(way(hip, knee)) / (long(way(hip, knee)) + long(way(knee, ankle)));
  // Knees that bend go outwards a little.
  const short = Math.max(0, 1 - long(way(root, end)) / long(way(hip, ankle)));
  const own = way(plus(hip, way(hip, ankle), part), knee);
  const bend = plus(
    plus(root, way(root, end), part),
    plus(own, [side ? 1 : -1, 0], 1.6 * short * unit),
  );
  return [stretch(hip, knee, root, bend), stretch(knee, ankle, bend, end), turn(ankle, end, 0)];
}
