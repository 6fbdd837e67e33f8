import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, masked, maskOf } from "../photos/mask";
import { withOpenCv } from "../photos/openCv";
import { largeParts, partsOf } from "../photos/parts";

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
  const cloth = largeParts(thick, width, 0.99, 0);
  // Tips of collars, sleeves and hems are thin too, but far smaller than any hook.
  const { names, sizes } = partsOf(
    cover.map((value, dot) => (value && !thick[dot] ? 255 : 0)),
    width,
  );
  const isTip = sizes.map((size, name) => name > 0 && size < 2 * reach ** 2);
  const whole = cloth.map((value, dot) => (isTip[names[dot]!] ? 255 : value));
  return masked(thing, maskOf(largeParts(whole, width, 0.99, 0), width));
}
