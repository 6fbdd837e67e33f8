import type { Canvas } from "@napi-rs/canvas";
import { range, smooth } from "../renderer/curves";
import { createRandom } from "../renderer/random";
import { distance } from "./joints";
import { meansOf } from "./means";
import { findAllFaces } from "./sight";

/** One value for each dot of a picture. */
type Layer = Float32Array;

/** How long a stroke is and how far a brush smooths, in parts of the way from the eyes to the mouth. */
const LONG = 0.13,
  WIDE = 0.025;
/** So much of that is left on a face, whose eyes are smaller than a brush. */
const FACE = 0.15;

/**
 * Paints a whole picture with one brush: someone from a photo, what was drawn for them to wear, and the place behind
 * them. Each stroke follows what ends there, so hair and cloth have soft edges of the same kind.
 */
export function inOil(canvas: Canvas): Canvas {
  const { width, height } = canvas;
  const faces = findAllFaces(canvas);
  const unit = faces[0] ? distance(faces[0].eyes, faces[0].mouth) : 0.12 * height;
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const layer = (valueAt: (dot: number) => number) =>
    new Float32Array(width * height).map((_, dot) => valueAt(dot));
  const soften = (values: Layer, reach: number) =>
    range(2).reduce((all) => meansOf(all, width, height, reach), values);
  const broad = layer((dot) => {
    const far = faces.map(({ eyes, mouth }) => {
      const [x, y] = [(eyes[0] + mouth[0]) / 2, (eyes[1] + mouth[1]) / 2];
      const high = (Math.floor(dot / width) - y) / 1.25;
      return Math.hypot((dot % width) - x, high) / distance(eyes, mouth);
    });
    return FACE + (1 - FACE) * smooth(0.8, 1.5, Math.min(9, ...far));
  });
  const colours = [0, 1, 2].map((part) => layer((dot) => data[4 * dot + part]!));
  const ways = waysOn(colours[1]!, width, (values) => soften(values, Math.round(WIDE * unit)));
  const strokes = drag(colours, ways, width, (dot) => LONG * unit * broad[dot]!);
  const { next } = createRandom(3);
  const [hairs] = drag([soften(layer(next), 1)], ways, width, () => 1.3 * LONG * unit) as [Layer];
  for (const [part, paint] of strokes.entries()) {
    const calm = soften(paint, Math.max(1, Math.round(WIDE * unit * 0.5)));
    for (const [dot, value] of paint.entries()) {
      // The hairs of the brush leave ridges, which have a light side.
      const ridge = hairs[dot]! - (hairs[dot + width + 1] ?? hairs[dot]!);
      const light = 1 + broad[dot]! * (0.6 * (hairs[dot]! - 0.5) + 1.6 * ridge);
      data[4 * dot + part] = light * (value + 0.8 * (value - calm[dot]!));
    }
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

/** At which angle the brush goes: along whatever ends there, and aslant where all is even. */
function waysOn(light: Layer, width: number, soften: (values: Layer) => Layer): Layer {
  const [level, slant] = [new Float32Array(light.length), new Float32Array(light.length)];
  for (let dot = width; dot < light.length - width; dot++) {
    const across = light[dot + 1]! - light[dot - 1]!,
      down = light[dot + width]! - light[dot - width]!;
    const size = (26 + across ** 2 + down ** 2) ** 0.4;
    const aslant = 1 + Math.sin((dot % width) / 190 + 1.3 * Math.sin(dot / width / 150));
    // Angles count twice, so that a way and its opposite are the same.
    level[dot] = (across ** 2 - down ** 2) / size + 0.6 * Math.cos(aslant);
    slant[dot] = (2 * across * down) / size + 0.6 * Math.sin(aslant);
  }
  const [one, other] = [soften(level), soften(slant)];
  return one.map((value, dot) => (Math.atan2(other[dot]!, value) + Math.PI) / 2);
}

/** Draws colours along the ways, so far to both sides. */
function drag(
  layers: readonly Layer[],
  ways: Layer,
  width: number,
  reachAt: (dot: number) => number,
): Layer[] {
  const height = ways.length / width;
  const [across, down] = [ways.map(Math.cos), ways.map(Math.sin)];
  const drawn = layers.map((layer) => layer.slice());
  for (let start = 0; start < ways.length; start++) {
    const reach = reachAt(start);
    let count = 1;
    for (const side of [-1, 1]) {
      let x = (start % width) + 0.5,
        y = Math.floor(start / width) + 0.5,
        right = side * across[start]!,
        low = side * down[start]!;
      for (let step = 0; step < reach; step++, count++) {
        x += right;
        y += low;
        if (x < 0 || y < 0 || x >= width || y >= height) break;
        const dot = Math.floor(y) * width + Math.floor(x);
        const turn = across[dot]! * right + down[dot]! * low < 0 ? -1 : 1;
        right = turn * across[dot]!;
        low = turn * down[dot]!;
        for (let at = 0; at < layers.length; at++) drawn[at]![start]! += layers[at]![dot]!;
      }
    }
    for (const layer of drawn) layer[start]! /= count;
  }
  return drawn;
}
