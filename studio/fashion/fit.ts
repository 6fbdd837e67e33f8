import { range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { chest, waist } from "./hanging";
import { isCovered, type Piece } from "./piece";
import type { Sides, Spot } from "./spots";

/** A garment is moved up no farther than this, or its waist would lie on the chest. */
const HIGHEST = 7;

/** How deep the neckline of a garment is, in centimetres. */
const neckOf = ({ picture, origin: [x, y], scale }: Piece) =>
  range(chest).find((down) => isCovered(picture, x, y + down * scale)) ?? 0;

/**
 * Tells where the places of someone lie on a garment that ends there. It is laid on them as one piece, so that its
 * print is as large everywhere; `sides` is how wide it hangs, and `neck` where it begins.
 */
export function onTrunk(piece: Piece, sides: Sides, end: number, neck: number) {
  const { half, long } = piece;
  const [left, right] = sides(chest);
  const size = Math.min(1.1, Math.max(0.95, (1.6 * half(chest)) / (left + right)));
  const up = Math.min(HIGHEST, Math.max(0, neckOf(piece) + 1 - neck));
  // It is let out or taken in a little below the chest, so that its hem lies there.
  const fitting = (long - 1 - chest - up) / Math.max(1, end - chest);
  const stretch = Math.min(1.15 * size, Math.max(0.85 * size, fitting));
  return ({ aside, down }: Spot): Dot => [
    aside * size,
    up + Math.min(down, chest) * size + Math.max(0, down - chest) * stretch,
  ];
}

/** How cloth falls in folds, from −1 in the depth of one to 1: the wider it hangs, the deeper they are. */
export function foldsOn({ kind }: Piece, sides: Sides, end: number) {
  const deep = kind === "dress" ? 1 : 0.3;
  return ({ aside, down }: Spot) => {
    // They come from the waist, and part on their way down.
    const at = (aside / sides(down)[aside < 0 ? 0 : 1]) * 3;
    const wave = 0.6 * Math.sin(at * 3.1 + 0.7) + 0.4 * Math.sin(at * 5.3 + down / 40);
    return deep * wave * smooth(waist - 4, Math.max(waist + 10, end), down);
  };
}
