import type { Dot } from "../renderer/paint";

/** Where the floor ends at a wall: a line on the photo, between two of its columns. */
export interface Line {
  from: number;
  to: number;
  slope: number;
  start: number;
}

/** A bare floor with its walls, as they stand before whoever took the photo. */
export interface Room {
  width: number;
  height: number;
  horizon: number;
  lines: readonly Line[];
  /** Before which wall furniture stands: a point at its foot, across and away, and how the wall runs from there. */
  place: Dot;
  way: Dot;
  /** How large furniture can be there. */
  size: number;
}

/** The eyes are so far above the floor; as rooms are furnished. */
export const eyes = 2.5;
/** So much of a wall furniture takes, how far it comes forward, and how large it is in rooms that have more. */
const group = 7,
  depth = 2,
  usual = 0.85;

/** Phones see so far to the sides: the distance at which a thing is as large on the photo as it is. */
export const focusOf = ({ width, height }: { width: number; height: number }) =>
  0.72 * Math.max(width, height);

export const yAt = ({ slope, start }: Line, x: number) => start + slope * x;

/** Where the floor begins in a column: below the foot of every wall. */
export const floorAt = ({ lines }: Pick<Room, "lines">, x: number) =>
  Math.max(...lines.map((line) => yAt(line, x)));

/** The point of the floor that is seen at a dot. */
export function onFloor(room: Pick<Room, "width" | "height" | "horizon">, [x, y]: Dot): Dot {
  const away = (focusOf(room) * eyes) / (y - room.horizon);
  return [((x - room.width / 2) * away) / focusOf(room), away];
}

/** As many straight lines as it takes to follow the upper edge of a floor, three at most. */
function linesAlong(edges: readonly number[], height: number): Line[] | undefined {
  // A wall at the side can hide the floor down to the foot of the photo.
  const isSeen = (y: number) => y < height - 3;
  const first = edges.findIndex(isSeen),
    last = edges.findLastIndex(isSeen);
  // Where the floor has no end, the wall has its colour.
  const endless = edges.filter((y) => y < height / 2 + 2);
  if (last - first < edges.length * 0.6 || endless.length > edges.length * 0.08) return undefined;
  const sums = [[0, 0, 0, 0, 0, 0]];
  for (const [x, y] of edges.entries())
    sums.push([1, x, y, x * x, x * y, y * y].map((part, at) => part + sums[x]![at]!));
  const lineFrom = (from: number, to: number) => {
    const [n, x, y, xx, xy, yy] = sums[to]!.map((sum, at) => sum - sums[from]![at]!) as Six;
    const slope = (n * xy - x * y) / (n * xx - x * x);
    const start = (y - slope * x) / n;
    const error = yy - start * y - slope * xy;
    return { from, to, slope, start, error };
  };
  const step = Math.floor((last - first) / 28);
  const marks = Array.from({ length: 25 }, (_, at) => first + (at + 2) * step);
  const ways = [
    [[]],
    marks.map((mark) => [mark]),
    marks.flatMap((mark, at) => marks.slice(at + 2).map((next) => [mark, next])),
  ];
  for (const breaks of ways) {
    const tries = breaks.map((inner) => {
      const ends = [first, ...inner, last + 1];
      const lines = ends.slice(1).map((end, at) => lineFrom(ends[at]!, end));
      return { lines, error: lines.reduce((sum, { error }) => sum + error, 0) };
    });
    const best = tries.reduce((one, other) => (other.error < one.error ? other : one));
    if (Math.sqrt(best.error / (last - first)) < height * 0.012) return best.lines;
  }
  return undefined;
}

type Six = [number, number, number, number, number, number];

/** How a wall runs over the floor, from left to right. */
function wayOf(line: Line, seen: Pick<Room, "width" | "height" | "horizon">) {
  const spotAt = (x: number) => onFloor(seen, [x, yAt(line, x)]);
  const [from, to] = [spotAt(line.from), spotAt(line.to)];
  const long = Math.hypot(to[0] - from[0], to[1] - from[1]);
  return { from, long, way: [(to[0] - from[0]) / long, (to[1] - from[1]) / long] as const };
}

/** Walls meet at right angles, which tells how high the camera looked. */
function horizonOf(lines: readonly Line[], width: number, height: number): number | undefined {
  if (lines.length < 2) return height * 0.42;
  const lowest = Math.min(
    height * 0.56,
    ...lines
      .flatMap((line) => [yAt(line, line.from), yAt(line, line.to)])
      .map((y) => y - height * 0.06),
  );
  const skew = (horizon: number) => {
    const ways = lines.map((line) => wayOf(line, { width, height, horizon }).way);
    const turns = ways.slice(1).map((way, at) => way[0] * ways[at]![0] + way[1] * ways[at]![1]);
    return Math.max(...turns.map(Math.abs));
  };
  let best = height * 0.1;
  for (let horizon = best; horizon < lowest; horizon += height * 0.01)
    if (skew(horizon) < skew(best)) best = horizon;
  return skew(best) < 0.25 ? best : undefined;
}

/** Two walls that hardly differ are one. */
const flattest = 0.12;

/**
 * The room whose floor has this upper edge, one row for each column. Nothing if its edge isn't that of a floor between
 * straight walls, or no wall has room for furniture.
 */
export function roomWith(edges: readonly number[], height: number): Room | undefined {
  const width = edges.length;
  const lines = linesAlong(edges, height);
  // Before a pillar or a corner that comes forward, the floor would have an edge of another kind.
  if (!lines || lines.some(({ slope }, at) => at > 0 && slope < lines[at - 1]!.slope + flattest))
    return undefined;
  const horizon = horizonOf(lines, width, height);
  if (horizon === undefined) return undefined;
  const seen = { width, height, horizon };
  const [widest] = lines.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  if (!widest) return undefined;
  const { from, long, way } = wayOf(widest, seen);
  const size = Math.min(usual, long / group);
  const x = (widest.from + widest.to) / 2;
  const [across, away] = onFloor(seen, [x, yAt(widest, x)]);
  const half = (size * group) / 2;
  const along = Math.hypot(across - from[0], away - from[1]);
  const middle = Math.min(long - half, Math.max(half, along));
  const place: Dot = [from[0] + way[0] * middle, from[1] + way[1] * middle];
  // What stands before the wall has its feet on the floor that is seen.
  const foot = horizon + (focusOf(seen) * eyes) / (place[1] - depth * size);
  if (size < 0.65 || place[1] < 5 || foot > height) return undefined;
  return { ...seen, lines, place, way, size };
}
