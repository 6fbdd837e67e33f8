import type { Canvas } from "@napi-rs/canvas";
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
  for (const found of [damage, suspect]) cv.dilate(found, found, keep(cv.Mat.ones(5, 5, cv.CV_8U)));
  return { damage, suspect };
}

/** What hangs together is damage if it is surely so at some place. The light in someone's eyes isn't. */
function keepSure(cv: OpenCv, keep: Keep, cover: Mat, damaged: Float32Array, faces: Face[]) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const clear = damaged.filter((value) => value > quite).length / damaged.length;
  const isWhole = 1 - Math.min(1, clear / worn);
  const surest = new Float32Array(cv.connectedComponentsWithStats(cover, names, facts, middles));
  const name = names.data32S,
    own = cover.data;
  for (const [dot, value] of damaged.entries())
    surest[name[dot]!] = Math.max(surest[name[dot]!]!, value);
  const isDamage = surest.map((value, spot) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(spot * 5, spot * 5 + 4);
    const isLight = faces.some(
      (face) =>
        Math.max(wide, high) < 0.12 * sizeOf(face) &&
        farFromEye(face, left + wide / 2, top + high / 2) < 0.2,
    );
    const least = Math.max(wide, high) > long ? line : speck;
    return value > least + (quite - least) * isWhole && !isLight ? 1 : 0;
  });
  for (let dot = 0; dot < own.length; dot++) if (!isDamage[name[dot]!]) own[dot] = 0;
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
