import type { Canvas } from "@napi-rs/canvas";
import { differ, pixelsOf } from "../renderer/pixels";

/** What can't be reached from the edges of a picture without a strong change of colour: 255, and 0 elsewhere. */
export function asideOf(picture: Canvas): Uint8Array {
  const { width, height, data } = pixelsOf(picture);
  const left = new Uint8Array(data.length).fill(255);
  const reached: number[] = [];
  const take = (dot: number) => {
    if (left[dot] === 0) return;
    left[dot] = 0;
    reached.push(dot);
  };
  for (let x = 0; x < width; x++) take(x);
  for (let y = 0; y < height * 0.7; y++) {
    take(y * width);
    take(y * width + width - 1);
  }
  const go = (from: number, to: number) => {
    if (differ(data[from]!, data[to]!) < 17) take(to);
  };
  for (let dot = reached.pop(); dot !== undefined; dot = reached.pop()) {
    const x = dot % width;
    if (x > 0) go(dot, dot - 1);
    if (x < width - 1) go(dot, dot + 1);
    if (dot >= width) go(dot, dot - width);
    if (dot < width * (height - 1)) go(dot, dot + width);
  }
  return left;
}
