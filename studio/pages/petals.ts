/*
 * Paints a close portrait in two layers and lets one side of the figure fly off as small ovals.
 * The figure is split into a copy with holes and a list of flakes; then background, torn copy and
 * drifting flakes are laid over each other. One seeded random stream runs through both steps, so
 * an added or moved draw changes the petals after it.
 */
import type { Canvas } from "@napi-rs/canvas";
import { readBrief, withShot } from "../picture/brief";
import { finish } from "../picture/finish";
import { moodOf } from "../picture/mood";
import { paintLayers } from "../picture/picture";
import { css, tone } from "../renderer/colour";
import { blank, oval } from "../renderer/paint";
import { createRandom, type Random } from "../renderer/random";
import type { Layout } from "./collage";

/** A piece of the figure that flies away; `turn` is how it leans. */
type Flake = { x: number; y: number; size: number; turn: number; colour: string };

const petal = css(tone(0.84, 0.1, 5));

/** A portrait whose far side blows away as petals. */
export const drawPetals: Layout = ({ text, seed, width, height }) => {
  const brief = { ...withShot(readBrief(`${text}写真`, seed), "close"), headroom: 0.07 };
  const random = createRandom(seed);
  const pen = blank(width, height);
  const { back, subject } = paintLayers(brief, width, height);
  pen.drawImage(back, 0, 0, width, height);
  // With no figure there is nothing to tear, and the background goes out without the finish.
  if (!subject) return pen.canvas;
  const { rest, flakes } = tear(subject, brief.side, random);
  pen.drawImage(rest, 0, 0);
  for (const { x, y, size, turn, colour } of flakes) {
    // Squaring holds flakes near the figure: half of the draws fly less than an eighth of the
    // width.
    const flight = random.next() ** 2 * width * 0.5;
    const left = x + brief.side * flight,
      top = y - flight * random.between(-0.1, 0.5);
    const wide = size * random.between(0.5, 1.1);
    pen.fillStyle = random.chance(0.45) ? petal : colour;
    oval(pen, left, top, wide, wide * 0.55, turn);
  }
  finish(pen, width, height, moodOf(brief));
  return pen.canvas;
};

/** Makes holes in one side of a figure, more and more towards its edge; the flakes are what was there. */
function tear(figure: Canvas, side: number, random: Random) {
  const { width, height } = figure;
  const { data } = figure.getContext("2d").getImageData(0, 0, width, height);
  const cut = blank(width, height);
  cut.drawImage(figure, 0, 0);
  cut.globalCompositeOperation = "destination-out";
  const flakes: Flake[] = [];
  for (let hole = 0; hole < 1500; hole++) {
    // With side 1 and width 1000, x runs from 630 to 1050, so the other half stays whole.
    const far = random.next(),
      x = width * (0.5 + 0.13 * side) + side * far * width * 0.42,
      y = random.between(0.03, 1) * height;
    const size = width * random.between(0.008, 0.03),
      turn = random.between(0, 6);
    // The chance of a hole grows from a tenth to certainty, which it reaches where far is about
    // 0.7.
    if (random.next() < far * 1.3 + 0.1) oval(cut, x, y, size * 1.6, size * 1.6 * 0.55, turn);
    const at = (Math.round(y) * width + Math.round(x)) * 4;
    // Colours come from pixels read before any cutting, so overlapping holes don't spoil them.
    if ((data[at + 3] ?? 0) > 128 && random.chance(0.5))
      flakes.push({ x, y, size, turn, colour: `rgb(${data[at]},${data[at + 1]},${data[at + 2]})` });
  }
  return { rest: cut.canvas, flakes };
}
