import { bump, curve, smooth, vecs } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { type Sheet, sheet } from "../renderer/sculpt";
import {
  about,
  add,
  along,
  between,
  dot,
  grow,
  less,
  moved,
  put,
  turned,
  unit,
  type Vec,
  within,
} from "../renderer/space";
import type { Grip } from "../things/holding";
import type { ThingName } from "../things/things";
import type { Fingers } from "./limbs";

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
  /** How round somebody is who expects a child. */
  belly?: number;
  /** How far the head has sunk forward between the shoulders, 0 to 1. */
  stoop?: number;
};

// biome-ignore format: one under the other they can be compared
export const builds = {
  woman: {
    shoulderY: 1.55, shoulderX: 0.9, waistY: 3.3, hipY: 4.5, hipX: 0.43, soleY: 9.9, arm: 3.4,
    neck: 1, broad: 0.9, waist: 0.92, hips: 0.94, arms: 0.9, legs: 0.9, bust: 1,
  },
  man: {
    shoulderY: 1.58, shoulderX: 1.16, waistY: 3.5, hipY: 4.7, hipX: 0.42, soleY: 10.4, arm: 3.8,
    neck: 1.28, broad: 1.12, waist: 1.04, hips: 0.88, arms: 1.08, legs: 0.92, bust: 0,
  },
  child: {
    shoulderY: 1.44, shoulderX: 0.62, waistY: 2.5, hipY: 3.3, hipX: 0.32, soleY: 6.4, arm: 2.15,
    neck: 0.86, broad: 0.68, waist: 0.88, hips: 0.74, arms: 0.78, legs: 0.78, bust: 0,
  },
} satisfies Record<string, Build>;

/** Something on the left of the picture and on the right. */
export type Sides = readonly [Vec, Vec];

/** Turns are yaw, pitch and roll. Hands and feet are where the limbs reach for; bent joints follow. */
export type Pose = {
  hips: { move: Vec; turn: Vec };
  chest: Vec;
  head: Vec;
  /** From the shoulder, 1 is a stretched arm; x away from the body. */
  hands: Sides;
  /** On the floor: x away from the middle, y up from the floor, z forward. */
  feet: Sides;
  /** What the fingers of the left and of the right of the picture do. */
  grips?: readonly [Fingers, Fingers];
  /** How far the whole figure is turned from the viewer. */
  facing?: number;
  /** How far what they ride has rolled, as the turn of its pedals. */
  rolled?: number;
  /** Whoever is there dances or walks with them. */
  isShared?: boolean;
  /** A moment of what they do there, which nothing in their hands keeps them from. */
  isOwn?: boolean;
  /** Two who do so face each other. */
  isMet?: boolean;
  /** Their eyes are on something that is there. */
  isWatching?: boolean;
  /** Their hands hold those of others. */
  isJoined?: boolean;
  /** Who is cared for. */
  tends?: Care;
  /** What carries them, and what they stand or sit at. */
  on?:
    | "seat"
    | "rug"
    | "ground"
    | "bed"
    | "water"
    | "puddle"
    | "skis"
    | "board"
    | "swing"
    | "wave"
    | "mount"
    | "ladder"
    | "deck"
    | "boat";
  at?: "table" | "counter";
  /** Where what they use is, and what else they need for it. */
  grip?: Grip;
  tool?: ThingName;
  brings?: ThingName;
};

/** What is done to somebody. */
export interface Care {
  /** Where they are, and how far they are turned from the viewer. */
  at: Vec;
  turn: number;
  /** Where the hands go, from the middle of their head or of their feet. */
  hands?: Sides;
  of?: "feet";
  /** What they do meanwhile, if they don't only sit there. */
  does?: "rest" | "write" | "meet";
}

/** The left and the right alike. */
export const same = (both: Vec): Sides => [both, both];

/** The left and the right, written like a path. */
export function sides(text: TemplateStringsArray): Sides {
  const [left = [0, 0, 0], right = left] = vecs(text);
  return [left, right];
}

/** The left, −1, and the right, 1, by one rule. */
export const mirrored = (place: (side: number) => Vec): Sides => [place(-1), place(1)];

export const standing: Pose = {
  hips: { move: [0, 0, 0], turn: [0, 0, 0] },
  chest: [0, 0, 0],
  head: [0, 0, 0],
  hands: same([0.14, 0.94, 0.12]),
  feet: same([0.5, 0, 0]),
};

export type Body = ReturnType<typeof createBody>;

/** The three joints and, for an arm, the place beside the neck where it grows out of the trunk. */
export type Limb = readonly [Vec, Vec, Vec, Vec];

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

const width = curve`0.7 0.3, 1.32 0.36, 1.57 0.87, 1.72 1.09, 1.95 1.12, 4 0.75, 5.2 1.05, 5.7 1, 6.2 0.8`;
const ahead = curve`0.7 0.2, 1.5 0.22, 1.9 0.4, 2.6 0.56, 4 0.42, 4.8 0.5, 5.5 0.46, 6.2 0.3`;
const behind = curve`0.7 0.42, 1.2 0.45, 2.2 0.67, 4 0.45, 5 0.65, 5.6 0.68, 6.2 0.5`;

/** The surface of the upright trunk. */
function trunkOf(build: Build) {
  const { shoulderY, waistY, hipY, neck, broad, waist, hips, bust, belly = 0 } = build;
  // It is drawn for a woman's heights and stretched to the build's.
  const level = curve`0.7 0.7, ${shoulderY - 0.45} 1.41, ${shoulderY} 1.86, ${waistY} 4, ${hipY} 5.5, ${hipY + 0.7} 6.2`;
  const wide = curve`1.3 ${neck}, 1.7 ${broad}, 2.4 ${broad}, 4 ${waist}, 5.3 ${hips}, 6.2 ${hips}`;
  const deep = curve`1.3 ${neck}, 2 ${0.3 + 0.7 * broad}, 4 ${waist}, 6 ${hips}`;
  /** Its surface at the height `y` and the angle `around`, lifted by `out`. */
  const skin = (around: number, y: number, out = 0): Vec => {
    const at = level(y);
    const s = Math.sin(around),
      c = Math.cos(around);
    const x = (width(at) * wide(at) + out) * Math.sign(s) * Math.abs(s) ** 0.9;
    const bosom =
      bust * 0.15 * bump(Math.abs(x) - 0.36, 0.32) * bump(at - 2.85, 0.42) * smooth(0, 0.5, c);
    const round = belly * bump(x, 1.1) * bump(at - 4.2, 1.5) * smooth(0, 0.5, c);
    const depth = (c > 0 ? ahead(at) : behind(at)) * deep(at) + out;
    return [x, y, -0.1 + depth * Math.sign(c) * Math.abs(c) ** 0.8 + bosom + round];
  };
  const front = (x: number, y: number, out = 0): Vec => {
    const at = level(y);
    const share = Math.min(1, Math.abs(x) / (width(at) * wide(at) + out));
    return skin(Math.asin(share ** (1 / 0.9)) * Math.sign(x), y, out);
  };
  return { skin, front };
}

/** Where a pose puts the hips, the chest and the head. */
function spineOf(build: Build, { hips, chest, head }: Pose) {
  const { stoop = 0 } = build;
  const low = within(moved(...hips.move), about([0, build.hipY, 0], turned(...hips.turn)));
  const high = within(low, about([0, build.waistY, 0], turned(...chest)));
  const neck = about([0, 0.85, -0.15], turned(...head));
  const top = within(high, within(moved(0, 0.14 * stoop, 0.26 * stoop), neck));
  return { low, high, top };
}

type Spine = ReturnType<typeof spineOf>;

/** From the shoulder to where the hand reaches; `side` is −1 at the left of the picture. */
function armOf({ arm, shoulderX, shoulderY }: Build, { high }: Spine, side: number, to: Vec): Limb {
  /** A way in the chest's own directions. */
  const way = (vector: Vec) => less(put(high, vector), put(high, [0, 0, 0]));
  const shoulder = put(high, [side * shoulderX, shoulderY + 0.06, -0.12]);
  const hand = add(shoulder, way(grow([side * to[0], to[1], to[2]], arm)));
  const root = put(high, [side * shoulderX * 0.45, shoulderY - 0.02, -0.14]);
  return reach(shoulder, hand, arm * 0.53, arm * 0.47, way([side * 0.7, 1.1, -0.8]), root);
}

function legOf({ hipX, hipY, soleY }: Build, { low }: Spine, side: number, to: Vec): Limb {
  const hip = put(low, [side * hipX, hipY, 0]);
  const ankle: Vec = [side * to[0], soleY - 0.35 - to[1], to[2]];
  const bone = ((soleY - 0.35 - hipY) / 2) * 1.01;
  return reach(hip, ankle, bone, bone, [side * 0.25, 0, 1], hip);
}

export function createBody(build: Build, pose: Pose) {
  const { shoulderY, waistY } = build;
  const spine = spineOf(build, pose);
  const { low, high, top } = spine;
  /** Where the pose puts a point of the upright trunk, which bends at the neck and at the waist. */
  const trunk = (point: Vec): Vec => {
    const y = point[1];
    if (y < shoulderY - 0.3)
      return between(put(top, point), put(high, point), smooth(0.75, shoulderY - 0.35, y));
    return between(put(high, point), put(low, point), smooth(waistY - 1.1, waistY + 0.7, y));
  };
  const { hands, feet, grips = [false, false] } = pose;
  /** Shoulder, elbow, wrist and hip, knee, ankle; the left side of the picture first. */
  const arms = [armOf(build, spine, -1, hands[0]), armOf(build, spine, 1, hands[1])] as const,
    legs = [legOf(build, spine, -1, feet[0]), legOf(build, spine, 1, feet[1])] as const;
  return { ...trunkOf(build), build, head: top, trunk, arms, legs, grips };
}

/** How high the hands of someone are. */
export const handOf = ({ shoulderY, arm }: Build, { hips, hands }: Pose) =>
  shoulderY + hips.move[1] + hands[0][1] * arm;

/** How high the hips of someone are. */
export const seatOf = ({ hipY }: Build, { hips }: Pose) => hipY + hips.move[1];

/** Where the neck begins, within the head. */
const NECK = 0.35;

/** The trunk from under the chin to the hips, laid out for a texture over x and y. */
export function trunkSheet(body: Body, ease: (x: number, y: number) => number): Sheet {
  const bottom = body.build.hipY + 0.7;
  const rest = (u: number, v: number): Vec => {
    const y = NECK + (bottom - NECK) * v ** 1.25;
    const [x] = body.skin((u * 2 - 1) * Math.PI, y);
    return body.skin((u * 2 - 1) * Math.PI, y, ease(x, y));
  };
  return sheet(
    54,
    52,
    (u, v) => body.trunk(rest(u, v)),
    (_, u, v) => {
      const [x, y] = rest(u, v);
      const behind = smooth(0.1, 0.5, -Math.cos((u * 2 - 1) * Math.PI));
      const across = x + ((Math.sign(u - 0.5) * TRUNK.width) / 2 - 2 * x) * behind;
      return [(across - TRUNK.left) / TRUNK.width, Math.max(0, y - TRUNK.top) / TRUNK.height];
    },
  );
}

/** The front is in the middle of the texture, half of the back at either side. */
export const TRUNK = { left: -3.4, top: 0.7, width: 6.8, height: 6 };

/** A raised band that follows a line on the front of the trunk: collars, lapels, straps, belts. */
export function band(body: Body, line: readonly Dot[], wide: number, out: number): Sheet {
  const path = line.map(([x, y]): Vec => [x, y, 0]);
  return sheet(28, 7, (u, v) => {
    const [x, y] = along(path, v),
      [right, down] = unit(less(along(path, v + 0.03), along(path, v - 0.03)));
    const across = (0.5 - u) * wide;
    const high = out * (1 - 0.75 * Math.abs(u * 2 - 1) ** 3);
    return body.trunk(body.front(x - down * across, y + right * across, high));
  });
}
