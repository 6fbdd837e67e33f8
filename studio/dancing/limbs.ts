import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, maskOf } from "../photos/mask";
import { middleOf, smooth } from "../renderer/curves";
import { blank, copyOf, type Dot } from "../renderer/paint";
import { differ, type Pixels, pixelsOf } from "../renderer/pixels";
import { type Chain, type Joints, long, plus, toBone, way } from "./rig";

/** In parts of a picture, at which its limbs are told apart. */
const ROUGH = 0.4;

/** The parts that are told apart: the trunk with the head, two arms, and thigh and shin of two legs. */
const TRUNK = 0,
  ARMS = 1,
  LEGS = 3;

type Bone = readonly [from: Dot, to: Dot];

/** The lines from which each part is grown. */
function seedsOf(joints: Joints, hasLegs: boolean): Bone[][] {
  const { face, size, neck, waist, arms, legs, unit } = joints;
  const inwards = (dot: Dot, to: Dot, part: number) => plus(dot, way(dot, to), part);
  const shoulders = arms.map(([shoulder]) => inwards(shoulder, neck, 0.45));
  const hips = legs.map(([hip]) => hip);
  const sides = shoulders.map((shoulder, side): Bone => [shoulder, hips[side] ?? waist]);
  // Long hair lies over the shoulders.
  const head: Bone[] = [-1.3, -0.8, 0, 0.8, 1.3].map((aside) => [
    plus(face, [aside * size, -size]),
    [face[0] + aside * size, neck[1]],
  ]);
  const thighs = legs.flatMap(([hip, knee, ankle]): Bone[][] => [
    [[inwards(hip, knee, hasLegs ? 0.25 : 0), knee]],
    [[inwards(knee, ankle, 0.2), ankle]],
  ]);
  const below: Bone[] = hasLegs ? [] : [[waist, plus(waist, [0, 9 * unit])], ...thighs.flat()];
  return [
    [...head, [neck, waist], ...sides, ...below],
    ...arms.map(([shoulder, elbow, wrist]): Bone[] => [
      [inwards(shoulder, elbow, 0.3), elbow],
      [elbow, plus(wrist, way(elbow, wrist), 0.4)],
    ]),
    ...(hasLegs ? thighs : []),
  ];
}

/** Grows all parts at once over what is seen. Where colours change they advance slowly, so that they meet there. */
function grow({ width, data }: Pixels, seeds: readonly Bone[][]): Int8Array {
  const parts = new Int8Array(data.length).fill(-1);
  const cost = new Int32Array(data.length).fill(1 << 30);
  const waiting: number[][] = [];
  const reach = (dot: number, far: number, part: number) => {
    if (data[dot]! >>> 24 < 40 || far >= cost[dot]!) return;
    cost[dot] = far;
    parts[dot] = part;
    waiting[far] ??= [];
    waiting[far].push(dot);
  };
  for (const [part, bones] of seeds.entries())
    for (const [from, to] of bones) {
      const steps = Math.ceil(long(way(from, to)) * ROUGH) + 1;
      for (let step = 0; step <= steps; step++) {
        const [x, y] = plus(from, way(from, to), step / steps);
        const column = Math.round(x * ROUGH),
          dot = Math.round(y * ROUGH) * width + column;
        if (column > 0 && column < width - 1 && dot >= 0 && dot < data.length) reach(dot, 0, part);
      }
    }
  for (let far = 0; far < waiting.length; far++) {
    for (const dot of waiting[far] ?? []) {
      if (cost[dot] !== far) continue;
      for (const next of [dot - 1, dot + 1, dot - width, dot + width])
        if (next >= 0 && next < data.length)
          reach(next, far + 4 + Math.min(60, differ(data[dot]!, data[next]!) >> 1), parts[dot]!);
    }
  }
  return parts;
}

const colourAt = ({ width, data }: Pixels, [x, y]: Dot) =>
  data[Math.round(y * ROUGH) * width + Math.round(x * ROUGH)] ?? 0;

/** The most that lies between the bones of a free arm and its outer edge, in units of painted figures. */
const THICK = 0.75;

/** So far below their joints the legs begin to be apart. */
export const HIPS = 0.75;

/** An arm that can move by itself: it bends, or only swings as a whole if its hand can't be seen well. */
interface Free {
  bends: boolean;
  /** How far the upper and the lower arm reach beside their bones. */
  thick: readonly [number, number];
  /** The same towards the trunk, where a bare arm hangs beside it: cloth farther in isn't of its short sleeve. */
  inner: number;
}

/** How an arm can move by itself; nothing if it lies before the trunk. */
function freedomOf(picture: Pixels, arm: Chain, { unit, face }: Joints): Free | undefined {
  const { width, height } = picture;
  const [shoulder, elbow, wrist] = arm;
  const isInside = ([x, y]: Dot) =>
    x > 0 && y > 0 && x * ROUGH < width - 1 && y * ROUGH < height - 1;
  const isSeen = (dot: Dot) => isInside(dot) && colourAt(picture, dot) >>> 24 > 100;
  /** From the middle of a bone to its nearer edge. */
  const halves = (from: Dot, to: Dot, ...parts: number[]) => {
    const [x, y] = way(from, to);
    const size = long([x, y]) || 1;
    return parts.flatMap((part) => {
      const dot = plus(from, [x, y], part);
      for (let far = 0; far < THICK; far += 0.05)
        for (const side of [far, -far])
          if (!isSeen(plus(dot, [-y, x], (side * unit) / size))) return far > 0 ? far * unit : [];
      return [];
    });
  };
  const upper = halves(shoulder, elbow, 0.6, 0.8, 0.95),
    lower = halves(elbow, wrist, 0.2, 0.4, 0.6, 0.8, 1);
  if (upper.length < 3) return undefined;
  const isWhole = isInside(plus(wrist, way(elbow, wrist), 0.5));
  // What points to the viewer can't be turned.
  const lowerArm = way(elbow, wrist);
  const isLong = long(lowerArm) > 0.45 * long(way(shoulder, elbow));
  const bends = isWhole && isLong && lower.length > 3;
  const widest = (halves: readonly number[]) => 1.45 * middleOf(halves) + 0.1 * unit;
  const thick = Math.max(0.4 * unit, widest(upper));
  const [x, y] = way(shoulder, elbow);
  const hangs = y > 1.5 * Math.abs(x);
  const isBare =
    differ(colourAt(picture, plus(elbow, lowerArm, 0.5)), colourAt(picture, face)) < 150;
  return {
    bends,
    thick: [thick, widest(lower.length > 0 ? lower : upper)],
    inner: hangs && isBare ? 1.1 * middleOf(upper) : thick,
  };
}

/** Whether something wider than legs hides them. */
function isSkirt(picture: Pixels, { legs, unit }: Joints) {
  const outwards = (from: Dot, to: Dot, side: number) => {
    const [x, y] = way(from, to);
    const size = (side ? -1 : 1) * (long([x, y]) || 1);
    const steps = [0.3, 0.5, 0.7, 0.9].map((part) => {
      let far = 0;
      const at = () => plus(plus(from, [x, y], part), [-y / size, x / size], far);
      while (far < 4 * unit && colourAt(picture, at()) >>> 24 > 100) far += unit / 20;
      return far;
    });
    return steps.reduce((one, other) => one + other, 0) / steps.length;
  };
  return legs.some(
    ([hip, knee, ankle], side) =>
      outwards(hip, knee, side) > 1.9 * outwards(knee, ankle, side) + 0.2 * unit,
  );
}

/** So many dots of the rough picture are smoothed together. */
const EVEN = 5;

/** Covers a part with an even edge, where it meets the others. */
function evened(parts: Int8Array, width: number, isOwn: (dot: number) => boolean): Canvas {
  const blurred = (cover: Uint8Array) => {
    const whole = maskOf(cover, width);
    const small = copyOf(whole, Math.max(whole.width, whole.height) / EVEN);
    const pen = blank(whole.width, whole.height);
    pen.drawImage(small, 0, 0, whole.width, whole.height);
    return alphaOf(pen);
  };
  const own = blurred(Uint8Array.from(parts, (_, dot) => (isOwn(dot) ? 255 : 0))),
    all = blurred(Uint8Array.from(parts, (part) => (part < 0 ? 0 : 255)));
  const share = (dot: number) => own[dot]! / (all[dot]! || 1);
  return maskOf(
    own.map((_, dot) => 255 * smooth(0.3, 0.5, share(dot))),
    width,
  );
}

const dotOf = (at: number, width: number): Dot => [
  (at % width) / ROUGH,
  Math.floor(at / width) / ROUGH,
];

/** Tells which dots belong to an arm. Those around its hand have other colours, as trousers or a skirt. */
function reachOf(
  picture: Pixels,
  [shoulder, elbow, wrist]: Chain,
  { thick, inner }: Free,
  { unit, waist, face }: Joints,
) {
  const upper = way(shoulder, elbow);
  /** On which side of the upper arm a place is. */
  const sideOf = (dot: Dot) => {
    const [x, y] = way(shoulder, dot);
    return Math.sign(upper[0] * y - upper[1] * x);
  };
  const toTrunk = sideOf(waist);
  const lower = way(elbow, wrist);
  const hand = plus(wrist, lower, 0.7);
  const skin = [-0.1, 0.1, 0.2, 0.3].map((part) => colourAt(picture, plus(wrist, lower, part)));
  const sleeve = colourAt(picture, plus(elbow, lower, 0.5)),
    cheek = colourAt(picture, face);
  /** Behind a hand there may be cloth like that of its sleeve. */
  const isCloth = (colour: number) =>
    differ(sleeve, cheek) > 110 && differ(colour, sleeve) < differ(colour, cheek);
  return (at: number, isGrown: boolean) => {
    const dot = dotOf(at, picture.width);
    const toHand = toBone(dot, wrist, hand);
    // Fingers may have grown together with a thigh.
    const seen = picture.data[at]!;
    if (toBone(dot, elbow, wrist) > toHand)
      return (
        toHand < 0.5 * unit && !isCloth(seen) && skin.some((colour) => differ(colour, seen) < 110)
      );
    const reach = sideOf(dot) === toTrunk ? inner : thick[0];
    return (
      isGrown && (toBone(dot, shoulder, elbow) < reach || toBone(dot, elbow, wrist) < thick[1])
    );
  };
}

/** Covers the limbs that can move by themselves; legs as thighs and shins. Only who stands can hide them in a skirt. */
export function limbsOf(picture: Canvas, joints: Joints, stands = true) {
  const small = pixelsOf(copyOf(picture, Math.max(picture.width, picture.height) * ROUGH));
  const { width } = small;
  const { unit, legs, hidden } = joints;
  const hasLegs = !(stands && isSkirt(small, joints));
  const parts = grow(small, seedsOf(joints, hasLegs));
  const toLeg = (dot: Dot, [hip, knee, ankle]: Chain) =>
    Math.min(toBone(dot, hip, knee), toBone(dot, knee, ankle));
  /** Between the legs there is no trunk. */
  const isThigh = (at: number, side: number) => {
    if (parts[at] !== TRUNK) return parts[at] === LEGS + 2 * side;
    const dot = dotOf(at, width);
    const [own, other] = [legs[side]!, legs[1 - side]!];
    return dot[1] > own[0][1] + HIPS * unit && toLeg(dot, own) < toLeg(dot, other);
  };
  const arms = joints.arms.map((arm, side) => {
    const free = hidden[side] ? undefined : freedomOf(small, arm, joints);
    if (!free) return undefined;
    const isWithin = reachOf(small, arm, free, joints);
    const isOwn = (at: number) => isWithin(at, parts[at] === ARMS + side);
    return { bends: free.bends, cover: evened(parts, width, isOwn) };
  });
  if (!hasLegs) return { arms, legs: [] };
  return {
    arms,
    legs: legs.map((_, side) => {
      const thigh = evened(parts, width, (at) => isThigh(at, side)),
        shin = evened(parts, width, (at) => parts[at] === LEGS + 2 * side + 1);
      return [thigh, shin] as const;
    }),
  };
}
