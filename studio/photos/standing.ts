import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { blank, copyOf, type Picture } from "../renderer/paint";
import { foregroundOn } from "./foreground";
import { alphaOf, frameOf, maskOf, putBehind } from "./mask";
import { network } from "./network";
import { partsWhere } from "./parts";
import { recognise } from "./recognise";

/** Someone or something that stands by itself on a photo. */
export interface Standing {
  /** Covers it on a small copy. */
  outline: Canvas;
  isPerson: boolean;
  /** What it is, where that is known. */
  name?: string;
  /** How much of the photo it covers. */
  share: number;
  /** Its middle, from 0 at the left to 1. */
  x: number;
}

const seePerson = network({
  package: "@mediapipe/pose",
  file: "pose_landmark_lite.tflite",
  size: 256,
  lowest: 0,
  results: ["Identity_1"],
});

/** All that stands on a photo, the largest first. */
export function standingOn(photo: Picture): Standing[] {
  const { width, height } = copyOf(photo, 600);
  const pen = blank(width, height);
  pen.drawImage(foregroundOn(photo), 0, 0, width, height);
  const cover = alphaOf(pen);
  return piecesOf(cover, width)
    .map(({ outline, size, left, right, top, foot }) => {
      // Seen with some of what is around it.
      const side = (1.25 * Math.max(right - left, foot - top) * photo.width) / width;
      const x = ((left + right) * photo.width) / width / 2 - side / 2,
        y = ((top + foot) * photo.height) / height / 2 - side / 2;
      const near = createCanvas(256, 256);
      const eye = near.getContext("2d");
      const scale = width / photo.width;
      // Whoever stands beside it doesn't count.
      eye.filter = "blur(6px)";
      for (let layer = 0; layer < 3; layer++)
        eye.drawImage(outline, x * scale, y * scale, side * scale, side * scale, 0, 0, 256, 256);
      eye.filter = "none";
      eye.globalCompositeOperation = "source-in";
      eye.drawImage(photo, x, y, side, side, 0, 0, 256, 256);
      putBehind(near, "#b8b8b8");
      const { subject } = recognise(near);
      const [sure] = seePerson.look((pen) => pen.drawImage(near, 0, 0));
      const isPerson = subject === "人" || (!subject && sure![0]! > 0.5);
      const name = !isPerson && subject;
      return {
        outline,
        isPerson,
        ...(name && { name }),
        share: size / cover.length,
        x: (left + right) / 2 / width,
      };
    })
    .sort((one, other) => other.share - one.share);
}

/** What is covered in one piece; crumbs are nobody. */
function piecesOf(cover: Uint8Array, width: number) {
  const { names, sizes } = partsWhere(cover, width, (value) => value > 150);
  const large = [...sizes.keys()].filter((name) => sizes[name]! > 0.0003 * cover.length);
  return large.map((name) => {
    const piece = names.map((other) => (other === name ? 255 : 0));
    return { ...frameOf(piece, width, 0), outline: maskOf(piece, width), size: sizes[name]! };
  });
}
