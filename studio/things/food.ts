import { css, hex, mix, tone } from "../renderer/colour";
import { type Dot, disc, flow, oval, spot, texture } from "../renderer/paint";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  range,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { glaze, gold, leafy, type Make, white } from "./making";

/** From the street, the bakery and the garden. */
export const food = {
  noodles({ main, random }) {
    const bowl = glaze(mix(main, [0.55, 0.08, 0.06], 0.4));
    const strand = (index: number): Part => {
      const angle = index * 2.4,
        far = 0.35 + 0.6 * ((index * 0.37) % 1);
      const path = range(6).map((step): Vec => {
        const a = angle + step * 0.5;
        return [
          Math.cos(a) * far,
          -0.98 - 0.1 * Math.sin(step * 1.3 + index) - 0.16 * (1 - far),
          Math.sin(a) * far,
        ];
      });
      return form(
        tube(path, () => 0.05, { rows: 16, sides: 7 }),
        { colour: hex("#eec878"), gloss: 0.4, soft: 0.4 },
      );
    };
    return [
      {
        open: true,
        sheet: lathe(
          dots`1.36 -1.05, 1.42 -1.08, 1.42 -1.02, 1.25 -0.55, 0.8 -0.16, 0.5 -0.08, 0.48 0`,
        ),
        material: bowl,
      },
      form(lathe(dots`0 -0.92, 1.3 -0.92`), { colour: hex("#b8531e"), gloss: 0.7, mirror: 0.2 }),
      ...range(42).map(strand),
      ...[-1, 1].map(
        (side): Part =>
          form(ball([side * 0.35 + 0.3, -1.15, 0.75 + side * 0.12], [0.3, 0.15, 0.24]), {
            colour: white,
            gloss: 0.3,
            soft: 0.5,
            texture: texture(64, [0, 0], [1, 1], (pen) => {
              spot(pen, 0.5, 0.12, 0.9, 0.24, hex("#f59a1a"), 1);
              spot(pen, 0.5, 0.1, 0.6, 0.2, hex("#f59a1a"), 1);
            }),
          }),
      ),
      ...range(3).map(
        (slice): Part =>
          form(
            box(
              [-0.62 + slice * 0.13, -1.12 - slice * 0.04, 0.4 - slice * 0.26],
              [0.42, 0.06, 0.3],
              0.22,
            ),
            { colour: hex("#b4674a"), gloss: 0.3, soft: 0.3 },
          ),
      ),
      ...range(26).map(
        (piece): Part =>
          form(
            ball(
              [random.between(-0.9, 0.9), -1.14, random.between(-0.8, 0.9)],
              [0.055, 0.03, 0.055],
              0,
              6,
            ),
            { colour: tone(0.62, 0.17, 135 + (piece % 3) * 8), gloss: 0.3 },
          ),
      ),
      form(
        tube(vecs`0.5 -1.25 -0.3, 1.9 -2.1 -0.5`, () => 0.05, { rows: 4, sides: 8 }),
        { colour: hex("#5a2e1c"), gloss: 0.4 },
      ),
      form(
        tube(vecs`0.42 -1.25 -0.1, 1.95 -2.0 -0.2`, () => 0.05, { rows: 4, sides: 8 }),
        { colour: hex("#5a2e1c"), gloss: 0.4 },
      ),
    ];
  },

  buns({ random }) {
    const bun = ([x, y, z]: Vec): Part =>
      form(
        sheet(26, 48, (u, v) => {
          const around = u * Math.PI * 2,
            down = v * Math.PI;
          const pleat = 1 + 0.055 * Math.sin(around * 14 + (1 - v) * 3) * Math.max(0, 1 - v * 2.2);
          const wide = 0.52 * Math.sin(down) ** 0.8 * pleat;
          return [
            x + wide * Math.sin(around),
            y - 0.36 * Math.cos(down) - 0.09 * Math.exp(-((v / 0.1) ** 2)),
            z + wide * Math.cos(around),
          ];
        }),
        { colour: hex("#fbf1e2"), soft: 0.7, gloss: 0.15 },
      );
    const bamboo: Material = {
      colour: hex("#d9a962"),
      gloss: 0.2,
      texture: texture(256, [0, 0], [1, 1], (pen) => {
        for (let line = 0; line < 60; line++) {
          pen.fillStyle = line % 2 ? "rgba(120,70,20,0.25)" : "rgba(255,230,170,0.25)";
          pen.fillRect(random.next(), 0, 0.006, 1);
        }
      }),
    };
    return [
      {
        open: true,
        sheet: lathe(dots`1.38 -0.62, 1.5 -0.62, 1.5 0, 1.4 0`),
        material: bamboo,
      },
      form(lathe(dots`1.5 -0.56, 1.54 -0.5, 1.54 -0.4, 1.5 -0.34`), {
        ...bamboo,
        colour: hex("#b8823e"),
      }),
      form(lathe(dots`0 -0.3, 1.4 -0.3`), { colour: hex("#e8cf9a") }),
      ...vecs`0 -0.62 0.75, -0.72 -0.62 -0.05, 0.72 -0.62 -0.05, 0 -0.62 -0.7, 0 -1.12 0.02`.map(
        bun,
      ),
    ];
  },

  cake({ main, accent, random }) {
    const cream: Material = { colour: mix(main, white, 0.72), soft: 0.7, gloss: 0.2 };
    const tier = (wide: number, low: number, high: number): Part[] => [
      form(lathe(dots`0 ${high}, ${wide * 0.94} ${high}, ${wide} ${high + 0.07}, ${wide} ${low}`), {
        ...cream,
        texture: texture(128, [0, 0], [1, 1], (pen) => {
          for (let drip = 0; drip < 14; drip++) {
            pen.fillStyle = css(accent);
            pen.beginPath();
            pen.roundRect(drip / 14, 0, 0.045, 0.55 + 0.2 * Math.sin(drip * 7), 0.03);
            pen.fill();
          }
          pen.fillRect(0, 0, 1, 0.47);
        }),
      }),
      ...range(16).map(
        (dab): Part =>
          form(
            ball(
              [
                Math.sin(dab * 0.3927) * wide * 0.98,
                low - 0.06,
                Math.cos(dab * 0.3927) * wide * 0.98,
              ],
              [0.13, 0.13, 0.13],
              0,
              9,
            ),
            cream,
          ),
      ),
    ];
    return [
      form(lathe(dots`0 -0.06, 1.5 -0.06, 1.52 -0.02, 1.4 0`), gold),
      ...tier(1.2, -0.1, -0.95),
      ...tier(0.76, -0.98, -1.7),
      ...range(9).map(
        (berry): Part =>
          form(
            ball(
              [
                Math.sin(berry * 0.7) * 0.5 * (berry ? 1 : 0),
                -1.84,
                Math.cos(berry * 0.7) * 0.5 * (berry ? 1 : 0),
              ],
              [0.15, 0.18, 0.15],
              0,
              12,
            ),
            { colour: hex("#d81e2c"), gloss: 0.6, soft: 0.4 },
          ),
      ),
      ...range(7).map((petal) =>
        leafy(
          tone(0.62, 0.15, 140),
          [random.between(-0.3, 0.3), -1.85, random.between(-0.3, 0.3)],
          [random.between(-0.3, 0.3), -0.25, random.between(-0.3, 0.3)],
          0.07 + petal * 0.002,
        ),
      ),
    ];
  },

  fruit({ random }) {
    const cherry = (x: number, z: number, size: number): Part[] => [
      form(ball([x, -size, z], [size, size * 0.95, size], 0, 22), {
        colour: hex("#b8101e"),
        gloss: 0.9,
        mirror: 0.25,
        soft: 0.4,
      }),
      form(
        tube(
          vecs`${x} ${-size * 1.8} ${z}, ${x * 0.7 + 0.05} ${-size * 2.6} ${z * 0.8}, 0.1 -2.1 0`,
          () => 0.028,
          { rows: 12, sides: 7 },
        ),
        { colour: tone(0.55, 0.12, 130) },
      ),
    ];
    return [
      ...cherry(-0.62, 0.35, 0.5),
      ...cherry(0.5, 0.5, 0.46),
      ...cherry(0.05, -0.5, 0.48),
      leafy(tone(0.56, 0.15, 140), [0.1, -2.1, 0], [0.95, 0.2, 0.2], 0.3),
      leafy(tone(0.5, 0.14, 145), [0.1, -2.1, 0], [-0.8, 0.3, random.between(-0.2, 0.2)], 0.26),
    ];
  },

  melon({ random }) {
    const rind = texture(512, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = css(tone(0.62, 0.13, 135));
      pen.fillRect(0, 0, 1, 1);
      for (const stripe of range(11)) {
        pen.strokeStyle = css(tone(0.32, 0.09, 145));
        pen.lineWidth = 0.03;
        pen.stroke(
          flow(
            range(9).map(
              (step): Dot => [stripe / 11 + 0.04 + random.between(-0.012, 0.012), step / 8],
            ),
          ),
        );
      }
    });
    const flesh = sheet(
      16,
      40,
      (u, v) => [
        1.02 * v * Math.sin(u * Math.PI * 2),
        -1.02 + 1.02 * v * Math.cos(u * Math.PI * 2),
        0,
      ],
      ([x, y]) => [(x + 1.02) / 2.04, (y + 2.04) / 2.04],
    );
    const red = texture(512, [-1, -1], [2, 2], (pen) => {
      for (const [size, colour] of [
        [1, tone(0.55, 0.13, 140)],
        [0.94, tone(0.93, 0.05, 120)],
        [0.87, tone(0.66, 0.2, 22)],
      ] as const) {
        pen.fillStyle = css(colour);
        disc(pen, 0, 0, size);
      }
      for (let seed = 0; seed < 34; seed++) {
        const angle = seed * 2.4,
          far = 0.74 * Math.sqrt((seed + 1) / 34);
        pen.fillStyle = "#23120e";
        oval(pen, Math.cos(angle) * far, Math.sin(angle) * far, 0.045, 0.025, angle);
      }
    });
    const half = within(moved(0.75, 0, 0.6), turned(0.5, -0.15, 0));
    return [
      form(ball([-0.7, -1.05, -0.6], [1.15, 1.05, 1.05], 0, 32), {
        colour: white,
        texture: rind,
        gloss: 0.5,
        mirror: 0.15,
      }),
      {
        open: true,
        sheet: sheet(20, 30, (u, v) => {
          const a = u * Math.PI * 2,
            b = v * Math.PI * 0.5;
          return [
            1.04 * Math.sin(b) * Math.sin(a),
            -1.02 + 1.04 * Math.sin(b) * Math.cos(a),
            -1.0 * Math.cos(b),
          ];
        }),
        material: { colour: white, texture: rind, gloss: 0.5 },
        place: half,
      },
      {
        open: true,
        sheet: flesh,
        material: { colour: white, texture: red, gloss: 0.35, soft: 0.3 },
        place: half,
      },
    ];
  },
} satisfies Record<string, Make>;
