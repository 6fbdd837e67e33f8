import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { redraw } from "../renderer/paint";
import { frontOf } from "./layers";
import { meansOf } from "./means";

/** A part of this value of an edge counts as nothing, and above the other as all. */
const least = 0.16,
  most = 0.92;
/** How much colours may differ that count as one; it keeps even ground even. */
const calm = 1e-5;

/** Cuts a picture along a rough outline, whose edge follows the colours, so that hair stays. */
export const cutAlong = (picture: Canvas, outline: Float32Array) =>
  lift(picture, edged(picture, outline));

/** An outline whose edge follows the colours. */
export function edged(picture: Canvas, outline: Float32Array): Float32Array {
  const { width, height } = picture;
  const mean = (values: Float32Array) => meansOf(values, width, height, reachOn(picture));
  const cover = follow(coloursOf(picture), outline, mean);
  return cover.map((value) => Math.min(1, Math.max(0, (value - least) / (most - least))));
}

const reachOn = ({ width, height }: Canvas) =>
  Math.max(2, Math.round(Math.max(width, height) / 110));

type Colours = readonly [red: Float32Array, green: Float32Array, blue: Float32Array];

function coloursOf(picture: Canvas): Colours {
  const { width, height } = picture;
  const { data } = picture.getContext("2d").getImageData(0, 0, width, height);
  const colour = (part: number) =>
    new Float32Array(width * height).map((_, dot) => data[dot * 4 + part]! / 255);
  return [colour(0), colour(1), colour(2)];
}

/** Takes what is covered out of a picture, each dot from 0 to 1; nothing of the old ground shines through it. */
export function lift(picture: Canvas, cover: Float32Array): Canvas {
  const front = frontOf(picture, cover);
  return redraw(createCanvas(picture.width, picture.height), (data) => {
    for (const [dot, share] of cover.entries()) {
      for (let part = 0; part < 3; part++) data[4 * dot + part] = front[3 * dot + part]!;
      data[4 * dot + 3] = 255 * share;
    }
  });
}

const product = (one: Float32Array, other: Float32Array) =>
  one.map((value, dot) => value * other[dot]!);

/** Finds for the surroundings of each dot which mixture of the colours comes nearest to the outline. */
function follow(
  [red, green, blue]: Colours,
  outline: Float32Array,
  mean: (values: Float32Array) => Float32Array,
): Float32Array {
  const means = [red, green, blue, outline].map((values) => mean(values)) as Four;
  const [r, g, b, o] = means;
  const pairs = [
    [red, red],
    [red, green],
    [red, blue],
    [green, green],
    [green, blue],
    [blue, blue],
    [red, outline],
    [green, outline],
    [blue, outline],
  ].map(([one, other]) => mean(product(one!, other!))) as Nine;
  const [rr, rg, rb, gg, gb, bb, ro, go, bo] = pairs;
  // Their room is used again for the mixture.
  for (let dot = 0; dot < outline.length; dot++) {
    const x = r[dot]!,
      y = g[dot]!,
      z = b[dot]!,
      all = o[dot]!;
    const xx = rr[dot]! - x * x + calm,
      xy = rg[dot]! - x * y,
      xz = rb[dot]! - x * z,
      yy = gg[dot]! - y * y + calm,
      yz = gb[dot]! - y * z,
      zz = bb[dot]! - z * z + calm;
    const u = ro[dot]! - x * all,
      v = go[dot]! - y * all,
      w = bo[dot]! - z * all;
    const a = yy * zz - yz * yz,
      c = xz * yz - xy * zz,
      d = xy * yz - xz * yy,
      e = xx * zz - xz * xz,
      f = xy * xz - xx * yz,
      h = xx * yy - xy * xy;
    const size = xx * a + xy * c + xz * d;
    r[dot] = (a * u + c * v + d * w) / size;
    g[dot] = (c * u + e * v + f * w) / size;
    b[dot] = (d * u + f * v + h * w) / size;
    o[dot] = all - r[dot]! * x - g[dot]! * y - b[dot]! * z;
  }
  const [ofRed, ofGreen, ofBlue, rest] = means.map((values) => mean(values)) as Four;
  return rest.map(
    (value, dot) =>
      value + ofRed[dot]! * red[dot]! + ofGreen[dot]! * green[dot]! + ofBlue[dot]! * blue[dot]!,
  );
}

type Four = [Float32Array, Float32Array, Float32Array, Float32Array];
type Nine = [...Four, ...Four, Float32Array];
