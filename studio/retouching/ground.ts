import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { findBody } from "../photos/joints";
import { alphaOf, extended, frameOf, sharesOf } from "../photos/mask";
import { lift } from "../photos/matte";
import { meansOf } from "../photos/means";
import { largeParts } from "../photos/parts";
import { findFace, sizeOf } from "../photos/sight";
import { isCut, outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, cropped, type Picture, redraw } from "../renderer/paint";
import { cutShown, nearFaces } from "./cutOut";

/** What was cut out before has no ground: it lies on white, as jpegs and networks know nothing clear. */
export function onWhite(picture: Picture): Canvas {
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, picture.width, picture.height);
  pen.drawImage(picture, 0, 0);
  return pen.canvas;
}

/** Makes clear again what was so before a photo was changed on white. */
export const clearAs = (photo: Picture, changed: Canvas): Canvas =>
  isCut(photo) ? lift(changed, sharesOf(copyOf(photo), changed)) : changed;

/** Draws a ground; whoever is in front of it knows its light. */
export type Ground = (photo: Canvas) => { ground: Canvas; lit?(subject: Canvas): Canvas };

/** Whether somebody sits behind a table or stands behind something else. */
export function isHidden(photo: Canvas): boolean {
  const [outline, face] = [outlineOn(photo), findFace(photo)];
  const body = face && findBody(photo, face);
  if (!outline || !body) return false;
  const { foot } = frameOf(alphaOf(outline.getContext("2d")), outline.width, 128);
  const end = (foot * photo.width) / outline.width;
  const feet = Math.max(...body.ankles.map(([, y]) => y));
  return end < 0.93 * photo.height && feet > end + 0.35 * body.metre;
}

/** A bust reaches so far below the neck at least, in metres. */
const bust = 0.2;

/** Groups are shown so far below their mouths, by the way from their eyes to there. */
const trunk = 5;

/**
 * What hides somebody goes with the old ground, and they would float above the new one. So the photo ends where they
 * are still whole, as a portrait does.
 */
export function aboveHidden(photo: Canvas): Canvas {
  const { width, height } = photo;
  const faces = nearFaces(photo);
  // Between the legs of a group nobody tells people from the ground.
  if (faces.length > 2) {
    const end = Math.max(...faces.map((face) => face.mouth[1] + trunk * sizeOf(face)));
    const foot = Math.round(Math.min(height, end));
    return cropped(photo, { left: 0, right: width, top: 0, foot });
  }
  if (!isHidden(photo)) return photo;
  const body = findBody(photo)!;
  const outline = outlineOn(photo)!;
  const size = width / outline.width;
  const cover = alphaOf(outline.getContext("2d"));
  const [one, other] = body.shoulders.map(([x]) => x / size) as [number, number];
  const columns = range(outline.width).filter(
    (x) => Math.abs(x - (one + other) / 2) < 0.48 * Math.abs(one - other),
  );
  const from = Math.round(body.neck[1] / size);
  // What lies before a chest tears a hole into it.
  const ends = columns.map((x) => {
    const gap = range(outline.height - from).find(
      (row) => cover[(from + row) * outline.width + x]! < 128,
    );
    return from + (gap ?? outline.height - from);
  });
  const least = body.neck[1] + bust * body.metre;
  // Hands hold what was on the table.
  const hands = body.wrists.map(([, y]) => Math.max(least, y - 0.15 * body.metre));
  const foot = Math.min(...ends.map((end) => end * size), ...hands);
  if (foot < least)
    throw new Impossible(
      "人物大半被前面的东西挡住了，换不了背景，可以说“虚化背景”，或换一张没有遮挡的照片",
    );
  const wide = (foot * width) / height;
  const left = Math.min(width - wide, Math.max(0, body.nose[0] - wide / 2));
  const near = blank(width, height);
  near.drawImage(photo, left, 0, wide, foot, 0, 0, width, height);
  return near.canvas;
}

/** Puts the subject of a photo before another ground, where it was and as large as it was. */
export function replaceGround(photo: Canvas, draw: Ground): () => void {
  const cut = cutShown(photo, "照片里没有找到清晰的主体，换不了背景");
  return () => {
    const subject = cut();
    const { ground, lit } = draw(photo);
    const pen = photo.getContext("2d");
    pen.drawImage(ground, 0, 0, photo.width, photo.height);
    pen.drawImage(lit ? lit(subject) : subject, 0, 0);
  };
}

/** Before another ground an outline is even over so much of a photo's longer side: nobody's skirt has notches. */
const even = 0.0035;

/** What shines through somebody and is smaller than so, compared to them, is a hole between curls. */
const curl = 0.002;

/**
 * Somebody before a new ground, which doesn't shine through hair that had the colour of the old one. At their edge
 * lenses mix both: it is cut a little closer, and the colours from within go on up to there.
 */
export function firm(subject: Canvas): Canvas {
  const { width, height } = subject;
  const size = Math.max(width, height);
  const reach = Math.max(1, Math.round(even * size));
  const soften = (values: Float32Array) => meansOf(values, width, height, reach);
  const own = sharesOf(subject, subject);
  const theirs = new Uint8Array(soften(own).map((share) => (share > 0.5 ? 255 : 0)));
  // From 0 outside to 1 within.
  const depth = soften(Float32Array.from(largeParts(theirs, width, 0, curl), (all) => all / 255));
  const covered = (picture: Canvas, shareAt: (dot: number) => number) =>
    redraw(picture, (data) => {
      for (let dot = 0; dot < depth.length; dot++) data[4 * dot + 3] = 255 * shareAt(dot);
    });
  const inner = covered(
    copyOf(subject),
    (dot) => +(own[dot]! > 0.2) * smooth(0.94, 1, depth[dot]!),
  );
  const pen = extended(inner, [3 * even, even], size);
  pen.drawImage(inner, 0, 0);
  return covered(pen.canvas, (dot) => smooth(0.5, 0.9, depth[dot]!));
}

export const plain =
  (colour: string): Ground =>
  () => {
    const pen = blank(8, 8);
    pen.fillStyle = colour;
    pen.fillRect(0, 0, 8, 8);
    return { ground: pen.canvas, lit: firm };
  };
