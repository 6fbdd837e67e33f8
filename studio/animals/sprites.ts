import type { SKRSContext2D } from "@napi-rs/canvas";
import { iris } from "../figures/eye";
import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { type Dot, disc, flow, oval, spot, texture } from "../renderer/paint";
import {
  ball,
  box,
  curve,
  dots,
  form,
  furry,
  lathe,
  type Material,
  moved,
  type Part,
  placed,
  range,
  rounded,
  sheet,
  tube,
  turned,
  type Vec,
  vecs,
  within,
} from "../renderer/sculpt";
import { gold, type Making, white } from "../things/making";
import type { AnimalPose } from "./pose";

interface Model extends Making {
  pose: AnimalPose;
  /** A surface with a face on it, its eyes at this height. */
  faced(colour: Colour, eyeY: number, draw?: Draw, size?: number): Material;
}
type Draw = (pen: SKRSContext2D) => void;

const soft = (colour: Colour): Material => ({ colour, soft: 0.6, fuzz: 0.3, gloss: 0.15 });
const leafGreen = tone(0.62, 0.16, 135);

/** Textures of bodies lie over this part of the plane. */
const left = -1.7,
  top = -3.8,
  span = 3.8;

/** A turned body, from the top down, that may be anything but round. */
function pod(profile: readonly Dot[], shape: (around: number, v: number) => number = () => 1) {
  const last = profile.length - 1;
  const wide = curve(...profile.map(([width], index) => [index / last, width] as const));
  const high = curve(...profile.map(([, y], index) => [index / last, y] as const));
  return sheet(
    64,
    88,
    (u, v) => {
      const around = (u * 2 - 1) * Math.PI;
      const out = Math.max(0, wide(v)) * shape(around, v);
      return [out * Math.sin(around), high(v), out * 0.92 * Math.cos(around)];
    },
    ([x, y]) => [(x - left) / span, (y - top) / span],
  );
}

const feet = (colour: Colour, apart = 0.45, size = 0.3) =>
  [-1, 1].map((side) =>
    form(ball([side * apart, -size * 0.55, 0.35], [size, size * 0.62, size * 1.25]), soft(colour)),
  );

/** Short arms; one of them waves. */
function arms({ pose }: Model, colour: Colour, [x, y]: Dot, size = 0.2): Part[] {
  return [-1, 1].map((side) => {
    const lift = side > 0 ? pose.wave : (pose.other ?? 0);
    const path: Vec[] = [
      [side * x, y, 0.2],
      [side * (x + 0.34), y + 0.2 - 0.3 * lift, 0.42],
      [side * (x + 0.42), y + 0.48 - 1.1 * lift, 0.62],
    ];
    return form(
      tube(path, (at) => size * rounded(at, 0.35), { rows: 20 }),
      soft(colour),
    );
  });
}

const leaf = (from: Vec, to: Vec, wide: number) =>
  form(
    tube(
      [from, [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2 - wide * 0.7, from[2]], to],
      (at) => wide * Math.sin(Math.PI * at ** 0.8),
      { flat: 0.16, rows: 22 },
    ),
    soft(leafGreen),
  );

/** Big eyes, red cheeks and a small mouth. */
function paintFace(pen: SKRSContext2D, y: number, size: number, { blink, open = 0 }: AnimalPose) {
  pen.save();
  pen.translate(0, y);
  pen.scale(size, size);
  for (const side of [-1, 1]) {
    spot(pen, side * 0.66, 0.3, 0.2, 0.13, hex("#ff6a86"), 0.75);
    pen.save();
    pen.translate(side * 0.42, 0);
    if (blink < 0.85) {
      pen.scale(0.86, 1 - blink);
      pen.fillStyle = "#1d1420";
      disc(pen, 0, 0, 0.245);
      iris(pen, 0, 0.005, 0.22, hex("#4a3a5a"), side, 0.6);
    } else {
      pen.strokeStyle = "#2a1a24";
      pen.lineWidth = 0.045;
      pen.stroke(flow(dots`-0.2 0, 0 0.09, 0.2 0`));
    }
    pen.restore();
  }
  pen.lineWidth = 0.04;
  pen.strokeStyle = "#4a2028";
  if (open > 0.1) {
    pen.fillStyle = "#7a2430";
    oval(pen, 0, 0.33, 0.11, 0.05 + 0.1 * open);
  } else pen.stroke(flow(dots`-0.11 0.27, 0 0.34, 0.11 0.27`));
  pen.restore();
}

/** Small beings that no zoo has. They stand on the floor at y = 0 and are some three high. */
const models = {
  /** Grown from a seed. */
  sprout(model) {
    const { faced } = model;
    const skin = tone(0.86, 0.12, 125);
    return [
      form(
        pod(dots`0 -2.5, 0.75 -2.3, 1.08 -1.6, 1.12 -0.9, 0.8 -0.25, 0 -0.12`),
        faced(skin, -1.45),
      ),
      ...feet(scale(skin, 0.7)),
      ...arms(model, skin, [0.98, -1.2]),
      form(
        tube(vecs`0 -2.4 0, 0.03 -2.85 0`, () => 0.06),
        soft(leafGreen),
      ),
      leaf([0, -2.8, 0], [0.85, -3.25, 0.1], 0.26),
      leaf([0, -2.8, 0], [-0.8, -3.1, 0.1], 0.23),
    ];
  },
  mushroom(model) {
    const { faced, accent, random } = model;
    const red = mix(accent, tone(0.6, 0.21, 25), 0.6);
    const cap = texture(512, [0, 0], [1, 0.5], (pen) => {
      pen.fillStyle = css(red);
      pen.fillRect(0, 0, 1, 1);
      pen.fillStyle = css(white);
      for (const dot of range(26)) {
        pen.beginPath();
        const size = random.between(0.018, 0.042);
        pen.ellipse((dot * 0.618) % 1, 0.06 + 0.4 * random.next(), size, size, 0, 0, 7);
        pen.fill();
      }
    });
    return [
      form(pod(dots`0 -2.1, 0.72 -2, 0.82 -1.4, 0.95 -0.7, 0.8 -0.2, 0 -0.1`), faced(white, -1.15)),
      form(
        lathe(dots`0 -3.3, 0.6 -3.2, 1.15 -2.85, 1.5 -2.3, 1.56 -1.95, 1.4 -1.8, 0.7 -1.9`, 60),
        {
          ...soft(red),
          texture: cap,
        },
      ),
      ...feet(scale(white, 0.85), 0.4, 0.25),
      ...arms(model, white, [0.82, -0.95], 0.16),
    ];
  },
  cloud(model) {
    const { faced } = model;
    const puffs: [number, number, number][] = [
      [-1.05, -1.25, 0.62],
      [1.05, -1.2, 0.66],
      [-0.6, -2.1, 0.62],
      [0.5, -2.3, 0.7],
      [1.35, -0.95, 0.4],
      [-1.4, -0.95, 0.38],
    ];
    const sky = mix(white, tone(0.85, 0.07, 235), 0.25);
    return [
      form(pod(dots`0 -2.5, 0.9 -2.2, 1.2 -1.5, 1.1 -0.8, 0 -0.5`), faced(sky, -1.45)),
      ...puffs.map(([x, y, size]) =>
        form(ball([x, y, -0.25], [size, size * 0.9, size]), soft(sky)),
      ),
      ...[-0.7, 0, 0.7].map((x, index) =>
        form(ball([x, -0.16 - 0.12 * (index % 2), 0.3], [0.09, 0.14, 0.09]), {
          colour: tone(0.72, 0.12, 235),
          gloss: 0.8,
        }),
      ),
    ];
  },
  star(model) {
    const { faced } = model;
    const yellow = tone(0.88, 0.16, 90);
    const body = sheet(
      64,
      90,
      (u, v) => {
        const around = (u * 2 - 1) * Math.PI,
          down = v * Math.PI;
        const x = Math.sin(down) * Math.sin(around),
          y = -Math.cos(down);
        const angle = Math.atan2(x, -y);
        const out = 1.02 + 0.42 * Math.cos(angle * 5) * Math.hypot(x, y) ** 2;
        return [x * out * 1.15, -1.45 + y * out * 1.15, 0.62 * Math.sin(down) * Math.cos(around)];
      },
      ([x, y]) => [(x - left) / span, (y - top) / span],
    );
    return [
      form(body, { ...faced(yellow, -1.45, undefined, 0.8), glow: 0.25 }),
      ...[-1.3, 1.35].map((x, index) =>
        form(ball([x, -2.6 + index * 0.4, -0.3], [0.1, 0.1, 0.1]), { colour: white, glow: 1 }),
      ),
    ];
  },
  drop(model) {
    const { faced, main } = model;
    const jelly = mix(main, tone(0.75, 0.13, 225), 0.6);
    return [
      form(pod(dots`0 -3.3, 0.12 -2.95, 0.5 -2.4, 1.1 -1.5, 1.3 -0.8, 1.1 -0.15, 0 0`), {
        ...faced(jelly, -1.15),
        gloss: 0.8,
        mirror: 0.3,
        soft: 1,
      }),
      ...arms(model, jelly, [1.12, -0.9], 0.17),
    ];
  },
  dragon(model) {
    const { faced, main, accent } = model;
    const skin = mix(main, tone(0.68, 0.13, 155), 0.65),
      belly = tone(0.92, 0.07, 90);
    const spikes = range(5).map((index) =>
      form(
        lathe(dots`0 -0.36, 0.15 0`),
        soft(accent),
        within(moved(0, -2.75 + index * 0.5, -0.62 - 0.16 * index), turned(0, 0.9 + 0.12 * index)),
      ),
    );
    const wing = (side: number) =>
      sheet(12, 20, (u, v) => [
        side * (0.7 + 1.1 * (side > 0 ? u : 1 - u)),
        -1.5 - 0.75 * Math.sin((side > 0 ? u : 1 - u) * 2.2) + v * (0.75 + 0.13 * Math.cos(u * 19)),
        -0.55,
      ]);
    return [
      form(
        pod(dots`0 -3, 0.85 -2.75, 1.08 -2.1, 0.8 -1.55, 0.95 -0.9, 0.8 -0.2, 0 -0.1`),
        faced(skin, -2.15, (pen) => {
          pen.fillStyle = css(belly);
          oval(pen, 0, -0.75, 0.58, 0.72);
          pen.strokeStyle = css(scale(belly, 0.7));
          pen.lineWidth = 0.03;
          for (const y of [-1.1, -0.85, -0.6, -0.35])
            pen.stroke(flow(dots`-0.5 ${y}, 0 ${y + 0.06}, 0.5 ${y}`));
        }),
      ),
      ...spikes,
      ...[-1, 1].flatMap((side) => [
        form(
          tube(
            vecs`${side * 0.42} -2.8 0, ${side * 0.6} -3.15 0, ${side * 0.5} -3.45 0.05`,
            (at) => 0.12 * (1 - 0.75 * at) + 0.01,
          ),
          { colour: belly, gloss: 0.4 },
        ),
        { ...form(wing(side), soft(accent)), open: true },
      ]),
      form(
        tube(
          vecs`0.3 -0.35 -0.5, 1.2 -0.2 -0.3, 1.7 -0.5 0.1, 1.75 -1 0.2`,
          (at) => 0.34 * (1 - at) + 0.04,
        ),
        soft(skin),
      ),
      ...feet(skin, 0.5),
      ...arms(model, skin, [0.78, -1.25], 0.17),
    ];
  },
  snowman(model) {
    const { faced, accent } = model;
    return [
      form(ball([0, -0.85, 0], [1.12, 0.92, 1.05], 0, 40), soft(white)),
      form(
        pod(dots`0 -3.1, 0.6 -2.98, 0.88 -2.4, 0.62 -1.8, 0 -1.65`),
        faced(white, -2.45, undefined, 0.72),
      ),
      form(
        tube(vecs`0 -2.28 0.78, 0.04 -2.22 1.35`, (at) => 0.1 * (1 - at) + 0.005),
        soft(tone(0.7, 0.18, 50)),
      ),
      form(ball([0, -1.66, 0], [0.72, 0.17, 0.72]), soft(accent)),
      form(box([0.36, -1.2, 0.98], [0.15, 0.42, 0.06]), soft(accent)),
      ...[-0.75, -0.4].map((y) =>
        form(ball([0, y, 1.04], [0.08, 0.08, 0.05]), { colour: [0.02, 0.02, 0.03], gloss: 0.6 }),
      ),
      form(
        lathe(dots`0 -3.72, 0.48 -3.7, 0.5 -3.02, 0.82 -2.98, 0.82 -2.92, 0 -2.9`),
        soft(hex("#2a2833")),
      ),
    ];
  },
  robot(model) {
    const { faced, main, accent, pose } = model;
    const shell: Material = { colour: mix(main, white, 0.45), gloss: 0.7, mirror: 0.25 };
    const screen = faced(hex("#141a2c"), -2.35, undefined, 0.001);
    const lit: Material = { colour: tone(0.85, 0.13, 200), glow: 1.4 };
    return [
      form(box([0, -2.35, 0], [1.12, 0.8, 0.8], 0.3), shell),
      form(box([0, -2.35, 0.62], [0.9, 0.58, 0.24], 0.26), { ...screen, gloss: 0.8 }),
      ...[-1, 1].flatMap((side) => [
        form(ball([side * 0.38, -2.4, 0.88], [0.15, 0.21 * (1 - 0.85 * pose.blink), 0.05]), lit),
        form(
          lathe(dots`0.26 -0.14, 0.3 0, 0.26 0.14`),
          { colour: accent, gloss: 0.5 },
          within(moved(side * 1.18, -2.35), turned(0, 0, Math.PI / 2)),
        ),
      ]),
      form(
        tube(vecs`-0.16 -2.06 0.9, 0 -2 0.9, 0.16 -2.06 0.9`, () => 0.028),
        lit,
      ),
      form(
        tube(vecs`0 -3.1 0, 0 -3.5 0`, () => 0.04),
        gold,
      ),
      form(ball([0, -3.55, 0], [0.14, 0.14, 0.14]), { colour: accent, glow: 0.8 }),
      form(box([0, -0.98, 0], [0.72, 0.55, 0.55], 0.3), shell),
      form(ball([0, -1, 0.53], [0.2, 0.2, 0.06]), { colour: accent, glow: 0.6 }),
      ...arms(model, accent, [0.72, -1.2], 0.15),
      ...feet(accent, 0.36, 0.28),
    ];
  },
  cactus(model) {
    const { faced, accent } = model;
    const green = tone(0.64, 0.13, 150),
      clay = tone(0.62, 0.12, 45);
    return [
      form(
        pod(
          dots`0 -3.1, 0.62 -2.9, 0.86 -2.2, 0.86 -1.3, 0.7 -0.7`,
          (around) => 1 + 0.035 * Math.cos(around * 14),
        ),
        faced(green, -2),
      ),
      ...[-1, 1].map((side) =>
        form(
          tube(
            vecs`${side * 0.7} ${-1.5 - 0.2 * side} 0, ${side * 1.25} ${-1.5 - 0.2 * side} 0.05, ${side * 1.3} ${-2.15 - 0.2 * side} 0.1`,
            (at) => 0.23 * rounded(at, 0.3),
          ),
          soft(green),
        ),
      ),
      form(lathe(dots`0.95 -0.95, 1.02 -0.9, 1.02 -0.72, 0.92 -0.7, 0.72 -0.05, 0 0`), soft(clay)),
      ...range(6).map((petal) =>
        form(
          ball(
            [Math.sin(petal * 1.05) * 0.2, -3.12, 0.1 + Math.cos(petal * 1.05) * 0.2],
            [0.17, 0.1, 0.17],
          ),
          soft(mix(accent, tone(0.75, 0.16, 0), 0.7)),
        ),
      ),
    ];
  },
  /** A sweet dumpling in its bowl. */
  dumpling(model) {
    const { faced, accent } = model;
    const rice = mix(white, tone(0.95, 0.03, 60), 0.5);
    return [
      form(pod(dots`0 -2.9, 0.7 -2.7, 1.12 -2, 1.05 -1.2, 0.8 -0.9`), {
        ...faced(rice, -1.95),
        soft: 1,
      }),
      form(lathe(dots`1.3 -1.3, 1.36 -1.28, 1.3 -0.95, 0.95 -0.35, 0.55 -0.12, 0.55 0, 0 0`, 60), {
        colour: mix(accent, tone(0.55, 0.12, 250), 0.5),
        gloss: 0.7,
        mirror: 0.25,
      }),
      ...arms(model, rice, [0.95, -1.6], 0.15),
      leaf([0.05, -2.85, 0], [0.5, -3.2, 0.1], 0.16),
    ];
  },
  flame(model) {
    const { faced } = model;
    const fire = (part: number) => tone(0.66 + 0.24 * part, 0.18, 35 + 55 * part);
    return [
      form(
        pod(
          dots`0 -3.4, 0.16 -3, 0.5 -2.5, 1 -1.7, 1.12 -0.9, 0.8 -0.2, 0 -0.05`,
          (around, v) => 1 + 0.16 * Math.sin(around * 5 + v * 5) * (1 - v) ** 0.7,
        ),
        {
          ...faced(fire(0.1), -1.2, (pen) => {
            spot(pen, 0, -0.9, 1.3, 1.4, fire(0.9), 1);
            spot(pen, 0, -0.7, 0.9, 0.9, fire(1.1), 0.9);
          }),
          glow: 0.35,
        },
      ),
      ...[-1.25, 1.3, 0.9].map((x, index) =>
        form(ball([x, -2.1 - index * 0.45, 0], [0.1, 0.17, 0.1]), { colour: fire(0.7), glow: 0.9 }),
      ),
      ...arms(model, fire(0.3), [1, -0.9], 0.15),
    ];
  },
  strawberry(model) {
    const { faced } = model;
    const red = tone(0.6, 0.21, 22);
    return [
      form(
        pod(dots`0 -2.75, 0.85 -2.6, 1.22 -1.95, 1.05 -1.1, 0.62 -0.4, 0 -0.15`),
        faced(red, -1.7, (pen) => {
          pen.fillStyle = css(tone(0.88, 0.13, 90));
          for (const row of range(8))
            for (const seed of range(9)) {
              oval(pen, -1.4 + seed * 0.36 + (row % 2) * 0.18, -2.6 + row * 0.33, 0.035, 0.06);
            }
        }),
      ),
      ...range(7).map((index) => {
        const turn = index * 0.9;
        return leaf([0, -2.75, 0], [Math.sin(turn) * 0.85, -2.55, Math.cos(turn) * 0.8], 0.2);
      }),
      form(
        tube(vecs`0 -2.7 0, 0.08 -3.1 0`, () => 0.07),
        soft(leafGreen),
      ),
      ...feet(red, 0.36, 0.22),
      ...arms(model, red, [1, -1.4], 0.15),
    ];
  },
  /** A chick, still round as its egg. */
  chick(model) {
    const { faced } = model;
    const yellow = tone(0.89, 0.14, 92),
      orange = tone(0.74, 0.17, 55);
    return [
      form(furry(pod(dots`0 -2.7, 0.8 -2.5, 1.12 -1.8, 1.2 -1, 0.9 -0.3, 0 -0.15`), 0.1, 7, 0.5), {
        ...faced(yellow, -1.75),
        fuzz: 0.8,
      }),
      form(ball([0, -1.47, 1.08], [0.17, 0.1, 0.2]), soft(orange)),
      ...[-1, 1].map((side) =>
        form(ball([side * 1.15, -1.15, 0], [0.2, 0.46, 0.4]), soft(scale(yellow, 0.9))),
      ),
      ...feet(orange, 0.4, 0.24),
      ...[-0.12, 0, 0.12].map((x) =>
        form(
          tube(vecs`${x} -2.62 0, ${x * 2.6} -2.95 0`, () => 0.04),
          soft(yellow),
        ),
      ),
    ];
  },
  penguin(model) {
    const { faced, accent } = model;
    const coat = tone(0.34, 0.06, 260);
    return [
      form(
        pod(dots`0 -2.95, 0.78 -2.75, 1.02 -2.05, 1.16 -1.1, 0.9 -0.3, 0 -0.15`),
        faced(coat, -2.1, (pen) => {
          pen.fillStyle = css(white);
          for (const [x, y, wide, tall] of [
            [-0.36, -2.1, 0.46, 0.5],
            [0.36, -2.1, 0.46, 0.5],
            [0, -0.95, 0.82, 1],
          ] as const) {
            oval(pen, x, y, wide, tall);
          }
        }),
      ),
      form(ball([0, -1.82, 0.98], [0.17, 0.1, 0.18]), soft(tone(0.76, 0.17, 60))),
      ...arms(model, coat, [0.92, -1.6], 0.2),
      ...feet(tone(0.76, 0.17, 60), 0.42, 0.26),
      form(ball([0, -1.46, 0], [1.06, 0.14, 1]), soft(accent)),
    ];
  },
} satisfies Record<string, (model: Model) => Part[]>;

export type SpriteName = keyof typeof models;

export const isSprite = (name: string): name is SpriteName => name in models;

/** `floor` is the height of the ground; `detail` the pixels of one unit. */
export function shapeSprite(
  name: SpriteName,
  making: Making,
  pose: AnimalPose,
  floor: number,
  detail: number,
): Part[] {
  const size = Math.min(1024, Math.ceil(detail * span * 1.3));
  const faced: Model["faced"] = (colour, eyeY, draw, big = 1) => ({
    ...soft(colour),
    texture: texture(size, [left, top], [span, span], (pen) => {
      pen.fillStyle = css(colour);
      pen.fillRect(left, top, span, span);
      draw?.(pen);
      paintFace(pen, eyeY, big, pose);
    }),
  });
  const [yaw, , roll] = pose.head;
  const place = within(moved(0, floor), turned(yaw, 0, roll * 0.5));
  const model: Model = { ...making, pose, faced };
  const make: (model: Model) => Part[] = models[name];
  return placed(make(model), place);
}
