import { createCanvas } from "@napi-rs/canvas";
import { type Colour, css } from "../renderer/colour";
import { type Dot, meanOf } from "../renderer/paint";
import type { Material, Texture } from "../renderer/sculpt";
import type { Piece } from "./piece";

/** Where the centimetres of a garment lie on its picture, in parts of that. */
export const placeOn = ({ picture, origin, scale }: Piece, [x, y]: Dot): Dot => [
  (origin[0] + x * scale) / picture.width,
  (origin[1] + y * scale) / picture.height,
];

export function clothOf(piece: Piece, skin: Colour): Material {
  return { colour: skin, texture: textureOf(piece), soft: 0.3, fuzz: 0.35 };
}

/** Cloth goes on beyond its edges, but for the neckline and the holes for bare arms: there the skin shows. */
function textureOf({ picture, origin, scale, sleeves, kind }: Piece): Texture {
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
  const [wide, low] = sleeves ? [8.6, 34] : [30, 23];
  if (kind === "top" || kind === "dress")
    pen.clearRect(origin[0] - wide * scale, 0, 2 * wide * scale, origin[1] + low * scale);
  pen.drawImage(picture, 0, 0);
  return { width, height, data: pen.getImageData(0, 0, width, height).data };
}
