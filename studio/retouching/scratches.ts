import type { Mat } from "@techstark/opencv-js";
import type { Keep, OpenCv } from "../photos/openCv";
import { type Face, sizeOf } from "../photos/sight";
import type { Dot } from "../renderer/paint";

/** The longer side at which damage is looked for. All lengths below are in 600ths of it. */
const rough = 800;
/** A scratch is longer than this: on a photo without dust, than the other. What is wider is no scratch. */
const long = 56,
  longer = 170,
  wide = 2.2;
/** Dust lies in so many ninths of an old photo, or of any other. Else it is boats, lamps and buttons. */
const spread = [5, 7] as const;
/** Where more than this part of a place is lines, they are stripes or hair. */
const crowd = 0.22;
/** So much of a scratch is seen, and so much lighter or darker than both sides it is there. */
const seen = 0.86,
  faint = 7;
/** Dust is no larger than this, and stands out so much from even ground. */
const speck = 6,
  clear = 30;

/** Covers scratches and dust. What belongs to the photo itself is never so long, thin and alone. */
export function scratchesOn(
  cv: OpenCv,
  keep: Keep,
  colours: Mat,
  faces: readonly Face[],
  isOld: boolean,
): Mat {
  const scale = Math.min(1, rough / Math.max(colours.cols, colours.rows));
  const [light, usual] = [keep(new cv.Mat()), keep(new cv.Mat())];
  cv.cvtColor(colours, light, cv.COLOR_RGB2GRAY);
  cv.resize(light, light, new cv.Size(0, 0), scale, scale, cv.INTER_AREA);
  const { cols: width, rows: height } = light;
  const unit = Math.max(width, height) / 600;
  const near = faces.map(({ eyes, mouth }) => ({
    eyes: [eyes[0] * scale, eyes[1] * scale] as const,
    mouth: [mouth[0] * scale, mouth[1] * scale] as const,
  }));
  const damage = dustOn(cv, keep, light, near, isOld);
  const isDusty = cv.countNonZero(damage) > 0;
  cv.GaussianBlur(light, light, new cv.Size(3, 3), 0);
  const own = light.data.slice();
  for (const sign of [1, -1]) {
    const reach = Math.max(60, Math.round((isDusty && sign > 0 ? long : longer) * unit));
    const lines = linesOn(own, width, unit, reach, sign);
    const cover = keep(new cv.Mat(height, width, cv.CV_8U));
    cover.data.set(lines);
    const side = Math.round(51 * unit);
    cv.blur(cover, usual, new cv.Size(side, side));
    const around = usual.data;
    cover.data.set(lines.map((value, dot) => (around[dot]! > crowd * 255 ? 0 : value)));
    spareFaces(cv, keep, cover, near);
    cv.bitwise_or(damage, cover, damage);
  }
  const side = 2 * Math.round(unit) + 1;
  const round = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(side, side)));
  cv.dilate(damage, damage, round);
  cv.resize(damage, damage, new cv.Size(colours.cols, colours.rows), 0, 0, cv.INTER_NEAREST);
  return damage;
}

/** Long straight lines that are lighter (or darker) than what lies on both sides of them. */
function linesOn(
  own: Uint8Array,
  width: number,
  unit: number,
  reach: number,
  sign: number,
): Uint8Array {
  const height = own.length / width;
  const lines = new Uint8Array(own.length);
  const aside = Math.max(2, Math.round(wide * unit));
  const least = sign > 0 ? faint : 2.5 * faint;
  for (const isSteep of [false, true]) {
    const [ahead, across] = isSteep ? [width, 1] : [1, width];
    const [length, breadth] = isSteep ? [height, width] : [width, height];
    const ridge = new Uint8Array(own.length);
    // Above and below there is room for lines that leave the photo.
    const near = new Uint8Array((breadth + 2 * length + 2) * length);
    const found = new Uint8Array(near.length);
    const placeOf = (row: number, along: number) => (row + length) * length + along;
    for (let row = aside; row < breadth - aside; row++)
      for (let along = 0; along < length; along++) {
        const dot = row * across + along * ahead;
        const [one, other] = [own[dot - aside * across]!, own[dot + aside * across]!];
        const out = sign * own[dot]! - Math.max(sign * one, sign * other);
        if (out > 2) ridge[dot] = 1;
        // A step from dark to light stands out on one side only.
        if (out <= least || out <= 1.2 * Math.abs(one - other)) continue;
        for (const beside of [-1, 0, 1]) near[placeOf(row + beside, along)] = 1;
      }
    const steps = Math.round(reach / 2);
    for (let slope = -steps; slope <= steps; slope++) {
      const ways = Int32Array.from(
        { length },
        (_, along) => Math.round((slope / steps) * along) * length + along,
      );
      const rise = Math.round((slope / steps) * (length - 1));
      for (let row = -Math.max(0, rise); row < breadth - Math.min(0, rise); row++) {
        const from = placeOf(row, 0);
        let sum = 0,
          marked = 0;
        for (let along = 0; along < length; along++) {
          sum += near[from + ways[along]!]!;
          if (along >= reach) sum -= near[from + ways[along - reach]!]!;
          if (sum < seen * reach) continue;
          for (let back = Math.max(marked, along - reach + 1); back <= along; back++)
            found[from + ways[back]!] = 1;
          marked = along + 1;
        }
      }
    }
    for (let row = 0; row < breadth; row++)
      for (let along = 0; along < length; along++) {
        const place = placeOf(row, along),
          dot = row * across + along * ahead;
        const isNear = found[place]! | found[place - length]! | found[place + length]!;
        if (found[place] || (isNear && ridge[dot])) lines[dot] = 255;
      }
  }
  return lines;
}

/** Covers small specks on ground that is even around them. */
function dustOn(cv: OpenCv, keep: Keep, light: Mat, faces: readonly Face[], isOld: boolean): Mat {
  const { cols: width, rows: height } = light;
  const unit = Math.max(width, height) / 600;
  const mat = () => keep(new cv.Mat());
  const size = 2 * Math.round((speck * unit) / 2) + 1;
  const round = keep(cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(size, size)));
  const dust = keep(cv.Mat.zeros(light.rows, light.cols, cv.CV_8U));
  const places = new Set<number>();
  for (const way of [cv.MORPH_TOPHAT, cv.MORPH_BLACKHAT]) {
    const [thin, names, facts, middles] = [mat(), mat(), mat(), mat()];
    cv.morphologyEx(light, thin, way, round);
    cv.threshold(thin, thin, clear / 2, 255, cv.THRESH_BINARY);
    const known = cv.connectedComponentsWithStats(thin, names, facts, middles);
    const own = light.data,
      table = facts.data32S;
    const isDust = Array.from({ length: known }, (_, name) => {
      const [left = 0, top = 0, across = 0, down = 0] = table.subarray(name * 5, name * 5 + 4);
      if (name === 0 || Math.max(across, down) > speck * unit) return false;
      const middle: Dot = [left + across / 2, top + down / 2];
      if (faces.some((face) => isFeature(face, middle, 0.6))) return false;
      const reach = Math.max(across, down) / 2 + 2 * unit;
      const ring = Array.from({ length: 16 }, (_, step) => {
        const x = Math.round(middle[0] + reach * Math.cos((step * Math.PI) / 8)),
          y = Math.round(middle[1] + reach * Math.sin((step * Math.PI) / 8));
        return own[
          Math.min(height - 1, Math.max(0, y)) * width + Math.min(width - 1, Math.max(0, x))
        ]!;
      }).sort((one, other) => one - other);
      const here = own[Math.floor(middle[1]) * width + Math.floor(middle[0])]!;
      const out = way === cv.MORPH_TOPHAT ? here - ring[14]! : ring[1]! - here;
      const uneven = ring[14]! - ring[1]!;
      if (out > 1.5 * uneven && out > clear)
        places.add(3 * Math.floor((3 * middle[1]) / height) + Math.floor((3 * middle[0]) / width));
      return out > uneven && out > 0.7 * clear;
    });
    const name = names.data32S,
      to = dust.data;
    for (let dot = 0; dot < to.length; dot++) if (isDust[name[dot]!]) to[dot] = 255;
  }
  if (places.size < spread[isOld ? 0 : 1]) dust.setTo(new cv.Scalar(0));
  return dust;
}

/** Whether a place on a photo lies on the eyes, brows, nostrils or lips of a face. */
function isFeature(face: Face, [x, y]: Dot, reach = 1): boolean {
  const { eyes, mouth } = face;
  const size = sizeOf(face);
  const cos = (mouth[1] - eyes[1]) / size,
    sin = (mouth[0] - eyes[0]) / size;
  const aside = Math.abs((x - eyes[0]) * cos - (y - eyes[1]) * sin) / size,
    down = ((x - eyes[0]) * sin + (y - eyes[1]) * cos) / size;
  const isOn = (middle: number, high: number, wide: number) =>
    Math.abs(down - middle) < high * reach && aside < wide * (0.4 + 0.6 * reach);
  return isOn(-0.1, 0.45, 1.1) || isOn(0.6, 0.3, 0.5) || isOn(1, 0.4, 0.75);
}

/** On eyes, brows and lips only what runs on far beyond them is damage. */
function spareFaces(cv: OpenCv, keep: Keep, cover: Mat, faces: readonly Face[]) {
  const [joined, names, facts, middles] = [0, 1, 2, 3].map(() => keep(new cv.Mat())) as [
    Mat,
    Mat,
    Mat,
    Mat,
  ];
  cv.dilate(cover, joined, keep(cv.Mat.ones(15, 15, cv.CV_8U)));
  cv.connectedComponentsWithStats(joined, names, facts, middles);
  const { cols: width } = cover;
  const name = names.data32S,
    table = facts.data32S,
    own = cover.data;
  for (let dot = 0; dot < own.length; dot++) {
    if (!own[dot]) continue;
    const at = name[dot]! * 5;
    const size = Math.hypot(table[at + 2]!, table[at + 3]!);
    const place: Dot = [dot % width, Math.floor(dot / width)];
    if (faces.some((face) => size < 1.8 * sizeOf(face) && isFeature(face, place))) own[dot] = 0;
  }
}
