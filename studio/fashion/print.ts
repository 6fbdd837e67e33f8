import { canvasOf, masked, sharesOf } from "../photos/mask";
import { meansOf } from "../photos/means";
import { type Colour, fromLight, lightOfByte } from "../renderer/colour";
import { smooth, steps } from "../renderer/curves";
import { blank, type Dot, type Pen } from "../renderer/paint";
import type { Material, Texture } from "../renderer/sculpt";
import { byteOfLight } from "../renderer/shading";
import type { Cloth } from "./laying/cloth";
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
function spreadOut(piece: Piece): Cloth {
  const { picture, origin, scale, sleeves, kind } = piece;
  if (kind === "trousers" || kind === "skirt") return grown(piece);
  const [wide, low] = sleeves ? [openingOf(piece), 34] : [30, 23];
  return grown(piece, (pen) => {
    pen.clearRect(origin[0] - wide * scale, 0, 2 * wide * scale, origin[1] + low * scale);
    pen.drawImage(picture, 0, 0);
  });
}

/** The ends of cloth have the shade of the ground: so many centimetres of it are left out. */
const EDGE = 1.2;

/** In so long steps cloth is moved to where it ends, in centimetres. */
const STEP = 12;
const moves = steps(-3, 3.1, 1)
  .flatMap((across) => steps(-3, 3.1, 1).map((down): Dot => [across, down]))
  .sort((one, other) => Math.hypot(...other) - Math.hypot(...one));

/** The same garment with so many centimetres around it. */
export function withRoom(piece: Piece, around: number): Piece {
  const { picture, origin, scale } = piece;
  const room = Math.round(around * scale);
  const pen = blank(picture.width + 2 * room, picture.height + 2 * room);
  pen.drawImage(picture, room, room);
  return { ...piece, picture: pen.canvas, origin: [origin[0] + room, origin[1] + room] };
}

/** Where a garment has no cloth, the nearest of it goes on, with a print as large as everywhere. */
export function grown({ picture, scale }: Piece, finish?: (pen: Pen) => void): Cloth {
  const { width, height } = picture;
  const near = meansOf(sharesOf(picture, picture), width, height, Math.ceil(EDGE * scale));
  const inner = near.map((share) => smooth(0.8, 1, share));
  const sure = masked(picture, canvasOf(inner, picture));
  const pen = blank(width, height);
  for (const [across, down] of moves)
    pen.drawImage(sure, across * STEP * scale, down * STEP * scale);
  finish?.(pen);
  return { width, height, data: pen.getImageData(0, 0, width, height).data };
}

/** Half the width of a neckline between the shoulders. */
const openingOf = ({ picture, origin: [x, y], scale }: Piece) =>
  steps(8.6, 14, 0.6).find((aside) =>
    [-aside, aside].some((far) => isCovered(picture, x + far * scale, y + 2.5 * scale)),
  ) ?? 14;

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
