import type { Job } from "../../studio/studio";
import { avatarPictures } from "./avatarPictures";
import { characterPictures } from "./characterPictures";
import { commercePictures } from "./commercePictures";
import { drawingPictures } from "./drawingPictures";
import { fashionPictures } from "./fashionPictures";
import { musclePictures } from "./musclePictures";
import { novelPictures } from "./novelPictures";
import { portraitPictures } from "./portraitPictures";
import { posterPictures } from "./posterPictures";
import { referencePictures } from "./referencePictures";
import { samplePictures } from "./samplePictures";
import { speechTracks } from "./speechTracks";
import { templatePictures } from "./templatePictures";
import { videoPictures } from "./videoPictures";
import { voicePictures } from "./voicePictures";

/** By the first part of the path, a table of the names below it. */
const shelves = new Map([
  ["avatars", avatarPictures],
  ["characters", characterPictures],
  ["drawing", drawingPictures],
  ["fashion", fashionPictures],
  ["muscle", musclePictures],
  ["novels", novelPictures],
  ["portrait", portraitPictures],
  ["poster", posterPictures],
  ["references", referencePictures],
  ["samples", samplePictures],
  ["templates", templatePictures],
  ["tracks", speechTracks],
  ["uploads", commercePictures],
  ["videos", videoPictures],
  ["voices", voicePictures],
]);

/** What the catalogs show at a path, "/drawing/1.jpg". */
export function jobAt(path: string): Job | undefined {
  const [, shelf = "", name = ""] = /^\/([^/]+)\/(.+)$/.exec(path) ?? [];
  return shelves.get(shelf)?.get(name);
}
