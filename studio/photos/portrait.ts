import type { Canvas } from "@napi-rs/canvas";
import type { LookName } from "../drawings/looks";
import { layouts } from "../pages/layouts";
import { type Brief, readBrief, type Wish, withShot } from "../picture/brief";
import { paint, paintLayers } from "../picture/picture";
import { blank, copyOf } from "../renderer/paint";
import { amongPetals } from "./amongPetals";
import { sitterAsIs } from "./bust";
import { exposeTwice } from "./doubleExposure";
import { drawAfter, isDrawable } from "./drawnAfter";
import { lookAtFace } from "./manOrWoman";
import { demandHead, modelFace, sitterWith, soleFace, wearerOn } from "./model";
import { openPhoto } from "./openPhoto";
import { paperModel, wearsSuit } from "./paperModel";
import { beforeWall, inOwnClothes, wallIn } from "./paperPhoto";
import { demandPaperFace } from "./papers";
import { petOn, petSitter } from "./petSitter";
import { LARGEST } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
  /** They stay in their own clothes, on papers only where the photo shows these well. */
  keepsClothes?: boolean;
  /** Set where it becomes a drawing of them in this look, after a user's own words. */
  look?: LookName;
}

const subjectOf = (text: string) => readBrief(text, 1).subject;

/** Whether someone or a pet on a photo can take the place of the one in an example; fails in words for the user if not. */
export async function canPortray(wish: Portrait & Pick<Wish, "text">) {
  const { photo, layout, text, look, keepsClothes } = wish;
  const picture = await openPhoto(photo);
  if (look) return isDrawable(picture, text);
  if (layout === "exposure" || ((layout === "picture" || layout === "petals") && keepsClothes))
    soleFace(picture);
  else if (subjectOf(text).kind === "animal") petOn(copyOf(picture, LARGEST));
  else {
    const face = modelFace(picture);
    if (layout === "card") demandPaperFace(picture, face);
    demandHead(picture, face, /黑白/.test(text));
  }
  return true;
}

export async function drawPortrait(wish: Wish & Portrait): Promise<Canvas> {
  const { layout, photo, text, seed, width, height, look } = wish;
  if (look) return drawAfter(await openPhoto(photo), { text, seed, width, height, look });
  if (layout === "card") return drawForPapers(wish);
  if (layout === "exposure") {
    const picture = await openPhoto(photo);
    return exposeTwice(picture, soleFace(picture), wish);
  }
  const sitter = await sitterFor(wish);
  if (layout === "petals") return amongPetals({ text, seed, width, height }, sitter);
  if (layout !== "picture") return layouts[layout]({ text, seed, width, height, sitter });
  return paint({ ...readBrief(text, seed), sitter }, width, height);
}

async function drawForPapers({ photo, keepsClothes, ...wish }: Wish & Portrait): Promise<Canvas> {
  const { text, seed, width, height } = wish;
  const image = await openPhoto(photo);
  const face = modelFace(image);
  const brief = withShot(readBrief(`${text} 证件照`, seed), "close");
  const hasOwn = keepsClothes || (isPlainSuit(brief) && wearsSuit(image, face));
  const own = hasOwn && inOwnClothes(image, face, width, height);
  if (own) return beforeWall(own, wallIn(text));
  const model = { ...paperModel(image, face), isWoman: !lookAtFace(image, face).isMan };
  const sitter = {
    picture: copyOf(image, LARGEST),
    left: 0,
    right: 1,
    top: 0,
    foot: 1,
    face,
    model,
  };
  const worn = { ...brief, mood: "studio", sitter } as const;
  return beforeWall(
    paintLayers(worn, width, height).subject ?? blank(width, height).canvas,
    wallIn(text),
  );
}

/** A suit without a hat, which many people wear already. */
const isPlainSuit = ({ subject }: Brief) =>
  subject.kind === "person" && subject.person.costume === "suit" && !subject.person.headwear;

async function sitterFor({ layout, photo, text, keepsClothes }: Wish & Portrait) {
  const image = await openPhoto(photo);
  if (layout === "character") return wearerOn(image);
  if (subjectOf(text).kind === "animal") return petSitter(image);
  return keepsClothes ? sitterAsIs(image, soleFace(image)) : sitterWith(image, modelFace(image));
}
