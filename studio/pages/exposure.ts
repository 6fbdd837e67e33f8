import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Sitter } from "../photos/sitter";
import { type Brief, readBrief, type Wish, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paint, paintLayers } from "../picture/picture";
import { css, mix, scale, white } from "../renderer/colour";
import { fall, halo } from "../renderer/paint";

/** The face keeps its own colours; around it the landscape comes through. */
function faceOf(figure: Canvas, [x, y]: readonly [number, number]): Canvas {
  const { width, height } = figure;
  const face = createCanvas(width, height);
  const pen = face.getContext("2d");
  pen.drawImage(figure, 0, 0);
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = halo(
    pen,
    [x * width, y * height],
    width * 0.1,
    width * 0.27,
    [0, "rgba(0,0,0,0.94)"],
    [1, "rgba(0,0,0,0)"],
  );
  pen.fillRect(0, 0, width, height);
  return face;
}

/** The landscape as far as the figure reaches, darker where the figure is dark. */
function fill(figure: Canvas, view: Canvas): Canvas {
  const { width, height } = figure;
  const film = createCanvas(width, height);
  const pen = film.getContext("2d");
  pen.filter = "contrast(1.5) brightness(0.8) saturate(1.3)";
  pen.drawImage(view, 0, 0);
  pen.filter = "grayscale(1) contrast(1.2) brightness(1.5)";
  pen.globalCompositeOperation = "multiply";
  pen.globalAlpha = 0.6;
  pen.drawImage(figure, 0, 0);
  pen.filter = "none";
  pen.globalAlpha = 1;
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(figure, 0, 0);
  return film;
}

/** What grows out of the figure: the landscape around it, fading into the paper. */
function growth(view: Canvas, side: number): Canvas {
  const { width, height } = view;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.filter = "contrast(1.4) saturate(0.85) brightness(1.05)";
  pen.drawImage(view, 0, 0);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-in";
  const x = width * (0.5 + side * 0.2),
    y = height * 0.62;
  pen.fillStyle = halo(
    pen,
    [x, y],
    width * 0.12,
    width * 0.62,
    [0, "rgba(0,0,0,0.85)"],
    [0.6, "rgba(0,0,0,0.45)"],
    [1, "rgba(0,0,0,0)"],
  );
  pen.fillRect(0, 0, width, height);
  return canvas;
}

/** Two pictures on one piece of film: a figure, and the place that the words name. */
export function exposeTwice({
  text,
  seed,
  width,
  height,
  sitter,
}: Wish & { sitter?: Sitter }): Canvas {
  const brief = readBrief(`${text} 写真`, seed);
  const portrait: Brief = {
    ...withShot(brief, "close"),
    mood: "studio",
    ...(sitter && { sitter }),
  };
  const view = paint({ ...brief, subject: { kind: "view" } }, width, height);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const { sky, glow } = moodOf(brief);
  const paper = mix(mix(sky[2], glow, 0.3), white, 0.72);
  pen.fillStyle = fall(pen, 0, height, css(paper), css(scale(paper, 0.84)));
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(growth(view, brief.side), 0, 0);
  pen.globalCompositeOperation = "source-over";
  const { subject: figure } = paintLayers(portrait, width, height);
  if (figure) {
    pen.drawImage(fill(figure, view), 0, 0);
    pen.drawImage(faceOf(figure, [0.5, 0.41]), 0, 0);
  }
  finish(pen, width, height, moodOf(portrait));
  return canvas;
}
