import { css, hex, mix, scale, tone } from "../renderer/colour";
import { disc, fall, flow, oval, ramp, spot, texture } from "../renderer/paint";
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
  turned,
  within,
} from "../renderer/sculpt";
import { coin, dark, glaze, gold, lacquer, type Make, metal, painted, white } from "./making";

/** What people make music, speeches and plans with. */
export const props = {
  microphone({ main }) {
    const mesh = painted(256, css(tone(0.72, 0.01, 260)), (pen) => {
      pen.strokeStyle = css(tone(0.3, 0.01, 260));
      pen.lineWidth = 0.006;
      for (const line of range(44)) {
        pen.stroke(flow(dots`${line / 22 - 1} 0, ${line / 22} 1`));
        pen.stroke(flow(dots`${line / 22} 0, ${line / 22 - 1} 1`));
      }
    });
    return [
      form(
        lathe(dots`0.34 -1.78, 0.36 -1.7, 0.3 -1.5, 0.24 -0.4, 0.2 -0.05, 0.15 0, 0 0`),
        lacquer(main),
      ),
      form(lathe(dots`0.45 -1.98, 0.47 -1.92, 0.47 -1.84, 0.4 -1.76, 0.33 -1.72`), gold),
      form(ball([0, -2.28, 0], [0.5, 0.52, 0.5], 0, 26), {
        colour: white,
        texture: mesh,
        gloss: 0.5,
      }),
      form(box([0, -1.25, 0.27], [0.06, 0.13, 0.03], 0.16), metal),
    ];
  },

  /** A sleeve with its record. */
  record({ main, accent, random }) {
    const cover = texture(400, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = fall(pen, 0, 1, css(scale(main, 0.6)), css(main), css(accent));
      pen.fillRect(0, 0, 1, 1);
      spot(pen, 0.5, 0.52, 0.5, 0.5, mix(accent, white, 0.5), 0.7);
      pen.fillStyle = css(mix(accent, white, 0.75));
      disc(pen, 0.5, 0.5, 0.2);
      for (const row of range(4)) {
        pen.fillStyle = css(scale(main, 0.75 - row * 0.17), 0.9);
        oval(pen, random.next(), 0.92 + row * 0.1, 0.75, 0.35);
      }
    });
    const grooves = texture(512, [-1, -1], [2, 2], (pen) => {
      pen.fillStyle = "#0c0c10";
      pen.fillRect(-1, -1, 2, 2);
      pen.lineWidth = 0.008;
      for (const ring of range(26)) {
        pen.strokeStyle = `rgba(255,255,255,${ring % 3 ? 0.06 : 0.16})`;
        pen.beginPath();
        pen.arc(0, 0, 0.4 + ring * 0.022, 0, 7);
        pen.stroke();
      }
      const shine = pen.createConicGradient(0.6, 0, 0);
      for (const step of range(9))
        shine.addColorStop(step / 8, `rgba(255,255,255,${step % 4 === 1 ? 0.3 : 0})`);
      pen.fillStyle = shine;
      pen.fillRect(-1, -1, 2, 2);
      pen.fillStyle = css(accent);
      disc(pen, 0, 0, 0.32);
    });
    const sleeve = { colour: main, texture: cover, gloss: 0.2 };
    return [
      form(coin([0.62, -1.22, -0.1], 1.12), { colour: dark, texture: grooves, gloss: 0.5 }),
      form(box([-0.38, -1.22, 0.02], [1.22, 1.22, 0.05], 0.03), sleeve),
    ];
  },

  piano({ main }) {
    const wood = lacquer(scale(main, 0.5));
    const keys = painted(512, "#f6f2ea", (pen) => {
      pen.fillStyle = "#15131a";
      for (const key of range(21)) {
        pen.fillRect(key / 21 - 0.0015, 0, 0.003, 1);
        if (key % 7 !== 2 && key % 7 !== 6) pen.fillRect((key + 0.68) / 21, 0, 0.62 / 21, 0.62);
      }
    });
    const staves = painted(200, "#fbf7ee", (pen) => {
      pen.fillStyle = "#3a3238";
      for (const line of range(20))
        pen.fillRect(0.08, 0.12 + Math.floor(line / 5) * 0.21 + (line % 5) * 0.022, 0.84, 0.004);
      for (const note of range(24))
        disc(pen, 0.12 + (note % 6) * 0.15, 0.14 + Math.floor(note / 6) * 0.21, 0.017);
    });
    const board = sheet(
      6,
      30,
      (u, v) => [(u - 0.5) * 2.72, -1.16 + 0.12 * v, 0.42 + 0.62 * v],
      (_, u, v) => [u, v],
    );
    return [
      form(box([0, -1.3, -0.1], [1.55, 1.3, 0.42], 0.05), wood),
      form(box([0, -2.62, -0.08], [1.62, 0.06, 0.5], 0.08), wood),
      form(box([0, -0.98, 0.62], [1.5, 0.11, 0.5], 0.06), wood),
      { open: true, sheet: board, material: { colour: white, texture: keys, gloss: 0.4 } },
      ...[-1, 1].flatMap((side): Part[] => [
        form(box([side * 1.46, -1.14, 0.62], [0.1, 0.16, 0.52], 0.08), wood),
        form(box([side * 1.42, -0.45, 0.98], [0.09, 0.45, 0.09], 0.08), wood),
      ]),
      form(box([0, -1.78, 0.4], [0.62, 0.42, 0.02], 0.04), { colour: white, texture: staves }),
      ...[-0.16, 0, 0.16].map((x) => form(box([x, -0.1, 0.4], [0.05, 0.03, 0.12], 0.1), gold)),
    ];
  },

  /** An open computer that shows a page of a talk. */
  laptop({ main, accent }) {
    const slide = texture(720, [0, 0], [1.6, 1], (pen) => {
      pen.fillStyle = css(dark);
      pen.fillRect(0, 0, 1.6, 1);
      pen.beginPath();
      pen.roundRect(0.045, 0.045, 1.51, 0.91, 0.03);
      pen.clip();
      pen.fillStyle = ramp(pen, [0, 0], [1.6, 1], [0, "#fbfcff"], [1, "#e4ebfb"]);
      pen.fillRect(0, 0, 1.6, 1);
      pen.fillStyle = css(scale(main, 0.5));
      pen.fillRect(0.14, 0.15, 0.62, 0.075);
      pen.fillStyle = css(main, 0.4);
      for (const line of range(4))
        pen.fillRect(0.14, 0.34 + line * 0.085, 0.5 - (line % 2) * 0.1, 0.032);
      for (const [index, tall] of [0.2, 0.32, 0.27, 0.46, 0.6].entries()) {
        pen.fillStyle = css(index === 4 ? accent : main);
        pen.fillRect(0.86 + index * 0.125, 0.84 - tall, 0.085, tall);
      }
    });
    const shell: Material = { colour: tone(0.78, 0.008, 260), gloss: 0.5, mirror: 0.3 };
    const keys: Material = { colour: hex("#1c1d22"), gloss: 0.2 };
    return [
      form(box([0, -0.07, 0.35], [1.62, 0.07, 1.02], 0.05), shell),
      form(box([0, -0.145, 0.1], [1.4, 0.012, 0.45], 0.04), keys),
      form(box([0, -0.145, 0.92], [0.42, 0.008, 0.26], 0.04), glaze(tone(0.7, 0.01, 260))),
      form(
        box([0, -1.03, 0], [1.62, 1.03, 0.05], 0.03),
        { ...shell, mirror: 0, texture: slide },
        within(moved(0, -0.1, -0.66), turned(0, 0.2)),
      ),
    ];
  },
} satisfies Record<string, Make>;
