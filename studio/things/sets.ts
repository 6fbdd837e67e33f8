import type { Part } from "../renderer/sculpt";
import { placed, setAt } from "../renderer/space";
import { reachOf } from "./holding";
import type { SingleName } from "./things";

/** What words for a whole sort of things stand for: some of each kind, those behind first. */
export const sets = {
  "beast farm": ["beast 🐄", "beast 🐑", "beast 🐓", "beast 🪿", "beast 🦆"],
  "beast poultry": ["beast 🐓", "beast 🪿", "beast 🐔", "beast 🦆"],
  "beast cattle": ["beast 🐎", "beast 🐄", "beast 🐑"],
  "beast ocean": ["beast 🐋", "beast 🐬", "beast 🐢", "beast 🐟", "beast 🐠"],
  "beast bugs": ["beast 🦋", "beast dragonfly", "beast 🐝", "beast 🐞", "beast silkworm"],
  "beast parade": ["beast dragonDance", "beast lion"],
  toolkit: ["toy 🧰", "toy 🔨", "pliers", "toy 🔧", "toy 🪛"],
  stationery: ["toy 🎒", "toy 📐", "toy ✏", "eraser", "toy 📒"],
  instruments: ["toy 🎸", "toy 🥁", "toy 🎻", "toy 🎺"],
  playroom: ["toy 🧸", "blocks", "toy 🚒", "spinningTop", "cube"],
  cookware: ["pot", "pan", "board", "turner", "toy 🔪"],
  appliances: ["fridge", "washer", "toy 📺", "cooker", "fan"],
  sportsGear: ["toy 🏀", "toy ⚽", "toy 🏸", "dumbbell", "toy 🏓"],
  snacks: ["toy 🍿", "toy 🍭", "toy 🍫", "toy 🍬", "toy 🍟"],
  vehicles: ["toy 🚌", "plane", "car", "toy 🚲"],
} as const satisfies Record<string, readonly SingleName[]>;

export type SetName = keyof typeof sets;

/** How wide the place of each is in front, and behind, where only their upper parts are seen. */
const FRONT = 1.7,
  BACK = 2.6;

/** Side by side in one row, or in two of which the second looks over the first. */
export function assorted(things: readonly (readonly Part[])[]): Part[] {
  const back = things.length > 3 ? Math.floor(things.length / 2) : 0;
  return things.flatMap((parts, index) => {
    const isBack = index < back;
    const count = isBack ? back : things.length - back,
      place = isBack ? index : index - back,
      wide = isBack ? BACK : FRONT;
    const { left, right, top } = reachOf(parts);
    const size = Math.min((wide * 1.08) / (right - left), (isBack ? 2.7 : 2.1) / -top);
    const x = (place - (count - 1) / 2) * wide - ((left + right) / 2) * size;
    return placed(parts, setAt([x, 0, isBack ? -1.5 : 0.4], 0, 0, 0, size));
  });
}
