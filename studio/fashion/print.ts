import { createCanvas } from "@napi-rs/canvas";
import { alphaOf } from "../photos/mask";
import { type Colour, css, fromLight, lightOfByte } from "../renderer/colour";
import { steps } from "../renderer/curves";
import { type Dot, meanOf } from "../renderer/paint";
import type { Material, Texture } from "../renderer/sculpt";
import { byteOfLight } from "../renderer/shading";
import { isCovered, type Piece } from "./piece";

/** Where the centimetres of a garment lie on its picture, in parts of that. */
export const placeOn = ({ picture, origin, scale }: Piece, [x, y]: Dot): Dot => [
  (origin[0] + x * scale) / picture.width,
  (origin[1] + y * scale) / picture.height,
];

export function clothOf(piece: Piece, skin: Colour): Material {
  return { colour: skin, texture: textureOf(piece), soft: 0.3, fuzz: 0.35 };
}

/** As a film needs to show it. */
function textureOf(piece: Piece): Texture {
  const { width, height, data } = spreadOut(piece);
  for (let at = 0; at < data.length; at += 4) {
    const [red, green, blue] = data.subarray(at, at + 3);
    const dye = dyeOf([lightOfByte[red!]!, lightOfByte[green!]!, lightOfByte[blue!]!]);
    data.set(
      dye.map((light) => 255 * fromLight(light)),
      at,
    );
  }
  return { width, height, data };
}

/** Cloth goes on beyond its edges, but for the neckline and the holes for bare arms: there the skin shows. */
export function spreadOut(piece: Piece) {
  const { picture, origin, scale, sleeves, kind } = piece;
  const { width, height } = picture;
  const pen = createCanvas(width, height).getContext("2d");
  pen.fillStyle = css(
    meanOf(picture, origin[0] - 6 * scale, origin[1] + 30 * scale, 12 * scale, 8 * scale),
  );
  pen.fillRect(0, 0, width, height);
  for (const far of [3, 1, 0.3]) {
    pen.filter = `blur(${far * scale}px)`;
    for (let layer = 0; layer < 6; layer++) pen.drawImage(picture, 0, 0);
  }
  pen.filter = "none";
  const isUpper = kind === "top" || kind === "dress";
  const [wide, low] = sleeves ? [openingOf(piece), 34] : [30, 23];
  const bare = isUpper ? wide * scale : 0,
    end = Math.round(origin[1] + low * scale);
  if (isUpper) pen.clearRect(origin[0] - bare, 0, 2 * bare, end);
  pen.drawImage(picture, 0, 0);
  const { data } = pen.getImageData(0, 0, width, height);
  const cover = alphaOf(picture.getContext("2d"));
  for (let row = Math.max(0, Math.round(origin[1])); row < height; row++)
    goOn(
      data.subarray(4 * row * width, 4 * (row + 1) * width),
      cover.subarray(row * width, (row + 1) * width),
      (x) => row < end && Math.abs(x - origin[0]) < bare,
    );
  return { width, height, data };
}

/** Half the width of a neckline between the shoulders. */
const openingOf = ({ picture, origin: [x, y], scale }: Piece) =>
  steps(8.6, 14, 0.6).find((aside) =>
    [-aside, aside].some((far) => isCovered(picture, x + far * scale, y + 2.5 * scale)),
  ) ?? 14;

/** The ends of cloth have the shade of the ground. */
const edge = 6;

/** Where a row has no cloth, that beside it goes on as in a mirror. */
function goOn(data: Uint8ClampedArray, cover: Uint8Array, isBare: (x: number) => boolean) {
  const parts = clothIn(cover);
  const source = data.slice();
  const away = ([first, last]: Stretch, x: number) => Math.max(first - x, x - last);
  for (let x = 0; x < cover.length && parts.length > 0; x++) {
    const near = parts.reduce((best, part) => (away(part, x) < away(best, x) ? part : best));
    const far = away(near, x);
    if (far <= 0 || isBare(x)) continue;
    const [first, last] = near;
    const long = last - first;
    const back = long - Math.abs((far % (2 * long)) - long);
    const own = x < first ? first + back : last - back;
    data.set(source.subarray(4 * own, 4 * own + 4), 4 * x);
  }
}

type Stretch = readonly [first: number, last: number];

/** Where a row is surely cloth; small holes in it don't count. */
function clothIn(cover: Uint8Array): Stretch[] {
  const parts: [number, number][] = [];
  for (const [x, value] of cover.entries()) {
    if (value < 200) continue;
    const last = parts.at(-1);
    if (last && x - last[1] < 4 * edge) last[1] = x;
    else parts.push([x, x]);
  }
  return parts
    .filter(([first, last]) => last - first > 6 * edge)
    .map(([first, last]) => [first + edge, last - edge]);
}

/** The light that a film shows as a byte; medium grey stays as bright as it is. */
const lightBehind = (byte: number) => {
  const step = byteOfLight.findIndex((shown) => shown >= byte);
  return step < 0 ? byteOfLight.length : step;
};
const grey = 154;
const exposure = lightOfByte[grey]! / lightBehind(grey);

/** Films deepen colours. A cloth is made paler by as much, so that it looks as on its picture. */
const clothByte = Uint8ClampedArray.from(
  { length: 256 },
  (_, byte) => 255 * fromLight(Math.min(1, lightBehind(byte) * exposure)),
);

/** Nothing paler than this can be shown. */
const palest = lightOfByte[clothByte.indexOf(255)]!;

/** The colour with which cloth is painted that looks like this one; a very pale one gets darker, not white. */
function dyeOf(colour: Colour): Colour {
  const part = Math.min(1, palest / Math.max(...colour));
  const [red, green, blue] = colour.map(
    (light) => lightOfByte[clothByte[Math.round(255 * fromLight(light * part))]!]!,
  );
  return [red!, green!, blue!];
}
