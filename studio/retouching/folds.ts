import type { ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import type { Dot } from "../renderer/paint";

type Line = readonly [from: Dot, to: Dot];

/** The longer side at which folds are looked for, and how far apart their ends are tried. */
const rough = 360,
  step = 4;
/** So much of a line is broken where a photo was folded, and so much more than beside it. */
const creased = 0.6,
  alone = 0.4;
/** Light and shade fall so far from a fold, in 600ths of a photo. */
const reach = 13;
/** So little light or shade may come from what the photo shows. */
const slight = 0.02;
/** So much of each part of a fold is surely damage. */
const sure = 0.08;
/** A fold is followed in steps of so many dots. */
const stride = 24;

/** What is nearly black tells little of the shade on it, and what is nearly white little of what shines. */
const dim = 30;

/**
 * Takes the light and shade of folds off a photo. They are looked for in all that may be damage, and what lies
 * on them of that is added to the damage.
 */
export function unfold(cv: OpenCv, keep: Keep, photo: ImageData, damage: Mat, suspect: Mat) {
  const { width, height, data } = photo;
  const wide = Math.round((reach * Math.max(width, height)) / 600);
  const folds = foldsOn(cv, keep, suspect);
  // Their memory may move while folds are looked for.
  const [broken, suspected] = [damage.data, suspect.data];
  for (const fold of folds) {
    const { long, placeOf, dotAt } = along(fold, suspected, width, height, wide / 2);
    // Edges in the photo may look like a fold, but are never surely damaged all along.
    const isFold = [0, 1, 2, 3, 4].every((fifth) => {
      const part = Array.from({ length: Math.floor(long / 5) }, (_, place) =>
        dotAt((fifth * long) / 5 + place, 0),
      );
      return part.filter((dot) => dot !== undefined && broken[dot]).length > sure * part.length;
    });
    if (!isFold) continue;
    const veils = veilsBeside(long, wide, (place, aside) => {
      const dot = dotAt(place, aside);
      if (dot === undefined || suspected[dot]) return undefined;
      return 0.3 * data[dot * 4]! + 0.6 * data[dot * 4 + 1]! + 0.1 * data[dot * 4 + 2]!;
    });
    for (let dot = 0; dot < width * height; dot++) {
      const aside = Math.round(placeOf(dot));
      const veil = veils[aside + wide];
      if (veil === undefined) continue;
      if (Math.abs(aside) < wide / 3 && suspected[dot]) broken[dot] = 255;
      for (let to = dot * 4; to < dot * 4 + 3; to++)
        data[to] = veil < 0 ? data[to]! / (1 + veil) : 255 - (255 - data[to]!) / (1 - veil);
    }
  }
}

/** No fold is quite straight: tells how far beside it a dot lies, and which dot lies where along it. */
function along(
  [[fromX, fromY], [toX, toY]]: Line,
  broken: Uint8Array,
  width: number,
  height: number,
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
  return {
    long,
    placeOf(dot: number): number {
      const [place, aside] = straight(dot);
      return aside - bend(place);
    },
    dotAt(place: number, aside: number): number | undefined {
      const far = aside + bend(place);
      const column = Math.round(fromX + x * place - y * far),
        row = Math.round(fromY + y * place + x * far);
      const isThere = column >= 0 && column < width && row >= 0 && row < height;
      return isThere ? row * width + column : undefined;
    },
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
 * How much of the photo is lost in shade (less than 0) or in what shines (more) at each distance from a fold,
 * against where its light and shade end.
 */
function veilsBeside(
  long: number,
  wide: number,
  lightAt: (along: number, aside: number) => number | undefined,
): number[] {
  const veils = new Array<number>(2 * wide + 1).fill(0);
  for (const side of [-1, 1]) {
    let [light, dark] = [0, 0];
    for (let aside = wide - 1; aside >= 0; aside--) {
      const [lighter, darker]: [number[], number[]] = [[], []];
      for (let along = 0; along < long; along += 2) {
        const [here, beyond] = [lightAt(along, side * aside), lightAt(along, side * (aside + 1))];
        if (here === undefined || beyond === undefined) continue;
        if (Math.min(here, beyond) > dim) lighter.push(Math.log(here / beyond));
        if (Math.max(here, beyond) < 255 - dim)
          darker.push(Math.log((255 - here) / (255 - beyond)));
      }
      light += usual(lighter);
      dark += usual(darker);
      const veil = light < 0 ? Math.exp(light) - 1 : Math.max(0, 1 - Math.exp(dark));
      // What changes little may belong to the photo.
      veils[wide + side * aside] = veil * Math.max(0, 1 - (slight / veil) ** 2) || 0;
    }
  }
  return veils;
}

/** The mean without what is rare: what a photo itself shows beside a fold changes now this way, now that. */
function usual(steps: number[]): number {
  const most = steps
    .sort((one, other) => one - other)
    .slice(steps.length / 4, (3 * steps.length) / 4);
  return most.length > 20 ? most.reduce((all, one) => all + one, 0) / most.length : 0;
}

/** Lines from one edge of a photo to another that are broken most of the way. */
function foldsOn(cv: OpenCv, keep: Keep, suspect: Mat): Line[] {
  const scale = rough / Math.max(suspect.cols, suspect.rows);
  const size = new cv.Size(Math.round(suspect.cols * scale), Math.round(suspect.rows * scale));
  const crease = keep(new cv.Mat());
  cv.resize(suspect, crease, size, 0, 0, cv.INTER_AREA);
  cv.dilate(crease, crease, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
  const share = sharesOf(crease.data, size.width);
  const lines = linesAcross(size.width, size.height)
    .map((line) => ({ line, much: share(line) }))
    .filter(({ much }) => much > creased)
    .sort((one, other) => other.much - one.much);
  const folds: Line[] = [];
  for (const { line, much } of lines) {
    const [from, to] = line;
    const isKnown = folds.some(
      ([start, end]) =>
        Math.min(far(from, start) + far(to, end), far(from, end) + far(to, start)) < 60,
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
  const onPhoto = ([x, y]: Dot): Dot => [x / scale, y / scale];
  return folds.map(([from, to]) => [onPhoto(from), onPhoto(to)]);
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
        .filter((to) => far(from, to) > 0.6 * Math.min(width, height))
        .map((to): Line => [from, to]),
    );
  });
}

const far = (one: Dot, other: Dot) => Math.hypot(one[0] - other[0], one[1] - other[1]);
