import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createScene } from "../dancing/scene";
import { figurine } from "../dancing/tricks/figurine";
import { findBody } from "../photos/joints";
import { alphaOf, frameOf, sharesOf } from "../photos/mask";
import { lift } from "../photos/matte";
import { findFace } from "../photos/sight";
import { isCut, outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { range, smooth } from "../renderer/curves";
import { family } from "../renderer/fonts";
import { blank, copyOf, fall, type Pen, type Picture, redraw } from "../renderer/paint";
import { cutShown } from "./cutOut";
import type { Order } from "./orders";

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

/**
 * What hides somebody goes with the old ground, and they would float above the new one. So the photo ends where they
 * are still whole, as a portrait does.
 */
export function aboveHidden(photo: Canvas): Canvas {
  if (!isHidden(photo)) return photo;
  const { width, height } = photo;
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
  const foot = Math.min(...ends) * size;
  if (foot < body.neck[1] + bust * body.metre)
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

/** Whoever is on the photo as a small figure that stands before its box. */
export function asFigurine(photo: Canvas, { quote }: Pick<Order, "quote">): () => Canvas {
  if (!outlineOn(photo)) throw new Impossible("照片里没有找到清晰的主体，做不成手办");
  const { width, height } = photo;
  return () => {
    const pen = createCanvas(width, height).getContext("2d");
    // When it is printed, and before its lacquer sparkles.
    figurine(createScene(photo, { width, height, seconds: 6 }, undefined, true))(pen, 7.2);
    if (quote) nameIt(pen, quote);
    return pen.canvas;
  };
}

/** A brass plate before the stand of a figure. */
function nameIt(pen: Pen, name: string) {
  const { width, height } = pen.canvas;
  const high = 0.06 * Math.min(width, height);
  pen.font = `700 ${0.62 * high}px ${family("sans", name)}`;
  pen.textAlign = "center";
  pen.textBaseline = "middle";
  const wide = Math.min(0.9 * width, pen.measureText(name).width + 1.2 * high);
  const [x, y] = [width / 2, 0.945 * height];
  pen.shadowColor = "#0008";
  pen.shadowBlur = 0.3 * high;
  pen.shadowOffsetY = 0.1 * high;
  pen.fillStyle = fall(pen, y - high / 2, y + high / 2, "#f6e3a8", "#c99a3f", "#e9cf83");
  pen.beginPath();
  pen.roundRect(x - wide / 2, y - high / 2, wide, high, 0.15 * high);
  pen.fill();
  pen.shadowColor = "#0000";
  pen.fillStyle = "#3d2a0c";
  pen.fillText(name, x, y, wide - 0.6 * high);
}

/** Before another ground an outline is even over so much of a photo's longer side: nobody's skirt has notches. */
const even = 0.0035;

/** Somebody whose hair had the colour of the wall behind it, so that a new ground doesn't shine through. */
export function firm(subject: Canvas): Canvas {
  const { width, height } = subject;
  const pen = blank(width, height);
  pen.filter = `blur(${even * Math.max(width, height)}px)`;
  pen.drawImage(subject, 0, 0);
  pen.filter = "none";
  const cover = sharesOf(pen.canvas, subject);
  // What fills a notch has the colours beside it.
  pen.drawImage(subject, 0, 0);
  return redraw(pen.canvas, (data) => {
    for (const [dot, share] of cover.entries()) data[4 * dot + 3] = 255 * smooth(0.3, 0.7, share);
  });
}

export const plain =
  (colour: string): Ground =>
  () => {
    const pen = blank(8, 8);
    pen.fillStyle = colour;
    pen.fillRect(0, 0, 8, 8);
    return { ground: pen.canvas, lit: firm };
  };
