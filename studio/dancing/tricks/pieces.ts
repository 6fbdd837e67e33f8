import { readFileSync } from "node:fs";
import { type Canvas, Image } from "@napi-rs/canvas";
import { dots, range, smooth } from "../../renderer/curves";
import { blank, copyOf, type Dot, disc, fall, halo, type Pen } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { fileOf } from "../../things/toys";
import { type Laying, lay } from "../lay";
import { way } from "../rig";

/** Small pictures of things, by the signs that stand for them in texts. */
const pictures = new Map<string, Canvas>();

export function pictureOf(sign: string): Canvas {
  const known = pictures.get(sign);
  if (known) return known;
  const image = new Image();
  image.src = readFileSync(fileOf(`toy ${sign}`));
  const picture = copyOf(image);
  pictures.set(sign, picture);
  return picture;
}

/** Puts a thing on a picture, around a place and so wide. */
export function stamp(pen: Pen, sign: string, at: Dot, wide: number, how: Laying = {}) {
  if (wide <= 0) return;
  const picture = pictureOf(sign);
  const middle: Dot = [picture.width / 2, picture.height / 2];
  lay(pen, picture, middle, { ...how, size: wide / picture.width, by: way(middle, at) });
}

/** So many pieces, each with a place, a size and a moment of its own, from 0 to 1. */
export function pieces(count: number, seed: number) {
  const random = createRandom(seed);
  return range(count).map(() => ({
    x: random.next(),
    y: random.next(),
    size: random.between(0.55, 1),
    start: random.next(),
  }));
}

/** A ball of smoke that is lit from above. */
function paintCloud(seed: number): Canvas {
  const pen = blank(256, 256);
  const [light, clear] = ["rgba(255,255,255,0.5)", "rgba(255,255,255,0)"];
  for (const { x, start, size } of pieces(34, seed)) {
    const far = 66 * Math.sqrt(x),
      way = start * 6.3;
    const at: Dot = [128 + far * Math.cos(way), 128 + far * Math.sin(way)];
    pen.fillStyle = halo(pen, at, 0, 60 * size, [0, light], [1, clear]);
    disc(pen, ...at, 60 * size);
  }
  pen.globalCompositeOperation = "source-atop";
  pen.fillStyle = fall(pen, 40, 230, "rgba(255,255,255,0)", "rgba(120,132,170,0.75)");
  pen.fillRect(0, 0, 256, 256);
  return pen.canvas;
}

let clouds: Canvas[] | undefined;

/** A burst of smoke; `age` runs from 0 to 1. */
export function puff(pen: Pen, [x, y]: Dot, [wide, high]: Dot, age: number, seed = 3) {
  if (age <= 0 || age >= 1) return;
  clouds ??= [4, 5, 6].map(paintCloud);
  const out = 1 - (1 - age) ** 3;
  for (const [index, piece] of pieces(22, seed).entries()) {
    const way = piece.start * 6.3,
      far = Math.sqrt(piece.y) * (0.35 + 0.65 * out);
    const size = wide * piece.size * (0.35 + 0.75 * out);
    pen.save();
    pen.globalAlpha = smooth(0, 0.08, age) * (1 - smooth(0.35, 1, age + 0.2 * piece.x - 0.1));
    pen.translate(x + 0.5 * wide * far * Math.cos(way), y + 0.5 * high * far * Math.sin(way));
    pen.rotate(0.3 * Math.sin(way) + 0.4 * age);
    pen.drawImage(clouds[index % clouds.length]!, -size / 2, -size / 2, size, size);
    pen.restore();
  }
}

/** A light with four rays, as of a lamp that goes off. */
export function glare(pen: Pen, [x, y]: Dot, size: number, alpha: number, colour = "255,255,255") {
  if (alpha <= 0) return;
  pen.save();
  pen.globalCompositeOperation = "lighter";
  pen.globalAlpha = Math.min(1, alpha);
  pen.translate(x, y);
  for (const [wide, high] of dots`1 1, 2.4 0.07, 0.07 1.7`) {
    pen.save();
    pen.scale(size * wide, size * high);
    const stops = [[0, `rgba(${colour},1)`] as const, [0.25, `rgba(${colour},0.45)`] as const];
    pen.fillStyle = halo(pen, [0, 0], 0, 1, ...stops, [1, `rgba(${colour},0)`]);
    disc(pen, 0, 0, 1);
    pen.restore();
  }
  pen.restore();
}

interface Flight {
  /** The things that fly, by their signs. */
  signs: string;
  count: number;
  to: "up" | "down" | "left" | "right";
  /** How wide they are, compared to the film. */
  wide: number;
  /** How much of the film they cross in a beat. */
  pace?: number;
  alpha?: number;
  /** They leave the middle free. */
  isAside?: boolean;
}

/** Things that fly through the film, each on its own way. */
export function fly(pen: Pen, beat: number, flight: Flight) {
  const { signs, count, to, wide, pace = 0.1, alpha = 1, isAside = false } = flight;
  const { width, height } = pen.canvas;
  const [kinds, span] = [signs.split(" "), Math.min(width, 0.75 * height)];
  for (const [index, { x, size, start }] of pieces(count, count).entries()) {
    const way = ((start + beat * pace * (0.7 + 0.6 * size)) % 1) * 1.3 - 0.15;
    const free = isAside ? x * 0.5 + (x > 0.5 ? 0.5 : 0) : x;
    const across = free + 0.04 * Math.sin(beat + start * 9);
    const along = to === "up" || to === "left" ? 1 - way : way;
    const at = to === "up" || to === "down" ? [across, along] : [along, across];
    const turn = 0.5 * Math.sin(beat + start * 9);
    const place: Dot = [at[0]! * width, at[1]! * height];
    stamp(pen, kinds[index % kinds.length]!, place, wide * span * size, { turn, alpha });
  }
}

/** The same thing hops at both sides, so far down. */
export function beside(pen: Pen, sign: string, down: number, beat: number) {
  const { width, height } = pen.canvas;
  for (const side of [0.13, 0.87]) {
    const hop = 0.04 * Math.abs(Math.sin(beat * Math.PI + side * 2));
    stamp(pen, sign, [side * width, height * (down - hop)], 0.24 * Math.min(width, 0.75 * height));
  }
}
