import { css, mix, scale, tone } from "../renderer/colour";
import { type Dot, disc, flow } from "../renderer/paint";
import { add, ball, between, dots, form, type Material, sheet } from "../renderer/sculpt";
import { regional } from "./regional";
import {
  bare,
  belt,
  black,
  bodice,
  buttons,
  type Costume,
  cloth,
  edged,
  gold,
  lighter,
  necklace,
  pair,
  plain,
  sash,
  scarf,
  shoes,
  skirt,
  sleeves,
  trim,
  trousers,
  white,
  woven,
} from "./tailor";

const pearl: Material = { colour: white, gloss: 0.8 };

/** Every costume a person can wear; each is a list of pieces from the tailor. */
export const costumes = {
  ...regional,
  /** Crossed collar, wide sleeves, sash and a skirt to the floor. */
  hanfu(fit) {
    const {
      colours: { main, second, accent },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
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
  fairy(fit) {
    const {
      colours: { main, second, accent },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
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
  suit(fit) {
    const {
      colours: { main, accent },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const wool = random.chance(0.3)
      ? woven("stripes", main, mix(main, white, 0.12), 0.13)
      : plain(main);
    const lapel: Dot[] = dots`-0.34 ${shoulderY - 0.5}, -0.48 ${shoulderY - 0.05}, -0.38 ${shoulderY + 0.6}, -0.1 ${waistY - 0.75}`;
    const tip: Dot[] = dots`-0.32 ${shoulderY - 0.64}, -0.24 ${shoulderY - 0.4}, -0.07 ${shoulderY - 0.2}`;
    const facing = cloth(mix(main, white, 0.05), 0.06);
    return [
      bodice(
        fit,
        wool,
        dots`-0.45 ${shoulderY - 0.55}, -0.42 ${shoulderY + 0.4}, 0 ${waistY - 0.7}`,
        {
          ease: 0.13,
          under(pen) {
            pen.fillStyle = css(white);
            pen.fill(
              flow(
                dots`-0.6 ${shoulderY - 0.95}, -0.6 ${shoulderY + 0.4}, 0 ${waistY - 0.5}, 0.6 ${shoulderY + 0.4}, 0.6 ${shoulderY - 0.95}`,
              ),
            );
          },
          over(pen) {
            pen.strokeStyle = css(scale(main, 0.4));
            pen.lineWidth = 0.02;
            pen.stroke(flow(dots`0 ${waistY - 0.7}, 0.02 ${waistY + 1}, 0.15 ${waistY + 2.4}`));
            pen.strokeRect(-0.75, waistY + 0.35, 0.42, 0.02);
            pen.strokeRect(0.36, waistY + 0.35, 0.42, 0.02);
          },
        },
      ),
      ...pair(fit, tip, 0.2, cloth(white), 0.1),
      trim(
        fit,
        dots`0 ${shoulderY - 0.26}, 0 ${shoulderY + 0.3}, 0 ${waistY - 0.9}`,
        0.19,
        cloth(accent, 0.3),
        0.12,
      ),
      ...buttons(fit, [[0, shoulderY - 0.24]], 0.085, cloth(accent, 0.3), 0.13),
      ...pair(fit, lapel, 0.38, facing, 0.18),
      ...buttons(fit, dots`0.03 ${waistY - 0.55}, 0.04 ${waistY}`, 0.05, {
        colour: scale(main, 0.5),
        gloss: 0.4,
      }),
      trim(fit, dots`0.5 ${shoulderY + 0.72}, 0.76 ${shoulderY + 0.68}`, 0.09, cloth(white), 0.17),
      ...bare(fit),
      ...sleeves(fit, wool, { wide: 1.32, long: 0.97 }),
      ...trousers(fit, wool),
      ...shoes(fit, { colour: black, gloss: 0.5 }),
    ];
  },
  /** A jacket over a fine knit, without a tie. */
  blazer(fit) {
    const {
      colours: { main, second },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const wool = random.chance(0.3) ? woven("checks", main, scale(main, 0.75), 0.34) : plain(main);
    const lapel: Dot[] = dots`-0.4 ${shoulderY - 0.5}, -0.56 ${shoulderY}, -0.44 ${shoulderY + 0.7}, -0.1 ${waistY - 0.5}`;
    return [
      bodice(
        fit,
        wool,
        dots`-0.5 ${shoulderY - 0.55}, -0.5 ${shoulderY + 0.4}, 0 ${waistY - 0.45}`,
        {
          ease: 0.13,
          under(pen) {
            pen.fillStyle = css(second);
            pen.fillRect(-1, shoulderY - 0.95, 2, 4);
          },
        },
      ),
      belt(fit, cloth(second), shoulderY - 0.56, 0.3, 0.07),
      ...pair(fit, lapel, 0.36, cloth(mix(main, white, 0.08), 0.06), 0.18),
      ...buttons(fit, dots`0.03 ${waistY - 0.3}`, 0.06, { colour: scale(main, 0.4), gloss: 0.4 }),
      ...bare(fit),
      ...sleeves(fit, wool, { wide: 1.26, long: 0.97 }),
      ...trousers(fit, wool),
      ...shoes(fit, { colour: black, gloss: 0.5 }),
    ];
  },
  /** Buttoned up to a turned-down collar. */
  shirt(fit) {
    const {
      colours: { main, second },
      body,
    } = fit;
    const { shoulderY, waistY, hipY } = body.build;
    const fold: Dot[] = dots`-0.4 ${shoulderY - 0.6}, -0.34 ${shoulderY - 0.36}, -0.1 ${shoulderY - 0.1}`;
    const cotton = cloth(mix(main, white, 0.3));
    return [
      bodice(
        fit,
        plain(main),
        dots`-0.5 ${shoulderY - 0.6}, -0.24 ${shoulderY - 0.4}, 0 ${shoulderY - 0.2}`,
        {
          ease: 0.13,
          seat: second,
          over(pen) {
            pen.strokeStyle = css(scale(main, 0.65));
            pen.lineWidth = 0.02;
            pen.stroke(flow(dots`-0.07 ${shoulderY - 0.2}, -0.07 ${hipY}`));
            pen.strokeRect(0.3, shoulderY + 0.7, 0.42, 0.45);
          },
        },
      ),
      ...pair(fit, fold, 0.26, cotton, 0.13),
      ...buttons(
        fit,
        dots`0 ${shoulderY}, 0 ${shoulderY + 0.5}, 0 ${shoulderY + 1}, 0 ${shoulderY + 1.5}`,
        0.04,
        { colour: scale(main, 0.8), gloss: 0.5 },
      ),
      ...bare(fit),
      ...sleeves(fit, plain(main), { wide: 1.32, long: 0.97 }),
      ...trousers(fit, plain(second)),
      belt(fit, { colour: scale(second, 0.4), gloss: 0.4 }, waistY + 0.6, 0.16, 0.12),
      ...shoes(fit, cloth(white)),
    ];
  },
  dress(fit) {
    const {
      colours: { main, second, accent },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const cotton = woven(
      random.pick(["flowers", "dots", "leaves", "checks"]),
      main,
      accent,
      random.between(0.2, 0.36),
    );
    const neck = random.pick<Dot[]>([
      dots`-0.95 ${shoulderY - 0.34}, -0.7 ${shoulderY + 0.12}, 0 ${shoulderY + 0.36}`,
      dots`-0.7 ${shoulderY - 0.4}, -0.42 ${shoulderY + 0.14}, 0 ${shoulderY + 0.7}`,
    ]);
    return [
      bodice(fit, cotton, neck),
      ...bare(fit, "knees"),
      ...sleeves(fit, cotton, { long: 0.3, wide: 1.7 }),
      ...skirt(fit, cotton, { to: 0.5, flare: 0.75, folds: 11 }),
      belt(fit, cloth(second, 0.2), waistY, 0.2, 0.09),
      ...shoes(fit, { colour: second, gloss: 0.4 }, 0.2),
    ];
  },
  gown(fit) {
    const {
      colours: { main },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
    return [
      bodice(
        fit,
        woven("leaves", main, mix(main, [1, 1, 1], 0.7), 0.22),
        dots`-1.6 ${shoulderY + 0.5}, -0.8 ${shoulderY + 0.5}, -0.36 ${shoulderY + 0.4}, 0 ${shoulderY + 0.6}`,
        {
          ease: 0.03,
          over(pen, random) {
            for (let bead = 0; bead < 300; bead++) {
              pen.fillStyle = css([1, 1, 1], random.between(0.3, 1));
              pen.fillRect(
                random.between(-1.2, 1.2),
                random.between(shoulderY + 0.4, waistY + 0.2),
                0.025,
                0.025,
              );
            }
          },
        },
      ),
      ...bare(fit),
      ...skirt(fit, woven("leaves", main, mix(main, [1, 1, 1], 0.5), 0.5), {
        to: 1,
        flare: 1.3,
        folds: 17,
        train: 1,
        gloss: 0.1,
      }),
      belt(fit, pearl, waistY, 0.14, 0.08),
      ...necklace(fit, pearl),
    ];
  },
  qipao(fit) {
    const {
      colours: { main, accent },
      body,
      random,
    } = fit;
    const { shoulderY } = body.build;
    const silk = woven(random.pick(["flowers", "clouds", "leaves"]), main, accent, 0.4);
    const edge = cloth(accent, 0.3);
    return [
      bodice(
        fit,
        silk,
        dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`,
        { ease: 0.02 },
      ),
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
  tee(fit) {
    const {
      colours: { main, second, accent },
      body,
      random,
    } = fit;
    const { shoulderY } = body.build;
    const printed = random.pick(["disc", "bars", "none"] as const);
    return [
      bodice(
        fit,
        random.chance(0.25) ? woven("stripes", main, accent, 0.3) : plain(main),
        dots`-0.7 ${shoulderY - 0.46}, -0.42 ${shoulderY - 0.26}, 0 ${shoulderY - 0.08}`,
        {
          ease: 0.12,
          seat: second,
          over(pen) {
            pen.fillStyle = css(accent);
            if (printed === "disc") {
              disc(pen, 0, shoulderY + 1.05, 0.36);
            }
            if (printed === "bars")
              for (const row of [0, 1, 2])
                pen.fillRect(
                  -0.42 + row * 0.09,
                  shoulderY + 0.8 + row * 0.16,
                  0.84 - row * 0.18,
                  0.09,
                );
          },
        },
      ),
      trim(
        fit,
        dots`-0.5 ${shoulderY - 0.53}, -0.36 ${shoulderY - 0.3}, 0 ${shoulderY - 0.14}, 0.36 ${shoulderY - 0.3}, 0.5 ${shoulderY - 0.53}`,
        0.1,
        cloth(scale(main, 0.85)),
        0.06,
      ),
      ...bare(fit),
      ...sleeves(fit, plain(main), { wide: 1.65, long: 0.4 }),
      ...trousers(fit, plain(second), { wide: 1.2 }),
      ...shoes(fit, cloth(white)),
    ];
  },
  knit(fit) {
    const {
      colours: { main, second, accent },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const wool = woven(
      random.pick(["stripes", "dots", "medallions", "checks"]),
      main,
      mix(accent, main, 0.4),
      0.3,
    );
    return [
      bodice(
        fit,
        wool,
        dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`,
        { ease: 0.17, seat: second },
      ),
      belt(fit, cloth(main), shoulderY - 0.62, 0.42, 0.12),
      belt(fit, cloth(scale(main, 0.85)), waistY + 1, 0.3, 0.16),
      ...bare(fit),
      ...sleeves(fit, wool, { wide: 1.45, long: 0.97 }),
      ...trousers(fit, plain(second)),
      ...shoes(fit, { colour: scale(second, 0.5), gloss: 0.3 }),
    ];
  },
  hoodie(fit) {
    const {
      colours: { main, second },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const hood = sheet(14, 36, (u, v) => {
      const around = (u * 2 - 1) * Math.PI;
      return body.trunk(
        body.skin(
          around,
          shoulderY - 0.62 + 0.42 * v,
          0.1 + 0.2 * Math.sin(v * 2.6 + 0.3) * (0.8 - 0.2 * Math.cos(around)),
        ),
      );
    });
    return [
      bodice(
        fit,
        plain(main),
        dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`,
        {
          ease: 0.2,
          seat: second,
          over(pen) {
            pen.strokeStyle = css(scale(main, 0.5));
            pen.lineWidth = 0.03;
            pen.stroke(
              flow(
                dots`-0.8 ${waistY + 0.7}, -0.55 ${waistY - 0.3}, 0.55 ${waistY - 0.3}, 0.8 ${waistY + 0.7}`,
              ),
            );
          },
        },
      ),
      form(hood, cloth(main)),
      ...pair(
        fit,
        dots`-0.16 ${shoulderY - 0.1}, -0.2 ${shoulderY + 0.3}, -0.17 ${shoulderY + 0.75}`,
        0.05,
        cloth(white),
        0.22,
      ),
      ...bare(fit),
      ...sleeves(fit, plain(main), { wide: 1.5, long: 0.97 }),
      ...trousers(fit, plain(second), { wide: 1.35 }),
      ...shoes(fit, cloth(white)),
    ];
  },
  sport(fit) {
    const {
      colours: { main, second, accent },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
    return [
      bodice(
        fit,
        plain(main),
        dots`-0.8 ${shoulderY - 0.42}, -0.55 ${shoulderY + 0.2}, 0 ${shoulderY + 0.42}`,
        {
          over(pen) {
            pen.strokeStyle = css(accent);
            pen.lineWidth = 0.14;
            for (const side of [-1, 1])
              pen.stroke(
                flow(
                  dots`${side * 1.0} ${shoulderY}, ${side * 0.75} ${waistY - 1}, ${side * 0.72} ${waistY + 0.6}`,
                ),
              );
            pen.fillStyle = css(second);
            pen.fillRect(-2, waistY + 0.7, 4, 4);
          },
        },
      ),
      ...bare(fit, "whole"),
      ...trousers(fit, plain(second), { wide: 1.12, long: 0.62 }),
      ...shoes(fit, cloth(accent)),
    ];
  },
  coat(fit) {
    const {
      colours: { main, second },
      body,
      random,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const wool = random.chance(0.4) ? woven("checks", main, scale(main, 0.6), 0.5) : plain(main);
    const lapel: Dot[] = dots`-0.42 ${shoulderY - 0.62}, -0.64 ${shoulderY - 0.1}, -0.48 ${shoulderY + 0.6}, -0.18 ${waistY - 0.6}`;
    return [
      bodice(
        fit,
        wool,
        dots`-0.45 ${shoulderY - 0.55}, -0.46 ${shoulderY + 0.35}, 0 ${waistY - 0.55}`,
        {
          ease: 0.2,
          under(pen) {
            pen.fillStyle = css(second);
            pen.fillRect(-1, shoulderY - 0.95, 2, 4);
          },
        },
      ),
      belt(fit, cloth(second), shoulderY - 0.68, 0.46, 0.1),
      ...pair(fit, lapel, 0.48, cloth(lighter(main, 0.08)), 0.26),
      ...bare(fit),
      ...sleeves(fit, wool, { wide: 1.5, long: 0.98 }),
      ...trousers(fit, plain(scale(second, 0.5)), { wide: 1.1 }),
      ...skirt(fit, wool, { to: 0.5, flare: 0.35, folds: 6 }),
      belt(fit, cloth(scale(main, 0.7)), waistY, 0.24, 0.18),
      ...shoes(fit, { colour: black, gloss: 0.4 }),
    ];
  },
  doctor(fit) {
    const {
      colours: { second },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const lapel: Dot[] = dots`-0.36 ${shoulderY - 0.5}, -0.5 ${shoulderY - 0.05}, -0.4 ${shoulderY + 0.6}, -0.1 ${waistY - 0.6}`;
    return [
      bodice(
        fit,
        plain(white),
        dots`-0.45 ${shoulderY - 0.55}, -0.42 ${shoulderY + 0.4}, 0 ${waistY - 0.55}`,
        {
          ease: 0.17,
          under(pen) {
            pen.fillStyle = css(second);
            pen.fill(
              flow(
                dots`-0.7 ${shoulderY - 0.5}, -0.2 ${shoulderY - 0.2}, 0 ${shoulderY + 0.1}, 0.2 ${shoulderY - 0.2}, 0.7 ${shoulderY - 0.5}, 0.7 ${waistY}, -0.7 ${waistY}`,
                true,
              ),
            );
          },
          over(pen) {
            pen.strokeStyle = css(scale(white, 0.6));
            pen.lineWidth = 0.02;
            pen.strokeRect(0.34, shoulderY + 0.75, 0.42, 0.45);
          },
        },
      ),
      ...pair(fit, lapel, 0.34, cloth(white), 0.2),
      ...pair(
        fit,
        dots`-0.42 ${shoulderY - 0.45}, -0.5 ${shoulderY + 0.3}, -0.34 ${shoulderY + 1.2}`,
        0.06,
        { colour: black, gloss: 0.5 },
        0.27,
      ),
      ...buttons(
        fit,
        [[-0.34, shoulderY + 1.25]],
        0.1,
        { colour: [0.6, 0.62, 0.65], gloss: 0.9 },
        0.3,
      ),
      ...bare(fit),
      ...sleeves(fit, plain(white), { wide: 1.5, long: 0.97 }),
      ...trousers(fit, plain(second), { wide: 1.15 }),
      ...skirt(fit, plain(white), { to: 0.42, flare: 0.25, folds: 5 }),
      ...shoes(fit, cloth(white)),
    ];
  },
  /** Bright embroidery and silver, as worn at a festival in the hills. */
  festival(fit) {
    const {
      colours: { main, second, accent },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
    const silver: Material = { colour: [0.62, 0.64, 0.68], gloss: 0.85 };
    const bright = edged(accent, second);
    return [
      bodice(
        fit,
        woven("medallions", main, accent, 0.36),
        dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`,
        { ease: 0.08 },
      ),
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
  armour(fit) {
    const {
      colours: { main, second },
      body,
    } = fit;
    const { shoulderY, waistY } = body.build;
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
      bodice(
        fit,
        woven("medallions", second, scale(second, 0.4), 0.2),
        dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`,
        { ease: 0.08 },
      ),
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

export type CostumeName = keyof typeof costumes;
