import { useStore } from "zustand";
import { type Readable, type ToolFlow, useWaiting } from "@/paid/toolControls";
import { unsentTitle } from "@/paid/toolWords";

interface PendingFlow extends Pick<ToolFlow, "steps"> {
  store: Readable<{ isUnsent: boolean }>;
}

/** What a request is called before the service has told anything of it, and whether it never will. */
export function useUnheard(flow: PendingFlow, unknown: string) {
  const isUnsent = useStore(flow.store, (state) => state.isUnsent);
  const isWaiting = useWaiting(flow);
  if (isWaiting) return { title: "正在处理，请稍候…", isUnsent: false };
  return { title: isUnsent ? unsentTitle : unknown, isUnsent };
}
