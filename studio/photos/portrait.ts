import type { Canvas } from "@napi-rs/canvas";
import { layouts } from "../pages/layouts";
import { readBrief, type Wish } from "../picture/brief";
import { paint } from "../picture/picture";
import { Impossible } from "../refusal";
import { copyOf } from "../renderer/paint";
import { openPhoto } from "./openPhoto";
import { findFace } from "./sight";
import { LARGEST, sitterOf } from "./sitter";

export interface Portrait {
  /** The way of the example: one scene, or a page made of several pictures. */
  layout: "picture" | "exposure" | "card" | "petals" | "character";
  /** Whoever is on it takes the place of the example's figure. */
  photo: Uint8Array;
}

/** Whether clothes and hats of an example can be put on whoever is on a photo; fails in words for the user if not. */
export async function canPortray(photo: Uint8Array): Promise<true> {
  if (findFace(copyOf(await openPhoto(photo), LARGEST))) return true;
  throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
}

export async function drawPortrait({ layout, photo, ...wish }: Wish & Portrait): Promise<Canvas> {
  const sitter = sitterOf(await openPhoto(photo));
  if (layout !== "picture") return layouts[layout]({ ...wish, sitter });
  return paint({ ...readBrief(wish.text, wish.seed), sitter }, wish.width, wish.height);
}
