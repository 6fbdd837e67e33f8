import { type Brief, isOldStyle, readBrief, type Wish, withShot } from "../picture/brief";
import { isSeen as isVisible } from "../picture/canDraw/isDone";
import { createRandom } from "../renderer/random";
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

/** Paper behind goods that nobody wished a colour for; some stand on wood. */
const papers = [undefined, undefined, 85, 155, 230, 300, 5];

/** In a village nobody stands before tall houses. */
function briefOf(text: string, shown: string, seed: number, otherwise: string) {
  const { style: _, ...found } = readBrief(shown, seed, otherwise);
  const isRural = found.setting === "city" && /[村屯寨]/.test(text) && !/[村屯寨]/.test(shown);
  return isRural ? readBrief(`${shown}，村里`, seed, otherwise) : found;
}

/** Goods by themselves, which could lie on any paper. */
const isStill = ({ subject, setting }: Brief) =>
  /thing|garment/.test(subject.kind) && /studio|table/.test(setting);

/** Whether it plays in a room that tells something; an office or a class are only who invites. */
const isSomewhere = ({ setting, subject, room }: Brief) =>
  setting === "room" &&
  (subject.kind === "room" ? !/office|class/.test(subject.room) : room !== undefined);

/** What stands on the poster, and the scene that it stands on. */
export function readPoster({ text, seed, scene: told }: Wish & Poster) {
  const words = readPosterWords(text, seed);
  const { scene, otherwise, looks, isTold, isNotice } = sceneOf(text);
  const look = lookOf(text, looks);
  const isSilent = look.isGrave === true && !isTold;
  const isSigned = look.feast !== undefined && isNotice && !told;
  const shown = told ?? (isSilent ? "远山，薄雾，水墨" : isSigned ? "" : scene);
  const found = briefOf(text, shown, seed, told ? "" : otherwise);
  const { setting, subject } = found;
  const isChosen = !isTold && !told;
  const isPet = isChosen && subject.kind === "animal";
  const isEmpty = subject.kind === "view" && namesNothing(shown);
  const isFree = !look.colours && (isPet || isEmpty || (isChosen && isStill(found)));
  const ground = found.ground ?? (isFree ? createRandom(seed).pick(papers) : undefined);
  const isFeast = ground === red || (ground === undefined && look.feast !== undefined);
  const isAnywhere = !isSomewhere(found);
  const isHung = isSigned || (!told && isFeast && isAnywhere && !farAway.test(setting));
  const isSeen = !/view|room/.test(subject.kind);
  const isOnPaper = isPet || (isSeen && isAnywhere && (isHung || ground !== undefined));
  const own = typeof ground === "number" && ground !== red ? inHue(ground) : look.colours;
  const brief: Brief = {
    ...(/完整|全身|整[个条件双]/.test(looks) ? withShot(found, "full") : found),
    isWet: found.isWet || readWish(looks).words.some(({ draws }) => draws.isWet),
    ground,
    colours: own ?? found.colours,
    // The name of a shop is in the title already.
    sign: "",
    room: found.room ?? "living",
    // Whoever looks for a pet has to see all of it.
    ...(isPet && { subject: { ...subject, lies: false } }),
    ...(isOnPaper && setting !== "table" && { setting: "studio" }),
  };
  return {
    words,
    brief,
    sign: isHung && (isNotice || !isSeen) ? (look.feast ?? "喜") : undefined,
    isHung,
    isSilent,
    isCalm: isEmpty && !isHung && !isSilent,
    isOld: /竖排|国风|国潮|古风|书法/.test(text) || (isOldStyle(brief) && !isHung),
  };
}

/** Whether chance would decide what is seen. */
const namesNothing = (shown: string) =>
  readWish(shown).words.every(
    (word) => word.kind === "colour" || word.draws.isPlain || !isVisible(word),
  );
