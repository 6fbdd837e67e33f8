import { type Colour, tone } from "../renderer/colour";
import { dots } from "../renderer/curves";
import type { Random } from "../renderer/random";
import { form, lathe, type Material, type Part } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { reachOf } from "../things/holding";
import { cubes, white } from "../things/making";
import { shapeServed, type ThingName } from "../things/things";

/** A packet, a can or a bottle with its label, as any shop has them. */
function groceries(random: Random): Part[] {
  const [pack, label] = [tone(random.between(0.5, 0.85), 0.14, random.between(0, 360)), white].map(
    (colour) => ({ colour, gloss: 0.3 }),
  ) as [Material, Material];
  return random.pick([
    [...cubes(pack, 0.06)`0 -0.6 0 0.42 0.6 0.2`, ...cubes(label)`0 -0.7 0.02 0.32 0.24 0.2`],
    [
      form(lathe(dots`0 -1, 0.34 -0.98, 0.38 0, 0 0`), pack),
      form(lathe(dots`0.39 -0.7, 0.39 -0.3`), label),
    ],
    [
      form(lathe(dots`0 -1.5, 0.11 -1.48, 0.12 -1.15, 0.28 -0.9, 0.3 0, 0 0`), pack),
      form(lathe(dots`0.31 -0.75, 0.31 -0.3`), label),
    ],
  ]);
}

/** What stands on the shelves of a shop, so large at most. */
export function wareOf(sells: ThingName | undefined, accent: Colour, random: Random, most: number) {
  // Clothes hang there in all colours.
  const tint = sells === "toy 👕" ? tone(0.7, 0.13, random.between(0, 360)) : undefined;
  const parts: Part[] = sells
    ? shapeServed(sells, { main: accent, accent, tint, random })
    : groceries(random);
  const { left, right, top } = reachOf(parts);
  const size = most / Math.max(right - left, -top);
  return placed(parts, setAt([(-size * (left + right)) / 2, 0], 0, 0, 0, size));
}
