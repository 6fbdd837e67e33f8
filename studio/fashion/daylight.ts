import type { Canvas } from "@napi-rs/canvas";
import { middleOf, range } from "../renderer/curves";
import { copyOf, redraw } from "../renderer/paint";

/** So much the channels of a ground may differ that is white by daylight; wood and lawn differ more. */
const pale = 0.35;

/** How bright white ground is at the most that a garment lies on, and by how much a dim photo is lightened. */
const bright = 205,
  most = 1.25;

/** Lamps make cloth yellow and dim. What it lies on or hangs before tells by how much, where that is pale. */
export function byDaylight(thing: Canvas, photo: Canvas): Canvas {
  const gains = gainsOn(photo);
  if (!gains) return thing;
  return redraw(copyOf(thing), (data) => {
    for (let at = 0; at < data.length; at++) if (at % 4 < 3) data[at]! *= gains[at % 4]!;
  });
}

/** By how much red, green and blue are too weak. */
function gainsOn(photo: Canvas): number[] | undefined {
  const small = copyOf(photo, 64);
  const { width, height } = small;
  const { data } = small.getContext("2d").getImageData(0, 0, width, height);
  const edge = range(width * height).filter((dot) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    return Math.min(x, y, width - 1 - x, height - 1 - y) < 4;
  });
  const ground = [0, 1, 2].map((part) => middleOf(edge.map((dot) => data[4 * dot + part]!)));
  const mean = (ground[0]! + ground[1]! + ground[2]!) / 3;
  if (mean < 100 || Math.max(...ground) - Math.min(...ground) > pale * Math.max(...ground))
    return undefined;
  const lighter = Math.max(1, Math.min(most, bright / mean));
  // Half of it may be the ground's own colour.
  return ground.map((level) => lighter * Math.sqrt(mean / level));
}
