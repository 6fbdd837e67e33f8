import type { Canvas, Image } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import type { Subject } from "../picture/subject";
import { copyOf, cropped, type Dot } from "../renderer/paint";
import { sharpen } from "../retouching/sharpen";
import { forPapers, type Model } from "./dressing";
import { distance } from "./joints";
import { lookAtFace } from "./manOrWoman";
import { marksOn } from "./marks";
import { demandHair, modelFace, modelOn, wearerOn } from "./model";
import { openPhoto } from "./openPhoto";
import { demandPaperFace, leanOf } from "./papers";
import { petOn, petSitter } from "./petSitter";
import type { Face } from "./sight";
import { LARGEST, type Sitter } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

/** A face with more dots than this from its eyes to its mouth is sharp in a portrait. */
const SHARP = 110;

const subjectOf = (text: string) => readBrief(text, 1).subject;

/** Whether someone or a pet on a photo can take the place of the one in an example; fails in words for the user if not. */
export async function canPortray({ photo, layout, text }: Portrait & Pick<Wish, "text">) {
  const image = await openPhoto(photo);
  const picture = copyOf(image, LARGEST);
  const subject = subjectOf(text);
  if (subject.kind === "animal") petOn(picture);
  else {
    const face = modelFace(picture, image.width / picture.width);
    if (layout === "card") demandPaperFace(picture, face);
    demandHair(picture, face);
  }
  return true;
}

export async function drawPortrait({ layout, photo, ...wish }: Wish & Portrait): Promise<Canvas> {
  const sitter = await sitterFor(layout, photo, subjectOf(wish.text));
  const { model, face, picture } = sitter;
  if (layout === "card" && model && face)
    sitter.model = forPapers(model, !lookAtFace(picture, face).isMan);
  if (layout !== "picture") return layouts[layout]({ ...wish, sitter });
  return paint({ ...readBrief(wish.text, wish.seed), sitter }, wish.width, wish.height);
}

async function sitterFor(layout: Portrait["layout"], photo: Uint8Array, subject: Subject) {
  if (layout === "character") return wearerOn(await openPhoto(photo));
  return subject.kind === "animal" ? petSitter(await openPhoto(photo)) : portrayable(photo);
}

export async function portrayable(photo: Uint8Array): Promise<Sitter> {
  const image = await openPhoto(photo);
  const picture = copyOf(image, LARGEST);
  const { width, height } = picture;
  const size = image.width / width;
  const face = modelFace(picture, size);
  const onImage = ([x, y]: Dot): Dot => [x * size, y * size];
  const found = modelFrom(image, { eyes: onImage(face.eyes), mouth: onImage(face.mouth) });
  const model = { ...found, lean: leanOf(marksOn(picture, face)) };
  return { picture, left: 0, right: width, top: 0, foot: height, face, model };
}

/** Takes a head out of a photo; a small one gets clear before. */
function modelFrom(image: Image, { eyes, mouth }: Face): Model {
  const unit = distance(eyes, mouth);
  if (unit > SHARP) return modelOn(image, { eyes, mouth });
  const left = Math.max(0, Math.round(eyes[0] - 5 * unit)),
    top = Math.max(0, Math.round(eyes[1] - 4 * unit)),
    right = Math.min(image.width, Math.round(eyes[0] + 5 * unit)),
    foot = Math.min(image.height, Math.round(eyes[1] + 7 * unit));
  const clear = sharpen(cropped(image, { left, right, top, foot }));
  const times = clear.width / (right - left);
  const onClear = ([x, y]: Dot): Dot => [(x - left) * times, (y - top) * times];
  return modelOn(clear, { eyes: onClear(eyes), mouth: onClear(mouth) });
}
