import { type Canvas, Path2D } from "@napi-rs/canvas";
import { css } from "../renderer/colour";
import { range } from "../renderer/curves";
import { blank, type Dot, line, type Paint, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { alphaOf } from "./mask";
import { meansOf } from "./means";

/** A crease in cloth: where it runs, how wide it is, and how far it stands out, below 0 for a hollow. */
export type Fold = readonly [along: readonly Dot[], wide: number, high: number];

interface Layer {
  paint: Paint;
  /** How far it lies above the body. */
  high: number;
  folds?: readonly Fold[];
  /** How much it is crumpled all over. */
  crumpled?: number;
}

/** How far the neck stands out, beside which cloth ends. */
const BODY = 0.035;

/** Folds stand out by so much at most. */
const DEPTH = 0.12;

/**
 * Cloth seen from near: layers that lie on each other, lit from above and from one side. All measures count in `size`
 * dots from `origin`.
 */
export function layCloth(width: number, height: number, origin: Dot, size: number, side: 1 | -1) {
  const begin = () => {
    const pen = blank(width, height);
    pen.translate(...origin);
    pen.scale(size, size);
    pen.lineCap = "round";
    return pen;
  };
  const colours = begin();
  const heights = new Float32Array(width * height).fill(BODY);
  const random = createRandom(5);
  return {
    lay(shape: Path2D, { paint, high, folds = [], crumpled = 0.1 }: Layer) {
      const cut = begin();
      cut.fill(shape);
      const creases = begin();
      crumple(creases, size, crumpled, random);
      creases.filter = `blur(${0.05 * size}px)`;
      for (const [along, wide, far] of folds)
        line(creases, along, wide, `rgba(${far > 0 ? "255,255,255" : "0,0,0"},${Math.abs(far)})`);
      const { data } = creases.getImageData(0, 0, width, height);
      for (const [dot, cover] of alphaOf(cut).entries())
        if (cover > 0) {
          const there = high + (data[4 * dot]! / 255 - 0.5) * DEPTH;
          heights[dot]! += (there - heights[dot]!) * (cover / 255);
        }
      colours.fillStyle = typeof paint === "object" && "length" in paint ? css(paint) : paint;
      // Its shadow falls on cloth only.
      colours.save();
      colours.globalCompositeOperation = "source-atop";
      colours.shadowColor = "rgba(0,0,0,0.45)";
      colours.shadowBlur = 0.12 * size;
      colours.shadowOffsetY = 0.03 * size;
      colours.fill(shape);
      colours.restore();
      colours.fill(shape);
    },
    /** All layers in their light. */
    lit: () => light(colours, heights, size, side),
  };
}

/** Fills a picture with soft hills: no cloth is as even as paper. */
function crumple(pen: Pen, size: number, much: number, random: ReturnType<typeof createRandom>) {
  const { width, height } = pen.canvas;
  pen.save();
  pen.resetTransform();
  pen.fillStyle = "#808080";
  pen.fillRect(0, 0, width, height);
  for (const apart of [0.9, 0.35]) {
    const [wide, tall] = [width, height].map((side) => Math.ceil(side / (apart * size)) + 2);
    const hills = blank(wide!, tall!);
    for (const dot of range(wide! * tall!)) {
      const tone = Math.round(255 * random.next());
      hills.fillStyle = `rgb(${tone},${tone},${tone})`;
      hills.fillRect(dot % wide!, Math.floor(dot / wide!), 1, 1);
    }
    pen.globalAlpha = much;
    pen.drawImage(hills.canvas, 0, 0, wide! * apart * size, tall! * apart * size);
  }
  pen.restore();
}

function light(colours: Pen, heights: Float32Array, size: number, side: number): Canvas {
  const { width, height } = colours.canvas;
  const reach = Math.max(1, Math.round(0.012 * size));
  const even = [1, 2].reduce((all) => meansOf(all, width, height, reach), heights);
  const around = meansOf(even, width, height, Math.round(0.12 * size));
  const image = colours.getImageData(0, 0, width, height);
  const random = createRandom(7);
  for (const [dot, high] of even.entries()) {
    const across = (even[dot + 1] ?? high) - (even[dot - 1] ?? high),
      down = (even[dot + width] ?? high) - (even[dot - width] ?? high);
    const slope = (size / 2) * (0.8 * down - 0.6 * side * across);
    const hollow = Math.min(0, high - around[dot]!);
    const lit =
      (1 + 0.34 * Math.tanh(1.4 * slope)) * (1 + 3 * hollow) + 0.05 * (random.next() - 0.5);
    for (const part of [0, 1, 2]) image.data[4 * dot + part]! *= lit;
  }
  colours.putImageData(image, 0, 0);
  return colours.canvas;
}

/** A shape whose edges are smooth lines that meet in corners. */
export function sewn(...edges: (readonly Dot[])[]): Path2D {
  const path = new Path2D();
  for (const edge of edges)
    for (const step of range(12 * (edge.length - 1) + 1)) path.lineTo(...along(edge, step / 12));
  path.closePath();
  return path;
}

function along(edge: readonly Dot[], at: number): Dot {
  const from = Math.min(edge.length - 2, Math.floor(at));
  const part = at - from;
  const [before, start, end, after] = [-1, 0, 1, 2].map(
    (by) => edge[Math.max(0, Math.min(edge.length - 1, from + by))]!,
  ) as [Dot, Dot, Dot, Dot];
  const through = (axis: 0 | 1) =>
    start[axis] +
    0.5 *
      part *
      (end[axis] -
        before[axis] +
        part *
          (2 * before[axis] -
            5 * start[axis] +
            4 * end[axis] -
            after[axis] +
            part * (3 * (start[axis] - end[axis]) + after[axis] - before[axis])));
  return [through(0), through(1)];
}
