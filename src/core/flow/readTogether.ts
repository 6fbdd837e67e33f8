import { errorText } from "../errorText";
import { demand } from "../records";

/**
 * Waits for all that is read at the same time, and tells in one message of all that went wrong, after the
 * notice if there is one.
 */
export async function readTogether(reads: unknown[], fallback: string, notice = "") {
  const outcomes = await Promise.allSettled(reads);
  const failures = outcomes.flatMap((outcome) =>
    outcome.status === "rejected" ? errorText(outcome.reason, fallback) : [],
  );
  const complaint = [...new Set([notice, ...failures])].filter(Boolean).join("；");
  demand(complaint === "", complaint);
}
