import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { blank } from "../renderer/paint";
import type { Vec } from "../renderer/space";

type Style = (canvas: Canvas) => void;

/** Changes each pixel's light without moving it. */
function recolour(
  canvas: Canvas,
  change: (...at: [red: number, green: number, blue: number, x: number, y: number]) => Vec,
) {
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const { data, width } = image;
  for (let at = 0; at < data.length; at += 4) {
    const pixel = at / 4;
    [data[at], data[at + 1], data[at + 2]] = change(
      data[at]!,
      data[at + 1]!,
      data[at + 2]!,
      pixel % width,
      (pixel / width) | 0,
    );
  }
  pen.putImageData(image, 0, 0);
}

const grey = (red: number, green: number, blue: number) => red * 0.3 + green * 0.59 + blue * 0.11;

/** Dark where the picture changes: what a pen would draw. */
export function contours(canvas: Canvas, strength: number, least = 14): Canvas {
  const { width, height } = canvas;
  const pen = blank(width, height);
  pen.filter = `blur(${width / 700}px)`;
  pen.drawImage(canvas, 0, 0);
  const { data } = pen.getImageData(0, 0, width, height);
  const light = (dot: number) => grey(data[dot * 4]!, data[dot * 4 + 1]!, data[dot * 4 + 2]!);
  const lines = pen.createImageData(width, height);
  for (let y = 1; y < height - 1; y++)
    for (let dot = y * width + 1; dot < (y + 1) * width - 1; dot++) {
      const change =
        Math.abs(light(dot + 1) - light(dot - 1)) +
        Math.abs(light(dot + width) - light(dot - width));
      lines.data[dot * 4 + 3] = Math.min(255, Math.max(0, (change - least) * strength));
    }
  pen.putImageData(lines, 0, 0);
  return pen.canvas;
}

/** What stands out so far is meant to be read: letters on a sign. */
const CLEAR = 45;

/** Takes small things away but leaves every edge: each dot gets the colour of its evenest corner. */
export function simplify(canvas: Canvas, reach: number) {
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const { data, width, height } = image;
  // Of all dots above and before: their red, green and blue, and the square of their light. It may run over.
  const row = (width + 1) * 4;
  const sums = new Int32Array(row * (height + 1));
  for (let y = 0, at = 0, to = row + 4; y < height; y++, to += 4)
    for (let x = 0; x < width; x++) {
      const square = Math.round(grey(data[at]!, data[at + 1]!, data[at + 2]!) ** 2);
      for (let part = 0; part < 4; part++, at++, to++) {
        const own = part < 3 ? data[at]! : square;
        sums[to] = (own + sums[to - 4]! + sums[to - row]! - sums[to - row - 4]!) | 0;
      }
    }
  for (let y = 0, at = 0; y < height; y++)
    for (let x = 0; x < width; x++, at += 4) {
      const own: Vec = [data[at]!, data[at + 1]!, data[at + 2]!];
      let least = Number.POSITIVE_INFINITY,
        best = own;
      for (let corner = 0; corner < 4; corner++) {
        const left = corner & 1 ? x : Math.max(0, x - reach),
          right = corner & 1 ? Math.min(width, x + reach + 1) : x + 1,
          top = corner & 2 ? y : Math.max(0, y - reach),
          foot = corner & 2 ? Math.min(height, y + reach + 1) : y + 1;
        const count = (right - left) * (foot - top);
        const a = foot * row + right * 4,
          b = foot * row + left * 4,
          c = top * row + right * 4,
          d = top * row + left * 4;
        const red = ((sums[a]! - sums[b]! - sums[c]! + sums[d]!) | 0) / count,
          green = ((sums[a + 1]! - sums[b + 1]! - sums[c + 1]! + sums[d + 1]!) | 0) / count,
          blue = ((sums[a + 2]! - sums[b + 2]! - sums[c + 2]! + sums[d + 2]!) | 0) / count,
          square = ((sums[a + 3]! - sums[b + 3]! - sums[c + 3]! + sums[d + 3]!) | 0) / count;
        const uneven = square - grey(red, green, blue) ** 2;
        if (uneven >= least) continue;
        least = uneven;
        best = [red, green, blue];
      }
      if (Math.abs(grey(...best) - grey(...own)) < CLEAR) data.set(best, at);
    }
  pen.putImageData(image, 0, 0);
}

export const styles = {
  ink(canvas) {
    const lines = contours(canvas, 2);
    recolour(canvas, (red, green, blue) => {
      const light = grey(red, green, blue),
        pale = 40 + 215 * Math.min(1, light / 225) ** 0.9;
      return [
        pale * 0.98 + (red - light) * 0.34,
        pale * 0.965 + (green - light) * 0.34,
        pale * 0.92 + (blue - light) * 0.34,
      ];
    });
    canvas.getContext("2d").drawImage(lines, 0, 0);
  },
  oil: (canvas) => simplify(canvas, Math.ceil(canvas.width * 0.005)),
  comic(canvas) {
    const lines = contours(canvas, 6, 22);
    simplify(canvas, Math.ceil(canvas.width * 0.003));
    canvas.getContext("2d").drawImage(lines, 0, 0);
  },
  sketch(canvas) {
    const lines = contours(canvas, 4.5);
    recolour(canvas, (red, green, blue, x, y) => {
      const light = grey(red, green, blue),
        hatch = (x + y) % 5 < 2 && light < 120 ? 26 : (x - y + 9999) % 6 < 2 && light < 70 ? 34 : 0;
      const paper = Math.min(250, 176 + light * 0.34) - hatch;
      return [paper, paper * 0.985, paper * 0.95];
    });
    canvas.getContext("2d").drawImage(lines, 0, 0);
  },
  pixel(canvas) {
    const wide = 96,
      tall = Math.round((wide * canvas.height) / canvas.width);
    const small = createCanvas(wide, tall);
    small.getContext("2d").drawImage(canvas, 0, 0, wide, tall);
    const flat = (value: number) => Math.round(value / 28) * 28;
    recolour(small, (red, green, blue) => [flat(red), flat(green), flat(blue)]);
    const pen = canvas.getContext("2d");
    pen.save();
    pen.imageSmoothingEnabled = false;
    pen.drawImage(small, 0, 0, canvas.width, canvas.height);
    pen.restore();
  },
  film: (canvas) =>
    recolour(canvas, (red, green, blue) => [red * 0.86 + 34, green * 0.82 + 28, blue * 0.66 + 42]),
  mono: (canvas) =>
    recolour(canvas, (red, green, blue) => {
      const light = grey(red, green, blue);
      const curve = 255 * (light / 255) ** 1.12;
      return [curve, curve, curve];
    }),
} satisfies Record<string, Style>;

export type StyleName = keyof typeof styles;
