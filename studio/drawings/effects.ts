import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { corners } from "../picture/finish";
import { contours, type StyleName, styles } from "../picture/styles";
import { dots, range } from "../renderer/curves";
import {
  boxes,
  copyOf,
  type Dot,
  disc,
  fall,
  flow,
  halo,
  type Pen,
  stroke,
} from "../renderer/paint";
import type { Random } from "../renderer/random";

export interface Sheet {
  canvas: Canvas;
  pen: Pen;
  width: number;
  height: number;
  random: Random;
  /** A few signs for a picture that carries writing. */
  title: string;
}

/** What is done to a picture, step by step. */
export interface Effects {
  /** The picture's own style, if it is painted in one. */
  style?: StyleName;
  /** So many steps of light are left; small things go. */
  tones?: number;
  /** The colours, as a filter. */
  grade?: string;
  /** A light over all of it, from above and from below. */
  light?: readonly ["soft-light" | "multiply", number, string, string];
  /** The colour of lines where the picture changes. */
  lines?: string;
  /** How wide a rim of bare paper is, and its colour. */
  rim?: readonly [number, string];
  /** What is drawn over it. */
  over?(sheet: Sheet): void;
  /** The colour of its corners. */
  corners?: string;
  grain?: number;
}

export function finish(sheet: Sheet, effects: Effects) {
  const { canvas, pen, width, height } = sheet;
  const { style, tones, light, rim, corners: dark, grain } = effects;
  const lines = effects.lines && linesOf(canvas, effects.lines);
  if (style) styles[style](canvas);
  if (tones) flatten(sheet, tones);
  if (effects.grade) grade(sheet, effects.grade);
  if (light) {
    const [mode, alpha, top, bottom] = light;
    fill(sheet, mode, alpha, fall(pen, 0, height, top, bottom));
  }
  if (lines) blended(pen, "source-over", 0.8, () => pen.drawImage(lines, 0, 0, width, height));
  if (rim) paperRim(sheet, ...rim);
  effects.over?.(sheet);
  if (dark) fill(sheet, "source-over", 1, corners(pen, [0.38, "rgba(0,0,0,0)"], [0.58, dark]));
  if (grain) fill(sheet, "soft-light", grain, noise(sheet));
}

type Mode = GlobalCompositeOperation;

/** Draws over the picture by another rule, and then goes on as usual. */
function blended(pen: Pen, mode: Mode, alpha: number, draw: () => void) {
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  draw();
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.globalAlpha = 1;
}

function fill({ pen, width, height }: Sheet, mode: Mode, alpha: number, paint: Pen["fillStyle"]) {
  pen.fillStyle = paint;
  blended(pen, mode, alpha, () => pen.fillRect(0, 0, width, height));
}

/** Lays a changed copy of the picture over it. */
export function cover({ canvas, pen }: Sheet, mode: Mode, alpha: number, filter: string) {
  const before = copyOf(canvas);
  pen.filter = filter;
  blended(pen, mode, alpha, () => pen.drawImage(before, 0, 0));
}

/** Changes the whole picture by a filter. */
const grade = (sheet: Sheet, filter: string) => cover(sheet, "source-over", 1, filter);

/** The tooth of paper, or the grain of a film. */
function noise({ pen, random }: Sheet) {
  const tile = createCanvas(256, 256);
  const context = tile.getContext("2d");
  const image = context.createImageData(256, 256);
  for (let at = 0; at < image.data.length; at += 4) {
    image.data.fill(random.next() * 255, at, at + 3);
    image.data[at + 3] = 255;
  }
  context.putImageData(image, 0, 0);
  return pen.createPattern(tile, "repeat")!;
}

/** Lets light fall on a picture from above, as if what is bright on it stood out. */
export function emboss(sheet: Sheet) {
  const { canvas, pen, width } = sheet;
  const high = width / 130;
  grade(sheet, `blur(${high / 2}px)`);
  const relief = createCanvas(canvas.width, canvas.height);
  const brush = relief.getContext("2d");
  brush.filter = `grayscale(1) blur(${high / 3}px)`;
  brush.drawImage(canvas, 0, 0);
  // Against itself a little lower, and turned round, only its slopes remain.
  brush.filter = `grayscale(1) invert(1) blur(${high / 3}px)`;
  brush.globalAlpha = 0.5;
  brush.drawImage(canvas, -high / 2, -high);
  pen.filter = "contrast(3)";
  blended(pen, "overlay", 1, () => pen.drawImage(relief, 0, 0));
}

/** Softens small things away and leaves a few steps of light. */
function flatten(sheet: Sheet, steps: number) {
  const { pen, width, height } = sheet;
  // Faces stay clear, however small they are.
  grade(sheet, `blur(${height / 800}px)`);
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const step = Uint8Array.from({ length: 256 }, (_, light) => {
    const part = (light / 255) * steps;
    const rest = part - Math.floor(part);
    // The edge of a step is a little soft, or it would look torn.
    const edge = Math.min(1, Math.max(0, (rest - 0.42) / 0.16));
    return Math.min(255, ((Math.floor(part) + edge) / steps) * 255);
  });
  for (let at = 0; at < data.length; at += 4) {
    const light = Math.max(1, data[at]! * 0.3 + data[at + 1]! * 0.59 + data[at + 2]! * 0.11);
    const change = step[Math.round(light)]! / light;
    for (const part of [at, at + 1, at + 2]) data[part] = data[part]! * change;
  }
  pen.putImageData(image, 0, 0);
}

/** Lines where the picture changes, for after its forms were simplified. */
function linesOf(canvas: Canvas, colour: string): Canvas {
  // Found in a small copy, they are as broad in a large picture.
  const lines = contours(copyOf(canvas, 750), 3, 20);
  const pen = lines.getContext("2d");
  pen.globalCompositeOperation = "source-in";
  boxes(pen, colour)`0 0 ${lines.width} ${lines.height}`;
  return lines;
}

/** A rim of bare paper, uneven as a brush leaves it. */
function paperRim({ pen, width, height, random }: Sheet, part: number, colour: string) {
  const rim = createCanvas(width, height);
  const paper = rim.getContext("2d");
  boxes(paper, colour)`0 0 ${width} ${height}`;
  const edge = Math.min(width, height) * part;
  const line = range(56).map((step): Dot => {
    const at = (step % 14) / 14,
      bare = edge * random.between(0.5, 1.3);
    const around = [dots`${at} 0`, dots`1 ${at}`, dots`${1 - at} 1`, dots`0 ${1 - at}`];
    const [x, y] = around[Math.floor(step / 14)]![0]!;
    return [bare + x * (width - 2 * bare), bare + y * (height - 2 * bare)];
  });
  paper.globalCompositeOperation = "destination-out";
  paper.filter = `blur(${edge * 0.16}px)`;
  paper.fill(flow(line, true));
  pen.drawImage(rim, 0, 0);
}

/** Short strokes that all lean alike, but not as rain falls. */
export function hatch({ pen, width, height, random }: Sheet) {
  const draw = () => {
    for (const _ of range(2600)) {
      const x = random.next() * width,
        y = random.next() * height,
        long = width * random.between(0.012, 0.045);
      const colour = random.chance(0.6) ? "rgba(255,255,255,0.24)" : "rgba(60,30,20,0.2)";
      const wide = width * random.between(0.0012, 0.0035);
      stroke(pen, colour, wide)`${x} ${y}, ${x + long} ${y - long * 0.3}`;
    }
  };
  pen.lineCap = "round";
  blended(pen, "soft-light", 1, draw);
}

/** Drops of water that pushed the colour aside. */
export function blots({ pen, width, height, random }: Sheet) {
  for (let blot = 0; blot < 9; blot++) {
    const x = random.next() * width,
      y = random.next() * height,
      size = width * random.between(0.04, 0.2);
    const middle = [0, "rgba(255,255,255,0.2)"] as const,
      inner = [0.86, "rgba(255,255,255,0.06)"] as const,
      edge = [0.93, "rgba(60,90,120,0.09)"] as const,
      end = [1, "rgba(60,90,120,0)"] as const;
    disc(pen, x, y, size, halo(pen, [x, y], size * 0.4, size, middle, inner, edge, end));
  }
}
