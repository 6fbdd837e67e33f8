import { hex, scale } from "../renderer/colour";
import { curve, range, smooth, vecs } from "../renderer/curves";
import { boxes } from "../renderer/paint";
import { box, form, type Material, type Part, sheet } from "../renderer/sculpt";
import { placed, setAt, type Vec } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { hollow, lacquer, type Make, type Making, metal, painted, pipe } from "./making";

const glass: Material = { colour: hex("#22303c"), gloss: 0.9, mirror: 0.8 };

/** Tyres are black and rims bright, whatever colour words give to the rest. */
const wheels = (making: Making) => rolling({ ...making, tint: undefined });
const rolling = built(
  ...each([-1, 1], (side) =>
    each([-1.22, 1.25], (x) => [
      ["pane", "disc", x, -0.4, side * 0.77, 0.43],
      ["tyre", "wheel", x, -0.38, side * 0.72, 0.38, 0.13, 0.11],
      ["metal", "wheel", x, -0.38, side * 0.79, 0.26, 0.26, 0.03],
      ["pane", "wheel", x, -0.38, side * 0.83, 0.06, 0.06, 0.02],
    ]),
  ),
  ...each([-0.5, 0.5], (z) => [
    ["glow", "ball", 1.96, -0.6, z, 0.08, 0.07, 0.15],
    ["scarlet", "ball", -1.96, -0.68, z, 0.05, 0.06, 0.17],
  ]),
);

interface Hull {
  from: number;
  to: number;
  /** Its upper edge and half its width on the way, 0 to 1. */
  top(at: number): number;
  foot: number;
  deep(at: number): number;
}

/** A body along x, closed at both ends. `share` is how much of its way around is there, from the top down. */
const hull = ({ from, to, top, foot, deep }: Hull, share = 1, [first, last] = [0, 1], out = 0) =>
  sheet(72, 48, (u, v) => {
    const at = first + (last - first) * v,
      along = Math.min(1, Math.max(0, (at - 0.05) / 0.9));
    const full = Math.sqrt(smooth(0, 0.05, at) * smooth(1, 0.95, at));
    const around = (0.5 - u) * 2 * Math.PI * share;
    const half = ((top(along) - foot) / 2) * full + out;
    const bend = (value: number) => Math.sign(value) * Math.abs(value) ** 0.55;
    return [
      from + (to - from) * along,
      -(foot + (top(along) - foot) / 2 + half * bend(Math.cos(around))),
      (deep(along) * full + out) * bend(Math.sin(around)),
    ];
  });

/** A car up to its doors. */
function bodywork(making: Making): Part[] {
  const body: Hull = {
    from: -2.02,
    to: 2.02,
    top: curve`0 0.92, 0.12 1, 0.35 0.97, 0.66 0.94, 0.9 0.8, 1 0.64`,
    foot: 0.18,
    deep: curve`0 0.68, 0.1 0.76, 0.5 0.78, 0.9 0.76, 1 0.62`,
  };
  return [form(hull(body), lacquer(making.main)), ...wheels(making)];
}

const cabin: Hull = {
  from: -1.45,
  to: 0.85,
  top: curve`0 0.95, 0.2 1.25, 0.42 1.42, 0.62 1.37, 0.86 1.06, 1 0.9`,
  foot: 0.7,
  deep: curve`0 0.5, 0.3 0.62, 0.7 0.62, 1 0.54`,
};

/** Two wheels, pedals and bars; looks to the right. */
const running = (rolled: number) => {
  const spokes = each(9, (spoke) => {
    // So slowly that one sees which way they turn.
    const turn = (spoke * Math.PI) / 9 - rolled * 0.25;
    const [x, y] = [Math.cos(turn) * 0.66, Math.sin(turn) * 0.66];
    return each([-1, 1.15], (hub) => {
      const path = vecs`${hub - x} ${y - 0.72} 0, ${hub} -0.72 0, ${hub + x} ${-y - 0.72} 0`;
      return ["metal", "pipe", 0.012, ...path];
    });
  });
  const pedals = each([-1, 1], (side) => {
    const [x, y] = [0.05 - side * 0.33 * Math.sin(rolled), -0.6 + side * 0.33 * Math.cos(rolled)];
    return [
      ["metal", "pipe", 0.03, 0.05, -0.6, side * 0.1, x, y, side * 0.14],
      ["pane", "box", x, y, side * 0.26, 0.14, 0.035, 0.12],
    ];
  });
  const bars = vecs`0.74 -2.12 -0.42, 0.9 -2.14 -0.2, 0.9 -2.14 0.2, 0.74 -2.12 0.42`;
  return built(
    ["tyre", "wheel", -1, -0.72, 0, 0.72, 0.08, 0.05],
    ["tyre", "wheel", 1.15, -0.72, 0, 0.72, 0.08, 0.05],
    ...spokes,
    ["metal", "wheel", 0.05, -0.6, 0.06, 0.2, 0.06, 0.02],
    ...pedals,
    ["bark", "ball", -0.24, -1.56, 0, 0.3, 0.08, 0.17],
    ["metal", "pipe", 0.035, ...bars],
    ["bark", "pipe", 0.05, 0.62, -2.12, -0.46, 0.78, -2.12, -0.42],
    ["bark", "pipe", 0.05, 0.62, -2.12, 0.46, 0.78, -2.12, 0.42],
  );
};
const frame = built(
  ["bright", "pipe", 0.055, 0.05, -0.6, 0, -0.22, -1.5, 0],
  ["bright", "pipe", 0.055, 0.05, -0.6, 0, 0.86, -1.5, 0],
  ["bright", "pipe", 0.05, -0.16, -1.3, 0, 0.84, -1.66, 0],
  ["bright", "pipe", 0.05, 0.9, -2.14, 0, 0.86, -1.6, 0, 1.15, -0.72, 0],
  ...each([-0.08, 0.08], (z) => [
    ["bright", "pipe", 0.035, 0.05, -0.6, z, -1, -0.72, z],
    ["bright", "pipe", 0.035, -0.2, -1.4, z, -1, -0.72, z],
  ]),
);

const airliner = built(
  ["white", "ball", 0, 0, 0, 2.2, 0.38, 0.38, 0.15],
  ["pane", "ball", 1.98, -0.14, 0, 0.14, 0.07, 0.2],
  ["bright", "ball", -1.9, -0.62, 0, 0.3, 0.6, 0.06, 0.3],
  ...each([-1, 1], (side) => [
    ["white", "ball", 0.1, 0.12, side * 1.2, 0.42, 0.05, 1.3, 0.2],
    ["white", "ball", -1.9, -0.05, side * 0.5, 0.24, 0.04, 0.55, 0.2],
    ["bright", "ball", 0.3, 0.32, side * 0.95, 0.32, 0.15, 0.15, 0.2],
    ...each(13, (window) => [
      "pane",
      "ball",
      [window * 0.22 - 1.2, -0.08, side * 0.35],
      [0.055, 0.07, 0.04],
    ]),
  ]),
);

/** An engine or a carriage whose middle is there. */
const coach = (x: number, isFirst: boolean): Piece[] => [
  ["cloth", "box", x, -0.92, 0, 0.99, 0.48, 0.42, 0.05],
  ["steel", "box", x, -1.43, 0, 0.97, 0.07, 0.36, 0.12],
  ["gold", "box", x, -0.72, 0, 0.995, 0.025, 0.427],
  ...each(isFirst ? 3 : 5, (window) =>
    each([-0.42, 0.42], (z) => [
      "pane",
      "box",
      [x - 0.72 + window * 0.36, -1.1, z],
      [0.12, 0.13, 0.015],
    ]),
  ),
  ...each([-0.62, 0.62], (way) =>
    each([-0.33, 0.33], (z) => ["tyre", "wheel", x + way, -0.26, z, 0.21, 0.21, 0.05]),
  ),
  ...(isFirst
    ? ([
        ["pane", "box", x + 0.99, -1.16, 0, 0.02, 0.15, 0.32],
        ["glow", "ball", x + 1, -0.7, -0.26, 0.04, 0.07, 0.07],
        ["glow", "ball", x + 1, -0.7, 0.26, 0.04, 0.07, 0.07],
        ["scarlet", "box", x + 0.95, -0.42, 0, 0.1, 0.07, 0.4],
      ] satisfies Piece[])
    : []),
];

const passengerTrain = built(
  ...coach(2.1, true),
  ...coach(0, false),
  ...coach(-2.1, false),
  ...each([-0.33, 0.33], (z) => ["steel", "box", 0, -0.03, z, 4, 0.03, 0.03]),
  ...each(22, (sleeper) => ["bark", "box", sleeper * 0.37 - 3.9, 0, 0, 0.07, 0.03, 0.5]),
);

/** Long, open and pointed at both ends: half its width, its edge and its keel on the way. */
const [beam, edge, keel] = [
  curve`0 0.05, 0.2 0.5, 0.5 0.66, 0.8 0.5, 1 0.05`,
  curve`0 -1.2, 0.25 -0.8, 0.5 -0.7, 0.75 -0.8, 1 -1.2`,
  curve`0 -1, 0.12 -0.3, 0.3 0, 0.7 0, 0.88 -0.3, 1 -1`,
];
const along = (at: number) => (at - 0.5) * 4.4;

export function rowingBoat({ tint = hex("#a8703c") }: Making): Part[] {
  const planks = painted(256, tint, (pen) => {
    for (const plank of range(14))
      boxes(
        pen,
        scale(tint, plank % 2 ? 0.5 : 0.86),
      )`${plank / 14} 0 ${plank % 2 ? 0.008 : 0.07} 1`;
  });
  const sides = sheet(60, 40, (u, at) => {
    const turn = (u - 0.5) * Math.PI;
    const deep = Math.abs(Math.cos(turn)) ** 0.6;
    return [along(at), edge(at) + (keel(at) - edge(at)) * deep, beam(at) * Math.sin(turn)];
  });
  const wood = { colour: scale(tint, 0.7), gloss: 0.25 };
  const rim = (side: number) =>
    range(21).map((step): Vec => [along(step / 20), edge(step / 20), side * beam(step / 20)]);
  return [
    hollow(sides, { colour: tint, texture: planks, gloss: 0.2 }),
    ...[-1, 1].map((side) => pipe(wood, rim(side), 0.05, { rows: 40, sides: 10 })),
    ...[-1, 1].map((x) => form(box([x, -0.56, 0], [0.16, 0.04, 0.54]), wood)),
  ];
}

const tractor = built(
  ...each([-1, 1], (side) => [
    ["tyre", "wheel", -0.62, -0.7, side * 0.76, 0.7, 0.22, 0.17],
    ["gold", "wheel", -0.62, -0.7, side * 0.78, 0.38, 0.3, 0.08],
    ["tyre", "wheel", 1.3, -0.38, side * 0.56, 0.38, 0.16, 0.12],
    ["gold", "wheel", 1.3, -0.38, side * 0.58, 0.2, 0.16, 0.06],
    ["glow", "ball", 1.69, -1.1, side * 0.2, 0.05, 0.09, 0.09],
    ["iron", "box", 0.3, -0.3, side * 0.4, 0.42, 0.04, 0.22],
    ["scarlet", "box", -0.62, -1.44, side * 0.74, 0.62, 0.05, 0.2],
    ["iron", "pipe", 0.045, -1, -1.4, side * 0.5, -0.95, -2.5, side * 0.5],
  ]),
  ["scarlet", "box", 1.18, -0.98, 0, 0.5, 0.36, 0.36, 0.1],
  ["scarlet", "box", -0.28, -2.55, 0, 0.86, 0.06, 0.66, 0.08],
  ["iron", "box", 1.68, -0.86, 0, 0.03, 0.12, 0.28],
  ["iron", "box", 0.4, -0.42, 0, 1.1, 0.12, 0.2],
  ["tyre", "box", -0.75, -0.9, 0, 0.07, 0.3, 0.34, 0.1],
  ["steel", "pipe", 0.05, 1.35, -1.3, 0.18, 1.35, -1.9, 0.18],
  ["steel", "pipe", 0.035, 0.75, -1.1, 0, 0.55, -1.36, 0],
  ["tyre", "ball", 0.54, -1.37, 0, 0.22, 0.035, 0.24],
);

/** What people travel in. */
export const travel = {
  "toy 🛶": rowingBoat,
  "toy 🚜": tractor,

  /** Low and fast. */
  car: (making) => [
    ...bodywork(making),
    form(hull(cabin), glass),
    form(hull(cabin, 0.2, [0.3, 0.66], 0.02), lacquer(making.main)),
  ],

  /** For those who have time, in green. */
  "toy 🚂": (making) => passengerTrain({ ...making, tint: making.tint ?? hex("#2f7048") }),

  "toy 🚲": (making) => [
    ...running(making.rolled ?? 0)({ ...making, tint: undefined }),
    ...frame(making),
  ],

  "toy 🛵": built(
    ["tyre", "wheel", -0.85, -0.36, 0, 0.36, 0.16, 0.12],
    ["tyre", "wheel", 1.12, -0.36, 0, 0.36, 0.16, 0.12],
    ["lacquer", "ball", -0.48, -0.66, 0, 0.72, 0.28, 0.26, 0.4],
    ["lacquer", "box", 0.12, -0.36, 0, 0.62, 0.06, 0.25],
    ["lacquer", "ball", 0.74, -0.78, 0, 0.1, 0.46, 0.3, 0.5],
    ["lacquer", "ball", 1.12, -0.66, 0, 0.36, 0.14, 0.16, 0.2],
    ["tyre", "ball", -0.24, -1, 0, 0.66, 0.12, 0.25, 0.4],
    ["steel", "pipe", 0.05, 1.1, -0.4, 0, 0.92, -0.85, 0, 0.74, -1.34, 0],
    ["tyre", "pipe", 0.05, 0.64, -1.36, -0.44, 0.76, -1.38, 0, 0.64, -1.36, 0.44],
    ["glow", "ball", 0.88, -1.2, 0, 0.09, 0.11, 0.14],
  ),

  "toy 🏍": built(
    ["tyre", "wheel", -1.15, -0.45, 0, 0.45, 0.14, 0.13],
    ["tyre", "wheel", 1.2, -0.45, 0, 0.45, 0.14, 0.11],
    ["steel", "ball", 0.05, -0.5, 0, 0.42, 0.3, 0.2, 0.5],
    ["lacquer", "ball", 0.46, -1.02, 0, 0.34, 0.2, 0.2, 0.2],
    ["tyre", "ball", -0.32, -0.98, 0, 0.66, 0.12, 0.19, 0.4],
    ["lacquer", "ball", -1.2, -0.98, 0, 0.3, 0.08, 0.13, 0.2],
    ["steel", "pipe", 0.06, 1.2, -0.45, 0, 0.92, -0.95, 0, 0.74, -1.34, 0],
    ["steel", "pipe", 0.07, 0, -0.3, 0.26, -0.7, -0.28, 0.28, -1.4, -0.4, 0.28],
    ["tyre", "pipe", 0.05, 0.6, -1.36, -0.44, 0.76, -1.38, 0, 0.6, -1.36, 0.44],
    ["glow", "ball", 0.98, -1.14, 0, 0.1, 0.13, 0.13],
  ),

  /** Without a roof: whoever drives it is seen. */
  cabrio: (making) => [
    ...bodywork(making),
    pipe(metal, vecs`0.98 -0.76 -0.56, 0.8 -1.15 -0.5, 0.8 -1.15 0.5, 0.98 -0.76 0.56`, 0.03),
    form(box([-0.62, -0.95, 0], [0.12, 0.24, 0.55], 0.2), { colour: hex("#6a4630"), gloss: 0.3 }),
  ],

  /** It has just taken off. */
  plane: (making) => placed(airliner(making), setAt([0, -1.5], 0.25, 0, -0.16)),

  /** A fast train with a long nose. */
  train: (making) => {
    const body: Hull = {
      from: -4.2,
      to: 3.4,
      top: curve`0 1.6, 0.7 1.6, 0.8 1.5, 0.92 0.95, 1 0.45`,
      foot: 0.16,
      deep: curve`0 0.6, 0.75 0.6, 0.9 0.5, 1 0.2`,
    };
    const white = lacquer(making.tint ?? hex("#f4f4f2"));
    return [
      form(hull(body), white),
      form(hull(body, 0.3, [0.78, 0.9], 0.012), glass),
      ...built(
        ...each([-0.59, 0.59], (z) => ["scarlet", "pipe", 0.045, -4, -0.7, z, 1.9, -0.7, z]),
        ...each(9, (window) => ["pane", "box", window * 0.56 - 3.75, -1.12, 0, 0.2, 0.16, 0.612]),
        ["pane", "box", -0.5, -0.12, 0, 3.5, 0.1, 0.5],
        ...each([-0.45, 0.45], (z) => ["steel", "box", 0, -0.01, z, 5.4, 0.03, 0.04]),
      )({ ...making, tint: undefined }),
    ];
  },
} satisfies Record<string, Make>;
