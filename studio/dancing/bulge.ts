import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { bend, CELL, pixelsOf } from "../renderer/pixels";

/** Shows a picture through a lens that is round before a place: what is there comes near. */
export function bulge(canvas: Canvas, [x, y]: Dot, strength: number) {
  const { width, height, data } = pixelsOf(canvas);
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  const across = new Int32Array(columns * rows),
    down = new Int32Array(columns * rows);
  const reach = 0.62 * width;
  for (let node = 0; node < across.length; node++) {
    const far = [(node % columns) * CELL - x, Math.floor(node / columns) * CELL - y] as const;
    const away = Math.hypot(...far) / reach;
    if (away >= 1) continue;
    const moves = strength * (1 - away * away) ** 2 * 65536;
    across[node] = far[0] * moves;
    down[node] = far[1] * moves;
  }
  // Bending looks at one row more than there is.
  const source = new Uint32Array(width * (height + 1) + 1);
  source.set(data);
  const target = new Uint32Array(width * height);
  bend({ width, height, data: source }, target, across, down);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  image.data.set(new Uint8Array(target.buffer));
  pen.putImageData(image, 0, 0);
}
