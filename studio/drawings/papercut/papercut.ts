import type { Canvas } from "@napi-rs/canvas";
import { range } from "../../renderer/curves";
import { apart, blank, centreOf, type Dot, disc, line, type Pen } from "../../renderer/paint";
import type { Random } from "../../renderer/random";
import { write } from "../../renderer/shapes";
import { blended, keep, partsOn } from "../ink";
import { eyesOn } from "../signs";
import { boxOf } from "../strokes";
import { borderFor, WITHIN } from "./borders";
import {
  alongIn,
  farAt,
  inkOn,
  inwards,
  linesAt,
  type Room,
  roomWhere,
  take,
  widest,
} from "./room";
import { crescent, flowers, leaf, ornaments, type Shape, spot, tooth } from "./shapes";

/** The dots along a side of the sheet that is cut, and those with which its room is measured. */
const SIDE = 1200,
  GRID = 400;
const CELL = SIDE / GRID;
const cellOf = (dot: number): Dot => [dot % GRID, Math.floor(dot / GRID)];
/** So much paper stays between two cuts, in cells. */
const STRIP = 2.6;
/** What holds the subject is never larger than it. */
const LARGEST = 30;

export interface Subject {
  figure: Canvas;
  lines: Canvas;
  /** Faces, which stay free of patterns. */
  calm?: Canvas | undefined;
  /** It has teeth along its edge, as fur and scales have. */
  hasTeeth: boolean;
  /** It is read, so nothing stands between its strokes. */
  isWritten?: true;
}

type Placed = Subject & { eyes: Canvas };

/** Draws around the middle of a sheet, whose edge is one unit away. */
const onSheet = (pen: Pen, shape: Shape) =>
  apart(pen, [SIDE / 2, SIDE / 2, SIDE / 2], () => shape(pen));

/** Draws something at a cell. */
const atCell = (pen: Pen, [x, y]: Dot, size: number, turn: number, shape: Shape) =>
  apart(pen, [(x + 0.5) * CELL, (y + 0.5) * CELL, size * CELL, turn], () => shape(pen));

const cutting = (pen: Pen, cut: () => void) => blended(pen, "destination-out", 1, cut);

/** The subject, as large as it may be within a border. */
function fitted({ figure, lines, calm, hasTeeth }: Subject, isAbove: boolean): Placed {
  const { left, top, wide, high } = boxOf(figure);
  const small = blank(100, 100);
  small.drawImage(figure, left, top, wide, high, 0, 0, 100, 100);
  const { data } = small.getImageData(0, 0, 100, 100);
  const far = range(100 * 100).map((dot) => {
    if (data[dot * 4 + 3]! < 128) return 0;
    const [x, y] = [((dot % 100) / 100 - 0.5) * wide, (Math.floor(dot / 100) / 100 - 0.5) * high];
    return Math.hypot(x, y) / WITHIN;
  });
  const size = ((isAbove ? 0.8 : 1.03) * SIDE) / 2 / Math.max(...far);
  const place = (layer: Canvas) => {
    const pen = blank(SIDE, SIDE);
    const y = (SIDE - high * size) / 2 - (isAbove ? 0.07 * SIDE : 0);
    const x = (SIDE - wide * size) / 2;
    pen.drawImage(layer, left, top, wide, high, x, y, wide * size, high * size);
    return pen.canvas;
  };
  return {
    figure: place(figure),
    lines: place(lines),
    eyes: place(eyesOn(figure)),
    calm: calm && place(calm),
    hasTeeth,
  };
}

/** Small pieces that hold the subject in its border, where most room is between them. */
function holders(sheet: Canvas, random: Random) {
  const ink = inkOn(sheet, GRID);
  const isWithin = (dot: number) => {
    const [x, y] = [(dot % GRID) / GRID - 0.5, Math.floor(dot / GRID) / GRID - 0.5];
    return 2 * Math.hypot(x, y) < WITHIN;
  };
  const room = roomWhere(GRID, (dot) => !ink[dot] && isWithin(dot));
  const kinds = random.pick(ornaments);
  return range(18).flatMap((index) => {
    const place = widest(room);
    const far = farAt(room, place);
    if (far < 11) return [];
    const size = Math.min(far + 2.5, LARGEST);
    take(room, place, size);
    return [{ place, size, ...kinds[index % 2]! }];
  });
}

/** Teeth in a row along the edge, as of fur, wherever there is enough paper behind them. */
function cutRow(pen: Pen, room: Room, away: number, long: number, shape: Shape) {
  const gap = 2.4 * STRIP;
  const free = { ...room, far: room.far.slice() };
  for (const edge of linesAt(free, away)) {
    const count = Math.floor(edge.length / gap);
    for (const index of range(count)) {
      const dot = edge[Math.round((index * edge.length) / count)]!;
      const [right, down] = inwards(free, dot);
      const end: Dot = [dot[0] + right * long, dot[1] + down * long];
      if (farAt(free, end) < away + 0.8 * long || farAt(room, dot) < away * 0.8) continue;
      const middle: Dot = [dot[0] + (right * long) / 2, dot[1] + (down * long) / 2];
      atCell(pen, middle, long / 2, Math.atan2(down, right) + Math.PI / 2, shape);
      for (const part of [0.15, 0.5, 0.85])
        take(room, [dot[0] + right * long * part, dot[1] + down * long * part], 1 + STRIP);
    }
  }
}

/** Fills what is left with flowers, moons and leaves, each as large as its place. */
function fillRoom(pen: Pen, room: Room, random: Random) {
  const flower = random.pick(flowers);
  for (let count = 0; count < 400; count++) {
    const place = widest(room);
    const far = farAt(room, place);
    if (far < 2.2 + STRIP / 2) return;
    const { way, long } = alongIn(room, place);
    const size = Math.min(26, far - STRIP / 2);
    if (long > 0.62 && size < 16) {
      atCell(pen, place, size * 1.5, way, leaf);
      for (const part of [-0.9, -0.45, 0, 0.45, 0.9])
        take(
          room,
          [place[0] + Math.cos(way) * size * part, place[1] + Math.sin(way) * size * part],
          size * 0.6 + STRIP / 2,
        );
      continue;
    }
    const shape = size > 8 ? flower : size > 4 ? crescent : spot;
    atCell(pen, place, shape === spot ? size * 0.8 : size, way, shape);
    take(room, place, size + STRIP / 2);
  }
}

interface Eye {
  place: Dot;
  size: number;
}

/** What is black and round. */
function eyesIn(drawn: Canvas): Eye[] {
  const eyes = inkOn(drawn, GRID);
  return partsOn(GRID, GRID, (dot) => eyes[dot]!)
    .filter((dots) => dots.length > 6)
    .map((dots) => dots.map(cellOf))
    .map((cells) => ({
      cells,
      place: centreOf(cells),
      size: Math.sqrt(cells.length / Math.PI),
    }))
    .filter(({ cells, place: [x, y], size }) =>
      cells.every(([left, top]) => Math.hypot(left - x, top - y) < 1.3 * size + 1),
    );
}

/** An eye with a pupil that hangs on its rim. */
function cutEye(pen: Pen, { place, size }: Eye) {
  cutting(pen, () => atCell(pen, place, 1.5 * size, 0, spot));
  if (size < 2.5) return;
  const [x, y] = place;
  atCell(pen, [x, y - 0.7 * size], 0.95 * size, 0, spot);
}

/** Those lines of somebody that end before the edge, so that all stays in one piece. */
function linesWithin(lines: Canvas, whole: Room): Canvas {
  const small = blank(GRID, GRID);
  for (const dot of range(GRID * GRID))
    if (whole.far[dot]! > STRIP + 1) small.fillRect(dot % GRID, Math.floor(dot / GRID), 1, 1);
  const pen = blank(SIDE, SIDE);
  pen.drawImage(small.canvas, 0, 0, SIDE, SIDE);
  keep(pen.canvas, lines);
  return pen.canvas;
}

/** Cuts what is seen on somebody, and patterns along all of their form. */
function cutFigure(pen: Pen, subject: Placed, random: Random) {
  const figure = inkOn(subject.figure, GRID);
  const whole = roomWhere(GRID, (dot) => figure[dot]!);
  const eyes = eyesIn(subject.eyes);
  const drawn = subject.lines.getContext("2d");
  for (const { place, size } of eyes)
    cutting(drawn, () => atCell(drawn, place, size * 1.7, 0, spot));
  const lines = inkOn(subject.lines, GRID);
  const calm = subject.calm && inkOn(subject.calm, GRID);
  const room = roomWhere(GRID, (dot) => figure[dot]! && !lines[dot] && !calm?.[dot]);
  cutting(pen, () => pen.drawImage(linesWithin(subject.lines, whole), 0, 0));
  for (const eye of eyes) {
    cutEye(pen, eye);
    take(room, eye.place, 1.5 * eye.size + 2 * STRIP);
  }
  cutting(pen, () => {
    if (subject.hasTeeth) cutRow(pen, room, STRIP + 0.6, 8, tooth);
    fillRoom(pen, room, random);
  });
}

/** Whatever would fall out of the sheet is held by a strip of paper, or goes if it is tiny. */
function joinParts(pen: Pen, least: number) {
  const ink = inkOn(pen.canvas, GRID);
  const [main = [], ...loose] = partsOn(GRID, GRID, (dot) => ink[dot]!).sort(
    (one, other) => other.length - one.length,
  );
  const held = new Set(main);
  for (const part of loose) {
    if (part.length < least) {
      cutting(pen, () => {
        for (const dot of part) atCell(pen, cellOf(dot), 1.6, 0, spot);
      });
      continue;
    }
    const { far } = roomWhere(GRID, (dot) => !held.has(dot));
    const from = part.reduce((one, other) => (far[other]! < far[one]! ? other : one));
    const [x, y] = cellOf(from);
    const away = (dot: number) => Math.hypot((dot % GRID) - x, Math.floor(dot / GRID) - y);
    const to = [...held].reduce((one, other) => (away(other) < away(one) ? other : one));
    const ends = [from, to].map(
      (dot): Dot => [((dot % GRID) + 0.5) * CELL, (Math.floor(dot / GRID) + 0.5) * CELL],
    );
    pen.lineCap = "round";
    line(pen, ends, STRIP * CELL, "#000");
    for (const dot of part) held.add(dot);
  }
}

/** Words below somebody, each sign held in a ring of its own. */
function addWords(pen: Pen, words: string) {
  const signs = [...words];
  const type = { size: 1.5, face: "serif", weight: 900, align: "center", colour: "#000" } as const;
  signs.forEach((sign, index) => {
    const x = (index - (signs.length - 1) / 2) * 0.33;
    onSheet(pen, () =>
      apart(pen, [x, 0.66, 0.185], () => {
        disc(pen, 0, 0, 1, "#000");
        cutting(pen, () => disc(pen, 0, 0, 0.86));
        write({ pen }, sign, 0, 0, type);
      }),
    );
  });
}

/** Cuts all folds of a round sheet at once, as one does without any subject. */
function cutFolded(pen: Pen, reach: number, random: Random) {
  const folds = random.pick([10, 12, 16]);
  const [middle, fold] = [(GRID - 1) / 2, (2 * Math.PI) / folds];
  const room = roomWhere(GRID, (dot) => {
    const [x, y] = cellOf(dot);
    const way = Math.atan2(y - middle, x - middle);
    return way > 0 && way < fold && Math.hypot(x - middle, y - middle) < (reach * GRID) / 2;
  });
  const folded = blank(SIDE, SIDE);
  fillRoom(folded, room, random);
  for (const index of range(folds))
    onSheet(pen, () => {
      pen.rotate((index + (index % 2)) * fold);
      if (index % 2) pen.scale(1, -1);
      pen.drawImage(folded.canvas, -1, -1, 2, 2);
    });
}

/** One piece of paper, cut as a window flower around its subject. */
export function cutPaper(subject: Subject | undefined, random: Random, words = ""): Canvas {
  const pen = blank(SIDE, SIDE);
  const border = borderFor(random);
  onSheet(pen, border.paper);
  const placed = subject && fitted(subject, words !== "");
  if (placed) pen.drawImage(placed.figure, 0, 0);
  else onSheet(pen, () => disc(pen, 0, 0, WITHIN, "#000"));
  const pieces = subject?.isWritten ? [] : holders(pen.canvas, random);
  for (const { place, size, paper } of pieces) atCell(pen, place, size, 0, paper);
  cutting(pen, () => {
    for (const { place, size, cuts } of pieces) atCell(pen, place, size, 0, cuts);
    if (!placed) cutFolded(pen, WITHIN, random);
    onSheet(pen, border.cuts);
  });
  if (placed) cutFigure(pen, placed, random);
  joinParts(pen, 30);
  if (words) {
    addWords(pen, words);
    joinParts(pen, 5);
  }
  return pen.canvas;
}
