import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import type { Wish } from "../picture/brief";
import { apart, blank, fall } from "../renderer/paint";
import { board, write } from "../renderer/shapes";
import { cut, type Piece } from "../words/cut";

/** A page that is more than one picture: it puts type, panels or other pictures together. */
export type Layout = (page: Wish & { title?: string }) => Canvas;

/** Draws itself at any size. */
export type Scene = (width: number, height: number) => Canvas;

/** Left, top, width and height on a page that is 300 wide, whatever its size in pixels. */
type Box = readonly [number, number, number, number];

export type Page = { pen: SKRSContext2D; tall: number /** Pixels for one unit. */; size: number };

/** Pictures and type laid upon each other. */
export const collage =
  (draw: (page: Page) => void): Scene =>
  (width, height) => {
    const pen = blank(width, height);
    const size = width / 300;
    pen.scale(size, size);
    pen.lineCap = "round";
    pen.lineJoin = "round";
    draw({ pen, size, tall: height / size });
    // Whoever goes on with the page counts in pixels.
    pen.resetTransform();
    return pen.canvas;
  };

function lay({ pen, size }: Page, what: Scene, [x, y, width, height]: Box) {
  pen.drawImage(what(Math.round(width * size), Math.round(height * size)), x, y, width, height);
}

export const cover = (page: Page, what: Scene) => lay(page, what, [0, 0, 300, page.tall]);

type Card = { round?: number; rim?: number };

/** A picture as a card that lies on the page: a print with a white rim, or a screen. */
export function card(page: Page, what: Scene, box: Box, looks: Card = {}) {
  const { round = 10, rim = 3 } = looks;
  const [x, y, width, height] = box;
  const { pen } = page;
  apart(pen, [x, y], () => {
    shadow(page, 16, 6);
    pen.fillStyle = "#fff";
    board(pen, [-rim, -rim], [width + rim * 2, height + rim * 2], round + rim);
    pen.shadowColor = "transparent";
    pen.beginPath();
    pen.roundRect(0, 0, width, height, round);
    pen.clip();
    lay(page, what, [0, 0, width, height]);
  });
}

/** Shadows don't follow the scale of the pen. */
export function shadow({ pen, size }: Page, blur: number, down: number, alpha = 0.45) {
  pen.shadowColor = `rgba(6,8,20,${alpha})`;
  pen.shadowBlur = blur * size;
  pen.shadowOffsetY = down * size;
}

/** Letters count half. */
export const lengthOf = (text: string) =>
  [...text].reduce((sum, sign) => sum + (/[\u0020-\u024f]/.test(sign) ? 0.56 : 1), 0);

/** Parts "班招生", which the dictionary takes for a name. */
const withoutNames = (piece: Piece): Piece[] =>
  piece.tag === "nr" && piece.meaning?.kind === "occasion"
    ? [
        { ...piece, text: piece.text.slice(0, 1) },
        { ...piece, text: piece.text.slice(1), at: piece.at + 1 },
      ]
    : [piece];

/** Between a figure and what it counts: "9.9元", "6岁". */
const inNumber = /\.|\d[\d元块折年月日号点时分斤个只件杯份支名位人天岁周节期楼届%]/;

/**
 * Two rows, as even as whole words allow. Short ones stay with their neighbours: "寒假班", "新开的". What has a price
 * stands above it.
 */
export function halves(text: string): string[] {
  if (lengthOf(text) <= 3) return [text];
  const price = text.search(/(?:每.|[仅只])?[¥￥]?\d|(?<=^买.{2,})送/);
  if (price >= 3 && price <= text.length - 3) return [text.slice(0, price), text.slice(price)];
  const words = cut(text)
    .flatMap(withoutNames)
    .filter(({ at }) => !inNumber.test(text.slice(Math.max(0, at - 1), at + 1)));
  const isLoose = ({ text: word }: Piece, before?: Piece) =>
    before && word.length > 1 && (before.text.length > 1 || /[的了元折日班馆店]/.test(before.text));
  const loose = words.filter((word, index) => isLoose(word, words[index - 1]));
  const far = ({ at }: Piece) => Math.abs(at - text.length / 2);
  // "我们的家|我们做主": no row is three times as long as the other.
  const even = loose.filter((word) => far(word) < text.length / 4);
  const [middle] = (even.length > 0 ? even : words.slice(1))
    .filter((word) => !/^[的了]/.test(word.text))
    .sort((one, other) => far(one) - far(other));
  // "1280元" has no middle.
  if (!middle && /\d/.test(text)) return [text];
  const end = middle?.at ?? Math.ceil(text.length / 2);
  return [text.slice(0, end), text.slice(end)];
}

/** A title breaks where it has a mark; one that is longer than `longest`, in its middle. */
export function rowsOf(title: string, longest = 7): string[] {
  const rows = title.split(/[｜，,。、；：:\s]+/).filter((row) => row !== "");
  if (rows.length > 1 || lengthOf(title) <= longest) return rows.slice(0, 3);
  return halves(title).flatMap((row) => (lengthOf(row) > 2 * longest - 2 ? halves(row) : row));
}

/** What is said in a film, at its foot. */
export function subtitle(page: Page, text: string) {
  const { pen, tall } = page;
  pen.fillStyle = fall(pen, tall - 110, tall, "rgba(5,6,14,0)", "rgba(5,6,14,0.78)");
  pen.fillRect(0, tall - 110, 300, 110);
  pen.save();
  shadow(page, 5, 1, 0.8);
  write(page, text, 150, tall - 36, { size: 21, align: "center" });
  pen.restore();
}
