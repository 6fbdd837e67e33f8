import { hex, mix, scale } from "../renderer/colour";
import { type Dot, flow } from "../renderer/paint";
import {
  ball,
  dots,
  form,
  furry,
  type Material,
  type Part,
  sheet,
  smooth,
  tube,
  type Vec,
} from "../renderer/sculpt";
import {
  bare,
  belt,
  bodice,
  buttons,
  type Costume,
  cloth,
  coral,
  edged,
  type Fitting,
  gold,
  lighter,
  necklace,
  pair,
  sash,
  shoes,
  silver,
  skirt,
  sleeves,
  trim,
  turquoise,
  white,
  woven,
} from "./tailor";

/** A roll of fur that lies around the neck. */
function furCollar({ body }: Fitting, colour: Material["colour"], thick: number): Part {
  const { shoulderY } = body.build;
  const line = Array.from({ length: 25 }, (_, step): Vec => {
    const around = (step / 24) * Math.PI * 2 + Math.PI;
    return body.trunk(
      body.skin(around, shoulderY - 0.32 + 0.34 * Math.max(0, Math.cos(around)) ** 3, thick * 0.6),
    );
  });
  const roll = tube(line, () => thick, { rows: 90, sides: 22, front: [0, -1, 0] });
  return form(furry(roll, thick * 0.7, 11), { colour, fuzz: 0.9, soft: 0.4 });
}

/** What is worn in the hills, on the plains and at the edge of the desert. */
export const regional = {
  /** A heavy robe that crosses over, with a broad border and a sash. */
  robe(fit, { main, second, accent }, { shoulderY, waistY }) {
    const brocade = woven("medallions", main, mix(accent, main, 0.4), 0.5);
    const bright = edged(second, accent);
    const over: Dot[] = dots`-0.42 ${shoulderY - 0.55}, -0.4 ${shoulderY - 0.1}, 0 ${shoulderY + 0.55}, 0.62 ${waistY - 0.9}`;
    return [
      bodice(
        fit,
        brocade,
        dots`-0.5 ${shoulderY - 0.6}, -0.3 ${shoulderY - 0.35}, 0 ${shoulderY - 0.2}`,
        { ease: 0.14 },
      ),
      belt(fit, cloth(white), shoulderY - 0.6, 0.3, 0.08),
      trim(fit, over, 0.5, bright, 0.2),
      trim(
        fit,
        over.map(([x, y]): Dot => [x + 0.3, y - 0.06]),
        0.12,
        cloth(hex("#8a5530")),
        0.24,
      ),
      ...necklace(fit, coral, 0.5, 1.5),
      ...necklace(fit, turquoise, 0.85, 1.3),
      ...bare(fit),
      ...sleeves(fit, brocade, { wide: 1.7, long: 0.98 }),
      ...skirt(fit, brocade, { to: 0.88, flare: 0.4, folds: 9, hem: second }),
      belt(fit, cloth(second, 0.2), waistY - 0.1, 0.62, 0.2),
      belt(fit, silver, waistY - 0.1, 0.1, 0.26),
      sash(fit, cloth(accent, 0.2)),
      ...shoes(fit, { colour: scale(main, 0.3), gloss: 0.4 }),
    ];
  },

  /** Light and narrow, for a warm country by a river. */
  sarong(fit, { main, accent }, { shoulderY, waistY }) {
    const silk = woven("flowers", lighter(main, 0.3), accent, 0.26);
    const edge = edged(accent, white);
    return [
      bodice(
        fit,
        silk,
        dots`-1.1 ${shoulderY - 0.2}, -0.75 ${shoulderY + 0.2}, 0 ${shoulderY + 0.42}`,
        { ease: 0.03 },
      ),
      ...pair(
        fit,
        dots`-0.95 ${shoulderY - 0.1}, -0.55 ${shoulderY + 0.28}, 0 ${shoulderY + 0.44}`,
        0.13,
        edge,
        0.07,
      ),
      ...bare(fit),
      ...sleeves(fit, silk, { long: 0.34, wide: 1.3 }),
      ...skirt(fit, woven("medallions", main, accent, 0.5), {
        to: 0.98,
        flare: 0.1,
        folds: 4,
        hem: accent,
      }),
      belt(fit, silver, waistY, 0.24, 0.11),
      ...necklace(fit, gold, 0.45),
      ...shoes(fit, { colour: accent, gloss: 0.4 }),
    ];
  },

  /** An embroidered waistcoat over a bright dress. */
  waistcoat(fit, { main, second, accent }, { shoulderY, waistY }) {
    const bright = woven("leaves", main, accent, 0.34);
    const dark = mix(second, scale(second, 0.35), 0.7);
    const front: Dot[] = dots`-0.62 ${shoulderY - 0.3}, -0.66 ${shoulderY + 0.5}, -0.5 ${waistY - 0.5}, -0.46 ${waistY + 0.4}`;
    return [
      bodice(
        fit,
        woven("flowers", dark, accent, 0.4),
        dots`-0.6 ${shoulderY - 0.6}, -0.46 ${shoulderY}, -0.3 ${waistY - 0.8}, 0 ${waistY + 1}`,
        {
          ease: 0.1,
          under(pen) {
            pen.fillStyle = "#f4efe6";
            pen.fill(
              flow(
                dots`-0.8 ${shoulderY - 0.62}, 0 ${shoulderY - 0.4}, 0.8 ${shoulderY - 0.62}, 0.8 ${waistY + 1.6}, -0.8 ${waistY + 1.6}`,
                true,
              ),
            );
          },
        },
      ),
      belt(fit, cloth(white), shoulderY - 0.62, 0.3, 0.07),
      ...pair(fit, front, 0.16, edged(accent, white), 0.17),
      ...buttons(
        fit,
        dots`0 ${shoulderY + 0.1}, 0 ${shoulderY + 0.6}, 0 ${shoulderY + 1.1}`,
        0.06,
        gold,
      ),
      ...necklace(fit, coral, 0.6, 1.1),
      ...bare(fit),
      ...sleeves(fit, bright, { wide: 1.6, long: 0.94 }),
      ...skirt(fit, bright, { to: 0.86, flare: 1, folds: 18, hem: accent }),
      belt(fit, edged(accent, second), waistY, 0.26, 0.14),
      ...shoes(fit, { colour: dark, gloss: 0.5 }),
    ];
  },

  /** For snow: a wide cloak with a collar of white fur. */
  cloak(fit, { main, accent }, { shoulderY, waistY, soleY }) {
    const { body } = fit;
    const bottom = fit.shows === "whole" ? soleY - 0.6 : waistY + 1.6;
    const hanging = sheet(
      34,
      60,
      (u, v) => {
        const around = 0.2 + u * (Math.PI * 2 - 0.4);
        const y = shoulderY - 0.25 + (bottom - shoulderY + 0.25) * v;
        const fold = 0.09 * Math.sin(around * 9) * smooth(0.15, 0.7, v);
        const wide = 0.16 + 0.62 * smooth(0, 0.3, v) + 0.2 * v * (bottom / waistY);
        const [x, high, z] = body.trunk(body.skin(around, Math.min(y, waistY), wide + fold));
        return [x, high + Math.max(0, y - waistY), z];
      },
      (_, u, v) => [u, v],
    );
    const inner = woven("clouds", lighter(main, 0.6), accent, 0.4);
    return [
      bodice(fit, inner, dots`-0.5 ${shoulderY - 0.6}, -0.3 ${shoulderY}, 0 ${shoulderY + 0.4}`, {
        ease: 0.05,
      }),
      ...bare(fit),
      ...skirt(fit, inner, { to: 0.98, flare: 0.4, folds: 12 }),
      belt(fit, edged(accent, main), waistY - 0.5, 0.4, 0.1),
      { open: true, sheet: hanging, material: { ...cloth(main), soft: 0.3 } },
      furCollar(fit, white, 0.26),
      ...[-1, 1].map((side) =>
        form(
          tube(
            [
              body.trunk(body.front(side * 0.1, shoulderY + 0.22, 0.4)),
              body.trunk(body.front(side * 0.16, shoulderY + 0.8, 0.42)),
              body.trunk(body.front(side * 0.2, shoulderY + 1.4, 0.4)),
            ],
            () => 0.035,
          ),
          gold,
        ),
      ),
      form(ball(body.trunk(body.front(0, shoulderY + 0.2, 0.44)), [0.1, 0.1, 0.08]), gold),
    ];
  },
} satisfies Record<string, Costume>;
