import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { copyOf, type Picture } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { asideOf } from "./aside";
import { alphaOf, maskOf } from "./mask";
import { cutAlong } from "./matte";
import { network } from "./network";
import { largeParts } from "./parts";
import { oddsOf, settle, shareOf } from "./settle";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { isPet, someoneOn } from "./someone";
import type { Box } from "./things";

/** It was trained on people, and knows animals and things in the foreground as well. */
const seeSubject = network({
  package: "@mediapipe/selfie_segmentation",
  file: "selfie_segmentation.tflite",
  size: 256,
  lowest: 0,
  results: ["activation_10"],
});

/** The longer sides at which a subject is found, and at which it is cut out. */
const rough = 600,
  fine = 1400;

/** What a photo shows, as large as the photo, with nothing around it. */
export function subjectOn(photo: Picture): Canvas | undefined {
  if (isCut(photo)) return copyOf(photo);
  const outline = outlineOn(photo);
  if (!outline) return undefined;
  const picture = copyOf(photo, fine);
  const { width, height } = picture;
  const pen = createCanvas(width, height).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(outline, 0, 0, width, height);
  const { data } = pen.getImageData(0, 0, width, height);
  const cover = new Float32Array(width * height).map((_, dot) => data[dot * 4 + 3]! / 255);
  return enlarge(cutAlong(picture, cover), photo);
}

/** Whether a picture has been cut out already: then it shows its subject and nothing else. */
export function isCut(picture: Picture): boolean {
  const cover = alphaOf(copyOf(picture, 64).getContext("2d"));
  const clear = cover.filter((value) => value < 128).length / cover.length;
  return clear > 0.02 && clear < 1;
}

/** The edge of a subject that was cut out of a smaller copy, and the photo itself within it. */
function enlarge(subject: Canvas, photo: Picture): Canvas {
  const { width, height } = photo;
  if (subject.width === width) return subject;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(subject, 0, 0, width, height);
  pen.globalCompositeOperation = "source-atop";
  const inner = copyOf(photo);
  const mask = inner.getContext("2d");
  mask.imageSmoothingQuality = "high";
  mask.globalCompositeOperation = "destination-in";
  // Twice, so that only what is wholly covered stays.
  for (let time = 0; time < 4; time++) mask.drawImage(subject, 0, 0, width, height);
  pen.drawImage(inner, 0, 0);
  return canvas;
}

/** Where the subject of a photo is, in a smaller copy. */
export function outlineOn(photo: Picture): Canvas | undefined {
  const small = copyOf(photo, rough);
  if (isCut(small)) return small;
  const cover = bestCut(photo, small);
  return cover && maskOf(cover, small.width);
}

/** Whom or what the networks know, or what stands apart from its ground. */
function bestCut(photo: Picture, small: Canvas): Uint8Array | undefined {
  const { width, height } = small;
  const { shares, isSomeone } = guessOn(photo, width, height);
  const seen = cutOut(small, shares);
  if (isSomeone && seen) return seen;
  const { cover, isPlain } = asideOf(small, (dot) => shares[dot]! > 0.9);
  const parts = largeParts(cover, width, 0.08, 0.05);
  const apart = cutOut(
    small,
    Float32Array.from(parts, (value) => (value ? 0.97 : 0.03)),
  );
  const [first, second] = [seen, apart].map((cut) => (cut ? worthOf(small, cut) : 0));
  // Before even ground nothing of a thing is missed.
  if (isPlain && second! > 0.95 * first!) return apart;
  if (first! > 0.35) return seen;
  return second! > 0.35 ? apart : undefined;
}

const sizeOfCover = (cover: Uint8Array) => cover.filter((value) => value > 127).length;

/** The large parts of what belongs to a subject by a guess, with soft edges. */
function cutOut(small: Canvas, guess: Float32Array): Uint8Array | undefined {
  const shares = settle(small, guess);
  const mask = Uint8Array.from(shares, (share) => (share > 0.35 ? 255 : 0));
  const size = sizeOfCover(mask) / mask.length;
  if (size < 0.004 || size > 0.97) return undefined;
  return largeParts(mask, small.width, 0.08, 0.002).map((value, dot) =>
    mask[dot] ? Math.min(value, Math.max(0, (shares[dot]! - 0.35) * 850)) : value,
  );
}

/** How well a cut follows what a photo shows: colours change along its edge, and it isn't small. */
function worthOf(photo: Canvas, cover: Uint8Array): number {
  const { width, height, data } = pixelsOf(photo);
  let [size, edge, apart] = [0, 0, 0];
  const far = 3;
  for (let y = far; y < height - far; y++)
    for (let x = far; x < width - far; x++) {
      const dot = y * width + x;
      if (!cover[dot]) continue;
      size++;
      for (const way of [1, -1, width, -width]) {
        if (cover[dot + way]) continue;
        edge++;
        apart += Math.min(120, differ(data[dot - 2 * way]!, data[dot + far * way]!)) / 120;
      }
    }
  if (edge === 0) return 0;
  return (apart / edge) * Math.min(1, size / (0.1 * width * height)) ** 0.5;
}

/** How surely each dot of a copy belongs to the subject, from 0 to 1, and whether that is a person. */
function guessOn(photo: Picture, width: number, height: number) {
  const figures = createCanvas(width, height).getContext("2d");
  const box = coverFigures(figures, photo, [0, 0, 1, 1], true);
  const group = groupOn(photo);
  if (group.length > 1) {
    for (const face of group) coverFigures(figures, photo, around(photo, face), true);
    return { shares: sharesOf(figures), isSomeone: true };
  }
  // What is small on the photo is looked at again from near.
  const size = Math.max(box[2] - box[0], box[3] - box[1]);
  if (size > 0 && size < 0.75) {
    figures.clearRect(0, 0, width, height);
    coverFigures(figures, photo, widened(box, size / 4), true);
  }
  const someone = group[0] || !isPet(photo) ? someoneOn(copyOf(photo, fine)) : undefined;
  if (!someone) return { shares: sharesOf(figures), isSomeone: false };
  const pen = createCanvas(width, height).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(someone, 0, 0, width, height);
  const inFront = sharesOf(figures);
  // Whatever stands beside someone is in front as well, so that tells less.
  const shares = sharesOf(pen).map((share, dot) =>
    shareOf(oddsOf(share) + 0.4 * oddsOf(inFront[dot]!)),
  );
  return { shares, isSomeone: true };
}

const sharesOf = (pen: SKRSContext2D) => Float32Array.from(alphaOf(pen), (value) => value / 255);

const widened = ([left, top, right, foot]: Box, room: number): Box => [
  Math.max(0, left - room),
  Math.max(0, top - room),
  Math.min(1, right + room),
  Math.min(1, foot + room),
];

/** The faces of those whom a photo is of: several if they are as near as each other. */
function groupOn(photo: Picture): Face[] {
  const [first, ...others] = findAllFaces(photo);
  if (!first) return [];
  const isBeside = (face: Face) => {
    const room = Math.min(face.eyes[0], photo.width - face.eyes[0]);
    return sizeOf(face) > 0.6 * sizeOf(first) && room > 1.2 * sizeOf(face);
  };
  return [first, ...others.filter(isBeside)];
}

/** Head and shoulders. */
function around({ width, height }: Picture, face: Face): Box {
  const [x, y] = [face.eyes[0] / width, (face.eyes[1] + sizeOf(face)) / height];
  const reach = 5.5 * sizeOf(face);
  return widened([x, y, x, y], 0).map((side, at) =>
    Math.min(1, Math.max(0, side + (at < 2 ? -reach : reach) / (at % 2 ? height : width))),
  ) as Box;
}

/**
 * Looks at a part of a photo and covers whom or what it sees on a copy; tells where in that part that is. In a
 * mirror it sees the same a little differently, and errs elsewhere: looking twice is surer of one subject.
 */
export function coverFigures(
  pen: SKRSContext2D,
  photo: Picture,
  [left, top, right, foot]: Box,
  isTwice = false,
): Box {
  const { size, look } = seeSubject;
  const place = (width: number, height: number) =>
    [left * width, top * height, (right - left) * width, (foot - top) * height] as const;
  // Canvases get coarse when they are drawn much smaller at once.
  const half = createCanvas(2 * size, 2 * size);
  const eye = half.getContext("2d");
  eye.imageSmoothingQuality = "high";
  eye.drawImage(photo, ...place(photo.width, photo.height), 0, 0, half.width, half.height);
  const see = (way: 1 | -1) =>
    look((near) => {
      near.translate(way < 0 ? size : 0, 0);
      near.scale(way, 1);
      near.drawImage(half, 0, 0, size, size);
    })[0]!;
  const seen = see(1),
    turned = isTwice ? see(-1) : undefined;
  const cover = seen.map((share, dot) => {
    if (!turned) return share;
    const column = dot % size;
    return shareOf((oddsOf(share) + oddsOf(turned[dot + size - 1 - 2 * column]!)) / 2);
  });
  const mask = maskOf(
    cover.map((share) => 255 * share),
    size,
  );
  pen.imageSmoothingQuality = "high";
  pen.drawImage(mask, ...place(pen.canvas.width, pen.canvas.height));
  return boxOf(cover, size);
}

/** Where a square mask is covered, in parts of its side. */
function boxOf(cover: Float32Array, size: number): Box {
  const box: Box = [1, 1, 0, 0];
  cover.forEach((share, dot) => {
    if (share < 0.5) return;
    const x = (dot % size) / size,
      y = Math.floor(dot / size) / size;
    box[0] = Math.min(box[0], x);
    box[1] = Math.min(box[1], y);
    box[2] = Math.max(box[2], x + 1 / size);
    box[3] = Math.max(box[3], y + 1 / size);
  });
  return box;
}
