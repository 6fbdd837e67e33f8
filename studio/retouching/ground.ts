import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { createScene } from "../dancing/scene";
import { figurine } from "../dancing/tricks/figurine";
import { findBody } from "../photos/joints";
import { alphaOf, frameOf, sharesOf } from "../photos/mask";
import { lift } from "../photos/matte";
import { findFace } from "../photos/sight";
import { light } from "../photos/sitter";
import { isCut, outlineOn } from "../photos/subject";
import { readBrief } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paintScene } from "../picture/picture";
import { Impossible } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { readWish } from "../words/readWish";
import { cutShown } from "./cutOut";

/** The longer side at which a ground is painted: it lies out of focus. */
const painted = 1200;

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

/** What hides somebody goes with the old ground, and they would float above the new one. */
export function demandFree(photo: Canvas) {
  if (isHidden(photo))
    throw new Impossible("人物被前面的东西挡住了一截，换背景后会悬在半空，请换一张没有遮挡的照片");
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

/** A place as words tell it, behind someone. */
export const sceneOf =
  (words: string, seed = 3): Ground =>
  ({ width, height }) => {
    // Photos are taken by day, unless the wish says otherwise.
    const isTold = readWish(words).words.some(({ draws }) => draws.mood);
    const brief = {
      ...readBrief(isTold ? words : `${words} 白天`, seed),
      subject: { kind: "view" } as const,
    };
    const size = Math.min(1, painted / Math.max(width, height));
    const { back } = paintScene(brief, Math.round(width * size), Math.round(height * size));
    const ground = createCanvas(back.width, back.height);
    const pen = ground.getContext("2d");
    const soft = Math.max(back.width, back.height) * 0.004;
    pen.filter = `blur(${soft}px)`;
    // Skies and seas have little that chance could place: it also chooses how near to them one stands.
    const random = createRandom(seed);
    const near = random.between(1.1, 1.5);
    const [wide, high] = [back.width * near, back.height * near];
    pen.drawImage(
      back,
      random.between(0.2, 0.8) * (back.width - wide),
      back.height + 2 * soft - high,
      wide,
      high,
    );
    return { ground, lit: (subject) => light(subject, moodOf(brief), true) };
  };

/** Whoever is on the photo as a small figure that stands before its box. */
export function asFigurine(photo: Canvas): () => Canvas {
  if (!outlineOn(photo)) throw new Impossible("照片里没有找到清晰的主体，做不成手办");
  const { width, height } = photo;
  return () => {
    const pen = createCanvas(width, height).getContext("2d");
    figurine(createScene(photo, { width, height, seconds: 6 }, undefined, true))(pen, 8.3);
    return pen.canvas;
  };
}

export const plain =
  (colour: string): Ground =>
  () => {
    const ground = createCanvas(8, 8);
    const pen = ground.getContext("2d");
    pen.fillStyle = colour;
    pen.fillRect(0, 0, 8, 8);
    return { ground };
  };

/** The same ground, out of focus. What the subject hides doesn't shine around it. */
export const blurred: Ground = (photo) => {
  const small = copyOf(photo, painted);
  const subject = outlineOn(photo);
  const ground = createCanvas(small.width, small.height);
  const pen = ground.getContext("2d");
  const reach = Math.max(small.width, small.height) * 0.014;
  const free = copyOf(small);
  const hole = free.getContext("2d");
  hole.globalCompositeOperation = "destination-out";
  if (subject) hole.drawImage(subject, 0, 0, small.width, small.height);
  pen.filter = `blur(${reach}px)`;
  // Each layer fills more of the hole with what is beside it.
  for (let layer = 0; layer < 12; layer++) pen.drawImage(free, 0, 0);
  pen.filter = "none";
  pen.globalCompositeOperation = "destination-over";
  pen.drawImage(small, 0, 0);
  return { ground };
};
