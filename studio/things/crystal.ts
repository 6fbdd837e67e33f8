import type { Colour } from "../renderer/colour";
import type { Part, Sheet } from "../renderer/sculpt";

/** Facets from side to side, and from top to bottom. */
const ACROSS = 7,
  DOWN = 6;

/** The same form with facets, as a diamond has them: each leans another way, and catches other light. */
function cut(sheet: Sheet): Sheet {
  const { rows, columns, normals } = sheet;
  const facing = normals.map((normal, index) => {
    const point = Math.floor(index / 3);
    const x = ((point % columns) / columns) * ACROSS,
      y = (Math.floor(point / columns) / rows) * DOWN;
    const facet = Math.floor(x + y) * 7 + Math.floor(x - y) * 31 + (index % 3) * 101;
    return normal + 0.35 * Math.sin(facet ** 2);
  });
  return { ...sheet, normals: facing };
}

/** The same thing, cut from crystal. */
export const inCrystal = (parts: readonly Part[], colour: Colour): Part[] =>
  parts.map((part) => ({
    ...part,
    sheet: cut(part.sheet),
    material: { ...part.material, colour, gloss: 1, mirror: 0.5, soft: 0.9, glow: 0.12 },
  }));
