import { mix, scale } from "../renderer/colour";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  moved,
  type Part,
  type Place,
  range,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { dark, glaze, lacquer, type Make, metal, white } from "./making";

/** A wheel that is seen from its side. */
function wheel(x: number, size: number): Part[] {
  const rim = (far: number) =>
    range(25).map((step): Vec => {
      const turn = (step / 24) * Math.PI * 2;
      return [x + far * Math.sin(turn), -size - 0.12 + far * Math.cos(turn), 0];
    });
  const spoke = (turn: number): Part =>
    form(
      tube(
        [
          [x - Math.sin(turn) * size, -size - 0.12 - Math.cos(turn) * size, 0],
          [x + Math.sin(turn) * size, -size - 0.12 + Math.cos(turn) * size, 0],
        ],
        () => 0.018,
        { rows: 3, sides: 6 },
      ),
      metal,
    );
  return [
    form(
      tube(rim(size), () => 0.12, { rows: 60, sides: 12 }),
      { colour: dark, fuzz: 0.2 },
    ),
    form(
      tube(rim(size * 0.84), () => 0.04, { rows: 60, sides: 8 }),
      metal,
    ),
    ...range(5).map((index) => spoke((index / 5) * Math.PI)),
  ];
}

/** What people ride on. */
export const vehicles = {
  motorbike({ main, accent }) {
    const paint = lacquer(main),
      place: Place = within(moved(0, 0, 0), turned(0.3));
    const parts: Part[] = [
      ...wheel(-1.15, 0.52),
      ...wheel(1.15, 0.52),
      form(ball([0.28, -1.42, 0], [0.62, 0.3, 0.26], 0.15, 24), paint),
      form(ball([-0.62, -1.36, 0], [0.62, 0.13, 0.24], 0.2, 20), { colour: dark, gloss: 0.4 }),
      form(ball([-1.18, -1.3, 0], [0.36, 0.1, 0.16], 0, 16), paint),
      form(box([0.1, -0.82, 0], [0.42, 0.34, 0.24], 0.2), metal),
      form(
        tube(vecs`0.2 -0.5 0.24, -0.6 -0.42 0.28, -1.5 -0.55 0.28`, (at) => 0.07 + 0.05 * at),
        metal,
      ),
      form(
        tube(vecs`1.15 -0.64 0.14, 0.72 -1.72 0.12`, () => 0.05, { rows: 4 }),
        metal,
      ),
      form(
        tube(vecs`-1.15 -0.64 0.14, -0.3 -0.9 0.14`, () => 0.05, { rows: 4 }),
        metal,
      ),
      form(
        tube(vecs`0.5 -1.9 0.55, 0.7 -1.86 0, 0.5 -1.9 -0.55`, () => 0.045, { rows: 14 }),
        {
          colour: dark,
          gloss: 0.4,
        },
      ),
      form(ball([0.98, -1.6, 0], [0.16, 0.2, 0.2], 0, 16), {
        colour: mix(accent, white, 0.7),
        glow: 0.7,
      }),
    ];
    return parts.map((part) => ({
      ...part,
      place: part.place ? within(place, part.place) : place,
    }));
  },
} satisfies Record<string, Make>;

export const birds = {
  /** A white crane on one leg. */
  crane() {
    const plumage = glaze(white),
      ink = { colour: scale(white, 0.05), gloss: 0.3 };
    return [
      form(ball([0, -1.5, 0], [0.62, 0.36, 0.34], 0, 24), plumage),
      form(
        tube(
          vecs`0.42 -1.62 0, 0.78 -1.95 0, 0.62 -2.4 0, 0.82 -2.78 0`,
          (at) => 0.16 - 0.09 * at,
          { rows: 26 },
        ),
        plumage,
      ),
      form(ball([0.86, -2.84, 0], [0.13, 0.11, 0.1]), plumage),
      form(ball([0.85, -2.94, 0], [0.09, 0.05, 0.07]), { colour: [0.7, 0.05, 0.04], gloss: 0.3 }),
      form(
        lathe(dots`0 -0.5, 0.045 0`, 10),
        ink,
        within(moved(0.95, -2.82, 0), turned(0, 0, 1.75)),
      ),
      ...range(5).map((feather) =>
        form(
          tube(
            [
              [-0.2, -1.62 + feather * 0.06, 0.2 - feather * 0.1],
              [-0.75, -1.45 + feather * 0.05, 0.16 - feather * 0.08],
              [-1.05, -1.12 + feather * 0.04, 0.1 - feather * 0.06],
            ],
            (at) => 0.13 * Math.sin(0.35 + at * 2.4),
            { flat: 0.4, rows: 14, sides: 8 },
          ),
          feather % 2 ? plumage : ink,
        ),
      ),
      form(
        tube(vecs`0.05 -1.2 0.06, 0.08 -0.6 0.06, 0.05 0 0.06`, () => 0.035, { rows: 8 }),
        ink,
      ),
      form(
        tube(vecs`0 -1.2 -0.08, 0.3 -0.82 -0.08, 0.02 -0.55 -0.05`, () => 0.033, { rows: 12 }),
        ink,
      ),
    ];
  },
} satisfies Record<string, Make>;
