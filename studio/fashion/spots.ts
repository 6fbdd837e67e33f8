import { type Body, between, direction, distance, type Joint } from "../photos/joints";
import { range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { chest, hip, shoulder } from "./hanging";
import { evened, valueAt } from "./laying/lines";
import type { Covers } from "./undressing";

/** A place of a photo, in the measures of whoever is on it. */
export interface Spot {
  /** Centimetres to the right of the middle, and below the neck. */
  aside: number;
  down: number;
  arm?: OnArm;
}

export interface OnArm {
  /** 0 is the one on the left of the photo. */
  side: 0 | 1;
  /** How far down it lies, 1 at the wrist, and how many centimetres outside of its middle. */
  along: number;
  out: number;
  /** How many centimetres it is from the bones. */
  far: number;
}

/** Tells where the places of a photo lie on a body. */
export function spotsOn(body: Body): (place: Dot) => Spot {
  const { neck, waist, metre, down } = body;
  const centimetre = distance(neck, waist) / (hip - shoulder);
  const [left, right] = armsOf(body);
  return ([x, y]) => {
    const [across, low] = [x - neck[0], y - neck[1]];
    const arm = left!([x, y]) ?? right!([x, y]);
    return {
      aside: ((across * down[1] - low * down[0]) * 100) / metre,
      down: (across * down[0] + low * down[1]) / centimetre + shoulder,
      ...(arm && { arm }),
    };
  };
}

/** Both arms with their hands, the one on the left of the photo first. */
function armsOf({ shoulders, elbows, wrists, metre }: Body) {
  const isTurned = shoulders[0][0] > shoulders[1][0];
  return ([0, 1] as const).map((side) => {
    const own = isTurned ? 1 - side : side;
    const [top, elbow, wrist] = [shoulders[own]!, elbows[own]!, wrists[own]!];
    const joints: Dot[] = [top, elbow, wrist, between(elbow, wrist, 1.8)].map(([x, y]) => [x, y]);
    const sign = side === 0 ? -1 : 1;
    const farFrom = (place: Dot) =>
      (Math.min(toLine(place, top, elbow), toLine(place, elbow, wrist)) * 100) / metre;
    return ([x, y]: Dot): OnArm | undefined => {
      let found: OnArm | undefined;
      for (const [at, from] of joints.slice(0, 3).entries()) {
        const to = joints[at + 1]!;
        const [across, low] = direction(from, to);
        const part = ((x - from[0]) * across + (y - from[1]) * low) / distance(from, to);
        if (part > 1 || part < (at === 0 ? -0.7 : -0.2)) continue;
        const out = (sign * ((x - from[0]) * low - (y - from[1]) * across) * 100) / metre;
        const along = (at + part) / 2;
        // An arm parts from the trunk at the armpit.
        const inside = at === 0 ? 6 * smooth(-0.05, 0.2, along) - 0.5 : 5.5;
        if (out > -inside && Math.abs(out) < Math.abs(found?.out ?? 12))
          found = { side, along, out, far: farFrom([x, y]) };
      }
      return found;
    };
  });
}

/** How far a place is from the nearest one between two others. */
function toLine([x, y]: Dot, from: Joint, to: Joint): number {
  const [across, down] = [to[0] - from[0], to[1] - from[1]];
  const part = ((x - from[0]) * across + (y - from[1]) * down) / (across ** 2 + down ** 2 || 1);
  return distance([x, y], between(from, to, Math.min(1, Math.max(0, part))));
}

/** Half the width of someone on both sides, by the centimetres from the neck. */
export type Sides = (down: number) => readonly [left: number, right: number];

/** Of a trunk, as far as a mask covers it; its shoulders are half as wide as given. */
export function sidesOf(cover: Float32Array, spots: readonly Spot[], shoulders: number): Sides {
  const rows = range(160).map((): [number, number] => [0, 0]);
  for (const [dot, share] of cover.entries()) {
    const { aside, down } = spots[dot]!;
    const row = rows[Math.round(down)];
    if (share < 0.5 || !row || Math.abs(aside) > 45) continue;
    const side = aside < 0 ? 0 : 1;
    row[side] = Math.max(row[side], Math.abs(aside));
  }
  const [left, right] = [0, 1].map((side) =>
    evened(rows.map((row) => (row[side]! > 4 ? row[side] : undefined))),
  );
  return (down) => {
    const at = Math.max(down, chest) / (rows.length - 1);
    // Above the armpits a trunk is as wide as the shoulders.
    const high = smooth(chest, chest - 10, down);
    const halfAt = (half: number) => half + (Math.max(half, shoulders) - half) * high;
    return [halfAt(valueAt(left!, at)), halfAt(valueAt(right!, at))];
  };
}

/** How far down each arm someone's sleeves go, 1 to the wrist. */
export const sleevesOn = ({ clothes, hair, someone }: Covers, spots: readonly Spot[]) =>
  [0, 1].map((side) => {
    const rows = range(25).map((): number[] => []);
    for (const [dot, { arm }] of spots.entries())
      if (arm?.side === side && someone[dot]! >= 0.5 && Math.abs(arm.out) <= 3)
        // A black sleeve beside black hair is easily taken for it.
        rows[Math.floor(arm.along * rows.length)]?.push(clothes[dot]! + hair[dot]!);
    const isBare = (row: number[]) =>
      row.length > 0 && row.filter((share) => share > 0.5).length <= row.length / 2;
    const bare = rows.findIndex(isBare);
    return (bare < 0 ? rows.length : bare) / rows.length;
  });
