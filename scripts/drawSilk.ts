import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { createCanvas } from "@napi-rs/canvas";

/** Draws the ground of the pages on which people are dressed: silk that hangs in folds, in a low light. */
const width = 780,
  height = 1092;

/** The red, the green and the blue of the page, and of the silk in the dark, in the light and where it shines. */
const colours = [
  { page: 17, dark: 18, silk: 124, white: 232 },
  { page: 19, dark: 12, silk: 48, white: 184 },
  { page: 21, dark: 24, silk: 84, white: 178 },
];

/** How far the cloth comes forward. It is held above the right corner, and its folds widen from there. */
function fold(x: number, y: number): number {
  const flow = (2.1 * (x - 9.4)) / (1 + 0.13 * (y + 3)) + 0.35 * Math.sin(0.5 * y + 0.7 * x);
  const deep = 0.34 + 0.2 * Math.sin(0.43 * flow + 1);
  return deep * (Math.sin(flow) + 0.35 * Math.sin(2.3 * flow + 1.2) + 0.12 * Math.sin(5.1 * flow));
}

/** How much of the light from the upper left a place throws back, and how much it shines. */
function lightAt(x: number, y: number): [light: number, shine: number] {
  const near = 0.02;
  const across = (fold(x + near, y) - fold(x - near, y)) / (2 * near),
    down = (fold(x, y + near) - fold(x, y - near)) / (2 * near);
  const facing = (0.62 * across + 0.4 * down + 0.68) / Math.hypot(across, down, 1);
  const light = Math.max(0, facing);
  return [light * (0.7 + 0.5 * fold(x, y)), light ** 14];
}

const canvas = createCanvas(width, height);
const pen = canvas.getContext("2d");
const image = pen.createImageData(width, height);
for (let dot = 0; dot < width * height; dot++) {
  const [x, y] = [(10 * (dot % width)) / width, (10 * Math.floor(dot / width)) / width];
  const [light, shine] = lightAt(x, y);
  // Words stand on it, and it ends in the colour of the page.
  const seen = 0.8 * (1 - Math.min(1, Math.max(0, (y + 0.15 * (10 - x)) / 13))) ** 1.4;
  for (const [part, { page, dark, silk, white }] of colours.entries()) {
    const cloth = dark + (silk - dark) * light;
    const own = cloth + (white - cloth) * 0.5 * shine;
    // Without a little grain the dark would show steps.
    image.data[dot * 4 + part] = page + (own - page) * seen + Math.random() - 0.5;
  }
  image.data[dot * 4 + 3] = 255;
}
pen.putImageData(image, 0, 0);
const file = join(__dirname, "../assets/orlim-apk/fashion/background.jpg");
writeFileSync(file, canvas.toBuffer("image/jpeg", 90));
