import type { Canvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { marksOn } from "../photos/marks";
import { type Keep, type OpenCv, withOpenCv } from "../photos/openCv";
import { type Face, sizeOf } from "../photos/sight";
import { middleOf } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { placeOn } from "./faces";

/** Half of the width that a scratch or a fold has at most. */
const narrow = 9;
/** Outside of a feature a scratch goes on for so long, in sizes of the face: far on one side at least. */
const onward = [0.3, 0.07];
/** It bends at most so far within. */
const bend = 0.4;
/** So much of a scratch's way has to be damaged outside of a feature, and within. */
const clear = 0.9,
  faint = 0.6;
/** Never is more of a feature filled: other scratches stay on it. */
const most = 0.3;

/**
 * Eyes, brows, nostrils and mouths look like damage where a scratch crosses them. Only what surely is its own
 * line is filled there: it goes on outside, on both sides. A trace of a scratch is better than a lost eye.
 */
export function spareFaces(cv: OpenCv, keep: Keep, photo: Canvas, damage: Mat, faces: Face[]) {
  const depth = keep(new cv.Mat());
  cv.distanceTransform(damage, depth, cv.DIST_L2, 3);
  const depths = depth.data32F.slice();
  const depthAt = ([x, y]: Dot) => {
    const [column, row] = [Math.round(x), Math.round(y)];
    const isThere = column >= 0 && column < damage.cols && row >= 0 && row < damage.rows;
    return isThere ? depths[row * damage.cols + column]! : 0;
  };
  // Groups have many features: each gives back what it took.
  for (const face of faces)
    for (const places of featuresOf(photo, face))
      withOpenCv((_, lend) => spare(cv, lend, damage, places, sizeOf(face), depthAt));
}

/** Leaves of the damage on a feature only the scratches that go across it. */
function spare(
  cv: OpenCv,
  keep: Keep,
  damage: Mat,
  places: readonly Dot[],
  size: number,
  depthAt: (dot: Dot) => number,
) {
  const feature = keep(cv.Mat.zeros(damage.rows, damage.cols, cv.CV_8U));
  const filled = keep(cv.Mat.zeros(damage.rows, damage.cols, cv.CV_8U));
  const more = keep(new cv.Mat());
  const rim = outlineOf(cv, keep, feature, places, 0.07 * size);
  const room = most * cv.countNonZero(feature);
  for (const { way, wide } of scratchesAcross(rim, depthAt, size)) {
    filled.copyTo(more);
    for (const [x, y] of way)
      cv.circle(more, new cv.Point(x, y), wide, new cv.Scalar(255), cv.FILLED);
    cv.bitwise_and(more, damage, more);
    cv.bitwise_and(more, feature, more);
    if (cv.countNonZero(more) <= room) more.copyTo(filled);
  }
  cv.subtract(damage, feature, damage);
  cv.bitwise_or(damage, filled, damage);
}

/** The places around the eyes, the brows, the nostrils and the mouth of a face. */
function featuresOf(photo: Canvas, face: Face): Dot[][] {
  const { eyes, lips, heights, sure } = marksOn(photo, face);
  if (sure < 0) return [];
  const moved = (dots: readonly Dot[], aside: number, below: number) => {
    const [x, y] = placeOn(face, aside, below);
    return dots.map((dot): Dot => [dot[0] + x - face.eyes[0], dot[1] + y - face.eyes[1]]);
  };
  const foot = heights.slice(2, 3);
  return [
    ...eyes.map((eye) => eye.flat()),
    ...eyes.map(([upper]) => moved(upper, 0, -0.25)),
    [...moved(foot, 0.15, -0.05), ...moved(foot, -0.15, -0.05)],
    [...lips],
  ];
}

/** Fills a feature, with a little around it, and gives its rim. */
function outlineOf(cv: OpenCv, keep: Keep, feature: Mat, places: readonly Dot[], more: number) {
  const dots = keep(cv.matFromArray(places.length, 1, cv.CV_32SC2, places.flat().map(Math.round)));
  const [hull, hulls] = [keep(new cv.Mat()), keep(new cv.MatVector())];
  cv.convexHull(dots, hull);
  hulls.push_back(hull);
  cv.drawContours(feature, hulls, 0, new cv.Scalar(255), cv.FILLED);
  const size = 2 * Math.ceil(more) + 1;
  const round = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
  cv.dilate(feature, feature, round);
  const rims = keep(new cv.MatVector());
  cv.findContours(feature, rims, keep(new cv.Mat()), cv.RETR_EXTERNAL, cv.CHAIN_APPROX_NONE);
  const rim = rims.size() ? keep(rims.get(0)).data32S : new Int32Array();
  return Array.from({ length: rim.length / 2 }, (_, at): Dot => [rim[at * 2]!, rim[at * 2 + 1]!]);
}

interface Scratch {
  way: Dot[];
  /** Half of its width. */
  wide: number;
}

/** The narrow lines of damage that come in at one place of a rim and go out at another, the surest first. */
function scratchesAcross(
  rim: readonly Dot[],
  depthAt: (dot: Dot) => number,
  size: number,
): Scratch[] {
  const depths = rim.map(depthAt);
  const ends = rim.filter((_, at) => {
    const near = (step: number) => depths.at((at + step) % rim.length)!;
    const [before, after] = [
      Math.max(near(-3), near(-2), near(-1)),
      Math.max(near(1), near(2), near(3)),
    ];
    return depths[at]! > before && depths[at]! >= after;
  });
  const scratches = ends.flatMap((from, at) =>
    ends.slice(at + 1).flatMap((to) => {
      const across = Math.hypot(to[0] - from[0], to[1] - from[1]);
      if (across < 4) return [];
      const [before, after] = [goOn(to, from, size, depthAt), goOn(from, to, size, depthAt)];
      if (!before || !after || !(before.isLong || after.isLong)) return [];
      const way = curve(from, before.towards, to, after.towards, across);
      const wide = Math.ceil(Math.max(before.wide, after.wide)) + 1;
      const seen = way.filter((dot) => depthAt(dot) > 0).length / way.length;
      const isSure = before.isLong && after.isLong;
      return wide <= narrow && seen > faint ? [{ way, wide, isSure }] : [];
    }),
  );
  return scratches.sort((one, other) => Number(other.isSure) - Number(one.isSure));
}

/** How a line that comes from one place goes on behind another, if it does. */
function goOn(from: Dot, by: Dot, size: number, depthAt: (dot: Dot) => number) {
  const straight = Math.atan2(by[1] - from[1], by[0] - from[0]);
  for (const long of onward) {
    const ways = Array.from({ length: 17 }, (_, at) => {
      const angle = straight + (bend * (at - 8)) / 8;
      const towards: Dot = [Math.cos(angle), Math.sin(angle)];
      const depths = Array.from({ length: Math.ceil(long * size) }, (_, far) =>
        depthAt([by[0] + towards[0] * far, by[1] + towards[1] * far]),
      );
      const sum = depths.reduce((all, depth) => all + Math.min(depth, narrow), 0);
      const seen = depths.filter((depth) => depth > 0).length / depths.length;
      return { towards, sum, seen, wide: middleOf(depths), isLong: long === onward[0] };
    });
    const best = ways.reduce((one, other) => (other.sum > one.sum ? other : one));
    if (best.seen > clear) return best;
  }
  return undefined;
}

/** The way between two places of a line that is known outside of them. */
function curve(from: Dot, before: Dot, to: Dot, after: Dot, across: number): Dot[] {
  const steps = Math.ceil(across);
  return Array.from({ length: steps + 1 }, (_, step) => {
    const [part, rest] = [step / steps, 1 - step / steps];
    const at = (way: 0 | 1) =>
      rest ** 3 * from[way] +
      3 * rest ** 2 * part * (from[way] - (before[way] * across) / 3) +
      3 * rest * part ** 2 * (to[way] - (after[way] * across) / 3) +
      part ** 3 * to[way];
    return [at(0), at(1)];
  });
}
