import type { Canvas } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import type { Subject } from "../picture/subject";
import { copyOf, type Dot } from "../renderer/paint";
import { forPapers } from "./dressing";
import { lookAtFace } from "./manOrWoman";
import { marksOn } from "./marks";
import { demandHead, modelFace, modelOn, wearerOn } from "./model";
import { openPhoto } from "./openPhoto";
import { demandPaperFace, leanOf } from "./papers";
import { petOn, petSitter } from "./petSitter";
import { LARGEST, type Sitter } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

/** Heads on papers are so much smaller than in other portraits: all of their hair is to be seen. */
const ROOM = 1.12;

const subjectOf = (text: string) => readBrief(text, 1).subject;

/** Whether someone or a pet on a photo can take the place of the one in an example; fails in words for the user if not. */
export async function canPortray({ photo, layout, text }: Portrait & Pick<Wish, "text">) {
  const picture = await openPhoto(photo);
  if (subjectOf(text).kind === "animal") petOn(copyOf(picture, LARGEST));
  else {
    const face = modelFace(picture);
    if (layout === "card") demandPaperFace(picture, face);
    demandHead(picture, face, /黑白/.test(text));
  }
  return true;
}

export async function drawPortrait({ layout, photo, ...wish }: Wish & Portrait): Promise<Canvas> {
  const sitter = await sitterFor(layout, photo, subjectOf(wish.text));
  const { model, face, picture } = sitter;
  if (layout === "card" && model && face) {
    const { unit, jaw } = model;
    const small = { ...model, unit: ROOM * unit, jaw: jaw / ROOM };
    sitter.model = forPapers(small, !lookAtFace(picture, face).isMan);
  }
  if (layout !== "picture") return layouts[layout]({ ...wish, sitter });
  return paint({ ...readBrief(wish.text, wish.seed), sitter }, wish.width, wish.height);
}

async function sitterFor(layout: Portrait["layout"], photo: Uint8Array, subject: Subject) {
  if (layout === "character") return wearerOn(await openPhoto(photo));
  return subject.kind === "animal" ? petSitter(await openPhoto(photo)) : portrayable(photo);
}

async function portrayable(photo: Uint8Array): Promise<Sitter> {
  const image = await openPhoto(photo);
  const face = modelFace(image);
  const model = { ...modelOn(image, face), lean: leanOf(marksOn(image, face)) };
  const picture = copyOf(image, LARGEST);
  const { width, height } = picture;
  const onPicture = ([x, y]: Dot): Dot => [(x * width) / image.width, (y * height) / image.height];
  const seen = { eyes: onPicture(face.eyes), mouth: onPicture(face.mouth) };
  return { picture, left: 0, right: width, top: 0, foot: height, face: seen, model };
}
