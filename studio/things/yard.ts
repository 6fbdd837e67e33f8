import { orbit, placed, turned } from "../renderer/space";
import { built, each, type Piece } from "./built";
import type { Make } from "./making";

/** Stones in rings on top of each other. */
const masonry = (rings: number, wide: number): Piece[] =>
  each(rings, (ring) =>
    each(12, (stone) => {
      const turn = ((stone + (ring % 2) / 2) / 12) * Math.PI * 2;
      const [x, y, z] = orbit(turn, wide, -0.2 - ring * 0.36);
      return ["steel", "ball", x, y, z, 0.33, 0.2, 0.33, 0.3];
    }),
  );

/** Beams over which it grows, its grapes below. */
const vine = built(
  ...each([-1.6, 1.6], (x) =>
    each([-0.8, 0.8], (z) => ["wood", "pipe", 0.09, x, 0, z, x, -2.9, z]),
  ),
  ...each(7, (beam) => ["wood", "box", beam * 0.62 - 1.86, -2.95, 0, 0.06, 0.06, 1.2, 0.02]),
  ...each(150, (leaf) => {
    const x = ((leaf * 0.618) % 1) * 4 - 2,
      z = ((leaf * 0.7549) % 1) * 2.4 - 1.2;
    return [
      leaf % 3 ? "leaf" : "crown",
      "ball",
      [x, -3.05 - 0.1 * (leaf % 3), z],
      [0.27, 0.1, 0.25],
      0.1,
    ];
  }),
  ...each(8, (bunch) => {
    const x = bunch * 0.48 - 1.7,
      z = (bunch % 3) * 0.6 - 0.4;
    return each(12, (berry) => {
      const row = Math.floor(berry / 4);
      const [dx, , dz] = orbit(berry * 1.9, 0.16 - row * 0.045, 0);
      return ["hood", "ball", x + dx, -2.7 + row * 0.15, z + dz, 0.09, 0.09, 0.09, 0];
    });
  }),
);

/** What stands in the yards of villages. */
export const yard = {
  /** With a roof and a bucket. */
  well: built(
    ...masonry(3, 1),
    ["water", "turned", 0, -0.72, 0.95, -0.72],
    ["wood", "pipe", 0.09, -1.05, -0.9, 0, -1.05, -2.6, 0],
    ["wood", "pipe", 0.09, 1.05, -0.9, 0, 1.05, -2.6, 0],
    ["wood", "pipe", 0.11, -1.15, -2.05, 0, 1.15, -2.05, 0],
    ["sand", "pipe", 0.03, 0, -2.05, 0, 0, -1.6, 0],
    ["wood", "round", 0, 0, 0.26, -1.6, 0.28, -1.56, 0.22, -1.16, 0, -1.16],
    ...each([-0.42, 0.42], (z) => ["bark", "pipe", 0.1, -1.45, -2.66, z, 1.45, -2.66, z]),
    ...each([-1, 1], (side) =>
      each(4, (board) => {
        const out = board * 0.24;
        return ["bark", "box", 0, -3.02 + out * 0.7, side * (0.08 + out), 1.5, 0.07, 0.16, 0.02];
      }),
    ),
  ),
  /** One stone turns on the other. */
  mill: built(
    ["steel", "turned", 0, -0.62, 1.6, -0.62, 1.7, -0.56, 1.62, -0.16, 1.4, 0, 0, 0],
    ["foam", "turned", 0, -0.66, 1.4, -0.66],
    ["steel", "turned", 0, -1.36, 0.95, -1.36, 1.02, -1.3, 1.02, -0.68, 0, -0.68],
    ["pane", "turned", 0, -1.38, 0.16, -1.38],
    ["wood", "pipe", 0.08, 0.9, -1.1, 0, 2.1, -1.2, 0.3],
    ["wood", "pipe", 0.07, 2.1, -1.2, 0.3, 2.1, -1.65, 0.3],
  ),
  haystack: built(
    ["sand", "turned", 0.05, -2.7, 0.5, -2.3, 1.15, -1.4, 1.45, -0.6, 1.35, 0, 0, 0],
    ...each(120, (straw) => {
      const turn = straw * 2.4,
        down = (straw + 1) / 121;
      const wide = 1.5 * Math.min(1, down * 1.15) ** 0.8;
      const [x, y, z] = orbit(turn, wide, -2.7 + 2.6 * down);
      return [
        straw % 3 ? "sand" : "wood",
        "pipe",
        [0.028, x * 0.86, y - 0.34, z * 0.86],
        [x * 1.06, y + 0.16, z * 1.06],
      ];
    }),
  ),
  scarecrow: built(
    ["wood", "pipe", 0.08, 0, 0, 0, 0, -2.4, 0],
    ["wood", "pipe", 0.07, -1.4, -1.85, 0, 1.4, -1.85, 0],
    ["cloth", "box", 0, -1.4, 0.02, 0.5, 0.6, 0.26, 0.16],
    ["cloth", "pipe", 0.2, -1.2, -1.8, 0, 1.2, -1.8, 0],
    ["hood", "box", 0.15, -1.15, 0.27, 0.18, 0.18, 0.03],
    ["sand", "ball", 0, -2.45, 0, 0.4, 0.42, 0.38, 0.1],
    ["scarlet", "pipe", 0.13, -0.3, -2.05, 0.2, 0, -2, 0.32, 0.3, -2.05, 0.2],
    ["wicker", "turned", 0, -3.2, 0.35, -3.12, 0.42, -2.75, 0.95, -2.62, 0.9, -2.58, 0.4, -2.66],
    ...each([-1, 1], (side) => [
      ["pane", "ball", side * 0.15, -2.5, 0.36, 0.05, 0.06, 0.03],
      ...each(5, (straw) => {
        const y = -1.98 + straw * 0.09;
        return [
          "sand",
          "pipe",
          [0.025, side * 1.3, -1.8, 0],
          [side * 1.75, y + 0.05, straw * 0.05 - 0.1],
        ];
      }),
    ]),
    ["scarlet", "pipe", 0.025, -0.14, -2.3, 0.36, 0, -2.25, 0.4, 0.14, -2.3, 0.36],
  ),
  beehive: built(
    ["sand", "box", 0, -0.75, 0, 0.95, 0.6, 0.75, 0.02],
    ["sand", "box", 0, -1.75, 0, 0.95, 0.38, 0.75, 0.02],
    ["wood", "box", 0, -1.36, 0, 0.98, 0.03, 0.78],
    ["steel", "box", 0, -2.2, 0, 1.08, 0.08, 0.88, 0.03],
    ["pane", "box", 0, -0.34, 0.76, 0.5, 0.06, 0.02],
    ...each([-0.75, 0.75], (x) => ["wood", "box", x, -0.08, 0, 0.1, 0.08, 0.7]),
  ),
  /** High enough to sit below it. */
  arbour: (making) => placed(vine(making), turned(0, 0, 0, 1.7)),
  /** With its round stools. */
  stoneTable: built(
    ["steel", "turned", 0, -1.62, 1.35, -1.6, 1.42, -1.5, 1.35, -1.4, 0.4, -1.34],
    ["steel", "turned", 0.42, -1.4, 0.34, -0.8, 0.5, -0.1, 0.6, 0, 0, 0],
    ...each([-1.95, 1.95, 0], (x) => {
      const z = x ? 0.5 : 1.9;
      return ["steel", "round", x, z, 0, -0.84, 0.44, -0.82, 0.56, -0.42, 0.44, -0.02, 0, 0];
    }),
  ),
  /** Its poles cross above, and its door is open. */
  "toy ⛺": built(
    ["linen", "turned", 0.06, -2.7, 0.2, -2.5, 1.5, 0],
    ...each(5, (pole) => {
      const [x, , z] = orbit(pole * 1.257, 0.2, 0);
      return ["wood", "pipe", 0.035, x, -2.4, z, -x, -3.1, -z];
    }),
    ...each(17, (row) => {
      const up = 0.05 + row * 0.09;
      return ["tyre", "box", 0, -up, 1.47 - up * 0.52, 0.46 - up * 0.28, 0.05, 0.05, 0.01];
    }),
  ),
  /** Split wood in a pile. */
  firewood: built(
    ...each(4, (row) =>
      each(6 - row, (log) => {
        const x = (log - (5 - row) / 2) * 0.52,
          y = -0.26 - row * 0.45;
        return [
          ["bark", "wheel", x, y, 0, 0.25, 0.25, 0.7],
          ["sand", "disc", x, y, 0.72, 0.24],
        ];
      }),
    ),
  ),
} satisfies Record<string, Make>;
