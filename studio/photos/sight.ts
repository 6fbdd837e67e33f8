import { createCanvas } from "@napi-rs/canvas";
import type { Dot, Picture } from "../renderer/paint";
import { network } from "./network";
import { once } from "./once";
import type { Box } from "./things";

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
    add(found, { eyes, mouth });
  }
  return found;
}

/** How far it is from the eyes of a face to its mouth. */
export const sizeOf = ({ eyes, mouth }: Face) => Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);

/** The network sees the same face from several places. */
function add(found: Face[], face: Face) {
  const isKnown = found.some(
    ({ eyes }) => Math.hypot(face.eyes[0] - eyes[0], face.eyes[1] - eyes[1]) < 1.5 * sizeOf(face),
  );
  if (!isKnown) found.push(face);
}

/** All faces on a photo, the largest first, also those that are too small to be seen at once. */
export const findAllFaces = once((photo): Face[] => {
  const { width, height } = photo;
  const found: Face[] = [];
  for (const [left, top, right, foot] of views(width / height)) {
    const [x, y, wide, high] = [
      left * width,
      top * height,
      (right - left) * width,
      (foot - top) * height,
    ];
    const scale = (2 * seeFaces.size) / Math.max(wide, high);
    const near = createCanvas(wide * scale, high * scale);
    const pen = near.getContext("2d");
    pen.imageSmoothingQuality = "high";
    pen.drawImage(photo, x, y, wide, high, 0, 0, near.width, near.height);
    const onPhoto = ([column, row]: Dot): Dot => [x + column / scale, y + row / scale];
    for (const { eyes, mouth } of findFaces(near))
      add(found, { eyes: onPhoto(eyes), mouth: onPhoto(mouth) });
  }
  return found.sort((one, other) => sizeOf(other) - sizeOf(one));
});

/** The whole photo, and squares of it in which small figures are large enough. */
function views(shape: number): Box[] {
  const side = 0.62;
  const [wide, high] = shape > 1 ? [side / shape, side] : [side, side * shape];
  const starts = (size: number) => {
    // A very long photo isn't looked at everywhere.
    const count = Math.min(7, Math.ceil((1 - size) / (0.6 * size)) + 1);
    return Array.from({ length: count }, (_, at) => ((1 - size) * at) / (count - 1));
  };
  const squares = starts(wide).flatMap((x) =>
    starts(high).map((y): Box => [x, y, x + wide, y + high]),
  );
  return [[0, 0, 1, 1], ...squares];
}
