import type { Person } from "../figures/person";
import { middleOf } from "../renderer/curves";
import { type Dot, meanOf, type Picture } from "../renderer/paint";
import { bustOn } from "./bust";
import { coversFrom } from "./model";
import type { Face } from "./sight";

/** How bright clothes are at a place: so far aside of a chin, and so far below it. Nothing where none are seen. */
type Lights = (aside: number, below: number) => number;

function lightsOn(photo: Picture, face: Face): Lights {
  const { picture, near, unit } = bustOn(photo, face);
  const covers = coversFrom(photo, face);
  if (!covers) return () => Number.NaN;
  const part = covers.width / picture.width;
  const [x, y] = near.marks.heights[3]!;
  return (aside, below) => {
    const place: Dot = [x + aside * unit, y + below * unit];
    const dot = Math.floor(place[1] * part) * covers.width + Math.floor(place[0] * part);
    if (!(covers.clothes[dot]! > 0.5)) return Number.NaN;
    const [red, green, blue] = meanOf(picture, place[0], place[1], 0.1 * unit, 0.1 * unit);
    return (red + green + blue) / 3;
  };
}

const ROWS = [1.6, 1.9, 2.2];

/** Whether someone wears what an example does, as far as light tells: a suit over a shirt, or what is all bright. */
export function wearsAlike(photo: Picture, face: Face, { costume }: Person): boolean {
  const lightAt = lightsOn(photo, face);
  const middle = middleOf(
    ROWS.flatMap((row) => [-0.3, 0, 0.3].map((aside) => lightAt(aside, row))).filter(
      Number.isFinite,
    ),
  );
  const sides = [-1.6, 1.6].map((aside) => middleOf(ROWS.map((row) => lightAt(aside, row))));
  return costume === "suit"
    ? middle > 0.1 && sides.every((light) => light < 0.25 * middle)
    : sides.every((light) => light > 0.3);
}
