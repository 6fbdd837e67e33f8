import type { Canvas } from "@napi-rs/canvas";
import { marksOn } from "../../photos/marks";
import { sharesOf } from "../../photos/mask";
import { meansOf } from "../../photos/means";
import type { Face } from "../../photos/sight";
import { outlineOn } from "../../photos/subject";
import { Impossible } from "../../refusal";
import type { Colour } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { differ, partsOf, pixelsOf } from "../../renderer/pixels";
import { openSkyOn, skyOn } from "../../retouching/sky";
import { faceOn } from "../../talking/faces";
import type { Features } from "../../talking/features";
import { onFace, onPhoto, type Place, placeOf, seenAt } from "../../talking/place";

/** Tells how far what is at a place of a picture has moved at a second. */
export type Stir = (x: number, y: number, time: number) => Dot;

/** So far a part of a face goes, and the skin around it ever less; in the measure of the face. */
type Pull = readonly [at: Dot, reach: number, by: Dot];

/** The cheeks swell below the eyes, and the lower lids follow. */
const pulls = [-1, 1].flatMap((side): Pull[] => [
  [[side * 0.58, -0.42], 0.42, [0.02 * side, -0.05]],
  [[side * 0.42, -0.82], 0.26, [0, -0.03]],
]);

/** All on a photo smile as far as `much` tells. */
export const smiling = (
  picture: Canvas,
  { place, others = [] }: Features,
  much: (time: number) => number,
): Stir[] =>
  [{ eyes: onPhoto(place, [0, -1]), mouth: onPhoto(place, [0, 0]) }, ...others].map((face) =>
    smilingOn(picture, face, much),
  );

function smilingOn(picture: Canvas, seen: Face, much: (time: number) => number): Stir {
  // Seen from afar, a mouth is only about where it seems to be, and half of it would smile.
  const face = faceOn(picture, seen) ?? seen;
  const place = placeOf(face);
  const across = marksOn(picture, face).lips.map((dot) => onFace(place, dot)[0]);
  const [left, right] = [Math.min(...across), Math.max(...across)];
  // Whoever pouts has a wider mouth when they smile.
  const half = Math.max(0.34, (right - left) / 2),
    middle = (left + right) / 2;
  return (x, y, time) => {
    const [a, b] = onFace(place, [x, y]);
    if (Math.abs(a) > 1.3 || b > 0.7 || b < -1.3) return [0, 0];
    // A mouth becomes a bow that is higher and wider the farther from its middle, and beyond its corners fades away.
    const aside = Math.abs(a - middle) / half;
    const bow = Math.min(1.3, aside) ** 2 * smooth(2.7, 1.3, aside) * smooth(0.5, 0, Math.abs(b));
    let [across, down] = [0.06 * bow * Math.sign(a - middle), -0.1 * bow];
    for (const [[atA, atB], reach, by] of pulls) {
      const far = ((a - middle - atA) ** 2 + (b - atB) ** 2) / reach ** 2;
      if (far >= 1) continue;
      across += by[0] * (1 - far) ** 2;
      down += by[1] * (1 - far) ** 2;
    }
    return turned(place, across * much(time), down * much(time));
  };
}

const turned = ({ cos, sin, unit }: Place, across: number, down: number): Dot => [
  (across * cos - down * sin) * unit,
  (across * sin + down * cos) * unit,
];

/** How much belongs to something at each place of a picture, with soft edges. */
function softly(shares: Float32Array, { width, height }: Canvas, edge: number) {
  const soft = meansOf(shares, width, height, Math.ceil(edge));
  return (x: number, y: number) => soft[Math.min(height - 1, y) * width + Math.min(width - 1, x)]!;
}

/** What is smaller than this part of a picture isn't what the wish is about. */
const LEAST = 0.08;
const isSmall = (shares: Float32Array) =>
  shares.reduce((sum, share) => sum + share, 0) < LEAST * shares.length;

/** Wind goes through hair in waves: its ends fly, and its roots stay. */
export function blowing(picture: Canvas, features?: Features): Stir {
  if (!features) throw new Impossible("没有看清正脸");
  const { place } = features;
  const coverAt = softly(hairOn(picture, place), picture, 0.4 * place.unit);
  return (x, y, time) => {
    const cover = coverAt(x, y);
    if (cover < 0.02) return [0, 0];
    const [a, b] = onFace(place, [x, y]);
    const wave = Math.sin(2.1 * time - 0.9 * b + 0.5 * a) + 0.5 * Math.sin(3.7 * time - 1.7 * b);
    const gust = 0.6 + 0.4 * Math.sin(0.9 * time);
    // The face beside it stays as it is.
    const beside = smooth(1, 1.4, Math.hypot(a, (b + 0.5) / 1.4));
    const far = 0.28 * cover * beside * gust;
    return turned(place, far * (wave + 0.5), 0.3 * far * Math.cos(2.6 * time - 2 * b));
  };
}

/** Long hair covers so much beside the cheeks, in the measure of the face. Dark clothes below short hair don't. */
const LONG = 0.45;

/** How loose is whatever hangs around a face and has the colours of the crown rather than those of the skin. */
function hairOn(picture: Canvas, place: Place): Float32Array {
  const outline = outlineOn(picture);
  if (!outline) throw new Impossible("没有看清人物");
  const pixels = pixelsOf(picture);
  const row = (b: number) => [-0.5, -0.2, 0.2, 0.5].map((a) => seenAt(pixels, place, a, b));
  const apart = (colour: number, others: readonly number[]) =>
    Math.min(...others.map((other) => differ(colour, other)));
  const skin = [...row(-1.45), ...row(-0.4)];
  const crown = [...row(-2.2), ...row(-2.45)].filter((colour) => apart(colour, skin) > 60);
  const ground = [-2.6, 2.6].map((a) => seenAt(pixels, place, a, -1));
  if (ground.every((colour) => apart(colour, crown) < 60))
    throw new Impossible("头发和背景分不清楚");
  let long = 0;
  const hair = sharesOf(outline, picture).map((share, dot) => {
    const [a, b] = onFace(place, [dot % picture.width, Math.floor(dot / picture.width)]);
    const isFar = Math.abs(a) > 2.3 || b < -1.3 || b > 3.8 || Math.hypot(a, (b + 0.5) / 1.4) < 1;
    if (share === 0 || isFar) return 0;
    const colour = pixels.data[dot]!;
    const isHair = apart(colour, crown) < Math.min(80, apart(colour, skin));
    if (isHair && Math.abs(b) < 0.5) long += share;
    return isHair ? share * smooth(-1.3, 1.2, b) : 0;
  });
  if (long < LONG * place.unit ** 2) throw new Impossible("没有看清披着的长发");
  return hair;
}

/** Clouds drift; those at the rim of the sky stay behind. */
export function drifting(picture: Canvas, seconds: number): Stir {
  const { width } = picture;
  const sky = sharesOf(openSkyOn(picture), picture);
  if (isSmall(sky)) throw new Impossible("没有看清天空");
  const freeAt = softly(sky, picture, width / 24);
  return (x, y, time) => [0.05 * width * smooth(0.5, 1, freeAt(x, y)) * (time / seconds - 0.5), 0];
}

/** Waves run towards whoever looks, larger the nearer they are; sand and people stay. */
export function rolling(picture: Canvas): Stir {
  const { width, height } = picture;
  const water = waterOn(picture);
  if (isSmall(water)) throw new Impossible("没有看清水面");
  const horizon = Math.floor(water.findIndex((share) => share > 0) / width);
  const coverAt = softly(water, picture, width / 60);
  return (x, y, time) => {
    const cover = coverAt(x, y);
    const near = (y - horizon) / (height - horizon);
    if (cover < 0.02 || near <= 0) return [0, 0];
    // Far waves look as close together as they look small.
    const phase = 26 * Math.sqrt(near) + 1.5 * Math.sin((5 * x) / width) - 2.4 * time;
    const far = cover * (0.003 + 0.016 * near) * height;
    return [0.5 * far * Math.cos(phase), far * Math.sin(phase)];
  };
}

/** What is blue, green or grey below the middle of a view, or foam on it; no skin, sand or sky is. */
function waterOn(picture: Canvas): Float32Array {
  const { width, height } = picture;
  const sky = sharesOf(skyOn(picture), picture);
  const rows = Array.from({ length: height }, (_, y) => y);
  const open = (y: number) =>
    sky.subarray(y * width, (y + 1) * width).filter((share) => share > 0.5).length > 0.5 * width;
  const horizon = Math.max(0.25 * height, rows.findLast((y) => y < 0.6 * height && open(y)) ?? 0);
  return groundOn(
    picture,
    ([red, green, blue], dot) => dot > horizon * width && blue > red + 6 && blue > green - 40,
  );
}

/** What has certain colours and belongs to nobody who is there. */
function groundOn(picture: Canvas, isIt: (colour: Colour, dot: number) => boolean): Float32Array {
  const { data } = pixelsOf(picture);
  const outline = outlineOn(picture);
  const taken = outline && sharesOf(outline, picture);
  return Float32Array.from(data, (colour, dot) =>
    isIt(partsOf(colour), dot) ? 1 - (taken?.[dot] ?? 0) : 0,
  );
}

/** Wind goes over leaves and grass; whoever stands before them stays. */
export function swaying(picture: Canvas): Stir {
  const { width, height } = picture;
  const green = groundOn(picture, ([red, green, blue]) => green > red && green > blue + 12);
  if (isSmall(green)) throw new Impossible("没有看清花草树木");
  const coverAt = softly(green, picture, width / 40);
  return (x, y, time) => {
    const [a, b] = [x / width, y / height];
    const gust = 0.6 + 0.4 * Math.sin(1.1 * time - 3 * a);
    const far = 0.009 * width * coverAt(x, y) * gust;
    return [far * Math.sin(2.3 * time - 11 * a + 5 * b), 0.4 * far * Math.cos(2.9 * time - 13 * a)];
  };
}
