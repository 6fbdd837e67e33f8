import { css, hex, mix, scale, tone } from "../renderer/colour";
import { fall, oval, texture } from "../renderer/paint";
import { dots, form, lathe, moved, type Part, range, sheet, tube, vecs } from "../renderer/sculpt";
import { glaze, label, leafy, type Make, white } from "./making";

/** Cold and hot, with what they are served in. */
export const drinks = {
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
} satisfies Record<string, Make>;
