import { type Colour, css, mix, scale, tone } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { boxes, disc, flow, mirroredLine, stroke } from "../renderer/paint";
import { form, mantle, tube } from "../renderer/sculpt";
import { between } from "../renderer/space";
import { below, bibbed, buttoned, jacket, opened, quilted, sneakers } from "./cuts";
import { cloth, gold, leather, plain, woven } from "./fabric";
import { type Costume, heightOn, highNeck, roundNeck, WAIST } from "./fitting";
import { bare, bodice, shoes, skirt, sleeves, trousers } from "./tailor";
import { belt, buttons, lighter, necklace, pair, pearl, trim, white } from "./trimmings";

/** What people wear today, at work, at home and on their great days. */
export const modern = {
  suit(fit, { main, accent }) {
    const isStriped = fit.random.chance(0.3);
    const wool = isStriped ? woven("stripes", main, mix(main, white, 0.12), 0.13) : plain(main);
    const silk = cloth(accent, 0.3);
    return [
      ...jacket(fit, wool, 1.05, [white, -1]),
      ...pair(fit, dots`-0.32 -0.64, -0.24 -0.4, -0.07 -0.2`, 0.2, cloth(white), 0.1),
      trim(fit, dots`0 -0.26, 0 0.3, 0 0.85`, 0.19, silk, 0.12),
      ...buttons(fit, [[0, -0.24]], 0.085, silk, 0.13),
      ...buttons(fit, dots`0.03 1.2, 0.04 1.75`, 0.05, { colour: scale(main, 0.5), gloss: 0.4 }),
      trim(fit, dots`0.5 0.72, 0.76 0.68`, 0.09, cloth(white), 0.17),
      ...below(fit, wool, wool, leather),
    ];
  },

  /** A jacket over a fine knit, without a tie. */
  blazer(fit, { main, second }) {
    const wool = fit.random.chance(0.3) ? woven("checks", main, scale(main, 0.75)) : plain(main);
    return [
      ...jacket(fit, wool, 1.3, [second, -1]),
      belt(fit, cloth(second), -0.56, 0.3, 0.07),
      ...buttons(fit, [[0.03, 1.45]], 0.06, { colour: scale(main, 0.4), gloss: 0.4 }),
      ...below(fit, wool, wool, leather),
    ];
  },

  /** Buttoned up to a turned-down collar. */
  shirt: (fit, { main, second }) => [
    ...buttoned(fit, main, { colour: scale(main, 0.8), gloss: 0.5 }, dots`0.3 0.7`, {
      ease: 0.13,
      seat: second,
    }),
    ...below(fit, plain(main), plain(second), sneakers(fit)),
  ],

  cardigan: (fit, { main }) => opened(fit, main),

  /** The same without sleeves. */
  vest: (fit) => opened(fit, white),

  /** With flowers for women. */
  padded: (fit, { main, accent }) =>
    quilted(fit, fit.body.build.bust > 0 ? woven("flowers", main, accent, 0.45) : plain(main)),

  /** Filled with down, in thick rolls. */
  puffer: (fit, { main }) => quilted(fit, plain(main), 0.25),

  overalls: (fit, { main }) => [
    ...bibbed(fit),
    ...buttons(fit, dots`-0.49 0.72, 0.49 0.72`, 0.08, gold, 0.12),
    ...trousers(fit, plain(main), { wide: 1.3 }),
    ...shoes(fit, sneakers(fit)),
  ],

  /** White with a broad yoke and stripes, as worn at school and by whoever trains. */
  tracksuit(fit, { main }) {
    return [
      bodice(fit, plain(white), highNeck, {
        ease: 0.2,
        seat: main,
        over(pen) {
          boxes(pen, main)`-6 -2 12 2.55`;
          stroke(pen, scale(main, 0.5), 0.04)`0 -0.4, 0 3`;
        },
      }),
      belt(fit, cloth(white), -0.55, 0.34, 0.13),
      ...below(fit, plain(main), plain(main), leather, { wide: 1.5 }),
      ...fit.body.arms.map(([shoulder, elbow]) =>
        form(
          tube(
            [between(shoulder, elbow, 0.55), between(shoulder, elbow, 0.72)],
            0.4 * fit.body.build.arms,
          ),
          cloth(white),
        ),
      ),
    ];
  },

  dress(fit, { main, second, accent }) {
    const { random } = fit;
    const weave = random.pick(["flowers", "dots", "leaves", "checks"] as const);
    const cotton = woven(weave, main, accent, random.between(0.2, 0.36));
    return [
      bodice(fit, cotton, dots`-0.8 -0.38, -0.56 0.12, 0 ${random.between(0.3, 0.6)}`),
      ...sleeves(fit, cotton, { legsFrom: 0.4, long: 0.3, wide: 1.7 }),
      ...skirt(fit, cotton, { to: 0.5, flare: 0.75 }),
      belt(fit, cloth(second, 0.2), WAIST, 0.2, 0.09),
      ...shoes(fit, { colour: second, gloss: 0.4 }, 0.2),
    ];
  },

  gown(fit, { main }) {
    const bright: Colour = [1, 1, 1];
    const leaves = woven("leaves", main, mix(main, bright, 0.6), 0.5);
    return [
      bodice(fit, woven("dots", main, bright, 0.07), dots`-1.6 0.5, -0.8 0.5, -0.36 0.4, 0 0.6`),
      ...bare(fit),
      ...skirt(fit, leaves, { to: 1, flare: 1.3, train: 1 }),
      belt(fit, pearl, WAIST, 0.14, 0.08),
      ...necklace(fit, pearl),
    ];
  },

  tee(fit, { main, second, accent }) {
    const { random } = fit;
    const isPrinted = random.chance(0.6);
    const cotton = random.chance(0.25) ? woven("stripes", main, accent, 0.3) : plain(main);
    const neck = mirroredLine(dots`-0.5 -0.53, -0.36 -0.3, 0 -0.14`);
    return [
      bodice(fit, cotton, dots`-0.7 -0.5, -0.42 -0.32, 0 -0.16`, {
        ease: 0.12,
        seat: second,
        over(pen) {
          pen.fillStyle = css(accent);
          if (isPrinted) disc(pen, 0, 1.05, 0.36);
        },
      }),
      trim(fit, neck, 0.1, cloth(scale(main, 0.85)), 0.06),
      ...below(fit, plain(main), plain(second), sneakers(fit), { wide: 1.65, long: 0.4 }),
    ];
  },

  knit(fit, { main, second, accent }) {
    const weave = fit.random.pick(["stripes", "dots", "medallions", "checks"] as const);
    const wool = woven(weave, main, mix(accent, main, 0.4), 0.3);
    return [
      bodice(fit, wool, highNeck, { ease: 0.17, seat: second }),
      belt(fit, cloth(main), -0.62, 0.42, 0.12),
      belt(fit, cloth(scale(main, 0.85)), 2.75, 0.3, 0.24),
      ...below(fit, wool, plain(second), leather, { wide: 1.45 }),
    ];
  },

  /** With a wide collar and a pleated skirt, as girls wear at some schools. */
  sailor(fit) {
    const navy = tone(0.32, 0.07, 262);
    const red = cloth(tone(0.52, 0.2, 25), 0.2);
    const edge = dots`-0.5 -0.55, -0.62 0, -0.4 0.55, 0 1`;
    return [
      bodice(fit, plain(white), dots`-0.6 -0.52, -0.36 0.25, 0 0.85`, { ease: 0.12 }),
      ...pair(fit, edge, 0.46, cloth(navy), 0.15),
      ...pair(fit, dots`-0.66 -0.5, -0.78 0, -0.54 0.6, -0.14 0.98`, 0.04, cloth(white), 0.2),
      ...pair(fit, dots`0 1, -0.14 1.3, -0.26 1.75`, 0.2, red, 0.19),
      ...buttons(fit, [[0, 1]], 0.15, red, 0.22),
      ...sleeves(fit, plain(white), { legsFrom: 0.35, long: 0.36, wide: 1.6 }),
      ...skirt(fit, plain(navy), { to: 0.4, flare: 0.7, folds: 24 }),
      belt(fit, cloth(navy), WAIST, 0.2, 0.09),
      ...shoes(fit, leather),
    ];
  },

  hoodie(fit, { main, second }) {
    const { body } = fit;
    const hood = mantle(14, 36, (around, v) => {
      const out = 0.1 + 0.2 * Math.sin(v * 2.6 + 0.3) * (0.8 - 0.2 * Math.cos(around));
      return body.trunk(body.skin(around, heightOn(body, 0.42 * v - 0.62), out));
    });
    return [
      bodice(fit, plain(main), highNeck, {
        ease: 0.2,
        seat: second,
        over(pen) {
          stroke(pen, scale(main, 0.5), 0.03)`-0.8 2.45, -0.55 1.45, 0.55 1.45, 0.8 2.45`;
        },
      }),
      form(hood, cloth(main)),
      ...pair(fit, dots`-0.16 -0.1, -0.2 0.3, -0.17 0.75`, 0.05, cloth(white), 0.22),
      ...below(fit, plain(main), plain(second), sneakers(fit), { wide: 1.5 }),
    ];
  },

  sport(fit, { main, second, accent }) {
    return [
      bodice(fit, plain(main), dots`-0.7 -0.46, -0.42 -0.26, 0 -0.08`, {
        ease: 0.1,
        seat: second,
        over(pen) {
          pen.strokeStyle = css(accent);
          pen.lineWidth = 0.14;
          for (const side of [-1, 1])
            pen.stroke(flow(dots`${side} 0, ${side * 0.75} 0.75, ${side * 0.72} 2.35`));
        },
      }),
      ...sleeves(fit, plain(main), { legsFrom: 0.5, long: 0.34, wide: 1.55 }),
      ...trousers(fit, plain(second), { long: 0.62 }),
      ...shoes(fit, leather),
    ];
  },

  /** What is left when someone tries other clothes on. */
  underwear: (fit, { skin }) => [bodice(fit, plain(skin), roundNeck, { ease: 0 }), ...bare(fit, 0)],

  /** Buttoned up to a broad collar, over a scarf. */
  coat(fit, { main, second }) {
    const isChecked = fit.random.chance(0.25);
    const wool = isChecked ? woven("checks", main, scale(main, 0.6), 0.5) : plain(main);
    const collar = cloth(lighter(main, 0.12), 0.1);
    const horn = { colour: scale(main, 0.35), gloss: 0.5 };
    return [
      bodice(fit, wool, highNeck, {
        ease: 0.24,
        over(pen) {
          stroke(pen, scale(main, 0.55), 0.03)`0.24 -0.2, 0.24 3`;
        },
      }),
      ...pair(fit, dots`-0.46 -0.6, -0.5 -0.2, -0.36 0.14, -0.04 0.36`, 0.3, collar, 0.25),
      belt(fit, cloth(second), -0.6, 0.44, 0.14),
      ...buttons(
        fit,
        dots`-0.16 0.75, 0.16 0.75, -0.16 1.25, 0.16 1.25, -0.16 1.75, 0.16 1.75`,
        0.07,
        horn,
        0.27,
      ),
      ...below(fit, wool, plain(scale(second, 0.5)), leather, { wide: 1.5 }),
      // Only women's are long and narrow at the waist.
      ...(fit.body.build.bust > 0
        ? [
            ...skirt(fit, wool, { to: 0.5, flare: 0.35, folds: 6 }),
            belt(fit, cloth(scale(main, 0.7)), WAIST, 0.24, 0.18),
          ]
        : skirt(fit, wool, { to: 0.12, flare: 0.05, folds: 4 })),
    ];
  },
} satisfies Record<string, Costume>;
