import { type Colour, lumaOf, mix, scale } from "../renderer/colour";
import { dots } from "../renderer/curves";
import { boxes, type Dot, stroke } from "../renderer/paint";
import type { Material, Part } from "../renderer/sculpt";
import { cloth, type Fabric, leather, plain } from "./fabric";
import { type Fitting, highNeck, WAIST } from "./fitting";
import { bodice, shoes, skirt, sleeves, trousers } from "./tailor";
import { belt, buttons, lighter, pair, white } from "./trimmings";

/** Of canvas, in a dark shade of what is worn above them. */
export const sneakers = ({ colours: { second } }: Fitting) =>
  cloth(mix(scale(second, 0.25), leather.colour, 0.3));

/** Long sleeves, trousers and shoes, as they go with most things. */
export const below = (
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
export const jacket = (
  fit: Fitting,
  fabric: Fabric,
  low: number,
  under: readonly [Colour, number],
  ease = 0.13,
  seat = fabric.base,
) => {
  const lapel = dots`-0.38 -0.52, -0.54 -0.05, -0.43 0.62, -0.1 ${low - 0.05}`;
  const facing = cloth(lighter(fabric.base, 0.06), 0.06);
  return [
    bodice(fit, fabric, dots`-0.46 -0.55, -0.45 0.4, 0 ${low}`, { ease, under, seat }),
    ...pair(fit, lapel, 0.3 + ease * 0.7, facing, ease + 0.05),
  ];
};

/** Buttoned up to a turned-down collar, with a pocket at each place. */
export const buttoned = (
  fit: Fitting,
  main: Colour,
  knobs: Material,
  pockets: readonly Dot[],
  { ease = 0.16, seat = main } = {},
): Part[] => [
  bodice(fit, plain(main), dots`-0.5 -0.6, -0.24 -0.4, 0 -0.2`, {
    ease,
    seat,
    over(pen) {
      stroke(pen, scale(main, 0.6), 0.025)`-0.07 -0.2, -0.07 3`;
      for (const [x, y] of pockets) pen.strokeRect(x, y, 0.42, 0.45);
    },
  }),
  ...pair(fit, dots`-0.4 -0.6, -0.34 -0.36, -0.1 -0.1`, 0.26, cloth(lighter(main, 0.2)), ease),
  ...buttons(fit, dots`0 0, 0 0.5, 0 1, 0 1.5`, 0.05, knobs, ease + 0.02),
];

/** Open over a shirt. */
export const opened = (fit: Fitting, arms: Colour): Part[] => {
  const { main, second } = fit.colours;
  return [
    ...jacket(fit, plain(main), 1.25, [lighter(second, 0.7), -1], 0.18, second),
    ...pair(fit, dots`-0.32 -0.64, -0.24 -0.4, -0.07 -0.2`, 0.2, cloth(white), 0.13),
    ...buttons(fit, dots`0.06 1.4, 0.06 1.85`, 0.06, { colour: scale(main, 0.4), gloss: 0.5 }),
    ...below(fit, plain(arms), plain(second), leather, { wide: 1.5 }),
  ];
};

/** Filled for the winter, with a stand-up collar. */
export const quilted = (fit: Fitting, fabric: Fabric, gloss = 0): Part[] => {
  const { main, second } = fit.colours;
  const padding = { ...cloth(main, gloss), soft: 0.4 };
  return [
    bodice(fit, fabric, highNeck, { ease: 0.26, seat: main }),
    ...(gloss > 0 ? [0, 0.45, 0.9, 1.35, 1.8, 2.25] : []).map((y) =>
      belt(fit, padding, y, 0.43, 0.3),
    ),
    belt(fit, cloth(scale(main, 0.8)), -0.58, 0.4, 0.18),
    ...buttons(fit, dots`0 0.1, 0 0.6, 0 1.1, 0 1.6`, 0.07, cloth(scale(main, 0.4)), 0.34),
    ...below(fit, fabric, plain(second), leather, { wide: 1.85 }),
    ...skirt(fit, fabric, { to: 0.08, flare: 0.08, folds: 4 }),
  ];
};

/** With a bib that hangs from two straps, over a plain shirt. */
export const bibbed = (fit: Fitting): Part[] => {
  const { main, second, accent } = fit.colours;
  // Of a pale one over a pale shirt nothing would be seen.
  const isAlike = Math.abs(lumaOf(accent) - lumaOf(main)) < 0.2;
  const shirt = !isAlike ? accent : lumaOf(main) > 0.4 ? second : white;
  return [
    bodice(fit, plain(shirt), dots`-0.7 -0.46, -0.42 -0.26, 0 -0.08`, {
      ease: 0.08,
      seat: main,
      over(pen) {
        boxes(pen, main)`-0.56 0.62 1.12 2, -0.56 -1 0.14 1.7, 0.42 -1 0.14 1.7, -6 ${WAIST} 12 3`;
      },
    }),
    ...sleeves(fit, plain(shirt), { wide: 1.45, long: 0.6 }),
    belt(fit, cloth(scale(main, 0.8)), WAIST, 0.14, 0.12),
  ];
};
