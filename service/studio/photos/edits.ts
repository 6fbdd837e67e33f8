import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { finish } from "../picture/finish";
import { type Mood, type MoodName, moodOf } from "../picture/mood";
import { type StyleName, styles } from "../picture/styles";
import { type Colour, css, lightOfByte, mix, white } from "../renderer/colour";
import { copyOf, flow, halo, type Picture, ramp } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { type Training, train } from "./training";

/** Changes to a picture that someone brings along. One of our own is better painted anew from another brief. */
export type Edit =
  | { name: "restyle"; style: StyleName }
  | { name: "relight"; mood: MoodName; side: -1 | 1 }
  | { name: "cutOut" }
  | { name: "restore" }
  | { name: "extend"; width: number; height: number }
  | ({ name: "train" } & Training);

export function edit(picture: Picture, change: Edit): Canvas {
  switch (change.name) {
    case "restyle":
      return restyle(picture, change.style);
    case "relight":
      return relight(picture, moodOf(change));
    case "cutOut":
      return cutOut(picture);
    case "restore":
      return restore(picture);
    case "extend":
      return extend(picture, change.width, change.height);
    case "train":
      return train(picture, change);
  }
}

function copy(picture: Picture) {
  const canvas = copyOf(picture);
  const { width, height } = canvas;
  return { canvas, pen: canvas.getContext("2d"), width, height };
}

function restyle(picture: Picture, style: StyleName): Canvas {
  const { canvas } = copy(picture);
  styles[style](canvas);
  return canvas;
}

/** Another hour and another sun. */
function relight(picture: Picture, mood: Mood): Canvas {
  const { canvas, pen, width, height } = copy(picture);
  const [x, y] = mood.sun;
  pen.globalCompositeOperation = "multiply";
  pen.globalAlpha = 0.75;
  pen.fillStyle = ramp(
    pen,
    [x * width, y * height],
    [(1 - x) * width, height],
    [0, css(mix(mood.glow, white, 0.4))],
    [1, css(mix(mood.sky[0], white, mood.night > 0.5 ? 0.15 : 0.45))],
  );
  pen.fillRect(0, 0, width, height);
  pen.globalCompositeOperation = "screen";
  pen.globalAlpha = 0.45;
  const far = Math.hypot(width, height) * 0.6,
    rim = [1, css(mood.glow, 0)] as const;
  pen.fillStyle = halo(pen, [x * width, y * height], 0, far, [0, css(mood.glow)], rim);
  pen.fillRect(0, 0, width, height);
  pen.globalAlpha = 1;
  pen.globalCompositeOperation = "source-over";
  finish(pen, width, height, mood);
  return canvas;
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

/** Brings colour, depth and sharpness back to a faded picture. */
function restore(picture: Picture): Canvas {
  const { canvas, pen, width, height } = copy(picture);
  pen.filter = `blur(${Math.max(0.6, width / 900)}px)`;
  pen.drawImage(picture, 0, 0);
  pen.filter = "contrast(1.18) saturate(1.45)";
  pen.drawImage(copy(canvas).canvas, 0, 0);
  pen.filter = "none";
  const image = pen.getImageData(0, 0, width, height);
  const soft = createCanvas(width, height);
  soft.getContext("2d").filter = `blur(${width / 260}px)`;
  soft.getContext("2d").drawImage(canvas, 0, 0);
  const blurred = soft.getContext("2d").getImageData(0, 0, width, height).data;
  for (let at = 0; at < image.data.length; at += 4) {
    // Thin bright lines are scratches and are filled from around; all else gets clearer.
    const scratch =
      Math.min(image.data[at]! - blurred[at]!, image.data[at + 2]! - blurred[at + 2]!) > 34;
    for (const part of [at, at + 1, at + 2])
      image.data[part] = scratch
        ? blurred[part]!
        : image.data[part]! + (image.data[part]! - blurred[part]!) * 0.7;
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

/** Makes the picture wider or taller; what is new continues its edges, out of focus. */
function extend(picture: Picture, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const cover = Math.max(width / picture.width, height / picture.height) * 1.1,
    fit = Math.min(width / picture.width, height / picture.height);
  const put = (layer: Picture, size: number) =>
    pen.drawImage(
      layer,
      (width - picture.width * size) / 2,
      (height - picture.height * size) / 2,
      picture.width * size,
      picture.height * size,
    );
  pen.filter = `blur(${Math.max(width, height) / 45}px)`;
  put(picture, cover);
  pen.filter = "none";
  const { canvas: soft, pen: edge, width: wide, height: tall } = copy(picture);
  edge.globalCompositeOperation = "destination-in";
  const across = width / height > wide / tall;
  edge.fillStyle = ramp(
    edge,
    [0, 0],
    across ? [wide, 0] : [0, tall],
    [0, "rgba(0,0,0,0)"],
    [0.12, "#000"],
    [0.88, "#000"],
    [1, "rgba(0,0,0,0)"],
  );
  edge.fillRect(0, 0, wide, tall);
  put(soft, fit);
  return canvas;
}

/** The three colours that fill most of a picture's middle, to dress a figure like a garment in a photo. */
export function coloursOf(picture: Picture): readonly [Colour, Colour, Colour] {
  const small = createCanvas(24, 24);
  const pen = small.getContext("2d");
  pen.drawImage(
    cutOut(picture),
    picture.width * 0.25,
    picture.height * 0.2,
    picture.width * 0.5,
    picture.height * 0.6,
    0,
    0,
    24,
    24,
  );
  const { data } = pen.getImageData(0, 0, 24, 24);
  const bins = new Map<number, { count: number; sum: [number, number, number] }>();
  for (let at = 0; at < data.length; at += 4) {
    if (data[at + 3]! < 200) continue;
    const key = ((data[at]! >> 6) << 4) | ((data[at + 1]! >> 6) << 2) | (data[at + 2]! >> 6);
    const bin = bins.get(key) ?? { count: 0, sum: [0, 0, 0] };
    bin.count++;
    for (const part of [0, 1, 2] as const) bin.sum[part] += lightOfByte[data[at + part]!]!;
    bins.set(key, bin);
  }
  const [first, second = first, third = second] = [...bins.values()]
    .sort((a, b) => b.count - a.count)
    .map(({ count, sum }): Colour => [sum[0] / count, sum[1] / count, sum[2] / count]);
  if (!first || !second || !third) throw new Error("图片无法识别，请换一张");
  return [first, second, third];
}
