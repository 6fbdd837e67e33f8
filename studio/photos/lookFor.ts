import { parentPort } from "node:worker_threads";
import { createLookout, type Lookout } from "../lookout";
import { Look } from "./look";
import type { Sight } from "./sights";

/** Tests and scripts have no studio around them that keeps one. */
let own: Lookout | undefined;

/**
 * Finds something on a small photo: the one thread that keeps the largest networks does it for all others. Whoever
 * asks can do something else until they need the answer.
 */
export function lookFor(sight: Sight, photo: ArrayLike<number>): () => Uint8Array {
  const look = Look.of(photo, sight);
  if (parentPort) parentPort.postMessage({ look: look.memory });
  else {
    own ??= createLookout();
    own.look(look.memory);
  }
  return () => look.wait();
}
