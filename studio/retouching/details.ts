import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { wholeGarmentOn } from "../fashion/cutting";
import { lengthOf } from "../pages/collage";
import { factsIn, type GoodsFacts } from "../pages/goodsFacts";
import { cutFigure, type Figure } from "../photos/figure";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import {
  blank,
  boxes,
  copyOf,
  fall,
  fillWith,
  meanOf,
  type Pen,
  type Picture,
  spot,
} from "../renderer/paint";
import { board, write } from "../renderer/shapes";
import { cutLater } from "./cutOut";

/** Shops show details on pages of this width. */
const WIDTH = 1080,
  MARGIN = 64,
  INNER = WIDTH - 2 * MARGIN,
  GAP = 24;

/** What the page shows, and in which colours. */
interface Page {
  facts: GoodsFacts;
  /** As much as a page needs of the photo. */
  picture: Canvas;
  figure: Figure;
  main: Colour;
  dark: string;
}

/** A part of the page: how high it is, and what is in it. */
interface Section {
  high: number;
  draw(pen: Pen, top: number): void;
}

/** A main picture and the details of a product below it, all from one photo and the seller's own words. */
export function showDetails(photo: Picture, text: string): () => Canvas {
  const picture = copyOf(photo, 1600);
  const shown = wholeGarmentOn(picture) ?? picture;
  const cut = cutLater(shown, cutFigure, "照片里没有找到清晰的商品，请换一张商品突出的照片");
  const facts = factsIn(text);
  return () => {
    const figure = cut();
    const main = facts.tint === undefined ? groundOf(figure) : tone(0.72, 0.12, facts.tint);
    const page = { facts, picture, figure, main, dark: css(mix(main, [0, 0, 0], 0.82)) };
    const sections = [heading(page), price(page), points(page), near(page), whole(page)];
    const pen = blank(
      WIDTH,
      sections.reduce((sum, { high }) => sum + high, MARGIN),
    );
    pen.imageSmoothingQuality = "high";
    boxes(pen, mix(main, white, 0.9))`0 0 ${WIDTH} ${pen.canvas.height}`;
    let top = 0;
    for (const { high, draw } of sections) {
      draw(pen, top);
      top += high;
    }
    return pen.canvas;
  };
}

const nothing: Section = { high: 0, draw: () => {} };

/** One row in the middle, as large as it fits. */
function row(pen: Pen, text: string, y: number, size: number, colour: string, wide = INNER) {
  const fitting = Math.min(size, wide / lengthOf(text));
  write({ pen }, text, WIDTH / 2, y, { size: fitting, weight: 800, colour, align: "center" });
}

/** The name, what goes with it, and the product as large as it goes. */
function heading({ facts, picture, figure, main, dark }: Page): Section {
  const hasTraits = facts.traits.length > 0;
  const above = hasTraits ? 330 : 250;
  const high = above + 880;
  const { left, right, top, foot } = figure;
  const [wide, tall] = [right - left, foot - top];
  // What the photo cuts off would have straight edges, so it keeps its ground.
  const isWhole = left > 2 && top > 2 && right < picture.width - 2;
  return {
    high,
    draw(pen) {
      boxes(
        pen,
        fall(pen, 0, high, mix(main, white, 0.25), mix(main, white, 0.8)),
      )`0 0 ${WIDTH} ${high}`;
      row(pen, facts.title, 150, 124, dark);
      if (hasTraits) row(pen, facts.traits.join("  ·  "), 270, 62, dark);
      if (!isWhole) {
        const side = Math.min(WIDTH - 220, (800 * picture.width) / picture.height);
        const left = (WIDTH - side) / 2;
        framed(pen, left, above, side, 800, () => fillWith(pen, picture, [side, 800]));
        return;
      }
      const size = Math.min(860 / wide, 780 / tall);
      // What is long and low stands in the middle of its place.
      const ground = above + Math.min(800, 440 + (tall * size) / 2);
      spot(pen, WIDTH / 2, ground, wide * size * 0.55, 44, [0, 0, 0], 0.45);
      pen.drawImage(
        figure.picture,
        ...([left, top, wide, tall] as const),
        ...([(WIDTH - wide * size) / 2, ground - tall * size, wide * size, tall * size] as const),
      );
    },
  };
}

/** What people look for first. */
function price({ facts }: Page): Section {
  if (facts.price === "") return nothing;
  return {
    high: 230,
    draw(pen, top) {
      pen.fillStyle = css(tone(0.56, 0.21, 28));
      board(pen, [MARGIN, top + 40], [INNER, 190], 36);
      row(pen, facts.price, top + 137, 116, "#fff", INNER - 100);
    },
  };
}

/** Short ones stand side by side. */
function points({ facts, main, dark }: Page): Section {
  const rows: string[][] = [];
  for (const point of facts.points) {
    const last = rows.at(-1);
    const isPair = last?.length === 1 && [...last, point].every((one) => lengthOf(one) <= 8);
    if (last && isPair) last.push(point);
    else rows.push([point]);
  }
  if (rows.length === 0) return nothing;
  return {
    high: 40 + rows.length * 144,
    draw(pen, top) {
      for (const [index, row] of rows.entries()) {
        const wide = (INNER - GAP * (row.length - 1)) / row.length;
        for (const [column, point] of row.entries()) {
          const left = MARGIN + column * (wide + GAP);
          const y = top + 40 + index * 144;
          pen.fillStyle = css(mix(main, white, 0.72));
          board(pen, [left, y], [wide, 120], 28);
          const size = Math.min(54, (wide - 60) / lengthOf(point));
          const type = { size, weight: 700, colour: dark, align: "center" } as const;
          write({ pen }, point, left + wide / 2, y + 61, type);
        }
      }
    },
  };
}

/** A close-up has to be as sharp as what is seen from afar: at most so many dots of the page for one of the photo. */
const sharpest = 1.8;

/** Two parts of the product from near, if the photo shows more there than one sees above. */
function near({ picture, figure, dark }: Page): Section {
  const { left, right, top: crown, foot } = figure;
  const [wide, tall] = [right - left, foot - crown];
  const side = (INNER - GAP) / 2;
  const part = Math.max(Math.min(wide, tall) * 0.5, side / sharpest);
  if (part > Math.min(wide, tall) * 0.7) return nothing;
  return {
    high: 170 + side,
    draw(pen, top) {
      row(pen, "细节实拍", top + 95, 56, dark);
      for (const [index, down] of [0.34, 0.7].entries()) {
        const [x, y] = [left + wide / 2 - part / 2, crown + tall * down - part / 2];
        framed(pen, MARGIN + index * (side + GAP), top + 170, side, side, () =>
          pen.drawImage(picture, x, y, part, part, 0, 0, side, side),
        );
      }
    },
  };
}

/** The photo as it is. */
function whole({ picture, dark }: Page): Section {
  const high = Math.min(INNER * 1.5, (INNER * picture.height) / picture.width);
  return {
    high: 170 + high,
    draw(pen, top) {
      row(pen, "实物展示", top + 95, 56, dark);
      framed(pen, MARGIN, top + 170, INNER, high, () => fillWith(pen, picture, [INNER, high]));
    },
  };
}

/** A light shade of what a product mostly has. */
function groundOf({ picture, left, right, top, foot }: Figure): Colour {
  const [wide, high] = [right - left, foot - top];
  const own = meanOf(picture, left + wide * 0.3, top + high * 0.3, wide * 0.4, high * 0.4);
  // Grey around black or white goods looks like dust.
  const isGrey = Math.max(...own) - Math.min(...own) < 0.08;
  return isGrey ? tone(0.8, 0.07, 70) : mix(own, white, 0.35);
}

/** Draws within a place with round corners. */
export function framed(
  pen: SKRSContext2D,
  x: number,
  y: number,
  wide: number,
  high: number,
  draw: () => void,
) {
  pen.save();
  pen.translate(x, y);
  pen.beginPath();
  pen.roundRect(0, 0, wide, high, 32);
  pen.clip();
  draw();
  pen.restore();
}
