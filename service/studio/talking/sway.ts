import { bend, CELL, type Pixels } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import type { Place } from "./place";

/** How someone on a photo holds themselves at a moment, in the measure of their face. */
export interface Bearing {
  /** The head leans to a side, in parts of a full turn by 1 radian. */
  lean: number;
  /** The face turns to a side, and up or down. */
  turn: number;
  nod: number;
  /** The head moves with the neck. */
  aside: number;
  down: number;
  /** The shoulders rise. */
  breath: number;
}

/** The head turns about the neck, which is so far below the mouth. */
const NECK = 1.1;

/** Draws a photo with its person in another bearing; what is around follows softly. */
export function createSway({ width, height }: Pixels, { x, y, unit, cos, sin }: Place) {
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  const count = columns * rows;
  const head = new Float32Array(count),
    dome = new Float32Array(count),
    chest = new Float32Array(count),
    ahead = new Float32Array(count),
    above = new Float32Array(count);
  /** How freely a dot moves to the sides, and up and down: the edges of the picture stay. */
  const free = new Float32Array(count),
    loose = new Float32Array(count);
  for (let node = 0; node < count; node++) {
    const atX = (node % columns) * CELL,
      atY = Math.floor(node / columns) * CELL;
    const across = (atX - x) / unit,
      down = (atY - y) / unit;
    const a = across * cos + down * sin,
      b = down * cos - across * sin;
    head[node] = 1 - smooth(0.85, 1.75, Math.hypot(a / 1.5, (b + 0.7) / (b < -0.7 ? 1.75 : 1.35)));
    dome[node] = Math.max(0, 1 - (a / 1.15) ** 2 - ((b + 0.5) / 1.45) ** 2);
    chest[node] = smooth(0.7, 2, b) * (1 - smooth(1.6, 3.4, Math.abs(a)));
    ahead[node] = a;
    above[node] = b - NECK;
    free[node] = smooth(0, 0.6 * unit, Math.min(atX, width - 1 - atX));
    loose[node] = smooth(0, 0.6 * unit, Math.min(atY, height - 1 - atY));
  }
  const moveX = new Int32Array(count),
    moveY = new Int32Array(count);

  return (source: Pixels, target: Uint32Array, bearing: Bearing) => {
    const { lean, turn, nod, aside, down, breath } = bearing;
    for (let node = 0; node < count; node++) {
      const a = ahead[node]!,
        b = above[node]!,
        part = head[node]!;
      const right = part * (aside - lean * b) + dome[node]! * turn + chest[node]! * 0.35 * aside;
      const low = part * (down + lean * a) + dome[node]! * nod - chest[node]! * breath;
      moveX[node] = (right * cos - low * sin) * free[node]! * unit * 65536;
      moveY[node] = (right * sin + low * cos) * loose[node]! * unit * 65536;
    }
    bend(source, target, moveX, moveY);
  };
}
