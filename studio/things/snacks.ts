import { css, hex, scale, tone } from "../renderer/colour";
import { disc, flow, texture } from "../renderer/paint";
import {
  ball,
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
import { glaze, leafy, type Make, white } from "./making";

const baked: Material = { colour: hex("#d38a3c"), gloss: 0.35, soft: 0.4 };
const lettuce = tone(0.66, 0.16, 130);

/** What is eaten from the hand, and rice. */
export const snacks = {
  icecream({ main, random }) {
    const wafer = texture(300, [0, 0], [1, 1], (pen) => {
      pen.fillStyle = "#dca25c";
      pen.fillRect(0, 0, 1, 1);
      pen.strokeStyle = "#a96d30";
      pen.lineWidth = 0.008;
      for (const line of range(24)) {
        pen.stroke(flow(dots`${line / 12 - 1} 0, ${line / 12} 1`));
        pen.stroke(flow(dots`${line / 12} 0, ${line / 12 - 1} 1`));
      }
    });
    const scoops = [hex("#f7ead0"), main, hex("#f2a7b5")];
    return [
      form(lathe(dots`0.62 -1.62, 0.6 -1.5, 0.08 0, 0 0`), { colour: white, texture: wafer }),
      ...vecs`-0.34 -1.86 0.1, 0.36 -1.88 0.05, 0 -2.4 0`.map((at, scoop) =>
        form(ball(at, [0.5, 0.46, 0.5], 0, 26), {
          colour: scoops[scoop] ?? white,
          soft: 0.7,
          fuzz: 0.4,
        }),
      ),
      ...range(22).map((): Part => {
        const turn = random.between(-1.5, 1.5),
          up = random.between(0.2, 1.2);
        const at: Vec = [
          Math.sin(turn) * Math.cos(up) * 0.5,
          -2.4 - Math.sin(up) * 0.46,
          Math.cos(turn) * Math.cos(up) * 0.5,
        ];
        const colour = tone(0.7, 0.17, random.between(0, 360));
        return form(ball(at, [0.05, 0.025, 0.025], 0, 6), { colour, gloss: 0.5 });
      }),
      form(ball([0.04, -2.94, 0.05], [0.14, 0.14, 0.14]), { colour: hex("#c3122a"), gloss: 0.8 }),
    ];
  },

  burger({ random }) {
    const layer = (y: number, wide: number, tall: number, material: Material) =>
      form(ball([0, y, 0], [wide, tall, wide], 0.35, 30), material);
    const leaf = sheet(6, 90, (u, v) => {
      const around = u * Math.PI * 2,
        out = 0.6 + 0.82 * v;
      return [
        out * Math.sin(around),
        -0.98 + 0.09 * v * Math.sin(around * 13) + 0.1 * v ** 3,
        out * Math.cos(around),
      ];
    });
    return [
      layer(-0.28, 1.24, 0.28, baked),
      layer(-0.66, 1.28, 0.2, { colour: hex("#5a2f1a"), fuzz: 0.7 }),
      form(
        sheet(8, 8, (u, v) => {
          const x = (u - 0.5) * 2.3,
            z = (v - 0.5) * 2.3;
          return [x, -0.88 + 0.3 * Math.max(0, Math.hypot(x, z) - 1.1), z];
        }),
        { colour: hex("#ffb92e"), soft: 0.6, gloss: 0.4 },
        turned(0.78),
      ),
      { open: true, sheet: leaf, material: { colour: lettuce, soft: 0.7 } },
      layer(-1.1, 1.16, 0.09, { colour: hex("#d8301f"), gloss: 0.6 }),
      form(lathe(dots`0 -2.06, 0.5 -2, 0.98 -1.74, 1.22 -1.4, 1.2 -1.2, 0 -1.16`, 50), baked),
      ...range(40).map((): Part => {
        const turn = random.between(0, 6.3),
          out = random.between(0.05, 0.85);
        const at: Vec = [Math.sin(turn) * out, -2.05 + 0.36 * out ** 2.2, Math.cos(turn) * out];
        return form(ball(at, [0.05, 0.025, 0.035], 0, 6), { colour: hex("#fbe9c0") });
      }),
    ];
  },

  /** It leans, so that one sees what is on it. */
  pizza({ random }) {
    const top = texture(700, [-1, -1], [2, 2], (pen) => {
      pen.fillStyle = "#a02a10";
      disc(pen, 0, 0, 1);
      pen.fillStyle = "#e2a022";
      for (const _ of range(60)) {
        const turn = random.between(0, 6.3),
          far = 0.86 * Math.sqrt(random.next());
        disc(pen, Math.sin(turn) * far, Math.cos(turn) * far, random.between(0.07, 0.16));
      }
      for (const slice of range(13)) {
        const far = slice < 4 ? 0.32 : 0.7,
          turn = slice * (slice < 4 ? 1.57 : 0.7);
        pen.fillStyle = "#5c0d08";
        disc(pen, Math.sin(turn) * far, Math.cos(turn) * far, 0.135);
        pen.fillStyle = "#961a10";
        disc(pen, Math.sin(turn) * far, Math.cos(turn) * far, 0.118);
      }
      pen.strokeStyle = css(scale(baked.colour, 0.5), 0.5);
      pen.lineWidth = 0.014;
      for (const cut of range(4)) {
        const x = Math.sin(cut * 0.785),
          y = Math.cos(cut * 0.785);
        pen.stroke(
          flow([
            [-x, -y],
            [x, y],
          ]),
        );
      }
    });
    const place = within(moved(0, -1.3, 0), turned(0, -0.95));
    const rim = range(33).map((step): Vec => {
      const turn = (step / 32) * Math.PI * 2;
      return [1.42 * Math.sin(turn), 0, 1.42 * Math.cos(turn)];
    });
    return [
      form(lathe(dots`0 0.02, 1.44 0.02, 1.46 0.12, 0 0.14`, 50), baked, place),
      {
        open: true,
        sheet: sheet(
          10,
          60,
          (u, v) => [1.4 * v * Math.sin(u * 6.2832), 0, 1.4 * v * Math.cos(u * 6.2832)],
          ([x, , z]) => [(x / 1.4 + 1) / 2, (z / 1.4 + 1) / 2],
        ),
        material: { colour: white, texture: top },
        place,
      },
      form(
        tube(rim, () => 0.14, { rows: 70, sides: 14 }),
        baked,
        place,
      ),
      ...range(4).map((leaf) => {
        const turn = leaf * 1.7 + 0.5;
        const green = leafy(
          tone(0.5, 0.13, 140),
          [Math.sin(turn) * 0.35, -0.05, Math.cos(turn) * 0.35],
          [0.3, -0.04, 0.1],
          0.13,
        );
        return { ...green, place };
      }),
    ];
  },

  /** A heaped bowl with its chopsticks. */
  rice({ main, random }) {
    return [
      form(
        lathe(dots`1.12 -1.1, 1.16 -1.12, 1.14 -1, 0.9 -0.45, 0.45 -0.12, 0.48 0, 0 0`),
        glaze(main),
      ),
      form(ball([0, -1.05, 0], [1.06, 0.62, 1.06], 0, 30), { colour: white, soft: 0.7, fuzz: 0.4 }),
      ...range(260).map((): Part => {
        const turn = random.between(0, 6.3),
          out = Math.sqrt(random.next());
        const at: Vec = [
          Math.sin(turn) * out,
          -1.06 - 0.6 * Math.sqrt(Math.max(0, 1 - out * out)),
          Math.cos(turn) * out,
        ];
        return form(
          ball([0, 0, 0], [0.085, 0.034, 0.034], 0, 6),
          { colour: white, soft: 0.8, gloss: 0.3 },
          within(moved(...at), turned(random.between(0, 3), 0, random.between(-0.5, 0.5))),
        );
      }),
      ...[-0.05, 0.12].map((z) =>
        form(
          tube(
            [
              [0.3, -1.5, z + 0.5],
              [2, -2.1, z - 0.2],
            ],
            (at) => 0.035 + 0.02 * at,
            { rows: 5 },
          ),
          { colour: hex("#6a2a1c"), gloss: 0.5 },
        ),
      ),
    ];
  },
} satisfies Record<string, Make>;
