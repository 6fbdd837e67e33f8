import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { isAllowed } from "../refusal";
import { blank, type Picture } from "../renderer/paint";
import type { Bust } from "./bust";
import { demandHead, demandShoulders, soleFace } from "./canSit";
import { dressForPapers } from "./dressing";
import { findBody } from "./joints";
import { fitted } from "./madeFor";
import { alphaOf, frameOf } from "./mask";
import { modelOn, wholeBustOn } from "./model";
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
  const face = soleFace(photo);
  demandPaperFace(photo, face);
  demandHead(photo, face, false);
  return face;
}

/** How large the way from the eyes to the mouth is, and how far down the eyes are, in parts of a photo's height. */
const LARGE = 0.135,
  EYES = 0.4;
/** Offices take faces that are so much larger, with less above them; so a photo may end soon below a face. */
const LARGER = 1.5,
  ABOVE = 0.07;

/** How large someone from near is shown on papers, and how far down their eyes are, so that the page is filled. */
function layOut({ picture, eyes: [x, y], unit, lean }: Bust, width: number, height: number) {
  const usual = (LARGE * height) / unit;
  const aside = width / 2;
  const foot = picture.height - (aside / usual) * Math.abs(Math.sin(lean));
  const shown = Math.round(Math.min(foot, y + ((1 - EYES) * height) / usual)) * picture.width;
  const own = frameOf(alphaOf(picture.getContext("2d")).subarray(0, shown), picture.width, 128);
  const size = Math.max(
    usual,
    ((1 - ABOVE) * height) / (foot - own.top),
    // Where the photo ends beside them, a shoulder would be missing.
    own.left === 0 ? aside / x : 0,
    own.right === picture.width ? aside / (picture.width - x) : 0,
  );
  const line = Math.max(EYES * height, ABOVE * height + (y - own.top) * size);
  return { size, line, isTooNear: size > LARGER * usual };
}

/** Someone upright before a wall in what they wear; nothing if the photo doesn't show enough of that. */
export function asTheyAre(photo: Picture, wall: string, width: number, height: number) {
  const face = paperFace(photo);
  const bust = wholeBustOn(photo, face);
  const { picture, eyes, unit, lean, near } = bust;
  const { size, line, isTooNear } = layOut(bust, width, height);
  const low = near.face.eyes[1] + (height - line) / size + 0.5 * unit;
  const body = findBody(near.canvas, near.face);
  const isHandSeen = body?.wrists.some(([, y, seen]) => seen > 0.5 && y < low);
  if (!body || isHandSeen || isTooNear) return undefined;
  demandShoulders(photo, face);
  const pen = blank(width, height);
  pen.filter = `brightness(${lightFor(skinOf(cheeksOn(near.canvas, near.marks, unit)), 1.25)})`;
  pen.translate(width / 2, line);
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
  /** They stay in their own clothes where those of the text wouldn't look real on them. */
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
  const { subject } = readBrief(text, 1);
  if (subject.kind !== "person") throw new Error(`nobody is on a photo for papers: ${text}`);
  const { person } = subject;
  const stays = keepsClothes && !isAllowed(() => fitted(photo, person));
  const own = stays && asTheyAre(photo, wall, width, height);
  if (own) return own;
  const worn = fitted(photo, person);
  return beforeWall(dressForPapers(modelOn(photo, face), width, height, worn), wall);
}
