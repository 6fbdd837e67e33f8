import type { Canvas } from "@napi-rs/canvas";
import { copyOf } from "../renderer/paint";
import { sharesOf } from "./mask";
import { meansOf } from "./means";

/** What surrounds a dot is compared in squares that reach so far. */
export const reach = 3;

/** A copy of a picture with gaps. */
export interface Level {
  width: number;
  height: number;
  /** Red, green and blue of each dot. */
  colours: Float32Array;
  isGap: Uint8Array;
  /** The dots around which a square touches a gap, and those around which one doesn't. */
  torn: Int32Array;
  whole: Int32Array;
  isWhole: Uint8Array;
}

export function levelOf(picture: Canvas, gaps: Canvas, size: number): Level {
  const small = copyOf(picture, size);
  const { width, height } = small;
  const { data } = small.getContext("2d").getImageData(0, 0, width, height);
  const missing = sharesOf(gaps, small);
  const colours = new Float32Array(width * height * 3);
  const isGap = new Uint8Array(width * height);
  for (let dot = 0; dot < isGap.length; dot++) {
    for (let part = 0; part < 3; part++) colours[dot * 3 + part] = data[dot * 4 + part]!;
    isGap[dot] = missing[dot]! > 0.03 ? 1 : 0;
  }
  const torn: number[] = [],
    whole: number[] = [];
  const isWhole = new Uint8Array(isGap.length);
  for (let y = reach; y < height - reach; y++) {
    for (let x = reach; x < width - reach; x++) {
      const dot = y * width + x;
      isWhole[dot] = touches(isGap, dot, width) ? 0 : 1;
      (isWhole[dot] ? whole : torn).push(dot);
    }
  }
  return {
    width,
    height,
    colours,
    isGap,
    torn: Int32Array.from(torn),
    whole: Int32Array.from(whole),
    isWhole,
  };
}

function touches(mask: Uint8Array, dot: number, width: number): boolean {
  for (let row = -reach; row <= reach; row++)
    for (let at = dot + row * width - reach, end = at + 2 * reach; at <= end; at++)
      if (mask[at]) return true;
  return false;
}

/** The mean of all values that are known, for each dot; the nearer ones count more. */
function spread(
  { width, height }: Level,
  isKnown: Float32Array,
  value: (dot: number) => number,
): Float32Array {
  const gather = (values: Float32Array) => {
    const sums = new Float32Array(values.length);
    for (let far = 3, share = 1; far < width + height; far *= 3, share /= 20)
      meansOf(meansOf(values, width, height, far), width, height, far).forEach((mean, dot) => {
        sums[dot]! += share * mean;
      });
    return sums;
  };
  const near = gather(isKnown);
  const found = gather(isKnown.map((known, dot) => (known ? value(dot) : 0)));
  return found.map((sum, dot) => sum / (near[dot]! + 1e-9));
}

/** Begins with the colours around the gaps. */
export function guess(level: Level) {
  const { colours, isGap } = level;
  const isKnown = new Float32Array(isGap.map((gap) => 1 - gap));
  for (let part = 0; part < 3; part++)
    spread(level, isKnown, (dot) => colours[dot * 3 + part]!).forEach((colour, dot) => {
      if (isGap[dot]) colours[dot * 3 + part] = colour;
    });
}
