import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "../picture/brief";
import { blank, type Picture } from "../renderer/paint";
import { demandHead, modelFace } from "./canSit";
import { dressForPapers } from "./dressing";
import { asSeen } from "./madeFor";
import { modelOn } from "./model";
import { demandPaperFace } from "./papers";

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

/** Someone as papers show them: upright, from the front, in the clothes and before the wall that words name. */
export function paperPhoto(
  photo: Picture,
  text: string,
  width: number,
  height: number,
  wall = wallIn(text),
): Canvas {
  const face = modelFace(photo);
  demandPaperFace(photo, face);
  demandHead(photo, face, false);
  const { subject } = readBrief(text, 1);
  if (subject.kind !== "person") throw new Error(`nobody is on a photo for papers: ${text}`);
  const person = asSeen(photo, face, subject.person);
  return beforeWall(dressForPapers(modelOn(photo, face), width, height, person), wall);
}
