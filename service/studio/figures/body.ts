import {
  add,
  along,
  between,
  bump,
  cross,
  curve,
  dot,
  form,
  grow,
  less,
  type Part,
  type Place,
  put,
  rounded,
  type Sheet,
  sheet,
  smooth,
  tube,
  turned,
  unit,
  type Vec,
  within,
} from "../renderer/sculpt";

/** Heights and widths in halves of a head's height, from the middle of the head down, arms hanging. */
export type Build = {
  shoulderY: number;
  shoulderX: number;
  waistY: number;
  hipY: number;
  hipX: number;
  soleY: number;
  arm: number;
  /** Widths, 1 for a slim woman. */
  neck: number;
  broad: number;
  waist: number;
  hips: number;
  arms: number;
  legs: number;
  bust: number;
};

export const builds = {
  woman: {
    shoulderY: 1.55,
    shoulderX: 0.9,
    waistY: 3.3,
    hipY: 4.5,
    hipX: 0.43,
    soleY: 9.9,
    arm: 3.4,
    neck: 1,
    broad: 0.9,
    waist: 0.92,
    hips: 0.94,
    arms: 0.9,
    legs: 0.9,
    bust: 1,
  },
  man: {
    shoulderY: 1.58,
    shoulderX: 1.16,
    waistY: 3.5,
    hipY: 4.7,
    hipX: 0.48,
    soleY: 10.4,
    arm: 3.8,
    neck: 1.28,
    broad: 1.12,
    waist: 1.14,
    hips: 0.98,
    arms: 1.08,
    legs: 1.02,
    bust: 0,
  },
  child: {
    shoulderY: 1.5,
    shoulderX: 0.64,
    waistY: 2.65,
    hipY: 3.5,
    hipX: 0.33,
    soleY: 7.1,
    arm: 2.35,
    neck: 0.86,
    broad: 0.68,
    waist: 0.88,
    hips: 0.74,
    arms: 0.78,
    legs: 0.78,
    bust: 0,
  },
} satisfies Record<string, Build>;

/** Turns are yaw, pitch and roll. Hands and feet are where the limbs reach for; bent joints follow. */
export type Pose = {
  hips: { move: Vec; turn: Vec };
  chest: Vec;
  head: Vec;
  /** From the shoulder, 1 is a stretched arm; x away from the body. */
  hands: readonly [Vec, Vec];
  /** On the floor: x away from the middle, y up from the floor, z forward. */
  feet: readonly [Vec, Vec];
  /** The fingers of the right of the picture lie around something. */
  grips?: boolean;
  /** How far the whole figure is turned from the viewer. */
  facing?: number;
};

/** The left and the right alike. */
export const same = (both: Vec): readonly [Vec, Vec] => [both, both];

export const standing: Pose = {
  hips: { move: [0, 0, 0], turn: [0, 0, 0] },
  chest: [0, 0, 0],
  head: [0, 0, 0],
  hands: same([0.16, 0.95, 0.08]),
  feet: same([0.5, 0, 0]),
};

export type Body = {
  build: Build;
  /** Where the head stands. */
  head: Place;
  /** Moves a point of the upright trunk to where the pose puts it. */
  trunk(point: Vec): Vec;
  /** The upright trunk's surface at the height `y` and the angle `around`, lifted by `out`. */
  skin(around: number, y: number, out?: number): Vec;
  /** The front of the upright trunk. */
  front(x: number, y: number, out?: number): Vec;
  /** Shoulder, elbow, wrist and hip, knee, ankle; the left side of the picture first. */
  arms: readonly [Limb, Limb];
  legs: readonly [Limb, Limb];
  grips: boolean;
};
/** The three joints and, for an arm, the place beside the neck where it grows out of the trunk. */
type Limb = readonly [Vec, Vec, Vec, Vec];

/** Bends a limb of two bones so that it ends at `to`; the joint leans towards `pole`. */
function reach(from: Vec, to: Vec, upper: number, lower: number, pole: Vec, root: Vec): Limb {
  const way = less(to, from);
  const far = Math.min(Math.hypot(...way), (upper + lower) * 0.998);
  const run = unit(way);
  const middle = (upper * upper - lower * lower + far * far) / (2 * far);
  const aside = unit(less(pole, grow(run, dot(pole, run))));
  const joint = add(
    from,
    add(grow(run, middle), grow(aside, Math.sqrt(Math.max(0, upper * upper - middle * middle)))),
  );
  return [from, joint, add(from, grow(run, far)), root];
}

const width = curve(
  [0.7, 0.3],
  [1.1, 0.3],
  [1.32, 0.37],
  [1.45, 0.58],
  [1.57, 0.88],
  [1.72, 1.08],
  [1.95, 1.13],
  [2.5, 1.02],
  [3.2, 0.86],
  [4, 0.74],
  [4.6, 0.88],
  [5.2, 1.04],
  [5.7, 1.0],
  [6.2, 0.8],
);
const ahead = curve(
  [0.7, 0.2],
  [1.2, 0.2],
  [1.5, 0.22],
  [1.9, 0.4],
  [2.6, 0.56],
  [3.2, 0.5],
  [4, 0.42],
  [4.8, 0.5],
  [5.5, 0.46],
  [6.2, 0.3],
);
const behind = curve(
  [0.7, 0.42],
  [1.2, 0.44],
  [1.6, 0.56],
  [2.2, 0.66],
  [3, 0.58],
  [4, 0.44],
  [5, 0.66],
  [5.6, 0.68],
  [6.2, 0.5],
);

export function createBody(build: Build, pose: Pose): Body {
  // The trunk is drawn for a woman's heights and stretched to the build's.
  const level = curve(
    [0.7, 0.7],
    [build.shoulderY - 0.45, 1.41],
    [build.shoulderY, 1.86],
    [build.waistY, 4],
    [build.hipY, 5.5],
    [build.hipY + 0.7, 6.2],
  );
  const wide = curve(
    [0.7, build.neck],
    [1.3, build.neck],
    [1.7, build.broad],
    [2.4, build.broad],
    [4, build.waist],
    [5.3, build.hips],
    [6.2, build.hips],
  );
  const deep = curve(
    [0.7, build.neck],
    [1.3, build.neck],
    [2, 0.3 + 0.7 * build.broad],
    [4, build.waist],
    [6, build.hips],
  );

  const skin = (around: number, y: number, out = 0): Vec => {
    const at = level(y);
    const s = Math.sin(around),
      c = Math.cos(around);
    const x = (width(at) * wide(at) + out) * Math.sign(s) * Math.abs(s) ** 0.9;
    const bosom =
      build.bust *
      0.15 *
      bump(Math.abs(x) - 0.36, 0.32) *
      bump(at - 2.85, 0.42) *
      smooth(0, 0.5, c);
    const depth = (c > 0 ? ahead(at) : behind(at)) * deep(at) + out;
    return [x, y, -0.1 + depth * Math.sign(c) * Math.abs(c) ** 0.8 + bosom];
  };
  const front = (x: number, y: number, out = 0): Vec => {
    const at = level(y);
    const share = Math.min(1, Math.abs(x) / (width(at) * wide(at) + out));
    return skin(Math.asin(share ** (1 / 0.9)) * Math.sign(x), y, out);
  };

  const { hips, chest, head } = pose;
  const about = (pivot: Vec, turn: Place): Place => {
    const [x, y, z] = less(pivot, put(turn, pivot));
    return [...turn.slice(0, 9), x, y, z];
  };
  const low = within(
    [1, 0, 0, 0, 1, 0, 0, 0, 1, ...hips.move],
    about([0, build.hipY, 0], turned(...hips.turn)),
  );
  const high = within(low, about([0, build.waistY, 0], turned(...chest)));
  const top = within(high, about([0, 0.85, -0.15], turned(...head)));
  const bendHigh = build.waistY - 1.1,
    bendLow = build.waistY + 0.7;
  const trunk = (point: Vec): Vec => {
    const y = point[1];
    if (y < build.shoulderY - 0.3)
      return between(put(top, point), put(high, point), smooth(0.75, build.shoulderY - 0.35, y));
    return between(put(high, point), put(low, point), smooth(bendHigh, bendLow, y));
  };

  const limb = (side: 0 | 1): { arm: Limb; leg: Limb } => {
    const sign = side === 0 ? -1 : 1;
    const shoulder = put(high, [sign * build.shoulderX, build.shoulderY + 0.06, -0.12]);
    const [handX, handY, handZ] = pose.hands[side];
    const hand = add(
      shoulder,
      less(put(high, grow([sign * handX, handY, handZ], build.arm)), put(high, [0, 0, 0])),
    );
    const elbowPole = less(put(high, [sign * 0.8, 0.5, -1]), put(high, [0, 0, 0]));
    const hip = put(low, [sign * build.hipX, build.hipY, 0]);
    const [footX, footY, footZ] = pose.feet[side];
    const ankle: Vec = [sign * footX, build.soleY - 0.35 - footY, footZ];
    const bone = (build.soleY - 0.35 - build.hipY) / 2;
    return {
      arm: reach(
        shoulder,
        hand,
        build.arm * 0.53,
        build.arm * 0.47,
        elbowPole,
        put(high, [sign * build.shoulderX * 0.45, build.shoulderY - 0.02, -0.14]),
      ),
      leg: reach(hip, ankle, bone * 1.01, bone * 1.01, [sign * 0.25, 0, 1], hip),
    };
  };
  const left = limb(0),
    right = limb(1);
  return {
    build,
    head: top,
    trunk,
    skin,
    front,
    arms: [left.arm, right.arm],
    legs: [left.leg, right.leg],
    grips: pose.grips ?? false,
  };
}

/** The trunk from under the chin to the hips, laid out for a texture over x and y. */
export function trunkSheet(body: Body, ease: (x: number, y: number) => number): Sheet {
  const { shoulderY, waistY, hipY } = body.build;
  const bottom = hipY + 0.7,
    nape = shoulderY - 0.42;
  const rest = (u: number, v: number): Vec => {
    const y = 0.72 + (bottom - 0.72) * v ** 1.25;
    const [x] = body.skin((u * 2 - 1) * Math.PI, y);
    return body.skin((u * 2 - 1) * Math.PI, y, ease(x, y));
  };
  /** Necklines are cut in front only: below the nape the back shows cloth from the waist down. */
  const cloth = (y: number) => waistY + ((y - nape) / (bottom - nape)) * (bottom - waistY);
  return sheet(
    54,
    52,
    (u, v) => body.trunk(rest(u, v)),
    (_, u, v) => {
      const [x, y, z] = rest(u, v);
      const behind = smooth(0.1, 0.5, -Math.cos((u * 2 - 1) * Math.PI));
      return trunkPlace([x, y > nape ? y + (cloth(y) - y) * behind : y, z]);
    },
  );
}

export const TRUNK = { left: -1.7, top: 0.7, width: 3.4, height: 6 };
const trunkPlace = ([x, y]: Vec) =>
  [(x - TRUNK.left) / TRUNK.width, (y - TRUNK.top) / TRUNK.height] as const;

/** A raised band that follows a line on the front of the trunk: collars, lapels, straps, belts. */
export function band(
  body: Body,
  line: readonly (readonly [number, number])[],
  wide: number,
  out: number,
): Sheet {
  const path = line.map(([x, y]): Vec => [x, y, 0]);
  return sheet(28, 7, (u, v) => {
    const at = along(path, v),
      run = unit(less(along(path, v + 0.03), along(path, v - 0.03)));
    const across = (0.5 - u) * wide;
    const edge = 1 - Math.abs(u * 2 - 1) ** 3;
    return body.trunk(
      body.front(at[0] - run[1] * across, at[1] + run[0] * across, out * (0.25 + 0.75 * edge)),
    );
  });
}

const range = (count: number) => Array.from({ length: count }, (_, index) => index);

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
