import type { Canvas } from "@napi-rs/canvas";
import { mix, white } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { blank, type Dot, type Frame, type Picture } from "../renderer/paint";
import { foregroundOn } from "./foreground";
import { distance } from "./joints";
import { alphaOf, frameOf, sharesOf } from "./mask";
import { edged, lift } from "./matte";
import { meansOf } from "./means";
import { type Near, nearOn, SHARP } from "./near";
import { once } from "./once";
import { leanOf } from "./papers";
import type { Face } from "./sight";
import type { Sitter } from "./sitter";
import { cheeksOn, lampOn, skinOf, withoutLamp } from "./skin";
import { outlineOn } from "./subject";

/** Someone from near, by day, with all of their hair and in their own clothes. */
export interface Bust {
  picture: Canvas;
  eyes: Dot;
  /** From the eyes to the mouth. */
  unit: number;
  /** How far the line through the eyes leans. */
  lean: number;
  /** What of the photo it shows. */
  frame: Frame;
}

/** Edges are told exactly to so many dots. */
const GRAIN = 2;

/** Cuts out whom a photo is of, as exactly as a portrait shows them. */
export const bustOn = once((photo, face: Face): Bust => {
  const near = nearOn(photo, face, distance(face.eyes, face.mouth) < SHARP);
  const { canvas, marks, frame } = near;
  const { eyes, mouth } = near.face;
  const unit = distance(eyes, mouth);
  // Skin alone doesn't tell all of a lamp: some are redder than others.
  const lamp = mix(lampOn(skinOf(cheeksOn(canvas, marks, unit))), white, 0.5);
  const picture = withoutLamp(lift(canvas, coverOf(near, photo, unit)), lamp);
  return { picture, eyes, unit, lean: leanOf(marks), frame };
});

/** Someone in their own clothes, who sits where a scene has its figure. */
export function sitterAsIs(photo: Picture, face: Face): Sitter {
  const { picture, eyes, unit } = bustOn(photo, face);
  const { left, right, top, foot } = frameOf(alphaOf(picture.getContext("2d")), picture.width, 128);
  const [x, y] = eyes;
  return { picture, left, right, top, foot, face: { eyes, mouth: [x, y + unit] } };
}

/**
 * From near each hair is seen, and from afar what belongs to someone: a dark sleeve before a dark wall does, and a
 * picture beside their head doesn't.
 */
function coverOf({ canvas, frame, size }: Near, photo: Picture, unit: number): Float32Array {
  const { width, height } = canvas;
  const seen = edged(canvas, sharesOf(foregroundOn(canvas), canvas));
  // Neither grain nor a shadow on the wall is hair.
  const hairs = meansOf(seen, width, height, GRAIN).map((share) => smooth(0.2, 0.85, share));
  const whole = outlineOn(photo);
  if (!whole) return hairs;
  const pen = blank(width, height);
  pen.scale(size, size);
  pen.drawImage(whole, -frame.left, -frame.top, photo.width, photo.height);
  const around = meansOf(sharesOf(pen.canvas, canvas), width, height, Math.round(0.16 * unit));
  return hairs.map((share, dot) => {
    const near = around[dot]!;
    return Math.min(smooth(0, 0.2, near), Math.max(smooth(0.6, 0.9, near), share));
  });
}
