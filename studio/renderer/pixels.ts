import type { Colour } from "./colour";
import { copyOf, type Picture } from "./paint";

/** A picture as plain numbers, one for each dot. */
export interface Pixels {
  width: number;
  height: number;
  data: Uint32Array;
}

export function pixelsOf(picture: Picture): Pixels {
  const { width, height } = picture;
  const canvas = "getContext" in picture ? picture : copyOf(picture);
  const { data } = canvas.getContext("2d").getImageData(0, 0, width, height);
  return { width, height, data: new Uint32Array(data.buffer) };
}

/** Red, green and blue of a dot, up to 255. */
export const partsOf = (dot: number): Colour => [dot & 255, (dot >>> 8) & 255, (dot >>> 16) & 255];

export const dotOf = ([red, green, blue]: Colour) =>
  (255 << 24) | (blue << 16) | (green << 8) | red;

/** About how light a colour is, on the scale of its own parts: bytes or light. */
export const lightOf = ([red, green, blue]: Colour) => 0.3 * red + 0.6 * green + 0.1 * blue;

/** The same of a dot, up to 255. */
export const luma = (dot: number) =>
  0.3 * (dot & 255) + 0.6 * ((dot >>> 8) & 255) + 0.1 * ((dot >>> 16) & 255);

/** How far the colours of two dots are apart, up to 765. */
export const differ = (one: number, other: number) =>
  Math.abs((one & 255) - (other & 255)) +
  Math.abs(((one >>> 8) & 255) - ((other >>> 8) & 255)) +
  Math.abs(((one >>> 16) & 255) - ((other >>> 16) & 255));

/** Between two dots; `part` goes up to 256. Two of the four colours of a dot are worked out at once. */
export function blend(one: number, other: number, part: number): number {
  const rest = 256 - part;
  const low =
    ((Math.imul(one & 0xff00ff, rest) + Math.imul(other & 0xff00ff, part)) >>> 8) & 0xff00ff;
  const high =
    (Math.imul((one >>> 8) & 0xff00ff, rest) + Math.imul((other >>> 8) & 0xff00ff, part)) &
    0xff00ff00;
  return low | high;
}

/** What a picture shows between its dots. */
export function dotAt({ width, height, data }: Pixels, x: number, y: number): number {
  const column = Math.min(width - 1.01, Math.max(0, x)),
    row = Math.min(height - 1.01, Math.max(0, y));
  const left = column | 0,
    top = row | 0;
  const across = ((column - left) * 256) | 0,
    down = ((row - top) * 256) | 0;
  const at = top * width + left;
  return blend(
    blend(data[at]!, data[at + 1]!, across),
    blend(data[at + width]!, data[at + width + 1]!, across),
    down,
  );
}

/** The side of the squares in which a picture is bent. */
export const CELL = 8;

/** A copy with the row more that bending looks at. */
export function withEdge({ width, height, data }: Pixels): Pixels {
  const dots = new Uint32Array(width * (height + 1) + 1);
  dots.set(data);
  return { width, height, data: dots };
}

/**
 * Draws a picture bent: `across` and `down` tell for the corners of all squares, row by row, how far each has
 * moved, in 65536ths of a dot. The picture has its edge: `withEdge`.
 */
export function bend(
  { width, height, data }: Pixels,
  target: Uint32Array,
  across: Int32Array,
  down: Int32Array,
) {
  const columns = Math.ceil(width / CELL) + 1;
  for (let top = 0, first = 0; top < height; top += CELL, first += columns) {
    const end = Math.min(height, top + CELL);
    for (let left = 0, node = first; left < width; left += CELL, node++) {
      const below = node + columns,
        wide = Math.min(CELL, width - left);
      for (let row = top; row < end; row++) {
        const low = (row - top) / CELL;
        const startX = across[node]! + (across[below]! - across[node]!) * low,
          startY = down[node]! + (down[below]! - down[node]!) * low,
          endX = across[node + 1]! + (across[below + 1]! - across[node + 1]!) * low,
          endY = down[node + 1]! + (down[below + 1]! - down[node + 1]!) * low;
        const stepX = (65536 - (endX - startX) / CELL) | 0,
          stepY = ((startY - endY) / CELL) | 0;
        let x = (left * 65536 - startX) | 0,
          y = (row * 65536 - startY) | 0,
          to = row * width + left;
        for (const last = to + wide; to < last; to++, x += stepX, y += stepY) {
          const from = (y >> 16) * width + (x >> 16),
            part = (x >> 8) & 255;
          const upper = blend(data[from]!, data[from + 1]!, part),
            lower = blend(data[from + width]!, data[from + width + 1]!, part);
          target[to] = blend(upper, lower, (y >> 8) & 255);
        }
      }
    }
  }
}
