import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { copyOf, flow, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";

function copy(picture: Picture) {
  const canvas = copyOf(picture);
  const { width, height } = canvas;
  return { canvas, pen: canvas.getContext("2d"), width, height };
}

/** Takes away the ground: all that can be reached from the edges without a strong change of colour. */
export function cutOut(picture: Picture): Canvas {
  const { canvas, pen, width, height } = copy(picture);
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

/** A print that lay in a drawer for fifty years. */
export function wear(picture: Picture, seed: number): Canvas {
  const small = createCanvas(Math.ceil(picture.width / 2.2), Math.ceil(picture.height / 2.2));
  small.getContext("2d").drawImage(picture, 0, 0, small.width, small.height);
  const { canvas, pen, width, height } = copy(picture);
  const random = createRandom(seed);
  pen.filter = "sepia(0.85) contrast(0.72) brightness(1.08)";
  pen.drawImage(small, 0, 0, width, height);
  pen.filter = "none";
  pen.lineCap = "round";
  for (let scratch = 0; scratch < 46; scratch++) {
    const x = random.next() * width,
      y = random.next() * height,
      long = random.between(0.03, 0.35) * height;
    pen.strokeStyle = random.chance(0.75)
      ? `rgba(255,248,230,${random.between(0.25, 0.75)})`
      : "rgba(70,45,25,0.4)";
    pen.lineWidth = random.between(0.5, 2) * (width / 500);
    pen.stroke(
      flow([
        [x, y],
        [x + random.between(-0.03, 0.03) * width, y + long / 2],
        [x + random.between(-0.05, 0.05) * width, y + long],
      ]),
    );
  }
  pen.strokeStyle = "rgba(255,250,235,0.7)";
  pen.lineWidth = width / 160;
  const crease = random.between(0.3, 0.7) * height;
  pen.stroke(
    flow([
      [0, crease],
      [width * 0.3, crease + 4],
      [width * 0.7, crease - 5],
      [width, crease + 3],
    ]),
  );
  return canvas;
}
