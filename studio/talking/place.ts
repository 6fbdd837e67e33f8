import { direction } from "../photos/joints";
import { type Face, sizeOf } from "../photos/sight";
import type { Dot, Frame } from "../renderer/paint";
import { dotAt, type Pixels } from "../renderer/pixels";

/** Where a face is on a picture. Its own measure begins at the mouth, and 1 leads up to the eyes. */
export type Place = ReturnType<typeof placeOf>;

export function placeOf(face: Face) {
  const { eyes, mouth } = face;
  const [sin, cos] = direction(mouth, eyes);
  return { x: mouth[0], y: mouth[1], unit: sizeOf(face), cos: -cos, sin };
}

/** Where on a face a dot of the picture is. */
export function onFace({ x, y, unit, cos, sin }: Place, [atX, atY]: Dot): Dot {
  const across = (atX - x) / unit,
    down = (atY - y) / unit;
  return [across * cos + down * sin, down * cos - across * sin];
}

/** Where on the picture a place of a face is: the way back. */
export const onPhoto = ({ x, y, unit, cos, sin }: Place, [a, b]: Dot): Dot => [
  x + (a * cos - b * sin) * unit,
  y + (a * sin + b * cos) * unit,
];

/** What is seen at a place of a face: so far to the side, and so far down. */
export const seenAt = (pixels: Pixels, { x, y, unit, cos, sin }: Place, a: number, b: number) =>
  dotAt(pixels, x + (a * cos - b * sin) * unit, y + (a * sin + b * cos) * unit);

/** Paints a part of a face anew, dot by dot. */
export function repaint(
  { width, height, data }: Pixels,
  place: Place,
  { left, right, top, foot }: Frame,
  paint: (a: number, b: number, old: number) => number,
) {
  const [middleX, middleY] = onPhoto(place, [(left + right) / 2, (top + foot) / 2]);
  const reach = (Math.hypot(right - left, foot - top) / 2) * place.unit;
  const first = Math.max(0, Math.ceil(middleX - reach)),
    last = Math.min(width - 1, middleX + reach),
    end = Math.min(height - 1, middleY + reach);
  for (let row = Math.max(0, Math.ceil(middleY - reach)); row <= end; row++) {
    for (let column = first; column <= last; column++) {
      const [a, b] = onFace(place, [column, row]);
      if (a < left || a > right || b < top || b > foot) continue;
      const at = row * width + column;
      data[at] = paint(a, b, data[at]!);
    }
  }
}
