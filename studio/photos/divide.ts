import type { Canvas } from "@napi-rs/canvas";
import { blank, copyOf, type Dot } from "../renderer/paint";
import { canvasOf, sharesOf } from "./mask";
import { edged } from "./matte";
import { withOpenCv } from "./openCv";

/** Surely belongs to one part: lines on a photo, and half of their width. */
export interface Seed {
  lines: readonly (readonly Dot[])[];
  wide: number;
  /** Where it can't be, though a line crosses it. */
  isOther?(x: number, y: number): boolean;
}

/** The longer side at which edges are looked for. */
const rough = 700;

/**
 * Divides what a cover shows of a photo among several parts: from its seed each goes on up to an edge. People are
 * told apart so, and on each of them the hair, the face and the clothes.
 */
export function divide(photo: Canvas, whole: Float32Array, seeds: readonly Seed[]): Float32Array[] {
  const small = copyOf(photo, rough);
  const { width, height } = small;
  const inside = sharesOf(canvasOf(whole, photo), small);
  const marks = new Int32Array(inside.map((share) => (share < 0.2 ? 1 : 0)));
  for (const [at, { lines, wide, isOther }] of seeds.entries()) {
    const pen = blank(width, height);
    pen.scale(width / photo.width, height / photo.height);
    pen.lineCap = pen.lineJoin = "round";
    pen.lineWidth = Math.max((3 * photo.width) / width, 2 * wide);
    for (const line of lines) {
      pen.beginPath();
      pen.moveTo(line[0]![0] + 0.1, line[0]![1]);
      for (const [x, y] of line) pen.lineTo(x, y);
      pen.stroke();
    }
    const { data } = pen.getImageData(0, 0, width, height);
    const size = photo.width / width;
    for (const [dot, mark] of marks.entries()) {
      if (mark || data[dot * 4 + 3]! < 128 || inside[dot]! < 0.5) continue;
      if (!isOther?.((dot % width) * size, Math.floor(dot / width) * size)) marks[dot] = at + 2;
    }
  }
  const owners = withOpenCv((cv, keep) => {
    const image = small.getContext("2d").getImageData(0, 0, width, height);
    const [colours, parts] = [
      keep(cv.matFromImageData(image)),
      keep(new cv.Mat(height, width, cv.CV_32S)),
    ];
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    cv.medianBlur(colours, colours, 5);
    parts.data32S.set(marks);
    cv.watershed(colours, parts);
    return parts.data32S.slice();
  });
  goOn(owners, inside, width);
  return seeds.map((_, at) => {
    const own = edged(small, new Float32Array(owners.map((owner) => (owner === at + 2 ? 1 : 0))));
    return sharesOf(canvasOf(own, small), photo).map((share, dot) => share * whole[dot]!);
  });
}

/** What no part has reached belongs to the nearest one; at the rim also what is hardly covered. */
function goOn(owners: Int32Array, inside: Float32Array, width: number) {
  const reached = [...owners.keys()].filter((dot) => owners[dot]! > 1);
  const rim = new Uint8Array(owners.length);
  for (const dot of reached)
    for (const next of [dot - 1, dot + 1, dot - width, dot + width]) {
      if (next < 0 || next >= owners.length || owners[next]! > 1) continue;
      rim[next] = inside[next]! > 0.2 ? 0 : rim[dot]! + 1;
      if (rim[next]! > 3) continue;
      owners[next] = owners[dot]!;
      reached.push(next);
    }
}
