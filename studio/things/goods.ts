import { css, hex, mix, scale, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { flow, ramp, spot, texture } from "../renderer/paint";
import {
  ball,
  box,
  dots,
  form,
  type Material,
  type Part,
  range,
  sheet,
  tube,
  turned,
  vecs,
} from "../renderer/sculpt";
import { dark, glaze, gold, type Make, metal, white } from "./making";

/** What people carry, wear, give and live with. */
export const goods = {
  phone({ main, accent, random }) {
    const glass = texture(400, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(dark);
      pen.fillRect(0, 0, 1, 1);
      pen.beginPath();
      pen.roundRect(0.045, 0.022, 0.91, 0.956, 0.07);
      pen.clip();
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [1, 1],
        [0, css(tone(0.5, 0.2, 290))],
        [0.5, css(main)],
        [1, css(accent)],
      );
      pen.fillRect(0, 0, 1, 1);
      for (let blob = 0; blob < 6; blob++)
        spot(pen, random.next(), random.next(), 0.4, 0.22, random.pick([main, accent, white]), 0.7);
      pen.fillStyle = "#fff";
      pen.save();
      pen.translate(0.5, 0.2);
      pen.scale(0.002, 0.001);
      pen.textAlign = "center";
      const time = "10:24";
      pen.font = `bold 90px ${family("sans", time)}`;
      pen.fillText(time, 0, 0);
      pen.restore();
      pen.fillStyle = css(dark);
      pen.fillRect(0.4, 0.04, 0.2, 0.017);
    });
    return [
      form(box([0, -1.45, 0], [0.74, 1.45, 0.09], 0.055), {
        colour: dark,
        gloss: 0.6,
        mirror: 0.35,
        texture: glass,
      }),
    ];
  },

  headphones({ main }) {
    const shell: Material = glaze(main);
    return [
      form(
        tube(
          vecs`-0.95 -0.9 0, -1.0 -1.7 0, -0.55 -2.45 0, 0 -2.65 0, 0.55 -2.45 0, 1.0 -1.7 0, 0.95 -0.9 0`,
          () => 0.12,
          { rows: 40 },
        ),
        shell,
      ),
      ...[-1, 1].flatMap((side): Part[] => [
        form(ball([side * 0.95, -0.72, 0], [0.24, 0.58, 0.5]), shell),
        form(ball([side * 0.72, -0.72, 0], [0.2, 0.5, 0.44]), {
          colour: scale(main, 0.2),
          fuzz: 0.5,
        }),
      ]),
    ];
  },

  watch({ main, accent }) {
    const dial = texture(256, [-1, -1], [2, 2], (pen) => {
      pen.fillStyle = css(scale(main, 0.3));
      pen.fillRect(-1, -1, 2, 2);
      pen.strokeStyle = "#fff";
      pen.lineWidth = 0.05;
      for (const hour of range(12)) {
        const a = (hour * Math.PI) / 6;
        pen.stroke(
          flow(
            dots`${Math.sin(a) * 0.72} ${-Math.cos(a) * 0.72}, ${Math.sin(a) * 0.86} ${-Math.cos(a) * 0.86}`,
          ),
        );
      }
      pen.lineWidth = 0.06;
      pen.stroke(flow(dots`0 0, 0.4 -0.32`));
      pen.stroke(flow(dots`0 0, -0.14 -0.66`));
    });
    const disc = sheet(
      8,
      32,
      (u, v) => [0.66 * v * Math.sin(u * 6.2832), -1.3 + 0.66 * v * Math.cos(u * 6.2832), 0.25],
      ([x, y]) => [(x / 0.66 + 1) / 2, ((y + 1.3) / 0.66 + 1) / 2],
    );
    return [
      form(
        tube(
          vecs`0 -2.6 -0.7, 0 -2.3 -0.1, 0 -1.7 0.05, 0 -0.9 0.05, 0 -0.3 -0.1, 0 0 -0.7`,
          () => 0.42,
          { flat: 0.14, rows: 30 },
        ),
        { colour: scale(accent, 0.4), gloss: 0.2, fuzz: 0.3 },
      ),
      form(
        tube(vecs`0 -1.3 -0.08, 0 -1.3 0.1, 0 -1.3 0.24`, (at) => 0.76 - 0.06 * at, {
          front: [0, -1, 0],
          sides: 36,
          rows: 8,
        }),
        metal,
      ),
      {
        open: true,
        sheet: disc,
        material: { colour: dark, texture: dial, mirror: 0.2, gloss: 0.3 },
      },
    ];
  },

  bag({ main, accent }) {
    const leather: Material = { colour: main, gloss: 0.35, mirror: 0.12 };
    return [
      form(box([0, -0.8, 0], [1.1, 0.8, 0.42], 0.16), leather),
      form(box([0, -1.1, 0.08], [1.14, 0.52, 0.4], 0.18), {
        ...leather,
        colour: scale(main, 0.85),
      }),
      form(
        tube(
          vecs`-0.6 -1.5 0.1, -0.55 -2.2 0.1, 0 -2.55 0.1, 0.55 -2.2 0.1, 0.6 -1.5 0.1`,
          () => 0.07,
          { rows: 30 },
        ),
        { ...leather, colour: scale(accent, 0.7) },
      ),
      form(box([0, -0.72, 0.5], [0.18, 0.13, 0.05], 0.14), gold),
    ];
  },

  sneaker({ main, accent }) {
    const body = sheet(40, 30, (u, v) => {
      const x = (v - 0.5) * 2.7,
        heel = 1 - v;
      const high =
        0.38 +
        0.75 * Math.max(0, Math.min(1, (heel - 0.35) * 2.3)) * (1 - 0.25 * Math.abs(heel - 0.8)) +
        0.1 * Math.sin(v * 3.1);
      const wide = 0.42 * Math.sqrt(Math.max(0, 1 - ((v - 0.5) * 2) ** 6)) * (1 + 0.15 * v);
      const around = u * Math.PI * 2;
      return [x, -0.28 - high * Math.max(0, Math.sin(around)) ** 0.7, wide * Math.cos(around)];
    });
    const sole = sheet(40, 24, (u, v) => {
      const around = u * Math.PI * 2,
        x = (v - 0.5) * 2.86;
      const wide = 0.5 * Math.sqrt(Math.max(0, 1 - ((v - 0.5) * 2) ** 8));
      return [
        x,
        -0.17 - 0.17 * Math.sin(around) - 0.06 * (v > 0.8 ? (v - 0.8) * 5 : 0),
        wide * Math.sign(Math.cos(around)) * Math.abs(Math.cos(around)) ** 0.4,
      ];
    });
    return [
      { open: true, sheet: sole, material: { colour: white, soft: 0.2 } },
      {
        open: true,
        sheet: body,
        material: {
          colour: main,
          fuzz: 0.4,
          texture: texture(256, [0, 0], [1, 1], (pen) => {
            pen.fillStyle = css(white);
            pen.fillRect(0, 0.74, 1, 0.3);
            pen.strokeStyle = css(accent);
            pen.lineWidth = 0.06;
            for (const side of [0.12, 0.38])
              pen.stroke(
                flow([
                  [side, 0.3],
                  [side, 0.5],
                  [0.25 + (side - 0.25) * 0.4, 0.66],
                ]),
              );
          }),
        },
      },
      ...range(5).map((lace) =>
        form(
          tube(
            vecs`${0.02 + lace * 0.16} ${-0.98 + lace * 0.1} -0.22, ${0.06 + lace * 0.16} ${-1.05 + lace * 0.1} 0, ${0.02 + lace * 0.16} ${-0.98 + lace * 0.1} 0.22`,
            () => 0.045,
            { rows: 8, sides: 8 },
          ),
          { colour: white },
        ),
      ),
    ];
  },

  gift({ main, accent }) {
    const ribbon: Material = { colour: accent, gloss: 0.4, mirror: 0.15 };
    return [
      form(box([0, -0.75, 0], [0.95, 0.75, 0.95], 0.05), { colour: main, fuzz: 0.2 }),
      form(box([0, -1.55, 0], [1.02, 0.2, 1.02], 0.06), {
        colour: mix(main, white, 0.12),
        fuzz: 0.2,
      }),
      form(box([0, -0.86, 0], [0.16, 0.9, 1.04], 0.05), ribbon),
      form(box([0, -0.86, 0], [1.04, 0.9, 0.16], 0.05), ribbon),
      ...[-1, 1].map(
        (side): Part =>
          form(
            tube(
              vecs`0 -1.78 0, ${side * 0.45} -2.35 0.1, ${side * 0.8} -2.0 0.15, ${side * 0.35} -1.78 0.1, 0 -1.78 0`,
              () => 0.16,
              { flat: 0.25, rows: 30, sides: 8 },
            ),
            ribbon,
          ),
      ),
    ];
  },

  sofa({ main, accent }) {
    const cover: Material = { colour: main, fuzz: 0.8, soft: 0.2 };
    return [
      form(box([0, -0.5, 0], [1.7, 0.32, 0.75], 0.14), cover),
      form(box([0, -1.05, -0.55], [1.7, 0.72, 0.26], 0.16), cover),
      ...[-1, 1].flatMap((side): Part[] => [
        form(box([side * 1.62, -0.72, 0.02], [0.24, 0.5, 0.78], 0.18), cover),
        form(box([side * 0.72, -0.86, 0.08], [0.7, 0.18, 0.62], 0.2), {
          ...cover,
          colour: mix(main, white, 0.12),
        }),
        form(
          tube(vecs`${side * 1.4} -0.25 0.5, ${side * 1.45} 0 0.55`, () => 0.06, {
            rows: 4,
            sides: 8,
          }),
          { colour: hex("#7a4e2c") },
        ),
        form(
          box([side * 1.15, -1.28, 0.0], [0.34, 0.34, 0.16], 0.22),
          { ...cover, colour: accent },
          turned(0, 0, side * 0.04),
        ),
      ]),
    ];
  },
} satisfies Record<string, Make>;
