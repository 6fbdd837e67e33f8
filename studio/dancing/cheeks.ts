import type { Canvas } from "@napi-rs/canvas";
import { type Colour, hex, mix, scale } from "../renderer/colour";
import { smooth } from "../renderer/curves";
import { meanOf } from "../renderer/paint";
import type { Head } from "./head";
import type { Scene } from "./scene";

/** On old prints nobody has a colour. */
const isGrey = (colour: Colour) => Math.max(...colour) - Math.min(...colour) < 0.12;

/** A face, and the photo that shows it. */
interface Seen {
  photo: Canvas;
  head: Pick<Head, "at" | "unit">;
}

/** What the photo shows so far aside of the mouth, and so far below it. */
export function colourAt({ photo, head }: Seen, aside: number, below: number): Colour {
  const size = 0.16 * head.unit;
  const [x, y] = head.at(aside, below);
  return meanOf(photo, x - size / 2, y - size / 2, size, size);
}

/** The colour of the cheeks on the photo. */
const seenCheekOf = (seen: Seen): Colour =>
  mix(colourAt(seen, -0.45, -0.4), colourAt(seen, 0.45, -0.4), 0.5);

/** The same as it is in full light: so much brighter at most. */
export function cheekOf(seen: Seen, most = 2): Colour {
  const skin = seenCheekOf(seen);
  const bright = Math.max(...skin);
  const light = scale(skin, Math.min(most, 0.6 / bright));
  return livened(light, Math.min(1, 1.2 * most * bright));
}

/** The same for a drawing: lighter only where it lies in the shade, so that dark skin stays dark. */
export function drawnCheekOf(scene: Scene): Colour {
  const skin = seenCheekOf(scene);
  const lift = Math.max(1, Math.min(2.8, 0.62 / Math.max(...skin)));
  return livened(scale(skin, lift), 0.8);
}

/** Pale skin takes on the colour of blood, and skin in the light of an evening loses its orange. */
function livened(skin: Colour, bright: number): Colour {
  if (isGrey(skin)) return skin;
  const warm = 1 - skin[2] / skin[0];
  const part = 0.35 * (1 - smooth(0.3, 0.55, warm)) + 0.7 * smooth(0.7, 0.95, warm);
  return mix(skin, scale(hex("#e8a07e"), bright), part);
}
