import { dots, range, vecs } from "../renderer/curves";
import { type Part, sheet } from "../renderer/sculpt";
import { between, orbit, type Vec } from "../renderer/space";
import { around, built, each, type Piece } from "./built";
import { hollow, type Make, white } from "./making";

/** Pieces of paper with four corners each; the fourth may be the third. */
const folded =
  (...faces: readonly (readonly Vec[])[]): Make =>
  ({ tint = white }) =>
    faces.map((corners): Part => {
      const [a, b, c, d = c] = corners as [Vec, Vec, Vec, Vec?];
      const surface = sheet(6, 6, (u, v) => between(between(a, b, u), between(d, c, u), v));
      return hollow(surface, { colour: tint, soft: 0.4 });
    });

/** The dark patches of a football, where other balls look out of it: one at each pole, and two rings of five. */
const patches = [
  [0, -1],
  [0, 1],
  ...range(5).flatMap((step) => dots`${step * 1.257} -0.447, ${step * 1.257 + 0.628} 0.447`),
].map(([turn = 0, high = 0]): Piece => {
  const [x, y, z] = orbit(turn, 0.17 * Math.sqrt(1 - high ** 2), 0.17 * high - 1.1);
  return ["pane", "ball", x, y, z, 0.945, 0.945, 0.945, 0];
});

/** What children play with and write with, and what babies need. */
export const playthings = {
  /** In a dress, with hair of wool. */
  doll: built(
    ["silk", "turned", 0, -1.62, 0.28, -1.6, 0.4, -1.3, 0.62, -0.85, 1.05, -0.2, 1, -0.12, 0, -0.2],
    ["skin", "ball", 0, -2.12, 0.05, 0.66, 0.62, 0.6, 0.1],
    ["bark", "ball", 0, -2.26, -0.16, 0.76, 0.68, 0.62, 0.1],
    ["bark", "ball", 0, -2.58, 0.26, 0.56, 0.2, 0.4, 0.1],
    ...each([-1, 1], (side) => [
      [
        "skin",
        "pipe",
        0.14,
        [side * 0.3, -1.45, 0],
        [side * 0.85, -1.15, 0.15],
        [side * 1.05, -0.9, 0.3],
      ],
      ["skin", "pipe", 0.17, side * 0.32, -0.3, 0, side * 0.34, -0.05, 0.1],
      ["pane", "ball", side * 0.34, -0.06, 0.2, 0.2, 0.12, 0.3, 0.1],
      ["bark", "ball", side * 0.82, -1.85, 0, 0.24, 0.5, 0.24, 0.1],
      ["silk", "ball", side * 0.78, -2.22, 0.05, 0.17, 0.12, 0.17, 0.1],
      ["pane", "ball", side * 0.24, -2.1, 0.63, 0.07, 0.1, 0.05, 0.1],
      ["candy", "ball", side * 0.38, -1.92, 0.56, 0.11, 0.07, 0.05, 0.1],
    ]),
    ["sugar", "ball", 0, -1.86, 0.63, 0.08, 0.035, 0.04, 0.1],
  ),
  /** One turn would put it right. */
  cube: built(
    ["pane", "box", 0, -1, 0, 0.98, 0.98, 0.98, 0.06],
    ...each(9, (tile) => {
      const [a, b] = [((tile % 3) - 1) * 0.63, (Math.floor(tile / 3) - 1) * 0.63];
      const paint = (side: number) =>
        (["sugar", "leaf", "lens", "carrot", "white", "gold"] as const)[(tile * 5 + side) % 6]!;
      return [
        [paint(0), "box", a, -1 + b, 0.98, 0.28, 0.28, 0.03, 0.1],
        [paint(1), "box", -0.98, -1 + b, a, 0.03, 0.28, 0.28, 0.1],
        [paint(3), "box", 0.98, -1 + b, a, 0.03, 0.28, 0.28, 0.1],
        [paint(2), "box", a, -1.98, b, 0.28, 0.03, 0.28, 0.1],
      ];
    }),
  ),
  /** Its wings towards the viewer. */
  paperPlane: folded(
    vecs`1.9 -2.1 0, -1.5 -2.3 -0.7, -1.2 -1.45 -0.1`,
    vecs`1.9 -2.1 0, -1.4 -0.75 0.9, -1.2 -1.45 0.1`,
    vecs`1.9 -2.1 0, -1.2 -1.45 -0.1, -1.25 -1 -0.5`,
    vecs`1.9 -2.1 0, -1.2 -1.45 0.1, -1.25 -1 -0.5`,
  ),
  paperBoat: folded(
    ...[-1, 1].flatMap((side): Vec[][] => [
      vecs`-1.9 -1.15 0, 0 -0.75 ${side * 0.62}, 0 0 ${side * 0.3}, -1 0 0`,
      vecs`1.9 -1.15 0, 0 -0.75 ${side * 0.62}, 0 0 ${side * 0.3}, 1 0 0`,
      vecs`-0.85 -0.8 0, 0 -2.1 0, 0.85 -0.8 0, 0 -0.5 ${side * 0.3}`,
    ]),
  ),
  paperCrane: folded(
    ...[-1, 1].flatMap((side): Vec[][] => [
      vecs`-0.55 -0.8 0, 0.55 -0.8 0, 0.25 -0.2 ${side * 0.25}, -0.25 -0.2 ${side * 0.25}`,
      vecs`-0.5 -0.8 ${side * 0.05}, 0.5 -0.8 ${side * 0.05}, 0.1 -2.1 ${side * 1.2}`,
      vecs`0.25 -0.25 ${side * 0.2}, 0.35 -0.95 0, 1.5 -2.2 0`,
      vecs`-0.25 -0.25 ${side * 0.2}, -0.35 -0.95 0, -1.7 -2 0`,
      vecs`1.5 -2.2 0, 1.25 -1.85 ${side * 0.06}, 2 -1.75 0`,
    ]),
  ),
  spinningTop: built(
    ["sugar", "turned", 0.09, -2.2, 0.1, -1.75, 0.35, -1.62, 1.1, -1.3],
    ["gold", "turned", 1.1, -1.32, 1.16, -1.15, 1.05, -0.98],
    ["lens", "turned", 1.06, -1, 0.7, -0.55, 0.3, -0.2, 0.06, 0, 0, 0],
  ),
  seesaw: built(
    ["steel", "turned", 0, -0.95, 0.14, -0.9, 0.5, 0, 0, 0],
    ["bright", "pipe", 0.13, -2.3, -0.35, 0, 2.3, -1.5, 0],
    ...each([-1, 1], (side) => {
      const [x, y] = [side * 1.5, -0.93 - side * 0.4];
      return [
        ["lens", "box", side * 2, -1.05 - side * 0.5, 0, 0.34, 0.06, 0.26, 0.1],
        ["steel", "pipe", 0.05, x, y, 0, x, y - 0.55, 0],
        ["steel", "pipe", 0.05, x, y - 0.55, -0.26, x, y - 0.55, 0.26],
      ];
    }),
  ),
  surfboard: built(
    ["bright", "ball", 0, -1.5, 0, 0.5, 1.5, 0.07, 0.05],
    ["white", "box", 0, -1.5, 0.04, 0.06, 1.35, 0.05, 0.02],
  ),
  treadmill: built(
    ["iron", "box", -0.2, -0.2, 0, 1.7, 0.16, 0.75, 0.06],
    ["pane", "box", -0.2, -0.37, 0, 1.5, 0.03, 0.52, 0.02],
    ...each([-0.68, 0.68], (z) => [
      ["steel", "pipe", 0.09, 1.2, -0.3, z, 1.55, -2.3, z],
      ["tyre", "pipe", 0.07, 1.5, -2, z, 0.5, -1.9, z],
    ]),
    ["iron", "box", 1.55, -2.4, 0, 0.12, 0.36, 0.75, 0.1],
    ["light", "box", 1.42, -2.45, 0, 0.04, 0.2, 0.4, 0.05],
  ),
  whistle: built(
    ["gold", "wheel", -0.4, -0.8, 0, 0.78, 0.78, 0.42],
    ["gold", "box", 0.75, -1.35, 0, 0.85, 0.22, 0.4, 0.06],
    ["pane", "box", 0.3, -1.56, 0, 0.22, 0.06, 0.3],
    ["scarlet", "pipe", 0.06, -1.1, -1.1, 0, -1.6, -1.9, 0, -1, -2.5, 0, 0.2, -2.6, 0],
  ),
  /** A tyre with its rim. */
  "toy ⚽": built(["white", "ball", 0, -1.1, 0, 1.1, 1.1, 1.1, 0], ...patches),
  "toy 🛞": built(
    ["tyre", "wheel", 0, -1.35, 0, 1.35, 0.5, 0.4],
    ["metal", "wheel", 0, -1.35, 0, 0.88, 0.16, 0.38],
    ["steel", "wheel", 0, -1.35, 0, 0.26, 0.26, 0.34],
    ...around(5, [0, -1.35, 0.26], 0.8, (at) => ["metal", "pipe", 0.13, 0, -1.35, 0.26, at]),
    ...each(30, (tread) => {
      const turn = (tread / 30) * Math.PI * 2;
      return [
        "pane",
        "pipe",
        [0.035, Math.sin(turn) * 1.35, -1.35 - Math.cos(turn) * 1.35, -0.28],
        [Math.sin(turn + 0.06) * 1.35, -1.35 - Math.cos(turn + 0.06) * 1.35, 0.28],
      ];
    }),
  ),
  eraser: built(
    ["white", "box", 0, -0.42, 0, 1.4, 0.4, 0.62, 0.12],
    ["lens", "box", -0.45, -0.43, 0, 0.95, 0.43, 0.66, 0.04],
  ),
  chalk: built(
    ...(["white", "pastel", "hood", "gold", "white"] as const).map((colour, stick): Piece => {
      const [row, place] = [Math.floor(stick / 3), stick % 3];
      const at = [0.08 * place, -0.17 - row * 0.32, (place - 1 + row / 2) * 0.42];
      return [colour, "box", at, [1.2, 0.13, 0.13], 0.1];
    }),
  ),
  blackboardRubber: built(
    ["wood", "box", 0, -0.62, 0, 1.3, 0.2, 0.55, 0.08],
    ["iron", "box", 0, -0.24, 0, 1.25, 0.24, 0.5, 0.08],
  ),
  compasses: built(
    ["metal", "pipe", 0.07, 0, -2.4, 0, -0.75, 0, 0],
    ["metal", "pipe", 0.07, 0, -2.4, 0, 0.7, -0.4, 0],
    ["metal", "ball", 0, -2.45, 0, 0.2, 0.22, 0.12],
    ["metal", "pipe", 0.05, 0, -2.5, 0, 0, -2.9, 0],
    ["gold", "pipe", 0.1, 0.6, -0.7, 0, 0.86, 0, 0],
  ),
  calculator: built(
    ["iron", "box", 0, -1.3, 0, 0.95, 1.3, 0.16, 0.06],
    ["jade", "box", 0, -2.15, 0.15, 0.76, 0.26, 0.03, 0.04],
    ...each(20, (key) => {
      const colour = key === 19 ? "carrot" : key % 4 === 3 ? "steel" : "white";
      return [
        colour,
        "box",
        [(key % 4) * 0.42 - 0.63, -1.6 + Math.floor(key / 4) * 0.32, 0.17],
        [0.15, 0.11, 0.05],
        0.1,
      ];
    }),
  ),
  inkBottle: built(
    ["lens", "box", 0, -0.75, 0, 0.85, 0.75, 0.6, 0.1],
    ["white", "box", 0, -0.7, 0.6, 0.55, 0.4, 0.02, 0.04],
    ["pane", "turned", 0, -2, 0.5, -2, 0.52, -1.95, 0.52, -1.5],
  ),
} satisfies Record<string, Make>;
