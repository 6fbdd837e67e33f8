import { dirname, join } from "node:path";
import { type Canvas, GlobalFonts } from "@napi-rs/canvas";
import type { Subject } from "../picture/subject";
import type { Colour } from "../renderer/colour";
import { dye } from "../renderer/dye";
import { bytesOf } from "../renderer/outline";
import { blank, type Pen, redraw } from "../renderer/paint";
import { drawnWhere, partsOn } from "./ink";
import type { Box } from "./strokes";

/** The typeface that has things and animals in flat colours. */
const FLAT = "studio-signs";

function openSigns() {
  if (GlobalFonts.has(FLAT)) return;
  const folder = dirname(require.resolve("twemoji-colr-font/package.json"));
  GlobalFonts.registerFromPath(join(folder, "twemoji.woff2"), FLAT);
}

/** Draws a sign in flat colours, as large as a square of that size around a place. */
export function drawSign(pen: Pen, sign: string, [x, y]: readonly [number, number], size: number) {
  openSigns();
  pen.save();
  pen.fillStyle = "#000";
  pen.font = `${size}px ${FLAT}`;
  // They reach a little below their line.
  pen.fillText(sign, x - size / 2, y + size * 0.38);
  pen.restore();
}

/** The signs of all that a picture shows, if each thing there has one, and stands by itself. */
export function signsOf(subject: Subject): string[] {
  if (subject.kind !== "thing" || subject.isLaden) return [];
  const names = [subject.thing, ...(subject.others ?? [])];
  const signs = names.map(
    (name) => /^(?:toy|beast) (\p{Extended_Pictographic})(?!.* in )/u.exec(name)?.[1],
  );
  // Of signs that are made of several, such as mermaids, the typeface has the first only.
  return signs.every((sign) => sign !== undefined) ? signs : [];
}

/** Signs side by side in a part of a sheet. */
export function rowOfSigns(
  signs: readonly string[],
  { width, height }: Canvas,
  { left, top, wide, high }: Box,
  tint?: Colour,
): Canvas {
  const pen = blank(width, height);
  const size = Math.min(high, wide / signs.length);
  const from = left + (wide - size * signs.length) / 2;
  signs.forEach((sign, index) => {
    drawSign(pen, sign, [from + size * (index + 0.5), top + high - size / 2], size);
  });
  return tint ? redraw(pen.canvas, (data) => dye(data, tint)) : pen.canvas;
}

/** What is small and black on a picture, as eyes are. */
export function eyesOn(picture: Canvas): Canvas {
  const { width, height } = picture;
  const data = bytesOf(picture);
  const isBlack = (dot: number) =>
    data[dot * 4 + 3]! > 200 && [0, 1, 2].every((part) => data[dot * 4 + part]! < 70);
  const eyes = new Set(
    partsOn(width, height, isBlack)
      .filter((dots) => dots.length < 0.002 * width * height)
      .flat(),
  );
  return drawnWhere(width, height, (dot) => eyes.has(dot));
}
