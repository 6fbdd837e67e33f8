import type { Canvas } from "@napi-rs/canvas";
import { between } from "../photos/joints";
import { alphaOf, maskOf } from "../photos/mask";
import { largeParts } from "../photos/parts";
import { tonesOf } from "../photos/tones";
import { middleOf } from "../renderer/curves";
import { copyOf, type Dot } from "../renderer/paint";
import type { Look } from "./tailor";

/** Between a sleeve and the trunk one sees what a garment lies on, which is easily cut out with it. */
export function withoutGaps(thing: Canvas, photo: Canvas, { sleeves, places }: Look): Canvas {
  if (sleeves < 0.5) return thing;
  const { width } = thing;
  const cover = alphaOf(thing.getContext("2d"));
  const tones = tonesOf(photo, 3);
  const dots = [...cover.keys()];
  const { armpit, sleeve, hem } = places;
  const isBetween = ([0, 1] as const).map((side) => {
    const other = side === 0 ? 1 : 0;
    const [pit, corner] = [armpit, hem].map((pair) => between(pair[side], pair[other], 0.12));
    return insideOf(pit!, sleeve[side], corner!);
  });
  const beside = dots.filter((dot) =>
    isBetween.some((isInside) => isInside([dot % width, Math.floor(dot / width)])),
  );
  const bare = dots.filter((dot) => cover[dot]! < 20);
  const ground = [0, 1, 2].map((part) => middleOf(bare.map((dot) => tones[3 * dot + part]!)));
  /** It may lie in the shade of a sleeve. */
  const isGround = (dot: number) => {
    const [light, red, blue] = [0, 1, 2].map((part) => tones[3 * dot + part]! - ground[part]!);
    return Math.abs(red!) + Math.abs(blue!) < 12 && light! > -0.4 * ground[0]! && light! < 70;
  };
  const worn = dots.filter((dot) => cover[dot]! > 200);
  // Nobody can tell white cloth from a white sheet.
  if (worn.filter(isGround).length > 0.25 * worn.length) return thing;
  const gaps = new Uint8Array(cover.length);
  for (const dot of beside) if (cover[dot]! > 20 && isGround(dot)) gaps[dot] = 255;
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
