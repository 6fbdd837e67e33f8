import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { marksOn } from "../photos/marks";
import { findAllFaces } from "../photos/sight";
import { blank, filled, type Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";
import { enliven, type Mien } from "../talking/enliven";
import { type Features, featuresOn } from "../talking/features";
import { type Place, placeOf } from "../talking/place";
import { standsOn } from "./dancers";

export interface Size {
  width: number;
  height: number;
  seconds: number;
}

/** Of what is longer than so many films, only the middle is looked at: all of it might fill the memory. */
const LONGEST = 6;

/** A picture just large enough to fill a film. */
function covering(picture: Picture, { width, height }: Size): Canvas {
  const part = Math.max(width / picture.width, height / picture.height);
  const [wide, high] = [picture.width * part, picture.height * part];
  const pen = blank(
    Math.round(Math.min(wide, LONGEST * width)),
    Math.round(Math.min(high, LONGEST * height)),
  );
  const { canvas } = pen;
  pen.drawImage(picture, (canvas.width - wide) / 2, (canvas.height - high) / 2, wide, high);
  return canvas;
}

/** A face is at least so large, compared to how wide the film is; but no photo is shown larger than so. */
const NEAR = 0.11,
  NEAREST = 3.5;

/** What a film shows of a picture, all of it or a part, and who looks out of it: in the middle, as far as it goes. */
export function sitting(
  picture: Picture,
  size: Size,
  near = NEAR,
): { canvas: Canvas; isWhole?: true; features?: Features | undefined } {
  const { width, height } = size;
  const whole = covering(picture, size);
  const found = featuresOn(whole, pixelsOf(whole));
  const isWhole = whole.width - width < 2 && whole.height - height < 2;
  // Pets have large heads around small faces.
  const least = width * (found?.hasTeeth === false ? 0.7 * near : near);
  if (found && isWhole && found.place.unit > least)
    return { canvas: whole, isWhole, features: found };
  const face = found?.place ?? smallFaceOn(whole);
  if (!face) return { canvas: filled(whole, width, height) };
  const zoom = Math.min(NEAREST, Math.max(1, least / face.unit));
  const start = (wanted: number, room: number) => Math.round(Math.max(0, Math.min(room, wanted)));
  const left = start(face.x * zoom - 0.5 * width, whole.width * zoom - width),
    // Pets have ears above their heads.
    low = found?.hasTeeth === false ? 0.64 : 0.55,
    top = start(face.y * zoom - low * height, whole.height * zoom - height);
  const pen = blank(width, height);
  pen.drawImage(whole, -left, -top, whole.width * zoom, whole.height * zoom);
  const place = {
    ...face,
    x: face.x * zoom - left,
    y: face.y * zoom - top,
    unit: face.unit * zoom,
  };
  const seen = featuresOn(pen.canvas, pixelsOf(pen.canvas)) ?? stillFace(pen.canvas, place, whole);
  return { canvas: pen.canvas, features: seen };
}

/** A face that looks so far aside that nothing of it can move: if it is one, or someone stands below it. */
function stillFace(canvas: Canvas, place: Place, whole: Canvas): Features | undefined {
  const { x, y, unit, cos, sin } = place;
  const { sure } = marksOn(canvas, { eyes: [x + unit * sin, y - unit * cos], mouth: [x, y] });
  if (sure < 0 && !standsOn(whole)) return undefined;
  return { place, lips: undefined, eyes: [], head: 1, hasTeeth: true };
}

/** Whole people have faces that are only found from near. */
function smallFaceOn(picture: Canvas) {
  const [face] = findAllFaces(picture);
  return face && placeOf(face);
}

/** Draws someone on a picture as they are at a moment. Of a `cover` only what it covers is drawn. */
export function bringToLife(picture: Canvas, features: Features, cover?: Canvas) {
  const still = pixelsOf(picture);
  // Colours stay under what isn't covered, so that edges have no dark rim.
  const shares = cover && pixelsOf(cover).data;
  if (shares)
    still.data = still.data.map((dot, at) => (dot & 0xffffff) | (shares[at]! & 0xff000000));
  const draw = enliven(still, features);
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  const image = pen.createImageData(picture.width, picture.height);
  const dots = new Uint32Array(image.data.buffer);
  return (mien: Mien): Canvas => {
    draw(dots, mien);
    pen.putImageData(image, 0, 0);
    return pen.canvas;
  };
}
