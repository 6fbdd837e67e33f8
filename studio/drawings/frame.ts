import type { Canvas } from "@napi-rs/canvas";
import { lengthOf } from "../pages/collage";
import { fromAfar, readBrief, type Wish, withShot } from "../picture/brief";
import { dyed } from "../picture/schemes";
import { type Colour, css, mix, scale, white } from "../renderer/colour";
import { dots, range } from "../renderer/curves";
import { apart, blank, boxes, cropped, disc, meanOf, type Pen } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import { write } from "../renderer/shapes";
import { readWish } from "../words/readWish";
import type { Framing, Ornament } from "./frameIn";
import { lay } from "./ink";
import { figureOf } from "./lines";
import { flower, foliage, type Sign, signFor } from "./sprigs";
import { boxOf } from "./strokes";

/** How much of the shorter side an ornament takes, and how far from one to the next. */
const SIZE = 0.135,
  STEP = 1.12;
/** So large it is painted before it is made smaller. */
const PAINTED = 420;
/** So many kinds have room at one sheet. */
const MOST = 6;

interface Place {
  x: number;
  y: number;
  isCorner: boolean;
}

/** Where ornaments stand around a sheet, clockwise from the upper left. */
function placesAround(width: number, height: number, size: number): Place[] {
  const edge = size * 0.72;
  const [wide, high] = [width - 2 * edge, height - 2 * edge];
  const [across, down] = [wide, high].map((long) => Math.round(long / (size * STEP))) as [
    number,
    number,
  ];
  const side = (count: number, at: (part: number) => [number, number]) =>
    range(count).map((index) => {
      const [x, y] = at(index / count);
      return { x: edge + x * wide, y: edge + y * high, isCorner: index === 0 };
    });
  return [
    ...side(across, (part) => [part, 0]),
    ...side(down, (part) => [1, part]),
    ...side(across, (part) => [1 - part, 1]),
    ...side(down, (part) => [0, 1 - part]),
  ];
}

/** Something or somebody without anything around them, with a line as a pen draws it. */
export function paintedAlone(text: string, seed: number): Sign {
  const found = readBrief(text, seed);
  const near = found.subject.kind === "person" ? withShot(found, "close") : fromAfar(found);
  const brief = { ...near, mood: "studio", flat: 0.7 } as const;
  const { figure, lines } = figureOf(brief, PAINTED, PAINTED, true);
  if (!figure || !lines) return flower;
  lay(figure.getContext("2d"), lines, "#4a342c", 0.85);
  const { left, top, wide, high } = boxOf(figure);
  const alone = cropped(figure, { left, top, right: left + wide, foot: top + high });
  const size = 2 / Math.hypot(wide, high) / 0.8;
  return (pen) =>
    pen.drawImage(alone, (-wide / 2) * size, (-high / 2) * size, wide * size, high * size);
}

function signOf({ text, word }: Ornament, seed: number, tint?: Colour): Sign {
  const sign = signFor(word.text);
  if (!sign) return paintedAlone(text, seed);
  const own = readWish(text).words.find(({ kind }) => kind === "colour")?.draws.tint;
  const colour = own === undefined ? tint : dyed(own);
  return (pen) => sign(pen, colour);
}

/** Between two ornaments there are leaves to both sides, or dots of one colour where nothing grows. */
function fillGaps(pen: Pen, places: readonly Place[], size: number, random: Random, dot?: Colour) {
  places.forEach(({ x, y }, index) => {
    const next = places[(index + 1) % places.length]!;
    const way = Math.atan2(next.y - y, next.x - x);
    for (const side of [-1, 1])
      apart(pen, [(x + next.x) / 2, (y + next.y) / 2, size, way], () => {
        const turn = side * random.between(0.9, 1.5);
        if (dot) disc(pen, 0, side * 0.24, random.between(0.03, 0.06), dot);
        else apart(pen, [0, side * 0.16, 0.24, turn], () => foliage(pen));
      });
  });
}

/** A line around the free space, and a finer one within. */
function rule(pen: Pen, edge: number, colour: Colour) {
  const { width, height } = pen.canvas;
  pen.strokeStyle = css(colour);
  for (const [inset, thick] of dots`0 0.03, 0.09 0.012`) {
    const [at, round] = [edge * (1 + inset), edge * 0.22];
    pen.lineWidth = edge * thick;
    pen.beginPath();
    pen.roundRect(at, at, width - 2 * at, height - 2 * at, round);
    pen.stroke();
  }
}

/** Writes what is to be read into the free space: at its top, or where words say. */
function writeTitles(pen: Pen, { titles }: Framing, edge: number, colour: Colour) {
  const { width, height } = pen.canvas;
  const room = width - 2.6 * edge;
  titles.forEach(({ text, down }, index) => {
    const size = Math.min(width * 0.13, room / lengthOf(text));
    const top = edge * 1.35 + size * (0.5 + index * 1.3);
    const y = down === "middle" ? height / 2 : down === "foot" ? height - edge - size : top;
    write({ pen }, text, width / 2, y, {
      size,
      face: "serif",
      weight: 900,
      align: "center",
      colour: css(scale(colour, 0.6)),
    });
  });
}

/** The colour of an ornament, on average. */
function meanColourOf(sign: Sign): Colour {
  const pen = blank(40, 40);
  apart(pen, [20, 20, 20], () => sign(pen));
  return meanOf(pen.canvas, 0, 0, 40, 40);
}

/** Whether a place is in the corner that words name; "四角" are all of them. */
const isIn = (corner: string, { x, y, isCorner }: Place, { width, height }: Canvas) =>
  isCorner &&
  !(/左/.test(corner) && x > width / 2) &&
  !(/右/.test(corner) && x < width / 2) &&
  !(/上/.test(corner) && y > height / 2) &&
  !(/下/.test(corner) && y < height / 2);

/** A sheet to write on, with what was named around it. */
export function drawFrame({ seed, width, height }: Wish, framing: Framing): Canvas {
  const pen = blank(width, height);
  const random = createRandom(seed);
  const { ornaments, corner, colours } = framing;
  const signs = ornaments.slice(0, MOST).map((one) => signOf(one, seed, colours[0]));
  if (signs.length === 0) signs.push((own) => flower(own, colours[0]));
  const [main = meanColourOf(signs[0]!), second = main] = colours;
  boxes(pen, mix(main, white, 0.93))`0 0 ${width} ${height}`;
  const size = SIZE * Math.min(width, height) * (corner ? 1.5 : 1);
  const edge = (corner ? 0.6 : 1.42) * size;
  const all = placesAround(width, height, size);
  const places = corner ? all.filter((place) => isIn(corner, place, pen.canvas)) : all;
  rule(pen, edge, second);
  const isGrown = ornaments.every(({ word }) => word.kind === "plant");
  if (!corner) fillGaps(pen, all, size, random, isGrown ? undefined : second);
  places.forEach(({ x, y, isCorner }, index) => {
    const sign = signs[index % signs.length]!;
    const spot = [x, y, (isCorner ? 0.58 : 0.46) * size, random.between(-0.16, 0.16)] as const;
    apart(pen, spot, () => sign(pen));
  });
  writeTitles(pen, framing, edge, second);
  return pen.canvas;
}
