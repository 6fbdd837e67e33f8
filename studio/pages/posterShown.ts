import { type Brief, isOldStyle, readBrief, type Wish, withShot } from "../picture/brief";
import { isSeen as isVisible } from "../picture/canDraw/isDone";
import type { Picture } from "../renderer/paint";
import { readWish } from "../words/readWish";
import type { Ground } from "./posterGrounds";
import { anyColours, coloursLike, inHue, lookOf } from "./posterLooks";
import { cutOut } from "./posterPicture";
import { readPosterWords, sceneOf } from "./posterWords";

export interface Poster {
  /** A photo whose subject the poster is about. */
  photo?: Uint8Array;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

/** The hue of a ground that has to be as red as it was asked for. */
const red = 25;

/** Whether it plays somewhere that has to be seen; an office or a class are only who invites. */
function isSomewhere({ setting, subject, room }: Brief, shown: string): boolean {
  if (subject.kind === "room") return !/office|class/.test(subject.room);
  if (setting === "room" && room !== undefined) return true;
  return readWish(shown).words.some((word) => word.kind === "place" && isVisible(word));
}

/** What people are warned of, or not to do. */
const warning =
  /禁止|严禁|[请切]勿|不[准许得要](?![的错])|小心|当心|危险|重地|免进|必须|^(?:请|千万)?别(?!错过|墅|致|人)/;

/** What a poster without a place is painted on, by what it is about. */
function groundFor(found: Brief, shown: string, isChosen: boolean, own?: Ground) {
  const { subject, ground } = found;
  // A warning is read first.
  if (isChosen && own === "stripes") return own;
  if (isSomewhere(found, shown)) return undefined;
  if (ground === red) return "lanterns";
  const isStill = /thing|garment/.test(subject.kind) || (isChosen && subject.kind === "animal");
  return own ?? (isStill || ground !== undefined || namesNothing(shown) ? "paper" : undefined);
}

/** What stands on the poster, and the scene that it stands on. */
export function readPoster({ text, seed, scene: told }: Wish & Poster, photo?: Picture) {
  const read = readPosterWords(text, seed);
  const { scene, otherwise, looks, isTold, isNotice, isBanned } = sceneOf(text);
  const { sign, colours, ...look } = lookOf(text, looks);
  const isSilent = look.isGrave === true && !isTold;
  const isSigned = sign !== undefined && isNotice;
  const shown = told ?? (isSilent ? "远山，薄雾，水墨" : isSigned ? "" : scene);
  const { style: _, ...found } = readBrief(shown, seed, told ? "" : otherwise);
  const head = read.title + read.offer + read.line;
  const isWarning = warning.test(/\d[元块折]/.test(head) ? read.title : head);
  // What is forbidden is larger than what it costs.
  const words = { ...read, isSale: read.isSale && !warning.test(read.title) };
  const own = isWarning ? "stripes" : look.ground;
  const usual = told || isSilent ? undefined : groundFor(found, shown, !isTold, own);
  const ground = photo ? "paper" : usual;
  const brief: Brief = {
    ...(/完整|全身|整[个条件双]/.test(looks) ? withShot(found, "full") : found),
    isWet: found.isWet || readWish(looks).words.some(({ draws }) => draws.isWet),
    // The name of a shop is in the title already.
    sign: "",
    aside: 0,
    room: found.room ?? "living",
    ...(photo && { subject: { kind: "view" } }),
    // Whoever looks for a pet has to see all of it.
    ...(!isTold &&
      found.subject.kind === "animal" && { subject: { ...found.subject, lies: false } }),
  };
  const subject = photo ?? (ground && cutOut(brief));
  const tint = typeof found.ground === "number" && found.ground !== red && inHue(found.ground);
  const like = !ground ? found.colours : subject ? coloursLike(subject) : anyColours(seed);
  return {
    words,
    brief: { ...brief, colours: tint || colours || like },
    ground,
    shown: subject,
    sign: ground === "lanterns" ? (sign ?? "喜") : undefined,
    isBanned,
    isSilent,
    isOld: /竖排|国风|国潮|古风|书法/.test(text) || (isOldStyle(brief) && ground !== "lanterns"),
  };
}

/** Whether chance would decide what is seen. */
const namesNothing = (shown: string) =>
  readWish(shown).words.every(
    (word) => word.kind === "colour" || word.draws.isPlain || !isVisible(word),
  );
