import { useEffect } from "react";
import { createStore } from "zustand/vanilla";

/** How many windows have left the page. The second of two quick taps on one is not meant for the page. */
export const goneWindows = createStore(() => 0);

/** Tells of a window that leaves at a tap, and doesn't catch the next one itself. */
export function useGoneWindow(visible: boolean) {
  useEffect(() => {
    if (visible) return () => goneWindows.setState((count) => count + 1);
  }, [visible]);
}
