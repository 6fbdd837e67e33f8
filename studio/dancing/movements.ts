import { type Pose, sides } from "../figures/body";
import { blend } from "../figures/motions";
import { dances } from "../figures/poses";
import { smooth } from "../renderer/curves";
import { between, type Vec } from "../renderer/space";

/** How a dancer stands on one beat. The hand on the left of the picture comes first; turns and leans go right. */
interface Stance {
  hands: Pose["hands"];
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

/** The feet go where the hips go. */
const below = (side: number): Pose["feet"] => [
  [0.6 - 0.8 * side, 0, 0],
  [0.6 + 0.8 * side, 0, 0],
];

function poseOf({ hands, side = 0, dip = 0.25, turn = 0, lean = 0, ...rest }: Stance): Pose {
  const { bow = 0, head = [0, 0, 0], feet = below(side), facing } = rest;
  return {
    hips: { move: [side, dip, 0], turn: [turn * 0.6, 0, -side * 0.14] },
    chest: [turn * 0.5, -bow, lean * 0.22 + side * 0.12],
    head: [head[0] - turn * 0.7, head[1], head[2] - lean * 0.12],
    hands,
    feet,
    ...(facing !== undefined && { facing }),
  };
}

export interface Movement {
  /** After so many beats it begins again. */
  beats: number;
  pose(beat: number): Pose;
  /** How much the body bounces along, from 0; usually 1. */
  bounce?: number;
  /** Whether whoever dances whirls round, again and again. */
  whirls?: true;
}

/** Goes from stance to stance, one on each beat, and stays on it for a moment. */
function steps(
  stances: readonly Stance[],
  { pace = 1, ease = 0.62, bounce = 0.14 } = {},
): Movement {
  const poses = stances.map(poseOf);
  return {
    beats: poses.length * pace,
    bounce: Math.min(1, bounce / 0.14),
    pose(beat) {
      const at = beat / pace;
      const index = Math.floor(at) % poses.length;
      const next = poses[(index + 1) % poses.length]!;
      const pose = blend(poses[index]!, next, smooth(1 - ease, 1, at % 1));
      const { move, turn } = pose.hips;
      const sink = bounce * Math.sin(beat * Math.PI) ** 2;
      const feet = stepping(poses[index]!, next, (at % 1) / ease - 1 / ease + 1);
      return { ...pose, hips: { move: [move[0], move[1] + sink, move[2]], turn }, feet };
    },
  };
}

/** One foot after the other goes from pose to pose, first the one on the side to which the hips move. */
function stepping(from: Pose, to: Pose, part: number): Pose["feet"] {
  const first = to.hips.move[0] > from.hips.move[0] ? 1 : 0;
  const step = (side: 0 | 1): Vec => {
    const gone = side === first ? smooth(0, 0.55, part) : smooth(0.45, 1, part);
    const [start, end] = [from.feet[side], to.feet[side]];
    const [x, y, z] = between(start, end, gone);
    const lift = Math.min(0.7, Math.abs(end[0] - start[0])) * Math.sin(gone * Math.PI);
    return [x, y + lift, z];
  };
  return [step(0), step(1)];
}

/** The same to the other side. */
const turned = ({ hands, side = 0, turn = 0, lean = 0, head, feet, ...rest }: Stance): Stance => ({
  ...rest,
  hands: [hands[1], hands[0]],
  side: -side,
  turn: -turn,
  lean: -lean,
  ...(head && { head: [-head[0], head[1], -head[2]] }),
  ...(feet && { feet: [feet[1], feet[0]] }),
});

const toBothSides = (...stances: Stance[]) => [...stances, ...stances.map(turned)];

const still = steps(
  toBothSides(
    { hands: sides`0.2 0.85 0.15`, side: 0.25, lean: 0.3, dip: 0.05, head: [0.1, 0.04, 0.1] },
    { hands: sides`0.35 0.5 0.3`, side: 0, dip: 0.15, head: [0, 0.08, 0] },
  ),
  { pace: 2, ease: 0.8, bounce: 0.05 },
);

/** What dancers do, beat by beat. Painted figures and people from photos follow the same. */
// biome-ignore format: one stance a line
export const movements = {
  sway: dances.sway,
  wings: dances.arms,
  hop: { ...dances.jump, bounce: 0.4 },
  slide: dances.swing,
  spin: { ...dances.spin, whirls: true },
  /** Flaps with stretched arms, like a seal with its flippers. */
  seal: steps(
    toBothSides(
      { hands: sides`-0.12 0.55 0.75`, side: -0.4, dip: 0.5, lean: -0.6 },
      { hands: sides`0.75 0.35 0.3`, side: -0.2, dip: 0.1, lean: -0.9 },
      { hands: sides`-0.12 0.5 0.75`, side: -0.5, dip: 0.5, lean: -0.6 },
      { hands: sides`0.8 -0.05 0.25`, side: 0, dip: 0.05, lean: 0 },
    ),
    { pace: 0.5 },
  ),
  /** Arms spread out, the shoulders shake. */
  shoulders: steps(
    toBothSides(
      { hands: sides`0.85 0.2 0.2, 0.85 0.05 0.2`, side: 0.35, dip: 0.4, turn: 0.4, lean: 0.45 },
      { hands: sides`0.85 0.05 0.2, 0.85 0.2 0.2`, side: 0.35, dip: 0.4, turn: -0.4, lean: -0.1 },
    ),
    { pace: 0.5 },
  ),
  /** Signs with the hands: a heart above, cheeks, a heart before the chest. */
  hearts: steps([
    { hands: sides`-0.2 -1 0.05`, side: 0.3, lean: 0.5 },
    { hands: sides`-0.2 -1 0.05`, side: -0.3, lean: -0.5 },
    { hands: sides`-0.16 -0.12 0.42`, side: 0.2, head: [0, 0.05, 0.2] },
    { hands: sides`-0.16 -0.12 0.42`, side: -0.2, head: [0, 0.05, -0.2] },
    { hands: sides`0.3 0.5 0.15, 0.1 0.05 0.85`, turn: -0.3, head: [0, 0.05, 0.12] },
    { hands: sides`0.1 0.05 0.85, 0.3 0.5 0.15`, turn: 0.3, head: [0, 0.05, -0.12] },
    { hands: sides`-0.22 0.28 0.5`, dip: 0.5 },
    { hands: sides`0.6 -0.1 0.4`, dip: 0, head: [0, 0.1, 0] },
  ]),
  claps: steps(
    toBothSides(
      { hands: sides`-0.3 0.12 0.55, 0.12 0.12 0.6`, side: -0.45, lean: -0.4 },
      { hands: sides`0.6 0.2 0.4, 0.5 0.1 0.4`, side: -0.1 },
      { hands: sides`-0.2 -0.75 0.25`, dip: 0 },
      { hands: sides`0.5 0.3 0.4`, dip: 0.4 },
    ),
    { pace: 0.5 },
  ),
  /** A folk dance: cross steps, one hand above and one at the waist. */
  yangge: steps(
    toBothSides(
      { hands: sides`0.35 -0.75 0.25, -0.05 0.5 0.5`, side: -0.6, lean: 0.5, turn: 0.4, feet: sides`0.35 0 0.3, 0.2 0.3 0.7` },
      { hands: sides`0.75 -0.25 0.3, 0.55 0.4 0.35`, side: 0.1, dip: 0.05, turn: -0.2 },
    ),
    { ease: 0.8, bounce: 0.28 },
  ),
  /** One hand goes to and fro before the mouth and comes down between, the other swings along. */
  brush: steps(
    [
      { hands: sides`0.3 0.3 0.27, -0.34 -0.2 0.5`, side: 0.4, dip: 0.4, lean: 0.3 },
      { hands: sides`0.3 0.4 0.27, -0.2 -0.2 0.5`, side: 0, dip: 0.3, lean: 0 },
      { hands: sides`0.3 0.3 0.27, -0.34 -0.2 0.5`, side: -0.4, dip: 0.4, lean: -0.3 },
      { hands: sides`0.3 0.4 0.27, -0.12 0.1 0.5`, side: 0, dip: 0.3, lean: 0 },
    ],
    { pace: 0.5 },
  ),
  boxing: steps(
    [
      { hands: sides`-0.05 0.2 0.45, 0 0.15 0.45`, dip: 0.6, feet: sides`0.95 0 0` },
      { hands: sides`0.95 0.02 0.2, 0.05 0.45 0.2`, side: -0.5, dip: 0.9, turn: -0.5, feet: sides`1.1 0 0` },
      { hands: sides`0.05 0.45 0.2, 0.95 0.02 0.2`, side: 0.5, dip: 0.9, turn: 0.5, feet: sides`1.1 0 0` },
      { hands: sides`-0.2 -0.3 0.5, 0.05 0.5 0.3`, dip: 0.5, feet: sides`0.8 0 0` },
      { hands: sides`0.5 0.1 0.3, 0.3 0.3 0.4`, side: -0.35, dip: 0.05, lean: -0.7, feet: sides`0.35 0 0, 1.9 2.9 0.6` },
      { hands: sides`0.3 -0.92 0.1, 0.9 0.1 0.1`, side: 0.4, dip: 1, lean: -0.3, feet: sides`1.2 0 0` },
      { hands: sides`-0.22 0.3 0.5`, dip: 0.1, bow: 0.15 },
      { hands: sides`0.3 0.5 0.15`, dip: 0.15 },
    ],
    { ease: 0.34, bounce: 0 },
  ),
  /** Stops after each jerk. */
  robot: steps(
    [
      { hands: sides`0.45 0.45 0.5, 0.35 -0.3 0.4`, lean: -0.3 },
      { hands: sides`0.35 -0.3 0.4, 0.45 0.45 0.5`, lean: 0.3 },
      { hands: sides`0.9 0 0.1, 0.45 0.45 0.5`, turn: 0.4, head: [0.5, 0, 0] },
      { hands: sides`0.9 0 0.1`, head: [-0.5, 0, 0] },
      { hands: sides`0.55 0.35 0.1, 0.55 -0.35 0.1`, lean: -0.7, side: 0.3 },
      { hands: sides`0.55 -0.35 0.1, 0.55 0.35 0.1`, lean: 0.7, side: -0.3 },
      { hands: sides`0.2 0.3 0.7`, dip: 0.8, bow: 0.2 },
      { hands: sides`0.2 0.85 0.15`, dip: 0 },
    ],
    { ease: 0.16, bounce: 0 },
  ),
  /** Long sleeves draw slow circles. */
  sleeves: steps(
    toBothSides(
      { hands: sides`0.4 -0.8 0.2, 0.8 0.35 0.2`, side: -0.4, lean: 0.7, turn: 0.4, head: [0.2, 0.1, 0.1] },
      { hands: sides`0.85 -0.1 0.25, -0.1 0.2 0.6`, side: 0, dip: 0.4, turn: -0.4 },
    ),
    { pace: 2, ease: 1, bounce: 0 },
  ),
  /** The hips turn one way and the arms the other. */
  twist: steps(
    toBothSides(
      { hands: sides`0.5 0.35 0.45, -0.1 0.35 0.55`, side: 0.5, turn: 0.9, dip: 0.55 },
      { hands: sides`0.3 0.2 0.5`, side: 0, turn: 0, dip: 0.15 },
    ),
    { pace: 0.5 },
  ),
  /** Morning exercise: high knees, arms up and out. */
  march: steps(
    toBothSides(
      { hands: sides`0.2 0.2 0.5, 0.2 0.85 0.15`, dip: 0, feet: sides`0.35 0 0, 0.4 1.3 0.2` },
      { hands: sides`0.95 0.05 0.15`, dip: 0.2 },
      { hands: sides`0.3 -0.92 0.1`, dip: 0 },
      { hands: sides`0.95 0.05 0.15`, dip: 0.2 },
    ),
  ),
  /** Points up and down across the body. */
  disco: steps(
    toBothSides(
      { hands: sides`0.65 -0.75 0.2, 0.3 0.5 0.15`, side: 0.45, lean: -0.6, head: [-0.2, 0.1, 0] },
      { hands: sides`-0.45 0.6 0.4, 0.3 0.5 0.15`, side: -0.25, dip: 0.55, lean: 0.4 },
    ),
  ),
  /** Whoever is taken moving photos of sways a little, alone or beside somebody. */
  posing: still,
  together: still,
} satisfies Record<string, Movement>;

export type MovementName = keyof typeof movements;
