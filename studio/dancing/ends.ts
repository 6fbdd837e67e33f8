import type { Canvas } from "@napi-rs/canvas";
import { blank, type Dot, type Frame, fall, oval, sweep } from "../renderer/paint";
import type { Head } from "./head";

/** Covers the edges at which a figure is cut off. A head becomes round there, unless it has ears above. */
export function edgesOf({ left, right, top, foot }: Frame, cut: Canvas, head?: Head): Canvas {
  const { width, height } = cut;
  const pen = blank(width, height);
  const soft = 0.07 * width;
  const isCut = {
    left: left < 0.02 * width,
    right: right > 0.98 * width,
    top: top < 0.01 * height,
  };
  if (isCut.top && head && (head.marks || isCut.left || isCut.right)) {
    const [x, y] = head.at(0, -1.1);
    const [from, to] = rowOf(cut, x, y);
    pen.fillRect(0, 0, width, y);
    pen.globalCompositeOperation = "destination-out";
    pen.filter = `blur(${0.04 * head.unit}px)`;
    oval(pen, (from + to) / 2, y, (to - from) / 2, y - 0.04 * head.unit);
    pen.filter = "none";
    pen.globalCompositeOperation = "source-over";
  } else if (isCut.top) {
    pen.fillStyle = fall(pen, 0, soft, "#000", "#0000");
    pen.fillRect(0, 0, width, soft);
  }
  pen.fillStyle = sweep(pen, 0, soft, "#000", "#0000");
  if (isCut.left) pen.fillRect(0, 0, soft, height);
  pen.fillStyle = sweep(pen, width - soft, width, "#0000", "#000");
  if (isCut.right) pen.fillRect(width - soft, 0, soft, height);
  if (foot > 0.98 * height) {
    // Below, a figure ends as busts do.
    const half = (right - left) / 2,
      low = height - 0.7 * half;
    pen.filter = `blur(${0.2 * soft}px)`;
    pen.beginPath();
    pen.rect(-width, low, 3 * width, height);
    pen.ellipse(left + half, low, 0.96 * half, 0.7 * half - 0.4 * soft, 0, 0, Math.PI);
    pen.fillStyle = "#000";
    pen.fill("evenodd");
    pen.filter = "none";
  }
  return pen.canvas;
}

/** From where to where something is seen to both sides of a place. */
function rowOf(picture: Canvas, x: number, y: number): Dot {
  const { width } = picture;
  const { data } = picture.getContext("2d").getImageData(0, Math.round(y), width, 1);
  const isSeen = (at: number) => at > 0 && at < width && data[4 * at + 3]! > 100;
  let [from, to] = [Math.round(x), Math.round(x)];
  while (isSeen(from)) from--;
  while (isSeen(to)) to++;
  return [from, to];
}
