import type { Random } from "./random";

/** How rough something is: 0 for soft forms to 1 for crests, and how much there is of each finer form. */
export interface Roughness {
  sharp?: number;
  grit?: number;
  levels?: number;
}

/** A rough surface, from 0 to 1 at each place: noise over noise, each finer. */
export function roughness(
  { next }: Random,
  { sharp = 0, grit = 0.5, levels = 5 }: Roughness = {},
): (x: number, y: number) => number {
  const grid = Float32Array.from({ length: 64 * 64 }, next);
  const noise = (x: number, y: number) => {
    const column = Math.floor(x),
      row = Math.floor(y);
    let right = x - column,
      down = y - row;
    right *= 3 - 2 * right;
    down *= 3 - 2 * down;
    const first = (row & 63) << 6,
      second = ((row + 1) & 63) << 6,
      from = column & 63,
      to = (column + 1) & 63;
    const top = grid[first + from]! * (1 - right) + grid[first + to]! * right,
      foot = grid[second + from]! * (1 - right) + grid[second + to]! * right;
    return top * (1 - down) + foot * down;
  };
  return (x, y) => {
    let sum = 0,
      total = 0,
      weight = 1,
      size = 1;
    for (let level = 0; level < levels; level++) {
      const value = noise(x * size + level * 7.3, y * size + level * 3.1);
      // Crests are where noise turns.
      const crest = 1 - Math.abs(2 * value - 1);
      sum += (value + (crest * crest - value) * sharp) * weight;
      total += weight;
      weight *= grit;
      size *= 2.1;
    }
    return sum / total;
  };
}
