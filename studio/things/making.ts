import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, mix, scale } from "../renderer/colour";
import { range, read, type Written } from "../renderer/curves";
import { boxes, type Paint, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { box, form, type Material, type Part, tube } from "../renderer/sculpt";
import { write } from "../renderer/shapes";
import { add, grow, orbit, type Vec } from "../renderer/space";

/** Things stand on the floor at y = 0 and are 2 to 3 high. */
export type Making = {
  main: Colour;
  accent: Colour;
  /** The colour that words give to this very thing. */
  tint?: Colour | undefined;
  /** Those of what is in it. */
  tints?: ReadonlyMap<string | undefined, Colour | undefined> | undefined;
  /** Drops of water stand on what is in it. */
  isWet?: boolean | undefined;
  /** It is for somebody's birthday. */
  isBirthday?: boolean | undefined;
  /** It flies. */
  isAloft?: boolean | undefined;
  /** What time a clock shows, in hours. */
  clock?: number | undefined;
  /** How many of them lie on their plate. */
  count?: number | undefined;
  /** How far its pedals have turned. */
  rolled?: number | undefined;
  random: Random;
};
export type Make = (making: Making) => Part[];

export const white: Colour = [0.86, 0.85, 0.83];
export const dark: Colour = [0.02, 0.02, 0.025];
export const metal: Material = { colour: [0.6, 0.58, 0.56], gloss: 0.8, mirror: 0.9 };
/** An eye of an animal or a toy. */
export const bead: Material = { colour: dark, gloss: 0.9 };
export const gold: Material = { colour: [0.72, 0.42, 0.13], gloss: 0.8, mirror: 0.7 };
export const glaze = (colour: Colour): Material => ({ colour, gloss: 0.6, mirror: 0.35 });
export const lacquer = (colour: Colour): Material => ({
  colour: mix(colour, scale(colour, 0.4), 0.3),
  gloss: 0.7,
  mirror: 0.45,
});

/** Along a path, as thick everywhere or by the place on it. */
export const pipe = (material: Material, ...shape: Parameters<typeof tube>): Part =>
  form(tube(...shape), material);

/** What shows its inside too. */
export const hollow = (...shape: Parameters<typeof form>): Part => ({
  ...form(...shape),
  open: true,
});

/** Paints on a ground of one colour, which is 1 wide and 1 high. */
export const painted = (size: number, ground: Paint, draw: (pen: SKRSContext2D) => void) =>
  texture(size, [0, 0], [1, 1], (pen) => {
    boxes(pen, ground)`0 0 1 1`;
    draw(pen);
  });

/** Boxes of one material, each written as its middle and half its sizes: cubes(iron)`0 -1 0 2 1 0.5`. */
export const cubes =
  (material: Material, edge = 0.04): Written<Part[]> =>
  (text, ...numbers) =>
    read(text, numbers).map(([x = 0, y = 0, z = 0, wide = 1, tall = 1, deep = 1]) =>
      form(box([x, y, z], [wide, tall, deep], edge), material),
    );

/** Flat and round, with its texture on the front. */
export const coin = (middle: Vec, size: number) => box(middle, [size, size, 0.02], 0.42);

const words = ["山茶", "清露", "桂月", "云朵", "初雪", "白桃", "松烟", "晨光"];

/** Glazed, with a name printed on its front: left, top, width and height of the label, in parts of the whole. */
export function labelled(
  making: Making,
  colour: Colour,
  ink: Colour,
  [left, top, width, height]: readonly [number, number, number, number],
  paper?: Colour,
  size = 1,
): Material {
  const printed = painted(512, colour, (pen) => {
    if (paper) boxes(pen, paper)`${left} ${top} ${width} ${height}`;
    pen.save();
    pen.translate(0.5, top + height * 0.42);
    pen.scale(0.00085 * size, 0.0017 * (size > 1 ? 0.9 : 1));
    const type = { colour: css(ink), align: "center" } as const;
    write({ pen }, making.random.pick(words), 0, 0, { ...type, size: 62 });
    write({ pen }, "NATURAL CARE", 0, 48, { ...type, size: 24, weight: 400 });
    pen.restore();
    boxes(pen, css(ink, 0.7))`${0.5 - width * 0.2} ${top + height * 0.84} ${width * 0.4} 0.004`;
  });
  return { ...glaze(colour), soft: 0.5, texture: printed };
}

/** Places all over a ball around 0 0 0, one as far from the next everywhere. */
export const overBall = (count: number): Vec[] =>
  range(count).map((index) => {
    const up = 1 - (2 * index + 1) / count;
    return orbit(index * 2.4, Math.sqrt(1 - up * up), -up);
  });

/** A leaf from one point that way, bending up. */
export function leafy(colour: Colour, from: Vec, way: Vec, size: number): Part {
  const middle = add(from, add(grow(way, 0.5), [0, -size * 0.35, 0]));
  const wide = (at: number) => size * Math.sin(at * Math.PI) ** 0.8;
  const leaf = tube([from, middle, add(from, way)], wide, { flat: 0.12, rows: 14, sides: 10 });
  return form(leaf, { colour, soft: 0.5, gloss: 0.2 });
}
