import type { SKRSContext2D } from "@napi-rs/canvas";
import type { Mood } from "../picture/mood";
import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { type Dot, disc, fall, flow, oval, ramp, spot } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { dots } from "../renderer/sculpt";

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

export function sky({ pen, wide, mood, random }: Scene, horizon = 0.7) {
  const [top, middle, low] = mood.sky;
  pen.fillStyle = fall(pen, 0, horizon, css(top), css(middle), css(low));
  pen.fillRect(0, 0, wide, 1);
  const [x, y] = mood.sun;
  spot(pen, x * wide, y, 0.75, 0.6, mood.glow, 0.5);
  if (mood.night > 0.6) {
    pen.fillStyle = "#fff";
    for (let star = 0; star < 90 * wide; star++) {
      pen.globalAlpha = random.between(0.1, 0.8);
      const size = random.between(0.0008, 0.0022);
      pen.fillRect(random.next() * wide, random.next() ** 1.6 * horizon, size, size);
    }
    pen.globalAlpha = 1;
  }
}

export function sun({ pen, wide, mood }: Scene, size = 0.06) {
  const [x, y] = mood.sun;
  spot(pen, x * wide, y, size * 4.5, size * 4.5, mood.glow, 0.55);
  pen.fillStyle = css(mix(mood.glow, white, 0.5), 0.95);
  disc(pen, x * wide, y, size);
}

export function clouds({ pen, wide, mood, random }: Scene, y: number, count: number, size = 0.1) {
  const shade = mix(mood.sky[1], mood.sky[0], 0.35),
    lit = mix(mood.glow, white, mood.night > 0.6 ? 0 : 0.55);
  const bright = mood.night > 0.6 ? 0.16 : 0.6;
  for (let cloud = 0; cloud < count; cloud++) {
    const x = random.next() * wide,
      top = y + random.between(-0.12, 0.1),
      long = size * random.between(0.8, 2);
    const puffs = Array.from(
      { length: 9 },
      () => [random.between(-1, 1), random.next(), random.between(0.4, 1)] as const,
    );
    for (const [dx, up, big] of puffs)
      spot(
        pen,
        x + dx * long,
        top + 0.02 - up * size * 0.25 * (1 - dx * dx),
        long * 0.5 * big,
        size * 0.36 * big,
        shade,
        bright * 0.6,
      );
    for (const [dx, up, big] of puffs)
      spot(
        pen,
        x + dx * long * 0.95 + (mood.sun[0] < 0.5 ? -0.01 : 0.01),
        top - up * size * 0.4 * (1 - dx * dx),
        long * 0.42 * big,
        size * 0.3 * big,
        lit,
        bright,
      );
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
  const hills = flow(dots);
  const edge = flow(dots);
  hills.lineTo(wide, 1.1);
  hills.lineTo(0, 1.1);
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
  pen.stroke(edge);
  pen.restore();
}

export function mist({ pen, wide, mood, random }: Scene, y: number, strength = 0.5, thick = 0.05) {
  for (let patch = 0; patch < 5; patch++) {
    spot(
      pen,
      random.next() * wide,
      y + random.between(-0.02, 0.02),
      wide * random.between(0.35, 0.8),
      thick * random.between(0.7, 1.4),
      mood.haze,
      strength,
    );
  }
}

/** Water from `y` down that mirrors what is already painted above it. */
export function water({ pen, wide, mood, random }: Scene, y: number, colour: Colour) {
  const { canvas } = pen;
  const unit = canvas.height;
  pen.save();
  pen.beginPath();
  pen.rect(0, y, wide, 1 - y);
  pen.clip();
  const high = Math.min(y, 1 - y);
  const bands = 26;
  for (let band = 0; band < bands; band++) {
    const at = band / bands,
      next = (band + 1) / bands;
    const shift = Math.sin(band * 2.3) * 0.004 * (1 + at * 3);
    pen.save();
    pen.translate(shift, y + high * at);
    pen.scale(1, -1);
    pen.drawImage(
      canvas,
      0,
      (y - high * next) * unit,
      canvas.width,
      (high / bands) * unit + 1,
      0,
      -high / bands - 0.002,
      wide,
      high / bands + 0.003,
    );
    pen.restore();
  }
  pen.fillStyle = fall(pen, y, 1, css(mix(colour, mood.haze, 0.75), 0.35), css(colour, 0.8));
  pen.fillRect(0, y, wide, 1 - y);
  for (let glint = 0; glint < 70; glint++) {
    const down = random.next() ** 1.5;
    const x =
      glint % 2
        ? random.next() * wide
        : mood.sun[0] * wide + random.between(-0.1, 0.1) * (0.5 + down);
    pen.fillStyle = css(mood.glow, random.between(0.08, 0.5) * (1 - down * 0.4));
    oval(
      pen,
      x,
      y + 0.005 + down * (1 - y),
      random.between(0.01, 0.05) * (0.4 + down),
      0.0012 + 0.0022 * down,
    );
  }
  pen.restore();
}

/** Beams that fall from the sun or a window. */
export function rays({ pen, wide, mood, random }: Scene, strength = 0.12) {
  const x = mood.sun[0] * wide,
    lean = mood.sun[0] < 0.5 ? 1 : -1;
  pen.save();
  pen.globalCompositeOperation = "screen";
  for (let ray = 0; ray < 6; ray++) {
    const angle = lean * random.between(0.25, 1.1),
      width = random.between(0.03, 0.1);
    pen.fillStyle = ramp(
      pen,
      [x, mood.sun[1]],
      [x + Math.sin(angle), mood.sun[1] + Math.cos(angle)],
      [0, css(mood.glow, strength * 1.6)],
      [1, css(mood.glow, 0)],
    );
    pen.beginPath();
    pen.moveTo(x, mood.sun[1]);
    pen.lineTo(x + 1.5 * Math.sin(angle - width), mood.sun[1] + 1.5 * Math.cos(angle - width));
    pen.lineTo(x + 1.5 * Math.sin(angle + width), mood.sun[1] + 1.5 * Math.cos(angle + width));
    pen.fill();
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
  [x, y]: Dot,
  angle: number,
  long: number,
  leaf: readonly Colour[],
  bark: Colour,
  dense = 1,
) {
  const { pen, random } = scene;
  const tips: Dot[] = [];
  const grow = (fromX: number, fromY: number, way: number, length: number, thick: number) => {
    const bend = way + random.between(-0.25, 0.25);
    const toX = fromX + Math.cos(bend) * length,
      toY = fromY + Math.sin(bend) * length;
    pen.strokeStyle = css(bark);
    pen.lineWidth = thick;
    pen.stroke(
      flow(
        dots`${fromX} ${fromY}, ${fromX + Math.cos(way) * length * 0.5} ${fromY + Math.sin(way) * length * 0.5}, ${toX} ${toY}`,
      ),
    );
    tips.push([toX, toY], [(fromX + toX) / 2, (fromY + toY) / 2]);
    if (length < long * 0.16) return;
    grow(
      toX,
      toY,
      bend + random.between(0.2, 0.6),
      length * random.between(0.55, 0.75),
      thick * 0.6,
    );
    grow(
      toX,
      toY,
      bend - random.between(0.2, 0.6),
      length * random.between(0.6, 0.8),
      thick * 0.62,
    );
  };
  grow(x, y, angle, long * 0.36, long * 0.035);
  for (const [tipX, tipY] of tips) {
    const size = long * 0.05;
    for (let flower = 0; flower < 5 * dense; flower++)
      blossom(
        scene,
        tipX + random.between(-1, 1) * size * 1.7,
        tipY + random.between(-1, 1) * size * 1.4,
        size * random.between(0.35, 0.75),
        random.pick(leaf),
      );
  }
}

function blossom({ pen, random, mood }: Scene, x: number, y: number, size: number, colour: Colour) {
  const turn = random.between(0, 6);
  pen.fillStyle = css(mix(colour, random.chance(0.4) ? mood.glow : scale(colour, 0.6), 0.3), 0.95);
  for (let petal = 0; petal < 5; petal++) {
    const angle = turn + (petal * Math.PI * 2) / 5;
    oval(
      pen,
      x + Math.cos(angle) * size * 0.5,
      y + Math.sin(angle) * size * 0.42,
      size * 0.48,
      size * 0.32,
      angle,
    );
  }
  pen.fillStyle = css(scale(colour, 0.45), 0.7);
  disc(pen, x, y, size * 0.16);
}

/** Cranes far off, in a loose line. */
export function birds({ pen, wide, mood, random }: Scene, y: number, count: number) {
  const from = random.between(0.2, 0.6) * wide;
  pen.strokeStyle = css(mix(mood.sky[0], [0, 0, 0], 0.45), 0.75);
  for (let bird = 0; bird < count; bird++) {
    const x = from + bird * 0.035,
      at = y + random.between(-0.015, 0.015) - bird * 0.008,
      size = random.between(0.008, 0.014);
    pen.lineWidth = size * 0.18;
    pen.stroke(
      flow(dots`${x - size} ${at - size * 0.5}, ${x - size * 0.3} ${at - size * 0.35}, ${x} ${at}`),
    );
    pen.stroke(
      flow(dots`${x} ${at}, ${x + size * 0.3} ${at - size * 0.4}, ${x + size} ${at - size * 0.6}`),
    );
  }
}
