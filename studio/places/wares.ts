import { type Colour, tone } from "../renderer/colour";
import type { Random } from "../renderer/random";
import type { Part } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { reachOf } from "../things/holding";
import { cubes } from "../things/making";
import { shapeServed, type ThingName } from "../things/things";

/** What stands on the shelves of a shop, so large at most: a box where no word tells of more. */
export function wareOf(sells: ThingName | undefined, accent: Colour, random: Random, most: number) {
  const box = { colour: tone(random.between(0.5, 0.85), 0.13, random.between(0, 360)) };
  // Clothes hang there in all colours.
  const tint = sells === "toy 👕" ? box.colour : undefined;
  const parts: Part[] = sells
    ? shapeServed(sells, { main: accent, accent, tint, random })
    : cubes(box, 0.12)`0 -0.5 0 0.3 0.5 0.3`;
  const { left, right, top } = reachOf(parts);
  const size = most / Math.max(right - left, -top);
  return placed(parts, setAt([(-size * (left + right)) / 2, 0], 0, 0, 0, size));
}
