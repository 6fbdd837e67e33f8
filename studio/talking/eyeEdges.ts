import type { Marks } from "../photos/marks";
import { dots, middleOf, steps } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { luma, type Pixels } from "../renderer/pixels";
import { COLUMNS, type Edges, edgesOf, joined } from "./edges";
import { type Place, seenAt } from "./place";

/** The eyes of a person, from the left. */
export function eyesOn(pixels: Pixels, place: Place, marks: Marks["eyes"]): Edges[] {
  const [one, other] = [edgesOf(marks[0], place), edgesOf(marks[1], place)];
  return paintedEyes(pixels, place, one, other) ?? [one, other];
}

const MIDDLE = COLUMNS / 2;

/** The form of painted eyes, from the inner corner to the outer one; as high as 1. */
const almond = [
  dots`-1.1 0.3, -0.9 -0.12, -0.45 -0.5, 0.05 -0.6, 0.5 -0.52, 0.9 -0.27, 1.2 -0.02`,
  dots`-1.1 0.3, -0.55 0.44, 0.14 0.5, 0.76 0.38, 1.2 -0.02`,
] as const;

/** No real eye is so high, beside the way from the eyes to the mouth. */
const HIGH = 0.167;

/** Painted eyes are larger than those that the network knows. Nothing if these aren't. */
function paintedEyes(pixels: Pixels, place: Place, one: Edges, other: Edges) {
  if (Math.max(heightOf(one), heightOf(other)) < HIGH) return undefined;
  const seen = [one, other].map((eye) => darkOf(pixels, place, eye));
  // What a light hides of one eye shows on the other.
  const up = Math.max(...seen.map((dark) => dark.up)),
    high = up + Math.max(...seen.map((dark) => dark.down));
  if (high < 1.4 * Math.max(heightOf(one), heightOf(other))) return undefined;
  const draw = (eye: Edges, middle: number, side: 1 | -1): Edges => {
    // Narrow eyes are as wide as others.
    const wide = Math.max(high, 0.54 * (eye.right - eye.left));
    const top = levelOf(eye) - up;
    const [upper, lower] = almond.map((line) => {
      const placed = line.map(([x, y]): Dot => [middle + side * x * wide, top + (y + 0.57) * high]);
      return side < 0 ? placed.reverse() : placed;
    });
    return joined(upper!, lower!);
  };
  return [draw(one, seen[0]!.middle, -1), draw(other, seen[1]!.middle, 1)];
}

const levelOf = ({ upper, lower }: Edges) => (upper[MIDDLE]! + lower[MIDDLE]!) / 2;
const heightOf = ({ upper, lower }: Edges) => lower[MIDDLE]! - upper[MIDDLE]!;

/** How far the dark of lashes and iris reaches up and down in an eye, and where the iris has its middle. */
function darkOf(pixels: Pixels, place: Place, eye: Edges) {
  const { left, right } = eye;
  const level = levelOf(eye),
    wide = right - left,
    step = 1 / place.unit;
  const light = luma(seenAt(pixels, place, (left + right) / 2, level + 0.65 * wide));
  const isDark = (a: number, b: number) => luma(seenAt(pixels, place, a, b)) < 0.66 * light;
  const reach = (from: number, way: 1 | -1) =>
    steps(0.36, 0.65, 0.04)
      .map((part) => {
        let dark = 0,
          away = from;
        // Thin lines above the eye are no part of it.
        for (; dark < 0.03 && away > 0; away -= step)
          dark = isDark(left + wide * part, level + way * away) ? dark + step : 0;
        return away + dark;
      })
      .sort((one, other) => other - one)[2]!;
  const down = reach(0.5 * wide, 1);
  // Below its middle the iris lies free of the lashes.
  const iris = steps(left - 0.1 * wide, right + 0.1 * wide, step).filter((a) =>
    isDark(a, level + 0.5 * down),
  );
  return { up: reach(0.42 * wide, -1), down, middle: middleOf(iris) };
}
