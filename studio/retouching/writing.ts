import type { Canvas } from "@napi-rs/canvas";
import { fill } from "../photos/fill";
import { hasPerson } from "../photos/hasPerson";
import { maskOf, widened } from "../photos/mask";
import { partsOf } from "../photos/parts";
import { findAllFaces, sizeOf } from "../photos/sight";
import { Impossible } from "../refusal";
import { lumaOf } from "../renderer/colour";
import { family } from "../renderer/fonts";
import { copyOf, cropped, type Frame, filled, meanOf, redraw } from "../renderer/paint";
import { differ, dotOf, luma, pixelsOf } from "../renderer/pixels";
import { erase, fillIn, letter } from "../translating/lettering";
import { textOn, type Writing } from "../translating/textOn";
import { costsOn } from "./away";
import { wallOf } from "./colours";
import { plain } from "./ground";
import { demandApart } from "./named";
import type { Order } from "./orders";

/** The part of a photo that some words name, such as "右下角", up to its middle or farther. */
function partAt({ width, height }: Canvas, side: string, reach = 0.5): Frame {
  const half = (isFirst: boolean, isLast: boolean, size: number) => [
    isLast && !isFirst ? Math.floor(size * (1 - reach)) : 0,
    isFirst && !isLast ? Math.ceil(size * reach) : size,
  ];
  const [left = 0, right = width] = half(side.includes("左"), side.includes("右"), width);
  const [top = 0, foot = height] = half(/[上顶]/.test(side), /[下底]/.test(side), height);
  return { left, right, top, foot };
}

const corners = ["", "左上", "右上", "左下", "右下"];

const unread = (place: string) =>
  new Impossible(
    `照片${place}没有看清平整的文字；能改和能去掉的是水印、日期和招牌上的字，衣服上的字不行`,
  );

/** All words that stand on the named parts of a photo, or anywhere. From near, more of them can be read. */
async function writingsAt(photo: Canvas, which: readonly string[]): Promise<Writing[]> {
  const found: Writing[] = [];
  const told = which.filter((word) => /[左右上下顶底]/.test(word));
  for (const part of told.length > 0 ? told : corners) {
    const before = found.length;
    // A line in a corner may begin beyond it.
    const frame = partAt(photo, part, told.length > 0 ? 0.8 : 0.5);
    const own = partAt(photo, part);
    const isIn = ({ left, right, top, foot }: Writing) =>
      left + right >= 2 * own.left &&
      left + right <= 2 * own.right &&
      top + foot >= 2 * own.top &&
      top + foot <= 2 * own.foot;
    const near = cropped(photo, frame);
    for (const [picture, language] of [
      [near, "chi_sim"],
      [near, "eng"],
      [coloursOf(near), "eng"],
    ] as const)
      for (const writing of await textOn(picture, language))
        if (isIn(moved(writing, frame)) && (await isRead(picture, language, writing)))
          found.push(moved(writing, frame));
    if (told.length > 0 && found.length === before) throw unread(part);
  }
  if (found.length === 0) throw unread("里");
  return found;
}

const moved = (writing: Writing, { left, top }: Frame): Writing => ({
  ...writing,
  left: writing.left + left,
  right: writing.right + left,
  top: writing.top + top,
  foot: writing.foot + top,
});

/** Leaves and stones are read as something else when they are looked at again from near, and words aren't. */
async function isRead(photo: Canvas, language: "chi_sim" | "eng", writing: Writing) {
  const { text, left, right, top, foot } = writing;
  const room = foot - top;
  const near = cropped(photo, {
    left: Math.max(0, left - room),
    right: Math.min(photo.width, right + room),
    top: Math.max(0, top - room),
    foot: Math.min(photo.height, foot + room),
  });
  const signs = [...text.replace(/\s/g, "")];
  // Large signs are misread from near.
  const usual = copyOf(near, (Math.max(near.width, near.height) * 60) / Math.max(60, room));
  const again = (await textOn(usual, language)).map((other) => other.text).join("");
  return signs.filter((sign) => again.includes(sign)).length > 0.6 * signs.length;
}

/** What is orange becomes black, and what is grey white: so dates stand out that cameras print on photos. */
function coloursOf(photo: Canvas): Canvas {
  return redraw(copyOf(photo), (data) => {
    for (let at = 0; at < data.length; at += 4) {
      const [red, green, blue] = [data[at]!, data[at + 1]!, data[at + 2]!];
      const grey = 255 - 1.5 * (Math.max(red, green, blue) - Math.min(red, green, blue));
      data.fill(Math.max(0, grey), at, at + 3);
    }
  });
}

const signsIn = (text: string) => [...text.toLowerCase().replace(/\s/g, "")];

/** The writings that hold some words, misread signs and all, if none goes with them: each is changed as a whole. */
function thatSay(words: string, writings: readonly Writing[]): readonly Writing[] {
  const own = signsIn(words);
  const isNamed = ({ text }: Writing) => {
    const signs = signsIn(text);
    return signs.some(
      (_, from) => own.filter((sign, at) => sign === signs[from + at]).length >= 0.75 * own.length,
    );
  };
  const longer = writings.filter(({ text }) => signsIn(text).length > 2 * own.length);
  // Only a part of a line may have been read as well.
  const isPart = (one: Writing) =>
    longer.some(
      ({ left, right, top, foot }) =>
        left < one.right && right > one.left && top < one.foot && foot > one.top,
    );
  const found = writings.filter((one) => isNamed(one) && !isPart(one));
  if (found.length === 0)
    throw new Impossible(`照片里没有看清单独的“${words}”，请把那一行字写全；几处字请用逗号分开说`);
  return found;
}

/** Puts other words where the named ones stand, or else the largest. */
export async function rewrite(photo: Canvas, { quote = "", old, which }: Order) {
  const all = await writingsAt(photo, which);
  const [largest] = (old ? thatSay(old, all) : all).toSorted(
    (one, other) => other.foot - other.top - (one.foot - one.top),
  );
  return () => letter(photo, [{ writing: largest!, words: quote }]);
}

/** Dates have figures and hardly any letters. */
const isDate = ({ text }: Writing) => /\d{2}.*\d{2}/.test(text) && !/\p{L}{3}/u.test(text);

/** Shows what is behind the words at a place. Without a place, a date and a mark are told by what they say. */
export async function wipe(photo: Canvas, { name, which, phrase, text, old }: Order) {
  if (hasPerson(photo)) demandApart(phrase || text);
  const all = await writingsAt(photo, which);
  const isOther = /日期|水印|logo/i.test(name) && which.length === 0;
  const usual = isOther ? all.filter((one) => isDate(one) === (name === "日期")) : all;
  const found = old ? thatSay(old, all) : usual;
  if (found.length === 0)
    throw new Impossible(`照片里没有看清“${name}”，请说明它在哪个角，例如“右下角的${name}”`);
  return () => showBehind(photo, found);
}

/** Puts what is around writings in their place, and in that of their shadows. */
function showBehind(photo: Canvas, writings: readonly Writing[]): Canvas {
  const { data: before, width } = pixelsOf(photo);
  const inks = erase(photo, writings).map((ink) => dotOf(ink.match(/\d+/g)!.map(Number) as Three));
  const { data } = pixelsOf(photo);
  const gone = before.map((dot, at) => (differ(dot, data[at]!) > 9 ? 255 : 0));
  const isWithin = ({ left, right, top, foot }: Frame, dot: number) => {
    const [x, y] = [dot % width, Math.floor(dot / width)];
    return x >= left && x < right && y >= top && y < foot;
  };
  // White letters are hardly lighter than the sky, but what is behind them shines through.
  const grounds = writings.map((writing) => {
    const dots = before.filter((_, dot) => !gone[dot] && isWithin(writing, dot));
    return dots.toSorted((one, other) => luma(one) - luma(other))[dots.length >> 1] ?? 0;
  });
  const isLike = (dot: number, at: number) =>
    differ(before[dot]!, inks[at]!) < 95 && differ(before[dot]!, grounds[at]!) > 35;
  // The same word may have been read twice, and once only a part of it.
  const isPart = (one: Writing) =>
    writings.some(
      (other) =>
        other.left <= one.left &&
        other.right > one.right &&
        other.top < one.foot &&
        other.foot > one.top,
    );
  const whole = writings.map((writing, at) =>
    isPart(writing) ? writing : withLetters(writing, photo, (dot) => isLike(dot, at)),
  );
  const isInked = (dot: number) =>
    whole.some((frame, at) => isWithin(frame, dot) && isLike(dot, at));
  const missed = Uint8Array.from(gone, (cover, dot) => (cover === 0 && isInked(dot) ? 255 : 0));
  const high = Math.max(...writings.map(({ top, foot }) => foot - top));
  const gaps = widened(maskOf(gone, width), 0.25 * high).canvas;
  // Lines have dark rims.
  redraw(photo, (_, image) => fillIn(image, missed, 2 * Math.ceil(0.1 * high) + 1));
  return fill(photo, gaps, costsOn(photo, []), true);
}

/** A letter before a tower may not have been read: what stands in a line with others, and has their colour, is one. */
function withLetters(writing: Writing, { width, height }: Canvas, isInk: (dot: number) => boolean) {
  const high = writing.foot - writing.top;
  const from = Math.max(0, Math.round(writing.top - high / 4)),
    to = Math.min(height, Math.round(writing.foot + high / 4));
  const band = Uint8Array.from({ length: width * (to - from) }, (_, dot) =>
    isInk(from * width + dot) ? 255 : 0,
  );
  const { names, sizes } = partsOf(band, width);
  const letters = sizes.map(() => ({ left: width, right: 0, open: 0 }));
  for (const [dot, name] of names.entries()) {
    const [letter, x] = [letters[name]!, dot % width];
    letter.left = Math.min(letter.left, x);
    letter.right = Math.max(letter.right, x + 1);
    // The sky goes on above and below.
    if (dot < width || dot >= band.length - width) letter.open++;
  }
  // Leaves and gravel have spots of any colour.
  const closed = letters.filter(
    ({ open }, name) => open < high / 2 && sizes[name]! > 0.1 * high ** 2,
  );
  let { left, right } = writing;
  for (const letter of closed.toSorted((one, other) => one.left - other.left))
    if (letter.left < right + high) right = Math.max(right, letter.right);
  for (const letter of closed.toSorted((one, other) => other.right - one.right))
    if (letter.right > left - high) left = Math.min(left, letter.left);
  return { left, right, top: from, foot: to };
}

type Three = [red: number, green: number, blue: number];

/** The widest part of a photo down to a row in which nobody's head is. */
function besideHeads(photo: Canvas, row: number): [from: number, to: number] {
  const heads = findAllFaces(photo)
    .filter((face) => face.eyes[1] - 2 * sizeOf(face) < row)
    .sort((one, other) => one.eyes[0] - other.eyes[0]);
  const ends = heads.flatMap((face) => [-2, 2].map((way) => face.eyes[0] + way * sizeOf(face)));
  const edges = [0, ...ends, photo.width];
  const gaps = edges.flatMap((from, at): [number, number][] =>
    at % 2 ? [] : [[from, edges[at + 1]!]],
  );
  return gaps.reduce((one, other) => (other[1] - other[0] > one[1] - one[0] ? other : one));
}

/** So many dots a photo has at least on its longer side before something is written on it. */
const sharp = 1000;

/** Writes something at the foot of a photo, or on the side that is told: "左上角". */
export function caption(small: Canvas, { quote = "", which, acts, tint, shade }: Order): Canvas {
  // On few dots nobody could read it.
  const times = Math.max(1, sharp / Math.max(small.width, small.height));
  const photo = times > 1 ? filled(small, small.width * times, small.height * times) : small;
  const { width, height } = photo;
  const isUpright = acts.includes("upright");
  const side = which.join("") || (isUpright ? "右上" : "");
  const [isCorner, isAbove] = [/[左右]/.test(side), /[上顶]/.test(side)];
  const rows = isUpright ? [...quote] : [quote];
  const large = acts.includes("larger") ? 1.5 : acts.includes("smaller") ? 0.65 : 1;
  const most = large * (isCorner ? 0.07 : 0.13) * Math.min(width, height);
  const [from, to] = isCorner ? [0, width] : besideHeads(photo, isAbove ? most * 1.6 : 0);
  const size = Math.min(
    most,
    ((to - from) * 0.86) / [...rows[0]!].length,
    (height * 0.78) / rows.length,
  );
  const room = size * 0.8;
  const pen = photo.getContext("2d");
  pen.save();
  pen.textAlign = side.includes("左") ? "left" : side.includes("右") ? "right" : "center";
  const x = { left: room, right: width - room, center: (from + to) / 2 }[pen.textAlign as "center"];
  const down = 1.1 * size;
  const first = isAbove ? room + size * 0.8 : height - room - (rows.length - 1) * down;
  pen.font = `800 ${size}px ${family("sans", quote)}`;
  pen.fillStyle = wallOf(tint, shade);
  const isLight = lumaOf(meanOf(plain(pen.fillStyle)(photo).ground, 0, 0, 8, 8)) > 0.45;
  pen.shadowColor = "rgba(0,0,0,0.65)";
  pen.shadowBlur = size / (isLight ? 5 : 12);
  if (!isLight) {
    // Dark and strong colours stand out from any photo with a white rim.
    pen.strokeStyle = "#fff";
    pen.lineJoin = "round";
    pen.lineWidth = size / 6;
    for (const [at, row] of rows.entries()) pen.strokeText(row, x, first + at * down);
    pen.shadowColor = "transparent";
  }
  for (const [at, row] of rows.entries()) pen.fillText(row, x, first + at * down);
  pen.restore();
  return photo;
}
