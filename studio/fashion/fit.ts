import { range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { chest } from "./hanging";
import { evened, valueAt } from "./laying/lines";
import { isCovered, type Piece } from "./piece";
import type { Sides, Spot } from "./spots";

/** Half the width of a neck with what lies close around it. */
const neckHalf = 8;

/** A wider neckline shows no more of the shoulders than this. */
const widest = 10;

type Neckline = ReturnType<typeof necklineOf>;

/** The neckline of a garment on someone, in centimetres. It lies no lower than told: nobody knows the skin below an old one. */
export function necklineOf({ picture, origin, scale }: Piece, lowest: number) {
  const tops = range(45).map((column) => {
    const aside = Math.min(18, Math.max(-18, column - 22));
    let down = -9;
    while (down < chest && !isCovered(picture, origin[0] + aside * scale, origin[1] + down * scale))
      down += 0.5;
    return down + 0.5;
  });
  const even = evened(tops);
  /** Where the cloth begins, so far aside. */
  const first = (aside: number) => valueAt(even, (aside + 22) / 44);
  const half = range(widest).find((aside) => aside > 7 && first(aside) < 3 && first(-aside) < 3);
  const deep = Math.max(5, tops[22]!);
  return { half: half ?? widest, deep, lowest: Math.max(5, Math.min(deep, lowest)), first };
}

/** Tells where the places of a trunk lie on a top, which ends there. `sides` is how wide it hangs. */
export function onTrunk({ half, long }: Piece, sides: Sides, end: number, neck: Neckline) {
  // It is let out or taken in below the chest, so that its hem lies there.
  const stretch = (long - 2 - chest) / Math.max(1, end + 3 - chest);
  const ownAt = (down: number) => Math.min(down, chest) + Math.max(0, down - chest) * stretch;
  const ratioAt = (down: number) => {
    const [left, right] = sides(down);
    return (1.6 * half(ownAt(down))) / (left + right);
  };
  // As one piece it is no wider in one row than in the next, or its stripes would bend.
  const [above, below] = [ratioAt(chest), ratioAt(end - 3)];
  // Its shoulders lie on theirs, and all of it goes along, or stripes would dip beside the neck.
  const gaps = [-14, -11, 11, 14].map((aside) => neck.first(aside) + 6.5 - Math.abs(aside) / 2);
  const higher = Math.max(0, gaps.reduce((sum, gap) => sum + gap, 0) / gaps.length);
  return ({ aside, down }: Spot): Dot => {
    const own = ownAt(down);
    const part = Math.max(0, Math.min(1, (down - chest) / (end - chest)));
    const drawn = aside * (above + (below - above) * part);
    // Its neckline lies around the neck, and its shoulders on the shoulders.
    const near = smooth(24, 12, own) * smooth(15, neckHalf, Math.abs(aside));
    const right = drawn + ((aside * neck.half) / neckHalf - drawn) * near;
    const lift = Math.min(Math.max(0, own / neck.lowest), smooth(40, neck.lowest, own));
    const lifted = Math.min(long - 2, own) + (neck.deep - neck.lowest) * lift;
    const raised = lifted + higher * smooth(chest + 12, 0, down);
    return [
      right,
      Math.abs(right) < neck.half ? raised : Math.max(neck.first(right) + 0.6, raised),
    ];
  };
}
