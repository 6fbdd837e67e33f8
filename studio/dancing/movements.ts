import { type Pose, same } from "../figures/body";
import { dances } from "../figures/poses";
import { blend } from "../films/plays";
import { smooth, type Vec } from "../renderer/sculpt";

/** How a dancer stands on one beat. Left is the left of the picture; turns and leans go to the right. */
interface Stance {
  left: Vec;
  right: Vec;
  /** How far the hips go aside. */
  side?: number;
  /** How deep the knees are bent; less than 0 is in the air. */
  dip?: number;
  turn?: number;
  lean?: number;
  bow?: number;
  head?: Vec;
  feet?: readonly [Vec, Vec];
  facing?: number;
}

const apart = same([0.6, 0, 0]);

function poseOf({ left, right, side = 0, dip = 0.25, turn = 0, lean = 0, ...rest }: Stance): Pose {
  const { bow = 0, head = [0, 0, 0], feet = apart, facing } = rest;
  return {
    hips: { move: [side, dip, 0], turn: [turn * 0.6, 0, -side * 0.14] },
    chest: [turn * 0.5, -bow, lean * 0.22 + side * 0.12],
    head: [head[0] - turn * 0.7, head[1], head[2] - lean * 0.12],
    hands: [left, right],
    feet,
    ...(facing !== undefined && { facing }),
  };
}

export interface Movement {
  /** After so many beats it begins again. */
  beats: number;
  pose(beat: number): Pose;
}

/** Goes from stance to stance, one on each beat, and stays on it for a moment. */
function steps(
  stances: readonly Stance[],
  { pace = 1, ease = 0.62, bounce = 0.14 } = {},
): Movement {
  const poses = stances.map(poseOf);
  return {
    beats: poses.length * pace,
    pose(beat) {
      const at = beat / pace;
      const index = Math.floor(at) % poses.length;
      const next = poses[(index + 1) % poses.length]!;
      const pose = blend(poses[index]!, next, smooth(1 - ease, 1, at % 1));
      const { move, turn } = pose.hips;
      const sink = bounce * Math.sin(beat * Math.PI) ** 2;
      return { ...pose, hips: { move: [move[0], move[1] + sink, move[2]], turn } };
    },
  };
}

/** The same to the other side. */
const turned = ({
  left,
  right,
  side = 0,
  turn = 0,
  lean = 0,
  head,
  feet,
  ...rest
}: Stance): Stance => ({
  ...rest,
  left: right,
  right: left,
  side: -side,
  turn: -turn,
  lean: -lean,
  ...(head && { head: [-head[0], head[1], -head[2]] }),
  ...(feet && { feet: [feet[1], feet[0]] }),
});

const toBothSides = (...stances: Stance[]) => [...stances, ...stances.map(turned)];

const low: Vec = [0.2, 0.85, 0.15];
const waist: Vec = [0.3, 0.5, 0.15];
const high: Vec = [0.3, -0.92, 0.1];
const wide: Vec = [0.95, 0.05, 0.15];
const lifted = (height: number): Vec => [0.55, height, 0.25];

/** What dancers do, beat by beat. Painted figures and people from photos follow the same. */
export const movements = {
  sway: dances.sway,
  wings: dances.arms,
  hop: dances.jump,
  slide: dances.swing,
  spin: dances.spin,
  /** Flaps with stretched arms, like a seal with its flippers. */
  seal: steps(
    toBothSides(
      { left: [-0.12, 0.55, 0.75], right: [-0.12, 0.55, 0.75], side: -0.4, dip: 0.5, lean: -0.6 },
      { left: [0.75, 0.35, 0.3], right: [0.75, 0.35, 0.3], side: -0.2, dip: 0.1, lean: -0.9 },
      { left: [-0.12, 0.5, 0.75], right: [-0.12, 0.5, 0.75], side: -0.5, dip: 0.5, lean: -0.6 },
      { left: [0.8, -0.05, 0.25], right: [0.8, -0.05, 0.25], side: 0, dip: 0.05, lean: 0 },
    ),
    { pace: 0.5 },
  ),
  /** Arms spread out, the shoulders shake. */
  shoulders: {
    beats: 8,
    pose(beat) {
      const shake = Math.sin(beat * Math.PI * 4),
        step = Math.sin((beat * Math.PI) / 2),
        rise = 0.5 + 0.5 * Math.sin((beat * Math.PI) / 4);
      return {
        ...poseOf({
          left: [0.85, 0.25 - 0.35 * rise + 0.07 * shake, 0.2],
          right: [0.85, 0.25 - 0.35 * rise - 0.07 * shake, 0.2],
          side: 0.45 * step,
          dip: 0.3 + 0.2 * Math.abs(step),
          turn: 0.4 * shake,
          lean: 0.25 * step + 0.3 * shake,
        }),
        feet: [
          [0.7, 0.3 * Math.max(0, step), 0],
          [0.7, 0.3 * Math.max(0, -step), 0],
        ],
      };
    },
  },
  /** Signs with the hands: a heart above, cheeks, a heart before the chest. */
  hearts: steps([
    { left: [-0.2, -1, 0.05], right: [-0.2, -1, 0.05], side: 0.3, lean: 0.5 },
    { left: [-0.2, -1, 0.05], right: [-0.2, -1, 0.05], side: -0.3, lean: -0.5 },
    { left: [-0.16, -0.12, 0.42], right: [-0.16, -0.12, 0.42], side: 0.2, head: [0, 0.05, 0.2] },
    { left: [-0.16, -0.12, 0.42], right: [-0.16, -0.12, 0.42], side: -0.2, head: [0, 0.05, -0.2] },
    { left: waist, right: [0.1, 0.05, 0.85], turn: -0.3, head: [0, 0.05, 0.12] },
    { left: [0.1, 0.05, 0.85], right: waist, turn: 0.3, head: [0, 0.05, -0.12] },
    { left: [-0.22, 0.28, 0.5], right: [-0.22, 0.28, 0.5], dip: 0.5 },
    { left: [0.6, -0.1, 0.4], right: [0.6, -0.1, 0.4], dip: 0, head: [0, 0.1, 0] },
  ]),
  claps: steps(
    toBothSides(
      { left: [-0.3, 0.12, 0.55], right: [0.12, 0.12, 0.6], side: -0.45, lean: -0.4 },
      { left: [0.6, 0.2, 0.4], right: [0.5, 0.1, 0.4], side: -0.1 },
      { left: [-0.2, -0.75, 0.25], right: [-0.2, -0.75, 0.25], dip: 0 },
      { left: [0.5, 0.3, 0.4], right: [0.5, 0.3, 0.4], dip: 0.4 },
    ),
    { pace: 0.5 },
  ),
  /** A folk dance: cross steps, one hand above and one at the waist. */
  yangge: steps(
    toBothSides(
      {
        left: [0.35, -0.75, 0.25],
        right: [-0.05, 0.5, 0.5],
        side: -0.6,
        lean: 0.5,
        turn: 0.4,
        feet: [
          [0.35, 0, 0.3],
          [0.2, 0.3, 0.7],
        ],
      },
      { left: [0.75, -0.25, 0.3], right: [0.55, 0.4, 0.35], side: 0.1, dip: 0.05, turn: -0.2 },
    ),
    { ease: 0.8, bounce: 0.28 },
  ),
  boxing: steps(
    [
      { left: [-0.05, 0.2, 0.45], right: [0, 0.15, 0.45], dip: 0.6, feet: same([0.95, 0, 0]) },
      {
        left: [0.95, 0.02, 0.2],
        right: [0.05, 0.45, 0.2],
        side: -0.5,
        dip: 0.9,
        turn: -0.5,
        feet: same([1.1, 0, 0]),
      },
      {
        left: [0.05, 0.45, 0.2],
        right: [0.95, 0.02, 0.2],
        side: 0.5,
        dip: 0.9,
        turn: 0.5,
        feet: same([1.1, 0, 0]),
      },
      { left: [-0.2, -0.3, 0.5], right: [0.05, 0.5, 0.3], dip: 0.5, feet: same([0.8, 0, 0]) },
      {
        left: [0.5, 0.1, 0.3],
        right: [0.3, 0.3, 0.4],
        side: -0.35,
        dip: 0.05,
        lean: -0.7,
        feet: [
          [0.35, 0, 0],
          [1.9, 2.9, 0.6],
        ],
      },
      {
        left: high,
        right: [0.9, 0.1, 0.1],
        side: 0.4,
        dip: 1,
        lean: -0.3,
        feet: same([1.2, 0, 0]),
      },
      { left: [-0.22, 0.3, 0.5], right: [-0.22, 0.3, 0.5], dip: 0.1, bow: 0.15 },
      { left: waist, right: waist, dip: 0.15 },
    ],
    { ease: 0.34, bounce: 0 },
  ),
  /** Stops after each jerk. */
  robot: steps(
    [
      { left: [0.45, 0.45, 0.5], right: [0.35, -0.3, 0.4], lean: -0.3 },
      { left: [0.35, -0.3, 0.4], right: [0.45, 0.45, 0.5], lean: 0.3 },
      { left: [0.9, 0, 0.1], right: [0.45, 0.45, 0.5], turn: 0.4, head: [0.5, 0, 0] },
      { left: [0.9, 0, 0.1], right: [0.9, 0, 0.1], head: [-0.5, 0, 0] },
      { left: [0.55, 0.35, 0.1], right: [0.55, -0.35, 0.1], lean: -0.7, side: 0.3 },
      { left: [0.55, -0.35, 0.1], right: [0.55, 0.35, 0.1], lean: 0.7, side: -0.3 },
      { left: [0.2, 0.3, 0.7], right: [0.2, 0.3, 0.7], dip: 0.8, bow: 0.2 },
      { left: low, right: low, dip: 0 },
    ],
    { ease: 0.16, bounce: 0 },
  ),
  /** Long sleeves draw slow circles. */
  sleeves: steps(
    toBothSides(
      {
        left: [0.4, -0.8, 0.2],
        right: [0.8, 0.35, 0.2],
        side: -0.4,
        lean: 0.7,
        turn: 0.4,
        head: [0.2, 0.1, 0.1],
      },
      { left: [0.85, -0.1, 0.25], right: [-0.1, 0.2, 0.6], side: 0, dip: 0.4, turn: -0.4 },
    ),
    { pace: 2, ease: 1, bounce: 0 },
  ),
  /** The hips turn one way and the arms the other. */
  twist: steps(
    toBothSides(
      { left: [0.5, 0.35, 0.45], right: [-0.1, 0.35, 0.55], side: 0.5, turn: 0.9, dip: 0.55 },
      { left: [0.3, 0.2, 0.5], right: [0.3, 0.2, 0.5], side: 0, turn: 0, dip: 0.15 },
    ),
    { pace: 0.5 },
  ),
  /** Morning exercise: high knees, arms up and out. */
  march: steps(
    toBothSides(
      {
        left: [0.2, 0.2, 0.5],
        right: low,
        dip: 0,
        feet: [
          [0.35, 0, 0],
          [0.4, 1.5, 0.9],
        ],
      },
      { left: wide, right: wide, dip: 0.2 },
      { left: high, right: high, dip: 0 },
      { left: wide, right: wide, dip: 0.2 },
    ),
  ),
  /** Points up and down across the body. */
  disco: steps(
    toBothSides(
      { left: [0.65, -0.75, 0.2], right: waist, side: 0.45, lean: -0.6, head: [-0.2, 0.1, 0] },
      { left: [-0.45, 0.6, 0.4], right: waist, side: -0.25, dip: 0.55, lean: 0.4 },
    ),
  ),
  /** Shows what the arms can do. */
  flexing: steps(
    [
      { left: [0.42, -0.3, 0.1], right: [0.42, -0.3, 0.1], dip: 0.1, head: [0.2, 0.08, 0] },
      { left: [0.42, -0.3, 0.1], right: [0.42, -0.3, 0.1], dip: 0.35, head: [-0.2, 0.08, 0] },
      { left: [0.1, 0.55, 0.35], right: [0.1, 0.55, 0.35], dip: 0.3, bow: 0.16 },
      { left: [0.42, -0.3, 0.1], right: [0.2, 0.6, 0.3], lean: -0.5, turn: 0.4 },
    ],
    { pace: 1.5, ease: 0.35, bounce: 0 },
  ),
  /** Doesn't move, but is turned to be seen from all sides. */
  statue: {
    beats: 12,
    pose: (beat) => ({
      ...poseOf({ left: waist, right: [0.3, -0.92, 0.1], side: 0.25, dip: 0.02, lean: -0.3 }),
      facing: 0.6 * Math.sin((beat * Math.PI) / 6),
    }),
  },
  /** Stands still now and then, as for photos. */
  posing: steps(
    [
      { left: waist, right: low, side: 0.2, lean: 0.2, dip: 0.02, head: [0.1, 0.04, 0.1] },
      { left: [-0.16, -0.1, 0.42], right: low, side: -0.2, dip: 0.02, head: [-0.1, 0.04, -0.14] },
      { left: lifted(0.3), right: lifted(0.3), dip: 0.02, head: [0, 0.12, 0] },
      { left: [-0.22, 0.35, 0.5], right: [-0.22, 0.35, 0.5], dip: 0.02, head: [0.1, 0.05, 0.12] },
    ],
    { pace: 3, ease: 0.4, bounce: 0 },
  ),
} satisfies Record<string, Movement>;

export type MovementName = keyof typeof movements;
