import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { copyOf, type Picture } from "../renderer/paint";
import { asideOf } from "./aside";
import { alphaOf, maskOf } from "./mask";
import { cutAlong } from "./matte";
import { meansOf } from "./means";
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

/** Whom or what the networks know, or what stands apart from its ground; nothing that is hard to tell from it. */
function bestCut(photo: Picture, small: Canvas): Uint8Array | undefined {
  const { width, height } = small;
  const { shares, known, hasFace, isNamed } = guessOn(photo, width, height);
  const seen = cutOut(small, shares, known);
  if (seen && hasFace) return seen;
  const { cover, isPlain } = asideOf(small, (dot) => shares[dot]! > 0.9);
  const parts = largeParts(cover, width, 0.08, 0.05);
  const guess = Float32Array.from(parts, (value) => (value ? 0.97 : 0.03));
  const apart = cutOut(small, guess);
  // Before even ground nothing of a thing is missed, and nothing else is there.
  if (isPlain && doubtOf(parts, width) < 0.5)
    return cutOut(small, guess, knownOf(guess, width, [], 1));
  const unsure = shares.filter((share) => share > 0.15 && share < 0.85).length;
  const isClear = (cut: Uint8Array | undefined, guessed: number, most = 1.12) =>
    cut && doubtOf(cut, width) + guessed / sizeOfCover(cut) < most;
  if (isClear(seen, unsure, isNamed ? 2.6 : undefined)) return seen;
  return isClear(apart, 0) ? apart : undefined;
}

const sizeOfCover = (cover: Uint8Array) => cover.filter((value) => value > 127).length;

/** The large parts of what belongs to a subject by a guess, with soft edges. What is known stays as it is. */
function cutOut(small: Canvas, guess: Float32Array, known?: Known): Uint8Array | undefined {
  const shares = settle(small, guess).map((share, dot) => known?.(dot) ?? share);
  const mask = Uint8Array.from(shares, (share) => (share > 0.35 ? 255 : 0));
  const size = sizeOfCover(mask) / mask.length;
  if (size < (known ? 0.004 : 0.01) || size > 0.97) return undefined;
  return largeParts(mask, small.width, known ? 0.02 : 0.08, 0.002).map((value, dot) =>
    mask[dot] ? Math.min(value, Math.max(0, (shares[dot]! - 0.35) * 850)) : value,
  );
}

/** How much speaks against a cut: edges that are soft, ragged, or those of the photo itself. */
function doubtOf(cover: Uint8Array, width: number): number {
  const height = cover.length / width;
  let [size, edge, frame, soft] = [0, 0, 0, 0];
  for (const [dot, value] of cover.entries()) {
    if (value > 20 && value < 235) soft++;
    if (value < 128) continue;
    size++;
    const [x, y] = [dot % width, Math.floor(dot / width)];
    if (x === 0 || y === 0 || x === width - 1 || y === height - 1) frame++;
    else for (const way of [1, -1, width, -width]) if (cover[dot + way]! < 128) edge++;
  }
  const all = frame + edge;
  return (soft / 2 + frame) / all + edge / Math.sqrt(size) / 20;
}

/** What is sure of a dot: 1 if it belongs to the subject, and 0 if it doesn't. */
type Known = (dot: number) => 0 | 1 | undefined;

/** How surely each dot of a copy belongs to the subject, from 0 to 1; what is known of people, or whether it is a pet. */
function guessOn(photo: Picture, width: number, height: number) {
  const figures = createCanvas(width, height).getContext("2d");
  const box = coverFigures(figures, photo, [0, 0, 1, 1], true);
  const group = groupOn(photo);
  const known = (own: Float32Array) => knownOf(own, width, group, width / photo.width);
  if (group.length > 1) {
    for (const face of group) coverFigures(figures, photo, around(photo, face), true);
    const shares = sharesOf(figures);
    return { shares, known: known(shares), hasFace: true };
  }
  // What is small on the photo is looked at again from near.
  const size = Math.max(box[2] - box[0], box[3] - box[1]);
  if (size > 0 && size < 0.75) {
    figures.clearRect(0, 0, width, height);
    coverFigures(figures, photo, widened(box, size / 4), true);
  }
  const isNamed = !group[0] && isPet(photo);
  const someone = isNamed ? undefined : someoneOn(copyOf(photo, fine));
  if (!someone) return { shares: sharesOf(figures), isNamed };
  const pen = createCanvas(width, height).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(someone, 0, 0, width, height);
  const inFront = sharesOf(figures),
    own = sharesOf(pen);
  // Whatever stands beside someone is in front as well, so that tells less.
  const shares = own.map((share, dot) => {
    const trust = share > 0.15 && share < 0.85 ? 1 : 0.4;
    return shareOf(oddsOf(share) + trust * oddsOf(inFront[dot]!));
  });
  return { shares, known: known(own), hasFace: group.length > 0 };
}

/** People are known but for a narrow rim, which is wider around their hair, and where they are hard to see. */
function knownOf(own: Float32Array, width: number, group: readonly Face[], scale: number): Known {
  const height = own.length / width;
  const isOwn = own.map((share) => (share > 0.5 ? 1 : 0));
  const size = Math.sqrt(isOwn.reduce((sum, one) => sum + one, 0));
  const [rim, hair] = [0.012, 0.04].map((part) =>
    meansOf(isOwn, width, height, Math.max(2, Math.round(part * size))),
  );
  const heads = group.map((face) => ({
    x: face.eyes[0] * scale,
    y: face.eyes[1] * scale,
    reach: 3 * sizeOf(face) * scale,
  }));
  return (dot) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    const isHead = heads.some((head) => Math.hypot(x - head.x, y - head.y) < head.reach);
    const near = (isHead ? hair : rim)![dot]!;
    const share = own[dot]!;
    if (near > 0.999 && share > 0.8) return 1;
    return near < 0.001 && share < 0.2 ? 0 : undefined;
  };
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
