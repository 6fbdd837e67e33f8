/*
 * Gathers plants, birds, stones and a frog as makes under their names. Most flowers come from
 * stems, single or bunch, and the same name can stand in two records with different results: roses
 * in posies are stems, but in nature they are a bunch. The animals are rows for built, while wings
 * and stones are surfaces computed point by point. In nature the spread records come first, so a
 * key written after them would replace one of theirs.
 */
import { hex, scale } from "../renderer/colour";
import { vecs } from "../renderer/curves";
import { form, type Material, mantle, type Part, sheet } from "../renderer/sculpt";
import { orbit, setAt } from "../renderer/space";
import { built, each } from "./built";
import { bunch, dandelion, single, stems, twigs } from "./flowers";
import { dark, type Make, white } from "./making";
import { foliage, growing, potPlants, potted } from "./potPlants";

/** A part of a wing that is spread, from its front edge, 0, to the tips of its feathers, 1. */
const wing = (side: number, from: number, to: number, material: Material): Part => ({
  open: true,
  sheet: sheet(46, 12, (u, v) => {
    // Each shows the viewer its lit side.
    const back = side > 0 ? 1 - u : u;
    // Up to 3 percent of extra length in small arches along the wing, about nine and a half of
    // them. Multiplying by back leaves the front edge smooth and gives the whole effect to the
    // feather tips.
    const feather = 1 + 0.03 * Math.abs(Math.sin(v * 30)) * back;
    // How far this point lies behind the front edge. The wing is 1.05 deep at the body and 0.6 at
    // its end, and from and to pick a strip of that depth. With 0 and 0.74 at the body, the rear
    // edge lies 0.74 * 1.05 = 0.777 back, before the feather arches are added.
    const deep = (from + (to - from) * back) * (1.05 - 0.45 * v ** 2) * feather;
    // Outwards the wing sweeps back by 0.35 and climbs from -1.66 to about -2.81, ever less
    // steeply. The side mirrors z alone, from 0.2 to 1.9, so the root starts inside the body,
    // which is 0.26 deep to each side.
    return [0.42 - deep - 0.35 * v ** 2, -1.66 - 1.15 * Math.sin(v * 1.5), side * (0.2 + 1.7 * v)];
  }),
  material,
});

/** Light shines through them. */
const feathers = { colour: white, soft: 1, glow: 0.3 };
/**
 * Flying cranes use this for the strip from 0.7 to 1, while the white one ends at 0.74. The
 * overlap of 0.04 keeps a gap from opening between the two sheets.
 */
const tips = { colour: dark, soft: 0.2 };

/**
 * Body, neck, head and trailing legs without wings. It is a make in itself, so flyingCrane calls
 * it with its making and spreads the parts before adding four wing sheets.
 */
const gliding = built(
  ["white", "ball", 0, -1.5, 0, 0.75, 0.28, 0.26, 0],
  ["white", "pipe", 0.09, 0.55, -1.55, 0, 1.1, -1.72, 0, 1.7, -1.74, 0],
  ["white", "ball", 1.78, -1.76, 0, 0.15, 0.1, 0.1],
  ["scarlet", "ball", 1.76, -1.84, 0, 0.1, 0.05, 0.07],
  ["pane", "pipe", 0.026, 1.88, -1.75, 0, 2.2, -1.72, 0],
  ["pane", "pipe", 0.032, -0.5, -1.42, 0.07, -1.2, -1.36, 0.07, -1.95, -1.3, 0.07],
  ["pane", "pipe", 0.032, -0.5, -1.42, -0.07, -1.2, -1.38, -0.07, -1.9, -1.34, -0.07],
);

/** Flowers without their paper, for a vase. */
export const posies = {
  ...growing,
  bouquet: stems("rose"),
  roses: stems("rose"),
  sunflowers: stems("sunflower"),
  daisies: stems("daisy"),
  tulips: stems("tulip"),
  lilies: stems("lily"),
  lotuses: stems("lotus"),
  peonies: stems("peony"),
  hydrangeas: stems("hydrangea"),
  camellias: stems("camellia"),
  chrysanthemums: stems("chrysanthemum"),
  twigs,
} satisfies Record<string, Make>;

/** One of a kind. */
export const blossoms = {
  rose: single("rose"),
  sunflower: single("sunflower"),
  tulip: single("tulip"),
  lily: single("lily"),
  lotus: single("lotus"),
  peony: single("peony"),
  daisy: single("daisy"),
  camellia: single("camellia"),
  chrysanthemum: single("chrysanthemum"),
} satisfies Record<string, Make>;

/** What grows, and what flies or swims by itself. */
export const nature = {
  dandelion,
  "toy 🪴": potted(foliage),
  ...potPlants,
  ...blossoms,
  twigs,
  bouquet: bunch("rose"),
  roses: bunch("rose"),
  /** Of all kinds. */
  posy: bunch("rose", "daisy", "hydrangea", "sunflower", "lily", "peony", "tulip"),
  sunflowers: bunch("sunflower"),
  daisies: bunch("daisy"),
  tulips: bunch("tulip"),
  lilies: bunch("lily"),
  lotuses: bunch("lotus"),
  peonies: bunch("peony"),
  hydrangeas: bunch("hydrangea"),
  camellias: bunch("camellia"),
  chrysanthemums: bunch("chrysanthemum"),

  /** A white crane on one leg. */
  crane: built(
    ["white", "ball", 0, -1.5, 0, 0.62, 0.36, 0.34, 0],
    ["white", "pipe", 0.1, 0.42, -1.62, 0, 0.78, -1.95, 0, 0.62, -2.4, 0, 0.82, -2.78, 0],
    ["white", "ball", 0.86, -2.84, 0, 0.13, 0.11, 0.1],
    ["scarlet", "ball", 0.85, -2.94, 0, 0.09, 0.05, 0.07],
    ["pane", "ball", 1.14, -2.78, 0, 0.22, 0.03, 0.03],
    ...each(5, (row) => [
      row % 2 ? "white" : "pane",
      "pipe",
      0.08,
      [-0.2, -1.62 + row * 0.06, 0.2 - row * 0.1],
      [-0.75, -1.45 + row * 0.05, 0.16 - row * 0.08],
      [-1.05, -1.12 + row * 0.04, 0.1 - row * 0.06],
    ]),
    ["pane", "pipe", 0.034, 0.05, -1.2, 0.06, 0.08, -0.6, 0.06, 0.05, 0, 0.06],
    ["pane", "pipe", 0.034, 0, -1.2, -0.08, 0.3, -0.82, -0.08, 0.02, -0.55, -0.05],
  ),

  /** The same in the air. */
  flyingCrane: (making) => [
    ...gliding(making),
    ...[-1, 1].flatMap((side) => [wing(side, 0, 0.74, feathers), wing(side, 0.7, 1, tips)]),
  ],

  /** Grey stones, the largest behind. */
  "toy 🪨": ({ tint = hex("#9a968e") }) =>
    vecs`0 1 -0.2, -1.15 0.55 0.5, 1.05 0.45 0.6`.map(([x, size, z], stone) => {
      // One shape serves for the three stones. The index shifts the waves of the outline, so that
      // they are not plain copies of each other in three sizes.
      const lump = mantle(30, 40, (around, down) => {
        const turn = down * Math.PI;
        // The outline stays within a tenth of 1. Whole multiples of around are needed here: they
        // bring the waves back to their start after a full turn, and a fraction would leave a step
        // at the seam.
        const edge =
          1 + 0.06 * Math.sin(around * 2 + stone) + 0.04 * Math.sin(around * 3 + turn * 2);
        const wide = 1.3 * Math.sin(turn) ** 0.6 * edge;
        // Goes from -1.7 at the top to 0 at the bottom. As the lowest point is at the origin's
        // height, shrinking a stone leaves it on the floor.
        return orbit(around, wide, -0.85 - 0.85 * Math.cos(turn), wide * 0.8);
      });
      // Each stone is 8 percent darker than the one before: 1, 0.92 and 0.84 of the tint.
      const colour = scale(tint, 1 - 0.08 * stone);
      // The middle number of each written triple is the size and not a height, which is why y is
      // given as 0 here. The index also serves as the turn, so the stones show different sides.
      return form(lump, { colour, soft: 0.2, gloss: 0.1 }, setAt([x, 0, z], stone, 0, 0, size));
    }),

  /** It sits, looking to the right. */
  "beast 🐸": built(
    ["leaf", "ball", -0.1, -0.85, 0, 0.85, 0.62, 0.6, 0],
    ["leaf", "ball", 0.55, -1.4, 0, 0.58, 0.42, 0.55, 0],
    ["sand", "ball", 0.35, -0.75, 0, 0.62, 0.5, 0.5, 0],
    ["hair", "pipe", 0.03, 1.08, -1.3, 0.2, 0.9, -1.2, 0.42, 0.6, -1.24, 0.54],
    ...each([-1, 1], (side) => [
      ["leaf", "ball", 0.6, -1.78, side * 0.3, 0.22, 0.22, 0.2],
      ["white", "ball", 0.68, -1.8, side * 0.38, 0.16, 0.17, 0.14],
      ["pane", "ball", 0.74, -1.8, side * 0.46, 0.09, 0.11, 0.08],
      ["leaf", "ball", -0.5, -0.45, side * 0.6, 0.55, 0.34, 0.24, 0],
      ["leaf", "pipe", 0.1, -0.75, -0.15, side * 0.7, -0.2, -0.06, side * 0.85, 0.2, -0.05, side],
      [
        "leaf",
        "pipe",
        0.11,
        [0.45, -0.75, side * 0.5],
        [0.6, -0.3, side * 0.6],
        [0.85, -0.05, side * 0.65],
      ],
    ]),
  ),
} satisfies Record<string, Make>;
