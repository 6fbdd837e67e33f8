import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { blank, type Dot, type Frame, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { foregroundOn } from "./foreground";
import { distance } from "./joints";
import { alphaOf, frameOf, sharesOf, without } from "./mask";
import { edged, lift } from "./matte";
import { meansOf } from "./means";
import { type Near, nearOn, SHARP } from "./near";
import { once } from "./once";
import { leanOf } from "./papers";
import type { Face } from "./sight";
import type { Sitter } from "./sitter";
import { byDay, cheeksOn, skinOf } from "./skin";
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
  /** The same with all that is around them. */
  near: Near;
}

/** Edges are told exactly to so many dots. */
const GRAIN = 2;
/** Nobody sees single hairs before ground as dark: there a head ends in so calm a line, in parts of the way to the mouth. */
const CALM = 0.07;

/** Cuts out whom a photo is of, as exactly as a portrait shows them. */
export const bustOn = once((photo, face: Face): Bust => {
  const near = nearOn(photo, face, distance(face.eyes, face.mouth) < SHARP);
  const { canvas, marks, frame } = near;
  const { eyes, mouth } = near.face;
  const unit = distance(eyes, mouth);
  const day = { ...near, canvas: byDay(canvas, skinOf(cheeksOn(canvas, marks, unit))) };
  const picture = lift(day.canvas, coverOf(near, photo, unit));
  return { picture, eyes, unit, lean: leanOf(marks), frame, near: day };
});

/** So far from the eyes a head is looked at from near, in parts of the way to the mouth, and so softly that ends. */
const HEAD = 3.2,
  SOFT = 0.3;

/** Someone who was cut out of a photo, with each hair as it is seen from near. */
export function withHair(figure: Canvas, photo: Picture, face: Face): Canvas {
  const near = nearOn(photo, face, false);
  const { canvas, frame, size } = near;
  const large = distance(near.face.eyes, near.face.mouth);
  const own = seenIn(near, figure, figure);
  // Between an arm and the hair beside it was nothing before.
  const cover = coverOf(near, photo, large).map(
    (share, dot) => share * smooth(0.15, 0.45, own[dot]!),
  );
  const head = lift(canvas, cover);
  const unit = distance(face.eyes, face.mouth);
  const around = blank(figure.width, figure.height);
  around.filter = `blur(${SOFT * unit}px)`;
  around.beginPath();
  around.arc(...face.mouth, HEAD * unit, 0, 7);
  around.fill();
  const pen = without(figure, around.canvas).getContext("2d");
  around.filter = "none";
  around.globalCompositeOperation = "source-in";
  around.drawImage(head, frame.left, frame.top, canvas.width / size, canvas.height / size);
  pen.globalCompositeOperation = "lighter";
  pen.drawImage(around.canvas, 0, 0);
  pen.globalCompositeOperation = "source-over";
  return pen.canvas;
}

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
function coverOf(near: Near, photo: Picture, unit: number): Float32Array {
  const { canvas } = near;
  const { width, height } = canvas;
  const seen = edged(canvas, sharesOf(foregroundOn(canvas), canvas));
  // Neither grain nor a shadow on the wall is hair.
  const sharp = meansOf(seen, width, height, GRAIN);
  const soft = (values: Float32Array) => meansOf(values, width, height, Math.round(CALM * unit));
  const [even, clear] = [soft(soft(seen)), contrastsOn(canvas, soft)];
  const hairs = sharp.map((share, dot) => {
    const calm = smooth(0.35, 0.65, even[dot]!);
    return calm + (smooth(0.2, 0.85, share) - calm) * smooth(0.04, 0.12, clear[dot]!);
  });
  const whole = outlineOn(photo);
  if (!whole) return hairs;
  const around = meansOf(seenIn(near, whole, photo), width, height, Math.round(0.16 * unit));
  return hairs.map((share, dot) => {
    const inner = around[dot]!;
    return Math.min(smooth(0, 0.2, inner), Math.max(smooth(0.6, 0.9, inner), share));
  });
}

/** How much light differs around each dot. */
function contrastsOn(picture: Canvas, mean: (values: Float32Array) => Float32Array) {
  const light = Float32Array.from(pixelsOf(picture).data, (dot) => luma(dot) / 255);
  const middle = mean(light);
  return mean(light.map((value) => value * value)).map((square, dot) =>
    Math.sqrt(Math.max(0, square - middle[dot]! ** 2)),
  );
}

/** How much of each dot a cover of a whole photo has there. */
function seenIn({ canvas, frame, size }: Near, cover: Canvas, { width, height }: Picture) {
  const pen = blank(canvas.width, canvas.height);
  pen.scale(size, size);
  pen.drawImage(cover, -frame.left, -frame.top, width, height);
  return sharesOf(pen.canvas, canvas);
}
