import { readFile } from "node:fs/promises";
import type { JobOf } from "../../../studio/studio";
import type { TeamFile, Workshop } from "../../orders/family";

/** What the studio can do to a photo. */
export type Change = JobOf<"retouch">["change"];

export const retouched = (photo: Uint8Array, change: Change, seed?: number) =>
  ({ kind: "retouch", photo, change, ...(seed !== undefined && { seed }) }) as const;

/** Refuses what can't be done to this very photo, before it has a price; tells whether there are other versions. */
export async function demandRetouchable({ draw }: Workshop, { path }: TeamFile, change: Change) {
  const told = await draw({ kind: "retouchable", photo: await readFile(path), change });
  return String(told) === '"varied"';
}
