import { createCanvas } from "@napi-rs/canvas";
import { BEATS } from "../films/acting";
import type { Pictures } from "../films/film";
import { RATE } from "../films/reel";
import { playOn } from "../films/soundtrack";
import { openPhoto } from "../photos/openPhoto";
import { readBrief, type Wish } from "../picture/brief";
import { type ActName, findAct } from "./acts";
import { fromPhoto, painted } from "./cast";
import { headOn } from "./heads";
import { createStage, type Show } from "./stage";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Whoever is on them takes the place of the painted figure that the words describe. */
  photos?: readonly Uint8Array[];
}

/** Whether an act can be played with these photos; fails in words for the user if not. */
export async function canPerform({ photos = [] }: Performance): Promise<true> {
  for (const photo of photos) headOn(await openPhoto(photo));
  return true;
}

async function showOf(order: Performance): Promise<Show> {
  const { text, seed, act, photos = [] } = order;
  const brief = readBrief(text, seed);
  const pictures = await Promise.all(photos.map(openPhoto));
  const leads = pictures.map((picture) => fromPhoto(picture, brief));
  return createStage(findAct(act), brief, leads.length > 0 ? leads : [painted(text, seed)], order);
}

export async function picturesOfPerformance(order: Performance): Promise<Pictures> {
  const { width, height, seconds } = order;
  const show = await showOf(order);
  const pen = createCanvas(width, height).getContext("2d");
  const at = (index: number) => {
    show(pen, index / RATE);
    return pen.canvas.data();
  };
  return { width, height, count: Math.round(seconds * RATE), at };
}

export const soundOfPerformance = async ({ text, seed, seconds }: Performance) =>
  playOn({ text, seed, seconds, beats: BEATS });
