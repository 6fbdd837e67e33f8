import type { Canvas, Image, SKRSContext2D } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { keepPhoto } from "../photos/references";
import { isCut } from "../photos/subject";
import { type Brief, isOldStyle, readBrief, type Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { type Mood, moodOf } from "../picture/mood";
import { paint, paintLayers } from "../picture/picture";
import { type Colour, css, lumaOf, mix, scale, tone } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, blank, boxes, disc, fall, meanOf, type Picture } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, write, writeDown } from "../renderer/shapes";
import { halves, lengthOf, rowsOf } from "./collage";
import { columnsOf, footOf, footRow, listHeight, listRow } from "./posterFoot";
import { type PosterWords, priced, readPosterWords, sceneOf } from "./posterWords";

export interface Poster {
  /** A photo whose subject the poster is about. */
  photo?: Uint8Array;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

/** The hues of what people ask for without naming a colour. */
const tempers: readonly (readonly [RegExp, number])[] = [
  [/喜庆|喜气|热闹|红火|欢快|年味|过年|节日/, 25],
  [/浪漫|可爱|甜|粉|萌/, 5],
  [/清新|清爽|自然|干净/, 155],
  [/温暖|温馨|活泼|童趣|鲜艳|活力/, 60],
  [/酷|科技|高端|高级|大气|正式|专业|庄重/, 255],
  [/怀旧|年代|朴素|朴实|文艺|古典/, 75],
];

/** Colours for how a poster is to look: "要喜庆一点". */
function temperOf(looks: string): Brief["colours"] | undefined {
  const [, hue] = tempers.find(([words]) => words.test(looks)) ?? [];
  if (hue === undefined) return undefined;
  return {
    main: tone(0.66, 0.15, hue),
    second: tone(0.45, 0.15, hue),
    accent: tone(0.8, 0.13, 85),
  };
}

/** What stands on the poster, and the scene that it stands on. */
function read({ text, seed, scene: told }: Wish & Poster) {
  const words = readPosterWords(text, seed);
  const { scene, otherwise, looks } = sceneOf(text);
  const { style: _, ...found } = readBrief(told ?? scene, seed, told ? "" : otherwise);
  const colours = (found.ground === undefined && temperOf(looks)) || found.colours;
  // The name of a shop is in the title already.
  const brief = { ...found, colours, sign: "" };
  return { words, brief, isOld: /竖排|国风|国潮|古风|书法/.test(text) || isOldStyle(brief) };
}

/** The picture above the foot, which the title stands on. */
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
  const { seed, width } = wish;
  const { words, brief, isOld } = read(wish);
  const { prices } = words;
  const isFramed = !photo && prices.length === 0 && /极简|杂志|展览|画展/.test(wish.text);
  // Shelves and blackboards would cross the title.
  const isBusy = brief.setting === "room";
  const isDown =
    !photo &&
    brief.subject.kind !== "room" &&
    isOld &&
    !words.isSale &&
    [...words.title].length <= 8;
  const small = isFramed ? [] : footOf(words.notes, isDown ? words.line : "");
  const list = width * listHeight(prices);
  const foot =
    small.length > 0 || list > 0 ? Math.round(width * (0.07 + footRow * small.length) + list) : 0;
  const height = wish.height - foot;
  const sheet = { pen: blank(width, height), width, height, mood: moodOf(brief), brief, words };
  const random = createRandom(seed);
  const face = isOld ? "brush" : random.pick(["serif", "sans"] as const);
  const places = ["above", "below", ...(isBusy ? [] : ["over"])];
  const manner = photo ? "over" : random.pick(places);
  if (isFramed) setFramed(sheet);
  else if (isDown) setDown(sheet);
  else if (manner === "over") setAbove(sheet, words.isSale ? "sans" : face, photo);
  else setApart(sheet, words.isSale ? "sans" : face, manner === "below");
  const pen = blank(width, wish.height);
  pen.drawImage(sheet.pen.canvas, 0, 0);
  setFoot({ ...sheet, pen }, small, foot, list);
  return pen.canvas;
}

/** Paints the scene, and its subject below a line that is told in parts of the height. */
function paintScene({ pen, width, height, mood }: Sheet, brief: Brief, below: number, aside = 0) {
  const wide = Math.round((width * (1 + 2 * Math.abs(aside))) / (1 - smallest));
  const { back, subject, front } = paintLayers({ ...brief, aside: 0 }, wide, height);
  const middle = width * (0.5 + aside);
  pen.drawImage(back, middle - wide / 2, 0, wide, height);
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
  if (front) pen.drawImage(front, middle - wide / 2, 0, wide, height);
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
function layPhoto({ pen, width, height }: Sheet, photo: Picture, top: number) {
  const edge = height * 0.1;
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

/** What stands above the subject, from top to bottom. */
function rowsAbove({ width, height, words }: Sheet) {
  const { title, offer, line, isSale } = words;
  const fitted = (text: string, most: number) =>
    Math.min(width * most, (width * 0.86) / (lengthOf(text) * 1.04));
  const about = isSale ? [{ text: title, size: fitted(title, 0.075) }] : [];
  const large = rowsOf(isSale ? offer : title);
  const size = Math.min(
    (width * 0.86) / Math.max(...large.map(lengthOf)),
    (height * 0.21) / large.length ** 0.7,
  );
  let foot = height * 0.055;
  const rows = [...about, ...large.map((text) => ({ text, size }))].map((row) => {
    foot += row.size * 1.16;
    return { ...row, y: foot - row.size * 0.58 };
  });
  const small = Math.min(width * 0.046, (width * 0.78) / (lengthOf(line) * 1.22));
  const band = line === "" ? undefined : { size: small, y: foot + small * 1.35 };
  return { rows, band, foot: band ? band.y + small * 1.1 : foot };
}

/** The title and its line above the subject. */
function setAbove(sheet: Sheet, face: Typeface, photo?: Image) {
  const { pen, width, height, brief, words } = sheet;
  const { rows, band, foot } = rowsAbove(sheet);
  const below = foot / height;
  // Things are made smaller as a whole, with what they stand on.
  const headroom = /thing|garment/.test(brief.subject.kind) ? 0 : Math.min(0.3, below);
  let subject: Canvas | undefined;
  if (!photo) subject = paintScene(sheet, { ...brief, headroom }, below + 0.02);
  else {
    const top = Math.round(Math.max(height * 0.14, foot - height * 0.1));
    const isFree = isCut(photo);
    layPhoto(sheet, isFree ? keepPhoto(photo, brief, width, height - top) : photo, top);
  }
  const { veil, ...ink } = inkOn(sheet, width * 0.1, height * 0.05, width * 0.8, foot);
  boxes(pen, fall(pen, foot * 0.7, foot * 1.2, ink.halo, veil))`0 0 ${width} ${foot * 1.2}`;
  for (const { text, size, y } of rows)
    write(sheet, text, width / 2, y, { ...ink, align: "center", size, face, weight: 900 });
  if (band) setBand(sheet, band.y, band.size);
  if (!words.isSale) setOffer(sheet, foot, subject);
}

/** The title on a ground of its own, above the scene or below it. */
function setApart(sheet: Sheet, face: Typeface, isBelow: boolean) {
  const { pen, width, height, brief, words } = sheet;
  const { rows, band, foot } = rowsAbove(sheet);
  const high = Math.round(foot + height * 0.045);
  const scene = { ...sheet, pen: blank(width, height - high), height: height - high };
  const headroom = /thing|garment/.test(brief.subject.kind) ? 0 : 0.05;
  const subject = paintScene(scene, { ...brief, headroom }, 0.05);
  if (!words.isSale) setOffer(scene, 0, subject);
  pen.drawImage(scene.pen.canvas, 0, isBelow ? 0 : high);
  const { main, second, accent } = brief.colours;
  const top = isBelow ? height - high : 0;
  const isDeep = !isBelow && brief.ground === undefined && brief.seed % 2 === 0;
  const ground = isDeep
    ? scale(second, 0.2 / Math.max(0.2, lumaOf(second)))
    : mix(main, [1, 0.97, 0.92], 0.8);
  boxes(pen, ground)`0 ${top} ${width} ${high}`;
  boxes(pen, accent)`0 ${isBelow ? top : high - width * 0.008} ${width} ${width * 0.008}`;
  const { colour } = inkOn(sheet, 0, top + high * 0.1, width, high * 0.8);
  for (const { text, size, y } of rows)
    write(sheet, text, width / 2, top + y, { colour, align: "center", size, face, weight: 900 });
  if (band) setBand(sheet, top + band.y, band.size);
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
  const small = [words.line, ...footOf(words.notes)].filter((row) => row !== "");
  const edge = width * 0.07,
    wide = Math.round(width - 2 * edge),
    high = Math.round(height * (0.74 - 0.045 * small.length));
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
  for (const text of small) {
    const size = Math.min(width * (text === words.line ? 0.044 : 0.036), wide / lengthOf(text));
    y += size * 1.5;
    write(sheet, text, edge, y, { size, weight: 500, colour });
  }
  setOffer(sheet, height * 0.1);
}

/** Old style: the title runs down one side. */
function setDown(sheet: Sheet) {
  const { width, height, words, brief } = sheet;
  const { side } = brief;
  const subject = paintScene(sheet, { ...brief, headroom: 0.06 }, 0.2, side * -0.13);
  const size = Math.min(width * 0.18, (height * 0.72) / lengthOf(words.title));
  const x = width * (0.5 + side * 0.37),
    top = height * 0.07;
  const ink = inkOn(sheet, x - size / 2, top, size, size * lengthOf(words.title));
  writeDown(sheet, words.title, x, top, { ...ink, size, face: "brush", weight: 900 });
  setOffer(sheet, height * 0.05, subject, [0.5 - side * 0.33]);
}

/** What people have to know stands on a ground of its own, in letters that are read from afar. */
function setFoot(sheet: Sheet, rows: readonly string[], high: number, list: number) {
  if (high === 0) return;
  const { pen, width, height, brief } = sheet;
  boxes(pen, scale(brief.colours.second, 0.1))`0 ${height} ${width} ${high}`;
  boxes(pen, brief.colours.accent)`0 ${height} ${width} ${width * 0.008}`;
  rows.forEach((row, index) => {
    const size = Math.min(width * 0.045, (width * 0.88) / lengthOf(row));
    const y = height + list + width * (0.07 + footRow * index);
    write({ pen }, row, width / 2, y, { size, weight: 700, align: "center" });
  });
  setList(sheet);
}

/** What is sold at the left, its price at the right, and a fine line between them. */
function setList({ pen, width, height, words: { prices }, brief }: Sheet) {
  const columns = columnsOf(prices);
  const wide = (width * 0.86) / columns - (columns - 1) * width * 0.03;
  const size = Math.min(width * 0.052, ...prices.map((row) => wide / (lengthOf(row) + 1)));
  prices.forEach((row, index) => {
    const [, name = row, price = ""] = priced.exec(row) ?? [];
    const left = width * 0.07 + (index % columns) * (wide + width * 0.06);
    const y = height + width * (0.065 + listRow * Math.floor(index / columns));
    write({ pen }, name, left, y, { size, weight: 700 });
    const colour = css(mix(brief.colours.accent, [1, 0.9, 0.6], 0.6));
    write({ pen }, price, left + wide - lengthOf(price) * size, y, { size, weight: 900, colour });
    boxes(pen, "rgba(255,255,255,0.22)")`${left} ${y + size * 0.8} ${wide} ${width * 0.002}`;
  });
}

/** A round mark, where it hides least of the subject. */
function setOffer(
  { pen, width, height, words, brief }: Sheet,
  below: number,
  subject?: Canvas,
  across: readonly number[] = [0.83, 0.17],
) {
  if (words.offer === "") return;
  const size = Math.min(width * 0.125, height * 0.2);
  const places = across.flatMap((x) =>
    [0, 0.12, 0.24].map((down) => ({ x: width * x, y: below + size * 1.1 + height * down })),
  );
  const hidden = ({ x, y }: { x: number; y: number }) =>
    subject ? coverOf(subject, x - size, y - size, 2 * size) : 0;
  const [place = { x: 0, y: 0 }] = places.sort((one, other) => hidden(one) - hidden(other));
  apart(pen, [place.x, place.y, 1, 0.14], () => {
    disc(pen, 0, 0, size, mix(brief.colours.accent, [0.7, 0.05, 0.03], 0.75));
    pen.strokeStyle = "rgba(255,255,255,0.85)";
    pen.lineWidth = size * 0.025;
    pen.beginPath();
    pen.arc(0, 0, size * 0.88, 0, 7);
    pen.stroke();
    const rows = halves(words.offer).flatMap((row) => (lengthOf(row) > 4 ? halves(row) : [row]));
    const lines = rows.map((row, index) => ({ row, y: (index - (rows.length - 1) / 2) * 1.12 }));
    // The corners of the first and the last row come nearest to the rim.
    const reach = lines.map(({ row, y }) => Math.hypot(lengthOf(row) / 2, Math.abs(y) + 0.4));
    const letter = Math.min(size * 0.5, (size * 0.82) / Math.max(...reach));
    for (const { row, y } of lines)
      write({ pen }, row, 0, y * letter, { size: letter, weight: 800, align: "center" });
  });
}

/** How much of a square is covered. */
function coverOf(layer: Canvas, x: number, y: number, side: number): number {
  const pen = blank(8, 8);
  pen.drawImage(layer, x, y, side, side, 0, 0, 8, 8);
  const { data } = pen.getImageData(0, 0, 8, 8);
  return data.reduce((sum, value, at) => (at % 4 === 3 ? sum + value : sum), 0);
}

/** A dark or a light ink in the colours of the poster, whichever can be read there. */
function inkOn({ pen, brief }: Sheet, x: number, y: number, width: number, height: number) {
  const ground = meanOf(pen.canvas, x, y, width, height);
  const { second } = brief.colours;
  const cream: Colour = [1, 0.95, 0.86],
    dark = scale(second, Math.min(1, 0.04 / lumaOf(second)));
  return lumaOf(ground) > 0.3
    ? { colour: css(dark), halo: css(cream, 0.5), veil: css(cream, 0) }
    : { colour: css(cream), halo: css(dark, 0.5), veil: css(dark, 0) };
}
