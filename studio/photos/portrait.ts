import type { Canvas } from "@napi-rs/canvas";
import type { LookName } from "../drawings/looks";
import { layouts } from "../pages/layouts";
import { type Brief, readBrief, type Wish, withShot } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { copyOf } from "../renderer/paint";
import { amongPetals } from "./amongPetals";
import { atPlace } from "./atPlace";
import { sitterAsIs } from "./bust";
import { demandHead, modelFace, soleFace } from "./canSit";
import { exposeTwice } from "./doubleExposure";
import { drawAfter, isDrawable } from "./drawnAfter";
import { dress } from "./dressing";
import { lookAtFace } from "./manOrWoman";
import { modelOn, sitterWith, wearerOn } from "./model";
import { inOil } from "./oil";
import { openPhoto } from "./openPhoto";
import { isTidy, wearsSuit } from "./ownClothes";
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
  const given = { text, seed, width, height };
  if (layout === "exposure") {
    const picture = await openPhoto(photo);
    return exposeTwice(picture, soleFace(picture), given);
  }
  const sitter = await sitterFor(wish);
  if (layout === "character") return layouts.character({ ...given, sitter });
  const brief = { ...readBrief(text, seed), sitter };
  const isPainted = sitter.model || sitter.pet || brief.setting === "studio";
  const picture =
    layout === "petals"
      ? amongPetals(brief, given)
      : isPainted
        ? paint(brief, width, height)
        : atPlace(brief, given);
  // What was drawn for someone to wear is painted with one brush with them.
  return sitter.model ? inOil(picture) : picture;
}

async function drawForPapers({ photo, keepsClothes, ...wish }: Wish & Portrait): Promise<Canvas> {
  const { text, seed, width, height } = wish;
  const image = await openPhoto(photo);
  const face = modelFace(image);
  const brief = withShot(readBrief(`${text} 证件照`, seed), "close");
  const hasOwn = keepsClothes || (isPlainSuit(brief) && wearsSuit(image, face));
  const own = hasOwn && isTidy(image, face) && inOwnClothes(image, face, width, height);
  if (own) return beforeWall(own, wallIn(text));
  const { subject } = brief;
  if (subject.kind !== "person") throw new Error("Only people have papers.");
  const model = { ...modelOn(image, face), isWoman: !lookAtFace(image, face).isMan };
  const mood = moodOf({ ...brief, mood: "studio" });
  const { person } = subject;
  return beforeWall(
    dress(model, width, height, { mood, person, headroom: "papers" }),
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
