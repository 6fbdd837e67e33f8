import type { Canvas, Path2D } from "@napi-rs/canvas";
import { css } from "../renderer/colour";
import { range } from "../renderer/curves";
import { blank, copyOf, type Dot, line, type Paint, redraw } from "../renderer/paint";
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
  return {
    lay(shape: Path2D, { paint, high, folds = [] }: Layer) {
      const cut = begin();
      cut.fill(shape);
      const creases = begin();
      creases.save();
      creases.resetTransform();
      creases.fillStyle = "#808080";
      creases.fillRect(0, 0, width, height);
      creases.restore();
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
    lit: () => lit(colours.canvas, heights, size, side),
  };
}

/** Drawn clothes are as flat as paper: in this light they have their folds. */
function lit(clothes: Canvas, heights: Float32Array, size: number, side: 1 | -1): Canvas {
  const { width, height } = clothes;
  const reach = Math.max(1, Math.round(0.012 * size));
  const even = range(2).reduce((all) => meansOf(all, width, height, reach), heights);
  const around = meansOf(even, width, height, Math.round(0.12 * size));
  const random = createRandom(7);
  return redraw(copyOf(clothes), (data) => {
    for (const [dot, high] of even.entries()) {
      const across = (even[dot + 1] ?? high) - (even[dot - 1] ?? high),
        down = (even[dot + width] ?? high) - (even[dot - width] ?? high);
      const slope = (size / 2) * (0.8 * down - 0.6 * side * across);
      const hollow = Math.min(0, high - around[dot]!);
      const light =
        (1 + 0.34 * Math.tanh(1.4 * slope)) * (1 + 3 * hollow) + 0.05 * (random.next() - 0.5);
      for (const part of [0, 1, 2]) data[4 * dot + part]! *= light;
    }
  });
}
