import type { Steps } from "@/core/flow/steps";

/** Reads what a page begins with. What can't be read is told, and keeps nobody from the rest. */
export async function readAtOpening(steps: Steps, read: () => Promise<void>) {
  let complaint: unknown;
  await steps.run(async () => {
    complaint = await read().catch((error: unknown) => error);
  }, true);
  if (complaint) steps.setError(complaint);
}
