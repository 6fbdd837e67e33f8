import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import { bend, CELL, pixelsOf, withEdge } from "../renderer/pixels";
import { plus } from "./rig";

/** Draws a picture bent: each of `moves` tells how far what is at a place goes. */
export function warp(canvas: Canvas, ...moves: ((x: number, y: number) => Dot)[]) {
  if (moves.length === 0) return;
  const source = pixelsOf(canvas);
  const { width, height } = source;
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  const across = new Int32Array(columns * rows),
    down = new Int32Array(columns * rows);
  for (let node = 0; node < across.length; node++) {
    const x = (node % columns) * CELL,
      y = Math.floor(node / columns) * CELL;
    const [right, low] = moves.map((move) => move(x, y)).reduce((one, other) => plus(one, other));
    // What would come from beyond an edge comes from the edge.
    across[node] = Math.min(x, Math.max(x - width + 2, right)) * 65536;
    down[node] = Math.min(y, Math.max(y - height + 2, low)) * 65536;
  }
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  bend(withEdge(source), new Uint32Array(image.data.buffer), across, down);
  pen.putImageData(image, 0, 0);
}

/** What is around a place comes nearer, as through a round lens. */
export const lens =
  ([x, y]: Dot, reach: number, strength: number) =>
  (atX: number, atY: number): Dot => {
    const far = [atX - x, atY - y] as const;
    const away = Math.hypot(...far) / reach;
    const moves = away < 1 ? strength * (1 - away * away) ** 2 : 0;
    return [far[0] * moves, far[1] * moves];
  };
