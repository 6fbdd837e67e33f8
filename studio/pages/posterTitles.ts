import type { Canvas } from "@napi-rs/canvas";
import { isCut } from "../photos/subject";
import type { Brief } from "../picture/brief";
import { paint } from "../picture/picture";
import { type Colour, css, lumaOf, mix, scale } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, blank, boxes, disc, fall, meanOf, type Picture } from "../renderer/paint";
import { board, type Type, write, writeDown } from "../renderer/shapes";
import { halves, lengthOf, rowsOf } from "./collage";
import { footOf } from "./posterFoot";
import { calmGround } from "./posterLooks";
import { coverOf, layGoods, layPhoto, paintScene, type Sheet } from "./posterPicture";

/** What something cost before, and what it costs now: "原价599现价199元". */
const cheaper = /^(原价\s?[¥￥]?[\d.]+元?)[，,\s]*(\S+)$/u;

/** What stands above the subject, from top to bottom. */
function rowsAbove({ width, height, words }: Sheet) {
  const { title, offer, line, isSale } = words;
  const fitted = (text: string, most: number) =>
    Math.min(width * most, (width * 0.86) / (lengthOf(text) * 1.04));
  const [, past = "", now = offer] = cheaper.exec(offer) ?? [];
  const about = isSale ? [{ text: title, size: fitted(title, 0.075) }] : [];
  if (isSale && past !== "") about.push({ text: past, size: fitted(past, 0.055) });
  const large = rowsOf(isSale ? now : title);
  const size = Math.min(
    (width * 0.86) / Math.max(...large.map(lengthOf)),
    (height * 0.21) / large.length ** 0.7,
  );
  let foot = height * 0.055;
  const rows = [...about, ...large.map((text) => ({ text, size }))].map((row) => {
    foot += row.size * 1.16;
    return { ...row, y: foot - row.size * 0.58, isPast: row.text === past };
  });
  const small = Math.min(width * 0.046, (width * 0.78) / (lengthOf(line) * 1.22));
  const band = line === "" ? undefined : { size: small, y: foot + small * 1.35 };
  return { rows, band, foot: band ? band.y + small * 1.1 : foot };
}

/** The rows of a title with their line; a price that holds no more is crossed out. */
function setRows(sheet: Sheet, above: ReturnType<typeof rowsAbove>, type: Partial<Type>, top = 0) {
  const { rows, band } = above;
  if (band) setBand(sheet, top + band.y, band.size);
  const middle = sheet.width / 2,
    ink = type.colour ?? "#fff";
  for (const { text, size, y, isPast } of rows) {
    write(sheet, text, middle, top + y, { weight: 900, ...type, align: "center", size });
    const wide = lengthOf(text) * size;
    if (isPast) boxes(sheet.pen, ink)`${middle - wide / 2} ${top + y} ${wide} ${size * 0.07}`;
  }
}

/** The title and its line above the subject. */
export function setAbove(sheet: Sheet, face: Typeface, photo?: Picture) {
  const { pen, width, height, brief, words } = sheet;
  const above = rowsAbove(sheet);
  const { foot } = above;
  const below = foot / height;
  // Things are made smaller as a whole, with what they stand on.
  const headroom = /thing|garment/.test(brief.subject.kind) ? 0 : Math.min(0.3, below);
  const lay = photo && isCut(photo) ? layGoods : layPhoto;
  if (photo) lay(sheet, photo, Math.round(Math.max(height * 0.14, foot - height * 0.02)));
  const subject = photo ? undefined : paintScene(sheet, { ...brief, headroom }, below + 0.02);
  const { veil, ...ink } = inkOn(sheet, width * 0.1, height * 0.05, width * 0.8, foot);
  boxes(pen, fall(pen, foot * 0.7, foot * 1.2, ink.halo, veil))`0 0 ${width} ${foot * 1.2}`;
  setRows(sheet, above, { ...ink, face });
  if (!words.isSale) setOffer(sheet, foot, subject);
}

/** With nothing to show, the title stands in the middle. */
export function setAlone(sheet: Sheet, face: Typeface) {
  const { pen, width, height, brief, words } = sheet;
  pen.drawImage(calmGround(width, height, brief), 0, 0);
  const above = rowsAbove(sheet);
  const top = (height - above.foot) / 2 - height * 0.02;
  setRows(sheet, above, { ...inkOn(sheet, 0, top, width, above.foot), face }, top);
  if (!words.isSale) setOffer(sheet, height * 0.02);
}

/** The title on a ground of its own, above the scene or below it. */
export function setApart(sheet: Sheet, face: Typeface, isBelow: boolean) {
  const { pen, width, height, brief, words } = sheet;
  const above = rowsAbove(sheet);
  const { foot } = above;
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
  setRows(sheet, above, { colour: inkFor(ground, brief).colour, face }, top);
}

/** The line on a band of its own, since edges of the scene would cross small type. */
function setBand({ pen, width, brief, words: { line } }: Sheet, y: number, size: number) {
  const wide = (lengthOf(line) * 1.22 + 1.4) * size;
  pen.fillStyle = css(scale(brief.colours.second, 0.12), 0.86);
  board(pen, [(width - wide) / 2, y - size * 0.85], [wide, size * 1.7], size);
  write({ pen }, line, width / 2, y, { size, weight: 900, align: "center", spacing: 0.22 });
}

/** As in a magazine: the scene in a window of its own, and all type on the paper below it. */
export function setFramed(sheet: Sheet) {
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
export function setDown(sheet: Sheet) {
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
