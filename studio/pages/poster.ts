import type { Canvas, Image, SKRSContext2D } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { keepPhoto } from "../photos/references";
import { isCut } from "../photos/subject";
import { type Brief, isOldStyle, readBrief, type Wish, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { paint, paintLayers } from "../picture/picture";
import { type Colour, css, mix, scale } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, blank, boxes, disc, fall, meanOf } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, write, writeDown } from "../renderer/shapes";
import { halves, lengthOf, rowsOf } from "./collage";
import { type PosterWords, readPosterWords, sceneOf } from "./posterWords";

export interface Poster {
  /** A photo whose subject the poster is about. */
  photo?: Uint8Array;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

/** What stands on the poster, and the scene that it stands on. */
function read({ text, seed, scene: told }: Wish & Poster) {
  const words = readPosterWords(text, seed);
  const { purpose, scene } = sceneOf(text);
  const otherwise = told ? "" : `${purpose} ${words.title}`;
  const { style: _, ...found } = readBrief(told ?? scene, seed, otherwise);
  // The name of a shop is in the title already, and the foot would hide what hands hold.
  const isBusy = found.subject.kind === "person" && found.subject.holds !== undefined;
  const brief = { ...(isBusy ? withShot(found, "full") : found), sign: "" };
  return { words, brief, isOld: /竖排|国风|国潮|古风|书法/.test(text) || isOldStyle(brief) };
}

interface Sheet {
  pen: SKRSContext2D;
  width: number;
  height: number;
  mood: Mood;
  brief: Brief;
  words: PosterWords;
}

export const drawPoster = async ({ photo, ...wish }: Wish & Poster) =>
  setPoster(wish, photo && (await openPhoto(photo)));

/** Lays out what the text wants, on a photo or on a scene of its own. */
function setPoster(wish: Wish & Omit<Poster, "photo">, photo?: Image): Canvas {
  const { seed, width, height } = wish;
  const { words, brief, isOld } = read(wish);
  const pen = blank(width, height);
  const sheet = { pen, width, height, mood: moodOf(brief), brief, words };
  const signs = [...words.title].length;
  if (photo) {
    if (isCut(photo)) pen.drawImage(keepPhoto(photo, brief, width, height), 0, 0);
    else layPhoto(sheet, photo);
    setAbove(sheet, isOld ? "brush" : "serif");
  } else if (/极简|杂志|展览|画展/.test(wish.text)) setFramed(sheet);
  else if (isOld && signs <= 8) setDown(sheet);
  else if (brief.subject.kind === "person" && signs <= 5) setBehind(sheet);
  else {
    const headroom = 0.1 + 0.08 * rowsOf(sheet.words.title).length + (words.line ? 0.05 : 0);
    paintScene(sheet, { ...brief, headroom }, { room: roomFor(brief, 0.28) });
    setAbove(sheet, isOld ? "brush" : createRandom(seed).pick(["serif", "sans"]));
  }
  return pen.canvas;
}

interface Place {
  /** How far from the middle the scene and its subject stand, in parts of the width. */
  aside?: number;
  /** The part of the height by which a thing may be made smaller, to stay clear of the title. */
  room?: number;
  /** Comes between the scene and its subject. */
  printBehind?(): void;
}

function paintScene({ pen, width, height, mood }: Sheet, brief: Brief, place: Place) {
  const { aside = 0, room = 0, printBehind } = place;
  const wide = Math.round((width * (1 + 2 * Math.abs(aside))) / (1 - room));
  const { back, subject, front } = paintLayers(brief, wide, height);
  const middle = width * (0.5 + aside);
  pen.drawImage(back, middle - wide / 2, 0, wide, height);
  if (front && printBehind) pen.drawImage(front, middle - wide / 2, 0, wide, height);
  printBehind?.();
  if (subject) {
    const top = topOf(subject);
    // Several things need all of the width.
    const isRow = brief.subject.kind === "thing" && brief.subject.others?.length;
    const free = isRow ? room : Math.min(room, Math.max(0, (titleFoot - top) / (1 - top)));
    const size = 1 - free;
    const left = middle - (wide * size) / 2;
    pen.drawImage(subject, left, height * free, wide * size, height * size);
  }
  if (front && !printBehind) pen.drawImage(front, middle - wide / 2, 0, wide, height);
  finish(pen, width, height, mood);
}

/** Where the title and its line end at the latest, in parts of the height. */
const titleFoot = 0.38;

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
function layPhoto({ pen, width, height }: Sheet, photo: Image) {
  const top = height * 0.14,
    edge = height * 0.1;
  const size = Math.max(width / photo.width, (height - top) / photo.height);
  const wide = photo.width * size,
    left = (width - wide) / 2;
  pen.filter = `blur(${edge * 0.3}px)`;
  // Larger than its place, so that no edge shines through.
  pen.drawImage(
    photo,
    ...([0, 0, photo.width, Math.ceil(photo.height * 0.03)] as const),
    ...([left - edge, -edge, wide + 2 * edge, top + 3 * edge] as const),
  );
  pen.filter = "none";
  const layer = blank(width, Math.ceil(height - top));
  layer.drawImage(photo, left, 0, wide, photo.height * size);
  layer.globalCompositeOperation = "destination-in";
  boxes(layer, fall(layer, 0, edge, "rgba(0,0,0,0)", "#000"))`0 0 ${width} ${height}`;
  pen.drawImage(layer.canvas, 0, top);
}

/** Figures and animals make room by themselves. */
const roomFor = ({ subject: { kind } }: Brief, room: number) =>
  kind === "thing" || kind === "garment" ? room : 0;

/** The title and its line above the subject. */
function setAbove(sheet: Sheet, face: Typeface) {
  const { width, height, words } = sheet;
  const rows = rowsOf(words.title);
  const longest = Math.max(...rows.map(lengthOf));
  const size = Math.min((width * 0.84) / longest, (height * 0.2) / rows.length ** 0.7);
  const top = height * 0.06,
    foot = top + size * 1.14 * rows.length;
  const { veil, ...ink } = inkOn(sheet, width * 0.1, top, width * 0.8, foot - top);
  const type = { ...ink, align: "center" } as const;
  const { pen } = sheet;
  boxes(pen, fall(pen, foot - size / 2, foot + size, ink.halo, veil))`0 0 ${width} ${foot + size}`;
  rows.forEach((row, index) => {
    const y = top + size * (0.57 + 1.14 * index);
    write(sheet, row, width / 2, y, { ...type, size, face, weight: 900 });
  });
  const small = Math.min(width * 0.043, (width * 0.78) / (lengthOf(words.line) * 1.22));
  if (words.line !== "") setBand(sheet, foot + small * 1.5, small);
  setFoot(sheet);
  // What someone shows is in their hand at the right.
  const { subject } = sheet.brief;
  const isShowing = subject.kind === "person" && subject.holds !== undefined;
  setOffer(sheet, isShowing ? 0.17 : 0.83, Math.max(0.42, (foot + small * 2.7) / height + 0.09));
}

/** The line on a band of its own, since edges of the scene would cross small type. */
function setBand({ pen, width, brief, words: { line } }: Sheet, y: number, size: number) {
  const wide = (lengthOf(line) * 1.22 + 1.4) * size;
  pen.fillStyle = css(scale(brief.colours.second, 0.12), 0.86);
  board(pen, [(width - wide) / 2, y - size * 0.85], [wide, size * 1.7], size);
  write({ pen }, line, width / 2, y, { size, weight: 900, align: "center", spacing: 0.22 });
}

/** As in a magazine: the scene in a window of its own, and all type on the paper below it. */
function setFramed(sheet: Sheet) {
  const { pen, width, height, mood, words, brief } = sheet;
  const paper = mix(mix(brief.colours.main, mood.sky[2], 0.5), [1, 0.98, 0.94], 0.82);
  boxes(pen, paper)`0 0 ${width} ${height}`;
  const edge = width * 0.07,
    wide = Math.round(width - 2 * edge),
    high = Math.round(height * 0.62);
  pen.save();
  pen.beginPath();
  pen.roundRect(edge, edge, wide, high, brief.seed % 2 ? [wide / 2, wide / 2, 0, 0] : 0);
  pen.clip();
  pen.drawImage(paint(brief, wide, high), edge, edge);
  pen.restore();
  const colour = css(scale(brief.colours.second, 0.25));
  const size = Math.min(width * 0.15, wide / (lengthOf(words.title) * 1.06));
  const title = { size, face: "serif", weight: 900, colour, spacing: 0.04 } as const;
  let y = edge + high + size * 0.85;
  write(sheet, words.title, edge, y, title);
  y += size * 0.62;
  for (const text of [words.line, ...words.notes]) {
    const small = width * (text === words.line ? 0.042 : 0.03);
    y += small * 1.5;
    write(sheet, text, edge, y, { size: small, weight: 500, colour });
  }
  setOffer(sheet);
}

/** A large title that the subject stands before. */
function setBehind(sheet: Sheet) {
  const { width, height, words, brief } = sheet;
  const size = Math.min((width * 0.94) / Math.max(2, lengthOf(words.title)), height * 0.3);
  const printBehind = () => {
    const ink = inkOn(sheet, width * 0.1, height * 0.05, width * 0.8, size);
    const type = { ...ink, size, face: "serif", weight: 900, align: "center" } as const;
    write(sheet, words.title, width / 2, height * 0.05 + size / 2, type);
  };
  const isWhole = brief.subject.kind === "person" && brief.subject.shot === "full";
  const shown = isWhole ? brief : withShot(brief, "half");
  paintScene(sheet, { ...shown, headroom: 0.1 }, { printBehind });
  setFoot(sheet, words.line);
  setOffer(sheet);
}

/** Old style: the title runs down one side. */
function setDown(sheet: Sheet) {
  const { width, height, words, brief } = sheet;
  const { side } = brief;
  const place = { aside: side * -0.13, room: roomFor(brief, 0.1) };
  paintScene(sheet, { ...brief, headroom: 0.06 }, place);
  const size = Math.min(width * 0.18, (height * 0.62) / lengthOf(words.title));
  const x = width * (0.5 + side * 0.37),
    top = height * 0.07;
  const ink = inkOn(sheet, x - size / 2, top, size, size * lengthOf(words.title));
  writeDown(sheet, words.title, x, top, { ...ink, size, face: "brush", weight: 900 });
  setFoot(sheet, words.line);
  setOffer(sheet, 0.5 - side * 0.33, 0.6);
}

/** The small print on a shade of the scene, below a line in larger type if there is one. */
function setFoot(sheet: Sheet, line = "") {
  const { pen, width, height, mood, words } = sheet;
  const unit = Math.min(width, height * 1.1);
  const rows = [
    ...(line === "" ? [] : [{ text: line, size: unit * 0.052, weight: 700 }]),
    ...words.notes.map((text) => ({ text, size: unit * 0.04, weight: 500 })),
  ];
  if (rows.length === 0) return;
  const deep = scale(mood.sky[0], 0.1);
  const top = height * 0.82 - unit * 0.064 * rows.length;
  pen.fillStyle = fall(pen, top, height, css(deep, 0), css(deep, 0.7), css(deep, 0.9));
  pen.fillRect(0, top, width, height - top);
  const left = width * 0.075;
  let y = height * 0.955;
  for (const { text, size, weight } of rows.reverse()) {
    const fitting = Math.min(size, (width * 0.85) / (lengthOf(text) * 1.06));
    write(sheet, text, left, y - size * 0.8, { size: fitting, weight, spacing: 0.04 });
    y -= size * 1.6;
  }
  boxes(pen, "#fff")`${left} ${y - width * 0.012} ${width * 0.09} ${width * 0.005}`;
}

/** A round mark beside the subject. */
function setOffer(sheet: Sheet, x = 0.83, y = 0.42) {
  const { pen, width, height, words, brief } = sheet;
  if (words.offer === "") return;
  const size = Math.min(width, height) * 0.115;
  apart(pen, [width * x, height * y, 1, 0.14], () => {
    disc(pen, 0, 0, size, mix(brief.colours.accent, [0.7, 0.05, 0.03], 0.75));
    pen.strokeStyle = "rgba(255,255,255,0.85)";
    pen.lineWidth = size * 0.025;
    pen.beginPath();
    pen.arc(0, 0, size * 0.88, 0, 7);
    pen.stroke();
    const rows = halves(words.offer);
    const letter = Math.min(size * 0.5, (size * 1.45) / Math.max(...rows.map(lengthOf)));
    rows.forEach((row, index) => {
      const y = (index - (rows.length - 1) / 2) * letter * 1.12;
      write(sheet, row, 0, y, { size: letter, weight: 800, align: "center" });
    });
  });
}

/** A dark or a light ink in the colours of the poster, whichever can be read there. */
function inkOn({ pen, brief }: Sheet, x: number, y: number, width: number, height: number) {
  const ground = meanOf(pen.canvas, x, y, width, height);
  const { second } = brief.colours;
  const cream: Colour = [1, 0.95, 0.86],
    dark = scale(second, Math.min(1, 0.04 / lightOf(second)));
  return lightOf(ground) > 0.3
    ? { colour: css(dark), halo: css(cream, 0.5), veil: css(cream, 0) }
    : { colour: css(cream), halo: css(dark, 0.5), veil: css(dark, 0) };
}

const lightOf = ([red, green, blue]: Colour) => 0.21 * red + 0.72 * green + 0.07 * blue;
