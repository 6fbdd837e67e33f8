import type { Canvas } from "@napi-rs/canvas";
import { smooth } from "../renderer/curves";
import { copyOf, type Dot, redraw } from "../renderer/paint";
import { dotAt, pixelsOf } from "../renderer/pixels";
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

/** Legs are strong between their joints. */
const middle = (at: number) => smooth(0, 0.3, at) * smooth(0.9, 0.45, at);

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
      thicken(hip, knee, 0.2 * metre, grown(0.45, hip, knee), middle),
      thicken(knee, ankle, 0.13 * metre, grown(0.35, knee, ankle), middle),
      lift(between(neck, shoulder), body, 0.045 * much),
    ];
  });
  return [broaden(body, 0.42 * much), ...limbs];
}

/**
 * Draws a body larger where its muscles are. `figure` tells how much of each dot belongs to it, from
 * 0 to 255: the ground stays as it was.
 */
export function grow(photo: Canvas, body: Body, much: number, figure: Uint8Array): Canvas {
  const pixels = pixelsOf(photo);
  const { width, height } = photo;
  const steps = ways(body, much);
  return redraw(copyOf(photo), ({ buffer }) => {
    const dots = new Uint32Array(buffer);
    for (const dot of dots.keys()) {
      const here: Dot = [dot % width, Math.floor(dot / width)];
      const from = steps.reduce((place, way) => way(place), here);
      const [x, y] = from.map(Math.round) as [number, number];
      if (x < 0 || y < 0 || x >= width || y >= height) continue;
      // Where the body was before, there is no ground to be seen.
      const cover = Math.max(figure[dot]!, figure[y * width + x]!) / 255;
      if (cover > 0) dots[dot] = dotAt(pixels, ...between(here, from, cover));
    }
  });
}
