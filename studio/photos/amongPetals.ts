import type { Canvas } from "@napi-rs/canvas";
import { type Brief, readBrief, type Wish, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintLayers } from "../picture/picture";
import { type Colour, css, mix, tone, white } from "../renderer/colour";
import { range } from "../renderer/curves";
import { blank, curved, fall, type Pen } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import type { Ground } from "../retouching/ground";
import { isPhoto, layersAt } from "./atPlace";

/** What flies in the place that a text names; elsewhere it is pink. */
const colours: readonly (readonly [place: RegExp, colour: Colour])[] = [
  [/银杏/, tone(0.84, 0.15, 85)],
  [/梅/, tone(0.62, 0.19, 20)],
  [/云|头纱/, tone(0.95, 0.02, 40)],
];
const pink = tone(0.86, 0.08, 5);

/** So many petals are in the air. */
const MANY = 260;

/** Somebody among petals, which the wind carries past their shoulder and never before their face. */
export function amongPetals({ sitter }: Brief, wish: Wish, behind: Ground): Canvas {
  const { text, seed, width, height } = wish;
  const near = withShot(readBrief(`${text}写真`, seed), "close");
  const brief: Brief = { ...near, sitter, headroom: 0.07 };
  const { back, subject } = isPhoto(brief)
    ? layersAt(brief, wish, behind)
    : paintLayers(brief, width, height);
  const pen = blank(width, height);
  pen.drawImage(back, 0, 0, width, height);
  const random = createRandom(seed);
  const colour = colours.find(([place]) => place.test(text))?.[1] ?? pink;
  const fly = (isBefore: boolean) => {
    for (const _ of range(MANY)) scatter(pen, colour, random, brief.side, isBefore);
  };
  fly(false);
  if (subject) pen.drawImage(subject, 0, 0);
  fly(true);
  finish(pen, width, height, moodOf(brief));
  return pen.canvas;
}

/** Most of them are small and close to the shoulder that they come from. */
function scatter(pen: Pen, colour: Colour, random: Random, side: number, isBefore: boolean) {
  const { width, height } = pen.canvas;
  const far = random.next() ** 1.6,
    rise = random.next() ** 1.4;
  const x = width * (0.5 + side * (0.52 - 0.3 * far + 0.12 * rise)),
    y = height * (1.02 - (isBefore ? 0.3 : 0.95) * rise);
  const size = (width * (0.018 + 0.034 * random.next() ** 4) * (1 - 0.4 * rise)) / 60;
  pen.save();
  pen.globalAlpha = random.between(0.6, 0.95);
  pen.translate(x, y);
  pen.rotate(random.between(0, 7));
  pen.scale(size, size * random.between(0.35, 1));
  curved(
    pen,
    fall(pen, -30, 30, css(mix(colour, white, 0.55)), css(colour)),
  )`0 30, -22 6, -20 -20, -6 -30, 0 -25, 6 -30, 20 -20, 22 6`;
  pen.restore();
}
