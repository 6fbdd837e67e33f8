import type { Canvas } from "@napi-rs/canvas";
import type { LookName } from "../drawings/looks";
import { layouts } from "../pages/layouts";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { isAllowed } from "../refusal";
import { copyOf, type Picture } from "../renderer/paint";
import { amongPetals } from "./amongPetals";
import { atPlace, groundOf, isPhoto } from "./atPlace";
import { demandHead, demandShoulders, modelFace, soleFace } from "./canSit";
import { exposeTwice } from "./doubleExposure";
import { drawAfter, isDrawable } from "./drawnAfter";
import { cutOf } from "./jacket";
import { fitted } from "./madeFor";
import { sitterAsIs, sitterWith } from "./model";
import { openPhoto } from "./openPhoto";
import { paperPhoto } from "./paperPhoto";
import { petOn, petSitter } from "./petSitter";
import { LARGEST, sitterOf } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
  /** They stay in their own clothes where those of the example wouldn't look real on them. */
  keepsClothes?: boolean;
  /** Set where it becomes a drawing of them in this look, after a user's own words. */
  look?: LookName;
}

const subjectOf = (text: string) => readBrief(text, 1).subject;

/** Whether someone or a pet on a photo can take the place of an example's; fails in words for the user if not. */
export async function canPortray(wish: Portrait & Pick<Wish, "text">) {
  const { photo, layout, text, look } = wish;
  const picture = await openPhoto(photo);
  if (look) return isDrawable(picture, text);
  const subject = subjectOf(text);
  if (layout === "card") paperPhoto(picture, wish, 960, 1280);
  else if (subject.kind === "animal") petOn(copyOf(picture, LARGEST));
  else {
    const face = soleFace(picture);
    demandHead(picture, face, /黑白/.test(text));
    if (keepsOwn(picture, wish)) demandShoulders(picture, face);
    else if (subject.kind === "person") fitted(picture, subject.person);
  }
  return true;
}

/** Whether someone stays in what they wear, because the clothes of an example aren't for them. */
function keepsOwn(
  photo: Picture,
  { text, keepsClothes }: Pick<Wish & Portrait, "text" | "keepsClothes">,
) {
  const subject = subjectOf(text);
  if (!keepsClothes || subject.kind !== "person") return false;
  const { person } = subject;
  return !cutOf(person) || !isAllowed(() => fitted(photo, person));
}

export async function drawPortrait(wish: Wish & Portrait): Promise<Canvas> {
  const { layout, photo, text, seed, width, height, look } = wish;
  if (look) return drawAfter(await openPhoto(photo), { text, seed, width, height, look });
  if (layout === "card") return paperPhoto(await openPhoto(photo), wish, width, height);
  const given = { text, seed, width, height };
  const image = await openPhoto(photo);
  if (layout === "character") return layouts.character({ ...given, sitter: sitterAlone(image) });
  const brief = readBrief(text, seed);
  const { subject } = brief;
  if (subject.kind === "animal") brief.sitter = petSitter(image);
  else if (keepsOwn(image, wish)) brief.sitter = sitterAsIs(image, soleFace(image));
  else {
    if (subject.kind === "person") subject.person = fitted(image, subject.person);
    brief.sitter = sitterWith(image, modelFace(image));
  }
  const behind = await groundOf(given);
  if (layout === "exposure") return exposeTwice(brief, given, behind);
  const paintIt = isPhoto(brief) && brief.setting !== "studio" ? atPlace : paintAll;
  return (layout === "petals" ? amongPetals : paintIt)(brief, given, behind);
}

const paintAll = (brief: Brief, { width, height }: Wish) => paint(brief, width, height);

function sitterAlone(photo: Picture) {
  const sitter = sitterOf(photo);
  return sitter.face ? sitterAsIs(photo, sitter.face) : sitter;
}
