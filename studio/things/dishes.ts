import { hex, mix, scale } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { form, lathe, type Part } from "../renderer/sculpt";
import { moved, placed, setAt, type Vec } from "../renderer/space";
import { type Cooked, cooked, isCooked } from "./cooked";
import { fruit } from "./growing";
import { glaze, hollow, type Make, white } from "./making";
import { bowl, browned, morsel, plate, strewn } from "./plates";

/** How many bits are on a plate, half the size of each, how square they are, 0 for balls, and how far they curl. */
const bits = {
  cubes: [32, [0.23, 0.18, 0.22], 0.7],
  balls: [24, [0.27, 0.27, 0.27], 0],
  sticks: [22, [0.72, 0.1, 0.12], 0.5, 0.3],
  slices: [26, [0.42, 0.035, 0.3], 0.3, 0.9],
  /** Round and golden, or flat. */
  rolls: [7, [0.52, 0.34, 0.52], 0.1],
  discs: [8, [0.64, 0.07, 0.64], 0.05, 0.1],
  seeds: [210, [0.17, 0.07, 0.1], 0],
  cakes: [11, [0.38, 0.24, 0.38], 0.85],
  /** Pressed from crumbs. */
  bars: [12, [0.42, 0.15, 0.26], 1],
  /** Small and full of sauce. */
  dip: [26, [0.07, 0.03, 0.06], 0.2],
} as const satisfies Record<string, readonly [number, Vec, number, number?]>;

/** Fruit lies there as it grew, smooth or rough; some have a crown where their flower was. */
const skins = { fruits: 0, spikes: 0.1 };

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
    const material = { colour, texture: browned, gloss: 0.35, soft: 0.4 };
    return strips[shape].map((aside) =>
      form(morsel([1.6, 0.2, 0.2], 0.6, 0.06, piece), material, moved(0, -0.36, row + aside)),
    );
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
    if (isFruit(dish)) return three(grown(dish)(making));
    const [count, half, square, curl = 0] = bits[shape as keyof typeof bits];
    const isBowl = shape === "dip";
    const sauce = lathe(
      isBowl ? dots`0 -0.92, 1.25 -0.92` : dots`0 -0.6, 0.5 -0.5, 0.85 -0.34, 1.08 -0.16`,
    );
    const pieceOf = range(5).map((bit) => morsel(half, square, curl, bit));
    return [
      isBowl ? bowl : plate,
      form(sauce, { colour: main, gloss: 0.6 }),
      ...strewn(random, count, isBowl ? [1.22 - half[0], -0.93, 0] : [1.1, -0.26, 0.42], (bit) => {
        const colour = scale(colours[(bit + 1) % colours.length]!, random.between(0.8, 1.08));
        return [pieceOf[bit % 5]!, { colour, texture: browned, gloss: 0.35, soft: 0.5 }];
      }),
    ];
  };

/** Whether it grew so, and lies there by threes. */
export const isFruit = (name: string) => name.split(" ")[0]! in skins;

/** One of them. */
export const grown =
  (name: string): Make =>
  (making) => {
    const [shape, code = "", top] = name.split(" ");
    const colour = making.tint ?? hex(code);
    const colours = [mix(colour, white, 0.08), colour, scale(colour, 0.8)];
    const rough = skins[shape as keyof typeof skins];
    const [body, ...stalk] = fruit({ shape: [0.95, 0, 0.1], colours, rough })(making);
    const crown = hollow(lathe(dots`0.42 -2.2, 0.2 -1.95, 0.26 -1.7`, 7), { colour, soft: 0.3 });
    return top === "crowned" ? [body!, crown] : [body!, ...stalk];
  };

const three = (one: readonly Part[]) =>
  vecs`-0.95 0.8 -0.1, 0.85 0.72 -0.35, 0.15 0.62 0.75`.flatMap(([x, size, z], turn) =>
    placed(one, setAt([x, 0, z], turn, 0, 0, size)),
  );
