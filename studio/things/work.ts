/*
 * Describes tools and unfinished work as rows of data: a row names a paint and a shape and then
 * gives the numbers for it, and built turns the rows into a maker. The helpers each and around
 * repeat a row with changing numbers, and froth, shirt and bubble are groups of rows that several
 * entries or one entry with several bubbles spread into their lists. Only laundry is a function of
 * its own, as it needs the colours of making to dress its toys; it calls built and then adds
 * placed parts. Negative y is up, and most things stand on 0.
 */
import { dots, range, vecs } from "../renderer/curves";
import { box, form } from "../renderer/sculpt";
import { loop, orbit, placed, setAt } from "../renderer/space";
import { around, built, each, type Piece } from "./built";
import type { Make } from "./making";
import { shapeToy } from "./toys";

/**
 * Foam is a single layer of fifty balls at the height high, within a circle of radius wide. The
 * suds, the basin and the tub pass the height of their surface, so that half of each ball shows
 * above it. There is no chance in it: the same arguments give the same foam.
 */
const froth = (high: number, wide: number): Piece[] =>
  range(50).map((bubble) => {
    // The sizes go round through 0.1, 0.15, 0.2 and 0.25, so neighbours differ and the foam looks
    // uneven.
    const size = 0.1 + 0.05 * (bubble % 4),
      far = wide * Math.sqrt((bubble + 0.5) / 50);
    // Turning by 2.4 radians each time, close to the golden angle, keeps the bubbles from lining
    // up in spokes.
    const [x, z] = [Math.sin(bubble * 2.4) * far, Math.cos(bubble * 2.4) * far];
    // The last three numbers are the ball's radii along x, y and z; as they are equal, it is
    // round.
    return ["foam", "ball", x, high, z, size, size, size];
  });

/**
 * Both the plain shirt and the one being mended spread these rows, so a change here shows in both.
 * The pale strip down the front is set forward to z 0.14, and the buttons of the mended one at 0.2
 * lie in front of it. Sleeves and collar are written once and mirrored by side.
 */
const shirt: readonly Piece[] = [
  ["cloth", "box", 0, -0.9, 0, 0.72, 0.9, 0.16, 0.12],
  ["pastel", "box", 0, -0.9, 0.14, 0.13, 0.88, 0.04, 0.04],
  ...each([-1, 1], (side): Piece[] => [
    ["cloth", "pipe", 0.26, side * 0.55, -1.55, 0, side * 0.9, -1.35, 0, side * 1.25, -0.85, 0.05],
    [
      "pastel",
      "pipe",
      0.09,
      ...vecs`${side * 0.08} -1.68 0.2, ${side * 0.3} -1.9 0.1, ${side * 0.22} -1.95 -0.1`,
    ],
  ]),
];

/** Its edge and what shines on it: one sees through all else. */
function bubble(x: number, y: number, size: number): readonly Piece[] {
  // Here part is the share of a full turn to draw. A whole turn gets the full size and makes the
  // edge; every other share is drawn at 0.7 of it and so falls inside. The orbit lies flat, so its
  // third number is taken as height, which stands the ring upright facing the viewer, and the
  // points are flattened into the plain list of numbers that a pipe row takes.
  const round = (part: number) =>
    loop((turn) => orbit(turn * part, size * (part === 1 ? 1 : 0.7), 0)).flatMap(([a, , b]) => [
      x + a,
      y - b,
      0,
    ]);
  // The edge is a closed ring. The highlight covers 0.3 of a turn, and its minus sign makes it run
  // the other way round from the same starting point. For size 0.56 it lies at a radius of 0.39.
  return [
    ["soap", "pipe", 0.05, ...round(1)],
    ["white", "pipe", 0.05, ...round(-0.3)],
  ];
}

/** What people are busy with, together with the tool that is in it. */
export const work = {
  /** Two needles cross in what hangs from them. */
  knitting: built(
    ["bright", "box", 0, -0.75, 0, 0.62, 0.72, 0.07, 0.1],
    ...each(6, (row) => ["cloth", "box", 0, -0.2 - row * 0.22, 0.06, 0.6, 0.04, 0.04, 0.3]),
    ["wood", "pipe", 0.045, -1.15, -1.0, 0.1, 0.75, -1.75, 0.12],
    ["wood", "pipe", 0.045, 1.15, -1.0, 0.14, -0.75, -1.75, 0.16],
  ),
  /** Cloth in a hoop, with flowers on it and a needle in it. */
  sewing: built(
    ["pale", "disc", 0, -1, 0, 0.95],
    ["wood", "ring", -1, 0.02, 0.92, 0.12],
    ...around(6, [0, -1, 0.05], 0.3, (at) => ["scarlet", "ball", at, [0.16, 0.16, 0.05]]),
    ["gold", "ball", 0, -1, 0.08, 0.14, 0.14, 0.05],
    ["steel", "pipe", 0.03, 0.3, -1.3, 0.15, 1.2, -1.7, 0.3],
    ["scarlet", "pipe", 0.02, 0.2, -1.25, 0.1, 0.8, -0.9, 0.4, 1.2, -1.7, 0.3],
  ),
  /** A flower cut from red paper. */
  papercut: built(
    ["scarlet", "disc", 0, -1, 0, 0.95],
    ...around(8, [0, -1, 0.02], 0.62, (at) => ["white", "ball", at, [0.13, 0.13, 0.03]]),
    ...around(8, [0, -1, 0.02], 0.3, (at) => ["white", "ball", at, [0.07, 0.07, 0.03]], 0.39),
  ),
  /** Four towers, and the bucket that they were made with. */
  sandcastle: built(
    ["sand", "round", 0, 0, 0, -0.5, 1.3, -0.5, 1.6, 0],
    ...dots`-0.75 0, 0.75 0, 0 0.6, 0 -0.4`.flatMap(([x, z]): Piece[] => [
      ["sand", "round", x, z, 0.36, -1.25, 0.4, -0.4],
      ["sand", "round", x, z, 0, -1.85, 0.5, -1.25],
    ]),
    ["bright", "round", 2.1, 0.3, 0.5, -0.8, 0.36, 0, 0, 0],
  ),
  /** Its head is on already, one arm is still missing. */
  snowman: built(
    ["foam", "ball", 0, -0.85, 0, 0.98, 0.88, 0.95, 0],
    ["foam", "ball", 0, -2.05, 0, 0.66, 0.62, 0.64, 0],
    ["carrot", "pipe", 0.07, 0, -2.05, 0.55, 0.06, -2, 1.05],
    ["iron", "ball", -0.22, -2.25, 0.58, 0.07, 0.08, 0.05],
    ["iron", "ball", 0.22, -2.25, 0.58, 0.07, 0.08, 0.05],
    ["iron", "ball", 0, -1.15, 0.9, 0.08, 0.08, 0.05],
    ["iron", "ball", 0, -0.8, 0.95, 0.08, 0.08, 0.05],
    ["bark", "pipe", 0.04, 0.7, -1.2, 0.1, 1.25, -1.75, 0.2, 1.5, -1.8, 0.2],
    ["scarlet", "ring", -1.5, 0, 0.5, 0.12],
  ),
  /** Wood that stands on a stump, to be cut. */
  stump: built(
    ["bark", "round", 0, -0.9, 0, -0.8, 0.8, -0.78, 0.95, 0, 0, 0],
    ["wood", "round", 0, -0.9, 0, -1.75, 0.36, -1.74, 0.38, -0.8],
  ),
  hoe: built(
    ["wood", "pipe", 0.045, 0, -0.2, 0, 0, -2.9, 0],
    ["steel", "box", 0.12, -0.14, 0.1, 0.24, 0.14, 0.03],
  ),
  /** What animals are fed from. */
  trough: built(
    ["bright", "round", 0, 0, 0.85, -0.55, 0.9, -0.56, 1.05, 0, 0, 0],
    ["wood", "ball", 0, -0.5, 0, 0.8, 0.2, 0.8],
  ),
  /** Plates in foam. */
  suds: built(
    ["pale", "round", 0, 0, 1.35, -0.85, 1.4, -0.88, 1.1, 0, 0, 0],
    ["white", "disc", -0.35, -1.15, 0.1, 0.72],
    ["white", "disc", 0.3, -1.05, 0.3, 0.66],
    ...froth(-0.85, 1.15),
  ),
  /** A ring on a stick, for soap. */
  wand: built(
    ["bright", "pipe", 0.07, 0, 0, 0, 0, -1.5, 0],
    ["bright", "ring", -1.9, 0, 0.36, 0.09],
  ),
  /** One sees through them, but for their edge and what shines on it. */
  "toy 🫧": built(
    ...[bubble(0.5, -1.9, 0.34), bubble(1.5, -2.6, 0.56), bubble(0.3, -3.3, 0.42)].flat(),
    ...[bubble(2.5, -3.4, 0.36), bubble(1.4, -4.3, 0.6), bubble(2.8, -4.8, 0.3)].flat(),
  ),
  /** Under a tap that runs. */
  basin: built(
    ["white", "round", 0, 0, 1.25, -0.42, 1.35, -0.46, 1, 0, 0, 0],
    ["water", "round", 0, 0, 0, -0.32, 1.25, -0.32],
    ["steel", "pipe", 0.13, -1.5, 0, 0, -1.5, -1.5, 0, -1, -1.8, 0, -0.4, -1.4, 0],
    ["water", "pipe", 0.09, -0.4, -1.4, 0, -0.35, -0.3, 0],
    ...froth(-0.3, 0.6),
  ),
  "toy 👕": built(...shirt),
  /** A shirt that gets its buttons. */
  mending: built(
    ...shirt,
    ...each([-1.35, -0.95, -0.55], (y) => ["gold", "disc", 0, y, 0.2, 0.1]),
    ["steel", "pipe", 0.03, 0.75, -1.35, 0.35, 1.3, -1.7, 0.35],
    ["scarlet", "pipe", 0.025, 0, -0.85, 0.18, 0.6, -0.6, 0.35, 0.75, -1.35, 0.35],
  ),
  whetstone: built(
    ["wood", "box", 0, -0.1, 0, 1.3, 0.1, 0.6],
    ["steel", "box", 0, -0.34, 0, 1.05, 0.16, 0.42],
  ),
  /** Three sticks that glow in their burner. */
  incense: built(
    ["gold", "turned", 0.85, -0.9, 0.95, -0.95, 0.8, -0.3, 0.45, -0.15, 0.55, 0, 0, 0],
    ["sand", "round", 0, 0, 0, -0.82, 0.86, -0.82],
    ...each([-0.3, 0, 0.3], (x) => [
      ["scarlet", "pipe", 0.05, x, -0.8, 0, 1.2 * x, -2.5, 0],
      ["glow", "ball", 1.2 * x, -2.55, 0, 0.08, 0.1, 0.08],
    ]),
  ),
  mop: built(
    ["wood", "pipe", 0.035, 0, -0.5, 0, 0, -2.9, 0],
    ["bright", "ball", 0, -0.5, 0, 0.13, 0.1, 0.13],
    ...each(16, (strand) => {
      // Sixteen directions of length 1, again 2.4 radians apart, so the strands go all around
      // without two falling on the same line.
      const [x, z] = [Math.sin(strand * 2.4), Math.cos(strand * 2.4)];
      // Each strand starts at the head at -0.5, passes 0.2 out at -0.3 and touches the floor at
      // 0.42 out. Since that distance is the same for all, the ends lie on one circle, and the mop
      // looks pressed down and spread.
      return ["white", "pipe", 0.05, 0, -0.5, 0, x * 0.2, -0.3, z * 0.2, x * 0.42, 0, z * 0.42];
    }),
  ),
  /** Of wire, its handle at the left. */
  "toy 🛒": built(
    ...each([-0.75, 0.75], (z) => [
      [
        "steel",
        "pipe",
        0.05,
        ...vecs`-1.1 -2 ${z}, 1.35 -1.75 ${z}, 1 -0.85 ${z}, -0.8 -0.85 ${z}, -1.1 -2 ${z}`,
      ],
      ...each(7, (bar): Piece => {
        // The seven bars stand 0.3 apart, from x -0.85 to 0.95, and so stay between the two ends
        // of the frame.
        const x = bar * 0.3 - 0.85;
        // The upper end sinks by 0.03 for each bar, from -1.95 to -1.77, because the rim slopes
        // down away from the handle. The lower end is drawn in to 0.8 of x, as the frame is
        // shorter at the bottom: the last bar goes from 0.95 to 0.76.
        return ["steel", "pipe", 0.03, x, -1.95 + bar * 0.03, z, 0.8 * x, -0.85, z];
      }),
      ["steel", "pipe", 0.05, -0.8, -0.85, z, -0.9, -0.35, z, 1.1, -0.3, z],
      ...each([-0.85, 1.05], (x): Piece => ["tyre", "ball", x, -0.17, z, 0.18, 0.17, 0.08]),
    ]),
    ...each(5, (bar) => [
      "steel",
      "pipe",
      0.03,
      1.35 - bar * 0.09,
      -1.75 + bar * 0.22,
      -0.75,
      1.35 - bar * 0.09,
      -1.75 + bar * 0.22,
      0.75,
    ]),
    ["steel", "box", 0.1, -0.85, 0, 0.9, 0.03, 0.75],
    ["scarlet", "pipe", 0.09, -1.4, -2.2, -0.75, -1.4, -2.2, 0.75],
    ...each([-0.75, 0.75], (z) => ["steel", "pipe", 0.05, -1.1, -2, z, -1.4, -2.2, z]),
  ),
  /** Just planted. */
  "toy 🌱": built(
    ["bark", "ball", 0, 0, 0, 1, 0.3, 0.8],
    ["bark", "pipe", 0.06, 0, 0, 0, 0.06, -1.3, 0, 0, -2.3, 0],
    ...each(8, (leaf) => {
      // Even leaves go to the left and odd ones to the right, so they alternate up the stem.
      const side = leaf % 2 ? 1 : -1;
      // Each leaf is 0.2 higher and 0.03 shorter than the one before. The last, at -0.9 - 7 * 0.2
      // = -2.3, is level with the tip of the stem, so a ninth leaf would need a longer stem. Its
      // half length is then 0.21, against 0.42 for the lowest.
      return ["leaf", "ball", side * 0.4, -0.9 - leaf * 0.2, 0.1, 0.42 - leaf * 0.03, 0.13, 0.22];
    }),
  ),
  /** Animals sit in it. */
  carton: built(
    ["sand", "box", 0, -0.7, 1.45, 1.75, 0.7, 0.06, 0.02],
    ["sand", "box", 0, -0.7, -1.45, 1.75, 0.7, 0.06, 0.02],
    ["sand", "box", 1.7, -0.7, 0, 0.06, 0.7, 1.45, 0.02],
    ["sand", "box", -1.7, -0.7, 0, 0.06, 0.7, 1.45, 0.02],
  ),
  basket: built(
    ["wicker", "round", 0, 0, 1.75, -1.25, 1.85, -1.3, 1.5, 0, 0, 0],
    ["wicker", "round", 0, 0, 1.7, -1.2, 1.95, -1.28, 1.95, -1.4, 1.7, -1.38],
  ),
  /** For honey. */
  dipper: built(
    ["wood", "pipe", 0.08, 0, 0, 0, 0, -1.9, 0],
    ...each([-2, -2.2, -2.4, -2.6], (y) => ["wood", "ball", 0, y, 0, 0.32, 0.08, 0.32]),
  ),
  /** Carried on the back. */
  pannier: built(
    ["wicker", "round", 0, 0.75, 0.75, 0, 1.3, -2.75, 1.4, -2.85, 1.2, -2.85, 0.7, -0.3],
    ["sand", "round", 0, 0.75, 1.2, -2.1, 1.24, -2.15, 1.27, -2.3, 1.2, -2.3],
  ),
  tub: built(
    ["bright", "round", 0, 0, 1.75, -1.25, 1.85, -1.3, 1.5, 0, 0, 0],
    ...froth(-1.25, 1.5),
  ),
  /** Over a shirt. */
  ironing: built(
    ["pale", "box", 0, -0.06, 0, 1.9, 0.06, 0.8],
    ["cloth", "box", -0.3, -0.17, 0, 1.1, 0.06, 0.6, 0.1],
    ["steel", "box", 0.55, -0.28, 0.2, 0.55, 0.05, 0.3, 0.2],
    ["bright", "box", 0.6, -0.5, 0.2, 0.45, 0.18, 0.24, 0.3],
    ["iron", "pipe", 0.09, 0.2, -0.65, 0.2, 0.3, -1, 0.2, 0.95, -1, 0.2, 1, -0.65, 0.2],
  ),
  /** Half through a log. */
  sawing: built(
    ["wood", "ball", -0.2, -0.5, 0, 0.5, 0.5, 1.5],
    ["pale", "disc", -0.2, -0.5, 1.5, 0.36],
    ["steel", "box", 0, -1, 0.2, 1.1, 0.2, 0.02],
    ["lacquer", "box", 1.25, -1.05, 0.2, 0.22, 0.3, 0.08, 0.2],
  ),
  /** On a line between two poles. */
  laundry: (making) => [
    ...built(
      ["wood", "pipe", 0.035, -1.2, 0, 0, -1.2, -2.9, 0],
      ["wood", "pipe", 0.035, 1.2, 0, 0, 1.2, -2.9, 0],
      ["pale", "pipe", 0.015, -1.2, -2.7, 0, 1.2, -2.7, 0],
    )(making),
    ...(
      [
        ["toy 👕", -0.85, making.main],
        ["toy 👖", -0.25, making.accent],
      ] as const
    ).flatMap(([piece, x, paint]) =>
      placed(shapeToy(piece, paint), setAt([x, -1.95], 0, 0, 0, 0.27)),
    ),
    // A blanket.
    form(box([0.6, -1.9, 0], [0.5, 0.82, 0.05], 0.05), { colour: making.accent, fuzz: 0.4 }),
  ],
  /** Its end that is held. */
  leash: built(["scarlet", "ring", -0.62, 0, 0.2, 0.07]),
  /** A castle of coloured blocks. */
  blocks: built(
    ...(
      [
        ["carrot", -0.9, 0],
        ["light", 0, 0],
        ["leaf", 0.9, 0],
        ["bright", -0.45, 1],
        ["scarlet", 0.45, 1],
        ["gold", 0, 2],
      ] as const
    ).map(
      ([paint, x, row]): Piece => [
        paint,
        "box",
        [x, -0.42 - row * 0.84, 0.1 * (row % 2)],
        [0.41, 0.41, 0.41],
        0.08,
      ],
    ),
  ),
} satisfies Record<string, Make>;
