import { readFileSync } from "node:fs";
import { join } from "node:path";
import { onnxNetwork } from "../photos/onnxNetwork";

interface Learned {
  file: string;
  /** What it is given of each dot: red, green and blue, and some are told more in the place of alpha. */
  given?: 3 | 4;
  /** How many dots it makes of each, to both sides. */
  times: number;
  /** A picture is seen in squares of this size, each with so much around it. Both are sixteens. */
  side: number;
  rim: number;
}

/** Dots as a canvas gives them. */
interface Dots {
  width: number;
  height: number;
  data: Uint8ClampedArray;
}

/** What was found for each dot: red, green and blue, or whatever the network tells. */
interface Found {
  width: number;
  height: number;
  parts: Float32Array[];
}

/** A network of the studio's own, read when it is first needed. */
export function learned({ file, given = 3, times, side, rim }: Learned) {
  const see = onnxNetwork(() => readFileSync(join(__dirname, file)));

  return ({ width, height, data }: Dots, tell: (done: number) => void = () => {}): Found => {
    const found: Found = { width: width * times, height: height * times, parts: [] };
    for (let top = 0; top < height; top += side) {
      for (let left = 0; left < width; left += side) {
        const wide = Math.min(side, width - left),
          high = Math.min(side, height - top);
        const across = 16 * Math.ceil(wide / 16) + 2 * rim,
          down = 16 * Math.ceil(high / 16) + 2 * rim;
        const light = new Float32Array(given * across * down);
        for (let dot = 0; dot < across * down; dot++) {
          const x = mirrored(left - rim + (dot % across), width),
            y = mirrored(top - rim + Math.floor(dot / across), height);
          for (let part = 0; part < given; part++)
            light[part * across * down + dot] = data[(y * width + x) * 4 + part]! / 255;
        }
        const seen = see(light, across, down);
        const dots = across * down * times ** 2;
        for (let part = 0; part * dots < seen.length; part++) {
          found.parts[part] ??= new Float32Array(found.width * found.height);
          for (let row = 0; row < high * times; row++) {
            const from = part * dots + (row + rim * times) * across * times + rim * times;
            found.parts[part]!.set(
              seen.subarray(from, from + wide * times),
              (top * times + row) * found.width + left * times,
            );
          }
        }
      }
      tell(Math.min(1, (top + side) / height));
    }
    return found;
  };
}

/** Beyond its edges a picture goes on as in a mirror. */
function mirrored(place: number, size: number): number {
  const inside = place < 0 ? -place : place < size ? place : 2 * size - 2 - place;
  return Math.min(size - 1, Math.max(0, inside));
}
