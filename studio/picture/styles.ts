import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createRandom } from "../renderer/random";

type Style = (canvas: Canvas) => void;

/** Changes each pixel's light without moving it. */
function recolour(
  canvas: Canvas,
  change: (
    red: number,
    green: number,
    blue: number,
    x: number,
    y: number,
  ) => readonly [number, number, number],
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
  const soft = createCanvas(width, height);
  soft.getContext("2d").filter = `blur(${width / 700}px)`;
  soft.getContext("2d").drawImage(canvas, 0, 0);
  const from = soft.getContext("2d").getImageData(0, 0, width, height).data;
  const lines = createCanvas(width, height);
  const pen = lines.getContext("2d");
  const image = pen.createImageData(width, height);
  const light = (x: number, y: number) => {
    const at = (y * width + x) * 4;
    return grey(from[at]!, from[at + 1]!, from[at + 2]!);
  };
  for (let y = 1; y < height - 1; y++) {
    for (let x = 1; x < width - 1; x++) {
      const change =
        Math.abs(light(x + 1, y) - light(x - 1, y)) + Math.abs(light(x, y + 1) - light(x, y - 1));
      image.data[(y * width + x) * 4 + 3] = Math.min(255, Math.max(0, change - least) * strength);
    }
  }
  pen.putImageData(image, 0, 0);
  return lines;
}

/** Repaints the picture with strokes, from broad to fine. */
function brush(canvas: Canvas, sizes: readonly number[], alpha: number) {
  const { width, height } = canvas;
  const from = canvas.getContext("2d").getImageData(0, 0, width, height).data;
  const pen = canvas.getContext("2d");
  const random = createRandom(3);
  pen.save();
  pen.lineCap = "round";
  const light = (x: number, y: number) => {
    const at =
      (Math.min(height - 1, Math.max(0, y)) * width + Math.min(width - 1, Math.max(0, x))) * 4;
    return grey(from[at]!, from[at + 1]!, from[at + 2]!);
  };
  for (const part of sizes) {
    const size = part * width;
    const count = (width * height * 1.1) / (size * size * 2.2);
    for (let stroke = 0; stroke < count; stroke++) {
      const x = Math.floor(random.next() * width),
        y = Math.floor(random.next() * height),
        reach = Math.max(2, Math.round(size / 2));
      const across = light(x + reach, y) - light(x - reach, y),
        down = light(x, y + reach) - light(x, y - reach);
      // Strokes follow the forms; where nothing changes they lean alike.
      const way =
        Math.abs(across) + Math.abs(down) > 10
          ? Math.atan2(across, -down)
          : 0.6 + random.between(-0.3, 0.3);
      const at = (y * width + x) * 4,
        shade = random.between(0.93, 1.07),
        long = size * random.between(0.8, 1.6);
      pen.strokeStyle = `rgba(${Math.min(255, from[at]! * shade) | 0},${Math.min(255, from[at + 1]! * shade) | 0},${Math.min(255, from[at + 2]! * shade) | 0},${alpha})`;
      pen.lineWidth = size * random.between(0.35, 0.6);
      pen.beginPath();
      pen.moveTo(x - Math.cos(way) * long, y - Math.sin(way) * long);
      pen.lineTo(x + Math.cos(way) * long, y + Math.sin(way) * long);
      pen.stroke();
    }
  }
  pen.restore();
}

export const styles = {
  ink(canvas) {
    const lines = contours(canvas, 3.2);
    brush(canvas, [0.018, 0.007], 0.4);
    recolour(canvas, (red, green, blue) => {
      const light = grey(red, green, blue),
        pale = 60 + 195 * (light / 255) ** 0.75;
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
  oil: (canvas) => brush(canvas, [0.022, 0.011, 0.006], 0.85),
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
    recolour(
      small,
      (red, green, blue) =>
        [red, green, blue].map((value) => Math.round(value / 28) * 28) as [number, number, number],
    );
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
