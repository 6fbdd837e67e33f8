import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { alphaOf, widened } from "../photos/mask";
import type { Cost } from "../photos/patches";
import { range } from "../renderer/curves";
import { blank, copyOf, fall, redraw } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import type { Dancer } from "./dancers";

/** The photo without whoever was there, as much out of focus as they hid of it: so nobody sees where they were. */
export function groundOf(photo: Canvas, cut: Canvas): Canvas {
  const { picture, share } = emptied(photo, cut, 0.06);
  return outOfFocus(picture, (share * photo.width) / 20);
}

/** So much out of focus is a place, compared to how wide it is, that its lines don't end where somebody hid them. */
const SOFT = 1 / 26;

/** What is behind somebody who moves before it: far away and out of focus, but for all that lies below their foot. */
export function backdropOf({ photo, picture: cut, ground, reach: { top, foot } }: Dancer): Canvas {
  const { width, height } = photo;
  const far = outOfFocus(emptied(photo, cut, 0.03, true).picture, SOFT * width);
  if (ground > height) return far;
  const { picture } = emptied(photo, cut, 0.015);
  const pen = picture.getContext("2d");
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = fall(pen, foot - 0.3 * (foot - top), foot, "#0000", "#000");
  pen.fillRect(0, 0, width, height);
  far.getContext("2d").drawImage(picture, 0, 0);
  return far;
}

/** The photo without somebody, and what part of it they hid. Only colours go on where it `isVague`. */
function emptied(photo: Canvas, cut: Canvas, room: number, isVague = false) {
  const { width, height } = photo;
  const gaps = widened(cut, room * Math.max(width, height));
  const mask = alphaOf(gaps);
  const share = mask.filter((cover) => cover > 128).length / mask.length;
  if (share > ALL) return { picture: outOfFocus(copyOf(photo, 4), 0, photo), share };
  const around = copyOf(photo);
  const hole = around.getContext("2d");
  hole.globalCompositeOperation = "destination-out";
  for (const _ of range(3)) hole.drawImage(gaps.canvas, 0, 0);
  const colours = softened(around);
  const picture = isVague || share > LARGE ? colours : detailed(photo, gaps.canvas, colours, mask);
  picture.getContext("2d").drawImage(around, 0, 0);
  return { picture, share };
}

/** Blurs a picture that stays covered up to its edges. */
function outOfFocus(picture: Canvas, soft: number, { width, height } = picture): Canvas {
  const pen = blank(width, height);
  pen.filter = `blur(${soft}px)`;
  // Below its own soft edges lies a larger one.
  for (const more of [2 * soft, 0])
    pen.drawImage(picture, -more, -more, width + 2 * more, height + 2 * more);
  pen.filter = "none";
  return pen.canvas;
}

/** What is taken from far away, and above all from higher up or lower down, hardly fits. */
const costFor =
  (size: number): Cost =>
  (x, y, fromX, fromY) =>
    5e5 * (((x - fromX) / size) ** 2 + 4 * ((y - fromY) / size) ** 2);

/** Small things go on from beside a gap, in the colours from all around it. */
function detailed(photo: Canvas, gaps: Canvas, colours: Canvas, mask: Uint8Array): Canvas {
  const filled = fill(photo, gaps, costFor);
  const [wanted, found] = [colours, softened(filled)].map((picture) => pixelsOf(picture).data);
  return redraw(filled, (data) => {
    for (const [dot, cover] of mask.entries()) {
      if (cover === 0) continue;
      for (const part of [0, 1, 2]) {
        const move = ((wanted![dot]! >>> (8 * part)) & 255) - ((found![dot]! >>> (8 * part)) & 255);
        data[dot * 4 + part]! += (move * cover) / 255;
      }
    }
  });
}

/** Where someone covers more than so much, no small things are shown behind them, or nothing can be told of it. */
const LARGE = 0.35,
  ALL = 0.97;

/** Only its light and colours; across a hole they go over from one edge to the other. */
function softened(picture: Canvas): Canvas {
  const small = copyOf(picture, 64);
  const { width, height } = small;
  redraw(small, (data) => {
    const light = Float32Array.from(data);
    const holes = range(width * height).filter((dot) => data[4 * dot + 3]! < 250);
    const beside = (dot: number) => [
      dot % width > 0 ? dot - 1 : dot + 1,
      dot % width < width - 1 ? dot + 1 : dot - 1,
      dot >= width ? dot - width : dot + width,
      dot < width * (height - 1) ? dot + width : dot - width,
    ];
    const near = holes.map(beside);
    for (const [index, dot] of holes.entries()) {
      const above = 4 * near[index]![2]!;
      light.copyWithin(4 * dot, above, above + 4);
    }
    for (const _ of range(400))
      for (const [index, dot] of holes.entries())
        for (const part of [0, 1, 2]) {
          const [left, right, above, below] = near[index]!.map((at) => light[4 * at + part]!);
          // Land and sky go on to the sides.
          const mean = 0.35 * (left! + right!) + 0.15 * (above! + below!);
          light[4 * dot + part]! += 1.85 * (mean - light[4 * dot + part]!);
        }
    data.set(light);
    for (const dot of holes) data[4 * dot + 3] = 255;
  });
  const large = blank(picture.width, picture.height);
  large.drawImage(small, 0, 0, picture.width, picture.height);
  return large.canvas;
}
