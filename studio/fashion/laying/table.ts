import { createCanvas } from "@napi-rs/canvas";
import { type Dot, redraw } from "../../renderer/paint";
import type { Piece } from "../piece";
import { type Cloth, toneAt } from "./cloth";

/** So many dots are a centimetre of a garment that was laid anew. */
const scale = 12;

/**
 * Tells where on the photo the cloth for a place lies. Places are centimetres below the neck or the waist, then
 * beside the middle: a row is looked up once for all that lies in it.
 */
type Pattern = (down: number) => (aside: number) => Dot | undefined;

/** Lays the cloth of a garment anew, after a pattern. It reaches so many centimetres from its origin. */
export function layOut(
  cloth: Cloth,
  { aside, above, below }: Record<"aside" | "above" | "below", number>,
  pattern: Pattern,
): Pick<Piece, "picture" | "origin" | "scale"> {
  const picture = createCanvas(Math.ceil(2 * aside * scale), Math.ceil((above + below) * scale));
  const { width, height } = picture;
  redraw(picture, (data) => {
    for (let y = 0; y < height; y++) {
      const placeAt = pattern((y + 0.5) / scale - above);
      for (let x = 0; x < width; x++) {
        const place = placeAt((x + 0.5 - width / 2) / scale);
        if (place) data.set(toneAt(cloth, place), (y * width + x) * 4);
      }
    }
  });
  return { picture, origin: [width / 2, above * scale], scale };
}
