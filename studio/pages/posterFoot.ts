import type { Brief } from "../picture/brief";
import { css, lumaOf, mix, scale } from "../renderer/colour";
import { boxes, disc, type Pen } from "../renderer/paint";
import { write } from "../renderer/shapes";
import { halves, lengthOf } from "./collage";
import { priced } from "./posterLists";
import type { PosterWords } from "./posterWords";

/** What people have to know, below the picture. Heights are parts of the poster's width. */
interface Foot {
  prices: readonly string[];
  /** Each with its number, where it begins. */
  items: readonly { number?: number; text: string }[];
  /** When, where and the like. */
  rows: readonly string[];
}

const smallPrice = 0.085,
  margin = 0.07;
/** In one column, and in two. */
const largePrice = { 1: 0.14, 2: 0.1 };
/** The picture needs the rest. */
const room = 0.72,
  listRoom = 0.7;
const longestRow = 17,
  longestItem = 18;
/** So many notes have rows of their own before short ones share one. */
const calm = 4;

/** Where there is little to read, it is larger. */
const noteRow = ({ prices, items, rows }: Foot) =>
  prices.length + items.length === 0 && rows.length <= calm ? 0.074 : 0.062;

/** Three rules are read from afar, and ten from near. */
function itemsHeight({ prices, items, rows }: Foot): number {
  const most = prices.length + rows.length <= calm ? 0.33 : 0;
  return Math.max(0.07 * items.length, Math.min(0.11 * items.length, most));
}

/** Prices are what people come to read, so their rows take all the room that the others leave. */
function priceRows(foot: Foot) {
  const { prices, rows } = foot;
  const free = listRoom - margin - itemsHeight(foot) - noteRow(foot) * rows.length;
  const columns = free < smallPrice * prices.length ? 2 : 1;
  const high = Math.min(largePrice[columns], free / Math.ceil(prices.length / columns));
  return { columns, high: Math.max(smallPrice, high) };
}

function pricesHeight(foot: Foot): number {
  const { columns, high } = priceRows(foot);
  return foot.prices.length === 0 ? 0 : high * Math.ceil(foot.prices.length / columns);
}

const listHeight = (foot: Foot) => pricesHeight(foot) + itemsHeight(foot);

export const heightOf = (foot: Foot) =>
  foot.rows.length + foot.items.length + foot.prices.length === 0
    ? 0
    : margin + listHeight(foot) + noteRow(foot) * foot.rows.length;

/** Whom to call, when to come and what one earns is what people look for. */
const isSought = (note: string) => /\d{7}|\d月\d|\d[点:：]|薪/.test(note);

/** Long notes take two rows. */
function rowsFor(notes: readonly string[]): string[] {
  const own = notes.flatMap((note) => (lengthOf(note) > 1.4 * longestRow ? halves(note) : note));
  if (own.length <= calm) return own;
  const rows: string[] = [];
  for (const note of own) {
    const last = rows.at(-1);
    const both = `${last}  ·  ${note}`;
    const isFree = last && ![last, note].some(isSought);
    if (isFree && lengthOf(both) <= longestRow) rows.splice(-1, 1, both);
    else rows.push(note);
  }
  return rows;
}

export function footOf({ prices, items, notes }: PosterWords): Foot {
  // "周一红烧肉" counts by itself.
  const isCounted = items.every((text) => /^(?:周|星期|第|初)/.test(text));
  const listed = items.flatMap((text, index) => {
    const [first = "", ...more] = lengthOf(text) > longestItem ? halves(text) : [text];
    const number = isCounted ? {} : { number: index + 1 };
    return [{ ...number, text: first }, ...more.map((rest) => ({ text: rest }))];
  });
  return { prices, items: listed, rows: rowsFor(notes) };
}

/** The first that has no room below the others. */
export function unplacedOf(words: PosterWords): string | undefined {
  const { items, notes } = words;
  const isFull = (shown: Partial<PosterWords>) => heightOf(footOf({ ...words, ...shown })) > room;
  return (
    items.find((_, index) => isFull({ items: items.slice(0, index + 1), notes: [] })) ??
    notes.find((_, index) => isFull({ notes: notes.slice(0, index + 1) }))
  );
}

interface Sheet {
  pen: Pen;
  width: number;
  /** Where the foot begins. */
  height: number;
  brief: Brief;
}

/** On a ground of its own, in letters that are read from afar. */
export function setFoot(sheet: Sheet, foot: Foot) {
  const { pen, width, height, brief } = sheet;
  const high = pen.canvas.height - height;
  if (high === 0) return;
  const { second } = brief.colours;
  // Dark enough for white letters, whatever its colour.
  boxes(pen, scale(second, Math.min(0.3, 0.035 / lumaOf(second))))`0 ${height} ${width} ${high}`;
  boxes(pen, brief.colours.accent)`0 ${height} ${width} ${width * 0.008}`;
  setPrices(sheet, foot);
  setItems(sheet, foot);
  foot.rows.forEach((row, index) => {
    const isLarge = isSought(row);
    const most = width * noteRow(foot) * (isLarge ? 0.86 : 0.7);
    const size = Math.min(most, (width * 0.9) / lengthOf(row));
    const y = height + width * (margin + listHeight(foot) + noteRow(foot) * index);
    const colour = isLarge ? goldOf(brief) : "#fff";
    write({ pen }, row, width / 2, y, {
      size,
      colour,
      weight: isLarge ? 900 : 700,
      align: "center",
    });
  });
}

const goldOf = ({ colours }: Brief) => css(mix(colours.accent, [1, 0.9, 0.6], 0.6));

/** What is sold at the left, its price at the right, and a fine line between them. */
function setPrices({ pen, width, height, brief }: Sheet, foot: Foot) {
  const { prices } = foot;
  const { columns, high } = priceRows(foot);
  const wide = (width * 0.86) / columns - (columns - 1) * width * 0.03;
  const size = Math.min(width * high * 0.62, ...prices.map((row) => wide / (lengthOf(row) + 1)));
  prices.forEach((row, index) => {
    const [, name = row, price = ""] = priced.exec(row) ?? [];
    const left = width * 0.07 + (index % columns) * (wide + width * 0.06);
    const y = height + width * (0.02 + high * (0.5 + Math.floor(index / columns)));
    write({ pen }, name, left, y, { size, weight: 700 });
    const type = { size, weight: 900, colour: goldOf(brief), align: "right" } as const;
    write({ pen }, price, left + wide, y, type);
    boxes(pen, "rgba(255,255,255,0.22)")`${left} ${y + size * 0.8} ${wide} ${width * 0.002}`;
  });
}

/** Numbers in discs, and all texts begin at the same line. */
function setItems({ pen, width, height, brief }: Sheet, foot: Foot) {
  const { items } = foot;
  const longest = Math.max(...items.map(({ text }) => lengthOf(text)));
  const high = (width * itemsHeight(foot)) / items.length;
  const size = Math.min(high * 0.68, (width * 0.8) / (longest + 1));
  const left = Math.max(width * 0.08, (width - size * (longest + 1.8)) / 2);
  const top = height + width * (margin + pricesHeight(foot));
  items.forEach(({ number, text }, index) => {
    const y = top + high * index;
    if (number !== undefined) {
      disc(pen, left + size * 0.6, y, size * 0.62, goldOf(brief));
      const colour = css(scale(brief.colours.second, 0.1));
      const type = { size: size * 0.74, weight: 900, colour, align: "center" } as const;
      write({ pen }, String(number), left + size * 0.6, y, type);
    }
    write({ pen }, text, left + size * 1.8, y, { size, weight: 700 });
  });
}
