import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { blank, copyOf } from "../renderer/paint";
import { createRandom } from "../renderer/random";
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

/** The dots of a picture, and how light each is; beside it, as at its edge. */
function read(pen: SKRSContext2D) {
  const { width, height } = pen.canvas;
  const { data } = pen.getImageData(0, 0, width, height);
  const light = (x: number, y: number) => {
    const row = Math.min(height - 1, Math.max(0, y)),
      at = (row * width + Math.min(width - 1, Math.max(0, x))) * 4;
    return grey(data[at]!, data[at + 1]!, data[at + 2]!);
  };
  /** How much lighter it gets to the right and downwards, from so far before to so far behind. */
  const change = (x: number, y: number, far: number) =>
    [light(x + far, y) - light(x - far, y), light(x, y + far) - light(x, y - far)] as const;
  return { data, change };
}

/** Dark where the picture changes: what a pen would draw. */
export function contours(canvas: Canvas, strength: number, least = 14): Canvas {
  const { width, height } = canvas;
  const pen = blank(width, height);
  pen.filter = `blur(${width / 700}px)`;
  pen.drawImage(canvas, 0, 0);
  const { change } = read(pen);
  const lines = pen.createImageData(width, height);
  for (let y = 1; y < height - 1; y++)
    for (let x = 1; x < width - 1; x++) {
      const [across, down] = change(x, y, 1);
      const dark = (Math.abs(across) + Math.abs(down) - least) * strength;
      lines.data[(y * width + x) * 4 + 3] = Math.min(255, Math.max(0, dark));
    }
  pen.putImageData(lines, 0, 0);
  return pen.canvas;
}

/** Repaints the picture with strokes, from broad to fine. */
function brush(canvas: Canvas, sizes: readonly number[], alpha: number) {
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  const { data, change } = read(pen);
  const random = createRandom(3);
  pen.save();
  pen.lineCap = "round";
  for (const size of sizes.map((part) => part * width)) {
    const count = (width * height) / (2 * size ** 2);
    for (let stroke = 0; stroke < count; stroke++) {
      const x = Math.floor(random.next() * width),
        y = Math.floor(random.next() * height);
      const [across, down] = change(x, y, Math.max(2, Math.round(size / 2)));
      // Strokes follow the forms; where nothing changes they lean alike.
      const isEven = Math.abs(across) + Math.abs(down) <= 10;
      const way = isEven ? random.between(0.3, 0.9) : Math.atan2(across, -down);
      const at = (y * width + x) * 4,
        shade = random.between(0.93, 1.07),
        long = size * random.between(0.8, 1.6);
      const colour = Array.from(
        data.subarray(at, at + 3),
        (part) => Math.min(255, part * shade) | 0,
      );
      pen.strokeStyle = `rgba(${colour},${alpha})`;
      pen.lineWidth = size * random.between(0.35, 0.6);
      pen.beginPath();
      pen.moveTo(x - Math.cos(way) * long, y - Math.sin(way) * long);
      pen.lineTo(x + Math.cos(way) * long, y + Math.sin(way) * long);
      pen.stroke();
    }
  }
  pen.restore();
}

/** How light its darkest and its lightest places are, but for a few dots. */
function rangeOf(canvas: Canvas): readonly [number, number] {
  const small = blank(64, 64);
  small.drawImage(canvas, 0, 0, 64, 64);
  const { data } = small.getImageData(0, 0, 64, 64);
  const lights = Array.from({ length: 64 * 64 }, (_, dot) =>
    grey(data[4 * dot]!, data[4 * dot + 1]!, data[4 * dot + 2]!),
  ).sort((one, other) => one - other);
  return [lights[80]!, lights.at(-80)!];
}

export const styles = {
  ink(canvas) {
    // However hazy it is, ink goes from black to the white of its paper.
    const [darkest, lightest] = rangeOf(canvas);
    const lines = contours(canvas, 3.2);
    brush(canvas, [0.018, 0.007], 0.4);
    recolour(canvas, (red, green, blue) => {
      const light = grey(red, green, blue),
        part = (light - darkest) / Math.max(40, lightest - darkest),
        pale = 45 + 210 * Math.min(1, Math.max(0, part)) ** 0.8;
      return [
        pale * 0.98 + (red - light) * 0.34,
        pale * 0.965 + (green - light) * 0.34,
        pale * 0.92 + (blue - light) * 0.34,
      ];
    });
    const pen = canvas.getContext("2d");
    pen.globalAlpha = 0.8;
    pen.drawImage(lines, 0, 0);
    pen.globalAlpha = 1;
  },
  oil(canvas) {
    const before = copyOf(canvas);
    brush(canvas, [0.02, 0.009, 0.0045], 0.8);
    // Faces are painted with more care than the broad brush has.
    const pen = canvas.getContext("2d");
    pen.globalAlpha = 0.6;
    pen.drawImage(before, 0, 0);
    pen.globalAlpha = 1;
  },
  comic(canvas) {
    const lines = contours(canvas, 6, 22);
    const dot = Math.max(3, canvas.width / 120);
    recolour(canvas, (red, green, blue, x, y) => {
      const light = grey(red, green, blue) + 1;
      const down = (x + y) / dot,
        up = (x - y) / dot + 999;
      const dotted = light < 70 && Math.hypot((down % 1) - 0.5, (up % 1) - 0.5) < 0.3;
      // Four flat steps of light, as printed with few inks.
      const step = [52, 112, 176, 236][Math.min(3, Math.floor((light / 255) ** 0.8 * 4.2))]!;
      const flat = (value: number) =>
        ((value - light) * 1.1 + light) * (step / light) * (dotted ? 1.25 : 1);
      return [flat(red), flat(green), flat(blue)];
    });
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
