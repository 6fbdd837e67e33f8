import type { Canvas } from "@napi-rs/canvas";
import { type Body, findBody } from "../photos/joints";
import { alphaOf, extended, frameOf, sharesOf } from "../photos/mask";
import { lift } from "../photos/matte";
import { meansOf } from "../photos/means";
import { largeParts } from "../photos/parts";
import { findAllFaces, sizeOf } from "../photos/sight";
import { isCut, outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import { blank, copyOf, cropped, type Picture, redraw } from "../renderer/paint";
import { cutShown, nearFaces } from "./cutOut";

/** Makes clear again what was so before a photo was changed on white. */
export const clearAs = (photo: Picture, changed: Canvas): Canvas =>
  isCut(photo) ? lift(changed, sharesOf(copyOf(photo), changed)) : changed;

/** Says no where there is no ground that could change. */
export function demandGround(photo: Picture) {
  if (isCut(photo)) throw new Impossible("这张图片没有背景，可以先换上一个，例如“背景换成海边”");
}

/** Draws a ground; whoever is in front of it knows its light. */
export type Ground = (photo: Canvas) => { ground: Canvas; lit?(subject: Canvas): Canvas };

/** Whether somebody sits behind a table or stands behind something else. */
export function isHidden(photo: Canvas): boolean {
  const [outline, body] = [outlineOn(photo), bodyOn(photo)];
  if (!outline || !body) return false;
  const { width, height } = photo;
  const size = width / outline.width;
  const end = size * frameOf(alphaOf(outline.getContext("2d")), outline.width, 128).foot;
  const feet = Math.max(...body.ankles.map(([, y]) => y));
  if (feet < height) return end < 0.93 * height && feet > end + 0.35 * body.metre;
  // Whoever goes on below the photo is seen down to its edge, unless a table tears a hole into their chest.
  const ends = chestEnds(outline, body, size).sort((one, other) => one - other);
  const chest = ends[ends.length >> 1] ?? end;
  return Math.min(end, chest < body.waist[1] ? chest : end) < 0.97 * height;
}

/** The body of whoever a photo shows best. */
function bodyOn(photo: Canvas): Body | undefined {
  const [face] = findAllFaces(photo);
  return face && findBody(photo, face, true);
}

/** How far down a chest is seen without a gap, in each column of its middle: what lies before it tears a hole. */
function chestEnds(outline: Canvas, { shoulders, neck }: Body, size: number) {
  const cover = alphaOf(outline.getContext("2d"));
  const [one, other] = shoulders.map(([x]) => x / size) as [number, number];
  const from = Math.round(neck[1] / size);
  return range(outline.width)
    .filter((x) => Math.abs(x - (one + other) / 2) < 0.48 * Math.abs(one - other))
    .map((x) => {
      const rows = range(outline.height - from);
      const gap = rows.find((row) => cover[(from + row) * outline.width + x]! < 128);
      return (from + (gap ?? rows.length)) * size;
    });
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
  const body = bodyOn(photo)!;
  const outline = outlineOn(photo)!;
  const least = body.neck[1] + bust * body.metre;
  // Hands hold what was on the table.
  const hands = body.wrists.map(([, y]) => Math.max(least, y - 0.15 * body.metre));
  const foot = Math.min(...chestEnds(outline, body, width / outline.width), ...hands);
  if (foot < least)
    throw new Impossible(
      "人物大半被前面的东西挡住了，抠不完整，可以说“虚化背景”，或换一张没有遮挡的照片",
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
