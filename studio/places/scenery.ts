import { createCanvas, type Path2D, type SKRSContext2D } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { type Colour, css, fromLight, mix, scale, tone, white } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { boxes, type Dot, disc, fall, flow, oval, type Pen, ramp, spot } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { facet } from "../renderer/shapes";
import type { Vec } from "../renderer/space";
import type { ThingName } from "../things/things";

/** A place to paint: 1 high and `wide` wide. */
export type Scene = {
  pen: SKRSContext2D;
  wide: number;
  mood: Mood;
  random: Random;
  /** The hue of a studio's background, where one is wanted. */
  ground?: number | "white" | undefined;
  /** What stands over the door of a shop. */
  sign?: string | undefined;
  /** Nobody stands before it. */
  isOpen?: boolean;
  /** What is afloat is painted by itself, and moves. */
  isMoving?: boolean;
  /** The colours that words give to its parts. */
  paints?: ReadonlyMap<string, Colour> | undefined;
  /** Paints a part that words can name, and sees where that is. */
  watch?: (name: string, draw: () => void) => void;
};

/** Paints a part that words can name. */
export const paintPart = ({ watch }: Scene, name: string, draw: () => void) =>
  watch ? watch(name, draw) : draw();

export type Setting = {
  /** Everything behind the subject. */ back(scene: Scene): void;
  /** What hangs or flies in front of it. */
  front?(scene: Scene): void;
  /** Ships and balloons, so many seconds after the middle of their way. */
  afloat?(scene: Scene, time: number): void;
  /** How much the floor mirrors, 0 to 1. */
  wet?: number;
  /** What is painted there that words may name as a thing. */
  shows?: ThingName;
};

/** How a colour of the land looks at this hour. */
export const lit = ({ mood }: Pick<Scene, "mood">, colour: Colour) =>
  scale(colour, 1 - 0.68 * mood.night);

/** What grows in a colour that words give to it is of several shades. */
export function shadesOf({ paints }: Scene, name: string): readonly Colour[] | undefined {
  const paint = paints?.get(name);
  return paint && [paint, mix(paint, white, 0.2), scale(paint, 0.75)];
}

/** Colours one below the other between two heights; the last one goes on below them. */
export function wash({ pen, wide }: Scene, [top, foot]: Dot, ...colours: Colour[]) {
  boxes(pen, fall(pen, top, foot, ...colours))`0 ${top} ${wide} ${1 - top}`;
}

/** What lies below a line that leads across the scene. */
export function below(line: readonly Dot[]): Path2D {
  const land = flow(line);
  land.lineTo(line.at(-1)![0], 1.2);
  land.lineTo(line[0]![0], 1.2);
  return land;
}

type Puffs = {
  count: number;
  /** Between which heights they lie. */
  from: number;
  to: number;
  /** The smallest and the largest; and how high for their width. */
  size: Dot;
  flat?: number;
  colours: readonly Colour[];
  alpha?: number;
};

/** Soft spots all over a part of the scene: leaves, clouds or flowers. */
export function puffs({ pen, wide, random }: Pick<Scene, "pen" | "wide" | "random">, all: Puffs) {
  const { count, from, to, size, flat = 0.6, colours, alpha = 0.8 } = all;
  for (let puff = 0; puff < count; puff++) {
    const half = random.between(...size);
    const at = [random.next() * wide, random.between(from, to)] as const;
    spot(pen, ...at, half, half * flat, random.pick(colours), alpha);
  }
}

export function sky(scene: Scene, horizon = 0.7) {
  const { pen, wide, mood } = scene;
  wash(scene, [0, horizon], ...mood.sky);
  const [x, y] = mood.sun;
  spot(pen, x * wide, y, 0.75, 0.6, mood.glow, 0.5);
  if (mood.night > 0.8) stars(scene, 90 * wide, horizon);
}

export function stars({ pen, wide, random }: Scene, count: number, horizon: number) {
  pen.fillStyle = "#fff";
  for (let star = 0; star < count; star++) {
    pen.globalAlpha = random.between(0.15, 0.9);
    const size = random.next() ** 4 * 0.004 + 0.0008;
    disc(pen, random.next() * wide, random.next() ** 1.4 * horizon, size);
  }
  pen.globalAlpha = 1;
}

/** The sun, larger when it is low, or by night the moon with its dark seas. */
export function sun({ pen, wide, mood }: Scene, size = 0.06) {
  const [across, y] = mood.sun,
    x = across * wide;
  const isMoon = mood.night > 0.9,
    isLow = y > 0.35;
  const disk = mix(mood.glow, white, isMoon ? 0.3 : 0.7);
  spot(pen, x, y, size * 9, size * 9, mood.glow, isMoon ? 0.22 : 0.5);
  const ring = isLow ? tone(0.8, 0.17, 52) : disk;
  spot(pen, x, y, size * 3.4, size * 3.4, ring, isMoon ? 0.3 : 0.95);
  disc(pen, x, y, isMoon || isLow ? size : size * 0.8, disk);
  const seas = vecs`-0.3 -0.25 0.3, 0.25 0.05 0.24, -0.15 0.4 0.2, 0.35 -0.4 0.13`;
  for (const [aside, down, wide] of isMoon ? seas : [])
    spot(pen, x + aside * size, y + down * size, wide * size, wide * size, mood.sky[2], 0.4);
}

/** A sky of clouds that grow smaller towards the horizon. */
export function clouds({ pen, wide, mood, random }: Scene) {
  // Soft as they are, they need no more dots.
  const fine = Math.min(420, pen.canvas.height),
    columns = Math.ceil(wide * fine),
    rows = Math.ceil(0.62 * fine);
  const rough = roughness(random, { grit: 0.52 });
  const start = random.between(0, 60);
  const isDark = mood.night > 0.6;
  const shade = mix(mood.sky[0], mood.sky[1], 0.6),
    light = mix(mood.glow, white, isDark ? 0 : 0.4);
  const canvas = createCanvas(columns, rows);
  const image = canvas.getContext("2d").createImageData(columns, rows);
  const [sunX, sunY] = mood.sun;
  for (let row = 0, at = 0; row < rows; row++) {
    const high = 1 - row / rows,
      far = 0.42 / (high + 0.16);
    for (let column = 0; column < columns; column++, at += 4) {
      const x = start + (column / columns - 0.5) * wide * far * 1.9,
        y = far * 2.4,
        rise = rough(x, y),
        thick = rise - 0.498;
      if (thick <= 0) continue;
      // They are bright towards the sun, and dark where they are thick.
      const towards = rough(x + (sunX - column / columns) * 0.22, y - (sunY < 0.3 ? 0.1 : -0.1));
      const lit = Math.min(1, Math.max(0, 0.62 + (rise - towards) * 5 - thick));
      for (let part = 0; part < 3; part++)
        image.data[at + part] = 255 * fromLight(shade[part]! + (light[part]! - shade[part]!) * lit);
      image.data[at + 3] =
        255 * Math.min(1, thick * 7) * Math.min(1, high * 5) * (isDark ? 0.25 : 0.92);
    }
  }
  canvas.getContext("2d").putImageData(image, 0, 0);
  pen.drawImage(canvas, 0, 0, wide, 0.62);
}

export function mist(scene: Scene, y: number, alpha = 0.5, thick = 0.05) {
  const { wide, mood } = scene;
  const size = [wide * 0.35, wide * 0.8] as const;
  const around = { from: y - 0.02, to: y + 0.02, flat: (thick * 1.8) / wide };
  puffs(scene, { count: 5, ...around, size, colours: [mood.haze], alpha });
}

/** Water from `y` down that mirrors what is already painted above it: like glass where `clear` is 1. */
export function water({ pen, wide, mood, random }: Scene, y: number, colour: Colour, clear = 0.6) {
  const { canvas } = pen;
  const unit = canvas.height,
    bands = 90,
    high = Math.min(y, 1 - y) / bands;
  pen.save();
  pen.beginPath();
  pen.rect(0, y, wide, 1 - y);
  pen.clip();
  for (const band of range(bands)) {
    const ripple = Math.sin(band * 1.1) + Math.sin(band * 2.9);
    const waver = ripple * 0.002 * (1.1 - clear) * (1 + band / 30);
    const from = [0, (y - high * (band + 1)) * unit, canvas.width, high * unit + 1] as const;
    pen.save();
    pen.translate(waver, y + high * band);
    pen.scale(1, -1);
    pen.drawImage(canvas, ...from, -0.01, -high - 0.002, wide + 0.02, high + 0.003);
    pen.restore();
  }
  const veils = [
    css(mix(colour, mood.haze, 0.5), 0.7 - 0.6 * clear),
    css(colour, 0.98 - 0.5 * clear),
  ];
  boxes(pen, fall(pen, y, 1, ...veils))`0 ${y} ${wide} ${1 - y}`;
  for (const glint of range(110 - 85 * clear)) {
    const down = random.next() ** 1.5,
      aside = random.between(-0.1, 0.1) * (0.5 + down);
    const x = wide * (glint % 2 ? random.next() : mood.sun[0]) + aside;
    const long = random.between(0.01, 0.05) * (0.4 + down);
    pen.fillStyle = css(mood.glow, random.between(0.08, 0.5) * (1 - down * 0.4));
    oval(pen, x, y + 0.005 + down * (1 - y), long, 0.0012 + 0.0022 * down);
  }
  pen.restore();
}

/** Swell on open water, larger towards the viewer. */
export function waves({ pen, wide, mood, random }: Scene, y: number, colour: Colour) {
  for (const wave of range(520)) {
    const near = (wave / 520) ** 1.5,
      at = [random.next() * wide, y + 0.004 + (1 - y) * near] as const,
      long = (0.012 + 0.1 * near) * random.between(0.5, 1.3);
    const light = wave % 3 ? scale(colour, 0.62) : mix(colour, mood.glow, 0.5);
    pen.fillStyle = css(light, random.between(0.12, 0.42));
    oval(pen, ...at, long, 0.0011 + 0.0052 * near);
  }
}

/** Beams that fall from the sun or a window. */
export function rays({ pen, wide, mood, random }: Scene, strength = 0.12) {
  const x = mood.sun[0] * wide,
    [, y] = mood.sun,
    lean = mood.sun[0] < 0.5 ? 1 : -1;
  const light = [0, css(mood.glow, strength * 1.6)] as const;
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (let ray = 0; ray < 6; ray++) {
    const angle = lean * random.between(0.25, 1.1),
      width = random.between(0.03, 0.1);
    const to = (way: number, far: number) =>
      [x + far * Math.sin(way), y + far * Math.cos(way)] as const;
    pen.fillStyle = ramp(pen, [x, y], to(angle, 1), light, [1, css(mood.glow, 0)]);
    facet(pen, [[x, y], to(angle - width, 1.5), to(angle + width, 1.5)]);
  }
  pen.restore();
}

/** Lights out of focus. */
export function bokeh(
  { pen, wide, random }: Scene,
  colours: readonly Colour[],
  count: number,
  [top, bottom]: Dot,
  size = 0.03,
  strength = 0.5,
) {
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (let light = 0; light < count; light++) {
    const x = random.next() * wide,
      y = random.between(top, bottom),
      radius = size * random.between(0.4, 1.2),
      colour = random.pick(colours);
    spot(pen, x, y, radius * 2.2, radius * 2.2, colour, strength * 0.4);
    disc(pen, x, y, radius, css(colour, strength * random.between(0.3, 0.9)));
  }
  pen.restore();
}

/** Leaves or petals in the air; the nearest are large and soft. */
export function drift({ pen, wide, random }: Scene, colour: Colour) {
  for (const _ of range(24)) {
    const near = random.next() ** 3;
    const x = random.next() * wide,
      y = random.next(),
      big = 0.004 + near * 0.0256;
    if (near > 0.45) {
      spot(pen, x, y, big * 2.16, big * 1.2, colour, 0.65);
      continue;
    }
    pen.fillStyle = css(mix(colour, white, random.next() * 0.4), 0.9);
    oval(pen, x, y, big * 1.08, big * 0.6 * random.between(0.4, 1), random.between(0, 3));
  }
}

/** A branch with blossoms or leaves that grows from a point. */
export function branch(
  scene: Scene,
  from: Dot,
  angle: number,
  long: number,
  leaf: readonly Colour[],
  bark: Colour,
) {
  const { pen, random } = scene;
  const tips: Dot[] = [];
  const grow = ([x, y]: Dot, way: number, length: number, thick: number) => {
    const bend = way + random.between(-0.25, 0.25);
    const to = [x + Math.cos(bend) * length, y + Math.sin(bend) * length] as const,
      middle = [x + Math.cos(way) * length * 0.5, y + Math.sin(way) * length * 0.5] as const;
    pen.strokeStyle = css(bark);
    pen.lineWidth = thick;
    pen.stroke(flow([[x, y], middle, to]));
    tips.push(middle, to);
    if (length < long * 0.16) return;
    for (const side of [-1, 1]) {
      const turn = bend + side * random.between(0.2, 0.6);
      grow(to, turn, length * random.between(0.58, 0.78), thick * 0.6);
    }
  };
  grow(from, angle, long * 0.36, long * 0.035);
  const size = long * 0.05;
  for (const [x, y] of tips)
    for (let flower = 0; flower < 7; flower++) {
      const at: Dot = [x + random.between(-1.7, 1.7) * size, y + random.between(-1.4, 1.4) * size];
      blossom(scene, at, size * random.between(0.35, 0.75), random.pick(leaf));
    }
}

/** Around the middle of a flower: how far out they are, how long and how wide, in parts of its size. */
export function petals(
  pen: Pen,
  [x, y]: Dot,
  count: number,
  size: number,
  [far, long, wide]: Vec,
  turn = 0,
) {
  for (const petal of range(count)) {
    const angle = turn + (petal * Math.PI * 2) / count;
    const [across, down] = [Math.cos(angle) * far, Math.sin(angle) * far * 0.85];
    oval(pen, x + across * size, y + down * size, long * size, wide * size, angle);
  }
}

function blossom({ pen, random, mood }: Scene, [x, y]: Dot, size: number, colour: Colour) {
  const turn = random.between(0, 6);
  pen.fillStyle = css(mix(colour, random.chance(0.4) ? mood.glow : scale(colour, 0.6), 0.3), 0.95);
  petals(pen, [x, y], 5, size, [0.5, 0.48, 0.32], turn);
  disc(pen, x, y, size * 0.16, css(scale(colour, 0.45), 0.7));
}
