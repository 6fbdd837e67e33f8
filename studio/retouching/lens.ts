import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { fromLight, lightOfByte } from "../renderer/colour";
import { middleOf, smooth } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";

/**
 * A picture as a lens shows it that is set to something nearer: each dot is a disc, and its place tells the radius.
 * `lamps` are so much brighter than the white that a picture has for them, and stay bright discs.
 */
export function outOfFocus(
  picture: Canvas,
  radiusAt: (x: number, y: number) => number,
  lamps = 0,
): Canvas {
  const { width, height } = picture;
  const sums = sumsOf(picture, lamps);
  return redraw(createCanvas(width, height), (data) => {
    for (let y = 0, at = 0; y < height; y++)
      for (let x = 0; x < width; x++, at += 4) {
        let [red, green, blue, count] = [0, 0, 0, 0];
        const discs = discOf(radiusAt(x, y));
        const reach = (discs.length - 1) / 2;
        for (let down = -reach; down <= reach; down++) {
          const row = y + down;
          if (row < 0 || row >= height) continue;
          const half = discs[down + reach]!;
          const from = 3 * (row * (width + 1) + Math.max(0, x - half)),
            to = 3 * (row * (width + 1) + Math.min(width, x + half + 1));
          red += sums[to]! - sums[from]!;
          green += sums[to + 1]! - sums[from + 1]!;
          blue += sums[to + 2]! - sums[from + 2]!;
          count += (to - from) / 3;
        }
        data[at] = 255 * fromLight(Math.min(1, red / count));
        data[at + 1] = 255 * fromLight(Math.min(1, green / count));
        data[at + 2] = 255 * fromLight(Math.min(1, blue / count));
        data[at + 3] = 255;
      }
  });
}

/** How far a disc reaches aside on each of its rows, by half dots of its radius. */
const discs: Int32Array[] = [];

function discOf(radius: number): Int32Array {
  const halves = Math.max(0, Math.round(2 * radius));
  const reach = Math.floor(halves / 2);
  discs[halves] ??= Int32Array.from({ length: 2 * reach + 1 }, (_, row) =>
    Math.round(Math.sqrt((halves / 2) ** 2 - (row - reach) ** 2)),
  );
  return discs[halves]!;
}

/** So much of a picture can be lamps: what is larger is a sky or a wall. */
const few = 0.03;

/** The light of each row, added up from its left end. */
function sumsOf(picture: Canvas, most: number): Float64Array {
  const { width, height, data } = pixelsOf(picture);
  const bright = data.reduce((count, dot) => count + Number(luma(dot) > 200), 0) / data.length;
  const lamps = most * (1 - smooth(few, 2 * few, bright));
  const sums = new Float64Array((width + 1) * height * 3);
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const dot = data[y * width + x]!;
      const at = (y * (width + 1) + x) * 3;
      const light = 1 + lamps * smooth(170, 250, luma(dot));
      for (let part = 0; part < 3; part++)
        sums[at + 3 + part] = sums[at + part]! + light * lightOfByte[(dot >>> (8 * part)) & 255]!;
    }
  return sums;
}

/** How much the dots of a photo differ from those beside them, where it shows nothing. */
function grainOf(photo: Canvas): number {
  const { width, data } = pixelsOf(copyOf(photo));
  const apart: number[] = [];
  for (let dot = width + 1; dot < data.length - width - 1; dot += 97) {
    const around = [dot - 1, dot + 1, dot - width, dot + width].map((at) => luma(data[at]!));
    const mean = around.reduce((sum, light) => sum + light, 0) / 4;
    apart.push(Math.abs(luma(data[dot]!) - mean));
  }
  return middleOf(apart) / 0.75;
}

/** Gives a painted ground the grain of a photo. */
export function addGrain(ground: Canvas, photo: Canvas) {
  const much = Math.min(3, Math.max(0.6, grainOf(photo)));
  redraw(ground, (data) => {
    const random = createRandom(11);
    for (let at = 0; at < data.length; at += 4) {
      const grain = 2 * much * (random.next() + random.next() + random.next() - 1.5);
      for (let part = 0; part < 3; part++) data[at + part]! += grain;
    }
  });
}
