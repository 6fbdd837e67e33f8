import { type Body, band } from "../figures/body";
import { type Colour, mix } from "../renderer/colour";
import { range, vecs } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { ball, form, furry, type Material, type Part, sheet, tube } from "../renderer/sculpt";
import { add, loop, type Vec } from "../renderer/space";
import { type Fitting, heightOn, WAIST } from "./fitting";

/** What is put on clothes, worn over them, and what it is made of. */
export const white: Colour = [0.82, 0.8, 0.78];
export const pearl: Material = { colour: white, gloss: 0.8 };

/** A place on the front of someone, lifted by `out`. */
const inFront = (body: Body, [x, y]: Dot, out: number): Vec =>
  body.trunk(body.front(x, heightOn(body, y), out));

/** A raised band along a line on the front: a collar, a lapel, a strap. */
export const trim = (
  { body }: Fitting,
  line: readonly Dot[],
  wide: number,
  material: Material,
  out = 0.08,
): Part => {
  const own = line.map(([x, y]): Dot => [x, heightOn(body, y)]);
  return form(band(body, own, wide, out), material);
};

/** The same on both sides. */
export const pair = (fit: Fitting, line: readonly Dot[], ...rest: [number, Material, number?]) =>
  [line, line.map(([x, y]): Dot => [-x, y])].map((side) => trim(fit, side, ...rest));

export function belt({ body }: Fitting, material: Material, y: number, tall: number, out = 0.1) {
  const middle = heightOn(body, y);
  const around = sheet(6, 40, (u, v) => {
    const swell = out + 0.03 * Math.sin(v * Math.PI) ** 0.5;
    return body.trunk(body.skin((u * 2 - 1) * Math.PI, middle + (v - 0.5) * tall, swell));
  });
  return form(around, material);
}

export const buttons = (
  { body }: Fitting,
  places: readonly Dot[],
  size: number,
  material: Material,
  out = 0.14,
): Part[] =>
  places.map((place) =>
    form(ball(inFront(body, place, out), [size, size, size * 0.5], 0, 8), material),
  );

export function sash({ body }: Fitting, material: Material): Part {
  const top = inFront(body, [0.12, WAIST - 0.5], 0.16);
  const path = vecs`0 0 0, 0.02 1.2 0.25, 0.08 2.6 0.35, 0.02 4 0.5`.map((way) => add(top, way));
  const cloth = tube(path, (at) => 0.13 + 0.06 * at, { flat: 0.25 });
  return form(cloth, material);
}

export const necklace = ({ body }: Fitting, material: Material, low = 0.42, big = 1): Part[] =>
  range(17).map((index) => {
    const side = index / 8 - 1,
      size = (0.045 + 0.03 * (1 - Math.abs(side))) * big;
    const at = inFront(body, [side * 0.52, low * (1 - side * side) - 0.32], 0.04);
    return form(ball(at, [size, size, size], 0, 7), material);
  });

/** A long scarf of silk that lies over the arms and floats. */
export function scarf({ body }: Fitting, material: Material): Part {
  const [left, right] = body.arms.map(([shoulder, elbow, wrist], index) => {
    const side = index ? 1 : -1;
    const way = (from: Vec, [x, y, z]: Vec) => add(from, [side * x, y, z]);
    return [
      way(wrist, [1.5, 1.9, 0.4]),
      way(wrist, [0.75, 1.1, 0.5]),
      way(elbow, [0.32, 0.3, 0.25]),
      way(elbow, [0.3, -0.55, -0.5]),
      way(shoulder, [-0.2, 0.5, -1]),
    ];
  });
  const path = [...left!, ...right!.reverse()];
  const wide = (at: number, around: number) => 0.16 + 0.05 * Math.sin(at * 30 + around);
  return { open: true, sheet: tube(path, wide, { flat: 0.12, rows: 70, sides: 10 }), material };
}

/** A roll of fur that lies around the neck. */
export function furCollar({ body }: Fitting, colour: Colour): Part {
  const line = loop((turn) => {
    const low = heightOn(body, 0.34 * Math.max(0, -Math.cos(turn)) ** 3 - 0.32);
    return body.trunk(body.skin(turn + Math.PI, low, 0.16));
  });
  const roll = tube(line, 0.26, { rows: 90, sides: 22, front: [0, -1, 0] });
  return form(furry(roll, 0.18, 11), { colour, fuzz: 0.9, soft: 0.4 });
}

export const lighter = (colour: Colour, part = 0.4) => mix(colour, white, part);
