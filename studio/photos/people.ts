import type { Canvas } from "@napi-rs/canvas";
import { copyOf, type Dot } from "../renderer/paint";
import { once } from "./once";
import { type Face, findAllFaces, sizeOf } from "./sight";
import { someoneOn } from "./someone";

interface People {
  /** Covers the body of someone whom a photo is of alone. */
  someone?: Canvas;
  /** The same, also where no face is seen: then it may be an animal's or a thing's. */
  body?: Canvas;
  /** The eyes of whoever else is on it, in parts of its sides. */
  strangers: Dot[];
}

/** No network sees more of a body than a copy of this size shows. */
const fine = 600;

/** Finds out whom a photo is of. */
export const peopleOn = once((photo): People => {
  const { width, height } = photo;
  const [first, ...others] = findAllFaces(photo);
  // Those whose faces are as near as each other belong together.
  const isBeside = (face: Face) => {
    const room = Math.min(face.eyes[0], width - face.eyes[0]);
    return sizeOf(face) > 0.6 * sizeOf(first!) && room > 1.2 * sizeOf(face);
  };
  const found = others.some(isBeside) ? undefined : someoneOn(photo, first, true);
  const body = found && copyOf(found, fine);
  if (!first || !body) return { strangers: [], ...(body && { body }) };
  return {
    someone: body,
    body,
    strangers: others.map(({ eyes: [x, y] }) => [x / width, y / height]),
  };
});
