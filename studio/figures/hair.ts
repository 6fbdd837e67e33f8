import { blossom } from "../clothes/headParts";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { boxes, texture } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { ball, form, type Material, mantle, type Part } from "../renderer/sculpt";
import { add, type Vec } from "../renderer/space";
import {
  combed,
  cropped,
  evenly,
  fringe,
  type Lock,
  lockSheet,
  parted,
  plaited,
  type Style,
  strands,
} from "./locks";
import { edgeOf, hairline, over, receding } from "./skull";

function hairMaterial(colour: Colour, random: Random): Material {
  const streaks = texture(256, [0, 0], [1, 0.25], (pen) => {
    boxes(pen, css(colour))`0 0 1 1`;
    for (let streak = 0; streak < 170; streak++) {
      const bright = random.chance(0.5);
      pen.fillStyle = bright
        ? css(mix(scale(colour, 2.4), [0.5, 0.35, 0.25], 0.08), 0.35)
        : css(scale(colour, 0.4), 0.4);
      pen.fillRect(random.next(), 0, random.between(0.002, 0.01), 0.25);
    }
  });
  return { colour, texture: streaks, gloss: 0.3, fuzz: 0.15 };
}

/** All of it in one knot, but for strands of that length. */
const tied = (random: Random, at: Vec, size: number, loose: number) => ({
  locks: [...combed(at, random), ...strands(random, loose)],
  knots: [[at, size] as const],
});

/** Hair that falls over a shoulder from where it is tied. */
function tail(at: Vec, side: number, random: Random): Lock[] {
  const fall = vecs`0 0 0, 0.28 0.25 0.05, 0.34 0.95 0.3, 0.2 1.7 0.62, 0.16 2.4 0.75`;
  return evenly(15).map((part) => {
    const aside = (part * 2 - 1) * 0.16,
      ahead = 0.05 * Math.cos(part * 9),
      long = random.between(0.9, 1.04);
    const path = fall.map(([x, y, z], step) =>
      add(at, [side * x + aside * Math.min(1, step / 2), y * long, z + ahead]),
    );
    return { path, width: 0.1, thick: 0.06, tip: random.between(0.05, 0.25) };
  });
}

/** Down to there, and in front to the brows. */
function fringed(random: Random, length: number): Style {
  const { locks, curtains } = parted(random, { length, lift: 0.12 });
  return { locks: [...locks, ...fringe(random, { low: 0.1 })], curtains };
}

const styles = {
  /** Shaven. */
  bald: () => ({ locks: [] }),
  long: (random) => parted(random, { length: 2.5 }),
  waves: (random) => parted(random, { parting: 0.35, length: 2.1, lift: 0.16, curls: [0.07, 2.5] }),
  bangs: (random) => fringed(random, 2.2),
  bob: (random) => parted(random, { parting: 0.25, length: 1.0, lift: 0.14 }),
  ponytail(random) {
    // Tied at the side of the back, so that it shows over a shoulder.
    const side = random.chance(0.5) ? 1 : -1;
    const at = over(side * 2.3, 0.55, 0.14);
    const front = fringe(random, { low: 0.2, wide: 0.8, lean: 0.3, count: 30 });
    return {
      locks: [...combed(at, random), ...tail(at, side, random), ...strands(random, 0.8), ...front],
      knots: [[at, 0.12]],
    };
  },
  /** One tail at each side. */
  tails(random) {
    const ends = [-1, 1].map((side) => [side, over(side * 1.75, 0.5, 0.16)] as const);
    return {
      locks: [
        ...ends.flatMap(([side, at]) => [
          ...combed(at, random).filter(({ path }) => path[0]![0] * side >= 0),
          ...tail(at, side, random),
        ]),
        ...fringe(random, { low: 0.1 }),
      ],
      knots: ends.map(([, at]) => [at, 0.13] as const),
    };
  },
  /** Combed back without a loose strand. */
  knot(random) {
    const at: Vec = [0, -1.02, -0.42];
    return { locks: combed(at, random), knots: [[at, 0.27]] };
  },
  perm: (random) => parted(random, { parting: 0.45, length: 0.5, lift: 0.28, curls: [0.17, 3.2] }),
  bun: (random) => tied(random, [0, -1.2, -0.16], 0.36, 0.95),
  court(random) {
    const { locks, knots } = tied(random, [0, -1.12, -0.22], 0.34, 1.7);
    const sides = vecs`-0.36 -1 -0.3, 0.36 -1 -0.3`.map((side) => [side, 0.24] as const);
    const pins = vecs`0 -1.02 0.16, -0.46 -0.8 0.1, 0.46 -0.8 0.1, -0.3 -1.1 0.02, 0.3 -1.1 0.02`;
    return { locks, knots: [...knots, ...sides], pins };
  },
  maiden: (random) => ({
    ...parted(random, { length: 2.7, lift: 0.08 }),
    knots: [[[0, -1.02, -0.5], 0.22]],
    pins: vecs`0.5 -0.72 0.2, 0.34 -0.92 0.05, 0.62 -0.5 0.18`,
  }),
  twins: (random) => ({
    locks: [...combed([0, -1.05, -0.2], random), ...fringe(random, { low: 0.1 })],
    knots: [-1, 1].map((side) => [[side * 0.52, -0.92, -0.12], 0.24] as const),
  }),
  short(random) {
    const front = fringe(random, { low: random.pick([0.36, 0.16]), lean: 0.15, count: 30 });
    return { locks: [...cropped(random, {}), ...front] };
  },
  /** Cut short all around, the forehead free. */
  crew: (random) => ({ locks: cropped(random, { out: 0.02 }) }),
  thin: (random) => ({ locks: cropped(random, { out: 0.06, line: receding }) }),
  slick: (random) => ({ locks: combed([0, -0.5, -0.95], random) }),
  swept: (random) => parted(random, { parting: 0.4, length: -0.05, lift: 0.15 }),
  topknot: (random) => ({ ...tied(random, [0, -1.14, -0.18], 0.2, 0.5), pins: [[0, -1.08, 0.02]] }),
  bowl: (random) => fringed(random, 0.95),
  curls: (random) => parted(random, { parting: 0.3, length: 1.7, lift: 0.25, curls: [0.15, 4.6] }),
  crimps: (random) =>
    parted(random, { parting: 0.3, length: 0.85, lift: 0.28, curls: [0.17, 3.6] }),
  braids(random) {
    const ends = vecs`-0.74 0.42 -0.12, 0.74 0.42 -0.12`;
    const sides = ends.flatMap((end) =>
      combed(end, random).filter(({ path }) => path[0]![0] * end[0] >= -0.06),
    );
    return {
      locks: [...sides, ...ends.flatMap(plaited), ...strands(random, 0.7)],
      knots: ends.map(([x]) => [[x * 1.06, 2.42, 0.52], 0.11] as const),
    };
  },
} satisfies Record<string, (random: Random) => Style>;

export type HairStyle = keyof typeof styles;

const lineOf = (style: HairStyle) => (style === "thin" ? receding : hairline);

/** Where hair begins on the face, if there is any. */
export const hairEdgeOf = (style: HairStyle) =>
  style === "bald" ? undefined : edgeOf(lineOf(style));

export function growHair(style: HairStyle, colour: Colour, ornament: Colour, seed: number): Part[] {
  if (style === "bald") return [];
  const random = createRandom(seed);
  const material = hairMaterial(colour, random);
  const grow: (random: Random) => Style = styles[style];
  const { locks, curtains = [], knots = [], pins = [] } = grow(random);
  const cap = mantle(16, 48, (around, v) => {
    const edge = lineOf(style)(Math.abs(around));
    return over(around, Math.PI / 2 + (edge - Math.PI / 2) * v, 0.055 - 0.02 * v);
  });
  return [
    form(cap, material),
    ...knots.map(([at, size]) => form(ball(at, [size, size * 0.92, size]), material)),
    ...curtains.map((curtain) => ({ sheet: curtain, material, open: true })),
    ...locks.map((lock) => ({ ...form(lockSheet(lock, random.next()), material), open: true })),
    ...pins.flatMap((at) => blossom(at, 0.12, ornament, white)),
  ];
}

/** Over the mouth and down from the jaw: with 1 around the chin, with 2 to the chest. */
export function growBeard(colour: Colour, long: number, seed: number): Part[] {
  const random = createRandom(seed);
  const material = hairMaterial(mix(colour, white, 0.15 * (long - 1)), random);
  const locks = evenly(26).map((part): Lock => {
    const x = part * 2 - 1,
      depth = 0.74 - 0.5 * x ** 2,
      top = 0.84 - 0.4 * x ** 2;
    const fall = 0.2 + long * (1 - 0.45 * x ** 2) + random.between(-0.1, 0.1) - top;
    return {
      path: vecs`${0.56 * x} ${top} ${depth}, ${0.5 * x} ${top + 0.2 * fall} ${depth + 0.06}, ${0.36 * x} ${top + 0.6 * fall} 0.74, ${0.16 * x} ${top + fall} 0.7`,
      width: 0.04 + 0.03 * long,
      thick: 0.04 * long,
    };
  });
  for (const part of range(10)) {
    const side = part < 5 ? -1 : 1,
      up = 0.03 * (part % 5);
    const path = vecs`${side * 0.02} ${0.6 - up} 0.87, ${side * 0.17} ${0.63 - up} 0.83, ${side * 0.36} ${0.86 - up} 0.66`;
    locks.push({ path, width: 0.05 });
  }
  return locks.map((lock) => form(lockSheet(lock, random.next()), material));
}
