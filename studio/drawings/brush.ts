import type { Canvas } from "@napi-rs/canvas";
import { white } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { roughness } from "../renderer/noise";
import { bytesOf, lightOf, onPaper } from "../renderer/outline";
import { blank, blurred, boxes, type Pen, redraw } from "../renderer/paint";
import type { Random } from "../renderer/random";
import { blended, keep, lay } from "./ink";
import { stampSeal } from "./landscapes/seal";
import type { Plate } from "./lines";
import { boxOf } from "./strokes";

/** What is to be painted, and with what. */
interface Sheet extends Plate {
  paper: string;
  ink: string;
  isDyed: boolean;
  /** What is behind its subject, painted already. */
  backdrop?: Canvas | undefined;
  random: Random;
}

/** How much of its own colour something keeps in ink, or in watercolours. */
const [BREATH, COLOURS] = [0.5, 1];

/** Washes are laid over each other, each with an edge of its own. */
const WASHES = 6;

/** How dark the washes are that show so much light: skin stays nearly bare. */
function depthOf(light: number): number {
  const depth = 0.95 * smooth(1, 0.05, light);
  const laid = depth * WASHES;
  const over = Math.floor(laid);
  return 0.45 * depth + (0.55 * (over + smooth(0.3, 0.7, laid - over))) / WASHES;
}

/** Fruit, flowers and red clothes keep their clear colours among leaves and skin. */
function vividOf(data: Uint8ClampedArray, at: number) {
  const red = data[at]! + 1;
  return smooth(0.68, 0.84, 1 - Math.min(data[at + 1]!, data[at + 2]!) / red);
}

/** What thinned ink leaves of a picture, to be multiplied onto paper; `own` is how much colour it keeps. */
function washed(picture: Canvas, random: Random, own: number): Canvas {
  const { width, height } = picture;
  const pool = roughness(random, { levels: 3 });
  const tooth = roughness(random, { levels: 2 });
  const [slow, fine] = [9 / height, 260 / height];
  const light = onPaper(picture);
  const [sharp, around] = [bytesOf(light), bytesOf(blurred(light, height / 90))];
  const wash = redraw(blurred(light, height / 420), (data) => {
    for (let dot = 0; dot < width * height; dot++) {
      const at = dot * 4;
      const [x, y] = [dot % width, Math.floor(dot / width)];
      const level = lightOf(data, dot);
      const depth = depthOf(level);
      // Where a wash ends, its colour gathers.
      const gathered = depth + 0.35 * (depth - depthOf(lightOf(around, dot)));
      const wet =
        (0.65 + 0.6 * pool(x * slow, y * slow)) * (0.86 + 0.28 * tooth(x * fine, y * fine));
      // The glint in an eye is bare paper.
      const bare = smooth(0.25, 0.5, lightOf(sharp, dot) - level);
      const dark = (1 - bare) * Math.min(0.94, Math.max(0, gathered) * wet);
      const kept = Math.max(own, vividOf(data, at));
      const colour = kept * (1 - dark * (1 - kept));
      for (let part = at; part < at + 3; part++)
        data[part] = 255 - 227 * dark + (data[part]! - 255 * level) * colour;
    }
  });
  keep(wash, picture);
  return wash;
}

/** Lets a picture run out towards the edges of its sheet, and away from whoever stands before it. */
function runOut(picture: Canvas, figure?: Canvas) {
  const { width, height } = picture;
  const short = Math.min(width, height);
  const mask = blank(width, height);
  mask.globalAlpha = figure ? 0.3 : 1;
  boxes(mask, "#000")`0 0 ${width} ${height}`;
  mask.globalAlpha = 1;
  mask.filter = `blur(${short / 10}px)`;
  for (const shape of figure ? [figure, figure] : []) mask.drawImage(shape, 0, 0);
  const sheet = blank(width, height);
  const rim = (figure ? 0.09 : 0.04) * short;
  sheet.filter = `blur(${rim / 2}px)`;
  boxes(sheet, "#000")`${rim} ${rim} ${width - 2 * rim} ${height - 2 * rim}`;
  keep(mask.canvas, sheet.canvas);
  keep(picture, mask.canvas);
}

/** Thin washes with lines of the brush over them; what is behind someone runs out into the paper. */
function inWashes(sheet: Sheet, pen: Pen, own: number) {
  const isInk = own < COLOURS;
  const { back, backLines, figure, lines, random, ink, air, backdrop } = sheet;
  const behind = washed(back, random, own);
  lay(behind.getContext("2d"), backLines, ink, figure ? 0.35 : 0.8);
  runOut(behind, isInk ? figure : undefined);
  if (backdrop) pen.drawImage(backdrop, 0, 0, back.width, back.height);
  else blended(pen, "multiply", figure && isInk ? 0.7 : 1, () => pen.drawImage(behind, 0, 0));
  if (figure && lines) {
    lay(pen, figure, sheet.paper);
    lay(pen, figure, "#fff", 0.45);
    const wash = washed(figure, random, sheet.isDyed ? COLOURS : own);
    blended(pen, "multiply", 1, () => pen.drawImage(wash, 0, 0));
    lay(pen, lines, ink, 0.9);
  }
  if (air) pen.drawImage(air, 0, 0);
}

/** A red seal in the corner where there is more room. */
function seal({ back: { width, height }, figure, random }: Sheet, pen: Pen) {
  const unit = Math.sqrt(width * height);
  const { left, wide } = figure ? boxOf(figure) : { left: 0, wide: 0 };
  const x = left > width - left - wide ? 0.06 : width / unit - 0.06;
  stampSeal({ pen, random, paper: white, unit }, [x, height / unit - 0.065]);
}

/** Ink, with a breath of colour. */
export const inked = {
  isAlone: true,
  isBrushed: true,
  draw(sheet: Sheet, pen: Pen) {
    inWashes(sheet, pen, BREATH);
    seal(sheet, pen);
  },
} as const;

export const coloured = {
  isBrushed: true,
  draw: (sheet: Sheet, pen: Pen) => inWashes(sheet, pen, COLOURS),
} as const;
