import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { type Dot, disc, fall, flow, oval, ramp, spot, texture } from "../renderer/paint";
import {
  ball,
  box,
  dots,
  form,
  lathe,
  type Material,
  moved,
  type Part,
  rounded,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { dark, glaze, gold, type Make, type Making, metal, range, white } from "./making";
import { props } from "./props";
import { treats } from "./treats";

const words = ["山茶", "清露", "桂月", "云朵", "初雪", "白桃", "松烟", "晨光"];

/** A paper label on the front of something round; u 0.5 is in front. */
function label(
  base: Colour,
  ink: Colour,
  making: Making,
  at: readonly [number, number, number, number],
  paper?: Colour,
  size = 1,
) {
  const [left, top, width, height] = at;
  return texture(512, [0, 0], [1, 1], (pen) => {
    pen.fillStyle = css(base);
    pen.fillRect(0, 0, 1, 1);
    if (paper) {
      pen.fillStyle = css(paper);
      pen.fillRect(left, top, width, height);
    }
    pen.save();
    pen.translate(0.5, top + height * 0.42);
    pen.scale(0.00085 * size, 0.0017 * (size > 1 ? 0.9 : 1));
    pen.fillStyle = css(ink);
    pen.textAlign = "center";
    pen.textBaseline = "middle";
    const name = making.random.pick(words),
      kind = "NATURAL CARE";
    pen.font = `bold 62px ${family("sans", name)}`;
    pen.fillText(name, 0, 0);
    pen.font = `24px ${family("sans", kind)}`;
    pen.fillText(kind, 0, 48);
    pen.restore();
    pen.fillStyle = css(ink, 0.7);
    pen.fillRect(0.5 - width * 0.2, top + height * 0.84, width * 0.4, 0.004);
  });
}

function leafy(colour: Colour, from: Vec, way: Vec, size: number): Part {
  const tip: Vec = [from[0] + way[0], from[1] + way[1], from[2] + way[2]];
  const middle: Vec = [
    from[0] + way[0] * 0.5,
    from[1] + way[1] * 0.5 - size * 0.35,
    from[2] + way[2] * 0.5,
  ];
  return form(
    tube([from, middle, tip], (at) => size * Math.sin(at * Math.PI) ** 0.8, {
      flat: 0.12,
      rows: 14,
      sides: 10,
    }),
    { colour, soft: 0.5, gloss: 0.2 },
  );
}

export const things = {
  ...props,
  ...treats,
  serum(making) {
    const { main, accent } = making;
    return [
      form(
        lathe(
          dots`0 -1.75, 0.3 -1.75, 0.5 -1.68, 0.62 -1.5, 0.64 -1.3, 0.64 -0.2, 0.62 -0.05, 0.5 0, 0 0`,
        ),
        {
          ...glaze(main),
          mirror: 0.6,
          soft: 0.5,
          texture: label(main, white, making, [0.36, 0.38, 0.28, 0.34]),
        },
      ),
      form(lathe(dots`0.28 -2.05, 0.3 -2.02, 0.3 -1.72, 0.28 -1.7`), gold),
      form(lathe(dots`0 -2.75, 0.12 -2.73, 0.17 -2.6, 0.17 -2.2, 0.2 -2.1, 0.26 -2.05`), {
        colour: scale(accent, 0.6),
        gloss: 0.3,
        soft: 0.3,
      }),
    ];
  },
  perfume(making) {
    const { main, accent } = making;
    return [
      form(box([0, -0.85, 0], [0.78, 0.85, 0.42], 0.1), {
        ...glaze(mix(main, white, 0.25)),
        mirror: 0.8,
        soft: 0.8,
        glow: 0.1,
        texture: label(
          mix(main, white, 0.25),
          scale(accent, 0.25),
          making,
          [0.2, 0.3, 0.6, 0.42],
          mix(white, main, 0.1),
          1.7,
        ),
      }),
      form(lathe(dots`0.2 -1.95, 0.2 -1.68`), gold),
      form(box([0, -2.2, 0], [0.32, 0.26, 0.32], 0.1), {
        ...glaze(scale(accent, 0.5)),
        mirror: 0.9,
      }),
    ];
  },
  cream(making) {
    return [
      form(lathe(dots`0 -0.72, 0.7 -0.72, 0.8 -0.66, 0.82 -0.1, 0.76 0, 0 0`), {
        ...glaze(mix(making.main, white, 0.45)),
        soft: 0.5,
        texture: label(
          mix(making.main, white, 0.45),
          scale(making.accent, 0.3),
          making,
          [0.36, 0.45, 0.28, 0.4],
        ),
      }),
      form(lathe(dots`0 -1.12, 0.76 -1.12, 0.83 -1.06, 0.84 -0.74, 0.8 -0.7`), gold),
    ];
  },
  lipstick({ main }) {
    return [
      form(lathe(dots`0.3 -1.1, 0.34 -1.08, 0.34 0, 0 0`), {
        colour: dark,
        gloss: 0.7,
        mirror: 0.7,
      }),
      form(lathe(dots`0.26 -1.6, 0.27 -1.05`), gold),
      {
        open: true,
        sheet: sheet(20, 24, (u, v) => {
          const around = (u * 2 - 1) * Math.PI,
            y = -1.6 - 0.7 * (1 - v);
          const wide = 0.23 * rounded(1 - v, 0.35);
          return [
            wide * Math.sin(around),
            y - 0.25 * Math.sin(around) * (1 - v) * 0.6,
            wide * Math.cos(around),
          ];
        }),
        material: { colour: main, gloss: 0.5, soft: 0.4 },
      },
    ];
  },
  bottle(making) {
    const { main } = making;
    return [
      form(
        lathe(dots`0.2 -2.7, 0.21 -2.2, 0.26 -2.0, 0.5 -1.75, 0.56 -1.5, 0.56 -0.12, 0.5 0, 0 0`),
        {
          ...glaze(mix(main, white, 0.15)),
          mirror: 0.8,
          soft: 0.8,
          glow: 0.08,
          texture: label(
            mix(main, white, 0.1),
            scale(main, 0.25),
            making,
            [0.3, 0.45, 0.4, 0.32],
            white,
          ),
        },
      ),
      form(lathe(dots`0 -2.95, 0.22 -2.93, 0.24 -2.88, 0.24 -2.62`), {
        colour: scale(making.accent, 0.8),
        gloss: 0.4,
      }),
    ];
  },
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
  coffee({ main }) {
    return [
      form(lathe(dots`0 -0.08, 0.95 -0.14, 1.05 -0.2, 0.95 -0.1, 0.5 0, 0 0`), glaze(white)),
      {
        open: true,
        sheet: lathe(dots`0.66 -1.02, 0.7 -1.05, 0.72 -1.0, 0.68 -0.6, 0.5 -0.22, 0.36 -0.14`),
        material: glaze(mix(main, white, 0.3)),
      },
      form(
        tube(vecs`0.66 -0.9 0, 1.0 -0.88 0, 1.02 -0.55 0, 0.6 -0.42 0`, () => 0.07, { rows: 18 }),
        glaze(mix(main, white, 0.3)),
      ),
      {
        open: true,
        sheet: sheet(
          10,
          30,
          (u, v) => [0.66 * v * Math.sin(u * 6.2832), -0.94, 0.66 * v * Math.cos(u * 6.2832)],
          ([x, , z]) => [(x + 0.66) / 1.32, (z + 0.66) / 1.32],
        ),
        material: {
          colour: hex("#7a4a2a"),
          gloss: 0.2,
          texture: texture(256, [-1, -1], [2, 2], (pen) => {
            pen.fillStyle = "#f3e3cd";
            for (const [y, size] of dots`0.35 0.42, 0.02 0.32, -0.26 0.2`) {
              pen.beginPath();
              pen.moveTo(0, y + size * 0.9);
              pen.bezierCurveTo(-size * 1.7, y, -size, y - size, 0, y - size * 0.25);
              pen.bezierCurveTo(size, y - size, size * 1.7, y, 0, y + size * 0.9);
              pen.fill();
              pen.strokeStyle = "#7a4a2a";
              pen.lineWidth = 0.04;
              pen.stroke();
            }
          }),
        },
      },
    ];
  },
  tea({ main, random }) {
    const cup = (x: number, z: number): Part[] => [
      {
        open: true,
        sheet: lathe(dots`0.34 -0.46, 0.36 -0.46, 0.32 -0.2, 0.2 -0.03, 0.16 0`),
        material: glaze(mix(main, white, 0.7)),
        place: moved(x, 0, z),
      },
      form(
        lathe(dots`0 -0.38, 0.32 -0.38`),
        { colour: hex("#b8741e"), gloss: 0.5 },
        moved(x, 0, z),
      ),
    ];
    return [
      form(
        lathe(dots`0 -1.28, 0.4 -1.24, 0.78 -0.9, 0.84 -0.55, 0.66 -0.14, 0.4 0, 0 0`),
        glaze(hex("#7a3a26")),
      ),
      form(
        lathe(dots`0 -1.56, 0.09 -1.54, 0.1 -1.42, 0.05 -1.34, 0.42 -1.26, 0.44 -1.2`),
        glaze(hex("#7a3a26")),
      ),
      form(
        tube(vecs`-0.7 -0.5 0, -1.05 -0.7 0, -1.25 -1.12 0`, (at) => 0.17 - 0.08 * at, {
          rows: 14,
        }),
        glaze(hex("#7a3a26")),
      ),
      form(
        tube(vecs`0.7 -1.0 0, 1.2 -1.05 0, 1.18 -0.5 0, 0.72 -0.32 0`, () => 0.08, { rows: 20 }),
        glaze(hex("#7a3a26")),
      ),
      ...cup(-1.25, 0.9),
      ...cup(1.0, 1.05),
      ...range(3).map((leaf) =>
        leafy(
          tone(0.5, 0.12, 140),
          [1.4 + leaf * 0.1, -0.05, 0.3],
          [random.between(0.3, 0.7), -0.1 * leaf, random.between(-0.4, 0.5)],
          0.16,
        ),
      ),
    ];
  },
  bubbletea({ main, random }) {
    const liquid = texture(256, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = fall(
        pen,
        0,
        1,
        css(mix(main, white, 0.75)),
        css(mix(main, hex("#d8a878"), 0.55)),
        css(hex("#8a5230")),
      );
      pen.fillRect(0, 0, 1, 1);
      for (let pearl = 0; pearl < 90; pearl++) {
        pen.fillStyle = "#2a1612";
        oval(pen, random.next(), random.between(0.74, 0.99), 0.022, 0.03);
        pen.fillStyle = "rgba(255,255,255,.35)";
      }
    });
    return [
      form(lathe(dots`0.72 -2.1, 0.66 -1.2, 0.54 -0.08, 0.5 0, 0 0`), {
        colour: white,
        texture: liquid,
        gloss: 0.5,
        mirror: 0.55,
        soft: 0.5,
      }),
      form(lathe(dots`0 -2.42, 0.4 -2.36, 0.68 -2.2, 0.77 -2.14, 0.76 -2.06`), {
        colour: mix(white, main, 0.15),
        gloss: 0.6,
        mirror: 0.7,
        soft: 0.6,
      }),
      form(
        tube(vecs`0.1 -1.9 0.1, 0.2 -2.6 0.1, 0.3 -3.2 0.12`, () => 0.085, { rows: 8 }),
        { colour: main, gloss: 0.4 },
      ),
    ];
  },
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
  van({ main }) {
    const rubber: Material = { colour: dark, fuzz: 0.2 },
      pane: Material = { colour: hex("#33485a"), gloss: 0.8, mirror: 0.7 };
    return [
      form(box([0, -1.05, 0], [1.75, 0.8, 0.72], 0.1), { colour: white, gloss: 0.5, mirror: 0.25 }),
      form(box([0, -0.72, 0.02], [1.77, 0.42, 0.73], 0.08), {
        colour: main,
        gloss: 0.5,
        mirror: 0.3,
      }),
      ...[-1.05, -0.3, 0.45, 1.2].map(
        (x): Part => form(box([x, -1.38, 0.68], [0.3, 0.22, 0.06], 0.14), pane),
      ),
      form(box([0, -1.92, 0], [1.4, 0.08, 0.6], 0.12), { colour: scale(main, 0.6) }),
      ...[-1.05, 1.05].map(
        (x): Part =>
          form(
            tube(
              vecs`${x} -0.34 0.3, ${x} -0.34 0.6, ${x} -0.34 0.8`,
              (at) => 0.34 * rounded(at, 0.3),
              { front: [0, -1, 0], sides: 26, rows: 12 },
            ),
            rubber,
          ),
      ),
      ...[-1.05, 1.05].map((x): Part => form(ball([x, -0.34, 0.74], [0.15, 0.15, 0.09]), metal)),
      ...[-0.5, 0.5].map(
        (z): Part =>
          form(ball([1.74, -0.78, z], [0.06, 0.13, 0.13]), { colour: hex("#fff4d0"), glow: 0.8 }),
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

export type ThingName = keyof typeof things;

/** Round steps for a product to stand on. */
export function podium(colour: Colour, wide: number): Part[] {
  const stone: Material = { colour, soft: 0.3, gloss: 0.1 };
  const step = (size: number, top: number, bottom: number): Part =>
    form(
      lathe(
        [
          [0, top],
          [size * 0.5, top],
          [size * 0.94, top],
          [size, top + 0.01],
          [size + 0.03, top + 0.04],
          [size + 0.03, bottom],
        ],
        60,
      ),
      top === 0 ? stone : { ...stone, colour: mix(colour, white, 0.15) },
    );
  return [step(wide, 0, 0.45), step(wide * 1.45, 0.42, 1.3)];
}

/** What lies and grows around a product: leaves, pearls, blocks or petals. */
export function garnish({ main, accent, random }: Making): Part[] {
  const kind = random.pick(["leaves", "pearls", "blocks"] as const);
  const around = (turn: number, far: number): Vec => [
    Math.sin(turn) * far,
    0.42,
    Math.cos(turn) * far,
  ];
  if (kind === "leaves") {
    return range(9).map((leaf) => {
      const side = leaf % 2 ? 1 : -1,
        up = random.between(0.5, 2.3);
      return leafy(
        tone(random.between(0.42, 0.62), 0.1, random.pick([140, 150, 165])),
        [side * 1.1, 0.4, -0.9],
        [side * random.between(0.5, 1.5), -up - 0.4, random.between(-0.3, 0.5)],
        random.between(0.2, 0.34),
      );
    });
  }
  return range(8).map((piece): Part => {
    const size = random.between(0.1, 0.32),
      [x, y, z] = around(piece * 0.785 + random.between(-0.2, 0.2), random.between(2.05, 2.3));
    const material: Material = {
      colour: random.pick([accent, mix(main, white, 0.5), white]),
      gloss: 0.5,
      mirror: kind === "pearls" ? 0.4 : 0.05,
      soft: 0.3,
    };
    return form(
      kind === "pearls"
        ? ball([x, y - size, z], [size, size, size], 0, 16)
        : box([x, y - size, z], [size, size, size], 0.05),
      material,
    );
  });
}
