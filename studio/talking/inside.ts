import { isOneTone } from "../photos/levels";
import { type Colour, scale } from "../renderer/colour";
import { smooth, steps } from "../renderer/curves";
import { blend, dotOf, luma, type Pixels, partsOf } from "../renderer/pixels";
import { type Place, seenAt } from "./place";

/** What of each colour the light on a face has. On a print in one tone, `print` is all that there is. */
interface Light {
  colour: Colour;
  print?: Colour;
}

/** The skin of most people in white light, where its own light is 1. */
const SKIN: Colour = [1.25, 0.95, 0.8];

export function lightOn(source: Pixels, from: Place, middle: number): Light {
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

/** Fur has colours of its own, so the brightest of it tells the light. A nose shows whether a photo has colours. */
export function lightOnFur(source: Pixels, from: Place): Light {
  const seen = steps(-0.9, 0.9, 0.01).flatMap((a) =>
    steps(-0.8, 0, 0.01).map((b) => seenAt(source, from, a, b)),
  );
  const bright = seen.map(luma).sort((one, other) => one - other)[Math.floor(0.95 * seen.length)]!;
  const light = Math.min(1, Math.max(0.55, bright / 210));
  const isGrey = isOneTone(new Uint8ClampedArray(Uint32Array.from(seen).buffer));
  return { colour: [light, light, light], ...(isGrey && { print: [1, 1, 1] }) };
}

/** Where one tooth ends and the next one begins, from the middle to the corner. */
const GAPS = [0, 0.2, 0.36, 0.5, 0.63];

/** Paints what is between the lips: `deep` below the upper one, where the gap is `high`. */
export function createInside(
  { colour: light, print }: Light,
  hasTeeth: boolean,
  isAnimal: boolean,
) {
  const lit = (...own: [number, number, number]) => {
    const [red, green, blue] = print ? scale(print, luma(dotOf(own))) : own;
    const byte = (part: number) => Math.min(255, part);
    return dotOf([byte(red * light[0]), byte(green * light[1]), byte(blue * light[2])]);
  };
  // The small mouth of an animal shows more of its tongue than of its throat.
  const dark = isAnimal ? lit(96, 44, 46) : lit(74, 26, 28),
    red = isAnimal ? lit(138, 70, 72) : lit(128, 56, 56),
    tooth = lit(226, 216, 204),
    tongue = isAnimal ? lit(212, 122, 126) : lit(196, 104, 104);
  return (away: number, deep: number, high: number) => {
    const aside = Math.abs(away);
    const ground = blend(dark, red, (smooth(0.4, 1, deep / high) * (1 - 0.6 * aside) * 256) | 0);
    const near = Math.hypot(away / 0.7, (high + 0.02 - deep) / (0.58 * high + 0.01));
    const low = blend(ground, tongue, (0.8 * smooth(1.15, 0.5, near) * 256) | 0);
    if (!hasTeeth) return low;
    const joint = Math.min(...GAPS.map((place) => Math.abs(aside - place)));
    const long =
      Math.min(0.075, 0.42 * high) *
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
