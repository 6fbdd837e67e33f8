import type { SKRSContext2D } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";

/** A flat piece with straight edges. */
export function facet(pen: SKRSContext2D, corners: readonly Dot[]) {
  pen.beginPath();
  for (const corner of corners) pen.lineTo(...corner);
  pen.closePath();
  pen.fill();
}

/** One with round corners. */
export function board(
  pen: SKRSContext2D,
  [x, y]: Dot,
  [wide, high]: Dot,
  round: number | number[],
) {
  pen.beginPath();
  pen.roundRect(x, y, wide, high, round);
  pen.fill();
}
