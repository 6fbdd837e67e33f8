import { type MovementName, movements } from "./movements";

/** What else can happen to someone than a dance. */
const others = [
  "sing",
  "grimace",
  "figurine",
  "duel",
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

export type ActName = MovementName | (typeof others)[number];

export const isMovement = (act: ActName): act is MovementName => act in movements;
