import { type Colour, css, mix, tone } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { boxes, fall, type Pen, texture } from "../renderer/paint";
import { flat, form, type Material, type Part } from "../renderer/sculpt";
import { cubes, white } from "../things/making";
import { DEEP, iron } from "./furniture";

/** The middle of a piece of a wall, and half its size. */
export type Piece = readonly [x: number, y: number, wide: number, tall: number];

/** Paints a piece of a wall, from 0 0 on. */
export type Draw = (pen: Pen, wide: number, tall: number) => void;

/** What hangs on the wall behind, in its frame. */
export function panel(
  [x, y, wide, tall]: Piece,
  draw: Draw,
  frame: Material = iron,
  glow = 0.3,
): Part[] {
  const front = flat([x - wide, y - tall, -DEEP + 0.16], [2 * wide, 0, 0], [0, 2 * tall, 0]),
    size = [wide * 2, tall * 2] as const;
  const painted = texture(512, [0, 0], size, (pen) => draw(pen, ...size));
  return [
    ...cubes(frame, 0.03)`${x} ${y} ${-DEEP + 0.08} ${wide + 0.08} ${tall + 0.08} 0.05`,
    form(front, { colour: white, texture: painted, glow }),
  ];
}

/** Lines of text, the first the largest. */
export const written =
  (ground: Colour, ...lines: string[]): Draw =>
  (pen, wide, tall) => {
    boxes(pen, ground)`0 0 ${wide} ${tall}`;
    pen.scale(0.01, 0.01);
    pen.fillStyle = css(mix(white, ground, 0.1));
    const high = (tall * 100) / (lines.length + 1);
    const isSign = lines.length === 1;
    pen.textAlign = isSign ? "center" : "left";
    for (const [index, line] of lines.entries()) {
      const size = high * (index === 0 ? 0.95 : 0.6);
      pen.font = `${index === 0 ? "bold " : ""}${size}px ${family("sans", line)}`;
      pen.fillText(line, wide * (isSign ? 50 : 6), high * (index + 1) + size * 0.2);
    }
  };

export const mirror: Draw = (pen, wide, tall) => {
  boxes(pen, fall(pen, 0, tall, tone(0.9, 0.02, 225), tone(0.66, 0.03, 235)))`0 0 ${wide} ${tall}`;
};
