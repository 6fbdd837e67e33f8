import { hex, mix } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { ball, box, form, lathe, type Part, sheet } from "../renderer/sculpt";
import { add, orbit, type Vec } from "../renderer/space";
import { type Cooked, cooked, isCooked } from "./cooked";
import { glaze, hollow, leafy, type Make, pipe, white } from "./making";
import { bowl, plate, strewn } from "./plates";

/** How many bits are on a plate, their size beside a bit of meat, and how soft their edges are: 0 for balls. */
const bits = {
  cubes: [30, [1, 0.75, 1], 0.16],
  balls: [24, [1.35, 1.35, 1.35], 0],
  sticks: [15, [3.8, 0.75, 0.75], 0.35],
  slices: [22, [1.9, 0.3, 1.5], 0.12],
  lumps: [30, [1.7, 0.8, 1.3], 0],
  /** Round and golden, or flat. */
  rolls: [7, [2.5, 1.5, 2.5], 0.4],
  discs: [8, [3.1, 0.5, 3.1], 0.38],
  seeds: [90, [0.75, 0.24, 0.42], 0.4],
  cakes: [11, [1.9, 1.2, 1.9], 0.08],
  bowl: [9, [0.8, 0.5, 0.8], 0.3],
  /** More than its soup can cover. */
  stew: [22, [1.25, 0.4, 0.95], 0.3],
  /** Small and full of sauce. */
  dip: [7, [0.4, 0.15, 0.4], 0.3],
} as const satisfies Record<string, readonly [number, Vec, number]>;

/** Fruit lies there as it grew, smooth or rough. */
const skins = { fruits: 0, spikes: 0.09 };

type Shape = keyof typeof bits | keyof typeof skins;

/** Food that has no form of its own: how it is dished, and its colours. Of what is long one counts each. */
export type Dish = `${Shape | Long} #${string}` | Cooked;
type Long = keyof typeof strips;

/** Where the strips are of one sausage, or of dough that was fried in twos. */
const strips = { long: [0], twin: [-0.13, 0.13] };

/** Whether so many of them lie on one plate. */
export const isShared = (name: string) => /^(?:long|twin) #|^bun$/.test(name);

/** So many side by side. */
const laidOut = (shape: Long, colour: Part["material"]["colour"], count: number): Part[] => [
  hollow(lathe(dots`1.5 -0.1, 2 -0.3, 2.06 -0.27, 1.4 0, 0 0`), glaze(white)),
  ...range(count).flatMap((piece) => {
    const row = Math.min(0.84, 2.6 / count) * (piece - (count - 1) / 2);
    return strips[shape].map((aside) => {
      const path = vecs`-1.7 -0.34 ${row + aside}, -0.6 -0.42 ${row + aside * 1.3}, 0.6 -0.4 ${row + aside}, 1.7 -0.36 ${row + aside * 1.2}`;
      const wide = (at: number) => (0.2 + 0.025 * Math.sin(at * 26 + piece)) * rounded(at, 0.12);
      return pipe(
        { colour, gloss: 0.3, soft: 0.4 },
        path,
        (at) => wide(at) * rounded(1 - at, 0.12),
        { rows: 60 },
      );
    });
  }),
];

export const dished =
  (dish: Dish): Make =>
  (making) => {
    if (isCooked(dish)) return cooked(dish)(making);
    const { random, tint, count: pieces = 1 } = making;
    const [shape, ...codes] = dish.split(" ") as [Shape | Long, ...string[]];
    const colours = tint ? [tint, mix(tint, white, 0.2)] : codes.map(hex);
    const main = colours[0] ?? white;
    if (shape in strips) return laidOut(shape as Long, main, pieces);
    if (shape in skins) return grown(main, skins[shape as keyof typeof skins]);
    const [count, [wide, tall, deep], edge] = bits[shape as keyof typeof bits];
    const isBowl = /^(?:bowl|stew|dip)$/.test(shape);
    const sauce = lathe(
      isBowl ? dots`0 -0.92, 1.25 -0.92` : dots`0 -0.6, 0.5 -0.5, 0.85 -0.34, 1.08 -0.16`,
    );
    return [
      isBowl ? bowl : plate,
      form(sauce, { colour: main, gloss: 0.8 }),
      ...strewn(random, count, isBowl ? [0.95, -0.95, 0] : [1.12, -0.28, 0.42], (bit) => {
        const size = random.between(0.17, 0.24);
        const half: Vec = [size * wide, size * tall, size * deep];
        const colour = colours[(bit + 1) % colours.length]!;
        const material = { colour, gloss: 0.6, mirror: 0.12, soft: 0.4 };
        return [(edge ? box : ball)([0, 0, 0], half, edge), material];
      }),
    ];
  };

/** Three of a kind, with a stalk and a leaf. */
const grown = (colour: Part["material"]["colour"], rough: number): Part[] =>
  vecs`-0.95 0.8 -0.1, 0.85 0.72 -0.35, 0.15 0.62 0.75`.flatMap(([x, size, z]) => {
    const skin = sheet(40, 50, (u, v) => {
      const around = u * Math.PI * 2,
        down = v * Math.PI;
      const spikes = Math.abs(Math.sin(around * 7) * Math.sin(down * 9)) ** 0.7;
      const out = size * (1 + rough * (spikes * 2 - 1));
      const place = orbit(around, out * Math.sin(down), -out * 0.95 * Math.cos(down));
      return add([x, -size * 0.94, z], place);
    });
    const top: Vec = [x, -size * 1.86, z];
    return [
      form(skin, { colour, gloss: rough ? 0.2 : 0.5, soft: 0.4 }),
      pipe({ colour: hex("#6a4a24") }, [top, [x + 0.05, top[1] - 0.22, z]], 0.05, { rows: 3 }),
      leafy(hex("#4f8f3a"), top, [0.5, -0.16, 0.2], 0.17),
    ];
  });
