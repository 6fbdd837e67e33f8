import { smooth } from "../renderer/curves";
import { family } from "../renderer/fonts";
import type { Pen } from "../renderer/paint";

/** What can be read at the foot of a film, and when. */
export interface Caption {
  text: string;
  begins: number;
  ends: number;
  /** Stands large over the picture, and is not said. */
  isTitle?: true;
}

/** How captions look, where that is not left to the film. */
export interface Letters {
  fill: string;
  edge: string;
  /** In parts of the picture's height. */
  size: number;
  place: "top" | "center" | "bottom";
}

const usual = {
  fill: "#fff",
  edge: "rgba(10,10,18,0.72)",
  size: 0.06,
  place: "bottom",
} satisfies Letters;
const titled = { ...usual, size: 0.075, place: "top" } satisfies Letters;
const heights = { top: 0.1, center: 0.5, bottom: 0.86 };

/** One after the other, from a second of the film on. */
export function inTurn(parts: readonly { text: string; seconds: number }[], from = 0): Caption[] {
  let ends = from;
  return parts.map(({ text, seconds }) => {
    const begins = ends;
    ends += seconds;
    return { text, begins, ends };
  });
}

/** Shows each line for as long as it takes to read. */
export function spread(lines: readonly string[], seconds: number, from = 0): Caption[] {
  const all = lines.reduce((sum, line) => sum + line.length + 2, 0);
  const parts = lines.map((text) => ({ text, seconds: ((text.length + 2) / all) * seconds }));
  return inTurn(parts, from);
}

/** Titles come in growing, and are as large as they stay after so many seconds. */
export const ENTRANCE = 0.25;

export function showCaption(
  pen: Pen,
  captions: readonly Caption[],
  time: number,
  given: Letters = usual,
) {
  const shown = captions.filter(({ begins, ends }) => begins <= time && time < ends);
  for (const caption of shown) drawCaption(pen, caption, given, time - caption.begins);
}

function drawCaption(pen: Pen, { text, isTitle }: Caption, given: Letters, since: number) {
  const letters = isTitle ? titled : given;
  const { width, height } = pen.canvas;
  const widest = letters === usual ? width * 0.072 : width;
  const grown = isTitle ? 0.5 + 0.5 * smooth(0, ENTRANCE, since) : 1;
  const size = grown * Math.min(widest, height * letters.size, (width * 0.94) / text.length);
  const foot = height * heights[letters.place];
  pen.font = `700 ${size}px ${family("sans", text)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  pen.lineJoin = "round";
  pen.lineWidth = size * 0.22;
  pen.strokeStyle = letters.edge;
  pen.strokeText(text, width / 2, foot);
  pen.fillStyle = letters.fill;
  pen.fillText(text, width / 2, foot);
}
