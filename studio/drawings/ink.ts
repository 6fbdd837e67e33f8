import type { Canvas } from "@napi-rs/canvas";
import { range } from "../renderer/curves";
import { bytesOf } from "../renderer/outline";
import { blank, blurred, boxes, copyOf, type Pen, type Picture, redraw } from "../renderer/paint";

/** At the edge of a picture its colours run out. */
const RIM = 3;

/** Where a picture changes its colour by so much from one dot to the next but one. */
export function changesOn(picture: Canvas, least: number): Canvas {
  const { width, height } = picture;
  const data = bytesOf(blurred(picture, height / 1000));
  const differ = (one: number, other: number) => {
    let most = 0;
    for (let part = 0; part < 3; part++)
      most = Math.max(most, Math.abs(data[one * 4 + part]! - data[other * 4 + part]!));
    return most;
  };
  return drawnWhere(
    width,
    height,
    (dot) => differ(dot - 1, dot + 1) + differ(dot - width, dot + width) > least,
  );
}

/** Ink on every dot, but for those at the edge, of which this is true. */
export function drawnWhere(
  width: number,
  height: number,
  hasInk: (dot: number) => boolean,
): Canvas {
  const pen = blank(width, height);
  const image = pen.createImageData(width, height);
  for (let y = RIM; y < height - RIM; y++)
    for (let dot = y * width + RIM; dot < (y + 1) * width - RIM; dot++)
      if (hasInk(dot)) image.data[dot * 4 + 3] = 255;
  pen.putImageData(image, 0, 0);
  return pen.canvas;
}

/** The same lines by a pen so broad, without what would be specks; both in parts of the picture. */
export function inked(lines: Canvas, broad: number, speck: number): Canvas {
  const { width, height } = lines;
  const clean = redraw(copyOf(lines), (data) => {
    for (const stroke of partsOn(width, height, (dot) => data[dot * 4 + 3]! > 0))
      if (stroke.length < speck * height) for (const dot of stroke) data[dot * 4 + 3] = 0;
  });
  return grown(clean, (broad * height) / 2);
}

/** A shape, made so much larger on all sides. */
export function grown(shape: Canvas, reach: number): Canvas {
  const pen = blank(shape.width, shape.height);
  for (const way of range(16)) {
    const angle = (way / 16) * Math.PI * 2;
    pen.drawImage(shape, Math.cos(angle) * reach, Math.sin(angle) * reach);
  }
  return pen.canvas;
}

/** What hangs together on a sheet, dot by dot. */
export function partsOn(
  width: number,
  height: number,
  hasInk: (dot: number) => boolean,
): number[][] {
  const isSeen = new Uint8Array(width * height);
  const strokes: number[][] = [];
  const around = [-1, 1].flatMap((row) => [row, row * width - 1, row * width, row * width + 1]);
  for (let start = 0; start < isSeen.length; start++) {
    if (isSeen[start] || !hasInk(start)) continue;
    const stroke = [start];
    isSeen[start] = 1;
    for (let at = 0; at < stroke.length; at++)
      for (const step of around) {
        const next = stroke[at]! + step;
        if (isSeen[next] !== 0 || !hasInk(next)) continue;
        isSeen[next] = 1;
        stroke.push(next);
      }
    strokes.push(stroke);
  }
  return strokes;
}

export type Mode = GlobalCompositeOperation;

/** Draws over a picture by another rule, and then goes on as usual. */
export function blended(pen: Pen, mode: Mode, alpha: number, draw: () => void) {
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  draw();
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.globalAlpha = 1;
}

/** What is drawn from now on lies a little above its sheet, and throws a shadow. */
export function raise(pen: Pen, high: number) {
  pen.shadowColor = "rgba(50,18,8,0.34)";
  pen.shadowBlur = high;
  pen.shadowOffsetY = high / 2;
}

/** Lays something on a picture in one colour. */
export function lay(pen: Pen, shape: Picture, paint: string, alpha = 1) {
  const { width, height } = shape;
  const sheet = blank(width, height);
  sheet.drawImage(shape, 0, 0);
  sheet.globalCompositeOperation = "source-in";
  boxes(sheet, paint)`0 0 ${width} ${height}`;
  blended(pen, "source-over", alpha, () => pen.drawImage(sheet.canvas, 0, 0));
}

/** The same shape without gaps that are narrower than that. */
export function closed(shape: Canvas, reach: number): Canvas {
  const { width, height } = shape;
  const data = bytesOf(blurred(shape, reach));
  return drawnWhere(width, height, (dot) => data[dot * 4 + 3]! > 110);
}

/** How much of a sheet a shape covers. */
export function coverOf(shape: Canvas): number {
  const pen = blank(1, 1);
  pen.drawImage(shape, 0, 0, 1, 1);
  return pen.getImageData(0, 0, 1, 1).data[3]! / 255;
}

/** A line around a shape, and none where it ends with the sheet. */
export function rimOf(shape: Canvas): Canvas {
  const { width, height } = shape;
  const data = bytesOf(shape);
  const isInside = (dot: number) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    return Math.min(x, y, width - 1 - x, height - 1 - y) > RIM;
  };
  const isOff = (dot: number) => data[dot * 4 + 3] === 0 && isInside(dot);
  const isRim = (dot: number) =>
    data[dot * 4 + 3] !== 0 && [dot - 1, dot + 1, dot - width, dot + width].some(isOff);
  return drawnWhere(width, height, isRim);
}

/** Takes away all that lies outside of a shape. */
export function keep(drawing: Canvas, shape: Canvas) {
  const pen = drawing.getContext("2d");
  blended(pen, "destination-in", 1, () => pen.drawImage(shape, 0, 0));
}

/** Takes away all that lies within a shape. */
export const remove = (pen: Pen, shape: Canvas) =>
  blended(pen, "destination-out", 1, () => pen.drawImage(shape, 0, 0));
