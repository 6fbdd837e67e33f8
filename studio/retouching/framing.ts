/*
 * Mirrors a photo in place, or prepares crops of it. The croppers return functions: what is to be
 * framed is looked up only when these run, so they see the photo as it is by then. They hand back
 * the cropped picture, with frames kept within the photo.
 */
import type { Canvas } from "@napi-rs/canvas";
import { sharesOf } from "../photos/mask";
import { outlineOn } from "../photos/subject";
import { copyOf, cropped } from "../renderer/paint";
import type { Order } from "./orders";
import { type Cover, frameFor } from "./regions";

export function flip(photo: Canvas) {
  const copy = copyOf(photo);
  const pen = photo.getContext("2d");
  pen.save();
  pen.scale(-1, 1);
  // Whatever was on the photo is replaced, even where the copy is clear; otherwise the old picture
  // would show through there.
  pen.globalCompositeOperation = "copy";
  pen.drawImage(copy, -photo.width, 0);
  pen.restore();
}

/** What lies around something, with so much room. */
export function cropTo(photo: Canvas, find: () => Cover, room: number): () => Canvas {
  return () => {
    const { left, right, top, foot } = frameFor(find(), photo);
    const more = room * Math.max(right - left, foot - top);
    return cropped(photo, {
      left: Math.max(0, left - more),
      right: Math.min(photo.width, right + more),
      top: Math.max(0, top - more),
      foot: Math.min(photo.height, foot + more),
    });
  };
}

/** As much of a photo as such a shape can hold, around whoever is on it. */
export const shaped =
  (photo: Canvas, { shape = 1 }: Pick<Order, "shape">) =>
  () => {
    const { width, height } = photo;
    // The largest frame of that shape: of 1200 × 800, shape 1 keeps 800 × 800 and shape 2 keeps
    // 1200 × 600.
    const [wide, high] = width / height > shape ? [height * shape, height] : [width, width / shape];
    const outline = outlineOn(photo);
    // The outline may be smaller than the photo; this factor brings its frame back to photo
    // pixels.
    const size = outline ? width / outline.width : 1;
    const frame = outline
      ? frameFor(sharesOf(outline, outline), outline)
      : { left: 0, right: width, top: 0, foot: height };
    // Heads come before feet.
    const x = (size * (frame.left + frame.right)) / 2,
      y = size * (frame.top + 0.4 * (frame.foot - frame.top));
    // Slides the frame back inside: 800 of 1200 pixels around x = 1100 would start at 700, but
    // start at 400.
    const left = Math.round(Math.min(width - wide, Math.max(0, x - wide / 2))),
      top = Math.round(Math.min(height - high, Math.max(0, y - high / 2)));
    return cropped(photo, {
      left,
      top,
      right: Math.round(left + wide),
      foot: Math.round(top + high),
    });
  };
