import type { MovementName } from "./movements";

/** What happens to whoever is on a photo, on the photo itself. */
const tricks = [
  "figurine",
  "duel",
  "champion",
  "muscles",
  "emoji",
  "flowers",
  "fisheye",
  "farewell",
  "beam",
  "boyfriends",
  "girlfriends",
  "clones",
  "vanish",
  "fame",
  "vertigo",
  "curls",
  "longHair",
  "squeeze",
  "monkeyKing",
  "anime",
  "tears",
  "belly",
  "pixels",
  "skeleton",
  "wolf",
  "clay",
  "comic",
  "yellow",
] as const;
export type TrickName = (typeof tricks)[number];

/** A face sings or grimaces, a trick happens, or somebody dances. */
export type ActName = "sing" | "grimace" | TrickName | MovementName;

export const isTrick = (act: ActName): act is TrickName => tricks.some((trick) => trick === act);

/** Whether a photo is shown as it is, and not only whoever is on it. */
export const showsPhoto = (act: ActName): boolean =>
  act === "sing" || act === "grimace" || isTrick(act);
