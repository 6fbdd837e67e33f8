import { isOneTone } from "../photos/levels";
import { type Colour, scale } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { blend, dotOf, luma, type Pixels, partsOf } from "../renderer/pixels";
import { COLUMNS, calm, columnAt } from "./edges";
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

/** How far a mouth opens. That of an animal is small, but opens wide. */
const GAP = { person: 0.2, animal: 0.42 };

/** How far from the mouth a face moves with it: to the sides, up, and down to the neck. */
const ASIDE = 0.85,
  ABOVE = 0.4,
  BELOW = { person: 1.05, animal: 1.5 };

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
  const kind = hasTeeth ? "person" : "animal";
  const most = GAP[kind],
    neck = BELOW[kind];
  const area = { ...sides, top: level - ABOVE, foot: level + neck };
  const look = (a: number, b: number) => seenAt(source, from, a, b);
  const light = lightOn(source, from, middle);
  const paintInside = createInside(light, hasTeeth && !isAside && !lips.hasTeeth, !hasTeeth);
  /** How far each column takes part in the opening. */
  const bows = upper.map((_, column) => (1 - (column / (COLUMNS / 2) - 1) ** 2) ** 0.75);

  /** Jaws of animals are round, whatever line they leave below the nose. */
  const chins = hasTeeth ? undefined : calm(lower, 14);

  return (target: Pixels, to: Place, { open, wide }: Shape) => {
    // A photo may show someone who laughs: between two words the lips come together.
    const kept = isOpen ? 0.3 + 0.7 * Math.min(1, 1.6 * open) : 1;
    const gap = open * Math.max(0.08, most - 0.5 * rest);
    const jaw = 0.85 * (gap + rest * (kept - 1));

    // Fur has no sharp edge.
    const soft = Math.max(1.2 / to.unit, hasTeeth ? 0.012 : 0.045);

    const seen = (a: number, b: number, aside: number) => {
      if (!hasTeeth && isOpen) {
        // A tongue hangs out already: the jaw goes on below it.
        const move = 0.8 * gap * smooth(ASIDE, 0.3, aside) * smooth(neck, 0.8, b - level);
        return look(a, b - move * smooth(level, level + 0.6, b));
      }
      const column = columnAt(lips, a);
      const top = upper[column]!,
        foot = lower[column]!;
      const bow = bows[column]!;
      const rise = 0.2 * gap * bow,
        round = chins ? (chins[column]! - foot) * bow * smooth(0, 0.12, gap) : 0,
        drop = 0.8 * gap * bow + (foot - top) * (kept - 1) + round;
      const above = b - top + rise,
        below = foot + drop - b;
      if (above <= 0) return look(a, b + rise * smooth(-0.24, 0, above));
      if (below <= 0) {
        // Further down the chin moves as one, and takes the cheeks along.
        const chin = jaw * (1 - smooth(0.25, ASIDE, aside));
        const move = drop + (chin - drop) * smooth(0, -0.3, below);
        return look(a, b - move * (1 - smooth(0.5, neck, b - level)));
      }
      const inside = paintInside((a - middle) / half, above, above + below);
      // The teeth of a smile go with the upper lip.
      const own = lips.hasTeeth ? smooth(foot + 0.004, foot - 0.014, b + rise) : 0;
      const teeth = blend(inside, look(a, b + rise), (own * 256) | 0);
      const edge = Math.min(above, below) / soft;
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

/** What of each colour the light on a face has. On a print in one tone, `print` is all that there is. */
interface Light {
  colour: Colour;
  print?: Colour;
}

/** The skin of most people in white light, where its own light is 1. */
const SKIN: Colour = [1.25, 0.95, 0.8];

function lightOn(source: Pixels, from: Place, middle: number): Light {
  const look = (a: number, b: number) => seenAt(source, from, a, b);
  const cheeks = [-0.5, 0.5].map((aside) => look(middle + aside, -0.2));
  const light = Math.min(1.1, Math.max(0.3, (luma(cheeks[0]!) + luma(cheeks[1]!)) / 370));
  const skin = partsOf(blend(cheeks[0]!, cheeks[1]!, 128));
  const tone = scale(skin, 1 / Math.max(1, luma(dotOf(skin))));
  const { buffer, byteOffset, byteLength } = source.data;
  if (isOneTone(new Uint8ClampedArray(buffer, byteOffset, byteLength)))
    return { colour: [light, light, light], print: tone };
  const [red, green, blue] = [0, 1, 2].map((part) => (tone[part]! / SKIN[part]!) ** 0.5);
  const cast = (part = 1) => light * Math.min(1, part / (red || 1));
  return { colour: [light, cast(green), cast(blue)] };
}

/** Where one tooth ends and the next one begins, from the middle to the corner. */
const GAPS = [0, 0.2, 0.36, 0.5, 0.63];

/** Paints what is between the lips: `deep` below the upper one, where the gap is `high`. */
function createInside({ colour: light, print }: Light, hasTeeth: boolean, isAnimal: boolean) {
  const lit = (...own: [number, number, number]) => {
    const [red, green, blue] = print ? scale(print, luma(dotOf(own))) : own;
    const byte = (part: number) => Math.min(255, part);
    return dotOf([byte(red * light[0]), byte(green * light[1]), byte(blue * light[2])]);
  };
  // The small mouth of an animal shows more of its tongue than of its throat.
  const dark = isAnimal ? lit(96, 44, 46) : lit(38, 13, 15),
    red = isAnimal ? lit(138, 70, 72) : lit(92, 36, 38),
    tooth = lit(226, 216, 204),
    tongue = isAnimal ? lit(212, 122, 126) : lit(168, 84, 86);
  return (away: number, deep: number, high: number) => {
    const aside = Math.abs(away);
    const ground = blend(dark, red, (smooth(0.4, 1, deep / high) * (1 - 0.6 * aside) * 256) | 0);
    const near = Math.hypot(away / 0.62, (high + 0.02 - deep) / (0.46 * high + 0.01));
    const low = blend(ground, tongue, (0.8 * smooth(1.15, 0.5, near) * 256) | 0);
    if (!hasTeeth) return low;
    const joint = Math.min(...GAPS.map((place) => Math.abs(aside - place)));
    const long =
      Math.min(0.06, 0.36 * high) *
      Math.sqrt(Math.max(0, 1 - (away / 0.85) ** 2)) *
      (1 - 0.1 * smooth(0.05, 0, joint));
    const cover = smooth(long + 0.007, long - 0.007, deep) * smooth(0.82, 0.6, aside);
    // The lip throws a shade on them.
    const shown =
      (0.55 + 0.45 * smooth(0, 0.035, deep)) *
      (1 - 0.4 * aside) *
      (1 - 0.08 * smooth(0.03, 0, joint));
    return blend(low, blend(dark, tooth, (shown * 256) | 0), (cover * 256) | 0);
  };
}
