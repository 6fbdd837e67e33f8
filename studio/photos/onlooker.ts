import { createHash } from "node:crypto";
import { parentPort } from "node:worker_threads";
import { Look } from "./look";
import { openEyes } from "./openCv";
import { sights } from "./sights";

/** A price, its order and the threads that share a film all ask about the same photo. */
const known = new Map<string, Promise<Uint8Array>>();
const most = 24;

/** Also for those who ask while it is being looked at. What broke is tried again. */
function find({ sight, photo }: Look): Promise<Uint8Array> {
  const name = `${sight} ${createHash("sha1").update(photo).digest("base64")}`;
  const cover = known.get(name) ?? Promise.resolve(photo).then(sights[sight]);
  cover.catch(() => known.delete(name));
  known.delete(name);
  known.set(name, cover);
  for (const oldest of known.keys()) if (known.size > most) known.delete(oldest);
  return cover;
}

/** Nothing instead of a photo ends it. */
parentPort?.on("message", async (memory: SharedArrayBuffer | null) => {
  if (!memory) return parentPort?.close();
  const look = new Look(memory);
  if (!look.isOpen) return;
  try {
    await openEyes();
    look.answer(await find(look));
  } catch (error) {
    look.fail();
    throw error;
  }
});
