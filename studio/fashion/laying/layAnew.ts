import type { Canvas } from "@napi-rs/canvas";
import type { Piece } from "../piece";
import type { Look } from "../tailor";
import { withoutClips } from "./clips";
import { clothOn } from "./cloth";
import { laySkirt, layTrousers } from "./lower";
import { layUpper } from "./upper";

/** A garment that was photographed becomes one as the catalog has them: it hangs straight. */
export function layAnew(thing: Canvas, look: Look): Piece {
  const { top, dress, trousers, skirt } = look.kinds;
  const cloth = clothOn(thing);
  if (top + dress > Math.max(trousers, skirt)) return layUpper(cloth, look);
  return withoutClips(trousers > skirt ? layTrousers(cloth, look) : laySkirt(cloth, look));
}
