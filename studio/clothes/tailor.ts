import { type Limb, TRUNK, trunkSheet } from "../figures/body";
import { arm, armLine, hand, leg, legAt, shoe } from "../figures/limbs";
import { type Colour, css } from "../renderer/colour";
import { curve, dots, range, smooth } from "../renderer/curves";
import { boxes, type Dot, fall, flow, mirroredLine, type Pen, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { form, type Material, type Part, type Sheet, sheet, tube } from "../renderer/sculpt";
import { add, between, type Vec } from "../renderer/space";
import { cloth, type Fabric, lay, woven } from "./fabric";
import { type Fitting, heightOn, type Neckline, WAIST } from "./fitting";

/** The cloth that a pattern names, with the one that was asked for. */
const asTold = ({ colours: { weave, main, accent } }: Fitting, fabric: Fabric) =>
  weave && fabric.base === main ? woven(weave, main, accent) : fabric;

/** Cloth for a piece of the given measures, in halves of a head. */
function piece(
  fit: Fitting,
  name: string,
  usual: Fabric,
  [width, height]: Dot,
  hem = usual.base,
): Material {
  const { paint, detail } = fit;
  const fabric = asTold(fit, usual);
  if (fabric.weave === "plain" && hem === fabric.base) return cloth(fabric.base);
  const size = Math.min(640, Math.ceil((detail * width) / TRUNK.width / 1.4));
  const draw = (random: Random) =>
    texture(size, [0, 0], [width, height], (pen) => {
      lay(pen, fabric, [0, 0], [width, height], random);
      if (hem === fabric.base) return;
      pen.fillStyle = fall(pen, height * 0.25, height, css(hem, 0), css(hem, 0.95));
      pen.fillRect(0, 0, width, height);
    });
  return { ...cloth(fabric.base), texture: paint(name, draw) };
}

type BodiceShape = {
  /** How loose it sits. */ ease?: number;
  /** Of the trousers, where they show below. */
  seat?: Colour;
  /** What is worn under it, and how deep that is cut. */
  under?: readonly [Colour, number];
  /** Paints on it, in the measure of patterns. */
  over?(pen: Pen, random: Random): void;
};

export function bodice(
  fit: Fitting,
  fabric: Fabric,
  neckline: Neckline,
  { ease = 0.06, seat, under, over }: BodiceShape = {},
): Part {
  const { body, colours, detail, paint } = fit;
  const { shoulderY, waistY, hipY } = body.build;
  const corner = [TRUNK.left, TRUNK.top] as const,
    size = [TRUNK.width, TRUNK.height] as const;
  /** All that lies below an edge, which goes on behind at the height that it has at the neck. */
  const below = (edge: Neckline) => {
    const nape = heightOn(body, edge[0]![1]);
    const shape = flow(mirroredLine(edge.map(([x, y]): Dot => [x, heightOn(body, y)])));
    for (const [x, y] of dots`4 ${nape}, 4 8, -4 8, -4 ${nape}`) shape.lineTo(x, y);
    return shape;
  };
  const draw = (random: Random) =>
    texture(detail, corner, size, (pen) => {
      if (under) {
        pen.fillStyle = css(under[0]);
        pen.fill(below(dots`-0.55 ${Math.min(-0.5, under[1])}, 0 ${under[1]}`));
      }
      pen.clip(below(neckline));
      lay(pen, asTold(fit, fabric), corner, size, random);
      if (seat) boxes(pen, seat)`${TRUNK.left} ${hipY - 0.2} ${TRUNK.width} 3`;
      pen.translate(0, shoulderY);
      const large = (waistY - shoulderY) / WAIST;
      pen.scale(large, large);
      over?.(pen, random);
    });
  // Folds fan out from the waist to the shoulders.
  const fold = (x: number, y: number) => {
    const near =
      smooth(shoulderY + 0.2, waistY - 0.4, y) * (1 - 0.6 * smooth(waistY, waistY + 1, y));
    const wave = Math.sin(4.2 * x * (1.6 - 0.5 * near) + 0.9 * Math.sin(2.2 * y + x));
    return near * (1 - Math.abs(wave) * 1.5);
  };
  const loose = (x: number, y: number) =>
    ease * (smooth(shoulderY - 0.3, shoulderY + 0.6, y) + 0.45 * fold(x, y));
  return form(trunkSheet(body, loose), {
    colour: colours.skin,
    texture: paint("bodice", draw),
    soft: 0.35,
    fuzz: 0.35,
  });
}

/** Over bare arms; `legsFrom` tells where legs show. */
export function sleeves(
  fit: Fitting,
  fabric: Fabric,
  { long = 1, wide = 1.35, bell = 0, legsFrom = 1 } = {},
): Part[] {
  const { body, random } = fit;
  const material = piece(fit, "sleeves", fabric, [1.7 * wide, 3.9 * long]);
  const size = curve`0 0.12, 0.1 0.2, 0.22 0.25, 0.5 0.235, 1 0.19`;
  const cloths = body.arms.map((limb) => {
    const shift = random.between(0, 6);
    const path = armLine(limb, long);
    const folds = (at: number, around: number) =>
      1 +
      0.045 * Math.sin(at * 26 + around * 2 + shift) * smooth(0.3, 0.5, at) * long +
      0.035 * Math.sin(at * 11 - around * 3 + shift);
    const open = (at: number) => 1 + (0.1 + bell * 0.55) * smooth(0.42, 1, at);
    const thick = (at: number, around: number) =>
      size(at * long) * body.build.arms * wide * folds(at, around) * open(at);
    const sleeve = tube(path, thick, { rows: 32, sides: bell > 0 ? 40 : 18 });
    return { sheet: bell > 0 ? hung(sleeve, 1.5 * bell) : sleeve, material, open: true };
  });
  return [...bare(fit, legsFrom), ...cloths];
}

/** Lets the cloth of a wide sleeve hang so far below the arm, flat as cloth hangs. */
function hung(sleeve: Sheet, far: number): Sheet {
  const { points, rows, columns } = sleeve;
  for (const row of range(rows)) {
    const ring = range(columns).map((column) => (row * columns + column) * 3);
    const [x, y, z] = [0, 1, 2].map(
      (way) => ring.reduce((sum, at) => sum + points[at + way]!, 0) / columns,
    );
    const size = Math.max(...ring.map((at) => Math.abs(points[at]! - x!)), 0.2);
    const loose = smooth(0.3, 1, row / (rows - 1));
    for (const at of ring) {
      const below = Math.max(0, (points[at + 1]! - y!) / size);
      const sink = loose * Math.min(1, below) ** 1.5;
      points[at] = points[at]! + (x! - points[at]!) * 0.4 * sink;
      points[at + 1] = points[at + 1]! + far * sink;
      points[at + 2] = points[at + 2]! + (z! - points[at + 2]!) * 0.4 * sink;
    }
  }
  return sleeve;
}

const skinOf = ({ colours }: Fitting): Material => ({
  colour: colours.skin,
  soft: 0.8,
  gloss: 0.1,
});

/** Arms and hands, and the legs from where they show: 0 at the hips, 0.5 at the knees. */
export function bare(fit: Fitting, legsFrom = 1): Part[] {
  const { body, shows } = fit;
  if (shows === "dummy") return [];
  const skin = skinOf(fit);
  const { arms: wide, legs: thick, arm: length } = body.build;
  const arms = body.arms.map((limb) => form(arm(limb, wide), skin));
  const size = Math.sqrt(length / 3);
  const hands = body.arms.flatMap((limb, side) =>
    hand(limb, size, skin, side ? 1 : -1, body.grips[side ? 1 : 0]),
  );
  const legs = legsFrom < 1 ? body.legs : [];
  return [...arms, ...hands, ...legs.map((limb) => form(leg(limb, thick, legsFrom), skin))];
}

export function shoes(fit: Fitting, material: Material, heel = 0): Part[] {
  const { body, shows, isBarefoot, shoes: colour } = fit;
  const own = colour ? { colour, gloss: 0.4 } : material;
  const [worn, high] = isBarefoot ? [skinOf(fit), 0] : [own, heel];
  return (shows === "whole" ? body.legs : []).map((limb, side) =>
    form(shoe(limb, side ? 1 : -1, high), worn),
  );
}

export function trousers(fit: Fitting, fabric: Fabric, { wide = 1.15, long = 1 } = {}): Part[] {
  if (fit.shows === "bust") return [];
  const { body, random } = fit;
  const material = piece(fit, "trousers", fabric, [2.8, 6]);
  const size = curve`0 0.56, 0.25 0.47, 0.5 0.36, 0.75 0.3, 1 0.27`;
  return body.legs.map((limb) => {
    const shift = random.between(0, 6);
    const path = [0, 0.25, 0.5, 0.75, 1].map((part) => add(legAt(limb, long * part), [0, 0.08, 0]));
    const folds = (at: number, around: number) =>
      1 +
      0.045 * Math.sin(at * 22 + around * 2 + shift) * smooth(0.25, 0.5, at) +
      0.03 * Math.sin(at * 9 - around * 2);
    const loose = (at: number) => body.build.legs ** 0.6 * (1 + (wide - 1) * smooth(0, 0.5, at));
    const thick = (at: number, around: number) => size(at * long) * loose(at) * folds(at, around);
    return form(tube(path, thick, { rows: 32, sides: 18 }), material);
  });
}

/**
 * Hangs around both legs, from so far above the waist to a place between the hips, 0, and the floor, 1. The
 * cloth changes its colour to that of the hem.
 */
export function skirt(
  fit: Fitting,
  fabric: Fabric,
  { from = 0, to = 0.6, flare = 0.5, folds = 12, train = 0, gloss = 0, hem = fabric.base } = {},
): Part[] {
  if (fit.shows === "bust") return [];
  const { body, random } = fit;
  const { build, legs } = body;
  const top = build.waistY - from,
    bottom = build.hipY + (build.soleY - build.hipY) * to;
  const shift = random.between(0, 6);
  /** Whoever sits has it over their knees. */
  const sits = smooth(0.9, 2, legs[0][0][1] - build.hipY);
  const hang = (u: number, v: number): Vec => {
    const around = (u * 2 - 1) * Math.PI;
    const upper = body.trunk(
      body.skin(around, Math.min(build.hipY - 0.1, top + (build.hipY - top) * v * 1.6), 0.09),
    );
    const at = smooth(0.12, 1, v) * to;
    // Wide cloth spans over the knees of who stands.
    const soft =
      0.3 * (1 - sits) * smooth(0.2, 0.6, flare) * smooth(0, 0.3, at) * smooth(1, 0.7, at);
    const span = (leg: Limb) => between(legAt(leg, at - soft), legAt(leg, at + soft), 0.5);
    const left = span(legs[0]),
      right = span(legs[1]),
      middle = between(left, right, 0.5);
    const lap = sits * (1 - smooth(0.42, 0.6, at));
    // Below the knees of who sits it falls around their shins.
    const isSmall = build.soleY < 8;
    const loose = (1 - 0.3 * sits * smooth(0.45, 1, at)) * (isSmall ? 1 - 0.3 * sits : 1);
    const half =
      (Math.abs(right[0] - left[0]) / 2 + 0.62 - 0.2 * sits + flare * 1.4 * v * (1 - 0.88 * sits)) *
      loose;
    const deep =
      Math.abs(right[2] - left[2]) / 2 +
      0.68 -
      0.15 * sits +
      flare * 1.25 * v * (1 - 0.9 * sits) +
      train * (1 - sits) * v * v * (Math.cos(around) < 0 ? 1.5 : 0.2);
    const pleat =
      1 +
      0.075 *
        flare ** 0.5 *
        smooth(0.1, 0.9, v) *
        (Math.sin(around * folds + shift) + 0.5 * Math.sin(around * (folds * 0.5 + 1) + 3 * v));
    const lower: Vec = [
      middle[0] + half * pleat * Math.sin(around),
      (top + (bottom - top) * v) * (1 - sits) + (middle[1] - 0.62 * lap * Math.cos(around)) * sits,
      middle[2] + deep * pleat * Math.cos(around) * (1 - lap),
    ];
    return between(upper, lower, smooth(0.1, 0.5, v));
  };
  const hanging = sheet(40, 64, hang, ([, y], u) => [u, (y - top) / (bottom - top)]);
  const material = { ...piece(fit, "skirt", fabric, [9, 1.2 * (bottom - top)], hem), gloss };
  return [{ open: true, sheet: hanging, material }];
}
