import { readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Dot, Picture } from "../renderer/paint";
import { type Grid, readNetwork } from "./network";

/** Places on a photo, in its own dots. */
export interface Face {
  eyes: Dot;
  mouth: Dot;
}

/** A network of a package, read when it is first needed. Maybe only its first results are wanted. */
export const network = (name: string, file: string, wanted?: number) => {
  let ready: ReturnType<typeof readNetwork> | undefined;
  return () => {
    const folder = () => dirname(require.resolve(`${name}/package.json`));
    ready ??= readNetwork(readFileSync(join(folder(), file)), wanted);
    return ready;
  };
};
const figures = network("@mediapipe/selfie_segmentation", "selfie_segmentation.tflite");
const faces = network("@mediapipe/face_detection", "face_detection_short_range.tflite");

/** A photo at this place of a small square. */
function look(photo: Picture, size: number, lowest: 0 | -1, [x, y, wide, high]: readonly number[]) {
  const canvas = createCanvas(size, size);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(photo, x!, y!, wide!, high!);
  return gridOf(canvas, lowest);
}

/** A square picture as networks see it, with values from the lowest to 1. */
export function gridOf(canvas: Canvas, lowest: 0 | -1): Grid {
  const size = canvas.width;
  const { data } = canvas.getContext("2d").getImageData(0, 0, size, size);
  const grid: Grid = { high: size, wide: size, deep: 3, data: new Float32Array(size * size * 3) };
  for (let dot = 0; dot < size * size; dot++)
    for (const part of [0, 1, 2])
      grid.data[dot * 3 + part] = (data[dot * 4 + part]! / 255) * (1 - lowest) + lowest;
  return grid;
}

export interface Figure {
  /** As large as the photo, with nothing around the figure. */
  picture: Canvas;
  /** Where on the photo the figure ends. */
  left: number;
  right: number;
  top: number;
  foot: number;
}

/** Cuts out the largest figure on a photo, people before all. Nothing if there is none. */
export function cutFigure(photo: Picture): Figure | undefined {
  const { width, height } = photo;
  const { high: size, run } = figures();
  const [mask] = run(look(photo, size, 0, [0, 0, size, size]));
  const figure = largest(mask!.data, size);
  if (figure.length < 0.02 * size * size) return undefined;
  const small = createCanvas(size, size);
  const image = small.getContext("2d").createImageData(size, size);
  for (const dot of figure) image.data[dot * 4 + 3] = mask!.data[dot]! * 255;
  small.getContext("2d").putImageData(image, 0, 0);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.filter = `blur(${Math.max(width, height) / size / 2}px)`;
  pen.drawImage(small, 0, 0, width, height);
  pen.filter = "none";
  // The edge lies a little inside, so that none of the old ground comes along.
  harden(canvas, 0.45, 0.85);
  pen.globalCompositeOperation = "source-in";
  pen.drawImage(photo, 0, 0);
  pen.globalCompositeOperation = "source-over";
  const columns = figure.map((dot) => dot % size),
    rows = figure.map((dot) => Math.floor(dot / size));
  const across = (column: number) => (column / size) * width,
    down = (row: number) => (row / size) * height;
  return {
    picture: canvas,
    left: across(least(columns)),
    right: across(most(columns) + 1),
    top: down(least(rows)),
    foot: down(most(rows) + 1),
  };
}

const least = (values: number[]) => values.reduce((one, other) => Math.min(one, other));
const most = (values: number[]) => values.reduce((one, other) => Math.max(one, other));

/** The dots of the largest connected part of a mask. */
function largest(mask: Float32Array, size: number): number[] {
  const isSeen = new Uint8Array(mask.length);
  let found: number[] = [];
  for (let start = 0; start < mask.length; start++) {
    if (isSeen[start] || mask[start]! < 0.3) continue;
    const part = [start];
    isSeen[start] = 1;
    // Grows while it is read.
    for (const dot of part) {
      const column = dot % size;
      const around = [dot - size, dot + size, ...(column > 0 ? [dot - 1] : [])];
      if (column < size - 1) around.push(dot + 1);
      for (const next of around) {
        if (isSeen[next] !== 0 || mask[next]! < 0.3) continue;
        isSeen[next] = 1;
        part.push(next);
      }
    }
    if (part.length > found.length) found = part;
  }
  return found;
}

/** Below the first share of cover nothing stays, above the second all of it. */
function harden(canvas: Canvas, from: number, to: number) {
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const table = Uint8ClampedArray.from({ length: 256 }, (_, value) => {
    const part = Math.min(1, Math.max(0, (value / 255 - from) / (to - from)));
    return 255 * part * part * (3 - 2 * part);
  });
  for (let at = 3; at < image.data.length; at += 4) image.data[at] = table[image.data[at]!]!;
  pen.putImageData(image, 0, 0);
}

/** The network looks for faces around these places: rows of dots, and how often it looks at each. */
const places = [
  [16, 2],
  [8, 6],
].flatMap(([size = 1, looks]) =>
  Array.from({ length: size * size }, (_, dot) =>
    Array.from({ length: looks ?? 1 }, () => [
      ((dot % size) + 0.5) / size,
      (Math.floor(dot / size) + 0.5) / size,
    ]),
  ).flat(),
);

/** The clearest face on a photo. */
export const findFace = (photo: Picture): Face | undefined => findFaces(photo)[0];

/** All faces on a photo, the clearest first. */
export function findFaces(photo: Picture): Face[] {
  const { high: size, run } = faces();
  const scale = size / Math.max(photo.width, photo.height);
  const wide = photo.width * scale,
    high = photo.height * scale;
  const left = (size - wide) / 2,
    top = (size - high) / 2;
  const [marks, scores] = run(look(photo, size, -1, [left, top, wide, high]));
  const { data } = scores!;
  const clear = places.map((_, place) => place).filter((place) => data[place]! >= 1);
  const found: Face[] = [];
  for (const place of clear.sort((one, other) => data[other]! - data[one]!)) {
    const [x = 0, y = 0] = places[place]!;
    // After its box: the two eyes, the nose, the mouth and the ears.
    const mark = (index: number) => {
      const at = place * 16 + 4 + index * 2;
      return [
        (x * size + marks!.data[at]! - left) / scale,
        (y * size + marks!.data[at + 1]! - top) / scale,
      ] as const;
    };
    const [right, other] = [mark(0), mark(1)];
    const eyes = [(right[0] + other[0]) / 2, (right[1] + other[1]) / 2] as const;
    const mouth = mark(3);
    const reach = 1.5 * Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
    // The network sees the same face from several places.
    const isKnown = found.some(
      (face) => Math.hypot(face.eyes[0] - eyes[0], face.eyes[1] - eyes[1]) < reach,
    );
    if (!isKnown) found.push({ eyes, mouth });
  }
  return found;
}
