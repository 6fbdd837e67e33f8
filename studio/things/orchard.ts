/*
 * Shapes large fruit as surfaces computed from two numbers, u around and v from top to bottom, in
 * a space where y = 0 is the floor and up is negative. Peach, apple and juice each paint a colour
 * gradient on every call and then return their parts. The peel and the cut face of the orange are
 * made once on loading and shared by the pieces in juice, where half is called twice. Only the
 * peach draws random numbers, for its leaves.
 */
import { css, hex, tone } from "../renderer/colour";
import { disc, fall, flow, texture } from "../renderer/paint";
import {
  ball,
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  type Place,
  range,
  sheet,
  tube,
  turned,
  vecs,
  within,
} from "../renderer/sculpt";
import { leafy, type Make, white } from "./making";

/**
 * The same orange as the outer disc of the cut face, so that the rim of a half runs into its peel
 * without a visible edge.
 */
const peel: Material = { colour: hex("#f08a14"), gloss: 0.45, soft: 0.35 };

/** The cut side of an orange. */
const segments = texture(512, [-1, -1], [2, 2], (pen) => {
  // The order matters: the full disc comes first and the pale one covers it up to 0.95, which
  // leaves a thin ring of peel.
  for (const [size, colour] of [
    [1, "#f08a14"],
    [0.95, "#ffedc4"],
  ] as const) {
    pen.fillStyle = colour;
    disc(pen, 0, 0, size);
  }
  pen.fillStyle = "#ffa42a";
  // Ten pieces at steps of a tenth of a full turn.
  for (const piece of range(10)) {
    // A point at that distance from the middle, turned away from the direction of its own piece.
    // The corners lie 0.25 to either side, less than half a step of 0.314, so pale skin remains
    // between neighbours.
    const way = (far: number, turn: number) =>
      [Math.cos(piece * 0.6283 + turn) * far, Math.sin(piece * 0.6283 + turn) * far] as const;
    pen.fill(flow([way(0.1, 0), way(0.8, -0.25), way(0.86, 0), way(0.8, 0.25)], true));
  }
});

/**
 * Half an orange as two open sheets, the bowl of peel and the flat cut side. Both use the radius
 * 0.62 and the same place, so they still meet at the rim after being moved, turned or shrunk.
 */
const half = (place: Place): Part[] => [
  {
    open: true,
    sheet: sheet(14, 30, (u, v) => {
      const around = u * Math.PI * 2,
        deep = v * Math.PI * 0.5;
      // At v = 0 the radius is 0 and the point lies deepest, at z = -0.6; at v = 1 it has grown to
      // 0.62 at z = 0, where the cut side begins.
      const wide = 0.62 * Math.sin(deep);
      return [wide * Math.sin(around), wide * Math.cos(around), -0.6 * Math.cos(deep)];
    }),
    material: peel,
    place,
  },
  {
    open: true,
    sheet: sheet(
      8,
      40,
      (u, v) => [0.62 * v * Math.sin(u * 6.2832), 0.62 * v * Math.cos(u * 6.2832), 0],
      ([x, y]) => [(x / 0.62 + 1) / 2, (y / 0.62 + 1) / 2],
    ),
    material: { colour: white, texture: segments, gloss: 0.5, soft: 0.4 },
    place,
  },
];

/** Large fruit, whole, cut and pressed. */
export const orchard = {
  peach({ random }) {
    const skin = texture(256, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = fall(pen, 0, 1, "#f0507a", "#f78fa4", "#fbd3b0", "#f4e3a4");
      pen.fillRect(0, 0, 1, 1);
    });
    return [
      form(
        sheet(
          40,
          60,
          (u, v) => {
            // Runs from -pi to pi, so u = 0.5 faces the front and the seam where the sheet closes
            // is at the back.
            const around = (u * 2 - 1) * Math.PI,
              down = v * Math.PI;
            // A narrow groove down the front. At mid height it takes 13 percent off the radius at
            // around = 0, but only about 5 percent at 0.2, and it fades out towards both ends
            // through the sine.
            const cleft = 1 - 0.13 * Math.exp(-((around / 0.2) ** 2)) * Math.sin(down);
            const wide = 1.14 * Math.sin(down) ** 0.85 * cleft;
            // Pulls the top into a point: at v = 0 it adds 0.28, so the height becomes -2.28, and
            // it is practically gone by mid height. The texture places below divide by that same
            // 2.28 to run from 0 to 1, so the numbers belong together.
            const tip = 0.28 * Math.exp(-((v / 0.12) ** 2));
            return [wide * Math.sin(around), -1 - Math.cos(down) - tip, wide * Math.cos(around)];
          },
          ([, y], u) => [u, (y + 2.28) / 2.28],
        ),
        { colour: white, texture: skin, soft: 0.7, gloss: 0.25, fuzz: 0.3 },
      ),
      ...[-1, 1].map((side) =>
        leafy(
          tone(0.56, 0.14, 140),
          [side * 0.35, -0.08, 0.85],
          [side * 1.2, -0.35, random.between(0, 0.3)],
          0.32,
        ),
      ),
    ];
  },

  apple() {
    const skin = texture(256, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = fall(pen, 0, 1, "#e9b23c", "#cf2027", "#c4161f", "#b8141e", "#dca03a");
      pen.fillRect(0, 0, 1, 1);
    });
    return [
      form(
        sheet(40, 50, (u, v) => {
          const around = (u * 2 - 1) * Math.PI,
            down = v * Math.PI;
          // The last factor narrows the apple downwards, by 14 percent at its base.
          const wide = 1.2 * Math.sin(down) ** 0.8 * (1 - 0.14 * v);
          // Positive values sink the top and negative ones lift the base. At v = 0 the height is
          // -2.04 + 0.3 = -1.74, where the stalk starts at -1.75; at v = 1 it is -0.12. A
          // shallower dent would swallow the foot of the stalk.
          const dent = 0.3 * Math.exp(-((v / 0.1) ** 2)) - 0.12 * Math.exp(-(((1 - v) / 0.1) ** 2));
          return [
            wide * Math.sin(around),
            -1.02 - 1.02 * Math.cos(down) + dent,
            wide * Math.cos(around),
          ];
        }),
        { colour: white, texture: skin, soft: 0.4, gloss: 0.5, mirror: 0.08 },
      ),
      form(
        tube(vecs`0 -1.75 0, 0.05 -2.15 0, 0.2 -2.5 0`, (at) => 0.045 + 0.03 * at),
        { colour: hex("#5b3a1e") },
      ),
      leafy(tone(0.55, 0.14, 140), [0.06, -2.1, 0], [0.8, -0.35, 0.15], 0.26),
    ];
  },

  juice() {
    const liquid = texture(256, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = fall(pen, 0, 1, css(white), "#ffc24a", "#ff9a1a", "#f57c08");
      pen.fillRect(0, 0, 1, 1);
    });
    // The profiles are pairs of radius and height, turned around the upright axis. The surface of
    // the juice has a radius of 0.61 at -1.98, where the glass is about 0.625 wide, so it fits
    // inside without cutting through. The smaller half is moved to 0.62, -2.2, which is on the
    // rim.
    return [
      form(lathe(dots`0.64 -2.2, 0.62 -1.9, 0.5 -0.08, 0.46 0, 0 0`), {
        colour: white,
        texture: liquid,
        gloss: 0.7,
        mirror: 0.6,
        soft: 0.8,
        glow: 0.1,
      }),
      form(lathe(dots`0 -1.98, 0.61 -1.98`), { colour: hex("#ffb43a"), gloss: 0.5, glow: 0.1 }),
      form(
        tube(vecs`0.1 -1.6 0, 0.34 -2.6 0, 0.52 -3.0 0.02`, () => 0.06, { rows: 8 }),
        { colour: hex("#3fae6a"), gloss: 0.4 },
      ),
      ...half(within(moved(0.62, -2.2, 0.1), turned(0.25, 0, 0, 0.75))),
      form(ball([-1.12, -0.62, -0.1], [0.64, 0.62, 0.64], 0, 26), peel),
      ...half(within(moved(0.98, -0.6, 0.62), turned(0.3, -0.25))),
      leafy(tone(0.55, 0.15, 140), [-1.12, -1.2, -0.1], [-0.5, -0.3, 0.2], 0.2),
    ];
  },
} satisfies Record<string, Make>;
