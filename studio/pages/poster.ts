import type { Canvas, Image } from "@napi-rs/canvas";
import { openPhoto } from "../photos/openPhoto";
import { keepPhoto } from "../photos/references";
import { isCut } from "../photos/subject";
import { type Brief, isOldStyle, readBrief, type Wish } from "../picture/brief";
import { moodOf } from "../picture/mood";
import { paint } from "../picture/picture";
import { type Colour, css, lumaOf, mix, scale } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, blank, boxes, disc, fall, meanOf } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { board, write, writeDown } from "../renderer/shapes";
import { halves, lengthOf, rowsOf } from "./collage";
import { footOf, heightOf, setFoot } from "./posterFoot";
import { inHue, lookOf } from "./posterLooks";
import { coverOf, layPhoto, paintScene, type Sheet } from "./posterPicture";
import { readPosterWords, sceneOf } from "./posterWords";

export interface Poster {
  /** A photo whose subject the poster is about. */
  photo?: Uint8Array;
  /** What it shows, in words that the studio knows; without them the text tells. */
  scene?: string;
}

/** What stands on the poster, and the scene that it stands on. */
function read({ text, seed, scene: told }: Wish & Poster) {
  const words = readPosterWords(text, seed);
  const { scene, otherwise, looks, isTold, isNotice } = sceneOf(text);
  const look = lookOf(text, looks);
  const isSilent = look.isGrave === true && !isTold;
  const shown =
    told ?? (isSilent ? "远山，薄雾，水墨" : look.feast && isNotice ? look.feast : scene);
  const { style: _, ...found } = readBrief(shown, seed, told ? "" : otherwise);
  const { ground, setting, room, subject } = found;
  const isFeast = ground === red || (ground === undefined && look.feast !== undefined);
  // An office or a class are only who invites.
  const isSomewhere =
    setting === "room" &&
    (subject.kind === "room" ? !/office|class/.test(subject.room) : room !== undefined);
  const isHung = !told && isFeast && !isSomewhere && !farAway.test(setting);
  const isSeen = subject.kind !== "view" && subject.kind !== "room";
  const own = typeof ground === "number" && ground !== red ? inHue(ground) : look.colours;
  const isPaper = isSeen && !isSomewhere && (isHung || ground !== undefined);
  const brief: Brief = {
    ...found,
    colours: own ?? found.colours,
    // The name of a shop is in the title already.
    sign: "",
    ...(isPaper && { setting: "studio" }),
  };
  return {
    words,
    brief,
    sign: isHung && (isNotice || !isSeen) ? (look.feast ?? "喜") : undefined,
    isHung,
    isSilent,
    isOld: /竖排|国风|国潮|古风|书法/.test(text) || (isOldStyle(brief) && !isHung),
  };
}

/** Places that nobody takes for the usual ground of a poster. */
const farAway = /^(?:sea|snow|mountains|palace|galaxy|reef|forest|desert|stage)$/;

/** The hue of a ground that has to be as red as it was asked for. */
const red = 25;

export const drawPoster = async ({ photo, ...wish }: Wish & Poster) =>
  setPoster(wish, photo && (await openPhoto(photo)));

/** Lays out what the text wants, on a photo or on a scene of its own. */
function setPoster(wish: Wish & Omit<Poster, "photo">, photo?: Image): Canvas {
  const { seed, width } = wish;
  const { isOld, ...found } = read(wish);
  const { words, brief, isHung } = found;
  const isFramed =
    !photo &&
    !isHung &&
    words.prices.length + words.items.length === 0 &&
    /极简|杂志[风感般]|画?展览|[画作]品?展/.test(wish.text);
  // Shelves and blackboards would cross the title.
  const isBusy = brief.setting === "room";
  const isDown =
    !photo &&
    brief.subject.kind !== "room" &&
    isOld &&
    !words.isSale &&
    [...words.title].length <= 8;
  const foot = footOf(words, isDown ? words.line : "");
  const height = wish.height - (isFramed ? 0 : Math.round(width * heightOf(foot)));
  const sheet = { ...found, pen: blank(width, height), width, height, mood: moodOf(brief) };
  const random = createRandom(seed);
  const face = isOld ? "brush" : random.pick(["serif", "sans"] as const);
  const places = ["above", "below", ...(isBusy || isHung ? [] : ["over"])];
  const manner = photo ? "over" : random.pick(places);
  if (isFramed) setFramed(sheet);
  else if (isDown) setDown(sheet);
  else if (manner === "over") setAbove(sheet, words.isSale ? "sans" : face, photo);
  else setApart(sheet, words.isSale ? "sans" : face, manner === "below");
  const pen = blank(width, wish.height);
  pen.drawImage(sheet.pen.canvas, 0, 0);
  setFoot({ ...sheet, pen }, foot);
  return pen.canvas;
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
    const top = Math.round(Math.max(height * 0.14, foot - height * 0.02));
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
  const isDeep = sheet.isHung || (!isBelow && brief.ground === undefined && brief.seed % 2 === 0);
  const ground = isDeep
    ? scale(second, 0.2 / Math.max(0.2, lumaOf(second)))
    : mix(main, [1, 0.97, 0.92], 0.8);
  boxes(pen, ground)`0 ${top} ${width} ${high}`;
  boxes(pen, accent)`0 ${isBelow ? top : high - width * 0.008} ${width} ${width * 0.008}`;
  const { colour } = inkFor(ground, brief);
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
  const small = [words.line, ...footOf(words).rows].filter((row) => row !== "");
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

/** A dark or a light ink in the colours of the poster, whichever can be read there. */
const inkOn = ({ pen, brief }: Sheet, ...[x, y, width, height]: Place) =>
  inkFor(meanOf(pen.canvas, x, y, width, height), brief);
type Place = readonly [x: number, y: number, width: number, height: number];

function inkFor(ground: Colour, brief: Brief) {
  const { second } = brief.colours;
  const cream: Colour = [1, 0.95, 0.86],
    dark = scale(second, Math.min(1, 0.04 / lumaOf(second)));
  return lumaOf(ground) > 0.3
    ? { colour: css(dark), halo: css(cream, 0.5), veil: css(cream, 0) }
    : { colour: css(cream), halo: css(dark, 0.5), veil: css(dark, 0) };
}
