import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import { blank, copyOf, type Frame, type Pen, type Picture } from "../renderer/paint";

/** A picture without colours that covers each dot so much, from 0 to 255. */
export function maskOf(cover: ArrayLike<number>, width: number): Canvas {
  const canvas = createCanvas(width, cover.length / width);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(canvas.width, canvas.height);
  for (let dot = 0; dot < cover.length; dot++) image.data[dot * 4 + 3] = cover[dot]!;
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** The same of a cover that goes from 0 to 1. */
export const canvasOf = (cover: Float32Array, { width }: Pick<Picture, "width">) =>
  maskOf(
    cover.map((share) => 255 * share),
    width,
  );

/** How much each dot is covered, from 0 to 255. */
export function alphaOf(pen: SKRSContext2D): Uint8Array {
  const { width, height } = pen.canvas;
  const { data } = pen.getImageData(0, 0, width, height);
  return new Uint8Array(width * height).map((_, dot) => data[dot * 4 + 3]!);
}

/** How much of each dot of a picture is covered, from 0 to 1. */
export function sharesOf(cover: Canvas, { width, height }: Picture): Float32Array {
  const pen = blank(width, height);
  pen.drawImage(cover, 0, 0, width, height);
  return new Float32Array(alphaOf(pen)).map((value) => value / 255);
}

export const isAtEdge = (dot: number, { width, height }: Picture) =>
  dot < width || dot >= width * (height - 1) || dot % width === 0 || dot % width === width - 1;

/** How far a cover reaches, as far as it has more than `least` of each dot. */
export function frameOf(cover: ArrayLike<number>, width: number, least: number): Frame {
  const frame = { left: width, right: 0, top: cover.length / width, foot: 0 };
  for (let dot = 0; dot < cover.length; dot++) {
    if (cover[dot]! <= least) continue;
    const column = dot % width,
      row = Math.floor(dot / width);
    frame.left = Math.min(frame.left, column);
    frame.right = Math.max(frame.right, column + 1);
    frame.top = Math.min(frame.top, row);
    frame.foot = row + 1;
  }
  return frame;
}

/** Lets the colours of a figure go on beyond its edges, the nearest on top. */
export function extended(figure: Canvas, reaches: readonly number[], unit: number): Pen {
  const { width, height } = figure;
  const pen = blank(width, height);
  for (const far of reaches) {
    const soft = blank(width, height);
    soft.filter = `blur(${far * unit}px)`;
    soft.drawImage(figure, 0, 0);
    for (const _ of range(8)) pen.drawImage(soft.canvas, 0, 0);
  }
  return pen;
}

/** Leaves of a picture what a mask covers, which may be smaller. */
export const masked = (picture: Picture, mask: Canvas) => cut(picture, mask, "destination-in");

/** Leaves of a picture what a mask doesn't cover. */
export const without = (picture: Picture, mask: Canvas) => cut(picture, mask, "destination-out");

function cut(picture: Picture, mask: Canvas, way: "destination-in" | "destination-out"): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = way;
  pen.drawImage(mask, 0, 0, canvas.width, canvas.height);
  pen.globalCompositeOperation = "source-over";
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

/** Puts a colour or another picture behind what a picture shows. */
export function putBehind(picture: Canvas, ground: string | Canvas) {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  pen.globalCompositeOperation = "destination-over";
  if (typeof ground === "string") {
    pen.fillStyle = ground;
    pen.fillRect(0, 0, width, height);
  } else pen.drawImage(ground, 0, 0, width, height);
  pen.globalCompositeOperation = "source-over";
}

/** Draws on a figure up to its very edge, where it is half covered: no light of what is drawn stays around it. */
export function drawnOn(figure: Canvas, draw: (pen: Pen) => void): Canvas {
  const pen = extended(figure, [0.003], Math.max(figure.width, figure.height));
  pen.drawImage(figure, 0, 0);
  draw(pen);
  return masked(pen.canvas, figure);
}
