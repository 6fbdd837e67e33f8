import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { findFace } from "../photos/sight";
import { Impossible } from "../refusal";
import { middleOf, steps } from "../renderer/curves";
import { copyOf, type Dot, meanOf, oval, type Picture } from "../renderer/paint";
import { cutFromGround, thingsOn } from "./outline";
import type { Piece, Sleeve } from "./piece";

/** The longer side at which a garment is worn. */
const fine = 1200;

/** Cuts the garments out of a photo on which they lie or hang. */
export function garmentsOn(photo: Picture): Piece[] {
  const picture = copyOf(photo, fine);
  if (findFace(picture)) throw new Impossible("服装照片里有人物，请换一张平铺或挂拍的单件服装照片");
  const cut = cutFromGround(picture);
  const pieces = cut && thingsOn(cut).map((thing) => readPiece(upright(thing)));
  if (pieces?.every((piece) => piece !== undefined)) return pieces;
  throw new Impossible(
    "照片里没有找到服装，请换一张单件平铺或挂拍的照片；浅色服装请放在深色背景上",
  );
}

/** Turned so that both sides are as alike as they can be. */
function upright(cut: Canvas): Canvas {
  const small = copyOf(cut, 240);
  const best = (turns: readonly number[]) => {
    const even = turns.map((turn) => evenness(rowsOf(turned(small, turn))));
    return turns[even.indexOf(Math.max(...even))] ?? 0;
  };
  const rough = best(steps(-0.4, 0.41, 0.05));
  return turned(cut, best(steps(rough - 0.04, rough + 0.041, 0.01)));
}

function turned(picture: Canvas, turn: number): Canvas {
  const { width, height } = picture;
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.translate(width / 2, height / 2);
  pen.rotate(turn);
  pen.drawImage(picture, -width / 2, -height / 2);
  return canvas;
}

/** What an outline covers in each row of dots: the left and right ends of each part. */
type Rows = readonly (readonly (readonly [from: number, to: number])[])[];

function rowsOf(cut: Canvas): Rows {
  const { width, height } = cut;
  const { data } = cut.getContext("2d").getImageData(0, 0, width, height);
  return Array.from({ length: height }, (_, y) => {
    const parts: [number, number][] = [];
    let from = -1;
    for (let x = 0; x <= width; x++) {
      const isCovered = x < width && data[(y * width + x) * 4 + 3]! > 128;
      if (isCovered && from < 0) from = x;
      if (isCovered || from < 0) continue;
      if (x - from > width * 0.012) parts.push([from, x]);
      from = -1;
    }
    return parts;
  });
}

/** The part around the middle; between two legs there is none. */
const trunkIn = (parts: Rows[number] = [], axis: number) =>
  parts.find(([from, to]) => from < axis && axis < to);

interface Outline {
  picture: Canvas;
  rows: Rows;
  top: number;
  foot: number;
  axis: number;
}

/** Tells from the outline what a garment is, and where it has its sleeves or legs. */
function readPiece(picture: Canvas): Piece | undefined {
  const rows = rowsOf(picture);
  const top = rows.findIndex((parts) => parts.length > 0),
    last = rows.findLastIndex((parts) => parts.length > 0);
  const axis = axisOf(rows);
  const hem = rows.findLastIndex((parts) => trunkIn(parts, axis) !== undefined);
  // Long sleeves may end below the hem; legs go on much further.
  const foot = last - hem < (last - top) * 0.3 ? hem : last;
  const outline = { picture, rows, top, foot, axis };
  if (!isEven(outline)) return undefined;
  const low = rows.slice(Math.round(top + (foot - top) * 0.72), foot - 2);
  const parted = low.filter((parts) => parts.length >= 2 && !trunkIn(parts, axis)).length;
  return parted > low.length * 0.6 ? trousersOf(outline) : (topOf(outline) ?? skirtOf(outline));
}

/** Where the middle of most rows lies. */
const axisOf = (rows: Rows) =>
  middleOf(
    rows.flatMap(([first, ...others]) =>
      first ? [(first[0] + (others.at(-1) ?? first)[1]) / 2] : [],
    ),
  );

/** How much of an outline is the same on both sides. */
function evenness(rows: Rows): number {
  const axis = axisOf(rows);
  let [both, all] = [0, 0];
  for (const parts of rows) {
    const mirrored = parts.map(([from, to]) => [2 * axis - to, 2 * axis - from] as const);
    const shared = parts
      .flatMap(([from, to]) =>
        mirrored.map(([left, right]) => Math.max(0, Math.min(to, right) - Math.max(from, left))),
      )
      .reduce((sum, length) => sum + length, 0);
    both += shared;
    all += 2 * parts.reduce((sum, [from, to]) => sum + to - from, 0) - shared;
  }
  return both / all;
}

/** Clothes are the same on both sides, and end in a straight hem. Few other things do. */
function isEven({ rows, foot, top, axis }: Outline): boolean {
  const tall = foot - top;
  /** Without the sleeves, which may reach as far down. */
  const wide = (up: number) => {
    const parts = rows[Math.round(foot - tall * up)]!;
    const trunk = trunkIn(parts, axis);
    return (trunk ? [trunk] : parts).reduce((sum, [from, to]) => sum + to - from, 0);
  };
  return evenness(rows) > 0.8 && wide(0.04) > 0.78 * wide(0.14) && wide(0.015) > 0.5 * wide(0.14);
}

/** Half the width of the waist, in centimetres. */
const waist = 18;

function trousersOf({ picture, rows, top, foot, axis }: Outline): Piece | undefined {
  const tall = foot - top;
  const first = rows[top + Math.round(tall * 0.03)]!;
  const half = (first.at(-1)![1] - first[0]![0]) / 2;
  // Long ones end at the ankles, whoever wears them.
  const scale = tall > 80 * (half / waist) ? tall / 99 : half / waist;
  const parting = rows.findLastIndex((parts) => trunkIn(parts, axis) !== undefined);
  const ends = rows[foot - Math.round((foot - top) * 0.05)]!;
  const [left = 0, right = 0] = [ends[0], ends.at(-1)].map((leg) => leg && leg[1] - leg[0]);
  const isPair = Math.min(left, right) > 0.6 * Math.max(left, right);
  const rise = (parting - top) / scale;
  if (!isPair || rise < 14 || rise > 52) return undefined;
  return {
    kind: "trousers",
    picture,
    origin: [axis, top],
    scale,
    long: tall / scale - 0.6,
    crotch: rise,
    half: (down) => {
      const row = Math.min(tall * 0.97, Math.max(tall * 0.03, down * scale));
      const parts = rows[Math.round(top + row)]!;
      return parts[0] ? (parts.at(-1)![1] - parts[0][0]) / 2 / scale : 1;
    },
  };
}

function skirtOf({ picture, rows, top, foot, axis }: Outline): Piece | undefined {
  const halfAt = (y: number) => {
    const [from, to] = trunkIn(rows[Math.min(foot, y)], axis) ?? [axis, axis + 1];
    return (to - from) / 2;
  };
  const first = halfAt(top + Math.round((foot - top) * 0.04)),
    last = halfAt(foot - Math.round((foot - top) * 0.05));
  const isFlat =
    halfAt(top + Math.round((foot - top) * 0.025)) >
    0.72 * halfAt(top + Math.round((foot - top) * 0.12));
  // A box has straight sides as well, but it doesn't widen.
  if (!isFlat || first > last * 0.9 || first < last * 0.25) return undefined;
  const tall = foot - top;
  // At its upper edge it is narrower still.
  const scale = (2 * first - halfAt(top + Math.round(tall * 0.08))) / waist;
  const half = (down: number) =>
    halfAt(Math.round(top + Math.min(tall * 0.97, Math.max(tall * 0.03, down * scale)))) / scale;
  return { kind: "skirt", picture, origin: [axis, top], scale, long: tall / scale - 1.8, half };
}

/** Half the width under the arms, in centimetres. */
const chest = 22.5;

/** What hangs from the shoulders has sleeves, or room for a neck between its straps. */
function topOf({ picture, rows, top, foot, axis }: Outline): Piece | undefined {
  const tall = foot - top;
  const edge = (y: number, side: -1 | 1) => {
    const trunk = trunkIn(rows[y], axis);
    return trunk ? side * (trunk[side < 0 ? 0 : 1] - axis) : 0;
  };
  /** Where the sleeve parts from the trunk, that is suddenly narrower. */
  const armpit = (side: -1 | 1) => {
    let [row, most] = [0, 0];
    for (let y = Math.round(top + tall * 0.08); y < top + tall * 0.72; y++) {
      const below = edge(y + 3, side);
      const drop = below > 0 ? edge(y, side) / below - 1 : 0;
      if (drop > most) [row, most] = [y + 3, drop];
    }
    return most > 0.1 ? row : undefined;
  };
  const pits = [armpit(-1), armpit(1)] as const;
  const [one, other] = pits;
  const hasSleeves = one !== undefined && other !== undefined && Math.abs(one - other) < tall * 0.2;
  const dip = rows.findIndex((parts) => trunkIn(parts, axis) !== undefined) - top;
  const straps = rows[Math.round(top + dip * 0.6)]!;
  const isHung = dip > tall * 0.04 && straps.length === 2;
  if (!hasSleeves && !isHung) return undefined;
  // A shadow may fill the gap below one of the arms.
  const under = hasSleeves ? Math.min(one, other) : Math.round(top + tall * 0.5);
  const from = hasSleeves ? under : top + dip;
  const across = (y: number) => {
    const sides = [edge(y, -1), edge(y, 1)] as const;
    return hasSleeves ? 2 * Math.min(...sides) : sides[0] + sides[1];
  };
  const below = (part: number) => across(Math.round(under + part * across(under)));
  // Sleeves hide the chest, so it is told from how the sides go on; armholes are narrower than it.
  const width = hasSleeves
    ? 2 * below(0.05) - below(0.15)
    : Math.max(...steps(0, 0.18, 0.01).map((part) => across(Math.round(from + part * tall))));
  if (!width) return undefined;
  const scale = width / 2 / chest;
  const topAt = (x: number) =>
    rows.findIndex((parts) => parts.some(([from, to]) => from <= x && x < to));
  const highest = (places: readonly number[]) =>
    Math.min(...places.map((x) => topAt(axis + x * scale)).filter((y) => y >= 0));
  // Beside a hood the shoulders begin lower.
  const beside = highest([-14, 14]) - 1.8 * scale;
  const hasHood = hasSleeves && beside - top > 9 * scale;
  const neck = hasHood ? beside : highest([-13, -10, -8, 8, 10, 13]);
  const inside = ([x, y]: Dot): Dot => [(x - axis) / scale, (y - neck) / scale];
  const sleeve = (side: -1 | 1): Sleeve => {
    const pit = inside([axis + (side * width) / 2, under]);
    const x = axis + side * 20 * scale;
    const shoulder: Dot = [x, topAt(x)];
    const far = rows.flatMap((parts, y) =>
      parts
        .filter((part) => y < under || (part !== trunkIn(parts, axis) && y < foot - tall * 0.03))
        .flatMap((part) => part.map((at): Dot => [at, y]))
        .filter(([at]) => side * (at - axis) > width / 2),
    );
    const root = [x, (shoulder[1] + under) / 2] as const;
    const reach = ([left, down]: Dot) => Math.hypot(left - root[0], down - root[1]);
    const most = Math.max(0, ...far.map(reach));
    const end = far.filter((dot) => reach(dot) > most * 0.88);
    const mean = (part: 0 | 1) => end.reduce((sum, dot) => sum + dot[part], 0) / (end.length || 1);
    return { shoulder: inside(shoulder), armpit: pit, end: inside([mean(0), mean(1)]) };
  };
  return {
    kind: (foot - neck) / scale > 86 ? "dress" : "top",
    ...(hasHood
      ? {
          picture: withoutHood(picture, [axis, neck], scale),
          hood: meanOf(picture, axis + 10 * scale, neck + 8 * scale, 5 * scale, 5 * scale),
        }
      : { picture: withoutBack(picture, [axis, neck], scale, dip + top) }),
    origin: [axis, neck],
    scale,
    long: (foot - neck) / scale - 1.6,
    half(down) {
      const y = Math.round(neck + down * scale);
      if (hasSleeves && y < under) return chest;
      const row = Math.round(Math.min(foot - tall * 0.02, Math.max(from, y)));
      return across(row) / 2 / scale;
    },
    ...(hasSleeves && { sleeves: [sleeve(-1), sleeve(1)] as const }),
  };
}

/** On a table a hood lies above the shoulders; on a body it hangs behind them. */
function withoutHood(picture: Canvas, [axis, neck]: Dot, scale: number): Canvas {
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.clearRect(0, 0, canvas.width, neck);
  pen.globalCompositeOperation = "destination-out";
  oval(pen, axis, neck, 8 * scale, 9.5 * scale);
  return canvas;
}

/** On a table one sees the inside of the back above the neckline; on a body there is a neck. */
function withoutBack(picture: Canvas, [axis, neck]: Dot, scale: number, seen: number): Canvas {
  // A collar that stands up has no such place, and an open one shows the table.
  if (Math.abs(seen - neck) > 4 * scale) return picture;
  const tone = (down: number) =>
    meanOf(picture, axis - 1.5 * scale, neck + down * scale, 3 * scale, scale);
  const changes = Array.from({ length: 19 }, (_, at) => {
    const down = 3 + at / 2;
    const [above, below] = [tone(down - 1), tone(down + 0.5)];
    return {
      down,
      apart: above.reduce((sum, part, index) => sum + Math.abs(part - below[index]!), 0),
    };
  });
  const most = Math.max(0.05, ...changes.map(({ apart }) => apart));
  // Below the neckline there may be prints and buttons.
  const first = changes.find(({ apart }) => apart > most * 0.5);
  if (!first) return picture;
  const canvas = copyOf(picture);
  const pen = canvas.getContext("2d");
  pen.globalCompositeOperation = "destination-out";
  pen.filter = `blur(${scale * 0.15}px)`;
  oval(pen, axis, neck - scale, 7 * scale, (first.down + 1.2) * scale);
  return canvas;
}
