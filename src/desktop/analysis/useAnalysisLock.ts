import { useStore } from "zustand";
import { isLocked } from "../relay/relayedRequest";
import type { AnalysisFlow } from "./analysisFlow";

/** Nothing can be chosen while something is under way that depends on what was chosen. */
export function useAnalysisLock({ steps, catalogue, request }: AnalysisFlow): boolean {
  const isReading = useStore(catalogue.store, ({ state }) => state === "pending");
  return isLocked(useStore(steps.state), useStore(request.store)) || isReading;
}
