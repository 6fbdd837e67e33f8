import { smooth, type Vec } from "../renderer/sculpt";
import { mirrored, type Pose, same, sides, standing } from "./body";

/** How far the hips sink of someone who sits down. */
export const SEAT = 2.6;

const [down] = standing.hands;

/** How people stand in pictures; `turn` is −1 to 1, to the left or right. Hands are described in body.ts. */
export const poses = {
  rest: (turn) => turned(turn),
  /** Holds something up in front of the chest. */
  show: (turn) => ({ ...turned(turn * 0.6), hands: sides`0.26 0.72 0.3, -0.06 0.22 0.6` }),
  clasp: (turn) => ({ ...turned(turn), hands: same([-0.2, 0.6, 0.44]) }),
  hip: (turn) => ({
    ...turned(turn),
    hips: { move: [0.12, 0, 0], turn: [-turn * 0.2, 0, 0.06] },
    chest: [0, 0, -0.09],
    hands: [[0.28, 0.58, 0.12], down],
    feet: sides`0.3 0 0.25, 0.75 0 -0.05`,
  }),
  crossed: (turn) => ({ ...turned(turn), hands: sides`-0.3 0.47 0.3, -0.3 0.42 0.38` }),
  /** Straight towards the camera, as for papers. */
  front: () => standing,
  /** Looks back over a shoulder. */
  glance: (turn) => ({
    ...standing,
    hips: { move: [0, 0, 0], turn: [-turn * 2.1, 0, 0] },
    chest: [-turn * 0.35, 0, turn * 0.1],
    head: [turn * 1.7, 0.04, turn * 0.2],
  }),
  /** Looks out of the picture. */
  aside: (turn) => ({ ...turned(turn), head: [turn * 1.75, 0.06, 0] }),
  /** Turns their back on the viewer. */
  away: (turn) => ({
    ...standing,
    hips: { move: [0, 0, 0], turn: [Math.PI - turn * 0.5, 0, 0] },
    head: [turn * 0.5, 0.1, 0],
    isShared: true,
  }),
  /** Looks up at the sky. */
  upward: (turn) => ({ ...turned(turn), head: [turn * 0.9, 0.34, turn * 0.2] }),
  /** Looks down, lost in thought. */
  lowered: (turn) => ({ ...turned(turn), head: [turn * 0.8, -0.22, turn * 0.3] }),
  wave: (turn) => ({ ...turned(turn), hands: [down, [0.32, -0.42, 0.28]] }),
  /** On a seat, the hands on the knees. */
  sit: (turn) => ({
    ...turned(turn),
    hips: { move: [0, SEAT, -0.6], turn: [-turn * 0.5, 0, 0] },
    hands: same([-0.02, 0.66, 0.5]),
    feet: sides`0.5 0 1.5, 0.5 0 1.7`,
  }),
  /** At the keys of a piano, seen from the side. */
  play: (turn) => ({
    ...standing,
    hips: { move: [0, SEAT, -0.6], turn: [0, 0, 0] },
    chest: [0, -0.08, 0],
    hands: same([-0.1, 0.42, 0.66]),
    feet: same([0.4, 0, 1.6]),
    facing: turn < 0 ? 1.6 : -1.6,
  }),
  /** On the back of an animal or on a bicycle, seen from the side. */
  ride: (turn) => ({
    ...turned(turn),
    hips: { move: [0, 1.5, 0], turn: [0, 0, 0] },
    chest: [0, -0.08, 0],
    hands: same([-0.08, 0.42, 0.72]),
    feet: same([1.25, 1, 0.5]),
    facing: turn < 0 ? 1.05 : -1.05,
    isShared: true,
  }),
  /** Both arms around something before the chest. */
  hug: (turn) => ({ ...turned(turn), hands: sides`-0.22 0.5 0.52, -0.3 0.62 0.56` }),
  /** Each has an arm around the other; see company.ts. */
  embrace: (turn) => ({
    ...turned(turn),
    hands: sides`0.1 0.3 0.5, -0.1 0.45 0.6`,
    facing: 1.1,
    isShared: true,
  }),
  /** Hand in hand with whoever is beside them. */
  join: (turn) => ({ ...turned(turn), hands: same([0.17, 0.9, 0.1]), isShared: true }),
  raise: (turn) => ({ ...turned(turn), hands: [down, [0.2, -0.88, 0.2]], isShared: true }),
  /** Both hands form a heart above the head. */
  heart: (turn) => ({ ...turned(turn), hands: same([-0.16, -0.9, 0.1]) }),
  /** Wide steps, the arms like wings. */
  stretch: (turn) => ({
    ...standing,
    hips: { move: [0, 1, 0], turn: [0, 0, 0] },
    head: [turn * 0.9, 0.04, 0],
    hands: same([0.98, 0.06, 0]),
    feet: sides`2.6 0 0, 2.2 0 0`,
    isShared: true,
  }),
  /** One arm ahead and one above, as with a sword. */
  lunge: (turn) => ({
    ...standing,
    hips: { move: [0.3, 1.1, 0], turn: [0.2, 0, 0] },
    chest: [0.1, 0, 0.08],
    head: [turn * 0.6, 0.03, 0],
    hands: sides`0.72 0.12 0.45, 0.4 -0.5 0.2`,
    feet: sides`2.5 0 -0.3, 1.5 0 0.5`,
    isShared: true,
  }),
  /** A ball flies off one foot. */
  kick: (turn) => ({
    ...turned(turn),
    hips: { move: [0, 0.1, 0], turn: [0.1, -0.1, 0] },
    chest: [0.25, 0.12, 0],
    hands: sides`0.6 0.45 0.4, 0.6 0.5 -0.45`,
    feet: sides`0.3 0 0, 0.35 1.7 2.6`,
    facing: -0.95,
  }),
  think: (turn) => ({ ...turned(turn * 0.5), hands: sides`-0.22 0.52 0.35, -0.17 0.02 0.43` }),
  walk: (turn) => ({
    ...turned(turn * 0.5),
    hips: { move: [0, 0.08, 0], turn: [0.12, 0, 0.04] },
    chest: [-0.2, 0, -0.05],
    hands: sides`0.16 0.85 0.42, 0.18 0.88 -0.3`,
    feet: sides`0.22 0.5 -1.5, 0.24 0 1.1`,
    isShared: true,
  }),
  dance: (turn) => ({
    hips: { move: [0.35 * turn, 0.15, 0], turn: [0.35 * turn, 0, -0.1 * turn] },
    chest: [-0.25 * turn, 0, 0.2 * turn],
    head: [0.35 * turn, 0, -0.2 * turn],
    hands: sides`0.62 0.05 0.35, 0.34 -0.82 0.2`,
    feet: sides`0.95 0 0.2, 0.7 0.35 0.4`,
    isShared: true,
  }),
  leap: (turn) => ({
    hips: { move: [0, -0.5, 0], turn: [0.3 * turn, 0, 0.06 * turn] },
    chest: [-0.2 * turn, -0.06, -0.14 * turn],
    head: [0.3 * turn, -0.05, 0.14 * turn],
    hands: sides`0.72 -0.55 0.25, 0.78 -0.3 0.25`,
    feet: sides`0.5 0.75 0.5, 0.9 1.7 -0.9`,
  }),
} satisfies Record<string, (turn: number) => Pose>;

export type PoseName = keyof typeof poses;

const turned = (turn: number): Pose => ({
  ...standing,
  hips: { move: [0, 0, 0], turn: [-turn * 0.22, 0, 0] },
  chest: [-turn * 0.08, 0, turn * 0.04],
  head: [turn * 0.55, 0.03, turn * 0.16],
});

const wave = (at: number) => Math.sin(at * Math.PI * 2);

type Dance = {
  /** After so many beats it begins again. */
  beats: number;
  pose(beat: number): Pose;
};

const sway: Dance = {
  beats: 4,
  pose(beat) {
    const step = wave(beat / 4),
      bounce = Math.abs(wave(beat / 2));
    const up = (side: number) => Math.max(0, side * step);
    return {
      hips: { move: [0.75 * step, 0.4 * bounce, 0], turn: [0.45 * step, 0, -0.15 * step] },
      chest: [-0.35 * step, 0, 0.27 * step],
      head: [0.2 * step, 0.05, -0.2 * step],
      hands: mirrored((side) => [0.4 + 0.2 * side * step, 0.3 - 1.1 * up(side), 0.35]),
      feet: mirrored((side) => [0.7, 0.45 * up(-side), 0.1]),
    };
  },
};

export const dances = {
  sway,
  /** Arms like wings, in wide circles. */
  arms: {
    beats: 8,
    pose(beat) {
      const round = wave(beat / 8),
        other = wave(beat / 8 + 0.25),
        bounce = Math.abs(wave(beat / 2 + 0.25));
      return {
        hips: { move: [0.5 * other, 0.3 * bounce, 0], turn: [0.7 * round, 0, 0.1 * other] },
        chest: [0.25 * round, 0.05, -0.24 * other],
        head: [-0.5 * round, 0.06, 0.16 * other],
        hands: mirrored((side) => [0.6 - 0.2 * side * round, 0.1 + 0.7 * side * other, 0.2]),
        feet: mirrored((side) => {
          const step = Math.max(0, side * round);
          return [0.5 + 0.5 * step, 0.4 * step, -0.3 * side * round];
        }),
      };
    },
  },
  jump: {
    beats: 4,
    pose(beat) {
      const side = wave(beat / 4) > 0 ? 1 : -1,
        hop = Math.max(0, wave(beat / 2)),
        land = Math.max(0, -wave(beat / 2));
      const move: Vec = [0.45 * side * hop, 0.65 * land - 0.6 * hop, 0];
      return {
        hips: { move, turn: [0.4 * side * hop, 0, 0] },
        chest: [0, -0.14 * land, -0.14 * side * hop],
        head: [0, 0, 0.16 * side * hop],
        hands: same([0.45, 0.3 - 1.1 * hop, 0.3]),
        feet: same([0.55 + 0.45 * hop, 0.7 * hop, 0]),
      };
    },
  },
  /** Both arms swing to one side, the hips to the other. */
  swing: {
    beats: 2,
    pose(beat) {
      const step = wave(beat / 2),
        bounce = Math.abs(wave(beat / 2 + 0.25));
      return {
        hips: { move: [-0.6 * step, 0.45 * bounce, 0], turn: [-0.55 * step, 0, 0.16 * step] },
        chest: [0.5 * step, 0.04, -0.2 * step],
        head: [0.15 * step, 0.02, 0.14 * step],
        hands: mirrored((side) => [0.1 + 0.55 * side * step, 0.42 - 0.2 * Math.abs(step), 0.5]),
        feet: mirrored((side) => [0.75, 0.3 * Math.max(0, -side * step), 0.2]),
      };
    },
  },
  /** Four steps aside, then once round with the arms up. */
  spin: {
    beats: 8,
    pose(beat) {
      if (beat < 4) return sway.pose(beat);
      const way = smooth(4, 7.6, beat),
        lift = Math.sin(((beat - 4) / 4) * Math.PI);
      return {
        hips: { move: [0, 0.3 - 0.5 * lift, 0], turn: [0, 0, 0] },
        chest: [0, 0.08 * lift, 0],
        head: [0, 0.1 * lift, 0.08],
        hands: mirrored((side) => [0.4 + 0.2 * side * lift, 0.3 - (0.7 - 0.4 * side) * lift, 0.3]),
        feet: mirrored((side) => [0.3, (0.55 + 0.35 * side) * lift, -0.2 * (1 + side) * lift]),
        facing: way * Math.PI * 2,
      };
    },
  },
} satisfies Record<string, Dance>;

export type DanceName = keyof typeof dances;
