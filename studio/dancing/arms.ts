import type { Canvas } from "@napi-rs/canvas";
import { between, direction, distance } from "../photos/joints";
import { maskOf, sharesOf } from "../photos/mask";
import { middleOf, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { divide } from "../retouching/divide";
import { cut } from "./apart";
import { around, atMost, type Bearing, type Held, heldAs, plus, wrapped } from "./rig";
import type { Arm, Sitter } from "./sitters";
import { createSkin } from "./skin";

/** Tells how far along a bone a dot lies, 0 at its start and 1 at its end, and how far beside it. */
function besideBone(from: Dot, to: Dot): (dot: Dot) => Dot {
  const long = distance(from, to);
  const [across, down] = direction(from, to);
  return ([x, y]) => {
    const [a, b] = [x - from[0], y - from[1]];
    return [(a * across + b * down) / long, b * across - a * down];
  };
}

/** How far a sleeve reaches to the side of an arm on which nothing else is. */
function sleeveOf({ side, joints: [shoulder, elbow] }: Arm, cover: Float32Array, photo: Canvas) {
  const [across, down] = direction(shoulder, elbow);
  const wide = [0.3, 0.4, 0.5, 0.6].map((part) => {
    const [x, y] = between(shoulder, elbow, part);
    const isSeen = (far: number) =>
      cover[
        Math.round(y - side * far * across) * photo.width + Math.round(x + side * far * down)
      ]! > 0.5;
    let far = 0;
    while (isSeen(far)) far++;
    return far;
  });
  return middleOf(wide);
}

/** Takes the arms that can be lifted off a body. The upper end of each sleeve stays, or there would be a gap. */
export function withoutArms({ photo, picture, arms, neck, hips, face, unit, ground }: Sitter) {
  if (arms.length === 0) return { body: picture, lifted: [] };
  const { width } = photo;
  const trunkLine = ({ side, joints: [shoulder] }: Arm): Dot[] => [
    plus(between(neck, shoulder, 0.75), [0, 0.9 * unit]),
    [hips[0] + side * 0.9 * unit, hips[1]],
    [hips[0] + side * 0.6 * unit, ground],
  ];
  const whole = sharesOf(picture, photo);
  const [trunk, ...covers] = divide(photo, whole, [
    { lines: [[face, neck, hips], ...arms.map(trunkLine)], wide: unit / 6 },
    ...arms.map(({ joints: [shoulder, elbow, wrist] }) => ({
      lines: [[between(shoulder, elbow, 0.2), elbow, between(elbow, wrist, 1.8)]],
      wide: unit / 5,
    })),
  ]);
  const lifted = arms.map((arm, at) => {
    const { side, joints } = arm;
    const beside = besideBone(joints[0], joints[1]);
    const sleeve = sleeveOf(arm, whole, photo);
    const own = covers[at]!.map((share, dot) => {
      if (whole[dot] === 0) return 0;
      const [part, aside] = beside([dot % width, Math.floor(dot / width)]);
      const inwards = (side * aside) / sleeve;
      // A sleeve has the colour of the shirt, so it is cut off along the arm, from the armpit to the elbow.
      const inner = 1.1 - 0.55 * Math.max(0, part);
      const upper = part < 0.8 ? whole[dot]! * smooth(inner, inner - 0.15, inwards) : 0;
      const cover = smooth(-0.5, -0.2, part) * (upper + (share - upper) * smooth(0.6, 0.8, part));
      // What stayed of a sleeve would hang below a lifted arm.
      const gone =
        smooth(0.2, 0.4, part) *
        Math.max(smooth(inner, inner - 0.3, inwards), smooth(0.6, 0.8, part));
      trunk![dot]! += share - cover * gone;
      return 255 * cover;
    });
    return { arm, picture: cut(picture, maskOf(own, width), true) };
  });
  const rest = maskOf(
    trunk!.map((share) => 255 * Math.max(0, Math.min(1, share))),
    width,
  );
  return { body: cut(picture, rest, true), lifted };
}

/** So far elbows go up from where they hang, and before the body: farther, sleeves would tear. */
const HIGHEST = 0.75,
  INWARDS = 0.3;

/** Where some dots of an arm are when somebody moves. */
export function createArm(sitter: Sitter, { side, joints }: Arm, dots: readonly Dot[]) {
  const [shoulder, elbow, wrist] = joints;
  const still = heldAs(...joints);
  const [upper, lower] = [besideBone(shoulder, elbow), besideBone(elbow, wrist)];
  const shares = dots.map((dot) => [
    smooth(-0.3, 0.15, upper(dot)[0]),
    smooth(-0.08, 0.1, lower(dot)[0]),
  ]);
  const move = createSkin(sitter, [shoulder, elbow, ...dots]);
  const turnsOf = ({ upper, bend }: Held): Dot => {
    const up = wrapped(side * (still.upper - upper) - 1.2) + 1.2;
    const lift = Math.max(-INWARDS, Math.min(HIGHEST, up));
    // Where an elbow can't follow, the hand still goes where it should.
    return [-side * lift, atMost(2.3, wrapped(bend - still.bend) - side * (up - lift))];
  };
  return (bearing: Bearing, before?: Bearing): Dot[] => {
    const [root, joint, ...moved] = move(bearing, before) as [Dot, Dot, ...Dot[]];
    const [lift, bend] = turnsOf(bearing.arms[side < 0 ? 0 : 1]!);
    return moved.map((dot, at) =>
      around(root, lift * shares[at]![0]!, around(joint, bend * shares[at]![1]!, dot)),
    );
  };
}
