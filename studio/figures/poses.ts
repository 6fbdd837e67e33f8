import { smooth } from "../renderer/curves";
import type { Vec } from "../renderer/space";
import { acts } from "./acts";
import { mirrored, type Pose, same, standing } from "./body";

/** How people stand in pictures; `turn` is −1 to 1, to the left or right. Hands are described in body.ts. */
export const poses = {
  ...acts,
  /** Straight towards the camera, as for papers. */
  front: () => standing,
  /** The same, with both arms free of the body. */
  free: () => ({ ...standing, hands: same([0.45, 0.82, 0.12]) }),
} satisfies Record<string, (turn: number) => Pose>;

export type PoseName = keyof typeof poses;

const wave = (at: number) => Math.sin(at * Math.PI * 2);

type Dance = {
  /** After so many beats it begins again. */ beats: number;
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
