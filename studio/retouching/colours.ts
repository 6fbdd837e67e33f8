import type { Canvas } from "@napi-rs/canvas";
import { css, tone } from "../renderer/colour";
import type { Tint } from "../words/meanings";

/** The hue by which words name it. It is a dark orange, and on light hair it would turn pink if it shone. */
const brown = 70;

/** Gives a part of a photo another colour; its light and shade stay. */
export function dye(photo: Canvas, part: Float32Array, tint: Tint) {
  const pen = photo.getContext("2d");
  const image = pen.getImageData(0, 0, photo.width, photo.height);
  const { data } = image;
  const lightOf = (dot: number) =>
    (0.3 * data[dot * 4]! + 0.59 * data[dot * 4 + 1]! + 0.11 * data[dot * 4 + 2]!) / 255;
  const lights: number[] = [];
  for (let dot = 0; dot < part.length; dot += 37) if (part[dot]! > 0.7) lights.push(lightOf(dot));
  const usual = lights.reduce((sum, light) => sum + light, 0) / Math.max(1, lights.length);
  const dyed = wanted(tint);
  const target = (0.3 * dyed[0]! + 0.59 * dyed[1]! + 0.11 * dyed[2]!) / 255;
  // Dark cloth takes a deep colour and light cloth a bright one. White, black and brown are what they are.
  const isBright = typeof tint === "number" && tint !== brown;
  const deep = isBright ? (Math.max(0.04, usual) / target) ** 0.4 : 1;
  const much = (deep * Math.max(0.12, target)) / Math.max(0.001, target);
  for (let dot = 0; dot < part.length; dot++) {
    const share = part[dot]!;
    if (share < 0.02) continue;
    // Folds stay as deep as they were, on darker and on lighter cloth; what shines there is white.
    const light = lightOf(dot);
    const dim = 0.08;
    const shade = Math.min(tint === brown ? 1.3 : 1, (light + dim) / (usual + dim));
    const gloss = tint === brown ? 0.2 : 0.8;
    const shine = light > usual ? gloss * ((light - usual) / (1 - usual)) : 0;
    for (let at = 0; at < 3; at++) {
      const value = Math.min(255, dyed[at]! * shade * much);
      data[dot * 4 + at]! += (value + (255 - value) * shine - data[dot * 4 + at]!) * share;
    }
  }
  pen.putImageData(image, 0, 0);
}

/** The colour that a word stands for, as bytes. */
function wanted(tint: Tint): number[] {
  const named = {
    white: tone(0.93, 0.01, 80),
    black: tone(0.26, 0.01, 260),
    grey: tone(0.6, 0.01, 260),
  };
  const colour =
    typeof tint === "string"
      ? named[tint]
      : tint === brown
        ? tone(0.42, 0.07, 52)
        : tone(0.58, 0.17, tint);
  return css(colour).match(/\d+/g)!.slice(0, 3).map(Number);
}
