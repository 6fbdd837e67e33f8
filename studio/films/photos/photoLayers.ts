import type { Canvas } from "@napi-rs/canvas";
import { cutFigure } from "../../photos/figure";
import type { Layers } from "../../picture/picture";
import { blank, copyOf, fillWith, type Picture, ramp } from "../../renderer/paint";
import { headsOn, withHeads } from "./heads";

export type Painting = (width: number, height: number) => Layers;

/** Paints layers once, however many takes show them. */
export function once(paint: Painting): Painting {
  let painted: Layers | undefined;
  return (width, height) => {
    painted ??= paint(width, height);
    return painted;
  };
}

/** Whether too much of a photo would be lost, lying on its side in an upright film: a head, or most of a place. */
export function liesAcross(photo: Picture, film: { width: number; height: number }): boolean {
  const shape = film.width / film.height;
  const heads = headsOn(photo);
  if (heads) return heads.count > 1 && heads.right - heads.left > shape * photo.height;
  return photo.width / photo.height > 1.6 * shape;
}

/** How unlike the dots at the rim of a photo may be that lies on an even ground. */
const EVEN = 12;

/** The colours at the head and the foot of a photo whose rim is as good as one colour. */
function groundOf(photo: Picture): readonly [string, string] | undefined {
  const side = 24;
  const pen = blank(side, side);
  pen.drawImage(photo, 0, 0, side, side);
  const { data } = pen.getImageData(0, 0, side, side);
  const dotAt = (x: number, y: number) => data.subarray((y * side + x) * 4, (y * side + x) * 4 + 3);
  const rim = Array.from({ length: side }, (_, at) => [
    dotAt(at, 0),
    dotAt(at, side - 1),
    dotAt(0, at),
    dotAt(side - 1, at),
  ]).flat();
  const isEven = [0, 1, 2].every((part) => {
    const values = rim.map((dot) => dot[part]!);
    return Math.max(...values) - Math.min(...values) < EVEN;
  });
  return isEven ? [`rgb(${dotAt(1, 0)})`, `rgb(${dotAt(1, side - 1)})`] : undefined;
}

/** All of such a photo, on its own ground or over its blurred copy. */
function across(photo: Picture, width: number, height: number): Canvas {
  const pen = blank(width, height);
  const ground = groundOf(photo);
  if (ground) {
    const [head, foot] = ground;
    pen.fillStyle = ramp(pen, [0, height * 0.3], [0, height * 0.7], [0, head], [1, foot]);
    pen.fillRect(0, 0, width, height);
  } else {
    pen.filter = `blur(${width / 24}px) brightness(0.7)`;
    fillWith(pen, photo, [width, height]);
    pen.filter = "none";
  }
  const wide = width * (ground ? 0.84 : 0.92),
    high = (wide * photo.height) / photo.width;
  pen.drawImage(photo, (width - wide) / 2, (height - high) * 0.44, wide, high);
  return pen.canvas;
}

/** What is behind a figure, guessed from what surrounds it. */
export function behind(photo: Canvas, figure: Canvas): Canvas {
  const { width, height } = photo;
  const canvas = copyOf(photo),
    pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${width / 90}px)`;
  for (let times = 0; times < 4; times++) pen.drawImage(figure, 0, 0);
  pen.filter = "none";
  // Smaller and smaller copies reach further into the hole.
  pen.globalCompositeOperation = "destination-over";
  for (let size = 2; size <= 128; size *= 2)
    pen.drawImage(copyOf(canvas, Math.ceil(Math.max(width, height) / size)), 0, 0, width, height);
  return canvas;
}

/** A photo as it fills a film: from near if faces have to be `near` so large, and all of it if it lies across. */
export const framed = (photo: Picture, film: { width: number; height: number }, near = 0) =>
  liesAcross(photo, film) ? across(photo, film.width, film.height) : withHeads(photo, film, near);

/** A photo as layers that a camera can move apart. */
export function photoLayers(photo: Picture, width: number, height: number): Layers {
  const whole = framed(photo, { width, height });
  if (liesAcross(photo, { width, height })) return { back: whole };
  const figure = cutFigure(whole);
  const isAlone = figure && figure.right - figure.left < width * 0.9;
  if (!isAlone) return { back: whole };
  return { back: behind(whole, figure.picture), subject: figure.picture };
}
