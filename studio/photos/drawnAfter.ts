import type { Canvas, Image } from "@napi-rs/canvas";
import { lookFor } from "../drawings/briefOf";
import { isPainted } from "../drawings/hands";
import { applyLook, type LookName } from "../drawings/looks";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { blank, copyOf, cropped, type Picture } from "../renderer/paint";
import { sharpen } from "../retouching/sharpen";
import type { Word } from "../words/readWish";
import { writtenIn } from "../words/written";
import { asDrawing, inPencil } from "./asDrawing";
import { bustOn } from "./bust";
import { demandHead, modelFace } from "./canSit";
import { changesIn, isImpossible, isNear, isPlace, isWorn, oddIn } from "./drawnWish";
import { between, distance } from "./joints";
import { alphaOf, frameOf, putBehind } from "./mask";
import { sitterWith } from "./model";
import { beforeWall } from "./paperPhoto";
import { findPet } from "./pets";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { soften } from "./sitter";
import { thingOn } from "./things";

/** A drawing of whom a photo shows, in a look. */
interface DrawnAfter extends Wish {
  look: LookName;
}

const mainFaces = (photo: Picture): Face[] => {
  const faces = findAllFaces(photo);
  return faces.filter((face) => sizeOf(face) > 0.6 * sizeOf(faces[0]!));
};

/**
 * Whether a photo can become what words tell of; fails in words for the user where they ask too much of someone. A
 * photo of a thing or a place is only drawn as it is.
 */
export function isDrawable(photo: Image, text: string): boolean {
  const { told, words } = changesIn(text);
  const [sign] = writtenIn(text);
  const faces = mainFaces(photo);
  if (faces.length === 0) {
    const own = thingOn(photo)?.name;
    const isOther = (word: Word) => isImpossible(word) || isPlace(word) || isWorn(word);
    return !sign && !words.some((word) => isOther(word) && !(own && word.text.includes(own)));
  }
  if (sign) throw new Impossible(`照着人物照片画的画上还写不了「${sign.text}」，去掉它试试`);
  const odd = oddIn(told, words);
  if (odd)
    throw new Impossible(
      `照片里的人会照原样画出来，还画不了「${odd}」，去掉它，只写画风、衣服和背景试试`,
    );
  const { ground } = readBrief(told, 1);
  if (words.some(isWorn)) demandHead(photo, modelFace(photo), false);
  else if (faces.length > 1 && (ground !== undefined || words.some(isPlace)))
    throw new Impossible("照片里不止一个人，换不了背景，去掉背景的要求，或换一张单人照片");
  return true;
}

/** The longer side of a drawing. Small ones are made smaller afterwards, so that they show the same lines. */
const LARGE = 1280;

/** Draws whom a photo shows: in other clothes or elsewhere if words say so, and otherwise as they are. */
export function drawAfter(photo: Image, wish: DrawnAfter): Canvas {
  const size = Math.max(1, LARGE / Math.max(wish.width, wish.height));
  const [width, height] = [wish.width, wish.height].map((side) => Math.round(side * size));
  const drawing = drawLarge(photo, { ...wish, width: width!, height: height! });
  return size === 1 ? drawing : copyOf(drawing, Math.max(wish.width, wish.height));
}

function drawLarge(photo: Image, { text, seed, width, height, look }: DrawnAfter): Canvas {
  const { told, words } = changesIn(text);
  const read = readBrief(told, seed);
  const isPlaced = words.some(isPlace);
  const brief =
    isPlaced || read.ground === undefined ? read : { ...read, setting: "studio" as const };
  const chosen = lookFor(look, text);
  // Whoever draws somebody in lines leaves the paper free around them.
  const isInLines = chosen.style === "sketch" || (chosen.hand && !isPainted(chosen.hand));
  const isOnPaper = isInLines && mainFaces(photo).length === 1;
  const { canvas, unit, behind } = words.some(isWorn)
    ? dressed(photo, brief, width, height)
    : isPlaced || brief.ground !== undefined
      ? before(photo, paint({ ...brief, subject: { kind: "view" } }, width, height))
      : isOnPaper
        ? before(photo, beforeWall(blank(width, height).canvas, "#fff"))
        : asTheyAre(photo, isNear(words), width, height);
  if (chosen.style === "sketch") {
    if (behind) putBehind(canvas, behind);
    inPencil(canvas, unit);
    return canvas;
  }
  // Only this look is one of photos.
  if (look !== "photo") asDrawing(canvas, unit);
  if (behind) putBehind(canvas, behind);
  applyLook(canvas, chosen, seed, { title: "" });
  return canvas;
}

interface Shown {
  canvas: Canvas;
  /** What is painted already. */
  behind?: Canvas;
  /** From the eyes to the mouth: drawings are so fine. */
  unit: number;
}

/** The same in parts of the height, where nobody is too near or too far. */
const unitOf = (width: number, height: number) => 0.118 * Math.min(height, 1.45 * width);

/** In the clothes that words name. */
function dressed(photo: Image, brief: Brief, width: number, height: number): Shown {
  const sitter = sitterWith(photo, modelFace(photo));
  return { canvas: paint({ ...brief, sitter }, width, height), unit: unitOf(width, height) };
}

/** As they are, before something that is painted already. */
function before(photo: Image, behind: Canvas): Shown {
  const { width, height } = behind;
  const { picture, eyes, unit } = bustOn(photo, mainFaces(photo)[0]!);
  const head = Math.round(eyes[1] + unit) * picture.width;
  const cover = alphaOf(picture.getContext("2d")).subarray(0, head);
  const { left, right } = frameOf(cover, picture.width, 128);
  // What the photo cuts off at its foot is cut off here as well.
  const below = (picture.height - eyes[1]) / unit;
  const line = 0.4 * height;
  const size = Math.max(unitOf(width, height), (height - line) / below) / unit;
  const pen = blank(width, height);
  const start = width / 2 - (size * (left + right)) / 2;
  const [wide, high] = [size * picture.width, size * picture.height];
  pen.drawImage(picture, start, line - size * eyes[1], wide, high);
  soften(pen, start, start + wide);
  return { canvas: pen.canvas, behind, unit: size * unit };
}

/** The photo itself, as much of it as the picture has room for. */
function asTheyAre(photo: Image, isNear: boolean, width: number, height: number): Shown {
  const { middle, line, unit, isAlone } = whereOn(photo);
  const most = Math.min(photo.height, (photo.width * height) / width);
  const high = isNear && isAlone ? Math.min(most, 8.5 * unit) : most;
  const wide = (high * width) / height;
  const left = Math.round(Math.max(0, Math.min(photo.width - wide, middle - wide / 2)));
  const top = Math.round(Math.max(0, Math.min(photo.height - high, line - 0.4 * high)));
  const part = cropped(photo, { left, top, right: left + wide, foot: top + high });
  const pen = blank(width, height);
  pen.drawImage(high < height ? sharpen(part) : part, 0, 0, width, height);
  return { canvas: pen.canvas, unit: (unit * height) / high };
}

/** Where those are whom a photo is of, or the middle of it, and how fine it has to be drawn. */
function whereOn(photo: Image) {
  const faces = mainFaces(photo);
  const [face] = faces;
  const pet = face ? undefined : findPet(photo);
  if (pet) {
    const [x, y] = between(...pet.eyes);
    return { middle: x, line: y, unit: distance(...pet.eyes), isAlone: true };
  }
  if (!face)
    return { middle: photo.width / 2, line: 0.4 * photo.height, unit: 0.08 * photo.height };
  const middle = faces.reduce((sum, { eyes }) => sum + eyes[0], 0) / faces.length;
  const unit = distance(face.eyes, face.mouth);
  return { middle, line: face.eyes[1], unit, isAlone: faces.length === 1 };
}
