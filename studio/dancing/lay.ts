import type { Canvas } from "@napi-rs/canvas";
import type { Dot, Pen } from "../renderer/paint";

interface Laying {
  size?: number;
  tall?: number;
  by?: Dot;
  turn?: number;
  alpha?: number;
  isMirrored?: boolean;
}

/** Draws a picture larger or smaller, moved and turned, around a place of it. */
export function lay(
  pen: Pen,
  picture: Canvas,
  [x, y]: Dot,
  { size = 1, tall = size, by = [0, 0], turn = 0, alpha = 1, isMirrored = false }: Laying,
) {
  if (alpha <= 0) return;
  pen.save();
  pen.globalAlpha = alpha;
  pen.translate(x + by[0], y + by[1]);
  pen.rotate(turn);
  pen.scale(isMirrored ? -size : size, tall);
  pen.drawImage(picture, -x, -y);
  pen.restore();
}
