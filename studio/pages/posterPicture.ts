import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { alphaOf } from "../photos/mask";
import type { Brief } from "../picture/brief";
import { finish } from "../picture/finish";
import type { Mood } from "../picture/mood";
import { paintLayers } from "../picture/picture";
import { blank, boxes, fall, type Picture, spot } from "../renderer/paint";
import { hangLanterns, hangSign } from "./posterLooks";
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
}

/** Paints the scene, and its subject below a line that is told in parts of the height. */
export function paintScene(sheet: Sheet, brief: Brief, below: number, aside = 0) {
  const { pen, width, height, mood, isHung, isSilent, sign } = sheet;
  if (isHung) pen.drawImage(hangLanterns(width, height, brief.seed), 0, 0);
  if (sign) {
    const layer = blank(width, height);
    hangSign(layer, sign);
    pen.drawImage(layer.canvas, 0, 0);
    return layer.canvas;
  }
  // Below a title things in a row are made smaller together with their table.
  const isWhole = isRow(brief.subject);
  const most = !isWhole ? smallest : below > 0.1 ? 0.45 : 0.05;
  const wide = Math.round((width * (1 + 2 * Math.abs(aside))) / (1 - most));
  const { back, subject, front } = paintLayers({ ...brief, aside: 0 }, wide, height);
  const middle = width * (0.5 + aside);
  if (isSilent) pen.filter = "saturate(0.12)";
  if (!isHung) pen.drawImage(back, middle - wide / 2, 0, wide, height);
  const layer = blank(width, height);
  if (subject) {
    const top = topOf(subject);
    const free = isWhole ? most : Math.min(most, Math.max(0, (below - top) / (1 - top)));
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
export const isRow = (subject: Brief["subject"]) =>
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
  const first = alphaOf(pen).findIndex((value) => value > 4);
  return first < 0 ? 1 : first / rows;
}

/** Goods by themselves, whole and on paper. */
export function layGoods({ pen, width, height, brief }: Sheet, goods: Picture, top: number) {
  const paper = { ...brief, setting: "studio", subject: { kind: "view" } } as const;
  pen.drawImage(paintLayers(paper, width, height).back, 0, 0, width, height);
  const room = (height - top) * 0.86;
  // Much larger than on their photo they would be soft.
  const size = Math.min((width * 0.84) / goods.width, room / goods.height, 3.5);
  const [wide, high] = [goods.width * size, goods.height * size];
  const foot = height * 0.96 - (room - high) / 2;
  spot(pen, width / 2, foot, wide * 0.5, width * 0.03, [0, 0, 0], 0.4);
  pen.drawImage(goods, (width - wide) / 2, foot - high, wide, high);
}

/** The photo below the title. Its upper edge goes on above it, out of focus. */
export function layPhoto({ pen, width, height }: Sheet, photo: Picture, top: number) {
  const free = Math.ceil(height - top);
  const edge = height * 0.06;
  const size = Math.max(width / photo.width, free / photo.height);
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

/** How much of a square is covered. */
export function coverOf(layer: Canvas, x: number, y: number, side: number): number {
  const pen = blank(8, 8);
  pen.drawImage(layer, x, y, side, side, 0, 0, 8, 8);
  return alphaOf(pen).reduce((sum, value) => sum + value, 0);
}
