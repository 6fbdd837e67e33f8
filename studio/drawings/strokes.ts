import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../photos/mask";
import { type Colour, fromLight, white } from "../renderer/colour";
import { dots, range, smooth } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { bytesOf, lightOf } from "../renderer/outline";
import { blank, blurred, copyOf, type Dot, disc, type Pen, redraw } from "../renderer/paint";
import type { Random } from "../renderer/random";
import type { Sheet } from "./effects";
import { keep, lay } from "./ink";

/** Rubs small dots out of a drawing, as chalk and crayon leave them on a rough ground. */
export function rub(pen: Pen, random: Random, strength: number) {
  const { width, height } = pen.canvas;
  const tooth = roughness(random, { grit: 0.9 });
  const fine = 260 / height;
  redraw(pen.canvas, (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const rough = tooth((dot % width) * fine, Math.floor(dot / width) * fine);
      data[dot * 4 + 3]! *= 1 - strength * Math.min(1, Math.max(0, (rough - 0.4) * 5));
    }
  });
}

/** Leaves only slanted strokes of a picture. */
export function hatch(picture: Canvas, gap: number, broad: number): Canvas {
  const { width, height } = picture;
  const pen = blank(width, height);
  pen.strokeStyle = "#000";
  pen.lineWidth = broad * height;
  const step = gap * height;
  pen.beginPath();
  for (const line of range(Math.ceil((width + height) / step))) {
    pen.moveTo(line * step, 0);
    pen.lineTo(line * step - height, height);
  }
  pen.stroke();
  pen.globalCompositeOperation = "source-in";
  pen.drawImage(picture, 0, 0);
  return pen.canvas;
}

/** Only what has a colour of its own, and that paler: chalk is never dark, and faces stay free. */
export const chalky = (picture: Canvas): Canvas =>
  redraw(copyOf(picture), (data) => {
    for (let at = 0; at < data.length; at += 4) {
      const parts = [data[at]!, data[at + 1]!, data[at + 2]!];
      const most = Math.max(...parts, 1);
      const colour = (most - Math.min(...parts)) / most;
      for (const [part, light] of parts.entries()) data[at + part] = 90 + (165 * light) / most;
      data[at + 3]! *= smooth(0.28, 0.6, colour);
    }
  });

/**
 * Moves what lies in a box to the middle of its sheet or to another part of it, so many times as large. Who is cut off
 * at the foot stays there.
 */
export function centred(
  drawing: Canvas,
  { left, top, wide, high }: Box,
  size: number,
  [across, down]: Dot = [0.5, 0.5],
): Canvas {
  const { width, height } = drawing;
  const pen = blank(width, height);
  const free = height - high * size;
  const y = top + high >= height - 2 ? free : free * down;
  const x = (width - wide * size) * across;
  pen.drawImage(drawing, left, top, wide, high, x, y, wide * size, high * size);
  return pen.canvas;
}

/** What is seen of a picture through a round hole. */
export function round(picture: Canvas): Canvas {
  const { width, height } = picture;
  const pen = blank(width, height);
  disc(pen, width / 2, height / 2, 0.43 * Math.min(width, height));
  pen.globalCompositeOperation = "source-in";
  pen.drawImage(picture, 0, 0);
  return pen.canvas;
}

export interface Box {
  left: number;
  top: number;
  wide: number;
  high: number;
}

/** Where on its sheet something is drawn, with the lines around it. */
export function boxOf(drawing: Canvas): Box {
  const { width, height } = drawing;
  const frame = frameOf(alphaOf(drawing.getContext("2d")), width, 127);
  const pen = Math.ceil(0.004 * height);
  const [left, top] = [Math.max(0, frame.left - pen), Math.max(0, frame.top - pen)];
  const [right, foot] = [Math.min(width, frame.right + pen), Math.min(height, frame.foot + pen)];
  return { left, top, wide: right - left, high: foot - top };
}

/** Whether a figure goes on beside its picture. */
export function isCutOff(figure: Canvas): boolean {
  const { left, wide } = boxOf(figure);
  return left === 0 || left + wide === figure.width;
}

/** The same in one ink where it is dark, in the other where it isn't, and white where it is light. */
export function inTwo(picture: Canvas, ...inks: [Colour, Colour]): Canvas {
  const [dark, middle, light] = [...inks, white].map((ink) =>
    ink.map((part) => 255 * fromLight(Math.min(1, Math.max(0, part)))),
  );
  return redraw(blurred(picture, 0.002 * picture.height), (data) => {
    for (let dot = 0; dot < data.length / 4; dot++) {
      const shade = lightOf(data, dot);
      data.set(shade < 0.36 ? dark! : shade < 0.78 ? middle! : light!, dot * 4);
    }
  });
}

/** Prints a picture in one ink: full where it is dark, in stripes between, and not at all where it is light. */
export function print(pen: Pen, picture: Canvas, ink: string) {
  const { width, height } = picture;
  const step = 0.011 * height;
  const shape = redraw(copyOf(picture), (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const place = (Math.floor(dot / width) % step) / step;
      const dark = Math.min(1, Math.max(0, (0.78 - lightOf(data, dot)) * 2));
      if (place >= dark) data[dot * 4 + 3] = 0;
    }
  });
  lay(pen, shape, ink);
}

/** The brushes of a painter, in parts of the height, and how much of the picture each of them covers. */
const brushes = dots`0.022 1, 0.012 1, 0.006 0.7, 0.0035 0.5`;

/** Lays a picture out in strokes of brushes so broad, the broadest first, each along what it paints. */
export const brushwork =
  (broad: number) =>
  ({ canvas, pen, width, height, random, faces }: Sheet) => {
    const before = copyOf(canvas);
    const [colours, forms] = [bytesOf(before), bytesOf(blurred(before, height / 130))];
    const sway = roughness(random, { levels: 2 });
    const dotAt = (x: number, y: number) => {
      const column = Math.min(width - 1, Math.max(0, Math.round(x)));
      return Math.min(height - 1, Math.max(0, Math.round(y))) * width + column;
    };
    const lightAt = (x: number, y: number) => lightOf(forms, dotAt(x, y));
    const paint = (size: number, isFine: boolean) => {
      const [x, y] = [random.next() * width, random.next() * height];
      const across = lightAt(x + size, y) - lightAt(x - size, y),
        down = lightAt(x, y + size) - lightAt(x, y - size);
      const change = Math.hypot(across, down);
      // Fine strokes are for where something ends.
      if (isFine && change < 0.06) return;
      const calm = 2.4 * sway((3 * x) / height, (3 * y) / height) - 1;
      const way = change < 0.02 ? calm : Math.atan2(across, -down);
      const long = size * (change > 0.15 ? 0.8 : 2);
      const shine = random.between(0.93, 1.06);
      const at = dotAt(x, y) * 4;
      const [red, green, blue] = colours.subarray(at, at + 3);
      pen.strokeStyle = `rgb(${red! * shine},${green! * shine},${blue! * shine})`;
      pen.lineWidth = size * random.between(0.7, 1.1);
      pen.beginPath();
      pen.moveTo(x - Math.cos(way) * long, y - Math.sin(way) * long);
      pen.lineTo(x + Math.cos(way) * long, y + Math.sin(way) * long);
      pen.stroke();
    };
    pen.lineCap = "round";
    for (const [part, share] of brushes) {
      const size = part * broad * height;
      const count = (share * 2.2 * width * height) / size ** 2;
      for (let stroke = 0; stroke < count; stroke++) paint(size, share < 1);
    }
    if (!faces) return;
    // Eyes and lips are smaller than any brush.
    keep(before, blurred(faces, height / 90));
    pen.drawImage(before, 0, 0);
  };
