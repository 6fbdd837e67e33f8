import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { alphaOf, frameOf, isAtEdge, masked, maskOf } from "../photos/mask";
import { findPet } from "../photos/pets";
import { findAllFaces } from "../photos/sight";
import type { Standing } from "../photos/standing";
import { thingOn } from "../photos/things";
import { blurred, cropped, type Dot, type Frame } from "../renderer/paint";

/** The part of a photo in which something stands, with so much of what is around it. */
export function frameAround(
  photo: Canvas,
  { outline }: Standing,
  beside: number,
  above = beside,
): Frame {
  const { left, right, top, foot } = frameOf(alphaOf(outline.getContext("2d")), outline.width, 128);
  const scale = photo.width / outline.width;
  const size = Math.max(right - left, foot - top);
  return {
    left: Math.round(Math.max(0, left - beside * size) * scale),
    right: Math.round(Math.min(outline.width, right + beside * size) * scale),
    top: Math.round(Math.max(0, top - above * size) * scale),
    foot: Math.round(Math.min(outline.height, foot + above * size) * scale),
  };
}

/** What a photo shows where something stands. */
export const seenIn = (photo: Canvas, one: Standing) =>
  thingOn(cropped(photo, frameAround(photo, one, 0.1)));

export const coverOf = (outline: Canvas) =>
  alphaOf(outline.getContext("2d")).map((value) => (value > 128 ? 1 : 0));

/** How much of the second one the first one covers. */
export function overlap(one: Standing, other: Standing): number {
  const [cover, own] = [coverOf(one.outline), coverOf(other.outline)];
  const size = own.reduce((sum, dot) => sum + dot, 0);
  return own.reduce((sum, dot, at) => sum + dot * cover[at]!, 0) / size;
}

/** Whether hardly anything lies between two people: then one may be a leg of somebody behind the other. */
export function touch(one: Standing, other: Standing): boolean {
  const shared = masked(blurred(one.outline, 4), other.outline);
  return alphaOf(shared.getContext("2d")).some((cover) => cover > 8);
}

export function isOn(photo: Canvas, { outline }: Standing, [x, y]: Dot): boolean {
  const scale = outline.width / photo.width;
  return outline.getContext("2d").getImageData(x * scale, y * scale, 1, 1).data[3]! > 0;
}

/** How many people and pets are a part of what stands there in one piece. */
export function facesIn(photo: Canvas, one: Standing): number {
  const pet = findPet(photo);
  const faces = [...findAllFaces(photo).map(({ mouth }) => mouth), ...(pet ? [pet.mouth] : [])];
  return faces.filter((mouth) => isOn(photo, one, mouth)).length;
}

/** Nobody leaves the coffee there without its cup: what is around on all sides goes as well. */
export function wholeOf({ outline }: Standing): Canvas {
  const cover = alphaOf(outline.getContext("2d"));
  const rim = [...cover.keys()].filter((dot) => isAtEdge(dot, outline));
  const whole = flood(outline, rim, (dot) => cover[dot]! < 128).map((open) => 255 - open);
  return maskOf(whole, outline.width);
}
