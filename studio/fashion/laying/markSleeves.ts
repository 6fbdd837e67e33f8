import { between, distance } from "../../photos/joints";
import { range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { armpit, longSleeve } from "../cuts";
import type { Sleeve } from "../piece";
import type { Places } from "../tailor";

/** How long both sleeves are on the photo. */
const sleevesSeen = ({ armpit: pits, shoulder: tips, sleeve: ends }: Places) =>
  ([0, 1] as const).map((side) => distance(between(tips[side], pits[side]), ends[side]));

/**
 * How large a centimetre is on the photo of a top. It is made to fit the chest, but most are wider; long sleeves are
 * as long as arms, but seldom lie straight. The truth is between the two.
 */
export function centimetreOf(places: Places, tall: number): number {
  const byChest = distance(...places.armpit) / 2 / armpit[0];
  const [left, right] = sleevesSeen(places);
  const mean = (left! + right!) / 2;
  // Those that are nearly long were, however they lay.
  const isLong = mean > 43 * byChest || mean > 0.55 * tall;
  return isLong ? byChest + 0.35 * (mean / longSleeve - byChest) : byChest;
}

/** Where both sleeves lie on a garment. `placeAt` tells of its centimetres where they are on the photo. */
export function markSleeves(
  { shoulder, armpit: pits, sleeve }: Places,
  placeAt: (aside: number, down: number) => Dot,
  scale: number,
): readonly [Sleeve, Sleeve] {
  const onGarment = (dot: Dot) =>
    range(12).reduce<Dot>(
      ([aside, down]) => {
        const [x, y] = placeAt(aside, down);
        return [aside + (dot[0] - x) / scale, down + (dot[1] - y) / scale];
      },
      [0, armpit[1]],
    );
  const marks = (side: 0 | 1): Sleeve => ({
    shoulder: onGarment(shoulder[side]),
    armpit: onGarment(pits[side]),
    end: onGarment(sleeve[side]),
  });
  return [marks(0), marks(1)];
}
