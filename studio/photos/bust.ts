import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { blank, type Dot, type Frame, type Picture } from "../renderer/paint";
import { luma, pixelsOf } from "../renderer/pixels";
import { trimmed } from "./edges";
import { foregroundOn } from "./foreground";
import { distance } from "./joints";
import { canvasOf, sharesOf, without } from "./mask";
import { lift } from "./matte";
import { meansOf } from "./means";
import { type Near, nearOn, SHARP } from "./near";
import { once } from "./once";
import { leanOf } from "./papers";
import { largeParts } from "./parts";
import type { Face } from "./sight";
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

/** Cuts out whom a photo is of, as exactly as a portrait shows them. */
export const bustOn = once((photo, face: Face): Bust => {
  const isSmall = distance(face.eyes, face.mouth) < SHARP;
  const near = nearOn(photo, face, isSmall);
  const { canvas, marks, frame } = near;
  const { eyes, mouth } = near.face;
  const unit = distance(eyes, mouth);
  const day = { ...near, canvas: byDay(canvas, skinOf(cheeksOn(canvas, marks, unit))) };
  // What was made clear has hard edges.
  const seen = isSmall ? nearOn(photo, face, false) : near;
  const picture = lift(day.canvas, coverOf(seen, photo, unit));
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

/**
 * From near each hair is seen, and from afar what belongs to someone: a dark sleeve before a dark wall does, and a
 * picture beside their head doesn't, nor what lies apart from them.
 */
function coverOf(near: Near, photo: Picture, unit: number): Float32Array {
  const { canvas } = near;
  const { width, height } = canvas;
  const seen = hairyOn(canvas, unit);
  const whole = outlineOn(photo);
  if (!whole) return seen;
  const around = meansOf(seenIn(near, whole, photo), width, height, Math.round(0.16 * unit));
  const clothesAt = clothesOn(near, unit);
  const cover = seen.map((share, dot) => {
    const inner = around[dot]!;
    const cloth = clothesAt(Math.floor(dot / width));
    const sure = smooth(0.75 - 0.3 * cloth, 1 - 0.4 * cloth, inner);
    const own = Math.min(smooth(0, 0.2, inner), Math.max(sure, share));
    // Nobody sees through shoulders, as through hair.
    return own + cloth * (smooth(0.3, 0.7, own) - own);
  });
  return withoutCrumbs(cover, width);
}

/** Where someone is: before bright ground colours tell each hair, and dark ground looks like the shade within it. */
function hairyOn(canvas: Canvas, unit: number): Float32Array {
  const seen = sharesOf(foregroundOn(canvas), canvas);
  const around = (values: Float32Array) =>
    meansOf(values, canvas.width, canvas.height, Math.round(0.5 * unit));
  const { data } = pixelsOf(canvas);
  const ground = seen.map((share) => (share < 0.03 ? 1 : 0));
  const many = around(ground);
  const lights = around(ground.map((share, dot) => share * luma(data[dot]!)));
  return trimmed(canvas, seen).map((share, dot) => {
    const soft = smooth(0.1, 0.9, seen[dot]!);
    return soft + smooth(90, 150, lights[dot]! / (many[dot]! + 0.001)) * (share - soft);
  });
}

/** Tells by the height of a dot how surely clothes end there and not hair, from 0 to 1. */
function clothesOn({ marks }: Near, unit: number): (y: number) => number {
  const chin = marks.heights[3]![1];
  return (y) => smooth(chin + 0.5 * unit, chin + unit, y);
}

/** Leaves out what lies apart from someone. */
export function withoutCrumbs(cover: Float32Array, width: number): Float32Array {
  const isSeen = Uint8Array.from(cover, (share) => (share > 0.1 ? 255 : 0));
  const own = largeParts(isSeen, width, 0.1, 0);
  return cover.map((share, dot) => (own[dot] ? share : 0));
}

/** Hair without what would lie on a shoulder by itself, since clothes hide where it hangs from. */
export function hanging(hair: Canvas, clothes: Canvas): Canvas {
  const { width, height } = hair;
  const around = (cover: Float32Array, far: number) =>
    meansOf(cover, width, height, Math.ceil(far * width));
  const seen = sharesOf(without(hair, clothes), hair);
  const near = around(sharesOf(clothes, hair), 0.08);
  // A thread along a shoulder holds nothing.
  const dense = around(seen, 0.01).map((share) => (share > 0.6 ? 1 : 0));
  const own = around(withoutCrumbs(dense, width), 0.015);
  const loose = seen.map((share, dot) => (share > 0 && near[dot]! > 0 && own[dot] === 0 ? 1 : 0));
  return without(hair, canvasOf(loose, hair));
}

/** How much of each dot a cover of a whole photo has there. */
function seenIn({ canvas, frame, size }: Near, cover: Canvas, { width, height }: Picture) {
  const pen = blank(canvas.width, canvas.height);
  pen.scale(size, size);
  pen.drawImage(cover, -frame.left, -frame.top, width, height);
  return sharesOf(pen.canvas, canvas);
}
