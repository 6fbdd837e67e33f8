import { useStore } from "zustand";
import type { TeamFlow } from "./teamFlow";

/** No change can begin: one is under way or pending, or nobody knows yet whether one is. */
export function useBlocked({ store, steps }: TeamFlow): boolean {
  const busy = useStore(steps.state, (state) => state.busy);
  const isFree = useStore(store, ({ isReady, pending }) => isReady && !pending);
  return busy || !isFree;
}
