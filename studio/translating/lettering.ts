/*
 * Replaces words on a photo: the strokes of the old ones are painted over from what surrounds
 * them, then the new ones are drawn in the old colour and slope. All steps work on the same canvas
 * and change it, so their order counts: erasing comes first and gives one ink per writing, in the
 * order of the writings, then room is measured on the cleared photo, then the words are drawn. In
 * between, a dot is a single number, y * width + x.
 */
import type { Canvas, ImageData } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import type { Colour } from "../renderer/colour";
import { middleOf } from "../renderer/curves";
import type { Pen } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { apart, fontOf, type Lettering, type Line, place } from "./placing";
import type { Writing } from "./textOn";

/** Puts words where others stood, in their colour and size. They keep clear of what stays. */
export function letter(
  photo: Canvas,
  letterings: readonly Lettering[],
  staying: readonly Writing[] = [],
) {
  const inks = erase(
    photo,
    letterings.map(({ writing }) => writing),
  );
  const pen = photo.getContext("2d");
  // Placing tells a writing from its neighbours by identity, so these must be the same objects as
  // in the letterings, not copies.
  const all = [...letterings.map(({ writing }) => writing), ...staying];
  // Read only after erasing, or the old strokes would end the search for even ground beside a
  // line.
  const pixels = pixelsOf(photo);
  const lines = letterings.map((lettering) => place(pen, pixels, lettering, all));
  for (const [index, line] of lines.entries()) {
    // What was of one size stays so, about.
    const alike = lines.filter(({ high }) => Math.abs(high / line.high - 1) < 0.2);
    // A line is always alike to itself, so the list is never empty. With sizes 20 and 30 among
    // alike lines, the larger one shrinks to 23.
    const size = Math.min(line.size, 1.15 * Math.min(...alike.map((other) => other.size)));
    write(pen, { ...line, size }, inks[index]!);
  }
}

/** Takes writings away and tells the colour of each. */
export function erase(photo: Canvas, writings: readonly Writing[]): string[] {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const covered = new Uint8Array(width * height);
  const inks = writings.map((writing) => {
    const { left, top, right, foot } = writing;
    const high = foot - top;
    const room = Math.round(high * 0.3),
      near = Math.round(high * 0.25);
    // Widened equally on both sides, so the middle, about which the line tilts, stays where it
    // was.
    const place = { ...writing, left: left - room, right: right + room };
    const rows = (from: number, to: number) =>
      dotsOf({ ...place, top: from, foot: to }, width, height);
    const dots = rows(top - near, foot + near);
    const [above, below] = [
      [top - room, top - 1],
      [foot + 1, foot + room],
    ].map(([from, to]) => groundAlong(data, calmest(data, rows, from!, to!), high));
    // At an edge of the photo there may be no ground on one side.
    if (!above?.length || !below?.length || dots.length === 0) return "#000";
    const first = dots[0]! % width;
    // A shadow may fall across the line.
    const apart = (dot: number) => {
      const [upper, lower] = [above, below].map(
        (edge) => edge[Math.min((dot % width) - first, edge.length - 1)]!,
      ) as [Colour, Colour];
      const sum = (ground: Colour) =>
        ground.reduce((all, value, part) => all + Math.abs(value - data[dot * 4 + part]!), 0);
      return Math.min(sum(upper), sum(lower));
    };
    // A twentieth of the dots differ more than this, so a few odd ones don't set the scale. If it
    // is 400, dots above 96 are painted over, but only those above 320 give the ink, as paler
    // edges are mixed with ground.
    const strong = dots.map(apart).sort((one, other) => other - one)[Math.floor(dots.length / 20)]!;
    for (const dot of dots) if (apart(dot) > 0.24 * strong) covered[dot] = 255;
    const inked = dots.filter((dot) => apart(dot) > 0.8 * strong);
    const ink = [0, 1, 2].map((part) => middleOf(inked.map((dot) => data[dot * 4 + part]!)));
    return `rgb(${ink.map(Math.round).join()})`;
  });
  // Done once, after all inks are taken, so no writing is measured on filled ground. The edge is
  // always odd and grows with the photo: 7 for a longer side of 1200.
  fillIn(image, covered, 3 + 2 * Math.round(Math.max(width, height) / 600));
  pen.putImageData(image, 0, 0);
  return inks;
}

/** Paints over what is covered, and its edge, with what is around it. */
export function fillIn(image: ImageData, covered: Uint8Array, edge: number) {
  const { data, width, height } = image;
  withOpenCv((cv, keep) => {
    const [colours, clean] = [keep(cv.matFromImageData(image)), keep(new cv.Mat())];
    // Inpainting takes one or three channels, not four. The way back makes every dot opaque.
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const mask = keep(new cv.Mat(height, width, cv.CV_8U));
    mask.data.set(covered);
    const round = cv.getStructuringElement(cv.MORPH_ELLIPSE, new cv.Size(edge, edge));
    cv.dilate(mask, mask, keep(round));
    cv.inpaint(colours, mask, clean, 4, cv.INPAINT_TELEA);
    cv.cvtColor(clean, clean, cv.COLOR_RGB2RGBA);
    data.set(clean.data);
  });
}

/** The row between two lines that shows most of the ground, and least of their strokes. */
function calmest(
  data: Uint8ClampedArray,
  rows: (from: number, to: number) => number[],
  from: number,
  to: number,
): number[] {
  const steps = (row: readonly number[]) =>
    row.reduce((sum, dot) => sum + Math.abs(data[dot * 4 + 1]! - data[dot * 4 + 5]!), 0);
  // Rows outside the photo are empty and drop out. If none is left, the result is an empty row, by
  // which erasing knows to leave that writing alone.
  return Array.from({ length: Math.max(1, to - from) }, (_, at) => rows(from + at, from + at + 1))
    .filter((row) => row.length > 0)
    .map((row) => ({ row, unrest: steps(row) / row.length }))
    .reduce((one, other) => (other.unrest < one.unrest ? other : one), {
      row: [] as number[],
      unrest: Number.POSITIVE_INFINITY,
    }).row;
}

/** The usual colour around each dot of a row. */
function groundAlong(data: Uint8ClampedArray, row: readonly number[], reach: number): Colour[] {
  // One colour serves several dots, to save work: at a reach of 40, every 5 dots, each from about
  // 20 dots to either side.
  const step = Math.max(1, Math.round(reach / 8));
  const middles: Colour[] = [];
  for (let at = 0; at < row.length; at += step) {
    const near = row.slice(Math.max(0, at - reach / 2), at + reach / 2);
    const middle = (part: number) => middleOf(near.map((dot) => data[dot * 4 + part]!));
    middles.push([middle(0), middle(1), middle(2)]);
  }
  return row.map((_, at) => middles[Math.floor(at / step)]!);
}

/** The place of a writing, which may fall or rise to the right. */
function dotsOf({ left, top, right, foot, fall }: Writing, width: number, height: number) {
  // Goes column by column from the left, which erasing relies on to find the first column. At a
  // fall of 0.1, a place 200 wide is shifted from 10 up at its left to 10 down at its right.
  const dots: number[] = [];
  for (let x = Math.max(0, left); x < Math.min(width, right); x++) {
    const lower = Math.round(fall * (x - (left + right) / 2));
    for (let y = Math.max(0, top + lower); y < Math.min(height, foot + lower); y++)
      dots.push(y * width + x);
  }
  return dots;
}

function write(pen: Pen, { align, x, y, fall, rows, size }: Line, ink: string) {
  pen.save();
  pen.translate(x, y);
  pen.rotate(Math.atan(fall));
  pen.fillStyle = ink;
  pen.textAlign = align;
  pen.textBaseline = "middle";
  pen.font = fontOf(rows.join(""), size);
  // Rows are spread evenly about the middle of the old line: two of size 20 stand 11 above and 11
  // below it, a single one right on it.
  for (const [index, row] of rows.entries())
    pen.fillText(row, 0, (index - (rows.length - 1) / 2) * size * apart);
  pen.restore();
}
