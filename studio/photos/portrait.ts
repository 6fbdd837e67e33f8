import type { Canvas, Image } from "@napi-rs/canvas";
import type { LookName } from "../drawings/looks";
import { isMale } from "../figures/person";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { copyOf } from "../renderer/paint";
import { amongPetals } from "./amongPetals";
import { atPlace } from "./atPlace";
import { sitterAsIs } from "./bust";
import { demandHead, demandShoulders, modelFace, soleFace } from "./canSit";
import { exposeTwice } from "./doubleExposure";
import { drawAfter, isDrawable } from "./drawnAfter";
import { lookAtFace } from "./manOrWoman";
import { sitterWith } from "./model";
import { inOil } from "./oil";
import { openPhoto } from "./openPhoto";
import { wearsAlike } from "./ownClothes";
import { beforeWall, inOwnClothes, wallIn } from "./paperPhoto";
import { demandPaperFace } from "./papers";
import { petOn, petSitter } from "./petSitter";
import type { Face } from "./sight";
import { LARGEST, sitterOf } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
  /** They stay in their own clothes, whatever the example wears. */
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
  if (layout !== "card" && keepsClothes) demandShoulders(picture, soleFace(picture));
  else if (subjectOf(text).kind === "animal") petOn(copyOf(picture, LARGEST));
  else if (layout === "card") demandPaper(picture, wish);
  else {
    const face = modelFace(picture);
    demandHead(picture, face, /黑白/.test(text));
    demandSex(picture, face, text);
  }
  return true;
}

/** Papers show people in their own clothes. An example that is chosen for what is worn asks for a photo with that. */
function demandPaper(
  photo: Image,
  { text, keepsClothes }: Pick<Wish & Portrait, "text" | "keepsClothes">,
) {
  const face = soleFace(photo);
  demandPaperFace(photo, face);
  demandHead(photo, face, false);
  inOwnClothes(photo, face, 960, 1280);
  const subject = subjectOf(text);
  if (keepsClothes || subject.kind !== "person" || wearsAlike(photo, face, subject.person)) return;
  throw new Impossible(
    "证件照保留您自己的衣服，照片里穿的和这个模板不一样，请换一张穿着这种衣服的照片，或选别的证件照模板",
  );
}

/** No man is put into a woman's costume. Suits are for everybody. */
function demandSex(photo: Image, face: Face, text: string) {
  const subject = subjectOf(text);
  if (subject.kind !== "person") return;
  const { age, costume } = subject.person;
  if (isMale(age) || costume === "suit" || !lookAtFace(photo, face).isMan) return;
  throw new Impossible("这个模板是女装，照片里看起来是一位男士，请选一个男装的模板");
}

export async function drawPortrait(wish: Wish & Portrait): Promise<Canvas> {
  const { layout, photo, text, seed, width, height, look } = wish;
  if (look) return drawAfter(await openPhoto(photo), { text, seed, width, height, look });
  if (layout === "card") return drawForPapers(wish);
  const given = { text, seed, width, height };
  const sitter = await sitterFor(wish);
  if (layout === "character") return layouts.character({ ...given, sitter });
  const brief = { ...readBrief(text, seed), sitter };
  if (layout === "exposure") return exposeTwice(brief, given);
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

async function drawForPapers({ photo, text, width, height }: Wish & Portrait): Promise<Canvas> {
  const image = await openPhoto(photo);
  return beforeWall(inOwnClothes(image, soleFace(image), width, height), wallIn(text));
}

async function sitterFor({ layout, photo, text, keepsClothes }: Wish & Portrait) {
  const image = await openPhoto(photo);
  if (layout === "character") {
    const sitter = sitterOf(image);
    return sitter.face ? sitterAsIs(image, sitter.face) : sitter;
  }
  if (subjectOf(text).kind === "animal") return petSitter(image);
  return keepsClothes ? sitterAsIs(image, soleFace(image)) : sitterWith(image, modelFace(image));
}
