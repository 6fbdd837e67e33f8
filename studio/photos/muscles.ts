import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { type Dot, redraw } from "../renderer/paint";
import { type Body, between, direction, distance, type Joint } from "./joints";

/** Lies on the body like half an egg; all in dots of the photo. */
interface Muscle {
  at: Dot;
  /** The way of its longer side. */
  run: Dot;
  long: number;
  wide: number;
  high: number;
}

/** The chest, the belly row by row, and the flanks. */
function trunkMuscles({ front, ...body }: Body, isWoman: boolean): Muscle[] {
  const { neck, waist, across, down } = body;
  const half = distance(...body.shoulders) / 2,
    long = distance(neck, waist);
  const place = (side: number, low: number): Dot => [
    neck[0] + across[0] * side * half + down[0] * low * long,
    neck[1] + across[1] * side * half + down[1] * low * long,
  ];
  const chest = { run: across, long: half * 0.55, wide: long * 0.2, high: isWoman ? 0 : 0.5 };
  const flank = { run: down, long: long * 0.26, wide: half * 0.24, high: 0.4 };
  const belly = { run: across, long: half * 0.23, high: isWoman ? 0.35 : 0.5 };
  return [1, -1]
    .flatMap((side): Muscle[] => [
      { ...chest, at: place(side * 0.46, 0.22) },
      ...[0.47, 0.59, 0.71].map((low) => ({
        ...belly,
        at: place(side * 0.2, low),
        wide: long * 0.075,
      })),
      { ...belly, at: place(side * 0.2, 0.87), wide: long * 0.11 },
      { ...flank, at: place(side * 0.62, 0.72) },
    ])
    .map((muscle) => ({ ...muscle, high: muscle.high * front }));
}

function limbMuscles(body: Body, side: 0 | 1): Muscle[] {
  const [shoulder, elbow, wrist] = [body.shoulders[side], body.elbows[side], body.wrists[side]];
  const [hip, knee, ankle] = [body.hips[side], body.knees[side], body.ankles[side]];
  const muscle = (
    from: Joint,
    to: Joint,
    at: number,
    share: number,
    wide: number,
    high: number,
  ) => ({
    at: between(from, to, at),
    run: direction(from, to),
    long: Math.max(distance(from, to) * share, wide * body.metre),
    wide: wide * body.metre,
    high: high * smooth(0.2, 0.6, to[2]),
  });
  return [
    muscle(shoulder, elbow, 0.18, 0.46, 0.065, 0.5),
    muscle(shoulder, elbow, 0.62, 0.42, 0.05, 0.45),
    muscle(elbow, wrist, 0.3, 0.45, 0.04, 0.35),
    muscle(hip, knee, 0.5, 0.5, 0.075, 0.4),
    muscle(knee, ankle, 0.3, 0.32, 0.05, 0.4),
  ];
}

/** How far the muscles stand out at each dot. */
function reliefOf(muscles: Muscle[], width: number, height: number): Float32Array {
  const relief = new Float32Array(width * height);
  for (const { at, run, long, wide, high } of muscles) {
    const [x, y] = at;
    const reach = Math.max(long, wide);
    const right = Math.min(width, x + reach),
      low = Math.min(height, y + reach);
    for (let row = Math.max(0, Math.floor(y - reach)); row < low; row++) {
      for (let column = Math.max(0, Math.floor(x - reach)); column < right; column++) {
        const along = ((column - x) * run[0] + (row - y) * run[1]) / long,
          beside = ((column - x) * run[1] - (row - y) * run[0]) / wide;
        const far = Math.abs(along) ** 2.4 + Math.abs(beside) ** 2.4;
        if (far < 1)
          relief[row * width + column]! += high * (1 - far) ** 1.6 * Math.min(long, wide);
      }
    }
  }
  return relief;
}

interface Modelling {
  isWoman: boolean;
  /** How deep light and shadow are, up to 1.3. */
  depth: number;
  /** How much of each dot belongs to the figure, from 0 to 255. */
  figure: Uint8Array;
}

/** How dark red, green and blue become in a shadow on skin, through which blood shines. */
const warm = [0.3, 0.46, 0.5];

/** Lays light and shadow over a body, as muscles under a light from above have them. */
export function model(photo: Canvas, body: Body, { isWoman, depth, figure }: Modelling) {
  const { width, height } = photo;
  const muscles = [
    ...trunkMuscles(body, isWoman),
    ...limbMuscles(body, 0),
    ...limbMuscles(body, 1),
  ];
  const relief = reliefOf(muscles, width, height);
  const step = Math.max(1, Math.round(body.metre * 0.004));
  redraw(photo, (data) => {
    const skinAt = skinOf(data, width, height, body);
    for (let dot = step * width; dot < (height - step) * width; dot++) {
      const across = relief[dot + step]! - relief[dot - step]!,
        down = relief[dot + step * width]! - relief[dot - step * width]!;
      if (across === 0 && down === 0) continue;
      const light = Math.max(-1, Math.min(1, (across * 0.3 + down * 0.6) / (2 * step)));
      const skin = skinAt(dot);
      // Clothes show less of it.
      const shade = light * depth * (figure[dot]! / 255) ** 4 * (0.3 + 0.7 * skin);
      for (const part of [0, 1, 2]) {
        const old = data[dot * 4 + part]!;
        const dark = 0.42 + (warm[part]! - 0.42) * skin;
        data[dot * 4 + part] = old + shade * (shade < 0 ? dark * old : 0.3 * (255 - old));
      }
    }
  });
}

/** Tells how much a dot has the colour of the cheeks, from 0 to 1. */
function skinOf(data: Uint8ClampedArray, width: number, height: number, { nose, ears }: Body) {
  const toneOf = (dot: number): Dot => {
    const [red = 0, green = 0, blue = 0] = [data[dot * 4], data[dot * 4 + 1], data[dot * 4 + 2]];
    const all = red + green + blue || 1;
    return [red / all, green / all];
  };
  const cheeks = ears.map((ear) => {
    const [x, y] = between(nose, ear, 0.35);
    const column = Math.min(width - 1, Math.max(0, Math.round(x))),
      row = Math.min(height - 1, Math.max(0, Math.round(y)));
    return toneOf(row * width + column);
  });
  const [left = [0, 0], right = left] = cheeks;
  const skin = between(left, right);
  return (dot: number) => Math.exp(-((distance(toneOf(dot), skin) / 0.05) ** 2));
}
