import { type Canvas, createCanvas, type Image, Path2D, type SKRSContext2D } from "@napi-rs/canvas";
import { type Colour, css, lightOfByte } from "./colour";
import type { Texture } from "./sculpt";

export type Dot = readonly [number, number];

/** Something to look at: painted here, or read from a file. */
export type Picture = Canvas | Image;

/** A copy; what is larger than `longest` on one side is made smaller. The narrowest picture keeps a dot. */
export function copyOf(picture: Picture, longest = Number.POSITIVE_INFINITY): Canvas {
  const { width, height } = picture;
  const size = Math.min(1, longest / Math.max(width, height));
  const fitted = (side: number) => Math.max(1, Math.round(side * size));
  const canvas = createCanvas(fitted(width), fitted(height));
  const pen = canvas.getContext("2d");
  if (size < 1) pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  return canvas;
}

/** Covers a place of any shape with a picture. Of what is too high for it, `above` is cut off at the top. */
export function fillWith(
  pen: SKRSContext2D,
  picture: Picture,
  [width, height]: Dot,
  { zoom = 1, above = 0.5 } = {},
) {
  const size = zoom * Math.max(width / picture.width, height / picture.height);
  const wide = picture.width * size,
    high = picture.height * size;
  pen.drawImage(picture, (width - wide) / 2, (height - high) * above, wide, high);
}

/** The colour of a part of a picture, on average. */
export function meanOf(picture: Picture, x: number, y: number, wide: number, high: number): Colour {
  const pen = createCanvas(1, 1).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(picture, x, y, wide, high, 0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0] = pen.getImageData(0, 0, 1, 1).data;
  return [lightOfByte[red]!, lightOfByte[green]!, lightOfByte[blue]!];
}

/** Paints a texture in coordinates of its own: `from` is its top left corner, `span` its width and height. */
export function texture(
  size: number,
  [left, top]: Dot,
  [width, height]: Dot,
  draw: (pen: SKRSContext2D) => void,
): Texture {
  const rows = Math.round((size * height) / width);
  const pen = createCanvas(size, rows).getContext("2d");
  pen.scale(size / width, rows / height);
  pen.translate(-left, -top);
  pen.lineCap = "round";
  pen.lineJoin = "round";
  draw(pen);
  return { width: size, height: rows, data: pen.getImageData(0, 0, size, rows).data };
}

/** A smooth line through dots. */
export function flow(dots: readonly Dot[], closed = false): Path2D {
  const path = new Path2D();
  const count = dots.length;
  const dot = (index: number) =>
    dots[closed ? (index + count) % count : Math.min(count - 1, Math.max(0, index))]!;
  path.moveTo(...dot(0));
  for (let index = 0; index < (closed ? count : count - 1); index++) {
    const before = dot(index - 1),
      from = dot(index),
      to = dot(index + 1),
      after = dot(index + 2);
    path.bezierCurveTo(
      from[0] + (to[0] - before[0]) / 6,
      from[1] + (to[1] - before[1]) / 6,
      to[0] - (after[0] - from[0]) / 6,
      to[1] - (after[1] - from[1]) / 6,
      to[0],
      to[1],
    );
  }
  if (closed) path.closePath();
  return path;
}

/** A soft spot of colour that fades to nothing at its rim. */
export function spot(
  pen: SKRSContext2D,
  x: number,
  y: number,
  width: number,
  height: number,
  colour: Colour,
  alpha: number,
) {
  pen.save();
  pen.translate(x, y);
  pen.scale(width, height);
  const fade = pen.createRadialGradient(0, 0, 0, 0, 0, 1);
  fade.addColorStop(0, css(colour, alpha));
  fade.addColorStop(0.5, css(colour, alpha * 0.5));
  fade.addColorStop(1, css(colour, 0));
  pen.fillStyle = fade;
  pen.beginPath();
  pen.arc(0, 0, 1, 0, 7);
  pen.fill();
  pen.restore();
}

export function disc(pen: SKRSContext2D, x: number, y: number, radius: number) {
  pen.beginPath();
  pen.arc(x, y, radius, 0, 7);
  pen.fill();
}

export function oval(
  pen: SKRSContext2D,
  x: number,
  y: number,
  wide: number,
  tall: number,
  turn = 0,
) {
  pen.beginPath();
  pen.ellipse(x, y, wide, tall, turn, 0, 7);
  pen.fill();
}

export function ramp(
  pen: SKRSContext2D,
  from: Dot,
  to: Dot,
  ...stops: (readonly [number, string])[]
) {
  const gradient = pen.createLinearGradient(...from, ...to);
  for (const [at, colour] of stops) gradient.addColorStop(at, colour);
  return gradient;
}

/** Colours in rings around a place, between two distances from it. */
export function halo(
  pen: SKRSContext2D,
  [x, y]: Dot,
  near: number,
  far: number,
  ...stops: (readonly [number, string])[]
) {
  const gradient = pen.createRadialGradient(x, y, near, x, y, far);
  for (const [at, colour] of stops) gradient.addColorStop(at, colour);
  return gradient;
}

/** Colours one below the other. */
export const fall = (pen: SKRSContext2D, top: number, bottom: number, ...colours: string[]) =>
  ramp(pen, [0, top], [0, bottom], ...even(colours));

/** Colours side by side. */
export const sweep = (pen: SKRSContext2D, left: number, right: number, ...colours: string[]) =>
  ramp(pen, [left, 0], [right, 0], ...even(colours));

const even = (colours: readonly string[]) =>
  colours.map((colour, index) => [index / (colours.length - 1), colour] as const);
