import { noteIn } from "../fashion/recipe";
import { type Age, isMale, type Person } from "../figures/person";
import { whoIs } from "../pages/character";
import { lookAtFace } from "../photos/manOrWoman";
import { marksOn } from "../photos/marks";
import { openPhoto } from "../photos/openPhoto";
import { copyOf } from "../renderer/paint";
import { faceOn } from "./faces";

/** Whoever the studio painted on a picture, if it shows one person. */
export function paintedOn(content: Uint8Array): Person | undefined {
  const note = noteIn(Buffer.from(content));
  return note && whoIs(note.text, note.seed);
}

/** Whom a photo shows; null where nobody has a face. Painted people are what their words say. */
export async function ageOn(content: Uint8Array): Promise<Age | null> {
  const photo = await openPhoto(content);
  const painted = paintedOn(content);
  if (painted) return painted.age;
  const picture = copyOf(photo, 1600);
  const face = faceOn(picture);
  if (!face || marksOn(picture, face).sure < 0) return null;
  const { isMan, years } = lookAtFace(picture, face);
  if (years < 13) return isMan ? "boy" : "girl";
  if (years > 62) return isMan ? "grandfather" : "grandmother";
  return isMan ? "man" : "woman";
}

/** Whether a photo shows a man or a woman. */
export async function sexOn(content: Uint8Array): Promise<"man" | "woman" | null> {
  const age = await ageOn(content);
  return age && (isMale(age) ? "man" : "woman");
}
