import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { cropped, type Picture } from "../renderer/paint";
import { onFace, placeOf } from "../talking/place";
import { bustOn } from "./bust";
import { between, distance, findBody } from "./joints";
import { marksOn } from "./marks";
import { alphaOf } from "./mask";
import { type Near, nearOn } from "./near";
import { LEANING, leanOf } from "./papers";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { cheeksOn, isColoured, isColourless } from "./skin";
import { outlineOn } from "./subject";

/** How wide a face is, in dots of the photo as it came: smaller ones are blurred in a portrait. */
const SMALLEST = 90;
/** How far from the eyes a portrait shows what is beside somebody, in parts of the way to the mouth. */
const BESIDE = 6;
/** Fingers end so many forearms from an elbow. */
const FINGERS = 1.5;

const leaning = "照片里的头歪得太多，请换一张坐直、能看到肩膀的正面照片";

/** The face of whom a photo is of, if large and whole enough for a portrait; fails in words for the user if not. */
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
  if (Math.abs(placeOf(face).sin) > 0.56) throw new Impossible(leaning);
  if (hasRaisedHand(photo, face))
    throw new Impossible("照片里举着的手会一起入镜，请换一张正对镜头、双手放下来的照片");
  return face;
}

/** Whether a face looks aside: neither its shape nor all of its hair is seen. */
export function isTurned(photo: Picture, face: Face): boolean {
  const place = placeOf(face);
  const [left, right] = marksOn(photo, face).sides.map((side) => onFace(place, side)[0]);
  return Math.abs(left! + right!) > 0.8;
}

/** Someone who is seen so well that clothes and hats of an example can be put on them; fails in the same way. */
export function modelFace(photo: Picture): Face {
  const face = soleFace(photo);
  if (isTurned(photo, face))
    throw new Impossible(
      "换装需要正面照片，这张照片里的脸转向一边，请换一张正对镜头、看得到两只耳朵或两侧头发的照片",
    );
  // Clothes are cut for who sits upright.
  if (Math.abs(leanOf(marksOn(photo, face))) > LEANING) throw new Impossible(leaning);
  return face;
}

/** Whether others stand so near that they would come along. */
function isCrowded({ canvas, face: { eyes, mouth } }: Near): boolean {
  const outline = outlineOn(canvas);
  if (!outline) return false;
  const pen = outline.getContext("2d");
  const size = outline.width / canvas.width;
  const unit = distance(eyes, mouth);
  const [x, y] = eyes;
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

/** Whether a hand is surely seen beside a head; hidden ones and those outside of a photo are only guessed. */
function hasRaisedHand(photo: Picture, face: Face): boolean {
  const body = findBody(photo, face);
  if (!body) return false;
  const { elbows, wrists, shoulders } = body;
  const heights = shoulders.map(([, y]) => y);
  return ([0, 1] as const).some((side) => {
    const [elbow, wrist] = [elbows[side], wrists[side]];
    // A hand in somebody's hair is hardly seen, but their elbow is.
    if (elbow[1] < Math.min(...heights) && elbow[2] > 0.9 && wrist[2] > 0.4) return true;
    const [x, y] = between(elbow, wrist, FINGERS);
    const isHigh = wrist[2] > 0.85 && y < Math.max(...heights);
    return isHigh && Math.abs(x - face.eyes[0]) < BESIDE * sizeOf(face);
  });
}

/**
 * Says no to a head that others would come along with, and to skin that has no natural colour, unless the picture has
 * none either.
 */
export function demandHead(photo: Picture, face: Face, isGrey: boolean) {
  const near = nearOn(photo, face, false);
  if (isCrowded(near)) throw new Impossible("照片里有人或东西紧挨着头部，请换一张单人照片");
  const cheeks = cheeksOn(near.canvas, near.marks, distance(near.face.eyes, near.face.mouth));
  if (!isGrey && cheeks.every(isColourless))
    throw new Impossible("这是一张黑白照片，放进彩色的画面会不自然，请换一张彩色照片");
  if (!isGrey && isColoured(cheeks))
    throw new Impossible("照片里的灯光有颜色，肤色会不自然，请换一张白天或普通灯光下拍的照片");
}

/** So much of the room around a shoulder is half seen through at most, at the edge of cloth and in hair on it. */
const FADED = 0.14;

/** Whether shoulders are hardly told from what is behind them: they would be missing, or fade away. */
function losesShoulders(photo: Picture, face: Face): boolean {
  const { picture, near, unit } = bustOn(photo, face);
  const pen = picture.getContext("2d");
  const body = findBody(near.canvas, near.face);
  if (!body) return false;
  return body.shoulders.some((shoulder) => {
    if (shoulder[2] <= 0.6) return false;
    const [x, y] = between(shoulder, body.neck, 0.3);
    const low = y + 0.6 * unit;
    const isThere = x >= 0 && x < picture.width && low < picture.height;
    if (isThere && pen.getImageData(x, low, 1, 1).data[3]! < 128) return true;
    // Dark cloth often ends well only beside the neck.
    const [outer] = between(shoulder, body.neck, -0.35);
    const [left, right] = [Math.min(x, outer), Math.max(x, outer)];
    const around = { left, right, top: y - unit, foot: y + 1.5 * unit };
    const cover = alphaOf(cropped(picture, around).getContext("2d"));
    return cover.filter((share) => share > 25 && share < 230).length > FADED * cover.length;
  });
}

/** Says no to such shoulders. */
export function demandShoulders(photo: Picture, face: Face) {
  if (losesShoulders(photo, face))
    throw new Impossible("照片里的肩膀和背景分不清，请换一张肩膀清楚、旁边没有别人的照片");
}
