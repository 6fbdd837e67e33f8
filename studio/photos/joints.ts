import { smooth } from "../renderer/curves";
import type { Dot, Picture } from "../renderer/paint";
import { network } from "./network";
import { type Face, findFace } from "./sight";

/** A place on a photo, in its own dots, and how surely it can be seen there, from 0 to 1. */
export type Joint = readonly [x: number, y: number, seen: number];
/** The two sides of the body, its own left one first. */
type Pair = readonly [Joint, Joint];

interface Joints {
  nose: Joint;
  ears: Pair;
  shoulders: Pair;
  elbows: Pair;
  wrists: Pair;
  hips: Pair;
  knees: Pair;
  ankles: Pair;
}

/** A body on a photo. */
export interface Body extends Joints {
  /** So many dots are a metre of a grown person. */
  metre: number;
  /** Between the shoulders, and between the hips. */
  neck: Dot;
  waist: Dot;
  /** Across the trunk towards its own left side, and down along it. */
  across: Dot;
  down: Dot;
  /** How much of its front can be seen: 1 all of it, 0 nothing. */
  front: number;
}

type Place = readonly [x: number, y: number, ...rest: number[]];

export const between = (one: Place, other: Place, part = 0.5): Dot => [
  one[0] + (other[0] - one[0]) * part,
  one[1] + (other[1] - one[1]) * part,
];
export const distance = (one: Place, other: Place) =>
  Math.hypot(other[0] - one[0], other[1] - one[1]);
export function direction(one: Place, other: Place): Dot {
  const long = distance(one, other) || 1;
  return [(other[0] - one[0]) / long, (other[1] - one[1]) / long];
}

/** The clearest person on a photo, or whose face it is; `isHalf` finds also faceless ones, cut off by its foot. */
export function findBody(photo: Picture, face = findFace(photo), isHalf = false): Body | undefined {
  const joints = findJoints(photo, face, isHalf);
  if (!joints) return undefined;
  const [left, right] = joints.shoulders;
  const neck = between(left, right),
    waist = between(...joints.hips);
  const metre = Math.max(distance(left, right) / 0.36, distance(neck, waist) / 0.5);
  const down = direction(neck, waist);
  // From behind, the left side is on the left of the photo.
  const facing = (left[0] - right[0]) * down[1] - (left[1] - right[1]) * down[0];
  return {
    ...joints,
    metre,
    neck,
    waist,
    across: direction(right, left),
    down,
    front: smooth(0.1, 0.26, facing / metre),
  };
}

/** The square that is looked at. It stands as the body does. */
interface View {
  x: number;
  y: number;
  size: number;
  turn: number;
}

/** It tells the places, and whether there is anyone. */
const seeBody = network({
  package: "@mediapipe/pose",
  file: "pose_landmark_lite.tflite",
  size: 256,
  lowest: 0,
  results: ["Identity", "Identity_1"],
});

/** Finds the joints of a body, also what lies outside of the photo. */
function findJoints(photo: Picture, face?: Face, isHalf = false): Joints | undefined {
  const whole = Math.max(photo.width, photo.height);
  const start = { x: photo.width / 2, y: photo.height / 2, size: whole, turn: 0 };
  const below = isHalf ? { ...start, y: photo.height, size: 2 * whole } : undefined;
  for (const view of [face && belowFace(face), start, below]) {
    const first = view && look(photo, view);
    // The second look is at the whole body, and at nothing else.
    const second = first?.isSomeone ? look(photo, first.next) : undefined;
    if (second?.isSomeone) return second.joints;
  }
  return undefined;
}

/** Where a body should be by the place and the size of its face. */
function belowFace({ eyes, mouth }: Face): View {
  const down = [mouth[0] - eyes[0], mouth[1] - eyes[1]] as const;
  return {
    x: eyes[0] + down[0] * 10,
    y: eyes[1] + down[1] * 10,
    size: Math.hypot(...down) * 30,
    turn: Math.atan2(-down[0], down[1]),
  };
}

function look(photo: Picture, view: View) {
  const { size } = seeBody;
  const scale = size / view.size;
  const [marks, presence] = seeBody.look((pen) => {
    pen.translate(size / 2, size / 2);
    pen.scale(scale, scale);
    pen.rotate(-view.turn);
    pen.drawImage(photo, -view.x, -view.y);
  });

  const joint = (index: number): Joint => {
    const [x = 0, y = 0, , seen = 0] = marks!.subarray(index * 5, index * 5 + 5);
    const across = (x - size / 2) / scale,
      down = (y - size / 2) / scale;
    const cos = Math.cos(view.turn),
      sin = Math.sin(view.turn);
    return [
      view.x + across * cos - down * sin,
      view.y + across * sin + down * cos,
      1 / (1 + Math.exp(-seen)),
    ];
  };
  const pair = (left: number): Pair => [joint(left), joint(left + 1)];
  // After the joints come the middle of the body and a place above it, as far as the body reaches.
  const [middle, top] = [joint(33), joint(34)];
  const reach = [top[0] - middle[0], top[1] - middle[1]] as const;
  return {
    isSomeone: presence![0]! > 0.5,
    next: {
      x: middle[0],
      y: middle[1],
      size: 2.5 * Math.hypot(...reach),
      turn: Math.atan2(reach[0], -reach[1]),
    },
    joints: {
      nose: joint(0),
      ears: pair(7),
      shoulders: pair(11),
      elbows: pair(13),
      wrists: pair(15),
      hips: pair(23),
      knees: pair(25),
      ankles: pair(27),
    },
  };
}
