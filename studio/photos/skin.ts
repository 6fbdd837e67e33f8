import type { Canvas } from "@napi-rs/canvas";
import { type Colour, mix, scale, white } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { copyOf, meanOf, type Picture, redraw } from "../renderer/paint";
import { between } from "./joints";
import type { Marks } from "./marks";

/** The colours of both cheeks; `unit` is the way from the eyes to the mouth. */
export const cheeksOn = (photo: Picture, { nose, sides }: Marks, unit: number): Colour[] =>
  sides.map((side) => {
    const [x, y] = between(nose, side, 0.5);
    return meanOf(photo, x - 0.1 * unit, y - 0.1 * unit, 0.2 * unit, 0.2 * unit);
  });

/** The colour of a skin by its cheeks, one of which may lie in the shade. */
export const skinOf = ([left = white, right = left]: Colour[]) =>
  mix(left, right, left[0] > right[0] ? 0.25 : 0.75);

/** How much of each colour there is in a light, all of them together 1. */
const tintOf = (light: Colour) => scale(light, 1 / (light[0] + light[1] + light[2] + 0.003));

/** The tint of skin by day, be it pale or dark. */
const natural: Colour = [0.5, 0.295, 0.205];

export const isColourless = (light: Colour) => Math.max(...light) < 1.08 * Math.min(...light);

/** Whether lamps of a party shine on a face: another one on each side, or bluer ones than skin can be. */
export function isColoured(cheeks: readonly Colour[]): boolean {
  const lightOf = ([red, green, blue]: Colour) => red + green + blue;
  const most = Math.max(...cheeks.map(lightOf));
  // Of a cheek in deep shade nobody sees the colour.
  const blue = cheeks
    .filter((cheek) => lightOf(cheek) > 0.33 * most)
    .map((cheek) => cheek[2] / (cheek[1] + 0.003));
  return Math.max(...blue) > 1.4 || Math.max(...blue) - Math.min(...blue) > 0.33;
}

/** How strong each colour of a lamp is, by the skin that it shines on. */
function lampOn(skin: Colour): Colour {
  if (isColourless(skin)) return white;
  const [red, green, blue] = tintOf(skin);
  return [(red / natural[0]) ** 0.6, (green / natural[1]) ** 0.6, (blue / natural[2]) ** 0.6];
}

/** The same picture by day, with someone of such a skin. What is dark keeps its colours: black hair would get green. */
export function byDay(picture: Canvas, skin: Colour): Canvas {
  // Skin alone doesn't tell all of a lamp: some are redder than others.
  const gains = mix(lampOn(skin), white, 0.5).map((part) => part ** -0.45);
  return redraw(copyOf(picture), (data) => {
    for (let at = 0; at < data.length; at += 4) {
      const light = smooth(20, 130, Math.max(data[at]!, data[at + 1]!, data[at + 2]!));
      for (const part of [0, 1, 2]) data[at + part]! *= 1 + light * (gains[part]! - 1);
    }
  });
}
