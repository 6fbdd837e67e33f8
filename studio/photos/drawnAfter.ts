import type { Canvas } from "@napi-rs/canvas";
import { lookFor } from "../drawings/briefOf";
import { isPainted } from "../drawings/hands";
import { applyLook, type LookName } from "../drawings/looks";
import { type Brief, readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { blank, copyOf, cropped, oval, type Picture, ramp } from "../renderer/paint";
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
import { outlineOn } from "./subject";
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
export function isDrawable(photo: Picture, text: string): boolean {
  const { told, words } = changesIn(text);
  const [sign] = writtenIn(text);
  const faces = mainFaces(photo);
  if (faces.length === 0) return !sign && !asksOtherwise(photo, words);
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

/** Whether words ask for more than a drawing of the thing on a photo as it is. */
function asksOtherwise(photo: Picture, words: readonly Word[]): boolean {
  const own = thingOn(photo)?.name;
  const isOther = (word: Word) => isImpossible(word) || isPlace(word) || isWorn(word);
  return words.some((word) => isOther(word) && !(own && word.text.includes(own)));
}

/** The longer side of a drawing. Small ones are made smaller afterwards, so that they show the same lines. */
const LARGE = 1280;

/** Draws whom a photo shows: in other clothes or elsewhere if words say so, and otherwise as they are. */
export function drawAfter(photo: Picture, wish: DrawnAfter): Canvas {
  const size = Math.max(1, LARGE / Math.max(wish.width, wish.height));
  const [width, height] = [wish.width, wish.height].map((side) => Math.round(side * size));
  const drawing = drawLarge(photo, { ...wish, width: width!, height: height! });
  return size === 1 ? drawing : copyOf(drawing, Math.max(wish.width, wish.height));
}

function drawLarge(photo: Picture, wish: DrawnAfter): Canvas {
  const { text, seed, width, height, look } = wish;
  const chosen = lookFor(look, text);
  // Whoever draws somebody in lines leaves the paper free around them.
  const isInLines = chosen.style === "sketch" || (chosen.hand && !isPainted(chosen.hand));
  const isOnPaper = isInLines && mainFaces(photo).length === 1;
  const { canvas, behind, ...shown } = placedAs(photo, wish, isOnPaper);
  // Who is nearer isn't drawn with a thicker pen: it would make spots of eyes and stripes.
  const unit = Math.min(shown.unit, unitOf(width, height));
  if (chosen.style === "sketch") {
    if (behind) putBehind(canvas, behind);
    inPencil(canvas, unit);
    return canvas;
  }
  const faces = chosen.over && facesOver(canvas);
  // Only this look is one of photos.
  if (look !== "photo") asDrawing(canvas, unit);
  if (behind) putBehind(canvas, behind);
  applyLook(canvas, chosen, seed, { title: "", faces });
  return canvas;
}

/** What a photo shows, in the clothes and at the place that words name. */
function placedAs(photo: Picture, { text, seed, width, height }: Wish, isOnPaper = false): Shown {
  const { told, words } = changesIn(text);
  const read = readBrief(told, seed);
  const isPlaced = words.some(isPlace);
  const brief =
    isPlaced || read.ground === undefined ? read : { ...read, setting: "studio" as const };
  if (words.some(isWorn)) return dressed(photo, brief, width, height);
  if (isPlaced || brief.ground !== undefined)
    return before(photo, paint({ ...brief, subject: { kind: "view" } }, width, height));
  return isOnPaper
    ? before(photo, beforeWall(blank(width, height).canvas, "#fff"))
    : asTheyAre(photo, isNear(words), width, height);
}

/** Covers the eyes and lips of whoever is on a picture. */
function facesOver(picture: Canvas): Canvas {
  const pen = blank(picture.width, picture.height);
  for (const { eyes, mouth } of mainFaces(picture)) {
    const unit = distance(eyes, mouth);
    oval(pen, ...between(eyes, mouth), 0.95 * unit, 0.85 * unit);
  }
  return pen.canvas;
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
function dressed(photo: Picture, brief: Brief, width: number, height: number): Shown {
  const sitter = sitterWith(photo, modelFace(photo));
  return { canvas: paint({ ...brief, sitter }, width, height), unit: unitOf(width, height) };
}

/** As they are, before something that is painted already. */
function before(photo: Picture, behind: Canvas): Shown {
  const { width, height } = behind;
  const { picture, eyes, unit } = bustOn(photo, mainFaces(photo)[0]!);
  const head = Math.round(eyes[1] + unit) * picture.width;
  const cover = alphaOf(picture.getContext("2d"));
  const whole = frameOf(cover, picture.width, 128);
  const { left, right } = frameOf(cover.subarray(0, head), picture.width, 128);
  // What the photo cuts off at its foot is cut off here as well, but nothing of their hair.
  const [above, below] = [eyes[1] - whole.top, picture.height - eyes[1]];
  const filling = Math.min((0.6 * height) / below, height / (above + below));
  const usual = Math.max(unitOf(width, height) / unit, filling);
  const across = width / picture.width;
  const size = across > usual && across < 1.1 * usual ? across : usual;
  const line = Math.max(0.4 * height, size * above);
  const pen = blank(width, height);
  const [wide, high] = [size * picture.width, size * picture.height];
  // Arms that end with the photo end with the picture, if it isn't wider.
  const isFilled = wide > width - 1;
  const least = isFilled && whole.right > picture.width - 3 ? width - wide : -wide;
  const most = isFilled && whole.left < 3 ? 0 : width;
  const start = Math.min(most, Math.max(least, (width - size * (left + right)) / 2));
  pen.drawImage(picture, start, line - size * eyes[1], wide, high);
  soften(pen, start, start + wide);
  return { canvas: pen.canvas, behind, unit: size * unit };
}

/** The photo itself, as much of it as the picture has room for. Nobody of several is cut off, and no thing. */
function asTheyAre(photo: Picture, isNear: boolean, width: number, height: number): Shown {
  const { middle, line, unit, isAlone, least = 0 } = whereOn(photo);
  const most = Math.min(photo.height, (photo.width * height) / width);
  const near = isNear && isAlone ? Math.min(most, 8.5 * unit) : most;
  const high = Math.max(near, (least * height) / width);
  const wide = (high * width) / height;
  const left = Math.round(Math.max(0, Math.min(photo.width - wide, middle - wide / 2)));
  const room = photo.height - high;
  const top = Math.round(room < 0 ? room / 2 : Math.max(0, Math.min(room, line - 0.4 * high)));
  const part = cropped(photo, { left, top, right: left + wide, foot: top + high });
  if (top < 0) fade(part, -top);
  putBehind(part, "#fff");
  const pen = blank(width, height);
  pen.drawImage(high < height ? sharpen(part) : part, 0, 0, width, height);
  return { canvas: pen.canvas, unit: (unit * height) / high };
}

/** Lets a photo go over into the paper above and below it, which is so high. */
function fade(canvas: Canvas, high: number) {
  const { width, height } = canvas;
  const pen = canvas.getContext("2d");
  const [none, all] = ["#0000", "#000"];
  pen.globalCompositeOperation = "destination-in";
  pen.fillStyle = ramp(
    pen,
    [0, high],
    [0, height - high],
    [0, none],
    [0.05, all],
    [0.95, all],
    [1, none],
  );
  pen.fillRect(0, 0, width, height);
}

interface Place {
  middle: number;
  /** How high their eyes are. */
  line: number;
  /** How fine they have to be drawn. */
  unit: number;
  isAlone?: boolean;
  /** How much of the photo's width has to be seen. */
  least?: number;
}

/** Where those are whom a photo is of, or the thing on it. */
function whereOn(photo: Picture): Place {
  const faces = mainFaces(photo);
  const [face] = faces;
  const pet = face ? undefined : findPet(photo);
  if (pet) {
    const [x, y] = between(...pet.eyes);
    return { middle: x, line: y, unit: distance(...pet.eyes), isAlone: true };
  }
  if (!face) return whereThingIs(photo);
  const unit = distance(face.eyes, face.mouth);
  const places = faces.map(({ eyes }) => eyes[0]);
  const [first, last] = [Math.min(...places), Math.max(...places)];
  const isAlone = faces.length === 1;
  const least = isAlone ? 0 : Math.min(photo.width, last - first + 5 * unit);
  return { middle: (first + last) / 2, line: face.eyes[1], unit, isAlone, least };
}

function whereThingIs(photo: Picture): Place {
  const { width, height } = photo;
  const seen = { line: 0.4 * height, unit: 0.08 * height };
  const thing = outlineOn(photo);
  if (!thing) return { middle: width / 2, ...seen };
  const { left, right } = frameOf(alphaOf(thing.getContext("2d")), thing.width, 128);
  const size = width / thing.width;
  const least = Math.min(width, 1.06 * size * (right - left));
  return { middle: (size * (left + right)) / 2, least, ...seen };
}
