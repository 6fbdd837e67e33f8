import { family, type Typeface } from "./fonts";
import type { Dot, Pen } from "./paint";

/** A flat piece with straight edges. */
export function facet(pen: Pen, corners: readonly Dot[]) {
  pen.beginPath();
  for (const corner of corners) pen.lineTo(...corner);
  pen.closePath();
  pen.fill();
}

/** One with round corners. */
export function board(pen: Pen, [x, y]: Dot, [wide, high]: Dot, round: number | number[]) {
  pen.beginPath();
  pen.roundRect(x, y, wide, high, round);
  pen.fill();
}

export interface Type {
  size: number;
  face?: Typeface;
  weight?: number;
  colour?: Pen["fillStyle"];
  align?: "left" | "center" | "right";
  /** Parts the signs from a picture behind them. */
  halo?: string;
  /** Between two signs, in parts of their size. */
  spacing?: number;
}

export function write({ pen }: { pen: Pen }, text: string, x: number, y: number, type: Type) {
  const { size, face = "sans", weight = 700, colour = "#fff", align = "left" } = type;
  const { halo, spacing = 0 } = type;
  pen.save();
  pen.fillStyle = colour;
  pen.textAlign = align;
  pen.textBaseline = "middle";
  pen.font = `${weight} ${size}px ${family(face, text)}`;
  pen.letterSpacing = `${size * spacing}px`;
  if (halo) {
    pen.shadowColor = halo;
    pen.shadowBlur = size * 0.35;
  }
  // The space after the last sign would move a centred line aside.
  pen.fillText(text, align === "center" ? x + (size * spacing) / 2 : x, y);
  pen.restore();
}

/** The same from top to bottom; marks leave a space. */
export function writeDown(
  page: Parameters<typeof write>[0],
  text: string,
  x: number,
  top: number,
  type: Type,
) {
  for (const [index, sign] of [...text.replace(/[，,。、！？\s]/g, " ")].entries())
    write(page, sign, x, top + type.size * (0.5 + 1.08 * index), { ...type, align: "center" });
}
