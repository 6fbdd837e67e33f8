import type { Colour } from "../renderer/colour";
import { cross, less, type Part, type Sheet, unit, type Vec } from "../renderer/sculpt";

/** An even number: the renderer judges by the middle row how fine a form is, and thins out what is fine. */
const down = 8;
const across = 12;

/** The same form with few, plain facets. Each has corners of its own, so that no light runs on to the next. */
function cut({ rows, columns, points }: Sheet): Sheet {
  const pointAt = (row: number, column: number): Vec => {
    // Every other row stands between the corners of the last one, as in a diamond.
    const aside = column > 0 && column < across ? (row % 2) / 2 : 0;
    const at =
      Math.round((row / down) * (rows - 1)) * columns +
      Math.round(((column + aside) / across) * (columns - 1));
    return [points[at * 3]!, points[at * 3 + 1]!, points[at * 3 + 2]!];
  };
  const facets = {
    rows: down * 2,
    columns: across * 2,
    points: new Float32Array(down * across * 12),
    normals: new Float32Array(down * across * 12),
    places: new Float32Array(down * across * 8),
  };
  for (let row = 0; row < facets.rows; row++) {
    for (let column = 0; column < facets.columns; column++) {
      const upper = row >> 1,
        left = column >> 1;
      const one = less(pointAt(upper + 1, left + 1), pointAt(upper, left));
      const other = less(pointAt(upper + 1, left), pointAt(upper, left + 1));
      const at = (row * facets.columns + column) * 3;
      facets.points.set(pointAt(upper + (row % 2), left + (column % 2)), at);
      facets.normals.set(unit(cross(one, other)), at);
    }
  }
  return facets;
}

/** The same thing, cut from crystal. */
export const inCrystal = (parts: readonly Part[], colour: Colour): Part[] =>
  parts.map((part) => ({
    ...part,
    sheet: cut(part.sheet),
    material: { colour, gloss: 1, mirror: 0.5, soft: 0.9, glow: 0.12 },
  }));
