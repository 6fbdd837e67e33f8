import { hex, mix, scale, tone } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { boxes, stroke } from "../renderer/paint";
import { below, bibbed, buttoned, jacket, sneakers } from "./cuts";
import { cloth, gold, leather, plain } from "./fabric";
import { type Costume, highNeck, WAIST } from "./fitting";
import { modern } from "./modern";
import { bodice, shoes, skirt, trousers } from "./tailor";
import { belt, buttons, furCollar, pair, white } from "./trimmings";

/** What tells at work who someone is. */
export const trades = {
  /** For whoever cooks or makes something. */
  apron: (fit, { main, second }) => [
    ...bibbed(fit),
    ...trousers(fit, plain(second)),
    ...shoes(fit, sneakers(fit)),
    ...skirt(fit, plain(main), { to: 0.42, flare: 0.15, folds: 4 }),
  ],

  /** Of soldiers and the police: dark, with a belt and bright buttons. */
  uniform(fit, { main }) {
    const dark = scale(main, 0.28);
    return [
      ...buttoned(fit, dark, gold, dots`-0.75 0.62, 0.33 0.62`),
      belt(fit, leather, WAIST, 0.2, 0.18),
      ...buttons(fit, [[0, WAIST]], 0.1, gold, 0.22),
      ...below(fit, plain(dark), plain(dark), leather),
    ];
  },

  /** For the hardest winters, with a collar of brown fur. */
  greatcoat: (fit, colours) => [
    ...modern.coat(fit, { ...colours, main: hex("#59603c") }),
    furCollar(fit, hex("#4a3021")),
  ],

  /** Plain, with four pockets, as worn by elder men on great days. */
  tunic(fit, { main }) {
    const wool = plain(main);
    const knobs = { colour: scale(main, 0.5), gloss: 0.5 };
    return [
      ...buttoned(fit, main, knobs, dots`-0.75 0.5, 0.33 0.5, -0.8 1.55, 0.38 1.55`),
      ...below(fit, wool, wool, leather),
      ...skirt(fit, wool, { to: 0.06, flare: 0.05, folds: 4 }),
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
      ...buttons(fit, dots`-0.36 0.85, 0 0.85, 0.36 0.85`, 0.1, { colour: accent, glow: 0.5 }, 0.4),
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
