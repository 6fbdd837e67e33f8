import { type Colour, hex, mix, scale } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { ball, form, type Material, type Part, sheet } from "../renderer/sculpt";
import { loop, orbit, placed, setAt, type Vec } from "../renderer/space";
import { hollow, leafy, type Make, overBall, pipe, white } from "./making";

/** Petals around the axis of a flower that looks up. Angles are in turns of a circle. */
interface Ring {
  count: number;
  /** How long they are, and how far they reach to each side. */
  long: number;
  half: number;
  /** How far they lean out at their foot, and how much further up to their tip: 0 is upright, 0.25 lies flat. */
  lean: number;
  bend?: number;
  /** How far from the axis they begin. */
  from?: number;
  /** How light they are beside the others. */
  light?: number;
  /** How pointed: 1 is round. */
  tip?: number;
}

const TURN = Math.PI * 2;

function petal({ long, half, lean, bend = 0, from = 0.02, tip = 1 }: Ring, turn: number) {
  // Small ones need few points.
  const [rows, columns] = long < 0.3 ? [4, 4] : [9, 8];
  return sheet(rows, columns, (u, v) => {
    const way = (lean + (bend * v) / 2) * TURN;
    const wide = half * Math.sin(Math.PI * (0.12 + 0.84 * v ** tip)) ** 0.6;
    const side = 2 * u - 1;
    const out = from + long * v * Math.sin(way);
    const high = long * v * Math.cos(way) - 0.12 * long * v * side ** 2;
    return orbit((turn + side * wide) * TURN, out, -high);
  });
}

const ringed = (rings: readonly Ring[], colour: Colour): Part[] =>
  rings.flatMap((ring, index) => {
    const { count, light = 1 } = ring;
    const shade = light > 1 ? mix(colour, white, light - 1) : scale(colour, light);
    const material: Material = { colour: shade, soft: 0.7, gloss: 0.08, glow: 0.06 };
    return range(count).map((at) => hollow(petal(ring, (at + index * 0.5) / count), material));
  });

const heart = (colour: string, size: number, high = 0.06): Part =>
  form(ball([0, -high, 0], [size, size * 0.6, size], 0, size < 0.05 ? 6 : 18), {
    colour: hex(colour),
    fuzz: 0.6,
  });

/** A ball of small flowers. */
function hydrangea(colour: Colour): Part[] {
  const count = 34;
  return range(count).flatMap((index) => {
    const up = 1 - (index / count) * 1.5,
      out = Math.sqrt(1 - up ** 2),
      turn = index * 2.4;
    const shade = mix(colour, white, 0.1 + 0.35 * ((index * 0.37) % 1));
    const floret = [
      ...ringed([{ count: 4, long: 0.2, half: 0.11, lean: 0.23 }], shade),
      heart("#f4ecc0", 0.025, 0.01),
    ];
    const place = orbit(turn, 0.5 * out, -0.3 - 0.42 * up);
    // Each looks away from the middle.
    const [x, , z] = orbit(turn, 1, 0);
    return placed(floret, setAt(place, 0, -z * Math.acos(up), x * Math.acos(up)));
  });
}

/** Each flower looks up, its middle at 0 0 0, and is about 1 wide. */
const blooms = {
  rose: [
    "#d8253c",
    [
      { count: 5, long: 0.56, half: 0.17, lean: 0.1, bend: 0.2 },
      { count: 5, long: 0.52, half: 0.17, lean: 0.06, bend: 0.16, light: 1.06 },
      { count: 4, long: 0.5, half: 0.19, lean: 0.035, bend: 0.1, light: 0.95 },
      { count: 3, long: 0.5, half: 0.24, lean: 0.02, bend: 0.05, light: 0.85 },
      { count: 2, long: 0.49, half: 0.32, lean: 0.008, bend: 0.02, light: 0.72 },
    ],
  ],
  peony: [
    "#ec8fb0",
    [
      { count: 8, long: 0.62, half: 0.1, lean: 0.17, bend: 0.08 },
      { count: 9, long: 0.58, half: 0.09, lean: 0.11, bend: 0.1, light: 1.12 },
      { count: 9, long: 0.52, half: 0.09, lean: 0.07, bend: 0.08, light: 0.94 },
      { count: 7, long: 0.46, half: 0.1, lean: 0.04, bend: 0.05, light: 0.84 },
      { count: 4, long: 0.4, half: 0.14, lean: 0.01, bend: 0.03, light: 0.78 },
    ],
  ],
  lotus: [
    "#f4a0bc",
    [
      { count: 8, long: 0.72, half: 0.13, lean: 0.2, bend: 0, tip: 0.8, light: 1.1 },
      { count: 7, long: 0.66, half: 0.13, lean: 0.12, bend: -0.04, tip: 0.8 },
    ],
  ],
  chrysanthemum: [
    "#f2bc2a",
    [
      { count: 20, long: 0.56, half: 0.022, lean: 0.2, bend: 0.06 },
      { count: 18, long: 0.52, half: 0.026, lean: 0.14, bend: 0.06, light: 1.08 },
      { count: 15, long: 0.45, half: 0.03, lean: 0.08, bend: 0.04, light: 0.95 },
      { count: 9, long: 0.36, half: 0.05, lean: 0.02, bend: 0, light: 0.84 },
    ],
  ],
  lily: [
    "#fbf3ee",
    [
      { count: 3, long: 0.72, half: 0.09, lean: 0.08, bend: 0.22, tip: 0.8 },
      { count: 3, long: 0.74, half: 0.11, lean: 0.07, bend: 0.22, tip: 0.8 },
    ],
  ],
  /** Azaleas, camellias, jasmine and whatever else has five broad petals. */
  camellia: ["#e4476c", [{ count: 5, long: 0.5, half: 0.12, lean: 0.17, bend: 0.08 }]],
  tulip: [
    "#e23c5c",
    [
      { count: 3, long: 0.72, half: 0.21, lean: 0.13, bend: -0.15, from: 0.06 },
      { count: 3, long: 0.7, half: 0.21, lean: 0.12, bend: -0.15, from: 0.05, light: 0.88 },
    ],
  ],
  daisy: ["#fdfbf4", [{ count: 15, long: 0.46, half: 0.028, lean: 0.22, from: 0.06 }]],
  sunflower: [
    "#f6b51e",
    [
      { count: 18, long: 0.42, half: 0.028, lean: 0.22, from: 0.22, tip: 0.8 },
      { count: 18, long: 0.38, half: 0.028, lean: 0.18, from: 0.2, tip: 0.8, light: 1.1 },
    ],
  ],
} satisfies Record<string, readonly [usual: string, rings: readonly Ring[]]>;

const hearts: Partial<Record<keyof typeof blooms, Part>> = {
  lotus: heart("#d8c04c", 0.16, 0.16),
  lily: heart("#e8c860", 0.07, 0.1),
  camellia: heart("#f4c83c", 0.1, 0.08),
  daisy: heart("#f0b428", 0.13),
  sunflower: heart("#5a3418", 0.28, 0.08),
};

type BloomName = keyof typeof blooms | "hydrangea";

/** One flower that looks up; `colour` is that of its petals. */
export function bloom(name: BloomName, colour?: Colour): Part[] {
  if (name === "hydrangea") return hydrangea(colour ?? hex("#7f9be6"));
  const [usual, rings] = blooms[name];
  const middle = hearts[name];
  return [...ringed(rings, colour ?? hex(usual)), ...(middle ? [middle] : [])];
}

const green = hex("#4c8a3a");

/** Paper around the stems, with its ribbon. */
const wrapping = (accent: Colour): Part[] => [
  hollow(
    sheet(16, 72, (u, v) => {
      const up = 1 - v,
        around = u * TURN;
      const wide = 0.13 + 1.12 * up ** 1.2;
      const high = 1.5 * up + 0.1 * up * Math.sin(around * 7) + 0.16 * up * Math.cos(around + 2.6);
      return [wide * Math.sin(around), -high, wide * Math.cos(around) * 0.8];
    }),
    { colour: mix(accent, white, 0.78), soft: 0.5 },
  ),
  pipe(
    { colour: accent, gloss: 0.4 },
    loop((turn) => orbit(turn, 0.37, -0.36, 0.31)),
    0.05,
  ),
];

/** Where the flowers of a bunch are, the nearest last, and how large. */
const bunched = vecs`0 -2.3 -0.55, -0.72 -2.1 -0.35, 0.72 -2.1 -0.35, -1 -1.76 0.1, 0 -2 0.1, 1 -1.76 0.1, -0.5 -1.66 0.55, 0.5 -1.66 0.55`;

/** They look away from where their stems meet, and towards the viewer. */
const leaning = ([x, , z]: Vec) => [0, -0.55 - z * 0.5, x * 0.5] as const;

export const bunch =
  (...names: readonly [BloomName, ...BloomName[]]): Make =>
  ({ accent, tint }) => [
    ...wrapping(accent),
    ...bunched.flatMap((at, index) =>
      placed(bloom(names[index % names.length]!, tint), setAt(at, ...leaning(at), 0.98)),
    ),
    ...bunched.map((at) => pipe({ colour: green }, [[0, -0.3, 0], at], 0.035, { rows: 4 })),
    // Before the flowers they would hide them.
    ...range(7).map((leaf) => {
      const turn = 1.75 + leaf * 0.46;
      return leafy(green, orbit(turn, 0.85, -1.5, 0.6), orbit(turn, 0.62, -0.62, 0.4), 0.2);
    }),
  ];

/** One on its stem, with its leaves. */
export const single =
  (name: BloomName): Make =>
  ({ tint }) => [
    pipe({ colour: green }, vecs`0 0 0, 0.05 -1 0, 0 -2.1 0`, 0.05),
    ...[-1, 1].map((side) =>
      leafy(green, [0.03, -0.9 - side * 0.2, 0], [side * 0.6, -0.35, 0.15], 0.18),
    ),
    ...placed(bloom(name, tint), setAt([0, -2.1, 0], 0, -0.6, 0, 1.25)),
  ];

/** From one place, as they stand in a vase. */
export const stems =
  (name: BloomName): Make =>
  ({ tint }) =>
    bunched.flatMap((at): Part[] => {
      const [x, y, z] = at;
      const top: Vec = [x * 0.85, y * 0.62 - 0.35, z * 0.8];
      return [
        pipe({ colour: green }, [[0, 0.4, 0], [x * 0.3, y * 0.3, z * 0.3], top], 0.035),
        leafy(green, [x * 0.4, y * 0.35, z * 0.4], [x * 0.5, -0.4, 0.3], 0.14),
        ...placed(bloom(name, tint), setAt(top, ...leaning(at), 0.8)),
      ];
    });

/** Bare branches in flower, as long as their vase is high. */
export const twigs: Make = ({ tint = hex("#e0486a") }) =>
  range(5).flatMap((twig): Part[] => {
    const [x, , z] = orbit(twig * 1.35 + 0.4, 0.95 - 0.12 * (twig % 2), 0);
    const way = (at: number): Vec => [x * at ** 1.3, 0.4 - (3 + 0.5 * (twig % 3)) * at, z * at];
    const bark = { colour: hex("#4a3428"), fuzz: 0.4 };
    return [
      pipe(
        bark,
        range(5).map((step) => way(step / 4)),
        (at: number) => 0.06 - 0.04 * at,
      ),
      ...range(8).flatMap((flower) => {
        const [fx, fy, fz] = way(0.42 + flower * 0.08);
        const side = flower % 2 ? 0.12 : -0.12;
        const place = setAt([fx + side, fy, fz + 0.08], flower, -1.1, side * 3, 0.34);
        return placed(bloom("camellia", tint), place);
      }),
    ];
  });

/** Whoever blows on it sends its seeds on their way. */
export const dandelion: Make = ({ tint = white }) => [
  pipe({ colour: mix(green, white, 0.2) }, vecs`0 0 0, 0.06 -1 0, 0 -1.9 0`, 0.05),
  form(ball([0, -1.95, 0], [0.14, 0.14, 0.14]), { colour: hex("#8a7a54") }),
  ...overBall(110).map(([x, y, z]) => {
    const end: Vec = [x * 0.8, y * 0.8 - 1.95, z * 0.8];
    return form(ball(end, [0.1, 0.1, 0.1], 0, 8), { colour: tint, fuzz: 1, soft: 1, glow: 0.15 });
  }),
  ...range(5).map((leaf) => leafy(green, [0, 0, 0], orbit(leaf * 1.3, 0.95, -0.3), 0.16)),
];
