import { hex } from "../renderer/colour";
import { curve } from "../renderer/curves";
import { form } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { glass, type Hull, hull } from "./cars";
import { lacquer, type Make } from "./making";

const airliner = built(
  ["white", "ball", 0, 0, 0, 2.2, 0.38, 0.38, 0.15],
  ["pane", "ball", 1.98, -0.14, 0, 0.14, 0.07, 0.2],
  ["bright", "ball", -1.9, -0.62, 0, 0.3, 0.6, 0.06, 0.3],
  ...each([-1, 1], (side) => [
    ["white", "ball", 0.1, 0.12, side * 1.2, 0.42, 0.05, 1.3, 0.2],
    ["white", "ball", -1.9, -0.05, side * 0.5, 0.24, 0.04, 0.55, 0.2],
    ["bright", "ball", 0.3, 0.32, side * 0.95, 0.32, 0.15, 0.15, 0.2],
    ...each(13, (row) => ["pane", "ball", row * 0.22 - 1.2, -0.08, side * 0.35, 0.055, 0.07, 0.04]),
  ]),
);

/** An engine or a carriage whose middle is there. */
const coach = (x: number, isFirst: boolean): Piece[] => [
  ["cloth", "box", x, -0.92, 0, 0.99, 0.48, 0.42, 0.05],
  ["steel", "box", x, -1.43, 0, 0.97, 0.07, 0.36, 0.12],
  ["gold", "box", x, -0.72, 0, 0.995, 0.025, 0.427],
  ...each(isFirst ? 3 : 5, (window) =>
    each([-0.42, 0.42], (z) => [
      "pane",
      "box",
      x - 0.72 + window * 0.36,
      -1.1,
      z,
      0.12,
      0.13,
      0.015,
    ]),
  ),
  ...each([-0.62, 0.62], (way) =>
    each([-0.33, 0.33], (z) => ["tyre", "wheel", x + way, -0.26, z, 0.21, 0.21, 0.05]),
  ),
  ...(isFirst
    ? ([
        ["pane", "box", x + 0.99, -1.16, 0, 0.02, 0.15, 0.32],
        ["glow", "ball", x + 1, -0.7, -0.26, 0.04, 0.07, 0.07],
        ["glow", "ball", x + 1, -0.7, 0.26, 0.04, 0.07, 0.07],
        ["scarlet", "box", x + 0.95, -0.42, 0, 0.1, 0.07, 0.4],
      ] satisfies Piece[])
    : []),
];

const drawnBy = (...engine: readonly Piece[]) =>
  built(
    ...engine,
    ...coach(0, false),
    ...coach(-2.1, false),
    ...each([-0.33, 0.33], (z) => ["steel", "box", 0, -0.03, z, 4, 0.03, 0.03]),
    ...each(22, (sleeper) => ["bark", "box", sleeper * 0.37 - 3.9, 0, 0, 0.07, 0.03, 0.5]),
  );

const tractor = built(
  ...each([-1, 1], (side) => [
    ["tyre", "wheel", -0.62, -0.7, side * 0.76, 0.7, 0.22, 0.17],
    ["gold", "wheel", -0.62, -0.7, side * 0.78, 0.38, 0.3, 0.08],
    ["tyre", "wheel", 1.3, -0.38, side * 0.56, 0.38, 0.16, 0.12],
    ["gold", "wheel", 1.3, -0.38, side * 0.58, 0.2, 0.16, 0.06],
    ["glow", "ball", 1.69, -1.1, side * 0.2, 0.05, 0.09, 0.09],
    ["iron", "box", 0.3, -0.3, side * 0.4, 0.42, 0.04, 0.22],
    ["scarlet", "box", -0.62, -1.44, side * 0.74, 0.62, 0.05, 0.2],
    ["iron", "pipe", 0.045, -1, -1.4, side * 0.5, -0.95, -2.5, side * 0.5],
  ]),
  ["scarlet", "box", 1.18, -0.98, 0, 0.5, 0.36, 0.36, 0.1],
  ["scarlet", "box", -0.28, -2.55, 0, 0.86, 0.06, 0.66, 0.08],
  ["iron", "box", 1.68, -0.86, 0, 0.03, 0.12, 0.28],
  ["iron", "box", 0.4, -0.42, 0, 1.1, 0.12, 0.2],
  ["tyre", "box", -0.75, -0.9, 0, 0.07, 0.3, 0.34, 0.1],
  ["steel", "pipe", 0.05, 1.35, -1.3, 0.18, 1.35, -1.9, 0.18],
  ["steel", "pipe", 0.035, 0.75, -1.1, 0, 0.55, -1.36, 0],
  ["tyre", "ball", 0.54, -1.37, 0, 0.22, 0.035, 0.24],
);

const passengerTrain = drawnBy(...coach(2.1, true));

/** A boiler on large red wheels, its driver behind it, and smoke above its chimney. */
const steamTrain = drawnBy(
  ["tyre", "ball", 2.35, -0.98, 0, 0.95, 0.4, 0.4, 0.5],
  ["tyre", "box", 2.1, -0.5, 0, 1, 0.1, 0.36],
  ["tyre", "box", 1.42, -1.12, 0, 0.36, 0.5, 0.42, 0.05],
  ["iron", "box", 1.42, -1.68, 0, 0.48, 0.06, 0.5],
  ["pane", "box", 1.42, -1.3, 0, 0.2, 0.16, 0.43],
  ["tyre", "round", 2.95, 0, 0, -2, 0.2, -2, 0.13, -1.7, 0.13, -1.2],
  ["gold", "ball", 2.3, -1.42, 0, 0.16, 0.18, 0.16],
  ["glow", "ball", 3.28, -1.02, 0, 0.06, 0.13, 0.13],
  ["scarlet", "box", 3.25, -0.4, 0, 0.1, 0.14, 0.42],
  ...each([1.5, 2.1, 2.7], (x) =>
    each([-0.4, 0.4], (z) => [
      ["scarlet", "wheel", x, -0.32, z, 0.28, 0.09, 0.05],
      ["steel", "wheel", x, -0.32, z, 0.1, 0.1, 0.06],
    ]),
  ),
  ...each([-0.48, 0.48], (z) => ["steel", "box", 2.1, -0.36, z, 0.72, 0.035, 0.02]),
  ...each(5, (puff) => {
    const size = 0.16 + 0.07 * puff;
    return ["foam", "ball", 2.9 - puff * 0.34, -2.2 - puff * 0.2, 0, size * 1.3, size, size, 0];
  }),
);

/** What people travel in. */
export const travel = {
  "toy 🚜": tractor,
  "toy 🚦": built(
    ["iron", "pipe", 0.07, 0, 0, 0, 0, -2.2, 0],
    ["tyre", "box", 0, -2.75, 0, 0.3, 0.72, 0.18, 0.1],
    ["scarlet", "disc", 0, -3.2, 0.19, 0.19],
    ["gold", "disc", 0, -2.75, 0.19, 0.19],
    ["leaf", "disc", 0, -2.3, 0.19, 0.19],
  ),

  /** For those who have time, in green. */
  "toy 🚂": (making) => passengerTrain({ ...making, tint: making.tint ?? hex("#2f7048") }),
  steamTrain: (making) => steamTrain({ ...making, main: making.tint ?? hex("#2f7048") }),

  /** It has just taken off. */
  plane: (making) => placed(airliner(making), setAt([0, -1.5], 0.25, 0, -0.16)),

  /** A fast train with a long nose. */
  train: (making) => {
    const body: Hull = {
      from: -4.2,
      to: 3.4,
      top: curve`0 1.6, 0.7 1.6, 0.8 1.5, 0.92 0.95, 1 0.45`,
      foot: 0.16,
      deep: curve`0 0.6, 0.75 0.6, 0.9 0.5, 1 0.2`,
    };
    const white = lacquer(making.tint ?? hex("#f4f4f2"));
    return [
      form(hull(body), white),
      form(hull(body, 0.3, [0.78, 0.9], 0.012), glass),
      ...built(
        ...each([-0.59, 0.59], (z) => ["scarlet", "pipe", 0.045, -4, -0.7, z, 1.9, -0.7, z]),
        ...each(9, (window) => ["pane", "box", window * 0.56 - 3.75, -1.12, 0, 0.2, 0.16, 0.612]),
        ["pane", "box", -0.5, -0.12, 0, 3.5, 0.1, 0.5],
        ...each([-0.45, 0.45], (z) => ["steel", "box", 0, -0.01, z, 5.4, 0.03, 0.04]),
      )({ ...making, tint: undefined }),
    ];
  },
} satisfies Record<string, Make>;
