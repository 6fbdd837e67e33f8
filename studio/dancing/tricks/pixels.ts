/*
 * Draws a game in full detail and then makes it coarse: bricks, figure and passing things go on
 * the pen first, `grain` turns what is there into large dots, and the score comes last so that its
 * letters stay sharp. Hop, things and score follow the beat.
 */
import { smooth } from "../../renderer/curves";
import { family } from "../../renderer/fonts";
import { blank, type Pen, redraw } from "../../renderer/paint";
import { lay } from "../lay";
import { become } from "./become";
import { fly, stamp } from "./pieces";
import type { Trick } from "./trick";

/** Whoever is on the photo hops through an old game and gathers coins. */
export const pixels: Trick = (scene) => {
  const { width, height } = scene;
  return (pen, beat) =>
    become(pen, scene, beat, () => {
      const hop = Math.abs(Math.sin(beat * Math.PI)) * smooth(4, 4.6, beat);
      world(pen, beat);
      const figure = scene.figure(beat, { mouth: { open: 0.5 * hop, wide: 0.6 } }, scene.sides());
      lay(pen, figure, [width / 2, height], { size: 1, tall: 1 + 0.035 * hop });
      for (const [lane, sign] of ["🪙", "🍄", "🪙", "👾"].entries()) {
        // Runs from 1.25 to -0.25 of the width in 6.25 beats, so things start again beyond the
        // edge; the lanes are a quarter of the way apart.
        const x = width * (1.25 - ((beat * 0.16 + lane / 4) % 1) * 1.5);
        stamp(pen, sign, [x, height * (lane % 2 ? 0.88 : 0.16)], 0.2 * scene.span);
      }
      grain(pen, 84);
      score(pen, Math.max(0, Math.floor(beat - 4)));
    });
};

/** A flat sky above rows of bricks, which pass by. */
function world(pen: Pen, beat: number) {
  const { width, height } = pen.canvas;
  pen.fillStyle = "#5c94fc";
  pen.fillRect(0, 0, width, height);
  fly(pen, beat, { signs: "☁", count: 6, to: "left", wide: 0.5, pace: 0.04 });
  const brick = 0.13 * Math.min(width, 0.75 * height);
  // Starts up to one brick left of the edge and jumps back by just one brick, which does not show,
  // as the bricks are alike.
  for (let x = -((beat * 0.1 * width) % brick); x < width + brick; x += brick)
    for (const row of [0.4, 1.3]) stamp(pen, "🧱", [x, height - row * brick], 1.02 * brick);
}

function score(pen: Pen, found: number) {
  const { width, height } = pen.canvas;
  const size = 0.055 * Math.min(width, 0.75 * height);
  const text = `1UP ${String(found * 100).padStart(5, "0")}   x${found}`;
  pen.font = `900 ${size}px ${family("sans", text)}`;
  for (const [by, colour] of [[3, "#000"] as const, [0, "#fff"] as const]) {
    pen.fillStyle = colour;
    pen.fillText(text, 0.05 * width + by, 0.07 * height + by);
  }
  for (const heart of [0.5, 1.5, 2.5])
    stamp(pen, "❤", [width * 0.95 - heart * 1.3 * size, 0.055 * height], 1.2 * size);
}

/** Few large dots, in few colours. */
function grain(pen: Pen, across: number) {
  const { width, height } = pen.canvas;
  const dot = Math.min(width, height) / across;
  // One pixel here becomes one dot: a shorter side of 840 gives dots 10 wide.
  const small = blank(width / dot, height / dot);
  const size = [small.canvas.width, small.canvas.height] as const;
  small.filter = "contrast(1.15) saturate(1.5)";
  small.drawImage(pen.canvas, 0, 0, ...size);
  redraw(small.canvas, (data) => {
    // Rounds to steps of 42, so 100 becomes 84 and 255 becomes 252; the fourth byte, alpha, stays
    // as it is.
    for (const [at, value] of data.entries())
      if (at % 4 < 3) data[at] = Math.round(value / 42) * 42;
  });
  pen.save();
  // Otherwise the dots would blur as they are enlarged.
  pen.imageSmoothingEnabled = false;
  pen.drawImage(small.canvas, 0, 0, size[0] * dot, size[1] * dot);
  pen.restore();
}
