import type { Mood } from "../picture/mood";
import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { fall, oval, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  moved,
  type Part,
  placed,
  range,
  rounded,
  type Sheet,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { gold, white } from "../things/making";
import { things } from "../things/things";
import { puffs } from "./scenery";

/** The colours of a style of furnishing. */
export type Decor = { wall: Colour; floor: Colour; cloth: Colour; accent: Colour; wood: Colour };

/** A flat piece between a corner and two edges. */
const flat = (corner: Vec, right: Vec, down: Vec): Sheet =>
  sheet(12, 12, (u, v) => [
    corner[0] + right[0] * u + down[0] * v,
    corner[1] + right[1] * u + down[1] * v,
    corner[2] + right[2] * u + down[2] * v,
  ]);

const WIDE = 4.2,
  TALL = 5.2,
  DEEP = 6;

function shell({ wall, floor }: Decor, mood: Mood, random: Random): Part[] {
  const side = mood.sun[0] < 0.5 ? -1 : 1;
  const boards = texture(512, [0, 0], [1, 1], (pen) => {
    for (const board of range(16)) {
      pen.fillStyle = css(mix(floor, scale(floor, random.between(0.65, 1.25)), 0.7));
      pen.fillRect(board / 16, 0, 1 / 16 - 0.0025, 1);
      pen.fillStyle = css(scale(floor, 0.5), 0.16);
      for (const _ of range(6)) pen.fillRect(board / 16 + random.next() / 17, 0, 0.002, 1);
    }
  });
  const view = texture(512, [0, 0], [1, 1], (pen) => {
    pen.fillStyle = fall(pen, 0, 0.7, css(mood.sky[0]), css(mood.sky[2]));
    pen.fillRect(0, 0, 1, 1);
    const colours = [0.4, 0.52, 0.65].map((light) => tone(light, 0.1, 140));
    const bushes = {
      count: 26,
      from: 0.62,
      to: 1,
      size: [0.12, 0.14],
      flat: 1.2,
      colours,
    } as const;
    puffs({ pen, wide: 1, random }, bushes);
    pen.fillStyle = css(white);
    for (const at of [0, 0.485, 0.97]) pen.fillRect(at, 0, 0.03, 1);
    for (const at of [0, 0.97]) pen.fillRect(0, at, 1, 0.03);
  });
  const hang = (from: number) =>
    sheet(
      10,
      50,
      (u, v) => [side * (WIDE - 0.12 - 0.1 * Math.sin(u * 40)), -4.9 + 4.7 * v, from + u * 0.95],
      (_, u, v) => [u, v],
    );
  const curtain = { colour: mix(white, wall, 0.3), soft: 0.7, fuzz: 0.4 };
  const across: Vec = [2 * WIDE, 0, 0],
    ahead: Vec = [0, 0, 9],
    down: Vec = [0, TALL, 0];
  const walls: Part[] = [
    form(flat([-WIDE, 0, -DEEP], across, ahead), { colour: floor, texture: boards, gloss: 0.25 }),
    form(flat([-WIDE, -TALL, -DEEP], across, down), { colour: wall }),
    form(flat([-side * WIDE, -TALL, -DEEP], ahead, down), { colour: mix(wall, white, 0.1) }),
    form(flat([side * WIDE, -TALL, -DEEP], ahead, down), { colour: wall }),
    form(flat([-WIDE, -TALL, -DEEP], across, ahead), { colour: white }),
    form(box([0, -0.1, -DEEP + 0.05], [WIDE, 0.12, 0.05], 0.04), { colour: white }),
    form(flat([side * (WIDE - 0.04), -4.5, -4.2], [0, 0, 3.6], [0, 3.4, 0]), {
      colour: white,
      texture: view,
      glow: 0.9,
    }),
  ];
  // The light that bounces between the walls of a room.
  const bounced = (wall: Part): Part => ({
    ...wall,
    around: true,
    open: true,
    material: { glow: 0.2, ...wall.material, soft: 1 },
  });
  const curtains = [-5.1, -0.7].map((from) => ({ ...form(hang(from), curtain), open: true }));
  return [...walls.map(bounced), ...curtains];
}

const at = (parts: readonly Part[], x: number, z: number, turn = 0, size = 1): Part[] =>
  placed(parts, within(moved(x, 0, z), turned(turn, 0, 0, size)));

function plant(random: Random, pot: Colour): Part[] {
  return [
    form(lathe(dots`0.36 -0.75, 0.38 -0.72, 0.3 -0.05, 0.26 0, 0 0`), { colour: pot, gloss: 0.3 }),
    ...range(13).map((leaf): Part => {
      const far = random.between(0.5, 0.95),
        high = random.between(1.3, 2.5);
      const [x, z] = [Math.cos(leaf * 2.4) * far, Math.sin(leaf * 2.4) * far];
      return form(
        tube(
          vecs`0 -0.7 0, ${x * 0.5} ${-high} ${z * 0.5}, ${x * 1.2} ${-high * 0.82} ${z * 1.2}`,
          (part) => 0.03 + 0.2 * Math.max(0, Math.sin((part - 0.35) * 4.8)) * rounded(part, 0.2),
          { flat: 0.15, rows: 16, sides: 8 },
        ),
        { colour: tone(random.between(0.42, 0.6), 0.12, 140), soft: 0.4, gloss: 0.2 },
      );
    }),
  ];
}

const iron = { colour: [0.03, 0.03, 0.03], gloss: 0.4 } as const;

const lampOf = (colour: Colour): Part[] => [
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
const legs = (colour: Colour, wide: number, tall: number, deep: number): Part[] =>
  dots`-1 -1, -1 1, 1 -1, 1 1`.map(([x, z]) =>
    form(
      tube(
        vecs`${x * wide * 0.86} ${-tall} ${z * deep * 0.8}, ${x * wide * 0.92} 0 ${z * deep * 0.86}`,
        0.045,
        { rows: 3, sides: 8 },
      ),
      { colour },
    ),
  );

const table = (wood: Colour, wide: number, tall: number, deep: number): Part[] => [
  form(box([0, -tall, 0], [wide, 0.06, deep], 0.05), { colour: wood, gloss: 0.3 }),
  ...legs(scale(wood, 0.8), wide, tall, deep),
];

const chair = (colour: Colour, wood: Colour): Part[] => [
  form(box([0, -0.95, 0], [0.5, 0.1, 0.48], 0.16), { colour, fuzz: 0.5 }),
  form(box([0, -1.6, -0.44], [0.48, 0.42, 0.07], 0.16), { colour, fuzz: 0.5 }),
  ...legs(wood, 0.5, 0.9, 0.48),
];

/** A picture on the wall, in its dark frame. */
function art(random: Random, colours: readonly Colour[], x: number, wide: number, tall: number) {
  const canvas = texture(160, [0, 0], [1, 1], (pen) => {
    pen.fillStyle = css(white);
    pen.fillRect(0, 0, 1, 1);
    for (const _ of range(6)) {
      const [left, top] = [random.between(0.25, 0.75), random.between(0.25, 0.75)];
      pen.fillStyle = css(random.pick(colours), 0.85);
      oval(pen, left, top, random.between(0.08, 0.24), random.between(0.08, 0.24));
    }
  });
  return [
    form(box([x, -3.65, -DEEP + 0.08], [wide + 0.06, tall + 0.06, 0.04], 0.03), iron),
    form(box([x, -3.65, -DEEP + 0.11], [wide, tall, 0.04], 0.03), {
      colour: white,
      texture: canvas,
    }),
  ];
}

const rug = (colour: Colour, accent: Colour, wide: number, deep: number): Part => ({
  open: true,
  sheet: sheet(
    6,
    40,
    (u, v) => [wide * v * Math.sin(u * 6.2832), -0.02, deep * v * Math.cos(u * 6.2832)],
    (_, u, v) => [u, v],
  ),
  material: {
    colour,
    fuzz: 0.6,
    texture: texture(64, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(accent);
      pen.fillRect(0, 0.82, 1, 0.07);
      pen.fillRect(0, 0.55, 1, 0.03);
    }),
  },
});

/** A board with books, and some gaps between them. */
const shelf = (random: Random, colour: Colour, x: number, y: number): Part[] => [
  form(box([x, y, -DEEP + 0.35], [1.15, 0.05, 0.3], 0.05), { colour }),
  ...range(13)
    .filter(() => random.chance(0.8))
    .map((book) => {
      const at: Vec = [x - 1 + book * 0.16, y - random.between(0.26, 0.36), -DEEP + 0.34];
      const cover = tone(random.between(0.4, 0.8), 0.08, random.between(0, 360));
      return form(box(at, [0.065, 0.3, 0.2], 0.05), { colour: cover });
    }),
];

const pendant = (colour: Colour, x: number, z: number): Part[] =>
  at(
    [
      form(lathe(dots`0.015 ${-TALL}, 0.015 -3.9`), iron),
      form(lathe(dots`0.05 -3.95, 0.2 -3.85, 0.4 -3.5`), { colour, gloss: 0.4 }),
      form(ball([0, -3.55, 0], [0.13, 0.13, 0.13], 0, 10), { colour: hex("#fff0cc"), glow: 1.2 }),
    ],
    x,
    z,
  );

const cup = (colour: Colour, x: number, y: number, z: number): Part =>
  form(
    lathe(dots`0.13 -0.24, 0.14 -0.22, 0.11 0, 0 0`, 16),
    { colour, gloss: 0.5 },
    moved(x, y, z),
  );

/** `side` is −1 where the window is at the left, else 1. */
type Furnish = (decor: Decor, random: Random, side: number) => Part[];

const furniture = {
  living: ({ cloth, accent, wood }, random, side) => [
    ...at(things.sofa({ main: cloth, accent, random }), -side * 0.7, -4.6, 0, 1.15),
    rug(mix(cloth, white, 0.5), accent, 2.4, 1.5),
    ...at(table(wood, 1, 0.75, 0.55), -side * 0.5, -1.9),
    cup(accent, -side * 0.3, -0.8, -1.8),
    cup(white, -side * 0.8, -0.8, -2),
    ...at(plant(random, accent), side * 2.6, -5),
    ...at(lampOf(accent), -side * 3.4, -5),
    ...[-1.5, -0.05].flatMap((x) => art(random, [cloth, accent, wood], side * x, 0.55, 0.72)),
  ],
  bedroom: ({ cloth, accent, wood }, random, side) => {
    const linen = { colour: white, soft: 0.45, fuzz: 0.4 };
    return [
      form(box([0, -0.4, -3.9], [1.9, 0.32, 2], 0.08), { colour: wood }),
      form(box([0, -0.85, -3.9], [1.82, 0.26, 1.95], 0.16), linen),
      form(box([0, -0.98, -3.1], [1.92, 0.2, 1.3], 0.18), { colour: cloth, fuzz: 0.6 }),
      form(box([0, -1.5, -5.85], [2.05, 1.1, 0.12], 0.12), { colour: mix(cloth, wood, 0.4) }),
      ...[-1, 1].flatMap((x): Part[] => [
        form(box([x * 0.85, -1.25, -5.2], [0.62, 0.2, 0.34], 0.26), linen),
        form(box([x * 0.7, -1.38, -4.85], [0.42, 0.26, 0.16], 0.26), { colour: accent, fuzz: 0.5 }),
        ...at(table(wood, 0.5, 0.95, 0.45), x * 2.75, -5.2),
        ...pendant(accent, x * 2.75, -5),
      ]),
      ...at(plant(random, accent), side * 3.3, -2.6, 0, 0.9),
      rug(mix(accent, white, 0.6), cloth, 3, 1.8),
      ...art(random, [cloth, accent, wood], 0, 1.1, 0.5),
    ];
  },
  kitchen: ({ cloth, accent, wood }, random, side) => [
    ...range(6).flatMap((unit): Part[] => {
      const x = -3.4 + unit * 1.35,
        upper = unit % 2 ? cloth : wood;
      return [
        form(box([x, -0.85, -5.5], [0.65, 0.8, 0.48], 0.03), { colour: cloth, gloss: 0.3 }),
        form(box([x, -3.8, -5.65], [0.65, 0.62, 0.32], 0.03), { colour: upper, gloss: 0.3 }),
        form(box([x, -1.45, -5], [0.2, 0.03, 0.03], 0.05), gold),
      ];
    }),
    form(box([0, -1.72, -5.48], [4.1, 0.06, 0.54], 0.04), { colour: white, gloss: 0.6 }),
    ...at(table(wood, 1.7, 1.5, 0.75), 0, -2.4),
    ...[-0.8, 0.8].flatMap((x) => at(chair(accent, wood), x, -3.3, 0, 1.05)),
    ...[-1, 1].flatMap((x) => at(chair(accent, wood), x * 2.1, -2.3, (-x * Math.PI) / 2, 1.05)),
    ...[-1, 0, 1].flatMap((x) => pendant(accent, x, -2.4)),
    ...range(5).map((fruit) => {
      const at: Vec = [
        0.1 + Math.cos(fruit * 1.3) * 0.2,
        -1.72,
        -2.4 + Math.sin(fruit * 1.3) * 0.2,
      ];
      const colour = tone(0.7, 0.17, 40 + fruit * 15);
      return form(ball(at, [0.14, 0.14, 0.14], 0, 12), { colour, gloss: 0.4 });
    }),
    ...at(plant(random, white), side * 3.4, -4.2, 0, 0.8),
  ],
  study: ({ cloth, accent, wood }, random, side) => [
    ...at(table(wood, 1.8, 1.5, 0.7), 0, -4.6),
    ...at(chair(cloth, wood), 0.1, -3.3, Math.PI, 1.15),
    form(box([0, -2.3, -4.75], [0.85, 0.5, 0.04], 0.04), {
      colour: mix(accent, white, 0.5),
      glow: 0.35,
    }),
    form(box([0, -1.62, -4.75], [0.25, 0.07, 0.15], 0.06), iron),
    ...[-4.4, -3.55].flatMap((y) => [-2.2, 1.4].flatMap((x) => shelf(random, wood, x, y))),
    ...at(plant(random, accent), side * 3.2, -4.9),
    ...at(lampOf(accent), -side * 3.4, -4.6),
    rug(cloth, accent, 2.2, 1.5),
    cup(accent, 1.2, -1.56, -4.4),
  ],
  cafe: ({ cloth, accent, wood }, random, side) => [
    form(box([-side * 1.4, -0.9, -5], [2.5, 0.9, 0.45], 0.04), { colour: cloth, gloss: 0.2 }),
    form(box([-side * 1.4, -1.86, -5], [2.6, 0.06, 0.55], 0.05), { colour: wood, gloss: 0.4 }),
    ...[-2.3, -0.2].flatMap((x) => shelf(random, wood, side * x, -3.4)),
    ...range(5).map((index) =>
      cup(index % 2 ? accent : white, -side * 1.4 - 1.6 + index * 0.45, -1.92, -4.8),
    ),
    ...dots`-1.5 -2.4, 1.7 -2.9`.flatMap(([x, z]) => [
      ...at(table(wood, 0.7, 1.35, 0.6), x, z),
      ...[-1, 1].flatMap((way) => at(chair(accent, wood), x + way * 1.05, z, (-way * Math.PI) / 2)),
      cup(white, x, -1.42, z),
    ]),
    ...[-1.6, 0, 1.6].flatMap((x) => pendant(accent, x, -3)),
    ...at(plant(random, accent), side * 3.3, -5.1, 0, 1.15),
  ],
  /** Goods on the shelves, and a counter with a till. */
  shop: ({ cloth, accent, wood }, random, side) => [
    ...range(4).flatMap((row) => {
      const y = -0.9 - row * 1.05;
      const goods = range(15).map((at) => {
        const high = random.between(0.2, 0.38);
        const colour = tone(random.between(0.5, 0.85), 0.13, random.between(0, 360));
        const place: Vec = [-3.7 + at * 0.53, y - high - 0.05, -5.6];
        return form(box(place, [0.2, high, 0.18], 0.12), { colour, gloss: 0.4 });
      });
      return [form(box([0, y, -5.6], [4.1, 0.06, 0.4], 0.03), { colour: wood }), ...goods];
    }),
    form(box([side * 1.6, -0.75, -3.4], [1.9, 0.75, 0.45], 0.04), { colour: cloth, gloss: 0.2 }),
    form(box([side * 1.6, -1.56, -3.4], [2, 0.06, 0.55], 0.04), { colour: wood, gloss: 0.4 }),
    form(box([side * 1.2, -1.85, -3.4], [0.4, 0.25, 0.25], 0.1), { colour: accent, gloss: 0.3 }),
  ],
  class: ({ wood }) => [
    form(box([0, -2.9, -DEEP + 0.1], [2.7, 1.05, 0.05], 0.03), { colour: wood }),
    form(box([0, -2.9, -DEEP + 0.15], [2.6, 0.95, 0.05], 0.02), { colour: tone(0.38, 0.06, 160) }),
    ...dots`-2.4 -4.4, 0 -4.4, 2.4 -4.4, -2.4 -2.6, 0 -2.6, 2.4 -2.6`.flatMap(([x, z]) => [
      ...at(table(wood, 0.85, 1.3, 0.45), x, z),
      ...at(chair(wood, scale(wood, 0.7)), x, z + 0.8, Math.PI, 0.95),
    ]),
  ],
  /** A bed with white linen before a curtain. */
  ward: ({ cloth }, _, side) => {
    const linen = { colour: white, soft: 0.45, fuzz: 0.3 };
    const green = { colour: mix(tone(0.75, 0.07, 175), cloth, 0.15), fuzz: 0.3 };
    return [
      form(box([side * 0.8, -1.05, -4], [1.05, 0.25, 1.85], 0.16), linen),
      form(box([side * 0.8, -1.25, -3.2], [1.12, 0.16, 1.1], 0.16), green),
      form(box([side * 0.8, -1.45, -5.3], [0.6, 0.16, 0.32], 0.26), linen),
      ...at(legs(white, 1.1, 0.8, 1.8), side * 0.8, -4),
      ...range(12).map((fold) =>
        form(box([-side * (0.9 + fold * 0.25), -2.3, -5.4], [0.14, 1.9, 0.1], 0.4), green),
      ),
    ];
  },
  /** Of a train: seats on both sides, poles and dark windows. */
  carriage: ({ accent }) =>
    [-1, 1].flatMap((side) => [
      form(box([side * 3.4, -0.85, -3], [0.6, 0.14, 2.9], 0.1), { colour: accent, gloss: 0.3 }),
      form(box([side * 3.95, -1.5, -3], [0.1, 0.6, 2.9], 0.1), { colour: accent, gloss: 0.3 }),
      form(box([side * 1.7, -2.7, -DEEP + 0.1], [1.1, 0.9, 0.06], 0.1), iron),
      ...[-1.6, -3.2, -4.8].flatMap((z) => [
        form(
          lathe(dots`0.05 ${-TALL}, 0.05 0`),
          { colour: white, gloss: 0.8 },
          moved(side * 2.4, 0, z),
        ),
        form(box([side * 1.9, -3.9, z], [0.14, 0.16, 0.03], 0.3), { colour: white }),
      ]),
    ]),
  /** Racks of weights. */
  gym: ({ accent, wood }, random) =>
    [-0.8, -1.7, -2.6].flatMap((y) => [
      form(box([0, y, -5], [3.2, 0.06, 0.35], 0.03), { colour: wood }),
      ...range(7).flatMap((weight) =>
        placed(
          things.dumbbell({ main: accent, accent, random }),
          within(moved(-2.7 + weight * 0.9, y - 0.06, -4.9), turned(0, 0, 0, 0.3)),
        ),
      ),
    ]),
} satisfies Record<string, Furnish>;

export type RoomName = keyof typeof furniture;

/** What stands in a room, without its walls and its floor. */
export const piecesOf = (name: RoomName, decor: Decor, random: Random, side: number): Part[] =>
  furniture[name](decor, random, side);

/** Plants in pots, so far to both sides. */
export const pots = ({ cloth, accent }: Decor, random: Random, aside: number): Part[] => [
  ...at(plant(random, accent), -aside, -0.6, 0, 1.2),
  ...at(plant(random, cloth), -aside + 1, 0.4, 0, 0.8),
  ...at(plant(random, accent), aside, -0.2, 0, 1.3),
];

/** A furnished room, seen from the height of one's eyes. */
export function furnish(name: RoomName, decor: Decor, mood: Mood, random: Random): Part[] {
  const side = mood.sun[0] < 0.5 ? -1 : 1;
  const parts = [...shell(decor, mood, random), ...furniture[name](decor, random, side)];
  return placed(parts, moved(0, 2.5));
}
