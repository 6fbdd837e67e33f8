import { type Colour, fromLight, lightOfByte, lumaOf, mix, scale, white } from "./colour";

/** The colour that the solid part of a picture has all in all. */
export function usualOf(data: Uint8ClampedArray): Colour {
  const sum = [0, 0, 0, 0];
  for (let at = 0; at < data.length; at += 4)
    if (data[at + 3]! > 200)
      for (const part of [0, 1, 2, 3]) sum[part]! += part < 3 ? (data[at + part]! / 255) ** 2.2 : 1;
  const [red = 0, green = 0, blue = 0, count = 1] = sum;
  return [red / count, green / count, blue / count];
}

/** How far one colour is from another, however light they are. */
const between = (one: Colour, other: Colour) =>
  one.reduce((sum, part, at) => sum + Math.abs(part / lumaOf(one) - other[at]! / lumaOf(other)), 0);

/** Gives all of a picture one colour, and keeps its light and shade; `but` what is of so different a colour. */
export function dye(data: Uint8ClampedArray, tint: Colour, but = Number.POSITIVE_INFINITY) {
  const most = usualOf(data);
  // What gets a light colour would have no shades left.
  const usual = lumaOf(most) * Math.max(1, 0.5 + 1.5 * lumaOf(tint));
  for (let at = 0; at < data.length; at += 4) {
    if (data[at + 3] === 0) continue;
    const [red, green, blue] = [0, 1, 2].map((part) => lightOfByte[data[at + part]!]!);
    if (between([red! + 0.01, green! + 0.01, blue! + 0.01], most) > but) continue;
    const light = lumaOf([red!, green!, blue!]) / usual;
    const dyed =
      light < 1 ? scale(tint, light ** 0.7) : mix(tint, white, Math.min(0.5, 0.25 * (light - 1)));
    for (const part of [0, 1, 2]) data[at + part] = 255 * fromLight(dyed[part]!);
  }
}
