import { hex, scale } from "../renderer/colour";
import { bump, dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, fall, oval, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import {
  ball,
  box,
  form,
  lathe,
  type Material,
  mantle,
  type Part,
  type Sheet,
  sheet,
  tube,
} from "../renderer/sculpt";
import {
  moved,
  orbit,
  type Place,
  placed,
  setAt,
  stretched,
  turned,
  type Vec,
  within,
} from "../renderer/space";
import { hotpot } from "./hotpot";
import { bead, leafy, type Make, painted, pipe, white } from "./making";
import { china, onPlate, plate } from "./plates";
import type { Toy } from "./toys";

const bowl: Part = {
  ...form(
    lathe(dots`1.2 -1.02, 1.27 -1.08, 1.3 -1.02, 1.08 -0.42, 0.64 -0.12, 0.58 0, 0 0`),
    china,
  ),
  open: true,
};

/** Boiled, and not fried. */
const dough = hex("#f0dfbc");

/** So many bits, each as it fell on a heap that is so high in its middle. */
function strewn(
  random: Random,
  count: number,
  bit: Sheet,
  material: Material,
  [wide, from, high]: Vec,
): Part[] {
  return range(count).map((index) => {
    const far = Math.sqrt((index + 0.5) / count),
      turn = index * 2.4;
    const at = orbit(turn, wide * far, from - high * Math.sqrt(1 - far ** 2 * 0.98));
    const way = [random.next() * 3, random.between(-0.5, 0.5), random.between(-0.4, 0.4)] as const;
    return form(bit, material, setAt(at, ...way));
  });
}

/** A bowl of rice, grain by grain. */
const rice: Make = ({ random, tint = hex("#f6f1e6") }) => {
  const grain = ball([0, 0, 0], [0.095, 0.036, 0.038], 0, 6);
  const heap: Vec = [1.14, -1, 0.52];
  return [
    bowl,
    form(ball([0, -0.98, 0], [1.16, 0.5, 1.16]), { colour: scale(tint, 0.82), soft: 0.6 }),
    ...strewn(random, 620, grain, { colour: tint, soft: 0.8, gloss: 0.35 }, heap),
  ];
};

/** Folded around its filling, its pleats on top. */
export const dumpling = (place: Place): Part => {
  const fold = (at: number, around: number) => {
    const body = Math.sin(at * Math.PI) ** 0.55;
    const hem = bump(around, 0.3) * (0.2 + 0.035 * Math.sin(at * 44));
    return body * (0.33 + hem) + 0.01;
  };
  const path = vecs`-0.72 -0.2 0.2, -0.4 -0.3 0, 0 -0.33 -0.08, 0.4 -0.3 0, 0.72 -0.2 0.2`;
  const sides = { rows: 44, sides: 44, front: [0, -1, 0] } as const;
  return form(tube(path, fold, sides), { colour: dough, soft: 0.9, gloss: 0.45 }, place);
};

/** Grilled on a stick, with chilli. */
const skewer: Make = ({ random }) => [
  pipe({ colour: hex("#c89a5c") }, vecs`0 0 0, 0 -3 0`, 0.03, { rows: 3 }),
  ...range(6).map((bit) =>
    form(ball([0, -2.75 + bit * 0.31, 0], [0.15, 0.17, 0.13], 0.35), {
      colour: hex(bit % 3 === 1 ? "#c87a3c" : "#7a3414"),
      gloss: 0.7,
    }),
  ),
  ...range(30).map(() => {
    const at = [random.between(-0.1, 0.1), random.between(-2.85, -1.1), 0.13] as const;
    return form(ball(at, [0.018, 0.03, 0.012], 0, 6), { colour: hex("#d8300c") });
  }),
];

/** Pork belly: skin, fat and lean, braised until it shines. */
const meat: Make = ({ random }) => {
  const layers = painted(64, "#7a2408", (pen) => {
    boxes(pen, "#e0a468")`0 0.2 1 0.2`;
    boxes(pen, "#9a4420")`0 0.4 1 0.22`;
    boxes(pen, "#d8985c")`0 0.62 1 0.12`;
    boxes(pen, "#8a3414")`0 0.74 1 0.26`;
  });
  const cube = box([0, 0, 0], [0.29, 0.24, 0.27], 0.14);
  return [
    plate,
    form(ball([0, -0.12, 0], [1.1, 0.08, 1.1]), { colour: hex("#5a1c08"), gloss: 0.9 }),
    ...strewn(
      random,
      17,
      cube,
      { colour: white, texture: layers, gloss: 0.8, soft: 0.4 },
      [0.95, -0.3, 0.55],
    ),
    ...strewn(random, 22, scallion, leek, [0.9, -0.5, 0.62]),
  ];
};

const scallion = lathe(dots`0.06 -0.03, 0.06 0.03`, 12);
const chilli: Material = { colour: hex("#c01c08"), gloss: 0.9, mirror: 0.1 };
const leek: Material = { colour: hex("#4f9a2c"), gloss: 0.3 };

/** In their soup, with beef, chilli oil and leeks. */
const noodles: Make = ({ random }) => {
  const threads = range(48).map((index) => {
    const [far, from] = [0.2 + 0.72 * Math.sqrt(random.next()), index * 2.4];
    const high = -0.86 - 0.2 * Math.cos(far * 1.4) - random.next() * 0.05;
    const path = range(9).map((step) =>
      orbit(
        from + step * 0.32,
        far + 0.06 * Math.sin(step * 1.3 + index),
        high + 0.02 * Math.sin(step),
      ),
    );
    return pipe({ colour: hex("#f2d790"), gloss: 0.5, soft: 0.5 }, path, 0.075, {
      rows: 20,
      sides: 8,
    });
  });
  const slice = box([0, 0, 0], [0.34, 0.04, 0.24], 0.12);
  const beef = { colour: hex("#7a3a20"), gloss: 0.7 };
  return [
    bowl,
    form(ball([0, -0.97, 0], [1.19, 0.05, 1.19]), { colour: hex("#a8481a"), gloss: 0.9 }),
    ...threads,
    ...range(5).map((index) =>
      form(slice, beef, setAt([index * 0.19 - 0.6, -1.16, 0.42 - index * 0.14], 0.6, 0.35, 0.25)),
    ),
    ...strewn(random, 9, ball([0, 0, 0], [0.1, 0.02, 0.08]), chilli, [1.08, -1.0, 0.15]),
    ...strewn(random, 24, scallion, leek, [1, -1.02, 0.17]),
  ];
};

/** A bird on a plate, roasted brown. */
const roast: Make = () => {
  const crisp = painted(
    128,
    white,
    (pen) => boxes(pen, fall(pen, 0, 1, "#8a3810", "#b8601c", "#d08a38"))`0 0 1 1`,
  );
  const skin = { colour: white, texture: crisp, gloss: 0.85, mirror: 0.12, soft: 0.4 };
  const limb = (side: number) => [
    pipe(
      skin,
      vecs`0.35 -0.5 ${side * 0.6}, 0.9 -0.62 ${side * 0.62}, 1.4 -0.85 ${side * 0.42}`,
      (at) => 0.34 * (1.05 - at) ** 0.7 + 0.05,
      { rows: 24 },
    ),
    form(ball([1.44, -0.87, side * 0.4], [0.11, 0.09, 0.09]), { colour: hex("#f0e4cc") }),
    pipe(
      skin,
      vecs`-0.6 -0.75 ${side * 0.62}, -0.1 -0.5 ${side * 0.82}, -0.6 -0.4 ${side * 0.8}`,
      0.14,
      { rows: 20 },
    ),
  ];
  return [
    ...placed([plate], stretched(1.2, 1, 1)),
    form(ball([-0.05, -0.66, 0], [1, 0.54, 0.72], 0, 34), skin),
    ...[-1, 1].flatMap(limb),
    ...range(9).map((leaf) =>
      leafy(hex("#5c9a34"), orbit(leaf * 0.7, 1.05, -0.14), orbit(leaf * 0.7, 0.42, -0.06), 0.17),
    ),
  ];
};

/** Cured in one piece, lean where it was cut from its bone. */
const ham: Make = () => [
  ...placed([plate], stretched(1.3, 1, 1)),
  ...placed(
    [
      pipe(
        { colour: hex("#c8743c"), gloss: 0.6, soft: 0.7 },
        vecs`-1.1 -0.72 0, -0.4 -0.78 0, 0.6 -0.52 0, 1.5 -0.4 0`,
        (at) => 0.72 * (1 - at) ** 0.7 + 0.14,
        { rows: 40 },
      ),
      form(ball([-1.1, -0.72, 0], [0.07, 0.82, 0.82]), { colour: hex("#f0d8b8"), soft: 0.5 }),
      form(ball([-1.14, -0.72, 0], [0.07, 0.7, 0.7]), { colour: hex("#b8301c"), gloss: 0.5 }),
      form(ball([-1.2, -0.75, 0.1], [0.04, 0.14, 0.14]), { colour: hex("#f0e4cc") }),
      form(ball([1.55, -0.4, 0], [0.14, 0.12, 0.12]), { colour: hex("#f0e4cc") }),
    ],
    turned(0.7),
  ),
];

const shell = { colour: hex("#c4200c"), gloss: 0.8, mirror: 0.1, soft: 0.3 };

const crayfish = (): Part[] => [
  pipe(
    shell,
    vecs`0 -0.1 -0.62, 0 -0.3 -0.42, 0 -0.36 -0.05, 0 -0.28 0.32, 0 -0.2 0.5`,
    (at) => (0.1 + 0.11 * at) * (at < 0.6 ? 1 + 0.12 * Math.sin(at * 62) : 1) * rounded(at, 0.25),
    { rows: 60 },
  ),
  ...[-1, 1].flatMap((side) => [
    pipe(
      shell,
      vecs`${side * 0.12} -0.2 0.3, ${side * 0.38} -0.26 0.45, ${side * 0.3} -0.24 0.7`,
      0.05,
    ),
    ...[-0.05, 0.06].map((x) =>
      form(ball([side * 0.28 + x, -0.24, 0.84], [0.06, 0.07, 0.2]), shell),
    ),
    pipe(
      shell,
      vecs`${side * 0.05} -0.3 0.5, ${side * 0.25} -0.6 0.75, ${side * 0.6} -0.5 0.8`,
      0.012,
    ),
    form(ball([side * 0.1, -0.34, 0.45], [0.035, 0.04, 0.035]), bead),
  ]),
];

/** Breaded, with its bone. */
const drumstick = (): Part[] => {
  const crumbs = (at: number, around: number) =>
    (0.34 * Math.sin(Math.min(1, at * 1.25) * Math.PI) ** 0.6 * (1 - 0.3 * at) + 0.04) *
    (1 + 0.09 * Math.sin(at * 31 + Math.sin(around * 4) * 3) * Math.sin(around * 9 + at * 12));
  return [
    pipe(
      { colour: hex("#c4741c"), gloss: 0.35, soft: 0.4 },
      vecs`0 -0.3 0.5, 0 -0.34 0, 0 -0.26 -0.5`,
      crumbs,
      { rows: 50, sides: 44 },
    ),
    pipe({ colour: hex("#f4e8d0") }, vecs`0 -0.27 -0.4, 0 -0.24 -0.72`, 0.07, { rows: 4 }),
    form(ball([0, -0.24, -0.74], [0.12, 0.09, 0.08]), { colour: hex("#f4e8d0") }),
  ];
};

/** Rice with a slice of fish. */
const sushi = (index: number): Part[] => {
  const striped = painted(64, index % 2 ? "#f87a44" : "#d8303a", (pen) => {
    for (const line of range(6)) boxes(pen, "rgba(255,225,205,0.75)")`${line / 6} 0 0.04 1`;
  });
  return [
    form(box([0, -0.2, 0], [0.36, 0.17, 0.2], 0.2), { colour: hex("#f8f4ea"), soft: 0.7 }),
    form(box([0, -0.4, 0], [0.43, 0.06, 0.23], 0.16), {
      colour: white,
      texture: striped,
      gloss: 0.7,
      soft: 0.6,
    }),
  ];
};

/** With cheese, salami and basil. */
const pizza: Make = ({ random }) => {
  const cheese = texture(512, [-1.5, -1.5], [3, 3], (pen) => {
    boxes(pen, "#e8a02c")`-1.5 -1.5 3 3`;
    for (const _ of range(160)) {
      pen.fillStyle = random.pick([
        "rgba(255,220,120,0.6)",
        "rgba(216,80,24,0.5)",
        "rgba(255,236,170,0.6)",
      ]);
      oval(
        pen,
        random.between(-1.3, 1.3),
        random.between(-1.3, 1.3),
        0.14,
        0.08,
        random.next() * 3,
      );
    }
  });
  const top = sheet(
    24,
    60,
    (u, v) => orbit(u * Math.PI * 2, 1.4 * v, -0.2),
    ([x, , z]) => [x / 3 + 0.5, z / 3 + 0.5],
  );
  const salami = lathe(dots`0 -0.04, 0.21 -0.04, 0.23 0`);
  return [
    form(lathe(dots`1.3 -0.2, 1.38 -0.32, 1.5 -0.34, 1.6 -0.26, 1.58 -0.06, 1.5 0, 0 0`, 60), {
      colour: hex("#cc8a44"),
      soft: 0.4,
    }),
    { ...form(top, { colour: white, texture: cheese, gloss: 0.5, soft: 0.4 }), open: true },
    ...range(9).map((index) =>
      form(
        salami,
        { colour: hex("#b02c1c"), gloss: 0.5 },
        moved(...orbit(index * 2.4, 0.36 * Math.sqrt(index), -0.22)),
      ),
    ),
    ...range(7).map((leaf) =>
      leafy(
        hex("#3f8f2c"),
        orbit(leaf * 2.1 + 0.6, 0.4 + leaf * 0.11, -0.25),
        orbit(leaf * 1.3, 0.3, -0.06),
        0.1,
      ),
    ),
  ];
};

/** From the grill, with vegetables. */
const steak: Make = () => {
  const grilled = texture(128, [-1, -1], [2, 2], (pen) => {
    boxes(pen, "#7a3a1c")`-1 -1 2 2`;
    for (const line of range(7)) boxes(pen, "#3a1408")`${line * 0.3 - 1} -1 0.08 2`;
  });
  const slab = mantle(20, 60, (around, down) => {
    const wide =
      (0.95 + 0.12 * Math.cos(around * 2) + 0.08 * Math.sin(around * 3)) *
      Math.sin(down * Math.PI) ** 0.4;
    return orbit(around, wide, -0.36 - 0.2 * Math.cos(down * Math.PI), wide * 0.72);
  });
  const printed = {
    ...slab,
    places: slab.places.map(
      (_, at) => slab.points[at % 2 ? Math.floor(at / 2) * 3 + 2 : (at / 2) * 3]! / 2.4 + 0.5,
    ),
  };
  return [
    plate,
    form(printed, { colour: white, texture: grilled, gloss: 0.7, soft: 0.3 }),
    ...[0, 1, 2].map((one) =>
      form(ball([0.75 - one * 0.36, -0.3, 0.86 + one * 0.1], [0.17, 0.17, 0.17]), {
        colour: hex("#d8281c"),
        gloss: 0.8,
      }),
    ),
    ...range(9).map((one) =>
      form(
        ball(
          [-0.75 + (one % 3) * 0.16, -0.34 - 0.1 * (one % 2), 0.78 + Math.floor(one / 3) * 0.13],
          [0.13, 0.13, 0.13],
          0,
          10,
        ),
        { colour: hex("#4f8f2c"), fuzz: 0.4 },
      ),
    ),
  ];
};

/** The meals that are ordered most. */
export const meals = {
  "toy 🍚": rice,
  "toy 🥟": onPlate(7, 0.82, (index) => [dumpling(turned(1.2 + index * 0.3, 0, 0, 0.8))]),
  "toy 🍢": skewer,
  "toy 🥩": steak,
  sushi: onPlate(6, 0.82, sushi),
  hotpot,
  noodles,
  meat,
  roast,
  ham,
} satisfies Record<string, Make>;

/** What people have in their hands one by one, as it lies on a table. */
export const platters = {
  "toy 🍢": (making) => [
    plate,
    ...range(5).flatMap((row) => {
      const lying = setAt([-1.9, -0.34 - 0.05 * (row % 2), row * 0.36 - 0.72], 0, 0, Math.PI / 2);
      return placed(skewer(making), within(lying, turned(-Math.PI / 2)));
    }),
  ],
  "toy 🍕": pizza,
  "toy 🍗": onPlate(5, 0.72, drumstick),
  "toy 🦞": onPlate(6, 0.8, crayfish),
} satisfies Partial<Record<Toy, Make>>;
