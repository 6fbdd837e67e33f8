/*
 * Measures the view on mounting and on each notice from `mediaViewport`, and stops listening after
 * the first time it is near.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import type { View } from "react-native";
import { measureInFrame, useWindowSize } from "@/platform/frame";
import { intersectsMediaViewport, mediaViewport } from "./mediaViewport";

/** Tells once that a view has come near the window, and again for each other size of the window. */
export function useNearWindow(onNear: () => void) {
  const box = useRef<View>(null);
  const window = useWindowSize();
  const tell = useEffectEvent(onNear);
  useEffect(() => {
    const view = box.current;
    if (!view) return;
    // Measuring takes time, so several checks can be under way at once. Looking at this after the
    // wait lets only one of them tell, and none after unmounting or a change of size.
    let isWatching = true;
    const check = async () => {
      const { x, y, width, height } = await measureInFrame(view);
      const isNear = intersectsMediaViewport(x, y, width, height, window.width, window.height);
      if (!isWatching || !isNear) return;
      stop();
      tell();
    };
    const unsubscribe = mediaViewport.subscribe(check);
    const stop = () => {
      isWatching = false;
      unsubscribe();
    };
    check();
    return stop;
  }, [window.width, window.height]);
  return box;
}
