import type { Canvas } from "@napi-rs/canvas";
import { wearerOn } from "../photos/model";
import { openPhoto } from "../photos/openPhoto";
import { keepPhoto, paintAfter } from "../photos/references";
import { findAllFaces } from "../photos/sight";
import { sitterOf } from "../photos/sitter";
import { thingOn } from "../photos/things";
import { type Brief, isOldStyle, type Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { hiddenOn } from "../picture/sight";
import { pageIn, titleOf } from "../picture/writing";
import { houses } from "../places/houses";
import { Impossible } from "../refusal";
import { range } from "../renderer/curves";
import { blank, type Picture } from "../renderer/paint";
import { readWish, type Word } from "../words/readWish";
import { namesSubject } from "../words/seen";
import { writtenIn } from "../words/written";
import { briefOf, type Drawing, lookFor, type Mode, namesPlace, type Reference } from "./briefOf";
import { chartIn } from "./chartIn";
import { tinge } from "./effects";
import { frameIn } from "./frameIn";
import { drawByHand, type HandName, isPainted, isWet, redraw, suppliesFor } from "./hands";
import { backdropIn } from "./landscapes/landscapeIn";
import { type Inkwork, inkworkIn, paintInkwork } from "./landscapes/painting";
import { letter, setAround, withMargins } from "./lettering";
import { facesOn, seamOf } from "./lines";
import { applyLook, isBrushwork, isInk } from "./looks";
import { pageFor } from "./pages";
import { paintPanels } from "./panels";
import { drawWindowFlower, isWindowFlower } from "./papercut/subjects";

export type { Drawing } from "./briefOf";

/** So many ways to lay a drawing out are tried, from its own seed on, and then so many of them from afar. */
const [NEAR, FAR] = [8, 3];

/** With this seed it is tried before it has a price: where others find no way, there is one from here. */
const TRIED = 1;

/** The same drawing, laid out so that one sees all that its words name. */
export const arranged = (wish: Wish & Drawing): Wish & Drawing =>
  wayFor(wish) ?? wayFor({ ...wish, seed: TRIED }) ?? wish;

/** Whether there is such a way; fails in words for the user if not. */
export function canArrange(drawing: Wish & Drawing): true {
  const wish = { ...drawing, seed: TRIED };
  const isAlive = /^(?:person|animal)$/.test(briefOf(wish).subject.kind);
  const [photo] = /像真?的?(?:照片|相片|真人)(?:一样)?/.exec(wish.text) ?? [];
  // What is painted is no photograph: people would be dolls on it.
  if (!wish.reference && (photo || (isAlive && wish.look === "photo"))) {
    const other = photo ? `去掉「${photo}」` : "换成「通用智能3.0」";
    throw new Impossible(
      `像照片一样真实的画，要选一张照片作参考；没有照片，${other}就能画，画出来是插画`,
    );
  }
  const written = writtenIn(wish.text).map(({ text }) => text);
  // No typeface has them.
  const [sign] = /\p{Emoji_Presentation}/u.exec(written.join("")) ?? [];
  if (sign) throw new Impossible(`画上还写不了「${sign}」，去掉它试试`);
  const { blocks, isLegible } = sheetFor(wish);
  if (!isLegible) throw new Impossible(`「${written.join("").slice(0, 12)}…」写不下，写短一点试试`);
  if (wayFor(wish)) return true;
  const hidden = hiddenIn(wish);
  if (hidden) throw new Impossible(`画面里放不下「${hidden.text}」，少写一样东西试试`);
  const parting = blocks.find(({ edge }) => edge === "middle");
  throw new Impossible(`中间写不下「${parting?.rows.join("")}」，写在上面或下面试试`);
}

function wayFor(wish: Wish & Drawing): (Wish & Drawing) | undefined {
  const ways = range(NEAR).map((way) => ({ ...wish, seed: wish.seed + way * 1009 }));
  const found = ways.find((one) => !hiddenIn(one) && isParted(one));
  // From afar one sees more of a place, but less of a face.
  if (found || !hiddenIn(wish)?.draws.land) return found;
  return ways
    .slice(0, FAR)
    .map((one) => ({ ...one, isFar: true }))
    .find((one) => !hiddenIn(one) && isParted(one));
}

/** Whether there is room between those who are seen for what is to be read there. */
function isParted(wish: Wish & Drawing): boolean {
  const { margins, width, height } = sheetFor(wish);
  if (margins.middle === 0) return true;
  // A photo is kept in one piece.
  if (wish.reference) return false;
  const brief = briefOf(wish);
  // Nobody wants a tower in two halves.
  const isBuilt = brief.land?.some((name) => name in houses);
  return !isBuilt && seamOf(brief, width, height) !== undefined;
}

function hiddenIn(wish: Wish & Drawing): Word | undefined {
  const { text, scene = text, reference, who } = wish;
  if (reference || who || pageIn(text) || chartIn(text) || frameIn(text)) return undefined;
  const { width, height, look, landscape } = sheetFor(wish);
  if (landscape) return undefined;
  return hiddenOn(briefOf(wish), readWish(scene), width, height, look.least);
}

/** The look of a drawing, what is to be read on it, and how large the picture is that remains between. */
function sheetFor(wish: Wish & Drawing) {
  const { text, width, height } = wish;
  const look = lookFor(wish.look, text);
  const usual = look.hand === "mark" ? "foot" : isInk(look) ? "right" : "top";
  const written = pageFor(wish) ? [] : writtenIn(text);
  const set = setAround(written, width, height, usual);
  const [first, ...others] = written;
  const isOpen = first && others.length === 0 && !first.down && !first.side && !first.runsDown;
  const rows = set.blocks.flatMap((block) => block.rows);
  // What is longer would cover the picture.
  // A few signs are cut from the paper itself.
  const isCut = look.hand === "papercut" && written.length === 1 && first!.text.length <= 4;
  const isTitle = isCut || (look.writes && isOpen && rows.length < 4);
  const { blocks, margins } = isTitle ? setAround([], width, height) : set;
  const { top, foot, left, right, middle } = margins;
  // Landscapes, and what a few strokes show, have painters of their own, who don't part them.
  const isWhole = !wish.reference && !wish.who && middle === 0;
  const landscape = isBrushwork(look) && isWhole ? inkworkIn(wish.scene ?? text) : undefined;
  return {
    look,
    landscape,
    blocks,
    margins,
    title: isTitle ? rows.join("\n") : undefined,
    isLegible: set.isLegible,
    width: width - left - middle - right,
    height: height - top - foot,
  };
}

type Sheet = ReturnType<typeof sheetFor>;

/** Draws what a user described, in the chosen style. */
export async function drawPrompt(wish: Wish & Drawing): Promise<Canvas> {
  const drawPage = pageFor(wish);
  if (drawPage) return drawPage();
  const { text, seed, reference, scene } = wish;
  // Only what is drawn without a photo was tried before.
  if (reference && !scene) canArrange(wish);
  const sheet = sheetFor(wish);
  const { look, blocks, margins, width, height } = sheet;
  const { hand } = look;
  const brief = briefOf(wish);
  const drawn = await drawScene(wish, brief, sheet);
  const seam = (margins.middle > 0 && seamOf(brief, width, height)) || Math.round(width / 2);
  const supplies = hand && suppliesFor(hand, brief);
  const canvas = withMargins(drawn, margins, seam, supplies?.paper);
  applyLook(canvas, reference ? look : { ...look, lines: undefined }, seed, {
    title: blocks.length > 0 ? "" : (sheet.title ?? titleOf(text, seed).title),
    faces: reference || !look.over ? undefined : facesIn(brief, sheet, canvas),
    isDrawn: true,
  });
  if (!hand || hand === "pencil") tinge(canvas, brief.inks);
  const isBrushed = supplies?.isBrushed || isOldStyle(brief);
  letter(canvas, blocks, margins, seam, {
    face: isBrushed ? "brush" : "serif",
    colour: supplies?.letters,
  });
  return canvas;
}

/** What is seen between the margins, before its look changes it. */
async function drawScene(wish: Wish & Drawing, brief: Brief, sheet: Sheet): Promise<Canvas> {
  const { text, reference } = wish;
  const { look, landscape, margins, width, height } = sheet;
  const inInk = (work: Inkwork, hand: HandName) => {
    const supplies = suppliesFor(hand, { ...brief, inks: [] });
    const isColoured = !isInk(look);
    return paintInkwork(work, { ...supplies, isColoured, seed: wish.seed, width, height, margins });
  };
  if (landscape && look.hand) return inInk(landscape, look.hand);
  const picture = reference
    ? await drawAfter(reference, text, brief, width, height)
    : paintPanels(text, brief, width, height);
  if (!look.hand) return picture ?? paint(brief, width, height);
  if (look.hand === "papercut" && !picture && isWindowFlower(wish.scene ?? text)) {
    const supplies = suppliesFor(look.hand, brief);
    const words = sheet.title?.replace(/\s/g, "");
    return drawWindowFlower(wish.scene ?? text, brief, { ...supplies, width, height, words });
  }
  if (picture) return redraw(look.hand, picture, brief);
  // Where words name no place, whoever lives is in a usual one; only in ink animals need none.
  const { kind } = brief.subject;
  const isUsual = kind === "person" ? isWet(look.hand) : kind === "animal" && isPainted(look.hand);
  const isPlaced = isUsual || namesPlace(wish);
  const isParted = margins.middle > 0;
  const land = isBrushwork(look) && !isParted && backdropIn(wish.scene ?? text);
  const given = { isParted, isPlaced, backdrop: land ? inInk(land, look.hand) : undefined };
  return drawByHand(look.hand, brief, width, height, given);
}

/** The faces of a picture that has its place on a sheet. */
function facesIn(brief: Brief, { width, height, margins }: Sheet, whole: Canvas): Canvas {
  const pen = blank(whole.width, whole.height);
  const faces = facesOn({ brief, mood: moodOf(brief), width, height });
  pen.drawImage(faces, margins.left, margins.top);
  return pen.canvas;
}

/** "换上西装" or "放在樱花树下" speaks of what the photo shows, and so does whoever names it: "小猫坐在草地上". */
function modeFor(mode: Mode, prompt: string, photo: Picture): Mode {
  const own = thingOn(photo)?.name;
  return mode === 2 && (!namesSubject(prompt) || (own && prompt.includes(own))) ? 1 : mode;
}

/** Shows the photo's subject, all of it or from near, or something new in the photo's colours. */
async function drawAfter(
  reference: Reference,
  prompt: string,
  brief: Brief,
  width: number,
  height: number,
): Promise<Canvas> {
  const photo = await openPhoto(reference.photo);
  const mode = modeFor(reference.mode, prompt, photo);
  if (mode === 2) return paintAfter(photo, brief, width, height);
  const { face, ...figure } = mode === 1 ? wearerOn(photo) : sitterOf(photo);
  // What looks like a face only from afar is none: shoes have eyelets.
  if (!face || findAllFaces(photo).length === 0) return keepPhoto(photo, brief, width, height);
  return paint({ ...brief, sitter: mode === 1 ? { ...figure, face } : figure }, width, height);
}
