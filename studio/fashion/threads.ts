import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, masked, maskOf } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { largeParts } from "../photos/parts";

/** Without hooks and wires of hangers, labels and threads: whatever is thinner than cloth. */
export function withoutThreads(thing: Canvas): Canvas {
  const { width, height } = thing;
  const cover = alphaOf(thing.getContext("2d")).map((value) => (value > 128 ? 255 : 0));
  const side = Math.sqrt(cover.filter((value) => value > 0).length);
  const reach = Math.max(1, Math.round(0.017 * side));
  const thick = withOpenCv((cv, keep) => {
    const seen = keep(new cv.Mat(height, width, cv.CV_8U));
    seen.data.set(cover);
    const around = (by: number) => keep(cv.Mat.ones(2 * by + 1, 2 * by + 1, cv.CV_8U));
    cv.erode(seen, seen, around(reach));
    cv.dilate(seen, seen, around(reach + 2));
    return seen.data.slice();
  });
  // What hung on it lies apart now.
  return masked(thing, maskOf(largeParts(thick, width, 0.99, 0), width));
}
