import type { Canvas } from "@napi-rs/canvas";
import { builds, createBody, type Limb, standing } from "../figures/body";
import { type Body, between, direction, distance, type Joint } from "../photos/joints";
import { alphaOf } from "../photos/mask";
import type { Camera } from "../renderer/camera";
import { curve, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import type { Form } from "./hanging";

/** Someone on a photo as clothes need to know them, and the camera that sees them so. */
export interface Stance {
  form: Omit<Form, "colour">;
  camera: Camera;
}

/** They are measured like a painted woman, whose trunk is so long. */
const { shoulderY, hipY } = builds.woman;
const trunk = hipY - shoulderY;

/** Half the width of a limb at its three joints, in metres, and how far they come forward. */
const arm = [
    [0.05, -0.05],
    [0.043, 0.1],
    [0.032, 0.25],
  ] as const,
  leg = [
    [0.085, 0],
    [0.06, 0.05],
    [0.045, 0],
  ] as const;

/** So far ahead are arms that are held before the belly. */
const beforeTrunk = 1.1;

/** A joint that is seen less surely lies behind something. */
export const hidden = 0.5;

export function stanceOf(cover: Canvas, body: Body): Stance {
  const { neck, waist, metre, shoulders, hips } = body;
  const zoom = (0.5 * metre) / trunk;
  const camera = { zoom, x: neck[0], y: neck[1] - shoulderY * zoom, distance: 60 };
  const alpha = alphaOf(cover.getContext("2d"));
  const isCovered = (x: number, y: number) =>
    x >= 0 && x < cover.width && alpha[Math.floor(y) * cover.width + Math.floor(x)]! > 128;
  /** From a joint outwards to the edge of the body. */
  const reach = ([x, y]: Dot, [across, down]: Dot) => {
    let far = 0;
    while (far < 0.14 * metre && isCovered(x + across * far, y + down * far)) far += 2;
    return far / metre;
  };
  const middle = between(neck, waist);
  const outward = ([x, y]: Dot, from: Dot, to: Dot): Dot => {
    const [across, down] = direction(from, to);
    const sign = down * (x - middle[0]) - across * (y - middle[1]) > 0 ? 1 : -1;
    return [sign * down, -sign * across];
  };
  const isOnTrunk = ([x, y]: Dot) =>
    Math.abs(x - middle[0]) < 0.4 * distance(...shoulders) && y < waist[1];
  const isTurned = shoulders[0][0] < shoulders[1][0];
  const pair = ([own, other]: readonly [Joint, Joint]) => (isTurned ? [own, other] : [other, own]);
  /** The network sees joints somewhat inside of where they are, so the edge of the body counts too. */
  const limb = (joints: readonly Joint[], sizes: typeof arm | typeof leg): Limb => {
    const [start, joint, end] = joints.map(([x, y], index) => {
      const from = joints[Math.max(0, index - 1)]!,
        to = joints[Math.min(2, index + 1)]!;
      const out = outward([x, y], [from[0], from[1]], [to[0], to[1]]);
      const [half, usual] = sizes[index]!;
      const isBefore = sizes === arm && index > 0 && isOnTrunk([x, y]);
      const ahead = isBefore ? beforeTrunk : usual;
      const aside = Math.max(-0.015, Math.min(0.035, reach([x, y], out) - half)) * metre;
      return [
        (x + out[0] * aside - camera.x) / zoom,
        (y + out[1] * aside - camera.y) / zoom,
        ahead,
      ] as const;
    });
    const root = [start![0] * 0.45, start![1] - 0.05, -0.05] as const;
    if (joints[1]![2] > hidden) return [start!, joint!, end!, root];
    // Nobody knows where an arm goes that can't be seen: behind the body it does no harm.
    const [x, y] = [0.7 * start![0], start![1]];
    return [[x, y, -0.4], [x, y + 1.6, -0.6], [x, y + 3, -0.6], root];
  };
  const limbs = (
    [first, second, third]: readonly (readonly [Joint, Joint])[],
    sizes: typeof arm | typeof leg,
  ) => {
    const [one, two, three] = [pair(first!), pair(second!), pair(third!)];
    return [0, 1].map((side) => limb([one[side]!, two[side]!, three[side]!], sizes));
  };
  const [left, right] = limbs([shoulders, body.elbows, body.wrists], arm);
  const [leftLeg, rightLeg] = limbs([hips, body.knees, body.ankles], leg);

  const wide = (right![0][0] - left![0][0]) / 2,
    // Hands that hang beside the hips make them seem wider.
    low = Math.max(0.5, Math.min(0.56, (rightLeg![0][0] - leftLeg![0][0]) / 2 / wide)) * wide;
  const plain = createBody({ ...builds.woman, bust: 0.5 }, standing);
  const size = curve`0.7 1, 1.3 1.05, 1.9 ${wide / 0.93}, 3.2 ${(wide + low) / 1.2}, 4.6 ${low / 0.43}`;
  const lean = (waist[0] - neck[0]) / zoom,
    long = (waist[1] - neck[1]) / zoom / trunk;
  const slope = (one: Dot | Joint, other: Dot | Joint) =>
    (other[1] - one[1]) / Math.max(1, other[0] - one[0]);
  const [high, deep] = [pair(shoulders), pair(hips)].map(([one, other]) => slope(one!, other!));
  return {
    camera,
    form: {
      build: { shoulderX: wide, shoulderY, hipY, arms: 1.05, legs: 0.95 },
      skin(around, y, out) {
        const [x, , z] = plain.skin(around, y, out);
        return [x * size(y), y, z * Math.min(1.1, size(y))];
      },
      trunk([x, y, z]) {
        const down = (y - shoulderY) / trunk;
        const tilt = high! + (deep! - high!) * smooth(0, 1, down);
        return [
          x + lean * Math.max(0, down),
          shoulderY + (y - shoulderY) * (down > 0 ? long : 1) + x * tilt,
          z,
        ];
      },
      arms: [left!, right!],
      legs: [leftLeg!, rightLeg!],
    },
  };
}
