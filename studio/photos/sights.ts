import { coverFront } from "./foregroundNetwork";
import { coverPerson } from "./personNetwork";

/**
 * What the two largest networks find on a small photo: how much of each dot is covered, from 0 to 255. It takes
 * red, green, blue and a byte without meaning for each dot of a square.
 */
export const sights = {
  /** All that stands in front. */
  front: coverFront,
  /** Whoever is in the middle, and nobody beside them; nothing where nobody is. */
  person: coverPerson,
} satisfies Record<string, (photo: Uint8Array) => Uint8Array | Promise<Uint8Array>>;

export type Sight = keyof typeof sights;
