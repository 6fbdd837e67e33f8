import { type Canvas, Path2D } from "@napi-rs/canvas";
import { type Colour, css, mix } from "../renderer/colour";
import { dots, smooth } from "../renderer/curves";
import { blank, copyOf, cornered, type Dot, line, type Paint, redraw } from "../renderer/paint";
import { lightOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";
import { alphaOf } from "./mask";
import { meansOf } from "./means";

/** A crease in cloth: where it runs, how wide it is, and how far it stands out, below 0 for a hollow. */
type Fold = readonly [along: readonly Dot[], wide: number, high: number];

interface Layer {
  paint: Paint;
  /** How far its edge stands out from what lies below it; 0 for what is woven into that. */
  thick?: number;
  folds?: readonly Fold[];
}

/** Folds stand out by so much at most. */
const DEPTH = 0.3;

/** Silk hangs in folds so deep. */
const HANG = 0.05;

/** From where light falls: from the left, from above, and most of it from the front. */
const lamp = [-0.34, -0.5, 0.8] as const;
/** So much of it comes from everywhere. */
const EVERYWHERE = 0.4;
/** Where a body turns away from a camera it gets so much darker: white cloth is seen before a white wall. */
const AWAY = 0.5;

/**
 * Cloth seen from near: layers that lie on each other around a body, in the soft light of a studio. All measures count
 * in `size` dots from `origin`, which is a chin.
 */
export function layCloth(width: number, height: number, origin: Dot, size: number) {
  const begin = () => {
    const pen = blank(width, height);
    pen.translate(...origin);
    pen.scale(size, size);
    pen.lineCap = "round";
    return pen;
  };
  const colours = begin();
  const heights = new Float32Array(width * height);
  return {
    lay(shape: Path2D, { paint, thick = 0.012, folds = [] }: Layer) {
      colours.fillStyle = typeof paint === "object" && "length" in paint ? css(paint) : paint;
      if (thick === 0) return colours.fill(shape);
      const cut = begin();
      cut.fill(shape);
      const [hills, hollows] = [1, -1].map((way) => {
        const pen = begin();
        for (const [along, wide, high] of folds) {
          pen.filter = `blur(${0.4 * wide * size}px)`;
          if (way * high > 0) line(pen, along, wide, css([0, 0, 0], Math.abs(high)));
        }
        return alphaOf(pen);
      }) as [Uint8Array, Uint8Array];
      for (const [dot, cover] of alphaOf(cut).entries())
        if (cover > 0) {
          const there = thick + ((hills[dot]! - hollows[dot]!) / 255) * DEPTH;
          heights[dot]! += (there - heights[dot]! * 0.6) * (cover / 255);
        }
      // Its shadow falls on cloth only.
      colours.save();
      colours.globalCompositeOperation = "source-atop";
      colours.shadowColor = "rgba(0,0,0,0.5)";
      colours.shadowBlur = 0.14 * size;
      colours.shadowOffsetX = 0.02 * size;
      colours.shadowOffsetY = 0.05 * size;
      colours.fill(shape);
      colours.restore();
      colours.fill(shape);
    },
    /** All layers in their light. Silk and steel shine, and silk falls in folds of its own. */
    lit: (look: "dull" | "silk" | "steel") => {
      if (look === "silk") drape(heights, width, origin, size);
      return lit(colours.canvas, heights, origin, size, look !== "dull");
    },
  };
}

/** Folds that begin at a neck, where silk is held, and grow deeper with its weight. */
function drape(heights: Float32Array, width: number, [left, top]: Dot, size: number) {
  for (const dot of heights.keys()) {
    const [x, y] = [((dot % width) - left) / size, (Math.floor(dot / width) - top) / size + 1];
    const [far, turn] = [Math.hypot(x, y), Math.atan2(x, y)];
    const folds =
      Math.sin(9 * turn + 1.3 * Math.sin(far + 3 * turn)) +
      0.6 * Math.sin(17 * turn + 2 * Math.sin(1.3 * far + 1)) +
      0.3 * Math.sin(31 * turn + 2.4 * Math.sin(2.1 * far + 5 * turn));
    heights[dot]! += HANG * smooth(1.6, 3.4, far) * folds;
  }
}

/** How steep a body is at a place, across and down: its chest is round, and shoulders slope back. */
function steepnessOf(x: number, y: number): Dot {
  const aside = Math.max(-0.94, Math.min(0.94, x / 3.9));
  const shoulder = smooth(1.5 + 0.12 * x * x, 0.5 + 0.12 * x * x, y);
  return [(-0.42 * aside) / Math.sqrt(1 - aside ** 2), 0.55 * shoulder];
}

/** Drawn clothes are as flat as paper: in this light they lie around a body. */
function lit(
  cloth: Canvas,
  heights: Float32Array,
  [left, top]: Dot,
  size: number,
  shines: boolean,
) {
  const { width, height } = cloth;
  const even = meansOf(heights, width, height, Math.max(1, Math.round(0.014 * size)));
  const cover = Float32Array.from(alphaOf(cloth.getContext("2d")), (share) => share / 255);
  const facing = meansOf(cover, width, height, Math.round(0.12 * size));
  const random = createRandom(7);
  return redraw(copyOf(cloth), (data) => {
    for (const [dot, high] of even.entries()) {
      if (data[4 * dot + 3] === 0) continue;
      const [bowed, sloped] = steepnessOf(
        ((dot % width) - left) / size,
        (Math.floor(dot / width) - top) / size,
      );
      const across = (size / 2) * ((even[dot + 1] ?? high) - (even[dot - 1] ?? high)) + bowed,
        down = (size / 2) * ((even[dot + width] ?? high) - (even[dot - width] ?? high)) + sloped;
      const turned = lamp[2] - lamp[0] * across - lamp[1] * down;
      const direct = Math.max(0, turned) / Math.hypot(1, across, down) / lamp[2];
      const gleam = shines ? (0.8 * direct) ** 14 : 0;
      const soft = shines ? 0.7 * EVERYWHERE : EVERYWHERE;
      const light = (soft + (1 - soft) * direct + 0.5 * gleam) * (1 - AWAY * (1 - facing[dot]!));
      // Threads are seen on dark wool, and hardly on linen.
      const thread = 7 * (random.next() - 0.5) + 18 * gleam;
      for (const part of [0, 1, 2]) data[4 * dot + part] = data[4 * dot + part]! * light + thread;
    }
  });
}

export type Cloth = ReturnType<typeof layCloth>;

export const linen: Colour = [0.83, 0.85, 0.88];

export const mirrored = (edge: readonly Dot[]) => edge.map(([x, y]): Dot => [-x, y]);

/** Lays the same on both sides of the middle. */
export const twice = (lay: (on: (edge: readonly Dot[]) => readonly Dot[]) => void) => {
  lay(mirrored);
  lay((edge) => edge);
};

/** The line of a shoulder and an arm. */
export const shoulderOf = (neck: number, broad: number) =>
  dots`${neck + 0.02} 0.5, ${neck + 0.3} 0.74, ${1.6 * broad} 0.98, ${2.3 * broad} 1.16, ${2.72 * broad} 1.36, ${2.98 * broad} 1.86, ${3.14 * broad} 3, ${3.3 * broad} 6`;

/** A colour with so much less of its own. */
export const faded = (colour: Colour, part: number) => {
  const even = lightOf(colour);
  return mix(colour, [even, even, even], part);
};

/** What covers a trunk up to the neck. */
export function layTrunk(cloth: Cloth, paint: Layer["paint"], neck: number, broad: number) {
  const side = shoulderOf(neck, broad);
  const folds: Fold[] = [
    [dots`${2.15 * broad} 1.1, ${2.02 * broad} 2, ${2 * broad} 3.4`, 0.16, -0.15],
    [dots`1.25 1.3, 1 2, 0.9 3`, 0.4, 0.2],
    [dots`1.95 2.3, 1.4 2.8, 0.7 3`, 0.24, -0.2],
    [dots`1.9 2.7, 1.4 3.3, 0.8 3.6`, 0.26, 0.25],
  ];
  const opening = dots`${-neck} 0.5, -0.3 0.92, 0 1, 0.3 0.92, ${neck} 0.5`;
  cloth.lay(cornered(side, mirrored(side).reverse(), opening), {
    paint,
    folds: [...folds, ...folds.map(([edge, ...rest]): Fold => [mirrored(edge), ...rest])],
  });
}

/** A round button, or a plate. */
export function layButton(cloth: Cloth, paint: Colour, [x, y]: Dot, radius = 0.05) {
  const button = new Path2D();
  button.arc(x, y, radius, 0, 2 * Math.PI);
  const middle: Fold = [dots`${x} ${y}, ${x} ${y + 0.01}`, 1.4 * radius, 0.5];
  cloth.lay(button, { paint, thick: 0.02 + 0.05 * radius, folds: radius > 0.1 ? [middle] : [] });
}
