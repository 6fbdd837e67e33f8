import type { Canvas } from "@napi-rs/canvas";
import { without } from "../photos/mask";
import { findAllFaces, sizeOf } from "../photos/sight";
import { outlineOn } from "../photos/subject";
import { createAir, type Weather } from "../picture/air/air";
import { readBrief } from "../picture/brief";
import { type MoodName, moodOf } from "../picture/mood";
import { type Colour, css, fromLight, lumaOf, mix, white } from "../renderer/colour";
import { range, smooth } from "../renderer/curves";
import {
  blank,
  blurred,
  copyOf,
  type Dot,
  halo,
  meanOf,
  ramp,
  redraw,
  spot,
} from "../renderer/paint";
import { luma, partsOf, pixelsOf } from "../renderer/pixels";
import { createRandom } from "../renderer/random";

type Operation = "multiply" | "soft-light" | "screen" | "overlay";

/** Lays a colour over a photo, from one corner to the other. */
function wash(photo: Canvas, operation: Operation, alpha: number, from: string, to = from) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  pen.save();
  pen.globalCompositeOperation = operation;
  pen.globalAlpha = alpha;
  pen.fillStyle = ramp(pen, [width, 0], [0, height], [0, from], [1, to]);
  pen.fillRect(0, 0, width, height);
  pen.restore();
}

/** The light of another hour on the same photo. */
export function relight(photo: Canvas, name: MoodName) {
  const { width, height } = photo;
  const mood = moodOf({ mood: name, side: 1 });
  const { sky, glow, night, sun } = mood;
  const pen = photo.getContext("2d");
  if (night > 0.3) {
    const lamps = bright(photo);
    // Eyes see hardly any colours by night.
    if (night > 0.9) tune(photo, { colour: 0.55 });
    wash(photo, "multiply", 0.5 + 0.35 * night, css(mix(sky[1], white, 0.25)), css(sky[0]));
    pen.save();
    pen.globalCompositeOperation = "screen";
    pen.globalAlpha = 0.75;
    pen.drawImage(lamps, 0, 0, width, height);
    pen.restore();
    return;
  }
  wash(photo, "multiply", 0.55, css(mix(glow, white, 0.3)), css(mix(sky[0], white, 0.35)));
  wash(photo, "soft-light", 0.8, css(glow), css(sky[0]));
  pen.save();
  pen.globalCompositeOperation = "screen";
  spot(pen, sun[0] * width, sun[1] * height * 0.5, width * 0.75, height * 0.6, glow, 0.3);
  pen.restore();
}

/** What shines on a photo, with the warm light of lamps around it. */
function bright(photo: Canvas): Canvas {
  const lamps = redraw(copyOf(photo, 300), (data) => {
    for (let at = 0; at < data.length; at += 4) {
      // Only lower down lamps burn; above is the sky.
      const isHigh = at < 0.35 * data.length;
      const light = isHigh ? 0 : Math.max(0, Math.min(data[at]!, data[at + 1]!) - 205) / 50;
      data.set([255 * light, 190 * light, 110 * light, 255], at);
    }
  });
  return blurred(lamps, 3);
}

/** Snow or rain before a photo, and leaves and petals behind whoever is on it. */
export function fall(photo: Canvas, weather: Weather) {
  if (weather === "snow") return letSnow(photo);
  const { width, height } = photo;
  const brief = readBrief("风景", 5);
  const air = createAir(brief, moodOf(brief), width, height, weather);
  const layer = blank(width, height);
  for (const time of [1, 4, 9]) for (const isNear of [false, true]) air(layer, time, isNear);
  const pen = photo.getContext("2d");
  if (weather === "rain") return pen.drawImage(layer.canvas, 0, 0);
  // They lie out of focus there.
  pen.filter = `blur(${Math.max(width, height) / 500}px)`;
  pen.drawImage(besidePeople(photo, layer.canvas), 0, 0);
  pen.filter = "none";
}

/** A layer over a photo without what would lie over people. */
function besidePeople(photo: Canvas, layer: Canvas): Canvas {
  const people = findAllFaces(photo).length > 0 && outlineOn(photo);
  return people ? without(layer, people) : layer;
}

/** Many small flakes far away, and a few near the lens that are large and hardly seen. */
function letSnow(photo: Canvas) {
  const { width, height } = photo;
  const pen = photo.getContext("2d");
  const random = createRandom(6);
  const unit = Math.max(width, height) / 700;
  for (const _ of range(900)) {
    const near = random.next() ** 9;
    const size = unit * (random.between(0.7, 1.9) + 16 * near);
    const alpha = random.between(0.55, 0.95) / (1 + 3.5 * near ** 0.5);
    const at: Dot = [random.next() * width, random.next() * height];
    const stops = [0, 0.35, 1].map((place) => [place, css(white, place < 1 ? alpha : 0)] as const);
    pen.fillStyle = halo(pen, at, 0, size, ...stops);
    pen.fillRect(at[0] - size, at[1] - size, 2 * size, 2 * size);
  }
}

/** What a season makes of leaves and grass: their new colour, how strong it is, and how light. */
interface Season {
  names: RegExp;
  leaves: Colour;
  /** What grows low, if it differs. */
  grass?: Colour;
  much: number;
  light: number;
  weather?: Weather;
  mood: MoodName;
}

// biome-ignore format: a short table
const seasons: readonly Season[] = [
  { names: /春/, leaves: [0.5, 0.75, 0.3], much: 0.35, light: 1.18, weather: "petals", mood: "day" },
  { names: /夏/, leaves: [0.18, 0.5, 0.1], much: 0.45, light: 1.05, mood: "day" },
  { names: /秋/, leaves: [0.85, 0.36, 0.06], grass: [0.66, 0.53, 0.25], much: 0.88, light: 1.25, weather: "leaves", mood: "golden" },
  { names: /冬|雪/, leaves: [0.86, 0.9, 0.96], much: 0.9, light: 1.9, weather: "snow", mood: "snow" },
];

export const seasonIn = (words: string) => seasons.find(({ names }) => names.test(words));

export function turnTo(photo: Canvas, season: Season) {
  const { leaves, grass = leaves, much, light, mood, weather } = season;
  const before = copyOf(photo);
  redraw(photo, (data) => {
    const rows = Array.from({ length: photo.height }, (_, row) =>
      mix(leaves, grass, smooth(0.5, 0.7, row / photo.height)),
    );
    for (let at = 0; at < data.length; at += 4) {
      const [r, g, b] = [data[at]!, data[at + 1]!, data[at + 2]!];
      // Grass and leaves have much green and hardly any blue.
      const isLeaf =
        Math.min(1, Math.max(0, (Math.min(g, r * 1.25) - b - 10) / 26)) *
        smooth(0.88, 1, g / (r + 1));
      const share = isLeaf * much;
      if (share === 0) continue;
      const [red, green, blue] = rows[Math.floor(at / 4 / photo.width)]!;
      const most = 0.3 * red + 0.6 * green + 0.1 * blue;
      const shine = ((0.3 * r + 0.6 * g + 0.1 * b) * light) / most;
      data[at]! += (Math.min(255, red * shine) - r) * share;
      data[at + 1]! += (Math.min(255, green * shine) - g) * share;
      data[at + 2]! += (Math.min(255, blue * shine) - b) * share;
    }
  });
  // Nobody's skin or hair turns with the leaves.
  const turned = besidePeople(before, copyOf(photo));
  const pen = photo.getContext("2d");
  pen.drawImage(before, 0, 0);
  pen.drawImage(turned, 0, 0);
  relight(photo, mood);
  if (weather) fall(photo, weather);
}

interface Tuning {
  /** 1 leaves a photo as it is; "more" is as much as it needs. */
  light?: number | "more";
  colour?: number;
  warm?: number;
  contrast?: number;
}

/** How light most photos are that people like. */
const wanted = 0.62;
/** A face that is lighter than this has no shades any more. */
const burnt = 0.84;

/**
 * Takes a dark photo half of the way to what people like, and any other so far that one sees it, unless a face would
 * burn out.
 */
export function lightFor(photo: Canvas): number {
  const { data } = pixelsOf(copyOf(photo, 200));
  const light = Math.max(0.03, data.reduce((sum, dot) => sum + luma(dot), 0) / data.length / 255);
  const needed = Math.log(Math.min(0.9, light)) / Math.log((light + wanted) / 2);
  const faces = findAllFaces(photo).map((face) => {
    const size = sizeOf(face);
    return fromLight(lumaOf(meanOf(photo, face.eyes[0] - size / 2, face.eyes[1], size, size)));
  });
  const most = faces.map((skin) => Math.log(Math.min(0.95, skin)) / Math.log(burnt));
  return Math.max(1.25, Math.min(2.2, ...most, Math.max(1.6, needed)));
}

/** So much of its own colour a dot keeps in another light, unless it is darker than this. */
const KEPT = 0.65,
  deep = 110;

/** So much lighter or darker, more colourful, and warmer. */
export function tune(photo: Canvas, { light = 1, colour = 1, warm = 1, contrast = 1 }: Tuning) {
  const lighter = light === "more" ? lightFor(photo) : light;
  redraw(photo, (data) => {
    // White keeps its shades, and what was black gets no haze.
    const curve = Float32Array.from({ length: 256 }, (_, value) => {
      const own = value / 255;
      const lit = own + (own ** (1 / lighter) - own) * smooth(-0.02, 0.1, own);
      return 255 * (lit + (contrast - 1) * lit * (1 - lit) * (2 * lit - 1));
    });
    for (let at = 0; at < data.length; at += 4) {
      // Lit part by part, red cloth would turn pink: in more light a colour stays what it is, and gets a little paler.
      const most = Math.max(1, data[at]!, data[at + 1]!, data[at + 2]!);
      const gain = curve[most]! / most;
      // What is nearly black has hardly a colour of its own, and dark hair would turn violet.
      const kept = KEPT * smooth(0, deep, most);
      const lit = (part: number) => kept * gain * part + (1 - kept) * curve[part]!;
      const [r, g, b] = [lit(data[at]!) * warm, lit(data[at + 1]!), lit(data[at + 2]!) / warm];
      const grey = 0.3 * r + 0.6 * g + 0.1 * b;
      // Skin and whatever else has much colour would turn to orange.
      const pale = colour > 1 ? Math.min(r, g, b) / Math.max(r, g, b, 1) : 1;
      const more = 1 + (colour - 1) * pale;
      data[at] = grey + (r - grey) * more;
      data[at + 1] = grey + (g - grey) * more;
      data[at + 2] = grey + (b - grey) * more;
    }
  });
}

/** Takes away most of a tint that lies over all of a photo: what is nearly grey tells it. */
export function balance(photo: Canvas) {
  const sums = [1, 1, 1];
  for (const dot of pixelsOf(copyOf(photo, 300)).data) {
    const parts = partsOf(dot);
    const [least, most] = [Math.min(...parts), Math.max(...parts)];
    if (most > 50 && most < 245 && least > 0.6 * most)
      for (const [index, part] of parts.entries()) sums[index]! += part;
  }
  const mean = (sums[0]! + sums[1]! + sums[2]!) / 3;
  const gains = sums.map((sum) => (mean / sum) ** 0.8);
  redraw(photo, (data) => {
    for (let at = 0; at < data.length; at++) if (at % 4 < 3) data[at]! *= gains[at % 4]!;
  });
  tune(photo, { colour: 1.4, contrast: 1.4 });
}
