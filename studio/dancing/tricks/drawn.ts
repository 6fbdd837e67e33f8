import type { Canvas } from "@napi-rs/canvas";
import type { Look } from "../../drawings/looks";
import { distance } from "../../photos/joints";
import type { Marks } from "../../photos/marks";
import { withOpenCv } from "../../photos/openCv";
import { type Dot, type Pen, redraw } from "../../renderer/paint";
import { facet } from "../../renderer/shapes";
import type { Head } from "../head";
import { lens, warp } from "../warp";

/** Few flat colours within dark lines. */
export const cel: Look = { tones: 5, grade: "saturate(1.2) brightness(1.05)", lines: "#2c1a20" };

/** Takes away folds and reflections, and leaves the borders of forms. */
export function smoothen(canvas: Canvas, size: number) {
  redraw(canvas, (data, image) =>
    withOpenCv((cv, keep) => {
      const colours = keep(cv.matFromImageData(image));
      const calm = keep(new cv.Mat());
      cv.medianBlur(colours, calm, 2 * Math.round(size / 2) + 1);
      data.set(calm.data);
    }),
  );
}

/** Drawn people and toys have larger eyes, by so much at most. */
export function enlargeEyes(canvas: Canvas, { eyes, unit }: Head, much: number) {
  const [one, other] = eyes.map((eye) => lens(eye, 0.62 * unit, much)) as [Move, Move];
  warp(canvas, (x, y) => {
    const [[across, down], [right, low]] = [one(x, y), other(x, y)];
    return [across + right, down + low];
  });
}

type Move = ReturnType<typeof lens>;

/** Even lips, and teeth where they are open. */
export function drawMouth(pen: Pen, { lips, mouth: [above, below], heights }: Marks) {
  const fill = (colour: string, dots: readonly Dot[]) => {
    pen.fillStyle = colour;
    facet(pen, dots);
  };
  fill("rgba(200,92,84,0.75)", lips);
  const middle = above.length >> 1;
  const open = distance(above[middle]!, below[middle]!) / distance(heights[1]!, heights[3]!);
  fill(open > 0.03 ? "#fffaf4" : "#7a322f", [...above, ...below.toReversed()]);
}
