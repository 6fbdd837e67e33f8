import type { Colour } from "./colour";

/** x to the right, y down, z towards the viewer. */
export type Vec = readonly [number, number, number];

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
      const spot = place?.(point, u, v);
      points[at * 3] = point[0];
      points[at * 3 + 1] = point[1];
      points[at * 3 + 2] = point[2];
      places[at * 2] = spot ? spot[0] : u;
      places[at * 2 + 1] = spot ? spot[1] : v;
    }
  }
  return { rows, columns, points, places, normals: normalsOf(rows, columns, points) };
}

/** A surface that goes around: by the angle, 0 in front, and from its top, 0, to its foot, 1. */
export const mantle = (rows: number, columns: number, surface: Surface) =>
  sheet(rows, columns, (u, v) => surface((u * 2 - 1) * Math.PI, v));

function normalsOf(rows: number, columns: number, points: Float32Array): Float32Array {
  const normals = new Float32Array(points.length);
  for (let row = 0; row < rows; row++) {
    const above = Math.max(0, row - 1) * columns;
    const below = Math.min(rows - 1, row + 1) * columns;
    for (let column = 0; column < columns; column++) {
      const left = (row * columns + Math.max(0, column - 1)) * 3;
      const right = (row * columns + Math.min(columns - 1, column + 1)) * 3;
      const up = (above + column) * 3;
      const down = (below + column) * 3;
      const ax = points[right]! - points[left]!;
      const ay = points[right + 1]! - points[left + 1]!;
      const az = points[right + 2]! - points[left + 2]!;
      const bx = points[down]! - points[up]!;
      const by = points[down + 1]! - points[up + 1]!;
      const bz = points[down + 2]! - points[up + 2]!;
      const x = ay * bz - az * by;
      const y = az * bx - ax * bz;
      const z = ax * by - ay * bx;
      const length = Math.hypot(x, y, z) || 1;
      const at = (row * columns + column) * 3;
      normals[at] = x / length;
      normals[at + 1] = y / length;
      normals[at + 2] = z / length;
    }
  }
  return normals;
}

// biome-ignore format: three rows of a turn, and a move
/** Turns, then moves. */
export type Place = readonly [
  number, number, number,
  number, number, number,
  number, number, number,
  number, number, number,
];

export const moved = (x: number, y: number, z = 0): Place => [1, 0, 0, 0, 1, 0, 0, 0, 1, x, y, z];

export const here = moved(0, 0);

/** So many times as wide, as high and as deep. */
// biome-ignore format: as a place is written
export const stretched = (x: number, y: number, z: number): Place => [x, 0, 0, 0, y, 0, 0, 0, z, 0, 0, 0];

/** yaw turns to the right, pitch looks down, roll leans clockwise; in radians. */
export function turned(yaw: number, pitch = 0, roll = 0, size = 1): Place {
  const [cy, sy] = [Math.cos(yaw), Math.sin(yaw)],
    [cp, sp] = [Math.cos(pitch), Math.sin(pitch)],
    [cr, sr] = [Math.cos(roll) * size, Math.sin(roll) * size];
  const aside: Place = [cy, 0, sy, 0, 1, 0, -sy, 0, cy, 0, 0, 0],
    down: Place = [1, 0, 0, 0, cp, -sp, 0, sp, cp, 0, 0, 0],
    around: Place = [cr, -sr, 0, sr, cr, 0, 0, 0, size, 0, 0, 0];
  return within(around, within(down, aside));
}

/** First `inner`, then `outer`. */
export function within(outer: Place, inner: Place): Place {
  const [ax, bx, cx, ay, by, cy, az, bz, cz, ...move] = inner;
  const way = (x: number, y: number, z: number) =>
    less(put(outer, [x, y, z]), put(outer, [0, 0, 0]));
  const [a, b, c] = [way(ax, ay, az), way(bx, by, bz), way(cx, cy, cz)] as const;
  return [a[0], b[0], c[0], a[1], b[1], c[1], a[2], b[2], c[2], ...put(outer, move)];
}

/** Turned where it is, then moved to a place. */
export const setAt = (
  place: readonly [number, number, number?],
  ...turn: Parameters<typeof turned>
): Place => within(moved(...place), turned(...turn));

export const put = (
  [ax, bx, cx, ay, by, cy, az, bz, cz, mx, my, mz]: Place,
  [x, y, z]: Vec,
): Vec => [
  ax * x + bx * y + cx * z + mx,
  ay * x + by * y + cy * z + my,
  az * x + bz * y + cz * z + mz,
];

/** Turns about a point that stays where it is. */
export const about = (pivot: Vec, turn: Place) =>
  within(moved(...pivot), within(turn, moved(...grow(pivot, -1))));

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
};

export const form = (sheet: Sheet, material: Material, place?: Place): Part => ({
  sheet,
  material,
  ...(place ? { place } : {}),
});

/** Moves parts together, as one thing. */
export const placed = (parts: readonly Part[], place: Place): Part[] =>
  parts.map((part) => ({ ...part, place: part.place ? within(place, part.place) : place }));

/** What is made of rows of numbers that are written like a path. */
export type Written<Made> = (text: TemplateStringsArray, ...numbers: number[]) => Made;

/** The rows themselves. */
export const read = (text: TemplateStringsArray, numbers: readonly number[]) =>
  String.raw({ raw: text }, ...numbers)
    .split(",")
    .map((place) => place.trim().split(/\s+/).map(Number));

/** Places on a plane, written like a path: dots`0 -1.2, 0.4 -1`. */
export const dots: Written<(readonly [number, number])[]> = (text, ...numbers) =>
  read(text, numbers).map(([x = 0, y = 0]) => [x, y]);

/** Places in space, written like a path. */
export const vecs: Written<Vec[]> = (text, ...numbers) =>
  read(text, numbers).map(([x = 0, y = 0, z = 0]) => [x, y, z]);

/** 0, 1, 2 and so on, for `count` pieces that are alike. */
export const range = (count: number) => Array.from({ length: count }, (_, index) => index);

/** A smooth curve through knots [at, value], at rising. */
export function curve(...knots: (readonly [number, number])[]): (at: number) => number {
  let lastAt = Number.NaN;
  let last = 0;
  return (at) => {
    // A sheet asks for the same place all along a row.
    if (at === lastAt) return last;
    let index = 0;
    while (index < knots.length - 2 && at > knots[index + 1]![0]) index++;
    const from = knots[index]!;
    const to = knots[index + 1]!;
    const before = knots[index - 1] ?? from;
    const after = knots[index + 2] ?? to;
    const width = to[0] - from[0];
    const t = Math.min(1, Math.max(0, (at - from[0]) / width));
    const leave = ((to[1] - before[1]) / (to[0] - before[0])) * width;
    const arrive = ((after[1] - from[1]) / (after[0] - from[0])) * width;
    lastAt = at;
    last =
      (2 * t ** 3 - 3 * t ** 2 + 1) * from[1] +
      (t ** 3 - 2 * t ** 2 + t) * leave +
      (3 * t ** 2 - 2 * t ** 3) * to[1] +
      (t ** 3 - t ** 2) * arrive;
    return last;
  };
}

export const bump = (distance: number, width: number) =>
  Math.exp(-(distance * distance) / (width * width));

/** Of some numbers the one in the middle of their order. */
export const middleOf = (values: readonly number[]) =>
  values.toSorted((one, other) => one - other)[values.length >> 1] ?? 0;

/** Numbers at even distances. */
export const steps = (from: number, to: number, apart: number) =>
  Array.from({ length: Math.max(1, Math.ceil((to - from) / apart)) }, (_, at) => from + at * apart);

export function smooth(from: number, to: number, at: number): number {
  const t = Math.min(1, Math.max(0, (at - from) / (to - from)));
  return t * t * (3 - 2 * t);
}

export const add = (a: Vec, b: Vec): Vec => [a[0] + b[0], a[1] + b[1], a[2] + b[2]];
export const less = (a: Vec, b: Vec): Vec => [a[0] - b[0], a[1] - b[1], a[2] - b[2]];
export const grow = (a: Vec, by: number): Vec => [a[0] * by, a[1] * by, a[2] * by];
export const dot = (a: Vec, b: Vec) => a[0] * b[0] + a[1] * b[1] + a[2] * b[2];
export const cross = (a: Vec, b: Vec): Vec => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];
export const between = (a: Vec, b: Vec, part: number): Vec => add(a, grow(less(b, a), part));

export function unit(a: Vec): Vec {
  return grow(a, 1 / (Math.hypot(...a) || 1));
}

/** A closed line: a point for each angle, once around. */
export const loop = (point: (turn: number) => Vec): Vec[] =>
  range(33).map((step) => point((step / 16) * Math.PI));

/** The point at `at`, 0 to 1, of a smooth line through points. */
export function along(path: readonly Vec[], at: number): Vec {
  const place = Math.min(0.9999, Math.max(0, at)) * (path.length - 1);
  const index = Math.floor(place),
    t = place - index;
  const a = path[Math.max(0, index - 1)]!,
    b = path[index]!,
    c = path[index + 1]!,
    d = path[Math.min(path.length - 1, index + 2)]!;
  const part = (axis: 0 | 1 | 2) => {
    const [before, from, to, after] = [a[axis], b[axis], c[axis], d[axis]];
    const bend = 2 * before - 5 * from + 4 * to - after + t * (3 * from - before - 3 * to + after);
    return from + 0.5 * t * (to - before + t * bend);
  };
  return [part(0), part(1), part(2)];
}

/** Closes a tube's end with a round cap over the last `part` of it. */
export const rounded = (at: number, part = 0.2) =>
  Math.sqrt(Math.max(0, 1 - Math.max(0, (at - 1 + part) / part) ** 2));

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

/** A turned form, from a profile of widths and heights, top first. Textures lie around it: u once round, v from top to bottom. */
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
