import type { ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { between, distance } from "../photos/joints";
import type { Keep, OpenCv } from "../photos/openCv";
import { range } from "../renderer/curves";
import type { Dot } from "../renderer/paint";

type Line = readonly [from: Dot, to: Dot];

/** The longer side at which folds are looked for, and how far apart their ends are tried. */
const rough = 360,
  step = 4;
/** So much of a line is broken where a photo was folded, and so much more than beside it. */
const creased = 0.6,
  alone = 0.4;
/** A fold is at most so wide, in 600ths of a photo. */
const reach = 13;

/** Adds folds to the damage of a photo. They are looked for in all that may be damage. */
export function addFolded(cv: OpenCv, keep: Keep, photo: ImageData, damage: Mat, suspect: Mat) {
  const { width, height } = photo;
  const wide = (reach * Math.max(width, height)) / 600;
  const thin = thinLines(cv, keep, photo);
  cv.bitwise_or(thin, suspect, thin);
  const folds = foldsOn(cv, keep, suspect);
  // Their memory may move while folds are looked for.
  const [broken, lines] = [damage.data, thin.data];
  // No fold is quite straight: what is broken beside its line belongs to it.
  for (const [[fromX, fromY], [toX, toY]] of folds) {
    const long = distance([fromX, fromY], [toX, toY]);
    for (const dot of broken.keys()) {
      const across = (dot % width) - fromX,
        down = Math.floor(dot / width) - fromY;
      const aside = (down * (toX - fromX) - across * (toY - fromY)) / long;
      if (lines[dot] && Math.abs(aside) < wide / 2) broken[dot] = 255;
    }
  }
}

/** Lines from one edge of a photo to another that are broken most of the way, and not beside. */
function foldsOn(cv: OpenCv, keep: Keep, suspect: Mat): Line[] {
  const scale = rough / Math.max(suspect.cols, suspect.rows);
  const size = new cv.Size(Math.round(suspect.cols * scale), Math.round(suspect.rows * scale));
  const crease = keep(new cv.Mat());
  cv.resize(suspect, crease, size, 0, 0, cv.INTER_AREA);
  cv.dilate(crease, crease, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
  const share = sharesOf(crease.data.slice(), size.width);
  const lines = linesAcross(size.width, size.height)
    .map((line) => ({ line, much: share(line) }))
    .filter(({ much }) => much > creased)
    .sort((one, other) => other.much - one.much);
  const folds: Line[] = [];
  for (const { line, much } of lines) {
    if (folds.some((fold) => isNear(fold, line))) continue;
    // Scratches that lie in a row end somewhere.
    const [from, to] = line;
    const isWhole = range(5).every(
      (fifth) =>
        share([between(from, to, fifth / 5), between(from, to, (fifth + 1) / 5)]) > creased / 2,
    );
    if (isWhole && much - Math.max(share(line, 9), share(line, -9)) > alone) folds.push(line);
  }
  const onPhoto = ([x, y]: Dot): Dot => [x / scale, y / scale];
  return folds.map(([from, to]) => [onPhoto(from), onPhoto(to)]);
}

const isNear = ([start, end]: Line, [from, to]: Line) =>
  Math.min(distance(from, start) + distance(to, end), distance(from, end) + distance(to, start)) <
  60;

/** What is thin, and brighter or darker than both of its sides. */
function thinLines(cv: OpenCv, keep: Keep, photo: ImageData): Mat {
  const [light, bright] = [keep(cv.matFromImageData(photo)), keep(new cv.Mat())];
  const near = keep(cv.Mat.ones(9, 9, cv.CV_8U));
  cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
  cv.blur(light, light, new cv.Size(3, 3));
  cv.morphologyEx(light, bright, cv.MORPH_TOPHAT, near);
  cv.morphologyEx(light, light, cv.MORPH_BLACKHAT, near);
  cv.max(light, bright, light);
  cv.threshold(light, light, 8, 255, cv.THRESH_BINARY);
  return light;
}

/** Tells how much of a line is broken, or of one that runs beside it. */
function sharesOf(broken: Uint8Array, width: number) {
  return ([[fromX, fromY], [toX, toY]]: Line, aside = 0): number => {
    const long = Math.hypot(toX - fromX, toY - fromY);
    const x = (toX - fromX) / long,
      y = (toY - fromY) / long;
    let sum = 0;
    for (let along = 0; along < long; along += 3) {
      const column = Math.round(fromX + x * along - y * aside),
        row = Math.round(fromY + y * along + x * aside);
      if (column >= 0 && column < width) sum += broken[row * width + column]! > 40 ? 1 : 0;
    }
    return (3 * sum) / (long + 3);
  };
}

/** Lines that cross a picture in all directions. */
function linesAcross(width: number, height: number): Line[] {
  const sides = [0, 1, 2, 3].map((side) => {
    const ends: Dot[] = [];
    for (let at = 0; at < (side % 2 ? height : width); at += step)
      ends.push(side % 2 ? [side === 1 ? 0 : width - 1, at] : [at, side === 0 ? 0 : height - 1]);
    return ends;
  });
  return sides.flatMap((ends, side) => {
    const others = sides.slice(side + 1).flat();
    return ends.flatMap((from) =>
      others
        .filter((to) => distance(from, to) > 0.6 * Math.min(width, height))
        .map((to): Line => [from, to]),
    );
  });
}
