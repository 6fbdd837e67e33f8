import { type Colour, css, mix, scale } from "../renderer/colour";
import { texture } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { ball, form, type Material, type Part, sheet, type Vec, vecs } from "../renderer/sculpt";
import {
  brushed,
  combed,
  cropped,
  evenly,
  falling,
  fringe,
  knot,
  type Lock,
  lockSheet,
  parted,
  plaited,
  type Style,
  strands,
} from "./locks";
import { hairline, over } from "./skull";

function hairMaterial(colour: Colour, random: Random): Material {
  const streaks = texture(256, [0, 0], [1, 0.25], (pen) => {
    pen.fillStyle = css(colour);
    pen.fillRect(0, 0, 1, 1);
    for (let streak = 0; streak < 170; streak++) {
      const bright = random.chance(0.5);
      pen.fillStyle = bright
        ? css(mix(scale(colour, 2.4), [0.5, 0.35, 0.25], 0.08), 0.35)
        : css(scale(colour, 0.3), 0.5);
      pen.fillRect(random.next(), 0, random.between(0.002, 0.01), 0.25);
    }
  });
  return { colour, texture: streaks, gloss: 0.3, fuzz: 0.15 };
}

const withLocks = (style: Style, locks: Lock[]): Style => ({
  ...style,
  locks: [...style.locks, ...locks],
});

const styles = {
  long: (random) => parted(random, { length: 2.5 }),
  waves: (random) => parted(random, { parting: 0.35, length: 2.1, wave: 0.1, lift: 0.15 }),
  bangs: (random) => withLocks(parted(random, { length: 2.2 }), fringe(random, { low: 0.1 })),
  bob: (random) => parted(random, { parting: 0.25, length: 1.0, lift: 0.14 }),
  ponytail: (random) => {
    // Tied at the side of the back, so that it shows over a shoulder.
    const side = random.chance(0.5) ? 1 : -1;
    const at = over(side * 2.3, 0.55, 0.14);
    const tail = evenly(15).map((part): Lock => {
      const aside = (part * 2 - 1) * 0.16;
      const path = [
        [0, 0, 0],
        [0.28, 0.25, 0.05],
        [0.34, 0.95, 0.3],
        [0.2, 1.7, 0.62],
        [0.16, 2.4, 0.75],
      ].map(
        ([x = 0, y = 0, z = 0], step): Vec => [
          at[0] + side * x + aside * Math.min(1, step / 2),
          at[1] + y,
          at[2] + z + 0.05 * Math.cos(part * 9),
        ],
      );
      return { path, width: 0.1, thick: 0.06, tip: random.between(0.05, 0.25) };
    });
    return {
      locks: [
        ...combed(at, random),
        ...tail,
        ...strands(random, 0.8),
        ...fringe(random, { low: 0.2, wide: 0.8, lean: 0.3, count: 30 }),
      ],
      balls: [[at, [0.12, 0.12, 0.12]]],
    };
  },
  bun: (random) => {
    const at: Vec = [0, -0.98, -0.48];
    return {
      locks: [...combed(at, random), ...knot(at, 0.3, random), ...strands(random, 0.95)],
      balls: [[at, [0.3, 0.27, 0.3]]],
    };
  },
  court: (random) => {
    const at: Vec = [0, -1.12, -0.22];
    const sides = vecs`-0.36 -1 -0.3, 0.36 -1 -0.3`;
    return {
      locks: [
        ...combed(at, random),
        ...knot(at, 0.34, random),
        ...sides.flatMap((side) => knot(side, 0.24, random)),
        ...strands(random, 1.7),
        ...falling([0, 0.1, -0.75], 2.5, random, 0.5),
      ],
      balls: [[at, [0.34, 0.3, 0.3]], ...sides.map((side) => [side, [0.24, 0.22, 0.22]] as const)],
      pins: vecs`0 -1.02 0.16, -0.46 -0.8 0.1, 0.46 -0.8 0.1, -0.3 -1.1 0.02, 0.3 -1.1 0.02`,
    };
  },
  maiden: (random) => {
    const at: Vec = [0, -1.02, -0.5];
    return {
      ...withLocks(parted(random, { length: 2.7, lift: 0.08 }), knot(at, 0.22, random)),
      balls: [[at, [0.22, 0.2, 0.2]]],
      pins: vecs`0.5 -0.72 0.2, 0.34 -0.92 0.05, 0.62 -0.5 0.18`,
    };
  },
  twins: (random) => {
    const sides = [-1, 1].map((side): Vec => [side * 0.52, -0.92, -0.12]);
    return {
      locks: [
        ...combed([0, -1.05, -0.2], random),
        ...sides.flatMap((at) => knot(at, 0.24, random)),
        ...fringe(random, { low: 0.1 }),
      ],
      balls: sides.map((at) => [at, [0.24, 0.22, 0.22]] as const),
    };
  },
  short: (random) => ({
    locks: [
      ...cropped(random, {}),
      ...fringe(random, { low: 0.36, wide: 0.75, lean: 0.2, count: 22 }),
    ],
  }),
  swept: (random) => ({ locks: brushed(random, random.chance(0.5) ? 1 : -1) }),
  topknot: (random) => {
    const at: Vec = [0, -1.14, -0.18];
    return {
      locks: [
        ...combed(at, random),
        ...knot(at, 0.17, random),
        ...strands(random, 1.5),
        ...falling([0, 0, -0.8], 2.6, random, 0.55),
      ],
      balls: [[at, [0.17, 0.2, 0.17]]],
      pins: [[0, -1.08, 0.02]],
    };
  },
  bowl: (random) => ({
    locks: [
      ...cropped(random, { out: 0.14, below: 0.05 }),
      ...fringe(random, { low: 0.14, wide: 1, count: 38 }),
    ],
  }),
  curls: (random) => parted(random, { parting: 0.3, length: 1.5, wave: 0.17, lift: 0.2 }),
  braids: (random) => {
    const ends = [-1, 1].map((side): Vec => [side * 0.74, 0.42, -0.12]);
    return {
      locks: [
        ...ends.flatMap((end) =>
          combed(end, random).filter(({ path }) => path[0]![0] * end[0] >= 0),
        ),
        ...ends.flatMap(plaited),
        ...strands(random, 0.7),
      ],
      balls: ends.map(
        ([x]) =>
          [
            [x * 1.06, 2.42, 0.52],
            [0.11, 0.1, 0.11],
          ] as const,
      ),
    };
  },
} satisfies Record<string, (random: Random) => Style>;

export type HairStyle = keyof typeof styles;

export function growHair(style: HairStyle, colour: Colour, ornament: Colour, seed: number): Part[] {
  const random = createRandom(seed);
  const material = hairMaterial(colour, random);
  const grow: (random: Random) => Style = styles[style];
  const { locks, curtains = [], balls = [], pins = [] } = grow(random);
  const cap = sheet(
    16,
    48,
    (u, v) => {
      const around = (u * 2 - 1) * Math.PI;
      const edge = hairline(Math.abs(around));
      return over(around, Math.PI / 2 + (edge - Math.PI / 2) * v, 0.055 - 0.02 * v);
    },
    (_, u, v) => [u, v],
  );
  return [
    form(cap, material),
    ...balls.map(([at, size]) => form(ball(at, size), material)),
    ...curtains.map((curtain) => ({ sheet: curtain, material, open: true })),
    ...locks.map((lock) => form(lockSheet(lock, random.next()), material)),
    ...pins.flatMap((at) => pin(at, ornament, random)),
  ];
}

/** A flower of metal leaves around a pearl. */
function pin([x, y, z]: Vec, colour: Colour, random: Random): Part[] {
  const size = random.between(0.07, 0.1);
  const leaves = evenly(6)
    .slice(1)
    .map((part) => {
      const turn = part * Math.PI * 2;
      return form(
        ball(
          [x + Math.sin(turn) * size, y + Math.cos(turn) * size, z + 0.02],
          [size * 0.72, size * 0.72, 0.03],
        ),
        { colour, gloss: 0.7 },
      );
    });
  return [
    ...leaves,
    form(ball([x, y, z + 0.05], [size * 0.45, size * 0.45, size * 0.45]), {
      colour: [0.9, 0.85, 0.78],
      gloss: 0.8,
    }),
  ];
}
