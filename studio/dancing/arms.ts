import { between, distance } from "../photos/joints";
import { maskOf, sharesOf } from "../photos/mask";
import { smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { divide } from "../retouching/divide";
import { cut } from "./apart";
import { around, type Bearing, besideBone, plus, turnsOf, way } from "./rig";
import type { Arm, Sitter } from "./sitters";
import { createSkin } from "./skin";

/** The part of a forearm by which its elbow is measured. */
const RING = 0.2;

/** Takes off the forearms that can be lifted. Upper arms stay, or sleeves would tear. */
export function withoutArms({ photo, picture, arms, neck, hips, face, unit, ground }: Sitter) {
  if (arms.length === 0) return { body: picture, lifted: [] };
  const { width } = photo;
  const trunkLine = ({ side, joints: [shoulder] }: Arm): Dot[] => [
    plus(between(neck, shoulder, 0.75), [0, 0.9 * unit]),
    [hips[0] + side * 0.9 * unit, hips[1]],
    [hips[0] + side * 0.6 * unit, ground],
  ];
  const rest = sharesOf(picture, photo);
  const [, ...covers] = divide(photo, rest, [
    { lines: [[face, neck, hips], ...arms.map(trunkLine)], wide: unit / 6 },
    ...arms.map(({ joints: [shoulder, elbow, wrist] }) => ({
      lines: [[between(shoulder, elbow, 0.2), elbow, between(elbow, wrist, 1.8)]],
      wide: unit / 5,
    })),
  ]);
  const placeOf = (dot: number): Dot => [dot % width, Math.floor(dot / width)];
  const lifted = arms.map((arm, at) => {
    const cover = covers[at]!;
    const [shoulder, joint, wrist] = arm.joints;
    const along = besideBone(joint, wrist);
    const ring = [...cover.keys()].filter(
      (dot) => cover[dot]! > 0.5 && Math.abs(along(placeOf(dot))[0]) < RING / 2,
    );
    const thick = ring.length / RING / distance(joint, wrist) / 2;
    // It turns about the middle of the arm, or it would be beside the upper one.
    const elbow = ring
      .map(placeOf)
      .reduce((sum, dot) => plus(sum, dot, 1 / ring.length), [0, 0] as Dot);
    const own = cover.map((share, dot) => {
      if (share === 0) return 0;
      // Both have the elbow, which is round, so that no gap opens there and no corner sticks out.
      const round = smooth(1.05, 0.9, distance(elbow, placeOf(dot)) / thick),
        [part] = along(placeOf(dot));
      rest[dot]! -= share * Math.min(1 - round, smooth(-0.03, 0.03, part));
      return 255 * share * Math.max(round, smooth(-0.03, 0.03, part));
    });
    const joints = [shoulder, elbow, wrist] as const;
    return { arm: { ...arm, joints }, picture: cut(picture, maskOf(own, width), true) };
  });
  const trunk = maskOf(
    rest.map((share) => 255 * share),
    width,
  );
  return { body: cut(picture, trunk, true), lifted };
}

/** Where the fingers of an arm end. */
export const fingersOf = ({ joints: [, elbow, wrist] }: Arm): Dot => between(elbow, wrist, 1.5);

/** A forearm that points to the viewer is at least so long. */
const SHORTEST = 0.55;

/** Where some dots of a forearm are when somebody moves. Before the body it gets shorter, so that both hands meet. */
export function createArm(sitter: Sitter, arm: Arm, dots: readonly Dot[]) {
  const [, elbow] = arm.joints;
  const joint = createSkin(sitter, [elbow, [sitter.neck[0], elbow[1]]]);
  const move = createSkin({ ...sitter, arms: [] }, [elbow, fingersOf(arm), ...dots]);
  return (bearing: Bearing): Dot[] => {
    const [to, middle] = joint(bearing) as [Dot, Dot];
    const [from, ...moved] = move(bearing) as [Dot, ...Dot[]];
    const { lift, bend } = turnsOf(arm, bearing);
    const turned = moved.map((dot) => around(to, lift + bend, plus(to, way(from, dot))));
    const [fingers, ...others] = turned as [Dot, ...Dot[]];
    const part = (middle[0] - to[0]) / (fingers[0] - to[0]);
    if (part <= 0 || part >= 1) return others;
    const along = besideBone(to, fingers);
    const less = Math.max(SHORTEST, part) - 1;
    return others.map((dot) => plus(dot, way(to, fingers), less * along(dot)[0]));
  };
}
