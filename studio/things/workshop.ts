import { dots, range } from "../renderer/curves";
import { straight } from "../renderer/paint";
import { form, lathe } from "../renderer/sculpt";
import { built, each, type Piece } from "./built";
import { type Make, painted, white } from "./making";

/** A wooden handle that stands on the floor, so long. */
const shaft = (long: number, thick = 0.06): Piece => ["wood", "pipe", thick, 0, 0, 0, 0, -long, 0];

/** A tin with its wire handle. */
const tin = (stuff: Piece[0]): Piece[] => [
  ["steel", "turned", 0.95, -1.6, 1, -1.64, 1.02, -1.56, 0.96, -1.5, 0.96, -0.06, 0.9, 0, 0, 0],
  [stuff, "turned", 0.975, -1.25, 0.98, -1.2, 0.98, -0.4, 0.975, -0.35],
  ["steel", "pipe", 0.035, -1, -1.4, 0, -0.9, -2.3, 0, 0, -2.75, 0, 0.9, -2.3, 0, 1, -1.4, 0],
];

/** Red, white and blue bands wind up a glass between two caps of steel. */
const barberPole: Make = (making) => {
  const bands = painted(256, white, (pen) => {
    for (const band of range(12)) {
      const y = band / 4 - 1;
      straight(
        pen,
        band % 2 ? "#c81c24" : "#2450a8",
      )`0 ${y}, 1 ${y + 1}, 1 ${y + 1.11}, 0 ${y + 0.11}`;
    }
  });
  const glass = lathe(dots`0.42 -2.5, 0.42 -0.7`, 40);
  return [
    form(glass, { colour: white, texture: bands, gloss: 0.8, glow: 0.2 }),
    ...built(
      ["metal", "turned", 0, -3.1, 0.2, -3.05, 0.3, -2.85, 0.52, -2.7, 0.52, -2.45, 0.3, -2.45],
      ["metal", "turned", 0.3, -0.75, 0.52, -0.75, 0.52, -0.5, 0.3, -0.35, 0.3, -0.1, 0.55, 0],
    )(making),
  ];
};

/** What lies on the benches of workshops, and what gardens are kept with. */
export const workshop = {
  barberPole,
  /** Of leather, on a steel foot, with a rest for the head and one for the feet. */
  barberChair: built(
    ["metal", "turned", 0.12, -1.1, 0.14, -0.2, 0.75, -0.12, 0.8, 0, 0, 0],
    ["lacquer", "box", 0, -1.25, 0.05, 0.72, 0.18, 0.72, 0.2],
    ["lacquer", "box", 0, -2.1, -0.66, 0.7, 0.72, 0.14, 0.2],
    ["lacquer", "box", 0, -3.1, -0.72, 0.34, 0.2, 0.12, 0.25],
    ["metal", "pipe", 0.05, 0, -2.7, -0.7, 0, -3, -0.74],
    ...each([-1, 1], (side) => [
      ["lacquer", "box", side * 0.88, -1.82, 0, 0.13, 0.1, 0.6, 0.2],
      ["metal", "pipe", 0.05, side * 0.86, -1.2, 0.35, side * 0.88, -1.8, 0.4],
      ["metal", "pipe", 0.05, side * 0.4, -1.15, 0.7, side * 0.4, -0.35, 1.1],
    ]),
    ["metal", "box", 0, -0.35, 1.15, 0.55, 0.05, 0.24, 0.06],
  ),
  /** They cut hair close to the head. */
  clippers: built(
    ["pane", "ball", 0, -1.1, 0, 0.42, 1.1, 0.3, 0.35],
    ["gold", "box", 0, -1.2, 0.27, 0.16, 0.3, 0.05, 0.1],
    ["metal", "box", 0, -2.2, 0, 0.42, 0.16, 0.18, 0.08],
    ...each(9, (tooth) => ["metal", "box", tooth * 0.1 - 0.4, -2.45, 0.05, 0.03, 0.16, 0.05]),
  ),
  drill: built(
    ["gold", "ball", -0.1, -2.1, 0, 0.85, 0.36, 0.34, 0.35],
    ["gold", "box", -0.45, -1.2, 0, 0.24, 0.75, 0.22, 0.2],
    ["pane", "box", -0.4, -0.3, 0, 0.55, 0.3, 0.34, 0.12],
    ["pane", "ball", 0.85, -2.1, 0, 0.25, 0.24, 0.24, 0.3],
    ["metal", "pipe", 0.07, 1, -2.1, 0, 1.85, -2.1, 0],
    ["scarlet", "box", -0.16, -1.6, 0, 0.08, 0.18, 0.1],
  ),
  iron: built(
    ["metal", "ball", 0.05, -0.14, 0, 1.45, 0.14, 0.68, 0.12],
    ["bright", "ball", 0, -0.5, 0, 1.2, 0.42, 0.55, 0.2],
    ["pane", "pipe", 0.15, 0.75, -0.8, 0, 0.5, -1.45, 0, -0.75, -1.45, 0, -1, -0.7, 0],
  ),
  "toy 🪜": built(
    ...each([-0.62, 0.62], (x) => ["wood", "pipe", 0.09, x * 1.15, 0, 0.35, x, -3.4, -0.3]),
    ...each(7, (rung) => {
      const y = -0.4 - rung * 0.44;
      return ["sand", "pipe", [0.065, -0.7, y, 0.27 + y * 0.19], [0.7, y, 0.27 + y * 0.19]];
    }),
  ),
  "toy 🪓": built(
    ["wood", "pipe", 0.1, 0, 0, 0, 0.06, -1.2, 0, 0, -2.7, 0],
    ["steel", "box", 0.1, -2.4, 0, 0.34, 0.26, 0.13, 0.06],
    ["scarlet", "ball", 0.42, -2.4, 0, 0.26, 0.4, 0.08, 0.3],
    ["metal", "ball", 0.66, -2.4, 0, 0.1, 0.46, 0.03, 0.3],
  ),
  "toy 🔨": built(
    ["wood", "pipe", 0.12, 0, 0, 0, 0, -2.3, 0],
    ["steel", "box", 0.05, -2.45, 0, 0.62, 0.19, 0.19, 0.08],
    ["metal", "wheel", -0.62, -2.45, 0, 0.25, 0.25, 0.22],
    ["steel", "pipe", 0.09, 0.6, -2.5, 0.08, 0.95, -2.42, 0.1, 1.1, -2.2, 0.1],
    ["steel", "pipe", 0.09, 0.6, -2.5, -0.08, 0.95, -2.42, -0.1, 1.1, -2.2, -0.1],
  ),
  /** Open at one end, a ring at the other. */
  "toy 🔧": built(
    ["metal", "box", 0, -1.35, 0, 0.15, 1, 0.08, 0.06],
    ["metal", "ring", -0.28, 0, 0.2, 0.16],
    ...each([-1, 1], (side) => [
      "metal",
      "pipe",
      [0.13, 0, -2.2, 0],
      [side * 0.3, -2.38, 0],
      [side * 0.3, -2.78, 0],
    ]),
  ),
  "toy 🪛": built(
    ["scarlet", "ball", 0, -0.65, 0, 0.26, 0.66, 0.26, 0.3],
    ["gold", "turned", 0.16, -1.36, 0.2, -1.3, 0.16, -1.2],
    ["metal", "pipe", 0.07, 0, -1.25, 0, 0, -2.6, 0],
    ["metal", "box", 0, -2.65, 0, 0.11, 0.16, 0.03, 0.04],
  ),
  "toy 🧰": built(
    ["scarlet", "box", 0, -0.62, 0, 1.35, 0.6, 0.6, 0.06],
    ["scarlet", "box", 0, -1.32, 0, 1.38, 0.12, 0.63, 0.06],
    ["steel", "pipe", 0.07, -0.5, -1.4, 0, -0.45, -1.85, 0, 0.45, -1.85, 0, 0.5, -1.4, 0],
    ...each([-0.75, 0.75], (x) => ["metal", "box", x, -1.14, 0.64, 0.13, 0.2, 0.04, 0.06]),
  ),
  pliers: built(
    ...each([-1, 1], (side) => [
      ["scarlet", "pipe", 0.14, side * 0.55, 0, 0, side * 0.5, -0.8, 0, side * 0.12, -1.6, 0],
      ["steel", "ball", side * 0.17, -2.35, 0, 0.16, 0.55, 0.14, 0.3],
    ]),
    ["steel", "ball", 0, -1.78, 0, 0.33, 0.3, 0.17, 0.1],
    ["metal", "disc", 0, -1.78, 0.18, 0.11],
  ),
  nails: built(
    ...each([-0.5, 0, 0.5], (x, index) => {
      const high = 1.9 + 0.3 * (index % 2);
      const head = [0.24, -high - 0.08, 0.24, -high, 0.08, 0.02 - high];
      return ["metal", "round", x, 0, 0, -high - 0.08, ...head, 0.08, -0.3, 0, 0];
    }),
  ),
  sickle: built(
    ["wood", "pipe", 0.1, 0, 0, 0, 0, -1.2, 0],
    [
      "steel",
      "pipe",
      [0.075, 0, -1.2, 0],
      [0.1, -1.9, 0, 0.6, -2.6, 0, 1.3, -2.75, 0, 1.85, -2.3, 0, 1.95, -1.95, 0],
    ],
    ["metal", "pipe", 0.04, 0.2, -1.85, 0, 0.66, -2.5, 0, 1.3, -2.64, 0, 1.8, -2.25, 0],
  ),
  rake: built(
    shaft(2.9),
    ["iron", "box", 0, -0.12, 0.1, 0.72, 0.06, 0.06],
    ...each(8, (tooth) => {
      const x = tooth * 0.2 - 0.7;
      return ["iron", "pipe", [0.035, x, -0.12, 0.1], [x, -0.05, 0.4], [x, 0.12, 0.45]];
    }),
  ),
  spade: built(
    ["wood", "pipe", 0.07, 0, -0.9, 0, 0, -2.75, 0],
    ["wood", "pipe", 0.08, -0.28, -2.8, 0, 0.28, -2.8, 0],
    ["steel", "ball", 0, -0.55, 0, 0.42, 0.58, 0.06, 0.45],
    ["steel", "pipe", 0.09, 0, -1, 0, 0, -1.3, 0],
  ),
  paint: built(...tin("bright"), ["bright", "turned", 0, -1.55, 0.94, -1.55]),
  /** For walls. */
  paintbrush: built(
    ["wood", "pipe", 0.13, 0, -2.9, 0, 0, -2.1, 0, 0, -1.5, 0],
    ["metal", "box", 0, -1.3, 0, 0.55, 0.22, 0.14, 0.04],
    ["sand", "box", 0, -0.75, 0, 0.52, 0.4, 0.12, 0.08],
    ["bright", "box", 0, -0.22, 0, 0.5, 0.22, 0.11, 0.14],
  ),
  dustpan: built(
    ["bright", "box", 0, -0.08, 0, 0.95, 0.07, 0.7, 0.06],
    ["bright", "box", 0, -0.36, -0.68, 0.95, 0.34, 0.06, 0.08],
    ...each([-0.92, 0.92], (x) => ["bright", "box", x, -0.25, 0, 0.05, 0.22, 0.68, 0.08]),
    ["steel", "pipe", 0.06, 0, -0.6, -0.68, 0, -2.8, -0.85],
  ),
  /** In a coil, with its nozzle. */
  hose: built(
    ...each(4, (coil) => [
      "leaf",
      "pipe",
      0.13,
      ...range(17).map((step) => {
        const turn = (step / 16) * Math.PI * 2;
        return [Math.sin(turn) * (1.25 - coil * 0.04), -0.14 - coil * 0.24, Math.cos(turn) * 0.9];
      }),
    ]),
    ["leaf", "pipe", 0.12, 1.2, -0.9, 0.2, 1.5, -1.5, 0.4, 1.1, -1.95, 0.5],
    ["gold", "pipe", 0.14, 1.15, -1.92, 0.5, 0.7, -2.1, 0.5],
  ),
  pump: built(
    ["steel", "box", 0, -0.06, 0, 0.75, 0.06, 0.3, 0.04],
    ["bright", "pipe", 0.2, 0, -0.1, 0, 0, -1.7, 0],
    ["metal", "pipe", 0.06, 0, -1.7, 0, 0, -2.5, 0],
    ["pane", "pipe", 0.11, -0.65, -2.55, 0, 0.65, -2.55, 0],
    ["pane", "pipe", 0.05, 0.15, -0.2, 0.1, 0.9, -0.3, 0.4, 1.15, -1, 0.3, 0.75, -1.5, 0.2],
  ),
  /** For oil and petrol. */
  petrolCan: built(
    ["scarlet", "box", 0, -0.95, 0, 0.85, 0.95, 0.42, 0.08],
    ["scarlet", "pipe", 0.1, -0.45, -1.9, 0, -0.4, -2.2, 0, 0.3, -2.2, 0, 0.35, -1.9, 0],
    ["pane", "pipe", 0.15, 0.6, -1.85, 0, 0.68, -2.15, 0],
    ["gold", "box", 0, -0.95, 0.42, 0.5, 0.4, 0.02, 0.1],
    ["pane", "ball", 0, -0.9, 0.45, 0.16, 0.22, 0.02, 0],
  ),
  /** To lift cars. */
  jack: built(
    ["scarlet", "box", 0, -0.1, 0, 1.2, 0.1, 0.45, 0.04],
    ["scarlet", "pipe", 0.12, -1, -0.2, 0.2, 0.1, -1.15, 0.2],
    ["scarlet", "pipe", 0.12, 1, -0.2, 0.2, -0.1, -1.15, 0.2],
    ["scarlet", "pipe", 0.12, -0.55, -0.65, 0.2, 0, -1.6, 0.2, 0.55, -0.65, 0.2],
    ["steel", "box", 0, -1.68, 0.2, 0.42, 0.1, 0.3, 0.06],
    ["steel", "pipe", 0.06, -1.3, -0.72, 0.2, 1.9, -0.72, 0.2],
  ),
  woodPlane: built(
    ["wood", "box", 0, -0.42, 0, 1.6, 0.4, 0.4, 0.04],
    ["steel", "box", 0.1, -1, 0, 0.05, 0.5, 0.26, 0.02],
    ["wood", "ball", 0.85, -1.02, 0, 0.22, 0.28, 0.22],
    ["wood", "pipe", 0.13, -1, -0.7, 0, -1.05, -1.3, 0, -0.7, -1.5, 0],
  ),
  tape: built(
    ["sand", "wheel", 0, -1, 0, 1, 0.38, 0.3],
    ["white", "wheel", 0, -1, 0, 0.64, 0.08, 0.31],
  ),
  tap: built(
    ["metal", "pipe", 0.2, -1.2, -1.6, 0, 0.2, -1.6, 0, 0.75, -1.45, 0, 0.8, -0.8, 0],
    ["metal", "pipe", 0.12, -0.2, -1.6, 0, -0.2, -2.2, 0],
    ["lens", "pipe", 0.1, -0.6, -2.25, 0, 0.2, -2.25, 0],
    ["metal", "wheel", -1.2, -1.6, 0, 0.4, 0.4, 0.08],
    ["water", "ball", 0.8, -0.3, 0, 0.13, 0.2, 0.13],
  ),
} satisfies Record<string, Make>;
