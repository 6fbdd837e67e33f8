import { distance } from "../photos/joints";
import { type Face, sizeOf } from "../photos/sight";
import { bend, CELL, type Pixels } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import type { Place } from "./place";

/** How someone on a photo holds themselves at a moment, in the measure of their face. */
export interface Bearing {
  /** The head leans to a side, in radians. */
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
export function createSway(
  { width, height }: Pixels,
  { x, y, unit, cos, sin }: Place,
  others: readonly Face[] = [],
) {
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  const count = columns * rows;
  // How much of each movement a corner takes part in, and where it is from the neck.
  const head = new Float32Array(count),
    dome = new Float32Array(count),
    chest = new Float32Array(count),
    sideward = new Float32Array(count),
    downward = new Float32Array(count);
  // The edges of the picture stay.
  const freeX = new Float32Array(count),
    freeY = new Float32Array(count);
  for (let node = 0; node < count; node++) {
    const atX = (node % columns) * CELL,
      atY = Math.floor(node / columns) * CELL;
    const across = (atX - x) / unit,
      down = (atY - y) / unit;
    const a = across * cos + down * sin,
      b = down * cos - across * sin;
    const still = others.map((other) =>
      smooth(1.5, 2.7, distance(other.eyes, [atX, atY]) / sizeOf(other)),
    );
    const free = Math.min(1, ...still);
    head[node] =
      free * (1 - smooth(0.85, 1.75, Math.hypot(a / 1.5, (b + 0.7) / (b < -0.7 ? 1.75 : 1.35))));
    dome[node] = free * Math.max(0, 1 - (a / 1.15) ** 2 - ((b + 0.5) / 1.45) ** 2);
    chest[node] = free * smooth(0.7, 2, b) * (1 - smooth(1.6, 3.4, Math.abs(a)));
    sideward[node] = a;
    downward[node] = b - NECK;
    freeX[node] = smooth(0, 0.6 * unit, Math.min(atX, width - 1 - atX));
    freeY[node] = smooth(0, 0.6 * unit, Math.min(atY, height - 1 - atY));
  }
  // A head that fills the picture has little room.
  const room = Math.min(1, (0.2 * Math.min(width, height)) / unit);
  const moveX = new Int32Array(count),
    moveY = new Int32Array(count);

  return (source: Pixels, target: Uint32Array, bearing: Bearing) => {
    const { lean, turn, nod, aside, down, breath } = bearing;
    for (let node = 0; node < count; node++) {
      const a = sideward[node]!,
        b = downward[node]!,
        part = head[node]!;
      const right = part * (aside - lean * b) + dome[node]! * turn + chest[node]! * 0.35 * aside;
      const low = part * (down + lean * a) + dome[node]! * nod - chest[node]! * breath;
      moveX[node] = (right * cos - low * sin) * freeX[node]! * room * unit * 65536;
      moveY[node] = (right * sin + low * cos) * freeY[node]! * room * unit * 65536;
    }
    bend(source, target, moveX, moveY);
  };
}
