/*
 * Makes fires from bent, glowing tubes and puts them over logs or at the window of a stove.
 * `flames` spreads tongues around a middle and sets smaller, lighter ones before the first three.
 * All their measures are shares of one height, so the same code serves a fire of 2.1 and one of
 * 0.42. Only logs and stove get the making; the colours of the fire are fixed.
 */
import { type Colour, hex } from "../renderer/colour";
import { range } from "../renderer/curves";
import type { Part } from "../renderer/sculpt";
import { moved, orbit, placed, setAt, type Vec } from "../renderer/space";
import { built, each } from "./built";
import { type Make, pipe } from "./making";

/** A tongue of fire: broad below, pointed and bent above. */
function tongue([x, y, z]: Vec, high: number, lean: number, colour: Colour): Part {
  const path: Vec[] = [
    [x, y, z],
    [x - lean * 0.5, y - high * 0.4, z],
    [x + lean * 0.3, y - high * 0.75, z],
    [x + lean, y - high, z],
  ];
  // Widest, at 0.24 of the height, about a third of the way up. The sine falls to 0 at the tip,
  // where the 0.005 keeps the tube from closing entirely.
  const wide = (at: number) => high * 0.24 * Math.sin(Math.PI * (0.12 + 0.88 * at) ** 0.75) + 0.005;
  return pipe({ colour, glow: 0.95, soft: 1 }, path, wide, { rows: 30, flat: 0.6 });
}

/** The highest in the middle, and a lighter heart before them. */
const flames = (count: number, high: number): Part[] =>
  range(count).flatMap((index) => {
    const [x, , z] = orbit(index * 2.4, 0.24 * Math.sqrt(index) * high * 0.55, 0);
    // `count` may be 8 at most: a ninth flame would be 1 - 0.13 * 8 = -0.04 times as high and
    // point downwards.
    const tall = high * (1 - 0.13 * index),
      lean = (index % 2 ? -0.12 : 0.12) * high;
    const flame = tongue([x, 0, z], tall, lean, hex(index % 2 ? "#f0641c" : "#f57a20"));
    if (index > 2) return [flame];
    const before = 0.32 * high;
    return [
      flame,
      tongue([x * 0.6, -0.03 * high, before], tall * 0.62, lean * 0.7, hex("#ffb32c")),
      tongue([x * 0.4, -0.05 * high, before * 1.4], tall * 0.34, lean * 0.4, hex("#ffe88a")),
    ];
  });

const logs = built(
  ...each(5, (log) => {
    const [x, , z] = orbit(log * 1.26 + 0.3, 1.05, 0);
    return ["bark", "pipe", 0.16, x, -0.14, z, -x * 0.15, -0.5, -z * 0.15];
  }),
);

const iron = built(
  ["pane", "turned", 0, -1.9, 1, -1.9, 0.9, -1.75, 0.88, -0.4, 0.98, -0.3, 0, -0.3],
  ["pane", "pipe", 0.2, 0, -1.85, -0.45, 0, -3.4, -0.45, 0, -5, -0.45],
  ["hair", "box", 0, -0.95, 0.84, 0.5, 0.42, 0.08, 0.1],
  ["paper", "box", 0, -0.95, 0.92, 0.36, 0.28, 0.02, 0.05],
  ["steel", "pipe", 0.05, 0.44, -1.05, 0.96, 0.44, -0.85, 0.96],
  ...each([-0.62, 0.62], (x) => ["hair", "pipe", 0.09, x, -0.35, 0.35, x * 1.15, 0, 0.45]),
);

/** What burns, and what it burns in. */
export const fires = {
  "toy 🔥": (making) => [...logs(making), ...placed(flames(5, 2.1), moved(0, -0.2))],
  /** Of iron, with its pipe, a fire behind its door and a kettle on top. */
  ironStove: (making) => [...iron(making), ...placed(flames(3, 0.42), setAt([0, -0.72, 0.93], 0))],
} satisfies Record<string, Make>;
