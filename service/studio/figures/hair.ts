import { type Colour, css, mix, scale } from "../renderer/colour";
import { type Dot, texture } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import {
  along,
  ball,
  curve,
  form,
  type Material,
  type Part,
  type Sheet,
  sheet,
  smooth,
  type Vec,
  vecs,
} from "../renderer/sculpt";

const hairStyles = [
  "long",
  "waves",
  "bangs",
  "bob",
  "ponytail",
  "bun",
  "court",
  "maiden",
  "twins",
  "short",
  "swept",
  "topknot",
  "bowl",
  "curls",
  "braids",
] as const;
export type HairStyle = (typeof hairStyles)[number];

/** A bunch of hair along a path, in the head's coordinates; `root` and `tip` tell how wide its ends are. */
type Lock = { path: readonly Vec[]; width: number; thick?: number; root?: number; tip?: number };

const CENTRE: Vec = [0, -0.12, -0.05];
const SIZE: Vec = [0.725, 0.885, 0.87];

/** A point over the skull: `around` is 0 in front, `up` is π/2 at the crown. */
export function over(around: number, up: number, out: number): Vec {
  const level = Math.cos(up) * (1 + out);
  return [
    CENTRE[0] + SIZE[0] * level * Math.sin(around),
    CENTRE[1] - SIZE[1] * Math.sin(up) * (1 + out),
    CENTRE[2] + SIZE[2] * level * Math.cos(around),
  ];
}

/** A point over the skull on the way from one point to another. */
function arc(from: Vec, to: Vec, share: number, out: number): Vec {
  const straight = ([0, 1, 2] as const).map(
    (axis) =>
      ((from[axis] - CENTRE[axis]) * (1 - share) + (to[axis] - CENTRE[axis]) * share) / SIZE[axis],
  );
  const size = (1 + out) / (Math.hypot(...straight) || 1);
  return [
    CENTRE[0] + straight[0]! * size * SIZE[0],
    CENTRE[1] + straight[1]! * size * SIZE[1],
    CENTRE[2] + straight[2]! * size * SIZE[2],
  ];
}

/** How far down the hair grows, by the angle around the head. */
const hairline = curve(
  [0, 0.53],
  [0.4, 0.57],
  [0.75, 0.4],
  [1.0, 0.1],
  [1.2, -0.16],
  [1.45, -0.2],
  [1.75, -0.5],
  [2.2, -0.8],
  [3.2, -0.86],
);

/** The edge of the hair in front, as x and y on the face. */
export const hairEdge: readonly Dot[] = Array.from({ length: 25 }, (_, step) => {
  const around = ((step / 24) * 2 - 1) * 1.25;
  const [x, y] = over(around, hairline(Math.abs(around)), 0);
  return [x, y];
});

/** Away from the head and, below it, away from the neck. */
const outward = ([x, y, z]: Vec): Vec => {
  const out: Vec = [x, Math.min(0, y - CENTRE[1]), z + 0.12];
  const length = Math.hypot(...out) || 1;
  return [out[0] / length, out[1] / length, out[2] / length];
};

function lockSheet(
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
function hairMaterial(colour: Colour, random: Random): Material {
  const streaks = texture(256, [0, 0], [1, 0.25], (pen) => {
    pen.fillStyle = css(colour);
    pen.fillRect(0, 0, 1, 1);
    for (let streak = 0; streak < 170; streak++) {
      const bright = random.chance(0.5);
      pen.fillStyle = bright
        ? css(mix(scale(colour, 2.4), [0.5, 0.35, 0.25], 0.08), 0.35)
        : css(scale(colour, 0.3), 0.5);
      pen.fillRect(random.next(), 0, random.between(0.002, 0.01), 0.25);
    }
  });
  return { colour, texture: streaks, gloss: 0.3, fuzz: 0.15 };
}

const range = (count: number) => Array.from({ length: count }, (_, index) => index / (count - 1));

/** Falls from a parting over both sides, in front of the shoulders and behind them. */
function parted(random: Random, { parting = 0, length = 2.4, wave = 0, lift = 0.1 }): Style {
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
    const paths = range(14).map((back) => path(side, back * 0.98 + 0.01, -0.01));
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
    range(24).flatMap((back) =>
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
function combed(to: Vec, random: Random, width = 0.075): Lock[] {
  const end = arc(to, to, 0, 0);
  return range(84).map((part) => {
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
      width,
      thick: 0.028,
      root: 0.15,
      tip: 0.7,
    };
  });
}

function fringe(random: Random, { low = 0.08, wide = 0.85, lean = 0, count = 34 }): Lock[] {
  return range(count).map((part) => {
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
function cropped(random: Random, { out = 0.12, below = 0, turn = 0.5, width = 0.085 }): Lock[] {
  return [0.2, 0.45, 0.7, 0.9, 1].flatMap((ring) =>
    range(10 + Math.round(ring * 24))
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
            over(around - turn * 0.4, from, 0.04),
            over(around - turn * 0.2, (from + up) / 2, lift),
            over(around + random.between(-0.12, 0.12), up, lift * 0.55),
          ],
          width,
          thick: 0.05,
          tip: 0.12,
        };
      }),
  );
}

/** A point over the skull by the way across it, 0 in the middle, and the way back, π/2 at the crown. */
const across = (aside: number, back: number, out: number): Vec => [
  CENTRE[0] + SIZE[0] * Math.sin(aside) * (1 + out),
  CENTRE[1] - SIZE[1] * Math.cos(aside) * Math.sin(back) * (1 + out),
  CENTRE[2] + SIZE[2] * Math.cos(aside) * Math.cos(back) * (1 + out),
];

/** Short hair with a parting, brushed over to one side. */
function brushed(random: Random, side: number): Lock[] {
  return range(34).flatMap((part) => {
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
function strands(random: Random, length = 1.5): Lock[] {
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
function knot(at: Vec, size: number, random: Random): Lock[] {
  return range(16).map((part) => {
    const lean = part * Math.PI;
    const loop = range(6).map((step): Vec => {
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

function falling(from: Vec, length: number, random: Random, spread = 0.28, wave = 0.05): Lock[] {
  return range(14).map((part) => {
    const aside = (part * 2 - 1) * spread;
    const path = range(6).map(
      (down): Vec => [
        from[0] + aside * smooth(0, 0.5, down) + wave * Math.sin(down * 8 + part * 5),
        from[1] + length * down,
        from[2] - 0.22 * Math.sin(down * 2.6) - 0.08 * Math.cos(part * 9),
      ],
    );
    return { path, width: 0.12, thick: 0.06, tip: random.between(0.05, 0.3) };
  });
}

/** Three bunches wound around each other, down to the chest. */
const plaited = ([x, y, z]: Vec): Lock[] =>
  range(3).map((part) => ({
    path: range(22).map((down): Vec => {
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

type Style = {
  locks: Lock[];
  curtains?: Sheet[];
  balls?: readonly (readonly [Vec, Vec])[];
  pins?: readonly Vec[];
};

const withLocks = (style: Style, locks: Lock[]): Style => ({
  ...style,
  locks: [...style.locks, ...locks],
});

const styles: Record<HairStyle, (random: Random) => Style> = {
  long: (random) => parted(random, { length: 2.5 }),
  waves: (random) => parted(random, { parting: 0.35, length: 2.1, wave: 0.1, lift: 0.15 }),
  bangs: (random) => withLocks(parted(random, { length: 2.2 }), fringe(random, { low: 0.1 })),
  bob: (random) => parted(random, { parting: 0.25, length: 1.0, lift: 0.14 }),
  ponytail: (random) => {
    // Tied at the side of the back, so that it shows over a shoulder.
    const side = random.chance(0.5) ? 1 : -1;
    const at = over(side * 2.3, 0.55, 0.14);
    const tail = range(15).map((part): Lock => {
      const aside = (part * 2 - 1) * 0.16;
      const path = [
        [0, 0, 0],
        [0.28, 0.25, 0.05],
        [0.34, 0.95, 0.3],
        [0.2, 1.7, 0.62],
        [0.16, 2.4, 0.75],
      ].map(
        ([x = 0, y = 0, z = 0], step): Vec => [
          at[0] + side * x + aside * Math.min(1, step / 2),
          at[1] + y,
          at[2] + z + 0.05 * Math.cos(part * 9),
        ],
      );
      return { path, width: 0.1, thick: 0.06, tip: random.between(0.05, 0.25) };
    });
    return {
      locks: [
        ...combed(at, random),
        ...tail,
        ...strands(random, 0.8),
        ...fringe(random, { low: 0.2, wide: 0.8, lean: 0.3, count: 30 }),
      ],
      balls: [[at, [0.12, 0.12, 0.12]]],
    };
  },
  bun: (random) => {
    const at: Vec = [0, -0.98, -0.48];
    return {
      locks: [...combed(at, random), ...knot(at, 0.3, random), ...strands(random, 0.95)],
      balls: [[at, [0.3, 0.27, 0.3]]],
    };
  },
  court: (random) => {
    const at: Vec = [0, -1.12, -0.22];
    const sides = vecs`-0.36 -1 -0.3, 0.36 -1 -0.3`;
    return {
      locks: [
        ...combed(at, random),
        ...knot(at, 0.34, random),
        ...sides.flatMap((side) => knot(side, 0.24, random)),
        ...strands(random, 1.7),
        ...falling([0, 0.1, -0.75], 2.5, random, 0.5),
      ],
      balls: [[at, [0.34, 0.3, 0.3]], ...sides.map((side) => [side, [0.24, 0.22, 0.22]] as const)],
      pins: vecs`0 -1.02 0.16, -0.46 -0.8 0.1, 0.46 -0.8 0.1, -0.3 -1.1 0.02, 0.3 -1.1 0.02`,
    };
  },
  maiden: (random) => {
    const at: Vec = [0, -1.02, -0.5];
    return {
      ...withLocks(parted(random, { length: 2.7, lift: 0.08 }), knot(at, 0.22, random)),
      balls: [[at, [0.22, 0.2, 0.2]]],
      pins: vecs`0.5 -0.72 0.2, 0.34 -0.92 0.05, 0.62 -0.5 0.18`,
    };
  },
  twins: (random) => {
    const sides = [-1, 1].map((side): Vec => [side * 0.52, -0.92, -0.12]);
    return {
      locks: [
        ...combed([0, -1.05, -0.2], random),
        ...sides.flatMap((at) => knot(at, 0.24, random)),
        ...fringe(random, { low: 0.1 }),
      ],
      balls: sides.map((at) => [at, [0.24, 0.22, 0.22]] as const),
    };
  },
  short: (random) => ({
    locks: [
      ...cropped(random, {}),
      ...fringe(random, { low: 0.36, wide: 0.75, lean: 0.2, count: 22 }),
    ],
  }),
  swept: (random) => ({ locks: brushed(random, random.chance(0.5) ? 1 : -1) }),
  topknot: (random) => {
    const at: Vec = [0, -1.14, -0.18];
    return {
      locks: [
        ...combed(at, random),
        ...knot(at, 0.17, random),
        ...strands(random, 1.5),
        ...falling([0, 0, -0.8], 2.6, random, 0.55),
      ],
      balls: [[at, [0.17, 0.2, 0.17]]],
      pins: [[0, -1.08, 0.02]],
    };
  },
  bowl: (random) => ({
    locks: [
      ...cropped(random, { out: 0.14, below: 0.05 }),
      ...fringe(random, { low: 0.14, wide: 1, count: 38 }),
    ],
  }),
  curls: (random) => parted(random, { parting: 0.3, length: 1.5, wave: 0.17, lift: 0.2 }),
  braids: (random) => {
    const ends = [-1, 1].map((side): Vec => [side * 0.74, 0.42, -0.12]);
    return {
      locks: [
        ...ends.flatMap((end) =>
          combed(end, random).filter(({ path }) => path[0]![0] * end[0] >= 0),
        ),
        ...ends.flatMap(plaited),
        ...strands(random, 0.7),
      ],
      balls: ends.map(
        ([x]) =>
          [
            [x * 1.06, 2.42, 0.52],
            [0.11, 0.1, 0.11],
          ] as const,
      ),
    };
  },
};

export function growHair(style: HairStyle, colour: Colour, ornament: Colour, seed: number): Part[] {
  const random = createRandom(seed);
  const material = hairMaterial(colour, random);
  const { locks, curtains = [], balls = [], pins = [] } = styles[style](random);
  const cap = sheet(
    16,
    48,
    (u, v) => {
      const around = (u * 2 - 1) * Math.PI;
      const edge = hairline(Math.abs(around));
      return over(around, Math.PI / 2 + (edge - Math.PI / 2) * v, 0.055 - 0.02 * v);
    },
    (_, u, v) => [u, v],
  );
  return [
    form(cap, material),
    ...balls.map(([at, size]) => form(ball(at, size), material)),
    ...curtains.map((curtain) => ({ sheet: curtain, material, open: true })),
    ...locks.map((lock) => form(lockSheet(lock, random.next()), material)),
    ...pins.flatMap((at) => pin(at, ornament, random)),
  ];
}

/** A flower of metal leaves around a pearl. */
function pin([x, y, z]: Vec, colour: Colour, random: Random): Part[] {
  const size = random.between(0.07, 0.1);
  const leaves = range(6)
    .slice(1)
    .map((part) => {
      const turn = part * Math.PI * 2;
      return form(
        ball(
          [x + Math.sin(turn) * size, y + Math.cos(turn) * size, z + 0.02],
          [size * 0.72, size * 0.72, 0.03],
        ),
        { colour, gloss: 0.7 },
      );
    });
  return [
    ...leaves,
    form(ball([x, y, z + 0.05], [size * 0.45, size * 0.45, size * 0.45]), {
      colour: [0.9, 0.85, 0.78],
      gloss: 0.8,
    }),
  ];
}
