import { type Pictures, picturesOf, soundOf } from "../films/film";
import type { Film } from "../films/order";
import { openPhoto } from "../photos/openPhoto";
import { findFace } from "../photos/sight";
import type { Wish } from "../picture/brief";
import { Impossible } from "../refusal";

import type { ActName } from "./acts";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Whoever is on them takes the place of the painted figure that the words describe. */
  photos?: readonly Uint8Array[];
}

/** Whether an act can be played with these photos; fails in words for the user if not. */
export async function canPerform({ photos = [] }: Performance): Promise<true> {
  for (const photo of photos)
    if (!findFace(await openPhoto(photo)))
      throw new Impossible("照片里没有看到清晰的正脸，请换一张照片");
  return true;
}

const filmOf = ({ photos, ...wish }: Performance): Film => ({
  ...wish,
  dance: "sway",
  ...(photos && { script: "", pictures: photos }),
});

export const picturesOfPerformance = (order: Performance): Promise<Pictures> =>
  picturesOf(filmOf(order));

export const soundOfPerformance = (order: Performance) => soundOf(filmOf(order));
