import type { Canvas } from "@napi-rs/canvas";
import { css, mix, scale, tone, white } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import { apart, blank, boxes, fall, type Pen, type Picture } from "../../renderer/paint";

/** One of several goods: its middle, how large it is beside the others, and how far it is turned. */
type Piece = readonly [x: number, y: number, size: number, turn: number];

const wood = tone(0.72, 0.075, 70);
const unit = 300;

/** So large that a long thing takes no more room than a round one. */
const sizeOf = ({ width, height }: Picture) => {
  const shape = Math.min(1.6, Math.max(0.6, Math.sqrt(width / height)));
  return [unit * shape, (unit * shape * height) / width] as const;
};

/** Never as in a mirror: something may be written on it. */
function lay(pen: Pen, goods: Picture, [x, y, size, turn]: Piece) {
  const [wide, high] = sizeOf(goods);
  apart(pen, [x * unit, y * unit, size, turn], () => {
    pen.shadowColor = "rgba(20,10,4,0.5)";
    pen.shadowBlur = unit * 0.1;
    pen.shadowOffsetY = unit * 0.03;
    pen.drawImage(goods, -wide / 2, -high / 2, wide, high);
  });
}

/** Side by side, so that each can be read. */
export function threeOf(goods: Picture): Canvas {
  const { width, height } = goods;
  const pen = blank(width * 3.2, height);
  for (const place of range(3)) pen.drawImage(goods, place * width * 1.1, 0);
  return pen.canvas;
}

/** A wooden crate full of them, as they come from the field. */
export function crateOf(goods: Picture): Canvas {
  const pen = blank(unit * 3.5, unit * 2.7);
  const { width, height } = pen.canvas;
  const rim = height - unit;
  boxes(pen, scale(wood, 0.42))`${unit * 0.08} ${rim - unit * 0.42} ${width - unit * 0.16} ${unit}`;
  const rows = [
    { count: 3, y: -0.62, light: 0.8 },
    { count: 4, y: -0.36, light: 0.92 },
    { count: 3, y: -0.04, light: 1 },
  ];
  for (const [row, { count, y, light }] of rows.entries()) {
    pen.filter = `brightness(${light})`;
    for (const index of range(count)) {
      const x = 1.75 + (index - (count - 1) / 2) * 0.8;
      const turn = 0.32 * Math.sin(index * 2.3 + row * 1.7);
      lay(pen, goods, [x, rim / unit + y, 1, turn]);
    }
  }
  pen.filter = "none";
  for (const board of range(3)) plank(pen, 0, rim + unit * board * 0.335, width, unit * 0.3);
  for (const x of [0, width - unit * 0.2]) plank(pen, x, rim, unit * 0.2, unit);
  return pen.canvas;
}

/** So many that nothing else is seen, as one looks down into the harvest. */
export function heapOver(pen: Pen, goods: Picture) {
  const { width, height } = pen.canvas;
  const [wide, high] = sizeOf(goods);
  const size = (width * 0.46) / unit;
  const [across, down] = [wide * size * 0.78, high * size * 0.62];
  boxes(pen, scale(wood, 0.2))`0 0 ${width} ${height}`;
  for (const row of range(Math.ceil(height / down) + 2))
    for (const column of range(Math.ceil(width / across) + 2)) {
      const stray = Math.sin(column * 2.1 + row * 3.7);
      const x = (column - 0.5 * (row % 2) + 0.16 * stray) * across;
      const y = (row + 0.22 * Math.sin(column * 4.3 + row)) * down;
      lay(pen, goods, [x / unit, y / unit, size, 0.5 * stray]);
    }
}

/** A board with its grain, lit from above. */
function plank(pen: Pen, left: number, top: number, wide: number, high: number) {
  const lit = fall(pen, top, top + high, mix(wood, white, 0.2), scale(wood, 0.72));
  boxes(pen, lit)`${left} ${top} ${wide} ${high}`;
  for (const line of range(4)) {
    const y = top + high * (0.16 + 0.22 * line);
    boxes(pen, css(scale(wood, 0.5), 0.22))`${left} ${y} ${wide} ${high * 0.025}`;
  }
  boxes(pen, css(scale(wood, 0.25), 0.8))`${left} ${top + high} ${wide} ${unit * 0.012}`;
}
