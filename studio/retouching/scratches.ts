import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { isOneTone } from "../photos/levels";
import type { Keep, OpenCv } from "../photos/openCv";
import { findAllFaces, sizeOf } from "../photos/sight";
import { learned } from "./learned";

/** Tells how surely each dot is damaged: 0 is as likely as not. */
const seeDamage = learned({ file: "damage.onnx", times: 1, side: 480, rim: 48 });

/** The longer side at which damage looks as the network knows it. */
const small = 650,
  large = 1100;

/** How sure it has to be on an old print in one tone, and on any other photo. */
const old = 1.4,
  other = 2;

/** Covers scratches, dust and whatever else lies on a photo and not in it. */
export function scratchesOn(cv: OpenCv, keep: Keep, photo: Canvas): Mat {
  const longest = Math.max(photo.width, photo.height);
  const scale = Math.min(large, Math.max(small, longest)) / longest;
  const seen = createCanvas(Math.ceil(photo.width * scale), Math.ceil(photo.height * scale));
  const pen = seen.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(photo, 0, 0, seen.width, seen.height);
  const [sure] = seeDamage(seen).parts as [Float32Array];
  const cover = keep(new cv.Mat(seen.height, seen.width, cv.CV_8U));
  cover.data.set(sure.map((value) => (value > 0 ? 255 : 0)));
  const { data } = pen.getImageData(0, 0, seen.width, seen.height);
  keepSure(cv, keep, cover, sure, isOneTone(data) ? old : other);
  spareEyes(cv, keep, cover, seen);
  cv.dilate(cover, cover, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
  cv.resize(cover, cover, new cv.Size(photo.width, photo.height), 0, 0, cv.INTER_NEAREST);
  return cover;
}

/** What hangs together is damage if it is surely so, all in all. */
function keepSure(cv: OpenCv, keep: Keep, cover: Mat, sure: Float32Array, least: number) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const sums = new Float64Array(cv.connectedComponentsWithStats(cover, names, facts, middles));
  const name = names.data32S,
    table = facts.data32S,
    own = cover.data;
  for (const [dot, value] of sure.entries()) sums[name[dot]!]! += value;
  for (let dot = 0; dot < own.length; dot++)
    if (sums[name[dot]!]! < least * table[name[dot]! * 5 + 4]!) own[dot] = 0;
}

/** The light in someone's eyes, and on their lips, looks like dust. */
function spareEyes(cv: OpenCv, keep: Keep, cover: Mat, photo: Canvas) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const faces = findAllFaces(photo);
  const known = cv.connectedComponentsWithStats(cover, names, facts, middles);
  const isSpared = Array.from({ length: known }, (_, name) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(name * 5, name * 5 + 4);
    return faces.some((face) => {
      const [x, y] = [left + wide / 2 - face.eyes[0], top + high / 2 - face.eyes[1]];
      const size = sizeOf(face);
      const down = (x * (face.mouth[0] - face.eyes[0]) + y * (face.mouth[1] - face.eyes[1])) / size;
      const isFeature = Math.abs(down) < 0.3 * size || Math.abs(down - size) < 0.3 * size;
      return Math.max(wide, high) < 0.15 * size && isFeature && Math.hypot(x, y) < 1.2 * size;
    });
  });
  const name = names.data32S,
    own = cover.data;
  for (let dot = 0; dot < own.length; dot++) if (isSpared[name[dot]!]) own[dot] = 0;
}
