import type { Canvas, Image } from "@napi-rs/canvas";
import { openClear } from "../photos/openPhoto";
import { isCut } from "../photos/subject";
import { Impossible } from "../refusal";
import { copyOf, onWhite } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { type Translation, translate } from "../translating/translate";
import { cutOut, type Kept } from "./cutOut";
import { showDetails } from "./details";
import { edit } from "./edit";
import { demandRoom, type Expansion, expand } from "./expand";
import { aboveHidden, clearAs } from "./ground";
import { decorate, type Interior } from "./interior";
import { makeOver } from "./makeover";
import { repair } from "./repair";
import { clearer } from "./sharpen";

/** What can be made of a photo. */
export type Change =
  /** What stands in front, or only the people or the goods there, on transparent ground. */
  | { kind: "cutout"; kept?: Kept }
  /** More of what lies around it. */
  | ({ kind: "expand" } & Expansion)
  /** Without scratches, folds and yellow. */
  | { kind: "repair" }
  /** Clearer, and larger if it is small. */
  | { kind: "sharpen" }
  /** As an instruction says: "把背景换成海边". */
  | { kind: "edit"; text: string }
  /** A room or a plan in another style. */
  | ({ kind: "interior" } & Interior)
  /** The same with its words in another language. */
  | ({ kind: "translation" } & Translation)
  /** A page on which a shop shows a product. */
  | { kind: "details"; text: string }
  /** A card about someone's looks. */
  | { kind: "makeover"; text: string };

export interface Retouching {
  photo: Uint8Array;
  change: Change;
  /** Decides what a wish leaves open. */
  seed?: number;
}

/** Hears how much is done, 0 to 1. */
type Tell = (done: number) => void;
/** What is left to do. Another seed may give another picture. */
interface Work {
  make(): Canvas | Promise<Canvas>;
  isVaried?: boolean;
}

/** Looks at a photo and says no if a change can't be made; what is left to do follows. */
async function prepare(photo: Image, change: Change, seed: number, tell?: Tell): Promise<Work> {
  const whole = onWhite(photo);
  switch (change.kind) {
    case "cutout": {
      // What hides somebody stays behind, and so does what it hides.
      const shown = change.kept === "people" ? aboveHidden(copyOf(photo)) : photo;
      return { make: cutOut(shown, change.kept ?? "all") };
    }
    case "expand":
      demandRoom(whole, change);
      return { make: () => expand(whole, change) };
    case "repair": {
      // Only the result tells whether one would see a difference, here and below.
      const mended = repair(whole);
      return { make: () => clearAs(photo, mended) };
    }
    case "sharpen": {
      const clear = clearer(whole, tell);
      return { make: () => clearAs(photo, clear) };
    }
    case "edit":
      return edit(photo, change.text, seed);
    case "interior":
      return decorate(whole, change, seed);
    case "translation":
      return { make: await translate(whole, change) };
    case "details":
      return { make: showDetails(photo, change.text) };
    case "makeover":
      return { make: makeOver(whole, change.text) };
  }
}

/** Whether a change can be made is known before anyone pays for it, and whether another seed changes anything. */
export async function isPossible({ photo, change, seed = 3 }: Retouching) {
  const { isVaried } = await prepare(await openClear(photo), change, seed);
  return isVaried ? "varied" : "certain";
}

/** Nobody pays for a photo that comes back as it was: some dots have to change so much that one sees it. */
function demandChange(photo: Canvas, picture: Canvas) {
  if (photo.width !== picture.width || photo.height !== picture.height) return;
  const [{ data }, made] = [pixelsOf(photo), pixelsOf(picture)];
  if (data.filter((dot, at) => differ(dot, made.data[at]!) > 15).length < 20)
    throw new Impossible("照片本来就是这样，改完看不出变化，不用花点数");
}

export async function retouch(order: Retouching, tell: Tell): Promise<Uint8Array> {
  const { change, seed = 3 } = order;
  const photo = await openClear(order.photo);
  const { make } = await prepare(photo, change, seed, tell);
  const picture = await make();
  if (change.kind === "cutout") return picture.encode("png");
  const whole = onWhite(picture);
  // What was cut out before stays so, unless it got a ground, which is a change even if it is white.
  const [wasClear, isClear] = [isCut(photo), isCut(picture)];
  if (wasClear === isClear) demandChange(onWhite(photo), whole);
  return wasClear && isClear ? picture.encode("png") : whole.encode("jpeg", 92);
}
