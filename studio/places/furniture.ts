import type { Mood } from "../picture/mood";
import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { ball, box, flat, form, lathe, type Material, type Part, sheet } from "../renderer/sculpt";
import { moved, orbit, placed, setAt } from "../renderer/space";
import { cubes, dark, gold, type Making, pipe, white } from "../things/making";
import { type ThingName, things } from "../things/things";

/** The colours of a style of furnishing. */
export type Decor = {
  wall: Colour;
  floor: Colour;
  cloth: Colour;
  accent: Colour;
  wood: Colour;
  /** What the walls are painted in, where words tell. */
  paint?: Colour | undefined;
  /** The wall behind is a window from the ceiling to the floor. */
  isGlazed?: boolean | undefined;
  /** It is the New Year. */
  isFestive?: boolean | undefined;
  /** What hangs on the wall behind. */
  hung?: readonly ThingName[] | undefined;
  /** What time a clock there shows. */
  clock?: number | undefined;
  /** What a shop is called, and what it has on its shelves. */
  sign?: string | undefined;
  sells?: ThingName | undefined;
};

/** One that is being furnished. */
export type Room = Decor & {
  random: Random;
  mood: Mood;
  /** −1 where the window is at the left, else 1. */
  side: number;
};

export const dyed = (colour: Colour, gloss = 0.3): Material => ({ colour, gloss });

/** The wall behind stands so far away. */
export const DEEP = 6;
export const TALL = 5.2;

export const at = (parts: readonly Part[], x: number, z: number, turn = 0, size = 1): Part[] =>
  placed(parts, setAt([x, 0, z], turn, 0, 0, size));

export function plant(random: Random, pot: Colour): Part[] {
  return [
    form(lathe(dots`0.36 -0.75, 0.38 -0.72, 0.3 -0.05, 0.26 0, 0 0`), { colour: pot, gloss: 0.3 }),
    ...range(13).map((leaf): Part => {
      const far = random.between(0.5, 0.95),
        high = random.between(1.3, 2.5);
      const [x, z] = [Math.cos(leaf * 2.4) * far, Math.sin(leaf * 2.4) * far];
      return pipe(
        { colour: tone(random.between(0.42, 0.6), 0.12, 140), soft: 0.4, gloss: 0.2 },
        vecs`0 -0.7 0, ${x * 0.5} ${-high} ${z * 0.5}, ${x * 1.2} ${-high * 0.82} ${z * 1.2}`,
        (part) => 0.03 + 0.2 * Math.max(0, Math.sin((part - 0.35) * 4.8)) * rounded(part, 0.2),
        { flat: 0.15, rows: 16, sides: 8 },
      );
    }),
  ];
}

export const iron: Material = { colour: [0.03, 0.03, 0.03], gloss: 0.4 };

export const lampOf = (colour: Colour): Part[] => [
  form(lathe(dots`0.035 -2.9, 0.035 -0.04, 0.38 -0.04, 0.4 0`), iron),
  {
    ...form(lathe(dots`0.3 -3.5, 0.52 -2.8`), {
      colour: mix(colour, hex("#fff0d0"), 0.75),
      glow: 0.85,
    }),
    open: true,
  },
];

/** Four legs that stand a little apart. */
export const legs = (colour: Colour, wide: number, tall: number, deep: number): Part[] =>
  dots`-1 -1, -1 1, 1 -1, 1 1`.map(([x, z]) =>
    pipe(
      { colour },
      vecs`${x * wide * 0.86} ${-tall} ${z * deep * 0.8}, ${x * wide * 0.92} 0 ${z * deep * 0.86}`,
      0.045,
      { rows: 3, sides: 8 },
    ),
  );

export const table = (wood: Colour, wide: number, tall: number, deep: number): Part[] => [
  form(box([0, -tall, 0], [wide, 0.06, deep], 0.05), { colour: wood, gloss: 0.3 }),
  ...legs(scale(wood, 0.8), wide, tall, deep),
];

export const chair = (colour: Colour, wood: Colour): Part[] => [
  form(box([0, -0.95, 0], [0.5, 0.1, 0.48], 0.16), { colour, fuzz: 0.5 }),
  form(box([0, -1.6, -0.44], [0.48, 0.42, 0.07], 0.16), { colour, fuzz: 0.5 }),
  ...legs(wood, 0.5, 0.9, 0.48),
];

export const rug = (colour: Colour, accent: Colour, wide: number, deep: number): Part => ({
  open: true,
  sheet: sheet(6, 40, (u, v) => orbit(u * 6.2832, wide * v, -0.02, deep * v)),
  material: {
    colour,
    fuzz: 0.6,
    texture: texture(64, [0, 0], [1, 1], (pen) => {
      boxes(pen, accent)`0 0.82 1 0.07, 0 0.55 1 0.03`;
    }),
  },
});

export const pendant = (colour: Colour, x: number, z: number): Part[] =>
  at(
    [
      form(lathe(dots`0.015 ${-TALL}, 0.015 -3.9`), iron),
      form(lathe(dots`0.05 -3.95, 0.2 -3.85, 0.4 -3.5`), { colour, gloss: 0.4 }),
      form(ball([0, -3.55, 0], [0.13, 0.13, 0.13], 0, 10), { colour: hex("#fff0cc"), glow: 1.2 }),
    ],
    x,
    z,
  );

export const cup = (colour: Colour, x: number, y: number, z: number): Part =>
  form(lathe(dots`0.13 -0.24, 0.14 -0.22, 0.11 0, 0 0`, 16), dyed(colour, 0.5), moved(x, y, z));

export const bed = (cloth: Colour, accent: Colour, wood: Colour): Part[] => {
  const linen = { colour: white, soft: 0.45, fuzz: 0.4 },
    pillow = { colour: accent, fuzz: 0.5 };
  return [
    ...cubes({ colour: wood }, 0.08)`0 -0.4 0 1.9 0.32 2`,
    ...cubes(linen, 0.16)`0 -0.85 0 1.82 0.26 1.95`,
    ...cubes({ colour: cloth, fuzz: 0.6 }, 0.18)`0 -0.98 0.8 1.92 0.2 1.3`,
    ...cubes({ colour: mix(cloth, wood, 0.4) }, 0.12)`0 -1.5 -1.95 2.05 1.1 0.12`,
    ...cubes(linen, 0.26)`-0.85 -1.25 -1.3 0.62 0.2 0.34, 0.85 -1.25 -1.3 0.62 0.2 0.34`,
    ...cubes(pillow, 0.26)`-0.7 -1.38 -0.95 0.42 0.26 0.16, 0.7 -1.38 -0.95 0.42 0.26 0.16`,
  ];
};

/** Cloth that hangs in folds from one place to the side. */
export const hanging = (material: Material, from: number, side: number, folds: number): Part[] =>
  range(folds).flatMap(
    (fold) => cubes(material, 0.4)`${side * (from + fold * 0.24)} -2.45 -5.5 0.15 2.2 0.11`,
  );

/** Red lanterns from the ceiling, at these places across. */
export const lanternsAt = (...places: number[]): Part[] =>
  places.flatMap((x) => [
    form(ball([x, -4.2, -4], [0.36, 0.3, 0.36], 0, 16), { colour: tone(0.55, 0.2, 28), glow: 0.7 }),
    ...cubes(gold)`${x} -4.7 -4 0.02 0.5 0.02, ${x} -3.78 -4 0.03 0.16 0.03`,
  ]);

/** Rows of books, up to the ceiling. */
export const bookcase = (random: Random, wood: Colour, rows = 6): Part[] => {
  const half = Math.min(2.4, 0.46 * rows + 0.05),
    board = cubes({ colour: wood });
  return [
    ...board`-1.25 ${-half} 0 0.06 ${half} 0.35, 1.25 ${-half} 0 0.06 ${half} 0.35`,
    ...board`0 ${-half} -0.32 1.25 ${half} 0.02, 0 ${-2 * half} 0 1.3 0.05 0.4`,
    ...range(rows).flatMap((row) => {
      const y = -0.1 - row * 0.92;
      const backs = texture(256, [0, 0], [2.4, 0.7], (pen) => {
        for (let x = 0; x < 2.4; ) {
          const thick = random.between(0.07, 0.16),
            high = random.between(0.5, 0.68);
          pen.fillStyle = css(tone(random.between(0.35, 0.8), 0.09, random.between(0, 360)));
          pen.fillRect(x, 0.7 - high, thick - 0.012, high);
          boxes(pen, css(gold.colour, 0.6))`${x} ${0.7 - high * 0.8} ${thick - 0.012} 0.03`;
          x += thick;
        }
      });
      const front = flat([-1.2, y - 0.75, 0.2], [2.4, 0, 0], [0, 0.7, 0]);
      return [
        ...cubes({ colour: wood })`0 ${y} 0 1.25 0.05 0.35`,
        form(front, { colour: scale(wood, 0.4), texture: backs }),
      ];
    }),
  ];
};

/** What people are at, or what carries them, animals and things. */
interface Stand {
  /** On a floor at 0, around the middle, its front towards the viewer. */ parts: Part[];
  /** How high above the floor something lies on it or sits. */
  top: number;
  /** Half its width and half its depth. */
  half: readonly [number, number];
}

/** Closed to the floor, with a board on it. */
const block = (front: Colour, board: Colour, wide: number, tall: number, deep: number): Part[] => [
  ...cubes(dyed(front))`0 ${-tall / 2} 0 ${wide} ${tall / 2} ${deep}`,
  ...range(Math.round(wide * 2)).flatMap((panel) => {
    const apart = (2 * wide) / Math.round(wide * 2),
      x = -wide + apart * (panel + 0.5);
    const door = dyed(scale(front, 0.82));
    return cubes(door)`${x} ${-tall * 0.47} ${deep} ${apart * 0.42} ${tall * 0.38} 0.03`;
  }),
  ...cubes(dyed(board, 0.5))`0 ${-tall} 0 ${wide + 0.08} 0.06 ${deep + 0.08}`,
];

/** Of steel, with a pot and a wok on its flames. */
export const stove = (making: Making): Part[] => [
  ...block(tone(0.82, 0.01, 250), dark, 1.2, 1.7, 0.55),
  ...placed(things.soup(making), setAt([-0.6, -1.8, 0], 0, 0, 0, 0.32)),
  ...placed(things.wok(making), setAt([0.5, -1.76, 0], 0, 0, 0, 0.32)),
];

/** A flat screen on its foot, from behind or, turned, from the front. */
export const screen = (shine: Colour): Part[] => [
  ...cubes({ colour: shine, glow: 0.5 })`0 -0.62 0 0.62 0.38 0.03`,
  ...cubes(iron)`0 -0.62 -0.04 0.65 0.41 0.03, 0 -0.12 -0.03 0.05 0.13 0.03`,
  ...cubes(iron)`0 -0.02 0 0.24 0.02 0.15`,
];

const top = (parts: Part[], high: number, wide: number, deep: number): Stand => ({
  parts,
  top: high,
  half: [wide, deep],
});

export const stands = {
  table: ({ wood }) => top(table(wood, 1.7, 1.5, 0.75), 1.56, 1.7, 0.75),
  /** With a screen aside, whose back is seen. */
  desk: ({ wood, accent }) =>
    top(
      [
        ...table(wood, 1.8, 1.5, 0.7),
        form(box([0, -1.1, 0.55], [1.65, 0.36, 0.03], 0.03), { colour: scale(wood, 0.8) }),
        ...placed(screen(white), setAt([1.15, -1.56, 0], Math.PI - 0.35)),
        cup(accent, -1.35, -1.56, 0.1),
      ],
      1.56,
      1.8,
      0.7,
    ),
  counter: ({ cloth, wood }) => top(block(cloth, wood, 2.4, 1.9, 0.5), 1.96, 2.4, 0.5),
  schooldesk: ({ wood }) => top(table(wood, 1.1, 1.4, 0.5), 1.46, 1.1, 0.5),
  /** Below the window of a room. */
  sill: ({ wall }) => top(block(wall, white, 3.6, 1.6, 0.5), 1.66, 3.6, 0.5),
  sofa: ({ cloth, accent }, random) =>
    top(at(things.sofa({ main: cloth, accent, random }), 0, 0, 0, 1.15), 0.95, 1.7, 0.6),
  bed: ({ cloth, accent, wood }) => top(bed(cloth, accent, wood), 1.1, 1.9, 2),
  /** Full of books. */
  shelf: ({ wood }, random) => top(bookcase(random, wood, 2), 1.99, 1.25, 0.35),
  bench: ({ wood }) => top(table(wood, 1.6, 0.9, 0.4), 0.96, 1.6, 0.4),
} satisfies Record<string, (decor: Decor, random: Random) => Stand>;

export type StandName = keyof typeof stands;
