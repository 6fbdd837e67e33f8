import type { Canvas } from "@napi-rs/canvas";
import type { Brief } from "../picture/brief";
import { type Colour, css, lumaOf, mix, scale } from "../renderer/colour";
import type { Typeface } from "../renderer/fonts";
import { apart, boxes, disc, fall, meanOf, type Picture } from "../renderer/paint";
import { board, type Type, write } from "../renderer/shapes";
import { halves, lengthOf, rowsOf } from "./collage";
import { coverOf, layPlace, paintGround, type Sheet } from "./posterPicture";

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
function setRows(
  sheet: Sheet,
  above: ReturnType<typeof rowsAbove>,
  type: Partial<Type>,
  top: number,
) {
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

/** The title and its line above what is shown: on a ground, or before a photo or a place. */
export function setTitle(sheet: Sheet, face: Typeface, photo?: Picture) {
  const { pen, width, height, words, ground, shown } = sheet;
  const above = rowsAbove(sheet);
  const { foot } = above;
  // With nothing to show it stands in the middle.
  const isCalm = !shown && (ground === "paper" || ground === "balloons");
  const top = isCalm ? (height - foot) / 2 - height * 0.02 : 0;
  const subject = ground && paintGround(sheet, ground, isCalm ? 0 : foot + height * 0.02);
  if (!ground) layPlace(sheet, Math.round(Math.max(height * 0.14, foot - height * 0.02)), photo);
  const { veil, ...ink } = inkOn(sheet, width * 0.1, top + height * 0.05, width * 0.8, foot);
  if (!ground)
    boxes(pen, fall(pen, foot * 0.7, foot * 1.2, ink.halo, veil))`0 0 ${width} ${foot * 1.2}`;
  setRows(sheet, above, { ...ink, face }, top);
  if (!words.isSale) setOffer(sheet, isCalm ? 0 : foot, subject);
}

/** The line on a band of its own, since edges of the scene would cross small type. */
function setBand({ pen, width, brief, words: { line } }: Sheet, y: number, size: number) {
  const wide = (lengthOf(line) * 1.22 + 1.4) * size;
  pen.fillStyle = css(scale(brief.colours.second, 0.12), 0.86);
  board(pen, [(width - wide) / 2, y - size * 0.85], [wide, size * 1.7], size);
  write({ pen }, line, width / 2, y, { size, weight: 900, align: "center", spacing: 0.22 });
}

/** A round mark, where it hides least of the subject. */
function setOffer({ pen, width, height, words, brief }: Sheet, below: number, subject?: Canvas) {
  if (words.offer === "") return;
  const size = Math.min(width * 0.125, height * 0.2);
  const places = [0.83, 0.17].flatMap((x) =>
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
