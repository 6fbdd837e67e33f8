import { smooth } from "../renderer/curves";
import { blend, luma, type Pixels } from "../renderer/pixels";
import { COLUMNS, calm } from "./edges";
import { createInside, lightOn, lightOnFur } from "./inside";
import type { Lips } from "./lipEdges";
import { type Place, repaint, seenAt } from "./place";

/** How a mouth stands at a moment. */
export interface Shape {
  /** 0 to 1. */
  open: number;
  /** −1 as for "u", 1 as for "i". */
  wide: number;
}

interface Manner {
  hasTeeth?: boolean;
  /** Turned so far to a side that painted teeth would look wrong. */
  isAside?: boolean | undefined;
  /** Fades into the face that it is drawn on, which isn't the one that it is from. */
  isLaid?: boolean;
}

/**
 * How far a mouth opens, and how far the face below it moves along; how steeply its corners open, how soft its
 * edges are, how soon the cheeks follow the jaw, and how soon lips that are open on the photo are so again.
 */
const kinds = {
  person: { most: 0.2, below: 1.05, bend: 0.75, edge: 0.012, cheek: 0.3, haste: 1.6 },
  // That of an animal is small, but opens wide. Fur has no sharp edge.
  animal: { most: 0.42, below: 1.5, bend: 1.1, edge: 0.045, cheek: 0.6, haste: 1.1 },
};

/** How far from the mouth a face moves with it: to the sides, and up. */
const ASIDE = 0.85,
  ABOVE = 0.4;

/** How high a line is, also between two of its columns. */
function levelAt(line: Float32Array, column: number): number {
  const before = line[Math.floor(column)]!;
  return before + (line[Math.ceil(column)]! - before) * (column % 1);
}

/** Draws a mouth as it speaks where a face is on another picture, or on the same one. */
export function createMouth(source: Pixels, from: Place, lips: Lips, manner: Manner = {}) {
  const { hasTeeth = true, isAside = false, isLaid = false } = manner;
  const { left, right, upper, lower, isOpen } = lips;
  const middle = (left + right) / 2,
    half = (right - left) / 2;
  const [highest, lowest] = [upper[COLUMNS / 2]!, lower[COLUMNS / 2]!];
  const level = (highest + lowest) / 2,
    rest = lowest - highest;
  const sides = { left: middle - ASIDE, right: middle + ASIDE };
  const kind = kinds[hasTeeth ? "person" : "animal"];
  /** Its own tongue is seen, and folds as the jaw rises. */
  const isPanting = isOpen && !hasTeeth;
  // Down to here the chin moves as one, and then ever less.
  const chinEnd = isPanting ? Math.max(0.5, Math.max(...lower) + 0.1 - level) : 0.5,
    neck = chinEnd - 0.5 + kind.below;
  const area = { ...sides, top: level - ABOVE, foot: level + neck };
  const look = (a: number, b: number) => seenAt(source, from, a, b);
  const light = hasTeeth ? lightOn(source, from, middle) : lightOnFur(source, from);
  const paintInside = createInside(light, hasTeeth && !isAside && !lips.hasTeeth, !hasTeeth);
  /** How far each column takes part in the opening. */
  const bows = upper.map((_, column) => (1 - (column / (COLUMNS / 2) - 1) ** 2) ** kind.bend);

  /** Jaws of animals are round, whatever line they leave below the nose. */
  const chins = hasTeeth || isPanting ? undefined : calm(lower, 14);

  /** How much of an open mouth stays open: a long tongue goes on hanging out. */
  const least = isPanting ? Math.max(0.06, 1 - 0.6 / rest) : 0.3;

  return (target: Pixels, to: Place, { open, wide }: Shape) => {
    // A photo may show someone who laughs: between two words the lips come together.
    const kept = isOpen ? least + (1 - least) * Math.min(1, kind.haste * open) : 1;
    const gap = open * Math.max(0.08, kind.most - 0.5 * rest);
    const jaw = 0.85 * (gap + rest * (kept - 1));
    const rim = Math.max(1.2 / to.unit, kind.edge);

    const seen = (a: number, b: number, aside: number) => {
      const column = Math.min(1, Math.max(0, (a - left) / (right - left))) * COLUMNS;
      const top = levelAt(upper, column),
        foot = levelAt(lower, column),
        bow = levelAt(bows, column);
      const rise = 0.2 * gap * bow,
        round = chins ? (levelAt(chins, column) - foot) * bow * smooth(0, 0.12, gap) : 0,
        drop = 0.8 * gap * bow + (foot - top) * (kept - 1) + round;
      const above = b - top + rise,
        below = foot + drop - b;
      if (above <= 0) return look(a, b + rise * smooth(-0.24, 0, above));
      if (below <= 0) {
        // Further down the chin moves as one, and takes the cheeks along.
        const chin = jaw * (1 - smooth(0.25, ASIDE, aside));
        const move = drop + (chin - drop) * smooth(0, -kind.cheek, below);
        return look(a, b - move * (1 - smooth(chinEnd, neck, b - level)));
      }
      if (isPanting) {
        const high = above + below;
        return look(a, top + above + (foot - top - high) * smooth(0, high, above));
      }
      const inside = paintInside((a - middle) / half, above, above + below);
      // The teeth of a smile go with the upper lip.
      const own = lips.hasTeeth ? smooth(foot + 0.004, foot - 0.014, b + rise) : 0;
      const teeth = blend(inside, look(a, b + rise), (own * 256) | 0);
      const edge = Math.min(above, below) / rim;
      if (edge > 1) return teeth;
      return blend(look(a, above < below ? top - 0.006 : foot + 0.006), teeth, (edge * 256) | 0);
    };

    repaint(target, to, area, (across, b, old) => {
      const aside = Math.abs(across - middle);
      const cover = isLaid ? smooth(1.15, 0.8, Math.hypot(aside / 0.5, (b - 0.1) / 0.4)) : 1;
      if (cover === 0) return old;
      const near = smooth(2.4 * half, half, aside) * smooth(ABOVE, 0.12, Math.abs(b - level));
      const a = middle + (across - middle) * (1 - 0.16 * wide * near);
      const dot = seen(a, b, aside);
      return cover === 1 ? dot : blend(old, dot, (cover * 256) | 0);
    });
  };
}

/** How much darker a mouth is inside than the skin around it: the least of all are shut. */
export function darknessOn(picture: Pixels, place: Place): number {
  let dark = 0;
  for (let b = -0.17; b < 0.33; b += 0.0125)
    for (let a = -0.19; a < 0.19; a += 0.0125)
      dark += Math.max(0, 110 - luma(seenAt(picture, place, a, b))) ** 2;
  return dark;
}
