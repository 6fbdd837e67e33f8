import type { Canvas } from "@napi-rs/canvas";
import type { Dot, Pen } from "../renderer/paint";

export interface Laying {
  size?: number;
  tall?: number;
  by?: Dot;
  turn?: number;
  alpha?: number;
  isMirrored?: boolean;
  /** How it mixes with what is there. */
  as?: Pen["globalCompositeOperation"];
  filter?: string;
}

/** Draws a picture larger or smaller, moved and turned, around a place of it. */
export function lay(
  pen: Pen,
  picture: Canvas,
  [x, y]: Dot,
  { size = 1, tall = size, by = [0, 0], turn = 0, alpha = 1, isMirrored, ...look }: Laying,
) {
  if (alpha <= 0) return;
  pen.save();
  pen.globalAlpha = Math.min(1, alpha);
  pen.globalCompositeOperation = look.as ?? pen.globalCompositeOperation;
  pen.filter = look.filter ?? pen.filter;
  pen.translate(x + by[0], y + by[1]);
  pen.rotate(turn);
  pen.scale(isMirrored ? -size : size, tall);
  pen.drawImage(picture, -x, -y);
  pen.restore();
}
