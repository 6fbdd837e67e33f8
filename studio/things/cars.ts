import { hex } from "../renderer/colour";
import { curve, smooth, vecs } from "../renderer/curves";
import { box, flat, form, type Material, type Part, sheet } from "../renderer/sculpt";
import { write } from "../renderer/shapes";
import { built, each } from "./built";
import { lacquer, type Make, type Making, metal, painted, pipe, white } from "./making";

export const glass: Material = { colour: hex("#22303c"), gloss: 0.9, mirror: 0.8 };

/** Tyres are black and rims bright, whatever colour words give to the rest. */
const wheels = (making: Making, half = 1.23) => rolling(half)({ ...making, tint: undefined });
const rolling = (half: number) =>
  built(
    ...each([-1, 1], (side) =>
      each([-half, half], (x) => [
        ["pane", "disc", x, -0.4, side * 0.77, 0.43],
        ["tyre", "wheel", x, -0.38, side * 0.72, 0.38, 0.13, 0.11],
        ["metal", "wheel", x, -0.38, side * 0.79, 0.26, 0.26, 0.03],
        ["pane", "wheel", x, -0.38, side * 0.83, 0.06, 0.06, 0.02],
      ]),
    ),
    ...each([-0.5, 0.5], (z) => [
      ["glow", "ball", half * 1.6, -0.6, z, 0.08, 0.07, 0.15],
      ["scarlet", "ball", half * -1.6, -0.68, z, 0.05, 0.06, 0.17],
    ]),
  );

export interface Hull {
  from: number;
  to: number;
  /** Its upper edge and half its width on the way, 0 to 1. */
  top(at: number): number;
  foot: number;
  deep(at: number): number;
}

/** A body along x, closed at both ends. `share` is how much of its way around is there, from the top down. */
export const hull = (
  { from, to, top, foot, deep }: Hull,
  share = 1,
  [first, last] = [0, 1],
  out = 0,
) =>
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

/** High and straight, with windows all along: half its length, how high it is, and how many windows. */
const roomy =
  (half: number, high: number, windows: number, paint: string): Make =>
  (making) => {
    const nose = high > 2 ? 0.96 : 0.55;
    const body: Hull = {
      from: -half,
      to: half,
      top: curve`0 ${high - 0.08}, 0.08 ${high}, 0.78 ${high}, 0.9 ${high * (0.57 + 0.43 * nose)}, 1 ${high * nose}`,
      foot: 0.22,
      deep: curve`0 0.72, 0.06 0.78, 0.9 0.78, 1 0.7`,
    };
    const gap = (1.72 * half) / windows;
    return [
      form(hull(body), lacquer(making.tint ?? hex(paint))),
      form(hull(body, 0.26, high > 2 ? [0.93, 0.99] : [0.8, 0.92], 0.012), glass),
      ...wheels(making, half * 0.62),
      ...built(
        ...each(windows, (window) => {
          const x = (window + 0.5) * gap - half * 0.94;
          const size = [gap * 0.44, high * 0.14, 0.025] as const;
          return each([-0.785, 0.785], (z) => ["pane", "box", x, -0.745 * high, z, size]);
        }),
        ...each([-0.785, 0.785], (z) => ["steel", "box", 0, -0.72, z, half * 0.9, 0.025, 0.01]),
      )({ ...making, tint: undefined }),
    ];
  };

/** A car up to its doors. */
const bodywork = (making: Making, body: Hull): Part[] => [
  form(hull(body), lacquer(making.main)),
  ...wheels(making),
];

/** With a bonnet and a boot, for every day. */
const sedan: Hull = {
  from: -2.02,
  to: 2,
  top: curve`0 0.9, 0.06 1, 0.3 1.03, 0.68 1.01, 0.8 0.94, 0.95 0.84, 1 0.72`,
  foot: 0.2,
  deep: curve`0 0.72, 0.06 0.78, 0.5 0.8, 0.94 0.77, 1 0.68`,
};

const cabin: Hull = {
  from: -1.72,
  to: 1.02,
  top: curve`0 0.9, 0.2 1.46, 0.32 1.6, 0.6 1.6, 0.72 1.48, 1 0.9`,
  foot: 0.7,
  deep: curve`0 0.62, 0.3 0.7, 0.7 0.7, 1 0.62`,
};

/** Low and fast. */
const racer: Hull = { ...sedan, top: curve`0 0.92, 0.12 1, 0.35 0.97, 0.66 0.94, 0.9 0.8, 1 0.64` };

/** Without a roof: whoever drives it is seen. */
const openCar =
  (body: Hull): Make =>
  (making) => [
    ...bodywork(making, body),
    pipe(metal, vecs`0.98 -0.76 -0.56, 0.8 -1.15 -0.5, 0.8 -1.15 0.5, 0.98 -0.76 0.56`, 0.03),
    form(box([-0.62, -0.95, 0], [0.12, 0.24, 0.55], 0.2), { colour: hex("#6a4630"), gloss: 0.3 }),
  ];

const doors = built(
  ...each([-0.81, 0.81], (z) => [
    ...each([-1, -0.12, 0.86], (x) => ["pane", "box", x, -0.65, z, 0.012, 0.3, 0.01]),
    ...each([-0.75, 0.13], (x) => ["metal", "box", x, -0.82, z, 0.12, 0.03, 0.03]),
  ]),
);

/** Four doors, and windows between the posts of its roof. */
const car: Make = (making) => {
  const paint = lacquer(making.main);
  return [
    ...bodywork(making, sedan),
    form(hull(cabin), glass),
    form(hull(cabin, 0.36, [0.22, 0.74], 0.02), paint),
    ...[0.16, 0.47, 0.76].map((post) => form(hull(cabin, 1, [post, post + 0.035], 0.02), paint)),
    ...doors({ ...making, tint: undefined }),
  ];
};

/** What one looks for at the side of the street. */
const taxiSign = painted(256, hex("#fff3c4"), (pen) => {
  pen.scale(0.001, 0.003);
  write({ pen }, "出租车", 500, 170, { size: 270, colour: "#b3201a", align: "center" });
});

/** What drives on streets, but for what has two wheels or carries loads. */
export const cars = {
  car,
  "toy 🚐": roomy(2.05, 1.75, 4, "#e8e6e0"),
  "toy 🚌": roomy(3, 2.3, 7, "#2f7fb8"),
  "toy 🚓": (making) => [
    ...car({ ...making, main: making.tint ?? white }),
    ...built(
      ["light", "box", -0.3, -1.68, -0.2, 0.14, 0.09, 0.2, 0.05],
      ["scarlet", "box", -0.3, -1.68, 0.2, 0.14, 0.09, 0.2, 0.05],
      ...each([-0.78, 0.78], (z) => ["lens", "box", 0, -0.62, z * 1.03, 1.6, 0.1, 0.015]),
    )({ ...making, tint: undefined }),
  ],

  "toy 🚕": (making) => [
    ...car({ ...making, main: making.tint ?? hex("#e9a81c") }),
    ...[-1, 1].map((side) =>
      form(flat([-0.3 - side * 0.5, -1.96, side * 0.14], [side, 0, 0], [0, 0.33, 0]), {
        colour: white,
        texture: taxiSign,
        glow: 0.5,
      }),
    ),
    form(box([-0.3, -1.79, 0], [0.52, 0.18, 0.13], 0.05), { colour: hex("#fff3c4") }),
  ],
  cabrio: openCar(sedan),
  racer: openCar(racer),
} satisfies Record<string, Make>;
