import type { Canvas } from "@napi-rs/canvas";
import { alphaOf, frameOf } from "../../photos/mask";
import { range } from "../../renderer/curves";
import { blank, centreOf, copyOf, cropped, type Dot } from "../../renderer/paint";

/** All that is seen of a thing, on a small copy. */
function dotsOf(thing: Canvas): Dot[] {
  const small = copyOf(thing, 96);
  const seen = alphaOf(small.getContext("2d"));
  return range(seen.length)
    .filter((dot) => seen[dot]! > 128)
    .map((dot) => [dot % small.width, Math.floor(dot / small.width)]);
}

/** How steep the ground is that touches a thing right under its weight. */
function slantOf(dots: readonly Dot[]): number {
  const [weight] = centreOf(dots);
  const slants = range(161).map((degree) => ((degree - 80) * Math.PI) / 180);
  const depths = slants.map((slant) =>
    dots.reduce((most, [x, y]) => Math.max(most, y - Math.tan(slant) * (x - weight)), 0),
  );
  return slants[depths.indexOf(Math.min(...depths))]!;
}

/** How much room dots take once they are turned. */
function roomOf(dots: readonly Dot[], turn: number): number {
  const [across, down] = [Math.cos(turn), Math.sin(turn)];
  const reach = (places: readonly number[]) => Math.max(...places) - Math.min(...places) + 1;
  return (
    reach(dots.map(([x, y]) => x * across - y * down)) *
    reach(dots.map(([x, y]) => x * down + y * across))
  );
}

/** What lay askew takes less room once it is level; round things and those seen from a corner don't. */
const ASKEW = 0.92;

/** A thing as it rests on a table, however it lay before the camera. */
export function settled(thing: Canvas): Canvas {
  const dots = dotsOf(thing);
  const turn = -slantOf(dots);
  return roomOf(dots, turn) < ASKEW * roomOf(dots, 0) ? turned(thing, turn) : thing;
}

/** Turned by an angle, with nothing around it. */
export function turned(thing: Canvas, angle: number): Canvas {
  const { width, height } = thing;
  const side = Math.ceil(Math.hypot(width, height));
  const pen = blank(side, side);
  pen.translate(side / 2, side / 2);
  pen.rotate(angle);
  pen.drawImage(thing, -width / 2, -height / 2);
  return cropped(pen.canvas, frameOf(alphaOf(pen), side, 99));
}
