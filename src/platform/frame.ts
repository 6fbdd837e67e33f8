import { useWindowDimensions, type View } from "react-native";

export interface Size {
  width: number;
  height: number;
}

export interface Box extends Size {
  x: number;
  y: number;
}

/** The size of the window that the app fills. */
export function useWindowSize(): Size {
  const { width, height } = useWindowDimensions();
  return { width, height };
}

/** Where a view stands in that window. */
export const measureInFrame = (view: View): Promise<Box> =>
  new Promise((resolve) => {
    view.measureInWindow((x, y, width, height) => resolve({ x, y, width, height }));
  });
