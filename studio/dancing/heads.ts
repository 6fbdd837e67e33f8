import { type Canvas, createCanvas, type Image } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { subjectOn } from "../photos/subject";
import { Impossible } from "../refusal";
import type { Colour } from "../renderer/colour";
import { copyOf, type Dot, fall, flow, meanOf } from "../renderer/paint";
import { faceOn, sizeOf } from "../talking/faces";

/** The head of someone on a photo, upright and with nothing around it. */
export interface Head {
  picture: Canvas;
  /** The middle of the eyes on it, and so many dots from there down to the mouth. */
  eyes: Dot;
  unit: number;
  skin: Colour;
  hair: Colour;
  /** What is worn below. */
  cloth: Colour;
}

/** From the eyes down to the mouth on the picture of a head. */
const UNIT = 96;
/** How much of the photo is around the eyes, in the same measure. */
const ASIDE = 3.1,
  ABOVE = 3.4,
  BELOW = 2.3;

export function headOn(photo: Image): Head {
  const copy = copyOf(photo, 1600);
  const face = faceOn(copy);
  if (!face || sizeOf(face) < 14) throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  const { eyes, mouth } = face;
  const marks = marksOn(copy, face);
  const scale = UNIT / sizeOf(face);
  const turn = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const middle: Dot = [ASIDE * UNIT, ABOVE * UNIT];
  const canvas = createCanvas(2 * ASIDE * UNIT, (ABOVE + BELOW) * UNIT);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.translate(...middle);
  pen.rotate(-turn);
  pen.scale(scale, scale);
  pen.translate(-eyes[0], -eyes[1]);
  pen.drawImage(subjectOn(copy) ?? copy, 0, 0, copy.width, copy.height);
  pen.resetTransform();
  const onHead = ([x, y]: Dot): Dot => {
    const across = (x - eyes[0]) * scale,
      down = (y - eyes[1]) * scale;
    const cos = Math.cos(turn),
      sin = Math.sin(turn);
    return [middle[0] + across * cos + down * sin, middle[1] + down * cos - across * sin];
  };
  const colourAt = (x: number, y: number, size: number): Colour =>
    meanOf(canvas, middle[0] + (x - size / 2) * UNIT, middle[1] + (y - size / 2) * UNIT, size * UNIT, size * UNIT);
  const colours = { skin: colourAt(0.35, 0.55, 0.2), hair: colourAt(0, -1.45, 0.35), cloth: colourAt(0, 2.1, 0.4) };
  const [, , , chin] = marks.heights.map(onHead);
  const outline = [marks.sides[0], marks.jaws[0], marks.heights[3]!, marks.jaws[1], marks.sides[1]].map(onHead);
  cutBelow(canvas, outline, chin![1]);
  return { picture: canvas, eyes: middle, unit: UNIT, ...colours };
}

/** Keeps the face down to the jaw, and hair that ends softly beside it. */
function cutBelow(canvas: Canvas, outline: Dot[], chin: number) {
  const { width, height } = canvas;
  const mask = createCanvas(width, height);
  const pen = mask.getContext("2d");
  const [first, , , , last] = outline;
  const line = (first![1] + last![1]) / 2;
  pen.fillStyle = fall(pen, line + 0.2 * UNIT, chin + 0.1 * UNIT, "#000", "#0000");
  pen.fillRect(0, 0, width, height);
  pen.fillStyle = "#000";
  pen.filter = `blur(${UNIT * 0.02}px)`;
  const jaw = flow(outline);
  jaw.lineTo(last![0], line - UNIT);
  jaw.lineTo(first![0], line - UNIT);
  pen.fill(jaw);
  pen.filter = "none";
  const brush = canvas.getContext("2d");
  brush.globalCompositeOperation = "destination-in";
  brush.drawImage(mask, 0, 0);
  brush.globalCompositeOperation = "source-over";
}
