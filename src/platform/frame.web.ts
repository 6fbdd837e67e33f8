import { useSyncExternalStore } from "react";
import type { View } from "react-native";
import type { Box, Size } from "./frame";

// The page is a phone: the body is at most as wide as one, and stands in the middle of the window.
const width = () => document.body.clientWidth;
const height = () => window.innerHeight;

export const useWindowSize = (): Size => ({
  width: useSyncExternalStore(onResize, width),
  height: useSyncExternalStore(onResize, height),
});

function onResize(listener: () => void) {
  window.addEventListener("resize", listener);
  return () => window.removeEventListener("resize", listener);
}

export const measureInFrame = (view: View): Promise<Box> =>
  new Promise((resolve) => {
    const frame = document.body.getBoundingClientRect().left;
    view.measureInWindow((x, y, width, height) => resolve({ x: x - frame, y, width, height }));
  });
