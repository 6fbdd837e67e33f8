import { between, direction, distance } from "../photos/joints";
import { curve, range, smooth, steps } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { type Material, type Part, type Sheet, tube } from "../renderer/sculpt";
import { longSleeve } from "./cuts";
import { type Form, onLimb } from "./hanging";
import { evened, valueAt } from "./laying/lines";
import { isCovered, type Piece, type Sleeve } from "./piece";
import { placeOn } from "./print";
import type { OnArm } from "./spots";

/** How long a sleeve is, half of how wide above its elbow and at its end, and where its places lie on the garment. */
function lineOf(piece: Piece, { shoulder, armpit, end }: Sleeve) {
  const root = between(shoulder, armpit);
  const [run, length] = [direction(root, end), distance(root, end)];
  const [upper, lower] = [0.5, 0.92].map((at) => widthAt(piece, root, run, length * at));
  const dotAt = (part: number, outside: number): Dot => {
    const [along, aside] = [part * length, outside * Math.sign(shoulder[0])];
    return [root[0] + run[0] * along + run[1] * aside, root[1] + run[1] * along - run[0] * aside];
  };
  const edges = evened(range(21).map((at) => edgeAt(piece, (far) => dotAt(at / 20, far))));
  return {
    length,
    upper: upper!,
    lower: lower!,
    /** A part of its length, and how far outwards, 1 at its edge. */
    placeAt(part: number, out: number): Dot {
      // It seldom lies straight, and towards the trunk one easily sees what it lies on.
      return dotAt(part, valueAt(edges, part) - 3.9 + 3.2 * out);
    },
  };
}

/** How far outwards a sleeve still has cloth, in centimetres from a line down its middle. */
const edgeAt = ({ picture, origin, scale }: Piece, placeAt: (far: number) => Dot) =>
  steps(-6, 16, 0.5).findLast((far) => {
    const [x, y] = placeAt(far);
    return isCovered(picture, origin[0] + x * scale, origin[1] + y * scale);
  });

/** How far down the arms its sleeves go, 1 to the wrists. Those that are nearly long were, however they lay. */
export function sleeveLength({ sleeves }: Piece): number {
  if (!sleeves) return 0;
  const [, { shoulder, armpit, end }] = sleeves;
  const long = distance(between(shoulder, armpit), end) / longSleeve;
  return long > 0.6 ? 1 : long;
}

/**
 * Where the places of an arm on a photo lie on the sleeves of a garment, if it has some; they are let out to be as long
 * as the old ones.
 */
export function sleevesLaid(
  piece: Piece,
  old: readonly number[],
): ((place: OnArm) => Dot) | undefined {
  const long = sleeveLength(piece);
  // Short ones fall with the cloth of the shoulders.
  if (!piece.sleeves || long < 0.5) return undefined;
  const laid = piece.sleeves.map((sleeve) => lineOf(piece, sleeve));
  return ({ side, along, out }) => {
    const part = Math.max(-0.2, (0.92 * along) / Math.max(long, old[side]!));
    return laid[side]!.placeAt(part, Math.max(-1, Math.min(1, out / ARM)));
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
  const { length, upper, lower, placeAt } = lineOf(piece, sleeve);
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
        (thick(t * long) * 1.1 + 0.06) * build.arms * (0.6 + 0.4 * Math.min(1, at / seam));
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
  return {
    sheet: printed(shape, (u, v) => {
      const part = pastSeam(v) - (Math.max(0, 1 - v / seam) * 7) / length;
      return placeOn(piece, placeAt(part, Math.sin((u * 2 - 1) * Math.PI) * (side === 1 ? 1 : -1)));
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
