import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { around, type Bearing, type Chain, type Joints, long, plus, toBone, way } from "./rig";

/** What a layer of a puppet shows: one of the limbs, or the trunk with the head and all other limbs. */
export interface Held {
  arms: readonly boolean[];
  legs: readonly boolean[];
  isLimb: boolean;
}

/** A joint at which a picture is bent, and how far each dot of it goes along. */
interface Hinge {
  at: Dot;
  share(dot: Dot): number;
}

/** How far a dot lies beyond a joint, in the direction of a bone. */
const beyond = (from: Dot, to: Dot, dot: Dot) => {
  const [bone, own] = [way(from, to), way(from, dot)];
  return (bone[0] * own[0] + bone[1] * own[1]) / (long(bone) || 1);
};

/** The turn grows from one place of the bone to the other, in units of painted figures. */
const bend = (from: Dot, to: Dot, start: number, end: number): Hinge => ({
  at: from,
  share: (dot) => smooth(start, end, beyond(from, to, dot)),
});

const partly = ({ at, share }: Hinge, part: (dot: Dot) => number): Hinge => ({
  at,
  share: (dot) => share(dot) * part(dot),
});

function legHinges({ legs, unit }: Joints, held: Held): Hinge[] {
  const toLeg = (dot: Dot, [one, two, three]: Chain) =>
    Math.min(toBone(dot, one, two), toBone(dot, two, three));
  return legs.flatMap(([hip, knee, ankle], side) => {
    const [own, other] = [legs[side]!, legs[1 - side]!];
    const part = (dot: Dot) => {
      if (!held.legs[side]) return 0;
      return held.isLimb ? 1 : smooth(-unit, unit, toLeg(dot, other) - toLeg(dot, own));
    };
    return [
      bend(ankle, plus(ankle, [0, 1]), -0.3 * unit, 0.3 * unit),
      bend(knee, ankle, -0.5 * unit, 0.5 * unit),
      bend(hip, knee, -0.1 * unit, 1.1 * unit),
    ].map((hinge) => partly(hinge, part));
  });
}

function armHinges({ arms, unit }: Joints, held: Held): Hinge[] {
  return arms.flatMap(([shoulder, elbow, wrist], side) => {
    // A forearm may have been folded back over the upper arm.
    const lower = (dot: Dot) =>
      smooth(-0.3 * unit, 0.3 * unit, toBone(dot, shoulder, elbow) - toBone(dot, elbow, wrist));
    const upper = bend(shoulder, elbow, -0.35 * unit, 0.35 * unit);
    const whole = (dot: Dot) => Math.max(upper.share(dot), lower(dot));
    return [
      { at: elbow, share: lower },
      { at: shoulder, share: whole },
    ].map((hinge) => partly(hinge, () => (held.arms[side] ? 1 : 0)));
  });
}

/** The outermost joints come first: what hangs on a joint is bent before it. */
function hingesOf(joints: Joints, held: Held): Hinge[] {
  const { face, size, neck, waist } = joints;
  const head = ([x, y]: Dot) => {
    const [a, b] = [(x - face[0]) / size, (y - face[1]) / size];
    return held.isLimb ? 0 : smooth(2, 1.1, Math.hypot(a / 1.5, b / (b < 0 ? 2.4 : 1.4)));
  };
  const chest = bend(waist, neck, 0, 0.8 * long(way(neck, waist)));
  return [
    ...legHinges(joints, held),
    ...armHinges(joints, held),
    { at: neck, share: head },
    held.arms.includes(true) ? { at: waist, share: () => 1 } : chest,
    { at: waist, share: () => 1 },
  ];
}

/** The turns of a bearing, in the order of the hinges. */
const turnsOf = ({ hips, chest, head, arms, legs }: Bearing) => [
  ...legs.flatMap((leg) => leg.toReversed()),
  ...arms.flatMap((arm) => arm.toReversed()),
  head,
  chest,
  hips,
];

/** What of the trunk and the head isn't flat, and what hangs loosely, from 0 to 1. */
function reliefOf({ face, size, neck, waist, unit, legs }: Joints) {
  /** The middle of the face stands out, and so does the chest. */
  const brow = ([x, y]: Dot) =>
    Math.max(0, 1 - ((x - face[0]) / size / 1.2) ** 2 - ((y - face[1]) / size / 1.7) ** 2);
  const breast = ([x, y]: Dot) =>
    Math.max(0, 1 - ((x - neck[0]) / unit / 1.5) ** 2) *
    smooth(neck[1] - unit, neck[1] + unit, y) *
    smooth(waist[1] + unit, waist[1], y);
  /** Hair beside the neck, and skirts. */
  const loose = (dot: Dot) => {
    const [a, b] = [Math.abs(dot[0] - face[0]) / size, (dot[1] - face[1]) / size];
    if (dot[1] < waist[1])
      return 0.8 * smooth(0.9, 1.6, a) * smooth(4, 2.5, a) * smooth(0, 2, b) * smooth(6, 3, b);
    const toLegs = legs.map(([hip, knee]) => toBone(dot, hip, knee));
    return 0.9 * smooth(0.4 * unit, 1.5 * unit, Math.min(...toLegs));
  };
  return { brow, breast, loose };
}

/** Tells for some dots of a layer where they are when someone moves. */
export function createSkin(joints: Joints, held: Held, dots: readonly Dot[]) {
  const { size, unit } = joints;
  const hinges = hingesOf(joints, held);
  const shares = hinges.map(({ share }) => Float32Array.from(dots, share));
  const relief = reliefOf(joints);
  const ofTrunk = (share: (dot: Dot) => number) =>
    Float32Array.from(dots, (dot) => (held.isLimb ? 0 : share(dot)));
  const [brow, breast, loose] = [relief.brow, relief.breast, relief.loose].map(ofTrunk);
  const lifted = joints.arms.map(([shoulder], side) =>
    held.arms[side]
      ? Float32Array.from(dots, () => 1)
      : ofTrunk((dot) => Math.exp(-((long(way(shoulder, dot)) / unit / 1.1) ** 2))),
  );

  function place(at: number, { look, yaw, lifts, shift }: Bearing, turns: readonly number[]): Dot {
    const head = turns.length - 3;
    let dot = dots[at]!;
    for (const [index, turn] of turns.entries()) {
      if (index === head) {
        const lift = lifts.reduce((sum, far, side) => sum + far * lifted[side]![at]!, 0);
        const out = 0.3 * size * brow![at]!;
        const aside = out * look[0] + 0.35 * unit * yaw * breast![at]!;
        dot = plus(dot, [aside, out * look[1] + lift]);
      }
      const far = turn * shares[index]![at]!;
      if (Math.abs(far) > 0.001) dot = around(hinges[index]!.at, far, dot);
    }
    return plus(dot, shift);
  }

  return (bearing: Bearing, late: Bearing): Dot[] => {
    const [now, before] = [turnsOf(bearing), turnsOf(late)];
    return dots.map((_, at) => {
      const dot = place(at, bearing, now);
      return loose![at]! > 0.02 ? plus(dot, way(dot, place(at, late, before)), loose![at]) : dot;
    });
  };
}
