/*
 * Builds the two ears of an animal as sculpted parts for its head, in a measure where negative y
 * is up. Round ears are two nested balls on each side; the other kinds are two tubes along a path
 * from the table of shapes, mirrored by a `side` of −1 or 1. In both cases a smaller second part
 * forms the inside.
 */
import { rounded, vecs } from "../renderer/curves";
import type { Random } from "../renderer/random";
import { ball, form, type Material, type Part } from "../renderer/sculpt";
import { here, moved, placed, type Vec } from "../renderer/space";
import { pipe } from "../things/making";
import type { Breed } from "./breeds";

export function ears(breed: Breed, outside: Material, inside: Material, random: Random): Part[] {
  return [-1, 1].flatMap((side) =>
    breed.ears === "round"
      ? placed(
          roundEar(side, outside, breed.markings === "rings" ? outside : inside),
          // Those of monkeys are at the sides.
          breed.markings === "heart" ? moved(side * 0.3, 0.62) : here,
        )
      : ear(side, breed.ears, outside, inside, random),
  );
}

const roundEar = (side: number, outside: Material, inside: Material) => [
  form(ball([side * 0.7, -0.68, -0.1], [0.29, 0.29, 0.16]), outside),
  form(ball([side * 0.69, -0.65, 0.0], [0.17, 0.18, 0.1]), inside),
];

/** The right ear from its root to its tip; `hollow` is how far its inside lies before it. */
const earShapes = {
  tuft: { path: vecs`0.5 -0.54 0, 0.58 -0.88 0, 0.66 -1.2 -0.04`, size: 0.24, hollow: 0.3 },
  point: { path: vecs`0.5 -0.5 0, 0.66 -0.9 -0.02, 0.74 -1.28 -0.06`, size: 0.34, hollow: 0.3 },
  tipped: { path: vecs`0.5 -0.5 0, 0.74 -0.96 0, 1.04 -0.78 0.2`, size: 0.3, hollow: 0.2 },
  bat: { path: vecs`0.5 -0.42 0, 0.78 -1 -0.02, 0.9 -1.5 -0.06`, size: 0.4, hollow: 0.3 },
  leaf: { path: vecs`0.6 -0.52 0, 1.05 -0.7 -0.02, 1.5 -0.74 -0.06`, size: 0.23, hollow: 0.3 },
  long: { path: vecs`0.3 -0.68 -0.1, 0.42 -1.3 -0.15, 0.5 -2 0`, size: 0.22, hollow: 0.3 },
  flap: {
    path: vecs`0.56 -0.66 0, 0.98 -0.52 0.02, 1.12 0 0.08, 1.04 0.5 0.14`,
    size: 0.25,
    hollow: -0.2,
  },
};

function ear(
  side: number,
  kind: keyof typeof earShapes,
  outside: Material,
  inside: Material,
  random: Random,
): Part[] {
  const { path, size, hollow } = earShapes[kind];
  // The tips of long ears fall each in its own way.
  const lean = kind === "long" ? random.between(0, 0.2) : 0;
  // Moves only the third point, the tip of a long ear: with a lean of 0.1, its x of 0.5 becomes
  // 0.6 on the right and −0.6 on the left.
  const line = path.map(([x, y, z], index): Vec => [side * (index === 2 ? x + lean : x), y, z]);
  const front = line.map(([x, y, z]): Vec => [x * 0.98, y + 0.05, z + size * hollow]);
  // `at` runs from root to tip. Pointed kinds taper to a tenth; squaring keeps a bat's ear
  // broader, 0.775 halfway instead of 0.55. The others swell from 0.56 to full width near 0.46,
  // then narrow to 0.43.
  const width = (at: number) =>
    size *
    (/tuft|point|bat/.test(kind)
      ? 1 - 0.9 * at ** (kind === "bat" ? 2 : 1)
      : Math.sin(0.6 + at * 2.1)) *
    rounded(at, 0.25);
  return [
    pipe(outside, line, width, { flat: 0.42, rows: 18, sides: 14 }),
    pipe(inside, front, (at) => width(at) * 0.62, { flat: 0.3, rows: 14, sides: 12 }),
  ];
}
