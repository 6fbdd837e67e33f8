import { at, cup, type Decor, iron, legs, plant, rug, table } from "../places/furniture";
import { hex, mix, scale } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { createRandom } from "../renderer/random";
import { ball, form, lathe, type Part } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { cubes, gold, white } from "../things/making";

const glowing = { colour: hex("#fff0d0"), glow: 0.85 };
const soft = (colour: Decor["cloth"]) => ({ colour, fuzz: 0.5 });

/** A bench of polished wood with a lattice behind, flat cushions, bolsters and a lantern. */
const carved = ({ cloth, accent, wood }: Decor): Part[] => {
  const frame = cubes({ colour: wood, gloss: 0.4 });
  return [
    ...frame`0 -0.6 0 1.8 0.09 0.66, 0 -1.72 -0.58 1.8 0.07 0.06, 0 -1.2 -0.58 1.8 0.03 0.04`,
    ...range(13).flatMap((bar) => frame`${(bar - 6) * 0.29} -1.15 -0.58 0.03 0.55 0.03`),
    ...[-1.74, 1.74].flatMap((x) => [
      ...frame`${x} -1.18 0 0.06 0.05 0.6, ${x} -0.85 0.56 0.06 0.85 0.06, ${x} -0.3 -0.5 0.06 0.3 0.06`,
      ...cubes(soft(cloth), 0.08)`${x * 0.48} -0.8 0.05 0.8 0.12 0.55`,
      ...cubes(soft(accent), 0.14)`${x * 0.8} -1.08 0.05 0.15 0.16 0.42`,
    ]),
  ];
};

/** Thick cushions close to the floor. */
const low = ({ cloth, accent, wood }: Decor): Part[] => {
  const [large, small] = [cubes(soft(cloth), 0.16), cubes(soft(accent), 0.16)];
  return [
    ...cubes({ colour: wood })`0 -0.16 0 2 0.09 0.8`,
    ...[-0.86, 0.86].flatMap((x) => [
      ...large`${x} -0.42 0.05 0.84 0.18 0.62, ${x} -0.86 -0.5 0.82 0.36 0.16`,
      ...small`${x * 1.4} -0.82 -0.22 0.3 0.26 0.12`,
    ]),
  ];
};

/** A high back with buttons, round arms and golden feet. */
const rolled = ({ cloth, accent }: Decor): Part[] => {
  const velvet = soft(cloth);
  return [
    ...cubes(velvet, 0.14)`0 -0.6 0 1.7 0.28 0.7, 0 -1.3 -0.55 1.6 0.62 0.18`,
    form(ball([0, -1.85, -0.55], [1.3, 0.32, 0.2]), velvet),
    ...range(10).map((at) => {
      const place: Vec = [((at % 5) - 2) * 0.6, at < 5 ? -1.7 : -1.35, -0.36];
      return form(ball(place, [0.05, 0.05, 0.03], 0, 8), gold);
    }),
    ...[-1, 1].flatMap((side) => [
      form(ball([side * 1.72, -1.02, 0.05], [0.25, 0.25, 0.78]), velvet),
      ...cubes(velvet, 0.1)`${side * 1.72} -0.65 0.05 0.18 0.34 0.68`,
      ...cubes(soft(mix(cloth, white, 0.25)), 0.16)`${side * 0.76} -0.92 0.1 0.74 0.15 0.58`,
      ...cubes(soft(accent), 0.16)`${side * 1.1} -1.25 -0.05 0.32 0.3 0.14`,
      ...[-0.5, 0.5].map((z) =>
        form(ball([side * 1.5, -0.16, z], [0.09, 0.18, 0.09], 0, 10), gold),
      ),
    ]),
  ];
};

const sofas = { carved, low, rolled };
/** Which sofas a style has that isn't content with plain ones. */
export type Lounge = keyof typeof sofas;

const lamps: Record<Lounge, Part[]> = {
  carved: [
    ...legs([0.08, 0.04, 0.02], 0.3, 2.2, 0.3),
    form(lathe(dots`0.1 -3.2, 0.42 -2.95, 0.46 -2.65, 0.42 -2.3, 0.1 -2.1`), {
      colour: hex("#e2543c"),
      glow: 0.6,
    }),
  ],
  low: [
    form(ball([0, -0.62, 0], [0.55, 0.6, 0.55]), glowing),
    ...cubes(iron)`0 -0.04 0 0.25 0.04 0.25`,
  ],
  rolled: [
    form(lathe(dots`0.05 -2.8, 0.12 -1.6, 0.05 -1.2, 0.1 -0.3, 0.36 -0.06, 0.38 0`), gold),
    { ...form(lathe(dots`0.28 -3.5, 0.6 -2.7`), glowing), open: true },
  ],
};

/** What stands in a living room of such a style. */
export function loungeOf(name: Lounge, decor: Decor): Part[] {
  const { cloth, accent, wood } = decor;
  const high = name === "low" ? 0.5 : 0.75;
  return [
    ...at(sofas[name](decor), -0.6, -4.6, 0, 1.1),
    rug(mix(cloth, white, 0.5), accent, 2.4, 1.5),
    ...at(table(scale(wood, 0.9), 1, high, 0.55), -0.5, -1.9),
    cup(accent, -0.3, -high - 0.05, -1.8),
    cup(white, -0.8, -high - 0.05, -2),
    ...at(plant(createRandom(5), accent), 2.6, -5),
    ...at(lamps[name], -3.3, -5),
  ];
}
