import { mirrored, type Pose, same, sides, standing } from "../figures/body";
import { blend } from "../figures/motions";
import { poses } from "../figures/poses";
import { smooth } from "../renderer/curves";
import type { Vec } from "../renderer/space";

/** How a person holds themselves at a second of a film; `turn` is −1 to 1, to the left or right. */
type Play = (time: number, turn: number) => Pose;
type Stance = (turn: number) => Pose;
type Key = readonly [number, Stance];

/** Goes from stance to stance; each is reached at its second. */
const through =
  (...keys: readonly Key[]): Play =>
  (time, turn) => {
    const next = keys.findIndex(([at]) => at > time);
    const [end, after] = keys[next] ?? keys.at(-1)!;
    const [start, before] = keys[next - 1] ?? [end, after];
    return blend(before(turn), after(turn), start < end ? smooth(start, end, time) : 1);
  };

/** Comes back to its first stance, and begins again. */
function looped(seconds: number, ...keys: readonly Key[]): Play {
  const play = through(...keys, [seconds, keys[0]![1]]);
  return (time, turn) => play(time % seconds, turn);
}

const { rest, wave, show } = poses;
const [down] = standing.hands;

/** Stands as usual, but for what is named. */
const but =
  (change: Partial<Pose>, stance: Stance = rest): Stance =>
  (turn) => ({ ...stance(turn), ...change });

const waved = but({ hands: [down, [0.62, -0.34, 0.26]] });
const low = but({ hands: [down, [0.05, 0.62, 0.42]] });
const heart = but({ hands: [down, [-0.32, 0.32, 0.42]], head: [-0.05, 0.1, 0.14] });
const offered = but(
  { hands: sides`0.3 0.5 0.4, -0.05 0.12 0.85`, chest: [0, -0.1, 0.05], head: [0, 0.04, -0.12] },
  show,
);
const wide = but({
  hands: sides`0.5 0.5 0.45, 0.55 0.3 0.45`,
  chest: [0, 0.07, 0],
  head: [0, 0.08, 0],
});
const crouched = but({
  hands: same([0.4, 0.35, 0.4]),
  hips: { move: [0, 0.8, 0], turn: [0, 0, 0] },
  chest: [0, -0.1, 0],
});
const aloft = but(
  {
    hips: { move: [0, -1.1, 0], turn: [0, 0, 0] },
    hands: same([0.65, -0.6, 0.15]),
    feet: sides`0.5 1 0.2, 0.8 1.8 -0.9`,
  },
  poses.leap,
);
const blown = but({ chest: [0, -0.16, 0], head: [0, -0.16, 0] });
const bowed = but({ hands: same([-0.2, 0.42, 0.51]), chest: [0, -0.36, 0], head: [0, -0.25, 0] });
/** With their weight on one leg, looking a little to its side. */
const leant = (side: -1 | 1): Partial<Pose> => ({
  hips: { move: [0.12 * side, 0.03, 0], turn: [0, 0, -0.03 * side] },
  chest: [0.06 * side, 0.02, 0.05 * side],
  head: [0.3 * side, 0.04, -0.08 * side],
});
const palm = (left: number, right: number): Stance => {
  const hand = (lift: number): Vec => [0.24, 0.75 - 0.4 * lift, 0.3 + 0.25 * lift];
  return but({
    hands: [hand(left), hand(right)],
    chest: [0.06 * (left - right), 0.02, 0],
    head: [0.1 * (right - left), 0.04 * left, 0.05 * (left - right)],
  });
};
const sung = (side: -1 | 1, lift: number): Stance =>
  but({
    hands: [
      [0.5, 0.6 - lift, 0.35],
      [-0.12, 0.05, 0.5],
    ],
    hips: { move: [0.22 * side, 0.08, 0], turn: [0.12 * side, 0, -0.05 * side] },
    chest: [0, 0.04, 0.07 * side],
    head: [0.1 * side, 0.08, -0.1 * side],
  });
const facing = (yaw: number) => but({ facing: yaw });
const headed = (head: Vec, stance: Stance = rest) => but({ head }, stance);
const tall = but({ hands: same([0.2, -0.9, 0.1]), chest: [0, 0.16, 0], head: [0, 0.28, 0] });
const tearful = (way: number) =>
  headed([0.08 * way, -0.26, 0], but({ chest: [0.05 * way, -0.16, 0] }, poses.dab));
const scolded = (lift: number) =>
  but({
    hands: [
      [0.26, 0.62, 0.1],
      [0.02, 0.32 - 0.3 * lift, 0.62],
    ],
    chest: [0, -0.1 - 0.06 * lift, 0.04],
    head: [0.1, -0.04 - 0.08 * lift, 0],
  });
const round = (stance: Stance) => but({ facing: Math.PI * 2 }, stance);

/** So many steps a second, past the viewer; whoever runs lifts their feet and bends their arms. */
const onTheWay =
  (steps: number, isRun: boolean): Play =>
  (time, turn) => {
    const phase = time * Math.PI * steps;
    const swing = Math.sin(phase),
      lift = Math.cos(phase);
    const [raised, arm, lean, stride] = isRun ? [1.25, 0.5, 0.14, 1.8] : [0.5, 0.9, 0.04, 1.35];
    // Whoever runs has a moment without a foot on the ground.
    const kick = isRun ? 1.6 : 0;
    return {
      ...rest(turn * 0.3),
      hips: {
        move: [0, (isRun ? -0.2 : 0.14) * Math.abs(swing), 0],
        turn: [0.12 * swing, 0, 0.03 * swing],
      },
      chest: [-0.22 * swing, -lean + 0.08, 0],
      hands: mirrored((side) => [0.16, arm, 0.1 + 0.42 * side * swing]),
      feet: mirrored((side) => [
        0.3,
        raised * Math.max(0, -side * lift) + kick * Math.max(0, side * swing) ** 2,
        -stride * side * swing,
      ]),
      ...(isRun && { grips: [true, true] }),
      facing: turn < 0 ? 0.95 : -0.95,
      rolled: phase,
      isShared: true,
    };
  };

export const plays = {
  greet: looped(5, [0.2, rest], [0.8, wave], [1.1, waved], [1.4, wave], [1.7, waved], [2.6, heart]),
  offer: through([0, low], [0.9, show], [1.7, offered], [2.6, show], [3.4, offered]),
  talk: looped(4, [0, palm(0, 0)], [0.7, palm(0.2, 1)], [1.8, palm(1, 0.3)], [2.9, palm(0.7, 0.9)]),
  sing: looped(4, [0, sung(-1, 0)], [1, sung(1, 0.5)], [2, sung(-1, 0.9)], [3, sung(1, 1.2)]),
  /** Looks about, with their hands now here, now there. */
  muse: looped(
    11,
    [0, rest],
    [1.8, but(leant(1))],
    [3.4, but(leant(1), poses.clasp)],
    [5.2, but(leant(-1), poses.clasp)],
    [6.8, but(leant(-1), poses.hip)],
    [9, poses.hip],
  ),
  jump: looped(1.2, [0, crouched], [0.3, aloft], [0.8, aloft]),
  bow: looped(5, [0.2, rest], [0.9, poses.clasp], [1.5, bowed], [2.1, bowed], [2.9, poses.clasp]),
  /** Has their back to the viewer and turns round. */
  turn: through([0.4, facing(2.7)], [1.9, facing(0)], [3, heart]),
  twirl: looped(4, [0.2, rest], [0.7, wide], [2.3, round(wide)], [3, round(heart)], [3.01, heart]),
  nod: looped(1.5, [0, rest], [0.35, headed([0, -0.34, 0])], [0.7, headed([0, 0.1, 0])]),
  refuse: looped(
    1.2,
    [0, headed([-0.55, -0.05, 0], poses.crossed)],
    [0.6, headed([0.55, -0.05, 0], poses.crossed)],
  ),
  scold: looped(1.6, [0, scolded(0)], [0.4, scolded(1)], [0.8, scolded(0.3)], [1.1, scolded(1)]),
  weep: looped(1, [0, tearful(-1)], [0.5, tearful(1)]),
  stretch: looped(4.5, [0.2, rest], [1.4, tall], [3, tall], [4, rest]),
  blow: looped(2.4, [0, rest], [1.1, blown], [1.9, blown]),
  fall: through([0.5, rest], [0.8, tall], [1.3, poses.lounge]),
  stride: onTheWay(2, false),
  run: onTheWay(3, true),
} satisfies Record<string, Play>;

export type PlayName = keyof typeof plays;
