/*
 * Describes kitchenware and furniture as lists of pieces, which `built` turns into makers, keyed
 * by the name of the thing. A piece names its material and its shape, and numbers follow: for a
 * pipe its thickness and then points, for something turned pairs of radius and height. The floor
 * is at y = 0 and up is negative. What repeats comes from `each`, which runs over a count from 0
 * or over given values; the helpers before the table return such pieces, to be spread into a
 * thing's list.
 */
import { dots, vecs } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { orbit } from "../renderer/space";
import { built, each, type Piece } from "./built";
import type { Make } from "./making";

/** Two curved runners below what rocks. */
const runners = (wide: number): Piece[] =>
  each([-wide, wide], (z) => {
    // The lowest point is the middle, at y = 0, and the ends rise by 0.42, so the thing stands on
    // the centre of the curve. What rests on the runners is placed by its own numbers and does not
    // follow if this curve changes.
    const path = vecs`-1.5 -0.42 ${z}, -0.8 -0.1 ${z}, 0 0 ${z}, 0.8 -0.1 ${z}, 1.5 -0.42 ${z}`;
    return ["wood", "pipe", 0.07, ...path];
  });

/** Two handles at the sides of a pot. */
const ears = (far: number, high: number): Piece[] =>
  each([-1, 1], (side) => {
    // `high` is given as a positive height and negated here. For the pot, `ears(1.14, 1)` gives x
    // = 1.14, out = 1.46 and y = -1 on the right. The wall is about 1.19 wide at that height, so
    // the ends of the handle begin inside it and leave no gap.
    const [x, out, y] = [side * far, side * (far + 0.32), -high];
    // A flat loop, since y is the same throughout: out from the wall, along it from back to front,
    // and in again.
    return ["iron", "pipe", 0.08, x, y, -0.22, out, y, -0.2, out, y, 0.2, x, y, 0.22];
  });

/** Bars of a cage, upright around it and together on top. */
const bars = (count: number, wide: number, high: number): Piece[] =>
  each(count, (bar) => {
    // Divided by the count and not by one less, as a full turn would put the last bar onto the
    // first. With 22 bars they stand about 16 degrees apart.
    const turn = (bar / count) * Math.PI * 2;
    // Straight up to 62% of the height, then inwards to three quarters of the width at 88%, and to
    // the axis at the top. For the birdcage, 2.3 high, the bend is at about -1.43, where its hoop
    // lies at -1.42; the hoop and the ring on top have fixed heights, so they must be moved along
    // with `high`.
    return [
      "bamboo",
      "pipe",
      [0.035, ...orbit(turn, wide, -0.15)],
      [...orbit(turn, wide, -high * 0.62)],
      [...orbit(turn, wide * 0.75, -high * 0.88)],
      [0, -high, 0],
    ];
  });

/** The edges of a glass, on both of its sides. */
const rims = (path: readonly Dot[]) =>
  each([-1, 1], (side) => ["foam", "pipe", 0.03, ...path.map(([x, y]) => [side * x, y, 0])]);

/** How the handle of a bucket is bent. */
const bail = vecs`-1.05 -1.6 0, -0.85 -2.25 -0.25, 0 -2.6 -0.35, 0.85 -2.25 -0.25, 1.05 -1.6 0`;

/** What stands in kitchens, and what one sits and lies on. */
export const household = {
  /** With a long handle, tilted so that one looks into it. */
  pan: built(
    ["iron", "turned", 1.12, -0.5, 1.2, -0.56, 1.24, -0.5, 0.95, -0.05, 0.8, 0, 0, 0],
    ["pane", "turned", 0, -0.12, 0.86, -0.12, 1.14, -0.5],
    ["bark", "pipe", 0.11, 1.15, -0.5, 0, 1.9, -0.72, 0, 2.7, -0.82, 0],
    ["steel", "ball", 2.7, -0.82, 0, 0.14, 0.1, 0.14],
  ),
  pot: built(
    ["steel", "turned", 1.16, -1.3, 1.2, -1.26, 1.16, -0.1, 1.08, 0, 0, 0],
    ["metal", "turned", 0, -1.72, 0.5, -1.66, 1.1, -1.42, 1.24, -1.3, 1.2, -1.24],
    ["pane", "ball", 0, -1.84, 0, 0.2, 0.16, 0.2, 0.2],
    ...ears(1.14, 1),
  ),
  board: built(
    ["wood", "box", 0, -1.2, 0, 0.9, 1.15, 0.07, 0.1],
    ["sand", "box", 0, -1.2, 0.07, 0.8, 1.05, 0.01, 0.1],
    ["bark", "disc", 0, -2.06, 0.09, 0.11],
  ),
  /** To turn what is in a wok. */
  turner: built(
    ["bark", "pipe", 0.1, 0, -2.9, 0, 0, -1.95, 0],
    ["steel", "pipe", 0.05, 0, -2, 0, 0, -0.7, 0],
    ["steel", "box", 0, -0.36, 0.04, 0.38, 0.38, 0.03, 0.1],
  ),
  /** As high as a child, for water, rice or pickles. */
  crock: built(
    ["clay", "turned", 1.04, -2, 1.2, -2.06, 1.24, -1.98, 1.14, -1.88, 1.3, -1.6],
    ["clay", "turned", 1.3, -1.62, 1.34, -1.45, 1.3, -1.2, 1.16, -0.8, 0.95, -0.3, 0.8, 0, 0, 0],
    ["bark", "turned", 1.33, -1.46, 1.38, -1.42, 1.33, -1.36],
    ["water", "turned", 0, -1.88, 1.04, -1.88],
  ),
  /** For pickles and wine, its mouth bound with cloth. */
  jar: built(
    ["clay", "ball", 0, -0.9, 0, 1.1, 0.92, 1.1, 0.06],
    ["clay", "turned", 0.5, -1.9, 0.56, -1.76, 0.72, -1.6],
    ["scarlet", "ball", 0, -1.95, 0, 0.62, 0.26, 0.62, 0.1],
    ["sand", "turned", 0.56, -1.76, 0.61, -1.72, 0.58, -1.66],
  ),
  /** For pens and chopsticks. */
  holder: built(
    ["bamboo", "turned", 0.5, -1.4, 0.56, -1.5, 0.62, -1.46, 0.62, 0, 0, 0],
    ["bark", "turned", 0.625, -0.3, 0.65, -0.25, 0.625, -0.2],
  ),
  /** One sees the water in it, and of its walls only their edges. */
  glassVase: built(
    ["water", "turned", 0, -1.1, 0.46, -1.1, 0.5, -0.9, 0.62, -0.2, 0.5, 0, 0, 0],
    ["foam", "turned", 0.5, -2.1, 0.54, -2.13, 0.57, -2.1, 0.54, -2.06],
    ...rims(dots`0.54 -2.1, 0.47 -1.5, 0.47 -1, 0.6 -0.3`),
  ),
  /** The same, for what is kept in it. */
  "toy 🫙": built(
    ["foam", "turned", 0.8, -1.95, 0.86, -2, 0.9, -1.95, 0.86, -1.9],
    ["foam", "turned", 0, -0.1, 0.9, -0.1, 0.94, -0.05, 0.9, 0, 0, 0],
    ...rims(dots`0.86 -1.9, 0.96 -1.7, 0.96 -0.2, 0.9 -0.05`),
  ),
  /** Of zinc, its handle up. */
  "toy 🪣": built(
    ["pearl", "turned", 0.98, -1.7, 1.02, -1.78, 1.08, -1.72, 0.78, 0, 0, 0],
    ["steel", "turned", 1, -1.3, 1.04, -1.25, 0.99, -1.2],
    ["steel", "turned", 0, -0.5, 0.84, -0.5],
    ["steel", "pipe", 0.04, ...bail],
  ),
  birdcage: built(
    ["bamboo", "turned", 0, -0.16, 0.95, -0.16, 1, -0.1, 0.98, 0, 0, 0],
    ...bars(22, 0.92, 2.3),
    ["bamboo", "round", 0, 0, 0.92, -1.46, 0.96, -1.42, 0.92, -1.38],
    ["wood", "pipe", 0.04, -0.8, -0.9, 0, 0.8, -0.9, 0],
    ["gold", "ring", -2.48, 0, 0.12, 0.05],
  ),
  /** With two fish in it. */
  aquarium: built(
    ["sand", "box", 0, -0.2, 0, 1.48, 0.13, 0.66, 0.03],
    ["leaf", "pipe", 0.08, -1, -0.3, -0.2, -0.9, -0.9, -0.2, -1.1, -1.5, -0.2],
    ["leaf", "pipe", 0.07, -0.75, -0.3, -0.1, -0.85, -0.8, -0.1, -0.7, -1.2, -0.1],
    ...vecs`0.3 -1.2 1, 0.75 -0.75 -1`.flatMap(([x = 0, y = 0, way = 1]): Piece[] => [
      ["carrot", "ball", x, y, 0.3, 0.3, 0.17, 0.1, 0],
      ["carrot", "ball", x - way * 0.36, y, 0.3, 0.13, 0.18, 0.04, 0],
      ["pane", "ball", x + way * 0.17, y - 0.04, 0.39, 0.03, 0.035, 0.02],
    ]),
    ["light", "box", 0, -1.05, -0.62, 1.46, 0.72, 0.02, 0.01],
    ...each([-1.5, 1.5], (x) =>
      each([-0.68, 0.68], (z) => ["pane", "box", x, -1, z, 0.03, 1, 0.03, 0.01]),
    ),
    ...each([-0.04, -1.98], (y) =>
      each([-0.68, 0.68], (z) => ["pane", "box", 0, y, z, 1.53, 0.05, 0.04, 0.01]),
    ),
    ...each([-0.04, -1.98], (y) =>
      each([-1.5, 1.5], (x) => ["pane", "box", x, y, 0, 0.04, 0.05, 0.7, 0.01]),
    ),
  ),
  /** A small bed that rocks. */
  cradle: built(
    ...runners(0.62),
    ["wicker", "box", 0, -0.85, 0, 1.4, 0.5, 0.72, 0.12],
    ["white", "box", 0, -1.28, 0, 1.26, 0.16, 0.6, 0.16],
    ["pastel", "ball", -0.35, -1.38, 0, 0.95, 0.24, 0.6, 0.3],
    ["wicker", "ball", 1.05, -1.55, 0, 0.5, 0.7, 0.74, 0.2],
  ),
  rockingHorse: built(
    ...runners(0.5),
    ["bright", "ball", 0, -1.35, 0, 0.95, 0.36, 0.34, 0.1],
    ["bright", "pipe", 0.26, 0.65, -1.45, 0, 1, -2, 0, 1.1, -2.35, 0],
    ["bright", "ball", 1.36, -2.3, 0, 0.4, 0.2, 0.2, 0.1],
    ["bark", "pipe", 0.1, 0.95, -2.6, 0, 0.7, -2.1, 0, 0.5, -1.7, 0],
    ["bark", "pipe", 0.12, -0.9, -1.5, 0, -1.3, -1.3, 0, -1.4, -0.8, 0],
    ["scarlet", "ball", -0.05, -1.66, 0, 0.42, 0.12, 0.36, 0.3],
    ["wood", "pipe", 0.05, 0.95, -1.95, -0.5, 0.95, -1.95, 0.5],
    ...each([-1, 1], (side) => [
      ["pane", "ball", 1.36, -2.4, side * 0.18, 0.05, 0.06, 0.04],
      ["bright", "pipe", 0.13, 0.6, -1.3, side * 0.2, 0.95, -0.2, side * 0.5],
      ["bright", "pipe", 0.13, -0.6, -1.3, side * 0.2, -0.95, -0.2, side * 0.5],
    ]),
  ),
  rockingChair: built(
    ...runners(0.72),
    ["wood", "box", 0.1, -1.15, 0, 0.85, 0.07, 0.72, 0.06],
    ["cloth", "box", 0.1, -1.28, 0, 0.75, 0.09, 0.64, 0.2],
    ...each(5, (bar) => {
      // Five bars from -0.64 to 0.64, even about the middle and within the top rail, which reaches
      // 0.74 to either side.
      const z = bar * 0.32 - 0.64;
      // Leans back by 0.6 on its way up. It starts at x = -0.7, just inside the rear edge of the
      // seat at -0.75, and ends just below the rail at -2.9.
      return ["wood", "pipe", 0.045, -0.7, -1.15, z, -1.3, -2.85, z];
    }),
    ["wood", "pipe", 0.08, -1.3, -2.9, -0.74, -1.3, -2.9, 0.74],
    ...each([-1, 1], (side) => [
      ["wood", "pipe", 0.06, 0.8, -0.12, side * 0.72, 0.8, -1.72, side * 0.74],
      ["wood", "pipe", 0.06, -0.7, -0.12, side * 0.72, -0.72, -1.2, side * 0.72],
      ["wood", "pipe", 0.07, 0.95, -1.74, side * 0.76, -0.95, -1.78, side * 0.74],
    ]),
  ),
  floorLamp: built(
    ["gold", "turned", 0, -0.1, 0.6, -0.08, 0.62, 0, 0, 0],
    ["gold", "pipe", 0.05, 0, 0, 0, 0, -2.5, 0],
    ["paper", "turned", 0.45, -3.3, 0.47, -3.28, 0.85, -2.3],
  ),
  /** Hangs from a ceiling. */
  chandelier: built(
    ["gold", "pipe", 0.04, 0, -3, 0, 0, -1.6, 0],
    ["gold", "ball", 0, -1.5, 0, 0.2, 0.28, 0.2, 0],
    ...each(6, (arm) => {
      // 1.047 is a sixth of a full turn in radians, so another number of arms needs another step.
      // The 0.3 turns the whole wreath a little. Only x and z are taken, because arm and shade
      // have heights of their own.
      const [x, , z] = orbit(arm * 1.047 + 0.3, 1.25, 0);
      // The arm starts inside the gold ball, sinks to -1.05 a little over halfway out and rises to
      // -1.3 at its end. The shade is turned about that end, so its first two numbers are x and z,
      // not a radius and a height; its lower edge, at -1.35, sits just over the arm.
      return [
        ["gold", "pipe", 0.05, 0, -1.45, 0, x * 0.55, -1.05, z * 0.55, x, -1.3, z],
        ["paper", "round", x, z, 0.17, -1.85, 0.19, -1.83, 0.3, -1.35],
      ];
    }),
  ),
  hammock: built(
    ["wood", "pipe", 0.13, -2.3, 0, 0, -2.3, -2.6, 0],
    ["wood", "pipe", 0.13, 2.3, 0, 0, 2.3, -2.6, 0],
    ...each(9, (cord) => {
      // Counted from the middle cord, number 4, so the nine lie from -0.56 to 0.56. Another count
      // needs another middle, or the cloth hangs to one side.
      const z = (cord - 4) * 0.14;
      // Only the inner three points spread in z; the first and last are the same for every cord,
      // so that all of them gather at the posts, which stand at x = -2.3 and 2.3.
      const path = vecs`-2.3 -2.2 0, -1.3 -1.1 ${z}, 0 -0.72 ${z}, 1.3 -1.1 ${z}, 2.3 -2.2 0`;
      return ["pastel", "pipe", 0.09, ...path];
    }),
  ),
  hulaHoop: built(["bright", "ring", -1.4, 0, 1.25, 0.14]),
  whisk: built(
    ["bark", "pipe", 0.12, 0, -2.9, 0, 0, -1.7, 0],
    ...each(4, (wire) => {
      // 0.785 is an eighth of a turn, so four wires cover just half a circle. That is enough, as
      // each one also passes through the opposite side: the first at 0 and 180 degrees, the next
      // at 45 and 225. Going all the way round would lay wires on top of each other.
      const [x, , z] = orbit(wire * 0.785, 0.42, 0);
      // A closed loop from the lower end of the handle, down one side, through the tip at -0.1 and
      // up the other side. The first and last points must stay equal to the end of the handle at
      // -1.7.
      const path = vecs`0 -1.7 0, ${x} -0.7 ${z}, 0 -0.1 0, ${-x} -0.7 ${-z}, 0 -1.7 0`;
      return ["metal", "pipe", 0.025, ...path];
    }),
  ),
} satisfies Record<string, Make>;
