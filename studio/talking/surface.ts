import { range, smooth } from "../renderer/curves";
import type { Dot } from "../renderer/paint";
import { bend, CELL, type Pixels } from "../renderer/pixels";
import { add, cross, dot, grow, less, unit, type Vec } from "../renderer/space";

/** The corners of the mouth and of the eyes, and from the forehead to the chin, by the numbers of the network. */
const MOUTH = [61, 291],
  EYES = [33, 133, 362, 263],
  SIDES = [234, 454],
  HEIGHT = [10, 152];

/** A face as it stands in a room, however it is turned: its middle is the mouth, and 1 leads up to the eyes. */
interface Stand {
  mouth: Vec;
  size: number;
  right: Vec;
  down: Vec;
  away: Vec;
}

function standOf(surface: readonly Vec[]): Stand {
  const middle = (places: readonly number[]) =>
    grow(places.map((place) => surface[place]!).reduce(add), 1 / places.length);
  const along = ([from, to]: readonly number[]) => unit(less(surface[to!]!, surface[from!]!));
  const right = along(SIDES),
    away = unit(cross(right, along(HEIGHT)));
  const mouth = middle(MOUTH);
  const up = less(middle(EYES), mouth);
  return { mouth, size: Math.hypot(...up), right, down: cross(away, right), away };
}

/** How far the skin goes in a smile: to the side, down, and away from whoever looks. */
function smileAt([a, b]: Vec, half: number): Vec {
  const aside = Math.abs(a) / half,
    side = Math.sign(a);
  // The mouth becomes a bow that is higher and wider the farther from its middle; beyond its corners that fades away.
  const bow = Math.min(1.25, aside) ** 2 * smooth(2.8, 1.25, aside) * smooth(0.55, 0, Math.abs(b));
  // The cheeks swell below the eyes, and the lower lids follow.
  const cheek = Math.max(0, 1 - ((Math.abs(a) - 0.56) ** 2 + (b + 0.42) ** 2) / 0.45 ** 2) ** 2,
    lid = Math.max(0, 1 - ((Math.abs(a) - 0.42) ** 2 + (b + 0.82) ** 2) / 0.26 ** 2) ** 2;
  // Lips that are drawn wide get thin.
  const thin = 0.2 * b * smooth(1.6, 0.9, aside) * smooth(0.5, 0.15, Math.abs(b));
  // Corners slide back along the teeth.
  return [
    side * (0.08 * bow + 0.02 * cheek),
    -0.1 * bow - 0.05 * cheek - 0.03 * lid - thin,
    0.05 * bow - 0.03 * cheek,
  ];
}

/** Draws faces as they smile, on the dots of another picture. */
export function createSmile({ width, height }: Pixels, surfaces: readonly (readonly Vec[])[]) {
  const columns = Math.ceil(width / CELL) + 1,
    rows = Math.ceil(height / CELL) + 1;
  const moves = surfaces.map(smilingOn);
  const corners = range(columns * rows).map((index) => {
    const dot: Dot = [(index % columns) * CELL, Math.floor(index / columns) * CELL];
    return moves.map((move) => move(dot)).reduce(plus, [0, 0]);
  });
  const along = (side: 0 | 1, much: number) =>
    Int32Array.from(corners, (move) => move[side] * much * 65536);
  return (source: Pixels, target: Uint32Array, much: number) =>
    bend(source, target, along(0, much), along(1, much));
}

const plus = ([x, y]: Dot, [across, down]: Dot): Dot => [x + across, y + down];

/** Tells how far what is at a dot of the photo goes when its face smiles. */
function smilingOn(surface: readonly Vec[]): (dot: Dot) => Dot {
  const { mouth, size, right, down, away } = standOf(surface);
  const own = surface.map((place): Vec => {
    const way = grow(less(place, mouth), 1 / size);
    return [dot(way, right), dot(way, down), dot(way, away)];
  });
  // Of a turned face the far cheek is hidden: heads are round, and their middle is farther back.
  const isSeen = own.map(
    ([a, b, c]) => a * right[2] + (b + 0.6) * down[2] + (c - 1.2) * away[2] < 0,
  );
  const half = Math.max(0.34, (own[MOUTH[1]!]![0] - own[MOUTH[0]!]![0]) / 2);
  const moves = own.map((place) => {
    const [a, b, c] = smileAt(place, half);
    return add(add(grow(right, a), grow(down, b)), grow(away, c));
  });
  return ([x, y]) => {
    let [all, across, low, nearest] = [0, 0, 0, Number.POSITIVE_INFINITY];
    for (const [at, [markX, markY]] of surface.entries()) {
      if (!isSeen[at]) continue;
      const far = ((markX - x) ** 2 + (markY - y) ** 2) / size ** 2;
      nearest = Math.min(nearest, far);
      const weight = 1 / (far + 0.003) ** 2;
      all += weight;
      across += weight * moves[at]![0];
      low += weight * moves[at]![1];
    }
    const part = (size * smooth(0.4, 0.1, Math.sqrt(nearest))) / all;
    return [across * part, low * part];
  };
}
