import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { alphaOf } from "../photos/mask";
import { copyOf } from "../renderer/paint";

/**
 * A photo without a figure: what is beside it goes on behind it as in a mirror. Near the edge, which is all that is
 * seen when the figure moves a little, lights and patterns fit on as they are.
 */
export function withoutFigure(photo: Canvas, figure: Canvas): Canvas {
  const { width, height } = photo;
  const near = nearestOf(alphaOf(figure.getContext("2d")), width);
  const seen = copyOf(photo);
  const pen = seen.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const old = new Uint32Array(image.data.buffer.slice(0)),
    now = new Uint32Array(image.data.buffer);
  const within = (at: number, size: number) => Math.abs(size - 1 - Math.abs(size - 1 - at)) % size;
  for (const [dot, edge] of near.entries()) {
    if (edge === dot || edge < 0) continue;
    const x = within(2 * (edge % width) - (dot % width), width),
      y = within(2 * Math.floor(edge / width) - Math.floor(dot / width), height);
    const beyond = y * width + x;
    now[dot] = old[near[beyond] === beyond ? beyond : edge]!;
  }
  pen.putImageData(image, 0, 0);
  // Strands and corners cut what they mirror to pieces, which are put together as they are elsewhere.
  return fill(seen, figure, undefined, true);
}

/** For each dot the nearest one that isn't covered; less than 0 if there is none. */
function nearestOf(cover: Uint8Array, width: number): Int32Array {
  const near = Int32Array.from(cover, (value, dot) => (value > 8 ? -1 : dot));
  const farness = (dot: number, from: number) =>
    ((dot % width) - (from % width)) ** 2 +
    (Math.floor(dot / width) - Math.floor(from / width)) ** 2;
  const consider = (dot: number, beside: number) => {
    const found = near[beside] ?? -1;
    if (found >= 0 && (near[dot]! < 0 || farness(dot, found) < farness(dot, near[dot]!)))
      near[dot] = found;
  };
  // Down and up again, twice: then each dot has heard of all edges.
  for (const step of [1, -1, 1, -1]) {
    const first = step > 0 ? 0 : near.length - 1;
    for (let dot = first; dot >= 0 && dot < near.length; dot += step) {
      if (near[dot] === dot) continue;
      for (const back of [1, width - 1, width, width + 1]) consider(dot, dot - step * back);
    }
  }
  return near;
}
