import { dirname, join } from "node:path";
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createWorker, type Line, type Word, type Worker } from "tesseract.js";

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

/** Whoever is less sure than this has seen leaves or bricks. */
const sure = 55;

/** Reads what stands on a photo. */
export async function textOn(photo: Canvas, language: Language): Promise<Writing[]> {
  const reader = await openReader(language);
  const soft = createCanvas(photo.width, photo.height);
  const pen = soft.getContext("2d");
  // Grain looks like strokes.
  pen.filter = "blur(1.2px)";
  pen.drawImage(photo, 0, 0);
  const { data } = await reader.recognize(soft.toBuffer("image/png"), {}, { blocks: true });
  const lines = (data.blocks ?? []).flatMap(({ paragraphs }) =>
    paragraphs.flatMap((paragraph) => paragraph.lines),
  );
  return lines.flatMap((line) => partsOf(line, language === "eng" ? " " : ""));
}

/** A menu has its dishes and prices on one line, far apart. */
function partsOf({ words, baseline }: Line, space: string): Writing[] {
  const apart = space === "" ? 0.7 : 1.4;
  const slope = (baseline.y1 - baseline.y0) / Math.max(1, baseline.x1 - baseline.x0);
  // Steeper lines are misread.
  const fall = Math.abs(slope) < 0.3 ? slope : 0;
  const groups: (typeof words)[] = [];
  for (const word of words) {
    const last = groups.at(-1)?.at(-1);
    const high = word.bbox.y1 - word.bbox.y0;
    if (last && word.bbox.x0 - last.bbox.x1 < apart * high) groups.at(-1)!.push(word);
    else groups.push([word]);
  }
  return groups.flatMap((group) => {
    const isWord = ({ text }: Word) => space === "" || /[a-z]{2}|^[aI]$/i.test(text);
    const isNumber = group.every(({ text }) => /^\P{L}*\d\P{L}*$/u.test(text));
    const words = group.filter((word) => isNumber || isWord(word));
    const text = words.map((word) => word.text.trim()).join(space);
    const mean = group.reduce((sum, word) => sum + word.confidence, 0) / group.length;
    if (mean < sure || !(isNumber || /\p{L}{2}/u.test(text))) return [];
    const boxes = words.map((word) => word.bbox);
    const left = Math.min(...boxes.map((box) => box.x0)),
      right = Math.max(...boxes.map((box) => box.x1));
    // As high as in its middle, also where the line falls or rises.
    const level = ({ x0, x1 }: Word["bbox"]) => fall * ((x0 + x1) / 2 - (left + right) / 2);
    const slack = (Math.abs(fall) * (right - left)) / boxes.length / 2;
    const top = Math.round(Math.min(...boxes.map((box) => box.y0 - level(box))) + slack),
      foot = Math.round(Math.max(...boxes.map((box) => box.y1 - level(box))) - slack);
    // Chinese signs are as high as they are wide; the reader often adds the gap below them.
    const high = /^\p{Script=Han}+$/u.test(text)
      ? (1.1 * (right - left)) / text.length
      : foot - top;
    return { text, left, top, right, foot: Math.min(foot, Math.round(top + high)), fall };
  });
}
