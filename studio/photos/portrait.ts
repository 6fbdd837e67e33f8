import type { Canvas } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import type { Subject } from "../picture/subject";
import { copyOf, type Dot } from "../renderer/paint";
import { modelFace, modelOn, wearerOn } from "./model";
import { openPhoto } from "./openPhoto";
import { petOn, petSitter } from "./petSitter";
import { LARGEST, type Sitter } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

const subjectOf = (text: string) => readBrief(text, 1).subject;

/** Whether someone or a pet on a photo can take the place of the one in an example; fails in words for the user if not. */
export async function canPortray({ photo, text }: Pick<Portrait & Wish, "photo" | "text">) {
  const image = await openPhoto(photo);
  const picture = copyOf(image, LARGEST);
  const subject = subjectOf(text);
  if (subject.kind === "animal") petOn(picture, subject);
  else modelFace(picture, image.width / picture.width);
  return true;
}

export async function drawPortrait({ layout, photo, ...wish }: Wish & Portrait): Promise<Canvas> {
  const sitter = await sitterFor(layout, photo, subjectOf(wish.text));
  if (layout !== "picture") return layouts[layout]({ ...wish, sitter });
  return paint({ ...readBrief(wish.text, wish.seed), sitter }, wish.width, wish.height);
}

async function sitterFor(layout: Portrait["layout"], photo: Uint8Array, subject: Subject) {
  if (layout === "character") return wearerOn(await openPhoto(photo));
  return subject.kind === "animal"
    ? petSitter(await openPhoto(photo), subject)
    : portrayable(photo);
}

export async function portrayable(photo: Uint8Array): Promise<Sitter> {
  const image = await openPhoto(photo);
  const picture = copyOf(image, LARGEST);
  const size = image.width / picture.width;
  const face = modelFace(picture, size);
  const onImage = ([x, y]: Dot): Dot => [x * size, y * size];
  const model = modelOn(image, { eyes: onImage(face.eyes), mouth: onImage(face.mouth) });
  const { width, height } = picture;
  return { picture, left: 0, right: width, top: 0, foot: height, face, model };
}
