import { css, scale, tone, white } from "../renderer/colour";
import { dots, range, vecs } from "../renderer/curves";
import { apart, boxes, curved, type Dot, fall, ramp, spot } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { stars } from "./air";
import { lit, type Scene } from "./scenery";

const bursts = vecs`0.24 0.2 0.17, 0.62 0.14 0.21, 0.86 0.33 0.12, 0.45 0.38 0.1`;

/** What words name in the sky beside sun and moon; it ends at the horizon. */
export const lights = {
  /** The river of stars from one corner to the other. */
  stars(scene, horizon) {
    const { pen, wide, random } = scene;
    stars(scene, 500 * wide, horizon);
    pen.save();
    pen.globalCompositeOperation = "screen";
    for (const _ of range(110)) {
      const way = random.next(),
        aside = random.between(-1, 1) ** 3 * 0.13;
      const colour = tone(random.between(0.4, 0.68), 0.09, random.pick([265, 290, 330, 60]));
      spot(pen, wide * way + aside, horizon * (1 - way) + aside, 0.12, 0.08, colour, 0.19);
    }
    pen.restore();
  },
  /** Green and red light that hangs in folds. */
  aurora({ pen, wide, random }) {
    pen.save();
    pen.globalCompositeOperation = "screen";
    const folds = 260;
    for (const [band, hue] of [155, 168, 320].entries()) {
      const shift = random.between(0, 6);
      for (const fold of range(folds)) {
        const way = fold / folds,
          foot =
            0.42 -
            band * 0.08 +
            0.07 * Math.sin(way * 5 + shift) +
            0.02 * Math.sin(way * 17 + shift),
          tall = 0.24 + 0.1 * Math.sin(way * 9 + shift * 2),
          light = 0.4 + 0.2 * Math.sin(way * 23 + shift) * Math.sin(way * 7) + 0.1 * random.next();
        const colour = tone(0.82, 0.2, hue);
        const [clear, full] = [css(colour, 0), css(colour, light)];
        const stops = [[0, clear] as const, [0.85, full] as const, [1, clear] as const];
        pen.fillStyle = ramp(pen, [0, foot - tall], [0, foot + 0.03], ...stops);
        pen.fillRect(way * wide, foot - tall, wide / folds, tall + 0.03);
      }
    }
    pen.restore();
  },
  /** Each bursts, falls and comes again; on a picture all are open. */
  fireworks({ pen, wide, random: usual }, _, time?: number) {
    pen.save();
    pen.globalCompositeOperation = "screen";
    for (const [index, [x, y, full]] of bursts.entries()) {
      const turn = time === undefined ? 0.58 : time / 2.2 + index * 0.29;
      const part = turn - Math.floor(turn),
        size = full * (1 - (1 - part) ** 3);
      const random = time === undefined ? usual : createRandom(index + 4 * Math.floor(turn));
      const hue = random.between(0, 360);
      pen.globalAlpha = Math.min(1, 2.4 * (1 - part));
      spot(pen, x * wide, y, size * 1.5, size * 1.5, tone(0.6, 0.15, hue), 0.13);
      for (const spark of range(90)) {
        const way = spark * 2.4,
          far = size * random.between(0.35, 1);
        const [toX, toY] = [x * wide + Math.cos(way) * far, y + Math.sin(way) * far + far * far];
        const colour = tone(0.85, 0.16, hue + (spark % 3) * 25);
        pen.strokeStyle = ramp(pen, [x * wide, y], [toX, toY], [0.2, css(colour, 0)], [1, colour]);
        pen.lineWidth = 0.002;
        pen.beginPath();
        pen.moveTo(x * wide, y);
        pen.lineTo(toX, toY);
        pen.stroke();
        spot(pen, toX, toY, 0.006, 0.006, colour, 1);
      }
    }
    pen.restore();
  },
  /** Two bolts, the larger with its branches, and the clouds around them lit. */
  lightning({ pen, wide, random }, horizon) {
    pen.save();
    pen.globalCompositeOperation = "screen";
    const bolt = (x: number, y: number, to: number, lean: number, thick: number) => {
      const steps = Math.ceil((to - y) * 26);
      const way: Dot[] = [[x, y]];
      for (const step of range(steps)) {
        const [fromX, fromY] = way.at(-1)!;
        way.push([fromX + lean * 0.03 + random.between(-0.024, 0.024), fromY + (to - y) / steps]);
        if (thick > 0.003 && step % 4 === 2)
          bolt(fromX, fromY, fromY + (to - fromY) * 0.5, random.pick([-1.2, 1.2]), thick * 0.4);
      }
      for (const [wider, alpha] of dots`7 0.12, 3 0.3, 1 1`) {
        pen.strokeStyle = css(tone(0.95, 0.05, 265), alpha);
        pen.lineWidth = thick * wider;
        pen.beginPath();
        for (const at of way) pen.lineTo(...at);
        pen.stroke();
      }
    };
    for (const [x, size] of dots`0.28 0.0045, 0.76 0.003`) {
      spot(pen, x * wide, 0.08, 0.5, 0.3, tone(0.75, 0.06, 270), 0.5);
      bolt(x * wide, 0, horizon - 0.02, random.between(-0.3, 0.3), size);
    }
    pen.restore();
  },
  rainbow({ pen, wide }, horizon) {
    pen.save();
    pen.lineWidth = 0.012;
    for (const band of range(7)) {
      pen.strokeStyle = css(tone(0.78, 0.17, 25 + band * 45), 0.42);
      pen.beginPath();
      pen.arc(wide / 2, horizon + 0.06, Math.min(0.54, wide * 0.47) - band * 0.011, Math.PI, 0);
      pen.stroke();
    }
    pen.restore();
  },
  /** Paper lanterns that rise with the heat of their flames. */
  skyLanterns({ pen, wide, random }, horizon) {
    for (const lantern of range(26)) {
      const near = (lantern / 25) ** 2,
        size = 0.007 + 0.03 * near;
      const at = [wide * random.next(), horizon * random.between(0.08, 0.95 - 0.3 * near)] as const;
      spot(pen, ...at, size * 4, size * 4, tone(0.75, 0.17, 60), 0.35);
      apart(pen, [...at, size, random.between(-0.12, 0.12)], () => {
        const paper = fall(pen, -1.2, 1, tone(0.62, 0.17, 45), tone(0.95, 0.12, 88));
        curved(pen, paper)`-0.62 1, -0.95 -0.6, -0.6 -1.15, 0.6 -1.15, 0.95 -0.6, 0.62 1`;
      });
    }
  },
  balloons(scene) {
    const { pen, wide, mood } = scene;
    for (const [x, y, size] of vecs`0.3 0.2 0.1, 0.66 0.33 0.06, 0.83 0.14 0.04`) {
      apart(pen, [x * wide, y, size], () => {
        for (const stripe of range(7)) {
          const colour = lit(scene, stripe % 2 ? white : tone(0.66, 0.18, x * 420 - 100));
          const light = 1 - 0.09 * (mood.sun[0] < 0.5 ? stripe : 6 - stripe);
          pen.fillStyle = css(scale(colour, light));
          const [from = 0, to = 0] = [stripe, stripe + 1].map((edge) =>
            Math.cos((edge / 7) * Math.PI),
          );
          pen.beginPath();
          pen.moveTo(0, -1);
          pen.bezierCurveTo(-from * 1.3, -1, -from * 1.3, 0.1, -from * 0.2, 1);
          pen.lineTo(-to * 0.2, 1);
          pen.bezierCurveTo(-to * 1.3, 0.1, -to * 1.3, -1, 0, -1);
          pen.fill();
        }
        boxes(pen, lit(scene, tone(0.45, 0.07, 50)))`-0.17 1.25 0.34 0.25`;
        pen.fillRect(-0.16, 1, 0.02, 0.3);
        pen.fillRect(0.14, 1, 0.02, 0.3);
      });
    }
  },
} satisfies Record<string, (scene: Scene, horizon: number) => void>;

export type LightName = keyof typeof lights;
