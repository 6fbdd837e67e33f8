import { useEffect, useRef } from "react";
import { useStore } from "zustand";
import { useFlow } from "@/ui/useFlow";
import { createAudition } from "./audition";
import { originalAuditionUrl } from "./nativeDubbingVoices";

/** Samples of voices and music on a page. Without a check of its own it plays the voices of the catalog. */
export function useNativeAudition(say: (message: string) => void, check = originalAuditionUrl) {
  const newest = useRef({ say, check });
  useEffect(() => {
    newest.current = { say, check };
  });
  const { store, audition, stop } = useFlow(() =>
    createAudition({
      say: (message) => newest.current.say(message),
      check: (address) => newest.current.check(address),
    }),
  );
  return { playing: useStore(store, ({ playing }) => playing), audition, stop };
}
