import type { Random } from "../renderer/random";
import { along, type Sheet, sheet, smooth, type Vec } from "../renderer/sculpt";
import { across, arc, hairline, outward, over } from "./skull";

/** A bunch of hair along a path, in the head's coordinates; `root` and `tip` tell how wide its ends are. */
export type Lock = {
  path: readonly Vec[];
  width: number;
  thick?: number;
  root?: number;
  tip?: number;
};

export function lockSheet(
  { path, width, thick = 0.05, root = 0.7, tip = 0.12 }: Lock,
  shift: number,
): Sheet {
  const rows = 3 + path.length * 3;
  const ribs = Array.from({ length: rows }, (_, row) => {
    const at = row / (rows - 1);
    const middle = along(path, at),
      before = along(path, at - 0.03),
      after = along(path, at + 0.03);
    const out = outward(middle);
    const run: Vec = [after[0] - before[0], after[1] - before[1], after[2] - before[2]];
    const side: Vec = [
      run[1] * out[2] - run[2] * out[1],
      run[2] * out[0] - run[0] * out[2],
      run[0] * out[1] - run[1] * out[0],
    ];
    const sideLength = Math.hypot(...side) || 1;
    const wide =
      width *
      (root + (1 - root) * smooth(0, 0.3, at)) *
      (tip + (1 - tip) * (1 - smooth(0.55, 1, at)));
    return {
      middle,
      side: side.map((part) => (part / sideLength) * wide),
      out: out.map((part) => part * Math.min(thick, wide)),
    };
  });
  return smoothed(
    sheet(
      rows,
      6,
      (u, v) => {
        const { middle, side, out } = ribs[Math.round(v * (rows - 1))]!;
        const across = Math.sin((u - 0.5) * Math.PI),
          high = Math.cos((u - 0.5) * Math.PI);
        return [
          middle[0] + side[0]! * across + out[0]! * high,
          middle[1] + side[1]! * across + out[1]! * high,
          middle[2] + side[2]! * across + out[2]! * high,
        ];
      },
      (_, u, v) => [(shift % 0.8) + u * 0.2, v],
    ),
  );
}

/** Hair is lit as one mass: each lock leans its normals towards that of the head. */
function smoothed(lock: Sheet): Sheet {
  const { points, normals } = lock;
  for (let at = 0; at < points.length; at += 3) {
    const out = outward([points[at]!, points[at + 1]!, points[at + 2]!]);
    const sign =
      normals[at]! * out[0] + normals[at + 1]! * out[1] + normals[at + 2]! * out[2] < 0
        ? -0.5
        : 0.5;
    for (let axis = 0; axis < 3; axis++)
      normals[at + axis] = normals[at + axis]! * sign + out[axis as 0 | 1 | 2] * 0.6;
  }
  return lock;
}
export const evenly = (count: number) =>
  Array.from({ length: count }, (_, index) => index / (count - 1));

/** Falls from a parting over both sides, in front of the shoulders and behind them. */
export function parted(random: Random, { parting = 0, length = 2.4, wave = 0, lift = 0.1 }): Style {
  const path = (side: number, back: number, loose: number): Vec[] => {
    const root = over(
      parting * (1 - back * 0.6) + side * 0.03,
      0.66 + 1.2 * Math.min(1, back * 1.15),
      0.045,
    );
    const end = side * (1.02 + 1.95 * back);
    const ear = over(end, -0.12, lift + loose);
    const inFront = back < 0.3;
    const [x, , z] = ear;
    const falls = [0.65, 1.2, 1.75, 2.3, 2.85]
      .filter((y) => y < length + 0.3)
      .map((y): Vec => {
        const sway = wave * Math.sin(y * 3.4 + back * 5) * smooth(0.2, 1, y);
        const gather = 1 + 0.08 * (y - 0.2) - (inFront ? 0.1 * smooth(1, 2, y) : 0);
        return [
          x * gather + sway + loose,
          Math.min(y, length),
          (inFront ? Math.max(z, 0.1) + 0.25 * smooth(1, 2.2, y) : z - 0.14 * smooth(0.5, 2, y)) +
            sway * 0.6,
        ];
      });
    return [
      root,
      arc(root, ear, 0.25, lift * 0.9 + loose * 0.3),
      arc(root, ear, 0.6, lift + loose * 0.3),
      ear,
      ...falls,
    ];
  };
  const curtains = [-1, 1].map((side) => {
    const paths = evenly(14).map((back) => path(side, back * 0.98 + 0.01, -0.01));
    return smoothed(
      sheet(
        22,
        14,
        (u, v) => along(paths[Math.round((side > 0 ? u : 1 - u) * 13)]!, v * 0.93),
        (_, u, v) => [u, v],
      ),
    );
  });
  const locks = [-1, 1].flatMap((side) =>
    evenly(24).flatMap((back) =>
      [0.01, 0.04].map((loose): Lock => {
        const own = path(
          side,
          Math.min(1, Math.max(0, back + random.between(-0.02, 0.02))),
          loose + random.between(-0.015, 0.02),
        );
        return {
          path: own,
          width: random.between(0.05, 0.11) + 0.05 * wave,
          thick: 0.035,
          root: 0.3,
          tip: 0.08,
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
    const start = over(
      around,
      hairline(Math.abs(around)) - 0.03 + random.between(-0.03, 0.03),
      0.0,
    );
    const high = 0.07 + random.between(0, 0.02);
    return {
      path: [
        start,
        arc(start, end, 0.12, 0.03),
        arc(start, end, 0.3, high),
        arc(start, end, 0.55, high + 0.02),
        arc(start, end, 0.8, high),
        end,
      ],
      width: 0.075,
      thick: 0.028,
      root: 0.15,
      tip: 0.7,
    };
  });
}

export function fringe(random: Random, { low = 0.08, wide = 0.85, lean = 0, count = 34 }): Lock[] {
  return evenly(count).map((part) => {
    const around = (part * 2 - 1) * wide + random.between(-0.04, 0.04);
    const down = low + 0.05 - 0.2 * Math.abs(part * 2 - 1) ** 3 + random.between(-0.03, 0.07);
    const bend = random.between(-0.08, 0.08);
    return {
      path: [
        over(around * 0.35, 1.25, 0.06),
        over(around * 0.7, 0.9, 0.11),
        over(around * 0.95 + lean * 0.5, 0.5, 0.1),
        over(around + lean + bend, down, 0.065),
      ],
      width: random.between(0.035, 0.075),
      thick: 0.03,
      root: 0.4,
      tip: 0.05,
    };
  });
}

/** Short hair that grows out from the crown. */
export function cropped(random: Random, { out = 0.12, below = 0 }): Lock[] {
  return [0.2, 0.45, 0.7, 0.9, 1].flatMap((ring) =>
    evenly(10 + Math.round(ring * 24))
      .slice(1)
      .map((part) => {
        const around = (part * 2 - 1) * Math.PI;
        const edge = hairline(Math.abs(around)) - below;
        const up = Math.PI / 2 + (edge - Math.PI / 2) * ring;
        const from = Math.min(1.5, up + 0.62);
        const lift =
          out * (0.65 + 0.35 * ring) * (Math.abs(around) > 1 ? 0.55 : 1) +
          random.between(-0.02, 0.03);
        return {
          path: [
            over(around - 0.2, from, 0.04),
            over(around - 0.1, (from + up) / 2, lift),
            over(around + random.between(-0.12, 0.12), up, lift * 0.55),
          ],
          width: 0.085,
          thick: 0.05,
          tip: 0.12,
        };
      }),
  );
}

/** Short hair with a parting, brushed over to one side. */
export function brushed(random: Random, side: number): Lock[] {
  return evenly(34).flatMap((part) => {
    const back = 0.6 + part * 2.1,
      high = 0.2 - 0.1 * smooth(0, 0.5, part);
    const loose = () => random.between(-0.02, 0.025);
    return [
      {
        path: [
          across(-0.5 * side, back, 0.02),
          across(-0.25 * side, back - 0.03, high + loose()),
          across(0.2 * side, back + 0.02, high + 0.03 + loose()),
          across(0.7 * side, back + 0.08, high * 0.75 + loose()),
          across(1.12 * side, back + 0.12, 0.04),
        ],
        width: 0.075,
        thick: 0.035,
        root: 0.5,
        tip: 0.2,
      },
      {
        path: [
          across(-0.46 * side, back, 0.02),
          across(-0.75 * side, back + 0.05, 0.07 + loose()),
          across(-1.15 * side, back + 0.12, 0.03),
        ],
        width: 0.075,
        thick: 0.03,
        root: 0.5,
        tip: 0.2,
      },
    ];
  });
}

/** Thin strands that frame the face. */
export function strands(random: Random, length = 1.5): Lock[] {
  return [-1, 1].flatMap((side) =>
    [0, 1, 2].map((index): Lock => {
      const around = side * (0.92 + index * 0.08),
        sway = random.between(0.02, 0.07);
      const [x, , z] = over(around, 0, 0.08);
      return {
        path: [
          over(around * 0.8, 0.5, 0.05),
          over(around, 0.1, 0.08),
          [x * 1.03, 0.35, z],
          [x * 0.98 + side * sway, 0.85, z - 0.02],
          [x * 0.92 - side * sway, length - index * 0.25, z + 0.08],
        ],
        width: 0.045 - index * 0.008,
        thick: 0.025,
        root: 0.5,
        tip: 0.05,
      };
    }),
  );
}

/** A knot of hair: loops wound around a ball. */
export function knot(at: Vec, size: number, random: Random): Lock[] {
  return evenly(16).map((part) => {
    const lean = part * Math.PI;
    const loop = evenly(6).map((step): Vec => {
      const turn = (step * 2 - 1) * 1.75;
      const a = Math.sin(turn) * size,
        b = Math.cos(turn) * size;
      return [
        at[0] + a * Math.cos(lean),
        at[1] + a * Math.sin(lean) * 0.85,
        at[2] + b + random.between(-0.01, 0.01),
      ];
    });
    return { path: loop, width: size * 0.32, thick: size * 0.12, tip: 0.6 };
  });
}

export function falling(from: Vec, length: number, random: Random, wide: number): Lock[] {
  return evenly(14).map((part) => {
    const aside = (part * 2 - 1) * wide;
    const path = evenly(6).map(
      (down): Vec => [
        from[0] + aside * smooth(0, 0.5, down) + 0.05 * Math.sin(down * 8 + part * 5),
        from[1] + length * down,
        from[2] - 0.22 * Math.sin(down * 2.6) - 0.08 * Math.cos(part * 9),
      ],
    );
    return { path, width: 0.12, thick: 0.06, tip: random.between(0.05, 0.3) };
  });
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
  balls?: readonly (readonly [Vec, Vec])[];
  pins?: readonly Vec[];
};
