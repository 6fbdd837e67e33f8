import type { Canvas, Path2D } from "@napi-rs/canvas";
import { between } from "../../photos/joints";
import type { Marks } from "../../photos/marks";
import { alphaOf, maskOf } from "../../photos/mask";
import { type Colour, fromLight } from "../../renderer/colour";
import { smooth } from "../../renderer/curves";
import { blank, type Dot, flow, oval, type Pen, redraw } from "../../renderer/paint";
import { luma, partsOf, pixelsOf } from "../../renderer/pixels";
import { skinOn } from "../../retouching/faces";
import type { Scene } from "../scene";

/** Where skin is, in one piece: all of the face, and what else of the figure has its colour. */
export function skinOf({ width, height, head, cut }: Scene, canvas: Canvas): Uint8Array {
  const { at, unit, marks } = head;
  const share = skinOn(canvas, [{ eyes: at(0, -1), mouth: at(0, 0) }], true);
  const { data } = pixelsOf(canvas);
  const dotAt = ([x, y]: Dot) => data[Math.round(Math.max(0, y)) * width + Math.round(x)] ?? 0;
  const cheeks = [dotAt(at(-0.45, -0.35)), dotAt(at(0.45, -0.35))].sort(
    (a, b) => luma(b) - luma(a),
  );
  const cheek = luma(cheeks[0]!),
    tint = tintOf(cheeks[0]!);
  const crown = [-2.3, -2.6].flatMap((below) => [-0.3, 0, 0.3].map((aside) => at(aside, below)));
  const hair = Math.min(...crown.map((place) => luma(dotAt(place)))) / cheek;
  const [neck, chin] = at(0, 0.6),
    [, brow] = at(0, -0.85);
  const skinAt = (dot: number) => {
    const light = luma(data[dot]!) / cheek,
      y = dot / width;
    // Above the eyes hair has the colour of skin, but not its light.
    if (y < brow) return hair < 0.75 && light > (1 + hair) / 2 ? share(dot) : 0;
    const isNeck = y > chin && y < chin + 2 * unit && Math.abs((dot % width) - neck) < 0.8 * unit;
    // In the shade of the chin skin is browner.
    if (isNeck && light > 0.25 && Math.abs(tintOf(data[dot]!) - tint) < 0.25) return 1;
    if (light > 0.72) return share(dot);
    // Only beside dark hair arms are known in the shade.
    return hair < 0.45 && light > 0.35 ? share(dot) - 0.3 : 0;
  };
  const spots = data.map((_, dot) => 255 * smooth(0.3, 0.6, skinAt(dot)));
  const pen = blank(width, height);
  pen.filter = `blur(${0.05 * unit}px)`;
  pen.drawImage(maskOf(spots, width), 0, 0);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(cut(), 0, 0, width, height);
  pen.globalCompositeOperation = "source-over";
  if (marks) pen.fill(faceOf(marks));
  else oval(pen, ...at(0, -0.42), 0.98 * unit, 1.2 * unit, head.lean);
  return alphaOf(pen);
}

/** Where a colour is between red, 1, and yellow, 0; far from both if it is hardly one. */
function tintOf(dot: number): number {
  const [red, green, blue] = partsOf(dot);
  return red - blue > 0.12 * red ? (red - green) / (red - blue) : 9;
}

/** All of a face, up to where its hair begins. */
function faceOf({ heights: [hairline, , , chin], sides: [left, right], jaws }: Marks): Path2D {
  const top = between(chin!, hairline!, 1.08);
  const [x, y] = between(left, right);
  // The temples are nearly as far apart as the sides.
  const temple = ([across, down]: Dot): Dot => [
    x + 0.86 * (across - x) + 0.66 * (top[0] - x),
    y + 0.86 * (down - y) + 0.66 * (top[1] - y),
  ];
  return flow([top, temple(right), right, jaws[1], chin!, jaws[0], left, temple(left)], true);
}

/** Skin gets another colour, with more or less of it by its light. Hair and brows stay dark. */
export function paintSkin(
  pen: Pen,
  skin: Uint8Array,
  colour: Colour,
  shadeOf: (light: number) => number,
) {
  const parts = colour.map((part) => 255 * fromLight(part));
  const lights = Float32Array.from(pixelsOf(pen.canvas).data, (dot) => luma(dot) / 255);
  const seen = lights.filter((_, dot) => skin[dot]! > 200);
  // Dark skin has as many shades as light skin.
  const full = Math.min(0.6, seen.reduce((sum, light) => sum + light, 0) / seen.length);
  redraw(pen.canvas, (data) => {
    for (const [dot, cover] of skin.entries()) {
      const light = (0.6 * lights[dot]!) / full;
      const part = smooth(90, 190, cover) * smooth(0.16, 0.3, light);
      const shade = shadeOf(light);
      for (const [at, value] of parts.entries()) {
        const old = data[dot * 4 + at]!;
        data[dot * 4 + at] = old + (Math.min(255, value * shade) - old) * part;
      }
    }
  });
}
