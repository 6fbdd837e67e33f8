import { type Colour, css, lumaOf, mix, scale, tone } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { boxes, disc, flow, mirroredLine, stroke } from "../renderer/paint";
import { form, type Material, mantle, type Part } from "../renderer/sculpt";
import { cloth, type Fabric, gold, leather, plain, woven } from "./fabric";
import { type Costume, type Fitting, heightOn, highNeck, roundNeck, WAIST } from "./fitting";
import { bare, bodice, shoes, skirt, sleeves, trousers } from "./tailor";
import { belt, buttons, lighter, necklace, pair, pearl, trim, white } from "./trimmings";

/** Of canvas, in a dark shade of what is worn above them. */
const sneakers = ({ colours: { second } }: Fitting) =>
  cloth(mix(scale(second, 0.25), leather.colour, 0.3));

/** Long sleeves, trousers and shoes, as they go with most things. */
const below = (
  fit: Fitting,
  arms: Fabric,
  legs: Fabric,
  feet: Material,
  { wide = 1.32, long = 0.97 } = {},
): Part[] => [
  ...sleeves(fit, arms, { wide, long }),
  ...trousers(fit, legs, { wide: 0.36 + 0.6 * wide }),
  ...shoes(fit, feet),
];

/** Closed from the height `low`, with lapels; `under` is what is worn under it, and how deep that is cut. */
const jacket = (
  fit: Fitting,
  fabric: Fabric,
  low: number,
  under: readonly [Colour, number],
  ease = 0.13,
) => {
  const lapel = dots`-0.38 -0.52, -0.54 -0.05, -0.43 0.62, -0.1 ${low - 0.05}`;
  const facing = cloth(lighter(fabric.base, 0.06), 0.06);
  return [
    bodice(fit, fabric, dots`-0.46 -0.55, -0.45 0.4, 0 ${low}`, { ease, under }),
    ...pair(fit, lapel, 0.3 + ease * 0.7, facing, ease + 0.05),
  ];
};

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
  shirt(fit, { main, second }) {
    return [
      bodice(fit, plain(main), dots`-0.5 -0.6, -0.24 -0.4, 0 -0.2`, {
        ease: 0.13,
        seat: second,
        over(pen) {
          stroke(pen, scale(main, 0.65), 0.02)`-0.07 -0.2, -0.07 3`;
          pen.strokeRect(0.3, 0.7, 0.42, 0.45);
        },
      }),
      ...pair(fit, dots`-0.4 -0.6, -0.34 -0.36, -0.1 -0.1`, 0.26, cloth(lighter(main, 0.3)), 0.13),
      ...buttons(fit, dots`0 0, 0 0.5, 0 1, 0 1.5`, 0.04, { colour: scale(main, 0.8), gloss: 0.5 }),
      ...below(fit, plain(main), plain(second), sneakers(fit)),
    ];
  },

  dress(fit, { main, second, accent }) {
    const { random } = fit;
    const weave = random.pick(["flowers", "dots", "leaves", "checks"] as const);
    const cotton = woven(weave, main, accent, random.between(0.2, 0.36));
    const neck = random.pick([
      dots`-0.95 -0.34, -0.7 0.12, 0 0.36`,
      dots`-0.7 -0.4, -0.42 0.14, 0 0.7`,
    ]);
    return [
      bodice(fit, cotton, neck),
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
      bodice(fit, cotton, dots`-0.7 -0.46, -0.42 -0.26, 0 -0.08`, {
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

  /** Over a plain shirt, for whoever cooks or makes something. */
  apron(fit, { main, second, accent }) {
    // Of a pale one over a pale shirt nothing would be seen.
    const isAlike = Math.abs(lumaOf(accent) - lumaOf(main)) < 0.2;
    const shirt = !isAlike ? accent : lumaOf(main) > 0.4 ? second : white;
    return [
      bodice(fit, plain(shirt), dots`-0.7 -0.46, -0.42 -0.26, 0 -0.08`, {
        ease: 0.04,
        seat: second,
        over(pen) {
          boxes(pen, main)`-0.56 0.62 1.12 2, -0.56 -1 0.12 1.7, 0.44 -1 0.12 1.7`;
        },
      }),
      ...below(fit, plain(shirt), plain(second), sneakers(fit), { wide: 1.45, long: 0.6 }),
      ...skirt(fit, plain(main), { to: 0.42, flare: 0.15, folds: 4 }),
      belt(fit, cloth(scale(main, 0.8)), WAIST, 0.14, 0.12),
    ];
  },

  /** Open over a shirt, with two pockets. */
  cardigan(fit, { main, second }) {
    const edge = cloth(scale(main, 0.7));
    const opening = dots`-0.46 -0.55, -0.5 0, -0.36 0.62, 0 1.25`;
    return [
      bodice(fit, plain(main), opening, {
        ease: 0.18,
        seat: second,
        under: [lighter(second, 0.7), -1],
        over(pen) {
          stroke(pen, scale(main, 0.6), 0.03)`0 1.2, 0 3`;
          boxes(pen, scale(main, 0.8))`-0.95 1.75 0.6 0.07, 0.35 1.75 0.6 0.07`;
        },
      }),
      ...pair(fit, dots`-0.32 -0.64, -0.24 -0.4, -0.07 -0.2`, 0.2, cloth(white), 0.13),
      ...pair(fit, opening, 0.12, edge, 0.22),
      ...buttons(fit, dots`0.06 1.4, 0.06 1.85`, 0.06, { colour: scale(main, 0.4), gloss: 0.5 }),
      ...below(fit, plain(main), plain(second), leather, { wide: 1.5 }),
    ];
  },

  /** Quilted for the winter, with a stand-up collar; women's have flowers. */
  padded(fit, { main, second, accent }) {
    const isHers = fit.body.build.bust > 0;
    const cotton = isHers ? woven("flowers", main, accent, 0.45) : plain(main);
    return [
      bodice(fit, cotton, highNeck, {
        ease: 0.3,
        seat: main,
        over(pen) {
          for (const y of [0.1, 0.6, 1.1, 1.6, 2.1])
            stroke(pen, scale(main, 0.6), 0.035)`-4 ${y}, 4 ${y}`;
          stroke(pen, scale(main, 0.45), 0.04)`0 -0.4, 0 3`;
        },
      }),
      belt(fit, cloth(scale(main, 0.8)), -0.58, 0.4, 0.18),
      ...buttons(fit, dots`0 0.1, 0 0.6, 0 1.1, 0 1.6`, 0.07, cloth(scale(main, 0.4)), 0.34),
      ...below(fit, cotton, plain(second), leather, { wide: 1.85 }),
      ...skirt(fit, cotton, { to: 0.08, flare: 0.08, folds: 4 }),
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

  /** Of soldiers and the police: dark, with a belt and bright buttons. */
  uniform(fit, { main }) {
    const dark = scale(main, 0.28),
      wool = plain(dark);
    return [
      bodice(fit, wool, dots`-0.5 -0.6, -0.24 -0.4, 0 -0.2`, {
        ease: 0.16,
        over(pen) {
          stroke(pen, scale(dark, 0.4), 0.03)`-0.07 -0.2, -0.07 3`;
          for (const x of [-0.75, 0.33]) pen.strokeRect(x, 0.62, 0.42, 0.45);
        },
      }),
      ...pair(fit, dots`-0.4 -0.6, -0.34 -0.36, -0.1 -0.1`, 0.26, cloth(lighter(dark, 0.08)), 0.16),
      ...buttons(fit, dots`0 0, 0 0.45, 0 0.9, 0 1.35`, 0.055, gold, 0.18),
      belt(fit, leather, WAIST, 0.2, 0.18),
      ...buttons(fit, [[0, WAIST]], 0.1, gold, 0.22),
      ...below(fit, wool, wool, leather),
    ];
  },

  /** Thick and dark, with bright stripes: for whoever puts out fires. */
  turnout(fit) {
    const canvas = tone(0.33, 0.05, 262),
      bright = tone(0.9, 0.18, 110);
    const stripe = { colour: bright, glow: 0.25 };
    return [
      bodice(fit, plain(canvas), highNeck, {
        ease: 0.26,
        seat: canvas,
        over(pen) {
          boxes(pen, bright)`-6 0.85 12 0.34`;
          boxes(pen, white)`-6 0.95 12 0.14`;
          stroke(pen, scale(canvas, 0.5), 0.04)`0 -0.4, 0 3`;
        },
      }),
      belt(fit, cloth(canvas), -0.52, 0.44, 0.18),
      ...below(fit, plain(canvas), plain(canvas), leather, { wide: 1.75 }),
      ...skirt(fit, plain(canvas), { to: 0.1, flare: 0.1, folds: 4 }),
      belt(fit, stripe, WAIST + 0.1, 0.26, 0.3),
    ];
  },

  /** For a walk outside a spaceship. */
  spacesuit(fit, { accent }) {
    const suit = mix(white, [0.6, 0.64, 0.7], 0.15);
    const grey = cloth([0.35, 0.37, 0.42], 0.4);
    const lamps = [accent, tone(0.7, 0.17, 145), tone(0.62, 0.2, 28)];
    return [
      bodice(fit, plain(suit), highNeck, {
        ease: 0.34,
        over(pen) {
          boxes(pen, scale(suit, 0.55))`-0.62 0.62 1.24 0.86`;
          boxes(pen, accent)`-6 1.85 12 0.09`;
        },
      }),
      belt(fit, grey, -0.42, 0.3, 0.36),
      belt(fit, grey, 2.1, 0.24, 0.36),
      ...lamps.flatMap((colour, index) =>
        buttons(fit, [[(index - 1) * 0.36, 0.85]], 0.1, { colour, glow: 0.5 }, 0.4),
      ),
      ...below(fit, plain(suit), plain(suit), grey, { wide: 1.9 }),
    ];
  },

  /** A white coat with a stethoscope. */
  doctor(fit, { second }) {
    const linen = plain(white);
    return [
      ...jacket(fit, linen, 1.2, [second, 0.1], 0.17),
      ...pair(fit, dots`-0.42 -0.45, -0.5 0.3, -0.34 1.2`, 0.06, leather, 0.27),
      ...buttons(fit, [[-0.34, 1.25]], 0.1, { colour: [0.6, 0.62, 0.65], gloss: 0.9 }, 0.3),
      ...below(fit, linen, plain(second), sneakers(fit), { wide: 1.5 }),
      ...skirt(fit, linen, { to: 0.42, flare: 0.25, folds: 5 }),
    ];
  },
} satisfies Record<string, Costume>;
