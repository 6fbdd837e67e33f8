import { curve, range, rounded, smooth } from "../renderer/curves";
import { form, mantle, type Part, type Sheet, tube } from "../renderer/sculpt";
import { add, between, cross, dot, grow, less, unit, type Vec } from "../renderer/space";
import type { Limb } from "./body";

/** From beside the neck over the shoulder to the wrist, or only a part of the way. */
export function armLine([shoulder, elbow, wrist, root]: Limb, long = 1): Vec[] {
  if (long <= 0.5)
    return [root, shoulder, between(shoulder, elbow, long), between(shoulder, elbow, long * 2)];
  const end = between(elbow, wrist, long * 2 - 1);
  // Close to the elbow on both sides, so that it is a joint and no bow.
  return [root, shoulder, between(shoulder, elbow, 0.75), elbow, between(elbow, end, 0.25), end];
}

export function arm(limb: Limb, thick: number): Sheet {
  const size = curve`0 0.145, 0.2 0.25, 0.6 0.205, 0.75 0.2, 1 0.13`;
  // Strength shows above the elbow.
  const muscle = (at: number) => 1 + (thick - 1) * (1.15 - 0.75 * at);
  return tube(armLine(limb), (at) => size(at) * muscle(at), { rows: 24, sides: 14 });
}

/** What fingers do: nothing, hold something, or make a sign with the thumb or with one or two of them. */
export type Fingers = boolean | "thumb" | "one" | "two";

/** A hand at the end of an arm, relaxed with its thumb forward; of one that grips, only the palm. */
export function hand(
  [, elbow, wrist]: Limb,
  size: number,
  material: Part["material"],
  sign: number,
  does: Fingers,
): Part[] {
  const run = unit(less(wrist, elbow));
  const toward: Vec = does === "thumb" ? [0, -1, 0] : [0.9 * -sign, 0, does ? 0.2 : 1];
  const thumbSide = unit(less(toward, grow(run, dot(toward, run))));
  const palmOut = cross(run, thumbSide);
  const at = (far: number, aside: number, out: number) =>
    add(wrist, grow(add(grow(run, far), add(grow(thumbSide, aside), grow(palmOut, out))), size));
  const curl = 0.12 * sign;
  const palm = tube(
    [at(-0.05, 0, 0), at(0.2, 0, 0), at(0.45, 0, 0)],
    (part) => size * (0.1 + 0.015 * Math.sin(part * 3)) * rounded(part, 0.3),
    { rows: 12, sides: 14, flat: 1.8, front: thumbSide },
  );
  if (does === true) return [form(palm, material)];
  const thick = (part: number) => size * 0.058 * (1 - 0.2 * part) * rounded(part, 0.3);
  const finger = (path: Vec[]) => tube(path, thick, { rows: 6, sides: 7 });
  const stretched = does === "thumb" ? 0 : does === "one" ? 1 : does === "two" ? 2 : 4;
  const fingers = [0.34, 0.4, 0.37, 0.28].map((long, index) => {
    const aside = 0.15 - index * 0.095;
    if (index >= stretched)
      return finger([
        at(0.38, aside, 0),
        at(0.62, aside, -curl),
        at(0.52, aside, -2.4 * curl),
        at(0.3, aside, -2 * curl),
      ]);
    // Two of them are apart.
    const spread = does === "two" ? 0.1 - index * 0.2 : 0;
    if (does) return finger([at(0.38, aside, 0), at(0.46 + long, aside + spread, 0)]);
    const middle = at(0.4 + long * 0.5, aside * 1.05, curl * 0.3);
    return finger([at(0.38, aside, 0), middle, at(0.4 + long, aside * 0.95, curl)]);
  });
  const thumb =
    does === "thumb"
      ? [at(0.15, 0.1, 0), at(0.22, 0.3, 0), at(0.22, 0.58, 0)]
      : does
        ? [at(0.05, 0.1, 0), at(0.28, 0.2, curl * -1.6), at(0.44, 0, curl * -2.6)]
        : [at(0.05, 0.1, 0), at(0.25, 0.27, curl * 0.4), at(0.42, 0.32, curl * 0.7)];
  return [palm, ...fingers, finger(thumb)].map((piece) => form(piece, material));
}

/** Fingers and thumb around something upright that is `wide` and `deep`, held in the middle. */
export function grasp(wide: number, deep: number, material: Part["material"]): Part[] {
  const finger = (side: number, height: number, long: number, thick: number): Part => {
    const path = range(7).map((step): Vec => {
      const turn = 1.9 - ((step / 6) * long * 2) / (wide + deep);
      return [
        side * Math.sin(turn) * (wide + thick * 0.6),
        height - step * 0.008,
        Math.cos(turn) * (deep + thick * 0.6),
      ];
    });
    const broad = (at: number) => thick * (1 - 0.15 * at) * rounded(at, 0.2);
    return form(tube(path, broad, { rows: 16, sides: 10 }), material);
  };
  return [
    ...[0.78, 0.86, 0.84, 0.7].map((long, index) => finger(-1, index * 0.21 - 0.36, long, 0.11)),
    finger(1, -0.32, 0.62, 0.13),
  ];
}

/** A point of a leg: 0 at the hip, 0.5 at the knee. */
export const legAt = ([hip, knee, ankle]: Limb, at: number) =>
  at < 0.5 ? between(hip, knee, at * 2) : between(knee, ankle, at * 2 - 1);

/** From that point of it down. */
export function leg(limb: Limb, thick: number, from: number): Sheet {
  const size = curve`0 0.52, 0.25 0.465, 0.48 0.3, 0.68 0.3, 0.9 0.17, 1 0.16`;
  const below = (part: number) => from + (1 - from) * part;
  const path = [0, 0.25, 0.5, 0.75, 1].map((part) => legAt(limb, below(part)));
  return tube(path, (part) => size(below(part)) * thick, { rows: 24 });
}

/** A foot or what is worn on it, flat on the floor but for its heel; `high` is how far up it goes. */
export function shoe([, , ankle]: Limb, sign: number, heel: number, high = 1, wide = 1): Sheet {
  const forward = unit([sign * 0.3, 0, 1]);
  const half = curve`0 0.16, 0.3 0.155, 0.68 0.21, 1 0.17`,
    tall = curve`0 0.36, 0.28 0.38, 0.5 0.26, 0.75 0.18, 1 0.14`;
  return mantle(20, 20, (around, v) => {
    const end = Math.sin(Math.PI * v) ** 0.4;
    const aside = half(v) * wide * end * Math.sin(around),
      up = tall(v) * high * end * Math.max(0, 0.5 + 0.6 * Math.cos(around)) ** 0.8;
    const far = 1.2 * v - 0.28;
    return add(ankle, [
      forward[0] * far + forward[2] * aside,
      0.35 - Math.min(tall(v) * high, up) - heel * smooth(0.6, 0.2, v),
      forward[2] * far - forward[0] * aside,
    ]);
  });
}
