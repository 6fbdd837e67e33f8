import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { flood } from "../photos/flood";
import { maskOf } from "../photos/mask";
import { blank, copyOf } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { costsOn } from "./away";

/** Behind a torn corner lies even ground, at most so large a part of the photo; margins reach several corners. */
const even = 24,
  most = 0.06,
  least = 0.002;
/** It ends at an edge as clear as this, where a bright window fades. */
const clear = 110;

/** A photo whose torn corners show again what is beside them. */
export function withCorners(photo: Canvas): Canvas {
  const small = copyOf(photo, 500);
  const { data, width, height } = pixelsOf(small);
  const corners = [0, width - 1, width * (height - 1), width * height - 1];
  const missing = corners
    .map((corner) => flood(small, [corner], (dot) => differ(data[dot]!, data[corner]!) < even))
    .filter((cover) => {
      const size = cover.filter(Boolean).length / cover.length;
      const rim = [...cover.keys()].filter(
        (dot) => cover[dot] && (cover[dot + 1] === 0 || cover[dot - 1] === 0) && dot % width > 4,
      );
      const isSharp = (dot: number) =>
        [-4, 4].some((step) => differ(data[dot]!, data[dot + step] ?? 0) > clear);
      return (
        size > least &&
        size < most &&
        corners.filter((corner) => cover[corner]).length === 1 &&
        rim.filter(isSharp).length > 0.85 * rim.length
      );
    });
  if (missing.length === 0) return photo;
  const gaps = blank(photo.width, photo.height);
  // Its edge is of torn paper.
  gaps.filter = `blur(${photo.width / 250}px)`;
  for (const cover of missing)
    for (let layer = 0; layer < 8; layer++)
      gaps.drawImage(maskOf(cover, width), 0, 0, photo.width, photo.height);
  return fill(photo, gaps.canvas, costsOn(photo, []));
}
