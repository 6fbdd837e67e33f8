import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Dot, Picture } from "../renderer/paint";
import { network } from "./network";
import { subjectOn } from "./subject";

/** Places on a photo, in its own dots. */
export interface Face {
  eyes: Dot;
  mouth: Dot;
}

const seeFaces = network({
  package: "@mediapipe/face_detection",
  file: "face_detection_short_range.tflite",
  size: 128,
  lowest: -1,
  results: ["regressors", "classificators"],
});

export interface Figure {
  /** As large as the photo, with nothing around the figure. */
  picture: Canvas;
  /** Where on the photo the figure ends. */
  left: number;
  right: number;
  top: number;
  foot: number;
}

/** Cuts out whoever or whatever a photo shows. Nothing if it shows only a place. */
export function cutFigure(photo: Picture): Figure | undefined {
  const picture = subjectOn(photo);
  if (!picture) return undefined;
  const size = 256;
  const pen = createCanvas(size, size).getContext("2d");
  pen.drawImage(picture, 0, 0, size, size);
  const { data } = pen.getImageData(0, 0, size, size);
  let [left, right, top, foot] = [size, 0, size, 0];
  for (let dot = 0; dot < size * size; dot++) {
    if (data[dot * 4 + 3]! < 100) continue;
    const column = dot % size,
      row = Math.floor(dot / size);
    left = Math.min(left, column);
    right = Math.max(right, column + 1);
    top = Math.min(top, row);
    foot = row + 1;
  }
  const across = photo.width / size,
    down = photo.height / size;
  return {
    picture,
    left: left * across,
    right: right * across,
    top: top * down,
    foot: foot * down,
  };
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
  const { size } = seeFaces;
  const scale = size / Math.max(photo.width, photo.height);
  const wide = photo.width * scale,
    high = photo.height * scale;
  const left = (size - wide) / 2,
    top = (size - high) / 2;
  const [marks, scores] = seeFaces.look((pen) => pen.drawImage(photo, left, top, wide, high));
  const clear = places.map((_, place) => place).filter((place) => scores![place]! >= 1);
  const found: Face[] = [];
  for (const place of clear.sort((one, other) => scores![other]! - scores![one]!)) {
    const [x = 0, y = 0] = places[place]!;
    // After its box: the two eyes, the nose, the mouth and the ears.
    const mark = (index: number) => {
      const at = place * 16 + 4 + index * 2;
      return [
        (x * size + marks![at]! - left) / scale,
        (y * size + marks![at + 1]! - top) / scale,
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
