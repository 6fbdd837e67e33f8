import { type Colour, hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, rounded } from "../renderer/curves";
import { boxes } from "../renderer/paint";
import { areaOf, ball, box, lathe, type Material, type Part, tube } from "../renderer/sculpt";
import { moved, setAt, type Vec } from "../renderer/space";
import {
  coin,
  dark,
  glaze,
  gold,
  lacquer,
  type Make,
  type Making,
  metal,
  painted,
  white,
} from "./making";

/** Strands over and under each other. */
const wicker = (colour: Colour) =>
  painted(512, scale(colour, 0.35), (pen) => {
    for (const row of range(22))
      for (const column of range(28)) {
        const x = (column + (row % 2) / 2) / 28;
        boxes(pen, row % 3 ? colour : scale(colour, 0.7))`${x} ${row / 22} 0.029 0.034`;
      }
  });

// biome-ignore format: one material a line
const materials = {
  white: () => glaze(white),
  clay: ({ tint = hex("#7a3a26") }) => glaze(tint),
  brew: () => ({ colour: hex("#c8843a"), gloss: 0.8, glow: 0.3 }),
  soap: () => ({ colour: hex("#7cc4f2"), glow: 0.3, gloss: 0.6 }),
  sand: () => ({ colour: hex("#e2b56a"), soft: 0.3 }),
  wicker: ({ tint = hex("#c08a48") }) => ({ colour: white, soft: 0.3, texture: wicker(tint) }),
  linen: ({ tint = hex("#c9a877") }) => ({ colour: tint, fuzz: 0.5, soft: 0.4 }),
  bark: () => ({ colour: hex("#6a4630"), fuzz: 0.4 }),
  sugar: () => lacquer(hex("#c8141c")),
  water: () => ({ colour: tone(0.8, 0.08, 230), gloss: 0.9, glow: 0.25 }),
  pearl: ({ tint = white }) => ({ ...glaze(tint), soft: 0.5 }),
  jade: ({ tint = hex("#5fae7c") }) => ({ ...glaze(tint), soft: 0.7 }),
  silk: ({ tint = hex("#d8141c") }) => ({ colour: tint, glow: 0.2, soft: 0.6, gloss: 0.25 }),
  candy: ({ tint = hex("#f7b4c8") }) => ({ colour: tint, fuzz: 0.8, soft: 0.9 }),
  skin: () => ({ colour: hex("#f6cfb6"), soft: 0.7 }),
  foam: () => ({ colour: white, soft: 0.8, gloss: 0.3 }),
  leaf: () => ({ colour: hex("#5f9f3a"), gloss: 0.4 }),
  crown: () => ({ colour: hex("#4f8a34"), fuzz: 0.8, soft: 0.5 }),
  carrot: () => ({ colour: hex("#f08030"), gloss: 0.3 }),
  pale: ({ main }) => glaze(mix(main, white, 0.72)),
  bright: ({ accent }) => glaze(mix(accent, white, 0.25)),
  cloth: ({ main }) => ({ colour: main, fuzz: 0.5 }),
  pastel: ({ main }) => ({ colour: mix(main, white, 0.4), fuzz: 0.6 }),
  hood: ({ accent }) => ({ colour: accent, fuzz: 0.5 }),
  pane: () => ({ colour: dark, gloss: 0.7, mirror: 0.5 }),
  tyre: () => ({ colour: hex("#26262a"), soft: 0.2 }),
  lens: () => ({ colour: hex("#27408a"), gloss: 0.7, mirror: 0.5 }),
  paper: () => ({ colour: hex("#ffb45c"), glow: 0.75, soft: 0.6 }),
  glow: () => ({ colour: hex("#ffe2a0"), glow: 1 }),
  light: () => ({ colour: hex("#5fd0ff"), glow: 1 }),
  steel: () => ({ colour: hex("#8a8f96"), gloss: 0.6 }),
  metal: () => metal,
  gold: () => gold,
  bamboo: () => ({ colour: hex("#b9a24c"), gloss: 0.5 }),
  wood: () => ({ colour: hex("#a8743e"), gloss: 0.2 }),
  lacquer: ({ accent }) => lacquer(accent),
  tassel: ({ accent }) => ({ colour: accent, fuzz: 0.6 }),
  scarlet: () => ({ colour: hex("#d8201c"), fuzz: 0.4 }),
  hair: () => ({ colour: tone(0.25, 0.01, 60), soft: 0.4 }),
  iron: ({ main }) => ({ colour: mix(main, dark, 0.8), gloss: 0.5 }),
  /** Shows what was cut in it. */
  glass: ({ tint = hex("#ffae5c") }) => ({ colour: mix(tint, white, 0.25), gloss: 0.8, mirror: 0.7, soft: 0.7 }),
} satisfies Record<string, (making: Making) => Material>;

type Numbers = readonly number[];
type Shape = (numbers: Numbers) => Pick<Part, "sheet" | "place">;
const vecOf = (numbers: Numbers, from = 0): Vec => [
  numbers[from] ?? 0,
  numbers[from + 1] ?? 0,
  numbers[from + 2] ?? 0,
];

const pathOf = (numbers: Numbers) => range(numbers.length / 3).map((at) => vecOf(numbers, 3 * at));

const outlined = (numbers: Numbers) =>
  lathe(range(numbers.length / 2).map((at) => [numbers[2 * at]!, numbers[2 * at + 1]!]));

/** Each by its middle and half its size, by its outline or its path. */
const shapes = {
  box: (numbers) => ({ sheet: box(vecOf(numbers), vecOf(numbers, 3), numbers[6] ?? 0.05) }),
  ball: (numbers) => ({ sheet: ball(vecOf(numbers), vecOf(numbers, 3), numbers[6] ?? 0.2) }),
  turned: (numbers) => ({ sheet: outlined(numbers) }),
  /** The same around a place of its own. */
  round: ([x = 0, z = 0, ...outline]) => ({ sheet: outlined(outline), place: moved(x, 0, z) }),
  pipe: ([wide = 0.1, ...path]) => ({
    sheet: tube(pathOf(path), wide, { rows: Math.max(18, path.length) }),
  }),
  /** Narrows towards its mouth. */
  spout: ([wide = 0.1, ...path]) => ({
    sheet: tube(pathOf(path), (at) => wide * (2.2 - 1.2 * at) * rounded(at, 0.05), { rows: 44 }),
  }),
  /** Round and flat, towards the viewer. */
  disc: (numbers) => ({ sheet: coin(vecOf(numbers), numbers[3] ?? 0.1) }),
  ring([y = 0, z = 0, size = 1, thick = 0.1]) {
    const out = size + thick;
    const band = lathe(dots`${size} -0.06, ${out} -0.04, ${out} 0.04, ${size} 0.06, ${size} -0.06`);
    return { sheet: band, place: setAt([0, y, z], 0, Math.PI / 2) };
  },
  /** Upright, to roll along x: its middle and its size, how thick and how broad it is. */
  wheel([x = 0, y = 0, z = 0, size = 1, thick = 0.1, broad = 0.1]) {
    const inside = size - thick,
      edge = broad * 0.55;
    const band = lathe(
      dots`${inside} ${-broad}, ${size - thick * 0.3} ${-broad}, ${size} ${-edge}, ${size} ${edge}, ${size - thick * 0.3} ${broad}, ${inside} ${broad}, ${inside} ${-broad}`,
    );
    return { sheet: band, place: setAt([x, y, z], 0, Math.PI / 2) };
  },
} satisfies Record<string, Shape>;

export type Piece = readonly [
  keyof typeof materials,
  keyof typeof shapes,
  /** Those of one point may stand together. */
  ...numbers: readonly (number | readonly number[])[],
];

/** The same again and again: so many times, or at each of some places. */
export const each = (
  where: number | readonly number[],
  make: (at: number, index: number) => Piece | readonly Piece[],
): Piece[] =>
  (typeof where === "number" ? range(where) : where).flatMap((at, index) => {
    const made = make(at, index);
    return isPiece(made) ? [made] : made;
  });
const isPiece = (made: Piece | readonly Piece[]): made is Piece => typeof made[0] === "string";

/** The same around a middle, as the hours stand on a clock, the first turned by `from`. */
export const around = (
  count: number,
  [x, y, z]: Vec,
  far: number,
  make: (at: Vec, index: number) => Piece,
  from = 0,
): Piece[] =>
  range(count).map((index) => {
    const turn = from + (index / count) * Math.PI * 2;
    return make([x + far * Math.sin(turn), y - far * Math.cos(turn), z], index);
  });

/** A thing, piece by piece. A colour that words give to it is that of what most of it is made of. */
export const built =
  (...pieces: readonly Piece[]): Make =>
  (making) => {
    const { tint } = making;
    const parts = pieces.map(([stuff, name, ...numbers]) => {
      const shape: Shape = shapes[name];
      return { stuff, ...shape(numbers.flat()) };
    });
    const body = tint && mostOf(parts);
    return parts.map(({ stuff, ...part }) => {
      const material: Material = materials[stuff](making);
      return { ...part, material: stuff === body ? { ...material, colour: tint! } : material };
    });
  };

/** The stuff with the largest surface; tyres are always black. */
function mostOf(parts: readonly (Pick<Part, "sheet"> & { stuff: Piece[0] })[]) {
  const areas = new Map<Piece[0], number>();
  for (const { stuff, sheet } of parts)
    if (stuff !== "tyre") areas.set(stuff, (areas.get(stuff) ?? 0) + areaOf(sheet));
  return [...areas].sort(([, one], [, other]) => other - one)[0]?.[0];
}
