import { between, direction, distance } from "../../photos/joints";
import { range } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { armpit, longSleeve, shoulder } from "../cuts";
import type { Sleeve } from "../piece";
import type { Places } from "../tailor";
import { type Cloth, edgeFrom, toneAt } from "./cloth";
import { evened, valueAt } from "./lines";

/** Where a sleeve begins when it is spread, in the middle between the shoulder and the armpit. */
const root = between(shoulder, armpit);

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

/** Spreads both sleeves of a garment to its sides. `scale` is a centimetre on the photo. */
export function spreadSleeves(cloth: Cloth, places: Places, scale: number, long: number) {
  const seen = sleevesSeen(places).map((length) => length / scale);
  const mean = (seen[0]! + seen[1]!) / 2;
  const length = mean > 43 || mean > 0.55 * long ? longSleeve : Math.max(4, mean);
  const reach = root[0] + length;
  const sides = ([0, 1] as const).map((side) =>
    sleeveOn(cloth, places, side, Math.max(4, seen[side]!), scale),
  );
  const marks = (side: -1 | 1): Sleeve => ({
    shoulder: [side * shoulder[0], shoulder[1]],
    armpit: [side * armpit[0], armpit[1]],
    end: [side * reach, root[1]],
  });
  return {
    sleeves: [marks(-1), marks(1)] as const,
    /** How far from the middle they end. */
    reach,
    at(aside: number, down: number): Dot | undefined {
      const far = Math.abs(aside);
      if (far < armpit[0] || far > reach) return undefined;
      return sides[aside < 0 ? 0 : 1]!((far - root[0]) / length, down - root[1]);
    },
  };
}

/** Tells where a place of a spread sleeve was: a part of its length, and centimetres below its middle. */
function sleeveOn(cloth: Cloth, places: Places, side: 0 | 1, long: number, scale: number) {
  const { armpit: pits, shoulder: tips, sleeve: ends, hem } = places;
  const [pit, end] = [pits[side], ends[side]];
  const start = between(tips[side], pit);
  const way = direction(start, end);
  const up: Dot = side === 1 ? [way[1], -way[0]] : [-way[1], way[0]];
  const halfAt = (part: number) => (long > 30 ? 10 - 3.6 * part : 11);
  const isOnTrunk = trunkBeside(pit, end, hem[side], side, scale);
  const edgeTo = (way: Dot, usual: (half: number, at: number) => number) =>
    evened(
      range(Math.ceil(long) + 1).map((at) => {
        const part = at / Math.ceil(long);
        const reach = { ahead: 14 * scale, back: 10 * scale };
        const found = edgeFrom(cloth, between(start, end, part), way, reach);
        return found ?? usual(halfAt(part) * scale, at);
      }),
    );
  const upper = edgeTo(up, (half) => half);
  // Below it there may be the trunk. What is seen of one that hangs there is spread over all of it.
  const lower = edgeTo([-up[0], -up[1]], (half, at) =>
    isOnTrunk ? half : Math.min(half, Math.max(2 * scale, upper[at]!)),
  );
  const placeAt = (part: number, down: number): Dot => {
    const [x, y] = between(start, end, part);
    const [outer, half] = [valueAt(upper, part), halfAt(part)];
    const wide = Math.max(4 * scale, outer + Math.min(half * scale, valueAt(lower, part)));
    const far = outer - (wide * (1 + down / half)) / 2;
    return [x + up[0] * far, y + up[1] * far];
  };
  return (part: number, down: number): Dot | undefined => {
    if (Math.abs(down) > halfAt(part)) return undefined;
    // Where its lower half is hidden or missing, that is like the upper one.
    const places = [placeAt(part, down), placeAt(part, -Math.abs(down))];
    return places.find((place) => !isOnTrunk?.(place) && toneAt(cloth, place)[3]! > 128);
  };
}

/** What lies below a spread arm is the trunk, with its print; nothing is known of one that hangs. */
function trunkBeside(pit: Dot, end: Dot, hem: Dot, side: 0 | 1, scale: number) {
  const [across, down] = direction(pit, hem);
  const outside = ([x, y]: Dot) =>
    (side === 1 ? 1 : -1) * ((x - pit[0]) * down - (y - pit[1]) * across);
  if (outside(end) < 9 * scale) return undefined;
  return (place: Dot) => {
    const below = (place[0] - pit[0]) * across + (place[1] - pit[1]) * down;
    return below > 0 && outside(place) < 0;
  };
}
