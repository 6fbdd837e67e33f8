import type { Canvas, Image } from "@napi-rs/canvas";
import { cut } from "../dancing/apart";
import { cheekOf, chinOf, crowned, neckOf, sidesOf } from "../dancing/heads";
import { createScene, type Head, type Scene } from "../dancing/scene";
import { Impossible } from "../refusal";
import { type Colour, lightOfByte, mix, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import {
  blank,
  copyOf,
  type Dot,
  fall,
  flow,
  meanOf,
  type Pen,
  type Picture,
} from "../renderer/paint";
import { partsOf, pixelsOf } from "../renderer/pixels";
import { onPhoto } from "../talking/place";
import type { Model } from "./dressing";
import { demandWholeHair, hairOn } from "./hair";
import { between, distance, findBody } from "./joints";
import { type Marks, marksOn } from "./marks";
import { alphaOf, maskOf } from "./mask";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { LARGEST, type Sitter, sitterOf } from "./sitter";
import { outlineOn } from "./subject";

/** How wide a face is, in dots of the photo as it came: smaller ones are blurred in a portrait. */
const SMALLEST = 58;

/**
 * Someone who is seen so well that clothes and hats of an example can be put on them; fails in words for the user if
 * not. The photo as it came is so many times as large.
 */
export function modelFace(photo: Canvas, times = 1): Face {
  const [face, next] = findAllFaces(photo);
  const marks = face && marksOn(photo, face);
  if (!face || !marks || marks.sure < 0)
    throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
  if (next && sizeOf(next) > 0.6 * sizeOf(face))
    throw new Impossible("照片里不止一个人，请换一张单人照片");
  if (distance(...marks.sides) * times < SMALLEST)
    throw new Impossible("照片里的脸太小，请换一张离得更近的照片");
  const head = headOf(face, marks);
  const [left, right] = sidesOf(head);
  if (Math.abs(head.lean) > 0.6 || Math.abs(left + right) > 1.05)
    throw new Impossible("照片里的脸转得太偏，请换一张正面照片");
  if (isCrowded(photo, face, marks, head.unit))
    throw new Impossible("照片里的头没有拍全，或有人紧挨着，请换一张单人照片");
  if (isHeld(photo, face)) throw new Impossible("照片里的手挡住了头发，请换一张没有遮挡的照片");
  return face;
}

/** Whether a photo cuts a head off at its side, or others stand so near that they would come along. */
function isCrowded(photo: Canvas, { eyes: [x, y] }: Face, { sides }: Marks, unit: number) {
  if (sides.some(([side]) => Math.min(side, photo.width - side) < 0.4 * unit)) return true;
  const outline = outlineOn(photo);
  if (!outline) return false;
  const pen = outline.getContext("2d");
  const size = outline.width / photo.width;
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
const isHeld = (photo: Canvas, face: Face) =>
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

/** Says no to hair that would be cut off, or that nobody could tell from what is behind it. */
export function demandHair(photo: Picture, face: Face) {
  const scene = sceneOn(photo, face, 700);
  if (scene.head.marks) demandWholeHair(scene, scene.head.marks, skinOn(scene));
}

/** The head of someone from near, on a picture whose longer side is so long. */
function sceneOn(photo: Picture, { eyes, mouth }: Face, longest: number): Scene {
  const unit = distance(eyes, mouth);
  const [left, top] = [Math.max(0, eyes[0] - 5 * unit), Math.max(0, eyes[1] - 4 * unit)];
  const wide = Math.min(photo.width, eyes[0] + 5 * unit) - left,
    tall = Math.min(photo.height, eyes[1] + 7 * unit) - top;
  const size = longest / Math.max(wide, tall);
  const near = blank(wide * size, tall * size);
  near.drawImage(photo, left, top, wide, tall, 0, 0, near.canvas.width, near.canvas.height);
  const onNear = ([x, y]: Dot): Dot => [(x - left) * size, (y - top) * size];
  calmEyes(near, marksOn(near.canvas, { eyes: onNear(eyes), mouth: onNear(mouth) }));
  const { width, height } = near.canvas;
  return createScene(near.canvas, { width, height, seconds: 1 });
}

/** Takes the head of someone out of a photo. */
export function modelOn(photo: Picture, face: Face): Model {
  const scene = crowned(sceneOn(photo, face, 1400));
  const { head } = scene;
  const below = neckOf(scene);
  return {
    head: hairOn(scene, below, skinOn(scene)),
    neck: neckOn(scene),
    skin: skinOn(scene),
    chin: chinOf(head)[0],
    unit: head.unit,
    lean: head.lean,
    jaw: head.marks ? distance(...head.marks.jaws) / head.unit : 1.7,
    fine: distance(face.eyes, face.mouth),
  };
}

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
  const { marks, unit } = scene.head;
  if (!marks) return cheekOf(scene, 1);
  const [left, right] = marks.sides.map((side) => {
    const [x, y] = between(marks.nose, side, 0.5);
    return meanOf(scene.photo, x - 0.1 * unit, y - 0.1 * unit, 0.2 * unit, 0.2 * unit);
  });
  return mix(left!, right!, left![0] > right![0] ? 0.25 : 0.75);
}

/** The skin right below a chin; it ends softly. */
function neckOn(scene: Scene): Canvas {
  const { width, height, head, photo } = scene;
  const { unit, lean } = head;
  const [[x, y]] = chinOf(head);
  const red = ([r, g, b]: Colour) => r / (r + g + b + 0.003);
  const own = skinOn(scene);
  const least = 0.45 * red(own) + 0.55 * red(white);
  const small = copyOf(photo, 300);
  const skin = Uint8Array.from(pixelsOf(small).data, (dot) => {
    const [r, g, b] = partsOf(dot).map((part) => lightOfByte[part]!) as [number, number, number];
    // Dark cloth may have any tint.
    return red([r, g, b]) > least && g > 0.18 * own[1] ? 255 : 0;
  });
  const pen = blank(width, height);
  pen.translate(x, y);
  pen.rotate(lean);
  pen.filter = `blur(${0.08 * unit}px)`;
  pen.fillStyle = fall(pen, 0.15 * unit, 0.55 * unit, "#000", "#0000");
  pen.fillRect(-0.62 * unit, -0.6 * unit, 1.24 * unit, 1.4 * unit);
  pen.resetTransform();
  pen.globalCompositeOperation = "destination-in";
  pen.drawImage(maskOf(skin, small.width), 0, 0, width, height);
  return cut(scene.cut(), pen.canvas, true);
}
