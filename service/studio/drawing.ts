import { type Canvas, type Image, loadImage } from "@napi-rs/canvas";
import { type Brief, readBrief } from "./brief";
import { applyLook, type LookName, lookFor } from "./looks";
import { gridIn, paintPanels } from "./panels";
import { paint } from "./picture";
import { studioWords, titleOf } from "./promptWords";
import { keepPhoto, paintAfter } from "./references";

export interface Drawing {
  look: LookName;
  /** A picture that the drawing goes by, and how: 2 freely, 1 for its face, 0 for its subject. */
  reference?: { photo: Uint8Array; mode: 0 | 1 | 2 };
}

interface Wish extends Drawing {
  text: string;
  seed: number;
  width: number;
  height: number;
}

/** Draws what a user described, in the chosen style. */
export async function drawPrompt({ text, seed, width, height, ...wish }: Wish): Promise<Canvas> {
  const { reference } = wish;
  const look = lookFor(wish.look, text);
  const { style: _, ...words } = readBrief(`${studioWords(text)} ${look.words ?? ""}`, seed);
  const title = titleOf(text, seed);
  const brief = { ...words, headroom: title.isAsked ? 0.2 : look.headroom };
  const [, across, down] = gridIn(text) ?? [];
  const canvas = reference
    ? drawAfter(await loadImage(reference.photo), reference.mode, brief, width, height)
    : across && down
      ? paintPanels(brief, across, down, width, height)
      : paint(brief, width, height);
  applyLook(canvas, look, seed, title);
  return canvas;
}

/** Shows the photo's subject, all of it or from near, or something new in the photo's colours. */
function drawAfter(photo: Image, mode: 0 | 1 | 2, brief: Brief, width: number, height: number) {
  if (mode === 2) return paintAfter(photo, brief, width, height);
  return keepPhoto(photo, mode === 1 ? 1.45 : 1, brief, width, height);
}
