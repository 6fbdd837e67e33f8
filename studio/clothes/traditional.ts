import { mix, scale, tone } from "../renderer/colour";
import { dots, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { ball, form, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { add, between } from "../renderer/space";
import { cloth, coral, edged, gold, plain, silver, turquoise, woven } from "./fabric";
import { type Costume, type Fitting, highNeck, roundNeck, WAIST } from "./fitting";
import { bare, bodice, shoes, skirt, sleeves, trousers } from "./tailor";
import {
  belt,
  buttons,
  furCollar,
  lighter,
  necklace,
  pair,
  sash,
  scarf,
  trim,
  white,
} from "./trimmings";

/** Hangs from the shoulders to the feet, open in front from there on. */
function cape({ body, shows }: Fitting, material: Material, open = 0.2): Part {
  const { shoulderY, waistY, soleY } = body.build;
  const top = shoulderY - 0.25,
    bottom = shows === "whole" ? soleY - 0.6 : waistY + 1.6;
  const hanging = sheet(34, 60, (u, v) => {
    const around = open + u * (Math.PI - open) * 2,
      y = top + (bottom - top) * v;
    const fold = 0.09 * Math.sin(around * 9) * smooth(0.15, 0.7, v);
    const wide = 0.16 + 0.62 * smooth(0, 0.3, v) + 0.2 * v * (bottom / waistY);
    const [x, high, z] = body.trunk(body.skin(around, Math.min(y, waistY), wide + fold));
    return [x, high + Math.max(0, y - waistY), z];
  });
  return { open: true, sheet: hanging, material };
}

/** What was worn at court and in legends, and is worn at the feasts of the hills and plains. */
export const traditional = {
  /** Crossed collar, wide sleeves, sash and a skirt to the floor. */
  hanfu(fit, { main, second, accent }) {
    const weave = fit.random.pick(["medallions", "flowers", "leaves"] as const);
    const silk = woven(weave, main, mix(accent, main, 0.35), 0.42),
      pale = plain(lighter(main));
    const edge = edged(second, mix(accent, second, 0.2));
    const over = dots`-0.4 -0.56, -0.44 -0.3, -0.26 0.12, 0.1 0.55, 0.5 0.95`;
    const lining = over.map(([x, y]): Dot => [x + 0.16, y - 0.05]);
    return [
      bodice(fit, silk, dots`-0.5 -0.6, -0.32 0, 0 0.45`, { ease: 0.1 }),
      trim(fit, dots`0.4 -0.56, 0.44 -0.3, 0.26 0.12, -0.02 0.48`, 0.26, edge, 0.1),
      trim(fit, over, 0.28, edge, 0.16),
      trim(fit, lining, 0.07, cloth(white), 0.15),
      ...sleeves(fit, silk, { wide: 1.55, bell: 1 }),
      ...skirt(fit, pale, { from: 0.2, to: 0.99, flare: 0.5, train: 0.5, hem: main }),
      belt(fit, edge, WAIST, 0.5, 0.2),
      belt(fit, gold, WAIST, 0.07, 0.24),
      sash(fit, edge),
    ];
  },

  /** As in legends: lighter, with a scarf that floats. */
  fairy(fit, { main, second, accent }) {
    const silk = woven("flowers", lighter(main, 0.3), accent, 0.5),
      pale = plain(lighter(main, 0.65));
    const edge = edged(second, accent);
    return [
      bodice(fit, silk, dots`-0.8 -0.4, -0.5 0.3, 0 0.72`),
      ...pair(fit, dots`-0.62 -0.34, -0.52 0.15, -0.16 0.68, 0 0.82`, 0.2, edge, 0.11),
      ...sleeves(fit, plain(lighter(main, 0.55)), { wide: 1.4, bell: 0.9 }),
      ...skirt(fit, pale, { from: 1.1, to: 1, flare: 1, train: 1, hem: main }),
      belt(fit, edge, 0.8, 0.4, 0.12),
      scarf(fit, { ...cloth(lighter(accent, 0.3)), soft: 0.6 }),
      ...necklace(fit, gold, 0.5),
    ];
  },

  qipao(fit, { main, accent }) {
    const weave = fit.random.pick(["flowers", "medallions", "leaves"] as const);
    const silk = woven(weave, main, accent, 0.4);
    const edge = cloth(accent, 0.3);
    return [
      bodice(fit, silk, highNeck, { ease: 0.02 }),
      belt(fit, cloth(main, 0.2), -0.68, 0.34, 0.05),
      belt(fit, edge, -0.86, 0.04, 0.07),
      trim(fit, dots`0 -0.45, 0.2 -0.12, 0.58 0.16, 0.82 0.55`, 0.06, edge, 0.06),
      ...buttons(fit, dots`0.04 -0.42, 0.4 0.03`, 0.065, gold, 0.08),
      ...sleeves(fit, silk, { legsFrom: 0.4, long: 0.22, wide: 1.34 }),
      ...skirt(fit, silk, { to: 0.78, flare: 0.08, folds: 3, gloss: 0.1 }),
      ...shoes(fit, { colour: scale(main, 0.35), gloss: 0.6 }, 0.22),
    ];
  },

  /** Bright embroidery and silver, as worn at a festival in the hills. */
  festival(fit, { main, second, accent }) {
    const bright = edged(accent, second),
      striped = woven("stripes", second, accent, 0.45);
    return [
      bodice(fit, woven("medallions", main, accent, 0.36), highNeck, { ease: 0.08 }),
      ...pair(fit, dots`-0.3 -0.5, -0.7 0.1, -0.5 0.95, 0 1.25`, 0.28, bright, 0.1),
      belt(fit, silver, -0.62, 0.14, 0.14),
      ...[0.45, 0.72, 1].flatMap((low) => necklace(fit, silver, low, 1.25)),
      ...sleeves(fit, woven("stripes", main, accent, 0.3), { wide: 1.5, long: 0.92 }),
      ...skirt(fit, striped, { to: 0.85, flare: 0.9, folds: 26, hem: main }),
      belt(fit, bright, WAIST, 0.4, 0.13),
      ...shoes(fit, cloth(accent)),
    ];
  },

  /** Scales from the neck to the knees, plates on the chest, the shoulders and the arms, and a red cape. */
  armour(fit, { main, second }) {
    const steel = mix(main, [0.42, 0.43, 0.47], 0.8);
    const metal: Material = { colour: steel, gloss: 0.85, mirror: 0.25 };
    const ruby: Material = { colour: tone(0.5, 0.2, 25), gloss: 0.9 };
    const mail = woven("scales", scale(steel, 0.25), steel, 0.26);
    const shine = (part: Part): Part => ({
      ...part,
      material: { ...part.material, fuzz: 0, gloss: 0.7, mirror: 0.1 },
    });
    const arms = fit.body.arms.flatMap(([shoulder, elbow, wrist]) => [
      form(ball(add(shoulder, [0, 0.02, 0.02]), [0.56, 0.3, 0.52]), gold),
      form(ball(between(shoulder, elbow, 0.3), [0.46, 0.26, 0.42]), metal),
      form(tube([between(elbow, wrist, 0.25), between(elbow, wrist, 0.85)], 0.29), metal),
    ]);
    return [
      shine(bodice(fit, mail, highNeck, { ease: 0.12 })),
      belt(fit, metal, -0.6, 0.34, 0.14),
      ...pair(fit, dots`-0.72 -0.3, -0.62 0.3, -0.2 0.62, 0 0.66`, 0.12, gold, 0.2),
      ...buttons(fit, [[0, 0.72]], 0.5, metal, 0.08),
      ...buttons(fit, [[0, 0.72]], 0.2, gold, 0.32),
      ...arms,
      cape(fit, cloth(tone(0.42, 0.17, 25)), 2),
      ...sleeves(fit, plain(second), { wide: 1.3, long: 0.9 }),
      ...skirt(fit, mail, { to: 0.45, flare: 0.3, folds: 6 }).map(shine),
      belt(fit, gold, 1.65, 0.34, 0.18),
      ...buttons(fit, [[0, 1.65]], 0.24, ruby, 0.22),
      ...trousers(fit, plain(scale(second, 0.5))),
      ...shoes(fit, { colour: scale(main, 0.3), gloss: 0.4 }),
    ];
  },

  /** A heavy robe that crosses over, with a broad border and a sash. */
  robe(fit, { main, second, accent }) {
    const brocade = woven("medallions", main, mix(accent, main, 0.4), 0.5);
    const over = dots`-0.42 -0.55, -0.4 -0.1, 0 0.55, 0.62 0.85`;
    return [
      bodice(fit, brocade, highNeck, { ease: 0.14 }),
      belt(fit, cloth(white), -0.6, 0.3, 0.08),
      trim(fit, over, 0.5, edged(second, accent), 0.2),
      ...necklace(fit, coral, 0.5, 1.5),
      ...necklace(fit, turquoise, 0.85, 1.3),
      ...sleeves(fit, brocade, { wide: 1.7, long: 0.98 }),
      ...skirt(fit, brocade, { to: 0.88, flare: 0.4, folds: 9, hem: second }),
      belt(fit, cloth(second, 0.2), 1.65, 0.62, 0.2),
      belt(fit, silver, 1.65, 0.1, 0.26),
      sash(fit, cloth(accent, 0.2)),
      ...shoes(fit, { colour: scale(main, 0.3), gloss: 0.4 }),
    ];
  },

  /** Light and narrow, for a warm country by a river. */
  sarong(fit, { main, accent }) {
    const silk = woven("flowers", lighter(main, 0.3), accent, 0.26),
      brocade = woven("medallions", main, accent, 0.5);
    return [
      bodice(fit, silk, roundNeck, { ease: 0.03 }),
      ...pair(fit, roundNeck, 0.13, edged(accent, white), 0.07),
      ...sleeves(fit, silk, { long: 0.34, wide: 1.3 }),
      ...skirt(fit, brocade, { to: 0.98, flare: 0.1, folds: 4, hem: accent }),
      belt(fit, silver, WAIST, 0.24, 0.11),
      ...necklace(fit, gold, 0.45),
      ...shoes(fit, { colour: accent, gloss: 0.4 }),
    ];
  },

  /** An embroidered waistcoat over a bright dress. */
  waistcoat(fit, { main, second, accent }) {
    const bright = woven("leaves", main, accent, 0.34);
    const dark = mix(second, scale(second, 0.35), 0.7);
    const edge = edged(accent, white);
    const opening = dots`-0.6 -0.6, -0.46 0, -0.3 0.95, 0 2.75`;
    return [
      bodice(fit, woven("flowers", dark, accent, 0.4), opening, { ease: 0.1, under: [white, -1] }),
      belt(fit, cloth(white), -0.62, 0.3, 0.07),
      ...pair(fit, dots`-0.62 -0.3, -0.66 0.5, -0.5 1.25, -0.46 2.15`, 0.16, edge, 0.17),
      ...necklace(fit, coral, 0.6, 1.1),
      ...sleeves(fit, bright, { wide: 1.6, long: 0.94 }),
      ...skirt(fit, bright, { to: 0.86, flare: 1, folds: 18, hem: accent }),
      belt(fit, edged(accent, second), WAIST, 0.26, 0.14),
      ...shoes(fit, { colour: dark, gloss: 0.5 }),
    ];
  },

  /** For snow: a wide cloak with a collar of white fur. */
  cloak(fit, { main, accent }) {
    const inner = woven("medallions", lighter(main, 0.6), accent, 0.4);
    return [
      bodice(fit, inner, dots`-0.5 -0.6, -0.3 0, 0 0.4`, { ease: 0.05 }),
      ...bare(fit),
      ...skirt(fit, inner, { to: 0.98, flare: 0.4 }),
      belt(fit, edged(accent, main), 1.25, 0.4, 0.1),
      cape(fit, { ...cloth(main), soft: 0.3 }),
      furCollar(fit, white),
      ...pair(fit, dots`-0.1 0.22, -0.16 0.8, -0.2 1.4`, 0.07, gold, 0.42),
      ...buttons(fit, [[0, 0.2]], 0.1, gold, 0.44),
    ];
  },
} satisfies Record<string, Costume>;
