import type { ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { learned } from "./learned";

/** Gives a photo without its damage, which it is told as well. */
const seeWhole = learned({ file: "mend.onnx", given: 4, times: 1, side: 896, rim: 96 });

/** Grain is at most so strong, and is taken from so far beside a hole. */
const coarse = 12,
  beside = [7, 13, 23, 41, 71];

/** Puts what the network makes of damage, and of the light beside it, into a photo, which keeps all other detail. */
export function mend(cv: OpenCv, keep: Keep, photo: ImageData, seen: ImageData, damage: Mat) {
  const { width, height, data } = seen;
  const cover = damage.data.slice();
  // On a pale photo little faults would come out when it gets its light and shade again.
  const [black, span] = depthOf(data, cover);
  const told = data.map((value, at) =>
    at % 4 === 3 ? cover[(at - 3) / 4]! : (255 * (value - black)) / span,
  );
  const look = () => seeWhole({ width, height, data: told }).parts;
  const first = look();
  // A little of each scratch still shines through. With the first answer in its place it is gone.
  for (const [at] of told.entries())
    if (at % 4 < 3 && cover[Math.floor(at / 4)])
      told[at] = 255 * first[at % 4]![Math.floor(at / 4)]!;
  const parts = look();
  const near = keep(new cv.Mat());
  cv.dilate(damage, near, keep(cv.Mat.ones(71, 71, cv.CV_8U)));
  cv.blur(near, near, new cv.Size(21, 21));
  const full = new cv.Size(photo.width, photo.height);
  const scaled = (dots: ArrayLike<number>, kind: number) => {
    const mat = keep(new cv.Mat(height, width, kind));
    mat.data.set(dots);
    cv.resize(mat, mat, full, 0, 0, cv.INTER_LINEAR);
    return mat.data.slice();
  };
  const mended = data.map((_, at) => black + span * (parts[at % 4]?.[Math.floor(at / 4)] ?? 1));
  const [rough, whole, broken, around] = [
    scaled(data, cv.CV_8UC4),
    scaled(mended, cv.CV_8UC4),
    scaled(cover, cv.CV_8U),
    scaled(near.data.slice(), cv.CV_8U),
  ];
  const grain = grainOf(cv, keep, photo, broken);
  for (let at = 0; at < photo.data.length; at++) {
    const dot = Math.floor(at / 4);
    if (at % 4 === 3 || !around[dot]) continue;
    const kept = 1 - broken[dot]! / 255;
    const light = (whole[at]! - rough[at]!) * (around[dot]! / 255);
    photo.data[at] =
      rough[at]! + light + kept * (photo.data[at]! - rough[at]!) + (1 - kept) * grain(dot);
  }
}

/** The darkest that a photo shows beside its damage, and how far the lightest lies from it. */
function depthOf(data: Uint8ClampedArray, cover: Uint8Array): [black: number, span: number] {
  const lights = data.filter((_, at) => at % 44 === 1 && !cover[(at - 1) / 4]).sort();
  const [black = 0, white = 255] = [0.001, 0.999].map(
    (part) => lights[Math.floor(part * lights.length)],
  );
  return [black - 6, Math.max(60, white - black + 12)];
}

/** The grain of the paper beside each hole: what was mended would shine like wax without it. */
function grainOf(cv: OpenCv, keep: Keep, photo: ImageData, broken: Uint8Array) {
  const [own, soft] = [keep(cv.matFromImageData(photo)), keep(new cv.Mat())];
  cv.cvtColor(own, own, cv.COLOR_RGBA2GRAY);
  cv.GaussianBlur(own, soft, new cv.Size(5, 5), 0);
  const [light, even] = [own.data, soft.data];
  const steps = beside.flatMap((far) => [far, -far, far * photo.width, -far * photo.width]);
  return (dot: number) => {
    const from = steps.find((step) => broken[dot + step] === 0);
    if (from === undefined) return 0;
    return Math.min(coarse, Math.max(-coarse, light[dot + from]! - even[dot + from]!));
  };
}
