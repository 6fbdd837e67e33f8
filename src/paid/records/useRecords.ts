import { useEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import type { Steps } from "@/core/flow/steps";
import type { Readable } from "../toolControls";

interface PendingStore {
  store: Readable<{ receipt?: { requestId: string } }>;
}

interface QuotedFlow extends PendingStore {
  cancelQuote(): void;
}

/** A way out of the tool, where its page can't be used while a request is pending. */
interface Leaving {
  label: string;
  leave(): void;
}

export interface RecordsView {
  isPending: boolean;
  isShown: boolean;
  open(): void;
  close(): void;
  leaving?: Leaving;
}

/** Whether the records lie over the page. A request that is pending, new or found again, brings them. */
export function useRecords({ store, cancelQuote }: QuotedFlow, leaving?: Leaving): RecordsView {
  const pendingId = useStore(store, ({ receipt }) => receipt?.requestId);
  const [isShown, setShown] = useState(false);
  const [seenId, setSeen] = useState<string>();
  if (pendingId !== seenId) {
    setSeen(pendingId);
    if (pendingId) setShown(true);
  }
  return {
    isPending: pendingId !== undefined,
    isShown,
    open() {
      // A price would come up over the records, where nobody expects it.
      cancelQuote();
      setShown(true);
    },
    close: () => setShown(false),
    ...(pendingId && { leaving }),
  };
}

interface ListingFlow extends PendingStore {
  steps: Steps;
  refreshHistory(): unknown;
}

/** Reads the list once for each opening. Only a pending request that can't be read holds it back. */
export function useFreshRows({ steps, store, refreshHistory }: ListingFlow, visible: boolean) {
  const isPending = useStore(store, ({ receipt }) => receipt !== undefined);
  const isFree = useStore(steps.state, ({ busy, failed }) => !busy && !(failed && isPending));
  const isDue = useRef(false);
  useEffect(() => {
    isDue.current = visible;
  }, [visible]);
  useEffect(() => {
    if (!visible || !isFree || !isDue.current) return;
    isDue.current = false;
    refreshHistory();
  }, [visible, isFree, refreshHistory]);
}
