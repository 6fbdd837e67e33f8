import type { Canvas } from "@napi-rs/canvas";
import { frontOf } from "../photos/layers";
import { dyed as clothOf } from "../picture/schemes";
import { type Colour, css, tone } from "../renderer/colour";
import { middleOf, smooth } from "../renderer/curves";
import type { Tint } from "../words/meanings";

/** The hue by which words name it. It is a dark orange, and on light hair it would turn pink if it shone. */
const brown = 70;

const lumaOf = (colours: ArrayLike<number>, at = 0) =>
  0.3 * colours[at]! + 0.59 * colours[at + 1]! + 0.11 * colours[at + 2]!;

/** Yellow, pink and beige are light colours: darker ones are olive, red and mud. */
export const isLight = (tint: Tint) => typeof tint === "number" && lumaOf(wanted(tint)) > 140;

export type Shade = "pale" | "deep";

/** Gives a part of a photo another colour; its light and shade stay. */
export function dye(photo: Canvas, part: Float32Array, tint: Tint, tone?: Shade) {
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, photo.width, photo.height);
  const { data } = image;
  // At its edges something else shines through, which stays.
  const own = frontOf(photo, part);
  const lightOf = (dot: number) => lumaOf(own, 3 * dot) / 255;
  const lights: number[] = [];
  for (let dot = 0; dot < part.length; dot += 37) if (part[dot]! > 0.7) lights.push(lightOf(dot));
  const usual = lights.reduce((sum, light) => sum + light, 0) / Math.max(1, lights.length);
  const dyed = wanted(tint, tone);
  const target = lumaOf(dyed) / 255;
  // Dark cloth takes a deep colour and light cloth a bright one. White, black and brown are what they are.
  const isBright = typeof tint === "number" && tint !== brown;
  const pull = isLight(tint) ? 0.08 : 0.4;
  const deep = isBright ? Math.min(1.1, (Math.max(0.04, usual) / target) ** pull) : 1;
  const much = (deep * Math.max(0.12, target)) / Math.max(0.001, target);
  // What is light all over has no gloss, and on what was nearly black the grain is as strong as the folds.
  const pale = smooth(0.45, 0.75, usual);
  const gloss = (tint === brown ? 0.2 : 0.8) * (1 - pale);
  const most = tint === brown ? 1.3 : 1 + 0.3 * pale;
  const depth = Math.min(1, (Math.max(0.04, usual) / target) ** 0.35);
  for (let dot = 0; dot < part.length; dot++) {
    const share = part[dot]!;
    if (share < 0.02) continue;
    // Folds stay as deep as they were, on darker and on lighter cloth; what shines there is white.
    const light = lightOf(dot);
    const dim = 0.08;
    const fold = ((light + dim) / (usual + dim)) ** depth;
    const shade = Math.min(most, fold);
    const shine = light > usual ? gloss * ((light - usual) / (1 - usual)) : 0;
    for (let at = 0; at < 3; at++) {
      const value = Math.min(255, dyed[at]! * shade * much);
      data[dot * 4 + at]! += (value + (255 - value) * shine - own[3 * dot + at]!) * share;
    }
  }
  pen.putImageData(image, 0, 0);
}

/** Whether nearly all of a part has one colour. Of a cup with coffee nobody knows what is to be dyed. */
export function isPlain(photo: Canvas, part: Float32Array): boolean {
  const { data } = photo.getContext("2d").getImageData(0, 0, photo.width, photo.height);
  const tones: [hue: number, strength: number][] = [];
  for (let dot = 0; dot < part.length; dot += 11) {
    if (part[dot]! < 0.8) continue;
    const [red, green, blue] = [data[dot * 4]!, data[dot * 4 + 1]!, data[dot * 4 + 2]!];
    const most = Math.max(red, green, blue, 1);
    const hue = Math.atan2(Math.sqrt(3) * (green - blue), 2 * red - green - blue);
    tones.push([hue, (most - Math.min(red, green, blue)) / most]);
  }
  const [hue, strength] = [0, 1].map((at) => middleOf(tones.map((tone) => tone[at]!))) as [
    number,
    number,
  ];
  const alike = tones.filter(
    ([other, strong]) =>
      Math.abs(strong - strength) < 0.3 &&
      // White and grey things have no hue.
      (strength < 0.15 || Math.cos(other - hue) > 0.94),
  );
  return alike.length > 0.77 * tones.length;
}

/** How light and how strong the colours are that words call so. */
const strengths: Record<Shade, readonly [light: number, strength: number]> = {
  pale: [0.82, 0.09],
  deep: [0.32, 0.1],
};

const named = {
  white: tone(0.93, 0.01, 80),
  black: tone(0.26, 0.01, 260),
  grey: tone(0.6, 0.01, 260),
};

function colourOf(tint: Tint, shade?: Shade): Colour {
  if (typeof tint === "string") return named[tint];
  return shade && tint !== brown ? tone(...strengths[shade], tint) : clothOf(tint);
}

/** The colour that a word stands for, as bytes. */
const wanted = (tint: Tint, shade?: Shade) =>
  css(colourOf(tint, shade)).match(/\d+/g)!.slice(0, 3).map(Number);
