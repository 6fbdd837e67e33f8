import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { bump, smooth } from "../renderer/sculpt";
import { drawBent, type Node } from "./mesh";
import type { Piece, Sleeve } from "./piece";
import { measures, type Stand } from "./stand";

/** The side of a square of the net, in centimetres. */
const step = 1.5;

/** A place on a body, and which way the cloth faces there, from −1 at its left edge to 1. */
interface Lying {
  to: Dot;
  facing: number;
  /** Across the limb or the trunk, as a direction on the picture. */
  across: Dot;
}

const mid = ([a, b]: Dot, [c, d]: Dot, part = 0.5): Dot => [a + (c - a) * part, b + (d - b) * part];
const add = ([a, b]: Dot, [c, d]: Dot, by = 1): Dot => [a + c * by, b + d * by];
const way = ([a, b]: Dot, [c, d]: Dot): Dot => [c - a, d - b];
const long = ([a, b]: Dot) => Math.hypot(a, b);
const unit = (dot: Dot): Dot => {
  const size = long(dot) || 1;
  return [dot[0] / size, dot[1] / size];
};

/** Puts a garment on a body. What lies over it is for others to draw. */
export function drape(target: Canvas, piece: Piece, stand: Stand) {
  const { picture, origin, scale } = piece;
  const left = Math.floor(-origin[0] / scale / step),
    right = Math.ceil((picture.width - origin[0]) / scale / step),
    top = Math.floor(-origin[1] / scale / step),
    foot = Math.ceil((picture.height - origin[1]) / scale / step);
  const lie = lying(piece, stand);
  const nodes: Node[] = [];
  for (let row = top; row <= foot; row++) {
    for (let column = left; column <= right; column++) {
      const place: Dot = [column * step, row * step];
      const { to, facing, across, layer } = lie(place);
      const from: Dot = [origin[0] + place[0] * scale, origin[1] + place[1] * scale];
      nodes.push({ from, to, layer, light: lightOn(facing, across, place, piece, stand) });
    }
  }
  drawBent(target, picture, nodes, right - left + 1);
}

/** Cloth is round where the body is, and falls in folds. */
function lightOn(facing: number, across: Dot, place: Dot, piece: Piece, { light }: Stand): number {
  const turned = Math.max(-0.96, Math.min(0.96, facing * 0.92 + folds(place, piece)));
  const ahead = Math.sqrt(1 - turned * turned);
  const [x, y, z] = light;
  const size = Math.hypot(x, y, z);
  const shone = (turned * (across[0] * x + across[1] * y) + ahead * z) / size;
  // Where limbs and trunk come close, little light gets in.
  const open = 1 - 0.22 * smooth(0.7, 1, Math.abs(facing));
  return (0.5 + 0.62 * Math.max(0, shone) + 0.06 * ahead) * open;
}

/** How far folds turn the cloth aside. */
function folds([x, y]: Dot, { kind, crotch = 0 }: Piece): number {
  const wave = (at: number) => Math.sin(at) * 0.6 + Math.sin(at * 1.7 + 1) * 0.4;
  if (kind === "trousers") {
    const leg = Math.abs(x);
    return (
      0.16 * wave(y * 0.42 + leg * 0.5) * bump(y - crotch - 24, 12) +
      0.14 * wave(leg * 0.9 - y * 0.35) * bump(y - crotch, 9) +
      0.1 * wave(y * 0.5 - leg * 0.3) * smooth(crotch + 45, crotch + 70, y)
    );
  }
  if (kind === "skirt") return 0.3 * wave(x * 0.55) * smooth(4, 40, y);
  const skirt = kind === "dress" ? 0.28 * wave(x * 0.5) * smooth(44, 80, y) : 0;
  const side = Math.abs(x);
  return (
    skirt +
    0.13 * wave(side * 0.5 - y * 0.45) * bump(y - 24, 11) * smooth(4, 16, side) +
    0.13 * wave(y * 0.5 + side * 0.4) * bump(y - 43, 10) +
    0.07 * wave(x * 0.45 + y * 0.12)
  );
}

type Lie = (place: Dot) => Lying & { layer: number };

function lying(piece: Piece, stand: Stand): Lie {
  const onTrunk = trunkOf(piece, stand);
  if (piece.kind === "trousers") return onLegs(piece, stand, onTrunk);
  const { sleeves } = piece;
  if (!sleeves) return (place) => ({ ...onTrunk(place), layer: 0 });
  const arms = sleeves.map((sleeve, side) => armOf(sleeve, stand, side as 0 | 1));
  return (place) => {
    const side = place[0] < 0 ? 0 : 1;
    const share = onSleeve(sleeves[side], place);
    const trunk = onTrunk(place);
    if (share === 0) return { ...trunk, layer: 0 };
    return { ...blend(trunk, arms[side]!(place), share), layer: share };
  };
}

function blend(one: Lying, other: Lying, share: number): Lying {
  return {
    to: mid(one.to, other.to, share),
    facing: one.facing + (other.facing - one.facing) * share,
    across: unit(mid(one.across, other.across, share)),
  };
}

/** From 0 on the trunk to 1 on the sleeve. Around the shoulder one goes over into the other. */
function onSleeve({ shoulder, armpit, end }: Sleeve, place: Dot): number {
  const run = unit(way(mid(shoulder, armpit), end));
  const seam = unit(way(shoulder, armpit));
  const side = run[0] * seam[1] - run[1] * seam[0] < 0 ? -1 : 1;
  const at = way(shoulder, place);
  const beyond = side * (at[0] * seam[1] - at[1] * seam[0]);
  // What hangs below the arm is no sleeve.
  const from = way(mid(shoulder, armpit), place);
  const aside = Math.abs(from[0] * run[1] - from[1] * run[0]);
  return smooth(-5, 12, beyond) * (1 - smooth(11, 14.5, aside));
}

/** Down the trunk, and on between the legs. */
function trunkOf(piece: Piece, stand: Stand): (place: Dot) => Lying {
  const { shoulders, hips, ankles } = stand;
  const neck = mid(...shoulders),
    waist = mid(...hips),
    feet = mid(...ankles);
  const isHung = piece.kind === "top" || piece.kind === "dress";
  const from = isHung ? -nape : waistline;
  const across = unit(way(...shoulders)),
    below = unit(way(...hips)),
    up = unit(way(waist, neck));
  const centimetre = isHung
    ? long(way(...shoulders)) / 2 / measures.shoulder
    : (stand.half(waistline) * 1.1) / piece.half(1);
  const raised = Math.max(0, stand.nape - (nape * long(way(neck, waist))) / measures.trunk);
  return ([x, y]) => {
    const down = from + y;
    const low = (down - measures.trunk) / measures.leg;
    const middle = low < 0 ? mid(neck, waist, down / measures.trunk) : mid(waist, feet, low);
    const aside = unit(mid(across, below, smooth(10, 45, down)));
    const own = Math.max(1, piece.half(y));
    const body = stand.half(Math.min(down, measures.trunk));
    // Cloth is never narrower than the body in it, and trousers are hardly wider.
    const least = (body * 1.05 + centimetre) * (1 - smooth(0, 0.25, low));
    const most = piece.kind === "trousers" ? body * 1.14 : Number.POSITIVE_INFINITY;
    const wide = Math.max(least, Math.min(most, own * centimetre)) / own;
    const size = isHung ? centimetre + (wide - centimetre) * smooth(4, 22, down) : wide;
    // Shoulders are straighter than clothes that lie on a table.
    const lift = isHung
      ? (raised + Math.max(0, Math.min(17, Math.abs(x)) - 6) * centimetre * 0.22) *
        (1 - smooth(5, 24, y))
      : 0;
    return {
      to: add(add(middle, aside, x * size), up, lift),
      facing: x / own,
      across: aside,
    };
  };
}

/** So far above the shoulder joints clothes lie on the neck. */
const nape = 6.5;
/** Where trousers and skirts sit, in centimetres below the shoulders. */
export const waistline = 38;

type Limb = readonly [Dot, Dot, Dot];

/** Along a bent limb; `aside` is in dots. */
function along([start, joint, end]: Limb, lengths: readonly [number, number], down: number) {
  const [first, whole] = lengths;
  const upper = unit(way(start, joint)),
    lower = unit(way(joint, end));
  const bend = smooth(first - 7, first + 7, down);
  const run = unit(mid(upper, lower, bend));
  const middle =
    down < first
      ? mid(start, joint, down / first)
      : mid(joint, end, (down - first) / (whole - first));
  return { middle, across: [-run[1], run[0]] as Dot };
}

function armOf({ shoulder, armpit, end }: Sleeve, stand: Stand, side: 0 | 1) {
  const limb: Limb = [stand.shoulders[side], stand.elbows[side], stand.wrists[side]];
  const root = mid(shoulder, armpit, 0.42);
  const run = unit(way(root, end));
  // Towards the upper edge of the sleeve, whichever side it is on.
  const up: Dot = side === 1 ? [run[1], -run[0]] : [-run[1], run[0]];
  const wide = (stand.arm * 1.36) / 8.6;
  return (place: Dot): Lying => {
    const at = way(root, place);
    const down = at[0] * run[0] + at[1] * run[1],
      above = at[0] * up[0] + at[1] * up[1];
    const { middle, across } = along(limb, [measures.upperArm, measures.arm], down);
    const out: Dot = side === 1 ? [-across[0], -across[1]] : across;
    // A sleeve rests on its arm, and is wide below it.
    const slack = above > 0 ? 0.96 : 0.9;
    return { to: add(middle, out, above * wide * slack), facing: above / 9, across: out };
  };
}

function onLegs(piece: Piece, stand: Stand, onTrunk: (place: Dot) => Lying): Lie {
  const { crotch = 26 } = piece;
  const hip = measures.trunk - waistline;
  return (place) => {
    const [x, y] = place;
    const trunk = onTrunk(place);
    const share = smooth(crotch - 14, crotch + 4, y);
    if (share === 0) return { ...trunk, layer: 0 };
    const side = x < 0 ? 0 : 1;
    const limb: Limb = [stand.hips[side], stand.knees[side], stand.ankles[side]];
    const { middle, across } = along(limb, [measures.thigh, measures.leg], y - hip);
    const out: Dot = across[0] < 0 ? [-across[0], -across[1]] : across;
    const own = piece.half(y);
    // The middle of a leg on the picture, and half of its width.
    const inner = Math.max(0, y - crotch) * 0.06 + 0.4;
    const centre = ((side === 0 ? -1 : 1) * (own + inner)) / 2,
      half = Math.max(2, (own - inner) / 2);
    const wide = Math.max((stand.leg * 1.25) / 9.5, (stand.leg * 1.05) / half);
    const leg = {
      to: add(middle, out, (x - centre) * wide),
      facing: (x - centre) / half,
      across: out,
    };
    return { ...blend(trunk, leg, share), layer: 0 };
  };
}
