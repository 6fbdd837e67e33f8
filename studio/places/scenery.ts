import type { Path2D, SKRSContext2D } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { facet } from "../picture/shapes";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { dots, range } from "../renderer/sculpt";

/** A place to paint: 1 high and `wide` wide. */
export type Scene = {
  pen: SKRSContext2D;
  wide: number;
  mood: Mood;
  random: Random;
  /** The hue of a studio's background, where one is wanted. */
  ground?: number | "white" | undefined;
};

export type Setting = {
  /** Everything behind the subject. */
  back(scene: Scene): void;
  /** What hangs or flies in front of it. */
  front?(scene: Scene): void;
  /** How much the floor mirrors, 0 to 1. */
  wet?: number;
  /** It has no sky that would tell of the night. */
  isDim?: true;
};

export const petal = tone(0.85, 0.1, 5);

/** Colours one below the other between two heights; the last one goes on below them. */
export function wash({ pen, wide }: Scene, [top, foot]: Dot, ...colours: Colour[]) {
  pen.fillStyle = fall(pen, top, foot, ...colours.map((colour) => css(colour)));
  pen.fillRect(0, top, wide, 1 - top);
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
  if (mood.night > 0.6) stars(scene, 90 * wide, horizon);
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

export function sun({ pen, wide, mood }: Scene, size = 0.06) {
  const [x, y] = mood.sun;
  spot(pen, x * wide, y, size * 4.5, size * 4.5, mood.glow, 0.55);
  pen.fillStyle = css(mix(mood.glow, white, 0.5), 0.95);
  disc(pen, x * wide, y, size);
}

export function clouds({ pen, wide, mood, random }: Scene, y: number, count: number, size = 0.1) {
  const isDark = mood.night > 0.6;
  const shade = mix(mood.sky[1], mood.sky[0], 0.35),
    lit = mix(mood.glow, white, isDark ? 0 : 0.55),
    bright = isDark ? 0.16 : 0.6;
  for (let cloud = 0; cloud < count; cloud++) {
    const x = random.next() * wide,
      top = y + random.between(-0.12, 0.1),
      long = size * random.between(0.8, 2);
    const parts = range(9).map(
      () => [random.between(-1, 1), random.next(), random.between(0.4, 1)] as const,
    );
    for (const isLit of [false, true])
      for (const [aside, up, big] of parts) {
        const rise = up * size * (isLit ? 0.4 : 0.25) * (1 - aside ** 2) - (isLit ? 0 : 0.02);
        const at = [x + aside * long, top - rise, long * 0.45 * big, size * 0.33 * big] as const;
        spot(pen, ...at, isLit ? lit : shade, isLit ? bright : bright * 0.6);
      }
  }
}

/** A rough line from noise over noise, each half as high and twice as fine. */
function rough(random: Random, wide: number, fine: number): (x: number) => number {
  const levels = Array.from({ length: 6 }, (_, level) =>
    Array.from({ length: Math.ceil(wide * fine * 2 ** level) + 3 }, () => random.next()),
  );
  return (x) => {
    let sum = 0,
      total = 0;
    levels.forEach((values, level) => {
      const at = x * fine * 2 ** level,
        index = Math.floor(at),
        t = at - index,
        ease = t * t * (3 - 2 * t),
        weight = 0.52 ** level;
      sum += weight * (values[index]! * (1 - ease) + values[index + 1]! * ease);
      total += weight;
    });
    return sum / total;
  };
}

type Ridge = {
  y: number;
  rise: number;
  far: number;
  colour: Colour;
  fine?: number;
  peaks?: number;
};

/** Hills that fade into haze; `far` is 0 near and 1 at the horizon. */
export function ridge(
  { pen, wide, mood, random }: Scene,
  { y, rise, far, colour, fine = 2.2, peaks = 1 }: Ridge,
) {
  const height = rough(random, wide, fine);
  const dots = Array.from({ length: 141 }, (_, step): Dot => {
    const x = (step / 140) * wide;
    return [x, y - rise * Math.max(0, (height(x) - 0.25) * 1.6) ** peaks];
  });
  const top = Math.min(...dots.map(([, low]) => low));
  const tint = mix(colour, mood.haze, far);
  const hills = below(dots);
  pen.fillStyle = ramp(
    pen,
    [0, top],
    [0, y + 0.03],
    [0, css(mix(tint, mood.glow, 0.1))],
    [0.35, css(tint)],
    [1, css(mix(tint, mood.haze, 0.45 + 0.4 * far))],
  );
  pen.fill(hills);
  pen.save();
  pen.clip(hills);
  pen.lineWidth = 0.007;
  pen.strokeStyle = css(mood.glow, (mood.night > 0.6 ? 0.08 : 0.4) * (1 - far * 0.6));
  pen.stroke(flow(dots));
  pen.restore();
}

export function mist(scene: Scene, y: number, alpha = 0.5, thick = 0.05) {
  const { wide, mood } = scene;
  const size = [wide * 0.35, wide * 0.8] as const;
  const around = { from: y - 0.02, to: y + 0.02, flat: (thick * 1.8) / wide };
  puffs(scene, { count: 5, ...around, size, colours: [mood.haze], alpha });
}

/** Water from `y` down that mirrors what is already painted above it. */
export function water({ pen, wide, mood, random }: Scene, y: number, colour: Colour) {
  const { canvas } = pen;
  const unit = canvas.height,
    high = Math.min(y, 1 - y) / 26;
  pen.save();
  pen.beginPath();
  pen.rect(0, y, wide, 1 - y);
  pen.clip();
  for (const band of range(26)) {
    const waver = Math.sin(band * 2.3) * (0.004 + band * 0.0005);
    const from = [0, (y - high * (band + 1)) * unit, canvas.width, high * unit + 1] as const;
    pen.save();
    pen.translate(waver, y + high * band);
    pen.scale(1, -1);
    pen.drawImage(canvas, ...from, 0, -high - 0.002, wide, high + 0.003);
    pen.restore();
  }
  pen.fillStyle = fall(pen, y, 1, css(mix(colour, mood.haze, 0.75), 0.35), css(colour, 0.8));
  pen.fillRect(0, y, wide, 1 - y);
  for (const glint of range(70)) {
    const down = random.next() ** 1.5,
      aside = random.between(-0.1, 0.1) * (0.5 + down);
    const x = wide * (glint % 2 ? random.next() : mood.sun[0]) + aside;
    const long = random.between(0.01, 0.05) * (0.4 + down);
    pen.fillStyle = css(mood.glow, random.between(0.08, 0.5) * (1 - down * 0.4));
    oval(pen, x, y + 0.005 + down * (1 - y), long, 0.0012 + 0.0022 * down);
  }
  pen.restore();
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
    pen.fillStyle = css(colour, strength * random.between(0.3, 0.9));
    disc(pen, x, y, radius);
  }
  pen.restore();
}

/** Leaves, petals or snow in the air; the nearest are large and soft. */
export function drift(
  { pen, wide, random }: Scene,
  colour: Colour,
  count: number,
  { long = 1.8, size = 0.008 } = {},
) {
  for (let piece = 0; piece < count; piece++) {
    const near = random.next() ** 3;
    const x = random.next() * wide,
      y = random.next(),
      big = size * (0.5 + near * 3.2);
    if (near > 0.45) {
      spot(pen, x, y, big * long * 1.2, big * 1.2, colour, 0.65);
      continue;
    }
    pen.fillStyle = css(mix(colour, white, random.next() * 0.4), 0.9);
    oval(pen, x, y, big * long * 0.6, big * 0.6 * random.between(0.4, 1), random.between(0, 3));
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
      const at = [
        x + random.between(-1.7, 1.7) * size,
        y + random.between(-1.4, 1.4) * size,
      ] as const;
      blossom(scene, at, size * random.between(0.35, 0.75), random.pick(leaf));
    }
}

function blossom({ pen, random, mood }: Scene, [x, y]: Dot, size: number, colour: Colour) {
  const turn = random.between(0, 6);
  pen.fillStyle = css(mix(colour, random.chance(0.4) ? mood.glow : scale(colour, 0.6), 0.3), 0.95);
  for (const petal of range(5)) {
    const angle = turn + (petal * Math.PI * 2) / 5;
    const at = [x + Math.cos(angle) * size * 0.5, y + Math.sin(angle) * size * 0.42] as const;
    oval(pen, ...at, size * 0.48, size * 0.32, angle);
  }
  pen.fillStyle = css(scale(colour, 0.45), 0.7);
  disc(pen, x, y, size * 0.16);
}

/** Cranes far off, in a loose line. */
export function birds({ pen, wide, mood, random }: Scene, height: number, count: number) {
  const from = random.between(0.2, 0.6) * wide;
  pen.strokeStyle = css(scale(mood.sky[0], 0.55), 0.75);
  pen.lineWidth = 0.002;
  for (const bird of range(count)) {
    const x = from + bird * 0.035,
      y = height + random.between(-0.015, 0.015) - bird * 0.008;
    for (const side of [-1, 1])
      pen.stroke(
        flow(dots`${x} ${y}, ${x + side * 0.004} ${y - 0.004}, ${x + side * 0.011} ${y - 0.006}`),
      );
  }
}
