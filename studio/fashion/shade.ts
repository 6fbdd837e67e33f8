import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, canvasOf, without } from "../photos/mask";
import { meansOf } from "../photos/means";
import { tonesOf } from "../photos/tones";
import { middleOf, range, smooth } from "../renderer/curves";

/** So many places surely within a garment tell which tones it has; those of shade are next to none of them. */
const MANY = 400,
  FEW = 0.03;
/** So much alike tones are one. */
const ALIKE = 6;

/** Where cloth varies more than this, nobody knows each of its tones. */
const PATTERN = 12;

/** More than this part of a garment is no shade around it: it has the tone of its ground. */
const MOST = 0.15;

/** Beside a garment lies its shade on the ground, which is easily cut out with it. */
export function withoutShade(thing: Canvas, photo: Canvas): Canvas {
  const { width, height } = thing;
  const tones = tonesOf(photo, 5);
  const cover = alphaOf(thing.getContext("2d"));
  const near = meansOf(Float32Array.from(cover), width, height, Math.ceil(0.03 * width));
  const dots = range(cover.length);
  const inner = dots.filter((dot) => near[dot]! > 254),
    bare = dots.filter((dot) => near[dot]! < 1);
  if (inner.length < MANY || bare.length < MANY) return thing;
  const at = (dot: number, part: number) => tones[3 * dot + part]! - (part > 0 ? 128 : 0);
  const ground = [0, 1, 2].map((part) => middleOf(bare.map((dot) => at(dot, part))));
  const own = range(MANY).map((step) => inner[Math.floor((step * inner.length) / MANY)]!);
  const apart = (dot: number, other: number) => {
    const [light, red, blue] = [0, 1, 2].map((part) => at(dot, part) - at(other, part));
    return Math.hypot(0.15 * light!, 1.5 * red!, 1.5 * blue!);
  };
  const pattern = own.reduce((sum, dot, step) => sum + apart(dot, own.at(step - 1)!), 0) / MANY;
  if (pattern > PATTERN) return thing;
  const isShade = (dot: number) => {
    if (cover[dot]! < 20) return true;
    const light = at(dot, 0) / ground[0]!;
    const [red, blue] = [1, 2].map((part) => at(dot, part) - light * ground[part]!);
    if (light > 1.05 || Math.hypot(red!, blue!) > 9) return false;
    return own.filter((other) => apart(dot, other) < ALIKE).length < FEW * MANY;
  };
  const outside = dots.filter((dot) => cover[dot]! < 20);
  const shade = flood(thing, outside, isShade);
  const lost = dots.filter((dot) => shade[dot] && cover[dot]! > 128).length;
  if (lost > MOST * (cover.length - outside.length)) return thing;
  const soft = meansOf(Float32Array.from(shade), width, height, Math.ceil(0.006 * width));
  const gone = soft.map((value) => smooth(0.4, 0.75, value / 255));
  return without(thing, canvasOf(gone, thing));
}
