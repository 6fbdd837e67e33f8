import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { type Brief, dressed } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paint, paintLayers } from "../picture/picture";
import { copyOf, fillWith, meanOf, type Picture, redraw, spot } from "../renderer/paint";
import { cutFigure } from "./figure";

/** A picture's own light and colours: their middle, and how far they reach from it. */
function palette(picture: Picture) {
  const size = 48;
  const small = createCanvas(size, size);
  const pen = small.getContext("2d");
  pen.drawImage(picture, 0, 0, size, size);
  const { data } = pen.getImageData(0, 0, size, size);
  return [0, 1, 2].map((part) => {
    let sum = 0,
      squares = 0;
    for (let at = part; at < data.length; at += 4) {
      sum += data[at]!;
      squares += data[at]! ** 2;
    }
    const middle = sum / size ** 2;
    return { middle, reach: Math.sqrt(Math.max(1, squares / size ** 2 - middle ** 2)) };
  });
}

/** Paints something new with the photo's colours: clothes as they are worn there, and its light. */
export function paintAfter(photo: Picture, brief: Brief, width: number, height: number): Canvas {
  const fifth = (across: number, down: number) =>
    meanOf(photo, across * photo.width, down * photo.height, photo.width / 5, photo.height / 5);
  const worn = fifth(0.4, 0.72),
    behind = fifth(0, 0.2),
    above = fifth(0.4, 0.3);
  const canvas = paint(dressed(brief, [worn, behind, above]), width, height);
  takeColours(canvas, photo);
  return canvas;
}

/** Brings a drawing nearer to the light and colours of a photo. */
function takeColours(canvas: Canvas, photo: Picture) {
  const wanted = palette(photo);
  const tables = palette(canvas).map(({ middle, reach }, part) => {
    const to = wanted[part]!;
    const stretch = Math.min(1.6, Math.max(0.6, to.reach / reach));
    return Uint8ClampedArray.from({ length: 256 }, (_, value) => {
      const moved = (value - middle) * stretch + to.middle;
      return (value + moved) / 2;
    });
  });
  redraw(canvas, (data) => {
    for (let at = 0; at < data.length; at += 4)
      for (const part of [0, 1, 2]) data[at + part] = tables[part]![data[at + part]!]!;
  });
}

/** The scene of a drawing without anyone in it, out of focus. */
function backdrop(brief: Brief, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const { back } = paintLayers({ ...brief, subject: { kind: "view" } }, width, height);
  const blur = height * 0.008;
  pen.filter = `blur(${blur}px)`;
  pen.drawImage(back, -2 * blur, -2 * blur, width + 4 * blur, height + 4 * blur);
  pen.filter = "none";
  return canvas;
}

/** What the photo shows, in the place that the drawing describes. */
export function keepPhoto(photo: Picture, brief: Brief, width: number, height: number) {
  const canvas = backdrop(brief, width, height);
  const pen = canvas.getContext("2d");
  const subject = cutFree(photo);
  if (subject) stand(pen, subject, width, height);
  else pen.drawImage(softEdged(photo, width, height), 0, 0);
  finish(pen, width, height, moodOf(brief));
  return canvas;
}

/** What a photo shows, without what is around it. */
export interface Subject {
  picture: Canvas;
  /** It ends above the lower edge of the photo. */
  isWhole: boolean;
}

function stand(pen: SKRSContext2D, { picture, isWhole }: Subject, width: number, height: number) {
  const size = Math.min((width * 0.88) / picture.width, (height * 0.8) / picture.height);
  const wide = picture.width * size,
    high = picture.height * size;
  // What the photo cuts off at its foot is cut off here as well.
  const top = isWhole ? height * 0.93 - high : Math.max(height - high, height * 0.12);
  if (isWhole) spot(pen, width / 2, top + high, wide * 0.6, height * 0.04, [0, 0, 0], 0.6);
  pen.drawImage(picture, (width - wide) / 2, top, wide, high);
}

/** The subject without its ground, if there is one. */
export function cutFree(photo: Picture): Subject | undefined {
  const small = copyOf(photo, 900);
  const figure = cutFigure(small);
  if (!figure) return undefined;
  const { left, right, top, foot } = figure;
  const picture = createCanvas(Math.ceil(right - left), Math.ceil(foot - top));
  picture.getContext("2d").drawImage(figure.picture, -left, -top);
  return { picture, isWhole: foot < small.height * 0.985 };
}

/** The photo over the whole picture, with the drawing's own scene around its edges. */
function softEdged(photo: Picture, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const edge = Math.min(width, height) * 0.13;
  pen.filter = `blur(${edge * 0.6}px)`;
  pen.beginPath();
  pen.roundRect(edge, edge * 1.2, width - 2 * edge, height * 1.3, width * 0.3);
  pen.fill();
  pen.filter = "none";
  pen.globalCompositeOperation = "source-in";
  fillWith(pen, photo, [width, height]);
  return canvas;
}
