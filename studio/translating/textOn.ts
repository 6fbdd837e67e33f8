import { dirname, join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createWorker, type Line, PSM, type Word, type Worker } from "tesseract.js";
import { meansOf } from "../photos/means";
import { middleOf } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { luma, type Pixels, pixelsOf } from "../renderer/pixels";

/** Words on a photo that belong together, and where they stand. */
export interface Writing {
  text: string;
  left: number;
  top: number;
  right: number;
  foot: number;
  /** How much the line falls for each dot to the right. */
  fall: number;
}

const languages = { chi_sim: "@tesseract.js-data/chi_sim", eng: "@tesseract.js-data/eng" };
type Language = keyof typeof languages;
const readers = new Map<Language, Promise<Worker>>();

function openReader(language: Language): Promise<Worker> {
  const folder = dirname(require.resolve(`${languages[language]}/package.json`));
  const options = { langPath: join(folder, "4.0.0"), cacheMethod: "none" };
  const reader = readers.get(language) ?? createWorker(language, 1, options);
  readers.set(language, reader);
  return reader;
}

/** Whoever is less sure than this has seen leaves or bricks; in even light there are more of them. */
const sure = 60,
  surer = 80;

/** The longer sides at which a photo is read in even light: large signs are misread from near. */
const sides = [1000, 500];
/** What is neither light nor dark there. */
const ground = 150;

interface Reading extends Writing {
  /** Up to 100. */
  trust: number;
}

/** Reads what stands on a photo, once as it is, and once in even light, where shadows hide nothing. */
export async function textOn(photo: Canvas, language: Language): Promise<Writing[]> {
  const plain = await read(softened(photo), language, PSM.SINGLE_BLOCK, 1);
  const copies = sides.map((side) => inEvenLight(softened(copyOf(photo, side))));
  const even: Reading[] = [];
  for (const copy of copies)
    even.push(...(await read(copy, language, PSM.SPARSE_TEXT, photo.width / copy.width)));
  const kept: Reading[] = [];
  const all = [...plain, ...even.filter(({ trust }) => trust > surer)];
  for (const reading of all.sort((one, other) => worth(other) - worth(one)))
    if (!kept.some((other) => overlap(reading, other))) kept.push(reading);
  const ink = pixelsOf(copies[0]!);
  const size = photo.width / ink.width;
  return kept
    .sort((one, other) => one.top - other.top)
    .map((reading) => scaled(asHighAsInk(scaled(reading, 1 / size), ink), size));
}

/** Grain looks like strokes. */
function softened(photo: Canvas): Canvas {
  const soft = createCanvas(photo.width, photo.height);
  const pen = soft.getContext("2d");
  pen.filter = "blur(1.2px)";
  pen.drawImage(photo, 0, 0);
  return soft;
}

/** Whole lines come before surer pieces of them. */
const worth = ({ trust, left, right }: Reading) => (trust - sure + 30) * (right - left);

const overlap = (one: Writing, other: Writing) =>
  Math.min(one.right, other.right) > Math.max(one.left, other.left) &&
  Math.min(one.foot, other.foot) - Math.max(one.top, other.top) >
    0.3 * Math.min(one.foot - one.top, other.foot - other.top);

async function read(photo: Canvas, language: Language, layout: PSM, size: number) {
  const reader = await openReader(language);
  await reader.setParameters({ tessedit_pageseg_mode: layout, debug_file: "/dev/null" });
  const { data } = await reader.recognize(photo.toBuffer("image/png"), {}, { blocks: true });
  const lines = (data.blocks ?? []).flatMap(({ paragraphs }) =>
    paragraphs.flatMap((paragraph) => paragraph.lines),
  );
  return lines
    .flatMap((line) => partsOf(line, language === "eng" ? " " : ""))
    .map((reading) => ({ ...reading, ...scaled(reading, size) }));
}

/** The same place on a photo that is so many times as large. */
export const scaled = (writing: Writing, size: number): Writing => ({
  text: writing.text,
  fall: writing.fall,
  left: Math.round(writing.left * size),
  top: Math.round(writing.top * size),
  right: Math.round(writing.right * size),
  foot: Math.round(writing.foot * size),
});

/** The reader often adds a gap above or below a line, or leaves out its foot. */
function asHighAsInk(writing: Writing, { data, width, height }: Pixels): Writing {
  const { left, right, top, foot, fall } = writing;
  const high = foot - top;
  // Strokes begin and end many times in a row, shadows once.
  const isInked = (row: number) => {
    let [edges, isInk] = [0, false];
    for (let x = left; x < right; x++) {
      const y = Math.min(
        height - 1,
        Math.max(0, Math.round(row + fall * (x - (left + right) / 2))),
      );
      const isNext = Math.abs(luma(data[y * width + x]!) - ground) > 45;
      if (isNext !== isInk) edges++;
      isInk = isNext;
    }
    return edges >= Math.max(3, 0.6 * writing.text.length);
  };
  let [start, last, upper, lower] = [top, top, top, top];
  for (let row = Math.round(top - 0.15 * high); row < foot + 0.15 * high; row++) {
    if (!isInked(row)) continue;
    if (row - last > 0.15 * high) start = row;
    last = row;
    if (last - start > lower - upper) [upper, lower] = [start, last];
  }
  return lower - upper > 0.4 * high ? { ...writing, top: upper, foot: lower + 1 } : writing;
}

/** Each dot as it differs from what is around it. */
function inEvenLight(photo: Canvas): Canvas {
  const { data, width, height } = pixelsOf(photo);
  const mean = (values: Float32Array) =>
    meansOf(values, width, height, Math.round(Math.max(width, height) / 20));
  const light = Float32Array.from(data, luma);
  const usual = mean(light);
  const apart = light.map((value, dot) => value - usual[dot]!);
  const spread = mean(apart.map((by) => by * by));
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  const image = pen.createImageData(width, height);
  for (const [dot, by] of apart.entries()) {
    const shade = ground + (50 * by) / Math.max(20, Math.sqrt(spread[dot]!));
    image.data.set([shade, shade, shade, 255], 4 * dot);
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** Dashes and dots tell nothing of how high a line is. */
const isSaid = ({ text }: Word) => /[\p{L}\p{N}]/u.test(text);

const isPrice = ({ text }: Word) => /^[$¥€£]?\d+[.,]\d\d$/.test(text);

/** A menu has its dishes and prices on one line, far apart. */
function partsOf({ words, baseline }: Line, space: string): Reading[] {
  const apart = space === "" ? 1 : 1.4;
  const slope = (baseline.y1 - baseline.y0) / Math.max(1, baseline.x1 - baseline.x0);
  // Steeper lines are misread.
  const fall = Math.abs(slope) < 0.3 ? slope : 0;
  const groups: (typeof words)[] = [];
  const high = middleOf(words.filter(isSaid).map((word) => word.bbox.y1 - word.bbox.y0));
  for (const word of words) {
    const last = groups.at(-1)?.at(-1);
    if (last && word.bbox.x0 - last.bbox.x1 < apart * high * (isPrice(word) ? 0.5 : 1))
      groups.at(-1)!.push(word);
    else groups.push([word]);
  }
  return groups.flatMap((group) => {
    const isWord = ({ text }: Word) => space === "" || /[a-z]{2}|^[aI&–-]$|\d/i.test(text);
    const words = group.filter(isWord);
    const text = words.map((word) => word.text.trim()).join(space);
    const mean = group.reduce((sum, word) => sum + word.confidence, 0) / group.length;
    if (mean < sure || !/\p{L}{2}|\d.*[\p{L}\d]/u.test(text)) return [];
    const boxes = words.map((word) => word.bbox);
    const left = Math.min(...boxes.map((box) => box.x0)),
      right = Math.max(...boxes.map((box) => box.x1));
    // As high as in its middle, also where the line falls or rises.
    const level = ({ x0, x1 }: Word["bbox"]) => fall * ((x0 + x1) / 2 - (left + right) / 2);
    const slack = (Math.abs(fall) * (right - left)) / boxes.length / 2;
    const top = Math.round(Math.min(...boxes.map((box) => box.y0 - level(box))) + slack),
      foot = Math.round(Math.max(...boxes.map((box) => box.y1 - level(box))) - slack);
    return { text, left, top, right, foot, fall, trust: mean };
  });
}
