import { type Canvas, createCanvas, type ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { learned } from "./learned";

/** Tells how surely each dot is damaged: 0 is as likely as not. */
const seeDamage = learned({ file: "damage.onnx", times: 1, side: 480, rim: 96 });

/** Hairlines are seen on a larger photo, and what is wide on smaller ones. */
const sizes = [0.5, 0.75, 1, 1.6];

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
export function scratchesOn(cv: OpenCv, keep: Keep, photo: Canvas, seen: Canvas): Scratches {
  const { width, height } = seen;
  const looks = sizes.map((size) => lookAt(cv, keep, photo, seen, size));
  const mean = (some: Float32Array[]) =>
    new Float32Array(width * height).map(
      (_, dot) => some.reduce((sum, look) => sum + look[dot]!, 0) / some.length,
    );
  const [damaged, wide] = [mean(looks.slice(1)), mean(looks.slice(0, -1))];
  const suspect = keep(new cv.Mat(height, width, cv.CV_8U));
  suspect.data.set(
    damaged.map((value, dot) => (Math.max(value, wide[dot]! - strict) > likely ? 255 : 0)),
  );
  const damage = keep(suspect.clone());
  keepSure(cv, keep, damage, damaged, findAllFaces(seen));
  followDark(cv, keep, damage, seen.getContext("2d").getImageData(0, 0, width, height));
  cv.dilate(damage, damage, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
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
  const look = resized(photo, Math.round(size * width), Math.round(size * height));
  const dots = look.getContext("2d").getImageData(0, 0, look.width, look.height);
  const found = keep(new cv.Mat(look.height, look.width, cv.CV_32F));
  found.data32F.set(seeDamage(dots).parts[0]!);
  cv.resize(found, found, new cv.Size(width, height), 0, 0, cv.INTER_LINEAR);
  return found.data32F.slice();
}

export function resized(photo: Canvas, width: number, height: number): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(photo, 0, 0, width, height);
  return canvas;
}

/** What hangs together is damage if it is surely so somewhere. The light in eyes isn't, nor are teeth. */
function keepSure(cv: OpenCv, keep: Keep, cover: Mat, damaged: Float32Array, faces: Face[]) {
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

/** Thick dark scratches are surely damage here and there only. They go on as far as they are dark. */
function followDark(cv: OpenCv, keep: Keep, damage: Mat, photo: ImageData) {
  const [light, dark] = [keep(cv.matFromImageData(photo)), keep(new cv.Mat())];
  cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
  cv.blur(light, light, new cv.Size(3, 3));
  cv.morphologyEx(light, dark, cv.MORPH_BLACKHAT, keep(cv.Mat.ones(13, 13, cv.CV_8U)));
  dark.data.set(dark.data.map((depth, dot) => (depth > 14 && light.data[dot]! < 60 ? 255 : 0)));
  const lines = keep(new cv.MatVector());
  cv.findContours(dark, lines, keep(new cv.Mat()), cv.RETR_EXTERNAL, cv.CHAIN_APPROX_NONE);
  for (let at = 0; at < lines.size(); at++) {
    const line = keep(lines.get(at));
    const { width, height } = cv.minAreaRect(line).size;
    if (Math.max(width, height) < 60 || Math.min(width / height, height / width) > 0.15) continue;
    const sure = line.data32S.filter((y, to, rim) => to % 2 && damage.ucharAt(y, rim[to - 1]!));
    if (sure.length > 0.1 * line.rows)
      cv.drawContours(damage, lines, at, new cv.Scalar(255), cv.FILLED);
  }
}

/** How far a place is from the nearer eye of a face, in sizes of that face. */
function farFromEye(face: Face, left: number, top: number): number {
  const [x, y] = [left - face.eyes[0], top - face.eyes[1]];
  const size = sizeOf(face);
  const right = (face.mouth[0] - face.eyes[0]) / size,
    down = (face.mouth[1] - face.eyes[1]) / size;
  const below = (x * right + y * down) / size,
    aside = Math.abs(x * down - y * right) / size;
  return Math.hypot(below, aside - 0.48);
}
