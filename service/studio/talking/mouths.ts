import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Face } from "../photos/sight";
import { css, hex } from "../renderer/colour";
import { type Dot, fall, flow, type Picture } from "../renderer/paint";
import { sizeOf } from "./faces";

/** A mouth as it is worked on: upright, in the middle, with so many dots from the eyes to the mouth. */
const UNIT = 160;
const WIDE = 1.5 * UNIT,
  HIGH = 1.3 * UNIT;
/** The line between the lips lies here. */
const LINE = 0.55 * UNIT;
/** Half of a mouth, how far it opens, and how many steps it takes. */
const HALF = 0.31 * UNIT,
  GAP = 0.2 * UNIT,
  STEPS = 10;

/** Draws a mouth on a face, opened from 0 to 1. */
export type Mouths = (pen: SKRSContext2D, face: Face, open: number) => void;

/** All the shapes that a mouth takes while it speaks, made of one that is shut. */
export function createMouths(shut: Canvas): Mouths {
  const seam = seamOf(shut);
  const middle = middleOf(shut, seam);
  const shapes = Array.from({ length: STEPS + 1 }, (_, step) =>
    softEdged(opened(shut, seam, middle, (step / STEPS) * GAP)),
  );
  return (pen, face, open) => {
    const size = sizeOf(face) / UNIT;
    const [x, y] = face.mouth;
    pen.save();
    pen.translate(x, y);
    pen.rotate(tiltOf(face));
    pen.scale(size, size);
    pen.imageSmoothingQuality = "high";
    pen.drawImage(shapes[Math.round(open * STEPS)]!, -WIDE / 2, -LINE);
    pen.restore();
  };
}

const tiltOf = ({ eyes, mouth }: Face) => Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);

/** The mouth of a face on a picture, and what is around it. */
export function cutMouth(picture: Picture, face: Face): Canvas {
  const canvas = createCanvas(WIDE, HIGH);
  const pen = canvas.getContext("2d");
  const size = UNIT / sizeOf(face);
  pen.imageSmoothingQuality = "high";
  pen.translate(WIDE / 2, LINE);
  pen.rotate(-tiltOf(face));
  pen.scale(size, size);
  pen.drawImage(picture, -face.mouth[0], -face.mouth[1]);
  return canvas;
}

/** How much darker a mouth is inside than the skin around it: the least of all are shut. */
export function darknessOf(mouth: Canvas): number {
  const across = Math.round(HALF * 1.2),
    down = Math.round(0.5 * UNIT);
  const pen = mouth.getContext("2d");
  const { data } = pen.getImageData(WIDE / 2 - across / 2, LINE - down * 0.35, across, down);
  let dark = 0;
  for (let at = 0; at < data.length; at += 4) dark += Math.max(0, 110 - lightOf(data, at)) ** 2;
  return dark;
}

const lightOf = (data: Uint8ClampedArray, at: number) =>
  0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!;

/** The line between the lips: the darkest dots, as far as they lie on a curve. Gives its height at a column. */
function seamOf(mouth: Canvas): (x: number) => number {
  const reach = Math.round(0.13 * UNIT),
    half = Math.round(HALF * 0.8);
  const top = Math.round(LINE) - reach;
  const pen = mouth.getContext("2d");
  const { data } = pen.getImageData(WIDE / 2 - half, top, 2 * half, 2 * reach);
  const heights = Array.from({ length: 2 * half }, (_, column) => {
    let darkest = 255,
      height = reach;
    for (let row = 0; row < 2 * reach; row++) {
      const light = lightOf(data, (row * 2 * half + column) * 4);
      if (light < darkest) [darkest, height] = [light, row];
    }
    return height;
  });
  const usual = (values: number[]) => values.sort((one, other) => one - other)[values.length >> 1]!;
  const middle = usual(heights.slice(half * 0.7, half * 1.3));
  const corner = usual([...heights.slice(0, half * 0.3), ...heights.slice(-half * 0.3)]);
  const bend = Math.max(-0.06 * UNIT, Math.min(0.06 * UNIT, corner - middle));
  return (x) => top + middle + bend * Math.min(1.4, ((x - WIDE / 2) / (half * 0.85)) ** 2);
}

/** The column in the middle of the lips, which are redder than the skin. A face that is turned has them aside. */
function middleOf(mouth: Canvas, seam: (x: number) => number): number {
  const half = Math.round(HALF * 1.4),
    high = Math.round(0.1 * UNIT);
  const left = WIDE / 2 - half;
  const pen = mouth.getContext("2d");
  const { data } = pen.getImageData(left, seam(WIDE / 2) - high / 2, 2 * half, high);
  const reds = Array.from({ length: 2 * half }, () => 0);
  for (let at = 0; at < data.length; at += 4)
    reds[(at / 4) % (2 * half)]! += data[at]! - data[at + 1]!;
  const skin = Math.min(...reds);
  const weights = reds.map((red) => (red - skin) ** 2);
  const sum = weights.reduce((total, weight) => total + weight, 1e-9);
  const middle = weights.reduce((total, weight, x) => total + weight * x, 0) / sum;
  return WIDE / 2 + Math.max(-0.4, Math.min(0.4, (middle - half) / HALF)) * HALF;
}

/** The lower lip and the chin go down, the upper lip a little up; between them the inside is seen. */
function opened(shut: Canvas, seam: (x: number) => number, middle: number, gap: number): Canvas {
  const canvas = createCanvas(WIDE, HIGH);
  const pen = canvas.getContext("2d");
  pen.drawImage(shut, 0, 0);
  if (gap < 1) return canvas;
  const upper: Dot[] = [],
    lower: Dot[] = [];
  // A mouth gets narrower while it opens.
  const half = HALF * (1 - 0.12 * (gap / GAP));
  for (let x = 0; x < WIDE; x++) {
    const away = (x - middle) / half;
    const part = Math.max(0, 1 - away ** 2) ** 0.75;
    const line = seam(x),
      rise = 0.2 * gap * part,
      // The jaw takes the cheeks along.
      drop = gap * (0.8 * part + 0.12 * Math.max(0, 1 - (away / 2) ** 2));
    const above = 0.3 * UNIT;
    pen.drawImage(shut, x, line - above, 1, above, x, line - above, 1, above - rise);
    pen.drawImage(shut, x, line, 1, HIGH - line, x, line + drop, 1, HIGH - line - drop);
    if (part > 0) upper.push([x, line - rise]);
    if (part > 0) lower.push([x, line + drop]);
  }
  fillInside(pen, upper, lower, middle, gap);
  return canvas;
}

function fillInside(pen: SKRSContext2D, upper: Dot[], lower: Dot[], x: number, gap: number) {
  const every = (dots: Dot[]) => dots.filter((_, at) => at % 6 === 0 || at === dots.length - 1);
  const top = upper[upper.length >> 1]![1],
    foot = lower[lower.length >> 1]![1];
  pen.save();
  pen.clip(flow([...every(upper), ...every(lower).reverse()], true));
  pen.fillStyle = fall(pen, top, foot, css(hex("#2a090c")), css(hex("#6b2226")));
  pen.fillRect(0, 0, WIDE, HIGH);
  pen.filter = "blur(1.2px)";
  pen.fillStyle = css(hex("#e9dfd6"));
  // The upper teeth end in a curve of their own.
  const teeth = Math.min(0.075 * UNIT, gap * 0.42);
  pen.beginPath();
  pen.ellipse(x, top, HALF * 0.72, teeth, 0, 0, 2 * Math.PI);
  pen.fill();
  pen.fillStyle = css(hex("#b4535a"), 0.8);
  pen.beginPath();
  pen.ellipse(x, foot + 0.03 * UNIT, HALF * 0.5, gap * 0.32, 0, 0, 2 * Math.PI);
  pen.fill();
  pen.restore();
}

/** Fades into the face that it is laid on. */
function softEdged(mouth: Canvas): Canvas {
  const pen = mouth.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.filter = `blur(${0.07 * UNIT}px)`;
  pen.beginPath();
  pen.ellipse(WIDE / 2, LINE + 0.1 * UNIT, 0.5 * UNIT, 0.4 * UNIT, 0, 0, 2 * Math.PI);
  pen.fill();
  return mouth;
}
