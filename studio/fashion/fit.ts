import { range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { crotch, longSleeve } from "./cuts";
import { chest, shoulder, waist } from "./hanging";
import { isCovered, type Piece } from "./piece";
import type { OnArm, Spot } from "./spots";

/** So wide is the knitted edge of a neckline. */
const band = 2.5;

/** Half the width of a neck with what lies close around it. */
const neckHalf = 8;

/** A wider neckline shows no more of the shoulders than this. */
const widest = 10;

/** The neckline of a garment on someone. All is in centimetres. */
export interface Neckline {
  half: number;
  deep: number;
  /** It lies no lower than this: nobody knows the skin below an old one. */
  lowest: number;
  /** Where the cloth begins, so far aside. */
  first(aside: number): number;
}

export function necklineOf({ picture, origin, scale }: Piece, lowest: number): Neckline {
  const tops = range(45).map((column) => {
    const aside = Math.min(18, Math.max(-18, column - 22));
    let down = -9;
    while (down < chest && !isCovered(picture, origin[0] + aside * scale, origin[1] + down * scale))
      down += 0.5;
    return down + 0.5;
  });
  const even = tops.map((_, at) => {
    const near = tops.slice(Math.max(0, at - 2), at + 3);
    return near.reduce((sum, top) => sum + top, 0) / near.length;
  });
  const first = (aside: number) => {
    const at = Math.max(0, Math.min(tops.length - 1.001, aside + 22));
    return even[Math.floor(at)]! * (1 - (at % 1)) + even[Math.ceil(at)]! * (at % 1);
  };
  const half = range(widest).find((aside) => aside > 7 && first(aside) < 3 && first(-aside) < 3);
  const deep = Math.max(5, tops[22]!);
  return { half: half ?? widest, deep, lowest: Math.max(5, Math.min(deep, lowest)), first };
}

/** Sleeves are of the cloth at the sides of a trunk, where no print is: their own lies in folds on most photos. */
export function onSleeve({ long, half }: Piece, { side, along, out }: OnArm): Dot {
  const down = shoulder + along * longSleeve;
  const most = long - 6;
  const low = down < most ? Math.max(6, down) : 2 * most - down;
  const edge = 0.8 * half(Math.max(chest, low));
  return [(side === 0 ? -1 : 1) * (edge - Math.abs(((out + 15) % 10) - 5)), low];
}

/** Where a place of a trunk, which is half as wide as given, lies on its garment, which ends there. */
export function onTrunk(
  { half, long, kind }: Piece,
  { aside, down }: Spot,
  body: number,
  end: number,
  neck: Neckline,
): Dot {
  const from = kind === "skirt" || kind === "trousers" ? waist : 0;
  const fixed = Math.max(from, chest);
  // It is let out or taken in below the chest, so that its hem lies there.
  const stretch = (from + long - fixed) / Math.max(1, end - fixed);
  const own = Math.min(down, fixed) + Math.max(0, down - fixed) * stretch - from;
  const wide = half(Math.max(own, fixed - from)) * 0.8;
  const drawn = Math.max(-wide, Math.min(wide, (wide * aside) / body));
  const low = Math.min(long - 0.4, own);
  if (from) {
    // Between the legs of trousers there is no cloth.
    const inner = kind === "trousers" ? Math.min(wide, Math.max(0, own - crotch) * 0.06 + 1.5) : 0;
    return [Math.abs(drawn) < inner ? Math.sign(aside) * inner : drawn, Math.max(0.5, low)];
  }
  // Its neckline lies around the neck.
  const near = smooth(24, 12, own) * smooth(15, neckHalf, Math.abs(aside));
  const right = drawn + ((aside * neck.half) / neckHalf - drawn) * near;
  const lift = Math.min(Math.max(0, own / neck.lowest), smooth(40, neck.lowest, own));
  const lifted = low + (neck.deep - neck.lowest) * lift;
  const first = neck.first(right) + band;
  // Shoulders may be higher than it is cut: there its cloth goes on as in a mirror.
  return [right, Math.abs(right) < neck.half || lifted > first ? lifted : 2 * first - lifted];
}
