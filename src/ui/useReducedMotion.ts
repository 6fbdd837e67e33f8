import { useEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";

/** Whether the user wants less motion. Without an answer things go on moving. */
export function useReducedMotion(): boolean {
  const [isReduced, setReduced] = useState(false);
  useEffect(() => {
    const changes = AccessibilityInfo.addEventListener("reduceMotionChanged", setReduced);
    AccessibilityInfo.isReduceMotionEnabled().then(setReduced, () => {});
    return () => changes.remove();
  }, []);
  return isReduced;
}
