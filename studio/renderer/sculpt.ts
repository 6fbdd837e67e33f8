import type { Colour } from "./colour";
import { smooth } from "./curves";
import { add, along, cross, dot, grow, less, type Place, unit, type Vec } from "./space";

/** A grid of points with normals; u runs along a row, v down the rows. */
export type Sheet = {
  rows: number;
  columns: number;
  points: Float32Array;
  normals: Float32Array;
  /** Where each point lies on the texture, 0 to 1. */
  places: Float32Array;
};

type Surface = (u: number, v: number) => Vec;

export function sheet(
  rows: number,
  columns: number,
  surface: Surface,
  place?: (point: Vec, u: number, v: number) => readonly [number, number],
): Sheet {
  const points = new Float32Array(rows * columns * 3);
  const places = new Float32Array(rows * columns * 2);
  for (let row = 0, at = 0; row < rows; row++) {
    for (let column = 0; column < columns; column++, at++) {
      const u = column / (columns - 1);
      const v = row / (rows - 1);
      const point = surface(u, v);
      points.set(point, at * 3);
      places.set(place?.(point, u, v) ?? [u, v], at * 2);
    }
  }
  return { rows, columns, points, places, normals: normalsOf(rows, columns, points) };
}

/** A flat piece between a corner and two edges. */
export const flat = (corner: Vec, right: Vec, down: Vec) =>
  sheet(12, 12, (u, v) => [
    corner[0] + right[0] * u + down[0] * v,
    corner[1] + right[1] * u + down[1] * v,
    corner[2] + right[2] * u + down[2] * v,
  ]);

/** A surface that goes around: by the angle, 0 in front, and from its top, 0, to its foot, 1. */
export const mantle = (rows: number, columns: number, surface: Surface) =>
  sheet(rows, columns, (u, v) => surface((u * 2 - 1) * Math.PI, v));

function normalsOf(rows: number, columns: number, points: Float32Array): Float32Array {
  const normals = new Float32Array(points.length);
  const pointAt = (row: number, column: number): Vec => {
    const at = (row * columns + column) * 3;
    return [points[at]!, points[at + 1]!, points[at + 2]!];
  };
  for (let row = 0, at = 0; row < rows; row++) {
    const above = Math.max(0, row - 1),
      below = Math.min(rows - 1, row + 1);
    for (let column = 0; column < columns; column++, at += 3) {
      const left = pointAt(row, Math.max(0, column - 1)),
        right = pointAt(row, Math.min(columns - 1, column + 1));
      const down = less(pointAt(below, column), pointAt(above, column));
      const [x, y, z] = cross(less(right, left), down);
      const length = Math.hypot(x, y, z) || 1;
      normals[at] = x / length;
      normals[at + 1] = y / length;
      normals[at + 2] = z / length;
    }
  }
  return normals;
}

/** How large a surface is. */
export function areaOf({ rows, columns, points }: Sheet): number {
  const pointAt = (at: number): Vec => [points[3 * at]!, points[3 * at + 1]!, points[3 * at + 2]!];
  let area = 0;
  for (let at = 0; at < (rows - 1) * columns; at++) {
    if ((at + 1) % columns === 0) continue;
    const corner = pointAt(at);
    const across = cross(less(pointAt(at + 1), corner), less(pointAt(at + columns), corner));
    area += Math.hypot(...across);
  }
  return area;
}

export type Texture = { width: number; height: number; data: Uint8ClampedArray };

export type Material = {
  colour: Colour;
  texture?: Texture;
  /** 0 dull to 1 polished. */
  gloss?: number;
  /** How clearly the lamps of a studio show in it: glass, lacquer, metal. */
  mirror?: number;
  /** How far light bleeds around the form: skin, wax, petals. */
  soft?: number;
  /** How soft the edge of a cloth or fur looks, 0 to 1. */
  fuzz?: number;
  /** Light of its own. */
  glow?: number;
};

export type Part = {
  sheet: Sheet;
  material: Material;
  place?: Place;
  /** Walls and floors: they throw no shadow and show no light from behind. */
  around?: boolean;
  /** Shows its inside too: a wide sleeve, a skirt, a wall. */
  open?: boolean;
  /** Only hides what is behind it: it stands for someone on a photo. */
  unseen?: boolean;
  /** What it is a part of: a thing or somebody. */
  of?: string;
};

/** The parts of something that has a name; what is a part of something else stays so. */
export const partsOf = (name: string, parts: readonly Part[]): Part[] =>
  parts.map((part) => ({ of: name, ...part }));

export const form = (sheet: Sheet, material: Material, place?: Place): Part => ({
  sheet,
  material,
  ...(place ? { place } : {}),
});

type TubeShape = {
  rows?: number;
  sides?: number;
  /** Depth for a width of 1. */
  flat?: number;
  front?: Vec;
};

/** A tube along a path, as wide everywhere or by the place along it and the angle around it, 0 in front. */
export function tube(
  path: readonly Vec[],
  radius: number | ((at: number, around: number) => number),
  { rows = 18, sides = 14, flat = 1, front = [0, 0, 1] }: TubeShape = {},
): Sheet {
  let forward = front;
  const ribs = Array.from({ length: rows }, (_, row) => {
    const at = row / (rows - 1);
    const run = unit(less(along(path, at + 0.02), along(path, at - 0.02)));
    forward = unit(less(forward, grow(run, dot(forward, run))));
    return { at, middle: along(path, at), forward, side: cross(run, forward) };
  });
  return sheet(rows, sides, (u, v) => {
    const { at, middle, forward: ahead, side } = ribs[Math.round(v * (rows - 1))]!;
    const around = (u * 2 - 1) * Math.PI;
    const wide = typeof radius === "number" ? radius : radius(at, around);
    return add(
      middle,
      add(grow(side, wide * Math.sin(around)), grow(ahead, wide * flat * Math.cos(around))),
    );
  });
}

/** A ball, squarer the higher `square` is. */
export const ball = (middle: Vec, size: Vec, square = 0, detail = 18): Sheet =>
  sheet(detail, detail + 4, bulging(middle, size, 1 - square));

/** Something round or square around a middle: the power is 1 for a ball and 0 for a box. */
const bulging = ([x, y, z]: Vec, [wide, tall, deep]: Vec, power: number): Surface => {
  // The sine of half a turn isn't quite 0: its root would leave boxes open.
  const bend = (value: number) =>
    Math.abs(value) < 1e-9 ? 0 : Math.sign(value) * Math.abs(value) ** power;
  return (u, v) => {
    const around = (u * 2 - 1) * Math.PI,
      out = bend(Math.sin(v * Math.PI));
    return [
      x + wide * out * bend(Math.sin(around)),
      y - tall * bend(Math.cos(v * Math.PI)),
      z + deep * out * bend(Math.cos(around)),
    ];
  };
};

/** A turned form, from a profile of widths and heights, top first. Textures lie around it: u once round, v down. */
export function lathe(profile: readonly (readonly [number, number])[], sides = 36): Sheet {
  const top = profile[0]![1],
    tall = profile.at(-1)![1] - top || 1;
  const surface: Surface = (u, v) => {
    const place = Math.min(0.9999, v) * (profile.length - 1),
      index = Math.floor(place);
    const [fromWide, fromY] = profile[index]!,
      [toWide, toY] = profile[index + 1]!;
    const wide = fromWide + (toWide - fromWide) * (place - index),
      around = (u * 2 - 1) * Math.PI;
    const y = fromY + (toY - fromY) * (place - index);
    return [wide * Math.sin(around), y, wide * Math.cos(around)];
  };
  return sheet(profile.length * 4, sides, surface, ([, y], u) => [u, (y - top) / tall]);
}

/** A box with soft edges around a middle. Textures lie on its front. */
export function box(middle: Vec, size: Vec, edge = 0.12): Sheet {
  const [x, y] = middle,
    [wide, tall] = size;
  return sheet(26, 41, bulging(middle, size, edge * 2.4), ([atX, atY]) => [
    (atX - x + wide) / (2 * wide),
    (atY - y + tall) / (2 * tall),
  ]);
}

/** Fur: tufts that stand off a surface and hang down a little; what faces forward by more than `calm` stays smooth. */
export function furry(smoothSheet: Sheet, long: number, seed: number, calm = 2): Sheet {
  const { rows, columns } = smoothSheet;
  const points = smoothSheet.points.slice();
  const tuft = (row: number, column: number) => {
    const mixed = Math.imul((row * 374761 + column * 668265 + seed * 982451) | 0, 1274126177);
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32;
  };
  for (let row = 1; row < rows - 1; row++) {
    for (let column = 0; column < columns; column++) {
      const at = (row * columns + column) * 3;
      const round = column === columns - 1 ? 0 : column;
      const high =
        long *
        smooth(calm, calm - 0.4, smoothSheet.normals[at + 2]!) *
        (0.65 * tuft(row >> 1, round) + 0.35 * tuft(row, round + 91) - 0.3);
      points[at] = points[at]! + smoothSheet.normals[at]! * high;
      points[at + 1] = points[at + 1]! + (smoothSheet.normals[at + 1]! + 0.5) * high;
      points[at + 2] = points[at + 2]! + smoothSheet.normals[at + 2]! * high;
    }
  }
  const normals = normalsOf(rows, columns, points).map(
    (normal, index) => normal * 0.5 + smoothSheet.normals[index]! * 0.5,
  );
  return { ...smoothSheet, points, normals };
}
