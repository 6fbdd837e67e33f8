import type { Canvas, Image } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { cheekOf, chinOf, crowned, neckOf, sidesOf } from "../dancing/heads";
import { createScene, type Head, type Scene } from "../dancing/scene";
import { Impossible } from "../refusal";
import { type Colour, mix, scale, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import {
  blank,
  copyOf,
  cropped,
  type Dot,
  flow,
  meanOf,
  type Pen,
  type Picture,
} from "../renderer/paint";
import { canvasOf } from "../retouching/people";
import { sharpen } from "../retouching/sharpen";
import { onPhoto } from "../talking/place";
import type { Model } from "./dressing";
import { demandSeenHair, faceIn, hairOn } from "./hair";
import { between, distance, findBody } from "./joints";
import { type Marks, marksOn } from "./marks";
import { alphaOf, maskOf } from "./mask";
import { once } from "./once";
import { withoutOthers } from "./others";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { edgedOn, outlineOn } from "./subject";

/** How wide a face is, in dots of the photo as it came: smaller ones are blurred in a portrait. */
const SMALLEST = 58;

/**
 * Someone who is seen so well that clothes and hats of an example can be put on them; fails in words for the user if
 * not.
 */
export function modelFace(photo: Picture): Face {
  const [face, next] = findAllFaces(photo);
  const marks = face && marksOn(photo, face);
  if (!face || !marks || marks.sure < 0)
    throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
  if (next && sizeOf(next) > 0.6 * sizeOf(face))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  if (distance(...marks.sides) < SMALLEST)
    throw new Impossible("照片里的脸太小，请换一张离得更近的照片");
  const head = headOf(face, marks);
  const [left, right] = sidesOf(head);
  if (Math.abs(head.lean) > 0.6 || Math.abs(left + right) > 1.05)
    throw new Impossible("照片里的脸转得太偏，请换一张正面照片");
  // A little hair that is missing above is added.
  const isCut =
    marks.sides.some(([side]) => Math.min(side, photo.width - side) < 0.4 * head.unit) ||
    marks.heights[0]![1] < 0.6 * head.unit;
  if (isCut) throw new Impossible("照片里的头没有拍全，请换一张能看到整个头的照片");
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
  const cheeks = cheeksOn(scene, marks);
  if (!isGrey && cheeks.every(isColourless))
    throw new Impossible("这是一张黑白照片，穿上彩色衣服会不自然，请换一张彩色照片");
  if (!isGrey && isColoured(cheeks))
    throw new Impossible("照片里的灯光有颜色，肤色会不自然，请换一张白天或普通灯光下拍的照片");
  demandSeenHair(scene, marks);
}

/** A face with fewer dots than this from its eyes to its mouth gets clear before it is shown. */
const SHARP = 110;

/** The longer side of a picture of a head from near. */
const LARGE = 1400;

/** A head from near, without the red that a flash leaves in eyes. */
function nearOn(photo: Picture, { eyes, mouth }: Face, isClear = false): Canvas {
  const unit = distance(eyes, mouth);
  const frameOf = (aside: number, above: number, below: number) => ({
    left: Math.max(0, Math.round(eyes[0] - aside * unit)),
    right: Math.min(photo.width, Math.round(eyes[0] + aside * unit)),
    top: Math.max(0, Math.round(eyes[1] - above * unit)),
    foot: Math.min(photo.height, Math.round(eyes[1] + below * unit)),
  });
  const { left, right, top, foot } = frameOf(4.2, 4, 7);
  const size = LARGE / Math.max(right - left, foot - top);
  const near = blank((right - left) * size, (foot - top) * size);
  near.scale(size, size);
  near.translate(-left, -top);
  near.drawImage(photo, 0, 0);
  if (isClear) {
    const head = frameOf(2.8, 3, 4);
    const [wide, high] = [head.right - head.left, head.foot - head.top];
    near.drawImage(sharpen(cropped(photo, head)), head.left, head.top, wide, high);
  }
  near.resetTransform();
  const onNear = ([x, y]: Dot): Dot => [(x - left) * size, (y - top) * size];
  calmEyes(near, marksOn(near.canvas, { eyes: onNear(eyes), mouth: onNear(mouth) }));
  return near.canvas;
}

const sceneOf = (near: Canvas, figure?: Canvas) =>
  createScene(near, { width: near.width, height: near.height, seconds: 1 }, figure, true);

/** The price and the picture see the same of a head. */
const sceneOn = once((photo, face: Face) => {
  const near = nearOn(photo, face);
  const edges = edgedOn(near, near, false);
  return sceneOf(near, edges && withoutOthers(cut(near, canvasOf(edges, near), true), near));
});

/** Takes the head of someone out of a photo. */
export const modelOn = once((photo, face: Face): Model => {
  const size = distance(face.eyes, face.mouth);
  const seen = sceneOn(photo, face);
  const scene = crowned(size < SHARP ? sceneOf(nearOn(photo, face, true), seen.cut()) : seen);
  const { head } = scene;
  const below = neckOf(scene);
  const skin = skinOn(scene);
  const lamp = lampOn(skin);
  return {
    head: withoutLamp(hairOn(scene, below), lamp),
    front: frontOf(scene),
    skin: [skin[0] / lamp[0], skin[1] / lamp[1], skin[2] / lamp[2]],
    chin: chinOf(head)[0],
    unit: head.unit,
    lean: head.lean,
    jaw: head.marks ? distance(...head.marks.jaws) / head.unit : 1.7,
    fine: Math.max(size, SHARP),
  };
});

/** Takes away the red that a flash leaves in eyes. */
function calmEyes(pen: Pen, { eyes }: Marks) {
  const { width, height } = pen.canvas;
  const open = blank(width, height);
  for (const [upper, lower] of eyes) open.fill(flow([...upper, ...lower.toReversed()], true));
  const image = pen.getImageData(0, 0, width, height);
  const { data } = image;
  for (const [dot, share] of alphaOf(open).entries())
    if (share > 0)
      data[4 * dot] = Math.min(
        data[4 * dot]!,
        1.5 * Math.max(data[4 * dot + 1]!, data[4 * dot + 2]!),
      );
  pen.putImageData(image, 0, 0);
}

/** The colour of the cheeks, one of which may lie in the shade. */
function skinOn(scene: Scene): Colour {
  const { marks } = scene.head;
  if (!marks) return cheekOf(scene, 1);
  const [left, right] = cheeksOn(scene, marks);
  return mix(left!, right!, left![0] > right![0] ? 0.25 : 0.75);
}

const cheeksOn = ({ photo, head: { unit } }: Scene, { nose, sides }: Marks) =>
  sides.map((side) => {
    const [x, y] = between(nose, side, 0.5);
    return meanOf(photo, x - 0.1 * unit, y - 0.1 * unit, 0.2 * unit, 0.2 * unit);
  });

/** How much of each colour there is in a light, all of them together 1. */
const tintOf = (light: Colour) => scale(light, 1 / (light[0] + light[1] + light[2] + 0.003));

/** The tint of skin by day, be it pale or dark. */
const natural: Colour = [0.5, 0.295, 0.205];

const isColourless = (light: Colour) => Math.max(...light) < 1.08 * Math.min(...light);

/** Whether lamps of a party shine on a face: another one on each side, or bluer ones than skin can be. */
function isColoured(cheeks: readonly Colour[]): boolean {
  const lightOf = ([red, green, blue]: Colour) => red + green + blue;
  const most = Math.max(...cheeks.map(lightOf));
  // Of a cheek in deep shade nobody sees the colour.
  const blue = cheeks
    .filter((cheek) => lightOf(cheek) > 0.33 * most)
    .map((cheek) => cheek[2] / (cheek[1] + 0.003));
  return Math.max(...blue) > 1.4 || Math.max(...blue) - Math.min(...blue) > 0.33;
}

/** How strong each colour of a lamp is, by the skin that it shines on. */
function lampOn(skin: Colour): Colour {
  if (isColourless(skin)) return white;
  const [red, green, blue] = tintOf(skin);
  return [(red / natural[0]) ** 0.6, (green / natural[1]) ** 0.6, (blue / natural[2]) ** 0.6];
}

function withoutLamp(picture: Canvas, lamp: Colour): Canvas {
  const pen = copyOf(picture).getContext("2d");
  const image = pen.getImageData(0, 0, picture.width, picture.height);
  const gains = lamp.map((part) => part ** -0.45);
  for (let at = 0; at < image.data.length; at += 4)
    for (const part of [0, 1, 2]) image.data[at + part]! *= gains[part]!;
  pen.putImageData(image, 0, 0);
  return pen.canvas;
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
