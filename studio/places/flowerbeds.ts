import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { range, read, type Written } from "../renderer/curves";
import { apart, type Dot, disc, fall, halo, oval, type Pen } from "../renderer/paint";
import { board } from "../renderer/shapes";
import { petals } from "./branch";
import { lit, type Scene, shadesOf } from "./scenery";

/** One of the plants of a field, around 0 0 and so large. */
export type Plant = (scene: Scene, size: number, colour: Colour) => void;

/** Paints a flower that is 1 wide, from its rim to its heart. */
type Flower = (pen: Pen, colour: Colour) => void;

/**
 * Whorls of petals, darker towards their heart. Each is written as the count of its petals, how far out they are, how
 * long and how wide, and how light.
 */
const whorled =
  (heart?: Colour): Written<Flower> =>
  (text, ...numbers) =>
  (pen, colour) => {
    for (const [index, whorl] of read(text, numbers).entries()) {
      const [count = 0, far = 0, long = 0, wide = 0, light = 1] = whorl;
      const shade = light > 1 ? mix(colour, white, light - 1) : scale(colour, light);
      const rim = far + long;
      // Each petal lies over the last, and has its own edge.
      const paints = [1, 0.88].map((part) => {
        const own = scale(shade, part);
        const stops = [[0, scale(own, 0.62)] as const, [0.7, own] as const] as const;
        return halo(pen, [0, 0], rim * 0.25, rim, ...stops, [1, mix(own, white, 0.16)]);
      });
      for (const at of range(count)) {
        pen.fillStyle = paints[at % 2]!;
        petals(pen, [0, 0], 1, 1, [far, long, wide], (at * Math.PI * 2) / count + index * 0.5);
      }
    }
    if (heart) disc(pen, 0, 0, 0.09, heart);
  };

const yellow = tone(0.86, 0.15, 88);

const rose = whorled()`5 0.24 0.25 0.22 1, 5 0.18 0.2 0.18 1.12, 4 0.11 0.15 0.14 0.86, 3 0.06 0.1 0.09 1.05, 1 0.01 0.06 0.05 0.6`;
const peony = whorled()`9 0.3 0.2 0.13 0.92, 9 0.23 0.17 0.11 1.1, 8 0.15 0.14 0.09 0.9, 6 0.08 0.1 0.07 1.14, 3 0.03 0.06 0.05 0.72`;
const chrysanthemum = whorled()`20 0.32 0.17 0.04 0.88, 17 0.23 0.15 0.04 1.04, 12 0.13 0.12 0.035 0.92, 6 0.04 0.07 0.03 0.78`;
const camellia = whorled(yellow)`5 0.25 0.23 0.19 1`;

/** A ball of small flowers. */
const hydrangea: Flower = (pen, colour) => {
  disc(pen, 0, 0, 0.46, scale(colour, 0.62));
  for (const index of range(38)) {
    const out = 0.46 * Math.sqrt(index / 38),
      turn = index * 2.4;
    const at: Dot = [Math.cos(turn) * out, Math.sin(turn) * out];
    // The upper ones are in the light.
    const light = 0.22 - at[1] * 0.4 + 0.1 * Math.sin(index * 5);
    pen.fillStyle = css(mix(colour, white, Math.max(0, light)));
    petals(pen, at, 4, 0.12, [0.5, 0.5, 0.4], index);
    disc(pen, ...at, 0.012, mix(yellow, white, 0.5));
  }
};

const green = tone(0.5, 0.11, 138);

/** What is smaller than this is seen as a spot of colour. */
const CLEAR = 0.035;

function foliage({ pen, random }: Scene, size: number, leaf: Colour) {
  const isNear = size > 0.2,
    count = isNear ? 70 : 22,
    wide = isNear ? 0.11 : 0.2;
  for (const index of range(count)) {
    const turn = index * 2.4,
      out = Math.sqrt(index / count) * 0.62;
    const [x, y] = [Math.cos(turn) * out * size, (Math.sin(turn) * out * 0.85 - 0.5) * size];
    const shade = scale(leaf, random.between(0.45, 1.15) - (y / size + 0.5) * 0.4);
    pen.fillStyle = css(shade);
    oval(pen, x, y, size * wide, size * wide * 0.5, turn);
    if (!isNear) continue;
    // One half of a leaf is in the shade of the other.
    pen.fillStyle = css(scale(shade, 0.8));
    pen.beginPath();
    pen.ellipse(x, y, size * wide, size * wide * 0.5, turn, 0, Math.PI);
    pen.fill();
  }
}

/** Leaves up to the height of a knee, and flowers all over them. */
const shrub =
  (flower: Flower, count: number, wide: number): Plant =>
  (scene, size, colour) => {
    const { pen, random, mood } = scene;
    foliage(scene, size, lit(scene, green));
    for (const index of range(count)) {
      const turn = index * 2.4 + 1,
        out = Math.sqrt((index + 0.4) / count) * 0.55;
      const at = [Math.cos(turn) * out * size, (Math.sin(turn) * out * 0.8 - 0.55) * size] as const;
      const shade = mix(scale(colour, random.between(0.86, 1)), mood.glow, 0.06);
      const own = size * wide * random.between(0.8, 1.1);
      if (own < CLEAR) disc(pen, ...at, own * 0.45, shade);
      else apart(pen, [...at, own, random.next() * 6], () => flower(pen, shade));
    }
  };

const own = { below: tone(0.42, 0.1, 135), gap: 0.34, behind: 0.62 };

/** Beds of what people grow in their gardens, by its flowers; camellias stand for all that has five broad petals. */
// biome-ignore format: one flower a line
export const flowerbeds = {
  roses: { ...own, plant: shrub(rose, 9, 0.34), colours: [tone(0.66, 0.2, 12), tone(0.8, 0.11, 0), tone(0.6, 0.22, 20), tone(0.92, 0.05, 60)] },
  peonies: { ...own, plant: shrub(peony, 7, 0.42), colours: [tone(0.76, 0.13, 355), tone(0.64, 0.2, 5), tone(0.92, 0.04, 0)] },
  hydrangeas: { ...own, plant: shrub(hydrangea, 7, 0.44), colours: [tone(0.66, 0.12, 268), tone(0.74, 0.11, 310), tone(0.78, 0.1, 355)] },
  chrysanthemums: { ...own, plant: shrub(chrysanthemum, 11, 0.34), colours: [tone(0.84, 0.16, 85), tone(0.92, 0.05, 95), tone(0.72, 0.14, 320)] },
  camellias: { ...own, plant: shrub(camellia, 13, 0.27), colours: [tone(0.66, 0.2, 5), tone(0.78, 0.13, 355), tone(0.94, 0.03, 20)] },
};

/** One of them in a pot of clay, which stands or hangs so high. */
export function potted(scene: Scene, kind: keyof typeof flowerbeds, [x, y]: Dot, size: number) {
  const { pen, random } = scene;
  const { plant, colours } = flowerbeds[kind];
  const clay = lit(scene, tone(0.58, 0.1, 42));
  pen.fillStyle = fall(pen, y - 0.02, y + size * 0.4, clay, scale(clay, 0.55));
  board(pen, [x - size * 0.42, y - size * 0.08], [size * 0.84, size * 0.44], size * 0.06);
  const colour = lit(scene, random.pick(shadesOf(scene, kind) ?? colours));
  apart(pen, [x, y], () => plant(scene, size, colour));
}
