import { smooth, steps } from "../renderer/curves";
import { blend, luma, type Pixels } from "../renderer/pixels";
import { calm, columnAt, type Edges, sideOf } from "./edges";
import { type Place, repaint, seenAt } from "./place";

/** How high lashes stand above the edge of a lid, and how far above them its skin gives way. */
const LASHES = 0.045,
  FOLD = 0.13;

/** Shuts an eye on the picture that it is from: the skin above is drawn down over it, and its lashes come along. */
export function createLid(source: Pixels, place: Place, eye: Edges) {
  const { left, right, upper, lower } = eye;
  const folds = foldsOf(source, place, eye);
  const look = (a: number, b: number) => seenAt(source, place, a, b);
  const area = { left, right, top: Math.min(...folds), foot: Math.max(...lower) + 0.03 };

  /** From 0, open, to 1. */
  return (target: Pixels, shut: number) =>
    repaint(target, place, area, (a, b, old) => {
      const column = columnAt(eye, a);
      const top = upper[column]!,
        fold = folds[column]!;
      const corner = smooth(0, 0.08, Math.min(a - left, right - a) / (right - left));
      const drop = shut * (lower[column]! - top + 0.035 * corner);
      const edge = top + drop;
      if (b < fold || b > edge + 0.01) return old;
      const root = top - LASHES;
      const from =
        b > root + drop ? b - drop : fold + ((b - fold) * (root - fold)) / (root + drop - fold);
      // Where a brow leaves little skin to draw down, the lid has that from below the eye.
      const little = Math.min(0.9, (0.35 * drop) / (root - fold));
      const inner =
        smooth(fold, (fold + root + drop) / 2, b) * smooth(0.01, -0.03, b - root - drop);
      const below = look(a, lower[column]! + 0.05 + 0.7 * Math.max(0, root + drop - b));
      const skin = blend(look(a, from), below, (little * inner * 256) | 0);
      return blend(old, skin, (smooth(edge + 0.01, edge - 0.006, b) * 256) | 0);
    });
}

/** From where on the skin moves, column by column: brows and the rims of glasses stay. */
function foldsOf(source: Pixels, place: Place, eye: Edges): Float32Array {
  const free = eye.upper.map((top, column) => {
    const a = sideOf(eye, column),
      root = top - LASHES;
    let light = 0;
    const end = steps(0.01, FOLD, 0.01).find((far) => {
      const seen = luma(seenAt(source, place, a, root - far));
      light = Math.max(light, seen);
      return far > 0.03 && seen < 0.75 * light;
    });
    return root - Math.max(0.03, (end ?? FOLD) - 0.01);
  });
  const near = free.map((_, at) => Math.max(...free.subarray(Math.max(0, at - 4), at + 5)));
  return calm(near, 5);
}
