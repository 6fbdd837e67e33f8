import type { Canvas } from "@napi-rs/canvas";
import { asDrawing } from "../../photos/asDrawing";
import { alphaOf, frameOf, masked, sharesOf } from "../../photos/mask";
import { meansOf } from "../../photos/means";
import { range, smooth } from "../../renderer/curves";
import { family } from "../../renderer/fonts";
import {
  blank,
  boxes,
  copyOf,
  type Dot,
  fall,
  oval,
  type Pen,
  ramp,
  spot,
  straight,
  sweep,
} from "../../renderer/paint";
import { upright } from "../faces";
import { chinOf, type Head } from "../head";
import { lay } from "../lay";
import type { Scene } from "../scene";
import { warp } from "../warp";
import { enlargeEyes, smoothen } from "./drawn";
import { glare, pieces } from "./pieces";
import type { Trick } from "./trick";

/** Printed layer by layer, put on its stand, and turned before its box. */
export const figurine: Trick = (scene) => {
  const { width, height } = scene;
  const toy = scene.repainted((pen) => varnish(pen, scene.head));
  const still = stunted(
    toy.figure(0, { bearing: upright, eyes: [0, 0] }, scene.sides()),
    scene.head,
  );
  const { left, right, top, foot } = frameOf(alphaOf(still.getContext("2d")), width, 128);
  const bench = benchOf(scene);
  const size = Math.min((0.64 * height) / (foot - top), (0.72 * width) / (right - left));
  const floor = 0.84 * height,
    high = (foot - top) * size,
    round = Math.min(0.42 * width, 0.62 * (right - left) * size);
  const under: Dot = [(left + right) / 2, foot];
  const canvas = blank(width, height);
  const put = (moved: number) => {
    canvas.clearRect(0, 0, width, height);
    canvas.save();
    clipRound(canvas, floor, round);
    const by: Dot = [(width / 2 - under[0]) * moved, (floor - foot + 0.12 * round) * moved];
    lay(canvas, still, under, { size: 1 + (size - 1) * moved, by });
    canvas.restore();
    return canvas.canvas;
  };
  const turned = blownUp(put(1), Math.min(THICK * width, 0.2 * (right - left) * size));
  return (pen, beat) => {
    const moved = smooth(1.2, 2.8, beat),
      printed = smooth(3, 7.2, beat);
    pen.drawImage(scene.alive(beat), 0, 0);
    lay(pen, bench, [0, 0], { alpha: moved });
    if (moved === 0) return;
    stand(pen, [width / 2, floor], round, beat);
    const figure = put(moved);
    if (moved === 1) turned(figure, 0.3 * smooth(7, 8, beat) * Math.sin((beat - 7) * 1.6));
    grow(pen, figure, floor - high * 1.04 * printed, printed, beat);
    shine(pen, beat, floor, high);
  };
};

/** No part of a toy is thicker, compared to the film: an arm that is stretched out would be black below. */
const THICK = 0.065;

/** How small the body of a toy is below its head, from near and if all of it is seen. */
const BUST = 0.8,
  SMALL = 0.52;

/** Somebody with the large head of a toy: all that is below their chin gets smaller. */
function stunted(figure: Canvas, head: Head): Canvas {
  const { at, unit } = head;
  // A jaw that gets smaller as well would be pointed.
  const [x, y] = at(0, chinOf(head)[1] + 0.15);
  const { width, height } = figure;
  const pen = figure.getContext("2d");
  const { foot } = frameOf(alphaOf(pen), width, 128);
  const small = BUST + (SMALL - BUST) * smooth(6, 13, (foot - y) / unit);
  // What would come from beyond an edge comes from the edge, where nothing is.
  for (const [left, top, wide, high] of [
    [0, height - 3, width, 3],
    [0, 0, 3, height],
    [width - 3, 0, 3, height],
  ] as const)
    pen.clearRect(left, top, wide, high);
  warp(figure, (column, row) => {
    const more = (1 / small - 1) * smooth(0, 0.9 * unit, row - y);
    return [(x - column) * more, (y - row) * more];
  });
  return figure;
}

/** The longer side at which it is known how far a figure stands out, and how far it is round at its edges there. */
const fine = 300,
  edges = [2, 5, 10, 16];

/** Makes a flat figure round, as thick as told, with the light of a lamp on it; then it can be turned a little. */
function blownUp(figure: Canvas, thick: number): (figure: Canvas, turn: number) => void {
  const small = copyOf(figure, fine);
  const { width, height } = small;
  const size = width / figure.width;
  const cover = sharesOf(small, small);
  const inner = edges.map((reach) => meansOf(cover, width, height, reach));
  const round = cover.map((_, dot) => {
    const sum = inner.reduce((sum, mean) => sum + Math.max(0, 2 * mean[dot]! - 1), 0);
    return Math.sqrt(sum / edges.length);
  });
  const high = meansOf(meansOf(round, width, height, 2), width, height, 2);
  const heightAt = (x: number, y: number) =>
    high[
      Math.floor(Math.min(height - 1, y * size)) * width + Math.floor(Math.min(width - 1, x * size))
    ]!;

  /** How bright each place is in a light that stands still while the figure turns. */
  function lit(turn: number): readonly Canvas[] {
    const [shade, gloss] = [blank(width, height), blank(width, height)];
    const images = [shade, gloss].map((pen) => pen.createImageData(width, height));
    const steep = 0.75 * thick * size;
    for (let dot = width; dot < cover.length - width; dot++) {
      if (cover[dot] === 0) continue;
      const across = steep * (high[dot - 1]! - high[dot + 1]!) + 0.5 * turn,
        down = steep * (high[dot - width]! - high[dot + width]!);
      const toLamp = (0.72 - 0.45 * across - 0.53 * down) / Math.hypot(across, down, 1);
      const value = 128 + 90 * (toLamp - 0.72);
      images[0]!.data.set([value, value, value, 255 * cover[dot]!], 4 * dot);
      images[1]!.data.set([255, 255, 255, 60 * cover[dot]! * smooth(0.96, 1, toLamp)], 4 * dot);
    }
    shade.putImageData(images[0]!, 0, 0);
    gloss.putImageData(images[1]!, 0, 0);
    return [shade.canvas, gloss.canvas];
  }

  return (seen, turn) => {
    const pen = seen.getContext("2d");
    const [shade, gloss] = lit(turn);
    lay(pen, shade!, [0, 0], { size: 1 / size, as: "hard-light" });
    lay(pen, gloss!, [0, 0], { size: 1 / size, as: "screen" });
    const [middle, narrow] = [seen.width / 2, 1 - Math.cos(turn)];
    if (turn !== 0)
      warp(seen, (x, y) => [
        thick * Math.sin(turn) * (heightAt(x, y) - 0.5) - (x - middle) * narrow,
        0,
      ]);
  };
}

/** What is new and varnished sparkles. */
function shine(pen: Pen, beat: number, floor: number, high: number) {
  const { width, height } = pen.canvas;
  const span = Math.min(width, 0.75 * height);
  for (const { x, y, size, start } of pieces(14, 19)) {
    const light = smooth(7.2, 7.8, beat) * Math.max(0, Math.sin(beat * 2.4 + start * 6.3)) ** 3;
    glare(pen, [width * (0.2 + 0.6 * x), floor - high * y], 0.08 * span * size, light);
  }
}

/** A figure ends below in a bow, as its stand does. */
function clipRound(pen: Pen, floor: number, round: number) {
  const { width } = pen.canvas;
  pen.beginPath();
  pen.ellipse(width / 2, floor, 0.94 * round, 0.12 * round, 0, 0, Math.PI);
  pen.rect(-width, -floor, 3 * width, 2 * floor);
  pen.clip();
}

/** What is above the layer that is being printed is seen as light only. */
function grow(pen: Pen, figure: Canvas, layer: number, printed: number, beat: number) {
  const { width, height } = figure;
  const alpha = (0.25 + 0.08 * Math.sin(beat * 20)) * smooth(1, 0.98, printed);
  const filter = "grayscale(1) sepia(1) hue-rotate(150deg) saturate(4)";
  lay(pen, figure, [0, 0], { alpha, filter, as: "screen" });
  pen.save();
  pen.beginPath();
  pen.rect(0, layer, width, height);
  pen.clip();
  pen.drawImage(figure, 0, 0);
  pen.restore();
  if (printed > 0 && printed < 1) nozzle(pen, layer, beat);
}

/** Even colours and the shine of lacquer, with light from the left and a bright rim. */
function varnish(pen: Pen, head: Head) {
  const { at, unit } = head;
  const { canvas } = pen;
  enlargeEyes(canvas, head, 0.18);
  const fine = copyOf(canvas);
  smoothen(fine, 0.06 * unit);
  asDrawing(canvas, 0.3 * unit, 0);
  // Faces would lose their nose and mouth.
  const face = blank(canvas.width, canvas.height);
  const [x, y] = at(0, -0.4);
  for (const _ of range(3)) spot(face, x, y, 1.6 * unit, 1.9 * unit, [0, 0, 0], 1);
  pen.drawImage(masked(fine, face.canvas), 0, 0);
  const before = copyOf(canvas);
  lay(pen, before, [0, 0], { filter: "saturate(1.15) contrast(1.05)" });
  const lit = `grayscale(1) contrast(2.6) brightness(0.62) blur(${canvas.width / 150}px)`;
  lay(pen, before, [0, 0], { filter: lit, as: "screen", alpha: 0.12 });
  pen.globalCompositeOperation = "soft-light";
  const shine = ["rgba(255,250,235,0.5)", "rgba(128,128,128,0)", "rgba(20,30,70,0.55)"];
  pen.fillStyle = sweep(pen, 0, canvas.width, ...shine);
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.globalCompositeOperation = "source-over";
}

/** A desk with the box in which such a figure is sold. */
function benchOf({ width, height, span, ground }: Scene) {
  const pen = blank(width, height);
  const filter = `blur(${width / 40}px) brightness(0.5)`;
  lay(pen, ground(), [width / 2, height / 2], { size: 1.1, filter });
  pen.fillStyle = fall(pen, 0.74 * height, height, "#b98a5c", "#5d3b20");
  pen.fillRect(0, 0.74 * height, width, height);
  const wide = Math.min(0.86 * width, 1.02 * span),
    high = 0.72 * height;
  pen.translate((width - wide) / 2, 0.8 * height - high);
  const box = (x: number, y: number, right: number, low: number) => {
    pen.beginPath();
    pen.roundRect(x * wide, y * high, (right - x) * wide, (low - y) * high, 0.03 * wide);
    pen.fill();
  };
  const colours = [[0, "#ff6f91"] as const, [0.5, "#845ec2"] as const, [1, "#2c73d2"] as const];
  pen.shadowColor = "rgba(0,0,0,0.5)";
  pen.shadowBlur = 0.05 * width;
  pen.fillStyle = ramp(pen, [0, 0], [wide, high], ...colours);
  box(0, 0, 1, 1);
  pen.shadowBlur = 0;
  pen.fillStyle = fall(pen, 0, high, "#2f3558", "#0f1226");
  box(0.06, 0.14, 0.94, 0.94);
  const text = "限量手办 No.001";
  pen.fillStyle = "#fff";
  pen.font = `900 ${0.08 * wide}px ${family("sans", text)}`;
  pen.fillText(text, 0.07 * wide, 0.1 * high);
  return pen.canvas;
}

/** A round stand that turns. */
function stand(pen: Pen, [x, y]: Dot, wide: number, beat: number) {
  pen.fillStyle = "rgba(0,0,0,0.4)";
  oval(pen, x, y + 0.17 * wide, 1.12 * wide, 0.2 * wide);
  pen.fillStyle = sweep(pen, x - wide, x + wide, "#8d93a6", "#f5f7fc", "#767c90");
  oval(pen, x, y + 0.09 * wide, wide, 0.16 * wide);
  pen.fillStyle = sweep(pen, x - wide, x + wide, "#eef1f8", "#ffffff", "#c3c8d6");
  oval(pen, x, y, wide, 0.16 * wide);
  pen.fillStyle = "#ff6f91";
  for (const mark of range(16)) {
    const way = mark * (Math.PI / 8) + beat * 0.35;
    if (Math.sin(way) < 0) continue;
    oval(
      pen,
      x + 0.97 * wide * Math.cos(way),
      y + 0.05 * wide + 0.16 * wide * Math.sin(way),
      0.02 * wide,
      0.025 * wide,
    );
  }
}

/** The layer that is being printed: a line of light, and what prints it. */
function nozzle(pen: Pen, y: number, beat: number) {
  const { width } = pen.canvas;
  pen.fillStyle = sweep(pen, 0, width, "#49f0ff00", "#b8fbff", "#49f0ff00");
  pen.fillRect(0, y - 0.004 * width, width, 0.008 * width);
  const x = width * (0.5 + 0.26 * Math.sin(beat * 9));
  glare(pen, [x, y], 0.14 * width, 0.9, "120,245,255");
  const [half, tip] = [0.05 * width, 0.04 * width];
  const metal = sweep(pen, x - half, x + half, "#3a3f4d", "#aab1c2", "#2b2f3a");
  boxes(pen, metal)`${x - half} ${y - 0.13 * width} ${2 * half} ${0.09 * width}`;
  straight(pen, metal)`${x} ${y}, ${x + half / 2} ${y - tip}, ${x - half / 2} ${y - tip}`;
}
