import type { Canvas } from "@napi-rs/canvas";
import { type Brief, readBrief, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paint, paintLayers } from "../picture/picture";
import { mix, scale, white } from "../renderer/colour";
import { blank, boxes, type Dot, fall, halo } from "../renderer/paint";
import type { Layout } from "./collage";

type Fade = readonly (readonly [number, string])[];

/** A picture seen through a filter, as far as it lies around a place; the reach is in parts of its width. */
function partOf(
  picture: Canvas,
  [x, y]: Dot,
  [near, far]: Dot,
  fade: Fade,
  filter = "none",
): Canvas {
  const { width, height } = picture;
  const pen = blank(width, height);
  pen.filter = filter;
  pen.drawImage(picture, 0, 0);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = halo(pen, [x * width, y * height], near * width, far * width, ...fade);
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

/** Where a face is, in parts of the sides of its picture, and how far it reaches, in parts of the width. */
export interface Face {
  middle: Dot;
  reach: number;
}

/** The face keeps its own colours; around it the landscape comes through. */
const faceOf = (figure: Canvas, { middle, reach }: Face) =>
  partOf(figure, middle, [reach, 2 * reach], [[0, "rgba(0,0,0,0.94)"], clear]);

/** What grows out of the figure: the landscape around it, fading into the paper. */
function growth(view: Canvas, side: number): Canvas {
  const fade: Fade = [[0, "rgba(0,0,0,0.85)"], [0.6, "rgba(0,0,0,0.45)"], clear];
  const filter = "contrast(1.4) saturate(0.85) brightness(1.05)";
  return partOf(view, [0.5 + side * 0.2, 0.62], [0.12, 0.62], fade, filter);
}

const clear = [1, "rgba(0,0,0,0)"] as const;

/** The landscape as far as the figure reaches, darker where the figure is dark. */
function fill(figure: Canvas, view: Canvas): Canvas {
  const { width, height } = figure;
  const pen = blank(width, height);
  pen.filter = "contrast(1.25) brightness(0.85) saturate(1.1)";
  pen.drawImage(view, 0, 0);
  pen.filter = "grayscale(1) contrast(1.2) brightness(1.5)";
  pen.globalCompositeOperation = "multiply";
  pen.globalAlpha = 0.6;
  pen.drawImage(figure, 0, 0);
  pen.filter = "none";
  pen.globalAlpha = 1;
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(figure, 0, 0);
  return pen.canvas;
}

/** Where the painter puts the face of whoever is seen from near. */
const painted: Face = { middle: [0.5, 0.41], reach: 0.15 };

/** A figure that is filled with a landscape, but for the face. */
export function filledWith(view: Canvas, figure: Canvas, face = painted): Canvas {
  const pen = blank(figure.width, figure.height);
  pen.drawImage(fill(figure, view), 0, 0);
  pen.drawImage(faceOf(figure, face), 0, 0);
  return pen.canvas;
}

/** Two pictures on one piece of film: a figure, and the place that the words name. */
export const exposeTwice: Layout = ({ text, seed, width, height }) => {
  const brief = readBrief(`${text} 写真`, seed);
  const person: Brief = { ...withShot(brief, "close"), mood: "studio" };
  const view = paint({ ...brief, subject: { kind: "view" } }, width, height);
  const pen = blank(width, height);
  const { sky, glow } = moodOf(brief);
  const paper = mix(mix(sky[2], glow, 0.3), white, 0.72);
  boxes(pen, fall(pen, 0, height, paper, scale(paper, 0.84)))`0 0 ${width} ${height}`;
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(growth(view, brief.side), 0, 0);
  pen.globalCompositeOperation = "source-over";
  const { subject: figure } = paintLayers(person, width, height);
  if (figure) pen.drawImage(filledWith(view, figure), 0, 0);
  finish(pen, width, height, moodOf(person));
  return pen.canvas;
};
