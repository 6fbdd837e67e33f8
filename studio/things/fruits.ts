import { type Colour, hex, scale } from "../renderer/colour";
import { range, rounded, vecs } from "../renderer/curves";
import { boxes, disc, fall, texture } from "../renderer/paint";
import { ball, box, form, type Material, mantle, type Part, sheet, tube } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, type Vec } from "../renderer/space";
import { leafy, type Make, white } from "./making";

const green = hex("#4f8f3a"),
  bark = hex("#6a4a24");

/** A skin whose colours run into each other from the top down, with seeds or pores all over it. */
const skin = (colours: readonly (Colour | string)[], seed: string, gloss = 0.45): Material => ({
  colour: white,
  gloss,
  soft: 0.4,
  texture: texture(256, [0, 0], [1, 1], (pen) => {
    boxes(pen, fall(pen, 0, 1, ...colours))`0 0 1 1`;
    for (const at of range(190)) disc(pen, (at * 0.618) % 1, 0.08 + at / 220, 0.0045, seed);
  }),
});

/** Round fruit: how high it is beside its width, how much wider above than below, and how deep its stalk sits. */
const grown = ([high, taper, dip]: Vec, material: Material): Part =>
  form(
    mantle(36, 44, (around, down) => {
      const turn = down * Math.PI;
      const top = dip * Math.exp(-((turn / 0.42) ** 2));
      const wide = Math.sin(turn) * (1 + taper * Math.cos(turn));
      return orbit(around, wide, top - high * (1 + Math.cos(turn)));
    }),
    material,
  );

const stalk = (at: number, long = 0.35): Part =>
  form(
    tube(
      [
        [0, at, 0],
        [0.06, at - long, 0],
      ],
      0.05,
      { rows: 4 },
    ),
    { colour: bark },
  );

const fruit =
  (shape: Vec, seed: string, ...colours: readonly string[]): Make =>
  ({ tint }) => {
    const top = shape[2] - 2 * shape[0];
    return [
      grown(shape, skin(tint ? [tint, scale(tint, 0.85)] : colours, seed)),
      stalk(top),
      leafy(green, [0.04, top - 0.2, 0], [0.62, -0.2, 0.2], 0.2),
    ];
  };

/** Smooth balls in one colour. */
const berries = (places: readonly Vec[], size: number, colour: Colour): Part[] => {
  const pulp = ball([0, 0, 0], [size, size, size]);
  const material = { colour, gloss: 0.7, mirror: 0.12, soft: 0.5 };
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
  return { ...form(cut, { colour: white, texture: face, gloss: 0.4, soft: 0.4 }), open: true };
};

const strawberry: Make = ({ tint }) => [
  grown(
    [1.12, 0.3, 0.16],
    skin(tint ? [tint, tint] : ["#c8141c", "#e0222c", "#e8382c"], "#f6d070", 0.7),
  ),
  ...range(7).map((leaf) => leafy(green, [0, -2.08, 0], orbit(leaf * 0.9, 0.75, 0.12), 0.16)),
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
        form(tube(path, peel, { rows: 34, sides: 26 }), {
          colour: tint ?? hex("#f2c828"),
          gloss: 0.3,
          soft: 0.4,
        }),
        form(ball(path[4]!, [0.07, 0.08, 0.07]), { colour: bark }),
      ];
    }),
    form(ball([-1.52, -1.12, 0], [0.12, 0.2, 0.22]), { colour: hex("#a89038") }),
  ];

/** Fruit that shops sell most, as it grew. */
export const fruits = {
  "toy 🍎": fruit([0.9, 0.1, 0.36], "#b81c24", "#b0141c", "#c8202a", "#d04a30"),
  "toy 🍊": fruit([0.92, 0, 0.1], "#d87010", "#f08a1c", "#f79a26", "#ee8414"),
  "toy 🍑": fruit([0.95, 0.04, 0.3], "#f0a088", "#d84c60", "#f09a80", "#f8d8a0"),
  "toy 🥭": fruit([1.12, 0.1, 0.1], "#e89a30", "#e0602c", "#f29a2c", "#f4bc3c"),
  "toy 🍐": fruit([1.2, -0.36, 0.06], "#a89030", "#c8b040", "#dcc858", "#d0b848"),
  "toy 🍅": (making) => [
    ...fruit([0.8, -0.05, 0.16], "#d8301c", "#c81c10", "#d82a18", "#e03c20")(making),
    ...range(6).map((leaf) => leafy(green, [0, -1.42, 0], orbit(leaf * 1.05, 0.62, 0.1), 0.13)),
  ],
  /** On its side. */
  "toy 🍋": ({ tint = hex("#f4d02c") }) => {
    const peel = skin([tint, tint], "#dcae14");
    const end = (side: number) => form(ball([side * 1.15, -0.85, 0], [0.24, 0.2, 0.2]), peel);
    return [form(ball([0, -0.85, 0], [1.15, 0.85, 0.85], 0, 36), peel), ...[-1, 1].map(end)];
  },
  "toy 🍓": strawberry,

  "toy 🍒": ({ tint = hex("#9c1020") }) => [
    ...berries(vecs`-0.66 -0.62 0, 0.66 -0.62 0.2`, 0.64, tint),
    ...[-0.66, 0.66].map((x) =>
      form(
        tube(
          [
            [x, -1.2, 0],
            [x * 0.6, -1.9, 0],
            [0.15, -2.5, 0],
          ],
          0.035,
        ),
        { colour: green },
      ),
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
    form(tube(vecs`1.2 -1 0, 1.6 -1.2 0, 1.9 -1.15 0`, 0.05), { colour: bark }),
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

/** A plate of all kinds. */
export const fruitPlate: Make = (making) => {
  const own = { ...making, tint: undefined };
  const lay = (name: keyof typeof fruits, place: Vec, size: number, turn = 0, lean = 0) =>
    placed(fruits[name](own), setAt(place, turn, 0, lean, size));
  return [
    ...lay("toy 🍎", [-0.75, -0.2, -0.35], 0.52),
    ...lay("toy 🍊", [0.35, -0.2, -0.6], 0.5, 1),
    ...lay("toy 🍌", [0.1, -0.85, -0.95], 0.6, 0.2),
    ...lay("toy 🍇", [0.75, -0.15, 0.2], 0.5, -0.5),
    ...lay("toy 🍓", [-0.35, -0.12, 0.75], 0.26, 0, 0.5),
    ...lay("toy 🍓", [0.12, -0.12, 0.95], 0.26, 1, -0.4),
    ...lay("toy 🍒", [-0.95, -0.15, 0.5], 0.28, 0.4),
  ];
};
