import { useStore } from "zustand";
import { isLocked } from "../relay/relayedRequest";
import type { AnalysisFlow } from "./analysisFlow";

/** What was sent last fixes the form; what the desktop client is listing can't be chosen from either. */
export function useAnalysisLock({ steps, catalogue, request }: AnalysisFlow) {
  const isFixed = isLocked(useStore(steps.state), useStore(request.store));
  const isReading = useStore(catalogue.store, ({ state }) => state === "pending");
  return { isFixed, isReading, locked: isFixed || isReading };
}
