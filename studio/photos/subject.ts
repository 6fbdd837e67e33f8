import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { copyOf, type Picture } from "../renderer/paint";
import { asideOf } from "./aside";
import { cutAlong } from "./matte";
import { network } from "./network";
import { type Keep, type OpenCv, withOpenCv } from "./openCv";

/** It was trained on people, and knows animals and things in the foreground as well. */
const seeSubject = network({
  package: "@mediapipe/selfie_segmentation",
  file: "selfie_segmentation.tflite",
  size: 256,
  lowest: 0,
  results: ["activation_10"],
});

/** The longer sides at which a subject is found, and at which it is cut out. */
const rough = 420,
  fine = 1400;

/** What a photo shows, as large as the photo, with nothing around it. */
export function subjectOn(photo: Picture): Canvas | undefined {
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
  const { width, height } = small;
  const inside = withOpenCv(
    (cv, keep) =>
      divide(cv, keep, small, guessOn(photo, width, height)) ??
      divide(cv, keep, small, asideOf(small)),
  );
  if (!inside) return undefined;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  for (let dot = 0; dot < inside.length; dot++) image.data[dot * 4 + 3] = inside[dot]!;
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** How likely each dot of a copy belongs to the subject, up to 255. */
function guessOn(photo: Picture, width: number, height: number): Uint8Array {
  const pen = createCanvas(width, height).getContext("2d");
  const [left, top, right, foot] = coverFigures(pen, photo, [0, 0, 1, 1]);
  const size = Math.max(right - left, foot - top);
  // What is small on the photo is looked at again from near.
  if (size > 0 && size < 0.75) {
    const room = size / 4;
    const inside = (value: number) => Math.min(1, Math.max(0, value));
    pen.clearRect(0, 0, width, height);
    coverFigures(pen, photo, [
      inside(left - room),
      inside(top - room),
      inside(right + room),
      inside(foot + room),
    ]);
  }
  return alphaOf(pen);
}

export function alphaOf(pen: SKRSContext2D): Uint8Array {
  const { width, height } = pen.canvas;
  const { data } = pen.getImageData(0, 0, width, height);
  return new Uint8Array(width * height).map((_, dot) => data[dot * 4 + 3]!);
}

/** Looks at a part of a photo and covers whom or what it sees on a copy; tells where in that part that is. */
export function coverFigures(
  pen: SKRSContext2D,
  photo: Picture,
  [left, top, right, foot]: Box,
): Box {
  const { size, look } = seeSubject;
  const place = (width: number, height: number) =>
    [left * width, top * height, (right - left) * width, (foot - top) * height] as const;
  const [cover] = look((near) =>
    near.drawImage(photo, ...place(photo.width, photo.height), 0, 0, size, size),
  );
  const seen = createCanvas(size, size);
  const image = seen.getContext("2d").createImageData(size, size);
  cover!.forEach((share, dot) => {
    image.data[dot * 4 + 3] = 255 * share;
  });
  seen.getContext("2d").putImageData(image, 0, 0);
  pen.imageSmoothingQuality = "high";
  pen.drawImage(seen, ...place(pen.canvas.width, pen.canvas.height));
  return boxOf(cover!, size);
}

/** In parts of the sides of a photo. */
export type Box = [left: number, top: number, right: number, foot: number];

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

/** Tells the subject from its ground by their colours, beginning with a guess from 0 to 255. */
function divide(
  cv: OpenCv,
  keep: Keep,
  picture: Canvas,
  guess: Uint8Array,
): Uint8Array | undefined {
  const { width, height } = picture;
  const colours = keep(
    cv.matFromImageData(picture.getContext("2d").getImageData(0, 0, width, height)),
  );
  cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
  const seen = keep(new cv.Mat(height, width, cv.CV_8U));
  seen.data.set(guess);
  const [inner, outer, parts] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const round = (size: number) =>
    keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
  cv.erode(seen, inner, round(9));
  cv.dilate(seen, outer, round(21));
  seen.copyTo(parts);
  const [sure, none] = [inner.data.slice(), outer.data.slice()];
  const part = (value: number, dot: number) =>
    sure[dot]! > 242
      ? cv.GC_FGD
      : none[dot]! < 25
        ? cv.GC_BGD
        : value > 140
          ? cv.GC_PR_FGD
          : cv.GC_PR_BGD;
  parts.data.set(guess.map(part));
  const known = parts.data.filter((value) => value === cv.GC_FGD).length / guess.length;
  if (known < 0.004 || known > 0.9) return undefined;
  const [ground, figure] = [keep(new cv.Mat()), keep(new cv.Mat())];
  cv.grabCut(colours, parts, new cv.Rect(0, 0, 1, 1), ground, figure, 3, cv.GC_INIT_WITH_MASK);
  seen.data.set(parts.data.map((value) => (value % 2) * 255));
  cv.medianBlur(seen, seen, 5);
  return largeParts(cv, keep, seen);
}

/** Without the crumbs that lie around. */
function largeParts(cv: OpenCv, keep: Keep, seen: Mat): Uint8Array {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  cv.connectedComponentsWithStats(seen, names, facts, middles);
  const sizes = Array.from({ length: facts.rows }, (_, name) => facts.intAt(name, cv.CC_STAT_AREA));
  const largest = Math.max(...sizes.slice(1));
  const isLarge = sizes.map((size, name) => name > 0 && size > 0.08 * largest);
  return Uint8Array.from(names.data32S, (name) => (isLarge[name] ? 255 : 0));
}
