/*
 * Shapes four small animals from balls, tubes and sheets, with a tint that is given or their own.
 * Patterns are painted first, in a square from 0 to 1, and laid on white material so that the
 * paint alone gives the colour. Bodies are built along x with the head at the right and up
 * negative, and pairs come from mirroring z with a side of -1 or 1. The fliers then pass through
 * `hovering`, which shifts the finished parts down.
 */
import { type Colour, css, hex, mix, scale } from "../renderer/colour";
import { dots, range, rounded, vecs } from "../renderer/curves";
import { boxes, disc, oval, stroke } from "../renderer/paint";
import { ball, form, lathe, type Part, sheet, tube } from "../renderer/sculpt";
import { about, add, moved, placed, setAt, turned, type Vec } from "../renderer/space";
import { dark, hollow, type Make, painted, pipe, white } from "./making";

const black = { colour: dark, gloss: 0.6 };

/** Thin and clear, with veins, from its root at 0 0 0 upwards. */
function clearWing(long: number, wide: number): Part {
  // The veins fan out from the root, at 0.5 1 in the paint, to seven places along the tip, from x
  // = 0.08 to 0.92. This fits the sheet below, where v = 1 is the root and v = 0 the tip.
  const veins = painted(256, "#f2f8fc", (pen) => {
    for (const vein of range(7)) {
      const x = 0.08 + vein * 0.14;
      stroke(pen, css(hex("#7a94a8"), 0.7), 0.012)`0.5 1, ${0.5 + (x - 0.5) * 0.7} 0.5, ${x} 0`;
    }
  });
  const surface = sheet(16, 11, (u, v) => {
    const up = 1 - v;
    // About a third of the full width at the root, widest some 39% of the way up, and closed at
    // the tip. What stands in the sine must stay between 0 and π: a negative sine to the power of
    // 0.7 is NaN.
    const half = wide * Math.sin(Math.PI * (0.06 + 0.94 * up ** 0.8)) ** 0.7;
    return [(2 * u - 1) * half, -long * up, 0.04 * Math.sin(up * 3)];
  });
  return hollow(surface, { colour: white, texture: veins, glow: 0.25, soft: 1 });
}

/**
 * `at` lies between the eyes. Their distance grows with their size, so a larger pair keeps its gap
 * in proportion.
 */
const eyes = (at: Vec, size: number, colour: Colour = dark): Part[] =>
  [-1, 1].map((side) =>
    form(ball(add(at, [0, 0, side * size * 1.1]), [size, size * 1.1, size * 0.8], 0), {
      colour,
      gloss: 0.8,
    }),
  );

const feelers = (at: Vec, long: number): Part[] =>
  [-1, 1].map((side) =>
    pipe(
      black,
      [at, add(at, [long * 0.4, -long * 0.7, side * 0.1]), add(at, [long, -long, side * 0.2])],
      0.03,
    ),
  );

/**
 * Pairs of legs 0.26 apart, from `x` towards the head, each bent outwards and ending 0.55 below
 * `y`.
 */
const feet = (x: number, y: number, count = 3): Part[] =>
  range(count).flatMap((leg) =>
    [-1, 1].map((side) => {
      const from = x + leg * 0.26;
      return pipe(
        black,
        vecs`${from} ${y} ${side * 0.2}, ${from + 0.08} ${y + 0.3} ${side * 0.42}, ${from - 0.05} ${y + 0.55} ${side * 0.4}`,
        0.035,
      );
    }),
  );

/** In the air, looking to the right. */
const bee: Make = ({ tint = hex("#f2b21c") }) => {
  const stripes = painted(256, tint, (pen) => {
    for (const band of range(4)) boxes(pen, hex("#2c1c10"))`0 ${0.14 + band * 0.22} 1 0.11`;
  });
  // Runs from the tail up to the chest, each end rounded by its own factor. The front end, at x =
  // 0.15, is hidden in the ball of the chest, which begins at -0.08.
  const back = tube(
    vecs`-1.25 -0.95 0, -0.6 -1.15 0, 0.15 -1.35 0`,
    (at) => 0.6 * rounded(at, 0.4) * rounded(1 - at, 0.75),
    { rows: 34, sides: 30 },
  );
  return [
    form(back, { colour: white, texture: stripes, fuzz: 0.5, soft: 0.4 }),
    form(ball([0.42, -1.45, 0], [0.5, 0.48, 0.48], 0), {
      colour: mix(tint, hex("#8a5a20"), 0.35),
      fuzz: 0.9,
    }),
    form(ball([1, -1.5, 0], [0.34, 0.36, 0.38], 0), { colour: hex("#3a2818"), fuzz: 0.4 }),
    ...eyes([1.1, -1.56, 0], 0.2),
    ...feelers([1.22, -1.75, 0], 0.42),
    ...feet(0.05, -1.05),
    ...[-1, 1].flatMap((side) => [
      ...placed([clearWing(1.7, 0.42)], setAt([0.4, -1.8, side * 0.16], 0, -side * 0.55, -0.5)),
      ...placed([clearWing(1.15, 0.34)], setAt([0.15, -1.75, side * 0.18], 0, -side * 0.7, -0.95)),
    ]),
  ];
};

const dragonfly: Make = ({ tint = hex("#c8402c") }) => {
  const rings = painted(256, tint, (pen) => {
    for (const band of range(9)) boxes(pen, scale(tint, 0.45))`0 ${0.05 + band * 0.108} 1 0.014`;
  });
  const body = { colour: white, texture: rings, gloss: 0.6 };
  // The wings are listed as triples of root, length and turn, not as points: the front pair is 2.1
  // long and turned by -0.02, the hind pair 1.95 and -0.4. At the end each part is turned about
  // the same point in the body, so that the animal turns as a whole.
  return [
    pipe(
      body,
      vecs`-2.2 -1.45 0, -1 -1.5 0, 0.2 -1.5 0`,
      (at) => (0.09 + 0.05 * at) * rounded(1 - at, 0.05),
      { rows: 40 },
    ),
    form(ball([0.55, -1.55, 0], [0.5, 0.29, 0.27], 0), { colour: scale(tint, 0.8), gloss: 0.4 }),
    form(ball([1.12, -1.55, 0], [0.2, 0.2, 0.22], 0), { colour: tint }),
    ...eyes([1.2, -1.62, 0], 0.22, hex("#3f8a5c")),
    ...feet(0.4, -1.35),
    ...[-1, 1].flatMap((side) =>
      vecs`0.75 2.1 -0.1, 0.35 1.95 0.28`.flatMap(([x = 0, long = 2, turn = 0]) =>
        placed(
          [clearWing(long, 0.27)],
          setAt([x, -1.76, side * 0.12], 0, -side * 1.2, -turn - 0.12),
        ),
      ),
    ),
  ].map((part) => placed([part], about([0, -1.5, 0], turned(0, -0.6)))[0]!);
};

/** Half of it, from its root: how far the rim is away at each angle. */
const rim = (turn: number) => {
  // Two bumps, one for each wing: the rim is about 2 away at 0.75 and 1.45 at 2.1. Taking the
  // larger instead of the sum keeps a notch between them, where it falls to less than 0.6.
  const fore = Math.exp(-(((turn - 0.75) / 0.5) ** 2)) * 1.75,
    hind = Math.exp(-(((turn - 2.1) / 0.55) ** 2)) * 1.2;
  return 0.25 + Math.max(fore, hind);
};

const butterfly: Make = ({ tint = hex("#f08a24") }) => {
  // Across is the angle around the wing, down is the way from rim to root. The dark band must come
  // before its 16 white dots, or it would cover them. The pale ovals at 0.3 and 0.7 fall near the
  // middles of the two wings.
  const paint = painted(512, tint, (pen) => {
    boxes(pen, hex("#2a1a1c"))`0 0 1 0.2`;
    for (const vein of range(13))
      boxes(pen, css(hex("#2a1a1c"), 0.85))`${vein / 12 - 0.006} 0 0.012 0.78`;
    for (const spot of range(16)) disc(pen, 0.03 + spot / 16, 0.1, 0.014, "#fdf6e4");
    pen.fillStyle = css(mix(tint, white, 0.5));
    for (const spot of [0.3, 0.7]) oval(pen, spot, 0.45, 0.05, 0.09);
  });
  // At v = 1 `far` is 0, so the whole edge of the sheet meets in the root. The angle runs from 0.1
  // to 2.8, less than half a turn, which keeps both wings above it.
  const wing = sheet(18, 60, (u, v) => {
    const turn = 0.1 + u * 2.7,
      far = rim(turn) * (1 - v);
    return [
      far * Math.cos(turn) * 0.95 - 0.1,
      -far * Math.sin(turn) * 0.2 - far * 0.92 * Math.sin(turn),
      0.12 * Math.sin((1 - v) * 3),
    ];
  });
  const spread = hollow(wing, { colour: white, texture: paint, soft: 0.8, glow: 0.12 });
  return [
    pipe(
      { colour: hex("#2c1e20"), fuzz: 0.6 },
      vecs`-0.85 -0.75 0, 0 -1 0, 0.6 -1.2 0`,
      (at) => 0.12 * rounded(at, 0.2) * rounded(1 - at, 0.4),
    ),
    ...eyes([0.68, -1.26, 0], 0.09),
    ...feelers([0.7, -1.3, 0], 0.6),
    ...[-1, 1].flatMap((side) =>
      placed([spread], setAt([0, -1, side * 0.08], 0, -side * 0.62, -0.25)),
    ),
  ];
};

/** White, on the leaf that it eats. */
const silkworm: Make = ({ tint = hex("#f6f2e6") }) => [
  form(lathe(dots`0 -0.06, 1.7 -0.1, 1.75 -0.05, 0 0`), { colour: hex("#5f9f3a"), soft: 0.4 }),
  ...range(12).map((ring) => {
    // Ring 0 is the head. The rings lie 0.23 apart and are 0.2 deep to either side, so they
    // overlap into one body.
    const x = 1.25 - ring * 0.23;
    // Thinner towards the tail, slowly at first: 0.3 at the head, about 0.13 at the last ring.
    const size = 0.3 - 0.004 * ring * ring * 0.35;
    return form(
      ball(
        [x, -0.34 - 0.2 * Math.exp(-((ring - 4) ** 2) / 4), 0.12 * Math.sin(ring)],
        [0.2, size, size],
        0,
      ),
      { colour: ring % 2 ? tint : mix(tint, hex("#d8d0b8"), 0.3), soft: 0.7 },
    );
  }),
  ...eyes([1.42, -0.42, 0], 0.06),
];

/** So low that their wings are on the picture too. */
const hovering =
  (make: Make): Make =>
  (making) =>
    placed(make(making), moved(0, 0.4));

/** Small animals of meadows and ponds. */
export const insects = {
  "beast 🐝": hovering(bee),
  "beast 🦋": hovering(butterfly),
  "beast dragonfly": hovering(dragonfly),
  "beast silkworm": silkworm,
} satisfies Record<string, Make>;
