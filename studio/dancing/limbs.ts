import type { Canvas } from "@napi-rs/canvas";
import { maskOf } from "../photos/mask";
import { blank, type Dot, disc } from "../renderer/paint";
import { type Chain, type Joints, long, plus, toBone, way } from "./rig";

const mid = (from: Dot, to: Dot, part: number): Dot => plus(from, way(from, to), part);

interface Bone {
  from: Dot;
  to: Dot;
  thick: number;
}

/** All but the head, in the order of the parts. Animals have no arms, and their places stay empty. */
export function bonesOf({ neck, waist, arms, legs, unit }: Joints): Bone[] {
  const middle = plus(neck, way(neck, waist), 0.55);
  const bone = (from: Dot, to: Dot, thick: number): Bone => ({ from, to, thick });
  const none = bone([-1e6, 0], [-1e6, 0], 0.1);
  return [
    bone(neck, middle, 1),
    bone(middle, waist, 1),
    ...[0, 1].flatMap((side) => {
      const arm = arms[side];
      return arm
        ? [bone(arm[0], arm[1], 0.45), bone(arm[1], mid(arm[1], arm[2], 1.4), 0.35)]
        : [none, none];
    }),
    ...legs.flatMap(([hip, knee, ankle]) => [
      bone(hip, knee, 0.5),
      bone(knee, ankle, 0.4),
      bone(ankle, plus(ankle, [0, 0.6 * unit]), 0.6),
    ]),
  ];
}

/** The first of them that belongs to a leg. */
const LEGS = 6;

/** In parts of a picture, at which its limbs are told apart. */
const ROUGH = 0.25;

/** Covers what of a picture is nearest to some bones of a limb, and all that is around its first joint. */
export function limbsOf({ width, height }: Canvas, joints: Joints) {
  const { unit } = joints;
  const bones = bonesOf(joints);
  const columns = Math.round(width * ROUGH);
  const nearest = Array.from({ length: columns * Math.round(height * ROUGH) }, (_, dot) => {
    const at: Dot = [(dot % columns) / ROUGH, Math.floor(dot / columns) / ROUGH];
    const away = bones.map(({ from, to }) => toBone(at, from, to));
    const shares = away.map((far, bone) => far / Math.max(LIMB, bones[bone]!.thick));
    const least = Math.min(...shares);
    // Beyond a joint, the outer bone goes on.
    const bone = shares.findLastIndex((share) => share < least + 1);
    if (away[bone]! < 1.15 * bones[bone]!.thick * unit) return bone;
    return bone < LEGS ? 0 : -1;
  });
  return (own: readonly number[], joint: Dot): Canvas => {
    const cover = nearest.map((bone) => (own.includes(bone) ? 255 : 0));
    const pen = blank(width, height);
    pen.drawImage(maskOf(cover, columns), 0, 0, width, height);
    disc(pen, ...joint, LIMB * unit);
    return pen.canvas;
  };
}

/** About half as wide as arms and legs are. */
const LIMB = 0.42;

/** An arm is free if it is wholly seen, and nothing is beside it, neither outside nor towards the trunk. */
function isFree(
  picture: Canvas,
  [shoulder, elbow, wrist]: Chain,
  side: number,
  unit: number,
): boolean {
  const pen = picture.getContext("2d");
  const isSeen = ([x, y]: Dot) =>
    pen.getImageData(Math.round(x), Math.round(y), 1, 1).data[3]! > 128;
  const isApart = (from: Dot, to: Dot, part: number) => {
    const [x, y] = way(from, to);
    const out = ((side ? 1 : -1) * unit) / (long([x, y]) || 1);
    const beside = (far: number) => plus(mid(from, to, part), [y, -x], far * out);
    const hasGap = [-0.35, -0.5, -0.65, -0.8].some((far) => !isSeen(beside(far)));
    return isSeen(beside(0)) && !isSeen(beside(0.7)) && hasGap;
  };
  // What points to the viewer can't be turned.
  const isFlat = long(way(elbow, wrist)) > 0.55 * long(way(shoulder, elbow));
  return (
    isFlat &&
    isSeen(mid(shoulder, elbow, 0.5)) &&
    isApart(shoulder, elbow, 0.85) &&
    [0.4, 0.75, 1].every((part) => isApart(elbow, wrist, part))
  );
}

/** Covers each arm that can move by itself. */
export function freeArms(picture: Canvas, joints: Joints): (Canvas | undefined)[] {
  const { arms, legs } = joints;
  // Of those who are cut off, the hands are seldom seen.
  const free = arms.map((arm, side) => legs.length > 0 && isFree(picture, arm, side, joints.unit));
  if (!free.includes(true)) return [];
  const cover = limbsOf(picture, joints);
  return arms.map(([shoulder], side) =>
    free[side] ? cover([2 + 2 * side, 3 + 2 * side], shoulder) : undefined,
  );
}
