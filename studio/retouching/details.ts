import type { Canvas, SKRSContext2D } from "@napi-rs/canvas";
import { type Goods, goodsOn, growthOf } from "../films/goods/goods";
import { threeOf } from "../films/goods/piles";
import { lengthOf } from "../pages/collage";
import { factsIn, type GoodsFacts } from "../pages/goodsFacts";
import { outlineOn } from "../photos/subject";
import { Impossible } from "../refusal";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import {
  blank,
  boxes,
  copyOf,
  fall,
  meanOf,
  type Pen,
  type Picture,
  spot,
} from "../renderer/paint";
import { board, write } from "../renderer/shapes";

/** Shops show details on pages of this width. */
const WIDTH = 1080,
  MARGIN = 64,
  INNER = WIDTH - 2 * MARGIN,
  GAP = 24;

/** What the page shows, and in which colours. */
interface Page {
  facts: GoodsFacts;
  goods: Goods;
  /** How many dots of its picture one of the photo has. */
  growth: number;
  main: Colour;
  dark: string;
}

/** A part of the page: how high it is, and what is in it. */
interface Section {
  high: number;
  draw(pen: Pen, top: number): void;
}

/** A product, whole once, and what else one photo and the seller's own words tell of it. */
export function showDetails(photo: Picture, text: string): () => Canvas {
  // More of the photo a page doesn't need.
  const picture = copyOf(photo, 1600);
  if (!outlineOn(picture)) throw new Impossible("照片里没有找到清晰的商品，请换一张商品突出的照片");
  const facts = factsIn(text);
  return () => {
    const goods = goodsOn(picture);
    const main = facts.tint === undefined ? groundOf(goods) : tone(0.72, 0.12, facts.tint);
    const growth = goods.way === "hangs" ? growthOf(picture) : 1;
    const page = { facts, goods, growth, main, dark: css(mix(main, [0, 0, 0], 0.82)) };
    const sections = [heading(page), price(page), points(page), near(page), several(page)];
    const pen = blank(
      WIDTH,
      sections.reduce((sum, { high }) => sum + high, MARGIN),
    );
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
function heading({ facts, goods: { picture, way }, main, dark }: Page): Section {
  const hasTraits = facts.traits.length > 0;
  const above = hasTraits ? 330 : 250;
  const high = above + 880;
  const { width, height } = picture;
  return {
    high,
    draw(pen) {
      boxes(
        pen,
        fall(pen, 0, high, mix(main, white, 0.25), mix(main, white, 0.8)),
      )`0 0 ${WIDTH} ${high}`;
      row(pen, facts.title, 150, 124, dark);
      if (hasTraits) row(pen, facts.traits.join("  ·  "), 270, 62, dark);
      const size = Math.min(860 / width, 780 / height);
      const [wide, tall] = [width * size, height * size];
      // What is long and low stands in the middle of its place.
      const ground = above + Math.min(800, 440 + tall / 2);
      const place = [(WIDTH - wide) / 2, ground - tall, wide, tall] as const;
      if (way === "photo")
        return framed(pen, ...place, () => pen.drawImage(picture, 0, 0, wide, tall));
      spot(pen, WIDTH / 2, ground, wide * 0.55, 44, [0, 0, 0], 0.45);
      pen.drawImage(picture, ...place);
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

/** So many dots of the page show one of the photo at most: nobody wants to see a close-up that is soft. */
const sharpest = 1.7;

/** Two parts of the product from near, if the photo shows more there than one sees above. */
function near({ goods: { picture }, growth, main, dark }: Page): Section {
  const { width, height } = picture;
  const side = (INNER - GAP) / 2;
  const least = Math.min(width, height);
  const part = Math.max(least * 0.5, (side * growth) / sharpest);
  if (part > least * 0.7) return nothing;
  return {
    high: 170 + side,
    draw(pen, top) {
      row(pen, "细节实拍", top + 95, 56, dark);
      for (const [index, down] of [0.34, 0.7].entries()) {
        const [x, y] = [(width - part) / 2, height * down - part / 2];
        framed(pen, MARGIN + index * (side + GAP), top + 170, side, side, () => {
          boxes(pen, mix(main, white, 0.6))`0 0 ${side} ${side}`;
          pen.drawImage(picture, x, y, part, part, 0, 0, side, side);
        });
      }
    },
  };
}

/** Several of what can stand, as they come to the door. */
function several({ goods: { picture, way, isClothing }, main }: Page): Section {
  if (way !== "stands" || isClothing) return nothing;
  const group = threeOf(picture);
  const size = Math.min((INNER - 120) / group.width, 560 / group.height);
  const [wide, tall] = [group.width * size, group.height * size];
  return {
    high: tall + 180,
    draw(pen, top) {
      framed(pen, MARGIN, top + 60, INNER, tall + 120, () => {
        const ground = fall(pen, 0, tall + 120, mix(main, white, 0.75), mix(main, white, 0.35));
        boxes(pen, ground)`0 0 ${INNER} ${tall + 120}`;
        spot(pen, INNER / 2, tall + 60, wide * 0.5, 36, [0, 0, 0], 0.4);
        pen.drawImage(group, (INNER - wide) / 2, 60, wide, tall);
      });
    },
  };
}

/** A light shade of what a product mostly has. */
function groundOf({ picture }: Goods): Colour {
  const { width, height } = picture;
  const own = meanOf(picture, width * 0.3, height * 0.3, width * 0.4, height * 0.4);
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
