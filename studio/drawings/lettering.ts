import type { Canvas } from "@napi-rs/canvas";
import { halves, lengthOf } from "../pages/collage";
import { type Colour, css, lumaOf, mix, scale, white } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { blank, boxes, fall, meanOf, type Pen, sweep } from "../renderer/paint";
import { type Type, write, writeDown } from "../renderer/shapes";
import type { Written } from "../words/written";

type Edge = "top" | "foot" | "left" | "right" | "middle";

/** Some words with the rows that they are set in, on one edge of a picture. */
interface Block {
  edge: Edge;
  rows: readonly string[];
  size: number;
  align: "left" | "center" | "right";
}

/** What a picture leaves free for what is to be read there, in pixels; the middle parts it in two. */
type Margins = Record<Edge, number>;

const isUpright = (edge: Edge) => !/top|foot/.test(edge);

/** The largest type, in parts of the shorter side; what is smaller nobody reads from afar. */
const LARGE = 0.15,
  SMALL = 0.045;
/** How far one row is from the next, and one column, in parts of their type. */
const ROW = 1.22,
  COLUMN = 1.5;
const stepOf = (edge: Edge) => (isUpright(edge) ? COLUMN : ROW);
/** The part of a side that the rows of one edge may take, and those of all. */
const BROAD = 0.3,
  MOST = 0.55;
/** So many signs are read in one column. */
const TALL = 14;

/** The same words in one row, two or four: where they break they have a mark, or a word ends. */
function waysToSet(text: string): string[][] {
  const parts = text.split(/[，。；、\s｜]+/).filter((part) => part !== "");
  const even = parts.length > 1 && parts.length <= 4 ? [parts] : [];
  const pair = halves(text);
  return [[text], ...even, pair, pair.flatMap(halves)];
}

/** The rows in which words are largest; they only break for the sake of much larger ones. */
function setRows(ways: readonly string[][], sizeOf: (rows: string[]) => number) {
  return ways
    .map((rows) => ({ rows, size: sizeOf(rows) }))
    .reduce((best, way) => (way.size > best.size * 1.25 ? way : best));
}

const signsIn = (row: string) => [...row].length;

function blockFor(
  { text, down, side, runsDown }: Written,
  index: number,
  width: number,
  height: number,
  usual: Edge,
): Block {
  const largest = LARGE * Math.min(width, 1.1 * height) * (index === 0 ? 1 : 0.6);
  const isAside = runsDown || down === "middle" || (side && !down) || (!down && isUpright(usual));
  if (isAside) {
    const ways = signsIn(text) > TALL ? waysToSet(text) : [[text]];
    const edge = side ?? (down === "middle" ? down : "right");
    const set = setRows(ways, (columns) => {
      const long = (0.84 * height) / (1.08 * Math.max(...columns.map(signsIn)));
      return Math.min(largest, long, (BROAD * width) / (COLUMN * columns.length));
    });
    return { edge, align: "center", ...set };
  }
  const set = setRows(waysToSet(text), (rows) => {
    const long = (0.88 * width) / Math.max(...rows.map(lengthOf));
    return Math.min(side ? 0.6 * largest : largest, long, (BROAD * height) / (ROW * rows.length));
  });
  return { edge: down ?? usual, align: side ?? "center", ...set };
}

/** Sets all that is to be read around a picture of this size; where words name no place, on the usual edge. */
export function setAround(
  written: readonly Written[],
  width: number,
  height: number,
  usual: Edge = "top",
) {
  const blocks = written.map((one, index) => blockFor(one, index, width, height, usual));
  const spaceOn = (edge: Edge) => {
    const own = blocks.filter((block) => block.edge === edge);
    const space = own.reduce((sum, { rows, size }) => sum + stepOf(edge) * rows.length * size, 0);
    return Math.round(space + (own.length === 0 || isUpright(edge) ? 0 : 0.045 * height));
  };
  const margins: Margins = {
    top: spaceOn("top"),
    foot: spaceOn("foot"),
    left: spaceOn("left"),
    right: spaceOn("right"),
    middle: spaceOn("middle"),
  };
  const { top, foot, left, right, middle } = margins;
  const isFull = top + foot > MOST * height || left + middle + right > MOST * width;
  const isSmall = blocks.some(({ size }) => size < SMALL * Math.min(width, height));
  return { blocks, margins, isLegible: !isFull && !isSmall };
}

/** A picture with its margins: of the same paper, or as if the sky and the ground went on. It parts at `seam`. */
export function withMargins(
  picture: Canvas,
  margins: Margins,
  seam: number,
  paper?: string,
): Canvas {
  const { top, foot, left, right, middle } = margins;
  const { width: wide, height: high } = picture;
  if (top + foot + left + right + middle === 0) return picture;
  const pen = blank(wide + left + middle + right, high + top + foot);
  const { width, height } = pen.canvas;
  if (paper) boxes(pen, paper)`0 0 ${width} ${height}`;
  else goOn(pen, picture, margins, seam);
  const sheet = fading(picture, margins);
  pen.drawImage(sheet, 0, 0, seam, high, left, top, seam, high);
  const end = left + seam + middle;
  pen.drawImage(sheet, seam, 0, wide - seam, high, end, top, wide - seam, high);
  if (!paper && foot > 0) {
    const ground = mix(meanOf(picture, 0, high * 0.8, wide, high * 0.2), white, 0.82);
    boxes(pen, ground)`0 ${top + high} ${width} ${foot}`;
  }
  return pen.canvas;
}

/** Stretches the edges of a picture over the margins around it. */
function goOn(pen: Pen, picture: Canvas, { top, left, right, middle }: Margins, seam: number) {
  const { width } = pen.canvas;
  const { width: wide, height: high } = picture;
  const thin = Math.ceil(high / 60),
    soft = width / 16;
  // No edge of it may shine through.
  const far = 3 * soft;
  const stretch = (from: number, to: number, long: number) =>
    pen.drawImage(picture, from, 0, thin, high, to, top, long, high);
  pen.filter = `blur(${soft}px)`;
  pen.drawImage(picture, 0, 0, wide, thin, -far, -far, width + 2 * far, top + far + 2 * soft);
  if (left > 0) stretch(0, -far, left + far + 2 * soft);
  if (right > 0) stretch(wide - thin, width - right - 2 * soft, right + far + 2 * soft);
  pen.filter = "none";
  if (middle > 0) stretch(seam - thin / 2, left + seam - 1, middle + 2);
}

/** The same picture, clear towards each edge that has a margin. */
function fading(picture: Canvas, { top, left, right }: Margins): Canvas {
  const pen = blank(picture.width, picture.height);
  const { width, height } = pen.canvas;
  const reach = 0.05 * height;
  const [none, full] = ["rgba(0,0,0,0)", "#000"];
  pen.drawImage(picture, 0, 0);
  pen.globalCompositeOperation = "destination-in";
  if (top > 0) boxes(pen, fall(pen, 0, reach, none, full))`0 0 ${width} ${height}`;
  if (left > 0) boxes(pen, sweep(pen, 0, reach, none, full))`0 0 ${width} ${height}`;
  if (right > 0) boxes(pen, sweep(pen, width, width - reach, none, full))`0 0 ${width} ${height}`;
  return pen.canvas;
}

/** A dark or a light ink, whichever can be read there, in the colours of the ground; a glow parts it from that. */
function inkOn(ground: Colour, face: Typeface): Pick<Type, "colour" | "halo"> {
  const luma = lumaOf(ground);
  // What is written with a brush is mostly a good wish.
  if (face === "brush" && luma > 0.12) return { colour: "#b3161a", halo: "rgba(255,226,150,0.9)" };
  return luma > 0.2
    ? { colour: css(scale(ground, 0.014 / luma)), halo: css(white, 0.4) }
    : { colour: css(mix(ground, [1, 0.94, 0.8], 0.95)), halo: "rgba(0,0,0,0.4)" };
}

interface Hand {
  face: Typeface;
  /** Without one, it is chosen for what is behind the letters. */
  colour?: string | undefined;
}

/** Writes all blocks into the margins of a picture that parts at `seam`. */
export function letter(
  picture: Canvas,
  blocks: readonly Block[],
  margins: Margins,
  seam: number,
  { face, colour }: Hand,
) {
  const pen = picture.getContext("2d");
  const { width, height } = picture;
  const starts: Margins = {
    top: 0.03 * height,
    foot: height - margins.foot + 0.02 * height,
    left: 0,
    middle: margins.left + seam,
    right: width - margins.right,
  };
  const inkAt = (x: number, y: number, wide: number, high: number) =>
    colour ? { colour } : inkOn(meanOf(picture, x, y, wide, high), face);
  for (const { edge, rows, size, align } of blocks) {
    const type: Type = { size, face, weight: 900, align: "center" };
    const step = stepOf(edge) * size;
    // Columns are read from the right.
    for (const row of isUpright(edge) ? rows.toReversed() : rows) {
      const start = starts[edge];
      starts[edge] += step;
      if (isUpright(edge)) {
        const long = 1.08 * size * signsIn(row);
        const top = margins.top + (height - margins.top - margins.foot - long) / 2;
        const ink = inkAt(start, top, step, long);
        writeDown({ pen }, row, start + step / 2, top, { ...type, ...ink });
        continue;
      }
      const half = (lengthOf(row) * size) / 2;
      const edgeOf = half + 0.06 * width;
      const x = align === "left" ? edgeOf : align === "right" ? width - edgeOf : width / 2;
      const ink = inkAt(x - half, start, 2 * half, size);
      write({ pen }, row, x, start + step / 2, { ...type, ...ink });
    }
  }
}
