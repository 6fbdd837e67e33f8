import type { Canvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { type Face, sizeOf } from "../photos/sight";
import { filled } from "../renderer/paint";
import { farFromEye, isFeature } from "./faces";
import { learned } from "./learned";

/** Tells how surely each dot is damaged: 0 is as likely as not. */
const seeDamage = learned({ file: "damage.onnx", times: 1, side: 896, rim: 96 });

/** Hairlines are seen on a larger photo, and what is wide on smaller ones. */
const sizes = [0.5, 0.75, 1, 1.6];

/** A photo is seen at most so many times as large as it is. */
const fine = 1.8;

/** So sure is the network of all that may be damage. */
const likely = -2.5;

/** What only the smaller photos show has to be so much surer. */
const strict = 1.5;

/** Of what hangs together some has to be so sure. */
const sure = 2;

/** It has to be as sure as this where so little of a photo is: that one is hardly worn. */
const surest = 5,
  worn = 0.0004;

interface Scratches {
  damage: Mat;
  /** With all that may be damage. */
  suspect: Mat;
}

/** Covers scratches, dust and whatever else lies on a photo and not in it, and what may be of that kind. */
export function scratchesOn(
  cv: OpenCv,
  keep: Keep,
  photo: Canvas,
  seen: Canvas,
  faces: readonly Face[],
): Scratches {
  const { width, height } = seen;
  // Enlarged further, a small photo shows nothing new, and a soft one nothing at all.
  const looks = sizes
    .filter((size) => size <= 1 || size * width < fine * photo.width)
    .map((size) => lookAt(cv, keep, photo, seen, size))
    .filter((look, at) => sizes[at]! <= 1 || look.some((value) => value > sure));
  const mean = (some: Float32Array[]) =>
    new Float32Array(width * height).map(
      (_, dot) => some.reduce((sum, look) => sum + look[dot]!, 0) / some.length,
    );
  const [damaged, wide] = [mean(looks.slice(1)), mean(looks.slice(0, 3))];
  const suspect = keep(new cv.Mat(height, width, cv.CV_8U));
  suspect.data.set(
    damaged.map((value, dot) => (Math.max(value, wide[dot]! - strict) > likely ? 255 : 0)),
  );
  const damage = keep(new cv.Mat());
  suspect.copyTo(damage);
  keepSure(cv, keep, damage, damaged, faces);
  spareWide(cv, keep, damage, damaged);
  const light = keep(cv.matFromImageData(seen.getContext("2d").getImageData(0, 0, width, height)));
  cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
  spareFeatures(cv, keep, damage, light, faces);
  cv.dilate(damage, damage, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
  // Folds are seen best from far.
  const far = looks[0]!;
  suspect.data.set(suspect.data.map((value, dot) => (far[dot]! - strict > likely ? 255 : value)));
  return { damage, suspect };
}

/** How surely each dot is damaged, by a look at another size. */
function lookAt(
  cv: OpenCv,
  keep: Keep,
  photo: Canvas,
  { width, height }: Canvas,
  size: number,
): Float32Array {
  const look = filled(photo, Math.round(size * width), Math.round(size * height));
  const dots = look.getContext("2d").getImageData(0, 0, look.width, look.height);
  const found = keep(new cv.Mat(look.height, look.width, cv.CV_32F));
  found.data32F.set(seeDamage(dots).parts[0]!);
  cv.resize(found, found, new cv.Size(width, height), 0, 0, cv.INTER_LINEAR);
  return found.data32F.slice();
}

/** What hangs together is damage if it is surely so somewhere. The light in eyes isn't, nor are teeth. */
function keepSure(
  cv: OpenCv,
  keep: Keep,
  cover: Mat,
  damaged: Float32Array,
  faces: readonly Face[],
) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const clear = damaged.filter((value) => value > surest).length / damaged.length;
  const least = surest - (surest - sure) * Math.min(1, clear / worn);
  const most = new Float32Array(cv.connectedComponentsWithStats(cover, names, facts, middles));
  const [name, own] = [names.data32S, cover.data];
  for (const [dot, value] of damaged.entries())
    most[name[dot]!] = Math.max(most[name[dot]!]!, value);
  const isDamage = most.map((value, spot) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(spot * 5, spot * 5 + 4);
    const isOwn = faces.some((face) => {
      const [size, x, y] = [sizeOf(face), left + wide / 2, top + high / 2];
      if (Math.max(wide, high) < 0.12 * size) return farFromEye(face, x, y) < 0.2;
      const far = Math.hypot(x - face.mouth[0], y - face.mouth[1]);
      return high < wide && wide < 0.5 * size && far < 0.2 * size;
    });
    return value > least && !isOwn ? 1 : 0;
  });
  for (let dot = 0; dot < own.length; dot++) if (!isDamage[name[dot]!]) own[dot] = 0;
}

/** Scratches may be faint here and there, but what is wide has to look damaged itself. */
function spareWide(cv: OpenCv, keep: Keep, damage: Mat, damaged: Float32Array) {
  const wide = keep(new cv.Mat());
  cv.morphologyEx(damage, wide, cv.MORPH_OPEN, keep(cv.Mat.ones(7, 7, cv.CV_8U)));
  const own = damage.data;
  for (const [dot, isWide] of wide.data.entries()) if (isWide && damaged[dot]! < 0) own[dot] = 0;
}

/** Lips, eyes and noses hang together with the scratches across them, but are wider and don't shine. */
function spareFeatures(cv: OpenCv, keep: Keep, damage: Mat, light: Mat, faces: readonly Face[]) {
  const [bright, wide] = [keep(new cv.Mat()), keep(new cv.Mat(damage.rows, damage.cols, cv.CV_8U))];
  cv.morphologyEx(light, bright, cv.MORPH_TOPHAT, keep(cv.Mat.ones(13, 13, cv.CV_8U)));
  const [own, shine] = [damage.data, bright.data];
  wide.data.set(own.map((value, dot) => (shine[dot]! > 14 ? 0 : value)));
  cv.morphologyEx(wide, wide, cv.MORPH_OPEN, keep(cv.Mat.ones(7, 7, cv.CV_8U)));
  cv.dilate(wide, wide, keep(cv.Mat.ones(21, 21, cv.CV_8U)));
  for (const [dot, isWide] of wide.data.entries()) {
    if (!isWide || !own[dot] || shine[dot]! > 14) continue;
    const [x, y] = [dot % damage.cols, Math.floor(dot / damage.cols)];
    if (faces.some((face) => isFeature(face, x, y))) own[dot] = 0;
  }
}
