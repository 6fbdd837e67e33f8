import { type Canvas, loadImage } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { sitterOf } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

interface Wish extends Portrait {
  text: string;
  seed: number;
  width: number;
  height: number;
}

export async function drawPortrait({
  text,
  seed,
  width,
  height,
  layout,
  photo,
}: Wish): Promise<Canvas> {
  const sitter = sitterOf(await loadImage(photo));
  if (layout === "picture") return paint({ ...readBrief(text, seed), sitter }, width, height);
  return layouts[layout](text, seed, width, height, "", sitter);
}
