import type { Canvas, ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { copyOf, cropped, type Frame, filled, type Picture, redraw } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { learned } from "./learned";

/** Gives a photo without its grain and the blocks of its file. */
const seeClean = learned({ file: "clear.onnx", times: 1, side: 512, rim: 48 });

/** So many dots are looked at in some seconds. */
const most = 1_500_000;
/** The longer side of what comes back is no shorter. */
const small = 800;
/** So much of the grain goes. All of it would leave skin like wax. */
const cleaned = 0.8;
/** What blur may hide is left alone below this difference, and never more than the other is added. */
const faint = 1.2,
  harsh = 45;
/** From its eyes to its mouth a face is so many times as long as its blur is wide, or nobody could tell it. */
const least = 16;
/** Where less of the edges changes, nobody sees it. */
const visible = 0.21;

/** A photo made clear; says no if nobody could tell whose face it shows, or would see a difference. */
export function clearer(photo: Picture, tell?: (done: number) => void): Canvas {
  const faces = findAllFaces(copyOf(photo));
  const size = Math.max(0, ...faces.map(sizeOf));
  demandFeatures(photo, size);
  const picture = sharpen(photo, tell);
  // Nobody looks at blinds or at who passes behind.
  const near = faces.filter((face) => sizeOf(face) > 0.6 * size);
  const frames = near.map((face) => frameOf(face, picture.width / photo.width, picture));
  const whole = { left: 0, top: 0, right: picture.width, foot: picture.height };
  const before = filled(photo, picture.width, picture.height);
  const isClearer = (frame: Frame) =>
    changeOf(cropped(before, frame), cropped(picture, frame)) > visible;
  if (!(frames.length > 0 ? frames : [whole]).every(isClearer))
    throw new Impossible("照片处理后和原来看不出差别，不用花点数，请找更大、更清楚的原图");
  return picture;
}

/** Says no to a photo that is clear already, and to one whose largest face, of such a size, is lost in its blur. */
function demandFeatures(photo: Picture, size: number) {
  const { blur, grain } = wearOn(smallEnough(copyOf(photo)));
  if (longestOf(photo) >= small && blur < 0.8 && grain < 1)
    throw new Impossible("照片已经很清晰，再处理也看不出差别，不用花点数");
  // What is as sharp as its few dots allow would only grow.
  if (longestOf(photo) < small / 2 && blur < 1 && grain < 4)
    throw new Impossible("照片太小，放大后和原来看不出差别，不用花点数，请找更大的原图");
  // On a smaller copy grain doesn't pass for edges.
  const copy = copyOf(photo, small * 0.75);
  if (size > 0 && (size * copy.width) / photo.width < least * wearOn(copy).blur)
    throw new Impossible(
      "照片糊得看不清五官，变清晰后会不像本人，请找原图或换一张没有这么糊的照片",
    );
}

/** A face on a copy of its photo that is so many times as large. */
function frameOf({ eyes, mouth }: Face, times: number, { width, height }: Picture): Frame {
  const [x, y] = [0, 1].map((way) => (times * (eyes[way]! + mouth[way]!)) / 2) as [number, number];
  const reach = 1.25 * times * sizeOf({ eyes, mouth });
  return {
    left: Math.max(0, Math.round(x - reach)),
    right: Math.min(width, Math.round(x + reach)),
    top: Math.max(0, Math.round(y - reach)),
    foot: Math.min(height, Math.round(y + reach)),
  };
}

/** How much the edges on a picture differ from those on another, in parts of theirs. Plain walls have none. */
function changeOf(before: Canvas, after: Canvas): number {
  const [old, now] = [before, after].map((picture) =>
    Float32Array.from(pixelsOf(picture).data, luma),
  );
  let [edges, changes] = [0, 0];
  for (const step of [2, 2 * before.width])
    for (let dot = step; dot < old!.length; dot++) {
      const edge = old![dot]! - old![dot - step]!;
      edges += edge ** 2;
      changes += (now![dot]! - now![dot - step]! - edge) ** 2;
    }
  return Math.sqrt(changes / edges);
}

/** A small photo larger, and any photo without grain and with as little blur as it tells of itself. */
export function sharpen(photo: Picture, tell: (done: number) => void = () => {}): Canvas {
  const own = copyOf(photo);
  let picture = longestOf(own) < small ? resized(own, 2) : own;
  clear(picture, tell);
  // Whoever took blur off again would sharpen what grain is left.
  while (longestOf(picture) < small) picture = resized(picture, 2);
  return picture;
}

const longestOf = ({ width, height }: Picture) => Math.max(width, height);

const resized = (picture: Canvas, scale: number) =>
  filled(picture, Math.round(picture.width * scale), Math.round(picture.height * scale));

const imageOf = (picture: Canvas): ImageData =>
  picture.getContext("2d").getImageData(0, 0, picture.width, picture.height);

const smallEnough = (picture: Canvas) =>
  resized(picture, Math.min(1, Math.sqrt(most / (picture.width * picture.height))));

/** Adds to a photo what a copy of it gains, so that the photo keeps its finest detail. */
function clear(picture: Canvas, tell: (done: number) => void) {
  const own = imageOf(smallEnough(picture));
  const { parts } = seeClean(own, tell);
  redraw(picture, (data) =>
    withOpenCv((cv, keep) => {
      const light = lightOf(cv, keep, own.height, parts);
      const sharp = unblurred(cv, keep, light, blurOf(cv, keep, light));
      const gain = keep(new cv.Mat(own.height, own.width, cv.CV_32F)),
        whole = keep(new cv.Mat());
      for (const [part, clean] of parts.entries()) {
        // Whenever its memory grows, OpenCV takes away all that it has shown of it.
        const [gained, sharper, before] = [gain.data32F, sharp.data32F, light.data32F];
        for (let dot = 0; dot < gained.length; dot++)
          gained[dot] =
            cleaned * (255 * clean[dot]! - own.data[dot * 4 + part]!) +
            calm(sharper[dot]! - before[dot]!);
        cv.resize(gain, whole, new cv.Size(picture.width, picture.height), 0, 0, cv.INTER_LINEAR);
        for (const [dot, more] of whole.data32F.entries()) data[dot * 4 + part]! += more;
      }
    }),
  );
}

/** Edges count in full, and what may be grain hardly. */
const calm = (apart: number) =>
  Math.max(-harsh, Math.min(harsh, (apart * Math.abs(apart)) / (Math.abs(apart) + faint)));

function lightOf(cv: OpenCv, keep: Keep, height: number, parts: readonly Float32Array[]): Mat {
  const [red, green, blue] = parts as [Float32Array, Float32Array, Float32Array];
  const light = keep(new cv.Mat(height, red.length / height, cv.CV_32F));
  const { data32F } = light;
  for (let dot = 0; dot < data32F.length; dot++)
    data32F[dot] = Math.max(1, 76 * red[dot]! + 150 * green[dot]! + 29 * blue[dot]!);
  return light;
}

/** How far a picture spreads each dot, and how much grain its calm parts have. */
function wearOn(copy: Canvas) {
  return withOpenCv((cv, keep) => {
    const [light, soft] = [keep(cv.matFromImageData(imageOf(copy))), keep(new cv.Mat())];
    cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
    light.convertTo(light, cv.CV_32F);
    const blur = blurOf(cv, keep, light);
    cv.GaussianBlur(light, soft, new cv.Size(0, 0), 1);
    cv.absdiff(light, soft, soft);
    return { blur, grain: soft.data32F.slice().sort()[Math.floor(soft.data32F.length / 2)]! };
  });
}

/** An edge fades the more from further blur the sharper it was: what most of the clearest edges tell. */
function blurOf(cv: OpenCv, keep: Keep, light: Mat): number {
  const [first, further] = [0.6, 1.5];
  const [soft, across, down] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const edges = (reach: number) => {
    cv.GaussianBlur(light, soft, new cv.Size(0, 0), reach);
    cv.Sobel(soft, across, cv.CV_32F, 1, 0);
    cv.Sobel(soft, down, cv.CV_32F, 0, 1);
    cv.magnitude(across, down, across);
    return across.data32F.slice();
  };
  const [clear, faded] = [edges(first), edges(Math.hypot(first, further))];
  // On plain ground few dots have any.
  const strong = Math.max(24, clear.slice().sort()[Math.floor(0.97 * clear.length)]!);
  const widths: number[] = [];
  for (const [dot, edge] of clear.entries()) {
    if (edge < strong) continue;
    const times = Math.max(1.001, edge / Math.max(1e-3, faded[dot]!));
    widths.push(Math.sqrt(Math.max(0, further ** 2 / (times ** 2 - 1) - first ** 2)));
  }
  return widths.sort((one, other) => one - other)[Math.floor(widths.length / 4)] ?? 0;
}

/** The light that spread so far would give what a photo shows. */
function unblurred(cv: OpenCv, keep: Keep, light: Mat, blur: number): Mat {
  const [given, found, soft] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  light.copyTo(found);
  // Sharp photos have edges as wide as a dot.
  const reach = Math.sqrt(Math.max(0, blur ** 2 - 0.7 ** 2));
  if (reach < 0.4) return found;
  const spread = (from: Mat, to: Mat, far: number) =>
    cv.GaussianBlur(from, to, new cv.Size(0, 0), far, 0, cv.BORDER_REPLICATE);
  // What is finer than the blur can only be grain.
  spread(light, given, 0.4 * reach);
  given.copyTo(found);
  // Each time takes off a part; more would ring along the edges.
  for (let time = 0; time < 5 + 4 * reach; time++) {
    spread(found, soft, reach);
    cv.divide(given, soft, soft);
    spread(soft, soft, reach);
    cv.multiply(found, soft, found);
  }
  return found;
}
