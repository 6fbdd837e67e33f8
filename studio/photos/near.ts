import type { Canvas } from "@napi-rs/canvas";
import {
  blank,
  cropped,
  type Dot,
  type Frame,
  flow,
  type Pen,
  type Picture,
  redraw,
} from "../renderer/paint";
import { sharpen } from "../retouching/sharpen";
import { distance } from "./joints";
import { type Marks, marksOn } from "./marks";
import { alphaOf } from "./mask";
import type { Face } from "./sight";

/** The longer side of a picture of someone from near. */
const LARGE = 1400;

/** A face with fewer dots than this from its eyes to its mouth gets clear before it is shown. */
export const SHARP = 110;

/** Someone's head and what is around it, large. */
export interface Near {
  canvas: Canvas;
  face: Face;
  marks: Marks;
  /** What of the photo it shows, and how much larger. */
  frame: Frame;
  size: number;
}

/** A head from near, without the red that a flash leaves in eyes. */
export function nearOn(photo: Picture, { eyes, mouth }: Face, isClear: boolean): Near {
  const unit = distance(eyes, mouth);
  const frame = {
    left: Math.max(0, Math.round(eyes[0] - 4.2 * unit)),
    right: Math.min(photo.width, Math.round(eyes[0] + 4.2 * unit)),
    top: Math.max(0, Math.round(eyes[1] - 4 * unit)),
    foot: Math.min(photo.height, Math.round(eyes[1] + 7 * unit)),
  };
  const [wide, high] = [frame.right - frame.left, frame.foot - frame.top];
  const size = LARGE / Math.max(wide, high);
  const near = blank(wide * size, high * size);
  const seen = cropped(photo, frame);
  near.drawImage(isClear ? sharpen(seen) : seen, 0, 0, wide * size, high * size);
  const onNear = ([x, y]: Dot): Dot => [(x - frame.left) * size, (y - frame.top) * size];
  const face = { eyes: onNear(eyes), mouth: onNear(mouth) };
  const marks = marksOn(near.canvas, face);
  calmEyes(near, marks);
  return { canvas: near.canvas, face, marks, frame, size };
}

/** Takes away the red that a flash leaves in eyes. */
function calmEyes(pen: Pen, { eyes }: Marks) {
  const { width, height } = pen.canvas;
  const open = blank(width, height);
  for (const [upper, lower] of eyes) open.fill(flow([...upper, ...lower.toReversed()], true));
  redraw(pen.canvas, (data) => {
    for (const [dot, share] of alphaOf(open).entries()) {
      if (share === 0) continue;
      const [red, green, blue] = data.subarray(4 * dot);
      data[4 * dot] = Math.min(red!, 1.5 * Math.max(green!, blue!));
    }
  });
}
