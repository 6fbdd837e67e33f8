import { type Colour, css, hex, mix, scale, tone } from "../renderer/colour";
import { dots, range, rounded, through, vecs } from "../renderer/curves";
import { apart, boxes, type Dot, flow, oval, type Pen, spot, texture } from "../renderer/paint";
import {
  ball,
  form,
  furry,
  lathe,
  type Material,
  type Part,
  sheet,
  tube,
} from "../renderer/sculpt";
import { placed, setAt, type Vec } from "../renderer/space";
import { built, type Piece } from "../things/built";
import { cubes, leafy, type Making, white } from "../things/making";
import { eye } from "./muzzle";
import type { AnimalPose } from "./pose";

interface Model extends Making {
  pose: AnimalPose;
  /** A surface with a face on it, its eyes at this height. */
  faced(colour: Colour, eyes: number, draw?: Draw, size?: number): Material;
}
type Draw = (pen: Pen) => void;

const soft = (colour: Colour): Material => ({ colour, soft: 0.6, fuzz: 0.3, gloss: 0.15 });
const green = tone(0.62, 0.16, 135);
const orange = tone(0.75, 0.17, 57);

/** Textures of bodies lie over this part of the plane. */
const left = -1.7,
  top = -3.8,
  span = 3.8;

const onBody = ([x, y]: Vec) => [(x - left) / span, (y - top) / span] as const;

const blob = (at: Vec, size: Vec, colour: Colour) => form(ball(at, size), soft(colour));
const stalk = (path: readonly Vec[], thick: number, colour: Colour) =>
  form(tube(path, thick), soft(colour));

const horn = (path: readonly Vec[], thick: number, colour: Colour) =>
  form(
    tube(path, (at) => thick * (1 - 0.85 * at)),
    soft(colour),
  );

/** Small things that shine around it. */
const sparks = (places: readonly Vec[], size: Vec, material: Material) =>
  places.map((at) => form(ball(at, size), material));

interface Being {
  /** Its outline from the top down: how wide, and at what height. */ outline: readonly Dot[];
  skin: Colour;
  eyes: number;
  /** Paints on its skin. */
  draw?: Draw;
  /** Anything but round. */
  shape?(around: number, v: number): number;
  material?: Partial<Material>;
  /** How thick its arms are, and the colour of its feet, where it has some. */
  arms?: number;
  feet?: Colour;
  /** How long its fur is. */
  fur?: number;
}

/** A turned body with a face, arms and feet. */
function being(
  { pose, faced }: Model,
  { outline, skin, eyes, draw, shape = () => 1, material, arms, feet, fur }: Being,
): Part[] {
  const last = outline.length - 1;
  const wide = through(outline.map(([width], index) => [index / last, width])),
    high = through(outline.map(([, y], index) => [index / last, y]));
  const surface = (u: number, v: number): Vec => {
    const around = (u * 2 - 1) * Math.PI;
    const out = Math.max(0, wide(v)) * shape(around, v);
    return [out * Math.sin(around), high(v), out * 0.92 * Math.cos(around)];
  };
  const body = sheet(64, 88, surface, onBody);
  const shoulder = eyes + 0.3;
  const from = outline.findIndex(([, y]) => y > shoulder);
  const aside = Math.min(outline[from]![0], outline[from - 1]![0]) * 0.92;
  return [
    form(fur ? furry(body, fur, 7, 0.5) : body, { ...faced(skin, eyes, draw), ...material }),
    ...(arms ? armsOf(pose, skin, [aside, shoulder], arms) : []),
    ...(feet ? feetOf(feet) : []),
  ];
}

const feetOf = (colour: Colour) =>
  [-1, 1].map((side) => blob([side * 0.42, -0.15, 0.35], [0.27, 0.17, 0.33], colour));

/** Short arms; one of them waves. */
const armsOf = (pose: AnimalPose, colour: Colour, [x, y]: Dot, thick: number) =>
  [-1, 1].map((side) => {
    const lift = side > 0 ? pose.wave : (pose.other ?? 0);
    const way = (out: number, low: number, z: number): Vec => [side * (x + out), y + low, z];
    const path = [
      way(0, 0, 0.2),
      way(0.34, 0.2 - 0.3 * lift, 0.42),
      way(0.42, 0.48 - 1.1 * lift, 0.62),
    ];
    const arm = tube(path, (at) => thick * rounded(at, 0.35), { rows: 20 });
    return form(arm, soft(colour));
  });

/** Big eyes, red cheeks and a small mouth. */
function paintFace(pen: Pen, y: number, size: number, { blink, open = 0 }: AnimalPose) {
  apart(pen, [0, y, size], () => {
    for (const side of [-1, 1]) {
      spot(pen, side * 0.66, 0.3, 0.2, 0.13, hex("#ff6a86"), 0.75);
      apart(pen, [side * 0.42, 0], () => eye(pen, 0.22, "#4a3a5a", side, 1 - blink));
    }
    pen.lineWidth = 0.04;
    pen.strokeStyle = "#4a2028";
    pen.fillStyle = "#7a2430";
    if (open > 0.1) oval(pen, 0, 0.33, 0.11, 0.05 + 0.1 * open);
    else pen.stroke(flow(dots`-0.11 0.27, 0 0.34, 0.11 0.27`));
  });
}

/** What some of them have on, or grow in. */
// biome-ignore format: one being a line
const dressed = {
  snowman: built(["carrot", "ball", 0.02, -2.25, 1.05, 0.1, 0.1, 0.36, 0], ["hood", "ball", 0, -1.7, 0, 0.76, 0.17, 0.76], ["hood", "box", 0.36, -1.2, 0.98, 0.15, 0.42, 0.06], ["iron", "ball", 0, -0.85, 1.04, 0.08, 0.08, 0.05], ["iron", "ball", 0, -0.5, 0.98, 0.08, 0.08, 0.05], ["iron", "turned", 0, -3.72, 0.48, -3.7, 0.5, -3.02, 0.82, -2.98, 0.82, -2.92, 0, -2.9]),
  robot: built(["pale", "box", 0, -2.35, 0, 1.12, 0.8, 0.8, 0.3], ["light", "pipe", 0.028, -0.16, -2.06, 0.9, 0, -2, 0.9, 0.16, -2.06, 0.9], ["hood", "ball", -1.18, -2.35, 0, 0.13, 0.3, 0.3], ["hood", "ball", 1.18, -2.35, 0, 0.13, 0.3, 0.3], ["gold", "pipe", 0.04, 0, -3.1, 0, 0, -3.5, 0], ["glow", "ball", 0, -3.55, 0, 0.14, 0.14, 0.14], ["pale", "box", 0, -0.98, 0, 0.72, 0.55, 0.55, 0.3], ["glow", "ball", 0, -1, 0.53, 0.2, 0.2, 0.06]),
  dumpling: built(["bright", "turned", 1.3, -1.3, 1.36, -1.28, 1.3, -0.95, 0.95, -0.35, 0.55, -0.12, 0.55, 0, 0, 0]),
  cactus: built(["clay", "turned", 0.95, -0.95, 1.02, -0.9, 1.02, -0.72, 0.92, -0.7, 0.72, -0.05, 0, 0], ...range(6).map((petal): Piece => ["scarlet", "ball", Math.sin(petal * 1.05) * 0.2, -3.12, 0.1 + Math.cos(petal * 1.05) * 0.2, 0.17, 0.1, 0.17])),
};

/** Small beings that no zoo has. They stand on the floor at y = 0 and are some three high. */
const models = {
  /** Grown from a seed. */
  sprout(model) {
    const skin = tone(0.86, 0.11, model.random.pick([125, 90, 20, 230, 310]));
    const outline = dots`0 -2.5, 0.75 -2.3, 1.08 -1.6, 1.12 -0.9, 0.8 -0.25, 0 -0.12`;
    return [
      ...being(model, { outline, skin, eyes: -1.45, arms: 0.2, feet: scale(skin, 0.7) }),
      stalk(vecs`0 -2.4 0, 0.03 -2.85 0`, 0.06, green),
      leafy(green, [0, -2.8, 0], [0.85, -0.45, 0.1], 0.26),
      leafy(green, [0, -2.8, 0], [-0.8, -0.3, 0.1], 0.23),
    ];
  },
  mushroom(model) {
    const { accent, random } = model;
    const red = mix(accent, tone(0.6, 0.21, 25), 0.6);
    const spotted = texture(512, [0, 0], [1, 0.5], (pen) => {
      boxes(pen, red)`0 0 1 1`;
      pen.fillStyle = css(white);
      for (const dot of range(26)) {
        const [y, size] = [0.06 + 0.4 * random.next(), random.between(0.018, 0.042)];
        oval(pen, (dot * 0.618) % 1, y, size, size);
      }
    });
    const outline = dots`0 -2.1, 0.72 -2, 0.82 -1.4, 0.95 -0.7, 0.8 -0.2, 0 -0.1`;
    const cap = dots`0 -3.3, 0.6 -3.2, 1.15 -2.85, 1.5 -2.3, 1.56 -1.95, 1.4 -1.8, 0.7 -1.9`;
    return [
      ...being(model, { outline, skin: white, eyes: -1.15, arms: 0.16, feet: scale(white, 0.85) }),
      form(lathe(cap, 60), { ...soft(red), texture: spotted }),
    ];
  },
  cloud(model) {
    const sky = mix(white, tone(0.85, 0.07, 235), 0.25);
    const outline = dots`0 -2.5, 0.9 -2.2, 1.2 -1.5, 1.1 -0.8, 0 -0.5`;
    const puffs = vecs`-1.05 -1.25 0.62, 1.05 -1.2 0.66, -0.6 -2.1 0.62, 0.5 -2.3 0.7, 1.35 -0.95 0.4, -1.4 -0.95 0.38`;
    const rain = { colour: tone(0.72, 0.12, 235), gloss: 0.8 };
    return [
      ...being(model, { outline, skin: sky, eyes: -1.45 }),
      ...puffs.map(([x, y, size]) => blob([x, y, -0.25], [size, size * 0.9, size], sky)),
      ...sparks(vecs`-0.7 -0.16 0.3, 0 -0.28 0.3, 0.7 -0.16 0.3`, [0.09, 0.14, 0.09], rain),
    ];
  },
  star({ faced }) {
    const yellow = tone(0.88, 0.16, 90);
    const surface = (u: number, v: number): Vec => {
      const around = (u * 2 - 1) * Math.PI,
        down = v * Math.PI;
      const x = Math.sin(down) * Math.sin(around),
        y = -Math.cos(down);
      const out = 1.17 + 0.48 * Math.cos(Math.atan2(x, -y) * 5) * Math.hypot(x, y) ** 2;
      return [x * out, -1.45 + y * out, 0.62 * Math.sin(down) * Math.cos(around)];
    };
    return [
      form(sheet(64, 90, surface, onBody), { ...faced(yellow, -1.45, undefined, 0.8), glow: 0.25 }),
      ...sparks(vecs`-1.3 -2.6 -0.3, 1.35 -2.2 -0.3`, [0.1, 0.1, 0.1], { colour: white, glow: 1 }),
    ];
  },
  drop(model) {
    const outline = dots`0 -3.3, 0.12 -2.95, 0.5 -2.4, 1.1 -1.5, 1.3 -0.8, 1.1 -0.15, 0 0`;
    const skin = mix(model.main, tone(0.75, 0.13, 225), 0.6);
    const material = { gloss: 0.8, mirror: 0.3, soft: 1 };
    return being(model, { outline, skin, eyes: -1.15, arms: 0.17, material });
  },
  dragon(model) {
    const { main, accent } = model;
    const skin = mix(main, tone(0.68, 0.13, 155), 0.65),
      belly = tone(0.92, 0.07, 90);
    const pairs = [-1, 1].flatMap((side) => {
      const top = vecs`${side * 0.42} -2.8 0, ${side * 0.6} -3.15 0, ${side * 0.5} -3.45 0.05`;
      const wing = sheet(12, 20, (u, v) => {
        const out = side > 0 ? u : 1 - u;
        const edge = v * (0.75 + 0.13 * Math.cos(u * 19));
        return [side * (0.7 + 1.1 * out), -1.5 - 0.75 * Math.sin(out * 2.2) + edge, -0.55];
      });
      return [horn(top, 0.13, belly), { ...form(wing, soft(accent)), open: true }];
    });
    const tail = vecs`0.3 -0.35 -0.5, 1.2 -0.2 -0.3, 1.7 -0.5 0.1, 1.75 -1 0.2`;
    return [
      ...being(model, {
        outline: dots`0 -3, 0.85 -2.75, 1.08 -2.1, 0.8 -1.55, 0.95 -0.9, 0.8 -0.2, 0 -0.1`,
        skin,
        eyes: -2.15,
        arms: 0.17,
        feet: skin,
        draw(pen) {
          pen.fillStyle = css(belly);
          oval(pen, 0, -0.75, 0.58, 0.72);
          pen.strokeStyle = css(scale(belly, 0.7));
          pen.lineWidth = 0.03;
          for (const y of [-1.1, -0.85, -0.6, -0.35])
            pen.stroke(flow(dots`-0.5 ${y}, 0 ${y + 0.06}, 0.5 ${y}`));
        },
      }),
      ...pairs,
      horn(tail, 0.38, skin),
    ];
  },
  snowman(model) {
    return [
      ...being(model, {
        outline: dots`0 -3.1, 0.65 -2.98, 0.9 -2.4, 0.62 -1.75, 1 -1.4, 1.15 -0.8, 0.8 -0.1, 0 0`,
        skin: white,
        eyes: -2.45,
      }),
      ...dressed.snowman(model),
    ];
  },
  robot(model) {
    const { faced, accent, pose } = model;
    const screen = faced(hex("#141a2c"), -2.35, undefined, 0.001);
    const lit: Material = { colour: tone(0.85, 0.13, 200), glow: 1.4 };
    const eye: Vec = [0.15, 0.21 * (1 - 0.85 * pose.blink), 0.05];
    return [
      ...dressed.robot(model),
      ...cubes({ ...screen, gloss: 0.8 }, 0.26)`0 -2.35 0.62 0.9 0.58 0.24`,
      ...sparks(vecs`-0.38 -2.4 0.88, 0.38 -2.4 0.88`, eye, lit),
      ...armsOf(pose, accent, [0.72, -1.2], 0.15),
      ...feetOf(accent),
    ];
  },
  cactus(model) {
    const skin = tone(0.64, 0.13, 150);
    const outline = dots`0 -3.1, 0.62 -2.9, 0.86 -2.2, 0.86 -1.3, 0.7 -0.7`;
    return [
      ...being(model, {
        outline,
        skin,
        eyes: -2,
        arms: 0.22,
        shape: (around) => 1 + 0.035 * Math.cos(around * 14),
      }),
      ...dressed.cactus(model),
    ];
  },
  /** A sweet dumpling in its bowl. */
  dumpling(model) {
    const rice = mix(white, tone(0.95, 0.03, 60), 0.5);
    const outline = dots`0 -2.9, 0.7 -2.7, 1.12 -2, 1.05 -1.2, 0.8 -0.9`;
    return [
      ...being(model, { outline, skin: rice, eyes: -1.95, arms: 0.15, material: { soft: 1 } }),
      ...dressed.dumpling(model),
      leafy(green, [0.05, -2.85, 0], [0.45, -0.35, 0.1], 0.16),
    ];
  },
  flame(model) {
    const fire = (part: number) => tone(0.66 + 0.24 * part, 0.18, 35 + 55 * part);
    const places = vecs`-1.25 -2.1 0, 1.3 -2.55 0, 0.9 -3 0`;
    return [
      ...being(model, {
        outline: dots`0 -3.4, 0.16 -3, 0.5 -2.5, 1 -1.7, 1.12 -0.9, 0.8 -0.2, 0 -0.05`,
        skin: fire(0.1),
        eyes: -1.2,
        arms: 0.15,
        material: { glow: 0.35 },
        shape: (around, v) => 1 + 0.16 * Math.sin(around * 5 + v * 5) * (1 - v) ** 0.7,
        draw(pen) {
          spot(pen, 0, -0.9, 1.3, 1.4, fire(0.9), 1);
          spot(pen, 0, -0.7, 0.9, 0.9, fire(1.1), 0.9);
        },
      }),
      ...sparks(places, [0.1, 0.17, 0.1], { colour: fire(0.7), glow: 0.9 }),
    ];
  },
  strawberry(model) {
    const red = tone(0.6, 0.21, 22);
    const leaves = range(7).map((index) => {
      const way: Vec = [Math.sin(index * 0.9) * 0.85, 0.2, Math.cos(index * 0.9) * 0.8];
      return leafy(green, [0, -2.75, 0], way, 0.2);
    });
    return [
      ...being(model, {
        outline: dots`0 -2.75, 0.85 -2.6, 1.22 -1.95, 1.05 -1.1, 0.62 -0.4, 0 -0.15`,
        skin: red,
        eyes: -1.7,
        arms: 0.15,
        feet: red,
        draw(pen) {
          pen.fillStyle = css(tone(0.88, 0.13, 90));
          for (const row of range(8))
            for (const seed of range(9))
              oval(pen, -1.4 + seed * 0.36 + (row % 2) * 0.18, -2.6 + row * 0.33, 0.035, 0.06);
        },
      }),
      ...leaves,
      stalk(vecs`0 -2.7 0, 0.08 -3.1 0`, 0.07, green),
    ];
  },
  /** Still round as its egg. */
  chick(model) {
    const skin = tone(0.89, 0.14, 92);
    const outline = dots`0 -2.7, 0.8 -2.5, 1.12 -1.8, 1.2 -1, 0.9 -0.3, 0 -0.15`;
    return [
      ...being(model, { outline, skin, eyes: -1.75, fur: 0.1, feet: orange }),
      blob([0, -1.47, 1.08], [0.17, 0.1, 0.2], orange),
      ...[-1.15, 1.15].map((x) => blob([x, -1.15, 0], [0.2, 0.46, 0.4], scale(skin, 0.9))),
      ...[-0.12, 0, 0.12].map((x) => stalk(vecs`${x} -2.62 0, ${x * 2.6} -2.95 0`, 0.04, skin)),
    ];
  },
  penguin(model) {
    return [
      ...being(model, {
        outline: dots`0 -2.95, 0.78 -2.75, 1.02 -2.05, 1.16 -1.1, 0.9 -0.3, 0 -0.15`,
        skin: tone(0.34, 0.06, 260),
        eyes: -2.1,
        arms: 0.2,
        feet: orange,
        draw(pen) {
          pen.fillStyle = css(white);
          for (const side of [-1, 1]) oval(pen, side * 0.36, -2.1, 0.46, 0.5);
          oval(pen, 0, -0.95, 0.82, 1);
        },
      }),
      blob([0, -1.82, 0.98], [0.17, 0.1, 0.18], orange),
      blob([0, -1.46, 0], [1.06, 0.14, 1], model.accent),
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
  const faced: Model["faced"] = (colour, eyes, draw, big = 1) => ({
    ...soft(colour),
    texture: texture(size, [left, top], [span, span], (pen) => {
      boxes(pen, colour)`${left} ${top} ${span} ${span}`;
      draw?.(pen);
      paintFace(pen, eyes, big, pose);
    }),
  });
  const [yaw, , roll] = pose.head;
  const make: (model: Model) => Part[] = models[name];
  const place = setAt([0, floor], yaw, 0, roll * 0.5);
  return placed(make({ ...making, pose, faced }), place);
}
