import type { Canvas } from "@napi-rs/canvas";
import { readBrief, type Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { mix, scale, white } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, fall, halo, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { type Bust, bustOn } from "./bust";
import type { Face } from "./sight";
import { soften } from "./sitter";

/** Where the eyes are, and how far they are from the mouth, in parts of the height. */
const EYES = 0.36,
  UNIT = 0.112;

/**
 * Two pictures on one piece of film: someone as they are, and the place that words name, which shows where they are
 * dark. Their face stays clear, and below their shoulders only the place is left.
 */
export function exposeTwice(photo: Picture, face: Face, wish: Wish): Canvas {
  const { text, seed, width, height } = wish;
  const brief = readBrief(`${text} 写真`, seed);
  const mood = moodOf(brief);
  const view = onChest(paint({ ...brief, subject: { kind: "view" } }, width, height));
  const paper = mix(mix(mood.sky[2], mood.glow, 0.3), white, 0.8);
  const pen = blank(width, height);
  pen.fillStyle = fall(pen, 0, height, paper, scale(paper, 0.9));
  pen.fillRect(0, 0, width, height);
  pen.globalAlpha = 0.3;
  pen.drawImage(around(view), 0, 0);
  pen.globalAlpha = 1;
  pen.drawImage(filmOf(placed(bustOn(photo, face), width, height), view), 0, 0);
  finish(pen, width, height, mood);
  return pen.canvas;
}

/** Where a chest is, in parts of the height. */
const chest = [0.62, 0.86] as const;

/** The same view, moved so that most of what it shows lies on a chest. */
function onChest(view: Canvas): Canvas {
  const { width, height } = view;
  const rows = detailsOf(view);
  const detailsAt = (by: number) => {
    const [from, to] = chest.map((part) => Math.round((part - by) * rows.length));
    return rows.slice(Math.max(0, from!), to).reduce((sum, row) => sum + row, 0);
  };
  const [by = 0] = range(11)
    .map((step) => 0.03 * step)
    .sort((one, other) => detailsAt(other) - detailsAt(one));
  const pen = blank(width, height);
  pen.filter = "saturate(0.8) contrast(1.15)";
  pen.drawImage(view, 0, by * height);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = fall(pen, by * height, (by + 0.3) * height, "#0000", "#000");
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

/** How much there is to see in each row of a small copy: so much neighbours differ. */
function detailsOf(view: Canvas): number[] {
  const { data, width, height } = pixelsOf(copyOf(view, 160));
  return range(height).map((y) =>
    range(width - 1).reduce((sum, x) => {
      const at = y * width + x;
      return sum + Math.abs(luma(data[at]!) - luma(data[at + 1]!));
    }, 0),
  );
}

/** What of a view goes on beside a figure, fading into the paper. */
function around(view: Canvas): Canvas {
  const { width, height } = view;
  const pen = copyOf(view).getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  const fade = [
    [0, "#000"],
    [0.5, "#0008"],
    [1, "#0000"],
  ] as const;
  pen.fillStyle = halo(pen, [width / 2, 0.72 * height], 0.2 * width, 0.62 * width, ...fade);
  pen.fillRect(0, 0, width, height);
  return pen.canvas;
}

function placed({ picture, eyes, unit }: Bust, width: number, height: number): Canvas {
  const pen = blank(width, height);
  const size = (UNIT * height) / unit;
  const left = width / 2 - eyes[0] * size;
  const [wide, high] = [picture.width * size, picture.height * size];
  pen.drawImage(picture, left, EYES * height - eyes[1] * size, wide, high);
  soften(pen, left, left + wide);
  return pen.canvas;
}

/** A figure through whose shadows a view is seen. */
function filmOf(figure: Canvas, view: Canvas): Canvas {
  const { width, height } = figure;
  const pen = figure.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const seen = view.getContext("2d").getImageData(0, 0, width, height).data;
  const unit = UNIT * height;
  for (let dot = 0; dot < width * height; dot++) {
    const at = 4 * dot;
    if (data[at + 3] === 0) continue;
    const across = ((dot % width) - width / 2) / unit,
      down = (Math.floor(dot / width) - EYES * height) / unit;
    const light = (0.3 * data[at]! + 0.6 * data[at + 1]! + 0.1 * data[at + 2]!) / 255;
    const isFace = smooth(1.5, 0.9, Math.hypot(across / 1.05, (down - 0.35) / 1.5));
    const much =
      (seen[at + 3]! / 255) *
      (1 - isFace) *
      Math.max(
        (0.3 + 0.6 * smooth(1, 2, down)) * smooth(0.6, 0.15, light),
        0.85 * smooth(1.9, 3.4, down),
      );
    for (const part of [0, 1, 2]) {
      const through = seen[at + part]! * (0.55 + 0.6 * light);
      data[at + part] = data[at + part]! * (1 - much) + through * much;
    }
    data[at + 3]! *= smooth(5.7, 4.4, down);
  }
  pen.putImageData(image, 0, 0);
  return figure;
}
