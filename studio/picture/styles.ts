import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { blank, copyOf, redraw } from "../renderer/paint";
import type { Vec } from "../renderer/space";

type Style = (canvas: Canvas) => void;

/** Changes each pixel's light without moving it. */
function recolour(
  canvas: Canvas,
  change: (...at: [red: number, green: number, blue: number, x: number, y: number]) => Vec,
) {
  redraw(canvas, (data, { width }) => {
    for (let at = 0; at < data.length; at += 4) {
      const [x, y] = [(at / 4) % width, (at / 4 / width) | 0];
      data.set(change(data[at]!, data[at + 1]!, data[at + 2]!, x, y), at);
    }
  });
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

/** Corners that differ by less than this are taken alike, or cloth would look torn. */
const EVEN = 150;

/** Takes small things away but leaves every edge: each dot gets the colours around it, most of the evenest. */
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
      let all = 0,
        reds = 0,
        greens = 0,
        blues = 0;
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
        const uneven = Math.max(0, square - grey(red, green, blue) ** 2);
        const weight = 1 / (EVEN + uneven) ** 4;
        all += weight;
        reds += red * weight;
        greens += green * weight;
        blues += blue * weight;
      }
      const own = grey(data[at]!, data[at + 1]!, data[at + 2]!);
      if (Math.abs(grey(reds, greens, blues) / all - own) < CLEAR)
        data.set([reds / all, greens / all, blues / all], at);
    }
  pen.putImageData(image, 0, 0);
}

export const styles = {
  /** In cold light; all that stands in it is of steel. */
  steel: (canvas) => recolour(canvas, (red, green, blue) => [red * 0.9, green * 0.96, blue]),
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
  /** Only where it is darker than what is around it a pencil leaves much on the paper. */
  sketch(canvas) {
    const before = copyOf(canvas);
    const pen = canvas.getContext("2d");
    pen.save();
    for (const [mode, filter] of [
      ["source-over", ""],
      ["color-dodge", `invert(1) blur(${canvas.width / 60}px)`],
      ["multiply", "contrast(0.5) brightness(1.3)"],
    ] as const) {
      pen.globalCompositeOperation = mode;
      pen.filter = `grayscale(1) ${filter}`;
      pen.drawImage(before, 0, 0);
    }
    pen.restore();
    recolour(canvas, (light, _, __, x, y) => {
      const isHatched = (x + y) % 6 < 2 && light < 190;
      const paper = light * (isHatched ? 0.84 : 1);
      return [paper, paper * 0.985, paper * 0.95];
    });
  },
  pixel(canvas) {
    const wide = 120,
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
