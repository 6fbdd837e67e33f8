import {
  add,
  between,
  cross,
  curve,
  form,
  grow,
  less,
  type Part,
  range,
  rounded,
  type Sheet,
  tube,
  unit,
  type Vec,
} from "../renderer/sculpt";
import type { Limb } from "./body";

/** From beside the neck over the shoulder to the wrist, or only a part of the way. */
export function armLine([shoulder, elbow, wrist, root]: Limb, long = 1): Vec[] {
  if (long <= 0.5)
    return [root, shoulder, between(shoulder, elbow, long), between(shoulder, elbow, long * 2)];
  const end = between(elbow, wrist, long * 2 - 1);
  return [root, shoulder, between(shoulder, elbow, 0.5), elbow, between(elbow, end, 0.5), end];
}

export function arm(limb: Limb, thick: number): Sheet {
  const size = curve(
    [0, 0.14],
    [0.1, 0.21],
    [0.2, 0.25],
    [0.5, 0.22],
    [0.6, 0.21],
    [0.75, 0.2],
    [1, 0.13],
  );
  // Strength shows above the elbow.
  const muscle = (at: number) => 1 + (thick - 1) * (1.15 - 0.75 * at);
  return tube(armLine(limb), (at) => size(at) * muscle(at), { rows: 24, sides: 14 });
}

/** A relaxed hand at the end of an arm, thumb forward; of one that grips, only the palm. */
export function hand(
  [, elbow, wrist]: Limb,
  size: number,
  material: Part["material"],
  sign: number,
  grips: boolean,
): Part[] {
  const run = unit(less(wrist, elbow));
  const thumbSide = unit(less([0.25 * -sign, 0, 1], grow(run, 0.25 * -sign * run[0] + run[2])));
  const palmOut = cross(run, thumbSide);
  const at = (far: number, aside: number, out: number) =>
    add(wrist, grow(add(grow(run, far), add(grow(thumbSide, aside), grow(palmOut, out))), size));
  const curl = 0.12 * sign;
  const palm = tube(
    [at(-0.05, 0, 0), at(0.2, 0, 0), at(0.45, 0, 0)],
    (part) => size * (0.13 + 0.06 * Math.sin(part * 2.4)) * rounded(part),
    { rows: 7, sides: 10, flat: 1.35, front: thumbSide },
  );
  const fingers = range(4).map((finger) => {
    const aside = 0.15 - finger * 0.095,
      long = [0.34, 0.4, 0.37, 0.28][finger]!;
    return tube(
      [
        at(0.38, aside, 0),
        at(0.4 + long * 0.5, aside * 1.05, curl * 0.3),
        at(0.4 + long, aside * 0.95, curl),
      ],
      (part) => size * 0.055 * (1 - 0.2 * part) * rounded(part, 0.3),
      { rows: 6, sides: 7 },
    );
  });
  const thumb = tube(
    [at(0.05, 0.1, 0), at(0.25, 0.27, curl * 0.4), at(0.42, 0.32, curl * 0.7)],
    (part) => size * 0.062 * rounded(part, 0.3),
    { rows: 6, sides: 7 },
  );
  return (grips ? [palm] : [palm, ...fingers, thumb]).map((piece) => form(piece, material));
}

/** Fingers and thumb around something upright that is `wide` and `deep`, held at the height `y`. */
export function grasp(y: number, wide: number, deep: number, material: Part["material"]): Part[] {
  const finger = (side: number, height: number, long: number, thick: number): Part => {
    const path = range(7).map((step): Vec => {
      const turn = 1.9 - ((step / 6) * long * 2) / (wide + deep);
      return [
        side * Math.sin(turn) * (wide + thick * 0.6),
        height - step * 0.008,
        Math.cos(turn) * (deep + thick * 0.6),
      ];
    });
    const shape = tube(path, (at) => thick * (1 - 0.15 * at) * rounded(at, 0.2), {
      rows: 16,
      sides: 10,
    });
    return form(shape, material);
  };
  return [
    ...[0.78, 0.86, 0.84, 0.7].map((long, index) =>
      finger(-1, y - 0.36 + index * 0.21, long, 0.11),
    ),
    finger(1, y - 0.32, 0.62, 0.13),
  ];
}

/** From the knee down, or from the hip. */
export function leg([hip, knee, ankle]: Limb, thick: number, whole: boolean): Sheet {
  const size = curve(
    [0, 0.52],
    [0.25, 0.46],
    [0.48, 0.3],
    [0.55, 0.29],
    [0.68, 0.3],
    [0.9, 0.17],
    [1, 0.16],
  );
  if (!whole)
    return tube(
      [between(hip, knee, 0.8), knee, between(knee, ankle, 0.5), ankle],
      (at) => size(0.4 + 0.6 * at) * thick,
      { rows: 18 },
    );
  return tube(
    [hip, between(hip, knee, 0.5), knee, between(knee, ankle, 0.5), ankle],
    (at) => size(at) * thick,
    { rows: 24 },
  );
}

export function shoe([, , ankle]: Limb, sign: number, heel: number): Sheet {
  const forward = unit([sign * 0.3, 0, 1]);
  const floor = (far: number, up: number): Vec =>
    add(ankle, add(grow(forward, far), [0, 0.33 - up, 0]));
  return tube(
    [
      floor(-0.2, 0.3 + heel),
      floor(-0.12, 0.16 + heel),
      floor(0.25, 0.16 + heel * 0.55),
      floor(0.6, 0.12),
      floor(0.85, 0.09),
    ],
    curve([0, 0.08], [0.12, 0.17], [0.5, 0.19], [0.8, 0.2], [1, 0.04]),
    { rows: 9, sides: 12, flat: 0.85, front: [0, -1, 0] },
  );
}
