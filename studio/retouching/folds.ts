import type { ImageData } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { middleOf } from "../renderer/curves";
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
/** Light and shade fall so far from a fold, in 600ths of a photo. */
const reach = 13;
/** The photo's own light is seen in so many dots beyond that. */
const beyond = 8;
/** Light and shade are measured in so many parts of a fold. */
const many = 5;
/** So little light or shade may come from what the photo shows. */
const slight = 0.02;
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
  const folds = foldsOn(cv, keep, suspect, photo);
  // Their memory may move while folds are looked for.
  const [broken, suspected] = [damage.data, suspect.data];
  for (const fold of folds) {
    const { long, placeOf, dotAt } = along(fold, suspected, width, height, wide / 2);
    const veils = veilsBeside(long, wide, (place, aside) => {
      const dot = dotAt(place, aside);
      if (dot === undefined || suspected[dot]) return undefined;
      return 0.3 * data[dot * 4]! + 0.6 * data[dot * 4 + 1]! + 0.1 * data[dot * 4 + 2]!;
    });
    for (let dot = 0; dot < width * height; dot++) {
      const aside = Math.round(placeOf(dot));
      const veil = veils[aside + wide];
      if (veil === undefined) continue;
      if (Math.abs(aside) < (suspected[dot] ? wide / 3 : wide / 7)) broken[dot] = 255;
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

/** How much of the photo is lost in shade (less than 0) or in what shines (more) at each distance from a fold. */
function veilsBeside(
  long: number,
  wide: number,
  lightAt: (along: number, aside: number) => number | undefined,
): number[] {
  const rows = Array.from({ length: Math.floor(long) }, (_, row) =>
    Array.from({ length: 2 * (wide + beyond) + 1 }, (_, at) => lightAt(row, at - wide - beyond)),
  );
  const parts = Array.from({ length: many }, (_, part) =>
    calmest(rows.slice((part * long) / many, ((part + 1) * long) / many)),
  );
  const calm = calmest(rows);
  const side = (way: number) => {
    const at = (aside: number) => wide + beyond + way * aside;
    const veils: number[] = [];
    for (let aside = wide; aside > 0; aside--) {
      // Close to the crease most is broken: light and shade go on there as they are beside it.
      const told = aside > wide / 7 ? veilAt(calm, at(aside)) : undefined;
      veils.push(told ?? veils.at(-1) ?? 0);
    }
    const grown = growing(veils);
    const near = Math.round(wide / 4);
    const much = grown.at(-near)!;
    const agree = parts.filter((part) => (veilAt(part, at(near)) ?? 0) / much > 0.4);
    // What begins far away from a fold, or is seen in one place only, belongs to the photo.
    const isOwn = agree.length < 2 || grown[near]! / much > 0.5;
    return isOwn ? grown.fill(0) : grown;
  };
  const after = side(1).reverse();
  return [...side(-1), after[0]!, ...after];
}

/** The veil on a part of a fold, if enough of it is seen there. */
function veilAt(rows: readonly Row[], at: number): number | undefined {
  const told = rows.flatMap(({ lights, ownAt }) => {
    const [light, own] = [lights[at], ownAt(at)];
    if (light === undefined) return [];
    return light < own ? light / own - 1 : 1 - (255 - light) / (255 - own);
  });
  return told.length > rows.length / 3 ? middleOf(told) : undefined;
}

/** Light and shade only grow towards a fold. What else there is belongs to the photo. */
function growing(veils: number[]): number[] {
  const near = veils.slice(-Math.ceil(veils.length / 4));
  const kind = Math.sign(near.reduce((sum, veil) => sum + veil, 0));
  let most = 0;
  return veils.map((_, at) => {
    most = Math.max(most, kind * middleOf(veils.slice(Math.max(0, at - 1), at + 2)));
    // What changes little may belong to the photo.
    return kind * most * Math.max(0, 1 - (slight / most) ** 2) || 0;
  });
}

/** What lies across a fold, with the light that it would have without. */
interface Row {
  lights: (number | undefined)[];
  ownAt(at: number): number;
}

/** The rows across a fold where the photo itself shows least, with the light that they would have without it. */
function calmest(all: Row["lights"][]): Row[] {
  const rows = all.flatMap((lights) => {
    const [before, after] = [lights.slice(0, beyond), lights.slice(-beyond)].map((side) => {
      const known = side.filter((light) => light !== undefined);
      return known.length > beyond / 2 ? middleOf(known) : 0;
    }) as [number, number];
    const least = Math.min(before, after),
      most = Math.max(before, after);
    if (least < dim || most > 255 - dim) return [];
    const ownAt = (at: number) => before + ((after - before) * at) / (lights.length - 1);
    return { lights, ownAt, apart: Math.log(most / least) };
  });
  const usual = all[0]!.map((_, at) =>
    middleOf(
      rows.flatMap(({ lights, ownAt }) => (lights[at] === undefined ? [] : lights[at] / ownAt(at))),
    ),
  );
  const unrest = ({ lights, ownAt, apart }: (typeof rows)[number]) => {
    const steps = lights.flatMap((light, at) =>
      light === undefined ? [] : Math.abs(light / ownAt(at) - usual[at]!),
    );
    return apart + steps.reduce((sum, one) => sum + one, 0) / steps.length;
  };
  return rows
    .map((row) => ({ ...row, unrest: unrest(row) }))
    .sort((one, other) => one.unrest - other.unrest)
    .slice(0, Math.max(20, rows.length / 4));
}

/**
 * Lines from one edge of a photo to another that are broken most of the way. On an even ground a fold may look
 * like the edge of something: then a thin line goes on from where it is surely broken.
 */
function foldsOn(cv: OpenCv, keep: Keep, suspect: Mat, photo: ImageData): Line[] {
  const scale = rough / Math.max(suspect.cols, suspect.rows);
  const size = new cv.Size(Math.round(suspect.cols * scale), Math.round(suspect.rows * scale));
  const sharesIn = (cover: Mat) => {
    const crease = keep(new cv.Mat());
    cv.resize(cover, crease, size, 0, 0, cv.INTER_AREA);
    cv.dilate(crease, crease, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
    return sharesOf(crease.data.slice(), size.width);
  };
  const thin = thinLines(cv, keep, photo);
  cv.bitwise_or(thin, suspect, thin);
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
