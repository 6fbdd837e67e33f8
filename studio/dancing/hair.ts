import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { copyOf, type Dot, fall } from "../renderer/paint";
import { differ, luma, pixelsOf } from "../renderer/pixels";

/** The longer side at which hair is told from skin and clothes. */
const rough = 260;

/** A part of a head: between two rows, and so far aside at most, in halves of the face. */
type Part = readonly [top: number, foot: number, aside: number];

/**
 * Covers the hair that hangs beside a face and below it. It looks more like what is on top of the head than
 * like the face or the chest, and is joined with that; `jaw` leads from ear to ear.
 */
export function hairOn(head: Canvas, figure: Canvas, jaw: readonly Dot[]): Canvas {
  const small = copyOf(head, rough);
  const { width, height, data } = pixelsOf(small);
  const size = width / head.width;
  const [first, , chin, , last] = jaw.map(([x, y]): Dot => [x * size, y * size]);
  const ears = (first![1] + last![1]) / 2,
    long = chin![1] - ears,
    top = ears - 0.85 * long;
  const pen = createCanvas(width, height).getContext("2d");
  pen.drawImage(figure, 0, 0, width, height);
  const cover = pen.getImageData(0, 0, width, height).data;
  const asideOf = (dot: number) =>
    Math.abs((dot % width) - chin![0]) / ((last![0] - first![0]) / 2);
  const isIn = (dot: number, [from, to, aside]: Part) =>
    cover[dot * 4 + 3]! > 127 && dot > from * width && dot < to * width && asideOf(dot) < aside;
  const coloursOf = (part: Part) => usual(data.filter((_, dot) => isIn(dot, part)));

  const hair = coloursOf([0, top, 1.5]);
  // Hair may hang over the chest as well.
  const chest = coloursOf([chin![1] + 0.3 * long, height, 0.5]).filter(
    (seen) => far(seen, hair) > 60,
  );
  const others = [...coloursOf([ears, ears + 0.6 * long, 0.6]), ...chest];
  const isHair = data.map((seen, dot) => {
    if (!isIn(dot, [0, height, 9]) || isIn(dot, [ears, height, 0.55])) return 0;
    return dot < top * width || far(seen, hair) < Math.min(60, far(seen, others)) ? 1 : 0;
  });
  const image = pen.createImageData(width, height);
  for (const dot of joined(even(isHair, width), width, top)) image.data[dot * 4 + 3] = 255;
  pen.putImageData(image, 0, 0);
  return enlarged(pen.canvas, head);
}

/** Some colours that stand for all, from the darkest to the lightest. */
function usual(seen: Uint32Array): number[] {
  const count = Math.min(24, seen.length);
  seen.sort((one, other) => luma(one) - luma(other));
  return Array.from(
    { length: count },
    (_, at) => seen[Math.floor(((at + 0.5) / count) * seen.length)]!,
  );
}

/** How far a colour is from the nearest of others. */
const far = (seen: number, colours: readonly number[]) =>
  Math.min(...colours.map((colour) => differ(colour, seen)));

/** Without what is thinner than a lock, and without small holes. */
const even = (cover: Uint32Array, width: number): Uint8Array =>
  withOpenCv((cv, keep) => {
    const mask = keep(new cv.Mat(cover.length / width, width, cv.CV_8U));
    mask.data.set(cover);
    cv.medianBlur(mask, mask, 7);
    return mask.data.slice();
  });

/** All dots of hair that can be reached from the rows on top. */
function joined(isHair: Uint8Array, width: number, top: number): number[] {
  const isSeen = isHair.map((one, dot) => (one && dot < top * width ? 1 : 0));
  const found = Array.from(isSeen.keys()).filter((dot) => isSeen[dot]);
  // Grows while it is read.
  for (const dot of found)
    for (const next of [dot - width, dot + width, dot - 1, dot + 1]) {
      if (!isHair[next] || isSeen[next]) continue;
      isSeen[next] = 1;
      found.push(next);
    }
  return found;
}

function enlarged(mask: Canvas, { width, height }: Canvas): Canvas {
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.filter = "blur(3px)";
  pen.imageSmoothingQuality = "high";
  // Twice, so that it reaches its edges.
  for (let layer = 0; layer < 2; layer++) pen.drawImage(mask, 0, 0, width, height);
  pen.filter = "none";
  // Long hair goes on below.
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = fall(pen, 0.9 * height, height, "#000", "#0000");
  pen.fillRect(0, 0, width, height);
  return canvas;
}
