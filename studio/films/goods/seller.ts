import type { Canvas } from "@napi-rs/canvas";
import { drawFigure, figureOf } from "../../fashion/figure";
import { withHair } from "../../photos/bust";
import { openPhoto } from "../../photos/openPhoto";
import { LARGEST, type Sitter, sitterOf, soften } from "../../photos/sitter";
import type { Wish } from "../../picture/brief";
import { moodOf } from "../../picture/mood";
import { blank, copyOf, type Pen, ramp } from "../../renderer/paint";

/** Someone on a photo, or to be painted. */
export type Person = Uint8Array | Pick<Wish, "text" | "seed">;

/** Where someone has their eyes, and how far below them the mouth is, in parts of the picture. */
export interface Seat {
  middle: number;
  eyes: number;
  near: number;
}

/** Someone before the camera, with nothing behind them. */
export interface Seller {
  picture: Canvas;
  /** The lines between which the head is, in parts of the height. */
  crown: number;
  chin: number;
  /** How far the mouth is below the eyes, in that measure. */
  near: number;
}

/** Faces are clear, whatever the hour behind them. */
const mood = moodOf({ mood: "day", side: -1 });

/** From the eyes to the mouth, in the units of a painted head. */
const painted = 0.6;
/** From the eyes to the ends of the head, in that measure. */
const toChin = 1.7,
  toCrown = 2.2;

export async function seatSeller(
  person: Person,
  width: number,
  height: number,
  seat: Seat,
): Promise<Seller> {
  if (person instanceof Uint8Array) return seatSitter(await sitterOn(person), width, height, seat);
  const figure = figureOf({ ...person, width, height });
  const zoom = (seat.near * height) / painted;
  const [x = 0, y = 0] = figure.body.head.slice(9);
  const camera = {
    zoom,
    x: seat.middle * width - x * zoom,
    y: seat.eyes * height - y * zoom,
    distance: 40,
  };
  const picture = drawFigure({ ...figure, camera, mood }, { head: 1 });
  const { eyes, near } = seat;
  return { picture, crown: eyes - toCrown * near, chin: eyes + toChin * near, near };
}

/** Before a dark wall dark hair ends where only a look from near can tell. */
async function sitterOn(photo: Uint8Array): Promise<Sitter> {
  const picture = await openPhoto(photo);
  const sitter = sitterOf(picture);
  if (!sitter.face) return sitter;
  return {
    ...sitter,
    picture: withHair(sitter.picture, copyOf(picture, LARGEST), sitter.face),
  };
}

/** Larger than this, a face would be all that one sees. */
const nearest = 1.6;

/** Below it is what can be read. */
const lowestChin = 0.77;

/** What the photo cuts off below, the picture cuts off too, or it fades. */
function seatSitter(sitter: Sitter, width: number, height: number, seat: Seat): Seller {
  const { picture, face, left, right, top, foot } = sitter;
  const pen = blank(width, height);
  const [eyesX, eyesY] = face?.eyes ?? [(left + right) / 2, top + (foot - top) * 0.15];
  const reach = face ? face.mouth[1] - eyesY : (foot - top) * 0.06;
  const usual = (seat.near * height) / reach;
  const toFoot = (height * (1 - seat.eyes)) / (foot - eyesY);
  const size = Math.min(Math.max(usual, toFoot), usual * nearest);
  const x = width * seat.middle - eyesX * size,
    wanted = Math.max(height * seat.eyes - eyesY * size, height - foot * size),
    y = Math.min(wanted, height * lowestChin - (eyesY + toChin * reach) * size);
  pen.drawImage(picture, x, y, picture.width * size, picture.height * size);
  soften(pen, x, x + picture.width * size);
  fadeOut(pen, y + foot * size);
  const lineAt = (down: number) => (y + down * size) / height;
  const chin = lineAt(eyesY + toChin * reach);
  return { picture: pen.canvas, crown: lineAt(top), chin, near: (reach * size) / height };
}

/** Nobody ends in a straight line above the foot of a picture. */
function fadeOut(pen: Pen, end: number) {
  const { width, height } = pen.canvas;
  if (end >= height) return;
  const begin = end - height * 0.1;
  pen.globalCompositeOperation = "destination-out";
  pen.fillStyle = ramp(pen, [0, begin], [0, end], [0, "rgba(0,0,0,0)"], [1, "#000"]);
  pen.fillRect(0, begin, width, height - begin);
  pen.globalCompositeOperation = "source-over";
}
