import { type Colour, mix } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { form, lathe, type Part, sheet } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { built, type Piece } from "./built";
import { type Make, white } from "./making";
import { shapeToy, type Toy } from "./toys";

/** Paper around the stems of flowers, with its ribbon. */
const wrapping = (accent: Colour): Part[] => [
  {
    open: true,
    sheet: sheet(14, 60, (u, v) => {
      const around = u * Math.PI * 2,
        up = 1 - v;
      const wide = 0.12 + 1.2 * up ** 1.25;
      const high = 1.75 * up * (1 + 0.06 * Math.sin(around * 5));
      return [wide * Math.sin(around), -high, wide * Math.cos(around) * 0.8];
    }),
    material: { colour: mix(accent, white, 0.65), soft: 0.5 },
  },
  form(lathe(dots`0.32 -0.5, 0.4 -0.42, 0.32 -0.34`), { colour: accent, gloss: 0.4 }),
];

const bunch =
  (flower: Toy): Make =>
  ({ accent, tint }) => [
    ...wrapping(accent),
    ...vecs`0 -1.6 -0.5, -0.7 -1.45 -0.3, 0.7 -1.45 -0.3, -0.45 -1 0.3, 0.45 -1 0.3`.flatMap(
      ([x, y, z]) => placed(shapeToy(flower, tint), setAt([x, y, z], x, 0, x * 0.7, 0.6)),
    ),
  ];

/** What grows, and what flies by itself. */
export const nature = {
  bouquet: bunch("toy 🌹"),

  sunflowers: bunch("toy 🌻"),

  /** A white crane on one leg. */
  crane: built(
    ["white", "ball", 0, -1.5, 0, 0.62, 0.36, 0.34, 0],
    ["white", "pipe", 0.1, 0.42, -1.62, 0, 0.78, -1.95, 0, 0.62, -2.4, 0, 0.82, -2.78, 0],
    ["white", "ball", 0.86, -2.84, 0, 0.13, 0.11, 0.1],
    ["scarlet", "ball", 0.85, -2.94, 0, 0.09, 0.05, 0.07],
    ["pane", "ball", 1.14, -2.78, 0, 0.22, 0.03, 0.03],
    ...range(5).map(
      (row): Piece => [
        row % 2 ? "white" : "pane",
        "pipe",
        0.08,
        [-0.2, -1.62 + row * 0.06, 0.2 - row * 0.1],
        [-0.75, -1.45 + row * 0.05, 0.16 - row * 0.08],
        [-1.05, -1.12 + row * 0.04, 0.1 - row * 0.06],
      ],
    ),
    ["pane", "pipe", 0.034, 0.05, -1.2, 0.06, 0.08, -0.6, 0.06, 0.05, 0, 0.06],
    ["pane", "pipe", 0.034, 0, -1.2, -0.08, 0.3, -0.82, -0.08, 0.02, -0.55, -0.05],
  ),
} satisfies Record<string, Make>;
