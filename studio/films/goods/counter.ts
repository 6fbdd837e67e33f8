import { coloursLike } from "../../pages/posterLooks";
import { alphaOf } from "../../photos/mask";
import { type Colour, css, mix, scale, tone, white } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import {
  blank,
  boxes,
  type Dot,
  fall,
  fillWith,
  halo,
  oval,
  type Pen,
  type Picture,
  spot,
} from "../../renderer/paint";
import type { Goods } from "./goods";
import { crateOf, heapOver, threeOf } from "./piles";

/** The most that something may take of the picture, the line that it stands on, and its middle. */
export interface Room {
  wide: number;
  high: number;
  foot: number;
  middle: number;
}

/** A film moves slowly across the picture: nearer to its sides not everything would be seen all the time. */
const widest = 0.76;
export const alone: Room = { wide: widest, high: 0.55, foot: 0.78, middle: 0.5 };

/** How goods can be seen: one of them, several, or what it is like from near. */
export type Look = "whole" | "crate" | "heap" | "three" | "near" | "hem" | "worn";

/** Bottles, cartons and tubes: several of them have room side by side. */
export const isSlim = ({ width, height }: Picture) => width < height * 0.5;

/**
 * What a film goes through, look after look. Nothing is shown larger than its photo is sharp, and only what grew comes
 * in crates or so near that some of it is cut off: on other goods there may be writing.
 */
export function looksAt({ picture, way, worn }: Goods, isLoose: boolean): Look[] {
  // Of clothes one wants to see the neckline and the seams, and cloth needs few dots.
  if (way === "hangs") return ["whole", ...(worn ? (["worn"] as const) : []), "near", "hem"];
  const stands = way === "stands";
  if (!isLoose) return stands && isSlim(picture) ? ["whole", "three"] : ["whole"];
  const isSharp = picture.width > 360;
  return [
    "whole",
    ...(stands ? (["crate", "heap"] as const) : []),
    ...(isSharp ? (["near"] as const) : []),
  ];
}

/** Lays a table below what stands at `foot`, and partly as far back as `rear`. */
type Laying = (foot: number, rear: number) => void;

/** Puts goods where they belong: on a table, laid out on paper, or on a card with all of their photo. */
export function putGoods(
  pen: Pen,
  goods: Goods,
  room: Room,
  layBelow: Laying,
  look: Look = "whole",
) {
  const { picture, way, isClothing, worn } = goods;
  if (look === "worn" && worn)
    return pen.drawImage(worn(pen.canvas.width, pen.canvas.height), 0, 0);
  if (isClothing && room === alone) layPaper(pen, picture);
  if (look === "near") return comeNear(pen, goods);
  if (look === "hem") return showHem(pen, picture);
  if (look === "heap") return heapOver(pen, picture);
  if (way === "hangs") return layOut(pen, picture, room);
  if (way === "photo") return layCard(pen, picture, room);
  const shown = look === "crate" ? crateOf(picture) : look === "three" ? threeOf(picture) : picture;
  stand(pen, shown, room, layBelow);
}

/** A photo fills the picture; what was taken out of it goes beyond its sides. */
function comeNear(pen: Pen, { picture, way }: Goods) {
  const { width, height } = pen.canvas;
  if (way === "photo") return fillWith(pen, picture, [width, height], { zoom: 1.1 });
  const size = (width * 1.5) / picture.width;
  const [wide, high] = [picture.width * size, picture.height * size];
  const top = Math.max(height * 0.5 - high * 0.45, height * 0.12);
  pen.drawImage(picture, (width - wide) / 2, top, wide, high);
}

/** The lower end of a garment, with its seams and its cloth. */
function showHem(pen: Pen, garment: Picture) {
  const { width, height } = pen.canvas;
  const size = (width * 1.8) / garment.width;
  const [wide, high] = [garment.width * size, garment.height * size];
  pen.drawImage(garment, -0.06 * wide, height * 0.74 - high, wide, high);
}

/** What goods stand on, before whoever sells them: its top, its edge and its front. Some stand as far back as `rear`. */
export function layTable(pen: Pen, foot: number, rear: number, colour: Colour) {
  const { width, height } = pen.canvas;
  const wood = mix(tone(0.7, 0.06, 65), colour, 0.12);
  const [back, front] = [rear - height * 0.045, foot + height * 0.055];
  const top = fall(pen, back, front, mix(wood, white, 0.35), wood);
  boxes(pen, top)`0 ${back} ${width} ${front - back}`;
  boxes(pen, mix(wood, white, 0.5))`0 ${front} ${width} ${height * 0.004}`;
  const below = front + height * 0.004;
  const side = fall(pen, below, height, scale(wood, 0.5), scale(wood, 0.28));
  boxes(pen, side)`0 ${below} ${width} ${height}`;
}

/** Its place in a room: on the floor, or so much of the free height above it. */
function boxIn(pen: Pen, shown: Picture, room: Room, lift: number) {
  const { width, height } = pen.canvas;
  const size = Math.min((width * room.wide) / shown.width, (height * room.high) / shown.height);
  const wide = shown.width * size,
    high = shown.height * size;
  const margin = (width * (1 - widest)) / 2;
  const left = Math.max(margin, width * room.middle - wide / 2);
  const free = height * room.high - high;
  return {
    left: Math.min(width - margin - wide, left),
    top: height * room.foot - high - free * lift,
    wide,
    high,
  };
}

/** Clothes lie on paper in colours that go with them. */
function layPaper(pen: Pen, garment: Picture) {
  const { width, height } = pen.canvas;
  const { main } = coloursLike(garment);
  const light = [0, css(mix(main, white, 0.88))] as const;
  const edge = [1, css(mix(main, white, 0.4))] as const;
  const paper = halo(pen, [width / 2, height * 0.45], 0, height * 0.7, light, edge);
  boxes(pen, paper)`0 0 ${width} ${height}`;
}

/** Laid out whole; beside somebody on a card, since nothing there would hold it. */
function layOut(pen: Pen, garment: Picture, room: Room) {
  if (room !== alone) return layCard(pen, onCard(garment), room);
  const { left, top, wide, high } = boxIn(pen, garment, room, 0.5);
  pen.save();
  pen.shadowColor = "rgba(40,30,24,0.45)";
  pen.shadowBlur = wide * 0.05;
  pen.shadowOffsetY = wide * 0.025;
  pen.drawImage(garment, left, top, wide, high);
  pen.restore();
}

export function onCard(garment: Picture): Picture {
  const edge = Math.round(Math.max(garment.width, garment.height) * 0.08);
  const pen = blank(garment.width + 2 * edge, garment.height + 2 * edge);
  const { width, height } = pen.canvas;
  boxes(pen, tone(0.95, 0.012, 75))`0 0 ${width} ${height}`;
  pen.drawImage(garment, edge, edge);
  return pen.canvas;
}

function stand(pen: Pen, shown: Picture, room: Room, layBelow: Laying) {
  // What is low would leave most of the picture empty.
  const { left, top, wide, high } = boxIn(pen, shown, room, room === alone ? 0.2 : 0);
  const foot = top + high;
  layBelow(foot, Math.min(foot, ...solesOf(shown).map(([, y]) => top + y * high)));
  shadeBelow(pen, shown, [left, top, wide, high]);
  pen.drawImage(shown, left, top, wide, high);
}

/** The shade of what stands there, darker where it touches the ground. */
export function shadeBelow(pen: Pen, shown: Picture, [left, top, wide, high]: Box) {
  const { width, height } = pen.canvas;
  spot(pen, left + wide / 2, top + high, wide * 0.62, height * 0.02, [0, 0, 0], 0.35);
  const shade = blank(width, height);
  for (const [x, y] of solesOf(shown))
    oval(shade, left + x * wide, top + y * high - wide * 0.01, wide * 0.15, wide * 0.026);
  pen.save();
  pen.filter = `blur(${wide * 0.018}px)`;
  pen.globalAlpha = 0.62;
  pen.drawImage(shade.canvas, 0, 0);
  pen.restore();
}
type Box = readonly [left: number, top: number, wide: number, high: number];

/** Where a thing touches what it stands on, 0 to 1: of several fruits each does, those behind higher up. */
function solesOf(shown: Picture): Dot[] {
  const side = 64;
  const pen = blank(side, side);
  pen.drawImage(shown, 0, 0, side, side);
  const alpha = alphaOf(pen);
  const lows = range(side).map((x) => range(side).findLastIndex((y) => alpha[y * side + x]! > 128));
  return lows.flatMap((low, x): Dot[] => {
    const isLowest = low >= Math.max(...lows.slice(Math.max(0, x - 7), x + 8));
    return isLowest && low > side * 0.55 ? [[(x + 0.5) / side, (low + 1) / side]] : [];
  });
}

/** What can't be taken out of its photo for certain is shown with it. */
export function layCard(pen: Pen, photo: Picture, room: Room) {
  const { left, top, wide, high } = boxIn(pen, photo, room, 0.5);
  const edge = pen.canvas.width * 0.03;
  pen.save();
  pen.shadowColor = "rgba(0,0,0,0.45)";
  pen.shadowBlur = edge * 1.5;
  pen.shadowOffsetY = edge / 2;
  pen.beginPath();
  pen.roundRect(left, top, wide, high, edge);
  pen.fill();
  pen.shadowColor = "transparent";
  pen.clip();
  pen.drawImage(photo, left, top, wide, high);
  pen.restore();
}
