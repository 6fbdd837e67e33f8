import { parentPort } from "node:worker_threads";
import { Look } from "./look";
import { type Sight, sights } from "./sights";

/** Finds something on a small photo. A thread of the studio asks the one that keeps the networks for it. */
export function lookFor(sight: Sight, photo: ArrayLike<number>): Uint8Array {
  if (!parentPort) return sights[sight](photo);
  const look = Look.of(photo, sight);
  parentPort.postMessage({ look: look.memory });
  return look.wait();
}
