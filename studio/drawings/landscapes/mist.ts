/*
 * Covers a painting with soft layers of paper colour, and sets small peaks or level strokes into
 * it. Mist is a veil that grows stronger downwards, and a sea of clouds alternates rows of peaks
 * with such mist. It all goes over what is already there, so mountains that should sink into it
 * must be painted before.
 */
import { type Colour, fromLight } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { roughness } from "../../renderer/noise";
import { blank, type Dot } from "../../renderer/paint";
import { paintPeak } from "./mountains";
import { brush, type Scroll } from "./scroll";

/** Lays a colour over the scroll, so strong at each place; soft things need every third dot only. */
export function veil(
  { pen, unit }: Scroll,
  colour: Colour,
  strength: (x: number, y: number) => number,
) {
  const { width, height } = pen.canvas;
  const small = blank(width / 3, height / 3);
  const { width: columns, height: rows } = small.canvas;
  const image = small.createImageData(columns, rows);
  const { data } = image;
  const [red, green, blue] = colour.map((light) => 255 * fromLight(light));
  for (let dot = 0; dot < columns * rows; dot++) {
    const [x, y] = [((dot % columns) * 3) / unit, (Math.floor(dot / columns) * 3) / unit];
    data[dot * 4] = red!;
    data[dot * 4 + 1] = green!;
    data[dot * 4 + 2] = blue!;
    data[dot * 4 + 3] = 255 * strength(x, y);
  }
  // putImageData replaces dots and ignores the pen's scale, so the veil is made on a canvas of its
  // own and then blended over the scroll by drawImage.
  small.putImageData(image, 0, 0);
  pen.drawImage(small.canvas, 0, 0, (columns * 3) / unit, (rows * 3) / unit);
}

/** Mist that begins at one height and hides all below another. */
export function paintMist(scroll: Scroll, top: number, full: number, thick = 1) {
  const drift = roughness(scroll.random, { levels: 4, grit: 0.55 });
  veil(scroll, scroll.paper, (x, y) => {
    // Shifts the edge up and down by a share of the mist's own depth, so a thin band wavers less
    // than a deep one.
    const cloud = (drift(x * 2.2, y * 7) - 0.5) * 0.8 * (full - top);
    return thick * smooth(top, full, y + cloud);
  });
}

/** A sea of clouds, from which the tops of lower mountains rise. */
export function paintClouds(scroll: Scroll, top: number) {
  const { random, wide, high } = scroll;
  paintMist(scroll, top - 0.02, top + 0.05);
  // The mist of one row is full at y + 0.075, and the next peaks, with tops around y + 0.085, are
  // painted over it.
  for (let y = top + 0.05; y < high; y += 0.085) {
    for (const _ of range(3)) {
      const tall = random.between(0.05, 0.1);
      paintPeak(scroll, {
        top: [random.between(0.05, 0.95) * wide, y + random.between(-0.02, 0.02)],
        reach: tall,
        tall,
        steep: 1.2,
        ink: random.between(0.25, 0.55),
        mist: tall * 0.7,
        isJoined: true,
      });
    }
    paintMist(scroll, y + 0.01, y + 0.075, 0.92);
  }
}

/** Still water is bare paper with a few level strokes. */
export function paintWater(scroll: Scroll, top: number) {
  const { random, wide, high } = scroll;
  for (const index of range(34)) {
    // The power crowds strokes towards the far bank: index 17, half of 34, lies at 0.35 of the way
    // down and not at 0.5.
    const part = (index / 34) ** 1.5;
    const y = top + (high - top) * part;
    const x = random.between(-0.05, wide);
    const long = random.between(0.05, 0.22) * (0.5 + part);
    const stroke: Dot[] = [
      [x, y],
      [x + long * 0.3, y + 0.0015],
      [x + long * 0.7, y - 0.001],
      [x + long, y + 0.0005],
    ];
    brush(scroll, stroke, 0.0018, { dark: random.between(0.08, 0.26) });
  }
}
