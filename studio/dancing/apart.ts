import type { Canvas } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import { blank, copyOf, type Pen } from "../renderer/paint";

/** Leaves of a picture what a smaller mask covers, or what it doesn't. */
export function cut(picture: Canvas, mask: Canvas, isKept: boolean): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = isKept ? "destination-in" : "destination-out";
  pen.drawImage(mask, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Covers what a figure does, and so much around it. */
export function widened(figure: Canvas, room: number): Pen {
  const pen = blank(figure.width, figure.height);
  for (const turn of range(32)) {
    const way = (turn * Math.PI) / 8,
      far = turn < 16 ? room : room / 2;
    pen.drawImage(figure, far * Math.cos(way), far * Math.sin(way));
  }
  return pen;
}
