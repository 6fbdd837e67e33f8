import type { Canvas, Path2D } from "@napi-rs/canvas";
import { between } from "../../photos/joints";
import type { Marks } from "../../photos/marks";
import { alphaOf, maskOf } from "../../photos/mask";
import { type Colour, fromLight, scale } from "../../renderer/colour";
import { blank, type Dot, flow, meanOf, oval, type Pen } from "../../renderer/paint";
import { smooth } from "../../renderer/sculpt";
import { skinOn } from "../../retouching/faces";
import type { Scene } from "../scene";

/** The skin of the brighter cheek, in full light. */
export function brightSkin({ photo, head: { at, unit } }: Scene): Colour {
  const [left, right] = [-0.45, 0.45].map((aside) => {
    const [x, y] = at(aside, -0.35);
    return meanOf(photo, x - 0.1 * unit, y - 0.1 * unit, 0.2 * unit, 0.2 * unit);
  });
  const skin = left![0] > right![0] ? left! : right!;
  return scale(skin, Math.min(1.9, 0.82 / Math.max(...skin)));
}

/** Where skin is, in one piece: all of the face, and what has its colour. */
export function skinOf({ width, height, head }: Scene, canvas: Canvas): Uint8Array {
  const share = skinOn(canvas, [{ eyes: head.at(0, -1), mouth: head.at(0, 0) }], true);
  const spots = maskOf(
    Uint8Array.from({ length: width * height }, (_, dot) => 255 * smooth(0.3, 0.6, share(dot))),
    width,
  );
  const pen = blank(width, height);
  pen.filter = `blur(${0.05 * head.unit}px)`;
  pen.drawImage(spots, 0, 0);
  pen.filter = "none";
  // Hair often has the colour of skin.
  pen.globalCompositeOperation = "destination-out";
  pen.translate(...head.at(0, -0.85));
  pen.rotate(head.lean);
  pen.fillRect(-1.7 * head.unit, -2 * head.unit, 3.4 * head.unit, 2 * head.unit);
  pen.resetTransform();
  pen.globalCompositeOperation = "source-over";
  if (head.marks) pen.fill(faceOf(head.marks));
  else oval(pen, ...head.at(0, -0.42), 0.98 * head.unit, 1.2 * head.unit, head.lean);
  return alphaOf(pen);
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
  const { width, height } = pen.canvas;
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  const parts = colour.map((part) => 255 * fromLight(part));
  for (const [dot, cover] of skin.entries()) {
    const light =
      (data[dot * 4]! * 0.3 + data[dot * 4 + 1]! * 0.6 + data[dot * 4 + 2]! * 0.1) / 255;
    const part = smooth(90, 190, cover) * smooth(0.16, 0.3, light);
    const shade = shadeOf(light);
    for (const [at, value] of parts.entries()) {
      const old = data[dot * 4 + at]!;
      data[dot * 4 + at] = old + (Math.min(255, value * shade) - old) * part;
    }
  }
  pen.putImageData(image, 0, 0);
}
