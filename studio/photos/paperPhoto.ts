import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { blank, type Picture } from "../renderer/paint";
import { bustOn } from "./bust";
import { demandHead, demandShoulders, modelFace } from "./canSit";
import { demandNeck } from "./demandNeck";
import { dressForPapers } from "./dressing";
import { findBody } from "./joints";
import { asSeen } from "./madeFor";
import { alphaOf, frameOf } from "./mask";
import { modelOn } from "./model";
import { demandPaperFace } from "./papers";
import type { Face } from "./sight";
import { cheeksOn, skinOf } from "./skin";
import { lightFor } from "./stand";

/** The walls behind people on papers, as offices ask for them. */
const walls = { 白底: "#ffffff", 蓝底: "#438edb", 红底: "#d21f26", 灰底: "#c3c8ce" };

/** The wall that words name. */
const wallIn = (text: string) =>
  Object.entries(walls).find(([name]) => text.includes(name))?.[1] ?? walls.白底;

/** Someone before an even wall. */
export function beforeWall(figure: Canvas, wall: string): Canvas {
  const { width, height } = figure;
  const pen = blank(width, height);
  pen.fillStyle = wall;
  pen.fillRect(0, 0, width, height);
  pen.drawImage(figure, 0, 0);
  return pen.canvas;
}

function paperFace(photo: Picture): Face {
  const face = modelFace(photo);
  demandPaperFace(photo, face);
  demandHead(photo, face, false);
  return face;
}

/** So large is the way from the eyes to the mouth, and so far down are the eyes, in parts of a photo's height. */
const LARGE = 0.135,
  EYES = 0.4;

/** Someone upright before a wall in what they wear; nothing if the photo doesn't show enough of that. */
function asTheyAre(photo: Picture, face: Face, width: number, height: number, wall: string) {
  const { picture, eyes, unit, lean, near } = bustOn(photo, face);
  const size = (LARGE * height) / unit;
  const low = eyes[1] + ((1 - EYES) * height) / size;
  const body = findBody(near.canvas, near.face);
  const isHandSeen = body?.wrists.some(([, y, seen]) => seen > 0.5 && y < low + 0.5 * unit);
  if (!body || isHandSeen || low > picture.height) return undefined;
  const [left, right] = [eyes[0] - width / 2 / size, eyes[0] + width / 2 / size];
  const shown = alphaOf(picture.getContext("2d")).subarray(0, Math.round(low) * picture.width);
  const own = frameOf(shown, picture.width, 128);
  // Where the photo ends beside them, a shoulder would be missing.
  if ((left < 0 && own.left === 0) || (right > picture.width && own.right === picture.width))
    return undefined;
  demandShoulders(photo, face);
  const pen = blank(width, height);
  pen.filter = `brightness(${lightFor(skinOf(cheeksOn(picture, near.marks, unit)), 1.25)})`;
  pen.translate(width / 2, EYES * height);
  pen.scale(size, size);
  pen.rotate(-lean);
  pen.drawImage(picture, -eyes[0], -eyes[1]);
  return beforeWall(pen.canvas, wall);
}

/** How someone is to look on papers. */
interface Papers {
  /** Names clothes, and the wall if that isn't given. */
  text: string;
  wall?: string;
  /** They wear their own clothes if enough of them is seen. */
  keepsClothes?: boolean;
}

/** Someone as papers show them: upright, from the front and before an even wall. */
export function paperPhoto(
  photo: Picture,
  { text, wall = wallIn(text), keepsClothes = false }: Papers,
  width: number,
  height: number,
): Canvas {
  const face = paperFace(photo);
  const own = keepsClothes ? asTheyAre(photo, face, width, height, wall) : undefined;
  if (own) return own;
  const { subject } = readBrief(text, 1);
  if (subject.kind !== "person") throw new Error(`nobody is on a photo for papers: ${text}`);
  const person = asSeen(photo, face, subject.person);
  const model = modelOn(photo, face);
  demandNeck(model);
  return beforeWall(dressForPapers(model, width, height, person), wall);
}
