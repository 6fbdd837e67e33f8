import { createContext, type ReactNode, use, useRef } from "react";
import { View } from "react-native";
import { useWindowSize } from "@/platform/frame";

/** Given by whatever scrolls a page. */
export const ScrollTo = createContext((_top: number) => {});

interface ArrivalProps {
  /** Keeps its place at the top while it grows. */
  isTall?: boolean;
  children: ReactNode;
}

/** A part of the page that comes up during use: the page scrolls to it once. */
export function Arrival({ isTall = false, children }: ArrivalProps) {
  const scrollTo = use(ScrollTo);
  const { height } = useWindowSize();
  const top = useRef<number>(undefined);
  return (
    <View
      style={[{ gap: 12 }, isTall && { minHeight: height - headerHeight - 2 * margin }]}
      onLayout={({ nativeEvent: { layout } }) => {
        if (top.current === undefined) scrollTo(layout.y - margin);
        top.current = layout.y;
      }}
    >
      <ScrollTo value={(y) => scrollTo((top.current ?? 0) + y)}>{children}</ScrollTo>
    </View>
  );
}

const headerHeight = 52;
const margin = 12;
