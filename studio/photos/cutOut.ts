import type { Canvas } from "@napi-rs/canvas";
import { copyOf, type Picture } from "../renderer/paint";

/** Takes away the ground: all that can be reached from the edges without a strong change of colour. */
export function cutOut(picture: Picture): Canvas {
  const canvas = copyOf(picture);
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const gone = new Uint8Array(width * height);
  const queue: number[] = [];
  const take = (pixel: number) => {
    if (gone[pixel]) return;
    gone[pixel] = 1;
    queue.push(pixel);
  };
  for (let x = 0; x < width; x++) take(x);
  for (let y = 0; y < height * 0.7; y++) {
    take(y * width);
    take(y * width + width - 1);
  }
  const alike = (a: number, b: number) =>
    Math.abs(data[a * 4]! - data[b * 4]!) +
      Math.abs(data[a * 4 + 1]! - data[b * 4 + 1]!) +
      Math.abs(data[a * 4 + 2]! - data[b * 4 + 2]!) <
    17;
  for (let pixel = queue.pop(); pixel !== undefined; pixel = queue.pop()) {
    const x = pixel % width;
    if (x > 0 && alike(pixel, pixel - 1)) take(pixel - 1);
    if (x < width - 1 && alike(pixel, pixel + 1)) take(pixel + 1);
    if (pixel >= width && alike(pixel, pixel - width)) take(pixel - width);
    if (pixel < width * (height - 1) && alike(pixel, pixel + width)) take(pixel + width);
  }
  for (let pixel = 0; pixel < gone.length; pixel++) {
    const around =
      gone[pixel]! +
      (gone[pixel - 1] ?? 1) +
      (gone[pixel + 1] ?? 1) +
      (gone[pixel - width] ?? 1) +
      (gone[pixel + width] ?? 1);
    data[pixel * 4 + 3] = (data[pixel * 4 + 3]! * (5 - around)) / 5;
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}
