import { onPicture } from "../renderer/camera";
import type { Dot } from "../renderer/paint";
import { curve, type Vec } from "../renderer/sculpt";
import type { Figure } from "./figure";

/** The left side of the picture first. */
type Pair = readonly [Dot, Dot];

/** How a body stands on a picture, as far as clothes need to know it. */
export interface Stand {
  shoulders: Pair;
  elbows: Pair;
  wrists: Pair;
  hips: Pair;
  knees: Pair;
  ankles: Pair;
  /** Half the width of the trunk in dots, so many centimetres below the shoulders of someone grown. */
  half(down: number): number;
  /** How far clothes lie above the shoulder joints, beside the neck. */
  nape: number;
  /** Half the width of the upper arm, and of a leg at the knee. */
  arm: number;
  leg: number;
  /** Towards the main light. */
  light: Vec;
}

/** The lengths of a grown body in centimetres; on smaller ones a centimetre is shorter. */
export const measures = {
  /** From the middle to a shoulder joint. */
  shoulder: 19,
  trunk: 50,
  upperArm: 29,
  arm: 55,
  thigh: 42,
  leg: 84,
};

/** Of a painted figure everything is known. */
export function standOf({ body, camera, mood }: Figure): Stand {
  const { build, arms, legs } = body;
  const { zoom } = camera;
  const joints = (limbs: typeof arms, joint: 0 | 1 | 2): Pair => [
    onPicture(camera, limbs[0][joint]),
    onPicture(camera, limbs[1][joint]),
  ];
  const tall = build.hipY - build.shoulderY;
  return {
    shoulders: joints(arms, 0),
    elbows: joints(arms, 1),
    wrists: joints(arms, 2),
    hips: joints(legs, 0),
    knees: joints(legs, 1),
    ankles: joints(legs, 2),
    half: (down) =>
      body.skin(Math.PI / 2, build.shoulderY + (down / measures.trunk) * tall)[0] * zoom,
    nape: 0.43 * zoom,
    arm: 0.24 * build.arms * zoom,
    leg: 0.34 * build.legs * zoom,
    light: mood.light.key,
  };
}

/** Half widths that are only known at some heights. */
export const halves = (...knots: (readonly [down: number, half: number])[]) => curve(...knots);
