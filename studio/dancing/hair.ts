import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { withOpenCv } from "../photos/openCv";
import { copyOf, type Dot, fall } from "../renderer/paint";
import { differ, luma, pixelsOf } from "../renderer/pixels";

/** The longer side at which hair is told from skin and clothes. */
const rough = 260;

/**
 * Covers the hair that hangs beside a face and below it. It looks more like what is on top of the head than
 * like the face or the chest, and is joined with that; `jaw` leads from ear to ear.
 */
export function hairOn(head: Canvas, figure: Canvas, jaw: readonly Dot[]): Canvas | undefined {
  const small = copyOf(head, rough);
  const { width, height } = small;
  const size = width / head.width;
  const [first, , chin, , last] = jaw.map(([x, y]): Dot => [x * size, y * size]);
  const ears = (first![1] + last![1]) / 2,
    half = (last![0] - first![0]) / 2,
    long = chin![1] - ears;
  const pen = createCanvas(width, height).getContext("2d");
  pen.drawImage(figure, 0, 0, width, height);
  const cover = pen.getImageData(0, 0, width, height).data;
  const { data } = pixelsOf(small);
  /** The usual colours of all dots in some rows that are so far from the middle, in halves of the face. */
  const coloursOf = (top: number, foot: number, near: number, far: number) => {
    const seen = data.filter((_, dot) => {
      const aside = Math.abs((dot % width) - chin![0]) / half;
      const isThere = dot > top * width && dot < foot * width && aside >= near && aside < far;
      return isThere && cover[dot * 4 + 3]! > 200;
    });
    seen.sort((one, other) => luma(one) - luma(other));
    return Array.from({ length: Math.min(24, seen.length) }, (_, part) => {
      return seen[Math.floor(((part + 0.5) / 24) * seen.length)]!;
    });
  };
  const nearest = (colours: readonly number[], seen: number) =>
    Math.min(...colours.map((colour) => differ(colour, seen)));
  const hair = coloursOf(0, ears - 0.85 * long, 0, 1.5);
  const others = [
    ...coloursOf(ears, ears + 0.6 * long, 0, 0.6),
    // Hair may hang there as well.
    ...coloursOf(chin![1] + 0.3 * long, height, 0, 0.5).filter((seen) => nearest(hair, seen) > 60),
  ];
  const isHair = data.map((seen, dot) => {
    const aside = Math.abs((dot % width) - chin![0]) / half;
    if (cover[dot * 4 + 3]! < 128 || (aside < 0.55 && dot > ears * width)) return 0;
    if (dot < (ears - 0.85 * long) * width) return 1;
    return nearest(hair, seen) < Math.min(60, nearest(others, seen)) ? 1 : 0;
  });
  const image = pen.createImageData(width, height);
  for (const dot of joined(even(isHair, width), width, ears - 0.85 * long))
    image.data[dot * 4 + 3] = 255;
  pen.putImageData(image, 0, 0);
  return enlarged(pen.canvas, head);
}

/** Without what is thinner than a lock, and without small holes. */
const even = (cover: Uint32Array, width: number): Uint8Array =>
  withOpenCv((cv, keep) => {
    const mask = keep(new cv.Mat(cover.length / width, width, cv.CV_8U));
    mask.data.set(cover);
    cv.medianBlur(mask, mask, 7);
    return mask.data.slice();
  });

/** All dots of hair that can be reached from the rows on top. */
function joined(isHair: Uint8Array, width: number, rows: number): number[] {
  const isSeen = isHair.map((one, dot) => (one && dot < rows * width ? 1 : 0));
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
