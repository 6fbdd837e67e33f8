import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { corners, grainOn } from "../picture/finish";
import { type StyleName, styles } from "../picture/styles";
import type { Colour } from "../renderer/colour";
import { outlined } from "../renderer/outline";
import { copyOf, fall, type Pen, redraw } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { blended, type Mode } from "./ink";

export interface Sheet {
  canvas: Canvas;
  pen: Pen;
  width: number;
  height: number;
  random: Random;
  /** A few signs for a picture that carries writing. */
  title: string;
  /** The shapes of its faces, where they are known. */
  faces?: Canvas | undefined;
}

/** What is done to a picture, step by step. */
export interface Effects {
  /** The picture's own style, if it is painted in one. */
  style?: StyleName;
  /** So many steps of light are left. */
  tones?: number;
  /** How little shade there is on people and things, up to 1 for none. */
  flat?: number;
  /** The colours, as a filter. */
  grade?: string;
  /** A light over all of it, from above and from below. */
  light?: readonly ["soft-light" | "multiply", number, string, string];
  /** The colour of the lines around its subject. */
  lines?: string | undefined;
  /** What is drawn over it. */
  over?(sheet: Sheet): void;
  /** The colour of its corners. */
  corners?: string;
  grain?: number;
}

export function finish(sheet: Sheet, effects: Effects) {
  const { canvas, pen, width, height } = sheet;
  const { style, tones, light, corners: dark, grain } = effects;
  const lines = effects.lines && outlined(copyOf(canvas, 1300), effects.lines);
  if (style) styles[style](canvas);
  if (tones) flatten(sheet, tones);
  if (effects.grade) grade(sheet, effects.grade);
  if (light) {
    const [mode, alpha, top, bottom] = light;
    fill(sheet, mode, alpha, fall(pen, 0, height, top, bottom));
  }
  if (lines) blended(pen, "source-over", 0.8, () => pen.drawImage(lines, 0, 0, width, height));
  effects.over?.(sheet);
  if (dark) fill(sheet, "source-over", 1, corners(pen, [0.38, "rgba(0,0,0,0)"], [0.58, dark]));
  if (grain) fill(sheet, "soft-light", grain, grainOn(pen));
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

/** Lets light fall on a picture from above, as if what is bright on it stood out. */
export function emboss(sheet: Sheet) {
  const { canvas, pen, width } = sheet;
  const high = width / 130;
  grade(sheet, `blur(${high / 5}px)`);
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
  // Faces stay clear, however small they are.
  grade(sheet, `blur(${sheet.height / 800}px)`);
  const step = Uint8Array.from({ length: 256 }, (_, light) => {
    const part = (light / 255) * steps;
    const rest = part - Math.floor(part);
    // The edge of a step is a little soft, or it would look torn.
    const edge = Math.min(1, Math.max(0, (rest - 0.42) / 0.16));
    return Math.min(255, ((Math.floor(part) + edge) / steps) * 255);
  });
  redraw(sheet.canvas, (data) => {
    for (let at = 0; at < data.length; at += 4) {
      const light = Math.max(1, data[at]! * 0.3 + data[at + 1]! * 0.59 + data[at + 2]! * 0.11);
      const change = step[Math.round(light)]! / light;
      for (const part of [at, at + 1, at + 2]) data[part]! *= change;
    }
  });
}

/** Leaves only the hues that words name for the whole, the darker one below. */
export function tinge(canvas: Canvas, inks: readonly Colour[]) {
  const [dark, light] = inks;
  if (!dark || !light) return;
  const pen = canvas.getContext("2d");
  const { width, height } = canvas;
  pen.fillStyle = fall(pen, 0, height, light, light, dark, dark);
  blended(pen, "color", 0.62, () => pen.fillRect(0, 0, width, height));
}
