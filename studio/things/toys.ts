import { existsSync, readFileSync } from "node:fs";
import { basename, dirname, join } from "node:path";
import { type Canvas, Image } from "@napi-rs/canvas";
import { type Colour, hex } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { dye, usualOf } from "../renderer/dye";
import { blank } from "../renderer/paint";
import type { Part, Sheet } from "../renderer/sculpt";

/** The side of the small pictures, and of the net of points that is laid over one. */
const SIZE = 256,
  POINTS = 112;
/** How high a whole picture stands, and how thick a toy gets. */
const TALL = 2.9,
  THICK = 0.26;

/** A thing or an animal, by the sign that stands for it in texts. */
export type Toy = `${"toy" | "beast"} ${string}`;

/** Each takes a megabyte, so only those of the last pictures are kept. */
const made = new Map<string, Part[]>();
const MOST = 40;

/**
 * Blown up from a small picture, as a cushion is made of a printed cloth, in its own colours or in one. It looks to the
 * right.
 */
export function shapeToy(name: Toy, tint: Colour | undefined = natural[name]): Part[] {
  const key = `${name} ${tint}`;
  const known = made.get(key) ?? blowUp(fileOf(name), tint);
  if (made.size >= MOST) made.clear();
  made.set(key, known);
  return known;
}

/** Guitars on their small pictures are pink. */
const natural: Partial<Record<Toy, Colour>> = {
  "toy 🎸": hex("#b8692c"),
};

export function fileOf(name: Toy): string {
  const folder = dirname(require.resolve("@lobehub/fluent-emoji-3d/package.json"));
  const [, sign = ""] = name.split(" ");
  const file = join(folder, "assets", codesOf(sign).join("-"));
  return existsSync(`${file}.webp`) ? `${file}.webp` : `${file}-fe0f.webp`;
}

/** Some signs are made of several: "🧜‍♀️". */
const codesOf = (sign: string) => [...sign].map((one) => one.codePointAt(0)?.toString(16) ?? "");

function blowUp(file: string, tint?: Colour): Part[] {
  const picture = upright(file);
  const { data } = picture.getContext("2d").getImageData(0, 0, SIZE, SIZE);
  tame(data);
  if (tint) dye(data, tint);
  const foot = data.findLastIndex((value, at) => at % 4 === 3 && value > 200) / 4 / SIZE;
  const texture = { width: SIZE, height: SIZE, data };
  const material = { colour: usualOf(data), texture, soft: 0.5, gloss: 0.12, glow: 0.12 };
  const edge = coverOf(picture, 2.4);
  const heights = [4, 10, 26].map((reach) => coverOf(picture, reach));
  return [1, -1].map((side) => ({ sheet: cushion(edge, heights, foot, side), material }));
}

/** Their reds are pink, and their greys and shades violet: so no wine, steel or elephant is. */
function tame(data: Uint8ClampedArray) {
  for (let at = 0; at < data.length; at += 4) {
    const [red, green, blue] = [data[at]!, data[at + 1]!, data[at + 2]!];
    if (blue <= green) continue;
    const most = Math.max(red, green, blue),
      apart = most - Math.min(red, green, blue);
    const isPink = red > blue && blue - green < 0.8 * (red - green);
    if (isPink) {
      data[at + 2] = blue - (blue - green) * smooth(0.5, 0.75, apart / (most + 1));
      continue;
    }
    // Of what is dark nobody sees the colour.
    const pale = 0.9 * smooth(0.55, 0.35, apart / (most + 60));
    const grey = 0.3 * red + 0.55 * green + 0.15 * blue;
    for (const [part, value] of [red, green, blue].entries())
      data[at + part] = value + (grey - value) * pale;
  }
}

/** Small pictures show long things slantwise: so they stand upright, on what one holds them by. */
const turns: readonly (readonly [number, string])[] = [
  [-0.8, "👟 🏸 🎾 🎤 🏓 💉 🪒 🖊 🖋 ✏"],
  [0.8, "⛏ 🥄 🪥 🍭 🍡 🍢"],
  [2.36, "🗡"],
  [-2.36, "🔪"],
  [-1.57, "🪵"],
];

/** Toys are seen as in a mirror, which nobody could read. */
const written = "🀄 📅 🎰 🎱 💯 ⏰";

function upright(file: string): Canvas {
  const sign = String.fromCodePoint(Number.parseInt(basename(file), 16));
  const [turn = 0] = turns.find(([, signs]) => signs.includes(sign)) ?? [];
  const picture = new Image();
  picture.src = readFileSync(file);
  const pen = blank(SIZE, SIZE);
  pen.imageSmoothingQuality = "high";
  pen.translate(SIZE / 2, SIZE / 2);
  pen.rotate(turn);
  if (written.includes(sign)) pen.scale(-1, 1);
  // Its corners would be cut off.
  if (turn !== 0 && sign !== "👟") pen.scale(0.74, 0.74);
  pen.drawImage(picture, -SIZE / 2, -SIZE / 2);
  return pen.canvas;
}

/** How much of the picture lies around each of its dots, 0 to 1. */
function coverOf(picture: Canvas, reach: number) {
  const pen = blank(SIZE, SIZE);
  pen.filter = `blur(${reach}px)`;
  pen.drawImage(picture, 0, 0);
  const { data } = pen.getImageData(0, 0, SIZE, SIZE);
  return (x: number, y: number) => {
    const column = Math.min(SIZE - 1, Math.max(0, Math.round(x))),
      row = Math.min(SIZE - 1, Math.max(0, Math.round(y)));
    return data[(row * SIZE + column) * 4 + 3]! / 255;
  };
}
type Cover = ReturnType<typeof coverOf>;

/** One side of it. Points beside the picture are no numbers, so nothing is drawn between them. */
function cushion(edge: Cover, heights: readonly Cover[], foot: number, side: number): Sheet {
  const points = new Float32Array(POINTS * POINTS * 3).fill(Number.NaN);
  const normals = new Float32Array(points.length);
  const places = new Float32Array(POINTS * POINTS * 2);
  const gap = SIZE / (POINTS - 1),
    unit = TALL / SIZE;
  const high = (x: number, y: number) =>
    heights.reduce((sum, cover) => sum + Math.sqrt(Math.max(0, 2 * cover(x, y) - 1)), 0) * THICK;
  for (let at = 0; at < POINTS * POINTS; at++) {
    const column = at % POINTS;
    let x = (side > 0 ? POINTS - 1 - column : column) * gap,
      y = Math.floor(at / POINTS) * gap;
    const isRim = edge(x, y) < 0.5;
    // The net ends right at the rim.
    for (let step = 0; edge(x, y) < 0.48 && step < 6; step++) {
      const dx = edge(x + 2, y) - edge(x - 2, y),
        dy = edge(x, y + 2) - edge(x, y - 2);
      const steep = Math.hypot(dx, dy);
      const far = Math.min(gap, (2 - 4 * edge(x, y)) / steep);
      x += (dx / steep) * far;
      y += (dy / steep) * far;
    }
    if (!(edge(x, y) > 0.4)) continue;
    const slopeX = (high(x + 3, y) - high(x - 3, y)) / 6 / unit,
      slopeY = (high(x, y + 3) - high(x, y - 3)) / 6 / unit;
    const z = isRim ? 0 : side * high(x, y);
    const long = Math.hypot(slopeX, slopeY, 1);
    points.set([(SIZE / 2 - x) * unit, (y - foot) * unit, z], at * 3);
    normals.set([slopeX / long, -slopeY / long, side / long], at * 3);
    places.set([x / SIZE, y / SIZE], at * 2);
  }
  return { rows: POINTS, columns: POINTS, points, normals, places };
}
