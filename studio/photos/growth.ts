import { type Canvas, createCanvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { type Dot, redraw } from "../renderer/paint";
import { type Body, between, direction, distance, type Joint } from "./joints";

/** Tells for a dot of the new picture where it lies on the old one. */
type Way = (dot: Dot) => Dot;

/** Full in the middle, nothing from 1 on. */
const fade = (far: number) => (far < 1 ? (1 - far * far) ** 2 : 0);

/** Makes a limb thicker around the line between two joints. `belly` tells how much along it. */
function thicken(
  from: Joint,
  to: Joint,
  reach: number,
  growth: number,
  belly: (at: number) => number,
): Way {
  const run = direction(from, to),
    long = distance(from, to) || 1;
  const share = growth / (1 + growth);
  return (dot) => {
    const along = (dot[0] - from[0]) * run[0] + (dot[1] - from[1]) * run[1];
    const at = Math.min(1, Math.max(0, along / long));
    const line = between(from, to, at);
    return between(dot, line, share * fade(distance(dot, line) / reach) * belly(at));
  };
}

/** Makes the trunk broader from the shoulders to the ribs. */
function broaden({ neck, waist, down, across, metre }: Body, growth: number): Way {
  const share = growth / (1 + growth);
  const long = distance(neck, waist);
  return ([x, y]) => {
    const low = ((x - neck[0]) * down[0] + (y - neck[1]) * down[1]) / long;
    const aside = (x - neck[0]) * across[0] + (y - neck[1]) * across[1];
    const there = smooth(-0.35, 0, low) * smooth(0.95, 0.25, low);
    const move = aside * share * there * fade(Math.abs(aside) / (0.62 * metre));
    return [x - across[0] * move, y - across[1] * move];
  };
}

/** Lifts the line from the neck to a shoulder. */
const lift =
  (place: Dot, { down, metre }: Body, high: number): Way =>
  (dot) => {
    const move = high * metre * fade(distance(dot, place) / (0.13 * metre));
    return [dot[0] + down[0] * move, dot[1] + down[1] * move];
  };

function ways(body: Body, much: number): Way[] {
  const { metre, neck } = body;
  const limbs = ([0, 1] as const).flatMap((side): Way[] => {
    const [shoulder, elbow, wrist] = [body.shoulders[side], body.elbows[side], body.wrists[side]];
    const [hip, knee, ankle] = [body.hips[side], body.knees[side], body.ankles[side]];
    const grown = (growth: number, ...joints: Joint[]) =>
      growth * much * Math.min(...joints.map(([, , seen]) => smooth(0.2, 0.6, seen)));
    return [
      thicken(shoulder, elbow, 0.16 * metre, grown(1.1, shoulder), (at) => smooth(1.05, 0.55, at)),
      thicken(elbow, wrist, 0.11 * metre, grown(0.7, elbow, wrist), (at) => smooth(0.9, 0.2, at)),
      thicken(
        hip,
        knee,
        0.2 * metre,
        grown(0.45, hip, knee),
        (at) => smooth(0, 0.3, at) * smooth(1, 0.6, at),
      ),
      thicken(
        knee,
        ankle,
        0.13 * metre,
        grown(0.35, knee, ankle),
        (at) => smooth(0, 0.25, at) * smooth(0.8, 0.35, at),
      ),
      lift(between(neck, shoulder), body, 0.045 * much),
    ];
  });
  return [broaden(body, 0.42 * much), ...limbs];
}

/** The way is worked out for the corners of squares of so many dots. */
const cell = 8;

/**
 * Draws a body larger where its muscles are. `figure` tells how much of each dot belongs to it, from
 * 0 to 255: the ground stays as it was.
 */
export function grow(photo: Canvas, body: Body, much: number, figure: Uint8Array): Canvas {
  const { width, height } = photo;
  const columns = Math.ceil(width / cell) + 1,
    rows = Math.ceil(height / cell) + 1;
  const steps = ways(body, much);
  const moves = new Float32Array(columns * rows * 2);
  for (let corner = 0; corner < columns * rows; corner++) {
    const start: Dot = [(corner % columns) * cell, Math.floor(corner / columns) * cell];
    const [x, y] = steps.reduce((dot, way) => way(dot), start);
    moves.set([x - start[0], y - start[1]], corner * 2);
  }
  const old = photo.getContext("2d").getImageData(0, 0, width, height).data;
  return redraw(createCanvas(width, height), (data) => {
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const dot = y * width + x;
        const corner = (Math.floor(y / cell) * columns + Math.floor(x / cell)) * 2;
        const right = (x % cell) / cell,
          low = (y % cell) / cell;
        const fromX = x + blend(moves, corner, 2, columns * 2, right, low),
          fromY = y + blend(moves, corner + 1, 2, columns * 2, right, low);
        const left = Math.min(width - 2, Math.max(0, Math.floor(fromX))),
          top = Math.min(height - 2, Math.max(0, Math.floor(fromY)));
        const partX = Math.min(1, Math.max(0, fromX - left)),
          partY = Math.min(1, Math.max(0, fromY - top));
        const from = top * width + left;
        // Where the body was before, there is no ground to be seen.
        const cover = Math.max(figure[dot]!, figure[from]!) / 255;
        for (let part = 0; part < 4; part++) {
          const at = dot * 4 + part;
          const moved = blend(old, from * 4 + part, 4, width * 4, partX, partY);
          data[at] = old[at]! + (moved - old[at]!) * cover;
        }
      }
    }
  });
}

/** A value between four neighbours in a grid. */
function blend(
  grid: Float32Array | Uint8ClampedArray,
  at: number,
  next: number,
  row: number,
  right: number,
  low: number,
): number {
  const upper = grid[at]! + (grid[at + next]! - grid[at]!) * right,
    lower = grid[at + row]! + (grid[at + row + next]! - grid[at + row]!) * right;
  return upper + (lower - upper) * low;
}
