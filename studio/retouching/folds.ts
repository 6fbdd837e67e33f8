import type { ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { distance } from "../photos/joints";
import type { Keep, OpenCv } from "../photos/openCv";
import type { Dot } from "../renderer/paint";

type Line = readonly [from: Dot, to: Dot];

/** The longer side at which folds are looked for, and how far apart their ends are tried. */
const rough = 360,
  step = 4;
/** So much of a line is broken where a photo was folded, and so much more than beside it. */
const creased = 0.6,
  alone = 0.4;
/** So much of a fold is surely seen where the rest is a thin line only. */
const told = 0.2;
/** A fold is at most so wide, in 600ths of a photo. */
const reach = 13;
/** A fold is followed in steps of so many dots. */
const stride = 24;

/** Adds folds to the damage of a photo. They are looked for in all that may be damage. */
export function addFolded(cv: OpenCv, keep: Keep, photo: ImageData, damage: Mat, suspect: Mat) {
  const { width, height } = photo;
  const wide = (reach * Math.max(width, height)) / 600;
  const thin = thinLines(cv, keep, photo);
  cv.bitwise_or(thin, suspect, thin);
  const folds = foldsOn(cv, keep, suspect, thin);
  // Their memory may move while folds are looked for.
  const [broken, suspected, lines] = [damage.data, suspect.data, thin.data];
  for (const fold of folds) {
    const farFrom = besideFold(fold, suspected, width, wide / 2);
    for (const dot of broken.keys())
      if (Math.abs(farFrom(dot)) < (lines[dot] ? wide / 2 : wide / 7)) broken[dot] = 255;
  }
}

/** No fold is quite straight: tells how far beside it a dot lies. */
function besideFold(
  [[fromX, fromY], [toX, toY]]: Line,
  broken: Uint8Array,
  width: number,
  near: number,
) {
  const long = Math.hypot(toX - fromX, toY - fromY);
  const x = (toX - fromX) / long,
    y = (toY - fromY) / long;
  const straight = (dot: number): Dot => {
    const across = (dot % width) - fromX,
      down = Math.floor(dot / width) - fromY;
    return [across * x + down * y, down * x - across * y];
  };
  const steps = Math.ceil(long / stride) + 1;
  const [many, apart] = [new Float64Array(steps), new Float64Array(steps)];
  for (let dot = 0; dot < broken.length; dot++) {
    if (!broken[dot]) continue;
    const [place, aside] = straight(dot);
    const step = Math.round(place / stride);
    if (Math.abs(aside) > near || step < 0 || step >= steps) continue;
    many[step]!++;
    apart[step]! += aside;
  }
  const bend = bendOf(many, apart);
  return (dot: number): number => {
    const [place, aside] = straight(dot);
    return aside - bend(place);
  };
}

/** How far beside a straight line a fold runs, from what is broken near each step of it. */
function bendOf(many: Float64Array, apart: Float64Array): (place: number) => number {
  const sum = (values: Float64Array) => values.reduce((all, value) => all + value, 0);
  const bends = Array.from(many, (_, step) => {
    // Where little of it is seen, it runs as it does nearby.
    for (let near = 1; ; near++) {
      const [from, to] = [Math.max(0, step - near), step + near + 1];
      const known = sum(many.subarray(from, to));
      if (known > 2 * stride || near > many.length)
        return sum(apart.subarray(from, to)) / Math.max(1, known);
    }
  });
  return (place) => {
    const step = Math.min(bends.length - 1.001, Math.max(0, place / stride));
    const before = Math.floor(step);
    return bends[before]! + (step - before) * (bends[before + 1]! - bends[before]!);
  };
}

/**
 * Lines from one edge of a photo to another that are broken most of the way. On an even ground a fold may look
 * like the edge of something: then a thin line goes on from where it is surely broken.
 */
function foldsOn(cv: OpenCv, keep: Keep, suspect: Mat, thin: Mat): Line[] {
  const scale = rough / Math.max(suspect.cols, suspect.rows);
  const size = new cv.Size(Math.round(suspect.cols * scale), Math.round(suspect.rows * scale));
  const sharesIn = (cover: Mat) => {
    const crease = keep(new cv.Mat());
    cv.resize(cover, crease, size, 0, 0, cv.INTER_AREA);
    cv.dilate(crease, crease, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
    return sharesOf(crease.data.slice(), size.width);
  };
  const seen = sharesIn(suspect);
  const all = linesAcross(size.width, size.height);
  const folds: Line[] = [];
  addFolds(folds, all, seen);
  addFolds(
    folds,
    all.filter((line) => seen(line) > told),
    sharesIn(thin),
  );
  const onPhoto = ([x, y]: Dot): Dot => [x / scale, y / scale];
  return folds.map(([from, to]) => [onPhoto(from), onPhoto(to)]);
}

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

/** Adds lines that are broken most of the way, and not beside, the most broken first. */
function addFolds(folds: Line[], all: readonly Line[], share: ReturnType<typeof sharesOf>) {
  const lines = all
    .map((line) => ({ line, much: share(line) }))
    .filter(({ much }) => much > creased)
    .sort((one, other) => other.much - one.much);
  for (const { line, much } of lines) {
    const [from, to] = line;
    const isKnown = folds.some(
      ([start, end]) =>
        Math.min(
          distance(from, start) + distance(to, end),
          distance(from, end) + distance(to, start),
        ) < 60,
    );
    if (isKnown) continue;
    // Scratches that lie in a row end somewhere.
    const at = (fifth: number): Dot => [
      from[0] + ((to[0] - from[0]) * fifth) / 5,
      from[1] + ((to[1] - from[1]) * fifth) / 5,
    ];
    const isWhole = [0, 1, 2, 3, 4].every(
      (fifth) => share([at(fifth), at(fifth + 1)]) > creased / 2,
    );
    if (isWhole && much - Math.max(share(line, 9), share(line, -9)) > alone) folds.push(line);
  }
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
