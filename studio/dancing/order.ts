import { openEyes } from "../photos/openCv";
import { openPhoto } from "../photos/openPhoto";
import type { Wish } from "../picture/brief";
import { Impossible } from "../refusal";
import type { Picture } from "../renderer/paint";
import type { ActName } from "./acts";

/** Someone dances, sings or goes through an effect. */
export interface Performance extends Wish {
  act: ActName;
  seconds: number;
  /** Of its example, such as the song that is sung. */
  title?: string;
  /** Which of the ways to dance it. */
  way?: number;
  /** Who dances beside the first one, in words. */
  companion?: string;
  /** Whoever is on them takes the place of the painted figures that the words describe. */
  photos?: readonly Uint8Array[];
}

/** Painted pictures are looked at like photos. */
export async function photosOf({ photos = [] }: Performance): Promise<Picture[]> {
  await openEyes();
  return Promise.all(photos.map(openPhoto));
}

export function refuse(): never {
  throw new Impossible("照片里没有看到清晰的正脸，请换一张正面照片");
}
