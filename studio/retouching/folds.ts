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
/** So much of that way is cracked. */
const cracked = 0.18;

/** What is nearly black tells little of the light on it. */
const dim = 12;

interface Broken {
  clear: Mat;
  damage: Mat;
  isInEye(x: number, y: number): boolean;
}

/**
 * Takes the light and shade of folds off a photo, and adds to its damage where they are cracked. They are
 * looked for in what is clearly damaged. Nobody loses an eye to a fold: of that only the cracks are mended.
 */
export function unfold(cv: OpenCv, keep: Keep, colours: Mat, { clear, damage, isInEye }: Broken) {
  const { cols: width, rows: height } = colours;
  const wide = Math.round((reach * Math.max(width, height)) / 600);
  const folds = foldsOn(cv, keep, clear);
  // Their memory may move while folds are looked for.
  const { data } = colours,
    broken = damage.data;
  const lightOf = (dot: number) =>
    0.3 * data[dot * 3]! + 0.6 * data[dot * 3 + 1]! + 0.1 * data[dot * 3 + 2]! + dim;
  for (const rough of folds) {
    const [[fromX, fromY], [toX, toY]] = settle(rough, clear.data, width, wide / 2);
    const long = Math.hypot(toX - fromX, toY - fromY);
    const x = (toX - fromX) / long,
      y = (toY - fromY) / long;
    const shades = shadesBeside(long, wide, (along, aside) => {
      const column = Math.round(fromX + x * along - y * aside),
        row = Math.round(fromY + y * along + x * aside);
      const isThere = column >= 0 && column < width && row >= 0 && row < height;
      const dot = row * width + column;
      return isThere && !broken[dot] && lightOf(dot) > 5 * dim ? lightOf(dot) : undefined;
    });
    for (let dot = 0; dot < width * height; dot++) {
      const aside = Math.round((Math.floor(dot / width) - fromY) * x - ((dot % width) - fromX) * y);
      const shade = shades[aside + wide];
      if (shade === undefined) continue;
      if (Math.abs(aside) < cracked * wide && !isInEye(dot % width, Math.floor(dot / width)))
        broken[dot] = 255;
      // Shade takes a part of each colour; what shines adds the same to all of them.
      const haze = shade > 1 ? lightOf(dot) * (1 - 1 / shade) : 0;
      for (let to = dot * 3; to < dot * 3 + 3; to++) {
        const clear = shade > 1 ? data[to]! - haze : (data[to]! + dim) / shade - dim;
        data[to] = Math.min(255, Math.max(0, clear));
      }
    }
  }
}

/** The line through what is broken near a fold that was found on a small copy. */
function settle([from, to]: Line, broken: Uint8Array, width: number, near: number): Line {
  const long = far(from, to);
  const x = (to[0] - from[0]) / long,
    y = (to[1] - from[1]) / long;
  let [many, ahead, apart, square, both] = [0, 0, 0, 0, 0];
  for (let dot = 0; dot < broken.length; dot++) {
    if (!broken[dot]) continue;
    const across = (dot % width) - from[0],
      down = Math.floor(dot / width) - from[1];
    const along = across * x + down * y,
      aside = down * x - across * y;
    if (Math.abs(aside) > near) continue;
    many++;
    ahead += along;
    apart += aside;
    square += along * along;
    both += along * aside;
  }
  const turn = (many * both - ahead * apart) / (many * square - ahead * ahead || 1);
  const start = (apart - turn * ahead) / (many || 1),
    end = start + turn * long;
  return [
    [from[0] - y * start, from[1] + x * start],
    [to[0] - y * end, to[1] + x * end],
  ];
}

/** How many times lighter it is at each distance from a fold than where its light and shade end. */
function shadesBeside(
  long: number,
  wide: number,
  lightAt: (along: number, aside: number) => number | undefined,
): number[] {
  const shades = new Array<number>(2 * wide + 1).fill(1);
  for (const side of [-1, 1]) {
    let sum = 0;
    for (let aside = wide - 1; aside >= 0; aside--) {
      const steps: number[] = [];
      for (let along = 0; along < long; along += 2) {
        const [here, beyond] = [lightAt(along, side * aside), lightAt(along, side * (aside + 1))];
        if (here && beyond) steps.push(Math.log(here / beyond));
      }
      // What the photo itself shows there changes now this way, now that, and seldom.
      const usual = steps
        .sort((one, other) => one - other)
        .slice(steps.length / 4, (3 * steps.length) / 4);
      // Crumbs of bare paper have soft rims.
      if (usual.length > 20 && aside > cracked * wide)
        sum += usual.reduce((all, one) => all + one, 0) / usual.length;
      shades[wide + side * aside] = Math.exp(sum);
    }
  }
  return shades;
}

/** Lines from one edge of a photo to another that are broken most of the way. */
function foldsOn(cv: OpenCv, keep: Keep, damage: Mat): Line[] {
  const scale = rough / Math.max(damage.cols, damage.rows);
  const width = Math.round(damage.cols * scale),
    height = Math.round(damage.rows * scale);
  const broken = keep(new cv.Mat());
  cv.resize(damage, broken, new cv.Size(width, height), 0, 0, cv.INTER_AREA);
  cv.dilate(broken, broken, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
  const crease = broken.data;
  const share = ([fromX, fromY]: Dot, [toX, toY]: Dot, aside = 0) => {
    const long = Math.hypot(toX - fromX, toY - fromY);
    const x = (toX - fromX) / long,
      y = (toY - fromY) / long;
    let sum = 0;
    for (let along = 0; along < long; along += 3) {
      const column = Math.round(fromX + x * along - y * aside),
        row = Math.round(fromY + y * along + x * aside);
      if (column >= 0 && column < width) sum += crease[row * width + column]! > 40 ? 1 : 0;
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
    // Scratches that lie in a row end somewhere.
    const at = (fifth: number): Dot => [
      from[0] + ((to[0] - from[0]) * fifth) / 5,
      from[1] + ((to[1] - from[1]) * fifth) / 5,
    ];
    const isWhole = [0, 1, 2, 3, 4].every((fifth) => share(at(fifth), at(fifth + 1)) > creased / 2);
    if (isWhole && much - beside > alone) folds.push([from, to]);
  }
  const onPhoto = ([x, y]: Dot): Dot => [x / scale, y / scale];
  return folds.map(([from, to]) => [onPhoto(from), onPhoto(to)]);
}

const far = (one: Dot, other: Dot) => Math.hypot(one[0] - other[0], one[1] - other[1]);
