import { useSyncExternalStore } from "react";

/** Counts the whole seconds down that are left until a moment, by the device's clock or another. */
export const useSecondsUntil = (moment: number, now: () => number = Date.now): number =>
  useSyncExternalStore(everySecond, () => Math.max(0, Math.ceil((moment - now()) / 1000)));

function everySecond(tick: () => void) {
  const timer = setInterval(tick, 1000);
  return () => clearInterval(timer);
}
