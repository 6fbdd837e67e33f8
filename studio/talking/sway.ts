import { distance } from "../photos/joints";
import { type Face, sizeOf } from "../photos/sight";
import { smooth } from "../renderer/curves";
import { bend, CELL, type Pixels } from "../renderer/pixels";
import { onFace, type Place } from "./place";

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

/** One bearing, and so much of another. */
export const added = (one: Bearing, other: Partial<Bearing>, much = 1): Bearing => ({
  lean: one.lean + much * (other.lean ?? 0),
  turn: one.turn + much * (other.turn ?? 0),
  nod: one.nod + much * (other.nod ?? 0),
  aside: one.aside + much * (other.aside ?? 0),
  down: one.down + much * (other.down ?? 0),
  breath: one.breath + much * (other.breath ?? 0),
});

/** The head turns about the neck, which is so far below the mouth. */
const NECK = 1.1;

/** Draws a photo with its person in another bearing; what is around follows softly. */
export function createSway({ width, height }: Pixels, place: Place, others: readonly Face[] = []) {
  const { unit, cos, sin } = place;
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  /** Each corner: where it is from the neck, and how much of each movement it takes part in. */
  const corners = Array.from({ length: columns * rows }, (_, index) => {
    const x = (index % columns) * CELL,
      y = Math.floor(index / columns) * CELL;
    const [a, b] = onFace(place, [x, y]);
    const still = others.map((other) =>
      smooth(1.5, 2.7, distance(other.eyes, [x, y]) / sizeOf(other)),
    );
    const free = Math.min(1, ...still);
    const around = Math.hypot(a / 1.5, (b + 0.7) / (b < -0.7 ? 1.75 : 1.35));
    return {
      a,
      b: b - NECK,
      head: free * (1 - smooth(0.85, 1.75, around)),
      dome: free * Math.max(0, 1 - (a / 1.15) ** 2 - ((b + 0.5) / 1.45) ** 2),
      chest: free * smooth(0.7, 2, b) * (1 - smooth(1.6, 3.4, Math.abs(a))),
      // The edges of the picture stay.
      freeX: smooth(0, 0.6 * unit, Math.min(x, width - 1 - x)),
      freeY: smooth(0, 0.6 * unit, Math.min(y, height - 1 - y)),
    };
  });
  // A head that fills the picture has little room.
  const room = Math.min(1, (0.2 * Math.min(width, height)) / unit);
  const moveX = new Int32Array(corners.length),
    moveY = new Int32Array(corners.length);

  return (source: Pixels, target: Uint32Array, bearing: Bearing) => {
    const { lean, turn, nod, aside, down, breath } = bearing;
    for (const [index, { a, b, head, dome, chest, freeX, freeY }] of corners.entries()) {
      const right = head * (aside - lean * b) + dome * turn + chest * 0.35 * aside;
      const low = head * (down + lean * a) + dome * nod - chest * breath;
      moveX[index] = (right * cos - low * sin) * freeX * room * unit * 65536;
      moveY[index] = (right * sin + low * cos) * freeY * room * unit * 65536;
    }
    bend(source, target, moveX, moveY);
  };
}
