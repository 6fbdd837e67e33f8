import type { Canvas, Image } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { cheekOf } from "../dancing/cheeks";
import { crowned } from "../dancing/crowned";
import { chinOf, type Head, sidesOf } from "../dancing/head";
import { neckOf } from "../dancing/neck";
import { createScene, type Scene } from "../dancing/scene";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { blank, copyOf, type Dot, type Picture } from "../renderer/paint";
import { canvasOf } from "../retouching/people";
import { onPhoto } from "../talking/place";
import type { Model } from "./dressing";
import { demandSeenHair, faceIn, hairOn } from "./hair";
import { distance, findBody } from "./joints";
import { type Marks, marksOn } from "./marks";
import { maskOf } from "./mask";
import { nearOn, SHARP } from "./near";
import { once } from "./once";
import { withoutOthers } from "./others";
import { leanOf } from "./papers";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { cheeksOn, isColoured, isColourless, lampOn, skinOf, withoutLamp } from "./skin";
import { edgedOn, outlineOn } from "./subject";

/** How wide a face is, in dots of the photo as it came: smaller ones are blurred in a portrait. */
const SMALLEST = 58;

/** The face of whom a photo is of, if it is large and whole enough for a portrait; fails in words for the user if not. */
export function soleFace(photo: Picture): Face {
  const [face, next] = findAllFaces(photo);
  const marks = face && marksOn(photo, face);
  if (!face || !marks || marks.sure < 0)
    throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
  if (next && sizeOf(next) > 0.6 * sizeOf(face))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  if (distance(...marks.sides) < SMALLEST)
    throw new Impossible("照片里的脸太小，请换一张离得更近的照片");
  // A little hair that is missing above is added.
  const isCut =
    marks.sides.some(([side]) => Math.min(side, photo.width - side) < 0.4 * sizeOf(face)) ||
    marks.heights[0]![1] < 0.6 * sizeOf(face);
  if (isCut) throw new Impossible("照片里的头没有拍全，请换一张能看到整个头的照片");
  return face;
}

/** Someone who is seen so well that clothes and hats of an example can be put on them; fails in the same way. */
export function modelFace(photo: Picture): Face {
  const face = soleFace(photo);
  const head = headOf(face, marksOn(photo, face));
  const [left, right] = sidesOf(head);
  if (Math.abs(head.lean) > 0.6 || Math.abs(left + right) > 1.05)
    throw new Impossible("照片里的脸转得太偏，请换一张正面照片");
  if (isHeld(photo, face)) throw new Impossible("照片里的手挡住了头发，请换一张没有遮挡的照片");
  return face;
}

/** Whether others stand so near that they would come along. */
function isCrowded({ photo, width, head: { at, unit } }: Scene): boolean {
  const outline = outlineOn(photo);
  if (!outline) return false;
  const pen = outline.getContext("2d");
  const size = outline.width / width;
  const [x, y] = at(0, -1);
  // Hair hardly reaches so far.
  const around = range(25).flatMap((step) => {
    const [across, down] = [Math.cos, Math.sin].map(
      (way) => 2.6 * unit * way((1 + step / 24) * Math.PI),
    );
    const [left, top] = [size * (x + across!), size * (y + down!)];
    const isThere = left >= 0 && left < outline.width && top >= 0;
    return isThere ? [pen.getImageData(left, top, 1, 1).data[3]! > 128] : [];
  });
  return around.filter(Boolean).length > 0.6 * Math.max(4, around.length);
}

/** Whether a hand is surely seen at a head; hidden ones and those outside of a photo are only guessed. */
const isHeld = (photo: Picture, face: Face) =>
  findBody(photo, face)?.wrists.some(
    (wrist) =>
      wrist[2] > 0.85 && wrist[1] < face.mouth[1] && distance(wrist, face.eyes) < 4 * sizeOf(face),
  ) === true;

/** How a head is held, by its face. */
function headOf({ eyes, mouth }: Face, marks: Marks): Head {
  const unit = distance(eyes, mouth),
    lean = Math.atan2(eyes[0] - mouth[0], mouth[1] - eyes[1]);
  const place = { x: mouth[0], y: mouth[1], unit, cos: Math.cos(lean), sin: Math.sin(lean) };
  const at = (aside: number, below: number) => onPhoto(place, [aside, below]);
  return { eyes: [eyes, eyes], unit, lean, at, marks };
}

/** Whoever or whatever is on a photo; who has a face can wear other clothes. */
export function wearerOn(photo: Image): Sitter {
  const sitter = sitterOf(photo);
  const { face } = sitter;
  return face ? { ...sitter, model: modelOn(copyOf(photo, LARGEST), face) } : sitter;
}

/**
 * Says no to a head that others would come along with, to hair that is lost in the dark, and to skin that has no
 * natural colour, unless the picture has none either.
 */
export function demandHead(photo: Picture, face: Face, isGrey: boolean) {
  const scene = sceneOn(photo, face);
  if (isCrowded(scene)) throw new Impossible("照片里有人或东西紧挨着头部，请换一张单人照片");
  const { marks } = scene.head;
  if (!marks) return;
  const cheeks = cheeksOn(scene.photo, marks, scene.head.unit);
  if (!isGrey && cheeks.every(isColourless))
    throw new Impossible("这是一张黑白照片，穿上彩色衣服会不自然，请换一张彩色照片");
  if (!isGrey && isColoured(cheeks))
    throw new Impossible("照片里的灯光有颜色，肤色会不自然，请换一张白天或普通灯光下拍的照片");
  demandSeenHair(scene, marks);
}

const sceneOf = (near: Canvas, figure?: Canvas) =>
  createScene(near, { width: near.width, height: near.height, seconds: 1 }, figure, true);

/** The price and the picture see the same of a head. */
const sceneOn = once((photo, face: Face) => {
  const near = nearOn(photo, face, false).canvas;
  const edges = edgedOn(near, near, false);
  return sceneOf(near, edges && withoutOthers(cut(near, canvasOf(edges, near), true), near));
});

/** Takes the head of someone out of a photo. */
export const modelOn = once((photo, face: Face): Model => {
  const size = distance(face.eyes, face.mouth);
  const seen = sceneOn(photo, face);
  const scene = crowned(
    size < SHARP ? sceneOf(nearOn(photo, face, true).canvas, seen.cut()) : seen,
  );
  const { head } = scene;
  const below = neckOf(scene);
  const { marks } = head;
  const skin = marks ? skinOf(cheeksOn(scene.photo, marks, head.unit)) : cheekOf(scene, 1);
  const lamp = lampOn(skin);
  return {
    head: withoutLamp(hairOn(scene, below), lamp),
    front: frontOf(scene),
    skin: [skin[0] / lamp[0], skin[1] / lamp[1], skin[2] / lamp[2]],
    chin: chinOf(head)[0],
    unit: head.unit,
    lean: head.lean,
    jaw: marks ? distance(...marks.jaws) / head.unit : 1.7,
    fine: Math.max(size, SHARP),
  };
});

/** Someone who wears what an example does. */
export function sitterWith(image: Image, face: Face) {
  const model = { ...modelOn(image, face), lean: leanOf(marksOn(image, face)) };
  const picture = copyOf(image, LARGEST);
  const { width, height } = picture;
  const onPicture = ([x, y]: Dot): Dot => [(x * width) / image.width, (y * height) / image.height];
  const seen = { eyes: onPicture(face.eyes), mouth: onPicture(face.mouth) };
  return { picture, left: 0, right: width, top: 0, foot: height, face: seen, model };
}

/** Covers a face, and all that is above its mouth. */
function frontOf({ width, height, head }: Scene): Canvas {
  const { at, unit, lean, marks } = head;
  const pen = blank(width, height);
  if (!marks) {
    pen.fillRect(0, 0, width, height);
    return pen.canvas;
  }
  pen.filter = `blur(${0.04 * unit}px)`;
  pen.drawImage(maskOf(faceIn(marks, pen.canvas, 1), width), 0, 0);
  pen.translate(...at(0, 0));
  pen.rotate(lean);
  pen.fillRect(-width, -height, 2 * width, height - 0.2 * unit);
  return pen.canvas;
}
