/*
 * Cuts holes in a figure where petals have left and draws those petals further along their way.
 * The petals are chosen once, from the figure given first, while the picture that is cut can be
 * another at each call. What comes back is one canvas that the next call paints over, so it must
 * be used or copied before then.
 */
import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { css, mix, tone, white } from "../../renderer/colour";
import { range, smooth } from "../../renderer/curves";
import { disc, oval } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";

const CELLS = 46;
const petal = tone(0.84, 0.1, 5);

/** Takes a figure apart into petals that the wind carries to the right; the feet go first. */
export function createScatter(figure: Canvas, seed: number) {
  const { width, height } = figure;
  const cell = width / CELLS;
  const flakes = flakesOf(figure, cell, seed);
  const rest = createCanvas(width, height);
  const cut = rest.getContext("2d");

  /** What is left of the figure, and the petals in the air; `gone` runs from 0 to 1 and beyond. */
  return (now: Canvas, gone: number): Canvas => {
    cut.globalCompositeOperation = "copy";
    cut.drawImage(now, 0, 0);
    cut.globalCompositeOperation = "destination-out";
    cut.fillStyle = "#000";
    const flown = flakes.filter(({ leaves }) => leaves < gone);
    for (const { x, y, leaves } of flown) {
      // Wider than a cell, so that the holes of neighbours run together; it opens over 0.05 rather
      // than at once.
      disc(cut, x, y, cell * 1.25 * smooth(0, 0.05, gone - leaves));
    }
    cut.globalCompositeOperation = "source-over";
    for (const { x, y, leaves, colour, turn, lift } of flown) {
      // Speeds up with age: at 0.5 a petal has gone 0.75 of the width, at 0.6 about 0.99, and by
      // 0.75 it has faded.
      const age = gone - leaves,
        far = age * (0.5 + age) * width * 1.5;
      cut.globalAlpha = 1 - smooth(0.45, 0.75, age);
      cut.fillStyle = colour;
      oval(
        cut,
        x + far + Math.sin(age * 14 + turn) * cell,
        y - far * lift + Math.cos(age * 11 + turn) * cell,
        cell * 0.62,
        cell * (0.15 + 0.25 * Math.abs(Math.sin(age * 16 + turn))),
        turn + age * 9,
      );
    }
    // The next call would otherwise copy its figure as faintly as the last petal.
    cut.globalAlpha = 1;
    return rest;
  };
}

/** Where each is on the figure, in pixels, and when it leaves, 0 to 1. */
function flakesOf(figure: Canvas, cell: number, seed: number) {
  const { width, height } = figure;
  const { data } = figure.getContext("2d").getImageData(0, 0, width, height);
  const random = createRandom(seed);
  return range(CELLS * Math.ceil(height / cell)).flatMap((place) => {
    const x = ((place % CELLS) + random.next()) * cell,
      y = (Math.floor(place / CELLS) + random.next()) * cell;
    const at = (Math.floor(y) * width + Math.floor(x)) * 4;
    // Bare places give no petal; the last row can reach below the figure, where there is no data
    // and 0 stands in.
    if ((data[at + 3] ?? 0) < 60) return [];
    // The lower right leaves first, at 0 to 0.12, and the upper left last, at 0.72 to 0.84.
    const leaves =
      0.72 * (0.75 * (1 - y / height) + 0.25 * (1 - x / width)) + random.between(0, 0.12);
    const colour = random.chance(0.6)
      ? css(mix(petal, white, random.next() * 0.3))
      : `rgb(${data[at]},${data[at + 1]},${data[at + 2]})`;
    return { x, y, leaves, colour, turn: random.between(0, 6), lift: random.between(0.1, 0.75) };
  });
}
