import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { css } from "../renderer/colour";
import { blank, boxes, type Pen, ramp, redraw } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Mood } from "./mood";

/** What makes one picture of the layers: light that spills over, a common tint, and the lens. */
export function finish(pen: Pen, width: number, height: number, mood: Mood) {
  spill(pen, width, height, mood);
  pen.save();
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(lens(width, height), 0, 0);
  pen.restore();
}

export function spill(pen: Pen, width: number, height: number, { glow, sky, sun: [x, y] }: Mood) {
  const soft = blank(Math.ceil(width / 6), Math.ceil(height / 6));
  soft.filter = `blur(${Math.max(2, width / 130)}px) brightness(0.72) contrast(1.9)`;
  soft.drawImage(pen.canvas, 0, 0, soft.canvas.width, soft.canvas.height);
  pen.save();
  pen.globalCompositeOperation = "screen";
  pen.globalAlpha = 0.24;
  pen.drawImage(soft.canvas, 0, 0, width, height);
  pen.globalCompositeOperation = "soft-light";
  // Laid over itself a picture gets deeper colours.
  pen.globalAlpha = 0.2;
  pen.drawImage(pen.canvas, 0, 0);
  pen.globalAlpha = 0.14;
  pen.fillStyle = ramp(
    pen,
    [width * x, height * y],
    [width * (1 - x), height],
    [0, css(glow)],
    [1, css(sky[0])],
  );
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

/** Colours from around the middle to the corners; the distances are parts of the shorter side and of the diagonal. */
export function corners(
  pen: Pen,
  [near, middle]: readonly [number, string],
  [far, edge]: readonly [number, string],
) {
  const { width, height } = pen.canvas;
  const x = width / 2;
  const gradient = pen.createRadialGradient(
    ...([x, height * 0.45, Math.min(width, height) * near] as const),
    ...([x, height / 2, Math.hypot(width, height) * far] as const),
  );
  gradient.addColorStop(0, middle);
  gradient.addColorStop(1, edge);
  return gradient;
}

let last: Canvas | undefined;

/** Darker corners and grain, to be multiplied onto a picture; the last one is kept. */
export function lens(width: number, height: number): Canvas {
  if (last?.width === width && last.height === height) return last;
  last = createCanvas(width, height);
  const pen = last.getContext("2d");
  boxes(pen, corners(pen, [0.45, "#fff"], [0.62, "rgb(212,206,222)"]))`0 0 ${width} ${height}`;
  pen.globalAlpha = 0.03;
  boxes(pen, grainOn(pen))`0 0 ${width} ${height}`;
  return last;
}

let tile: Canvas | undefined;

/** The tooth of paper, or the grain of a film. */
export function grainOn(pen: Pen) {
  if (!tile) {
    const random = createRandom(7);
    let last = 0.5;
    tile = redraw(createCanvas(256, 256), (data) => {
      for (let at = 0; at < data.length; at += 4) {
        // Each dot takes after the one beside it: fibres, not sand.
        last = (last + random.next()) / 2;
        data.fill(last * 255, at, at + 3);
        data[at + 3] = 255;
      }
    });
  }
  return pen.createPattern(tile, "repeat")!;
}
