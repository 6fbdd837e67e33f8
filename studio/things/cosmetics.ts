/*
 * Shapes vessels, make-up and jewellery, mostly by turning outlines of radius and height around an
 * upright axis, with up as negative y. The vessels share one factory that joins a labelled body
 * with its caps, and the set of three calls their makers again and moves the results apart.
 * Vessels take their paint from the main colour, and those with a fixed colour put the tint or
 * that colour in its place first. Lipstick, polish, perfume and the ring's stone read the tint
 * directly.
 */
import { hex, mix, scale } from "../renderer/colour";
import { dots, rounded } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { box, form, lathe, mantle } from "../renderer/sculpt";
import { loop, moved, orbit, placed } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { inCrystal } from "./crystal";
import { glaze, gold, labelled, type Make, metal, pipe, white } from "./making";

/**
 * For lipstick and nail polish when no tint is given.
 */
const scarlet = hex("#c01c38");

/** With its name printed on it, in its full colour or paler. */
const vessel =
  (
    outline: readonly Dot[],
    label: Parameters<typeof labelled>[3],
    isPale: boolean,
    ...caps: Piece[]
  ): Make =>
  (making) => {
    const { main, accent } = making;
    // The ink has to stand out from the paint. In full colour the second channel decides: at 0.6
    // the ink is the paint scaled to 0.3, at 0.5 or below it is white. Pale paint gets a darkened
    // accent instead.
    const [paint, ink] = isPale
      ? [mix(main, white, 0.45), scale(accent, 0.3)]
      : [main, main[1] > 0.5 ? scale(main, 0.3) : white];
    return [form(lathe(outline), labelled(making, paint, ink, label)), ...built(...caps)(making)];
  };

/**
 * The outline starts at radius 0.2, not at the axis, so the neck is open at 2.7. The cap hides
 * that, as it is 0.24 wide and comes down to 2.62.
 */
const bottle = (isPale: boolean) =>
  vessel(
    dots`0.2 -2.7, 0.21 -2.2, 0.26 -2.0, 0.5 -1.75, 0.56 -1.5, 0.56 -0.12, 0.5 0, 0 0`,
    [0.3, 0.45, 0.4, 0.32],
    isPale,
    ["lacquer", "turned", 0, -2.95, 0.22, -2.93, 0.24, -2.88, 0.24, -2.62],
  );

/** Of the colour that shows what is in it. */
const bottleOf =
  (colour: string): Make =>
  (making) =>
    bottle(false)({ ...making, main: making.tint ?? hex(colour) });

const vessels = {
  serum: vessel(
    dots`0 -1.75, 0.3 -1.75, 0.5 -1.68, 0.62 -1.5, 0.64 -1.3, 0.64 -0.2, 0.62 -0.05, 0.5 0, 0 0`,
    [0.36, 0.38, 0.28, 0.34],
    false,
    ["gold", "turned", 0.28, -2.05, 0.3, -2.02, 0.3, -1.72, 0.28, -1.7],
    ["hood", "turned", 0, -2.75, 0.12, -2.73, 0.17, -2.6, 0.17, -2.2, 0.2, -2.1, 0.26, -2.05],
  ),
  cream: vessel(
    dots`0 -0.72, 0.7 -0.72, 0.8 -0.66, 0.82 -0.1, 0.76 0, 0 0`,
    [0.36, 0.45, 0.28, 0.4],
    true,
    ["gold", "turned", 0, -1.12, 0.76, -1.12, 0.83, -1.06, 0.84, -0.74, 0.8, -0.7],
  ),
  bottle: bottle(true),
  beerBottle: bottleOf("#1f5a30"),
  sauceBottle: bottleOf("#30140c"),
  oilBottle: bottleOf("#d8a028"),
  thermos: vessel(
    dots`0.42 -2.02, 0.5 -1.94, 0.52 -1.8, 0.52 -0.08, 0.46 0, 0 0`,
    [0.36, 0.3, 0.28, 0.4],
    false,
    ["metal", "turned", 0.46, -2.1, 0.47, -2.02, 0.45, -1.98],
    ["lacquer", "turned", 0, -2.66, 0.32, -2.64, 0.4, -2.56, 0.43, -2.1, 0, -2.08],
  ),
  /** In its glass, alight. */
  candle: vessel(
    dots`0.86 -1.5, 0.9 -1.52, 0.92 -1.46, 0.9 -0.1, 0.82 0, 0 0`,
    [0.37, 0.36, 0.26, 0.4],
    true,
    ["foam", "turned", 0, -1.42, 0.87, -1.46],
    ["iron", "turned", 0.025, -1.68, 0.025, -1.42],
    ["glow", "turned", 0, -2.3, 0.05, -2.14, 0.12, -1.95, 0.15, -1.8, 0.11, -1.66, 0, -1.6],
  ),
};

/**
 * The collar reaches 0.05 down into the base, so the two meet without a gap. Its radius of 0.26
 * leaves room for a stick of at most 0.23.
 */
const sleeve = built(
  ["pane", "turned", 0.3, -1.1, 0.34, -1.08, 0.34, 0, 0, 0],
  ["gold", "turned", 0.26, -1.6, 0.27, -1.05],
);

/** For the skin, and for its scent; and what else has a name on it. */
export const cosmetics = {
  ...vessels,
  /** A set of them. */
  careSet: (making) => [
    ...placed(vessels.serum(making), moved(-0.95, 0, -0.1)),
    ...placed(vessels.bottle(making), moved(0.35, 0, -0.7)),
    ...placed(vessels.cream(making), moved(0.75, 0, 0.6)),
  ],

  perfume(making) {
    const { main, accent, tint } = making;
    // A tint goes to the glass unmixed, while the label's paper keeps a tenth of the main colour.
    const [glass, paper] = [tint ?? mix(main, white, 0.25), mix(white, main, 0.1)];
    const front = labelled(making, glass, scale(accent, 0.25), [0.2, 0.3, 0.6, 0.42], paper, 1.7);
    const lid = { ...glaze(scale(accent, 0.5)), mirror: 0.9 };
    // The pieces overlap slightly so that no gap shows: the glass ends at 1.7, the neck goes from
    // 1.68 to 1.95, and the lid begins at 1.94.
    return [
      form(box([0, -0.85, 0], [0.78, 0.85, 0.42], 0.1), { ...front, mirror: 0.8, glow: 0.1 }),
      form(lathe(dots`0.2 -1.95, 0.2 -1.68`), gold),
      form(box([0, -2.2, 0], [0.32, 0.26, 0.32], 0.1), lid),
    ];
  },

  lipstick(making) {
    // Cut off aslant.
    const tip = mantle(20, 24, (around, v) => {
      const wide = 0.23 * rounded(1 - v, 0.35);
      // The sine slants the cut, which runs from 2.15 to 2.45 around the top. The slant fades with
      // v, so the lower edge is level at 1.6, where the collar ends.
      return orbit(around, wide, -1.6 - (0.7 + 0.15 * Math.sin(around)) * (1 - v));
    });
    const stick = form(tip, { colour: making.tint ?? scarlet, gloss: 0.5, soft: 0.4 });
    return [...sleeve(making), { ...stick, open: true }];
  },

  /** For nails: a round bottle below a long lid. */
  polish(making) {
    const colour = making.tint ?? scarlet;
    // The lid is 0.34 wide at height 1.2, where the bottle's open top is 0.3, so it covers the
    // opening.
    return [
      form(lathe(dots`0.3 -1.2, 0.62 -1.05, 0.72 -0.75, 0.72 -0.14, 0.62 0, 0 0`), {
        ...glaze(colour),
        mirror: 0.5,
      }),
      form(lathe(dots`0 -2.7, 0.2 -2.7, 0.26 -2.62, 0.34 -1.2, 0 -1.15`), {
        ...glaze(scale(white, 0.12)),
        mirror: 0.4,
      }),
    ];
  },

  /** A string of pearls, laid out in a ring. */
  necklace: built(
    ...loop((turn) => orbit(turn, 1.25, 1.15 * Math.cos(turn) - 1.3, 0.25)).map(
      (at): Piece => ["pearl", "ball", at, [0.15, 0.15, 0.15], 0],
    ),
  ),
  earrings: built(
    ...each([-0.65, 0.65], (x) => [
      [
        "gold",
        "pipe",
        0.04,
        ...loop((turn) => [x + 0.3 * Math.sin(turn), -2 - 0.3 * Math.cos(turn), 0]),
      ],
      ["pearl", "ball", x, -1.35, 0, 0.34, 0.38, 0.34, 0],
    ]),
  ),
  /** With a cut stone. */
  "toy 💍": (making) => {
    // Only the stone takes the tint, or this pale blue without one; band and setting stay metal.
    const { tint = [0.75, 0.85, 0.95] as const } = making;
    // The ring is centred 0.95 up with a radius of 0.85, so its path goes from 0.1 to 1.8 and its
    // thickness of 0.09 ends just above the ground.
    const band = loop((turn) => [0.85 * Math.sin(turn), -0.95 - 0.85 * Math.cos(turn), 0]);
    // Nine sides instead of a smooth round give the stone its facets.
    const stone = lathe(dots`0 -2.5, 0.3 -2.5, 0.46 -2.32, 0 -1.86`, 9);
    // The setting starts at 1.8, on top of the band, and opens to 0.34 at 2.14. The stone is 0.28
    // wide there and its point is at 1.86, so it sits inside.
    return [
      pipe(metal, band, 0.09, { rows: 90 }),
      form(lathe(dots`0.3 -2.1, 0.34 -2.14, 0.16 -1.84, 0.1 -1.8`), metal),
      ...inCrystal([form(stone, { colour: white })], tint),
    ];
  },
  bangle: built([
    "jade",
    "pipe",
    0.17,
    ...loop((turn) => [1.1 * Math.sin(turn), -1.25 - 1.1 * Math.cos(turn), 0]),
  ]),
} satisfies Record<string, Make>;
