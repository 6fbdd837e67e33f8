import type { Canvas } from "@napi-rs/canvas";
import { range, steps } from "../renderer/curves";
import { copyOf } from "../renderer/paint";
import { differ, pixelsOf } from "../renderer/pixels";
import { calmed } from "./emptyRoom";
import { floorAt, type Room } from "./room";

/** Light changes at least so much where a ceiling begins, and it is seen along this part of the walls. */
const least = 14,
  seen = 0.25;

/**
 * Tells how far down the ceiling of an empty room reaches, from column to column. Everywhere it lies as many times as
 * far above the eyes as the floor lies below them.
 */
export function ceilingOf(photo: Canvas, room: Room): (column: number) => number {
  const { data, width, height } = pixelsOf(calmed(copyOf(photo, 360), 9));
  const scale = room.width / width;
  const lineAt = (times: number, column: number) => {
    const floor = floorAt(room, column * scale);
    return (room.horizon - times * (floor - room.horizon)) / scale;
  };
  // A lamp, a door frame or a sill is seen in some columns only.
  const clearness = (times: number) => {
    const changes = range(width).flatMap((x) => {
      const y = Math.round(lineAt(times, x));
      if (y < 5 || y > height - 5) return [];
      return differ(data[(y - 4) * width + x]!, data[(y + 4) * width + x]!);
    });
    const few = changes.sort((one, other) => one - other)[Math.floor(0.3 * changes.length)] ?? 0;
    return changes.length > seen * width ? few : 0;
  };
  const times = steps(0.3, 2.5, 0.02).reduce((one, other) =>
    clearness(other) > clearness(one) ? other : one,
  );
  if (clearness(times) < least) return () => 0;
  return (column) => (lineAt(times, (column * width) / photo.width) * photo.width) / width;
}
