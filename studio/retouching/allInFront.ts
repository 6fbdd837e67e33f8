import type { Canvas } from "@napi-rs/canvas";
import { foregroundOn } from "../photos/foreground";
import { canvasOf, putBehind, sharesOf } from "../photos/mask";
import { lift } from "../photos/matte";
import { meansOf } from "../photos/means";
import { partsWhere } from "../photos/parts";
import { copyOf, type Picture } from "../renderer/paint";

/** The longer sides of the copies on which things are found, and cut out. */
const rough = 600,
  fine = 1600;

/**
 * Adds what stands in front as clearly as the person who was cut out: the helmet before them, or a hip. What is seen
 * in a haze is a sofa or a neighbour, of whom the rest would lack.
 */
export function allInFront(photo: Picture, subject: Canvas): Canvas {
  const small = copyOf(photo, rough);
  const { width, height } = small;
  const front = foregroundOn(photo);
  const seen = sharesOf(subject, small),
    all = sharesOf(front, small);
  const { names, sizes } = partsWhere(all, width, (share, dot) => share > 0.05 && seen[dot]! < 0.3);
  const sums = sizes.map(() => 0);
  for (const [dot, name] of names.entries()) sums[name]! += all[dot]!;
  const least = 0.01 * seen.filter((share) => share > 0.5).length;
  const isClear = sizes.map((size, name) => size > least && sums[name]! > 0.85 * size);
  if (!isClear.includes(true)) return subject;
  const parts = new Float32Array(names.map((name) => (isClear[name] ? 1 : 0)));
  const near = meansOf(parts, width, height, 3).map((share) => (share > 0 ? 1 : 0));
  const copy = copyOf(photo, fine);
  const place = sharesOf(canvasOf(near, small), copy);
  const cover = sharesOf(front, copy).map((share, dot) => share * place[dot]!);
  const whole = copyOf(subject);
  putBehind(whole, lift(copy, cover));
  return whole;
}
