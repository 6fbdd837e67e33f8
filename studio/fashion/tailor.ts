import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../photos/mask";
import { onnxNetwork } from "../photos/onnxNetwork";
import { blank, type Dot } from "../renderer/paint";

const see = onnxNetwork(() => readFileSync(join(__dirname, "tailor.onnx")));

/** In the order in which the network tells them. */
const kinds = ["top", "dress", "trousers", "skirt", "other"] as const;

type Pair = readonly [left: Dot, right: Dot];

/** Where the parts of a garment lie on its picture; only those that its kind has make sense. */
export interface Places {
  neck: Pair;
  shoulder: Pair;
  armpit: Pair;
  /** The middle of the ends of the sleeves. */
  sleeve: Pair;
  hem: Pair;
  waist: Pair;
  crotch: Dot;
  /** The inner ends of both legs. */
  inside: Pair;
}

/** What the outline of a thing says about it; what is surely so has 1. */
export interface Look {
  kinds: Record<(typeof kinds)[number], number>;
  sleeves: number;
  places: Places;
}

/** How surely it is a garment of one kind. Tops and dresses are worn alike. */
export const surenessOf = ({ kinds: { top, dress, trousers, skirt } }: Look) =>
  Math.max(top + dress, trousers, skirt);

/** The network sees an outline on a square of so many dots. */
const side = 96;

export function lookAt(thing: Canvas): Look {
  const { left, right, top, foot } = frameOf(alphaOf(thing.getContext("2d")), thing.width, 128);
  const size = 1.08 * Math.max(right - left, foot - top);
  const [x, y] = [(left + right - size) / 2, (top + foot - size) / 2];
  const pen = blank(side, side);
  pen.drawImage(thing, x, y, size, size, 0, 0, side, side);
  const outline = new Float32Array(alphaOf(pen)).map((cover) => cover / 255);
  const [first, second, third, fourth, fifth, sleeves, ...places] = see(outline, side, side);
  const dot = (at: number): Dot => [x + places[2 * at]! * size, y + places[2 * at + 1]! * size];
  const pair = (at: number): Pair => [dot(at), dot(at + 1)];
  return {
    kinds: { top: first!, dress: second!, trousers: third!, skirt: fourth!, other: fifth! },
    sleeves: sleeves!,
    places: {
      neck: pair(0),
      shoulder: pair(2),
      armpit: pair(4),
      sleeve: pair(6),
      hem: pair(8),
      waist: pair(10),
      crotch: dot(12),
      inside: pair(13),
    },
  };
}
