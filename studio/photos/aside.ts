import type { Canvas } from "@napi-rs/canvas";
import { differ, pixelsOf } from "../renderer/pixels";
import { flood } from "./flood";

/** What can't be reached from the edges of a picture without a strong change of colour: 255, and 0 elsewhere. */
export function asideOf(picture: Canvas): Uint8Array {
  const pixels = pixelsOf(picture);
  const { width, height, data } = pixels;
  const edge = Array.from({ length: width }, (_, x) => x);
  for (let y = 0; y < height * 0.7; y++) edge.push(y * width, y * width + width - 1);
  // Soft edges lead into what has other colours than the ground.
  const shades = new Set(edge.flatMap((dot) => shadesOf(data[dot]!)));
  const isGround = (to: number, from: number) =>
    differ(data[to]!, data[from]!) < 17 && shades.has(data[to]! & ROUGH);
  return flood(pixels, edge, isGround).map((value) => 255 - value);
}

/** The upper bits of a colour. */
const ROUGH = 0xe0e0e0;

/** A rough colour, and those that are a little lighter or darker in any part. */
function shadesOf(dot: number): number[] {
  const steps = [-0x40, -0x20, 0, 0x20, 0x40];
  const near = (at: number) =>
    steps.map((step) => Math.min(0xe0, Math.max(0, ((dot >>> at) & 0xe0) + step)) << at);
  return near(0).flatMap((red) =>
    near(8).flatMap((green) => near(16).map((blue) => red | green | blue)),
  );
}
