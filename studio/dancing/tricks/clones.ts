import { smooth, vecs } from "../../renderer/curves";
import type { Dot } from "../../renderer/paint";
import { lay } from "../lay";
import { puff } from "./pieces";
import type { Trick } from "./trick";

/** Where each of them stands, in widths of a figure; how far back, and when it comes. */
const places = vecs`-0.36 2 4.6, 0.36 2 5.2, -0.74 1 3, 0.74 1 3.8`;

/** One after the other steps out of a cloud: always the same person. */
export const clones: Trick = (scene) => {
  const { width, head } = scene;
  const { left, right, top, foot } = scene.reach();
  const under = scene.under();
  const wide = right - left;
  // Three stand side by side, and two look out between them.
  const small = Math.min(0.82, (0.98 * width) / (2.1 * wide));
  const higher = Math.min(2.3 * head.unit, 0.75 * (foot - head.at(0, 0.8)[1])) * small;
  return (pen, beat) => {
    const room = smooth(1.4, 2.8, beat) * smooth(11.6, 10.6, beat);
    scene.clear(pen, beat);
    const mouth = { open: 0, wide: 0.5 };
    const centre = (width / 2 - under[0]) * room;
    const others = scene.figure(beat + 1, { mouth }, scene.sides());
    for (const [index, [place, row, from]] of places.entries()) {
      const size = small * (1 - 0.1 * row);
      const tall = size * (1 + 0.03 * Math.abs(Math.sin((beat + index / 2) * Math.PI)));
      const by: Dot = [centre + place * wide * small, (1 - row) * higher];
      const here = smooth(from, from + 0.2, beat) * smooth(10.3, 10, beat - 0.1 * index);
      lay(pen, others, under, { size, tall, by, alpha: here, isMirrored: index % 2 === 0 });
      const middle: Dot = [under[0] + by[0], foot + by[1] - 0.6 * (foot - top) * size];
      const cloud: Dot = [0.9 * size * wide, 0.8 * size * (foot - top)];
      puff(pen, middle, cloud, (beat - from + 0.15) / 2.2, index + 2);
      puff(pen, middle, cloud, (beat - 9.85 - 0.1 * index) / 2, index + 5);
    }
    const figure = scene.figure(beat, { mouth }, room > 0 ? scene.sides() : undefined);
    lay(pen, figure, under, { size: 1 + (small - 1) * room, by: [centre, 0] });
  };
};
