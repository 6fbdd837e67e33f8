import { useEffect, useEffectEvent } from "react";
import { onBackButton } from "@/platform/backButton";

/** `handle` gives true when it has used the press up. The newest rendering's handler is the one asked. */
export function useAndroidBack(handle: () => boolean) {
  const handleNewest = useEffectEvent(handle);
  useEffect(() => onBackButton(() => handleNewest()), []);
}
