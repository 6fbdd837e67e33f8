import type { Canvas } from "@napi-rs/canvas";
import { between, distance } from "../photos/joints";
import { alphaOf, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { tonesOf } from "../photos/tones";
import { range } from "../renderer/curves";
import { copyOf, type Dot } from "../renderer/paint";
import type { Look } from "./tailor";

/** Between a long sleeve and the trunk one sees what a garment lies on, which is easily cut out with it. */
export function withoutGaps(thing: Canvas, photo: Canvas, { sleeves, places }: Look): Canvas {
  const tall = distance(places.neck[0], places.hem[0]);
  if (sleeves < 0.5 || distance(places.armpit[0], places.sleeve[0]) < 0.4 * tall) return thing;
  const { width } = thing;
  const cover = alphaOf(thing.getContext("2d"));
  const tones = tonesOf(photo, 3);
  const { armpit, sleeve, hem } = places;
  const isBetween = ([0, 1] as const).map((side) => {
    const other = side === 0 ? 1 : 0;
    const [pit, corner] = [armpit, hem].map((pair) => between(pair[side], pair[other], 0.12));
    // A sleeve is bowed, and its inner edge easily taken for its middle.
    return insideOf(pit!, between(sleeve[side], armpit[other], -0.12), corner!);
  });
  const isBeside = (dot: number) =>
    isBetween.some((isInside) => isInside([dot % width, Math.floor(dot / width)]));
  const dots = [...cover.keys()];
  const many = (from: readonly number[]) =>
    range(150).map((step) => from[Math.floor((step * from.length) / 150)]!);
  const ground = many(dots.filter((dot) => cover[dot]! < 20)),
    cloth = many(dots.filter((dot) => cover[dot]! > 200 && !isBeside(dot)));
  const weights = [0.25, 1, 1];
  const toNearest = (dot: number, others: readonly number[]) =>
    others.reduce((least, other) => {
      const apart = weights.map(
        (weight, part) => weight * (tones[3 * dot + part]! - tones[3 * other + part]!),
      );
      return Math.min(least, Math.hypot(...apart));
    }, 99);
  const gaps = cover.map((value, dot) =>
    value > 20 && isBeside(dot) && toNearest(dot, ground) < 0.6 * toNearest(dot, cloth) ? 255 : 0,
  );
  const canvas = copyOf(thing);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${0.003 * width}px)`;
  const mask = maskOf(largeParts(gaps, width, 0.3, 0), width);
  for (let layer = 0; layer < 4; layer++) pen.drawImage(mask, 0, 0);
  return canvas;
}

/** Tells which dots lie in a triangle. */
function insideOf(...corners: readonly Dot[]) {
  return ([x, y]: Dot) => {
    const ways = corners.map(([fromX, fromY], at) => {
      const [toX, toY] = corners[(at + 1) % corners.length]!;
      return (toX - fromX) * (y - fromY) - (toY - fromY) * (x - fromX) > 0;
    });
    return ways.every((way) => way === ways[0]);
  };
}
