import { readFileSync } from "node:fs";
import { join } from "node:path";
import { onnxNetwork } from "../photos/onnxNetwork";

interface Learned {
  file: string;
  /** What it is given of each dot: red, green and blue, and some are told more in the place of alpha. */
  given?: 3 | 4;
  /** How many dots it makes of each, to both sides. */
  times: number;
  /** A picture is seen in equal parts of at most this size, each with so much around it. Both are sixteens. */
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
    const [columns, rows] = [partsOf(width, side, rim), partsOf(height, side, rim)];
    for (const [row, down] of rows.entries()) {
      for (const across of columns) {
        const dots = across.long * down.long;
        const light = new Float32Array(given * dots);
        for (let dot = 0; dot < dots; dot++) {
          const x = mirrored(across.start + (dot % across.long), width),
            y = mirrored(down.start + Math.floor(dot / across.long), height);
          for (let part = 0; part < given; part++)
            light[part * dots + dot] = data[(y * width + x) * 4 + part]! / 255;
        }
        const seen = see(light, across.long, down.long);
        for (let part = 0; part * dots * times ** 2 < seen.length; part++) {
          found.parts[part] ??= new Float32Array(found.width * found.height);
          for (let line = down.from * times; line < down.to * times; line++) {
            const from =
              (part * down.long * times + line - down.start * times) * across.long * times +
              (across.from - across.start) * times;
            found.parts[part]!.set(
              seen.subarray(from, from + (across.to - across.from) * times),
              line * found.width + across.from * times,
            );
          }
        }
      }
      tell((row + 1) / rows.length);
    }
    return found;
  };
}

/** Where equal parts of a picture are, and what is seen with each: less beyond the edges, where nothing is. */
function partsOf(size: number, side: number, rim: number) {
  const many = Math.ceil(size / side);
  const edge = (part: number) => Math.round((part * size) / many);
  return Array.from({ length: many }, (_, part) => {
    const [from, to] = [edge(part), edge(part + 1)] as const;
    const start = from - (part === 0 ? 16 : rim),
      end = to + (part === many - 1 ? 16 : rim);
    return { from, to, start, long: 16 * Math.ceil((end - start) / 16) };
  });
}

/** Beyond its edges a picture goes on as in a mirror. */
function mirrored(place: number, size: number): number {
  const inside = place < 0 ? -place : place < size ? place : 2 * size - 2 - place;
  return Math.min(size - 1, Math.max(0, inside));
}
