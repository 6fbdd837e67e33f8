import { useState } from "react";
import { useStore } from "zustand";
import type { Readable } from "./toolControls";

interface PendingFlow {
  store: Readable<{ receipt?: { requestId: string } }>;
}

/** Whether the page of a result is shown: at first, again for each new request, and with every new version. */
export function useResultView({ store }: PendingFlow, version = 0) {
  const requestId = useStore(store, ({ receipt }) => receipt?.requestId);
  const [left, setLeft] = useState<{ requestId?: string; version: number }>();
  return {
    isOpen: left?.requestId !== requestId || left?.version !== version,
    open: () => setLeft(undefined),
    close: () => setLeft({ requestId, version }),
  };
}
