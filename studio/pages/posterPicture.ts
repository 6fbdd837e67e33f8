import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { finish } from "../picture/finish";
import type { Mood } from "../picture/mood";
import { paintLayers } from "../picture/picture";
import { type Colour, lumaOf } from "../renderer/colour";
import { blank, boxes, fall, meanOf, type Picture } from "../renderer/paint";
import { calmGround, hangLanterns, hangSign } from "./posterLooks";
import type { PosterWords } from "./posterWords";

/** The picture above the foot, which the title stands on. */
export interface Sheet {
  pen: SKRSContext2D;
  width: number;
  height: number;
  mood: Mood;
  brief: Brief;
  words: PosterWords;
  /** Before red paper with lanterns, and with this sign where nothing else is to be seen. */
  isHung: boolean;
  sign?: string | undefined;
  /** Somebody has died. */
  isSilent: boolean;
  /** There is nothing to show. */
  isCalm: boolean;
}

/** Paints the scene, and its subject below a line that is told in parts of the height. */
export function paintScene(sheet: Sheet, brief: Brief, below: number, aside = 0) {
  const { pen, width, height, mood, isHung, isSilent, isCalm, sign } = sheet;
  if (isCalm) {
    pen.drawImage(calmGround(width, height, brief), 0, 0);
    return blank(width, height).canvas;
  }
  if (isHung) pen.drawImage(hangLanterns(width, height, brief.seed), 0, 0);
  if (sign) {
    const layer = blank(width, height);
    hangSign(layer, sign);
    pen.drawImage(layer.canvas, 0, 0);
    return layer.canvas;
  }
  const wide = Math.round((width * (1 + 2 * Math.abs(aside))) / (1 - smallest));
  const { back, subject, front } = paintLayers({ ...brief, aside: 0 }, wide, height);
  const middle = width * (0.5 + aside);
  if (isSilent) pen.filter = "saturate(0.12)";
  if (!isHung) pen.drawImage(back, middle - wide / 2, 0, wide, height);
  const layer = blank(width, height);
  if (subject) {
    const top = topOf(subject);
    const free = isRow(brief.subject)
      ? smallest
      : Math.min(smallest, Math.max(0, (below - top) / (1 - top)));
    const size = 1 - free;
    const left = middle - (wide * size) / 2;
    layer.drawImage(subject, left, height * free, wide * size, height * size);
  }
  pen.drawImage(layer.canvas, 0, 0);
  if (front && !isHung) pen.drawImage(front, middle - wide / 2, 0, wide, height);
  pen.filter = "none";
  finish(pen, width, height, mood);
  return layer.canvas;
}

/** Several things need all of the width, and so do four people. */
const isRow = (subject: Brief["subject"]) =>
  subject.kind === "thing"
    ? subject.others !== undefined && subject.others.length > 0
    : subject.kind === "person" && (subject.beside?.length ?? 0) > 2;

/** By so much a subject can be made smaller, to stay clear of the title. */
const smallest = 0.4;

/** Where a thing begins, in parts of the height; what stands around it doesn't count. */
function topOf(subject: Canvas): number {
  const rows = 64;
  const pen = blank(1, rows);
  const { width, height } = subject;
  pen.drawImage(subject, width * 0.4, 0, width * 0.2, height, 0, 0, 1, rows);
  const { data } = pen.getImageData(0, 0, 1, rows);
  const first = data.findIndex((value, at) => at % 4 === 3 && value > 4);
  return first < 0 ? 1 : Math.floor(first / 4) / rows;
}

/** The photo below the title. Its upper edge goes on above it, out of focus. */
export function layPhoto({ pen, width, height }: Sheet, photo: Picture, top: number) {
  const ground = groundOf(photo);
  const free = Math.ceil(height - top);
  const [across, down] = [width / photo.width, free / photo.height];
  if (ground && down < across) {
    // Goods before white paper are seen whole.
    boxes(pen, ground)`0 0 ${width} ${height}`;
    const wide = photo.width * down;
    pen.drawImage(photo, (width - wide) / 2, top, wide, free);
    return;
  }
  const edge = height * 0.06;
  const size = Math.max(across, down);
  const wide = photo.width * size,
    left = (width - wide) / 2;
  pen.filter = `blur(${edge * 0.5}px)`;
  // Larger than its place, so that no edge shines through.
  pen.drawImage(
    photo,
    ...([0, 0, photo.width, Math.ceil(photo.height * 0.03)] as const),
    ...([left - edge, -edge, wide + 2 * edge, top + 3 * edge] as const),
  );
  pen.filter = "none";
  const layer = blank(width, free);
  layer.drawImage(photo, left, 0, wide, photo.height * size);
  layer.globalCompositeOperation = "destination-in";
  boxes(layer, fall(layer, 0, edge, "rgba(0,0,0,0)", "#000"))`0 0 ${width} ${height}`;
  pen.drawImage(layer.canvas, 0, top);
}

/** The colour around the subject of a photo, where it is the same in all corners. */
function groundOf(photo: Picture): Colour | undefined {
  const { width, height } = photo;
  const side = Math.min(width, height) * 0.03;
  const corners = [0, width - side].flatMap((x) =>
    [0, height - side].map((y) => meanOf(photo, x, y, side, side)),
  );
  const lights = corners.map(lumaOf);
  return Math.max(...lights) - Math.min(...lights) < 0.04 ? corners[0] : undefined;
}

/** How much of a square is covered. */
export function coverOf(layer: Canvas, x: number, y: number, side: number): number {
  const pen = blank(8, 8);
  pen.drawImage(layer, x, y, side, side, 0, 0, 8, 8);
  const { data } = pen.getImageData(0, 0, 8, 8);
  return data.reduce((sum, value, at) => (at % 4 === 3 ? sum + value : sum), 0);
}
