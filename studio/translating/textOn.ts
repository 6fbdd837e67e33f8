import { dirname, join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createWorker, type Line, PSM, type Word, type Worker } from "tesseract.js";
import { meansOf } from "../photos/means";
import { middleOf } from "../renderer/curves";
import { blurred, copyOf, redraw } from "../renderer/paint";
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
/** A single word of which the reader is less sure than this may be none. */
const unsure = 70;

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
  // The lines of a sign are parallel, however they were read.
  const usual = middleOf(kept.map(({ fall }) => fall));
  return kept
    .sort((one, other) => one.top - other.top)
    .map((one) => (Math.abs(one.fall - usual) < 0.05 ? { ...one, fall: usual } : one))
    .map((reading) => scaled(aroundInk(scaled(reading, 1 / size), ink), size));
}

/** Grain looks like strokes. */
const softened = (photo: Canvas) => blurred(photo, 1.2);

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

/** The reader often adds a gap around a line, or leaves out its foot. */
function aroundInk(writing: Writing, { data, width, height }: Pixels): Writing {
  const { left, right, top, foot, fall } = writing;
  const high = foot - top;
  const isInk = (x: number, y: number) =>
    Math.abs(luma(data[Math.min(height - 1, Math.max(0, y)) * width + x]!) - ground) > 45;
  // Strokes begin and end many times in a row, shadows once.
  const isInked = (row: number) => {
    let [edges, isOn] = [0, false];
    for (let x = left; x < right; x++) {
      const isNext = isInk(x, Math.round(row + fall * (x - (left + right) / 2)));
      if (isNext !== isOn) edges++;
      isOn = isNext;
    }
    return edges >= Math.max(3, 0.35 * writing.text.length);
  };
  let [start, last, upper, lower] = [top, Number.NEGATIVE_INFINITY, top, top];
  for (let row = Math.round(top - 0.15 * high); row < foot + 0.15 * high; row++) {
    if (!isInked(row)) continue;
    // Beyond its place the next line may begin.
    const gap = last < top || row > foot ? 0.03 : 0.15;
    if (row - last > gap * high + 1) start = row;
    last = row;
    if (last - start > lower - upper) [upper, lower] = [start, last];
  }
  if (lower - upper < 0.25 * high) return writing;
  const isEmpty = (x: number) => {
    const first = Math.round(upper + fall * (x - (left + right) / 2));
    for (let y = first; y <= first + lower - upper; y++)
      if (isInk(x, y) !== isInk(x, first)) return false;
    return true;
  };
  let [from, to] = [left, right];
  while (from < to && isEmpty(from)) from++;
  while (to > from && isEmpty(to - 1)) to--;
  return { ...writing, left: from, right: to, top: upper, foot: lower + 1 };
}

/** Each dot as it differs from what is around it. */
function inEvenLight(photo: Canvas): Canvas {
  const { data, width, height } = pixelsOf(photo);
  const mean = (values: Float32Array) =>
    meansOf(values, width, height, Math.round(Math.max(width, height) / 20));
  const light = new Float32Array(data.length).map((_, dot) => luma(data[dot]!));
  const usual = mean(light);
  const apart = light.map((value, dot) => value - usual[dot]!);
  const spread = mean(apart.map((by) => by * by));
  return redraw(createCanvas(width, height), (image) => {
    for (const [dot, by] of apart.entries()) {
      const shade = ground + (50 * by) / Math.max(20, Math.sqrt(spread[dot]!));
      image.set([shade, shade, shade, 255], 4 * dot);
    }
  });
}

/** Dashes and dots tell nothing of how high a line is. */
const isSaid = ({ text }: Word) => /[\p{L}\p{N}]/u.test(text);

/** The edge of a sign is read as dots, dashes and quotes, or as a letter by itself. */
const isEdge = (word: Word) => word.confidence < 90 && !isSaid(word);
const isLetter = ({ text }: Word) => /^[a-z]$/i.test(text);

const isPrice = ({ text }: Word) => /^[$¥€£]?\d+[.,]\d\d$/.test(text);

/** How much a line falls by the feet of its signs, which all reach as far down. */
function fallOf(boxes: readonly Word["bbox"][]): number | undefined {
  const slopes = boxes.flatMap((one, at) =>
    boxes
      .slice(at + 1)
      .filter((other) => other.x0 > one.x1)
      .map((other) => (2 * (other.y1 - one.y1)) / (other.x0 + other.x1 - one.x0 - one.x1)),
  );
  return slopes.length > 2 ? middleOf(slopes) : undefined;
}

const highOf = ({ bbox }: Word) => bbox.y1 - bbox.y0;

/** A menu has its dishes and prices on one line, far apart. */
function partsOf({ words, baseline }: Line, space: string): Reading[] {
  const apart = space === "" ? 1 : 1.4;
  const slope = (baseline.y1 - baseline.y0) / Math.max(1, baseline.x1 - baseline.x0);
  const groups: Word[][] = [];
  const high = middleOf(words.filter((one) => isSaid(one) && !isLetter(one)).map(highOf));
  for (const word of words.filter((one) => !isEdge(one))) {
    const last = groups.at(-1)?.at(-1);
    // The edge of a sign may be read as one more word, a little apart.
    const isApart = isPrice(word) || word.confidence < unsure || (last && isLetter(last));
    const near = isApart ? 0.5 : 1;
    if (last && word.bbox.x0 - last.bbox.x1 < apart * high * near) groups.at(-1)!.push(word);
    else groups.push([word]);
  }
  return groups.flatMap((group) => readingOf(group, slope, space) ?? []);
}

/** Words that stand side by side, if the reader is sure of them. */
function readingOf(group: readonly Word[], slope: number, space: string): Reading | undefined {
  const isWord = ({ text }: Word) => space === "" || /[a-z]{2}|^[aI&–-]$|\d/i.test(text);
  const words = group.filter(isWord);
  const text = words.map((word) => word.text.trim()).join(space);
  const trust = group.reduce((sum, word) => sum + word.confidence, 0) / group.length;
  if (trust < sure || !/\p{L}{2}|\d.*[\p{L}\d]/u.test(text)) return undefined;
  // Some words are taken for twice as high as they are.
  const usual = 1.3 * middleOf(words.map(highOf));
  const boxes = words.filter((word) => highOf(word) <= usual).map((word) => word.bbox);
  // Steeper lines are misread.
  const found = (space === "" ? fallOf(boxes) : undefined) ?? slope;
  const fall = Math.abs(found) < 0.3 ? found : 0;
  const left = Math.min(...words.map(({ bbox }) => bbox.x0)),
    right = Math.max(...words.map(({ bbox }) => bbox.x1));
  // As high as in its middle, also where the line falls or rises.
  const level = ({ x0, x1 }: Word["bbox"]) => fall * ((x0 + x1) / 2 - (left + right) / 2);
  const slack = (Math.abs(fall) * (right - left)) / words.length / 2;
  const top = Math.round(Math.min(...boxes.map((box) => box.y0 - level(box))) + slack),
    foot = Math.round(Math.max(...boxes.map((box) => box.y1 - level(box))) - slack);
  return { text, left, top, right, foot, fall, trust };
}
