import type { Canvas } from "@napi-rs/canvas";
import { lengthOf } from "../pages/collage";
import type { Wish } from "../picture/brief";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { apart, blank, boxes, disc, type Pen } from "../renderer/paint";
import { createRandom } from "../renderer/random";
import { write } from "../renderer/shapes";
import { type Chart, signOf } from "./chartIn";
import { paintedAlone } from "./frame";
import { redraw } from "./hands";
import type { Look } from "./looks";
import { drawSign } from "./signs";
import { signFor } from "./sprigs";

/** How broad a card is best, in parts of its height. */
const BROAD = 0.86;

/** Into how many columns so many cards are laid, so that they fill a room. */
const columnsFor = (count: number, wide: number, high: number) =>
  range(count)
    .map((index) => index + 1)
    .filter((columns) => columns * Math.ceil(count / columns) - count < columns)
    .reduce((best, columns) => {
      const far = (one: number) =>
        Math.abs(Math.log((wide * Math.ceil(count / one)) / (one * high) / BROAD));
      return far(columns) < far(best) ? columns : best;
    }, 1);

interface Card {
  item: string;
  left: number;
  top: number;
  wide: number;
  high: number;
}

/** One card for each of them, in rows; the last row stands in the middle. */
function cardsFor(items: readonly string[], { width, height }: Canvas, top: number, gap: number) {
  const [wide, high] = [width - gap, height - top - gap];
  const columns = columnsFor(items.length, wide, high);
  const [across, down] = [wide / columns, high / Math.ceil(items.length / columns)];
  return items.map((item, index): Card => {
    const row = Math.floor(index / columns);
    const free = Math.max(0, columns * (row + 1) - items.length) / 2;
    const left = gap + ((index % columns) + free) * across;
    return { item, left, top: top + row * down, wide: across - gap, high: down - gap };
  });
}

function drawItem(pen: Pen, { item, left, top, wide, high }: Card, seed: number) {
  const size = 0.8 * Math.min(wide, 0.7 * high);
  const middle = [left + wide / 2, top + 0.4 * high] as const;
  const sign = signOf(item);
  if (sign) return drawSign(pen, sign, middle, size);
  const draw = signFor(item) ?? paintedAlone(item, seed);
  apart(pen, [...middle, size / 2], () => draw(pen));
}

const ink = "#2f2a36";

/**
 * Small pictures on cards with their words below, and with numbers if they follow one another; drawn by a hand if its
 * look has one.
 */
export function drawChart(wish: Wish, { title, items, isOrdered }: Chart, { hand }: Look): Canvas {
  const { seed, width, height } = wish;
  const pen = blank(width, height);
  const hue = createRandom(seed).between(0, 360);
  const colourOf = (index: number): Colour =>
    hand ? [0.02, 0.02, 0.02] : tone(0.66, 0.14, hue + index * 50);
  boxes(pen, hand ? white : mix(colourOf(0), white, 0.86))`0 0 ${width} ${height}`;
  const gap = 0.035 * Math.min(width, height);
  const head = Math.min((width - 4 * gap) / lengthOf(title), 0.085 * height);
  const line = { align: "center", colour: ink } as const;
  write({ pen }, title, width / 2, gap + 0.75 * head, { ...line, size: head, weight: 900 });
  const cards = cardsFor(items, pen.canvas, 1.5 * head + 1.5 * gap, gap);
  const pictures = blank(width, height);
  boxes(pictures, white)`0 0 ${width} ${height}`;
  for (const card of cards) drawItem(pictures, card, seed);
  const drawn = hand ? redraw(hand, pictures.canvas, { seed, inks: [] }) : pictures.canvas;
  const size = Math.min(
    ...cards.map(({ item, wide, high }) => Math.min(0.17 * high, (0.86 * wide) / lengthOf(item))),
  );
  cards.forEach(({ item, left, top, wide, high }, index) => {
    pen.save();
    pen.beginPath();
    pen.roundRect(left, top, wide, high, 0.6 * gap);
    pen.strokeStyle = css(colourOf(index));
    pen.lineWidth = 0.28 * gap;
    pen.stroke();
    pen.clip();
    pen.drawImage(drawn, 0, 0);
    pen.restore();
    write({ pen }, item, left + wide / 2, top + high - 1.05 * size, { ...line, size });
    if (!isOrdered) return;
    const spot = [left + 0.95 * gap, top + 0.95 * gap] as const;
    disc(pen, ...spot, 0.72 * gap, colourOf(index));
    write({ pen }, String(index + 1), ...spot, { align: "center", size: 0.9 * gap, weight: 900 });
  });
  return pen.canvas;
}
