import { hex } from "../renderer/colour";
import { curve, range, vecs } from "../renderer/curves";
import { box, form, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { built, type Piece } from "./built";
import { lacquer, type Make, type Making, metal } from "./making";

const glass: Material = { colour: hex("#22303c"), gloss: 0.9, mirror: 0.8 };

const wheels = built(
  ...[-1, 1].flatMap((side) =>
    [-1.22, 1.25].flatMap((x): Piece[] => [
      ["pane", "ball", x, -0.4, side * 0.62, 0.42, 0.42, 0.2, 0],
      ["metal", "ball", x, -0.4, side * 0.8, 0.24, 0.24, 0.05, 0],
      ["pane", "ball", x, -0.4, side * 0.84, 0.065, 0.065, 0.04],
    ]),
  ),
  ...[-0.46, 0.46].flatMap((z): Piece[] => [
    ["glow", "ball", 1.86, -0.6, z, 0.12, 0.07, 0.14],
    ["scarlet", "ball", -1.94, -0.66, z, 0.06, 0.06, 0.17],
  ]),
  ["pane", "box", 0, -0.2, 0, 1.75, 0.06, 0.76, 0.08],
);

/** A body along x whose upper edge, width and lower edge change on the way, 0 to 1. */
const hull = (
  from: number,
  to: number,
  top: (at: number) => number,
  foot: number,
  deep: (at: number) => number,
) =>
  sheet(60, 40, (u, v) => {
    const around = -u * Math.PI * 2,
      high = top(v) - foot;
    const bend = (value: number) => Math.sign(value) * Math.abs(value) ** 0.55;
    return [
      from + (to - from) * v,
      -(foot + (high * (1 + bend(Math.cos(around)))) / 2),
      deep(v) * bend(Math.sin(around)),
    ];
  });

/** A car up to its doors. */
function bodywork(making: Making): Part[] {
  const paint = lacquer(making.main);
  const line = curve`0 0.5, 0.06 0.74, 0.35 0.8, 0.7 0.76, 0.94 0.6, 1 0.42`;
  const broad = curve`0 0.5, 0.05 0.74, 0.5 0.78, 0.95 0.7, 1 0.45`;
  return [form(hull(-2, 2.05, line, 0.18, broad), paint), ...wheels(making)];
}

const airliner = built(
  ["white", "ball", 0, 0, 0, 2.2, 0.38, 0.38, 0.15],
  ["pane", "ball", 1.98, -0.14, 0, 0.14, 0.07, 0.2],
  ["bright", "ball", -1.9, -0.62, 0, 0.3, 0.6, 0.06, 0.3],
  ...[-1, 1].flatMap((side): Piece[] => [
    ["white", "ball", 0.1, 0.12, side * 1.2, 0.42, 0.05, 1.3, 0.2],
    ["white", "ball", -1.9, -0.05, side * 0.5, 0.24, 0.04, 0.55, 0.2],
    ["bright", "ball", 0.3, 0.32, side * 0.95, 0.32, 0.15, 0.15, 0.2],
    ...range(13).map(
      (window): Piece => [
        "pane",
        "ball",
        [window * 0.22 - 1.2, -0.08, side * 0.35],
        [0.055, 0.07, 0.04],
      ],
    ),
  ]),
);

/** What people travel in. */
export const travel = {
  /** Low and fast. */
  car(making) {
    const paint = lacquer(making.main);
    const roof = curve`0 0.7, 0.2 1.02, 0.5 1.22, 0.75 1.08, 1 0.72`;
    const inside = curve`0 0.45, 0.2 0.6, 0.8 0.6, 1 0.5`;
    return [
      ...bodywork(making),
      form(hull(-1.3, 0.95, roof, 0.5, inside), glass),
      form(
        hull(-0.95, 0.4, curve`0 1.1, 0.5 1.27, 1 1.18`, 1.06, () => 0.5),
        paint,
      ),
    ];
  },

  /** Without a roof: whoever drives it is seen. */
  cabrio: (making) => [
    ...bodywork(making),
    form(tube(vecs`0.98 -0.76 -0.56, 0.8 -1.15 -0.5, 0.8 -1.15 0.5, 0.98 -0.76 0.56`, 0.03), metal),
    form(box([-0.62, -0.95, 0], [0.12, 0.24, 0.55], 0.2), { colour: hex("#6a4630"), gloss: 0.3 }),
  ],

  /** It has just taken off. */
  plane: (making) => placed(airliner(making), setAt([0, -1.5], 0.25, 0, -0.16)),

  /** A fast train. */
  train: built(
    ["white", "ball", 1.2, -0.78, 0, 1.35, 0.66, 0.55, 0.45],
    ["white", "box", -1.2, -0.78, 0, 1.9, 0.66, 0.55, 0.06],
    ["bright", "box", -0.9, -0.62, 0, 2.2, 0.09, 0.57],
    ["pane", "ball", 1.85, -1.08, 0, 0.42, 0.2, 0.46],
    ...range(8).map(
      (window): Piece => ["pane", "box", -2.85 + window * 0.46, -1.04, 0, 0.15, 0.14, 0.57],
    ),
    ["iron", "box", -0.4, -0.1, 0, 2.6, 0.1, 0.5],
    ["steel", "box", 0, -0.01, 0, 3.6, 0.02, 0.6],
  ),
} satisfies Record<string, Make>;
