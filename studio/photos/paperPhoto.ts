import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { blank, type Dot, type Picture } from "../renderer/paint";
import { type Bust, bustOn } from "./bust";
import { findBody } from "./joints";
import { alphaOf, frameOf } from "./mask";
import type { Face } from "./sight";

/** The walls behind people on papers, as offices ask for them. */
const walls = { 白底: "#ffffff", 蓝底: "#438edb", 红底: "#d21f26", 灰底: "#c3c8ce" };

/** The wall that words name. */
export const wallIn = (text: string) =>
  Object.entries(walls).find(([name]) => text.includes(name))?.[1] ?? walls.白底;

/** Someone before an even wall. */
export function beforeWall(figure: Canvas, wall: string): Canvas {
  const { width, height } = figure;
  const pen = blank(width, height);
  pen.fillStyle = wall;
  pen.fillRect(0, 0, width, height);
  pen.drawImage(figure, 0, 0);
  return pen.canvas;
}

/** The height of such a photo, in parts of the way from the eyes to the mouth: the first that fits is taken. */
const heights = [6.9, 6.5, 6.1, 5.7];
/** So much of it is above the eyes. */
const EYES = 0.41;
/** And so much above all hair. */
const HEADROOM = 0.05;
/** Whoever leans more than this isn't turned any farther, or their shoulders would be oblique. */
const MOST = 0.09;

/**
 * Head and shoulders of someone as they are, upright, in the middle of a picture; fails in words for the user if the
 * photo cuts them off there, or if a hand would be seen.
 */
export function inOwnClothes(photo: Picture, face: Face, width: number, height: number): Canvas {
  const bust = bustOn(photo, face);
  const { picture, eyes, unit, lean } = bust;
  const hands = handsOn(photo, face, bust);
  const { top } = frameOf(alphaOf(picture.getContext("2d")), picture.width, 128);
  for (const part of heights) {
    const size = height / (part * unit);
    const line = Math.max(EYES * height, (eyes[1] - top) * size + HEADROOM * height);
    const [aside, below] = [width / size / 2, (height - line) / size];
    const isFree = hands.every(
      ([x, y]) => y > eyes[1] + below || Math.abs(x - eyes[0]) > aside + unit,
    );
    if (!isFree || roomBeside(bust, below) < aside) continue;
    const pen = blank(width, height);
    pen.translate(width / 2, line);
    pen.scale(size, size);
    pen.rotate(-Math.max(-MOST, Math.min(MOST, lean)));
    pen.drawImage(picture, -eyes[0], -eyes[1]);
    if (hasShoulders(pen.canvas)) return pen.canvas;
  }
  throw new Impossible(
    "证件照要看得到完整的肩膀，看不到手，请换一张双手自然垂下、头部和肩膀完整的照片",
  );
}

/** How far it is to the nearer side at which the photo cuts someone off, down to so far below their eyes. */
function roomBeside({ picture, eyes, unit }: Bust, below: number): number {
  const { width } = picture;
  const cover = alphaOf(picture.getContext("2d")).subarray(0, Math.ceil(eyes[1] + below) * width);
  const cutAt = (x: number) =>
    cover.filter((share, dot) => dot % width === x && share > 128).length > 0.2 * unit;
  const sides = [1, width - 2].filter(cutAt).map((x) => Math.abs(x - eyes[0]));
  return Math.min(Number.POSITIVE_INFINITY, ...sides);
}

/** Where fingers begin that are seen, on a bust. */
function handsOn(photo: Picture, face: Face, { frame, unit, picture }: Bust): Dot[] {
  const size = picture.width / (frame.right - frame.left);
  return (findBody(photo, face)?.wrists ?? [])
    .filter(([, , seen]) => seen > 0.6)
    .map(([x, y]) => [(x - frame.left) * size, (y - frame.top) * size - 0.7 * unit]);
}

/** Whether someone reaches to the foot of a picture, as broad as shoulders are. */
function hasShoulders(figure: Canvas): boolean {
  const { width, height } = figure;
  const foot = alphaOf(figure.getContext("2d")).subarray((height - 1) * width);
  return foot.filter((share) => share > 200).length > 0.72 * width;
}
