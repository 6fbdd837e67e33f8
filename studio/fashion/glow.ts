import type { Canvas } from "@napi-rs/canvas";
import { alphaOf } from "../photos/mask";
import { type Colour, fromLight } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { copyOf } from "../renderer/paint";

/** Bright cloth lends its colour to the arms beside it. Without it they have their own again, where a mask covers them. */
export function withoutGlow(photo: Canvas, arms: Canvas, skin: Colour, cloth: Colour): Canvas {
  const canvas = copyOf(photo);
  const pen = canvas.getContext("2d");
  const image = pen.getImageData(0, 0, canvas.width, canvas.height);
  const own = tintOf(skin.map(fromLight)),
    lent = tintOf(cloth.map(fromLight)).map((part, at) => part - own[at]!);
  const strong = lent.reduce((sum, part) => sum + part * part, 0);
  // Cloth as grey as skin lends nothing.
  if (strong < 0.1) return canvas;
  for (const [dot, cover] of alphaOf(arms.getContext("2d")).entries()) {
    if (cover === 0) continue;
    const seen = image.data.subarray(4 * dot, 4 * dot + 3);
    const tint = tintOf(seen);
    const share = lent.reduce((sum, part, at) => sum + part * (tint[at]! - own[at]!), 0) / strong;
    const light = (seen[0]! + seen[1]! + seen[2]!) / 3;
    // Shine on skin is grey, and no colour of cloth.
    const glow = smooth(0, 0.3, strengthOf(tint) - strengthOf(own));
    const part = Math.max(0, Math.min(1, share)) * glow * (cover / 255);
    for (const at of [0, 1, 2]) seen[at]! -= part * lent[at]! * light;
  }
  pen.putImageData(image, 0, 0);
  return canvas;
}

const strengthOf = (tint: readonly number[]) => Math.max(...tint) - Math.min(...tint);

/** How much red, green and blue differ, whatever the light. */
const tintOf = (colour: ArrayLike<number>) => {
  const light = (colour[0]! + colour[1]! + colour[2]!) / 3 || 1;
  return [0, 1, 2].map((part) => colour[part]! / light);
};
