import { between, direction, distance } from "../photos/joints";
import { curve, range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { type Material, type Part, type Sheet, tube } from "../renderer/sculpt";
import { longSleeve } from "./cuts";
import { type Form, onLimb } from "./hanging";
import { isCovered, type Piece, type Sleeve } from "./piece";
import { placeOn } from "./print";
import type { OnArm } from "./spots";

/** Where a sleeve begins, where it goes, how long it is, and half of how wide above its elbow and at its end. */
function lineOf(piece: Piece, { shoulder, armpit, end }: Sleeve) {
  const root = between(shoulder, armpit);
  const [run, length] = [direction(root, end), distance(root, end)];
  const [upper, lower] = [0.5, 0.92].map((at) => widthAt(piece, root, run, length * at));
  return { root, run, length, upper: upper!, lower: lower! };
}

/** How far down the arms its sleeves go, 1 to the wrists. Those that are nearly long were, however they lay. */
export function sleeveLength({ sleeves }: Piece): number {
  if (!sleeves) return 0;
  const [, { shoulder, armpit, end }] = sleeves;
  const long = distance(between(shoulder, armpit), end) / longSleeve;
  return long > 0.76 ? 1 : long;
}

/** Where the places of an arm on a photo lie on the sleeves of a garment, if it has some; they are let out to be as long as the old ones. */
export function sleevesLaid(
  piece: Piece,
  old: readonly number[],
): ((place: OnArm) => Dot) | undefined {
  const long = sleeveLength(piece);
  if (!piece.sleeves) return undefined;
  const laid = piece.sleeves.map((sleeve) => lineOf(piece, sleeve));
  return ({ side, along, out }) => {
    const { root, run, length, upper, lower } = laid[side]!;
    const part = Math.max(-0.2, Math.min(0.9, along / Math.max(long, old[side]!)));
    const half = 0.85 * (upper + (lower - upper) * part);
    const aside = (side === 0 ? -1 : 1) * half * Math.max(-1, Math.min(1, out / ARM));
    const at = part * length;
    return [root[0] + run[0] * at + run[1] * aside, root[1] + run[1] * at - run[0] * aside];
  };
}

/** Half of how wide a sleeve is seen on an arm, in centimetres. */
const ARM = 7;

/** A sleeve around its arm, with what its picture shows of it. */
export function sleeveOf(
  { arms, build }: Form,
  piece: Piece,
  sleeve: Sleeve,
  side: number,
  material: Material,
): Part {
  const limb = arms[side]!;
  const { root, run, length, upper, lower } = lineOf(piece, sleeve);
  const long = sleeveLength(piece);
  // Its knots lie evenly, also along a short one.
  const steps = Math.max(1, Math.round(long * 4));
  const path = [limb[3], ...range(steps + 1).map((step) => onLimb(limb, (long * step) / steps))];
  const centimetre = build.shoulderX / 19;
  const seam = 1 / (steps + 1);
  const pastSeam = (at: number) => Math.max(0, (at - seam) / (1 - seam));
  const own = (at: number) => upper + ((lower - upper) * (at - 0.5)) / 0.42;
  const thick = curve`0 0.25, 0.5 0.21, 0.7 0.2, 1 0.14`;
  const shape = tube(
    path,
    (at, around) => {
      const t = pastSeam(at);
      // It begins beside the neck, as narrow as the arm does.
      const arm =
        (thick(t * long) * 1.1 + 0.03) * build.arms * (0.6 + 0.4 * Math.min(1, at / seam));
      const cut = own(Math.max(0.2, t)) * 0.64 * centimetre;
      const folds =
        1 +
        0.04 * Math.sin(t * long * 24 + around * 2 + side) * smooth(0.3, 0.55, t * long) +
        0.03 * Math.sin(t * long * 11 - around * 3);
      // It rests on the arm, and is wide below it.
      const slack =
        Math.max(0, cut - arm) * (0.55 - 0.45 * Math.sin(around) * (side === 1 ? 1 : -1));
      return (arm + slack * smooth(0.05, 0.4, t)) * folds;
    },
    { rows: 44, sides: 22 },
  );
  let at = 0;
  return {
    sheet: printed(shape, (u, v) => {
      at = pastSeam(v) * length - Math.max(0, 1 - v / seam) * 7;
      const aside = Math.sin((u * 2 - 1) * Math.PI) * own(Math.max(0.1, at / length)) * 0.9;
      return placeOn(piece, [
        root[0] + run[0] * at + run[1] * aside,
        root[1] + run[1] * at - run[0] * aside,
      ]);
    }),
    // Edges are smooth only between things of two materials.
    material: { ...material },
    open: true,
  };
}

/** Half the width of a sleeve on its picture, so far from the shoulder. */
function widthAt({ picture, origin, scale }: Piece, root: Dot, run: Dot, far: number): number {
  const isCloth = (aside: number) =>
    isCovered(
      picture,
      origin[0] + (root[0] + run[0] * far + run[1] * aside) * scale,
      origin[1] + (root[1] + run[1] * far - run[0] * aside) * scale,
    );
  const reach = (way: number) => {
    let aside = 0;
    while (aside < 14 && isCloth(way * aside)) aside += 0.4;
    return aside;
  };
  return Math.max(3, (reach(1) + reach(-1)) / 2);
}

function printed(shape: Sheet, place: (u: number, v: number) => Dot): Sheet {
  const { rows, columns, places } = shape;
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++)
      places.set(place(column / (columns - 1), row / (rows - 1)), (row * columns + column) * 2);
  return shape;
}
