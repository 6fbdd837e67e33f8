import { type Colour, hex, mix, scale } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import type { Part } from "../../renderer/sculpt";
import {
  about,
  add,
  grow,
  here,
  less,
  moved,
  placed,
  put,
  stretched,
  turned,
  unit,
  type Vec,
  within,
} from "../../renderer/space";
import { pointsOf, vecAt } from "../../things/holding";
import { white } from "../../things/making";

/** The middle of something, how far it reaches across, and how high it is at its top. */
export function extentOf(parts: readonly Part[]): { middle: Vec; wide: number; top: number } {
  const points = pointsOf(parts);
  const [x, y, z] = ([0, 1, 2] as const).map((axis) => {
    const all = points.map((point) => point[axis]).sort((one, other) => one - other);
    const [least = 0, most = 0] = [all[0], all.at(-1)];
    return { least, middle: (least + most) / 2, size: most - least };
  });
  return {
    middle: [x!.middle, y!.middle, z!.middle],
    wide: Math.max(x!.size, z!.size),
    top: y!.least,
  };
}

/** How a thing looks when so much has been done to it, 0 to 1. */
type Becoming = (parts: readonly Part[], done: number, tint?: Colour) => readonly Part[];

/** So often somebody bites into what they have in their hands, each time further on. */
const BITES = 5;

/** Where a bite was nothing is left, all the way through. */
const bitten: Becoming = (parts, done) => {
  const { middle, wide, top } = extentOf(parts);
  const bites = range(Math.max(0, Math.round(done * BITES))).map((bite) => [
    middle[0] + wide * (0.42 - 0.2 * bite),
    top + wide * (0.02 + 0.05 * (bite % 2)),
  ]);
  const isGone = ([x, y]: Vec) =>
    bites.some(([left = 0, high = 0]) => Math.hypot(x - left, y - high) < 0.19 * wide);
  const gone: Vec = [Number.NaN, Number.NaN, Number.NaN];
  return parts.map((part) => reshaped(part, (point) => (isGone(point) ? gone : point)));
};

/** A part whose points are elsewhere; `facing` is where those look that were moved. */
function reshaped(part: Part, shape: (point: Vec) => Vec, facing?: Vec): Part {
  const { sheet, place = here } = part;
  const [points, normals] = [sheet.points.slice(), sheet.normals.slice()];
  for (const index of range(points.length / 3)) {
    const point = put(place, vecAt(points, index));
    const next = shape(point);
    const own = unit(less(put(place, vecAt(normals, index)), put(place, [0, 0, 0])));
    points.set(next, 3 * index);
    normals.set(facing && next !== point ? facing : own, 3 * index);
  }
  return { ...part, place: here, sheet: { ...sheet, points, normals } };
}

/** What is left of a thing on one side of a cut that faces there, and what one sees on it. */
const cutOff = (
  parts: readonly Part[],
  isLeft: (point: Vec) => boolean,
  onCut: (point: Vec) => Vec,
  facing: Vec,
  inside: (colour: Colour) => Colour,
): Part[] =>
  parts.flatMap((part) => [
    reshaped(part, (point) => (isLeft(point) ? point : onCut(point)), facing),
    {
      ...reshaped(part, (point) => add(onCut(point), grow(facing, 0.02)), facing),
      material: { colour: inside(part.material.colour), soft: 0.8 },
      open: true,
    },
  ]);

const crumb = (colour: Colour) => mix(colour, hex("#fbeccb"), 0.8);
const shade = (colour: Colour) => scale(colour, 0.25);

/** In two halves, which turn so that one sees what is inside. */
const parted: Becoming = (parts, done) => {
  const far = smooth(0.12, 0.5, done);
  if (far === 0) return parts;
  const { middle, wide } = extentOf(parts);
  return [-1, 1].flatMap((side) => {
    const isLeft = ([x]: Vec) => side * (x - middle[0]) > 0;
    const half = cutOff(parts, isLeft, ([, y, z]) => [middle[0], y, z], [-side, 0, 0], crumb);
    const turn = about(middle, turned(side * 0.9 * far));
    return placed(half, within(moved(side * 0.34 * wide * far, 0), turn));
  });
};

/** Its lid comes off, and leaves an open box. */
const opened: Becoming = (parts, done) => {
  const far = smooth(0.1, 0.5, done);
  if (far === 0) return parts;
  const { middle, wide, top } = extentOf(parts);
  const level = top + 0.84 * (middle[1] - top);
  const [box, lid] = [1, -1].map((side) =>
    cutOff(
      parts,
      ([, y]) => side * (y - level) > 0,
      ([x, , z]) => [x, level, z],
      [0, -side, 0],
      shade,
    ),
  ) as [Part[], Part[]];
  const away = about([middle[0], level, middle[2]], turned(0, 0, 0.6 * far));
  return [...box, ...placed(lid, within(moved(0.4 * wide * far, -0.45 * wide * far), away))];
};

/** On its hinges, away from who opens it; light falls out of the room behind it. */
const swung: Becoming = (parts, done) => {
  const far = smooth(0.15, 0.7, done);
  const [leaf] = parts;
  const knob = parts.at(-1);
  if (far === 0 || !leaf || !knob) return parts;
  const { middle, wide, top } = extentOf([leaf]);
  const isOnLeaf = (part: Part) => {
    const [x, y] = extentOf([part]).middle;
    return Math.abs(x - middle[0]) < 0.45 * wide && y > top;
  };
  const side = Math.sign(extentOf([knob]).middle[0] - middle[0]);
  const hinge = about([middle[0] - 0.5 * side * wide, middle[1], middle[2]], turned(side * far));
  return [
    { ...leaf, material: { colour: hex("#ffe2a8"), glow: 0.8 } },
    ...placed(parts.filter(isOnLeaf), hinge),
    ...parts.filter((part) => !isOnLeaf(part)),
  ];
};

/** Out of a pot into a cup, which fills. What isn't tea comes from a white jug. */
const poured: Becoming = (parts, done, tint) => {
  const full = smooth(0.08, 0.85, done);
  const [cup, surface, stream] = parts.slice(-3);
  if (!cup || !surface || !stream) return parts;
  const dyed = (part: Part, colour = tint) =>
    colour ? { ...part, material: { ...part.material, colour } } : part;
  const level = within(
    moved(0, 0.28 * (1 - full)),
    stretched(0.6 + 0.4 * full, 1, 0.6 + 0.4 * full),
  );
  return [
    ...parts.slice(0, -3).map((part) => dyed(part, tint && white)),
    cup,
    ...(full > 0 ? [dyed({ ...surface, place: within(surface.place ?? here, level) })] : []),
    ...(full > 0 && full < 1 ? [dyed(stream)] : []),
  ];
};

/** One flame after the other. */
const burning =
  (isLit: boolean): Becoming =>
  (parts, done) => {
    const flames = parts.filter(({ material }) => material.glow === 1);
    const isOver = (part: Part) => done > 0.2 + 0.08 * flames.indexOf(part);
    return parts.filter((part) => !flames.includes(part) || isOver(part) === isLit);
  };

export const becoming = {
  bitten,
  parted,
  opened,
  swung,
  poured,
  lit: burning(true),
  putOut: burning(false),
} satisfies Record<string, Becoming>;
