import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Picture } from "../renderer/paint";
import { side } from "./foregroundNetwork";
import { lookFor } from "./lookFor";
import { maskOf } from "./mask";

/** What was seen of a photo stays as long as the photo. */
const seen = new WeakMap<Picture, Canvas>();

/**
 * Covers all that stands in front on a photo, be it people, animals or things, with each hair: a square mask
 * that is to be drawn as large as the photo. A photo of a mere place has next to nothing covered.
 */
export function foregroundOn(photo: Picture): Canvas {
  const known = seen.get(photo);
  if (known) return known;
  const cover = createCanvas(side, side);
  const pen = cover.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(maskOf(lookFor("front", dotsOf(photo)), side), ...placeOf(photo), 0, 0, side, side);
  seen.set(photo, cover);
  return cover;
}

/** Where a photo lies in what the network sees: people that are squeezed get holes. */
function placeOf({ width, height }: Picture): [x: number, y: number, wide: number, high: number] {
  const scale = side / Math.max(width, height);
  const [wide, high] = [width * scale, height * scale];
  return [(side - wide) / 2, side - high, wide, high];
}

function dotsOf(photo: Picture): Uint8ClampedArray {
  const pen = createCanvas(side, side).getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.fillStyle = "#808080";
  pen.fillRect(0, 0, side, side);
  pen.drawImage(photo, ...placeOf(photo));
  return pen.getImageData(0, 0, side, side).data;
}
