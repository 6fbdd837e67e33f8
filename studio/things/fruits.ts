import { type Colour, hex, mix, scale } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, disc, texture } from "../renderer/paint";
import { ball, box, form, type Part, sheet } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, type Vec } from "../renderer/space";
import { heap } from "./filled";
import {
  bark,
  below,
  cored,
  fruit,
  type Grown,
  green,
  grown,
  halved,
  segmented,
  skin,
  stalk,
  stoned,
} from "./growing";
import { hollow, leafy, type Make, painted, pipe, white } from "./making";
import { plate } from "./plates";

/** Smooth balls in one colour. */
const berries = (places: readonly Vec[], size: number, colour: Colour): Part[] => {
  const pulp = ball([0, 0, 0], [size, size, size]);
  const material = { colour, gloss: 0.5, soft: 0.6, fuzz: 0.35 };
  return places.map((place) => form(pulp, material, moved(...place)));
};

/** A slice that stands on its rind. */
const slice = (side: number): Part => {
  const face = texture(256, [-1, 0], [2, 1], (pen) => {
    for (const [size, colour] of [
      [1, "#2f7a34"],
      [0.95, "#e6f0c8"],
      [0.89, "#e0303c"],
    ] as const)
      disc(pen, 0, 0, size, colour);
    for (const seed of range(11))
      disc(
        pen,
        0.62 * Math.cos(0.35 + seed * 0.245),
        0.62 * Math.sin(0.35 + seed * 0.245) * (seed % 2 ? 1 : 0.7),
        0.028,
        "#2a1410",
      );
  });
  const cut = sheet(
    16,
    40,
    (u, v) => {
      const turn = (side > 0 ? u : 1 - u) * Math.PI;
      return [-1.5 * v * Math.cos(turn), 1.5 * v * Math.sin(turn) - 1.5, side * 0.24];
    },
    ([x, y]) => [x / 3 + 0.5, y / 1.5 + 1],
  );
  return hollow(cut, { colour: white, texture: face, gloss: 0.4, soft: 0.4 });
};

const strawberrySkin = (tint?: Colour) => {
  const colours = tint ? [tint, tint] : ["#d8483c", "#c41820", "#c8202a", "#d03030"].map(hex);
  return skin({ colours, pores: "#f6d070", grain: 0.0042, gloss: 0.5 });
};

const strawberry: Make = ({ tint }) => [
  grown([1.12, 0.3, 0.16], strawberrySkin(tint)),
  ...calyx(7, 0.8, -2.16),
  stalk(-2.05, 0.25),
];

/** They hang together, side by side. */
const bananas =
  (...places: readonly number[]): Make =>
  ({ tint }) => [
    ...places.flatMap((z) => {
      const path = vecs`-1.5 -1.05 ${z * 0.3}, -1 -0.42 ${z}, 0 -0.2 ${z * 1.3}, 1 -0.5 ${z}, 1.42 -1.05 ${z * 0.8}`;
      const peel = (at: number, around: number) =>
        0.32 * rounded(at, 0.12) * rounded(1 - at, 0.25) * (1 + 0.04 * Math.cos(around * 5));
      return [
        pipe({ colour: tint ?? hex("#f2c828"), gloss: 0.3, soft: 0.4 }, path, peel, {
          rows: 34,
          sides: 26,
        }),
        form(ball(path[4]!, [0.07, 0.08, 0.07]), { colour: bark }),
      ];
    }),
    form(ball([-1.52, -1.12, 0], [0.12, 0.2, 0.22]), { colour: hex("#a89038") }),
  ];

const apple: Grown = {
  shape: [0.88, 0.1, 0.36],
  colours: ["#c8a848", "#b83430", "#a81c24", "#b02a2a", "#c88848"].map(hex),
  pores: "#f0d090",
  stripes: ["#e8b860", "#98202a", "#d86040"],
};
const orange: Grown = {
  shape: [0.92, 0, 0.1],
  colours: ["#ee8a1c", "#f2922a", "#ea8018"].map(hex),
  pores: "#c86408",
  gloss: 0.3,
};
const peach: Grown = {
  shape: [0.94, -0.04, -0.14],
  colours: ["#e0506a", "#f09a88", "#f8c8a0", "#f4dca8"].map(hex),
  pores: "#f8c8b0",
  gloss: 0.08,
};
const mango: Grown = {
  shape: [1.12, 0.1, 0.1],
  colours: ["#d8602c", "#eca030", "#f0b83c"].map(hex),
  pores: "#d89030",
};
const pear: Grown = {
  shape: [1.2, -0.36, 0.06],
  colours: ["#c0a840", "#d8c860", "#ccb048"].map(hex),
  pores: "#8a7028",
};
const tomato: Grown = {
  shape: [0.8, -0.05, 0.16],
  colours: ["#c83018", "#cc2418", "#d83820"].map(hex),
  pores: "#d84028",
  gloss: 0.5,
};

/** The leaves around the stalk: how many, how long, and how high up. */
const calyx = (count: number, long: number, at: number) =>
  range(count).map((leaf) =>
    leafy(green, [0, at, 0], orbit((leaf * 6.28) / count, long, 0.1), 1.2 * (long / count)),
  );

/** Fruit that shops sell most, as it grew and cut in two. */
export const fruits = {
  "toy 🍎": fruit(apple),
  "half toy 🍎": halved(apple, cored("#fff4d6", "#f0dfa0")),
  "toy 🍊": fruit(orange),
  "half toy 🍊": halved(orange, segmented("#f9a024", "#f08a1c", "#fdeccc")),
  "toy 🍑": fruit(peach),
  "half toy 🍑": halved(peach, stoned("#fbe2a8", "#f0b070")),
  "toy 🥭": fruit(mango),
  "half toy 🥭": halved(mango, stoned("#fbbc3c", "#f0a028")),
  "toy 🍐": fruit(pear),
  "half toy 🍐": halved(pear, cored("#fbf6e0", "#e8e4b0")),
  "toy 🍅": (making) => [...fruit(tomato)(making), ...calyx(6, 0.62, -1.42)],
  persimmon: ({ tint = hex("#ea6a1c") }) => [
    grown([0.74, 0.03, 0.1], skin({ colours: [tint, scale(tint, 0.85)] })),
    ...calyx(4, 0.66, -1.42),
    stalk(-1.42, 0.16),
  ],
  /** With its crown of leaves. */
  "toy 🍍": ({ tint = hex("#d89a34") }) => [
    grown([1.3, 0, 0], skin({ colours: [tint, hex("#c87c24")], pores: "#7a5a20" }), 0.08),
    ...range(16).map((leaf) => {
      const out = 0.6 * (1 - leaf / 16);
      return leafy(green, [0, -2.5, 0], orbit(leaf * 2.4, out, out - 1.3), 0.14);
    }),
  ],
  /** On its side. */
  "toy 🍋": ({ tint = hex("#f4d02c") }) => {
    const peel = skin({ colours: [tint, tint], pores: "#dcae14" });
    const end = (side: number) => form(ball([side * 1.15, -0.85, 0], [0.24, 0.2, 0.2]), peel);
    return [form(ball([0, -0.85, 0], [1.15, 0.85, 0.85], 0, 36), peel), ...[-1, 1].map(end)];
  },
  "toy 🍓": strawberry,
  "toy 🥚": ({ tint = hex("#e8c4a0") }) => [
    grown([1.25, -0.13, 0], {
      ...skin({ colours: [mix(tint, white, 0.25), tint, tint], pores: "#c8966c", grain: 0.001 }),
      gloss: 0.2,
    }),
  ],

  "toy 🍒": ({ tint = hex("#9c1020") }) => [
    ...berries(vecs`-0.66 -0.62 0, 0.66 -0.62 0.2`, 0.64, tint),
    ...[-0.66, 0.66].map((x) =>
      pipe({ colour: green }, vecs`${x} -1.2 0, ${x * 0.6} -1.9 0, 0.15 -2.5 0`, 0.035),
    ),
    leafy(green, [0.15, -2.5, 0], [0.9, 0.1, 0.2], 0.25),
  ],

  /** A bunch on its side. */
  "toy 🍇": ({ tint = hex("#4a2458") }) => [
    ...berries(
      range(44).map((at) => {
        const far = (1 - at / 44) ** 0.6 * 0.72;
        const [z, y] = [far * Math.cos(at * 2.4), far * Math.sin(at * 2.4)];
        return [1.25 - at * 0.058, y - 0.95 + at * 0.011, z];
      }),
      0.3,
      tint,
    ),
    pipe({ colour: bark }, vecs`1.2 -1 0, 1.6 -1.2 0, 1.9 -1.15 0`, 0.05),
    leafy(green, [1.4, -1.15, 0], [0.3, -0.7, 0.4], 0.4),
  ],

  "toy 🍌": bananas(-0.5, 0, 0.5),
  banana: bananas(0),

  "toy 🍉": () =>
    [
      slice(1),
      form(box([0, -1.47, 0], [1.34, 0.02, 0.22], 0.02), { colour: hex("#d82c38") }),
      slice(-1),
      form(
        sheet(4, 50, (u, v) => [
          -1.5 * Math.cos(u * Math.PI),
          1.5 * Math.sin(u * Math.PI) - 1.5,
          0.24 - 0.48 * v,
        ]),
        { colour: hex("#2f7a34"), gloss: 0.5 },
      ),
    ].map((part) => ({ ...part, open: true })),
} satisfies Record<string, Make>;

/** Dark stripes from the stalk down that are never quite straight. */
const rind = painted(512, "#5a9a3c", (pen) => {
  for (const band of range(11))
    for (const [wide, paint] of dots`0.055 0.45, 0.03 1`)
      for (const step of range(60)) {
        const bend = 0.01 * Math.sin(step * 0.9 + band) + 0.006 * Math.sin(step * 2.3);
        const own = wide * (1 + 0.3 * Math.sin(step * 1.7 + band * 2));
        boxes(
          pen,
          `rgba(28,70,34,${paint})`,
        )`${(band + 0.5) / 11 + bend - own / 2} ${step / 60} ${own} 0.018`;
      }
});

/** A whole one behind what was cut from another. */
export const watermelon: Make = () => [
  ...placed(
    [grown([1.25, 0, 0.06], { colour: white, texture: rind, gloss: 0.5, soft: 0.3 }), stalk(-2.4)],
    moved(-0.75, 0, -1),
  ),
  ...placed(fruits["toy 🍉"](), setAt([0.85, -0.1, 0.45], -0.2, 0.6, 0, 0.72)),
];

/** A plate that is heaped with them. */
const heaped = (...all: readonly Part[][]): Part[] => [
  plate,
  ...heap(
    all.map((parts) => ({ parts })),
    0.56,
    0.8,
  ),
];

export const strawberryPlate: Make = (making) => heaped(strawberry(making));

/** Of dough, for birthdays of the old: white, with a red tip. */
export const peachBuns: Make = () => {
  const dough = skin({
    colours: ["#e0405c", "#f4a8a8", "#fbf0e4", "#fbf3e8", "#fbf3e8"].map(hex),
    pores: "#fff6ec",
    gloss: 0.15,
  });
  const parts = [grown([0.8, -0.1, -0.2], dough), ...below];
  return [
    plate,
    ...vecs`0 -0.1 -0.62, -0.72 -0.1 0.05, 0.72 -0.1 0.05, 0 -0.1 0.68, 0 -0.95 0.05`.flatMap(
      (place, index) => placed(parts, setAt(place, index * 0.4 - 0.8, 0, 0, 0.6)),
    ),
  ];
};

/** A plate of all kinds. */
export const fruitPlate: Make = (making) => {
  const all = ["toy 🍇", "toy 🍎", "toy 🍊", "toy 🍌", "toy 🍓", "toy 🍑", "toy 🍒"] as const;
  return heaped(...all.map((name) => fruits[name]({ ...making, tint: undefined })));
};
