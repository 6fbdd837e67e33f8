import type { Canvas } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { openPhoto } from "./openPhoto";
import { sitterOf } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

export async function drawPortrait({ layout, photo, ...wish }: Wish & Portrait): Promise<Canvas> {
  const sitter = sitterOf(await openPhoto(photo));
  if (layout !== "picture") return layouts[layout]({ ...wish, sitter });
  return paint({ ...readBrief(wish.text, wish.seed), sitter }, wish.width, wish.height);
}
