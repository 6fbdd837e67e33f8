/*
 * Builds vehicles and machines from short rows that hold a material, a shape and its numbers,
 * which built joins into one make for each entry. Heights run upwards as negative y, so 0 is the
 * floor and -2 lies above it, while x points to the front and z goes across. The road lorries are
 * layered: onDuty passes its rows on to cab, which adds the frame, windows, lamps and wheels,
 * whereas the machines and the carriage go straight to built. The small helpers give back lists of
 * rows, so their results have to be spread into such a call.
 */
import { range } from "../renderer/curves";
import { orbit } from "../renderer/space";
import { built, each, type Piece } from "./built";
import type { Make } from "./making";

/**
 * Each place gives four rows, a tyre and a hub on either side. The middle is at -0.42 and the
 * radius is 0.42, so the tyre just meets the floor at y = 0; change one and the other must follow.
 * The hub sits at 0.72 against the tyre's 0.66, which lets it show on the outside.
 */
const axles = (...places: readonly number[]): Piece[] =>
  places.flatMap((x) =>
    each([-1, 1], (side) => [
      ["tyre", "wheel", x, -0.42, side * 0.66, 0.42, 0.16, 0.12],
      ["metal", "wheel", x, -0.42, side * 0.72, 0.27, 0.27, 0.05],
    ]),
  );

/** A cab on its frame, and what the lorry is for. */
const cab = (paint: Piece[0], ...load: readonly Piece[]) =>
  built(
    [paint, "box", 1.42, -1.06, 0, 0.58, 0.74, 0.7, 0.12],
    ["iron", "box", 0, -0.4, 0, 1.95, 0.12, 0.6],
    ["pane", "box", 1.99, -1.36, 0, 0.03, 0.28, 0.56],
    ["steel", "box", 2.02, -0.4, 0, 0.08, 0.12, 0.7, 0.03],
    ...each([-1, 1], (side) => [
      ["pane", "box", 1.5, -1.36, side * 0.7, 0.34, 0.26, 0.02],
      ["glow", "ball", 2.02, -0.66, side * 0.5, 0.05, 0.1, 0.12],
    ]),
    ...axles(1.36, -1.1),
    ...load,
  );

/** With a closed body in the same paint and lights on its roof. */
const onDuty = (paint: Piece[0], ...load: readonly Piece[]) =>
  cab(
    paint,
    [paint, "box", -0.6, -1.12, 0, 1.4, 0.76, 0.7, 0.05],
    ["light", "box", 1.42, -1.88, 0, 0.12, 0.08, 0.5, 0.05],
    ...load,
  );

/**
 * Calls draw once for each flank and joins the rows. The given z is the usual 0.7 of a body, so
 * wider bodies have to push their stripes outwards: with a load 0.76 deep to each side, z * 1.1
 * gives 0.77, just in front of its wall. Without that factor the stripe would be buried in the
 * box.
 */
const onSides = (draw: (z: number) => Piece[]) => [-0.7, 0.7].flatMap(draw);

/** Plates in a ring, on which heavy machines drive. */
const tracks = (long: number): Piece[] =>
  each([-1, 1], (side) => [
    ["tyre", "ball", 0, -0.38, side * 0.72, long, 0.38, 0.24, 0.5],
    ...each(5, (roller) => {
      // Spreads five rollers evenly and keeps the outer ones 0.4 inside the ends of the track. The
      // index runs from 0 to 4, so the first factor runs from -1 to 1; with long = 1.35 the places
      // are -0.95, -0.475, 0, 0.475 and 0.95. The 2 is tied to the count of five.
      const x = ((roller - 2) / 2) * (long - 0.4);
      return ["steel", "wheel", x, -0.38, side * 0.9, 0.2, 0.2, 0.09];
    }),
  ]);

/**
 * Two upright posts, from 0.1 to 1.3 above the given height. The upper end is the same -high - 1.3
 * at which openCabin puts its roof, so both must change together. For openCabin(0.1, 1.2) the
 * posts stand at x = -0.36 and reach from -1.3 to -2.5, just inside the rear edge of the roof at
 * -0.42.
 */
const posts = (x: number, high: number) =>
  each([-0.42, 0.42], (z) => ["carrot", "pipe", 0.06, [x, -high - 0.1, z], [x, -high - 1.3, z]]);

/** Where the driver of a machine is seen: open, without posts before their face, and with room for their legs. */
const openCabin = (x: number, high: number): Piece[] => [
  ["iron", "box", 0.5, -0.5, 0, 0.95, 0.5, 0.5, 0.05],
  ["carrot", "box", x, -high - 1.3, 0, 0.52, 0.07, 0.48, 0.05],
  ["pane", "box", x - 0.44, -high - 0.75, 0, 0.03, 0.5, 0.4],
  ...posts(x - 0.46, high),
];

/** Lorries and machines, each seen from its side and driving to the right. */
export const lorries = {
  /** With a ladder on its roof, and shutters before its hoses. */
  "toy 🚒": onDuty(
    "sugar",
    ...onSides((z) => [
      ["white", "box", 0, -0.68, z, 1.99, 0.07, 0.015],
      ...each([-1.5, -0.6, 0.3], (x) => ["steel", "box", x, -1.26, z, 0.38, 0.42, 0.02]),
    ]),
    ...each([-0.3, 0.3], (z) => ["metal", "pipe", 0.05, -1.95, -2.02, z, 0.9, -2.02, z]),
    ...each(9, (rung) => {
      // Nine rungs from -1.85 to 8 * 0.34 - 1.85 = 0.87, which stays within the rails that run
      // from -1.95 to 0.9. More rungs or wider steps need longer rails.
      const x = rung * 0.34 - 1.85;
      return ["metal", "pipe", 0.035, x, -2.02, -0.3, x, -2.02, 0.3];
    }),
  ),
  "toy 🚑": onDuty(
    "white",
    ...onSides((z) => [
      ["scarlet", "box", 0, -0.68, z, 1.99, 0.07, 0.015],
      ["scarlet", "box", -0.6, -1.3, z, 0.36, 0.12, 0.02],
      ["scarlet", "box", -0.6, -1.3, z, 0.12, 0.36, 0.02],
    ]),
  ),
  "toy 🚚": cab(
    "lacquer",
    ["white", "box", -0.62, -1.45, 0, 1.38, 0.95, 0.76, 0.03],
    ...onSides((z) => [["lacquer", "box", -0.62, -1.2, z * 1.1, 1.38, 0.1, 0.01]]),
  ),
  /** For milk, petrol or water. */
  tanker: cab(
    "lens",
    ["metal", "ball", -0.62, -1.2, 0, 1.42, 0.66, 0.66, 0.35],
    ["lens", "box", -0.62, -1.2, 0.66, 1.2, 0.1, 0.03, 0.02],
    ["steel", "box", -0.62, -1.92, 0, 0.9, 0.05, 0.2, 0.02],
    ["steel", "box", -0.62, -0.58, 0, 1.35, 0.07, 0.5, 0.02],
  ),
  /** For concrete. */
  mixer: cab(
    "carrot",
    ["white", "ball", -0.55, -1.35, 0, 1.25, 0.78, 0.74, 0.05],
    ...each([-1.15, -0.75, -0.35, 0.05], (x) => {
      // The radius of the drum at this x, taken from an ellipse around the drum's middle at -0.55.
      // It is slightly larger than the drum itself, 1.3 by 0.8 against 1.25 by 0.78, so that the
      // stripe lies on the paint and not under it. At x = -1.15 the offset is -0.6 and the radius
      // about 0.71. An x more than 1.3 from the middle would give NaN.
      const wide = 0.8 * Math.sqrt(1 - ((x + 0.55) / 1.3) ** 2);
      // Seventeen points make sixteen steps of an eighth of pi, so the last point falls on the
      // first and the ring is closed.
      const ring = range(17).map((step) => {
        // The circle from orbit lies flat. Reading its first and third numbers as z and y stands
        // it upright across the lorry.
        const [z, , y] = orbit(step * 0.3927, wide, 0);
        // Leans the ring by moving each point along x in step with its height: with a radius of
        // 0.71 the top goes back by 0.14 and the bottom forward by as much.
        return [x + y * 0.2, -1.35 + y, z];
      });
      return ["carrot", "pipe", 0.06, ...ring];
    }),
    ["steel", "pipe", 0.14, -1.7, -1.6, 0, -2.05, -1.3, 0, -2.15, -0.7, 0],
  ),
  bin: cab(
    "leaf",
    ["leaf", "box", -0.4, -1.3, 0, 1.1, 0.85, 0.74, 0.08],
    ["iron", "box", -1.6, -1.2, 0, 0.28, 0.7, 0.7, 0.1],
    ...onSides((z) => [["white", "box", -0.4, -1.3, z * 1.07, 0.5, 0.3, 0.01, 0.1]]),
  ),
  tipper: cab(
    "carrot",
    ["carrot", "box", -0.62, -0.72, 0, 1.4, 0.08, 0.74, 0.02],
    ...each([-0.72, 0.72], (z) => ["carrot", "box", -0.62, -1.15, z, 1.4, 0.42, 0.05, 0.03]),
    ...each([-2, 0.76], (x) => ["carrot", "box", x, -1.15, 0, 0.05, 0.42, 0.72, 0.03]),
    ["bark", "ball", -0.62, -1.4, 0, 1.25, 0.42, 0.62, 0.1],
  ),
  craneLorry: cab(
    "carrot",
    ["carrot", "box", -0.5, -0.85, 0, 1.4, 0.26, 0.62, 0.05],
    ["iron", "round", -0.5, 0, 0, -1.5, 0.4, -1.5, 0.45, -1.1],
    ["carrot", "pipe", 0.19, -0.5, -1.25, 0, 1.2, -2.9, 0],
    ["steel", "pipe", 0.13, 1.1, -2.84, 0, 2.2, -3.56, 0],
    ["steel", "pipe", 0.03, 2.15, -3.5, 0, 2.15, -2.2, 0],
    ["gold", "pipe", 0.06, 2.15, -2.2, 0, 2.3, -2, 0, 2.15, -1.86, 0, 2.02, -1.96, 0],
  ),
  excavator: built(
    ...tracks(1.35),
    ["iron", "box", 0, -0.86, 0, 0.5, 0.12, 0.5],
    ["carrot", "box", -0.35, -1.2, 0, 1, 0.3, 0.72, 0.08],
    ["carrot", "box", -0.95, -1.45, 0, 0.42, 0.34, 0.7, 0.12],
    ...openCabin(0.1, 1.2),
    ["carrot", "pipe", 0.17, 0.55, -1.3, -0.3, 1, -2.7, -0.3, 1.5, -3.05, -0.3, 1.9, -2.7, -0.3],
    ["carrot", "pipe", 0.14, 1.8, -2.85, -0.3, 2.15, -1.3, -0.3],
    ["steel", "pipe", 0.07, 0.7, -1.6, -0.15, 1.3, -2.75, -0.2],
    ["steel", "pipe", 0.06, 1.25, -3.1, -0.3, 1.95, -2.3, -0.3],
    ["iron", "ball", 1.95, -0.95, -0.3, 0.4, 0.42, 0.4, 0.3],
    ...each([-0.6, -0.4, -0.2, 0], (z) => ["steel", "pipe", 0.06, 1.75, -0.7, z, 1.5, -0.62, z]),
  ),
  bulldozer: built(
    ...tracks(1.3),
    ["carrot", "box", 0.9, -1.15, 0, 0.5, 0.38, 0.45, 0.08],
    ["steel", "pipe", 0.07, 0.9, -1.5, 0, 0.9, -2.1, 0],
    ...openCabin(-0.05, 1.1),
    ...each([-0.8, 0.8], (z) => ["carrot", "pipe", 0.1, 0, -0.5, z, 1.75, -0.5, z]),
    ["steel", "box", 1.85, -0.62, 0, 0.08, 0.6, 1.15, 0.1],
  ),
  forklift: built(
    ...axles(0.75, -0.85),
    ["carrot", "box", -0.2, -0.8, 0, 0.95, 0.36, 0.55, 0.1],
    ["tyre", "box", -0.1, -1.25, 0, 0.28, 0.1, 0.3, 0.1],
    ...each([-0.9, 0.65], (x) =>
      each([-0.48, 0.48], (z) => ["iron", "pipe", 0.05, x, -1, z, x * 0.8, -2.4, z]),
    ),
    ["iron", "box", -0.1, -2.42, 0, 0.75, 0.05, 0.54, 0.05],
    ...each([-0.36, 0.36], (z) => [
      ["steel", "box", 1.2, -1.35, z, 0.07, 1.35, 0.07, 0.02],
      ["steel", "box", 1.8, -0.4, z, 0.6, 0.04, 0.1, 0.02],
    ]),
    ["sand", "box", 1.85, -0.86, 0, 0.5, 0.42, 0.5, 0.02],
  ),
  /** Three wheels, and an open box behind the seat. */
  "toy 🛺": built(
    ...each([-1, 1], (side) => [
      ["tyre", "wheel", -1.5, -0.42, side * 0.74, 0.42, 0.1, 0.06],
      ["steel", "wheel", -1.5, -0.42, side * 0.74, 0.1, 0.1, 0.09],
      ["lacquer", "box", -1.5, -0.86, side * 0.62, 0.8, 0.26, 0.04],
      ["lacquer", "box", -1.5 + side * 0.8, -0.86, 0, 0.04, 0.26, 0.62],
    ]),
    ["lacquer", "box", -1.5, -0.6, 0, 0.8, 0.05, 0.62],
    ["tyre", "wheel", 1.4, -0.42, 0, 0.42, 0.1, 0.06],
    ["steel", "wheel", 1.4, -0.42, 0, 0.1, 0.1, 0.09],
    ["lacquer", "pipe", 0.06, -0.8, -0.55, 0, 0.4, -0.42, 0, 1.05, -1.1, 0],
    ["steel", "pipe", 0.05, 1.4, -0.42, 0, 1.05, -1.1, 0, 0.95, -1.44, 0],
    ["tyre", "pipe", 0.045, 0.8, -1.46, -0.42, 0.96, -1.46, 0, 0.8, -1.46, 0.42],
    ["tyre", "box", -0.3, -0.64, 0, 0.28, 0.07, 0.26, 0.1],
  ),
  /** Drawn by a horse. */
  carriage: built(
    ...each([-1, 0.9], (x) =>
      each([-0.75, 0.75], (z) => [
        ["wood", "wheel", x, -0.68, z, 0.68, 0.1, 0.06],
        ["wood", "wheel", x, -0.68, z, 0.14, 0.14, 0.09],
        ...each(4, (spoke) => {
          // Each row is a whole diameter, so four of them at steps of a quarter of pi look like
          // eight spokes. A fifth would lie on the first. Their half length of 0.62 ends inside
          // the rim, whose radius is 0.68.
          const [dx, dy] = [Math.cos(spoke * 0.785) * 0.62, Math.sin(spoke * 0.785) * 0.62];
          return ["wood", "pipe", 0.04, x - dx, -0.68 - dy, z, x + dx, -0.68 + dy, z];
        }),
      ]),
    ),
    ["lacquer", "box", -0.1, -1.35, 0, 1.3, 0.42, 0.62, 0.14],
    ["gold", "box", -0.1, -1.02, 0, 1.34, 0.05, 0.65],
    ["bark", "box", -0.7, -1.85, 0, 0.35, 0.2, 0.55, 0.2],
    ["lacquer", "ball", -0.3, -2.95, 0, 1.05, 0.16, 0.8, 0.3],
    ...each([-1.2, 0.55], (x) =>
      each([-0.58, 0.58], (z) => ["gold", "pipe", 0.04, x, -1.5, z, x, -2.95, z]),
    ),
    ["wood", "pipe", 0.05, 1.2, -1, -0.4, 2.8, -1.2, -0.4],
    ["wood", "pipe", 0.05, 1.2, -1, 0.4, 2.8, -1.2, 0.4],
  ),
} satisfies Record<string, Make>;
