import { hex, scale } from "../renderer/colour";
import { curve, range } from "../renderer/curves";
import { boxes } from "../renderer/paint";
import { box, form, type Part, sheet } from "../renderer/sculpt";
import type { Vec } from "../renderer/space";
import { built, each, type Piece } from "./built";
import { hollow, type Make, type Making, painted, pipe, white } from "./making";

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

/** Another paint, and what stands on its deck. */
const laden =
  (paint: string, ...load: readonly Piece[]): Make =>
  (making) => [
    ...rowingBoat({ ...making, tint: making.tint ?? hex(paint) }),
    form(box([0, -0.6, 0], [1.6, 0.03, 0.52]), { colour: hex("#c89a62"), gloss: 0.2 }),
    ...built(...load)({ ...making, tint: undefined }),
  ];

/** A house on deck, with windows all around. */
const house = (x: number, top: number, long: number, wide: number, windows: number): Piece[] => [
  ["white", "box", x, top + 0.32, 0, long, 0.34, wide, 0.05],
  ["white", "box", x, top - 0.04, 0, long + 0.08, 0.05, wide + 0.08],
  ["pane", "box", x + long, top + 0.24, 0, 0.02, 0.13, wide * 0.8],
  ...each(windows, (window) => {
    const gap = (2 * long) / windows;
    const place = x - long + (window + 0.5) * gap;
    return each([-wide, wide], (z) => [
      "pane",
      "box",
      place,
      top + 0.24,
      z,
      gap * 0.34,
      0.13,
      0.02,
    ]);
  }),
];

/** Filled by the wind: how far forward its foot reaches, and how high it is. */
const sail = (long: number, high: number, colour: Part["material"]["colour"]): Part =>
  hollow(
    sheet(24, 20, (u, v) => {
      const x = 0.1 * Math.sign(long) + long * u * v;
      return [x, -1 - high * (1 - v), 0.35 * Math.sin(u * Math.PI) * Math.sin(v * 2.4)];
    }),
    { colour, soft: 0.8, glow: 0.15 },
  );

const rigged = laden("#a8703c", ["wood", "pipe", 0.05, 0, -0.5, 0, 0, -4.1, 0]);

/** What floats, its bow to the right. */
export const boats = {
  "toy 🛶": rowingBoat,
  "toy ⛵": (making) => [
    ...rigged({ ...making, tint: undefined }),
    sail(-1.7, 2.9, making.tint ?? white),
    sail(1.6, 2.5, making.tint ?? white),
  ],
  "toy 🚤": laden(
    "#e8ecee",
    ["white", "ball", 0.95, -0.78, 0, 0.95, 0.2, 0.46, 0.1],
    ["pane", "ball", 0.3, -1, 0, 0.2, 0.26, 0.46, 0.3],
    ...each([-0.35, -0.95], (x) => ["scarlet", "box", x, -0.82, 0, 0.2, 0.2, 0.42, 0.1]),
    ["iron", "box", -2.1, -0.9, 0, 0.16, 0.34, 0.16, 0.1],
  ),
  "toy 🚢": laden(
    "#24466e",
    ...house(-0.2, -1.4, 1.5, 0.5, 11),
    ...house(-0.3, -2, 1.2, 0.42, 9),
    ...house(0.1, -2.6, 0.6, 0.34, 4),
    ["scarlet", "round", -0.95, 0, 0, -3.2, 0.26, -3.2, 0.3, -2],
    ["iron", "round", -0.95, 0, 0, -3.22, 0.27, -3.22, 0.28, -3],
  ),
  /** With its nets on a winch, and old tyres along its sides. */
  trawler: laden(
    "#2a6a9c",
    ...house(-0.75, -1.5, 0.52, 0.42, 2),
    ["scarlet", "box", -0.75, -1.64, 0, 0.66, 0.05, 0.52],
    ["wood", "pipe", 0.05, 0.35, -0.5, 0, 0.35, -2.9, 0],
    ["wood", "pipe", 0.035, 0.35, -1.3, 0, 1.6, -2.3, 0],
    ["iron", "pipe", 0.012, 0.35, -2.85, 0, 1.6, -2.3, 0, 2.1, -1.15, 0],
    ["iron", "pipe", 0.012, 0.35, -2.85, 0, -0.75, -1.7, 0],
    ["leaf", "ball", 0.95, -0.8, 0, 0.42, 0.24, 0.36, 0.1],
    ["scarlet", "box", 0.6, -2.7, 0, 0.24, 0.15, 0.01],
    ...each([-1.1, -0.3, 0.5], (x) => ["tyre", "disc", x, -0.5, 0.68, 0.16]),
  ),
} satisfies Record<string, Make>;
