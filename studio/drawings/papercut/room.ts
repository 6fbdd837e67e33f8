import type { Canvas } from "@napi-rs/canvas";
import { range } from "../../renderer/curves";
import { blank, type Dot } from "../../renderer/paint";

/** How far each dot of a small sheet is from the nearest place that must stay as it is. */
export interface Room {
  side: number;
  far: Float32Array;
}

const DIAGONAL = Math.SQRT2;

/** What a square sheet covers, made smaller: true where its ink is. */
export function inkOn(sheet: Canvas, side: number): boolean[] {
  const pen = blank(side, side);
  pen.drawImage(sheet, 0, 0, side, side);
  const { data } = pen.getImageData(0, 0, side, side);
  return range(side * side).map((dot) => data[dot * 4 + 3]! > 127);
}

export function roomWhere(side: number, isFree: (dot: number) => boolean): Room {
  const far = new Float32Array(side * side);
  const inner = range(side - 2).flatMap((y) => range(side - 2).map((x) => (y + 1) * side + x + 1));
  for (const dot of inner) far[dot] = isFree(dot) ? side : 0;
  const spread = (dot: number, way: number) => {
    if (far[dot] === 0) return;
    const straight = Math.min(far[dot + way]!, far[dot + way * side]!) + 1;
    const aslant = Math.min(far[dot + way * (side + 1)]!, far[dot + way * (side - 1)]!) + DIAGONAL;
    far[dot] = Math.min(far[dot]!, straight, aslant);
  };
  for (const dot of inner) spread(dot, -1);
  for (const dot of inner.reverse()) spread(dot, 1);
  return { side, far };
}

export const farAt = ({ side, far }: Room, [x, y]: Dot): number =>
  far[Math.round(y) * side + Math.round(x)] ?? 0;

/** Keeps others away from a place. */
export function take({ side, far }: Room, [x, y]: Dot, reach: number) {
  for (let dot = 0; dot < far.length; dot++) {
    if (far[dot] === 0) continue;
    const away = Math.hypot((dot % side) - x, Math.floor(dot / side) - y) - reach;
    if (away < far[dot]!) far[dot] = Math.max(0, away);
  }
}

/** Where there is most room. */
export function widest({ side, far }: Room): Dot {
  let best = 0;
  for (let dot = 0; dot < far.length; dot++) if (far[dot]! > far[best]!) best = dot;
  return [best % side, Math.floor(best / side)];
}

/** The way in which most room goes on to both sides of a place, as an angle, and how much there is. */
export function alongIn(room: Room, [x, y]: Dot): { way: number; long: number } {
  const reach = 1.6 * farAt(room, [x, y]);
  const ways = range(12).map((index) => {
    const way = (index / 12) * Math.PI;
    const [right, down] = [Math.cos(way) * reach, Math.sin(way) * reach];
    return {
      way,
      long: Math.min(farAt(room, [x + right, y + down]), farAt(room, [x - right, y - down])),
    };
  });
  const best = ways.reduce((one, other) => (other.long > one.long ? other : one));
  return { way: best.way, long: best.long / farAt(room, [x, y]) };
}

/** The way from a place into the open. */
export function inwards(room: Room, [x, y]: Dot): Dot {
  const right = farAt(room, [x + 2, y]) - farAt(room, [x - 2, y]);
  const down = farAt(room, [x, y + 2]) - farAt(room, [x, y - 2]);
  const long = Math.hypot(right, down) || 1;
  return [right / long, down / long];
}

/** Lines that keep so far from all edges, each dot after the other. */
export function linesAt({ side, far }: Room, away: number): Dot[][] {
  const steps = [1, side + 1, side, side - 1, -1, -side - 1, -side, -side + 1];
  const isIn = (dot: number) => far[dot]! >= away;
  const isSeen = new Uint8Array(far.length);
  const lines: Dot[][] = [];
  for (let start = side; start < far.length - side; start++) {
    if (isSeen[start] || !isIn(start) || isIn(start - 1)) continue;
    const line: Dot[] = [];
    let [dot, way] = [start, 0];
    for (let count = 0; count < far.length && (dot !== start || count === 0); count++) {
      isSeen[dot] = 1;
      line.push([dot % side, Math.floor(dot / side)]);
      // Around the outside, always with the edge at the same hand.
      const next = range(8).find((turn) => isIn(dot + steps[(way + 5 + turn) % 8]!));
      if (next === undefined) break;
      way = (way + 5 + next) % 8;
      dot += steps[way]!;
    }
    lines.push(line);
  }
  return lines;
}
