import { type Colour, hex, mix, scale } from "../renderer/colour";
import { curve, range, vecs } from "../renderer/curves";
import { ball, form, type Part, sheet } from "../renderer/sculpt";
import { add, type Vec } from "../renderer/space";
import { dark, hollow, type Make, pipe, white } from "./making";

/** From the heel, −1.4, to the toe, 1.45: half as wide as it is there, and how high it reaches. */
const half = curve`-1.4 0.05, -1.36 0.22, -1.15 0.4, -0.7 0.44, -0.2 0.42, 0.3 0.5, 0.8 0.55, 1.15 0.46, 1.38 0.24, 1.45 0.04`;
const heights = {
  low: curve`-1.4 1, -1.3 1.25, -0.8 1.12, -0.3 1.2, 0 1.3, 0.4 0.98, 0.8 0.72, 1.2 0.6, 1.45 0.34`,
  flat: curve`-1.4 0.9, -1.3 1.1, -0.8 0.95, -0.3 0.95, 0.05 1, 0.4 0.8, 0.8 0.62, 1.2 0.52, 1.45 0.3`,
};
const SOLE = 0.26;

/** How far it is open for the foot, between the heel and the tongue. */
const gap = curve`-1.4 0, -1.15 0.5, -0.8 0.85, -0.3 0.85, 0 0.55, 0.12 0, 1.45 0`;

/** A point of its leather, from the top, 0, down to the sole, 1. */
function skin(high: (x: number) => number, x: number, down: number, side: number): Vec {
  const open = Math.max(0, gap(x));
  const turn = (open + (Math.PI / 2 - open) * down) * side;
  const tall = high(x) - SOLE;
  const top = Math.cos(turn) ** 0.75 / Math.max(0.3, Math.cos(open) ** 0.75);
  return [x, -SOLE - tall * top, half(x) * Math.sign(turn) * Math.abs(Math.sin(turn)) ** 0.75];
}

const lengthwise = (part: number) => -1.4 + 2.85 * part;

function shoe(high: (x: number) => number, leather: Colour, sole: Colour, lace: Colour): Part[] {
  // Of what is quite black nobody sees the form.
  const material = { colour: mix(leather, white, 0.05), soft: 0.1, gloss: 0.25, glow: 0.25 };
  return [
    ...[-1, 1].map((side) =>
      hollow(
        sheet(70, 16, (u, v) => skin(high, lengthwise(v), side > 0 ? 1 - u : u, side)),
        material,
      ),
    ),
    hollow(
      sheet(50, 30, (u, v) => {
        const x = lengthwise(v) * 1.02,
          turn = (u * 2 - 1) * Math.PI;
        const wide = half(x / 1.02) + 0.05;
        return [x, -SOLE / 2 - 0.06 - (SOLE / 2 + 0.06) * Math.cos(turn), wide * Math.sin(turn)];
      }),
      { colour: sole, soft: 0.4 },
    ),
    form(ball([-0.55, -0.5, 0], [0.7, 0.1, 0.34]), { colour: mix(leather, dark, 0.6), fuzz: 0.4 }),
    pipe(
      { colour: scale(leather, 0.85), fuzz: 0.4 },
      vecs`0.3 -0.8 0, 0.05 ${-high(0.05)} 0, -0.06 ${-0.14 - high(0)} 0`,
      0.2,
      { flat: 0.3 },
    ),
    ...range(4).map((row) => {
      const x = 0.08 + row * 0.16;
      const over = [-0.42, -0.2, 0, 0.2, 0.42].map((way) =>
        add(skin(high, x, Math.abs(way), Math.sign(way) || 1), [0, -0.03, 0]),
      );
      return pipe({ colour: lace }, over, 0.04);
    }),
  ];
}

/** What one wears on one's feet. */
export const shoes = {
  "toy 👟": ({ tint = white, accent }) =>
    shoe(heights.low, tint, white, mix(accent, white, tint === white ? 0.2 : 0.9)),
  "toy 👞": ({ tint = hex("#5a3420") }) => shoe(heights.flat, tint, dark, scale(tint, 0.5)),
} satisfies Record<string, Make>;
