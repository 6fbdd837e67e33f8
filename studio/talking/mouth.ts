import { isOneTone } from "../photos/levels";
import type { Colour } from "../renderer/colour";
import { blend, luma, type Pixels } from "../renderer/pixels";
import { smooth } from "../renderer/sculpt";
import { COLUMNS, columnAt } from "./edges";
import type { Lips } from "./lipEdges";
import { type Place, repaint, seenAt } from "./place";

/** How a mouth stands at a moment. */
export interface Shape {
  /** 0 to 1. */
  open: number;
  /** −1 as for "u", 1 as for "i". */
  wide: number;
}

/** Draws a mouth as it speaks where a face is on another picture, or on the same one. */
type Mouth = (target: Pixels, to: Place, shape: Shape) => void;

interface Manner {
  hasTeeth?: boolean;
  /** Fades into the face that it is drawn on, which isn't the one that it is from. */
  isLaid?: boolean;
}

/** How far a mouth opens. That of an animal is small, but opens wide. */
const GAP = { person: 0.2, animal: 0.28 };

/** How far from the mouth a face moves with it: to the sides, up, and down to the neck. */
const ASIDE = 0.85,
  ABOVE = 0.4,
  BELOW = 1.05;

export function createMouth(
  source: Pixels,
  from: Place,
  lips: Lips,
  { hasTeeth = true, isLaid = false }: Manner = {},
): Mouth {
  const { left, right, upper, lower, isOpen } = lips;
  const middle = (left + right) / 2,
    half = (right - left) / 2;
  const [highest, lowest] = [upper[COLUMNS / 2]!, lower[COLUMNS / 2]!];
  const level = (highest + lowest) / 2,
    rest = lowest - highest;
  const area = {
    left: middle - ASIDE,
    right: middle + ASIDE,
    top: level - ABOVE,
    foot: level + BELOW,
  };
  const paintInside = createInside(
    lightOn(source, from, middle),
    printOf(source, from, middle),
    hasTeeth,
  );
  const look = (a: number, b: number) => seenAt(source, from, a, b);
  /** How far each column takes part in the opening. */
  const bows = upper.map((_, column) => (1 - (column / (COLUMNS / 2) - 1) ** 2) ** 0.75);

  return (target, to, { open, wide }) => {
    // A photo may show someone who laughs: between two words the lips come together.
    const kept = isOpen ? 0.3 + 0.7 * Math.min(1, 1.6 * open) : 1;
    const gap = open * Math.max(0.08, (hasTeeth ? GAP.person : GAP.animal) - 0.5 * rest);
    const jaw = 0.85 * (gap + rest * (kept - 1));

    const seen = (a: number, b: number, aside: number) => {
      const column = columnAt(lips, a);
      const top = upper[column]!,
        foot = lower[column]!;
      const bow = bows[column]!;
      const rise = 0.2 * gap * bow,
        drop = 0.8 * gap * bow + (foot - top) * (kept - 1);
      const above = b - top + rise,
        below = foot + drop - b;
      if (above <= 0) return look(a, b + rise * smooth(-0.24, 0, above));
      if (below <= 0) {
        // Further down the chin moves as one, and takes the cheeks along.
        const chin = jaw * (1 - smooth(0.25, ASIDE, aside));
        const move = drop + (chin - drop) * smooth(0, -0.3, below);
        return look(a, b - move * (1 - smooth(0.5, BELOW, b - level)));
      }
      const inside = paintInside((a - middle) / half, above, above + below, gap);
      // Teeth stay where they are while the lips move over them.
      const own = isOpen ? smooth(foot, foot - 0.03, b) * smooth(top - 0.01, top + 0.01, b) : 0;
      const teeth = own > 0 ? blend(inside, look(a, b), (own * 256) | 0) : inside;
      const edge = Math.min(above, below) * to.unit;
      if (edge > 1.2) return teeth;
      return blend(look(a, above < below ? top - 0.006 : foot + 0.006), teeth, (edge * 213) | 0);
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

/** How bright the skin beside a mouth is, compared to one in good light. */
function lightOn(source: Pixels, from: Place, middle: number): number {
  const looks = [-0.5, 0.5].map((aside) => luma(seenAt(source, from, middle + aside, -0.2)));
  return Math.min(1.1, Math.max(0.3, (looks[0]! + looks[1]!) / 370));
}

/** A print in one tone has it in its mouths as well: so much of each colour, for a light of 1. */
function printOf({ data, ...source }: Pixels, from: Place, middle: number): Colour | undefined {
  if (!isOneTone(new Uint8ClampedArray(data.buffer, data.byteOffset, data.byteLength)))
    return undefined;
  const skin = seenAt({ data, ...source }, from, middle + 0.5, -0.2);
  const light = Math.max(1, luma(skin));
  return [(skin & 255) / light, ((skin >>> 8) & 255) / light, ((skin >>> 16) & 255) / light];
}

/** Paints what is between the lips: `deep` below the upper one, where the gap is `high`. */
function createInside(light: number, print: Colour | undefined, hasTeeth: boolean) {
  const lit = (...colour: [number, number, number]) => {
    const grey = 0.3 * colour[0] + 0.6 * colour[1] + 0.1 * colour[2];
    const byte = (part: 0 | 1 | 2) =>
      Math.min(255, (print ? grey * print[part] : colour[part]) * light);
    return (255 << 24) | (byte(2) << 16) | (byte(1) << 8) | byte(0);
  };
  const dark = lit(48, 14, 18),
    red = lit(104, 38, 42),
    tooth = lit(232, 222, 213),
    tongue = lit(178, 84, 90);
  return (away: number, deep: number, high: number, gap: number) => {
    const ground = blend(dark, red, (smooth(0.3, 1, deep / high) * 256) | 0);
    const near = Math.hypot(away / 0.6, (high + 0.02 - deep) / (0.35 * gap + 0.01));
    const low = blend(ground, tongue, (0.85 * smooth(1.1, 0.75, near) * 256) | 0);
    if (!hasTeeth) return low;
    const long = Math.min(0.075, 0.45 * gap) * Math.sqrt(Math.max(0, 1 - (away / 0.8) ** 2));
    const aside = Math.abs(away);
    const cover = smooth(long + 0.008, long - 0.008, deep) * smooth(0.8, 0.6, aside);
    return blend(low, tooth, (cover * (1 - 0.25 * aside) * 256) | 0);
  };
}
