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

/** Turns, then moves: nine numbers of the turn by rows, then the move. */
export type Place = readonly number[];

export const here: Place = [1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0];

export const moved = (x: number, y: number, z = 0): Place => [1, 0, 0, 0, 1, 0, 0, 0, 1, x, y, z];

/** yaw turns to the right, pitch looks down, roll leans clockwise; in radians. */
export function turned(yaw: number, pitch = 0, roll = 0, size = 1): Place {
  const cy = Math.cos(yaw),
    sy = Math.sin(yaw);
  const cp = Math.cos(pitch),
    sp = Math.sin(pitch);
  const cr = Math.cos(roll) * size,
    sr = Math.sin(roll) * size;
  // roll · pitch · yaw
  const m = [cy, 0, sy, sp * sy, cp, -sp * cy, -cp * sy, sp, cp * cy];
  return [
    cr * m[0]! - sr * m[3]!,
    cr * m[1]! - sr * m[4]!,
    cr * m[2]! - sr * m[5]!,
    sr * m[0]! + cr * m[3]!,
    sr * m[1]! + cr * m[4]!,
    sr * m[2]! + cr * m[5]!,
    size * m[6]!,
    size * m[7]!,
    size * m[8]!,
    0,
    0,
    0,
  ];
}

/** First `inner`, then `outer`. */
export function within(outer: Place, inner: Place): Place {
  const result: number[] = [];
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 3; column++) {
      result.push(
        outer[row * 3]! * inner[column]! +
          outer[row * 3 + 1]! * inner[3 + column]! +
          outer[row * 3 + 2]! * inner[6 + column]!,
      );
    }
  }
  return [...result, ...put(outer, [inner[9]!, inner[10]!, inner[11]!])];
}

export function put(place: Place, [x, y, z]: Vec): Vec {
  return [
    place[0]! * x + place[1]! * y + place[2]! * z + place[9]!,
    place[3]! * x + place[4]! * y + place[5]! * z + place[10]!,
    place[6]! * x + place[7]! * y + place[8]! * z + place[11]!,
  ];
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
};

export const form = (sheet: Sheet, material: Material, place?: Place): Part => ({
  sheet,
  material,
  ...(place ? { place } : {}),
});

/** Moves parts together, as one thing. */
export const placed = (parts: readonly Part[], place: Place): Part[] =>
  parts.map((part) => ({ ...part, place: part.place ? within(place, part.place) : place }));

const read = (text: TemplateStringsArray, numbers: readonly number[]) =>
  String.raw({ raw: text }, ...numbers)
    .split(",")
    .map((place) => place.trim().split(/\s+/).map(Number));

/** Places on a plane, written like a path: dots`0 -1.2, 0.4 -1`. */
export const dots = (
  text: TemplateStringsArray,
  ...numbers: number[]
): (readonly [number, number])[] => read(text, numbers).map(([x = 0, y = 0]) => [x, y]);

/** Places in space, written like a path. */
export const vecs = (text: TemplateStringsArray, ...numbers: number[]): Vec[] =>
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

/** The point at `at`, 0 to 1, of a smooth line through points. */
export function along(path: readonly Vec[], at: number): Vec {
  const place = Math.min(0.9999, Math.max(0, at)) * (path.length - 1);
  const index = Math.floor(place),
    t = place - index;
  const a = path[Math.max(0, index - 1)]!,
    b = path[index]!,
    c = path[index + 1]!,
    d = path[Math.min(path.length - 1, index + 2)]!;
  return [
    through(a[0], b[0], c[0], d[0], t),
    through(a[1], b[1], c[1], d[1], t),
    through(a[2], b[2], c[2], d[2], t),
  ];
}

/** Between b and c, on a line that also passes a and d. */
function through(a: number, b: number, c: number, d: number, t: number): number {
  return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * b - a - 3 * c + d)));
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

/** A tube along a path; `radius` tells its width by the place along it and the angle around it, 0 in front. */
export function tube(
  path: readonly Vec[],
  radius: (at: number, around: number) => number,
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
    const wide = radius(at, around);
    return add(
      middle,
      add(grow(side, wide * Math.sin(around)), grow(ahead, wide * flat * Math.cos(around))),
    );
  });
}

/** A ball, squarer the higher `square` is. */
export function ball([x, y, z]: Vec, [wide, tall, deep]: Vec, square = 0, detail = 18): Sheet {
  const bend = (value: number) => Math.sign(value) * Math.abs(value) ** (1 - square);
  return sheet(detail, detail + 4, (u, v) => {
    const around = (u * 2 - 1) * Math.PI,
      down = v * Math.PI;
    return [
      x + wide * bend(Math.sin(down)) * bend(Math.sin(around)),
      y - tall * bend(Math.cos(down)),
      z + deep * bend(Math.sin(down)) * bend(Math.cos(around)),
    ];
  });
}

/** A turned form, from a profile of widths and heights, top first. Textures lie around it: u once round, v from top to bottom. */
export function lathe(profile: readonly (readonly [number, number])[], sides = 36): Sheet {
  const rows = profile.length * 4;
  const top = profile[0]![1],
    tall = profile.at(-1)![1] - top || 1;
  const at = (v: number): readonly [number, number] => {
    const place = Math.min(0.9999, v) * (profile.length - 1),
      index = Math.floor(place),
      part = place - index;
    const [fromWide, fromY] = profile[index]!,
      [toWide, toY] = profile[index + 1]!;
    return [fromWide + (toWide - fromWide) * part, fromY + (toY - fromY) * part];
  };
  return sheet(
    rows,
    sides,
    (u, v) => {
      const [wide, y] = at(v),
        around = (u * 2 - 1) * Math.PI;
      return [wide * Math.sin(around), y, wide * Math.cos(around)];
    },
    ([, y], u) => [u, (y - top) / tall],
  );
}

/** A box with soft edges around a middle. Textures lie on its front. */
export function box([x, y, z]: Vec, [wide, tall, deep]: Vec, edge = 0.12): Sheet {
  const power = edge * 2.4;
  const bend = (value: number) => Math.sign(value) * Math.abs(value) ** power;
  return sheet(
    26,
    41,
    (u, v) => {
      const around = (u * 2 - 1) * Math.PI,
        down = v * Math.PI;
      const s = bend(Math.sin(down));
      return [
        x + wide * s * bend(Math.sin(around)),
        y - tall * bend(Math.cos(down)),
        z + deep * s * bend(Math.cos(around)),
      ];
    },
    ([atX, atY]) => [(atX - x + wide) / (2 * wide), (atY - y + tall) / (2 * tall)],
  );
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
