import type { Canvas } from "@napi-rs/canvas";
import { partsOf, pixelsOf } from "../renderer/pixels";

/** How much of each part has colours that the ground hasn't. */
export function strangeIn(
  small: Canvas,
  names: Int32Array,
  sizes: number[],
  isGround: (dot: number) => boolean,
): number[] {
  const { data } = pixelsOf(small);
  const tint = (dot: number) =>
    partsOf(data[dot]!).reduce((sum, part) => 10 * sum + Math.floor(part / 26), 0);
  const usual = new Uint32Array(1000);
  for (const dot of names.keys()) if (isGround(dot)) usual[tint(dot)]!++;
  const strange = sizes.map(() => 0);
  for (const [dot, name] of names.entries())
    if (usual[tint(dot)]! < 0.001 * names.length) strange[name]!++;
  return strange.map((count, name) => count / sizes[name]!);
}
