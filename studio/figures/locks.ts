import { range, smooth } from "../renderer/curves";
import type { Random } from "../renderer/random";
import { type Sheet, sheet } from "../renderer/sculpt";
import { add, along, cross, dot, grow, less, unit, type Vec } from "../renderer/space";
import { arc, hairline, outward, over } from "./skull";

/** A bunch of hair along a path, in the head's coordinates; `root` and `tip` tell how wide its ends are. */
export type Lock = {
  path: readonly Vec[];
  width: number;
  thick?: number;
  root?: number;
  tip?: number;
};

export function lockSheet(
  { path, width, thick = 0.035, root = 0.45, tip = 0.08 }: Lock,
  shift: number,
): Sheet {
  const rows = 3 + path.length * 3;
  const ribs = range(rows).map((row) => {
    const at = row / (rows - 1);
    const middle = along(path, at),
      out = outward(middle);
    const side = unit(cross(less(along(path, at + 0.03), along(path, at - 0.03)), out));
    const begin = root + (1 - root) * smooth(0, 0.3, at),
      end = tip + (1 - tip) * smooth(1, 0.55, at);
    const wide = width * begin * end;
    return { middle, side: grow(side, wide), out: grow(out, Math.min(thick, wide)) };
  });
  const surface = (u: number, v: number) => {
    const { middle, side, out } = ribs[Math.round(v * (rows - 1))]!;
    const turn = (u - 0.5) * Math.PI;
    return add(middle, add(grow(side, Math.sin(turn)), grow(out, Math.cos(turn))));
  };
  return smoothed(sheet(rows, 6, surface, (_, u, v) => [(shift % 0.8) + u * 0.2, v]));
}

/** Hair is lit as one mass: each lock leans its normals towards that of the head. */
function smoothed(lock: Sheet): Sheet {
  const { points, normals } = lock;
  for (let at = 0; at < points.length; at += 3) {
    const out = outward([points[at]!, points[at + 1]!, points[at + 2]!]);
    const own: Vec = [normals[at]!, normals[at + 1]!, normals[at + 2]!];
    normals.set(add(grow(own, dot(own, out) < 0 ? -0.5 : 0.5), grow(out, 0.6)), at);
  }
  return lock;
}

/** So many places from 0 to 1. */
export const evenly = (count: number) => range(count).map((index) => index / (count - 1));

type Parting = {
  parting?: number;
  length?: number;
  lift?: number;
  /** How large its curls are, and how many lie one below the other. */
  curls?: readonly [size: number, count: number];
};

/** The same way in curls, which begin where hair leaves the head. */
function curled(path: readonly Vec[], [size, count]: readonly [number, number], from: number) {
  return evenly(Math.ceil(count * 6) + 6).map((at): Vec => {
    const middle = along(path, at),
      out = outward(middle);
    const side = unit(cross(less(along(path, at + 0.03), along(path, at - 0.03)), out));
    const turn = from + at * count * 2 * Math.PI,
      wide = size * smooth(0.06, 0.35, at);
    return add(middle, add(grow(side, wide * Math.sin(turn)), grow(out, wide * Math.cos(turn))));
  });
}

/** Falls from a parting over both sides, in front of the shoulders and behind them. */
export function parted(
  random: Random,
  { parting = 0, length = 2.4, lift = 0.1, curls }: Parting,
): Style {
  const path = (side: number, back: number, loose: number, end = length): Vec[] => {
    const up = 0.66 + 1.2 * Math.min(1, back * 1.15);
    const root = over(parting * (1 - back * 0.6) + side * 0.03, up, 0.045);
    const ear = over(side * (1.02 + 1.95 * back), -0.12, lift + loose);
    const inFront = back < 0.3;
    const [x, , z] = ear;
    const falls = [0.65, 1.2, 1.75, 2.3, 2.85]
      .filter((y) => y < end - 0.2)
      .concat(end)
      .map((y): Vec => {
        const gather = 1 + 0.08 * (y - 0.2) - (inFront ? 0.1 * smooth(1, 2, y) : 0);
        const depth = inFront
          ? Math.max(z, 0.1) + 0.25 * smooth(1, 2.2, y)
          : z - 0.14 * smooth(0.5, 2, y);
        return [x * gather + loose, y, depth];
      });
    const high = lift + loose * 0.3;
    return [root, arc(root, ear, 0.25, high * 0.9), arc(root, ear, 0.6, high), ear, ...falls];
  };
  const curtains = [-1, 1].map((side) => {
    const paths = evenly(14).map((back) => path(side, back * 0.98 + 0.01, -0.01, length * 0.96));
    const hanging = (u: number, v: number) =>
      along(paths[Math.round((side > 0 ? u : 1 - u) * 13)]!, v * 0.98);
    return smoothed(sheet(22, 14, hanging));
  });
  const locks = [-1, 1].flatMap((side) =>
    evenly(24).flatMap((part) =>
      [0.01, 0.04].map((loose): Lock => {
        const back = Math.min(1, Math.max(0, part + random.between(-0.02, 0.02)));
        const end = length * random.between(0.95, 1.03);
        const way = path(side, back, loose + random.between(-0.015, 0.02), end);
        return {
          path: curls ? curled(way, curls, random.between(0, 6)) : way,
          width: random.between(0.05, 0.11) + (curls ? 0.02 : 0),
          thick: 0.06,
          tip: 0.3,
        };
      }),
    ),
  );
  return { locks, curtains };
}

/** Combed from the hairline to a knot. */
export function combed(to: Vec, random: Random): Lock[] {
  const end = arc(to, to, 0, 0);
  return evenly(84).map((part) => {
    const around = (part * 2 - 1) * Math.PI;
    const start = over(around, hairline(Math.abs(around)) + random.between(-0.06, 0), 0);
    const high = random.between(0.07, 0.09);
    const way = [0.3, 0.55, 0.8].map((share) => arc(start, end, share, high));
    return {
      path: [start, arc(start, end, 0.12, 0.03), ...way, end],
      width: 0.075,
      root: 0.15,
      tip: 0.7,
    };
  });
}

export function fringe(random: Random, { low = 0.08, wide = 0.85, lean = 0, count = 34 }): Lock[] {
  return evenly(count).map((part) => {
    const around = (part * 2 - 1) * wide + random.between(-0.04, 0.04);
    const down = low + 0.05 - 0.2 * Math.abs(part * 2 - 1) ** 3 + random.between(-0.03, 0.07);
    return {
      path: [
        over(around * 0.35, 1.25, 0.06),
        over(around * 0.7, 0.9, 0.11),
        over(around * 0.95 + lean * 0.5, 0.5, 0.1),
        over(around + lean + random.between(-0.08, 0.08), down, 0.065),
      ],
      width: random.between(0.035, 0.075),
    };
  });
}

/** Short hair that grows out from the crown. */
export function cropped(random: Random, { out = 0.12, line = hairline }): Lock[] {
  return [0.2, 0.45, 0.7, 0.9, 1].flatMap((ring) =>
    range(9 + Math.round(ring * 24)).map((index, _, { length }) => {
      const around = (((index + 1) / length) * 2 - 1) * Math.PI;
      const edge = line(Math.abs(around));
      const up = Math.PI / 2 + (edge - Math.PI / 2) * ring,
        from = Math.min(1.5, up + 0.62);
      const high = out * (0.65 + 0.35 * ring) * (Math.abs(around) > 1 ? 0.55 : 1);
      const lift = high + random.between(-0.02, 0.03);
      return {
        path: [
          over(around - 0.2, from, 0.04),
          over(around - 0.1, (from + up) / 2, lift),
          over(around + random.between(-0.12, 0.12), up, lift * 0.55),
        ],
        width: 0.085,
      };
    }),
  );
}

/** Thin strands that frame the face. */
export function strands(random: Random, length = 1.5): Lock[] {
  return [-1, 1].flatMap((side) =>
    range(3).map((index): Lock => {
      const around = side * (0.92 + index * 0.08),
        sway = side * random.between(0.02, 0.07),
        end = length - index * 0.15;
      const [x, , z] = over(around, 0, 0.08);
      return {
        path: [
          over(around * 0.8, 0.5, 0.05),
          over(around, 0.1, 0.08),
          [x * 1.03, 0.1 + 0.25 * end, z],
          [x * 0.98 + sway, 0.1 + 0.6 * end, z - 0.02],
          [x * 0.94 - sway, end, z + 0.04],
        ],
        width: 0.045 - index * 0.008,
      };
    }),
  );
}

/** Three bunches wound around each other, down to the chest. */
export const plaited = ([x, y, z]: Vec): Lock[] =>
  evenly(3).map((part) => ({
    path: evenly(22).map((down): Vec => {
      const turn = down * 17 + part * 4.19;
      return [
        x * (1 + 0.06 * down) + 0.085 * Math.sin(turn),
        y + 2.05 * down,
        z + 0.68 * smooth(0.1, 0.75, down) + 0.06 * Math.sin(turn * 2),
      ];
    }),
    width: 0.12,
    thick: 0.1,
    root: 0.8,
    tip: 0.5,
  }));

export type Style = {
  locks: Lock[];
  curtains?: Sheet[];
  /** Where hair is tied up, and how large the knot is. */
  knots?: readonly (readonly [Vec, number])[];
  pins?: readonly Vec[];
};
