import type { Canvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { refresh } from "../photos/levels";
import { alphaOf } from "../photos/mask";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { type Face, findAllFaces } from "../photos/sight";
import { copyOf, type Dot, type Picture } from "../renderer/paint";
import { unfold } from "./folds";
import { cleanStains } from "./stains";

/** The longer side at which damage is looked for and mended. */
const fine = 1200;

/** An old photo without scratches, folds and dust, and with its full light and shade again. */
export function repair(photo: Picture): Canvas {
  const canvas = copyOf(photo);
  const { width, height } = canvas;
  const rims = cleanStains(canvas);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(
    mend(copyOf(canvas, fine), width > fine || height > fine, rims),
    0,
    0,
    width,
    height,
  );
  const image = pen.getImageData(0, 0, width, height);
  refresh(image.data);
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** The photo without damage, or only what lay under it: the rest of a large photo is finer than its copy. */
function mend(photo: Canvas, isPart: boolean, rims?: Canvas): Canvas {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const colours = keep(cv.matFromImageData(image));
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const broken = keep(cv.Mat.zeros(colours.rows, colours.cols, cv.CV_8U));
    unfold(cv, keep, colours, broken);
    const damage = damageOn(cv, keep, colours, findAllFaces(photo));
    cv.bitwise_or(damage, broken, damage);
    const rim = rims && alphaOf(copyOf(rims, fine).getContext("2d"));
    if (rim) damage.data.set(damage.data.map((value, dot) => (rim[dot]! > 99 ? 255 : value)));
    const [whole, calm] = [keep(new cv.Mat()), keep(new cv.Mat())];
    cv.inpaint(colours, damage, whole, 3, cv.INPAINT_TELEA);
    cv.bilateralFilter(whole, calm, 5, 16, 3);
    cv.cvtColor(calm, calm, cv.COLOR_RGB2RGBA);
    image.data.set(calm.data);
    if (!isPart) return;
    for (const [dot, cover] of damage.data.entries()) image.data[dot * 4 + 3] = cover;
  });
  pen.putImageData(image, 0, 0);
  return photo;
}

/** Covers thin lines and specks that are much lighter or darker than what is around them. */
function damageOn(cv: OpenCv, keep: Keep, colours: Mat, faces: readonly Face[]): Mat {
  const mat = () => keep(new cv.Mat());
  const unit = Math.max(colours.rows, colours.cols) / 600;
  const odd = (size: number) => 2 * Math.round((size * unit - 1) / 2) + 1;
  const round = (size: number) =>
    keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(odd(size), odd(size))));
  const [light, thin, usual] = [mat(), mat(), mat()];
  cv.cvtColor(colours, light, cv.COLOR_RGB2GRAY);
  /** In hair and leaves much is thin, so it has to stand out from that. */
  const above = (least: number, share: number) => {
    const mask = keep(new cv.Mat(light.rows, light.cols, cv.CV_8U));
    const around = usual.data;
    mask.data.set(thin.data.map((value, dot) => (value > least + share * around[dot]! ? 255 : 0)));
    return mask;
  };
  const look = (operation: number) => {
    cv.morphologyEx(light, thin, operation, round(9));
    cv.blur(thin, usual, new cv.Size(odd(41), odd(41)));
  };
  look(cv.MORPH_BLACKHAT);
  const damage = above(22, 4),
    edged = above(45, 2);
  spare(cv, keep, damage, faces, true);
  cv.dilate(edged, edged, round(5));
  look(cv.MORPH_TOPHAT);
  const shining = above(26, 2.2);
  spare(cv, keep, shining, faces, false);
  cv.bitwise_or(damage, shining, damage);
  cv.GaussianBlur(light, light, new cv.Size(3, 3), 0);
  look(cv.MORPH_TOPHAT);
  // A scratch on light ground is faint, but long and straight. What shines on a rod has dark edges.
  const faint = above(6, 0.8),
    straight = mat();
  cv.subtract(faint, edged, faint);
  for (const line of lines(cv, keep, odd(25))) {
    cv.morphologyEx(faint, straight, cv.MORPH_OPEN, line);
    cv.bitwise_or(damage, straight, damage);
  }
  // Where much is thin, it is hair, or a pattern of stripes and leaves.
  cv.blur(damage, usual, new cv.Size(odd(51), odd(51)));
  const crowd = usual.data;
  damage.data.set(damage.data.map((value, dot) => (crowd[dot]! > 0.19 * 255 ? 0 : value)));
  cv.dilate(damage, damage, round(5));
  return damage;
}

/** Lines of this length in all directions. */
function lines(cv: OpenCv, keep: Keep, size: number): Mat[] {
  const middle = (size - 1) / 2;
  return Array.from({ length: 16 }, (_, step) => {
    const line = keep(cv.Mat.zeros(size, size, cv.CV_8U));
    const x = Math.round(middle * Math.cos((step / 16) * Math.PI)),
      y = Math.round(middle * Math.sin((step / 16) * Math.PI));
    const from = new cv.Point(middle - x, middle - y),
      to = new cv.Point(middle + x, middle + y);
    cv.line(line, from, to, new cv.Scalar(1, 0, 0, 0), 1);
    return line;
  });
}

/** Eyes shine and teeth are white: what is small there stays. */
function spare(cv: OpenCv, keep: Keep, damage: Mat, faces: readonly Face[], isDark: boolean) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  cv.connectedComponentsWithStats(damage, names, facts, middles);
  const isSpared = Array.from({ length: facts.rows }, (_, name) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(name * 5, name * 5 + 4);
    return faces.some((face) =>
      isFeature(face, [left + wide / 2, top + high / 2], Math.max(wide, high), isDark),
    );
  });
  const name = names.data32S;
  damage.data.set(damage.data.map((value, dot) => (isSpared[name[dot]!] ? 0 : value)));
}

/** Whether a speck on a face may be a light in an eye, a nostril or a row of teeth. */
function isFeature({ eyes, mouth }: Face, [x, y]: Dot, size: number, isDark: boolean): boolean {
  const long = Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1]);
  const cos = (mouth[1] - eyes[1]) / long,
    sin = (mouth[0] - eyes[0]) / long;
  const aside = Math.abs((x - eyes[0]) * cos - (y - eyes[1]) * sin) / long,
    down = ((x - eyes[0]) * sin + (y - eyes[1]) * cos) / long;
  if (size < 0.12 * long && down > 0.8) return false;
  const isIn = (middle: number, high: number, from: number, to: number, most: number) =>
    Math.abs(down - middle) < high && aside > from && aside < to && size < most * long;
  if (isIn(0, 0.25, 0.25, 1, 0.35)) return true;
  return isDark ? isIn(0.6, 0.15, 0, 0.35, 0.25) : isIn(1, 0.2, 0, 0.6, 0.9);
}
