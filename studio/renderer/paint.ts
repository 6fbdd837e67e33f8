import {
  type Canvas,
  createCanvas,
  type Image,
  type ImageData,
  Path2D,
  type SKRSContext2D,
} from "@napi-rs/canvas";
import { type Colour, css, lightOfByte } from "./colour";
import { dots, read, type Written } from "./curves";
import type { Texture } from "./sculpt";

export type Dot = readonly [number, number];

/** The middle of some dots. */
export const centreOf = (dots: readonly Dot[]): Dot => [
  dots.reduce((sum, [x]) => sum + x, 0) / dots.length,
  dots.reduce((sum, [, y]) => sum + y, 0) / dots.length,
];

/** What draws on a picture. */
export type Pen = SKRSContext2D;

/** Something to look at: painted here, or read from a file. */
export type Picture = Canvas | Image;

/** The pen of an empty picture, which makes photos smaller without steps. */
export function blank(width: number, height: number): Pen {
  const pen = createCanvas(Math.ceil(width), Math.ceil(height)).getContext("2d");
  pen.imageSmoothingQuality = "high";
  return pen;
}

/** The lines between which something lies on a picture. */
export interface Frame {
  left: number;
  right: number;
  top: number;
  foot: number;
}

export function cropped(picture: Picture, { left, right, top, foot }: Frame): Canvas {
  const pen = blank(right - left, foot - top);
  pen.drawImage(picture, -left, -top);
  return pen.canvas;
}

/** A copy; what is larger than `longest` on one side is made smaller. The narrowest picture keeps a dot. */
export function copyOf(picture: Picture, longest = Number.POSITIVE_INFINITY): Canvas {
  const { width, height } = picture;
  const size = Math.min(1, longest / Math.max(width, height));
  const fitted = (side: number) => Math.max(1, Math.round(side * size));
  const pen = blank(fitted(width), fitted(height));
  pen.drawImage(picture, 0, 0, fitted(width), fitted(height));
  return pen.canvas;
}

/** A copy on white, for all that knows nothing clear: films, jpegs and networks. */
export function onWhite(picture: Picture): Canvas {
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, picture.width, picture.height);
  pen.drawImage(picture, 0, 0);
  return pen.canvas;
}

/** Covers a place of any shape with a picture. Of what is too high for it, `above` is cut off at the top. */
export function fillWith(
  pen: Pen,
  picture: Picture,
  [width, height]: Dot,
  { zoom = 1, above = 0.5 } = {},
) {
  const size = zoom * Math.max(width / picture.width, height / picture.height);
  const wide = picture.width * size,
    high = picture.height * size;
  pen.drawImage(picture, (width - wide) / 2, (height - high) * above, wide, high);
}

/** A picture of that size, filled with another one. */
export function filled(picture: Picture, width: number, height: number, above = 0.5): Canvas {
  const pen = blank(width, height);
  fillWith(pen, picture, [width, height], { above });
  return pen.canvas;
}

/** Changes the dots of a picture, each by its red, green, blue and cover. */
export function redraw(
  picture: Canvas,
  change: (data: Uint8ClampedArray, image: ImageData) => void,
) {
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, picture.height);
  change(image.data, image);
  pen.putImageData(image, 0, 0);
  return picture;
}

/** A copy that is out of focus, so many dots far. */
export function blurred(picture: Picture, reach: number): Canvas {
  const pen = blank(picture.width, picture.height);
  pen.filter = `blur(${reach}px)`;
  pen.drawImage(picture, 0, 0);
  pen.filter = "none";
  return pen.canvas;
}

/** The colour of a part of a picture, on average. */
export function meanOf(picture: Picture, x: number, y: number, wide: number, high: number): Colour {
  const pen = blank(1, 1);
  pen.drawImage(picture, x, y, wide, high, 0, 0, 1, 1);
  const [red = 0, green = 0, blue = 0] = pen.getImageData(0, 0, 1, 1).data;
  return [lightOfByte[red]!, lightOfByte[green]!, lightOfByte[blue]!];
}

/** Paints a texture in coordinates of its own: `from` is its top left corner, `span` its width and height. */
export function texture(
  size: number,
  [left, top]: Dot,
  [width, height]: Dot,
  draw: (pen: Pen) => void,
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

/** All of an even line, from its left half down to the middle. */
export function mirroredLine(half: readonly Dot[]): Dot[] {
  const right = half.slice(0, -1).map(([x, y]): Dot => [-x, y]);
  return [...half, ...right.reverse()];
}

/** A smooth line through dots. */
export function flow(dots: readonly Dot[], closed = false): Path2D {
  const path = new Path2D();
  path.moveTo(...dots[0]!);
  goOn(path, dots, closed);
  if (closed) path.closePath();
  return path;
}

/** A shape whose edges are smooth lines that meet in corners. */
export function cornered(...edges: (readonly Dot[])[]): Path2D {
  const path = new Path2D();
  for (const edge of edges) {
    path.lineTo(...edge[0]!);
    goOn(path, edge);
  }
  path.closePath();
  return path;
}

/** Goes on from the first dot smoothly through the others. */
function goOn(path: Path2D, dots: readonly Dot[], closed = false) {
  const count = dots.length;
  const dot = (index: number) =>
    dots[closed ? (index + count) % count : Math.min(count - 1, Math.max(0, index))]!;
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
}

/** What a pen draws with: a colour, or several that run into each other. */
export type Paint = Pen["fillStyle"] | Colour;

const inkOf = (paint: Paint) =>
  typeof paint === "object" && "length" in paint ? css(paint) : paint;

/** Fills a piece with straight edges, whose corners are written like a path. */
export const straight =
  (pen: Pen, paint: Paint): Written<void> =>
  (text, ...numbers) => {
    pen.fillStyle = inkOf(paint);
    pen.beginPath();
    for (const corner of dots(text, ...numbers)) pen.lineTo(...corner);
    pen.fill();
  };

/** The same with a smooth edge. */
export const curved =
  (pen: Pen, paint: Paint): Written<void> =>
  (text, ...numbers) => {
    pen.fillStyle = inkOf(paint);
    pen.fill(flow(dots(text, ...numbers), true));
  };

/** Fills boxes, each written as its left, its top and its two sides: boxes(pen, red)`0 0 1 1, 2 0 1 1`. */
export const boxes =
  (pen: Pen, paint: Paint): Written<void> =>
  (text, ...numbers) => {
    pen.fillStyle = inkOf(paint);
    for (const [left = 0, top = 0, wide = 0, tall = 0] of read(text, numbers))
      pen.fillRect(left, top, wide, tall);
  };

/** Draws a smooth line through dots. */
export function line(
  pen: Pen,
  dots: readonly Dot[],
  width: number,
  paint: Paint = pen.strokeStyle,
) {
  pen.strokeStyle = inkOf(paint);
  pen.lineWidth = width;
  pen.stroke(flow(dots));
}

/** The same, its dots written like a path. */
export const stroke =
  (pen: Pen, paint: Paint, width: number): Written<void> =>
  (text, ...numbers) =>
    line(pen, dots(text, ...numbers), width, paint);

type Spot = readonly [x: number, y: number, size?: number, turn?: number];

/** Lets something be drawn around 0 0 at its place, so large and so much turned. */
export function apart(pen: Pen, [x, y, size = 1, turn = 0]: Spot, draw: () => void) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(turn);
  pen.scale(size, size);
  draw();
  pen.restore();
}

/** A soft spot of colour that fades to nothing at its rim. */
export function spot(
  pen: Pen,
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
  const lights = [alpha, alpha * 0.5, 0].map((part) => css(colour, part));
  pen.fillStyle = halo(pen, [0, 0], 0, 1, ...even(lights));
  disc(pen, 0, 0, 1);
  pen.restore();
}

export function disc(pen: Pen, x: number, y: number, radius: number, paint: Paint = pen.fillStyle) {
  pen.fillStyle = inkOf(paint);
  pen.beginPath();
  pen.arc(x, y, radius, 0, 7);
  pen.fill();
}

export function oval(pen: Pen, x: number, y: number, wide: number, tall: number, turn = 0) {
  pen.beginPath();
  pen.ellipse(x, y, wide, tall, turn, 0, 7);
  pen.fill();
}

type Stop = readonly [number, string | Colour];

function withStops(gradient: ReturnType<Pen["createLinearGradient"]>, stops: readonly Stop[]) {
  for (const [at, colour] of stops)
    gradient.addColorStop(at, typeof colour === "string" ? colour : css(colour));
  return gradient;
}

export function ramp(pen: Pen, from: Dot, to: Dot, ...stops: Stop[]) {
  return withStops(pen.createLinearGradient(...from, ...to), stops);
}

/** Colours in rings around a place, between two distances from it. */
export function halo(pen: Pen, [x, y]: Dot, near: number, far: number, ...stops: Stop[]) {
  return withStops(pen.createRadialGradient(x, y, near, x, y, far), stops);
}

/** Colours one below the other. */
export const fall = (pen: Pen, top: number, bottom: number, ...colours: Stop[1][]) =>
  ramp(pen, [0, top], [0, bottom], ...even(colours));

/** Colours side by side. */
export const sweep = (pen: Pen, left: number, right: number, ...colours: Stop[1][]) =>
  ramp(pen, [left, 0], [right, 0], ...even(colours));

/** Stops at even distances. */
export const even = (colours: readonly Stop[1][]) =>
  colours.map((colour, index) => [index / (colours.length - 1), colour] as const);
