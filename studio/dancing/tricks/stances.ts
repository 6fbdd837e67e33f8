import { sides } from "../../figures/body";
import { smooth } from "../../renderer/curves";
import { between, type Vec } from "../../renderer/space";

/** How a sculpted body stands. Heads are 2 high, and begin at -1; the left of the picture comes first. */
export interface Stance {
  elbows: readonly [Vec, Vec];
  hands: readonly [Vec, Vec];
  /** How hard the arms are flexed, from 0 to 1. */
  flex: number;
  /** How far it bounces up. */
  up: number;
  aside: number;
}

/** The same to both sides. */
export const both = ([x, y, z]: Vec): readonly [Vec, Vec] => [
  [-x, y, z],
  [x, y, z],
];

type Held = Pick<Stance, "elbows" | "hands" | "flex">;

const mirrored = ([[x, y, z], other]: readonly [Vec, Vec]): readonly [Vec, Vec] => [
  [-other[0], other[1], other[2]],
  [-x, y, z],
];

/** The left arm does what the right one did. */
const turned = ({ elbows, hands, flex }: Held): Held => ({
  elbows: mirrored(elbows),
  hands: mirrored(hands),
  flex,
});

const oneUp: Held = {
  elbows: sides`-2.75 1.95 0.1, 2.65 3.3 0`,
  hands: sides`-2.3 0.5 0.35, 1.45 4.3 0.6`,
  flex: 0.9,
};
const left: Held = {
  elbows: sides`-2.75 1.6 0.1, 2.5 3 0.2`,
  hands: sides`-3.4 0.2 0.3, 3.3 4 0.5`,
  flex: 0.4,
};

/** Arms that go from place to place with the beats. */
const arms = {
  up: { elbows: both([2.75, 1.95, 0.1]), hands: both([2.3, 0.5, 0.35]), flex: 1 },
  hips: { elbows: both([2.65, 3.3, 0]), hands: both([1.45, 4.3, 0.6]), flex: 0.3 },
  front: { elbows: both([2.35, 3.1, 0.5]), hands: both([0.6, 3.5, 1.5]), flex: 0.8 },
  oneUp,
  otherUp: turned(oneUp),
  left,
  right: turned(left),
} satisfies Record<string, Held>;

export type Arms = keyof typeof arms;

/** The arms go on with each beat, and begin anew after the last. */
export function stanceAt(way: readonly Arms[], beat: number): Stance {
  const at = beat % way.length;
  const from = arms[way[Math.floor(at)]!],
    to = arms[way[(Math.floor(at) + 1) % way.length]!];
  const part = smooth(0.55, 0.95, at % 1);
  const blend = (name: "elbows" | "hands") =>
    [0, 1].map((side) => between(from[name][side]!, to[name][side]!, part)) as [Vec, Vec];
  return {
    elbows: blend("elbows"),
    hands: blend("hands"),
    flex: from.flex + (to.flex - from.flex) * part,
    up: 0.16 * Math.abs(Math.sin(beat * Math.PI)),
    aside: 0.28 * Math.sin((beat * Math.PI) / 2),
  };
}
