import { over } from "../figures/skull";
import { hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { ball, box, form, furry, lathe, type Material, sheet, tube } from "../renderer/sculpt";
import { orbit, turned, type Vec } from "../renderer/space";
import { built, type Piece } from "../things/built";
import { gold, lacquer, type Make } from "../things/making";
import { cloth, sewn, woven } from "./fabric";
import { band, bead, blossom, dome, ears, peak, ring, shell } from "./headParts";
import { traditional } from "./traditionalHats";
import { pearl, white } from "./trimmings";

// biome-ignore format: one piece after the other
const tassel = built(["gold", "pipe", 0.026, 0, -1.26, 0, 0.7, -1.2, 0.5, 0.84, -0.6, 0.56], ["gold", "round", 0.84, 0.56, 0.03, -0.62, 0.07, -0.56, 0.1, -0.25, 0, -0.24]);

// biome-ignore format: one hat a line
const plain = {
  headphones: built(["bright", "pipe", 0.075, ...range(13).map((step) => (step / 12 - 0.5) * Math.PI).flatMap((turn) => [0.9 * Math.sin(turn), 0.05 - 1.22 * Math.cos(turn), -0.05])], ...[-1, 1].flatMap((side): Piece[] => [["bright", "ball", side * 0.86, 0.14, -0.02, 0.16, 0.32, 0.29], ["foam", "ball", side * 0.77, 0.14, -0.02, 0.12, 0.27, 0.24]])),
  witch: built(["pane", "turned", 0.7, -0.74, 1.45, -0.66, 1.5, -0.62, 1.45, -0.6, 0.7, -0.7], ["pane", "turned", 0, -2.6, 0.3, -1.8, 0.78, -0.72], ["hood", "turned", 0.7, -1, 0.76, -0.98, 0.84, -0.76]),
  chef: built(["foam", "turned", 0.79, -1.25, 0.8, -0.7, 0.78, -0.66], ...range(9).map((puff): Piece => ["foam", "ball", Math.sin(puff * 0.7) * 0.55, -1.5, Math.cos(puff * 0.7) * 0.55, 0.5, 0.42, 0.5, 0])),
};

/** What is worn on the head, in the head's own coordinates. */
export const headwear = {
  ...plain,
  ...traditional,

  /** Tulle that falls from a small crown. */
  veil() {
    const fall = sheet(24, 50, (u, v) => {
      const around = 1.2 + u * (Math.PI * 2 - 2.4);
      const [x, y, z] = over(around, 0.95 - 1.1 * Math.min(1, v * 2.2), 0.22 + 0.3 * v);
      const low = Math.max(0, v - 0.45) * 5.4,
        fold = 1 + 0.06 * Math.sin(around * 11) * v;
      return [x * (fold + 0.22 * low), y + low, z * fold - 0.1 * low];
    });
    const tulle: Material = { colour: [0.9, 0.9, 0.92], soft: 1, glow: 0.12 };
    return [{ ...form(fall, tulle), open: true }, form(ring(0.92, 0.16, 0.05), pearl)];
  },

  /** A summer hat with a ribbon. */
  straw({ accent, random }) {
    const straw = tone(0.86, 0.07, 85);
    const material = sewn(woven("checks", straw, scale(straw, 0.7), 0.06), [3, 1], random);
    const back = turned(0, 0.1);
    return [
      { ...form(lathe(dots`0.7 -0.59, 1.1 -0.57, 1.42 -0.44`, 60), material, back), open: true },
      form(lathe(dots`0 -1.3, 0.5 -1.28, 0.72 -1.14, 0.82 -0.57`), material, back),
      form(lathe(dots`0.78 -0.85, 0.83 -0.83, 0.88 -0.61, 0.84 -0.57`), cloth(accent), back),
    ];
  },

  beret({ accent }) {
    const wool = cloth(mix(accent, scale(accent, 0.5), 0.4));
    const stalk = tube(vecs`0.2 -1.2 -0.1, 0.23 -1.34 -0.1`, 0.035, { rows: 4 });
    const cap = ball([0.14, -0.92, -0.16], [0.98, 0.3, 0.95], 0, 34);
    return [form(cap, wool, turned(0, -0.1, 0.14)), form(stalk, wool)];
  },

  /** Knitted, with a bobble. */
  beanie({ accent, random }) {
    const knit = sewn(woven("stripes", accent, scale(accent, 0.6), 0.07), [4, 1], random);
    return [
      form(dome(0.56, 0.17, 0.09), knit),
      form(band(0.44, 0.7, 0.2, 0.05), knit),
      form(furry(ball([0, -1.42, -0.05], [0.26, 0.26, 0.26], 0, 30), 0.12, 5), cloth(white)),
    ];
  },

  /** For Christmas. */
  santa() {
    const fur = { ...cloth(white), soft: 0.6 };
    const felt = tube(
      vecs`0 -0.7 -0.05, 0.05 -1.4 -0.05, 0.45 -1.85 0, 0.95 -1.7 0.1, 1.2 -1.2 0.15`,
      (at) => 0.9 * (1 - at) ** 0.8 + 0.06,
      { rows: 50, sides: 40 },
    );
    return [
      form(dome(0.56, 0.12), cloth(tone(0.52, 0.2, 25))),
      form(felt, cloth(tone(0.52, 0.2, 25))),
      form(furry(ring(0.56, 0.16, 0.2), 0.1, 9), fur),
      form(furry(ball([1.22, -1.05, 0.16], [0.24, 0.24, 0.24], 0, 30), 0.1, 5), fur),
    ];
  },

  cap({ accent }) {
    const cotton = cloth(accent);
    return [
      form(dome(0.5, 0.2, 0.05), cotton),
      peak(0.95, 0.52, [0.1, 0.24, 0.62], cloth(scale(accent, 0.7))),
      bead([0, -1.21, -0.05], 0.05, cotton),
    ];
  },

  /** With a broad top, a badge and a dark peak: of the police, of soldiers and pilots. */
  peaked({ main }) {
    const dark = mix(scale(main, 0.25), hex("#10131f"), 0.5);
    const top = lathe(dots`0 -1.42, 0.7 -1.42, 1.08 -1.3, 1.1 -1.22, 0.86 -0.98, 0.82 -0.72`, 60);
    return [
      form(top, cloth(dark), turned(0, 0.1)),
      form(band(0.48, 0.7, 0.17, 0.02), { colour: hex("#0b0c12"), gloss: 0.3 }),
      peak(1, 0.5, [0, 0.16, 0.42], { colour: hex("#0b0c12"), gloss: 0.7 }),
      form(ball([0, -1.02, 0.92], [0.15, 0.17, 0.05], 0.1), gold),
    ];
  },

  /** White and folded, far back on the hair. */
  nurse() {
    const linen = sheet(10, 40, (u, v) => {
      const [x, y, z] = over((u * 2 - 1) * 1.15, 0.98, 0.14);
      return [x * (1 + 0.08 * (1 - v)), y - 0.42 * (1 - v) * (1 - 0.5 * (u * 2 - 1) ** 2), z];
    });
    return [{ ...form(linen, { colour: white, soft: 0.5 }), open: true }];
  },

  /** A builder's helmet. */
  hardhat: () => shell(tone(0.84, 0.16, 88)),

  /** Red, with a badge. */
  fireman: () => [
    ...shell(tone(0.5, 0.2, 27)),
    form(ball([0, -0.86, 0.98], [0.2, 0.24, 0.06], 0.1), gold),
  ],

  /** An astronaut's, open in front. */
  visor() {
    const back = turned(0, 1.3, 0, 1.14);
    return [
      { ...form(dome(-0.55, 0.3), { ...pearl, mirror: 0.15 }, back), open: true },
      form(ring(-0.55, 0.31, 0.08), gold, back),
    ];
  },

  /** Flat and square, with a tassel, for the last day of school. */
  mortarboard(making) {
    const black = cloth(hex("#1b1a22"));
    return [
      form(dome(0.55, 0.14), black),
      form(box([0, -1.2, 0], [0.98, 0.045, 0.98], 0.02), black, turned(0.5, -0.16)),
      ...tassel(making),
    ];
  },

  /** As in fairy tales: points with a stone on each. */
  crown({ accent }) {
    const wall = sheet(10, 91, (u, v) => {
      const point = Math.abs((((u * 10) % 1) - 0.5) * 2);
      const high = (1 - v) * (0.2 + 0.34 * point);
      return orbit((u * 2 - 1) * Math.PI, 0.74 - 0.08 * v, -0.86 - high);
    });
    return [
      { ...form(wall, gold), open: true },
      ...range(10).map((point) => bead(orbit(point * 0.628, 0.75, -1.44), 0.065, pearl)),
      ...[-0.4, 0, 0.4].map((turn) => bead(orbit(turn, 0.7, -0.98), 0.09, lacquer(accent))),
    ];
  },

  /** A general's, over the ears, with a red plume. */
  helmet() {
    const steel: Material = { colour: [0.2, 0.21, 0.25], gloss: 0.8, mirror: 0.3 };
    const neck = sheet(12, 30, (u, v) => over(1.12 + u * 4.04, 0.44 - 1.05 * v, 0.18 + 0.1 * v));
    return [
      form(dome(0.42, 0.17, 0.1), steel),
      { ...form(neck, steel), open: true },
      form(ring(0.44, 0.19, 0.05), gold),
      form(lathe(dots`0.03 -1.62, 0.1 -1.5, 0.2 -1.2, 0.3 -1.12`), gold),
      form(furry(ball([0, -1.7, -0.3], [0.2, 0.3, 0.5]), 0.2, 7), cloth(tone(0.5, 0.2, 27))),
    ];
  },

  /** A paper cone for a birthday. */
  party({ main, accent, random }) {
    const paper = sewn(woven("dots", main, accent, 0.25), [1.5, 1], random);
    return [
      form(lathe(dots`0.02 -2.05, 0.55 -0.95`), paper),
      form(furry(ball([0, -2.08, 0], [0.16, 0.16, 0.16], 0, 20), 0.1, 2), cloth(white)),
    ];
  },

  catEars: ears(0.75, 0.36),
  hareEars: ears(1.7, 0.26),

  /** Of a young deer, with a few flowers between them. */
  antlers({ accent }) {
    const horn: Material = { colour: tone(0.62, 0.07, 60), gloss: 0.25 };
    return [-1, 1].flatMap((side) => {
      const branch = (path: readonly Vec[], thick: number) => {
        const own = path.map(([x, y, z]): Vec => [side * x, y, z]);
        const shape = tube(own, (at) => thick * (1 - 0.7 * at) * rounded(at, 0.2));
        return form(shape, horn);
      };
      return [
        branch(vecs`0.34 -0.92 0.1, 0.6 -1.4 0.08, 0.56 -1.85 0.1, 0.78 -2.2 0.12`, 0.075),
        branch(vecs`0.58 -1.35 0.08, 0.9 -1.55 0.1, 1 -1.85 0.12`, 0.055),
        branch(vecs`0.56 -1.75 0.1, 0.38 -1.95 0.12, 0.36 -2.15 0.12`, 0.045),
        ...blossom([side * 0.4, -0.92, 0.34], 0.14, accent),
      ];
    });
  },
} satisfies Record<string, Make>;

export type HeadwearName = keyof typeof headwear;

/** These lie on the hair; all others are drawn down to the forehead. */
// biome-ignore format: a short list
export const lyingHats = new Set<HeadwearName>(["headphones", "blossoms", "wreath", "phoenix", "veil", "nurse", "visor", "crown", "party", "catEars", "hareEars", "antlers"]);

/** These need room above them. */
export const tallHats = new Set<HeadwearName>([
  "silver",
  "antlers",
  "hareEars",
  "santa",
  "helmet",
  "party",
  "witch",
]);
