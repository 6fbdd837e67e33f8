import { coloursLike } from "../../pages/posterLooks";
import { alphaOf } from "../../photos/mask";
import { type Colour, css, mix, scale, tone, white } from "../../renderer/colour";
import { range } from "../../renderer/curves";
import {
  blank,
  boxes,
  type Dot,
  fall,
  halo,
  oval,
  type Pen,
  type Picture,
  spot,
} from "../../renderer/paint";
import type { Goods } from "./goods";
import { crateOf, heapOver, threeOf } from "./piles";
import { turned } from "./settled";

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
 * in crates.
 */
export function looksAt({ picture, way, worn }: Goods, isLoose: boolean): Look[] {
  // Of clothes one wants to see the neckline and the seams, and cloth needs few dots.
  if (way === "hangs") return ["whole", ...(worn ? (["worn"] as const) : []), "near", "hem"];
  if (way === "photo") return picture.height > 700 ? ["whole", "near"] : ["whole"];
  if (!isLoose) return isSlim(picture) ? ["whole", "three"] : ["whole"];
  return ["whole", "crate", "heap", ...(picture.width > 360 ? (["near"] as const) : [])];
}

/** Lays the ground below what stands on it as far back as `rear`. */
type Laying = (rear: number) => void;

/** So much longer than high a thing would be a mere line on a table: it lies aslant on paper. */
const LONG = 4;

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
  if (isClothing && way !== "photo" && room === alone) layPaper(pen, picture);
  if (look === "near") return way === "photo" ? fillAround(pen, goods) : comeNear(pen, picture);
  if (look === "hem") return showHem(pen, picture);
  if (look === "heap") return heapOver(pen, picture);
  if (way === "hangs") return layOut(pen, picture, room);
  if (way === "photo") return layCard(pen, picture, room);
  if (look === "whole" && room === alone && picture.width > LONG * picture.height) {
    layPaper(pen, picture);
    return layOut(pen, turned(picture, -Math.PI / 4), room);
  }
  const shown = look === "crate" ? crateOf(picture) : look === "three" ? threeOf(picture) : picture;
  stand(pen, shown, room, layBelow);
}

/** A photo fills the picture, around what it shows. */
function fillAround(pen: Pen, { picture, middle = 0.5 }: Goods) {
  const { width, height } = pen.canvas;
  const size = Math.max(width / picture.width, height / picture.height);
  const [wide, high] = [picture.width * size, picture.height * size];
  const left = Math.min(0, Math.max(width - wide, width / 2 - middle * wide));
  pen.drawImage(picture, left, (height - high) / 2, wide, high);
}

/** What was taken out of its photo goes beyond the sides of the picture. */
function comeNear(pen: Pen, picture: Picture) {
  const { width, height } = pen.canvas;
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

/** What goods stand on, before whoever sells them: it could be a table as well as a floor. */
export function layGround(pen: Pen, rear: number, colour: Colour) {
  const { width, height } = pen.canvas;
  const wood = mix(tone(0.7, 0.06, 65), colour, 0.12);
  const back = rear - height * 0.09;
  const lit = fall(pen, back, height, mix(wood, white, 0.35), wood, scale(wood, 0.35));
  boxes(pen, lit)`0 ${back} ${width} ${height}`;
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

/** Paper in colours that go with what lies on it. */
function layPaper(pen: Pen, shown: Picture) {
  const { width, height } = pen.canvas;
  const { main } = coloursLike(shown);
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
  layBelow(Math.min(top + high, ...solesOf(shown).map(([, y]) => top + y * high)));
  shadeBelow(pen, shown, [left, top, wide, high]);
  pen.drawImage(shown, left, top, wide, high);
}

/** The shade of what stands there, darker where it touches the ground. */
export function shadeBelow(pen: Pen, shown: Picture, [left, top, wide, high]: Box) {
  const { width, height } = pen.canvas;
  spot(pen, left + wide / 2, top + high, wide * 0.62, height * 0.02, [0, 0, 0], 0.35);
  const shade = blank(width, height);
  for (const [x, y] of solesOf(shown))
    oval(shade, left + x * wide, top + y * high - wide * 0.01, wide * 0.05, wide * 0.026);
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
  const lowest = Math.max(...lows);
  return lows.flatMap((low, x): Dot[] => {
    const near = lows.slice(Math.max(0, x - 7), x + 8);
    // The rim of a screen is straight, and hangs over its foot; a fruit that lies further back is round.
    const isRim = low < lowest - 2 && near.filter((other) => other < low).length < 3;
    const isSole = !isRim && low >= Math.max(...near) && low > side * 0.55;
    return isSole ? [[(x + 0.5) / side, (low + 1) / side]] : [];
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
