import { css, mix, scale, tone } from "../renderer/colour";
import { type Dot, disc, flow } from "../renderer/paint";
import { dots, form, type Material, sheet } from "../renderer/sculpt";
import {
  bare,
  belt,
  black,
  bodice,
  buttons,
  type Costume,
  cloth,
  filled,
  highNeck,
  lighter,
  necklace,
  pair,
  plain,
  shoes,
  skirt,
  sleeves,
  trim,
  trousers,
  white,
  woven,
} from "./tailor";

const pearl: Material = { colour: white, gloss: 0.8 };

/** What people wear today, at work, at home and on their great days. */
export const modern = {
  suit(fit, { main, accent }, { shoulderY, waistY }) {
    const { random } = fit;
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
  blazer(fit, { main, second }, { shoulderY, waistY }) {
    const { random } = fit;
    const wool = random.chance(0.3) ? woven("checks", main, scale(main, 0.75), 0.34) : plain(main);
    const lapel: Dot[] = dots`-0.4 ${shoulderY - 0.5}, -0.56 ${shoulderY}, -0.44 ${shoulderY + 0.7}, -0.1 ${waistY - 0.5}`;
    return [
      bodice(
        fit,
        wool,
        dots`-0.5 ${shoulderY - 0.55}, -0.5 ${shoulderY + 0.4}, 0 ${waistY - 0.45}`,
        {
          ease: 0.13,
          under: filled(second),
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
  shirt(fit, { main, second }, { shoulderY, hipY }) {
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
      ...shoes(fit, cloth(white)),
    ];
  },

  dress(fit, { main, second, accent }, { shoulderY, waistY }) {
    const { random } = fit;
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

  gown(fit, { main }, { shoulderY, waistY }) {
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

  tee(fit, { main, second, accent }, { shoulderY }) {
    const { random } = fit;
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

  knit(fit, { main, second, accent }, { shoulderY, waistY }) {
    const { random } = fit;
    const wool = woven(
      random.pick(["stripes", "dots", "medallions", "checks"]),
      main,
      mix(accent, main, 0.4),
      0.3,
    );
    return [
      bodice(fit, wool, highNeck(shoulderY), { ease: 0.17, seat: second }),
      belt(fit, cloth(main), shoulderY - 0.62, 0.42, 0.12),
      belt(fit, cloth(scale(main, 0.85)), waistY + 1, 0.3, 0.16),
      ...bare(fit),
      ...sleeves(fit, wool, { wide: 1.45, long: 0.97 }),
      ...trousers(fit, plain(second)),
      ...shoes(fit, { colour: scale(second, 0.5), gloss: 0.3 }),
    ];
  },

  hoodie(fit, { main, second }, { shoulderY, waistY }) {
    const { body } = fit;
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
      bodice(fit, plain(main), highNeck(shoulderY), {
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
      }),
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

  sport(fit, { main, second, accent }, { shoulderY, waistY }) {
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

  /** What is left when someone tries other clothes on. */
  underwear(fit, { main, second }, { shoulderY }) {
    return [
      bodice(
        fit,
        plain(main),
        dots`-0.8 ${shoulderY - 0.42}, -0.55 ${shoulderY + 0.2}, 0 ${shoulderY + 0.42}`,
        { seat: second },
      ),
      ...bare(fit, "whole"),
      ...shoes(fit, cloth(white)),
    ];
  },

  coat(fit, { main, second }, { shoulderY, waistY }) {
    const { random } = fit;
    const wool = random.chance(0.4) ? woven("checks", main, scale(main, 0.6), 0.5) : plain(main);
    const lapel: Dot[] = dots`-0.42 ${shoulderY - 0.62}, -0.64 ${shoulderY - 0.1}, -0.48 ${shoulderY + 0.6}, -0.18 ${waistY - 0.6}`;
    return [
      bodice(
        fit,
        wool,
        dots`-0.45 ${shoulderY - 0.55}, -0.46 ${shoulderY + 0.35}, 0 ${waistY - 0.55}`,
        {
          ease: 0.2,
          under: filled(second),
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

  /** For a walk outside a spaceship. */
  spacesuit(fit, { accent }, { shoulderY, waistY }) {
    const suit = mix(white, [0.6, 0.64, 0.7], 0.15),
      fabric = plain(suit);
    const grey = cloth([0.35, 0.37, 0.42], 0.4);
    const lamps = [accent, tone(0.7, 0.17, 145), tone(0.62, 0.2, 28)];
    return [
      bodice(fit, fabric, highNeck(shoulderY), {
        ease: 0.34,
        over(pen) {
          pen.fillStyle = css(scale(suit, 0.55));
          pen.fillRect(-0.62, shoulderY + 0.62, 1.24, 0.86);
          pen.fillStyle = css(accent);
          pen.fillRect(-2, waistY + 0.1, 4, 0.09);
        },
      }),
      belt(fit, grey, shoulderY - 0.42, 0.3, 0.36),
      belt(fit, grey, waistY + 0.35, 0.24, 0.36),
      ...lamps.flatMap((colour, index) =>
        buttons(fit, [[(index - 1) * 0.36, shoulderY + 0.85]], 0.1, { colour, glow: 0.5 }, 0.4),
      ),
      ...bare(fit),
      ...sleeves(fit, fabric, { wide: 1.9, long: 0.97 }),
      ...trousers(fit, fabric, { wide: 1.55 }),
      ...shoes(fit, grey),
    ];
  },

  doctor(fit, { second }, { shoulderY, waistY }) {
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
} satisfies Record<string, Costume>;
