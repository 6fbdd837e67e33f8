import { createCanvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import type { Piece } from "./piece";

/** Tops are let out only so far below the neck. */
const fixed = 26;

/** A top that ends so far below the neck; its shoulders stay. */
export function letOut(top: Piece, long: number): Piece {
  const { picture, origin, scale, sleeves } = top;
  const more = (long - fixed) / (top.long - fixed);
  const lower = ([x, y]: Dot): Dot => [x, y < fixed ? y : fixed + (y - fixed) * more];
  const from = Math.round(origin[1] + fixed * scale),
    rest = picture.height - from;
  const canvas = createCanvas(picture.width, from + Math.ceil(rest * more));
  const pen = canvas.getContext("2d");
  pen.drawImage(picture, 0, 0, picture.width, from, 0, 0, picture.width, from);
  pen.drawImage(picture, 0, from, picture.width, rest, 0, from, picture.width, rest * more);
  const [left, right] = (sleeves ?? []).map((sleeve) => ({ ...sleeve, end: lower(sleeve.end) }));
  return {
    ...top,
    picture: canvas,
    long,
    half: (down) => top.half(down < fixed ? down : fixed + (down - fixed) / more),
    ...(left && right && { sleeves: [left, right] }),
  };
}
