import { createHash } from "node:crypto";
import { parentPort } from "node:worker_threads";
import { coverFront } from "./foregroundNetwork";
import { Look } from "./look";

/** The threads that share a film all ask about the same photo. */
const known = new Map<string, Uint8Array>();
const most = 12;

function coverOf(photo: Uint8Array): Uint8Array {
  const name = createHash("sha1").update(photo).digest("base64");
  const cover = known.get(name) ?? coverFront(photo);
  known.delete(name);
  known.set(name, cover);
  for (const oldest of known.keys()) if (known.size > most) known.delete(oldest);
  return cover;
}

/** Nothing instead of a photo ends it. */
parentPort?.on("message", (memory: SharedArrayBuffer | null) => {
  if (!memory) return parentPort?.close();
  const look = new Look(memory);
  if (!look.isOpen) return;
  try {
    look.answer(coverOf(look.photo));
  } catch (error) {
    look.fail();
    throw error;
  }
});
