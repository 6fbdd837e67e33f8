import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import type { Dot } from "../renderer/paint";
import { middleOf } from "../renderer/sculpt";

type Line = readonly [from: Dot, to: Dot];

/** The longer side at which folds are looked for, and how far apart their ends are tried. */
const rough = 360,
  step = 4;
/** So much of a line is creased where a photo was folded, and so much more than beside it. */
const creased = 0.87,
  alone = 0.55;
/** Light and shade fall so far from a fold, and paper breaks so near to it, in 600ths of a photo. */
const reach = 13,
  near = 3.5;

/** What is nearly black tells little of the light on it. */
const dim = 12;

/** Takes the light and shade of folds off a photo, and covers where it is broken along them. */
export function unfold(cv: OpenCv, keep: Keep, colours: Mat, damage: Mat) {
  const { cols: width, rows: height } = colours;
  const unit = Math.max(width, height) / 600;
  const wide = Math.round(reach * unit),
    part = Math.round(50 * unit);
  const folds = foldsOn(cv, keep, colours);
  // Their memory may move while folds are looked for.
  const { data } = colours,
    broken = damage.data;
  const lightOf = (dot: number) =>
    0.3 * data[dot * 3]! + 0.6 * data[dot * 3 + 1]! + 0.1 * data[dot * 3 + 2]!;
  for (const [[fromX, fromY], [toX, toY]] of folds) {
    const long = Math.hypot(toX - fromX, toY - fromY);
    const x = (toX - fromX) / long,
      y = (toY - fromY) / long;
    /** How many times lighter it is at each distance than it would be between both sides, part by part. */
    const parts = Array.from({ length: Math.ceil(long / part) + 1 }, (_, index) => {
      const apart: number[][] = Array.from({ length: 2 * wide + 1 }, () => []);
      for (let along = (index - 1.5) * part; along < (index + 1.5) * part; along += 2) {
        const lights = apart.map((_, place) => {
          const column = Math.round(fromX + x * along - y * (place - wide)),
            row = Math.round(fromY + y * along + x * (place - wide));
          const isThere = column >= 0 && column < width && row >= 0 && row < height;
          return isThere ? lightOf(row * width + column) : undefined;
        });
        const [start, end] = [lights[0], lights.at(-1)];
        if (start === undefined || end === undefined) continue;
        for (const [place, light] of lights.entries()) {
          const usual = start + ((end - start) * place) / (2 * wide);
          if (light !== undefined) apart[place]!.push((light + dim) / (usual + dim));
        }
      }
      return apart.map((lights) => (lights.length > 5 ? middleOf(lights) : 1));
    });
    for (let dot = 0; dot < width * height; dot++) {
      const across = (dot % width) - fromX,
        down = Math.floor(dot / width) - fromY;
      const aside = Math.round(down * x - across * y);
      if (Math.abs(aside) > wide) continue;
      const place = Math.max(0, (across * x + down * y) / part);
      const index = Math.min(parts.length - 2, Math.floor(place));
      const shade =
        parts[index]![aside + wide]! * (index + 1 - place) +
        parts[index + 1]![aside + wide]! * (place - index);
      if (Math.abs(aside) < near * unit && Math.abs(shade - 1) > 0.05) broken[dot] = 255;
      // Shade takes a part of each colour; what shines adds the same to all of them.
      const haze = shade > 1 ? (lightOf(dot) + dim) * (1 - 1 / shade) : 0;
      for (let to = dot * 3; to < dot * 3 + 3; to++) {
        const clear = shade > 1 ? data[to]! - haze : (data[to]! + dim) / shade - dim;
        data[to] = Math.min(255, Math.max(0, clear));
      }
    }
    // Crumbs of bare paper are lighter than the photo on both sides of them.
    const beside = Math.round(4 * near * unit);
    const step = [Math.round(-y * beside), Math.round(x * beside)] as const;
    for (let dot = 0; dot < width * height; dot++) {
      const column = dot % width,
        row = Math.floor(dot / width);
      const aside = Math.abs((row - fromY) * x - (column - fromX) * y) / (near * unit);
      if (aside > 3) continue;
      const lights = [1, -1].map((side) => {
        const [toX, toY] = [column + side * step[0], row + side * step[1]];
        return toX < 0 || toX >= width || toY < 0 || toY >= height ? 0 : lightOf(toY * width + toX);
      });
      if (lightOf(dot) > Math.max(...lights) + (aside > 2 ? 30 : 9)) broken[dot] = 255;
    }
  }
}

/** Lines from one edge of a photo to another that are creased nearly all the way. */
function foldsOn(cv: OpenCv, keep: Keep, colours: Mat): Line[] {
  const scale = rough / Math.max(colours.cols, colours.rows);
  const width = Math.round(colours.cols * scale),
    height = Math.round(colours.rows * scale);
  const crease = creaseOn(cv, keep, colours, new cv.Size(width, height));
  const share = ([fromX, fromY]: Dot, [toX, toY]: Dot, aside = 0) => {
    const long = Math.hypot(toX - fromX, toY - fromY);
    const x = (toX - fromX) / long,
      y = (toY - fromY) / long;
    let sum = 0;
    for (let along = 0; along < long; along += 3) {
      const column = Math.round(fromX + x * along - y * aside),
        row = Math.round(fromY + y * along + x * aside);
      if (column >= 0 && column < width) sum += crease[row * width + column] ?? 0;
    }
    return (3 * sum) / (long + 3);
  };
  const sides = [0, 1, 2, 3].map((side) => {
    const ends: Dot[] = [];
    for (let at = 0; at < (side % 2 ? height : width); at += step)
      ends.push(side % 2 ? [side === 1 ? 0 : width - 1, at] : [at, side === 0 ? 0 : height - 1]);
    return ends;
  });
  const lines = sides.flatMap((ends, side) =>
    ends.flatMap((from) =>
      sides
        .slice(side + 1)
        .flat()
        .filter((to) => far(from, to) > 0.6 * Math.min(width, height))
        .map((to) => ({ from, to, much: share(from, to) })),
    ),
  );
  const folds: Line[] = [];
  for (const { from, to, much } of lines
    .filter((line) => line.much > creased)
    .sort((one, other) => other.much - one.much)) {
    const isKnown = folds.some(
      ([start, end]) =>
        Math.min(far(from, start) + far(to, end), far(from, end) + far(to, start)) < 60,
    );
    if (isKnown) continue;
    const beside = Math.max(share(from, to, 9), share(from, to, -9));
    if (much - beside > alone) folds.push([from, to]);
  }
  const onPhoto = ([x, y]: Dot): Dot => [x / scale, y / scale];
  return folds.map(([from, to]) => [onPhoto(from), onPhoto(to)]);
}

const far = (one: Dot, other: Dot) => Math.hypot(one[0] - other[0], one[1] - other[1]);

/** How surely each dot of a small copy belongs to a thin line, light or dark. */
function creaseOn(
  cv: OpenCv,
  keep: Keep,
  colours: Mat,
  size: InstanceType<OpenCv["Size"]>,
): Float32Array {
  const mat = () => keep(new cv.Mat());
  const [light, thin, usual] = [mat(), mat(), mat()];
  const round = (side: number) =>
    keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(side, side)));
  cv.cvtColor(colours, light, cv.COLOR_RGB2GRAY);
  cv.resize(light, light, size, 0, 0, cv.INTER_AREA);
  const crease = new Float32Array(size.width * size.height);
  for (const way of [cv.MORPH_TOPHAT, cv.MORPH_BLACKHAT]) {
    cv.morphologyEx(light, thin, way, round(7));
    cv.blur(thin, usual, new cv.Size(31, 31));
    cv.dilate(thin, thin, round(3));
    const around = usual.data;
    for (const [dot, value] of thin.data.entries()) {
      const share = Math.min(1, (value - 1.6 * around[dot]! - 3) / 12);
      crease[dot] = Math.max(crease[dot]!, share);
    }
  }
  return crease;
}
