import { mix, scale, tone } from "../renderer/colour";
import type { Dot } from "../renderer/paint";
import { add, ball, between, dots, form, type Material, sheet } from "../renderer/sculpt";
import {
  bare,
  belt,
  bodice,
  buttons,
  type Costume,
  cloth,
  edged,
  gold,
  highNeck,
  lighter,
  necklace,
  pair,
  plain,
  sash,
  scarf,
  shoes,
  silver,
  skirt,
  sleeves,
  trim,
  trousers,
  white,
  woven,
} from "./tailor";

/** What was worn at court, in legends and in the tea houses of old towns. */
export const classical = {
  /** Crossed collar, wide sleeves, sash and a skirt to the floor. */
  hanfu(fit, { main, second, accent }, { shoulderY, waistY }) {
    const { random } = fit;
    const silk = woven(
      random.pick(["medallions", "flowers", "clouds", "leaves"]),
      main,
      mix(accent, main, 0.35),
      0.42,
    );
    const edge = edged(second, mix(accent, second, 0.2));
    const over: Dot[] = dots`-0.4 ${shoulderY - 0.56}, -0.44 ${shoulderY - 0.3}, -0.28 ${shoulderY + 0.25}, 0.06 ${shoulderY + 0.95}, 0.5 ${waistY - 0.75}`;
    const under: Dot[] = dots`0.4 ${shoulderY - 0.56}, 0.44 ${shoulderY - 0.3}, 0.3 ${shoulderY + 0.22}, 0.02 ${shoulderY + 0.72}`;
    return [
      bodice(
        fit,
        silk,
        dots`-0.5 ${shoulderY - 0.6}, -0.32 ${shoulderY + 0.05}, 0 ${shoulderY + 0.6}`,
        { ease: 0.1 },
      ),
      trim(fit, under, 0.26, edge, 0.1),
      trim(fit, over, 0.28, edge, 0.16),
      trim(
        fit,
        over.map(([x, y]): Dot => [x + 0.16, y - 0.05]),
        0.07,
        cloth(white),
        0.15,
      ),
      ...bare(fit),
      ...sleeves(fit, silk, { wide: 1.55, bell: 1 }),
      ...skirt(fit, plain(lighter(main)), {
        from: 0.9,
        to: 0.99,
        flare: 0.75,
        folds: 15,
        train: 0.5,
        hem: main,
      }),
      belt(fit, edge, waistY - 0.72, 0.62, 0.13),
      belt(fit, gold, waistY - 0.72, 0.07, 0.17),
      sash(fit, edge),
    ];
  },

  /** As in legends: lighter, with a scarf that floats. */
  fairy(fit, { main, second, accent }, { shoulderY, waistY }) {
    const silk = woven("flowers", lighter(main, 0.3), accent, 0.5);
    const edge = edged(second, accent);
    const collar: Dot[] = dots`-0.62 ${shoulderY - 0.34}, -0.52 ${shoulderY + 0.15}, -0.16 ${shoulderY + 0.68}, 0 ${shoulderY + 0.82}`;
    return [
      bodice(
        fit,
        silk,
        dots`-0.8 ${shoulderY - 0.4}, -0.5 ${shoulderY + 0.3}, 0 ${shoulderY + 0.72}`,
      ),
      ...pair(fit, collar, 0.2, edge, 0.11),
      ...bare(fit),
      ...sleeves(fit, plain(lighter(main, 0.55)), { wide: 1.4, bell: 0.9 }),
      ...skirt(fit, plain(lighter(main, 0.65)), {
        from: 1.1,
        to: 1,
        flare: 1,
        folds: 19,
        train: 1,
        hem: main,
      }),
      belt(fit, edge, waistY - 0.95, 0.4, 0.12),
      scarf(fit, { ...cloth(lighter(accent, 0.3)), soft: 0.6 }),
      ...necklace(fit, gold, 0.5),
    ];
  },

  qipao(fit, { main, accent }, { shoulderY }) {
    const { random } = fit;
    const silk = woven(random.pick(["flowers", "clouds", "leaves"]), main, accent, 0.4);
    const edge = cloth(accent, 0.3);
    return [
      bodice(fit, silk, highNeck(shoulderY), { ease: 0.02 }),
      belt(fit, cloth(main, 0.2), shoulderY - 0.68, 0.34, 0.05),
      belt(fit, edge, shoulderY - 0.86, 0.04, 0.07),
      trim(
        fit,
        dots`0 ${shoulderY - 0.45}, 0.2 ${shoulderY - 0.12}, 0.58 ${shoulderY + 0.16}, 0.82 ${shoulderY + 0.55}`,
        0.06,
        edge,
        0.06,
      ),
      ...buttons(fit, dots`0.04 ${shoulderY - 0.42}, 0.4 ${shoulderY + 0.03}`, 0.065, gold, 0.08),
      ...bare(fit, "knees"),
      ...sleeves(fit, silk, { long: 0.22, wide: 1.34 }),
      ...skirt(fit, silk, { to: 0.78, flare: 0.08, folds: 3, gloss: 0.1 }),
      ...shoes(fit, { colour: scale(main, 0.35), gloss: 0.6 }, 0.22),
    ];
  },

  /** Bright embroidery and silver, as worn at a festival in the hills. */
  festival(fit, { main, second, accent }, { shoulderY, waistY }) {
    const bright = edged(accent, second);
    return [
      bodice(fit, woven("medallions", main, accent, 0.36), highNeck(shoulderY), { ease: 0.08 }),
      ...pair(
        fit,
        dots`-0.3 ${shoulderY - 0.5}, -0.7 ${shoulderY + 0.1}, -0.5 ${waistY - 0.8}, 0 ${waistY - 0.5}`,
        0.28,
        bright,
        0.1,
      ),
      belt(fit, silver, shoulderY - 0.62, 0.14, 0.14),
      ...[0.45, 0.72, 1].flatMap((low) => necklace(fit, silver, low, 1.25)),
      ...bare(fit),
      ...sleeves(fit, woven("stripes", main, accent, 0.3), { wide: 1.5, long: 0.92 }),
      ...skirt(fit, woven("stripes", second, accent, 0.45), {
        from: 0.1,
        to: 0.85,
        flare: 0.9,
        folds: 26,
        hem: main,
      }),
      belt(fit, bright, waistY, 0.4, 0.13),
      ...shoes(fit, cloth(accent)),
    ];
  },

  armour(fit, { main, second }, { shoulderY, waistY }) {
    const { body } = fit;
    const metal: Material = {
      colour: mix(main, [0.42, 0.43, 0.47], 0.8),
      gloss: 0.85,
      mirror: 0.25,
    };
    const plate = sheet(24, 30, (u, v) => {
      const around = (u * 2 - 1) * 1.35,
        y = shoulderY + 0.1 + (waistY - shoulderY - 0.6) * v;
      return body.trunk(
        body.skin(
          around,
          y,
          0.12 + 0.05 * Math.abs(Math.sin(v * Math.PI * 4)) + 0.05 * Math.cos(around * 3),
        ),
      );
    });
    const shoulders = body.arms.flatMap(([shoulder, elbow], side) =>
      [0, 0.18, 0.36].map((at, row) =>
        form(
          ball(add(between(shoulder, elbow, at), [side ? 0.05 : -0.05, 0.02, 0.02]), [
            0.42 - at * 0.25,
            0.22,
            0.42 - at * 0.1,
          ]),
          row === 1 ? metal : gold,
        ),
      ),
    );
    return [
      bodice(fit, woven("medallions", second, scale(second, 0.4), 0.2), highNeck(shoulderY), {
        ease: 0.08,
      }),
      form(plate, metal),
      ...pair(
        fit,
        dots`-0.75 ${shoulderY + 0.05}, -0.35 ${shoulderY + 0.3}, 0 ${shoulderY + 0.35}`,
        0.1,
        gold,
        0.24,
      ),
      ...buttons(fit, [[0, shoulderY + 0.95]], 0.2, gold, 0.2),
      ...buttons(
        fit,
        [[0, shoulderY + 0.95]],
        0.1,
        { colour: tone(0.5, 0.2, 25), gloss: 0.9 },
        0.3,
      ),
      ...shoulders,
      ...bare(fit),
      ...sleeves(fit, plain(second), { wide: 1.3, long: 0.9 }),
      belt(fit, gold, waistY - 0.1, 0.26, 0.13),
      ...skirt(fit, woven("medallions", second, metal.colour, 0.3), {
        to: 0.55,
        flare: 0.5,
        folds: 10,
      }),
      ...trousers(fit, plain(scale(second, 0.5)), { wide: 1.1 }),
      ...shoes(fit, { colour: scale(main, 0.3), gloss: 0.4 }),
    ];
  },
} satisfies Record<string, Costume>;
