import { type Brief, isOldStyle, readBrief, type Wish, withShot } from "../picture/brief";
import { isSeen as isVisible } from "../picture/canDraw/isDone";
import { readWish } from "../words/readWish";
import { inHue, lookOf } from "./posterLooks";
import { readPosterWords, sceneOf } from "./posterWords";

export interface Poster {
  /** A photo whose subject the poster is about. */
  photo?: Uint8Array;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

/** Places that nobody takes for the usual ground of a poster. */
const farAway = /^(?:sea|snow|mountains|palace|galaxy|reef|forest|desert|stage)$/;

/** The hue of a ground that has to be as red as it was asked for. */
const red = 25;

/** In a village nobody stands before tall houses. */
function briefOf(text: string, shown: string, seed: number, otherwise: string) {
  const { style: _, ...found } = readBrief(shown, seed, otherwise);
  const isRural = found.setting === "city" && /[村屯寨]/.test(text) && !/[村屯寨]/.test(shown);
  return isRural ? readBrief(`${shown}，村里`, seed, otherwise) : found;
}

/** What stands on the poster, and the scene that it stands on. */
export function readPoster({ text, seed, scene: told }: Wish & Poster) {
  const words = readPosterWords(text, seed);
  const { scene, otherwise, looks, isTold, isNotice } = sceneOf(text);
  const look = lookOf(text, looks);
  const isSilent = look.isGrave === true && !isTold;
  const shown =
    told ?? (isSilent ? "远山，薄雾，水墨" : look.feast && isNotice ? look.feast : scene);
  const found = briefOf(text, shown, seed, told ? "" : otherwise);
  const { ground, setting, room, subject } = found;
  const isFeast = ground === red || (ground === undefined && look.feast !== undefined);
  // An office or a class are only who invites.
  const isSomewhere =
    setting === "room" &&
    (subject.kind === "room" ? !/office|class/.test(subject.room) : room !== undefined);
  const isHung = !told && isFeast && !isSomewhere && !farAway.test(setting);
  // Nobody here knows the face of who turns eighty, nor who else is at a feast.
  const isMet = look.feast !== "寿" && readWish(shown).words.some(({ kind }) => kind === "person");
  const isStranger = subject.kind === "person" && look.feast && !isTold && !isMet;
  const isSeen = !/view|room/.test(subject.kind) && !isStranger;
  const own = typeof ground === "number" && ground !== red ? inHue(ground) : look.colours;
  const isPaper = isSeen && !isSomewhere && (isHung || ground !== undefined);
  const isWhole = /完整|全身|整[个条件双]/.test(looks);
  const brief: Brief = {
    ...(isWhole ? withShot(found, "full") : found),
    isWet: found.isWet || readWish(looks).words.some(({ draws }) => draws.isWet),
    colours: own ?? found.colours,
    // The name of a shop is in the title already.
    sign: "",
    ...(isPaper && { setting: "studio" }),
  };
  return {
    words,
    brief,
    sign: isHung && (isNotice || !isSeen) ? (look.feast ?? "喜") : undefined,
    isHung,
    isSilent,
    isCalm: subject.kind === "view" && !isHung && !isSilent && namesNothing(shown),
    isOld: /竖排|国风|国潮|古风|书法/.test(text) || (isOldStyle(brief) && !isHung),
  };
}

/** Whether chance would decide what is seen. */
const namesNothing = (shown: string) =>
  readWish(shown).words.every(
    (word) => word.kind === "colour" || word.draws.isPlain || !isVisible(word),
  );
