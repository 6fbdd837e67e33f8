import { hex, mix, scale } from "../renderer/colour";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  loop,
  mantle,
  range,
  rounded,
  tube,
  type Vec,
} from "../renderer/sculpt";
import { dark, glaze, gold, labelled, type Make, white } from "./making";

/** For the skin, and for its scent. */
export const cosmetics = {
  serum(making) {
    const { main, accent } = making;
    const flask = dots`0 -1.75, 0.3 -1.75, 0.5 -1.68, 0.62 -1.5, 0.64 -1.3, 0.64 -0.2, 0.62 -0.05, 0.5 0, 0 0`;
    const rubber = { colour: scale(accent, 0.6), gloss: 0.3, soft: 0.3 };
    return [
      form(lathe(flask), labelled(making, main, white, [0.36, 0.38, 0.28, 0.34])),
      form(lathe(dots`0.28 -2.05, 0.3 -2.02, 0.3 -1.72, 0.28 -1.7`), gold),
      form(lathe(dots`0 -2.75, 0.12 -2.73, 0.17 -2.6, 0.17 -2.2, 0.2 -2.1, 0.26 -2.05`), rubber),
    ];
  },

  perfume(making) {
    const { main, accent } = making;
    const [glass, paper] = [mix(main, white, 0.25), mix(white, main, 0.1)];
    const front = labelled(making, glass, scale(accent, 0.25), [0.2, 0.3, 0.6, 0.42], paper, 1.7);
    const lid = { ...glaze(scale(accent, 0.5)), mirror: 0.9 };
    return [
      form(box([0, -0.85, 0], [0.78, 0.85, 0.42], 0.1), { ...front, mirror: 0.8, glow: 0.1 }),
      form(lathe(dots`0.2 -1.95, 0.2 -1.68`), gold),
      form(box([0, -2.2, 0], [0.32, 0.26, 0.32], 0.1), lid),
    ];
  },

  cream(making) {
    const [china, ink] = [mix(making.main, white, 0.45), scale(making.accent, 0.3)];
    return [
      form(
        lathe(dots`0 -0.72, 0.7 -0.72, 0.8 -0.66, 0.82 -0.1, 0.76 0, 0 0`),
        labelled(making, china, ink, [0.36, 0.45, 0.28, 0.4]),
      ),
      form(lathe(dots`0 -1.12, 0.76 -1.12, 0.83 -1.06, 0.84 -0.74, 0.8 -0.7`), gold),
    ];
  },

  lipstick({ main }) {
    // Cut off aslant.
    const tip = mantle(20, 24, (around, v) => {
      const wide = 0.23 * rounded(1 - v, 0.35);
      const [x, z] = [Math.sin(around), Math.cos(around)];
      return [wide * x, -1.6 - (0.7 + 0.15 * x) * (1 - v), wide * z];
    });
    return [
      form(lathe(dots`0.3 -1.1, 0.34 -1.08, 0.34 0, 0 0`), {
        colour: dark,
        gloss: 0.7,
        mirror: 0.7,
      }),
      form(lathe(dots`0.26 -1.6, 0.27 -1.05`), gold),
      { ...form(tip, { colour: main, gloss: 0.5, soft: 0.4 }), open: true },
    ];
  },

  /** A string of pearls, laid out in a ring. */
  necklace: ({ tint = white }) =>
    range(40).map((pearl) => {
      const [turn, size] = [
        (pearl / 40) * Math.PI * 2,
        0.13 + 0.05 * Math.cos((pearl / 40) * 6.28),
      ];
      const at: Vec = [1.25 * Math.sin(turn), -1.3 + 1.15 * Math.cos(turn), 0.25 * Math.cos(turn)];
      return form(ball(at, [size, size, size], 0, 14), { ...glaze(tint), soft: 0.5 });
    }),

  earrings: ({ tint = white }) =>
    [-0.65, 0.65].flatMap((x) => [
      form(
        tube(
          loop((turn) => [x + 0.3 * Math.sin(turn), -2 - 0.3 * Math.cos(turn), 0]),
          0.04,
        ),
        gold,
      ),
      form(ball([x, -1.35, 0], [0.34, 0.38, 0.34]), { ...glaze(tint), soft: 0.5 }),
    ]),

  bangle: ({ tint = hex("#5fae7c") }) => [
    form(
      tube(
        loop((turn) => [1.1 * Math.sin(turn), -1.25 - 1.1 * Math.cos(turn), 0]),
        0.17,
        { rows: 60 },
      ),
      { ...glaze(tint), soft: 0.7 },
    ),
  ],
} satisfies Record<string, Make>;
