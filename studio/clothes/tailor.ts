import type { SKRSContext2D } from "@napi-rs/canvas";
import { type Body, type Build, band, TRUNK, trunkSheet } from "../figures/body";
import { arm, armLine, hand, leg, shoe } from "../figures/limbs";
import { type Colour, css, mix, tone } from "../renderer/colour";
import { type Dot, fall, flow, texture } from "../renderer/paint";
import type { Random } from "../renderer/random";
import {
  add,
  ball,
  between,
  curve,
  dots,
  form,
  type Material,
  type Part,
  type Sheet,
  sheet,
  smooth,
  type Texture,
  tube,
  type Vec,
} from "../renderer/sculpt";
import { border, type Fabric, lay, type Weave } from "./fabric";

export type Colours = { main: Colour; second: Colour; accent: Colour; skin: Colour };

/** Whom the clothes are made for; `detail` is the width of a texture for the trunk. */
export type Fitting = {
  body: Body;
  colours: Colours;
  random: Random;
  detail: number;
  /** A close picture ends above the waist; a tailor's dummy has no arms and legs. */
  shows: "whole" | "bust" | "dummy";
  /** Paints a piece of cloth once, however often its wearer moves. */
  paint(name: string, draw: (random: Random) => Texture): Texture;
};

/** The pieces that make up what someone wears. The order is free: depth sorts itself out. */
export type Costume = (fit: Fitting, colours: Colours, build: Build) => Part[];

export const white: Colour = [0.82, 0.8, 0.78];
export const black: Colour = [0.016, 0.016, 0.02];
export const gold: Material = { colour: [0.75, 0.45, 0.12], gloss: 0.75 };
export const silver: Material = { colour: [0.62, 0.64, 0.68], gloss: 0.85 };
export const coral: Material = { colour: tone(0.55, 0.19, 28), gloss: 0.7 };
export const turquoise: Material = { colour: tone(0.68, 0.1, 190), gloss: 0.6 };
export const plain = (base: Colour): Fabric => ({ weave: "plain", base, figure: base, size: 1 });
export const woven = (weave: Weave, base: Colour, figure: Colour, size = 0.32): Fabric => ({
  weave,
  base,
  figure,
  size,
});
export const cloth = (colour: Colour, gloss = 0): Material => ({
  colour,
  gloss,
  fuzz: 0.5,
  soft: 0.15,
});
export const edged = (base: Colour, figure: Colour): Material => ({
  ...cloth(base, 0.12),
  texture: border(base, figure),
});

/** Cloth for a piece of the given measures, in halves of a head. */
function piece(
  { paint, detail }: Fitting,
  name: string,
  fabric: Fabric,
  [width, height]: Dot,
  hem?: Colour,
): Material {
  if (fabric.weave === "plain" && !hem) return cloth(fabric.base);
  const size = Math.min(640, Math.ceil((detail * width) / TRUNK.width / 1.4));
  return {
    ...cloth(fabric.base),
    texture: paint(name, (random) =>
      texture(size, [0, 0], [width, height], (pen) => {
        lay(pen, fabric, [0, 0], [width, height], random);
        if (!hem) return;
        pen.fillStyle = fall(pen, height * 0.25, height, css(hem, 0), css(hem, 0.95));
        pen.fillRect(0, 0, width, height);
      }),
    ),
  };
}

/** An edge from the neck down to the middle, as the left half of the neckline. */
type Neckline = readonly Dot[];

/** Closed up to the throat. */
export const highNeck = (shoulderY: number): Neckline =>
  dots`-0.6 ${shoulderY - 0.62}, -0.3 ${shoulderY - 0.5}, 0 ${shoulderY - 0.46}`;

/** One colour under an open jacket. */
export const filled = (colour: Colour) => (pen: SKRSContext2D) => {
  pen.fillStyle = css(colour);
  pen.fillRect(TRUNK.left, TRUNK.top, TRUNK.width, TRUNK.height);
};

type BodiceShape = {
  /** How loose it sits. */
  ease?: number;
  /** Of the trousers, where they show below. */
  seat?: Colour;
  under?(pen: SKRSContext2D): void;
  over?(pen: SKRSContext2D, random: Random): void;
};

export function bodice(
  { body, colours, detail, paint }: Fitting,
  fabric: Fabric,
  neckline: Neckline,
  { ease = 0.06, seat, under, over }: BodiceShape = {},
): Part {
  const { shoulderY, waistY, hipY } = body.build;
  const painted = paint("bodice", (random) =>
    texture(detail, [TRUNK.left, TRUNK.top], [TRUNK.width, TRUNK.height], (pen) => {
      under?.(pen);
      const right = neckline
        .slice(0, -1)
        .map(([x, y]): Dot => [-x, y])
        .reverse();
      const shape = flow([...neckline, ...right]);
      for (const [x, y] of dots`2 0.9, 2 8, -2 8, -2 0.9`) shape.lineTo(x, y);
      pen.save();
      pen.clip(shape);
      lay(pen, fabric, [TRUNK.left, TRUNK.top], [TRUNK.width, TRUNK.height], random);
      over?.(pen, random);
      if (seat) {
        pen.fillStyle = css(seat);
        pen.fillRect(TRUNK.left, hipY - 0.2, TRUNK.width, 3);
      }
      pen.restore();
    }),
  );
  // Folds fan out from the waist to the shoulders.
  const fold = (x: number, y: number) => {
    const near =
      smooth(shoulderY + 0.2, waistY - 0.4, y) * (1 - 0.6 * smooth(waistY, waistY + 1, y));
    return (
      near *
      (1 - Math.abs(Math.sin(4.2 * x * (1.6 - 0.5 * near) + 0.9 * Math.sin(2.2 * y + x))) * 1.5)
    );
  };
  return form(
    trunkSheet(
      body,
      (x, y) => ease * (smooth(shoulderY - 0.3, shoulderY + 0.6, y) + 0.45 * fold(x, y)),
    ),
    { colour: colours.skin, texture: painted, soft: 0.35, fuzz: 0.35 },
  );
}

type SleeveShape = { long?: number; wide?: number; bell?: number };

export function sleeves(
  fit: Fitting,
  fabric: Fabric,
  { long = 1, wide = 1.35, bell = 0 }: SleeveShape = {},
): Part[] {
  const { body, random } = fit;
  const material = piece(fit, "sleeves", fabric, [1.7 * wide, 3.9 * long]);
  const size = curve([0, 0.12], [0.1, 0.2], [0.22, 0.25], [0.5, 0.235], [1, 0.19]);
  return body.arms.map((limb) => {
    const shift = random.between(0, 6);
    const thick = body.build.arms * wide;
    const path = armLine(limb, long);
    const folds = (at: number, around: number) =>
      1 +
      0.045 * Math.sin(at * 26 + around * 2 + shift) * smooth(0.3, 0.5, at) * long +
      0.035 * Math.sin(at * 11 - around * 3 + shift) +
      0.05 * bell * Math.sin(around * 6 + at * 4);
    const open = (at: number) => 1 + (0.1 + bell * 1.6) * smooth(0.42, 1, at);
    const sleeve = tube(
      path,
      (at, around) => size(at * long) * thick * folds(at, around) * open(at),
      { rows: 32, sides: 18 },
    );
    return bell > 0
      ? { sheet: hung(sleeve, path, bell), material, open: true }
      : form(sleeve, material);
  });
}

/** Lets the cloth of a wide sleeve sink below the arm. */
function hung(sleeve: Sheet, path: readonly Vec[], bell: number): Sheet {
  const { points, rows, columns } = sleeve;
  for (let row = 0; row < rows; row++) {
    const at = row / (rows - 1);
    const middle = path[Math.min(path.length - 1, Math.round(at * (path.length - 1)))]!;
    for (let column = 0; column < columns; column++) {
      const y = (row * columns + column) * 3 + 1;
      const below = points[y]! - middle[1];
      if (below > 0) points[y] = points[y]! + below * bell * 1.5 * smooth(0.4, 1, at);
    }
  }
  return sleeve;
}

/** Arms and hands, and the legs as far as they show. */
export function bare(
  { body, colours, shows }: Fitting,
  legs: "none" | "knees" | "whole" = "none",
): Part[] {
  if (shows === "dummy") return [];
  const skin: Material = { colour: colours.skin, soft: 0.8, gloss: 0.1 };
  const { arms: wide, legs: thick, arm: length } = body.build;
  const arms = body.arms.map((limb) => form(arm(limb, wide), skin));
  if (shows === "bust") return arms;
  const size = Math.sqrt(length / 4.1);
  return [
    ...arms,
    ...body.arms.flatMap((limb, side) =>
      hand(limb, size, skin, side ? 1 : -1, body.grips && side === 1),
    ),
    ...(legs === "none" ? [] : body.legs).map((limb) =>
      form(leg(limb, thick, legs === "whole"), skin),
    ),
  ];
}

export const shoes = ({ body, shows }: Fitting, material: Material, heel = 0): Part[] =>
  (shows === "whole" ? body.legs : []).map((limb, side) =>
    form(shoe(limb, side ? 1 : -1, heel), material),
  );

export function trousers(fit: Fitting, fabric: Fabric, { wide = 1.15, long = 1 } = {}): Part[] {
  if (fit.shows === "bust") return [];
  const { body, random } = fit;
  const material = piece(fit, "trousers", fabric, [2.8, 6]);
  const size = curve([0, 0.56], [0.25, 0.47], [0.5, 0.36], [0.75, 0.3], [1, 0.27]);
  return body.legs.map(([hip, knee, ankle]) => {
    const shift = random.between(0, 6);
    const low = between(knee, add(ankle, [0, 0.12, 0]), Math.max(0.05, long * 2 - 1));
    const folds = (at: number, around: number) =>
      1 +
      0.045 * Math.sin(at * 22 + around * 2 + shift) * smooth(0.25, 0.5, at) +
      0.03 * Math.sin(at * 9 - around * 2);
    return form(
      tube(
        [add(hip, [0, 0.05, 0]), between(hip, knee, 0.5), knee, between(knee, low, 0.5), low],
        (at, around) =>
          size(at) *
          body.build.legs ** 0.6 *
          (1 + (wide - 1) * smooth(0, 0.5, at)) *
          folds(at, around),
        { rows: 32, sides: 18 },
      ),
      material,
    );
  });
}

type SkirtShape = {
  /** Begins this far above the waist. */
  from?: number;
  /** 0 at the hips to 1 at the floor. */
  to?: number;
  flare?: number;
  folds?: number;
  train?: number;
  hem?: Colour;
  gloss?: number;
};

/** Hangs from the waist around both legs. */
export function skirt(
  fit: Fitting,
  fabric: Fabric,
  { from = 0, to = 0.6, flare = 0.5, folds = 12, train = 0, hem, gloss = 0 }: SkirtShape = {},
): Part[] {
  if (fit.shows === "bust") return [];
  const { body, random } = fit;
  const { build, legs } = body;
  const top = build.waistY - from,
    bottom = build.hipY + (build.soleY - build.hipY) * to;
  const shift = random.between(0, 6);
  /** Whoever sits has it over their knees. */
  const sits = smooth(0.9, 2, legs[0][0][1] - build.hipY);
  const onLeg = ([hip, knee, ankle]: (typeof legs)[0], at: number) =>
    at < 0.5 ? between(hip, knee, at * 2) : between(knee, ankle, at * 2 - 1);
  const hang = (u: number, v: number): Vec => {
    const around = (u * 2 - 1) * Math.PI;
    const upper = body.trunk(
      body.skin(around, Math.min(build.hipY - 0.1, top + (build.hipY - top) * v * 1.6), 0.09),
    );
    const at = smooth(0.12, 1, v) * to;
    const left = onLeg(legs[0], at),
      right = onLeg(legs[1], at),
      middle = between(left, right, 0.5);
    const lap = sits * (1 - smooth(0.42, 0.6, at));
    const half = Math.abs(right[0] - left[0]) / 2 + 0.62 + flare * 1.4 * v * (1 - 0.75 * sits);
    const deep =
      Math.abs(right[2] - left[2]) / 2 +
      0.68 +
      flare * 1.25 * v * (1 - 0.9 * sits) +
      train * v * v * (Math.cos(around) < 0 ? 1.5 : 0.2);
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

/** A raised band along a line on the front: a collar, a lapel, a strap. */
export const trim = (
  { body }: Fitting,
  line: readonly Dot[],
  wide: number,
  material: Material,
  out = 0.08,
): Part => form(band(body, line, wide, out), material);

export const pair = (
  fit: Fitting,
  line: readonly Dot[],
  wide: number,
  material: Material,
  out = 0.08,
): Part[] =>
  [line, line.map(([x, y]): Dot => [-x, y])].map((side) => trim(fit, side, wide, material, out));

export function belt(
  { body }: Fitting,
  material: Material,
  y: number,
  tall: number,
  out = 0.1,
): Part {
  return form(
    sheet(6, 40, (u, v) =>
      body.trunk(
        body.skin(
          (u * 2 - 1) * Math.PI,
          y + (v - 0.5) * tall,
          out + 0.03 * Math.sin(v * Math.PI) ** 0.5,
        ),
      ),
    ),
    material,
  );
}

export const buttons = (
  { body }: Fitting,
  places: readonly Dot[],
  size: number,
  material: Material,
  out = 0.14,
): Part[] =>
  places.map(([x, y]) =>
    form(ball(body.trunk(body.front(x, y, out)), [size, size, size * 0.5], 0, 8), material),
  );

export function sash({ body }: Fitting, material: Material): Part {
  const top = body.trunk(body.front(0.12, body.build.waistY - 0.5, 0.16));
  return form(
    tube(
      [top, add(top, [0.02, 1.2, 0.25]), add(top, [0.08, 2.6, 0.35]), add(top, [0.02, 4, 0.5])],
      (at) => 0.13 + 0.06 * at,
      { flat: 0.25, rows: 16, sides: 8 },
    ),
    material,
  );
}

export function necklace({ body }: Fitting, material: Material, low = 0.42, big = 1): Part[] {
  return Array.from({ length: 17 }, (_, index) => {
    const side = index / 8 - 1,
      size = (0.045 + 0.03 * (1 - Math.abs(side))) * big;
    return form(
      ball(
        body.trunk(
          body.front(side * 0.52, body.build.shoulderY - 0.32 + low * (1 - side * side), 0.04),
        ),
        [size, size, size],
        0,
        7,
      ),
      material,
    );
  });
}

/** A long scarf of silk that lies over the arms and floats. */
export function scarf({ body }: Fitting, material: Material): Part {
  const [left, right] = body.arms;
  const middle = between(left[0], right[0], 0.5);
  const path = [
    add(left[2], [-1.5, 1.9, 0.4]),
    add(left[2], [-0.75, 1.1, 0.5]),
    add(left[1], [-0.32, 0.3, 0.25]),
    add(left[1], [-0.3, -0.55, -0.5]),
    add(middle, [-0.7, 0.5, -1.1]),
    add(middle, [0.7, 0.5, -1.1]),
    add(right[1], [0.3, -0.55, -0.5]),
    add(right[1], [0.32, 0.3, 0.25]),
    add(right[2], [0.75, 1.1, 0.5]),
    add(right[2], [1.5, 1.9, 0.4]),
  ];
  return {
    open: true,
    sheet: tube(path, (at, around) => 0.16 + 0.05 * Math.sin(at * 30 + around), {
      flat: 0.12,
      rows: 70,
      sides: 10,
    }),
    material,
  };
}

export const lighter = (colour: Colour, part = 0.4) => mix(colour, white, part);
