import { useSyncExternalStore } from "react";
import type { View } from "react-native";
import type { Box, Size } from "./frame";

let size: Size | undefined;
window.addEventListener("resize", () => {
  size = undefined;
});

/**
 * The page is a phone: the body is at most as wide as one, and stands in the middle of the window. To
 * read its width lays the whole page out, so that is done once for each size of the window.
 */
function readSize(): Size {
  size ??= { width: document.body.clientWidth, height: window.innerHeight };
  return size;
}

export const useWindowSize = (): Size => useSyncExternalStore(onResize, readSize);

function onResize(listener: () => void) {
  window.addEventListener("resize", listener);
  return () => window.removeEventListener("resize", listener);
}

export const measureInFrame = (view: View): Promise<Box> =>
  new Promise((resolve) => {
    const frame = document.body.getBoundingClientRect().left;
    view.measureInWindow((x, y, width, height) => resolve({ x: x - frame, y, width, height }));
  });
