import type { Film } from "../order";
import type { Take } from "../take";
import type { Timed } from "./dialogue";
import { between, together, withPhoto } from "./pictured";
import { played } from "./played";
import { isPhoto, type Shown } from "./putTogether";

/** Decides what is seen while a script is told. `scene` says where and when it plays. */
export function direct(
  film: Film,
  beats: readonly Timed[],
  scene: string,
  pictures: readonly Shown[],
): Take[] {
  const [first, last] = pictures;
  if (first && last && film.change === "fade") return between(film, first, last, scene);
  if (pictures.length > 1) return together(film, beats, scene, pictures);
  if (first && isPhoto(first)) return withPhoto(film, beats, scene, first);
  return played(film, beats, scene, first ?? (film.text ? film : undefined));
}
