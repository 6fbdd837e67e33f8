import { noteIn } from "../fashion/recipe";
import { isMalePerson, whoIs } from "../pages/character";
import { isMan } from "../photos/manOrWoman";
import { openPhoto } from "../photos/openPhoto";
import { copyOf } from "../renderer/paint";
import { faceOn } from "./faces";

/** Whether a photo shows a man or a woman; null where nobody has a face. Painted people are what their words say. */
export async function sexOn(content: Uint8Array): Promise<"man" | "woman" | null> {
  const photo = await openPhoto(content);
  const note = noteIn(Buffer.from(content));
  const painted = note && whoIs(note.text, note.seed);
  if (painted) return isMalePerson(painted) ? "man" : "woman";
  const picture = copyOf(photo, 1600);
  const face = faceOn(picture);
  return face ? ((await isMan(picture, face)) ? "man" : "woman") : null;
}
