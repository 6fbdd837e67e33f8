import type { Canvas } from "@napi-rs/canvas";
import { copyOf } from "../renderer/paint";
import { canvasOf, sharesOf } from "./mask";

/** The colours in front and behind: red, green and blue for each dot, 0 to 255. */
interface Layers {
  width: number;
  height: number;
  front: Float32Array;
  back: Float32Array;
}

/** Colours go over into each other as much as this, and more where the cover changes. */
const bond = 1e-5;
/** Up to this size of a copy colours find their way to where nothing is known. */
const fine = 64;

/** The colours of what covers a picture, each dot from 0 to 1, without the ground that shines through it. */
export function frontOf(picture: Canvas, cover: Float32Array): Float32Array {
  const { width, height } = picture;
  const mask = canvasOf(cover, picture);
  const none = new Float32Array(3);
  let layers: Layers = { width: 1, height: 1, front: none, back: none };
  // What is found on a small copy is where the next one starts.
  for (let size = 2; layers.width < width || layers.height < height; size *= 2) {
    const small = copyOf(picture, size);
    layers = enlarged(layers, small);
    const shares = small.width < width ? sharesOf(mask, small) : cover;
    for (let time = size <= fine ? 10 : 2; time > 0; time--) divide(layers, small, shares);
  }
  return layers.front;
}

function enlarged({ width: wide, height: high, front, back }: Layers, { width, height }: Canvas) {
  const grown = (values: Float32Array) => {
    const all = new Float32Array(3 * width * height);
    for (let y = 0, to = 0; y < height; y++) {
      const row = Math.floor((y * high) / height) * wide;
      for (let x = 0; x < width; x++, to += 3) {
        const from = 3 * (row + Math.floor((x * wide) / width));
        all[to] = values[from]!;
        all[to + 1] = values[from + 1]!;
        all[to + 2] = values[from + 2]!;
      }
    }
    return all;
  };
  return { width, height, front: grown(front), back: grown(back) };
}

/** Looks for two colours at each dot that mix to what is seen there, and are like those beside it. */
function divide({ width, height, front, back }: Layers, picture: Canvas, cover: Float32Array) {
  const { data } = picture.getContext("2d").getImageData(0, 0, width, height);
  // On larger copies only edges are left to be looked at.
  const isFine = Math.max(width, height) > fine;
  const fair = (value: number) => Math.min(255, Math.max(0, value));
  for (let y = 0, dot = 0; y < height; y++)
    for (let x = 0; x < width; x++, dot++) {
      const share = cover[dot]!,
        rest = 1 - share;
      const left = x > 0 ? dot - 1 : dot,
        right = x < width - 1 ? dot + 1 : dot,
        above = y > 0 ? dot - width : dot,
        below = y < height - 1 ? dot + width : dot;
      const a = bond + Math.abs(share - cover[left]!),
        b = bond + Math.abs(share - cover[right]!),
        c = bond + Math.abs(share - cover[above]!),
        d = bond + Math.abs(share - cover[below]!);
      const all = a + b + c + d;
      if (isFine && all < 5 * bond && (share === 0 || share === 1)) {
        const layer = share === 1 ? front : back;
        for (let part = 0; part < 3; part++) layer[3 * dot + part] = data[4 * dot + part]!;
        continue;
      }
      const own = share * share + all,
        other = rest * rest + all,
        both = share * rest;
      const size = own * other - both * both;
      for (let part = 0; part < 3; part++) {
        const at = (from: number) => 3 * from + part;
        const seen = data[4 * dot + part]!;
        const around = (layer: Float32Array) =>
          a * layer[at(left)]! +
          b * layer[at(right)]! +
          c * layer[at(above)]! +
          d * layer[at(below)]!;
        const inFront = share * seen + around(front),
          behind = rest * seen + around(back);
        front[at(dot)] = fair((other * inFront - both * behind) / size);
        back[at(dot)] = fair((own * behind - both * inFront) / size);
      }
    }
}
