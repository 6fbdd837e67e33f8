import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { cutFigure } from "../../photos/sight";
import type { Layers } from "../../picture/picture";
import { fillWith, type Picture } from "../../renderer/paint";

/** All of a frame filled with a photo, whose middle is seen. */
function cover(photo: Picture, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  fillWith(pen, photo, [width, height], { above: 0.4 });
  return canvas;
}

/** Whether most of a photo would be lost, because it lies on its side in an upright film. */
export const liesAcross = (photo: Picture, { width, height }: { width: number; height: number }) =>
  photo.width / photo.height > (1.6 * width) / height;

/** All of such a photo, over its own blurred copy. */
function across(photo: Picture, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.filter = `blur(${width / 24}px) brightness(0.7)`;
  pen.drawImage(cover(photo, width, height), 0, 0);
  pen.filter = "none";
  pen.imageSmoothingQuality = "high";
  const wide = width * 0.92,
    high = (wide * photo.height) / photo.width;
  pen.drawImage(photo, (width - wide) / 2, (height - high) * 0.44, wide, high);
  return canvas;
}

/** What is behind a figure, guessed from what surrounds it. */
function behind(photo: Canvas, figure: Canvas): Canvas {
  const { width, height } = photo;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.drawImage(photo, 0, 0);
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${width / 90}px)`;
  for (let times = 0; times < 4; times++) pen.drawImage(figure, 0, 0);
  pen.filter = "none";
  // Smaller and smaller copies reach further into the hole.
  pen.globalCompositeOperation = "destination-over";
  let part: Canvas = canvas;
  for (let size = 2; size <= 128; size *= 2) {
    const small = createCanvas(Math.ceil(width / size), Math.ceil(height / size));
    small.getContext("2d").drawImage(part, 0, 0, small.width, small.height);
    part = small;
    pen.drawImage(small, 0, 0, width, height);
  }
  return canvas;
}

/** A photo as layers that a camera can move apart. */
export function photoLayers(photo: Picture, width: number, height: number): Layers {
  if (liesAcross(photo, { width, height })) return { back: across(photo, width, height) };
  const whole = cover(photo, width, height);
  const figure = cutFigure(whole);
  const isAlone = figure && figure.right - figure.left < width * 0.9;
  if (!isAlone) return { back: whole };
  return { back: behind(whole, figure.picture), subject: figure.picture };
}
