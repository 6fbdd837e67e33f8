import { maskOf, sharesOf } from "../photos/mask";
import { edged } from "../photos/matte";
import { meansOf } from "../photos/means";
import { smooth } from "../renderer/curves";
import { copyOf, type Picture } from "../renderer/paint";
import { type Neckline, necklineOf } from "./fit";
import { chest, waist } from "./hanging";
import type { Piece } from "./piece";
import { sleeveLength } from "./sleeves";
import { type Sides, type Spot, sidesOf } from "./spots";
import type { Wearer } from "./wearer";

/** The longer side at which the edges of clothes are found. */
const fine = 1000;

/** Where a garment lies on someone. */
interface Area {
  /** How much of each dot of the photo it covers. */
  cover: Float32Array;
  sides: Sides;
  neck: Neckline;
  /** Where it ends, in centimetres below the neck. */
  end: number;
  isSleeve(spot: Spot): boolean;
}

/** Brings values of the dots of a small copy onto a larger one. */
export const enlarged = (values: Float32Array, width: number, picture: Picture) =>
  sharesOf(
    maskOf(
      values.map((value) => 255 * value),
      width,
    ),
    picture,
  );

/** New clothes take the place of the old ones, and cover as much skin as they are longer. */
export function areaOf(piece: Piece, wearer: Wearer): Area {
  const { photo, seen, spots, old, body } = wearer;
  const { kind, long } = piece;
  const isUpper = kind === "top" || kind === "dress";
  const from = isUpper ? 0 : waist;
  const end = kind === "top" ? Math.max(old.isCut ? long : 0, old.hem, waist + 5) : from + long;
  const own = sleeveLength(piece);
  const isSleeve = ({ arm }: Spot) =>
    isUpper && arm !== undefined && arm.along < Math.max(own, old.sleeves[arm.side]!);
  const skin = skinBelow(piece, wearer, { end, isSleeve });
  const trunk = isUpper ? skin.map((share, dot) => Math.max(share, old.dots[dot]!)) : skin;
  const sides = hangingFrom(piece, sidesOf(trunk, spots, old.shoulders));
  const near = copyOf(photo, fine);
  const covered = edged(near, enlarged(skin, seen.width, near));
  const beside = enlarged(besideOf(piece, wearer, { sides, end }), seen.width, photo);
  const whole = enlarged(covered, near.width, photo).map((share, dot) =>
    Math.max(share, beside[dot]!, isUpper ? old.cover[dot]! : 0),
  );
  return {
    cover: softened(whole, photo.width, 0.004 * body.metre),
    sides,
    neck: necklineOf(piece, old.neck + 1),
    end,
    isSleeve,
  };
}

/** What a garment hides of someone, for each dot of a small copy; their head, hands and hair are before it. */
function skinBelow(
  { kind }: Piece,
  { seen, spots, old, isHead }: Wearer,
  { end, isSleeve }: Pick<Area, "end" | "isSleeve">,
): Float32Array {
  const isUpper = kind === "top" || kind === "dress";
  return seen.someone.map((share, dot) => {
    const spot = spots[dot]!;
    // Beside the neck the shoulders begin.
    const high = Math.abs(spot.aside) < 7 ? -12 : Math.abs(spot.aside) / 2 - 6.5;
    if (spot.down < (isUpper ? high : waist) || spot.down > end || isHead(dot)) return 0;
    if (!isUpper && old.dots[dot]! > 0.5) return 0;
    const cloth = smooth(0.5, 0.8, seen.clothes[dot]!);
    const isBare = spot.arm && !isSleeve(spot);
    const shown = isUpper ? share * (1 - smooth(0.3, 0.7, seen.hair[dot]!)) : share;
    // What is worn below a top stays.
    if (kind === "top" && spot.down > old.hem - 5) return isBare ? 0 : shown * (1 - cloth);
    return isBare ? shown * cloth : shown;
  });
}

/** A skirt falls from where it is held, and gets as wide as it was cut. */
function hangingFrom({ kind, half, long }: Piece, sides: Sides): Sides {
  if (kind === "top" || kind === "trousers") return sides;
  const [from, held] = kind === "dress" ? [0, chest] : [waist, waist + 2];
  const [left, right] = sides(held);
  const fit = (left + right) / 2 / half(held - from);
  return (down) => {
    const [left, right] = sides(down);
    if (down < waist - 10) return [left, right];
    const loose = fit + Math.max(0, 0.8 - fit) * smooth(waist - 10, 75, down);
    const cut = half(Math.min(long, down - from)) * loose;
    return [Math.max(left, cut), Math.max(right, cut)];
  };
}

/** Cloth beside someone: skirts are wider than legs, and sleeves than arms. */
function besideOf(
  piece: Piece,
  { seen, spots, old }: Wearer,
  { sides, end }: Pick<Area, "sides" | "end">,
): Float32Array {
  const { kind } = piece;
  const own = sleeveLength(piece);
  const from = kind === "dress" ? waist - 10 : waist;
  return Float32Array.from(spots, ({ arm, aside, down }, dot) => {
    const worn = arm ? old.sleeves[arm.side]! : 1;
    if (arm && own > worn + 0.1 && arm.along > worn - 0.15) {
      // Below a wide old sleeve a longer one gets narrow little by little.
      const loose = smooth(worn - 0.15, worn + 0.1, arm.along) * smooth(1.2, worn, arm.along);
      const half = 5.5 + 2 * loose;
      return arm.along < own ? smooth(half + 0.5, half - 0.5, Math.abs(arm.out)) : 0;
    }
    if (kind === "top" || kind === "trousers" || down < from) return 0;
    const isHand = arm && seen.someone[dot]! > 0.4 && seen.clothes[dot]! < 0.5;
    if (isHand || (kind === "skirt" && old.dots[dot]! > 0.3)) return 0;
    const half = sides(down)[aside < 0 ? 0 : 1];
    // Seen from above its end, a hem is a bow.
    const low = down + 3 * (aside / half) ** 2;
    return smooth(half + 0.5, half - 0.5, Math.abs(aside)) * smooth(end + 0.4, end - 0.4, low);
  });
}

/** With an edge that is a smooth curve, a little beyond the old one, whose colour would be seen. */
function softened(cover: Float32Array, width: number, reach: number): Float32Array {
  const mean = (values: Float32Array) =>
    meansOf(values, width, values.length / width, Math.max(1, Math.round(reach)));
  return mean(mean(cover)).map((share) => smooth(0.15, 0.55, share));
}
