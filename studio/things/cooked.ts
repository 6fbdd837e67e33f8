import { type Colour, hex, mix, scale } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import type { Random } from "../renderer/random";
import { ball, form, lathe, type Material, type Part } from "../renderer/sculpt";
import {
  moved,
  orbit,
  placed,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { cutOf } from "./cuts";
import { hollow, type Make, pipe, white } from "./making";
import { bowl, plate, strewn } from "./plates";
import { waters } from "./waters";

/** A dish by what it is in or on, its sauce, and each thing in it: "cooked pot #6a2a0c chunk#b5672c cap#6a4426". */
export type Cooked = `cooked ${string}`;

export const isCooked = (name = ""): name is Cooked => name.startsWith("cooked ");

/** Sausages lie on other food as they do in a dish. */
export const isTopping = (name: string) => isCooked(name) || name.startsWith("long ");

/** The same without its plate, as it lies on something else. */
export const asTopping = (dish: string): Cooked =>
  `cooked top ${dish.replace(/^cooked \w+ /, "").replace(/^long (\S+)/, "$1 sausage$1")}`;

const clay: Material = { colour: hex("#2a2320"), gloss: 0.35, soft: 0.3 };

const handles = [-1, 1].map((side) =>
  pipe(
    clay,
    vecs`${side * 1.46} -0.74 -0.3, ${side * 1.86} -0.8 0, ${side * 1.46} -0.74 0.3`,
    0.09,
  ),
);
const pot = lathe(dots`1.36 -0.88, 1.5 -0.94, 1.54 -0.86, 1.46 -0.4, 1.1 -0.05, 0.9 0, 0 0`, 72);

/** In their soup, long and all over each other. */
const threads = (random: Random): Part[] =>
  range(52).map((index) => {
    const [far, from] = [0.2 + 0.74 * Math.sqrt(random.next()), index * 2.4];
    const high = -0.88 - 0.2 * Math.cos(far * 1.4) - random.next() * 0.05;
    const path = range(9).map((step) =>
      orbit(
        from + step * 0.32,
        far + 0.06 * Math.sin(step * 1.3 + index),
        high + 0.02 * Math.sin(step),
      ),
    );
    const colour = scale(hex("#f2d790"), random.between(0.86, 1.04));
    return pipe({ colour, gloss: 0.5, soft: 0.6 }, path, 0.06, { rows: 20, sides: 8 });
  });

const grain = ball([0, 0, 0], [0.095, 0.036, 0.038], 0, 6);

/** Rice, grain by grain, on a heap so wide and high. */
const grains =
  (colour: string, count: number, heap: Vec) =>
  (random: Random): Part[] => {
    const [wide, from, high] = heap;
    const steamed = { colour: hex(colour), soft: 0.8, gloss: 0.35 };
    const below = ball([0, -from, 0], [wide * 1.02, high * 0.96, wide * 1.02]);
    return [
      form(below, { colour: scale(steamed.colour, 0.82), soft: 0.6 }),
      ...strewn(random, count, [wide, -from, high], () => [grain, steamed]),
    ];
  };

interface Served {
  parts: Part[];
  /** How wide and high its sauce stands there. */
  wide: number;
  high: number;
  /** How many pieces lie there, how far around, from which height on, and how far their middle rises. */
  pieces: number;
  lie: Vec;
  /** What is below them. */
  base?: (random: Random) => Part[];
  /** How large they are beside those on a plate. */
  size?: number;
}

/** Light, as water that something was boiled in. */
const CLEAR = "#ecdcae";

const black = [hollow(pot, clay), ...handles];

/** What a dish is in, or on. */
const ways: Record<string, Served> = {
  plate: { parts: [plate], wide: 1.12, high: 0.13, pieces: 46, lie: [1.04, -0.15, 0.55] },
  bowl: { parts: [bowl], wide: 1.2, high: 0.86, pieces: 40, lie: [1.06, -0.88, 0.3] },
  pot: {
    parts: black,
    ...{ wide: 1.3, high: 0.7, pieces: 44, lie: [1.16, -0.72, 0.3] },
  },
  broth: { parts: black, wide: 1.36, high: 0.78, pieces: 16, lie: [1, -0.74, 0.06] },
  // What is in a soup swims, and one sees the soup between.
  soup: { parts: [bowl], wide: 1.22, high: 0.94, pieces: 13, lie: [0.84, -0.9, 0.06] },
  noodles: {
    parts: [bowl],
    ...{ wide: 1.2, high: 0.97, pieces: 11, lie: [0.62, -1.06, 0.12], size: 0.95, base: threads },
  },
  rice: {
    parts: [bowl],
    ...{ wide: 1.1, high: 0.9, pieces: 18, lie: [0.66, -1.3, 0.22], size: 0.85 },
    base: grains("#f6f1e6", 620, [1.14, 1, 0.52]),
  },
  fried: {
    parts: [plate],
    ...{ wide: 1, high: 0.12, pieces: 60, lie: [1.02, -0.2, 0.66], size: 0.42 },
    base: grains("#f0d08c", 700, [1.12, 0.14, 0.68]),
  },
  porridge: {
    parts: [bowl],
    ...{ wide: 1.2, high: 0.95, pieces: 16, lie: [0.9, -0.98, 0.03], size: 0.55 },
  },
  // What has no plate of its own.
  top: { parts: [], wide: 0, high: 0, pieces: 9, lie: [0.5, 0, 0.12] },
  wok: { parts: [], wide: 1.1, high: 0.1, pieces: 34, lie: [0.95, -0.1, 0.3] },
};

/** So many small ones lie on top. */
const BITS = 20;

/** What is cooked at home, where no words tell what it is. */
const menu = [
  "#6a2a0c slice#8a4420 strip#4f8f2c wedge#d8361c",
  "#ecdcae lump#f2cc5c wedge#d8361c",
  "#9ab06a leaf#4f8f2c leaf#7ab04a",
  "#6a2a0c belly#96482a",
  "#c8481c shrimp#e8703a",
  "#a83410 cube#f6ecd6 bean#c8200c",
  "#ecdcae strip#a8552c strip#4f8f2c",
  "#c8842c chunk#b5672c strip#4f8f2c",
];

interface Food {
  cut: string;
  colour: Colour;
}
const leek: Food = { cut: "leek", colour: hex("#4f9a2c") };

/** Where food comes to lie, and in what sauce. */
interface Bed extends Served {
  random: Random;
  broth: Colour;
}

/** So many pieces as they fell, one of each kind after the other. */
const lay = (
  { random, broth, lie, size = 1 }: Bed,
  count: number,
  foods: readonly Food[],
  up = 0,
) =>
  strewn(random, foods.length > 0 ? count : 0, [lie[0], lie[1] - up, lie[2]], (index) => {
    const { cut, colour } = foods[index % foods.length]!;
    const { sheet, texture, few } = cutOf(cut);
    const own = scale(few ? colour : mix(colour, broth, 0.2), random.between(0.78, 1.1));
    const beside = (few ? 1 : size) * random.between(0.82, 1.12);
    return [sheet, { colour: own, texture, soft: 0.5, gloss: 0.62 }, beside];
  });

/** An egg or two lie flat on top, side by side. */
const layFlat = ({ lie }: Bed, count: number, { cut, colour }: Food): Part[] =>
  range(count).map((index) => {
    const far = count > 1 ? 0.36 : 0;
    const at = orbit((index / count) * Math.PI * 2 + 0.4, far, lie[1] - lie[2] - 0.12);
    const { sheet, texture } = cutOf(cut);
    return form(sheet, { colour, texture, soft: 0.5, gloss: 0.5 }, setAt(at, 0.3 + index * 0.2));
  });

const isOf = (cut: string) => (food: Food) => food.cut === cut;

/** A dish as its name tells it. */
export const cooked =
  (name: Cooked): Make =>
  ({ random, count = 1 }) => {
    const told = name.replace(/#any$/, () => random.pick(menu));
    const [, own = "", sauce = "", ...inside] = told.split(" ");
    // What is cooked in a pot without sauce swims in its broth.
    const way = own === "pot" && sauce === CLEAR ? "broth" : own;
    const served = ways[way] ?? ways.plate!;
    const { parts, wide, high, pieces, base } = served;
    // Soup that noodles are in was cooked from bones.
    const broth = way === "noodles" ? mix(hex(sauce), hex("#b8682c"), 0.4) : hex(sauce);
    const bed = { ...served, random, broth };
    const foods = inside.map((one): Food => {
      const [cut = "", code] = one.split("#");
      return { cut, colour: hex(`#${code}`) };
    });
    const fish = foods.find(isOf("fish"));
    const beans = foods.filter(isOf("bean"));
    const few = foods.filter(({ cut }) => cutOf(cut).few);
    const heaped = foods.filter(
      (one) => one !== fish && !beans.includes(one) && !few.includes(one),
    );
    const isThin = heaped.every(({ cut }) => /strip|shrimp|leaf/.test(cut));
    const isGreen = heaped.length > 0 && !fish && way !== "top";
    return [
      ...(fish ? placed(parts, long) : parts),
      ...(wide > 0 ? [pool(broth, high, wide, fish ? 1.3 : 1)] : []),
      ...(base?.(random) ?? []),
      ...lay(bed, fish ? 16 : isThin ? 2 * pieces : pieces, heaped),
      ...(fish ? wholeFish(mix(fish.colour, broth, 0.45), high, wide, random) : []),
      ...lay(bed, BITS, beans, 0.12),
      ...few.flatMap((food) => {
        const { few: usual = 1 } = cutOf(food.cut);
        return usual > 2 ? lay(bed, usual, [food]) : layFlat(bed, Math.max(count, usual), food);
      }),
      ...lay(bed, isGreen ? 26 : 0, [leek], 0.16),
    ];
  };

/** Sauce or soup, up to its height in a dish. */
const pool = (colour: Colour, high: number, wide: number, long: number): Part =>
  form(ball([0, -high, 0], [wide * long, 0.05, wide], 0, 34), { colour, gloss: 0.9, mirror: 0.1 });

/** What a whole fish is in. */
const long = stretched(1.32, 1, 1);

/** It lies on its side, with leeks on top. */
function wholeFish(colour: Colour, high: number, wide: number, random: Random): Part[] {
  const body = waters["beast 🐟"]({ main: white, accent: white, random, tint: colour });
  const lying = within(
    moved(0.05, -high - 0.3),
    within(turned(0, -Math.PI / 2, 0, wide * 1.2), moved(0, 1.3)),
  );
  const shreds = range(26).map(() => {
    const at = [random.between(-0.6, 0.6), -high - 0.82, random.between(-0.22, 0.22)] as const;
    return form(
      cutOf("strip").sheet,
      { colour: hex("#5c9a34"), gloss: 0.3 },
      setAt(at, random.next() * 6, 0, 0, 0.6),
    );
  });
  return [...placed(body, lying), ...shreds];
}
