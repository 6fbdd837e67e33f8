import type { Canvas } from "@napi-rs/canvas";
import { withOpenCv } from "./openCv";

/** What is known of a dot before all colours are compared, in the numbers of OpenCV. */
export const outside = 0,
  inside = 1,
  ratherOutside = 2,
  ratherInside = 3;

/** Tells by their colours which dots of a picture belong together: 255 inside, 0 outside. */
export function sortDots(picture: Canvas, known: Uint8Array): Uint8Array {
  const { width, height } = picture;
  // Colours that nobody has seen can't be told apart.
  const isSeen = (...parts: number[]) => known.some((part) => parts.includes(part));
  if (!isSeen(inside, ratherInside) || !isSeen(outside, ratherOutside))
    return known.map((part) => (part % 2) * 255);
  return withOpenCv((cv, keep) => {
    const mat = () => keep(new cv.Mat());
    const colours = keep(
      cv.matFromImageData(picture.getContext("2d").getImageData(0, 0, width, height)),
    );
    cv.cvtColor(colours, colours, cv.COLOR_RGBA2RGB);
    const parts = keep(new cv.Mat(height, width, cv.CV_8U));
    parts.data.set(known);
    // The price and the picture see the same.
    cv.setRNGSeed(1);
    const whole = new cv.Rect(0, 0, 1, 1);
    cv.grabCut(colours, parts, whole, mat(), mat(), 3, cv.GC_INIT_WITH_MASK);
    parts.data.set(parts.data.map((part) => (part % 2) * 255));
    cv.medianBlur(parts, parts, 5);
    return parts.data.slice();
  });
}
