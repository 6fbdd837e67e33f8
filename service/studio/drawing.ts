import type { Canvas } from "@napi-rs/canvas";
import { readBrief } from "./brief";
import { paint } from "./picture";

export interface Drawing {
  look: string;
  /** A picture that the drawing goes by, and how: 2 freely, 1 for its face, 0 for its subject. */
  reference?: { photo: Uint8Array; mode: 0 | 1 | 2 };
}

interface Wish extends Drawing {
  text: string;
  seed: number;
  width: number;
  height: number;
}

export async function drawPrompt({ text, seed, width, height }: Wish): Promise<Canvas> {
  return paint(readBrief(text, seed), width, height);
}
