import type { Canvas } from "@napi-rs/canvas";
import { flood } from "../photos/flood";
import { withOpenCv } from "../photos/openCv";
import { Impossible } from "../refusal";
import { middleOf } from "../renderer/curves";
import { copyOf, type Dot } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { likeFloor } from "./restyle";

/** Where the floor ends at a wall: a line on the photo, between two of its columns. */
interface Line {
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
/** So much of a wall furniture takes, and how large it is in rooms that have more. */
const group = 7,
  usual = 0.85;

/** Phones see so far to the sides: the distance at which a thing is as large on the photo as it is. */
export const focusOf = ({ width, height }: { width: number; height: number }) =>
  0.72 * Math.max(width, height);

const yAt = ({ slope, start }: Line, x: number) => start + slope * x;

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
  const [from, to] = [line.from, line.to].map((x) => onFloor(seen, [x, yAt(line, x)])) as [
    Dot,
    Dot,
  ];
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
  return size < 0.65 || place[1] < 5 ? undefined : { ...seen, lines, place, way, size };
}

/** What hangs together with the lower edge of a photo, up to its middle. */
export function floodFloor(
  small: Canvas,
  isLike: (dot: number) => boolean,
  isStep = (_to: number, _from: number) => true,
): Uint8Array {
  const { width, height } = small;
  const foot = Array.from({ length: width }, (_, x) => (height - 1) * width + x).filter(isLike);
  const isOpen = (to: number, from: number) =>
    to > 0.5 * height * width && isLike(to) && isStep(to, from);
  return flood(small, foot, isOpen);
}

/** How far up a floor reaches in each column. */
export const endsOf = (floor: Uint8Array, { width, height }: Canvas): number[] =>
  Array.from({ length: width }, (_, x) => {
    let y = 0;
    while (y < height - 1 && !floor[y * width + x]) y++;
    return y;
  });

/** A picture without grain and small things; the edges of large ones stay. */
export function calmed(picture: Canvas, size: number): Canvas {
  const { width, height } = picture;
  const pen = picture.getContext("2d");
  const image = pen.getImageData(0, 0, width, height);
  withOpenCv((cv, keep) => {
    const dots = keep(cv.matFromImageData(image));
    cv.medianBlur(dots, dots, size);
    image.data.set(dots.data);
  });
  pen.putImageData(image, 0, 0);
  return picture;
}

/** Whether nothing but bare floor and walls is in the lower half of a photo. */
function isEmpty(photo: Canvas): boolean {
  const { data, width, height } = pixelsOf(copyOf(photo, 120));
  let [edges, all] = [0, 0];
  for (let dot = Math.floor(0.45 * height) * width; dot < data.length - width; dot++, all++) {
    const near = [data[dot - 1]!, data[dot + width]!];
    if (near.some((other) => differ(data[dot]!, other) > 36)) edges++;
  }
  return edges < 0.225 * all;
}

/** How red and how blue a dot is in any light, and how light it is. */
type Hue = readonly [red: number, blue: number, light: number];

function huesOn(small: Canvas): (dot: number) => Hue {
  const { data } = small.getContext("2d").getImageData(0, 0, small.width, small.height);
  return (dot) => {
    const [red, green, blue] = [data[4 * dot]!, data[4 * dot + 1]!, data[4 * dot + 2]!];
    const light = red + green + blue;
    return [red / Math.max(40, light), blue / Math.max(40, light), light / 3];
  };
}

/** Tells what has the usual hue of some dots: boards and sunlight are only lighter or darker than the rest of a floor. */
function likeMost(dots: readonly number[], hueOf: ReturnType<typeof huesOn>, most: number) {
  const [red, blue] = [0, 1].map((part) => middleOf(dots.map((dot) => hueOf(dot)[part]!)));
  return (dot: number) => {
    const hue = hueOf(dot);
    return Math.hypot(hue[0] - red!, hue[1] - blue!) < most;
  };
}

/** What a calm small photo may show as its floor, in two ways: grey ones are told from walls by their brightness alone. */
export function floorsOn(small: Canvas): Uint8Array[] {
  const { width, height } = small;
  const hueOf = huesOn(small);
  const foot = Array.from({ length: 6 * width }, (_, at) => width * height - 1 - at);
  const isAlike = likeMost(foot, hueOf, 0.035);
  const isNear = (to: number, from: number) => Math.abs(hueOf(to)[2] - hueOf(from)[2]) < 7;
  return [floodFloor(small, isAlike, isNear), floodFloor(small, likeFloor(small))];
}

/** An empty room, if it is one: furniture has to stand as its walls do. */
export function emptyRoomOn(photo: Canvas): Room | undefined {
  if (!isEmpty(photo)) return undefined;
  const small = calmed(copyOf(photo, 360), 9);
  const { width, height } = small;
  const hueOf = huesOn(small);
  const all = Array.from({ length: width * height }, (_, dot) => dot);
  const room = floorsOn(small)
    .map((floor) => roomWith(smoothed(endsOf(floor, small)), height))
    .find((found) => {
      if (!found || !hasEnd(found, hueOf)) return false;
      const floor = all.filter((dot) => Math.floor(dot / width) > floorAt(found, dot % width) + 3);
      // What stands on it has another colour.
      return floor.filter(likeMost(floor, hueOf, 0.055)).length > 0.94 * floor.length;
    });
  if (!room)
    throw new Impossible(
      "看不清房间的地面和墙角。请站到房间一头，镜头放平，把一整面墙和它前面的地面都拍进来",
    );
  return room;
}

/** Walls look different from the floor: a pattern that goes on above its edge is no end of it. */
function hasEnd({ width, height, lines }: Room, hueOf: ReturnType<typeof huesOn>): boolean {
  const [up, down] = [0.05 * height, 0.03 * height];
  const isEnd = (line: Line) => {
    const columns = Array.from({ length: line.to - line.from }, (_, at) => line.from + at);
    const hueAt = (by: number, part: 0 | 1 | 2) =>
      middleOf(
        columns.map((x) => {
          const y = Math.min(height - 1, Math.round(yAt(line, x) + by));
          return hueOf(y * width + x)[part];
        }),
      );
    const change = (part: 0 | 1 | 2) => Math.abs(hueAt(down, part) - hueAt(-up, part));
    return Math.hypot(change(0), change(1)) > 0.012 || change(2) > 6;
  };
  const ends = lines.filter(isEnd).reduce((sum, { from, to }) => sum + to - from, 0);
  return ends > 0.3 * width;
}

/** Without sockets, door stops and grain. */
const smoothed = (edges: readonly number[]) =>
  edges.map((_, at) => middleOf(edges.slice(Math.max(0, at - 6), at + 7)));
