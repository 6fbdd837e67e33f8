import { type Canvas, createCanvas, type SKRSContext2D } from "@napi-rs/canvas";
import { copyOf, type Picture } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { asideOf } from "./aside";
import { alphaOf, maskOf } from "./mask";
import { cutAlong } from "./matte";
import { network } from "./network";
import { withOpenCv } from "./openCv";
import { largeParts } from "./parts";
import { inside, outside, ratherInside, ratherOutside, sortDots } from "./sorting";
import { type Box, thingOn } from "./things";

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

/** The network knows people and animals. Things are found by name, or because they differ from the edges. */
function bestCut(photo: Picture, small: Canvas): Uint8Array | undefined {
  const { width, height } = small;
  const cut = (guess: Uint8Array) => {
    const cover = divide(small, guess);
    return cover && { cover, worth: worthOf(small, cover) };
  };
  const seen = cut(guessOn(photo, width, height));
  if (seen && seen.worth > 0.54) return seen.cover;
  const thing = thingOn(photo);
  const named = thing?.isClear && cut(within(thing.box, width, height)),
    left = cut(asideOf(small));
  const isNamed = named && named.worth * 1.2 > (left?.worth ?? 0);
  return (isNamed ? named : (left ?? seen))?.cover;
}

/** Everything in a box may belong to the subject, and its middle does. */
function within([left, top, right, foot]: Box, width: number, height: number): Uint8Array {
  const pen = createCanvas(width, height).getContext("2d");
  const [wide, high] = [right - left, foot - top];
  const fill = (share: number, cover: number) => {
    pen.globalAlpha = cover;
    pen.fillRect(
      (left + (wide * (1 - share)) / 2) * width,
      (top + (high * (1 - share)) / 2) * height,
      wide * share * width,
      high * share * height,
    );
  };
  fill(1.1, 0.6);
  fill(0.4, 1);
  return alphaOf(pen);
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

/** Looks at a part of a photo and covers whom or what it sees on a copy; tells where in that part that is. */
export function coverFigures(
  pen: SKRSContext2D,
  photo: Picture,
  [left, top, right, foot]: Box,
): Box {
  const { size, look } = seeSubject;
  const place = (width: number, height: number) =>
    [left * width, top * height, (right - left) * width, (foot - top) * height] as const;
  // Canvases get coarse when they are drawn much smaller at once.
  const half = createCanvas(2 * size, 2 * size);
  const eye = half.getContext("2d");
  eye.imageSmoothingQuality = "high";
  eye.drawImage(photo, ...place(photo.width, photo.height), 0, 0, half.width, half.height);
  const [cover] = look((near) => near.drawImage(half, 0, 0, size, size));
  const seen = maskOf(
    cover!.map((share) => 255 * share),
    size,
  );
  pen.imageSmoothingQuality = "high";
  pen.drawImage(seen, ...place(pen.canvas.width, pen.canvas.height));
  return boxOf(cover!, size);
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

/** Tells the subject from its ground by their colours, beginning with a guess from 0 to 255. */
function divide(picture: Canvas, guess: Uint8Array): Uint8Array | undefined {
  const { width, height } = picture;
  const known = withOpenCv((cv, keep) => {
    const seen = keep(new cv.Mat(height, width, cv.CV_8U));
    seen.data.set(guess);
    const [inner, outer] = [keep(new cv.Mat()), keep(new cv.Mat())];
    const round = (size: number) =>
      keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
    cv.erode(seen, inner, round(9));
    cv.dilate(seen, outer, round(21));
    const [sure, none] = [inner.data, outer.data];
    return guess.map((value, dot) => {
      if (sure[dot]! > 242) return inside;
      if (none[dot]! < 25) return outside;
      return value > 100 ? ratherInside : ratherOutside;
    });
  });
  const share = known.filter((part) => part === inside).length / guess.length;
  if (share < 0.004 || share > 0.9) return undefined;
  return largeParts(sortDots(picture, known), width, 0.08, 0.008);
}
