import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { corners } from "../picture/finish";
import { contours } from "../picture/styles";
import { copyOf, disc, fall, flow, halo } from "../renderer/paint";
import type { Random } from "../renderer/random";

export interface Sheet {
  canvas: Canvas;
  pen: SKRSContext2D;
  width: number;
  height: number;
  random: Random;
  /** A few signs for a picture that carries writing. */
  title: string;
}

/** Changes the whole picture by a filter. */
export function grade({ canvas, pen }: Sheet, filter: string) {
  const before = copyOf(canvas);
  pen.filter = filter;
  pen.drawImage(before, 0, 0);
  pen.filter = "none";
}

/** Lays a changed copy of the picture over it. */
export function cover(
  { canvas, pen }: Sheet,
  mode: GlobalCompositeOperation,
  alpha: number,
  filter: string,
) {
  const before = copyOf(canvas);
  pen.filter = filter;
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  pen.drawImage(before, 0, 0);
  reset(pen);
}

function reset(pen: SKRSContext2D) {
  pen.filter = "none";
  pen.globalCompositeOperation = "source-over";
  pen.globalAlpha = 1;
}

/** Two colours, one for the top and one for the bottom. */
export function tint(
  { pen, width, height }: Sheet,
  mode: GlobalCompositeOperation,
  alpha: number,
  top: string,
  bottom: string,
) {
  pen.globalCompositeOperation = mode;
  pen.globalAlpha = alpha;
  pen.fillStyle = fall(pen, 0, height, top, bottom);
  pen.fillRect(0, 0, width, height);
  reset(pen);
}

export function vignette({ pen, width, height }: Sheet, colour: string) {
  pen.fillStyle = corners(pen, [0.38, "rgba(0,0,0,0)"], [0.58, colour]);
  pen.fillRect(0, 0, width, height);
}

/** The tooth of paper, or the grain of a film. */
export function noise({ pen, width, height, random }: Sheet, alpha: number) {
  const tile = createCanvas(256, 256);
  const context = tile.getContext("2d");
  const image = context.createImageData(256, 256);
  for (let at = 0; at < image.data.length; at += 4) {
    image.data.fill(random.next() * 255, at, at + 3);
    image.data[at + 3] = 255;
  }
  context.putImageData(image, 0, 0);
  pen.globalCompositeOperation = "soft-light";
  pen.globalAlpha = alpha;
  pen.fillStyle = pen.createPattern(tile, "repeat")!;
  pen.fillRect(0, 0, width, height);
  reset(pen);
}

/** Lets light fall on a picture from above, as if what is bright on it stood out. */
export function emboss({ canvas, pen }: Sheet, high: number) {
  const relief = createCanvas(canvas.width, canvas.height);
  const brush = relief.getContext("2d");
  brush.filter = `grayscale(1) blur(${high / 3}px)`;
  brush.drawImage(canvas, 0, 0);
  // Against itself a little lower, and turned round, only its slopes remain.
  brush.filter = `grayscale(1) invert(1) blur(${high / 3}px)`;
  brush.globalAlpha = 0.5;
  brush.drawImage(canvas, -high / 2, -high);
  pen.globalCompositeOperation = "overlay";
  pen.filter = "contrast(3)";
  pen.drawImage(relief, 0, 0);
  reset(pen);
}

/** Softens small things away and leaves a few steps of light. */
export function flatten(sheet: Sheet, steps: number, softness: number) {
  grade(sheet, `blur(${softness}px)`);
  const { pen, width, height } = sheet;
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
export function linesOf(sheet: Sheet, strength: number, least: number, colour: string): Canvas {
  const { canvas, width, height } = sheet;
  // Found in a small copy, they are as broad in a large picture.
  const size = Math.min(1, 560 / width);
  const small = createCanvas(Math.round(width * size), Math.round(height * size));
  small.getContext("2d").drawImage(canvas, 0, 0, small.width, small.height);
  const lines = contours(small, strength, least);
  const pen = lines.getContext("2d");
  pen.globalCompositeOperation = "source-in";
  pen.fillStyle = colour;
  pen.fillRect(0, 0, lines.width, lines.height);
  return lines;
}

export function lay({ pen, width, height }: Sheet, layer: Canvas, alpha: number) {
  pen.globalAlpha = alpha;
  pen.drawImage(layer, 0, 0, width, height);
  reset(pen);
}

/** A rim of bare paper, uneven as a brush leaves it. */
export function paperRim({ pen, width, height, random }: Sheet, part: number, colour: string) {
  const rim = createCanvas(width, height);
  const paper = rim.getContext("2d");
  paper.fillStyle = colour;
  paper.fillRect(0, 0, width, height);
  const edge = Math.min(width, height) * part;
  const wander = () => edge * random.between(0.5, 1.3);
  const line: [number, number][] = [];
  const count = 14;
  for (let at = 0; at < count; at++)
    line.push([edge + ((width - 2 * edge) * at) / count, wander()]);
  for (let at = 0; at < count; at++)
    line.push([width - wander(), edge + ((height - 2 * edge) * at) / count]);
  for (let at = count; at > 0; at--)
    line.push([edge + ((width - 2 * edge) * at) / count, height - wander()]);
  for (let at = count; at > 0; at--)
    line.push([wander(), edge + ((height - 2 * edge) * at) / count]);
  paper.globalCompositeOperation = "destination-out";
  paper.filter = `blur(${edge * 0.16}px)`;
  paper.fill(flow(line, true));
  pen.drawImage(rim, 0, 0);
}

/** Short strokes that all lean alike. */
export function hatch({ pen, width, height, random }: Sheet) {
  pen.globalCompositeOperation = "soft-light";
  pen.lineCap = "round";
  for (let stroke = 0; stroke < 2600; stroke++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = width * random.between(0.012, 0.045);
    pen.strokeStyle = random.chance(0.6) ? "rgba(255,255,255,0.24)" : "rgba(60,30,20,0.2)";
    pen.lineWidth = width * random.between(0.0012, 0.0035);
    pen.beginPath();
    pen.moveTo(x, y);
    pen.lineTo(x + long * 0.7, y - long);
    pen.stroke();
  }
  reset(pen);
}

/** Drops of water that pushed the colour aside. */
export function blots({ pen, width, height, random }: Sheet) {
  for (let blot = 0; blot < 9; blot++) {
    const x = random.next() * width,
      y = random.next() * height,
      size = width * random.between(0.04, 0.2);
    pen.fillStyle = halo(
      pen,
      [x, y],
      size * 0.4,
      size,
      [0, "rgba(255,255,255,0.2)"],
      [0.86, "rgba(255,255,255,0.06)"],
      [0.93, "rgba(60,90,120,0.09)"],
      [1, "rgba(60,90,120,0)"],
    );
    disc(pen, x, y, size);
  }
}
