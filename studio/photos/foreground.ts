import type { Canvas } from "@napi-rs/canvas";
import { blank, type Picture } from "../renderer/paint";
import { side } from "./foregroundNetwork";
import { lookFor } from "./lookFor";
import { maskOf } from "./mask";
import { once } from "./once";

/**
 * Covers all that stands in front on a photo, be it people, animals or things, with each hair: a square mask
 * that is to be drawn as large as the photo. A photo of a mere place has next to nothing covered.
 */
export const foregroundOn = once((photo): Canvas => {
  const seen = lookFor("front", dotsOf(photo))();
  const pen = blank(side, side);
  pen.drawImage(maskOf(seen, side), ...placeOf(photo), 0, 0, side, side);
  return pen.canvas;
});

/** Has it looked for already, while something else is done. */
export const expectForeground = (photo: Picture) => void lookFor("front", dotsOf(photo));

/** Where a photo lies in what the network sees: people that are squeezed get holes. */
function placeOf({ width, height }: Picture): [x: number, y: number, wide: number, high: number] {
  const scale = side / Math.max(width, height);
  const [wide, high] = [width * scale, height * scale];
  return [(side - wide) / 2, side - high, wide, high];
}

function dotsOf(photo: Picture): Uint8ClampedArray {
  const pen = blank(side, side);
  pen.fillStyle = "#808080";
  pen.fillRect(0, 0, side, side);
  pen.drawImage(photo, ...placeOf(photo));
  return pen.getImageData(0, 0, side, side).data;
}
