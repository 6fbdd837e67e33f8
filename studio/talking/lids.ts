import { blend, differ, type Pixels } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { columnAt, sideOf } from "./edges";
import type { Eye } from "./eyeEdges";
import { type Place, repaint, seenAt } from "./place";

/** Shuts an eye on the picture that it is from; from 0, open, to 1. */
type Lid = (target: Pixels, shut: number) => void;

/** The lid takes its colours from the skin above and below the eye, and the lashes come down with it. */
export function createLid(source: Pixels, place: Place, eye: Eye): Lid {
  const { left, right, upper, lower } = eye;
  /** Of the dots so far from an edge those that are most like skin, or least. */
  const colours = (edge: Float32Array, heights: number[], isSkin: boolean) =>
    even(
      Array.from(edge, (level, column) => {
        const seen = heights.map((b) => seenAt(source, place, sideOf(eye, column), level + b));
        seen.sort((one, other) => differ(one, eye.skin) - differ(other, eye.skin));
        return seen.at(isSkin ? 0 : -1)!;
      }),
    );
  const above = colours(upper, [-0.02, -0.04, -0.06, -0.08, -0.1, -0.12], true),
    below = colours(lower, [0.02, 0.04, 0.06, 0.08], true),
    lashes = colours(upper, [0, 0.02, 0.04, 0.06, 0.08, 0.1], false);
  const area = { left, right, top: Math.min(...upper) - 0.03, foot: Math.max(...lower) + 0.03 };

  return (target, shut) => {
    if (shut === 0) return;
    repaint(target, place, area, (a, b, old) => {
      const column = columnAt(eye, a);
      const top = upper[column]!,
        foot = lower[column]!;
      // The lower lid comes up a little.
      const edge = top + (foot - top) * 0.85 * shut,
        rest = foot - (foot - top) * 0.15 * shut;
      const corner = smooth(0, 0.06, Math.min(a - left, right - a) / (right - left));
      const isLid = b < edge + 0.004 || b > rest;
      const within = smooth(top - 0.012, top + 0.012, b) * smooth(foot + 0.012, foot, b);
      const cover = isLid ? within * corner * smooth(0, 0.1, shut) : 0,
        lash = 0.85 * smooth(0.026, 0.012, Math.abs(b - edge)) * corner * smooth(0, 0.2, shut);
      const skin = blend(above[column]!, below[column]!, (smooth(top, foot, b) * 256) | 0);
      return blend(blend(old, skin, (cover * 256) | 0), lashes[column]!, (lash * 256) | 0);
    });
  };
}

/** Mixes each colour with those beside it. */
const even = (dots: number[]) =>
  dots.map((_, at) => {
    const around = dots.slice(Math.max(0, at - 5), at + 6);
    const mean = (shift: number) =>
      Math.round(around.reduce((sum, dot) => sum + ((dot >>> shift) & 255), 0) / around.length);
    return (255 << 24) | (mean(16) << 16) | (mean(8) << 8) | mean(0);
  });
