import { type Colour, hex, mix, scale, tone } from "../renderer/colour";
import {
  ball,
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  range,
  sheet,
  tube,
  turned,
  type Vec,
  within,
} from "../renderer/sculpt";
import { gold, leafy, type Make, white } from "./making";

const green = tone(0.5, 0.12, 140);

/** A large flower that looks towards the viewer. */
function sunflower(at: Vec, size: number, turn: number): Part[] {
  const place = within(moved(...at), turned(turn, 0.12, 0, size));
  const petal = (index: number, far: number, colour: Colour): Part => {
    const angle = index * 0.37 + far;
    const way = (reach: number, ahead: number): Vec => [
      Math.sin(angle) * reach,
      Math.cos(angle) * reach,
      ahead,
    ];
    return form(
      tube(
        [way(0.3, 0), way(far * 0.7, 0.1), way(far, 0.02)],
        (along) => 0.11 * Math.sin(along * Math.PI) ** 0.7,
        { flat: 0.2, rows: 12, sides: 8 },
      ),
      { colour, soft: 0.7 },
      place,
    );
  };
  return [
    ...range(17).map((index) => petal(index, 0.82, hex("#f6a90e"))),
    ...range(17).map((index) => petal(index, 0.7, hex("#ffc928"))),
    form(
      ball([0, 0, 0.04], [0.36, 0.36, 0.14], 0, 22),
      { colour: hex("#3a1f10"), fuzz: 0.9 },
      place,
    ),
  ];
}

/** Paper around the stems of flowers, with its ribbon. */
const wrapping = (accent: Colour): Part[] => [
  {
    open: true,
    sheet: sheet(14, 60, (u, v) => {
      const around = u * Math.PI * 2,
        up = 1 - v;
      const wide = 0.12 + 1.2 * up ** 1.25;
      const high = 1.75 * up * (1 + 0.06 * Math.sin(around * 5));
      return [wide * Math.sin(around), -high, wide * Math.cos(around) * 0.8];
    }),
    material: { colour: mix(accent, white, 0.65), soft: 0.5 },
  },
  form(
    tube(
      range(17).map((step): Vec => {
        const around = (step / 16) * Math.PI * 2;
        return [0.3 * Math.sin(around), -0.42, 0.25 * Math.cos(around)];
      }),
      () => 0.06,
      { rows: 34, sides: 8 },
    ),
    { colour: accent, gloss: 0.4 },
  ),
];

/** A bud, and petals that open around it. */
const rose = ([x, y, z]: Vec, size: number, colour: Material["colour"]): Part[] => [
  form(ball([x, y - size * 0.62, z], [size * 0.3, size * 0.42, size * 0.3]), {
    colour: scale(colour, 0.6),
    soft: 0.6,
  }),
  ...range(11).map((petal) => {
    const ring = petal < 4 ? 0 : 1,
      turn = petal * 1.7;
    const place = within(moved(x, y, z), turned(turn, 0.22 + 0.3 * ring));
    return {
      open: true,
      sheet: sheet(10, 14, (u, v) => {
        const across = (u - 0.5) * 2,
          up = 1 - v;
        const wide = size * (0.42 + 0.14 * ring) * Math.sin(0.5 + up * 2.2);
        const curl = 0.16 * size * up ** 4;
        return [
          across * wide,
          -size * (1 - 0.16 * ring) * up * (1 - 0.2 * across ** 2),
          size * (0.3 + 0.12 * ring) * Math.cos(across * 1.2) + curl,
        ];
      }),
      material: { colour: mix(scale(colour, 0.82), colour, ring), soft: 0.8 },
      place,
    };
  }),
];

/** What grows, for a table or a feast. */
export const plants = {
  bouquet({ main, accent, random }) {
    const petals = mix(main, tone(0.66, 0.2, 12), 0.5);
    return [
      ...wrapping(accent),
      ...range(11).flatMap((flower) => {
        const around = flower * 2.4,
          far = 1.02 * Math.sqrt(flower / 11);
        const at: Vec = [Math.sin(around) * far, -1.45 - 0.5 * (1 - far), Math.cos(around) * far];
        return rose(at, random.between(0.66, 0.78), flower % 4 === 3 ? white : petals);
      }),
    ];
  },

  sunflowers: ({ accent }) => [
    ...wrapping(accent),
    ...[
      [-0.62, -1.95, 0.42],
      [0.6, -1.9, 0.5],
      [0, -2.55, 0.1],
      [0.02, -1.6, 0.95],
      [-1.05, -2.5, -0.2],
      [1.05, -2.5, -0.2],
    ].flatMap(([x = 0, y = 0, z = 0]) => sunflower([x, y, z], 0.72, x * 0.35)),
    ...range(7).map((leaf) => leafy(green, [0, -1.2, -0.1], [(leaf - 3) * 0.52, -1.2, -0.3], 0.24)),
  ],

  /** For Christmas, with its balls and its star. */
  tree({ accent, random }) {
    const needles: Material = { colour: tone(0.4, 0.09, 155), fuzz: 1, soft: 0.2 };
    const balls = [hex("#d8262c"), hex("#f2c14b"), accent];
    return [
      form(lathe(dots`0.16 -0.6, 0.18 0, 0 0`), { colour: hex("#6d4526") }),
      ...range(4).map((tier): Part => {
        const foot = -0.4 - tier * 0.58,
          wide = 1.15 - tier * 0.25;
        return form(
          lathe([
            [0, foot - 0.95],
            [wide * 0.45, foot - 0.5],
            [wide, foot],
            [wide * 0.9, foot + 0.06],
            [0, foot - 0.1],
          ]),
          needles,
        );
      }),
      ...range(26).map((index): Part => {
        const up = (index % 4) + random.between(0, 0.35),
          around = index * 2.4,
          far = 1.1 - up * 0.25;
        const at: Vec = [Math.sin(around) * far, -0.42 - up * 0.58, Math.cos(around) * far];
        return form(ball(at, [0.1, 0.1, 0.1], 0, 12), {
          colour: mix(random.pick(balls), [1, 1, 1], 0.05),
          gloss: 0.8,
          mirror: 0.4,
        });
      }),
      ...range(5).map((ray): Part => {
        const angle = (ray / 5) * Math.PI * 2;
        return form(
          tube(
            [
              [0, -3.2, 0],
              [Math.sin(angle) * 0.3, -3.2 - Math.cos(angle) * 0.3, 0],
            ],
            (along) => 0.11 * (1 - along),
            { flat: 0.6, rows: 6 },
          ),
          { ...gold, glow: 0.5 },
        );
      }),
    ];
  },
} satisfies Record<string, Make>;
