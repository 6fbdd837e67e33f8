import type { Canvas, ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import { learned } from "./learned";

/** Tells how surely each dot is damaged: 0 is as likely as not. */
const seeDamage = learned({ file: "damage.onnx", times: 1, side: 480, rim: 96 });

/** Damage begins where it is rather likely, if it is surer at some place. */
const likely = -0.4,
  slight = -2;

/** So sure the network is on a worn print only, of so much of it. */
const quite = 6,
  worn = 0.0004;

/** On such a print so little is enough for a speck, and for what is longer than this. */
const speck = 1.2,
  line = 0.2,
  long = 18;

interface Scratches {
  damage: Mat;
  /** With all that may be damage. */
  suspect: Mat;
}

/** Covers scratches, dust and whatever else lies on a photo and not in it, and what may be of that kind. */
export function scratchesOn(cv: OpenCv, keep: Keep, photo: Canvas): Scratches {
  const { width, height } = photo;
  const dots = photo.getContext("2d").getImageData(0, 0, width, height);
  const [damaged] = seeDamage(dots).parts as [Float32Array];
  const suspect = keep(new cv.Mat(height, width, cv.CV_8U));
  suspect.data.set(damaged.map((value) => (value > slight ? 255 : 0)));
  const damage = keep(new cv.Mat(height, width, cv.CV_8U));
  damage.data.set(damaged.map((value) => (value > likely ? 255 : 0)));
  keepSure(cv, keep, damage, damaged, findAllFaces(photo));
  followDark(cv, keep, damage, dots);
  for (const found of [damage, suspect]) cv.dilate(found, found, keep(cv.Mat.ones(5, 5, cv.CV_8U)));
  return { damage, suspect };
}

/** What hangs together is damage if it is surely so somewhere. The light in eyes isn't, nor are teeth. */
function keepSure(cv: OpenCv, keep: Keep, cover: Mat, damaged: Float32Array, faces: Face[]) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const clear = damaged.filter((value) => value > quite).length / damaged.length;
  const isWhole = 1 - Math.min(1, clear / worn);
  const surest = new Float32Array(cv.connectedComponentsWithStats(cover, names, facts, middles));
  const [name, own] = [names.data32S, cover.data];
  for (const [dot, value] of damaged.entries())
    surest[name[dot]!] = Math.max(surest[name[dot]!]!, value);
  const isDamage = surest.map((value, spot) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(spot * 5, spot * 5 + 4);
    const isOwn = faces.some((face) => {
      const [size, x, y] = [sizeOf(face), left + wide / 2, top + high / 2];
      if (Math.max(wide, high) < 0.12 * size) return farFromEye(face, x, y) < 0.2;
      const far = Math.hypot(x - face.mouth[0], y - face.mouth[1]);
      return high < wide && wide < 0.5 * size && far < 0.2 * size;
    });
    const least = Math.max(wide, high) > long ? line : speck;
    return value > least + (quite - least) * isWhole && !isOwn ? 1 : 0;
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
