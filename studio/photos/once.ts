import { createHash } from "node:crypto";
import type { Picture } from "../renderer/paint";
import { pixelsOf } from "../renderer/pixels";

/** So many photos are remembered by each who looks at them: the one that is worked on, and parts of it. */
const most = 3;

/**
 * Finds something on a photo once. The price, the proof and the result open the photo anew, and each looks at copies
 * of it, so a photo is known by what it shows. What was found is shared, and nobody may draw on it.
 */
export function once<How extends unknown[], Found>(find: (photo: Picture, ...how: How) => Found) {
  const known = new Map<string, { found: Found }>();
  return (photo: Picture, ...how: How): Found => {
    const key = JSON.stringify([photo.width, contentOf(photo), how]);
    const seen = known.get(key) ?? { found: find(photo, ...how) };
    known.delete(key);
    known.set(key, seen);
    for (const oldest of known.keys()) if (known.size > most) known.delete(oldest);
    return seen.found;
  };
}

const contentOf = (photo: Picture) =>
  createHash("sha1")
    .update("src" in photo ? photo.src : pixelsOf(photo).data)
    .digest("base64");
