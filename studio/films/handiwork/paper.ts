import type { Board, Member } from "../../picture/arrangement";
import { tipOf } from "../../picture/reaching";
import { range } from "../../renderer/curves";
import { blank, type Pen } from "../../renderer/paint";
import { createRandom } from "../../renderer/random";
import { form, type Part, sheet, type Texture } from "../../renderer/sculpt";
import { write } from "../../renderer/shapes";
import { add, grow, here, put, type Vec } from "../../renderer/space";
import { vecAt } from "../../things/holding";
import { white } from "../../things/making";
import { shapeThing, type ThingName } from "../../things/things";
import { paintedThing } from "../goods/companions";
import type { Bench } from "./bench";
import type { Handiwork } from "./handiwork";

const DOTS = 200;

/** What was to be written by the wish lies there as paper, and nothing finished beside it. */
const finished = /^(?:toy 📄|luck|couplets|doubleJoy)$/;

const LINES = 7;

const RED = [200, 26, 30] as const,
  PAPER = [246, 240, 226] as const;

/** Lines in somebody's own hand, which nobody reads. */
function scribble(pen: Pen) {
  const random = createRandom(4);
  pen.lineWidth = DOTS * 0.012;
  for (const line of range(LINES))
    for (const sign of range(8)) {
      const [x, y] = [(0.1 + sign * 0.105) * DOTS, (0.1 + line * 0.125) * DOTS];
      pen.beginPath();
      for (const _ of range(3)) {
        pen.moveTo(x + random.next() * 0.03 * DOTS, y + random.next() * 0.07 * DOTS);
        pen.lineTo(x + (0.03 + random.next() * 0.04) * DOTS, y + random.next() * 0.07 * DOTS);
      }
      pen.stroke();
    }
}

/** The dots that differ from an empty sheet, in the order in which a brush comes to them: stroke after stroke. */
function strokesOf({ data }: Texture, lines: number): number[] {
  const isInk = (dot: number) =>
    range(3).some((part) => Math.abs(data[dot * 4 + part]! - data[part]!) > 14);
  const lineOf = (dot: number) => Math.floor((Math.floor(dot / DOTS) * lines) / DOTS);
  const turnOf = (dot: number) =>
    lineOf(dot) * 4 * DOTS + (dot % DOTS) + 0.6 * Math.floor(dot / DOTS);
  const ink = range(DOTS * DOTS).filter(isInk);
  const order: number[] = [];
  const left = new Set(ink);
  for (const first of ink.sort((one, other) => turnOf(one) - turnOf(other))) {
    if (!left.delete(first)) continue;
    order.push(first);
    for (let at = order.length - 1; at < order.length; at++)
      for (const way of [1, DOTS, -1, -DOTS])
        if (left.delete(order[at]! + way)) order.push(order[at]! + way);
  }
  return order;
}

/** An empty sheet fills with its picture, dot after dot, where the tip of a hand is. */
function fill(
  others: readonly Part[],
  sheetPart: Part,
  picture: Texture,
  lines: number,
  pointAt: (u: number, v: number) => Vec,
): Bench["at"] {
  const order = strokesOf(picture, lines);
  const [red = 0, green = 0, blue = 0] = picture.data;
  const bare = range(DOTS * DOTS).flatMap(() => [red, green, blue, 255]);
  return (done) => {
    // At the end one sees all of it.
    const now = Math.floor(Math.min(1, done * 1.08) * (order.length - 1));
    const data = new Uint8ClampedArray(bare);
    for (const dot of order.slice(0, now))
      data.set(picture.data.subarray(dot * 4, dot * 4 + 4), dot * 4);
    const dot = order[now] ?? 0;
    const point = pointAt((dot % DOTS) / DOTS, Math.floor(dot / DOTS) / DOTS);
    const material = { ...sheetPart.material, texture: { width: DOTS, height: DOTS, data } };
    return { still: [...others, { ...sheetPart, material }], touches: [{ point, reach: 1 }] };
  };
}

/** A sheet, its edges to the right and down as it is read, and its colour. */
interface Sheet {
  middle: Vec;
  right: Vec;
  down: Vec;
  ground: readonly [number, number, number];
}

/** On the table before whoever writes, or on the wall. */
function sheetFor(writer: Member, board: Board | undefined, work: Handiwork): Sheet | undefined {
  const { words, isRed, isUpright } = work;
  const [x, y, z] = tipOf(writer);
  if (isUpright) {
    const middle: Vec = [x + 0.9, y + 0.4, z - 0.1];
    return { middle, right: [4.6, 0, 0], down: [0, 2.6, 0], ground: [36, 84, 62] };
  }
  if (!board) return undefined;
  const [, top] = put(board.place, [0, -board.top, 0]);
  const wide = words ? 2.3 : 1.9;
  const facing = (writer.pose.facing ?? 0) * writer.way;
  const across: Vec = [-Math.cos(facing), 0, Math.sin(facing)];
  return {
    middle: [x, top - 0.04, z],
    right: grow(across, wide),
    down: [-wide * Math.sin(facing), 0, -wide * Math.cos(facing)],
    ground: isRed ? RED : PAPER,
  };
}

function signsOn({ words, isUpright }: Handiwork, ground: Sheet["ground"]): Texture {
  const pen = blank(DOTS, DOTS);
  pen.fillStyle = `rgb(${ground})`;
  pen.fillRect(0, 0, DOTS, DOTS);
  const ink = isUpright ? "#f4f4ee" : "#15110f";
  pen.strokeStyle = ink;
  const size = (DOTS * 0.86) / Math.max(1, words?.length ?? 1);
  const type = { size, face: "brush", colour: ink, align: "center" } as const;
  if (words) write({ pen }, words, DOTS / 2, DOTS / 2, type);
  else scribble(pen);
  return { width: DOTS, height: DOTS, data: pen.getImageData(0, 0, DOTS, DOTS).data };
}

/** What was written, to be held up. */
export function writtenSheet(work: Handiwork): Part[] {
  const texture = signsOn(work, work.isRed ? RED : PAPER);
  const upright = sheet(2, 2, (u, v) => [2.4 * (u - 0.5), 2.4 * (v - 1), 0.1]);
  return [{ ...form(upright, { colour: white, texture }), open: true }];
}

export function layPaper(
  writer: Member,
  board: Board | undefined,
  still: readonly Part[],
  work: Handiwork,
): Bench | undefined {
  const paper = sheetFor(writer, board, work);
  if (!paper) return undefined;
  const { middle, right, down, ground } = paper;
  const pointAt = (u: number, v: number) =>
    add(middle, add(grow(right, u - 0.5), grow(down, v - 0.5)));
  const lying = { ...form(sheet(8, 8, pointAt), { colour: white }), of: "paper", open: true };
  const others = still.filter(({ of = "" }) => !finished.test(of));
  const lines = work.words ? 1 : LINES;
  const at = fill(others, lying, signsOn(work, ground), lines, pointAt);
  return { middle, wide: Math.hypot(...right), at };
}

export function paintPicture(still: readonly Part[], thing: ThingName): Bench | undefined {
  const canvas = still.find(({ of, material }) => of === "easel" && material.texture);
  if (!canvas) return undefined;
  const { sheet: wood, place = here } = canvas;
  const pen = blank(DOTS, DOTS);
  pen.fillStyle = "#fbf7ee";
  pen.fillRect(0, 0, DOTS, DOTS);
  const shape = shapeThing(thing, { main: white, accent: white, random: createRandom(1) });
  const shown = paintedThing(shape);
  const size = (DOTS * 0.8) / Math.max(shown.width, shown.height);
  const [wide, high] = [shown.width * size, shown.height * size];
  pen.drawImage(shown, (DOTS - wide) / 2, (DOTS - high) / 2, wide, high);
  const picture = { width: DOTS, height: DOTS, data: pen.getImageData(0, 0, DOTS, DOTS).data };
  const pointAt = (u: number, v: number): Vec => {
    const far = (at: number) =>
      Math.hypot(wood.places[2 * at]! - u, wood.places[2 * at + 1]! - v) -
      wood.normals[3 * at + 2]!;
    const at = range(wood.places.length / 2).reduce((one, other) =>
      far(other) < far(one) ? other : one,
    );
    return put(place, vecAt(wood.points, at));
  };
  const others = still.filter((part) => part !== canvas);
  return { middle: pointAt(0.5, 0.5), wide: 2, at: fill(others, canvas, picture, 5, pointAt) };
}
