import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { css } from "../renderer/colour";
import { blank, boxes, ramp } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import type { Mood } from "./mood";

/** What makes one picture of the layers: light that spills over, a common tint, and the lens. */
export function finish(pen: SKRSContext2D, width: number, height: number, mood: Mood) {
  spill(pen, width, height, mood);
  pen.save();
  pen.globalCompositeOperation = "multiply";
  pen.drawImage(lens(width, height), 0, 0);
  pen.restore();
}

export function spill(
  pen: SKRSContext2D,
  width: number,
  height: number,
  { glow, sky, sun: [x, y] }: Mood,
) {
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
  pen: SKRSContext2D,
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
  boxes(pen, pen.createPattern(grain(), "repeat")!)`0 0 ${width} ${height}`;
  return last;
}

let tile: Canvas | undefined;

function grain(): Canvas {
  if (tile) return tile;
  tile = createCanvas(256, 256);
  const pen = tile.getContext("2d");
  const image = pen.createImageData(256, 256);
  const random = createRandom(7);
  for (let at = 3; at < image.data.length; at += 4)
    image.data[at] = random.next() * random.next() * 5;
  pen.putImageData(image, 0, 0);
  return tile;
}
