import type PptxGenJS from "pptxgenjs";

/** Left, top, width and height in inches. */
export type Box = [number, number, number, number];

interface Style extends Omit<PptxGenJS.TextPropsOptions, "x" | "y" | "w" | "h" | "fontSize"> {
  /** In points. What doesn't fit is set smaller, down to half of that. */
  size: number;
}

export const font = "Microsoft YaHei";
/** Between the lines, in parts of the size. */
const leading = 1.3;

/** Puts words where they belong. */
export function write(slide: PptxGenJS.Slide, words: string, box: Box, { size, ...style }: Style) {
  const [x, y, w, h] = box;
  slide.addText(words, {
    ...{ x, y, w, h },
    margin: 0,
    fontFace: font,
    lang: "zh-CN",
    valign: "top",
    lineSpacingMultiple: leading / 1.2,
    fontSize: fittingSize(words, box, size),
    ...style,
  });
}

/** Words that nearly fill one line are set so that they do, for as long as that isn't small. */
export function headingSize(words: string, box: Box, most: number): number {
  const line = Math.floor((box[2] * 72) / widthOf(words));
  return line > most * 0.7 ? Math.min(line, most) : fittingSize(words, box, most);
}

function fittingSize(words: string, [, , width, height]: Box, most: number): number {
  let size = most;
  while (size > most / 2 && heightOf(words, width, size) > height) size -= 1;
  return size;
}

/** In inches, of which 72 points are one. */
function heightOf(words: string, width: number, size: number): number {
  const room = Math.max(1, Math.floor((width * 72) / size));
  const lines = words
    .split("\n")
    .map((line) => Math.max(1, Math.ceil(widthOf(line) / room)))
    .reduce((sum, count) => sum + count, 0);
  return (lines * size * leading) / 72;
}

/** In Chinese characters; others are about half as wide. */
const widthOf = (line: string) =>
  [...line].reduce((sum, letter) => sum + (/[\u0020-\u024f]/.test(letter) ? 0.55 : 1), 0);

/** "01" for the first. */
export const numbered = (index: number) => String(index + 1).padStart(2, "0");

/** Whether words speak of one of the signs, which stand with spaces between them. */
export const speaksOf = (words: string, signs: string) =>
  signs.split(" ").some((sign) => words.includes(sign));
