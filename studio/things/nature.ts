import { type Colour, mix, scale } from "../renderer/colour";
import {
  ball,
  dots,
  form,
  lathe,
  type Part,
  placed,
  range,
  setAt,
  sheet,
  tube,
  type Vec,
  vecs,
} from "../renderer/sculpt";
import { glaze, type Make, white } from "./making";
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
  crane() {
    const plumage = glaze(white),
      ink = { colour: scale(white, 0.05), gloss: 0.3 };
    const feather = (index: number): Vec[] =>
      vecs`-0.2 ${-1.62 + index * 0.06} ${0.2 - index * 0.1}, -0.75 ${-1.45 + index * 0.05} ${0.16 - index * 0.08}, -1.05 ${-1.12 + index * 0.04} ${0.1 - index * 0.06}`;
    const neck = vecs`0.42 -1.62 0, 0.78 -1.95 0, 0.62 -2.4 0, 0.82 -2.78 0`;
    const legs = [
      vecs`0.05 -1.2 0.06, 0.08 -0.6 0.06, 0.05 0 0.06`,
      vecs`0 -1.2 -0.08, 0.3 -0.82 -0.08, 0.02 -0.55 -0.05`,
    ];
    return [
      form(ball([0, -1.5, 0], [0.62, 0.36, 0.34], 0, 24), plumage),
      form(
        tube(neck, (at) => 0.16 - 0.09 * at, { rows: 26 }),
        plumage,
      ),
      form(ball([0.86, -2.84, 0], [0.13, 0.11, 0.1]), plumage),
      form(ball([0.85, -2.94, 0], [0.09, 0.05, 0.07]), { colour: [0.7, 0.05, 0.04], gloss: 0.3 }),
      form(lathe(dots`0 -0.5, 0.045 0`, 10), ink, setAt([0.95, -2.82, 0], 0, 0, 1.75)),
      ...range(5).map((index) =>
        form(
          tube(feather(index), (at) => 0.13 * Math.sin(0.35 + at * 2.4), { flat: 0.4, rows: 14 }),
          index % 2 ? plumage : ink,
        ),
      ),
      ...legs.map((leg) => form(tube(leg, 0.034), ink)),
    ];
  },
} satisfies Record<string, Make>;
