import type { Canvas } from "@napi-rs/canvas";
import { type Pixels, partsOf, pixelsOf } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { meansOf } from "./means";

/** The usual colour around each dot, part by part, and how much it varies. */
interface Colours {
  usual: Float32Array[];
  spread: Float32Array;
}

/** The colours around each dot of what counts. Close ones count most, but there always are some. */
function coloursOf({ data, width, height }: Pixels, counts: Float32Array, reach: number): Colours {
  const mean = (values: Float32Array) => {
    const far = meansOf(values, width, height, 5 * reach);
    return meansOf(values, width, height, reach).map(
      (value, dot) => value + 0.01 * far[dot]! + 1e-9,
    );
  };
  const all = mean(counts);
  const usual = [0, 8, 16].map((shift) => {
    const light = counts.map((count, dot) => count * ((data[dot]! >>> shift) & 255));
    return mean(light).map((sum, dot) => sum / all[dot]!);
  });
  const squares = counts.map(
    (count, dot) => count * partsOf(data[dot]!).reduce((sum, part) => sum + part ** 2, 0),
  );
  const spread = mean(squares).map((sum, dot) => {
    const even = usual.reduce((total, part) => total + part[dot]! ** 2, 0);
    return Math.max(0, sum / all[dot]! - even);
  });
  return { usual, spread };
}

/** What is covered so much is all there. */
const solid = 0.9;

/** Lets colours correct the edge of a cover, where it is too wide: between curls, around hairs and along sleeves. */
export function trimmed(picture: Canvas, seen: Float32Array): Float32Array {
  // Nobody is a little see-through.
  const cover = seen.map((share) => Math.min(1, share / solid));
  const pixels = pixelsOf(picture);
  const { data, width, height } = pixels;
  const reach = Math.max(3, Math.round(Math.max(width, height) / 55));
  const near = meansOf(cover, width, height, reach);
  const colours = (isSure: (share: number) => boolean) =>
    coloursOf(
      pixels,
      near.map((share) => (isSure(share) ? 1 : 0)),
      3 * reach,
    );
  const front = colours((share) => share > 0.97),
    back = colours((share) => share < 0.03);
  return cover.map((share, dot) => {
    if (share === 0 || near[dot]! > 0.99) return share;
    // How far a dot is on the way from the colour behind to that in front, and how far beside it.
    let [way, length, all] = [0, 0, 0];
    for (let part = 0; part < 3; part++) {
      const behind = back.usual[part]![dot]!;
      const step = front.usual[part]![dot]! - behind,
        own = ((data[dot]! >>> (8 * part)) & 255) - behind;
      way += own * step;
      length += step * step;
      all += own * own;
    }
    const seen = Math.min(1, Math.max(0, way / (length + 1)));
    const aside = Math.max(0, all - way ** 2 / (length + 1));
    const doubt = front.spread[dot]! + back.spread[dot]! + 4 * aside + 300;
    // Farther in, what looks like the ground is a pattern, or white teeth.
    const depth = 1 - smooth(0.9, 0.99, near[dot]!);
    return Math.min(share, share + (seen - share) * smooth(1, 6, length / doubt) * depth);
  });
}
